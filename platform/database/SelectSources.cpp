/*
 * Follows a SELECT down to its tables and counts how often each is read for one row. SelectReader
 * loads the views once; RowsOf puts a SELECT behind a name where WITH or a view has one, and Read
 * and FindMixed go into it again. The names on the way down are kept in a set, so that a WITH that
 * reads itself comes to an end. The functions at the end each ask a reader of their own, except
 * WithHiddenRows, which writes the SELECT and its views anew with looser conditions.
 */
#include "platform/database/SelectSources.h"

#include "platform/CodePage.h"
#include "platform/database/RowGroups.h"
#include "platform/database/Tables.h"

#include <algorithm>
#include <map>
#include <ranges>

namespace {

struct View {
    std::string name, select;
    std::string declaration; // "name(columns) AS"
    bool storesRows; // its triggers say what becomes of its changes
};

std::vector<View> LoadViews(Connection& connection)
{
    std::vector<View> views;
    // A trigger of a view has the name of the view as its tbl_name. Upper and lower case may
    // differ between them.
    Statement texts(connection,
        "SELECT name, sql, name COLLATE NOCASE IN (SELECT tbl_name FROM main.sqlite_schema"
        " WHERE type = 'trigger') FROM main.sqlite_schema WHERE type = 'view'");
    constexpr std::string_view create = "CREATE VIEW "; // so it is kept, however it was written
    while (texts.Next()) {
        auto const sql = texts.Text(1).substr(create.size());
        auto const words = WordsOfSql(sql);
        // The first AS outside of brackets ends the declaration: "v(a) AS SELECT b AS c" is parted
        // into "v(a) AS" and " SELECT b AS c".
        auto const as = std::ranges::find_if(
            words, [](SqlWord const& word) { return word.depth == 0 && word.Is("as"); });
        if (as != words.end())
            views.push_back(
                { texts.Text(0), sql.substr(as->end), sql.substr(0, as->end), texts.Get(2).Integer() != 0 });
    }
    return views;
}

// The same with more than the rows that a value chooses: "id = 5" gives one, "id >= 5" any number.
std::string ForAnyValue(std::string_view select)
{
    auto const words = WordsOfSql(select);
    auto const isValue = [&](std::size_t at) { // or may be worked out from one
        // A number, a text, an argument, a bracket or a function. A name is none, also a quoted
        // one: "a.id = b.id" joins two tables and has to stay as it is.
        return at < words.size()
            && (std::string_view("0123456789.+-':@?$(").find(select[words[at].begin]) != select.npos
                || (at + 1 < words.size() && words[at + 1].Is("(")));
    };
    std::string all(select);
    // Ends at the second word, so there is always one before to look at.
    for (auto i = words.size(); i-- > 1;) { // from the end, as the places before stay right
        auto const& word = words[i];
        auto const replace
            = [&](std::string_view text) { all.replace(word.begin, word.end - word.begin, text); };
        // One side is enough: "5 = id" is changed as well as "id = 5".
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

// Which tables a SELECT reads, also behind views, WITH and brackets.
class SelectReader {
public:
    explicit SelectReader(Connection& database, std::string_view table = {})
        : connection(database)
        , chosen(LowerName(table))
        , views(LoadViews(database))
    {
    }

    struct Tables {
        std::map<std::string, int> read; // how often for one row
        std::map<std::string, int> repeating; // of these, not those whose rows are put together
    };
    static constexpr int toldApart = 2; // as often a table may be read for one row
    // More than toldApart, so that UncertainTables can never take it for a table that is joined to
    // itself.
    static constexpr int uncertain = toldApart + 1; // or it is not known which row is meant

    using Names = std::set<std::string>; // of what is being read: WITH may name what reads itself
    Tables Read(std::string_view select, Names const& open = {}) const;
    void FindMixed(std::string_view select, std::set<ColumnOrigin>&, Names const& open = {}) const;

private:
    // With a SELECT when there is one to go into; without, the name is taken for that of a table.
    struct Rows : RowsRead {
        bool storesRows = false;
    };
    std::vector<Rows> RowsOf(std::string const& select, Names const& open) const;
    static Names With(Names open, std::string const& name);
    void PutTogether(std::string const& select, Tables&) const;

    Connection& connection;
    std::string const chosen;
    std::vector<View> const views;
};

// The SELECTs behind the names, and names of tables.
std::vector<SelectReader::Rows> SelectReader::RowsOf(std::string const& select, Names const& open) const
{
    auto const named = NamedByWith(select);
    std::vector<Rows> all;
    for (auto& read : RowsReadBy(select)) {
        auto& rows = all.emplace_back(Rows { std::move(read) });
        // A SELECT in brackets is complete already. A name that is open is being read further up,
        // and without a SELECT nobody goes into it again.
        if (!rows.select.empty() || open.contains(LowerName(rows.name)))
            continue;
        auto const isIt = [&](auto const& each) { return SameName(each.name, rows.name); };
        // WITH comes before the views, as its names hide theirs.
        if (auto const other = std::ranges::find_if(named, isIt); other != named.end())
            rows.select = other->select;
        else if (auto const view = std::ranges::find_if(views, isIt); view != views.end())
            rows = { { view->name, view->select }, view->storesRows };
    }
    return all;
}

// Takes a copy, so a name is open just for what is below it: a view that is joined twice is read,
// and counted, twice.
SelectReader::Names SelectReader::With(Names open, std::string const& name)
{
    open.insert(LowerName(name));
    return open;
}

SelectReader::Tables SelectReader::Read(std::string_view select, Names const& open) const
{
    // In one SELECT the counts are added, between those of a UNION the highest counts: two joins
    // of people in the first and one in the second give 2, not 3.
    Tables most;
    for (auto const& united : UnitedSelects(select)) { // a row comes from one of them
        Tables tables;
        for (auto const& rows : RowsOf(united, open)) {
            if (rows.select.empty()) {
                ++tables.read[LowerName(rows.name)];
                ++tables.repeating[LowerName(rows.name)];
                continue;
            }
            auto const [read, repeating] = Read(rows.select, With(open, rows.name));
            for (auto const& [table, times] : read)
                tables.read[table] += rows.storesRows ? uncertain : times;
            for (auto const& [table, times] : repeating)
                tables.repeating[table] += times;
        }
        // Comes after all rows of this SELECT were counted, as it judges the sums, and before they
        // go into `most`, as its GROUP BY says nothing about the others of the UNION.
        PutTogether(united, tables);
        for (auto const& [table, times] : tables.read)
            most.read[table] = std::max(most.read[table], times);
        for (auto const& [table, times] : tables.repeating)
            most.repeating[table] = std::max(most.repeating[table], times);
    }
    return most;
}

void SelectReader::PutTogether(std::string const& select, Tables& tables) const
{
    RowGroups const groups(connection, select);
    if (!groups.AreThere())
        return;
    for (auto& [table, times] : tables.read)
        if (!groups.BelongToOneRow(table))
            times = uncertain;
    // Sums of other tables, one for each customer, are joined by the customer: they repeat no row.
    if (!tables.read.contains(chosen) && groups.AreOneForEachValue())
        tables.repeating.clear();
    else if (tables.read.contains(chosen) && groups.AreOneForEachRow(chosen))
        tables.repeating = { { chosen, 1 } };
}

void SelectReader::FindMixed(std::string_view select, std::set<ColumnOrigin>& mixed, Names const& open) const
{
    auto const united = UnitedSelects(select);
    // What is in brackets, WITH and views may have a UNION of its own, also where this SELECT has
    // none.
    for (auto const& each : united)
        for (auto const& rows : RowsOf(each, open))
            if (!rows.select.empty())
                FindMixed(rows.select, mixed, With(open, rows.name));
    for (std::size_t i = 1; i < united.size(); ++i) {
        // Compared with the first one, column by column. UnitedSelects has put WITH before each,
        // so they can be prepared alone.
        Statement const first(connection, united.front()), other(connection, united[i]);
        for (int column = 0; column < std::min(first.ColumnCount(), other.ColumnCount()); ++column) {
            auto const origin = OriginOf(first, column), there = OriginOf(other, column);
            // Both go into the set. A value that is worked out in the later SELECT has no origin
            // and is passed over.
            if (!there.first.empty() && there != origin)
                mixed.insert({ origin, there });
        }
    }
}

}

std::set<std::string> JoinedTables(Connection& connection, std::string_view select)
{
    auto const tables = SelectReader(connection).Read(select).read;
    // A view of the map in `tables`, which has to be there until the names are copied.
    auto const names = tables | std::views::keys;
    return { names.begin(), names.end() };
}

std::multiset<std::string> RepeatingTables(
    Connection& connection, std::string_view select, std::string_view table)
{
    std::multiset<std::string> tables;
    // A table that is joined twice comes twice, as the multiset tells how often.
    for (auto const& [name, times] : SelectReader(connection, table).Read(select).repeating)
        for (int time = 0; time < times; ++time)
            tables.insert(name);
    return tables;
}

std::set<ColumnOrigin> MixedColumns(Connection& connection, std::string_view select)
{
    std::set<ColumnOrigin> mixed;
    SelectReader(connection).FindMixed(select, mixed);
    return mixed;
}

std::set<std::string> UncertainTables(Connection& connection, std::string_view select)
{
    auto const written = RowsReadBy(select);
    std::set<std::string> tables;
    for (auto const& [table, times] : SelectReader(connection).Read(select).read) {
        // Counts how often the SELECT itself names the table. "people AS a JOIN people AS b" has 2
        // and 2 and is told apart; people once by name and once behind a view has 2 and 1 and is
        // not.
        auto const byName = std::ranges::count_if(
            written, [&](RowsRead const& rows) { return SameName(rows.name, table); });
        if (times > 1 && (times != SelectReader::toldApart || byName != SelectReader::toldApart))
            tables.insert(table);
    }
    return tables;
}

std::string WithHiddenRows(Connection& connection, std::string_view select)
{
    std::string views; // WITH takes their names first
    for (auto const& view : LoadViews(connection))
        views += (views.empty() ? "WITH " : ", ") + view.declaration + AsTable(ForAnyValue(view.select));
    return views + " SELECT * FROM " + AsTable(ForAnyValue(select));
}
