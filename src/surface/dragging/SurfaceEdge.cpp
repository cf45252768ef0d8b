#include "surface/dragging/SurfaceEdge.h"

#include "painted/BandPlaces.h"
#include "painted/PainterRecord.h"
#include "platform/catalogue/Catalogue.h"
#include "platform/windows/Input.h"
#include "platform/windows/Metrics.h"
#include "platform/windows/Windows.h"

namespace {

bool CanBeSized(PainterRecord const& painter)
{
    return painter.surfaceWindow && painter.mainObject && !painter.tabOrderMode
        && DescendsFrom(painter.mainObject->GetTypeCode(), SystemType::VisualObject)
        && !IsPaintedGridsheet(painter.mainObject);
}

}

SurfaceEdge SurfaceEdgeAt(PainterRecord const& painter, Point at)
{
    constexpr int inside = 1, outside = 2;
    if (!CanBeSized(painter))
        return SurfaceEdge::none;
    Rect const surface = MapWindowPoints({}, painter.surfaceWindow, GetWindowRect(painter.surfaceWindow));
    Point const beyond = at - Point { surface.right, surface.bottom };
    if (beyond.x > outside || beyond.y > outside)
        return SurfaceEdge::none;
    bool const isRight = beyond.x >= -inside, isBottom = beyond.y >= -inside;
    if ((isRight && beyond.y >= -GetSystemMetrics(SM_CYSIZE))
        || (isBottom && beyond.x >= -GetSystemMetrics(SM_CXSIZE)))
        return SurfaceEdge::corner;
    return isRight ? SurfaceEdge::right : isBottom ? SurfaceEdge::bottom : SurfaceEdge::none;
}

Cursor CursorOf(SurfaceEdge edge)
{
    switch (edge) {
    case SurfaceEdge::right:
        return LoadCursor(IDC_SIZEWE);
    case SurfaceEdge::bottom:
        return LoadCursor(IDC_SIZENS);
    case SurfaceEdge::corner:
        return LoadCursor(IDC_SIZENWSE);
    default:
        return {};
    }
}
