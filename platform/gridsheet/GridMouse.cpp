#include "platform/CodePage.h"
#include "platform/gridsheet/GridWindow.h"
#include "platform/windows/Metrics.h"

#include <algorithm>

constexpr unsigned scrollPause = 50;
constexpr std::uintptr_t scrollTimer = 1;

// The field of a cell goes when its grid loses the keyboard.
static Window ControlWithKeyboard()
{
    Window const focus = GetFocus();
    Window grid = focus;
    while (grid && !GridWindow::Of(grid))
        grid = GetParent(grid);
    return grid ? grid : focus;
}

void GridWindow::Press(Point at, unsigned keys, bool twice)
{
    Settle();
    pressedAt = at;
    int const row = places.RowAt(at.y);
    bool const isRow = row >= 1 && row <= Count();
    auto const* const value = isRow ? places.ValueAt(at, row) : nullptr;
    auto const* const text = isRow && !value ? places.TextAt(at, row) : nullptr;
    int const column = value ? ColumnOf(*value) : 0;
    // Between the fields of a single row nothing is chosen, or the next letter would replace a value.
    bool const isGround = places.IsOneAtATime() && !value && !text;
    Window const former = ControlWithKeyboard();
    if (!currentCell.HasKeyboard() && !isGround)
        SetFocus(window);
    if (!isRow || isGround) {
        typing.Apply();
        if (isRow)
            Notify(GridNotify::Clicked);
        return;
    }
    auto const& marker = bands.Gridsheet().rowMarker;
    if (column && !marker.empty() && SameName(marker, value->content->look.column)) {
        if (typing.Apply())
            PressMarker(row, keys);
    } else {
        if (!marker.empty())
            selected.Clear();
        Cell const pressed { row, column }; // a script may replace the bands
        auto const inRow = at - places.CornerOf(pressed);
        if (!GoTo(row, text ? &bands.FieldOf(*text) : value)) {
            if (former && former != window) // he goes on where he was, and replaces nothing here
                gsGoOn(former);
            return;
        }
        if (value && current == pressed) {
            typing.PressButton(inRow, twice);
            field.Press(at, places.IsOneAtATime()); // there it looks like a field, not like a cell
        }
        Redraw();
    }
    Notify(GridNotify::Clicked);
}

// After a press on a value that nobody can change, no other cell is the current one: the next letter would
// replace its value.
bool GridWindow::GoTo(int row, BandObject const* pressed)
{
    bool const isTyped = pressed && ColumnOf(*pressed) && pressed->block.tabOrder > 0;
    bool const stays = !pressed || (!isTyped && !bands.Gridsheet().rowMarker.empty());
    return SetCurrent({ row, stays ? current.column : ColumnOf(*pressed) });
}

// The column whose cells lie there; 0: none. A code beside its list is only shown, as a computed field is.
int GridWindow::ColumnOf(BandObject const& value) const
{
    return bands.FindColumn(value.column) == &value ? value.column : 0;
}

// Where rows can be selected, a menu is about the selected ones, or about the one that was clicked.
void GridWindow::PressRight(Point at)
{
    Settle();
    int const row = places.RowAt(at.y);
    bool const isRow = row >= 1 && row <= Count();
    if (bands.Gridsheet().rowMarker.empty() || !isRow || selected.Get().contains(row))
        return;
    if (!currentCell.HasKeyboard())
        SetFocus(window);
    selected.Clear();
    GoTo(row, places.ValueAt(at, row));
    Redraw();
}

// A row that is selected already may be about to be dragged, with the others.
void GridWindow::PressMarker(int row, unsigned keys)
{
    bool const shift = keys & MK_SHIFT, control = keys & MK_CONTROL;
    if (shift || control || !selected.Get().contains(row))
        selected.Press(row, shift, control);
    Redraw();
    if (shift || control)
        return;
    pressedRow = row;
    pulled = Pulled::pressed;
    SetCapture(window);
    SetTimer(window, scrollTimer, scrollPause);
}

void GridWindow::Pull(Point at)
{
    if (pulled == Pulled::nothing)
        return;
    auto const room = places.Room();
    int const by = at.y < room.top ? -1 : at.y >= room.bottom ? 1 : 0;
    if (by && pulled == Pulled::rows && vertical.ScrollTo(vertical.Position() + by))
        Scrolled();
    int const row
        = std::max(places.RowAt(std::clamp(at.y, room.top, std::max(room.bottom - 1, room.top))), 1);
    if (row != pressedRow && IsDrag(at - pressedAt))
        pulled = Pulled::rows;
    if (pulled == Pulled::rows && std::exchange(dropRow, row) != row)
        Redraw();
}

void GridWindow::Release(bool drops)
{
    auto const was = std::exchange(pulled, Pulled::nothing);
    if (was == Pulled::nothing)
        return;
    KillTimer(window, scrollTimer);
    if (GetCapture() == window)
        ReleaseCapture();
    Redraw();
    if (was == Pulled::pressed) {
        if (drops)
            selected.Choose(pressedRow);
        return;
    }
    auto const& dragged = selected.Get();
    bool const isInside = dragged.empty() || (dropRow > *dragged.begin() && dropRow <= *dragged.rbegin());
    if (drops && !isInside)
        MoveRows({ dragged.begin(), dragged.end() }, dropRow);
}

void GridWindow::MoveRows(std::vector<int> const& moved, int before)
{
    auto const above = static_cast<int>(std::ranges::lower_bound(moved, before) - moved.begin());
    int const first = before - above;
    auto const goOnTyping = typing.Interrupt();
    rows->Move(moved, before);
    auto const placeOf = [&](int row) {
        auto const place = std::ranges::lower_bound(moved, row);
        auto const passed = static_cast<int>(place - moved.begin());
        if (place != moved.end() && *place == row)
            return first + passed;
        return row - passed + (row >= before ? static_cast<int>(moved.size()) : 0);
    };
    typing.GoTo({ current.row ? placeOf(current.row) : 0, current.column });
    selected.MoveTo(first, static_cast<int>(moved.size()));
    ScrollToCurrent();
    currentCell.Show();
    goOnTyping();
    Redraw();
    Notify(GridNotify::ContentsChanged);
}
