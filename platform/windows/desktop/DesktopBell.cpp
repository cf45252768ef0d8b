#include "platform/windows/desktop/DesktopBell.h"

#include <X11/Xlib.h>

void RingBell()
{
    constexpr int usualLoudness = 0;
    if (Display* const display = XOpenDisplay(nullptr)) {
        XBell(display, usualLoudness);
        XCloseDisplay(display);
    }
}
