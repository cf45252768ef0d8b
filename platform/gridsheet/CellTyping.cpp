#include "platform/gridsheet/CellTyping.h"

#include "platform/catalogue/PropertyWords.h"
#include "platform/gridsheet/BandPainting.h"
#include "platform/values/Formats.h"
#include "platform/windows/Input.h"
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

CurrentCell::Typing CellTyping::TypeCurrent()
{
    if (!cell.HasKeyboard())
        return {};
    if (int const column = bands.FirstTypedColumn(); current.row == 0 && rows->Count() > 0 && column)
        current = { 1, column };
    auto const* const column = CurrentColumn();
    if (current.row == 0 || !column || column->block.tabOrder == 0 || HasButtons(column))
        return {};
    edited = current;
    return { .content = &*column->content,
        .place = places.Of(current),
        .canChange = rows->MayReplace(current.row, current.column) != RowSource::Replacing::never };
}

std::string CellTyping::TextToType()
{
    told = bands.FindColumn(edited.column)->content->Typed(rows->Get(edited.row, edited.column));
    return told;
}

bool CellTyping::OnMessage(unsigned message)
{
    if (message == tellRefusal)
        TellRefusal();
    else if (message == askToReplace)
        AskToReplace();
    return message == tellRefusal || message == askToReplace;
}

void CellTyping::OnRemoved(int row, int count)
{
    if (edited.row == row)
        cell.Close();
    edited.row -= edited.row > row || edited.row > count;
}

bool CellTyping::Apply()
{
    if (!field.IsChanged())
        return true;
    auto const& content = *bands.FindColumn(edited.column)->content;
    auto const former = rows->Get(edited.row, edited.column);
    auto const reading = content.Read(field.Text(), former);
    if (!reading.value) {
        Refuse(reading.refusal);
        return false;
    }
    auto const value = content.Stored(*reading.value, former);
    if (!IsValid(edited, value) || !Keep(edited, value))
        return false;
    field.SetUnchanged(); // what follows may come back to this point
    Tell(edited);
    return true;
}

// SQLite makes numbers of texts in columns whose type it does not know: "01067" is 1067 there.
bool CellTyping::Keep(Cell at, Value const& value)
{
    auto const former = rows->Get(at.row, at.column);
    rows->Set(at.row, at.column, value);
    auto const kept = PlainText(rows->Get(at.row, at.column));
    if (value.Text().empty() || kept == value.Text())
        return true;
    rows->Set(at.row, at.column, former);
    Refuse(formatText("\"%s\" would be kept here as %s.", value.Text(), kept));
    return false;
}

void CellTyping::Enter(Cell at, Value const& value)
{
    if (IsValid(at, value) && Keep(at, value))
        Tell(at);
}

void CellTyping::Tell(Cell changed)
{
    cell.Refresh();
    grid.OnCell(GridNotify::ContentsChanged, changed.column);
}

// What cannot be worked out is no reason to refuse a value.
bool CellTyping::IsValid(Cell at, Value const& value)
{
    auto const& look = bands.FindColumn(at.column)->content->look;
    std::string reason;
    auto const result = look.validation.empty()
        ? std::nullopt
        : rows->Evaluate(look.validation, at.row, at.column, value, reason);
    if (!result || result->IsMissing() || result->Integer())
        return true;
    auto const message = rows->Evaluate(look.validationMessage, at.row, at.column, value, reason);
    Refuse(message                            ? PlainText(*message)
            : !look.validationMessage.empty() ? look.validationMessage
                                              : "This value is not valid here.");
    return false;
}

void CellTyping::Empty()
{
    auto const* const column = CurrentColumn();
    auto const columns = rows->Columns();
    auto const index = static_cast<std::size_t>(current.column - 1);
    bool const canChange = current.row > 0 && column && column->block.tabOrder > 0
        && !column->content->IsOn(Property::DisplayOnly) && index < columns.size()
        && columns[index].canBeEmpty;
    if (!canChange)
        return MessageBeep();
    Enter(current, Value());
}

void CellTyping::AskToReplace()
{
    auto const held = cell.Hold(); // until there is an answer
    int const answer = MessageBox(window,
        "This value has characters that cannot be shown here. Shall the new text take its place?", "Korvane",
        MB_YESNO | MB_ICONQUESTION | MB_DEFBUTTON2 | MB_INTERRUPTS, replacedValue);
    if (answer != IDYES)
        cell.TakeBack();
    SetFocus(window);
}

void CellTyping::OnCut(int limit)
{
    auto const what = limit > 0 && field.Text().size() >= static_cast<std::size_t>(limit)
        ? formatText("%i characters fit", limit)
        : "one line fits";
    Refuse("Only " + what + " here. The end of the text is missing.");
}

void CellTyping::Refuse(std::string why)
{
    if (refusal.empty())
        PostMessage(window, tellRefusal);
    refusal = std::move(why);
}

void CellTyping::TellRefusal()
{
    MessageBox(window, refusal, "Korvane", MB_OK | MB_ICONEXCLAMATION);
    refusal.clear();
    SetFocus(window);
    field.Select({});
}

void CellTyping::OnTyping()
{
    if (!field.IsOpen())
        return;
    auto const text = field.Text();
    if (text == told)
        return;
    auto const& content = *bands.FindColumn(edited.column)->content;
    auto const former = rows->Get(edited.row, edited.column);
    bool const begins = told == content.Typed(former);
    told = text;
    if (begins
        && (!content.ShowsWhole(former)
            || rows->MayReplace(edited.row, edited.column) == RowSource::Replacing::onceAsked))
        PostMessage(window, askToReplace);
    if (begins)
        grid.OnCell(GridNotify::TypingBegins, edited.column);
    grid.OnCell(GridNotify::Typed, edited.column);
}

// Check boxes and radio buttons

void CellTyping::PressButton(Point at)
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

void CellTyping::Choose(int code)
{
    auto const& column = *CurrentColumn();
    auto const value = column.content->ValueOf(column.content->choices[static_cast<std::size_t>(code)]);
    bool const canChange = column.block.tabOrder > 0 && !column.content->IsOn(Property::DisplayOnly);
    if (canChange)
        Enter(current, value);
}

void CellTyping::StepChoice(int by)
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
