/*
 * Joins two edited versions of a text line by line, with their common former text as the base.
 */
#include "script/texts/JoinDeclarations.h"

#include <algorithm>
#include <ranges>
#include <vector>

using Lines = std::vector<std::string_view>;

static constexpr std::string_view lineEnd = "\r\n";

static Lines SplitLines(std::string_view text)
{
    Lines lines;
    for (auto const line : std::views::split(text, lineEnd))
        lines.emplace_back(line.begin(), line.end());
    return lines;
}

std::string JoinDeclarations(std::string_view own, std::string_view former, std::string_view others)
{
    if (own == former)
        return std::string(others);
    auto lines = SplitLines(own);
    auto const before = SplitLines(former), now = SplitLines(others);
    auto const has = [](Lines const& in, std::string_view line) {
        return line.empty() || std::ranges::count(in, line) > 0; // blank lines stay where they are
    };
    // A line goes only if the former text had it and theirs no longer does; a line typed here
    // stays.
    std::erase_if(lines, [&](auto line) { return has(before, line) && !has(now, line); });
    auto place = lines.begin(); // behind the line that stands above in their text
    // Former "a b", own "a x", theirs "a b c" gives "a c x": b was taken out here and does not
    // come back, c goes behind a. Inserting invalidates iterators, so the place is taken anew from
    // the result.
    for (auto const line : now)
        if (auto const known = std::ranges::find(lines, line); known != lines.end() && !line.empty())
            place = std::next(known);
        else if (!has(before, line))
            place = std::next(lines.insert(place, line));
    std::string text;
    for (auto const line : lines)
        text.append(line).append(lineEnd);
    return text.substr(0, text.size() - (lines.empty() ? 0 : lineEnd.size()));
}
