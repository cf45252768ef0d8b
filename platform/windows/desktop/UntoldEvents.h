#pragma once

#include <optional>

struct SDL_Window;
union SDL_Event;

// What SDL does not tell of an X11 desktop. None of it happens until the events are watched.
void WatchUntoldEvents(SDL_Window&);

// The desktop can take the keyboard for a moment, to change windows or layouts. The window keeps the focus
// then, but does not hear which keys are released.
bool IsKeyboardTaken(SDL_Event const&);

// Which keys are down when the keyboard comes back is told like presses. Asked about each event, in order.
bool IsKeyHeld(SDL_Event const&);

// The modifiers that are down, where SDL believes in others: a desktop on Wayland keeps their release to
// itself while it shows its own windows.
std::optional<unsigned> ReallyHeld(SDL_Event const&);

// A program that types for somebody begins a new line with a key that keyboards do not have.
bool IsLineTyped(SDL_Event const&);

// By another program or this one, whichever is in front. What a program has copied that ends now stays.
bool IsCopyMade(SDL_Event const&);

// As a task bar does: GNOME only tells that a program would like to come forward.
void ActivateWindow(SDL_Window&);
