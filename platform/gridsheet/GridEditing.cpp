#include "platform/gridsheet/GridWindow.h"

#include <algorithm>

// The current cell

bool GridWindow::SetCurrent(Cell cell)
{
    cell.row = std::clamp(cell.row, 0, Count());
    bool const isOtherRow = cell.row != current.row;
    if (cell == current) {
        ScrollToCurrent();
        return true;
    }
    bool const leaves = isOtherRow ? LeavesFor(cell.row) : typing.Apply();
    if (leaves)
        Enter(cell, isOtherRow);
    return leaves;
}

bool GridWindow::LeavesFor(int& row)
{
    bool const isRow = row > 0;
    bool const leaves = typing.Apply() && ((isRow && row == RowOfChangedDetails()) || LeavesDetails(row));
    return leaves && (!isRow || row > 0); // else it went with what was stored
}

void GridWindow::Enter(Cell cell, bool isOtherRow)
{
    int const formerRow = current.row;
    bool const hasDetails = isOtherRow && cell.row > 0 && cell.row == RowOfChangedDetails();
    typing.GoTo({ std::min(cell.row, Count()), cell.column });
    newRow = 0;
    ScrollToCurrent();
    currentCell.Show();
    RedrawRow(formerRow);
    RedrawRow(current.row);
    Notify(GridNotify::CellChanged);
    leadsElsewhere &= !hasDetails;
    if (isOtherRow && !hasDetails)
        Notify(GridNotify::RowChanged);
}

int GridWindow::EnterRow(int row)
{
    bool const isTyped = std::ranges::count(bands.TypedColumns(), current.column) > 0;
    int const first = !isTyped || IsNew(row) ? bands.FirstTypedColumn(*rows) : 0;
    if (LeavesFor(row))
        Enter({ row, first ? first : current.column }, row > 0);
    return row;
}

bool GridWindow::IsCurrentRowMeant()
{
    Settle();
    if (!IsWindowVisible(window) || places.IsSeen(current.row))
        return true;
    ScrollToCurrent();
    typing.Decline("The current row was out of sight, and has not been deleted.\n\n"
                   "To delete another one, click on it first.");
    return false;
}

// Tab comes to the first field of a row that is seen alone, and from behind to the last one.
void GridWindow::TakeFocus(bool fromOutside)
{
    auto const order = bands.TypedColumns();
    bool const isByTab = fromOutside && IsDown(VK_TAB) && !field.IsOpen();
    if (isByTab && places.IsOneAtATime() && current.row && !order.empty())
        typing.GoTo({ current.row, IsDown(VK_SHIFT) ? order.back() : order.front() });
    bool const mayBeOther = fromOutside && !field.IsOpen() && choicesFrom;
    if (auto const version = mayBeOther ? choicesFrom->Version() : std::nullopt;
        version && version != choicesVersion)
        LoadChoices(*choicesFrom); // who has just stored a customer wants to choose him
    if (field.IsOpen()) // with a text that was refused
        field.Focus();
    else
        currentCell.Show();
    if (!IsPressed()) // a click knows its place already
        ScrollToCurrent();
    RedrawRow(current.row);
}

void GridWindow::OnCell(int notification)
{
    bool const isStored = notification == GridNotify::ContentsChanged; // and other rows may show it
    if (isStored)
        RowsChanged();
    else
        RedrawRow(current.row); // which may be higher now
    leadsElsewhere |= isStored && LeadsToDetails(current.column);
    if (notification == GridNotify::Typed) // it may be out of sight, or cut off
        ScrollToCurrent();
    if (notification == GridNotify::Clicked && !selected.Get().empty()) { // as by a click on any other cell
        selected.Clear();
        Redraw();
    }
    Notify(notification);
    if (isStored)
        FollowLinks();
}

// Keys

bool GridWindow::OnKey(int key)
{
    bool const shift = IsDown(VK_SHIFT), control = IsDown(VK_CONTROL), alt = IsDown(VK_MENU);
    bool const isShortcut = alt && key > VK_DELETE; // of a button or menu
    if (!IsModifier(key) && !isShortcut) // what it changes has to be seen
        ScrollToCurrent();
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
        if (field.IsOpen() && (control || (places.IsOneAtATime() && field.IsTypedInLines())))
            field.InsertLine(); // in a form, what follows would replace the next field
        else
            OnReturn();
        return true;
    case VK_APPS:
        Notify(GridNotify::MenuKey);
        return true;
    case VK_ESCAPE:
        if (pulled != Pulled::nothing)
            Release(false);
        else
            currentCell.TakeBack();
        return true;
    case VK_UP:
        return StepVertically(-1);
    case VK_DOWN:
        return StepVertically(1);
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

// From row to row, or from field to field where one row fills the window. With Alt the row itself moves.
bool GridWindow::StepVertically(int direction)
{
    bool const alt = IsDown(VK_MENU);
    if (alt && !bands.Gridsheet().rowMarker.empty() && !field.HasList())
        MoveRowBy(direction);
    else if (alt || field.MovesInText(direction))
        return false;
    else if (!places.IsOneAtATime())
        StepRows(direction);
    else if (!typing.StepButton(direction) && (direction < 0 || !field.OpenList()))
        StepCell(direction);
    return true;
}

void GridWindow::StepCell(int direction)
{
    auto const order = bands.TypedColumns();
    auto const count = static_cast<std::ptrdiff_t>(order.size());
    auto const place = std::ranges::find(order, current.column) - order.begin();
    auto const found = place < count ? place + direction : direction > 0 ? 0 : count - 1;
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
    if (Count() == 0)
        return;
    Cell const next { std::clamp(current.row + by, 1, Count()), current.column };
    if (next == current && field.IsChanged() && typing.Apply())
        field.Select({}); // as after Return
    SetCurrent(next);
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
    Cell const next { std::min(current.row + !liesAhead, Count()), column };
    if (next == current) // what is typed next takes the place of this, as it would in another cell
        field.Select({});
    SetCurrent(next);
}

void GridWindow::MoveRowBy(int by)
{
    int const to = current.row + by;
    if (to >= 1 && to <= Count())
        MoveRows({ current.row }, by < 0 ? to : to + 1);
}
