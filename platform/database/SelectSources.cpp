#include "platform/database/SelectSources.h"

#include "platform/CodePage.h"
#include "platform/database/SqlWords.h"
#include "platform/database/Tables.h"

#include <algorithm>
#include <map>
#include <ranges>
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
    std::string declaration = {}; // of a view: "name(columns) AS"
    bool storesRows = false; // a view whose triggers say what becomes of its changes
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
    Statement texts(connection,
        "SELECT name, sql, EXISTS (SELECT 1 FROM main.sqlite_schema AS t WHERE t.type = 'trigger'"
        " AND t.tbl_name = v.name COLLATE NOCASE) FROM main.sqlite_schema AS v WHERE type = 'view'");
    constexpr std::string_view create = "CREATE VIEW "; // so it is kept, however it was written
    while (texts.Next()) {
        auto const sql = texts.Text(1).substr(create.size());
        auto const words = OuterWords(sql);
        if (auto const as = Find(words, "as"); as != words.end())
            views.push_back(
                { texts.Text(0), sql.substr(as->end), sql.substr(0, as->end), texts.Get(2).Integer() != 0 });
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

// The same with more than the rows that a value chooses: "id = 5" gives one, "id >= 5" any number.
std::string ForAnyValue(std::string_view select)
{
    auto const words = WordsOfSql(select);
    auto const isValue = [&](std::size_t at) { // or may be worked out from one
        return at < words.size()
            && (std::string_view("0123456789.+-':@?$(").find(select[words[at].begin]) != select.npos
                || (at + 1 < words.size() && words[at + 1].Is("(")));
    };
    std::string all(select);
    for (auto i = words.size(); i-- > 1;) { // from the end, as the places before stay right
        auto const& word = words[i];
        auto const replace
            = [&](std::string_view text) { all.replace(word.begin, word.end - word.begin, text); };
        if (word.IsAnyOf({ "=", "==", "is" }) && (isValue(i - 1) || isValue(i + 1)))
            replace(">=");
        else if (word.Is("in") && !words[i - 1].Is("not"))
            replace("NOT IN");
        else if (word.Is("distinct") && words[i - 1].Is("select"))
            replace("ALL");
        else if (word.depth == 0 && word.IsAnyOf({ "order", "limit" }))
            all.resize(word.begin);
    }
    return all;
}

constexpr int toldApart = 2; // as often a table may be read for one row
constexpr int tooOften = toldApart + 1;

enum class Grouped : std::uint8_t { counts, isLeftOut };

// How often each table is read for one row. Behind a view that stores rows itself it is too often.
std::map<std::string, int> TimesRead(
    std::string_view select, std::vector<Source> known, Grouped grouped = Grouped::counts)
{
    AddNamedByWith(select, known);
    std::map<std::string, int> most;
    for (auto const& united : UnitedSelects(select)) { // a row comes from one of them
        auto const words = OuterWords(united);
        if (grouped == Grouped::isLeftOut && Find(words, "group") != words.end())
            continue;
        std::map<std::string, int> times;
        for (auto const& source : Resolved(SourcesIn(united), known)) {
            if (source.select.empty()) {
                ++times[lowerName(source.name)];
                continue;
            }
            auto others = known; // WITH may name what reads itself
            std::erase_if(others, [&](Source const& each) { return sameName(each.name, source.name); });
            for (auto const& [table, count] : TimesRead(source.select, std::move(others), grouped))
                times[table] += source.storesRows ? tooOften : count;
        }
        for (auto const& [table, count] : times)
            most[table] = std::max(most[table], count);
    }
    return most;
}

}

std::set<std::string> JoinedTables(Connection& connection, std::string_view select)
{
    auto const times = TimesRead(select, LoadViews(connection)) | std::views::keys;
    return { times.begin(), times.end() };
}

std::multiset<std::string> UngroupedTables(Connection& connection, std::string_view select)
{
    std::multiset<std::string> tables;
    for (auto const& [table, times] : TimesRead(select, LoadViews(connection), Grouped::isLeftOut))
        for (int time = 0; time < times; ++time)
            tables.insert(table);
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

std::string WithHiddenRows(Connection& connection, std::string_view select)
{
    std::string views; // WITH takes their names first
    for (auto const& view : LoadViews(connection))
        views += (views.empty() ? "WITH " : ", ") + view.declaration + AsTable(ForAnyValue(view.select));
    return views + " SELECT * FROM " + AsTable(ForAnyValue(select));
}
