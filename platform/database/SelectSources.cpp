#include "platform/database/SelectSources.h"

#include "platform/CodePage.h"
#include "platform/database/SqlWords.h"

#include <algorithm>
#include <map>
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

// What rows are read from: a name, or a SELECT in brackets. Views, and what WITH names, have both.
struct Source {
    std::string name, select;
};

// What stands behind FROM and JOIN.
std::vector<Source> SourcesIn(std::string_view select)
{
    std::vector<Source> sources;
    std::set<int> lists; // brackets in which a comma leads to a further one
    bool isNext = false;
    auto const words = WordsOfSql(select);
    for (auto word = words.begin(); word != words.end(); ++word) {
        if (word->depth == 0 && word->EndsTables())
            break;
        auto const isFollowedBy
            = [&](std::string_view keyword) { return word + 1 != words.end() && (word + 1)->Is(keyword); };
        if (word->Is("(")) {
            if (isNext && (isFollowedBy("select") || isFollowedBy("with"))) {
                auto const end = std::find_if(word, words.end(),
                    [&](SqlWord const& each) { return each.Is(")") && each.depth == word->depth; });
                auto const length = (end == words.end() ? select.size() : end->begin) - word->end;
                sources.push_back({ {}, std::string(select.substr(word->end, length)) });
                isNext = false;
            }
            isNext ? void(lists.insert(word->depth)) : void(lists.erase(word->depth));
        } else if (word->depth == 0 && word->Is("from")) {
            lists.insert(0);
            isNext = true;
        } else if (isNext && isFollowedBy(".")) { // main.people
            ++word;
        } else {
            if (isNext)
                sources.push_back({ word->text, {} });
            isNext = (word->Is(",") || word->Is("join")) && lists.contains(word->depth);
        }
    }
    return sources;
}

std::vector<Source> LoadViews(Connection& connection)
{
    std::vector<Source> views;
    Statement texts(connection, "SELECT name, sql FROM main.sqlite_schema WHERE type = 'view'");
    while (texts.Next()) {
        auto const sql = texts.Text(1);
        auto const words = OuterWords(sql);
        if (auto const as = Find(words, "as"); as != words.end())
            views.push_back({ texts.Text(0), sql.substr(as->end) });
    }
    return views;
}

void AddNamedByWith(std::string_view select, std::vector<Source>& known)
{
    auto const words = OuterWords(select);
    auto const first = Find(words, "select");
    for (auto word = words.begin(); word != first; ++word) {
        if (!word->Is("as") || word == words.begin())
            continue;
        auto const next = std::find_if(word, first, [](SqlWord const& each) { return each.Is(","); });
        auto const begin = select.find('(', word->end) + 1;
        auto const end = select.rfind(')', next == words.end() ? select.npos : next->begin);
        known.insert(known.begin(), { (word - 1)->text, std::string(select.substr(begin, end - begin)) });
    }
}

// The SELECTs behind the sources, and names of tables.
std::vector<Source> Resolved(std::vector<Source> sources, std::vector<Source> const& known)
{
    for (auto& source : sources)
        for (auto const& each : known)
            if (source.select.empty() && sameName(source.name, each.name))
                source = each;
    return sources;
}

// How often each table is read for one row.
std::map<std::string, int> TimesRead(std::string_view select, std::vector<Source> known)
{
    AddNamedByWith(select, known);
    std::map<std::string, int> most;
    for (auto const& united : UnitedSelects(select)) { // a row comes from one of them
        std::map<std::string, int> times;
        for (auto const& source : Resolved(SourcesIn(united), known)) {
            if (source.select.empty()) {
                ++times[lowerName(source.name)];
                continue;
            }
            auto others = known; // WITH may name what reads itself
            std::erase_if(others, [&](Source const& each) { return sameName(each.name, source.name); });
            for (auto const& [table, count] : TimesRead(source.select, std::move(others)))
                times[table] += count;
        }
        for (auto const& [table, count] : times)
            most[table] = std::max(most[table], count);
    }
    return most;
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
    auto known = LoadViews(connection);
    std::vector<std::string> selects { std::string(select) };
    std::set<ColumnOrigin> mixed;
    for (std::size_t i = 0; i < selects.size(); ++i) {
        AddNamedByWith(selects[i], known);
        auto const united = UnitedSelects(selects[i]);
        for (auto const& each : united)
            for (auto const& source : Resolved(SourcesIn(each), known))
                if (!source.select.empty()) {
                    selects.push_back(source.select);
                    std::erase_if(known, [&](Source const& one) { return sameName(one.name, source.name); });
                }
        for (std::size_t j = 1; j < united.size(); ++j) {
            Statement const first(connection, united.front()), other(connection, united[j]);
            for (int column = 0; column < std::min(first.ColumnCount(), other.ColumnCount()); ++column) {
                auto const origin = OriginOf(first, column), there = OriginOf(other, column);
                if (!there.first.empty() && there != origin)
                    mixed.insert({ origin, there });
            }
        }
    }
    return mixed;
}

std::set<std::string> TablesReadTwice(Connection& connection, std::string_view select)
{
    constexpr int toldApart = 2;
    auto const sources = SourcesIn(select);
    std::set<std::string> tables;
    for (auto const& [table, times] : TimesRead(select, LoadViews(connection))) {
        auto const byName = std::ranges::count_if(
            sources, [&](Source const& source) { return sameName(source.name, table); });
        if (times > 1 && (times != toldApart || byName != toldApart))
            tables.insert(table);
    }
    return tables;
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
    auto const words = OuterWords(select);
    auto const from = Find(words, "from"), where = Find(words, "where");
    if (from == words.end() || where == words.end())
        return std::string(select);
    auto const end = std::find_if(where, words.end(), [](SqlWord const& word) {
        return word.IsAnyOf({ "group", "having", "window", "order", "limit" });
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
