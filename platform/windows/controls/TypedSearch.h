#pragma once

#include "platform/CodePage.h"
#include "platform/windows/Input.h"
#include "platform/windows/Messages.h"
#include "platform/windows/Windows.h"

#include <algorithm>
#include <string>
#include <string_view>

enum class Match { prefix, whole };

// The word that was typed last in a list, if it led to no row or not whole, and nobody has gone elsewhere
// since. Empty: there is none.
inline std::string VainWordIn(Window list, bool forgets)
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
        auto const before = unfound.empty() ? typed : std::string();
        if (now - typedAt > pause
            || (!typed.empty() && !IsAt(typed, current, find))) // or somebody has gone elsewhere
            *this = {};
        typedAt = now;
        bool const isLetter = CharacterCode(character) >= ' ';
        if (!isLetter)
            Mend(character);
        if (!isLetter || (character == " " && typed.empty() && unfound.empty()))
            return -1;
        if (unfound.empty()) {
            if (int const found = Seek(character, current, find); found >= 0)
                return found;
            auto const letters = before + std::string(character);
            if (!before.empty() && IsAt(letters, current, find)) { // he looks for each letter
                typed = letters;
                return -1;
            }
            endedAt = current;
        }
        unfound += character;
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

    static bool IsAt(std::string_view letters, int row, auto const& find)
    {
        return row >= 0 && find(row - 1, letters, Match::prefix) == row;
    }

    // Return, for instance, ends the word: what is typed next is another one.
    void Mend(std::string_view key)
    {
        auto& last = unfound.empty() ? typed : unfound;
        if (key == "\b" && !last.empty())
            last.erase(CharacterBefore(last, last.size()));
        else
            *this = {};
    }

    // With the letters before it, or alone: again and again, it goes from row to row.
    int Seek(std::string_view character, int current, auto const& find)
    {
        auto const findFrom = [&](int after, std::string_view letters) {
            int const whole = find(after, letters, Match::whole);
            return whole >= 0 ? whole : find(after, letters, Match::prefix);
        };
        auto const letters = typed + std::string(character);
        int found = typed.empty() ? -1 : findFrom(std::max(current - 1, -1), letters);
        if (found >= 0) {
            typed = letters;
            return found;
        }
        if (!std::ranges::all_of(CharactersOf(typed), [&](auto one) { return one == character; }))
            return -1;
        found = IsAt(character, current, find) ? find(current, character, Match::prefix)
                                               : findFrom(current, character);
        if (found >= 0)
            typed = character;
        return found;
    }

    std::string typed; // that the current row begins with
    std::string unfound; // letters behind them
    int endedAt = -1; // the row, then
    unsigned typedAt = 0;
};
