/*
 * Finds out what an argument of a SELECT is compared with by cutting the other side of the
 * comparison out of the text and making a small SELECT of it. SelectReader works on the words and
 * their depth in brackets: OtherSideAt finds the value, SourceAt the FROM whose tables it comes
 * from, and Text cuts both out of the same text. ComparedWith then has these SELECTs described one
 * after the other, and the first whose column has a type or a table is the answer.
 */
#include "platform/database/SelectArguments.h"

#include "platform/CodePage.h"
#include "platform/database/SqlWords.h"

#include <algorithm>

namespace {

bool IsComparison(SqlWord const& word) // of values. What is behind LIKE is a text, whatever stands before
{
    return word.IsAnyOf({ "=", "==", "<>", "!=", "<", "<=", ">", ">=", "is" });
}

// Places of words; the one at `end` is no part of it.
struct Part {
    std::size_t begin = 0, end = 0;
};

class SelectReader {
public:
    explicit SelectReader(std::string_view text)
        : select(text)
        , words(WordsOfSql(text))
    {
    }

    // A SELECT of each value with which the argument is compared. One without a name has its number.
    std::vector<std::string> OtherSides(std::string_view argument) const
    {
        std::vector<std::string> arguments, others;
        for (std::size_t i = 0; i < words.size(); ++i) {
            auto const& word = words[i];
            if (word.isQuoted || word.text.empty()
                || std::string_view(":@$?").find(word.text.front()) == std::string_view::npos)
                continue;
            // A "?" takes the number behind the arguments found so far, and a name that comes
            // again does not count again: ":since, ?, :since, ?" are "since", "2" and "3". So the
            // arguments before the wanted one have to be counted, too.
            auto const name = word.Is("?") ? std::to_string(arguments.size() + 1) : word.text.substr(1);
            if (std::ranges::find(arguments, name) == arguments.end())
                arguments.push_back(name);
            auto const other = OtherSideAt(i);
            auto const from = SourceAt(i);
            if (SameName(name, argument) && other.begin < other.end && from.begin < from.end)
                others.push_back("SELECT " + Text(other) + ' ' + Text(from));
        }
        return others;
    }

private:
    std::string Text(Part part) const
    {
        // The part must have a word in it, as its last one is read: OtherSides tests that before.
        auto const begin = words[part.begin].begin;
        return std::string(select.substr(begin, words[part.end - 1].end - begin));
    }

    // A bracket has the depth of what is in it. So "lower(name)" goes on through its brackets,
    // which are one deeper, while the bracket around the whole value ends it.
    bool Ends(std::size_t at, int depth) const // a value at this depth
    {
        return at >= words.size() || words[at].depth < depth
            || (words[at].depth == depth
                && (IsComparison(words[at])
                    || words[at].IsAnyOf({ "like", "glob", "select", "where", "on", "having", "and", "or",
                        "not", "between", "in", "when", "then", "else", "case", "end", "group", "order",
                        "limit", "union", ",", "(", ")" })));
    }
    Part Before(std::size_t end, int depth) const
    {
        // NOT belongs to the operator: in "town not in (:first)" the value is "town".
        while (end > 0 && words[end - 1].Is("not"))
            --end;
        auto begin = end;
        while (begin > 0 && !Ends(begin - 1, depth))
            --begin;
        return { begin, end };
    }

    Part OtherSideAt(std::size_t at) const
    {
        int const depth = words[at].depth;
        if (at > 0 && (IsComparison(words[at - 1]) || words[at - 1].Is("between")))
            return Before(at - 1, depth);
        // The upper limit of BETWEEN: in "day between :from and :to" the value before AND is
        // ":from", with BETWEEN before it, and so "day" is what counts. Any other AND joins two
        // conditions, and the search goes on to the right side.
        if (at > 0 && words[at - 1].Is("and"))
            if (auto const lower = Before(at - 1, depth).begin; lower > 0 && words[lower - 1].Is("between"))
                return Before(lower - 1, depth);
        if (at + 1 < words.size() && IsComparison(words[at + 1])) {
            auto end = at + 2;
            while (!Ends(end, depth))
                ++end;
            return { at + 2, end };
        }
        auto list = at; // "town in (:first, :second)"
        // Inside of brackets there is an opening one of the same depth further to the front, so
        // this ends. The value before IN stands outside, hence one depth less.
        while (depth > 0 && !(words[list].depth == depth && words[list].Is("(")))
            --list;
        return list > 0 && words[list - 1].Is("in") ? Before(list - 1, depth - 1) : Part {};
    }

    // FROM with its tables, of the SELECT to which the word belongs.
    Part SourceAt(std::size_t at) const
    {
        int depth = words[at].depth;
        // Goes back to the SELECT around the word. The least depth on the way is kept, so one in
        // brackets that were closed before the word is passed over.
        while (at > 0 && !(words[at].Is("select") && words[at].depth <= depth))
            depth = std::min(depth, words[--at].depth);
        depth = words[at].depth;
        auto begin = at;
        while (begin < words.size() && !(words[begin].depth == depth && words[begin].Is("from")))
            ++begin;
        auto end = begin;
        while (end < words.size() && words[end].depth >= depth
            && !(words[end].depth == depth && (words[end].EndsTables() || words[end].Is(")"))))
            ++end;
        return { begin, end };
    }

    std::string_view const select;
    std::vector<SqlWord> const words;
};

}

std::optional<SelectedColumn> ComparedWith(
    Connection& connection, std::string_view select, std::string_view argument)
{
    // OtherSides gives texts of its own, so they outlast the reader, which is gone when the loop
    // begins.
    for (auto const& other : SelectReader(select).OtherSides(argument)) {
        std::string reason;
        auto selected = vmSelectedColumns(connection, other, reason);
        if (!selected || selected->columns.size() != 1)
            continue;
        FindTypes(connection, other, *selected);
        FindDateForms(connection, *selected);
        // Type and table are looked at after FindTypes and FindDateForms had the column. With
        // neither of them it tells nothing, and a later comparison of the same argument may tell
        // more.
        if (auto& column = selected->columns.front(); !column.type.empty() || !column.table.empty())
            return std::move(column);
    }
    return {};
}
