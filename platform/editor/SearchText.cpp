/*
 * Finds and replaces text in a script, optionally ignoring case or taking only whole words. FindIn
 * and ReplaceAll lower both sides if case does not matter and leave the scan to FindAhead, which
 * they call only with a text that is not empty. Positions found in the lowered script are used on
 * the original, so LowerText has to keep lengths.
 */
#include "platform/editor/SearchText.h"

#include "platform/CodePage.h"

namespace {

// What is looked for may itself begin or end between words, as ".Title" does.
bool IsWholeWord(std::string_view text, TextRange found)
{
    auto const isBorder = [&](std::size_t at) {
        return at == 0 || at == text.size() || !IsInWord(text.substr(CharacterBefore(text, at)))
            || !IsInWord(text.substr(at));
    };
    return isBorder(found.from) && isBorder(found.to);
}

}

std::optional<TextRange> SearchText::FindAhead(std::string_view script, std::size_t from) const
{
    for (auto at = FindAtCharacter(script, text, from); at != script.npos;
         at = FindAtCharacter(script, text, at + CharacterLength(script, at))) {
        TextRange const found { at, at + text.size() };
        if (!wholeWord || IsWholeWord(script, found))
            return found;
    }
    return {};
}

std::optional<TextRange> SearchText::FindIn(std::string_view script, std::size_t from) const
{
    if (text.empty())
        return {};
    if (!matchCase) {
        // The copy has matchCase set, so this calls itself only once.
        SearchText const lower { LowerText(text), {}, true, wholeWord };
        return lower.FindIn(LowerText(script), from);
    }
    auto const found = FindAhead(script, from);
    return found ? found : FindAhead(script, 0);
}

std::pair<std::string, int> SearchText::ReplaceAll(std::string_view script) const
{
    std::string const compared = matchCase ? std::string(script) : LowerText(script);
    SearchText const wanted { matchCase ? text : LowerText(text), {}, true, wholeWord };
    std::string result;
    int count = 0;
    std::size_t done = 0;
    // The search goes on behind the match in the script as it was, so replacements are not
    // searched again: x to y in "aXbx" without regard to case gives "ayby" and 2.
    while (auto const found = text.empty() ? std::nullopt : wanted.FindAhead(compared, done)) {
        result.append(script, done, found->from - done).append(replacement);
        done = found->to;
        ++count;
    }
    return { result.append(script, done), count };
}
