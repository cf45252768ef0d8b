/*
 * Takes what is typed, chosen or pressed at the current cell to the owner, and brings the outcome
 * back into the field. Typed text goes through Apply, where the editor reads it and Enter hands on
 * what it accepts. A refusal by the editor puts the text back at once; one by the owner's side
 * waits in toMend until BringToMend runs from a posted message. Moving and removing rows skip the
 * editor and send the value of the whole entry.
 */
#include "platform/development/properties/PropertyListBox.h"
#include "platform/windows/Input.h"
#include "platform/windows/menus/Menus.h"

#include <utility>

// Values

bool PropertyListBox::Apply()
{
    if (!field.IsChanged()) {
        // A refused text that is left as it is counts as given up, and the field shows the value
        // again.
        if (isRefused)
            TakeBack();
        return true;
    }
    // Copies, because the calls below may open the field for another cell.
    auto const cell = edited;
    auto const typed = field.Text();
    auto const reading = cell.Editor().Read(typed);
    field.SetUnchanged(); // what follows may come back to this point
    isFieldStale = true;
    isRefused = false;
    owner.OnTyping();
    if (!reading.value) {
        ShowAsTyped(typed);
        MessageBeep();
        owner.OnRefused(reading.refusal);
        return false;
    }
    owner.OnCurrentChanged(); // the reason of a refusal before it goes
    // Noted before Enter, during which other objects may come to be shown; BringToMend compares
    // the two.
    auto const object = owner.ShownObject();
    if (Enter(cell, *reading.value))
        return true;
    toMend = { typed,
        { .group = cell.entry->group, .entry = cell.entry->name, .row = cell.row, .column = cell.column },
        object };
    return false;
}

bool PropertyListBox::GiveUpWrong()
{
    // Changed text is only tried out on the editor, without a message or any change to the entry.
    bool const isWrong
        = field.IsChanged() ? !edited.Editor().Read(field.Text()).value : isRefused && field.IsOpen();
    if (isWrong)
        GiveUp();
    return isWrong;
}

void PropertyListBox::GiveUp()
{
    TakeBack();
    owner.OnCurrentChanged();
}

void PropertyListBox::ShowAsTyped(std::string const& text)
{
    field.SetText(text);
    isRefused = true;
    // Apply has just marked the field stale; left so, a refresh could put the value over the typed
    // text.
    isFieldStale = false;
}

void PropertyListBox::BringToMend()
{
    // Emptied even if the text is then dropped, or else focusMessage would keep turning into
    // mendMessage.
    auto const wrong = std::exchange(toMend, {});
    if (!wrong || owner.ShownObject() != wrong->object)
        return;
    Lines();
    GoTo(wrong->place);
    SetFocus(window);
    // Comes after GoTo, whose ShowField clears isRefused and fills the field anew.
    if (field.IsOpen())
        ShowAsTyped(wrong->text);
}

bool PropertyListBox::Enter(EntryCell const& cell, std::string const& value)
{
    // Cleared first, so that a wish found afterwards was made during OnEntered and means a
    // refusal. An unchanged value is not sent and counts as taken.
    focusWanted.reset();
    if (value != cell.Value())
        owner.OnEntered(*cell.entry, cell.EntryValueWith(value));
    return focusWanted.expired();
}

void PropertyListBox::TurnSwitch()
{
    auto const cell = CellOfPlace();
    if (!cell.entry || !cell.Editor().IsSwitch() || !cell.entry->IsEnabled())
        return;
    auto const value = cell.Value();
    // Where the objects differ there is no value, and the switch is turned on for them all.
    Enter(cell, cell.Editor().ValueOf(!value || !cell.Editor().IsOn(*value)));
}

bool PropertyListBox::HasMenu()
{
    auto const cell = CellOfPlace();
    return cell.entry && cell.Editor().GetButton() == ValueEditor::Button::menu;
}

bool PropertyListBox::PressButton()
{
    auto const cell = CellOfPlace();
    auto const button = cell.entry ? cell.Editor().GetButton() : ValueEditor::Button::none;
    if (button == ValueEditor::Button::none || !cell.entry->IsEnabled())
        return false;
    // Before Ask, so that the dialog starts from what has just been typed.
    Apply();
    if (auto const answer = cell.Editor().Ask(window, cell.Value().value_or("")))
        Enter(cell, *answer);
    else
        owner.OnButton(*cell.entry);
    if (button == ValueEditor::Button::menu)
        ChooseFromMenu(cell);
    return true;
}

