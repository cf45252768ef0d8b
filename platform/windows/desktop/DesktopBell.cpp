#include "platform/windows/desktop/DesktopBell.h"

#include "platform/windows/desktop/NativeWindow.h"

#include <X11/Xlib.h>

void RingBell(SDL_Window& window)
{
    constexpr int usualLoudness = 0;
    Display* const shown = X11WindowOf(window).display; // the end of another one would end the program
    if (Display* const display = shown ? shown : XOpenDisplay(nullptr)) {
        XBell(display, usualLoudness);
        shown ? XFlush(display) : XCloseDisplay(display);
    }
}
