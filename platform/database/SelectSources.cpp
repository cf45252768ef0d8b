#include "platform/database/SelectSources.h"

#include "platform/CodePage.h"
#include "platform/database/SqlWords.h"

#include <algorithm>
#include <sqlite3.h>

namespace {

// The words outside of all brackets.
std::vector<SqlWord> OuterWords(std::string_view select)
{
    auto words = WordsOfSql(select);
    std::erase_if(words, [](SqlWord const& word) { return word.depth > 0; });
    return words;
}

auto Find(std::vector<SqlWord> const& words, std::string_view keyword)
{
    return std::ranges::find_if(words, [&](SqlWord const& word) { return word.Is(keyword); });
}

ColumnOrigin OriginOf(Statement const& select, int column)
{
    auto const* const table = sqlite3_column_table_name(select.Handle(), column);
    auto const* const name = sqlite3_column_origin_name(select.Handle(), column);
    return table && name ? ColumnOrigin { FromUtf8(table), FromUtf8(name) } : ColumnOrigin();
}

// The SELECTs whose rows are added up, each as a statement of its own.
std::vector<std::string> UnitedSelects(std::string_view select)
{
    auto const words = OuterWords(select);
    auto const first = Find(words, "select");
    if (first == words.end())
        return {};
    auto const isEnd = [](SqlWord const& word) { return word.Is("order") || word.Is("limit"); };
    auto const end = std::find_if(first, words.end(), isEnd); // it belongs to all of them, as WITH does
    std::string const before(select.substr(0, first->begin));
    std::vector<std::string> united;
    auto begin = first->begin;
    bool isAdded = true; // and not taken away, as by EXCEPT
    auto const take = [&](std::size_t last) {
        if (isAdded)
            united.push_back(before + std::string(select.substr(begin, last - begin)));
    };
    for (auto word = first; word != end; ++word) {
        if (word->Is("select") || word->Is("values"))
            begin = word->begin;
        if (!word->Is("union") && !word->Is("except") && !word->Is("intersect"))
            continue;
        take(word->begin);
        isAdded = word->Is("union");
    }
    take(end == words.end() ? select.size() : end->begin);
    return united;
}

// What stands in brackets, and views, which may stand for a UNION, too.
std::vector<std::string> SelectsWithin(std::string_view select, std::vector<ColumnOrigin>& views)
{
    std::vector<std::string> within;
    auto const words = WordsOfSql(select);
    for (auto word = words.begin(); word != words.end(); ++word) {
        if (word->Is("(") && word + 1 != words.end()
            && ((word + 1)->Is("select") || (word + 1)->Is("with"))) {
            auto const end = std::find_if(word, words.end(),
                [&](SqlWord const& each) { return each.Is(")") && each.depth == word->depth; });
            within.emplace_back(
                select.substr(word->end, end == words.end() ? select.npos : end->begin - word->end));
        }
        std::erase_if(views, [&](ColumnOrigin const& view) {
            bool const isNamed = sameName(view.first, word->text);
            if (isNamed)
                within.push_back(view.second);
            return isNamed;
        });
    }
    return within;
}

std::vector<ColumnOrigin> LoadViews(Connection& connection) // with their SELECTs
{
    std::vector<ColumnOrigin> views;
    Statement texts(connection, "SELECT name, sql FROM main.sqlite_schema WHERE type = 'view'");
    while (texts.Next()) {
        auto const sql = texts.Text(1);
        auto const words = OuterWords(sql);
        if (auto const as = Find(words, "as"); as != words.end())
            views.emplace_back(texts.Text(0), sql.substr(as->end));
    }
    return views;
}

}

std::set<std::string> JoinedTables(Connection& connection, std::string_view select)
{
    std::set<std::string> tables;
    for (auto const& each : { std::string(select), WithColumns(select, "*") })
        if (Statement const given(connection, each); given.IsValid())
            for (int column = 0; column < given.ColumnCount(); ++column)
                tables.insert(OriginOf(given, column).first);
    tables.erase(std::string());
    return tables;
}

std::set<ColumnOrigin> MixedColumns(Connection& connection, std::string_view select)
{
    auto const words = OuterWords(select);
    auto const isNamed = [&](std::string const& table) {
        return std::ranges::any_of(words, [&](SqlWord const& word) { return sameName(word.text, table); });
    };
    auto views = LoadViews(connection);
    std::vector<std::string> selects { std::string(select) };
    std::set<ColumnOrigin> mixed;
    for (std::size_t i = 0; i < selects.size(); ++i) {
        std::ranges::move(SelectsWithin(selects[i], views), std::back_inserter(selects));
        auto const united = UnitedSelects(selects[i]);
        for (std::size_t j = 1; j < united.size(); ++j) {
            Statement const first(connection, united.front()), other(connection, united[j]);
            for (int column = 0; column < std::min(first.ColumnCount(), other.ColumnCount()); ++column) {
                auto const origin = OriginOf(first, column), there = OriginOf(other, column);
                if (there.first.empty() || there == origin)
                    continue;
                for (auto const& each : { origin, there })
                    if (i == 0 || !isNamed(each.first)) // else the SELECT itself reads it, too
                        mixed.insert(each);
            }
        }
    }
    return mixed;
}

std::string WithColumns(std::string_view select, std::string_view columns)
{
    auto const words = OuterWords(select);
    auto const from = Find(words, "from");
    std::string more(select);
    return from == words.end() ? more : more.insert(from->begin, ", " + std::string(columns) + ' ');
}

std::string WithHiddenRows(std::string_view select)
{
    constexpr std::string_view behind[] = { "group", "having", "window", "order", "limit" };
    auto const words = OuterWords(select);
    auto const from = Find(words, "from"), where = Find(words, "where");
    if (from == words.end() || where == words.end())
        return std::string(select);
    auto const end = std::find_if(where, words.end(), [&](SqlWord const& word) {
        return std::ranges::any_of(behind, [&](auto keyword) { return word.Is(keyword); });
    });
    auto const count = [&](std::string_view keyword) {
        return std::count_if(from, where, [&](SqlWord const& word) { return word.Is(keyword); });
    };
    if (count(",") > 0 || count("join") > count("on") + count("using") + count("natural"))
        return std::string(select);
    auto const last = end == words.end() ? select.find_last_not_of("; \t\r\n") + 1 : end->begin;
    return std::string(select.substr(0, where->end)) + " ("
        + std::string(select.substr(where->end, last - where->end)) + "\n) OR 1 "
        + std::string(select.substr(last));
}
