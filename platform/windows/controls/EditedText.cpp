/*
 * Replaces the selected part of a text and remembers what was there, so that it can be taken back.
 * ReplaceSelected first extends the last record or adds one, then Put alters the lines. Each
 * record's position refers to the text just after its change, so records are undone from the
 * newest backwards.
 */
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
    auto const from = selection.Begin();
    // Typing goes on only right behind the last insertion: after 3 bytes at 5, the caret must be
    // at 8.
    bool const goesOn = isTyping && !changes.empty() && selection.IsEmpty()
        && from == changes.back().at + changes.back().inserted;
    // A further choice changes only the inserted length. `removed` still holds the text before the
    // first choice, which one TakeBack restores.
    bool const isNextChoice = change == Change::chosen && !changes.empty() && changes.back().isChosen;
    if (change == Change::final)
        changes.clear();
    else if (change == Change::typed && goesOn)
        changes.back().inserted += by.size();
    else if (isNextChoice)
        changes.back().inserted = by.size();
    else if (!by.empty() || !EraseOn())
        changes.push_back({ .at = from,
            .inserted = by.size(),
            .removed = SelectedText(),
            .isChosen = change == Change::chosen });
    // At most one record was added, so dropping the oldest is enough. With a count of 0, the new
    // one goes at once.
    if (changes.size() > mostChanges)
        changes.erase(changes.begin());
    Put(by);
    isTyping = change == Change::typed;
}

void EditedText::Put(std::string_view by)
{
    auto const from = selection.Begin();
    lines.Replace(from, selection.End(), by);
    selection = { from + by.size(), from + by.size() };
}

// What is erased bit by bit comes back at once. Where there is a single step, so does a text of which a slip
// has taken the place, when that is erased by letters.
bool EditedText::EraseOn()
{
    if (changes.empty() || changes.back().isTakenBack)
        return false;
    auto& last = changes.back();
    auto const from = selection.Begin(), to = selection.End(), end = last.at + last.inserted;
    if (from > end || to < last.at)
        return false;
    bool const isSlip = mostChanges == 1 && last.inserted <= last.removed.size() && lines.After(from) == to;
    if (last.inserted > 0 && !isSlip)
        return false;
    auto const part = [this](std::size_t begin, std::size_t partEnd) {
        return begin < partEnd ? lines.Text().substr(begin, partEnd - begin) : std::string();
    };
    // If "c" was erased at 5 and now "b" at 4, the record becomes position 4, nothing inserted,
    // "bc" removed.
    last = { std::min(from, last.at), last.inserted - (std::min(to, end) - std::max(from, last.at)),
        part(from, last.at) + last.removed + part(end, to) };
    return true;
}

void EditedText::TakeBack()
{
    if (changes.empty())
        return;
    auto const change = std::move(changes.back());
    changes.pop_back();
    // Selects the inserted text, which SelectedText reads for the reverse record before Put
    // replaces it.
    Select({ change.at, change.at + change.inserted });
    if (mostChanges == 1)
        changes.push_back({ .at = change.at,
            .inserted = change.removed.size(),
            .removed = SelectedText(),
            .isTakenBack = true });
    Put(change.removed);
}
