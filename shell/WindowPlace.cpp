/*
 * Stores the place of the main window as text and reads it back, the corner and size as four
 * numbers and the maximized state apart from them.
 */
#include "shell/WindowPlace.h"

#include "platform/system/Settings.h"

#include <sstream>

static constexpr char section[] = "Shell", placeKey[] = "Window", maximizedKey[] = "Maximized";

DesktopPlace LastWindowPlace(Environment& environment)
{
    std::istringstream numbers(sysGetSettingString(environment, section, placeKey, ""));
    Point corner;
    Size size;
    // Fewer than four numbers, or none, give an empty rectangle: "10 20 800" is not enough.
    bool const isKnown = static_cast<bool>(numbers >> corner.x >> corner.y >> size.width >> size.height);
    return { isKnown ? RectAt(corner, size) : Rect {},
        sysGetSettingInt(environment, section, maximizedKey, 0) != 0 };
}

void RememberWindowPlace(Environment& environment, DesktopPlace const& place)
{
    Rect const window = place.window;
    std::ostringstream numbers;
    numbers << window.left << ' ' << window.top << ' ' << window.Width() << ' ' << window.Height();
    // An empty rectangle would wipe out the last useful place.
    if (!window.IsEmpty())
        sysSetSetting(environment, section, placeKey, numbers.str());
    sysSetSetting(environment, section, maximizedKey, place.isMaximized ? "1" : "0");
}
