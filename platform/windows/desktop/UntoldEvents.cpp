/*
 * Reads the raw X11 events that SDL hands over beside its own, and answers questions about them.
 * WatchUntoldEvents comes first: it enables these events and replaces Xlib's fatal error handlers.
 * WaitForEvent then delivers events one by one, and several functions keep in static variables
 * what the last raw event said, to apply it to the SDL event that follows. That is why they need
 * each event in order. On other desktops most of them fall back to what SDL itself tells.
 */
#include "platform/windows/desktop/UntoldEvents.h"

#include "platform/Log.h"
#include "platform/windows/desktop/NativeWindow.h"

#include <SDL.h>
#include <SDL_syswm.h>
#include <X11/XKBlib.h>
#include <X11/Xatom.h>
#include <X11/Xutil.h>
#include <X11/extensions/Xfixes.h>
#include <X11/keysym.h>
#include <poll.h>
#include <sys/eventfd.h>
#include <wayland-client-core.h>

#include <algorithm>
#include <array>
#include <span>
#include <utility>

namespace {

// Number of the first XFixes event, or 0 while the extension has not been found. Core events have
// lower numbers, so 0 is free to mean this.
int firstFixesEvent = 0;
bool isWatched = false;
bool isServerGone = false; // that of X11
// Does not block, since WaitForEvent also reads it when something else has ended the wait.
int const wakings = eventfd(0, EFD_NONBLOCK | EFD_CLOEXEC);

}

void WatchUntoldEvents(SDL_Window& window)
{
    // Without a display, isWatched stays false and the other functions rely on SDL alone.
    auto const [display, ownWindow] = X11WindowOf(window);
    if (!display)
        return;
    isWatched = true;
    SDL_EventState(SDL_SYSWMEVENT, SDL_ENABLE);
    if (int firstFault = 0; XFixesQueryExtension(display, &firstFixesEvent, &firstFault))
        XFixesSelectSelectionInput(
            display, ownWindow, XInternAtom(display, "CLIPBOARD", false), XFixesSetSelectionOwnerNotifyMask);
    // SDL asks for the name of each of its properties that changes, and crashes when the server is gone.
    XSelectInput(display, DefaultRootWindow(display), NoEventMask);
    // The usual handlers end the program. A request may fail since a window that asks for a copied text has
    // been closed meanwhile: that harms nobody.
    XSetErrorHandler([](Display* server, XErrorEvent* error) {
        std::array<char, 100> reason {};
        XGetErrorText(server, error->error_code, reason.data(), static_cast<int>(reason.size()));
        LogLine("The X server refuses request " + std::to_string(error->request_code) + ": " + reason.data());
        return 0;
    });
    // The quit event brings the loss to the event loop, where IsDesktopThere can tell it from an
    // ordinary quit by isServerGone.
    XSetIOErrorHandler([](Display*) {
        isServerGone = true;
        SDL_Event end { .type = SDL_QUIT };
        return SDL_PushEvent(&end);
    });
    // Xlib calls this after the handler above, and its usual one exits the program. An empty one
    // lets the failed call return, so the program can end in its own way.
    XSetIOErrorExitHandler(
        display, [](Display*, void*) {}, nullptr);
}

bool WaitForEvent(SDL_Window& window, SDL_Event& event, int milliseconds)
{
    auto* const display = X11WindowOf(window).display;
    if (!display)
        return SDL_WaitEventTimeout(&event, milliseconds);
    // XPending sends what is still buffered and looks at what Xlib has read already. Without it,
    // poll could sleep although an event waits in memory, as it only watches the socket.
    if (!XPending(display) && !SDL_HasEvents(SDL_FIRSTEVENT, SDL_LASTEVENT)) {
        pollfd sources[] = { { ConnectionNumber(display), POLLIN, 0 }, { wakings, POLLIN, 0 } };
        poll(sources, std::size(sources), milliseconds);
        // Reading sets the counter back to 0, so several calls of WakeUp end one wait only. If
        // there was none, the read fails at once.
        eventfd_t count = 0;
        eventfd_read(wakings, &count);
    }
    // False can come before the time is over, for instance after WakeUp.
    return SDL_PollEvent(&event);
}

// The counter keeps a call that comes before poll has begun, so that wait ends at once and no
// waking is lost.
void WakeUp() { eventfd_write(wakings, 1); }

bool IsKeyboardTaken(SDL_Event const& event)
{
    auto const* const original = OriginalOf(event);
    // The mode tells a grab from an ordinary change of focus, which has another mode.
    return original && original->type == FocusOut && original->xfocus.mode == NotifyGrab;
}

