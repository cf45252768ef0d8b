#pragma once

#include "platform/drawing/Handles.h"

// The left button on a part of a frame. All return at once; whatever is pulled grabs the input.
void PressFrame(Window, int hit, Point screen);
void DoubleClickFrame(Window, int hit, Point screen);
// SC_MOVE, or SC_SIZE with the pulled side in its low digit, as HTLEFT and its followers count; without a
// side the arrow keys do it.
void PullFrame(Window, int command);
