/*
 * Keeps the scroll positions of a grid in step with its rows and its current cell, and paints what
 * is in sight. Changes elsewhere set isStale, and Settle then fits the scroll ranges once, before
 * anything is measured. Settle, RowsScrolled and ScrollToCurrent pass through Scrolled, which
 * takes an open field along and has the window redrawn. Paint goes from the background to the drop
 * mark, and hands the y at which PaintRows ended to the gridlines and the summary.
 */
#include "platform/catalogue/TypeCodes.h"
#include "platform/gridsheet/BandPainting.h"
#include "platform/gridsheet/GridWindow.h"
#include "platform/runtime/controls/ControlPainting.h"

#include <algorithm>
#include <utility>

// The flag is cleared before the work starts, so a nested call, as from ScrollToCurrent, returns
// at once.
void GridWindow::Settle()
{
    if (!std::exchange(isStale, false))
        return;
    vertical.Fit(Count(), places.SeenFrom(Count(), -1));
    horizontal.Fit(std::max(bands.Width(), 1), GetClientRect(window).Width());
    // Positions count from 0 and rows from 1: row 5 is at position 4.
    if (places.IsOneAtATime() && current.row > 0)
        vertical.ScrollTo(current.row - 1);
    // The row may have become lower, and raised must not exceed what is hidden of it.
    raised = std::min(raised, places.Hidden(current.row));
    Scrolled();
    if (!field.IsOpen() && currentCell.HasKeyboard()) // its row may have gone
        currentCell.Show();
}

void GridWindow::Scrolled()
{
    if (field.IsOpen())
        typing.Move();
    Redraw();
}

void GridWindow::RowsScrolled()
{
    // Where one row fills the window, scrolling is a change of the current row, which EnterRow
    // refuses if the typed text cannot be applied.
    if (int const row = vertical.Position() + 1; places.IsOneAtATime() && row != current.row) {
        EnterRow(row);
        ScrollToCurrent(); // it may have to stay
    }
    Scrolled();
}

void GridWindow::ScrollToCurrent()
{
    constexpr int margin = 8;
    Settle();
    int const row = current.row;
    if (row == 0 || (IsPressed() && places.IsSeen(row))) // a second click would be on another cell
        return;
    int const first = std::min(row - 1, vertical.Position()); // the first one in sight
    // With position 2 and room for 5 rows, row 10 gives first 2 and last 5, so rows 6 to 10 are
    // shown. Row 2 at position 6 gives first 1, and comes to the top.
    int const last = row - places.SeenFrom(row, -1);
    bool isElsewhere = vertical.ScrollTo(std::max(first, last));
    if (currentCell.HasKeyboard() && bands.FindColumn(current.column)) { // else it stays as one looks at it
        auto const place = places.InRow(current);
        isElsewhere |= horizontal.Reveal(place.left - margin, place.right + margin);
        int const room = places.Room().Height();
        int const wanted
            = std::clamp(Scrolling::PositionFor(place.top - margin, place.bottom + margin, raised, room), 0,
                places.Hidden(row));
        // With |= the exchange takes place even if something has scrolled already.
        isElsewhere |= std::exchange(raised, wanted) != wanted;
    }
    if (isElsewhere)
        Scrolled();
}

void GridWindow::RedrawRow(int row) const
{
    Rect const place = places.Of(row);
    InvalidateRect(window, &place);
}

void GridWindow::Paint(DeviceContext& context)
{
    auto const area = GetClientRect(window);
    FillRect(context, area, SolidBrush(bands.Block().backColor));
    SelectObject(context, GetStockFont(DEFAULT_GUI_FONT));
    SetBkMode(context, TRANSPARENT);
    if (bands.IsEmpty()) // no library has it
        TextOut(context, { 4, 2 }, bands.Block().name);
    auto const draw = [&](Band const* band, int top, int row) {
        if (band)
            DrawBand(context, *band,
                RectAt({ places.Of(0).left, top }, { places.Of(0).Width(), band->block.height }), *rows, row);
    };
    draw(bands.Find("header"), 0, vertical.Position() + 1);
    // Header and footer lie outside the room of the rows, so they are drawn before the clipping.
    // They get the first row in sight and the last row of all.
    draw(bands.Find("footer"), places.Room().bottom, Count());
    IntersectClipRect(context, places.Room());
    int y = PaintRows(context);
    if (bands.Gridsheet().gridlines)
        PaintGridlines(context, y);
    if (!notice.empty() && Count() == 0) {
        auto const corner = places.OfFields();
        Rect text { corner.x, corner.y, area.right - corner.x, area.bottom };
        y = corner.y + DrawText(context, notice, text, DT_WORDBREAK | DT_NOPREFIX);
    }
    if (notice.empty() || Count() > 0 || StoredRows())
        draw(bands.Find("summary"), y, Count());
    if (pulled == Pulled::rows)
        FillRect(context, { 0, places.Of(dropRow).top - 1, area.right, places.Of(dropRow).top + 1 },
            GetSysColorBrush(COLOR_WINDOWTEXT));
}

// Gives the y below the last row it reached, which may lie beyond the room.
int GridWindow::PaintRows(DeviceContext& context) const
{
    auto const room = places.Room();
    bool const isCellSeen = currentCell.HasKeyboard() && !places.Of(current).Intersected(room).IsEmpty();
    int y = room.top - raised;
    auto const* const detail = bands.Find("detail");
    for (int row = vertical.Position() + 1; detail && row <= Count() && y < room.bottom; ++row) {
        Rect const place = RectAt({ places.Of(0).left, y }, { places.Of(0).Width(), places.HeightOf(row) });
        bool const isCurrent = row == current.row && !field.IsOpen() && currentCell.HasKeyboard();
        // A row that needs no painting is skipped, but y still advances by its height.
        if (RectVisible(context, place))
            DrawBand(context, *detail, place, *rows, row,
                { selected.Get().contains(row), isCurrent ? current.column : 0 });
        if (isConnected && row == current.row && !isCellSeen && !places.IsOneAtATime()) // buttons act on it
            DrawFocusRect(context, RectAt(place.TopLeft(), { bands.Width(), place.Height() - 1 }));
        y = place.bottom;
    }
    return y;
}

void GridWindow::PaintGridlines(DeviceContext& context, int bottom) const
{
    auto const line = GetSysColorBrush(COLOR_BTNSHADOW);
    auto const* const detail = bands.Find("detail");
    int const left = places.Of(0).left;
    for (auto const& object : ObjectsOf(detail))
        if (object.block.typeCode == SystemType::GridsheetColumn && object.IsSeen()) {
            // At left 0, a column with x 10 and width 50 has its line at pixel 60, just outside
            // it.
            int const x = left + object.block.x + object.block.width;
            FillRect(context, { x, bands.HeightOf("header"), x + 1, bottom }, line);
        }
    for (int row = vertical.Position() + 1; row <= Count(); ++row) {
        auto const place = places.Of(row);
        if (place.top >= bottom)
            break;
        FillRect(context, { left, place.bottom - 1, left + bands.Width(), place.bottom }, line);
    }
}
