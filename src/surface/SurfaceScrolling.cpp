/*
 * Keeps the surface window in step with the two scroll bars of its container. Positions count
 * lines, not pixels, and the bars hold the only state: a scroll command or a new size changes a
 * bar first, then the window is placed anew from both positions.
 */
#include "surface/SurfaceScrolling.h"

#include "platform/windows/Controls.h"
#include "platform/windows/Fonts.h"
#include "platform/windows/Metrics.h"
#include "platform/windows/Painting.h"
#include "platform/windows/TextLine.h"
#include "surface/PainterRecord.h"

#include <algorithm>

namespace {

constexpr int linesOfPage = 20;

// In whole pixels: a thumb of 17 gives lines of 4.
int PixelsOfLine(int bar) { return GetSystemMetrics(bar == SB_HORZ ? SM_CXHTHUMB : SM_CYVTHUMB) / 4; }

// With the frame that the container draws round it.
void MoveToScrolledPlace(PainterRecord const& painter)
{
    Window const container = painter.surfaceContainer;
    Point const scrolled { GetScrollPos(container, SB_HORZ) * PixelsOfLine(SB_HORZ),
        GetScrollPos(container, SB_VERT) * PixelsOfLine(SB_VERT) };
    Point const at = SurfaceOrigin() - scrolled;
    // SWP_NOSIZE matters: a WM_SIZE of the surface leads back here through FitScrollBars.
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
    // SB_THUMBTRACK ends here too, so the surface stays put until the thumb is let go.
    default:
        return;
    }
    // With a minimum of 0, a page up from 5 gives -15 and stops at 0.
    SetScrollPos(painter.surfaceContainer, bar, std::clamp(position, info.min, info.max));
    MoveToScrolledPlace(painter);
}

void FitScrollBars(PainterRecord const& painter)
{
    Rect const surface = GetWindowRect(painter.surfaceWindow);
    auto const fit = [&](int bar, int pixels) {
        // 403 pixels in lines of 4 give the range 0 to 100. Less than one line leaves the range
        // alone, since an empty one would hide the bar.
        if (int const lines = pixels / PixelsOfLine(bar))
            SetScrollRange(painter.surfaceContainer, bar, 0, lines);
    };
    fit(SB_HORZ, surface.Width());
    fit(SB_VERT, surface.Height());
    MoveToScrolledPlace(painter);
}
