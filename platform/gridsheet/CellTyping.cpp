/*
 * Takes what is typed or clicked in the current cell into the rows. TypeCurrent says which field
 * to open, OnTyping follows the changes, and Apply reads the text and passes the value to Enter,
 * which checks it, stores it and tells the grid. Buttons have no text and reach Enter by way of
 * Choose. Refusals and the question about replacing are posted to the window and answered in
 * OnMessage, after the present message is done. Until then `refusal` and `isAsked` hold back
 * further attempts to apply.
 */
#include "platform/gridsheet/CellTyping.h"

#include "platform/catalogue/PropertyWords.h"
#include "platform/gridsheet/BandPainting.h"
#include "platform/values/Formats.h"
#include "platform/windows/Input.h"
#include "platform/windows/dialogs/DialogWindow.h"
#include "platform/windows/dialogs/Dialogs.h"

#include <algorithm>

namespace {

// Such columns are ticked and stepped through, so TypeCurrent opens no text field for them. No
// column at all counts as having no buttons.
bool HasButtons(BandObject const* column)
{
    return column
        && (column->content->look.editStyle == EditStyle::checkBox
            || column->content->look.editStyle == EditStyle::radioButtons);
}

std::string EndIsMissing(int limit)
{
    return FormatText("Only %i characters fit here. The end of the text is missing.", limit);
}

}

CurrentCell::Typing CellTyping::TypeCurrent()
{
    if (!cell.HasKeyboard())
        return {};
    // With no current row yet, the first row and the first column for typing become current,
    // provided there are both.
    if (int const column = bands.FirstTypedColumn(*rows); current.row == 0 && rows->Count() > 0 && column)
        current = { 1, column };
    auto const* const column = CurrentColumn();
    // An empty answer means that no field is opened here: nothing is current, the column is
    // outside the tab order, or it has buttons.
    if (current.row == 0 || !column || column->block.tabOrder == 0 || HasButtons(column))
        return {};
    return { .content = &*column->content, .place = places.Of(current), .canChange = CanReplace() };
}

std::string CellTyping::TextToType()
{
    // Remembered so that OnTyping can tell the text put in here from what the user types.
    told = CurrentColumn()->content->Typed(rows->Get(current.row, current.column));
    return told;
}

bool CellTyping::OnMessage(unsigned message)
{
    // The refusal may have been cleared since the message was posted; then there is nothing to
    // tell, but the message still counts as handled.
    if (message == tellRefusal && !refusal.empty())
        TellRefusal();
    else if (message == askToReplace)
        AskToReplace();
    return message == tellRefusal || message == askToReplace;
}

void CellTyping::OnRemoved(int row, int count)
{
    // The field belongs to the row that is gone, so it is closed before the number changes.
    if (current.row == row)
        cell.Close();
    // Subtracts 1 or 0. With 5 current, removing row 3 gives 4. Removing row 5 itself, with 4
    // left, also gives 4, and removing the only row gives 0, no current row. Otherwise the row
    // that follows moves into the place.
    current.row -= current.row > row || current.row > count;
}

std::function<void()> CellTyping::Interrupt()
{
    // Text and selection are taken now, because the field is closed before the function returns.
    // What is returned captures `this` and must not outlive it. It does nothing if no typing was
    // under way.
    auto goOn = [this, isTyping = field.IsChanged(), text = field.Text(),
                    selected = SelectedText(field.GetEdit())] {
        if (!isTyping)
            return;
        cell.Show();
        told = text; // the parent knows of it
        field.Select({});
        field.InsertText(text);
        field.Select(selected);
    };
    cell.Close();
    return goOn;
}

bool CellTyping::Apply()
{
    if (auto const word = field.VainWord(); !word.empty()) // what stands there may be anything
        return Refuse(WhyNoChoice(word));
    // An unchanged field has nothing to store and counts as applied.
    if (!field.IsChanged())
        return true;
    // The question whether the old value may be replaced is still open, so nothing is stored
    // before the answer.
    if (isAsked)
        return false;
    auto const& content = *CurrentColumn()->content;
    auto const loss = field.LostOfTyping();
    if (loss == CellField::Loss::letters)
        return Refuse(
            "The letters that have become \"?\" cannot be kept here. Please write them in another way.");
    if (loss == CellField::Loss::end)
        return Refuse(EndIsMissing(content.GetField().limit));
    // The former value goes into both reading and storing, so that these can take it into account.
    auto const former = rows->Get(current.row, current.column);
    auto const reading = content.Read(field.Text(), former);
    return reading.value ? Enter(content.Stored(*reading.value, former)) : Refuse(reading.refusal);
}

bool CellTyping::ApplyUnlessRefused()
{
    if (!refusal.empty()) // which he is still to be told
        return false;
    bool const isApplied = Apply();
    // Makes the attempt a silent one: the message that Refuse has posted finds no refusal and
    // shows nothing.
    refusal.clear();
    return isApplied;
}

