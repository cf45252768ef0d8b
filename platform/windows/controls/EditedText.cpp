#include "platform/windows/controls/EditedText.h"

#include <utility>

void EditedText::SetText(std::string text)
{
    lines.SetText(std::move(text));
    selection = {};
    last.reset();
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
    bool const goesOn = isTyping && last && selection.IsEmpty() && from == last->at + last->inserted;
    if (change == Change::final)
        last.reset();
    else if (change == Change::typed && goesOn)
        last->inserted += by.size();
    else
        last = Replaced { from, by.size(), SelectedText() };
    lines.Replace(from, to, by);
    selection = { from + by.size(), from + by.size() };
    isTyping = change == Change::typed;
}

void EditedText::TakeBack()
{
    if (!last)
        return;
    auto const change = *std::exchange(last, std::nullopt);
    Select({ change.at, change.at + change.inserted });
    ReplaceSelected(change.removed, Change::whole);
}
