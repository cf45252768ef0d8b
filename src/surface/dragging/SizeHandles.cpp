#include "surface/dragging/SizeHandles.h"

#include "painted/ObjectPlaces.h"
#include "painted/PainterRecord.h"
#include "platform/drawing/Drawing.h"
#include "platform/windows/Input.h"

namespace {

constexpr SizeHandle handles[] = {
    { -1, -1, IDC_SIZENWSE },
    { 1, 1, IDC_SIZENWSE },
    { -1, 1, IDC_SIZENESW },
    { 1, -1, IDC_SIZENESW },
    { -1, 0, IDC_SIZEWE },
    { 1, 0, IDC_SIZEWE },
    { 0, -1, IDC_SIZENS },
    { 0, 1, IDC_SIZENS },
};

struct Span {
    int from, to;
};

// Where a handle lies between two edges.
Span AlongEdges(int side, Span edges)
{
    if (side < 0)
        return { edges.from, edges.from + handleSize };
    return side > 0 ? Span { edges.to - handleSize, edges.to }
                    : Span { edges.from + handleSize, edges.to - handleSize };
}

// Beyond this end of a line; in the middle of it when the line runs straight past.
Span AtEnd(int end, int other)
{
    int const from = end - (end < other ? handleSize : end == other ? handleSize / 2 : 0);
    return { from, from + handleSize };
}

// In the container. Empty: the object has no such handle.
Rect ZoneOf(ControlObject const& object, SizeHandle const& handle)
{
    Rect const place = PlaceOf(object);
    Span across, down;
    if (!IsLine(object)) {
        Rect const ring = IsShape(object) ? place.Inflated(handleSize, handleSize) : place;
        across = AlongEdges(handle.across, { ring.left, ring.right });
        down = AlongEdges(handle.down, { ring.top, ring.bottom });
    } else if (handle.across == handle.down) {
        bool const isBegin = handle.across < 0;
        across = isBegin ? AtEnd(place.left, place.right) : AtEnd(place.right, place.left);
        down = isBegin ? AtEnd(place.top, place.bottom) : AtEnd(place.bottom, place.top);
    } else {
        return {};
    }
    return { across.from, down.from, across.to, down.to };
}

int CursorOf(ControlObject const& object, SizeHandle const& handle)
{
    Rect const place = PlaceOf(object);
    bool const runsUpwards = IsLine(object) && (place.Width() < 0) != (place.Height() < 0);
    return runsUpwards ? IDC_SIZENESW : handle.cursor;
}

}

std::optional<HandleHit> HitHandle(PainterRecord const& painter, Point surface)
{
    for (auto* const object : painter.selectionList) {
        if (object->IsTabPage())
            continue;
        Point const at = surface - OriginOf(painter, *object->parent);
        for (auto const& handle : handles)
            if (ZoneOf(*object, handle).Contains(at))
                return HandleHit { object, { handle.across, handle.down, CursorOf(*object, handle) } };
    }
    return {};
}

void DrawHandles(ControlObject const& object, DeviceContext& context)
{
    Point const origin = IsShape(object) ? Point {} : PlaceOf(object).TopLeft();
    for (auto const& handle : handles)
        if (handle.across && handle.down)
            FillRect(context, ZoneOf(object, handle).Offset(Point {} - origin), GetStockBrush(BLACK_BRUSH));
}
