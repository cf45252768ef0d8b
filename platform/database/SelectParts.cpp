/*
 * Takes the text of a SELECT apart without a full grammar: keywords count where they stand outside
 * of brackets, and the parts are cut out of the text between them. PartsOf gives the parts of the
 * first SELECT, UnitedSelects the SELECTs whose rows are added up, RowsReadBy and NamedByWith what
 * is read from. What is taken out of brackets or a UNION gets the WITH of the whole before it, so
 * that it can be prepared alone.
 */
#include "platform/database/SelectParts.h"

#include <algorithm>
#include <set>

namespace {

using Words = std::vector<SqlWord>;
using Place = Words::const_iterator;

// Gives `last` when there is none. The callers build on it: a part that is missing becomes an
// empty range.
Place FindOuter(Place first, Place last, std::initializer_list<std::string_view> keywords)
{
    return std::find_if(
        first, last, [&](SqlWord const& word) { return word.depth == 0 && word.IsAnyOf(keywords); });
}

std::string TextOf(std::string_view select, Place first, Place last)
{
    // An empty range may be at the end of the words, where there is no word to ask for its place.
    return std::string(
        first == last ? std::string_view() : select.substr(first->begin, (last - 1)->end - first->begin));
}

std::vector<std::string> PartedByCommas(std::string_view select, Place first, Place last)
{
    std::vector<std::string> texts;
    while (first != last) {
        // Commas in brackets are deeper and part nothing: "a, max(b, c)" gives two texts.
        auto const comma = FindOuter(first, last, { "," });
        texts.push_back(TextOf(select, first, comma));
        first = comma == last ? last : comma + 1;
    }
    return texts;
}

std::string InBrackets(std::string_view select, Place open, Place last)
{
    // Brackets further inside are deeper, so the first closing one of the same depth belongs to
    // `open`.
    auto const close = std::find_if(
        open, last, [&](SqlWord const& word) { return word.Is(")") && word.depth == open->depth; });
    return open == last ? std::string() : TextOf(select, open + 1, close);
}

// A SELECT in brackets knows what WITH names outside of them, and may name more.
std::string Within(std::string const& names, std::string const& select)
{
    auto const words = WordsOfSql(select);
    if (names.empty() || words.empty() || !words.front().Is("with"))
        return names + ' ' + select;
    // Two WITH cannot follow each other, so the second becomes a comma: "WITH a AS (...)" and
    // "WITH b AS (...) SELECT 1" give "WITH a AS (...), b AS (...) SELECT 1".
    return names + ", " + select.substr(words[words[1].Is("recursive") ? 2 : 1].begin);
}

}

std::string WrittenSelect::With(std::string_view otherResults) const
{
    return names + " SELECT " + std::string(otherResults) + ' ' + tables;
}

WrittenSelect PartsOf(std::string_view select)
{
    auto const words = WordsOfSql(select);
    auto const begin = FindOuter(words.begin(), words.end(), { "select", "values" });
    auto const end
        = FindOuter(begin, words.end(), { "union", "except", "intersect", "window", "order", "limit", ";" });
    // Searched from the back to the front, each one up to the next. One that is missing falls
    // together with the one behind it, and its part is empty.
    auto const having = FindOuter(begin, end, { "having" }), group = FindOuter(begin, having, { "group" }),
               from = FindOuter(begin, group, { "from" });
    auto result = begin == from ? begin : begin + 1;
    if (result != from && result->IsAnyOf({ "distinct", "all" }))
        ++result;
    return { .names = TextOf(select, words.begin(), begin),
        .results = PartedByCommas(select, result, from),
        .tables = TextOf(select, from, group),
        .groups = PartedByCommas(select, group == having ? having : group + 2, having) };
}

std::size_t EndOfResults(std::string_view select)
{
    auto const words = WordsOfSql(select);
    auto const from = FindOuter(words.begin(), words.end(), { "from" });
    // Without FROM this is the end of the last word: 8 in "SELECT a" as in "SELECT a FROM t".
    return from == words.begin() ? 0 : (from - 1)->end;
}

std::vector<std::string> UnitedSelects(std::string_view select)
{
    auto const words = WordsOfSql(select);
    auto const first = FindOuter(words.begin(), words.end(), { "select", "values" });
    auto const end = FindOuter(first, words.end(), { "order", "limit" }); // of all of them, as WITH is
    auto const names = TextOf(select, words.begin(), first) + ' ';
    std::vector<std::string> united;
    bool isAdded = true; // and not taken away, as by EXCEPT
    for (auto begin = first; begin != end;) {
        auto const next = FindOuter(begin, end, { "union", "except", "intersect" });
        if (isAdded)
            united.push_back(names + TextOf(select, begin, next));
        // Decides about the SELECT that comes next: "a UNION b EXCEPT c" gives a and b. At the end
        // there may be no word to look at, so that is asked first.
        isAdded = next != end && next->Is("union");
        begin = FindOuter(next, end, { "select", "values" });
    }
    return united;
}

std::vector<RowsRead> RowsReadBy(std::string_view select)
{
    auto const names = PartsOf(select).names;
    std::vector<RowsRead> rows;
    std::set<int> lists; // brackets in which a comma leads to a further one
    bool isNext = false;
    auto const words = WordsOfSql(select);
    for (auto word = words.begin(); word != words.end(); ++word) {
        if (word->depth == 0 && word->EndsTables())
            break;
        // While isNext is set, the next word names rows. FROM sets it, and so do JOIN and a comma
        // at a depth that is in `lists`; the commas between the results come before FROM and find
        // it empty.
        auto const isFollowedBy
            = [&](std::string_view keyword) { return word + 1 != words.end() && (word + 1)->Is(keyword); };
        if (word->Is("(")) {
            if (isNext && (isFollowedBy("select") || isFollowedBy("with"))) {
                rows.push_back({ {}, Within(names, InBrackets(select, word, words.end())) });
                isNext = false;
            }
            // "FROM (a, b)" has tables in its brackets, so isNext stays set and its commas count.
            // Other brackets, as of a function or of a SELECT, take their depth out again, which
            // an earlier pair may have left there.
            if (isNext)
                lists.insert(word->depth);
            else
                lists.erase(word->depth);
        } else if (word->depth == 0 && word->Is("from")) {
            lists.insert(0);
            isNext = true;
        } else if (isNext && isFollowedBy(".")) { // main.people
            // Steps onto the dot, and the loop steps over it: isNext is still set for "people".
            ++word;
        } else {
            if (isNext)
                rows.push_back({ word->text, {} });
            isNext = (word->Is(",") || word->Is("join")) && lists.contains(word->depth);
        }
    }
    return rows;
}

std::vector<RowsRead> NamedByWith(std::string_view select)
{
    auto const names = PartsOf(select).names;
    auto const words = WordsOfSql(names);
    std::vector<RowsRead> named;
    std::string name;
    for (auto word = words.begin(); word != words.end(); ++word) {
        if (word->depth == 0 && word->Is("as")) {
            // MATERIALIZED may stand between AS and the bracket.
            auto const begin
                = std::find_if(word, words.end(), [](SqlWord const& each) { return each.Is("("); });
            named.push_back({ name, Within(names, InBrackets(names, begin, words.end())) });
        } else if (word->depth == 0) {
            // The last word outside of brackets before AS is the name: in "recent(id, day) AS" the
            // columns are deeper. A comma is taken for a moment, too, until the next name replaces
            // it.
            name = word->text;
        }
    }
    return named;
}
