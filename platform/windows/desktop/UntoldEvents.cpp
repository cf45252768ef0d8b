#include "platform/windows/desktop/UntoldEvents.h"

#include <cstdlib>

#include <SDL.h>
#include <SDL_syswm.h>
#include <X11/Xutil.h>
#include <X11/extensions/Xfixes.h>
#include <X11/keysym.h>

namespace {

int firstFixesEvent = 0;
bool isWatched = false;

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
    isWatched = true;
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
    // Desktops on Wayland use keys without a word, under X11 programs too: nobody knows whether Alt was
    // alone.
    static bool const isWayland = std::getenv("WAYLAND_DISPLAY");
    if (isWayland && event.type == SDL_KEYDOWN
        && (event.key.keysym.sym == SDLK_LALT || event.key.keysym.sym == SDLK_RALT))
        return true;
    static bool isPressed = true; // the last thing that the desktop told was the press of a key
    if (auto const* const original = OriginalOf(event))
        isPressed = original->type == KeyPress;
    return event.type == SDL_KEYDOWN && !isPressed;
}

std::optional<unsigned> ReallyHeld(SDL_Event const& event)
{
    static unsigned state = 0;
    if (auto const* const original = OriginalOf(event); original && original->type == KeyPress)
        state = original->xkey.state;
    constexpr struct {
        unsigned told, held;
    } modifiers[] = { { KMOD_LALT, Mod1Mask }, { KMOD_LCTRL, ControlMask }, { KMOD_LSHIFT, ShiftMask } };
    bool const isModifier = event.type == SDL_KEYDOWN && event.key.keysym.scancode >= SDL_SCANCODE_LCTRL
        && event.key.keysym.scancode <= SDL_SCANCODE_RGUI;
    if (event.type != SDL_KEYDOWN || isModifier || !isWatched)
        return {};
    bool isWrong = false;
    unsigned down = 0;
    for (auto const& [told, held] : modifiers) {
        isWrong |= event.key.keysym.mod & told && !(state & held);
        down |= state & held ? told : 0;
    }
    return isWrong ? std::optional(down) : std::nullopt;
}

bool IsCopyMade(SDL_Event const& event)
{
    auto const* const original = OriginalOf(event);
    if (!original || !firstFixesEvent || original->type != firstFixesEvent + XFixesSelectionNotify)
        return event.type == SDL_CLIPBOARDUPDATE;
    return reinterpret_cast<XFixesSelectionNotifyEvent const*>(original)->owner != None;
}

void ActivateWindow(SDL_Window& window)
{
    SDL_SysWMinfo desktop {};
    SDL_VERSION(&desktop.version);
    if (!SDL_GetWindowWMInfo(&window, &desktop) || desktop.subsystem != SDL_SYSWM_X11)
        return;
    auto const& [display, ownWindow] = desktop.info.x11;
    XEvent wish {};
    wish.xclient.type = ClientMessage;
    wish.xclient.window = ownWindow;
    wish.xclient.message_type = XInternAtom(display, "_NET_ACTIVE_WINDOW", false);
    wish.xclient.format = 32;
    wish.xclient.data.l[0] = 2;
    XSendEvent(
        display, DefaultRootWindow(display), false, SubstructureNotifyMask | SubstructureRedirectMask, &wish);
    XFlush(display);
}
