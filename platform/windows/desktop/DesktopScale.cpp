#include "platform/windows/desktop/DesktopScale.h"

#include <X11/Xlib.h>

#include <cmath>
#include <cstdlib>

// Under X11 desktops keep it among the resources, as the resolution that fonts are to have.
int DesktopScale()
{
    Display* const display = XOpenDisplay(nullptr);
    if (!display)
        return 1;
    constexpr double usualResolution = 96, highest = 8;
    char const* const resolution = XGetDefault(display, "Xft", "dpi");
    double const wanted = (resolution ? std::atof(resolution) : usualResolution) / usualResolution;
    XCloseDisplay(display);
    return wanted >= 1 && wanted <= highest ? static_cast<int>(std::lround(wanted)) : 1;
}
