/*
 * Reaches past SDL to the X11 or Wayland handles behind its windows and events, and gives null
 * where the desktop is of another kind.
 */
#include "platform/windows/desktop/NativeWindow.h"

#include <SDL.h>
#include <SDL_syswm.h>

static SDL_SysWMinfo InfoOf(SDL_Window& window)
{
    SDL_SysWMinfo info {};
    // SDL fills the structure only when told the version it was compiled for; on failure the
    // zeroed one matches neither X11 nor Wayland.
    SDL_VERSION(&info.version);
    return SDL_GetWindowWMInfo(&window, &info) ? info : SDL_SysWMinfo {};
}

X11Window X11WindowOf(SDL_Window& window)
{
    auto const info = InfoOf(window);
    return info.subsystem == SDL_SYSWM_X11 ? X11Window { info.info.x11.display, info.info.x11.window }
                                           : X11Window();
}

wl_display* WaylandDisplayOf(SDL_Window& window)
{
    auto const info = InfoOf(window);
    return info.subsystem == SDL_SYSWM_WAYLAND ? info.info.wl.display : nullptr;
}

XEvent const* OriginalOf(SDL_Event const& event)
{
    bool const isOriginal = event.type == SDL_SYSWMEVENT && event.syswm.msg->subsystem == SDL_SYSWM_X11;
    return isOriginal ? &event.syswm.msg->msg.x11.event : nullptr;
}
