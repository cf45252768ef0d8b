#pragma once

#include "platform/windows/Messages.h"

class PainterRecord;

// Makes the window on which the painted object is drawn, with those of all its controls, in the painter's
// surfaceContainer. They go when the container does, or with DestroyWindow. False: there is none.
bool CreateSurfaceWindow(PainterRecord&);

constexpr unsigned orderWindows = WM_USER + 1; // to the surface: windows have another order
constexpr unsigned fitSurface = WM_USER + 2; // to the surface: what lies in the bands has changed
constexpr unsigned surfaceFocused = WM_USER + 100; // sent to the container when the surface gets the keyboard
