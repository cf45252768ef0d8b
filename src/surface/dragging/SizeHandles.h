#pragma once

#include "platform/drawing/Handles.h"

#include <optional>

class ControlObject;
class DeviceContext;
class PainterRecord;

constexpr int handleSize = 4;

// What the pointer takes hold of to size a selected object: a side, a corner, or an end of a line.
struct SizeHandle {
    int across, down; // the edge that goes with the pointer: -1 left or top, 1 right or bottom, 0 neither
    int cursor;

    // Of a line, the begin is left and top, and the end is right and bottom, as in PlaceOf.
    constexpr Point CornerOf(Rect place) const
    {
        return { across < 0 ? place.left : place.right, down < 0 ? place.top : place.bottom };
    }
    constexpr Rect Drag(Rect place, Point by) const
    {
        (across < 0 ? place.left : place.right) += across ? by.x : 0;
        (down < 0 ? place.top : place.bottom) += down ? by.y : 0;
        return place;
    }
};

struct HandleHit {
    ControlObject* object;
    SizeHandle handle;
};

// The handle under a point of the surface. Controls have theirs along the inside of their frame, shapes round
// the outside.
std::optional<HandleHit> HitHandle(PainterRecord const&, Point surface);

// The marks at the corners or ends: of a shape in the context of its container, of a control in that of its
// own whole window.
void DrawHandles(ControlObject const&, DeviceContext&);
