#include "painted/SurfaceScrolling.h"

#include "painted/ObjectPlaces.h"
#include "painted/PainterRecord.h"
#include "platform/development/ViewCodes.h"
#include "platform/drawing/Fonts.h"
#include "platform/drawing/TextLine.h"
#include "platform/windows/Controls.h"
#include "platform/windows/Metrics.h"
#include "platform/windows/Painting.h"

#include <algorithm>

namespace {

constexpr int linesOfPage = 20;

int PixelsOfLine(int bar) { return GetSystemMetrics(bar == SB_HORZ ? SM_CXHTHUMB : SM_CYVTHUMB) / 4; }

// With the frame that the container draws round it.
void MoveToScrolledPlace(PainterRecord const& painter)
{
    Window const container = painter.surfaceContainer;
    Point const scrolled { GetScrollPos(container, SB_HORZ) * PixelsOfLine(SB_HORZ),
        GetScrollPos(container, SB_VERT) * PixelsOfLine(SB_VERT) };
    Point const at = SurfaceOrigin() - scrolled;
    SetWindowPos(painter.surfaceWindow, {}, at.x, at.y, 0, 0, SWP_NOSIZE | SWP_NOZORDER | SWP_NOACTIVATE);
    InvalidateRect(container);
}

}

Point SurfaceOrigin()
{
    auto const letters = GetTextMetrics(GetStockFont(DEFAULT_GUI_FONT));
    return { letters.averageWidth, letters.height / 2 };
}

void ScrollSurface(PainterRecord const& painter, int bar, WPARAM scrolling)
{
    auto const info = GetScrollInfo(painter.surfaceContainer, bar);
    int position = info.position;
    switch (LOWORD(scrolling)) {
    case SB_LINEUP:
        --position;
        break;
    case SB_LINEDOWN:
        ++position;
        break;
    case SB_PAGEUP:
        position -= linesOfPage;
        break;
    case SB_PAGEDOWN:
        position += linesOfPage;
        break;
    case SB_THUMBPOSITION:
        position = HIWORD(scrolling);
        break;
    default:
        return;
    }
    SetScrollPos(painter.surfaceContainer, bar, std::clamp(position, info.min, info.max));
    MoveToScrolledPlace(painter);
}

// Its left top corner counts when there is no room for all of it.
static int LinesToShow(int begin, int end, int room, int lineLength)
{
    int const missing = begin < 0 ? begin : std::clamp(end - room, 0, begin);
    int const lines = (std::abs(missing) + lineLength - 1) / lineLength;
    return missing < 0 ? -lines : lines;
}

bool IsLayoutHidden(PainterRecord const& painter)
{
    return painter.surfaceContainer && !IsWindowVisible(painter.surfaceContainer);
}

void ShowLayout(PainterRecord const& painter)
{
    if (IsLayoutHidden(painter))
        painter.TellViews(NotifyCode::ActivateView, std::string(ViewCode::layout));
}

static Rect PlaceInView(PainterRecord const& painter, ControlObject const& object)
{
    return AreaOf(object)
        .Offset(OriginOf(painter, *object.parent))
        .Offset(MapWindowPoints(painter.surfaceWindow, painter.surfaceContainer, Point {}));
}

void ScrollIntoView(PainterRecord const& painter, ControlObject const& object)
{
    Window const container = painter.surfaceContainer;
    Rect const room = GetClientRect(container), place = PlaceInView(painter, object);
    int const across = LinesToShow(place.left, place.right, room.right, PixelsOfLine(SB_HORZ));
    int const down = LinesToShow(place.top, place.bottom, room.bottom, PixelsOfLine(SB_VERT));
    if (!across && !down)
        return;
    SetScrollPos(container, SB_HORZ, GetScrollPos(container, SB_HORZ) + across);
    SetScrollPos(container, SB_VERT, GetScrollPos(container, SB_VERT) + down);
    MoveToScrolledPlace(painter);
}

void ScrollToSelection(PainterRecord const& painter)
{
    if (!painter.surfaceWindow)
        return;
    Rect const room = GetClientRect(painter.surfaceContainer),
               surface = MapWindowPoints(
                   painter.surfaceWindow, painter.surfaceContainer, GetClientRect(painter.surfaceWindow));
    ControlObject const* hidden = nullptr;
    for (auto const* const object : painter.selectionList) {
        Rect const place = PlaceInView(painter, *object).Intersected(surface);
        if (!place.Intersected(room).IsEmpty())
            return;
        if (!hidden && !place.IsEmpty()) // beyond the edge of the surface nothing is seen
            hidden = object;
    }
    if (hidden)
        ScrollIntoView(painter, *hidden);
}

void FitScrollBars(PainterRecord const& painter)
{
    Rect const surface = GetWindowRect(painter.surfaceWindow);
    auto const fit = [&](int bar, int pixels) {
        if (int const lines = pixels / PixelsOfLine(bar))
            SetScrollRange(painter.surfaceContainer, bar, 0, lines);
    };
    fit(SB_HORZ, surface.Width());
    fit(SB_VERT, surface.Height());
    MoveToScrolledPlace(painter);
}
