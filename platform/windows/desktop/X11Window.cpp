/*
 * Asks SDL for the X11 display and number of a window, and returns an empty X11Window on other
 * desktops or when SDL cannot tell.
 */
#include "platform/windows/desktop/X11Window.h"

#include <SDL_syswm.h>

X11Window X11WindowOf(SDL_Window& window)
{
    SDL_SysWMinfo desktop {};
    // SDL compares this version with its own before it fills in the rest.
    SDL_VERSION(&desktop.version);
    bool const isX11 = SDL_GetWindowWMInfo(&window, &desktop) && desktop.subsystem == SDL_SYSWM_X11;
    return isX11 ? X11Window { desktop.info.x11.display, desktop.info.x11.window } : X11Window();
}
