#pragma once

#include "platform/windows/core/WindowTree.h"

// Everything that lies there is drawn again, with all windows inside; `area` counts in the client area.
void RepaintArea(WindowRecord& parent, Rect area);
void RepaintWhole(WindowRecord&); // with its frame and all windows inside
void RepaintFrame(WindowRecord&);
void SetRedraw(WindowRecord&, bool); // what went stale meanwhile is drawn when it is switched on again

bool NeedsPainting();
bool PaintStale(); // sends WM_PAINT to whatever needs it; false: nothing did

// What BeginPaint draws. A second one for the same WM_PAINT, by the window's former procedure, gets the same.
Region TakeStale(WindowRecord&);
