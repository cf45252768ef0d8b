#pragma once

#include "platform/drawing/Handles.h"

class PainterRecord;

// The edges by which the developer sizes the painted object.
enum class SurfaceEdge { none, right, bottom, corner };

// The edge at a point of the surface, or at one just outside, where the layout view draws the frame. It comes
// before a handle that lies there.
SurfaceEdge SurfaceEdgeAt(PainterRecord const&, Point surface);
Cursor CursorOf(SurfaceEdge); // none for no edge
