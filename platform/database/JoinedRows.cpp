#include "platform/database/JoinedRows.h"

#include "platform/CodePage.h"
#include "platform/database/SelectSources.h"
#include "platform/values/Formats.h"

#include <algorithm>

namespace {

bool AreAmong(std::vector<std::string> const& names, std::vector<std::string> const& all)
{
    return !names.empty() && std::ranges::all_of(names, [&](auto const& name) {
        return std::ranges::any_of(all, [&](auto const& each) { return sameName(each, name); });
    });
}

// Whether no two rows have the same values in these columns.
bool AreUnique(Connection& connection, Table const& table, std::vector<std::string> const& columns)
{
    if (AreAmong(table.key, columns))
        return true;
    std::map<std::string, std::vector<std::string>> indexes;
    Statement unique(connection,
        "SELECT i.name, c.name FROM pragma_index_list(?) AS i, pragma_index_info(i.name) AS c"
        " WHERE i.\"unique\" AND NOT i.partial");
    unique.Bind(1, table.name);
    while (unique.Next())
        indexes[unique.Text(0)].push_back(unique.Text(1));
    return std::ranges::any_of(indexes, [&](auto const& index) { return AreAmong(index.second, columns); });
}

// Many rows of the one table may refer to the same row of the other: lines to their invoice.
bool RefersAsOneOfMany(Connection& connection, Table const& table, std::string_view other)
{
    return std::ranges::any_of(table.foreignKeys, [&](ForeignKey const& key) {
        return sameName(key.table, other) && !AreUnique(connection, table, key.columns);
    });
}

// Adds the tables to which those that are there lead, until there are no more.
void Spread(std::set<std::string>& names, std::vector<Table> const& tables, auto const& leadsTo)
{
    for (bool isGrowing = true; isGrowing;) {
        isGrowing = false;
        for (auto const& from : tables)
            for (auto const& to : tables)
                if (names.contains(from.name) && leadsTo(from, to))
                    isGrowing |= names.insert(to.name).second;
    }
}

}

JoinedRows::JoinedRows(RowSet const& set)
    : rows(set)
{
    if (rows.isPlain)
        return;
    auto& connection = *rows.connection;
    auto const names = JoinedTables(connection, rows.request.select);
    joined = vmLoadTableList(connection).value_or(std::vector<Table>());
    std::erase_if(joined, [&](Table const& table) { return !names.contains(table.name); });
    single.insert(rows.target->name);
    Spread(single, joined, [&](Table const& from, Table const& to) {
        return RefersTo(from, to.name)
            || (RefersTo(to, from.name) && !RefersAsOneOfMany(connection, to, from.name));
    });
}

std::string JoinedRows::ReasonToKeep(std::int64_t number) const
{
    if (rows.isPlain)
        return {};
    constexpr auto forEach = "It stands here once for each row of %s.";
    std::string unknown;
    for (auto const& column : OthersIn(number)) {
        auto const partners
            = sameName(column.table, rows.target->name) ? PartnersInOwn(number) : PartnersIn(column.table);
        if (partners == Partners::many)
            return formatText(forEach, column.table);
        if (partners == Partners::unknown)
            unknown = column.table;
    }
    auto const& select = rows.request.select;
    if (!unknown.empty()) { // the tables say nothing: so the rows have to tell
        if (!isAnyRepeated)
            isAnyRepeated = IsRepeated(
                select, QuotedName(rows.SelectedName(rows.target->key.front())) + " IS NOT NULL");
        if (*isAnyRepeated || IsRepeated(WithHiddenRows(select), KeyOf(number)))
            return formatText(forEach, unknown);
    }
    return IsRepeated(select, KeyOf(number)) ? "It stands here more than once." : std::string();
}

// The columns in which this row shows something of another one.
std::vector<SelectedColumn> JoinedRows::OthersIn(std::int64_t number) const
{
    std::vector<SelectedColumn> others;
    Statement values(*rows.connection,
        formatText(
            "SELECT %s FROM %s%s", JoinedSql(rows.names, QuotedName), rows.former, RowSet::RowIs(number)));
    bool const isThere = values.Next();
    for (int i = 0; isThere && i < std::ssize(rows.names); ++i) {
        auto const& column = rows.selected.columns[static_cast<std::size_t>(i)];
        bool const isOwn = sameName(column.table, rows.target->name) && !rows.strangers.contains(column.name);
        if (!column.table.empty() && !isOwn && !values.Get(i).IsMissing())
            others.push_back(column);
    }
    return others;
}

