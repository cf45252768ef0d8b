#pragma once

#include <initializer_list>
#include <string>
#include <string_view>
#include <vector>

// A word of an SQL text: a name, a text in quotes, a number, or a sign like "<=". Comments are none.
struct SqlWord {
    std::string text; // of a name without its quotes
    bool isQuoted = false; // no keyword, whatever it says
    int depth = 0; // how many brackets stand round it. They count as inside themselves
    std::size_t begin = 0, end = 0;

    bool Is(std::string_view keyword) const; // or the sign
    bool IsAnyOf(std::initializer_list<std::string_view> keywords) const;
    bool EndsTables() const; // of a SELECT: it stands behind all that is joined
};

std::vector<SqlWord> WordsOfSql(std::string_view sql);
