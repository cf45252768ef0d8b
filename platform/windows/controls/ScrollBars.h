#pragma once

#include "platform/drawing/Drawing.h"
#include "platform/windows/Controls.h"

#include <optional>

// The bars of a window with WS_HSCROLL or WS_VSCROLL, for the code that draws its frame and gets the clicks
// there. `bar` is SB_HORZ or SB_VERT. The ScrollBar control uses the same functions with SB_CTL.

Rect ScrollBarRect(Window, int bar); // on the screen: beside or below the client area
void DrawScrollBar(DeviceContext&, Window, int bar, Rect place); // `place` as the context counts

// The left button went down on a bar: it scrolls, repeats and follows the thumb until the button is released.
// Returns at once; the mouse is captured meanwhile.
void PressScrollBar(Window, int bar, Point screen);

void ForgetScrollBars(Window); // the window has gone

std::optional<int> ScrollCodeOf(int key); // the SB_… code of an arrow key, Page Up, Home and so on

// Where an SB_… code leads that comes with WM_HSCROLL or WM_VSCROLL, for windows that scroll themselves.
int ScrolledPosition(ScrollInfo const&, int code, int line);
