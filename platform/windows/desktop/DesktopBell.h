#pragma once

struct SDL_Window;

void RingBell(SDL_Window&); // of X11; other desktops have none for programs
