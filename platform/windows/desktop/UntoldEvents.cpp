#include "platform/windows/desktop/UntoldEvents.h"

#include <SDL.h>
#include <SDL_syswm.h>
#include <X11/Xutil.h>
#include <X11/extensions/Xfixes.h>
#include <X11/keysym.h>

namespace {

int firstFixesEvent = 0;

XEvent const* OriginalOf(SDL_Event const& event)
{
    bool const isOriginal = event.type == SDL_SYSWMEVENT && event.syswm.msg->subsystem == SDL_SYSWM_X11;
    return isOriginal ? &event.syswm.msg->msg.x11.event : nullptr;
}

}

void WatchUntoldEvents(SDL_Window& window)
{
    SDL_SysWMinfo desktop {};
    SDL_VERSION(&desktop.version);
    if (!SDL_GetWindowWMInfo(&window, &desktop) || desktop.subsystem != SDL_SYSWM_X11)
        return;
    SDL_EventState(SDL_SYSWMEVENT, SDL_ENABLE);
    auto const& [display, ownWindow] = desktop.info.x11;
    if (int firstFault = 0; XFixesQueryExtension(display, &firstFixesEvent, &firstFault))
        XFixesSelectSelectionInput(
            display, ownWindow, XInternAtom(display, "CLIPBOARD", false), XFixesSetSelectionOwnerNotifyMask);
}

bool IsKeyboardTaken(SDL_Event const& event)
{
    auto const* const original = OriginalOf(event);
    return original && original->type == FocusOut && original->xfocus.mode == NotifyGrab;
}

bool IsLineTyped(SDL_Event const& event)
{
    auto const* const original = OriginalOf(event);
    if (!original || original->type != KeyPress)
        return false;
    auto press = original->xkey;
    return XLookupKeysym(&press, 0) == XK_Linefeed;
}

bool IsKeyHeld(SDL_Event const& event)
{
    static bool isPressed = true; // the last thing that the desktop told was the press of a key
    if (auto const* const original = OriginalOf(event))
        isPressed = original->type == KeyPress;
    return event.type == SDL_KEYDOWN && !isPressed;
}

bool IsCopyMade(SDL_Event const& event)
{
    auto const* const original = OriginalOf(event);
    if (!original || !firstFixesEvent || original->type != firstFixesEvent + XFixesSelectionNotify)
        return event.type == SDL_CLIPBOARDUPDATE;
    return reinterpret_cast<XFixesSelectionNotifyEvent const*>(original)->owner != None;
}
