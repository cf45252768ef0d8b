#pragma once

#include <X11/Xlib.h>

struct SDL_Window;
struct wl_display;
union SDL_Event;

// The same window on the desktop, for what SDL does not do.
struct X11Window {
    Display* display = nullptr; // null: the desktop is none of X11
    ::Window window = None;

    explicit operator bool() const { return display; }
};
X11Window X11WindowOf(SDL_Window&);
wl_display* WaylandDisplayOf(SDL_Window&); // null: it is none of Wayland

XEvent const* OriginalOf(SDL_Event const&); // as X11 has told it; null: SDL has made something of it
