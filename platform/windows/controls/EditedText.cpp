#include "platform/windows/controls/EditedText.h"

#include <utility>

void EditedText::SetText(std::string text)
{
    lines.SetText(std::move(text));
    selection = {};
    changes.clear();
}

void EditedText::KeepChanges(std::size_t count)
{
    mostChanges = count;
    changes.clear();
}

std::string EditedText::SelectedText() const
{
    return lines.Text().substr(selection.Begin(), selection.End() - selection.Begin());
}

void EditedText::Select(Selection wanted)
{
    selection = wanted;
    isTyping = false;
}

void EditedText::ReplaceSelected(std::string_view by, Change change)
{
    auto const from = selection.Begin(), to = selection.End();
    bool const goesOn = isTyping && !changes.empty() && selection.IsEmpty()
        && from == changes.back().at + changes.back().inserted;
    if (change == Change::final)
        changes.clear();
    else if (change == Change::typed && goesOn)
        changes.back().inserted += by.size();
    else
        changes.push_back({ from, by.size(), SelectedText() });
    if (changes.size() > mostChanges)
        changes.erase(changes.begin());
    lines.Replace(from, to, by);
    selection = { from + by.size(), from + by.size() };
    isTyping = change == Change::typed;
}

void EditedText::TakeBack()
{
    if (changes.empty())
        return;
    auto const change = std::move(changes.back());
    changes.pop_back();
    Select({ change.at, change.at + change.inserted });
    ReplaceSelected(change.removed, Change::whole);
    if (mostChanges > 1)
        changes.pop_back();
}
