#include "platform/gridsheet/RowPlaces.h"

#include "platform/catalogue/TypeCodes.h"
#include "platform/gridsheet/BandPainting.h"

#include <algorithm>
#include <ranges>

int RowPlaces::HeightOf(int row) const
{
    auto const* const detail = bands.Find("detail");
    return detail ? std::max(HeightInRow(*detail, *rows, row), 1) : 1;
}

int RowPlaces::Room() const
{
    return GetClientRect(window).Height() - bands.HeightOf("header") - bands.HeightOf("footer");
}

// The environment's own lists stay lists, however low their window is.
bool RowPlaces::IsOneAtATime() const
{
    return bands.Gridsheet().rowMarker.empty() && 2 * bands.HeightOf("detail") > Room();
}

int RowPlaces::SeenFrom(int row, int direction) const
{
    int room = Room() - (direction < 0 && row == rows->Count() ? bands.HeightOf("summary") : 0);
    int seen = 0;
    for (; row >= 1 && row <= rows->Count() && (room -= HeightOf(row)) >= 0; row += direction)
        ++seen;
    return std::max(seen, 1);
}

// Bands are as wide as the window, and at least as wide as their objects. Rows out of sight lie close to it.
Rect RowPlaces::Of(int row) const
{
    int top = bands.HeightOf("header");
    int const bottom = GetClientRect(window).bottom;
    for (int above = vertical.Position() + 1; above < row && top <= bottom; ++above)
        top += HeightOf(above);
    int const width = std::max(bands.Width(), GetClientRect(window).Width());
    return RectAt({ -horizontal.Position(), top }, { width, row <= rows->Count() ? HeightOf(row) : 0 });
}

Rect RowPlaces::Of(Cell cell) const
{
    auto const* const column = bands.FindColumn(cell.column);
    if (!column || cell.row <= vertical.Position())
        return {};
    return WithinBorder(column->block).Offset(Of(cell.row).TopLeft());
}

Point RowPlaces::OfFields() const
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

int RowPlaces::RowAt(int y) const
{
    int top = bands.HeightOf("header");
    if (y < top)
        return 0;
    int row = vertical.Position() + 1;
    while (row <= rows->Count() && (top += HeightOf(row)) <= y)
        ++row;
    return row;
}

// The one that lies in front.
int RowPlaces::ColumnAt(Point at, int row) const
{
    auto const* const detail = bands.Find("detail");
    auto const inRow = at - Of(row).TopLeft();
    int column = 0;
    for (auto const& object : ObjectsOf(detail)) {
        auto const& [x, y, width, height]
            = std::tie(object.block.x, object.block.y, object.block.width, object.block.height);
        if (object.block.typeCode == SystemType::GridsheetColumn && object.IsSeen()
            && RectAt({ x, y }, { width, height }).Contains(inRow))
            column = object.column;
    }
    return column;
}
