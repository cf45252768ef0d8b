/*
 * Keeps the columns of a list in two vectors: `columns` by index, and `order` with the same
 * indexes from left to right, which Insert and Remove keep in step. A mouse action runs from Press
 * over Pull to Release; Press decides between sizing and clicking, and a click can turn into a
 * move in Pull. Positions count without scrolling, which comes in only when Draw paints.
 */
#include "platform/windows/controls/ColumnHeader.h"

#include "platform/windows/Metrics.h"

#include <algorithm>
#include <utility>

namespace {

constexpr int dividerReach = 4; // pixels beside an edge that still catch it
constexpr int textIndent = 6;

unsigned FormatOf(int alignment) { return alignment == 1 ? DT_RIGHT : alignment == 2 ? DT_CENTER : DT_LEFT; }

}

int ColumnHeader::Insert(int place, Column column)
{
    place = std::clamp(place, 0, Count());
    column.width = std::max(column.width, 0);
    columns.insert(columns.begin() + place, std::move(column));
    // Indexes from the new place on go up by one before the new one is put in: {1, 0} with an
    // insertion at 1 becomes {2, 0} and then {2, 1, 0}.
    for (int& shown : order)
        shown += shown >= place;
    order.insert(order.begin() + place, place);
    return place;
}

void ColumnHeader::Remove(int column)
{
    columns.erase(columns.begin() + column);
    std::erase(order, column);
    for (int& shown : order)
        shown -= shown > column;
    // `used` may name a column that is gone or has another index now.
    use.reset();
}

int ColumnHeader::Width() const
{
    int width = 0;
    for (auto const& column : columns)
        width += column.width;
    return width;
}

Rect ColumnHeader::PlaceOf(int column, int top, int bottom) const
{
    int left = 0;
    for (int const shown : order) {
        if (shown == column)
            return { left, top, left + At(shown).width, bottom };
        left += At(shown).width;
    }
    return {};
}

int ColumnHeader::ColumnAt(int x) const
{
    for (int const shown : order) {
        if (x < 0)
            break;
        if (x < At(shown).width)
            return shown;
        x -= At(shown).width;
    }
    return -1;
}

int ColumnHeader::DividerAt(int x) const
{
    int found = -1;
    for (int right = 0; int const shown : order) {
        right += At(shown).width;
        if (std::abs(x - right) < dividerReach) // of several in one place the last, which can grow again
            found = shown;
    }
    return found;
}

std::optional<ColumnHeader::Use> ColumnHeader::Press(int x, bool hasButtons)
{
    use.reset();
    // The edge goes first, or a press just beside it would count as a click on the button.
    if (int const divider = DividerAt(x); divider >= 0) {
        used = divider;
        // Pull takes this from x to get the width: pressed at 101 with a width of 80 it is 21, and
        // at 111 the width becomes 90.
        grip = x - At(divider).width;
        use = Use::size;
    } else if (int const column = ColumnAt(x); column >= 0 && hasButtons) {
        used = column;
        grip = x;
        isOver = true;
        use = Use::click;
    }
    return use;
}

bool ColumnHeader::Pull(int x, bool canMove)
{
    if (!use)
        return false;
    if (use == Use::size) {
        int const before = std::exchange(At(used).width, std::max(x - grip, 0));
        return At(used).width != before;
    }
    if (canMove && IsDrag({ x - grip, 0 }))
        use = Use::move;
    int const over = ColumnAt(x);
    if (use == Use::click) {
        bool const before = std::exchange(isOver, over == used);
        return isOver != before;
    }
    if (over < 0 || over == used)
        return false;
    // The other must not come under the mouse at once, or the two would change places for ever.
    auto const from = std::ranges::find(order, used), to = std::ranges::find(order, over);
    // Say a column 30 wide is dragged from 0 over one that lies from 30 to 130. They change places
    // only from x = 100 on, where the dragged one then lies.
    auto const place = PlaceOf(over, 0, 1);
    if (from < to ? x < place.right - At(used).width : x >= place.left + At(used).width)
        return false;
    // The columns in between shift by one place: in {0, 1, 2}, pulling column 0 over column 2
    // gives {1, 2, 0}.
    if (from < to)
        std::rotate(from, from + 1, to + 1);
    else
        std::rotate(to, from, from + 1);
    return true;
}

std::optional<int> ColumnHeader::Release()
{
    // `use` ends in any case; a press that became a move or was released beside the button gives
    // no column.
    bool const isClick = std::exchange(use, std::nullopt) == Use::click && std::exchange(isOver, false);
    return isClick ? std::optional(used) : std::nullopt;
}

void ColumnHeader::Draw(DeviceContext& context, Rect row, int scrolled) const
{
    FillRect(context, row, GetSysColorBrush(COLOR_BTNFACE));
    SetTextColor(context, GetSysColor(COLOR_BTNTEXT));
    SetBkMode(context, TRANSPARENT);
    for (int const shown : order) {
        auto const cell = PlaceOf(shown, row.top, row.bottom).Offset({ row.left - scrolled, 0 });
        bool const isDown = use && use != Use::size && shown == used && (isOver || use == Use::move);
        if (isDown)
            FrameRect(context, cell, GetSysColorBrush(COLOR_BTNSHADOW));
        else
            DrawEdge(context, cell, EDGE_RAISED, BF_RECT | BF_SOFT);
        auto text = cell.Inflated(-textIndent, 0).Offset(isDown ? Point { 1, 1 } : Point {});
        DrawText(context, At(shown).text, text,
            DT_SINGLELINE | DT_VCENTER | DT_NOPREFIX | DT_END_ELLIPSIS | FormatOf(At(shown).alignment));
    }
    auto const rest = Rect { row.left + Width() - scrolled, row.top, row.right, row.bottom };
    if (!rest.IsEmpty())
        DrawEdge(context, rest, EDGE_RAISED, BF_TOP | BF_BOTTOM | BF_SOFT);
}
