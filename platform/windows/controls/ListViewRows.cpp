#include "platform/windows/controls/ListViewRows.h"

#include "platform/windows/controls/RowParts.h"
#include "platform/windows/controls/RowSelection.h"

#include <algorithm>

int ListViewRows::HeaderHeight() const
{
    return HasStyle(LVS_NOCOLUMNHEADER) ? 0 : GetTextMetrics(screen.font).height + 6;
}

Size ListViewRows::FlowInto(Size)
{
    return { content.header.Width(), content.ItemCount() * flow.cell.height + HeaderHeight() };
}

void ListViewRows::FitBars(Size taken, Size room)
{
    int const height = std::max(room.height - HeaderHeight(), 0);
    screen.vertical.Fit(content.ItemCount(), std::max(height / flow.cell.height, 1));
    screen.horizontal.Fit(taken.width, room.width);
}

Point ListViewRows::Origin() const
{
    return { -screen.horizontal.Position(), HeaderHeight() - screen.vertical.Position() * flow.cell.height };
}

ListViewLayout::Parts ListViewRows::PartsOf(int index) const
{
    auto bounds = flow.PlaceOf(index).Offset(Origin());
    if (content.header.Count() == 0)
        return PartsInRow(content.At(index), bounds, bounds.left, bounds.right);
    bounds.right = bounds.left + content.header.Width();
    auto const column = content.header.PlaceOf(0, 0, 0).Offset({ bounds.left, 0 });
    return PartsInRow(content.At(index), bounds, column.left, column.right);
}

std::optional<int> ListViewRows::TargetOf(int key, int from) const
{
    return RowForKey(key, from, std::max(CountPerPage() - 1, 1), content.ItemCount());
}

void ListViewRows::PaintHeader(DeviceContext& context) const
{
    auto const client = GetClientRect(screen.window);
    if (int const bottom = HeaderHeight())
        content.header.Draw(
            context, { client.left, client.top, client.right, bottom }, screen.horizontal.Position());
}

Rect ListViewRows::CellOf(int index, int column) const
{
    auto const parts = PartsOf(index);
    return column == 0 ? parts.label : TextPlace(column, parts.bounds);
}

Rect ListViewRows::TextPlace(int column, Rect bounds) const
{
    constexpr int indent = 4;
    return content.header.PlaceOf(column, bounds.top, bounds.bottom - 1)
        .Offset({ bounds.left, 0 })
        .Inflated(-indent, 0);
}

// The texts behind the first one.
void ListViewRows::PaintMore(DeviceContext& context, Item const& item, Rect bounds) const
{
    auto const& header = content.header;
    for (int const column : header.Shown()) {
        if (column == 0)
            continue;
        int const alignment = header.At(column).alignment;
        DrawRowText(context, TextPlace(column, bounds), item.TextOf(column),
            DT_SINGLELINE | DT_VCENTER
                | (alignment == LVCFMT_RIGHT         ? DT_RIGHT
                        : alignment == LVCFMT_CENTER ? DT_CENTER
                                                     : DT_LEFT));
    }
}

// Lines between rows and columns.
void ListViewRows::PaintGround(DeviceContext& context) const
{
    if (!content.HasExtended(LVS_EX_GRIDLINES))
        return;
    auto const client = GetClientRect(screen.window);
    Brush const lines = GetSysColorBrush(COLOR_BTNFACE);
    int const top = HeaderHeight();
    for (int y = top + flow.cell.height; y <= client.bottom; y += flow.cell.height)
        FillRect(context, { 0, y - 1, client.right, y }, lines);
    int x = Origin().x;
    for (int const column : content.header.Shown()) {
        x += content.header.At(column).width;
        FillRect(context, { x - 1, top, x, client.bottom }, lines);
    }
}