void PropertyListBox::ChooseFromMenu(EntryCell const& cell)
{
    // A copy, as the names made for this opening are added for this menu only.
    auto choices = cell.Editor().choices;
    if (auto const& make = cell.Editor().makeChoices)
        for (auto const& name : make())
            choices.push_back({ name, name });
    if (choices.empty())
        return;
    Menu const menu = CreatePopupMenu();
    for (std::size_t i = 0; i < choices.size(); ++i)
        AppendMenu(menu, MF_STRING, i + 1, choices[i].text);
    auto const below = ClientToScreen(window, { ButtonPlace().left, ButtonPlace().bottom });
    auto const chosen
        = static_cast<std::size_t>(TrackPopupMenu(menu, TPM_RETURNCMD | TPM_NONOTIFY, below, window));
    DestroyMenu(menu);
    // Messages are handled while the menu is open, so the field may belong to another cell by now.
    if (chosen == 0 || edited != cell)
        return;
    bool const isWhole = cell.Editor().choicesReplaceAll;
    if (isWhole)
        field.Select({});
    field.InsertText(choices.at(chosen - 1).value);
    if (!isWhole) // more may be typed to it
        return;
    Apply();
    field.Select({});
}

void PropertyListBox::RemoveRow()
{
    TakeBack(); // what has been typed goes with the row
    // Read after Apply or TakeBack has settled the field, so that the value matches what is shown.
    auto const cell = CellOfPlace();
    if (auto const value = cell.EntryValueWithoutRow())
        owner.OnEntered(*cell.entry, *value);
}

void PropertyListBox::MoveRow(int to)
{
    Apply();
    auto const cell = CellOfPlace();
    auto const value = cell.EntryValueWithRowAt(to);
    if (!value)
        return;
    owner.OnEntered(*cell.entry, *value);
    // Moving row 2 to 3 adds 1 to current and sets the row to 3. Lines() then finds the place at
    // the same index and has nothing to scroll by.
    current += to - std::exchange(place.row, to); // so that the list does not scroll
    OnRearranged();
}

// Where they differ the field is blank, and a key that takes letters away means those of the objects. Not
// when it has just taken back what was typed here.
bool PropertyListBox::EmptyAll()
{
    // A common value ends it here, so the key goes on to the text. An open field implies an edited
    // entry.
    if (!field.GetEdit() || wasTyped || !edited.entry->IsEnabled() || edited.Value())
        return false;
    // The editor decides whether blank is allowed: a number that is not optional refuses it, and
    // nothing is sent.
    auto const reading = edited.Editor().Read({});
    if (reading.value)
        Enter(edited, *reading.value);
    return reading.value.has_value();
}

// The field

CurrentCell::Typing PropertyListBox::TypeCurrent()
{
    wasTyped = false;
    edited = currentCell.HasKeyboard() ? CellOfPlace() : EntryCell();
    // Such a cell has no text field, and clearing edited keeps the other methods from taking it
    // for the one being typed in.
    if (edited.entry && (edited.IsPulledWhole() || !edited.Editor().GetField().className))
        edited = {};
    if (!edited.entry)
        return {};
    // The content points into the entry's editor, which edited keeps alive while the field is
    // open.
    return { .content = &edited.Editor(), .place = FieldPlace(), .canChange = edited.entry->IsEnabled() };
}

bool PropertyListBox::TakeOver()
{
    // A refusal does not hold the developer in the cell, so the answer is not passed on.
    Apply();
    return true;
}

void PropertyListBox::ShowField()
{
    isRefused = false;
    currentCell.Show();
    isFieldStale = false;
    owner.OnTyping();
}

// The entry has other choices, or is another one of the same name: the caret stays.
void PropertyListBox::ReopenField()
{
    ShowField();
    currentCell.GoBack();
}

void PropertyListBox::RefreshField()
{
    isRefused = false;
    isFieldStale = false;
    if (currentCell.Refresh())
        currentCell.GoBack();
}

void PropertyListBox::TakeBack()
{
    isRefused = false;
    isFieldStale = false;
    currentCell.TakeBack();
    owner.OnTyping();
}
