#pragma once

#include "platform/drawing/Handles.h"

class ControlObject;
class PainterRecord;

bool IsShape(ControlObject const&); // drawn on its container: it has no window
bool IsGroupBox(ControlObject const&);
bool IsLine(ControlObject const&);
bool IsDropDownList(ControlObject const&);

// Where an object lies in its container. The ends of a line are its corners, in their order.
Rect PlaceOf(ControlObject const&);
// Where the places in a container begin on the surface.
Point OriginOf(PainterRecord const&, ControlObject const& container);

// What it covers there: a line a few pixels more than its ends, a closed drop-down list less than its place.
Rect AreaOf(ControlObject const&);

bool IsOnScreen(PainterRecord const&, ControlObject const&); // a tab page behind another one is not
ControlObject* ShownPageOf(PainterRecord const&, ControlObject const& tab); // null: it has none

// What lies under a point of the surface and can be seen there; null: the painted object.
ControlObject* HitTest(PainterRecord const&, Point surface);
