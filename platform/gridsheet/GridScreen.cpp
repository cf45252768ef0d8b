#include "platform/gridsheet/GridWindow.h"

#include "platform/catalogue/TypeCodes.h"
#include "platform/gridsheet/BandPainting.h"
#include "platform/runtime/controls/ControlPainting.h"

#include <algorithm>
#include <ranges>

int GridWindow::HeightOfRow(int row) const
{
    auto const* const detail = bands.Find("detail");
    return detail ? std::max(HeightInRow(*detail, *rows, row), 1) : 1;
}

int GridWindow::RoomForRows() const
{
    return GetClientRect(window).Height() - bands.HeightOf("header") - bands.HeightOf("footer");
}

// The environment's own lists stay lists, however low their window is.
bool GridWindow::ShowsOneRow() const
{
    return bands.Gridsheet().rowMarker.empty() && 2 * bands.HeightOf("detail") > RoomForRows();
}

int GridWindow::RowsFrom(int row, int direction) const
{
    int room = RoomForRows() - (direction < 0 && row == Count() ? bands.HeightOf("summary") : 0);
    int seen = 0;
    for (; row >= 1 && row <= Count() && (room -= HeightOfRow(row)) >= 0; row += direction)
        ++seen;
    return std::max(seen, 1);
}

// Bands are as wide as the window, and at least as wide as their objects. Rows out of sight lie close to it.
Rect GridWindow::RowPlace(int row) const
{
    int top = bands.HeightOf("header");
    int const bottom = GetClientRect(window).bottom;
    for (int above = vertical.Position() + 1; above < row && top <= bottom; ++above)
        top += HeightOfRow(above);
    int const width = std::max(bands.Width(), GetClientRect(window).Width());
    return RectAt({ -horizontal.Position(), top }, { width, row <= Count() ? HeightOfRow(row) : 0 });
}

Rect GridWindow::CellPlace(Cell cell) const
{
    auto const* const column = bands.FindColumn(cell.column);
    if (!column || cell.row <= vertical.Position())
        return {};
    return RectAt({ column->block.x, column->block.y }, { column->block.width, column->block.height })
        .Offset(RowPlace(cell.row).TopLeft());
}

void GridWindow::Arrange()
{
    isStale = false;
    vertical.Fit(Count(), RowsFrom(Count(), -1));
    horizontal.Fit(std::max(bands.Width(), 1), GetClientRect(window).Width());
    if (ShowsOneRow() && current.row > 0)
        vertical.ScrollTo(current.row - 1);
    Scrolled();
}

void GridWindow::Settle()
{
    if (!isStale)
        return;
    Arrange();
    if (!field.IsOpen()) // its row may have gone
        currentCell.Show();
}

void GridWindow::Scrolled()
{
    if (field.IsOpen())
        field.Move(CellPlace(edited));
    Redraw();
}

void GridWindow::RowsScrolled()
{
    if (int const row = vertical.Position() + 1; ShowsOneRow() && row != current.row) {
        EnterRow(row);
        ScrollIntoView(current.row); // it may have to stay
    }
    Scrolled();
}

void GridWindow::ScrollIntoView(int row)
{
    Settle();
    int const first = std::min(row - 1, vertical.Position()); // the first one in sight
    int const last = row - RowsFrom(row, -1);
    if (row > 0 && vertical.ScrollTo(std::max(first, last)))
        Scrolled();
}

void GridWindow::Paint(DeviceContext& context)
{
    auto const area = GetClientRect(window);
    FillRect(context, area, SolidBrush(bands.Block().backColor));
    SelectObject(context, GetStockFont(DEFAULT_GUI_FONT));
    SetBkMode(context, TRANSPARENT);
    if (bands.IsEmpty()) // no library has it
        TextOut(context, { 4, 2 }, bands.Block().name);
    if (!notice.empty() && Count() == 0) {
        auto const corner = NoticePlace();
        Rect text { corner.x, corner.y, area.right - corner.x, area.bottom };
        DrawText(context, notice, text, DT_WORDBREAK | DT_NOPREFIX);
    }
    auto const draw = [&](Band const* band, int top, int row) {
        if (band)
            DrawBand(context, *band,
                RectAt({ RowPlace(0).left, top }, { RowPlace(0).Width(), band->block.height }), *rows, row);
    };
    int const header = bands.HeightOf("header"), footer = bands.HeightOf("footer");
    draw(bands.Find("header"), 0, vertical.Position() + 1);
    draw(bands.Find("footer"), area.bottom - footer, Count());
    IntersectClipRect(context, { 0, header, area.right, area.bottom - footer });

    int y = header;
    auto const* const detail = bands.Find("detail");
    for (int row = vertical.Position() + 1; detail && row <= Count() && y < area.bottom - footer; ++row) {
        Rect const place = RectAt({ RowPlace(0).left, y }, { RowPlace(0).Width(), HeightOfRow(row) });
        bool const isCurrent = row == current.row && !field.IsOpen() && currentCell.HasKeyboard();
        if (RectVisible(context, place))
            DrawBand(context, *detail, place, *rows, row,
                { selected.contains(row), isCurrent ? current.column : 0 });
        if (isConnected && row == current.row && !currentCell.HasKeyboard()
            && !ShowsOneRow()) // buttons act on it
            DrawFocusRect(context, RectAt(place.TopLeft(), { bands.Width(), place.Height() - 1 }));
        y = place.bottom;
    }
    if (bands.Gridsheet().gridlines)
        PaintGridlines(context, y);
    draw(bands.Find("summary"), y, Count());
    if (pulled == Pulled::rows)
        FillRect(context, { 0, RowPlace(dropRow).top - 1, area.right, RowPlace(dropRow).top + 1 },
            GetSysColorBrush(COLOR_WINDOWTEXT));
}

// Where the fields would begin: above them may be buttons.
Point GridWindow::NoticePlace() const
{
    auto const fields = ObjectsOf(bands.Find("detail"));
    Point place { 4, 2 };
    if (!fields.empty()) {
        auto const left = [](BandObject const& field) { return field.block.x; };
        auto const top = [](BandObject const& field) { return field.block.y; };
        place = { std::max(std::ranges::min(fields | std::views::transform(left)), place.x),
            std::max(std::ranges::min(fields | std::views::transform(top)), place.y) };
    }
    return place + Point { 0, bands.HeightOf("header") };
}

void GridWindow::PaintGridlines(DeviceContext& context, int bottom) const
{
    auto const line = GetSysColorBrush(COLOR_BTNSHADOW);
    auto const* const detail = bands.Find("detail");
    int const left = RowPlace(0).left;
    for (auto const& object : ObjectsOf(detail))
        if (object.block.typeCode == SystemType::GridsheetColumn) {
            int const x = left + object.block.x + object.block.width;
            FillRect(context, { x, bands.HeightOf("header"), x + 1, bottom }, line);
        }
    for (int row = vertical.Position() + 1; row <= Count(); ++row) {
        auto const place = RowPlace(row);
        if (place.top >= bottom)
            break;
        FillRect(context, { left, place.bottom - 1, left + bands.Width(), place.bottom }, line);
    }
}
