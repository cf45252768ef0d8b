#include "platform/gridsheet/GridWindow.h"

#include "platform/CodePage.h"
#include "platform/catalogue/PropertyWords.h"
#include "platform/gridsheet/BandPainting.h"
#include "platform/windows/dialogs/Dialogs.h"

#include <algorithm>

namespace {

bool HasButtons(BandObject const* column)
{
    return column
        && (column->content->look.editStyle == EditStyle::checkBox
            || column->content->look.editStyle == EditStyle::radioButtons);
}

}

// The current cell

void GridWindow::SetCurrent(Cell cell)
{
    cell.row = std::clamp(cell.row, 0, Count());
    if (cell == current) {
        ScrollIntoView(current.row);
        return;
    }
    if (!Apply() || (cell.row != current.row && !LeavesDetails()))
        return;
    bool const isOtherRow = std::exchange(current, cell).row != cell.row;
    ScrollIntoView(current.row);
    currentCell.Show();
    Redraw();
    Notify(GridNotify::CellChanged);
    if (isOtherRow)
        Notify(GridNotify::RowChanged);
}

void GridWindow::EnterRow(int row)
{
    auto const order = bands.TypedColumns();
    bool const begins = (current.column == 0 || IsNew(row)) && !order.empty();
    int const column = begins ? order.front() : current.column;
    if (!Apply() || !LeavesDetails())
        return;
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
    Redraw();
}

CurrentCell::Typing GridWindow::TypeCurrent()
{
    if (!currentCell.HasKeyboard())
        return {};
    if (auto const columns = bands.TypedColumns(); current.row == 0 && Count() > 0 && !columns.empty())
        current = { 1, columns.front() };
    auto const* const column = CurrentColumn();
    if (current.row == 0 || !column || column->block.tabOrder == 0 || HasButtons(column))
        return {};
    edited = current;
    return { .content = &*column->content,
        .place = places.Of(current),
        .canChange = rows->MayReplace(current.row, current.column) != RowSource::Replacing::never };
}

std::string GridWindow::TextToType()
{
    typed = bands.FindColumn(edited.column)->content->Typed(rows->Get(edited.row, edited.column));
    return typed;
}

bool GridWindow::Apply()
{
    if (!field.IsChanged())
        return true;
    auto const reading = bands.FindColumn(edited.column)->content->Read(field.Text());
    if (!reading.value) {
        Refuse(reading.refusal);
        return false;
    }
    if (!IsValid(edited, *reading.value))
        return false;
    field.SetUnchanged(); // what follows may come back to this point
    Enter(edited, *reading.value);
    return true;
}

void GridWindow::Enter(Cell cell, Value const& value)
{
    rows->Set(cell.row, cell.column, value);
    currentCell.Refresh();
    Redraw();
    Notify(GridNotify::ContentsChanged);
    leadsElsewhere |= LeadsToDetails(cell.column);
    FollowLinks();
}

// What cannot be worked out is no reason to refuse a value.
bool GridWindow::IsValid(Cell cell, Value const& value)
{
    auto const& look = bands.FindColumn(cell.column)->content->look;
    std::string reason;
    auto const result = look.validation.empty()
        ? std::nullopt
        : rows->Evaluate(look.validation, cell.row, cell.column, value, reason);
    if (!result || result->IsMissing() || result->Integer())
        return true;
    auto const message = rows->Evaluate(look.validationMessage, cell.row, cell.column, value, reason);
    Refuse(message                            ? PlainText(*message)
            : !look.validationMessage.empty() ? look.validationMessage
                                              : "This value is not valid here.");
    return false;
}

void GridWindow::Empty()
{
    auto const* const column = CurrentColumn();
    auto const columns = rows->Columns();
    auto const index = static_cast<std::size_t>(current.column - 1);
    bool const canChange = current.row > 0 && column && column->block.tabOrder > 0
        && !column->content->IsOn(Property::DisplayOnly) && index < columns.size()
        && columns[index].canBeEmpty;
    if (!canChange)
        return MessageBeep();
    if (IsValid(current, Value()))
        Enter(current, Value());
}

void GridWindow::AskToReplace()
{
    auto const held = currentCell.Hold(); // until there is an answer
    int const answer = MessageBox(window,
        "This value has characters that cannot be shown here. Shall the new text take its place?", "Korvane",
        MB_YESNO | MB_ICONQUESTION, replacedValue);
    if (answer != IDYES)
        currentCell.TakeBack();
    SetFocus(window);
}

