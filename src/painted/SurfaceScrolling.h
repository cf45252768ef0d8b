#pragma once

#include "platform/drawing/Handles.h"

class ControlObject;
class PainterRecord;

// The surface lies in its container, which scrolls it.
Point SurfaceOrigin(); // where it lies unscrolled
void ScrollSurface(PainterRecord const&, int bar, WPARAM scrolling); // of WM_HSCROLL or WM_VSCROLL
bool IsLayoutHidden(PainterRecord const&); // behind another view
void ShowLayout(PainterRecord const&); // when it is hidden
void ScrollIntoView(PainterRecord const&, ControlObject const&);
void ScrollToSelection(PainterRecord const&); // unless one of the selected objects is in sight
void FitScrollBars(PainterRecord const&); // to the size of the surface
