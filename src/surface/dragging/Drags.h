#pragma once

#include "painted/Tracking.h"
#include "surface/dragging/SizeHandles.h"
#include "surface/dragging/SurfaceEdge.h"

// What a press on the surface begins, by what lies under it.
std::unique_ptr<SurfaceDrag> DragSelection(PainterRecord&, Point pressed); // null: nothing is selected
std::unique_ptr<SurfaceDrag> DragHandle(PainterRecord&, HandleHit const&, Point pressed);
std::unique_ptr<SurfaceDrag> DragBand(PainterRecord&, Point pressed); // selects what it touches
std::unique_ptr<SurfaceDrag> DragSurfaceEdge(PainterRecord&, SurfaceEdge, Point pressed);
std::unique_ptr<SurfaceDrag> DragBandHeight(PainterRecord&, ControlObject& band, Point pressed);
