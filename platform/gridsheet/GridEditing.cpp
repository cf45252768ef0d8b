#include "platform/gridsheet/GridWindow.h"

#include <algorithm>

// The current cell

void GridWindow::SetCurrent(Cell cell)
{
    cell.row = std::clamp(cell.row, 0, Count());
    if (cell == current) {
        ScrollIntoView(current.row);
        return;
    }
    if (!typing.Apply() || (cell.row != current.row && !LeavesDetails()))
        return;
    int const formerRow = std::exchange(current, cell).row;
    ScrollIntoView(current.row);
    currentCell.Show();
    RedrawRow(formerRow);
    RedrawRow(current.row);
    Notify(GridNotify::CellChanged);
    if (cell.row != formerRow)
        Notify(GridNotify::RowChanged);
}

void GridWindow::EnterRow(int row)
{
    int const first = current.column == 0 || IsNew(row) ? bands.FirstTypedColumn() : 0;
    int const column = first ? first : current.column;
    if (!typing.Apply() || !LeavesDetails())
        return;
    RedrawRow(current.row);
    newRow = 0;
    current = {};
    SetCurrent({ row, column });
}

// Tab comes to the first field of a row that is seen alone, and from behind to the last one.
void GridWindow::TakeFocus(bool fromOutside)
{
    auto const order = bands.TypedColumns();
    if (fromOutside && places.IsOneAtATime() && IsDown(VK_TAB) && !field.IsOpen() && current.row
        && !order.empty())
        current.column = IsDown(VK_SHIFT) ? order.back() : order.front();
    if (field.IsOpen()) // with a text that was refused
        field.Focus();
    else
        currentCell.Show();
    RedrawRow(current.row);
}

void GridWindow::OnCell(int notification, int column)
{
    Redraw();
    Notify(notification);
    if (notification != GridNotify::ContentsChanged)
        return;
    leadsElsewhere |= LeadsToDetails(column);
    FollowLinks();
}

// Keys

bool GridWindow::OnKey(int key)
{
    bool const shift = IsDown(VK_SHIFT), control = IsDown(VK_CONTROL), alt = IsDown(VK_MENU);
    Settle();
    bool const isClosedList = field.IsOpen() && !field.GetEdit(); // an open one gets its keys itself
    switch (key) {
    case VK_TAB:
        if (!control && !alt)
            StepCell(shift ? -1 : 1);
        return !control && !alt;
    case VK_DELETE:
        if (field.GetEdit() && !(StyleOf(field.GetEdit()) & ES_READONLY))
            return false;
        typing.Empty();
        return true;
    case VK_RETURN:
        if (control && field.IsOpen())
            field.InsertLine();
        else
            OnReturn();
        return true;
    case VK_ESCAPE:
        if (pulled != Pulled::nothing)
            Release(false);
        else
            currentCell.TakeBack();
        return true;
    case VK_UP:
    case VK_DOWN:
        if (alt && !bands.Gridsheet().rowMarker.empty())
            MoveRowBy(key == VK_UP ? -1 : 1);
        else if (alt || field.MovesInText(key == VK_UP ? -1 : 1))
            return false;
        else if (!places.IsOneAtATime())
            StepRows(key == VK_UP ? -1 : 1);
        else if (key == VK_UP || !field.OpenList())
            StepCell(key == VK_UP ? -1 : 1);
        return true;
    case VK_PRIOR:
    case VK_NEXT: {
        int const page = std::max(places.SeenFrom(current.row, key == VK_PRIOR ? -1 : 1) - 1, 1);
        StepRows(key == VK_PRIOR ? -page : page);
        return true;
    }
    case VK_HOME:
    case VK_END:
        if (control && !places.IsOneAtATime())
            StepRows(key == VK_HOME ? -Count() : Count());
        return isClosedList || (control && !places.IsOneAtATime());
    }
    bool const isArrow = key == VK_LEFT || key == VK_RIGHT;
    if (field.IsOpen())
        return isArrow && isClosedList;
    auto const* const column = bands.FindColumn(current.column);
    bool const isBox = column && column->content->look.editStyle == EditStyle::checkBox;
    if (key == VK_SPACE || (isArrow && !isBox))
        typing.StepChoice(key == VK_LEFT ? -1 : 1);
    return key == VK_SPACE;
}

void GridWindow::StepCell(int direction)
{
    auto const order = bands.TypedColumns();
    auto const found = std::ranges::find(order, current.column) - order.begin() + direction;
    auto const count = static_cast<std::ptrdiff_t>(order.size());
    Cell next { current.row, 0 };
    bool const leavesRow = found < 0 || found >= count;
    next.row += leavesRow ? direction : 0;
    if (count > 0)
        next.column = order[static_cast<std::size_t>(found < 0 ? count - 1 : found >= count ? 0 : found)];
    if (count > 0 && next.row >= 1 && next.row <= Count() && !(leavesRow && places.IsOneAtATime()))
        SetCurrent(next);
    else if (typing.Apply())
        SendMessage(GetParent(window), WM_NEXTDLGCTL, direction < 0);
}

void GridWindow::StepRows(int by)
{
    if (Count() > 0)
        SetCurrent({ std::clamp(current.row + by, 1, Count()), current.column });
}

void GridWindow::OnReturn()
{
    if (places.IsOneAtATime())
        return StepCell(1);
    auto const& wanted = bands.Gridsheet().returnColumn;
    int const column = wanted.empty() ? current.column : rows->ColumnOf(wanted);
    auto const order = bands.TypedColumns();
    bool const liesAhead = std::ranges::find(order, current.column) < std::ranges::find(order, column);
    if (!typing.Apply()) // the parent may add a row for what was typed in the last one
        return;
    SetCurrent({ std::min(current.row + !liesAhead, Count()), column });
}

void GridWindow::MoveRowBy(int by)
{
    int const to = current.row + by;
    if (to >= 1 && to <= Count() && typing.Apply())
        MoveRows({ current.row }, by < 0 ? to : to + 1);
}