void FollowLayout(SDL_Event& event)
{
    // Kept between calls: the raw event sets it, and the SDL key event that follows uses it.
    static KeySym letter = NoSymbol; // or another sign, of the last thing that X told
    if (auto const* const original = OriginalOf(event)) {
        auto const& key = original->xkey;
        bool const isKey = original->type == KeyPress || original->type == KeyRelease;
        // Level 0 is the sign without Shift, as in SDL's own key codes: Shift and A give "a".
        letter = isKey ? XkbKeycodeToKeysym(key.display, static_cast<KeyCode>(key.keycode),
                     static_cast<int>(XkbGroupForCoreState(key.state)), 0)
                       : NoSymbol;
    }
    bool const isKey = event.type == SDL_KEYDOWN || event.type == SDL_KEYUP;
    // From space to tilde, X and SDL use the same ASCII numbers, so the value can be taken over.
    // Other keys, such as arrows or Cyrillic letters, keep what SDL has told.
    if (isKey && letter >= XK_space && letter <= XK_asciitilde)
        event.key.keysym.sym = static_cast<SDL_Keycode>(letter);
}

bool IsLineTyped(SDL_Event const& event)
{
    auto const* const original = OriginalOf(event);
    if (!original || original->type != KeyPress)
        return false;
    // A copy, since XLookupKeysym takes a pointer to an event that is not const.
    auto press = original->xkey;
    return XLookupKeysym(&press, 0) == XK_Linefeed;
}

bool IsKeyHeld(SDL_Event const& event)
{
    // Starts as true so that without raw events no key counts as held. Afterwards a key that SDL
    // tells as pressed, while the last raw event was something else, such as a change of focus,
    // was down already.
    static bool isPressed = true; // the last thing that the desktop told was the press of a key
    static bool isForSigns = false; // a right Alt that only leads to further signs
    if (auto const* const original = OriginalOf(event)) {
        isPressed = original->type == KeyPress;
        auto press = original->xkey;
        isForSigns = isPressed && XLookupKeysym(&press, 0) == XK_ISO_Level3_Shift;
    }
    return event.type == SDL_KEYDOWN && (!isPressed || isForSigns);
}

std::optional<unsigned> TakeHeldModifiers(SDL_Event& event)
{
    constexpr struct {
        // `own` is set or cleared here, `either` is what counts as told by SDL, and `held` is the
        // bit in X's state. For Alt the first two differ: a right Alt that SDL has told is neither
        // removed nor doubled by a left one.
        unsigned own, either, held;
    } modifiers[] = { { KMOD_CTRL, KMOD_CTRL, ControlMask }, { KMOD_SHIFT, KMOD_SHIFT, ShiftMask },
        { KMOD_LALT, KMOD_ALT, Mod1Mask } }; // in SDL's order; the right Alt may lead to further signs
    static unsigned told = 0; // by SDL, or in its place
    static std::optional<unsigned> held; // by X, with the press that SDL tells next
    if (auto const* const original = OriginalOf(event))
        held = original->type == KeyPress   ? std::optional(original->xkey.state)
            : original->type == ButtonPress ? std::optional(original->xbutton.state)
                                            : std::nullopt;
    auto& key = event.key.keysym;
    bool const isKey = event.type == SDL_KEYDOWN || event.type == SDL_KEYUP;
    if (isKey && key.scancode >= SDL_SCANCODE_LCTRL && key.scancode <= SDL_SCANCODE_RGUI) {
        constexpr unsigned onEachSide = 4;
        // The scancodes run Ctrl, Shift, Alt, GUI on the left, then the same on the right. Right
        // Shift is 5 after left Ctrl, and 5 % 4 = 1 is the entry for Shift. GUI gives 3, which has
        // no entry, so nothing changes.
        auto const index = (key.scancode - SDL_SCANCODE_LCTRL) % onEachSide;
        unsigned const changed = index < std::size(modifiers) ? modifiers[index].either : 0;
        told = (told & ~changed) | (key.mod & changed);
        return {};
    }
    bool const isPress
        = event.type == SDL_KEYDOWN || event.type == SDL_MOUSEBUTTONDOWN || event.type == SDL_MOUSEWHEEL;
    if (!held || !isPress)
        return {};
    // Say SDL has told left Ctrl, but X reports a press without ControlMask: `now` loses Ctrl, and
    // the caller gets the new set. At the next press `told` already equals it, and the caller gets
    // nothing.
    unsigned now = told;
    for (auto const& modifier : modifiers)
        if (!(*held & modifier.held))
            now &= ~modifier.own;
        else if (!(now & modifier.either))
            now |= modifier.own;
    // Only Ctrl, Shift and Alt are replaced; others such as Caps Lock stay as SDL gave them.
    if (isKey)
        key.mod = static_cast<Uint16>((key.mod & ~(KMOD_CTRL | KMOD_SHIFT | KMOD_ALT)) | now);
    return std::exchange(told, now) == now ? std::nullopt : std::optional(now);
}

