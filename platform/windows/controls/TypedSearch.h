#pragma once

#include <algorithm>
#include <string>
#include <string_view>

#include "platform/windows/Input.h"

// Finds a row by its first letters, typed one after the other. The same letter again and again goes from one
// row to the next.
class TypedSearch {
public:
    // `find(after, letters)` gives the next row behind `after` that begins with them, round the end; -1 when
    // there is none.
    template<class Find>
    int Type(char character, int current, Find find)
    {
        auto const now = GetTickCount();
        if (now - typedAt > pause)
            typed.clear();
        typedAt = now;
        auto const byte = static_cast<unsigned char>(character);
        if (byte < ' ' || (byte == ' ' && typed.empty()))
            return -1;
        typed += character;
        int const found
            = find(typed.size() > 1 ? std::max(current - 1, -1) : current, std::string_view(typed));
        if (found >= 0)
            return found;
        typed = character;
        return find(current, std::string_view(typed));
    }

private:
    static constexpr unsigned pause = 1000; // after it, letters begin a new search

    std::string typed;
    unsigned typedAt = 0;
};
