#pragma once

#include <optional>

struct SDL_Window;
union SDL_Event;

// What SDL does not tell of an X11 desktop. None of it happens until the events are watched.
void WatchUntoldEvents(SDL_Window&);

// As SDL_WaitEventTimeout, and sometimes sooner. On X11 that one wakes itself for each event, over a
// connection of its own that nobody can get at, and Xlib ends the program when that one fails.
bool WaitForEvent(SDL_Window&, SDL_Event&, int milliseconds);

// When there is something to hear that does not come from the desktop. By any thread, also in a signal.
void WakeUp();

// The desktop can take the keyboard for a moment, to change windows or layouts. The window keeps the focus
// then, but does not hear which keys are released.
bool IsKeyboardTaken(SDL_Event const&);

// Which keys are down when the keyboard comes back is told like presses. Asked about each event, in order.
bool IsKeyHeld(SDL_Event const&);

// SDL asks which keys are down now, before it tells what was typed until now, and desktops on Wayland keep
// the release of a modifier to themselves while they show windows of their own. The modifiers that were down
// at a press, when they are others than SDL has told; the event knows them now. Asked about each event, in
// order.
std::optional<unsigned> TakeHeldModifiers(SDL_Event&);

// Makes the key the one of the layout that it was pressed in. SDL knows the one that was in use when the
// window got the keyboard. Asked about each event, in order.
void FollowLayout(SDL_Event&);

// A program that types for somebody begins a new line with a key that keyboards do not have.
bool IsLineTyped(SDL_Event const&);

// When a key or the mouse did something, by the clock of X11. SDL comes right after it, and tells when it was
// heard of.
std::optional<unsigned> TimeOf(SDL_Event const&);

// By another program or this one, whichever is in front. What a program has copied that ends now stays.
bool IsCopyMade(SDL_Event const&);

// Another program hands over what it was asked for when nobody waits for it any longer.
bool IsCopyLate(SDL_Event const&);

// False: nobody tells of them, as on the X servers of some remote desktops.
bool AreCopiesTold();

// As it is now. SDL learns it later than the place, and forgets it when the window becomes an icon. Nothing:
// the desktop has ended.
std::optional<bool> IsMaximized(SDL_Window&);

// As a task bar does, also from an icon: GNOME only tells that a program would like to come forward.
void ActivateWindow(SDL_Window&);

// Asked about each event. When a desktop on Wayland has ended, SDL only tells that the program is to end, as
// after a signal; such desktops also leave a program that is busy while the mouse moves over it.
bool IsDesktopThere(SDL_Window&, SDL_Event const&);
