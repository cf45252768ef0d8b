/*
 * Holds the value and state of one entry in the property list and reports changes to the table. An
 * entry built with shown objects reads its value from them on each call and ignores SetValue; one
 * built without them keeps its own text. Rows, numbers and switch states are worked out from that
 * one text when asked for. Once Leave has cleared the table pointer, calls still change the entry,
 * but nobody is told.
 */
#include "platform/development/properties/ListedEntry.h"

#include "platform/CodePage.h"
#include "platform/development/properties/EntryTable.h"
#include "platform/development/properties/PropertyTable.h"
#include "platform/drawing/Labels.h"
#include "platform/values/Formats.h"

#include <algorithm>
#include <limits>
#include <utility>

// Members are initialised in the order of their declaration: label falls back on name, groupPlace
// needs group, and property tests shownObjects before objects moves it away.
ListedEntry::ListedEntry(EntryTable& list, std::string_view entryName, EntryDescriptor const& descriptor,
    Ref<ShownObjects const> shownObjects)
    : name(entryName)
    , group(descriptor.Has("Group") ? descriptor.Get("Group") : "General")
    , label(descriptor.Has("Label") ? Label(descriptor.Get("Label")).text : name)
    , help(descriptor.GetNumber("Help", 0) ? "" : descriptor.Get("Help")) // a number is a help topic
    , groupPlace(PlaceOfGroup(group))
    , order(static_cast<int>(descriptor.GetNumber("Order", std::numeric_limits<int>::max())))
    , isDivider(descriptor.Get("Style") == "Divider")
    , property(shownObjects ? FindPropertyWord(name) : noProperty)
    , table(&list)
    , editor(MakeEditor(descriptor))
    , objects(std::move(shownObjects))
{
}

void ListedEntry::TellTable(EntryChange change)
{
    if (table)
        table->TellChanged(*this, change);
}

void ListedEntry::Show(bool on)
{
    // The flag is stored before the table is told, so whoever asks IsShown in answer gets the new
    // state. Showing what is already shown tells nothing.
    if (std::exchange(shown, on) != on && table)
        table->TellRearranged();
}

void ListedEntry::Enable(bool on)
{
    if (std::exchange(enabled, on) != on)
        TellTable(EntryChange::editing);
}

void ListedEntry::Focus()
{
    if (table)
        table->AskFocus(*this);
}

// Values

std::optional<std::string> ListedEntry::GetCommonValue() const
{
    return objects ? objects->GetValue(property) : value;
}

void ListedEntry::SetValue(std::string_view text)
{
    if (objects || value == text)
        return;
    value = text;
    TellTable(EntryChange::value);
}

void ListedEntry::SetRows(Rows rows)
{
    // Without a grid editor the rows are dropped, as GetRows then gives none.
    if (auto const* const grid = editor->AsGrid())
        SetValue(grid->Join(rows));
}

PropertyEntry::Rows ListedEntry::GetRows() const
{
    auto const* const grid = editor->AsGrid();
    return grid ? grid->Split(GetValue()) : Rows();
}

std::optional<int> ListedEntry::GetNumber() const
{
    auto const text = GetValue();
    auto const number = ParseInteger(text);
    // A whole number wins even for a switch. Other text gives 1 or 0 for a switch and nothing for
    // the rest.
    if (number.whole && !text.empty())
        return static_cast<int>(number.value);
    return editor->IsSwitch() ? std::optional<int>(editor->IsOn(text)) : std::nullopt;
}

// Choices

void ListedEntry::AddChoice(std::string_view added)
{
    // "Open\t1" shows Open and stands for 1; without a tab the text is its own value, as substr up
    // to npos takes it all.
    auto const tab = added.find('\t');
    if (added.starts_with("Items=") || added.starts_with("Style="))
        editor->AddChoices(EntryDescriptor(std::string(added)));
    else
        editor->choices.push_back({ std::string(added.substr(0, tab)),
            std::string(tab == added.npos ? added : added.substr(tab + 1)) });
    TellTable(EntryChange::editing);
}

void ListedEntry::OfferWhenOpened(std::function<std::vector<std::string>()> make)
{
    editor->makeChoices = std::move(make);
    editor->choicesReplaceAll = true;
    TellTable(EntryChange::editing);
}

void ListedEntry::RemoveChoice(std::string_view text)
{
    std::erase_if(editor->choices, [&](auto const& choice) { return SameName(choice.text, text); });
    TellTable(EntryChange::editing);
}

void ListedEntry::ClearChoices()
{
    editor->choices.clear();
    TellTable(EntryChange::editing);
}

bool ListedEntry::IsChoice() const
{
    // Compared by value, not by the text shown: after "Open\t1" was added, "1" is a choice and
    // "Open" is not.
    return std::ranges::find(editor->choices, GetValue(), &ValueEditor::Choice::value)
        != editor->choices.end();
}
