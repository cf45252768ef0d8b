#pragma once

#include "platform/CodePage.h"
#include "platform/windows/Input.h"

#include <algorithm>
#include <string>
#include <string_view>

enum class Match { prefix, whole };

// Finds a row by its first letters, typed one after the other. The same letter again and again goes from one
// row to the next. "Edit" is found before "Edit mask": else nobody could type it.
class TypedSearch {
public:
    // `find(after, letters, match)` gives the next row behind `after` that matches them, round the end; -1
    // when there is none.
    template<class Find>
    int Type(std::string_view character, int current, Find find)
    {
        auto const now = GetMessageTime();
        if (now - typedAt > pause)
            typed.clear();
        typedAt = now;
        int const code = CharacterCode(character);
        if (code < ' ' || (code == ' ' && typed.empty()))
            return -1;
        typed += character;
        auto const findFrom = [&](int after) {
            int const whole = find(after, typed, Match::whole);
            return whole >= 0 ? whole : find(after, typed, Match::prefix);
        };
        if (int const found = typed != character ? findFrom(std::max(current - 1, -1)) : -1; found >= 0)
            return found;
        typed = character;
        bool const goesOn = current >= 0 && find(current - 1, typed, Match::prefix) == current;
        return goesOn ? find(current, typed, Match::prefix) : findFrom(current);
    }

private:
    static constexpr unsigned pause = 1000; // after it, letters begin a new search

    std::string typed;
    unsigned typedAt = 0;
};
