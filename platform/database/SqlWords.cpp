/*
 * Splits an SQL text into words with their places and bracket depths, so that keywords can be
 * found without mistaking quoted text or comments for them. WordsOfSql goes through the text once;
 * the first character at each place decides the kind of word and how its end is found.
 */
#include "platform/database/SqlWords.h"

#include "platform/CodePage.h"

#include <algorithm>

namespace {

bool IsIn(std::string_view characters, char each) { return characters.find(each) != characters.npos; }

bool IsInName(char each)
{
    return std::isalnum(static_cast<unsigned char>(each)) || IsIn("_$", each)
        || static_cast<unsigned char>(each) >= 0x80;
}

// Behind the last character in a row that `belongs`.
std::size_t EndOf(std::string_view sql, std::size_t place, auto const& belongs)
{
    while (place < sql.size() && belongs(sql[place]))
        place += CharacterLength(sql, place);
    return std::min(place, sql.size());
}

// A quote within it stands there twice.
std::size_t EndOfQuoted(std::string_view sql, std::size_t place, char quote, std::string& text)
{
    // Starts behind the opening quote and returns the place behind the closing one, or the end of
    // the text if there is none. 'it''s' gives it's. A "]" is not doubled, so the first one ends
    // the name.
    while (place < sql.size()) {
        bool const isQuote = sql[place] == quote;
        if (isQuote && (quote == ']' || place + 1 >= sql.size() || sql[place + 1] != quote))
            return place + 1;
        auto const length = CharacterLength(sql, place);
        text += sql.substr(place, length);
        place += length + isQuote;
    }
    return sql.size();
}

}

bool SqlWord::Is(std::string_view keyword) const { return !isQuoted && SameName(text, keyword); }

bool SqlWord::IsAnyOf(std::initializer_list<std::string_view> keywords) const
{
    return std::ranges::any_of(keywords, [this](std::string_view each) { return Is(each); });
}

bool SqlWord::EndsTables() const
{
    return IsAnyOf(
        { "where", "group", "having", "window", "order", "limit", "union", "except", "intersect", ";" });
}

std::vector<SqlWord> WordsOfSql(std::string_view sql)
{
    std::vector<SqlWord> words;
    int depth = 0;
    for (std::size_t begin = 0, end = 0; begin < sql.size(); begin = end) {
        char const first = sql[begin];
        // One character is the least, so that the loop moves on. Signs like "," and "." keep this
        // end, and a.b gives three words.
        end = begin + 1;
        if (std::isspace(static_cast<unsigned char>(first)))
            continue;
        if (auto const next = sql.substr(begin, 2); next == "--" || next == "/*") {
            auto const close = sql.find(next == "--" ? "\n" : "*/", begin + 2);
            end = close == sql.npos ? sql.size() : close + (next == "--" ? 1 : 2);
            continue;
        }
        SqlWord word { .depth = depth, .begin = begin };
        if (IsIn("'\"`[", first)) {
            word.isQuoted = true;
            end = EndOfQuoted(sql, end, first == '[' ? ']' : first, word.text);
        } else if (IsInName(first) || IsIn(":@?", first)) {
            end = EndOf(sql, begin + CharacterLength(sql, begin), IsInName);
        } else if (IsIn("<>=!|", first)) {
            end = EndOf(sql, end, [](char each) { return IsIn("<>=!|", each); });
        } else if (first == '(') {
            // The depth is raised before it is noted, and for ")" lowered afterwards: in f(a) the
            // f has depth 0 and the other three have 1.
            word.depth = ++depth;
        } else if (first == ')') {
            --depth;
        }
        if (!word.isQuoted)
            word.text = sql.substr(begin, end - begin);
        word.end = end;
        // The two become one word, so that a search for the "from" of a SELECT does not stop here.
        if (word.Is("from") && !words.empty() && words.back().Is("distinct")) { // "a IS DISTINCT FROM b"
            words.back().text += " from";
            words.back().end = end;
        } else {
            words.push_back(std::move(word));
        }
    }
    return words;
}
