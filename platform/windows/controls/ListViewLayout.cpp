#include "platform/windows/controls/ListViewLayout.h"

#include "platform/windows/Metrics.h"
#include "platform/windows/controls/RowParts.h"

#include <algorithm>

std::string_view ListViewContent::Item::TextOf(int column) const
{
    if (column == 0)
        return text;
    auto const other = static_cast<std::size_t>(column) - 1;
    return other < others.size() ? std::string_view(others[other]) : std::string_view();
}

void ListViewLayout::Arrange()
{
    if (HasStyle(LVS_NOSCROLL)) {
        FlowInto(GetClientRect(screen.window).GetSize());
        screen.vertical.Fit(0, 0);
        screen.horizontal.Fit(0, 0);
        return;
    }
    Size taken;
    auto const room = RoomBesideBars(screen.window, [&](Size offered) { return taken = FlowInto(offered); });
    FitBars(taken, room);
}

CellFlow::Range ListViewLayout::Touched(Rect client) const
{
    if (content.placedByHand > 0)
        return { 0, content.ItemCount() };
    return flow.Touched(client.Offset(Point {} - Origin()), content.ItemCount());
}

Size ListViewLayout::StateSize() const
{
    return StateImageSize(screen.images[LVSIL_STATE], content.HasExtended(LVS_EX_CHECKBOXES));
}

int ListViewLayout::PicturesWidth() const
{
    int const state = StateSize().width, image = GetImageSize(Images()).width;
    return (state ? state + pictureGap : 0) + (image ? image + pictureGap : 0);
}

int ListViewLayout::CountPerPage() const
{
    return std::max((GetClientRect(screen.window).Height() - HeaderHeight()) / flow.cell.height, 1);
}

Size ListViewLayout::RowCell(int widestLabel) const
{
    auto const metrics = GetTextMetrics(screen.font);
    int const label = std::max(widestLabel, 4 * metrics.averageWidth) + 2 * rowTextIndent;
    return { rowMargin + PicturesWidth() + label + 3 * rowMargin,
        std::max({ metrics.height + rowMargin, GetImageSize(Images()).height, StateSize().height }) + 1 };
}

ListViewLayout::Parts ListViewLayout::PartsInRow(Item const& item, Rect bounds, int left, int right) const
{
    Parts parts { .bounds = bounds };
    left += rowMargin;
    auto const place = [&](Size size) {
        auto const picture = RectAt({ left, bounds.top + (bounds.Height() - size.height) / 2 }, size);
        left += size.width ? size.width + pictureGap : 0;
        return picture;
    };
    parts.state = place(StateSize());
    parts.image = place(GetImageSize(Images()));
    int const text = GetTextExtentPoint(screen.font, item.text).width + 2 * rowTextIndent;
    parts.label = { left, bounds.top, std::max(std::min(left + text, right), left), bounds.bottom - 1 };
    return parts;
}
