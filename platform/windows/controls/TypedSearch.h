#pragma once

#include "platform/CodePage.h"
#include "platform/windows/Input.h"
#include "platform/windows/Windows.h"

#include <algorithm>
#include <string>
#include <string_view>

enum class Match { prefix, whole };

// Asks a list for the word that was typed last, if it led to no row or not whole, and nobody has gone
// elsewhere since: into a string. 1: it is forgotten.
constexpr unsigned WM_GETVAINWORD = 0x03F1;
inline std::string VainWordIn(Window list, bool forgets) // empty: there is none
{
    std::string word;
    SendMessage(list, WM_GETVAINWORD, forgets, &word);
    return word;
}

// Finds a row by its first letters, typed one after the other. The same letter again and again goes from one
// row to the next. "Edit" is found before "Edit mask": else nobody could type it. Letters that no row has
// lead nowhere, with all behind them: "Peru" is not "USA".
class TypedSearch {
public:
    // `find(after, letters, match)` gives the next row behind `after` that matches them, round the end; -1
    // when there is none.
    template<class Find>
    int Type(std::string_view character, int current, Find find)
    {
        auto const now = GetMessageTime();
        auto const isAt = [&](std::string_view letters) {
            return current >= 0 && find(current - 1, letters, Match::prefix) == current;
        };
        auto const before = unfound.empty() ? typed : std::string();
        if (now - typedAt > pause || (!typed.empty() && !isAt(typed))) // or somebody has gone elsewhere
            *this = {};
        typedAt = now;
        int const code = CharacterCode(character);
        if (code == '\b' && !unfound.empty())
            unfound.erase(CharacterBefore(unfound, unfound.size()));
        else if (code == '\b' && !typed.empty())
            typed.erase(CharacterBefore(typed, typed.size()));
        else if (code < ' ') // Return, for instance: what is typed next is another word
            *this = {};
        if (code < ' ' || (code == ' ' && typed.empty() && unfound.empty()))
            return -1;
        if (!unfound.empty()) {
            unfound += character;
            return -1;
        }
        auto const former = typed;
        typed += character;
        auto const findFrom = [&](int after) {
            int const whole = find(after, typed, Match::whole);
            return whole >= 0 ? whole : find(after, typed, Match::prefix);
        };
        int found = former.empty() ? -1 : findFrom(std::max(current - 1, -1));
        if (found < 0
            && std::ranges::all_of(CharactersOf(former), [&](auto one) { return one == character; })) {
            typed = character;
            found = isAt(typed) ? find(current, typed, Match::prefix) : findFrom(current);
        }
        if (found >= 0)
            return found;
        if (!before.empty() && isAt(before + std::string(character))) { // he looks for each letter
            typed = before + std::string(character);
            return -1;
        }
        typed = former;
        unfound = character;
        endedAt = current;
        return -1;
    }

    LRESULT OnGetVainWord(int current, WPARAM forgets, LPARAM word)
    {
        bool const isWord = unfound.find_first_not_of(' ') != std::string::npos;
        if (isWord && current == endedAt)
            *RecordAt<std::string>(word) = typed + unfound;
        if (forgets)
            *this = {};
        return 1;
    }

private:
    static constexpr unsigned pause = 1000; // after it, letters begin a new search

    std::string typed; // that the current row begins with
    std::string unfound; // letters behind them
    int endedAt = -1; // the row, then
    unsigned typedAt = 0;
};
