#pragma once

#include <X11/Xlib.h>

struct SDL_Window;

// The same window, for what SDL does not do. Without a display: the desktop is none of X11.
struct X11Window {
    Display* display = nullptr;
    ::Window window = None;

    explicit operator bool() const { return display; }
};
X11Window X11WindowOf(SDL_Window&);
