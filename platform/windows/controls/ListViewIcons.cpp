#include "platform/windows/controls/ListViewIcons.h"

#include "platform/windows/controls/RowParts.h"
#include "platform/windows/controls/RowSelection.h"

#include <algorithm>

namespace {

constexpr Size iconMargin { 20, 4 }; // beside and above a large picture
constexpr int narrowestIconCell = 75;

}

void ListViewIcons::Measure()
{
    widest = 0;
    if (!AreLarge())
        for (auto const& item : content.items)
            widest = std::max(widest, GetTextExtentPoint(screen.font, item->text).width);
    flow.cell = AreLarge() ? LargeCell() : RowCell(widest);
}

void ListViewIcons::NoteLabel(std::string_view label)
{
    int const width = AreLarge() ? 0 : GetTextExtentPoint(screen.font, label).width;
    if (width <= widest)
        return;
    widest = width;
    flow.cell = RowCell(widest);
}

Size ListViewIcons::LargeCell() const
{
    auto const image = GetImageSize(Images());
    int const labelLines = HasStyle(LVS_NOLABELWRAP) ? 1 : 2;
    int const height = std::max(image.height, StateSize().height) + 2 * iconMargin.height
        + labelLines * GetTextMetrics(screen.font).height;
    return { std::max(image.width + 2 * iconMargin.width, narrowestIconCell), height };
}

Size ListViewIcons::FlowInto(Size room)
{
    flow.runsDown = AreInColumns();
    flow.perLine = std::max(flow.runsDown ? room.height / flow.cell.height : room.width / flow.cell.width, 1);
    int const lines = flow.Lines(content.ItemCount());
    if (flow.runsDown)
        return { lines * flow.cell.width, 0 };
    Size taken { 0, lines * flow.cell.height };
    if (content.placedByHand > 0)
        for (auto const& item : content.items)
            if (item->place)
                taken = { std::max(taken.width, item->place->x + flow.cell.width),
                    std::max(taken.height, item->place->y + flow.cell.height) };
    return taken;
}

void ListViewIcons::FitBars(Size taken, Size room)
{
    screen.vertical.Fit(taken.height, room.height);
    if (flow.runsDown)
        screen.horizontal.Fit(flow.Lines(content.ItemCount()), std::max(room.width / flow.cell.width, 1));
    else
        screen.horizontal.Fit(taken.width, room.width);
}

Point ListViewIcons::Origin() const
{
    return { -screen.horizontal.Position() * (AreInColumns() ? flow.cell.width : 1),
        -screen.vertical.Position() };
}

Size ListViewIcons::ScrollStep() const
{
    return { AreInColumns() ? 1 : GetTextMetrics(screen.font).averageWidth, flow.cell.height / 2 };
}

bool ListViewIcons::Reveal(int index) const
{
    if (AreInColumns())
        return screen.horizontal.Reveal(index / flow.perLine, index / flow.perLine + 1);
    auto const place = PartsOf(index).bounds.Offset(Point {} - Origin());
    bool const down = screen.vertical.Reveal(place.top, place.bottom);
    return screen.horizontal.Reveal(place.left, place.right) || down;
}

// Along the lines of cells, or from one to the next.
std::optional<int> ListViewIcons::TargetOf(int key, int from) const
{
    int const count = content.ItemCount();
    if (from < 0 && key >= VK_LEFT && key <= VK_DOWN)
        return 0;
    bool const down = flow.runsDown;
    int const next = down ? VK_DOWN : VK_RIGHT, previous = down ? VK_UP : VK_LEFT;
    int const nextLine = down ? VK_RIGHT : VK_DOWN, previousLine = down ? VK_LEFT : VK_UP;
    if (key == next || key == previous)
        return from + (key == next ? 1 : -1);
    if (key == nextLine || key == previousLine) {
        int const target = from + (key == nextLine ? flow.perLine : -flow.perLine);
        return target >= 0 && target < count ? target : from;
    }
    auto const client = GetClientRect(screen.window);
    int const lines = down ? client.Width() / flow.cell.width : client.Height() / flow.cell.height;
    return RowForKey(key, from, std::max(lines, 1) * flow.perLine, count);
}

ListViewLayout::Parts ListViewIcons::PartsOf(int index) const
{
    auto const& item = content.At(index);
    bool const isPlaced = item.place && !flow.runsDown;
    auto const cell = (isPlaced ? RectAt(*item.place, flow.cell) : flow.PlaceOf(index)).Offset(Origin());
    return AreLarge() ? PartsOfLarge(item, cell) : PartsInRow(item, cell, cell.left, cell.right);
}

ListViewLayout::Parts ListViewIcons::PartsOfLarge(Item const& item, Rect cell) const
{
    auto const image = GetImageSize(Images()), state = StateSize();
    Parts parts { .bounds = cell };
    int const top = cell.top + iconMargin.height, height = std::max(image.height, state.height);
    parts.image = RectAt({ cell.Centre().x - image.width / 2, top + height - image.height }, image);
    parts.state = RectAt({ parts.image.left - pictureGap - state.width, top + height - state.height }, state);
    int const room = cell.Width() - 2 * rowMargin, line = GetTextMetrics(screen.font).height;
    int const text = GetTextExtentPoint(screen.font, item.text).width + 2 * rowTextIndent;
    int const width = std::min(text, room), lines = text > room && !HasStyle(LVS_NOLABELWRAP) ? 2 : 1;
    parts.label
        = RectAt({ cell.Centre().x - width / 2, top + height + iconMargin.height }, { width, lines * line });
    return parts;
}

unsigned ListViewIcons::LabelFormat() const
{
    return !AreLarge()              ? ListViewLayout::LabelFormat()
        : HasStyle(LVS_NOLABELWRAP) ? DT_CENTER | DT_SINGLELINE
                                    : DT_CENTER | DT_WORDBREAK;
}
