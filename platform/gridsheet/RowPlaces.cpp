#include "platform/gridsheet/RowPlaces.h"

#include "platform/catalogue/TypeCodes.h"
#include "platform/gridsheet/BandPainting.h"

#include <algorithm>
#include <ranges>

RowGrowth RowPlaces::GrowthOf(int row) const
{
    auto const* const detail = bands.Find("detail");
    return detail ? RowGrowth(*detail, *rows, row) : RowGrowth();
}

// The next record is out of sight, also when a form became higher than its fields were drawn for.
int RowPlaces::HeightOf(int row) const
{
    int const height = std::max(bands.HeightOf("detail") + GrowthOf(row).Whole(), 1);
    bool const isAlone = !bands.Gridsheet().isGrid && IsOneAtATime() && row < rows->Count();
    return isAlone ? std::max(height, Room().Height()) : height;
}

int RowPlaces::Hidden(int row) const
{
    return row > 0 && IsOneAtATime() ? std::max(HeightOf(row) - Room().Height(), 0) : 0;
}

Rect RowPlaces::Room() const
{
    auto const area = GetClientRect(window);
    return { 0, bands.HeightOf("header"), area.right, area.bottom - bands.HeightOf("footer") };
}

// The environment's own lists stay lists, however low their window is.
bool RowPlaces::IsOneAtATime() const
{
    return bands.Gridsheet().rowMarker.empty() && 2 * bands.HeightOf("detail") > Room().Height();
}

int RowPlaces::SeenFrom(int row, int direction) const
{
    int room = Room().Height() - (direction < 0 && row == rows->Count() ? bands.HeightOf("summary") : 0);
    int seen = 0;
    for (; row >= 1 && row <= rows->Count() && (room -= HeightOf(row)) >= 0; row += direction)
        ++seen;
    return std::max(seen, 1);
}

bool RowPlaces::IsSeen(int row) const { return row > vertical.Position() && Of(row).top < Room().bottom; }

// Bands are as wide as the window, and at least as wide as their objects. Rows out of sight lie close to it.
Rect RowPlaces::Of(int row) const
{
    int top = bands.HeightOf("header") - raised;
    int const bottom = GetClientRect(window).bottom;
    for (int above = vertical.Position() + 1; above < row && top <= bottom; ++above)
        top += HeightOf(above);
    int const width = std::max(bands.Width(), GetClientRect(window).Width());
    return RectAt({ -horizontal.Position(), top }, { width, row <= rows->Count() ? HeightOf(row) : 0 });
}

Rect RowPlaces::Of(Cell cell) const
{
    auto const inside = InRow(cell).Offset(Of(cell.row).TopLeft());
    return cell.row > vertical.Position() && inside.top < Room().bottom ? inside : Rect {};
}

Rect RowPlaces::InRow(Cell cell) const
{
    auto const* const column = bands.FindColumn(cell.column);
    if (!column)
        return {};
    auto const& block = column->block;
    auto const place = GrowthOf(cell.row).PlaceOf(*column);
    auto inside = WithinBorder(block).Offset({ 0, place.top - block.y });
    inside.bottom += place.Height() - block.height;
    return inside;
}

Point RowPlaces::CornerOf(Cell cell) const
{
    auto const* const column = bands.FindColumn(cell.column);
    int const lower = column ? GrowthOf(cell.row).At(column->block.y) : 0;
    return Of(cell.row).TopLeft() + Point { 0, lower };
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
    auto const room = Room();
    if (y < room.top || y >= room.bottom)
        return 0;
    int top = room.top - raised, row = vertical.Position() + 1;
    while (row <= rows->Count() && (top += HeightOf(row)) <= y)
        ++row;
    return row;
}

// Who misses it by a few pixels means it, or what he types next would replace the value that was current
// before. In a grid, a cell is as high as its row.
BandObject const* RowPlaces::ValueAt(Point at, int row) const
{
    constexpr TypeCode types[] = { SystemType::GridsheetColumn, SystemType::GridsheetCompute };
    if (auto const* const found = ObjectAt(at, row, types); found || TextAt(at, row))
        return found;
    return ObjectAt(at, row, types, { missedBy, bands.Gridsheet().isGrid ? HeightOf(row) : missedBy });
}

BandObject const* RowPlaces::TextAt(Point at, int row) const
{
    constexpr TypeCode types[] = { SystemType::GridsheetText };
    return ObjectAt(at, row, types);
}

BandObject const* RowPlaces::ObjectAt(Point at, int row, std::span<TypeCode const> types, Size reach) const
{
    auto const* const detail = bands.Find("detail");
    auto const inRow = at - Of(row).TopLeft();
    auto const growth = GrowthOf(row);
    BandObject const* found = nullptr;
    int least = reach.width + reach.height;
    auto const distance = [](int from, int to, int place) {
        return std::max({ from - place, place - to + 1, 0 });
    };
    for (auto const& object : ObjectsOf(detail)) {
        auto const place = growth.PlaceOf(object);
        int const x = distance(place.left, place.right, inRow.x);
        int const y = distance(place.top, place.bottom, inRow.y);
        if (std::ranges::count(types, object.block.typeCode) > 0 && object.IsSeen() && x <= reach.width
            && y <= reach.height && x + y <= least) {
            found = &object;
            least = x + y;
        }
    }
    return found;
}