bool CellTyping::TakeOver()
{
    // If the focus has gone where IsLeftForNext says so, a refusal stays and is told. Otherwise
    // the attempt is silent.
    return IsLeftForNext(window, GetFocus()) ? refusal.empty() && Apply() : ApplyUnlessRefused();
}

// SQLite makes numbers of texts in columns whose type it does not know: "01067" is 1067 there.
bool CellTyping::Keep(Value const& value)
{
    // Whether a text survives is found out by storing it and reading it back. If it comes back
    // different, the former value is put back before the refusal, so the row is as it was.
    auto const former = rows->Get(current.row, current.column);
    rows->Set(current.row, current.column, value);
    auto const kept = PlainText(rows->Get(current.row, current.column));
    if (value.Text().empty() || kept == value.Text())
        return true;
    rows->Set(current.row, current.column, former);
    return Refuse(FormatText("\"%s\" would be kept here as %s.", value.Text(), kept));
}

bool CellTyping::Enter(Value const& value)
{
    // The check comes first because it just evaluates, while Keep already writes to the row.
    if (!IsValid(value) || !Keep(value))
        return false;
    field.SetUnchanged(); // what follows may come back to this point
    cell.Refresh();
    grid.OnCell(GridNotify::ContentsChanged);
    return true;
}

// What cannot be worked out is no reason to refuse a value.
bool CellTyping::IsValid(Value const& value)
{
    auto const& look = CurrentColumn()->content->look;
    std::string reason;
    // The value is handed over with the expression because it is not in the row yet.
    auto const result = look.validation.empty()
        ? std::nullopt
        : rows->Evaluate(look.validation, current.row, current.column, value, reason);
    // Of the results that can be worked out, one whose integer is 0 refuses; a missing one lets
    // the value pass.
    if (!result || result->IsMissing() || result->Integer())
        return true;
    // The message is an expression too. If it cannot be worked out, its own wording is shown, so a
    // plain sentence does as well; without any, a general one is used.
    auto const message = rows->Evaluate(look.validationMessage, current.row, current.column, value, reason);
    return Refuse(message                     ? PlainText(*message)
            : !look.validationMessage.empty() ? look.validationMessage
                                              : "This value is not valid here.");
}

// Only fields in which one types can be for reading alone. What is left from an earlier edit style counts for
// nothing.
bool CellTyping::CanChange() const
{
    auto const* const column = CurrentColumn();
    if (current.row == 0 || !column || column->block.tabOrder == 0 || rows->AreForReading())
        return false;
    auto const style = column->content->look.editStyle;
    bool const isText = style == EditStyle::edit || style == EditStyle::editMask;
    return !(isText && column->content->IsOn(Property::DisplayOnly));
}

bool CellTyping::CanReplace() const
{
    // A value that may be replaced once asked passes here. For typed text, OnTyping sees to the
    // question.
    return !rows->AreForReading()
        && rows->MayReplace(current.row, current.column) != RowSource::Replacing::never;
}

void CellTyping::Empty()
{
    auto const columns = rows->Columns();
    // Without a current column this becomes a huge number, which the comparison with the size
    // turns away.
    auto const index = static_cast<std::size_t>(current.column - 1);
    if (!CanChange() || index >= columns.size() || !columns[index].canBeEmpty)
        return MessageBeep();
    cell.TakeBack(); // letters may have chosen something
    grid.OnCell(GridNotify::Typed); // it is seen
    // Emptying goes through the same validation as any other value and can be refused.
    Enter(Value());
}

void CellTyping::AskToReplace()
{
    auto const held = cell.Hold(); // until there is an answer
    int const answer = MessageBox(window,
        "This value has characters that cannot be shown here. Shall the new text take its place?", "Korvane",
        MB_YESNO | MB_ICONQUESTION | MB_DEFBUTTON2, replacedValue);
    // Reset after the box is closed: while it is open, messages still arrive, and Apply must go on
    // holding back. The second button is the default, so a hasty Enter key keeps the old value.
    isAsked = false;
    if (answer != IDYES)
        cell.TakeBack();
    if (field.IsOpen()) // not by way of the Gridsheet: what has been begun goes on
        field.Focus();
    else
        SetFocus(window);
}

// The present selection goes along, so that it can be restored once the message has been read.
void CellTyping::OnCut(int limit) { Refuse(EndIsMissing(limit), SelectedText(field.GetEdit())); }

bool CellTyping::Refuse(std::string why, FieldRange next)
{
    // Decline clears the selection, so the new one has to be set after it. It is also what marks a
    // refusal after which the user returns to the field.
    Decline(std::move(why));
    selectedNext = next;
    return false;
}

bool CellTyping::Decline(std::string why)
{
    // One message is posted however many refusals follow before it arrives; the last reason is the
    // one told. Posting lets the present message finish before a box opens.
    if (refusal.empty())
        PostMessage(window, tellRefusal);
    refusal = std::move(why);
    selectedNext.reset();
    return false;
}

