#pragma once

#include "platform/drawing/PixelBuffer.h"

struct SDL_Cursor;
struct SDL_Surface;

// A picture for the desktop, which is to be freed and does not outlive the pixels.
SDL_Surface* MakeSurface(PixelBuffer const&, bool isOpaque);

// The cursor of that number as the desktop shows it, to be freed by the caller. Pictures of our own stand in
// where desktops show something else.
SDL_Cursor* MakeDesktopCursor(int cursorId, int scale);

// Each pixel becomes a square. `enlarged` is made anew when it has another size.
void Enlarge(PixelBuffer const& picture, Rect part, int scale, PixelBuffer& enlarged);
