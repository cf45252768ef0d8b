/*
 * Remembers where the brackets of inserted calls stand, so that a comma or closing bracket typed
 * out of habit steps over the one already there instead of doubling it. Add records a call,
 * OnTyped keeps its offsets right through later changes, and Pass decides whether a typed
 * character is swallowed. The last call in the list is the innermost and the only one that Pass
 * looks at.
 */
#include "script/completion/CompletedCalls.h"

#include "platform/source/TokenScanner.h"
#include "script/texts/ShownScript.h"
#include "script/texts/StatementFrames.h"

#include <utility>

namespace {

// A sign behind them belongs to the call, and neither to a text nor to another call within.
bool AreWhole(std::string_view arguments)
{
    int depth = 0;
    TokenScanner scanner(arguments);
    for (auto token = scanner.Next(); token.kind != TokenKind::end; token = scanner.Next()) {
        if (token.isUnclosed)
            return false;
        if (token.kind == TokenKind::sign)
            depth += arguments[token.begin] == '(' ? 1 : arguments[token.begin] == ')' ? -1 : 0;
    }
    // After "of_b(1" the depth is 1: a comma typed there belongs to of_b and is written as usual.
    return depth == 0;
}

// Only remarks are left that stand for arguments.
bool IsNothingFilledIn(std::string_view arguments)
{
    TokenScanner scanner(arguments);
    auto token = scanner.Next();
    while (
        token.kind == TokenKind::comment || (token.kind == TokenKind::sign && arguments[token.begin] == ','))
        token = scanner.Next();
    return token.kind == TokenKind::end;
}

}

void CompletedCalls::Add(TextRange inserted, TextRange toFillIn)
{
    if (place != shown.Place())
        calls.clear();
    place = shown.Place();
    auto const& text = editor.GetText();
    auto const open = text.find('(', inserted.from);
    // Without a bracket find gives npos, which ends here too, so text[inserted.to - 1] is not read
    // for an empty range.
    if (open >= inserted.to || text[inserted.to - 1] != ')') // a name alone, or a statement
        return;
    calls.push_back({ open, inserted.to - 1 });
    awaited = { '(', toFillIn };
}

void CompletedCalls::OnTyped(TextChange const& change)
{
    awaited = {};
    auto const end = change.place + change.removed.size();
    // With brackets at 7 and 20, a change at 8 or an insertion at 20 keeps the call; one at 7, or
    // one reaching beyond 20, drops it.
    std::erase_if(calls, [&](Call const& call) { return change.place <= call.open || end > call.close; });
    // The difference may wrap below zero, but the unsigned sum still comes out right. The opening
    // bracket lies before the change and stays.
    for (auto& call : calls)
        call.close += change.inserted.size() - change.removed.size();
}

bool CompletedCalls::Pass(int typed)
{
    auto const selected = editor.GetSelection();
    auto const [sign, where] = std::exchange(awaited, {});
    if (calls.empty() || place != shown.Place() || shown.Ancestor())
        return false;
    if (typed == sign && selected == where) {
        // In "of_x( )" the brackets are at 4 and 6 and the caret waits at 7, so it goes back to 6.
        if (auto const close = calls.back().close; selected.from > close) // there are no arguments
            editor.SetSelection({ close, close });
        return true;
    }
    auto const [open, close] = calls.back();
    bool const isWithin = selected.from > open && selected.to <= close
        && AreWhole(std::string_view(editor.GetText()).substr(open + 1, selected.from - open - 1));
    return isWithin && (typed == ')' ? PassBracket(selected) : typed == ',' && PassComma(selected));
}

bool CompletedCalls::PassBracket(TextRange selected)
{
    auto const close = calls.back().close;
    if (!IsNothingFilledIn(std::string_view(editor.GetText()).substr(selected.from, close - selected.from)))
        return false;
    editor.Replace({ selected.from, close }, {});
    calls.pop_back();
    editor.SetSelection({ selected.from + 1, selected.from + 1 });
    return true;
}

bool CompletedCalls::PassComma(TextRange selected)
{
    if (!selected.IsEmpty() || editor.GetText().compare(selected.from, 4, ", /*") != 0)
        return false;
    // The marker has to be selected first, because a space typed after the comma is swallowed only
    // while this selection stands.
    SelectNextMarker(editor);
    awaited = { ' ', editor.GetSelection() };
    return true;
}