void CellTyping::TellRefusal()
{
    // The grid hears of it before the box opens, and just for refusals that lead back into the
    // field.
    if (selectedNext)
        grid.OnCell(GridNotify::Refused);
    MessageBox(window, refusal, "Korvane", MB_OK | MB_ICONEXCLAMATION);
    // Cleared after the box is closed. While it is open, the refusal still blocks
    // ApplyUnlessRefused and keeps Decline from posting another message.
    refusal.clear();
    if (!selectedNext)
        return;
    field.AcceptLoss(); // he may leave it so
    bool const isMended = current.row > 0 && IsWindowVisible(window); // here, and not unseen
    if (isMended)
        SetFocus(window);
    field.Select(*selectedNext);
}

void CellTyping::OnTyping()
{
    if (!field.IsOpen())
        return;
    auto const text = field.Text();
    // Nothing new: the text was put in by TextToType or by the function from Interrupt.
    if (text == told)
        return;
    auto const& content = *CurrentColumn()->content;
    auto const former = rows->Get(current.row, current.column);
    // Typing begins when the text before this change was still that of the stored value. This has
    // to be compared before `told` is overwritten.
    bool const begins = told == content.Typed(former);
    told = text;
    // `isAsked` is set just when the conditions before it hold, and its old value keeps a second
    // question from being posted.
    if (begins
        && (!content.ShowsWhole(former)
            || rows->MayReplace(current.row, current.column) == RowSource::Replacing::onceAsked)
        && !std::exchange(isAsked, true))
        PostMessage(window, askToReplace);
    // The beginning is reported before the typing itself, which is reported for every change.
    if (begins)
        grid.OnCell(GridNotify::TypingBegins);
    grid.OnCell(GridNotify::Typed);
}

// Check boxes and radio buttons

void CellTyping::PressButton(Point inRow, bool twice)
{
    auto const* const column = CurrentColumn();
    if (!HasButtons(column))
        return;
    // The places of all the buttons together, since one button out of one fills the whole.
    auto const all = ButtonPlace(column->block, 1, 0);
    if (!all.Inflated(RowPlaces::missedBy, RowPlaces::missedBy).Contains(inRow)) // far below, in a higher row
        return;
    if (column->content->look.editStyle == EditStyle::checkBox) {
        if (!twice) // the first click has ticked it already
            StepChoice(1);
        return;
    }
    // A click just beside the buttons counts for the nearest. In a place from 10 to 110, x 112
    // becomes 109, because the right edge no longer belongs to it.
    inRow = { std::clamp(inRow.x, all.left, all.right - 1), std::clamp(inRow.y, all.top, all.bottom - 1) };
    auto const count = static_cast<int>(column->content->choices.size());
    for (int i = 0; i < count; ++i)
        if (ButtonPlace(column->block, count, i).Contains(inRow))
            Choose(i);
}

// The code must be an index of the choices; it is used before anything else is checked. The grid
// hears of typing first, and of changed contents when Enter has succeeded.
void CellTyping::Choose(int code)
{
    auto const& column = *CurrentColumn();
    auto const value = column.content->ValueOf(column.content->choices[static_cast<std::size_t>(code)]);
    if (!CanChange() || !CanReplace())
        return;
    grid.OnCell(GridNotify::Typed);
    Enter(value);
}

bool CellTyping::StepButton(int by)
{
    auto const* const column = CurrentColumn();
    auto const count = column ? static_cast<int>(column->content->choices.size()) : 0;
    // A count above 1 also means that there is a column, so the pointer is good in what follows.
    // The answer is whether the buttons stand one below the other; if not, nothing is stepped and
    // the caller can use the key otherwise.
    bool const isBelow = count > 1 && column->content->look.editStyle == EditStyle::radioButtons
        && ButtonPlace(column->block, count, 1).top > ButtonPlace(column->block, count, 0).top;
    if (isBelow)
        StepChoice(by);
    return isBelow;
}

void CellTyping::StepChoice(int by)
{
    auto const* const column = CurrentColumn();
    if (!HasButtons(column))
        return;
    auto const& content = *column->content;
    bool const isBox = content.look.editStyle == EditStyle::checkBox;
    auto const known = static_cast<int>(content.choices.size());
    // A check box uses its first two choices, or three with a third state, even if more are known.
    int const count = isBox ? std::min(known, content.IsOn(Property::ThreeState) ? 3 : 2) : known;
    if (count == 0)
        return;
    int const code = content.CodeOf(rows->Get(current.row, current.column));
    // A check box goes round: with two states, 1 steps on to 0, and adding the count keeps 0
    // stepped back from being negative, so it becomes 1. Radio buttons stop at the ends: the last
    // of four stays 3. A value that is no choice starts at the first.
    int const next = code < 0 ? 0 : isBox ? (code + by + count) % count : std::clamp(code + by, 0, count - 1);
    // At an end nothing is stored again and the grid is told nothing.
    if (next != code)
        Choose(next);
}
