#include "platform/editor/LineDifferences.h"

#include <algorithm>
#include <span>

namespace {

constexpr std::string_view lineEnd = "\r\n";
constexpr std::size_t mostCompared = 4'000'000; // pairs of lines; beyond that all between the ends differs

using Lines = std::vector<std::string_view>;

Lines SplitLines(std::string_view text)
{
    Lines lines;
    for (auto end = text.find(lineEnd); end != text.npos; end = text.find(lineEnd)) {
        lines.push_back(text.substr(0, end));
        text.remove_prefix(end + lineEnd.size());
    }
    lines.push_back(text);
    return lines;
}

std::string Join(Lines const& lines, std::size_t from, std::size_t to)
{
    std::string text;
    for (auto line = from; line < to; ++line)
        text.append(line == from ? "" : lineEnd).append(lines[line]);
    return text;
}

// How many lines two texts have in common, in their order, from any two lines on.
class CommonLines {
public:
    CommonLines(std::span<std::string_view const> a, std::span<std::string_view const> b)
        : width(b.size() + 1)
        , counts((a.size() + 1) * width)
    {
        for (auto i = a.size(); i-- > 0;)
            for (auto j = b.size(); j-- > 0;)
                At(i, j) = a[i] == b[j] ? At(i + 1, j + 1) + 1 : std::max(At(i + 1, j), At(i, j + 1));
    }
    unsigned& At(std::size_t i, std::size_t j) { return counts[i * width + j]; }

private:
    std::size_t const width;
    std::vector<unsigned> counts;
};

}

std::vector<LineDifference> FindDifferences(std::string_view now, std::string_view wanted)
{
    auto const a = SplitLines(now), b = SplitLines(wanted);
    std::size_t const shorter = std::min(a.size(), b.size());
    std::size_t first = 0, behind = 0;
    while (first < shorter && a[first] == b[first])
        ++first;
    while (behind < shorter - first && a[a.size() - 1 - behind] == b[b.size() - 1 - behind])
        ++behind;
    auto const endA = a.size() - behind, endB = b.size() - behind;

    std::vector<LineDifference> found;
    auto const add = [&](std::size_t fromA, std::size_t toA, std::size_t fromB, std::size_t toB) {
        if (fromA == toA && fromB == toB)
            return;
        auto const begin
            = [&](std::size_t line) { return static_cast<std::size_t>(a[line].data() - now.data()); };
        auto const end = [&](std::size_t line) { return begin(line) + a[line].size(); };
        LineDifference next { fromA, toA - fromA, toB - fromB, {}, Join(b, fromB, toB) };
        if (fromA < toA && fromB < toB) {
            next.place = { begin(fromA), end(toA - 1) };
        } else if (toA < a.size()) { // whole lines come or go before another one
            next.place = { begin(fromA), begin(toA) };
            next.text += fromB < toB ? lineEnd : "";
        } else {
            next.place = { end(fromA - 1), end(toA - 1) };
            next.text.insert(0, fromB < toB ? lineEnd : "");
        }
        found.push_back(std::move(next));
    };

    if (a.size() == b.size() || (endA - first) * (endB - first) > mostCompared) {
        add(first, endA, first, endB);
        return found;
    }
    CommonLines common({ a.begin() + std::ptrdiff_t(first), a.begin() + std::ptrdiff_t(endA) },
        { b.begin() + std::ptrdiff_t(first), b.begin() + std::ptrdiff_t(endB) });
    auto i = first, j = first, fromA = first, fromB = first;
    while (i < endA && j < endB) {
        if (a[i] == b[j]) {
            add(fromA, i, fromB, j);
            fromA = ++i;
            fromB = ++j;
        } else if (common.At(i + 1 - first, j - first) >= common.At(i - first, j + 1 - first)) {
            ++i;
        } else {
            ++j;
        }
    }
    add(fromA, endA, fromB, endB);
    std::ranges::reverse(found);
    return found;
}
