#pragma once

union SDL_Event;

// The desktop can take the keyboard for a moment, to change windows or layouts. The window keeps the focus
// then, but does not hear which keys are released.
void WatchKeyboard();
bool IsKeyboardTaken(SDL_Event const&);