void GridWindow::Refuse(std::string why)
{
    if (refusal.empty())
        PostMessage(window, tellRefusal);
    refusal = std::move(why);
}

void GridWindow::Tell()
{
    MessageBox(window, refusal, "Korvane", MB_OK | MB_ICONEXCLAMATION);
    refusal.clear();
    SetFocus(window);
    field.Select({});
}

void GridWindow::OnTyping()
{
    if (!field.IsOpen())
        return;
    auto const text = field.Text();
    if (text == typed)
        return;
    bool const begins
        = typed == bands.FindColumn(edited.column)->content->Typed(rows->Get(edited.row, edited.column));
    typed = text;
    if (begins && rows->MayReplace(edited.row, edited.column) == RowSource::Replacing::onceAsked)
        PostMessage(window, askToReplace);
    if (begins)
        Notify(GridNotify::TypingBegins);
    Notify(GridNotify::Typed);
}

void GridWindow::OnKeyboardLeft()
{
    Redraw();
    Notify(GridNotify::FocusLost);
}

// Check boxes and radio buttons

void GridWindow::PressButton(Point at)
{
    auto const* const column = CurrentColumn();
    if (!HasButtons(column))
        return;
    if (column->content->look.editStyle == EditStyle::checkBox)
        return StepChoice(1);
    auto const corner = places.Of(current.row).TopLeft();
    auto const count = static_cast<int>(column->content->choices.size());
    for (int i = 0; i < count; ++i)
        if (ButtonPlace(column->block, count, i).Offset(corner).Contains(at))
            Choose(i);
}

void GridWindow::Choose(int code)
{
    auto const& column = *CurrentColumn();
    auto const value = column.content->ValueOf(column.content->choices[static_cast<std::size_t>(code)]);
    bool const canChange = column.block.tabOrder > 0 && !column.content->IsOn(Property::DisplayOnly);
    if (canChange && IsValid(current, value))
        Enter(current, value);
}

void GridWindow::StepChoice(int by)
{
    auto const* const column = CurrentColumn();
    if (!HasButtons(column))
        return;
    auto const& content = *column->content;
    bool const isBox = content.look.editStyle == EditStyle::checkBox;
    auto const known = static_cast<int>(content.choices.size());
    int const count = isBox ? std::min(known, content.IsOn(Property::ThreeState) ? 3 : 2) : known;
    if (count == 0)
        return;
    int const code = content.CodeOf(rows->Get(current.row, current.column));
    int const next = code < 0 ? 0 : isBox ? (code + by + count) % count : std::clamp(code + by, 0, count - 1);
    if (next != code)
        Choose(next);
}

// Keys

bool GridWindow::OnKey(int key)
{
    bool const shift = IsDown(VK_SHIFT), control = IsDown(VK_CONTROL), alt = IsDown(VK_MENU);
    Settle();
    switch (key) {
    case VK_TAB:
        if (!control && !alt)
            StepCell(shift ? -1 : 1);
        return !control && !alt;
    case VK_DELETE:
        if (field.GetEdit() && !(StyleOf(field.GetEdit()) & ES_READONLY))
            return false;
        Empty();
        return true;
    case VK_RETURN:
        if (control && field.IsOpen())
            field.InsertLine();
        else
            OnReturn();
        return true;
    case VK_ESCAPE:
        currentCell.TakeBack();
        return true;
    case VK_UP:
    case VK_DOWN:
        if (alt && !bands.Gridsheet().rowMarker.empty())
            MoveRowBy(key == VK_UP ? -1 : 1);
        else if (alt || field.MovesInText(key == VK_UP ? -1 : 1))
            return false;
        else if (places.IsOneAtATime())
            StepCell(key == VK_UP ? -1 : 1);
        else
            StepRows(key == VK_UP ? -1 : 1);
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
        return control && !places.IsOneAtATime();
    }
    if (field.IsOpen())
        return false;
    if (key == VK_SPACE || key == VK_LEFT || key == VK_RIGHT)
        StepChoice(key == VK_LEFT ? -1 : 1);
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
    else if (Apply())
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
    if (!Apply()) // the parent may add a row for what was typed in the last one
        return;
    SetCurrent({ std::min(current.row + !liesAhead, Count()), column });
}

void GridWindow::MoveRowBy(int by)
{
    int const to = current.row + by;
    if (to >= 1 && to <= Count() && Apply())
        MoveRows({ current.row }, by < 0 ? to : to + 1);
}