std::optional<unsigned> TimeOf(SDL_Event const& event)
{
    auto const* const original = OriginalOf(event);
    // The core events from KeyPress (2) to MotionNotify (6) are those of keys, buttons and the
    // pointer.
    if (!original || original->type < KeyPress || original->type > MotionNotify)
        return {};
    auto const time = original->xkey.time; // it has the same place in all of them
    bool const isKnown = time != CurrentTime; // to the program that sends it
    return isKnown ? std::optional(static_cast<unsigned>(time)) : std::nullopt;
}

bool IsCopyMade(SDL_Event const& event)
{
    auto const* const original = OriginalOf(event);
    // Any event but the XFixes notice is judged by SDL's own type, which is also the way without
    // XFixes.
    if (!original || !firstFixesEvent || original->type != firstFixesEvent + XFixesSelectionNotify)
        return event.type == SDL_CLIPBOARDUPDATE;
    // No owner means that the selection was given up, not that something was copied.
    return reinterpret_cast<XFixesSelectionNotifyEvent const*>(original)->owner != None;
}

bool IsCopyLate(SDL_Event const& event)
{
    auto const* const original = OriginalOf(event);
    // Without a property the other program has refused, and there is nothing to take.
    return original && original->type == SelectionNotify && original->xselection.property != None;
}

// Where nothing is watched, IsCopyMade relies on SDL's clipboard event; on X11 it takes XFixes.
bool AreCopiesTold() { return !isWatched || firstFixesEvent; }

std::optional<bool> IsMaximized(SDL_Window& window)
{
    auto const shown = X11WindowOf(window);
    if (!shown)
        return (SDL_GetWindowFlags(&window) & SDL_WINDOW_MAXIMIZED) != 0;
    constexpr long most = 100;
    Atom type = None;
    int bits = 0;
    unsigned long count = 0, rest = 0;
    unsigned char* found = nullptr;
    XGetWindowProperty(shown.display, shown.window, XInternAtom(shown.display, "_NET_WM_STATE", false), 0,
        most, false, XA_ATOM, &type, &bits, &count, &rest, &found);
    // Xlib returns items of 32 bits as an array of long, whatever the size of long, so they can be
    // read as Atom.
    std::span const states(reinterpret_cast<Atom const*>(found), found ? count : 0);
    auto const has = [&](char const* name) {
        return std::ranges::find(states, XInternAtom(shown.display, name, false)) != states.end();
    };
    // A window that fills the screen in one direction only does not count.
    bool const isMaximized = has("_NET_WM_STATE_MAXIMIZED_HORZ") && has("_NET_WM_STATE_MAXIMIZED_VERT");
    XFree(found);
    // Checked last, since the requests above may be what discovers that the server has gone.
    return isServerGone ? std::nullopt : std::optional(isMaximized);
}

void ActivateWindow(SDL_Window& window)
{
    auto const [display, ownWindow] = X11WindowOf(window);
    if (!display)
        return;
    constexpr long byUser = 2;
    XMapWindow(display, ownWindow); // SDL would wait until it appears, also when the desktop has ended
    XEvent wish {};
    wish.xclient.type = ClientMessage;
    wish.xclient.window = ownWindow;
    wish.xclient.message_type = XInternAtom(display, "_NET_ACTIVE_WINDOW", false);
    wish.xclient.format = 32;
    wish.xclient.data.l[0] = byUser;
    // Sent to the root window with these masks, the wish reaches the window manager, which decides
    // about it.
    XSendEvent(
        display, DefaultRootWindow(display), false, SubstructureNotifyMask | SubstructureRedirectMask, &wish);
    // Xlib would otherwise keep the request in its buffer until something else sends it.
    XFlush(display);
}

bool IsDesktopThere(SDL_Window& window, SDL_Event const& last)
{
    auto* const wayland = WaylandDisplayOf(window);
    // On Wayland a quit counts as the end of the desktop only if the connection has an error too;
    // otherwise it is an ordinary quit.
    return !isServerGone && !(last.type == SDL_QUIT && wayland && wl_display_get_error(wayland));
}