// An invoice has one customer, since it refers to him, and many lines, since they refer to it. A club has
// many pupils when a table between them refers to both.
JoinedRows::Partners JoinedRows::PartnersIn(std::string const& table) const
{
    auto const& own = rows.target->name;
    if (single.contains(table)) { // but there may be a second way: a club refers to its speaker, too
        bool const isBothWays = std::ranges::any_of(joined, [&](Table const& between) {
            return !sameName(between.name, own) && RefersAsOneOfMany(*rows.connection, between, own)
                && (between.name == table || RefersTo(between, table));
        });
        return isBothWays ? Partners::unknown : Partners::one;
    }
    std::set<std::string> related { own };
    Spread(related, joined, [](Table const& from, Table const& to) {
        return RefersTo(from, to.name) || RefersTo(to, from.name);
    });
    return related.contains(table) ? Partners::many : Partners::unknown;
}

// In a table that is joined to itself a worker has one boss, and a boss has many workers.
JoinedRows::Partners JoinedRows::PartnersInOwn(std::int64_t number) const
{
    if (!RefersTo(*rows.target, rows.target->name))
        return Partners::unknown;
    auto const others = OthersIn(number);
    return std::ranges::all_of(others,
               [&](SelectedColumn const& column) {
                   return !sameName(column.table, rows.target->name) || IsLedTo(number, column.alias);
               })
        ? Partners::one
        : Partners::many;
}

// Whether the row refers to the one that the SELECT calls so, or to one that refers to that.
bool JoinedRows::IsLedTo(std::int64_t number, std::string const& alias) const
{
    std::string refers, shows;
    for (auto const& key : rows.target->foreignKeys) {
        if (!sameName(key.table, rows.target->name))
            continue;
        std::string same;
        for (std::size_t i = 0; i < std::min(key.columns.size(), key.tableColumns.size()); ++i)
            same += formatText("%so.%s = u.%s", i ? " AND " : "", QuotedName(key.tableColumns[i]),
                QuotedName(key.columns[i]));
        refers += formatText("%s(%s)", refers.empty() ? "" : " OR ", same);
    }
    for (auto const& column : rows.selected.columns)
        if (rows.strangers.contains(column.name) && column.alias == alias)
            shows += formatText(" AND u.%s IS f.%s", QuotedName(column.column), QuotedName(column.name));
    return Statement(*rows.connection,
        formatText(R"(WITH RECURSIVE " up" AS (SELECT t.* FROM %s AS t, %s AS f WHERE f." row" = %ld AND %s)"
                   R"( UNION SELECT o.* FROM " up" AS u JOIN %s AS o ON %s))"
                   R"( SELECT 1 FROM " up" AS u, %s AS f WHERE f." row" = %ld%s)",
            rows.TargetTable(), rows.former, number, rows.SameKey("f"), rows.TargetTable(), refers,
            rows.former, number, shows))
        .Next();
}

std::string JoinedRows::KeyOf(std::int64_t number) const
{
    return JoinedSql(
        rows.target->key,
        [&](std::string const& column) {
            auto const name = QuotedName(rows.SelectedName(column));
            return formatText("%s = (SELECT %s FROM %s%s)", name, name, rows.former, RowSet::RowIs(number));
        },
        " AND ");
}

// Whether the SELECT gives a row of the table that fulfils the condition more than once.
bool JoinedRows::IsRepeated(std::string_view select, std::string const& condition) const
{
    Statement again(*rows.connection,
        formatText(R"(WITH " all"(%s) AS %s SELECT 1 FROM " all" WHERE %s GROUP BY %s HAVING count(*) > 1)",
            JoinedSql(rows.names, QuotedName), AsTable(select), condition,
            JoinedSql(rows.target->key,
                [&](std::string const& column) { return QuotedName(rows.SelectedName(column)); })));
    for (std::size_t i = 0; i < rows.request.arguments.size(); ++i)
        again.Bind(static_cast<int>(i) + 1, rows.request.arguments[i]);
    return again.Next();
}

std::vector<std::int64_t> JoinedRows::Contradictions() const
{
    std::vector<std::int64_t> numbers;
    if (rows.isPlain)
        return numbers;
    auto const isSame = [&](std::string const& column) {
        auto const name = QuotedName(rows.SelectedName(column));
        return formatText("f.%s = g.%s", name, name);
    };
    auto const differs = [](auto const& column) {
        auto const name = QuotedName(column.selected);
        return formatText("(r.%s IS NOT f.%s AND o.%s IS NOT g.%s AND r.%s IS NOT o.%s)", name, name, name,
            name, name, name);
    };
    Statement both(*rows.connection,
        formatText(R"(SELECT DISTINCT g." row" FROM %s AS f JOIN %s AS r ON r." row" = f." row")"
                   R"( JOIN %s AS g ON g." row" > f." row" AND %s JOIN %s AS o ON o." row" = g." row")"
                   " WHERE %s",
            rows.former, rows.table, rows.former, JoinedSql(rows.target->key, isSame, " AND "), rows.table,
            JoinedSql(rows.stored, differs, " OR ")));
    while (both.Next())
        numbers.push_back(both.Get(0).Integer());
    return numbers;
}
