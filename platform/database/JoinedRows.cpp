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

// The row "t" refers to "o", another one of the same table.
std::string RefersToOwn(Table const& table)
{
    std::string refers;
    for (auto const& key : table.foreignKeys) {
        if (!sameName(key.table, table.name))
            continue;
        std::string same = "1";
        for (std::size_t i = 0; i < std::min(key.columns.size(), key.tableColumns.size()); ++i)
            same += formatText(
                " AND o.%s = t.%s", QuotedName(key.tableColumns[i]), QuotedName(key.columns[i]));
        refers += formatText("%s(%s)", refers.empty() ? "" : " OR ", same);
    }
    return refers;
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
        auto const partners = column.table.empty()      ? Partners::unknown
            : sameName(column.table, rows.target->name) ? PartnersInOwn(number, column.alias)
                                                        : PartnersIn(column.table);
        if (partners == Partners::many)
            return formatText(forEach, column.table);
        if (partners == Partners::unknown)
            unknown = column.table.empty() ? "another table" : column.table;
    }
    auto const& select = rows.request.select;
    if (!unknown.empty()) { // the tables say nothing: so the rows have to tell
        if (!isAnyRepeated)
            isAnyRepeated = IsRepeated(select, 0);
        if (*isAnyRepeated || IsRepeated(WithHiddenRows(select), number))
            return formatText(forEach, unknown);
    }
    return IsRepeated(select, number) ? "It stands here more than once." : std::string();
}

// A column for each other row of which this one shows something. What is worked out may come from anywhere.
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
        bool const isKnown = std::ranges::any_of(others, [&](SelectedColumn const& other) {
            return other.table == column.table && other.alias == column.alias;
        });
        if (!isOwn && !isKnown && !values.Get(i).IsMissing())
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
JoinedRows::Partners JoinedRows::PartnersInOwn(std::int64_t number, std::string const& alias) const
{
    if (!RefersTo(*rows.target, rows.target->name))
        return Partners::unknown;
    return IsLedTo(number, alias) ? Partners::one : Partners::many;
}

// Whether the other row, which the SELECT calls so, is the boss of this one, or his boss.
bool JoinedRows::IsLedTo(std::int64_t number, std::string const& alias) const
{
    auto const table = rows.TargetTable(), refers = RefersToOwn(*rows.target);
    auto const bosses
        = formatText(R"(SELECT o.* FROM %s AS f JOIN %s AS t ON %s JOIN %s AS o ON %s)"
                     R"( WHERE f." row" = %ld UNION SELECT o.* FROM " boss" AS t JOIN %s AS o ON %s)",
            rows.former, table, rows.SameKey("f"), table, refers, number, table, refers);

    // The key of the other row is added to the SELECT. One that lists no columns has it.
    std::string keys, names, isBoss = "1";
    for (auto const& column : rows.target->key) {
        auto name = " key " + column;
        if (!alias.empty()) {
            keys += formatText("%s%s.%s", keys.empty() ? "" : ", ", QuotedName(alias), QuotedName(column));
            names += ", " + QuotedName(name);
        }
        for (auto const& selected : rows.selected.columns)
            if (alias.empty() && rows.strangers.contains(selected.name) && sameName(selected.column, column))
                name = selected.name;
        isBoss += formatText(" AND b.%s = a.%s", QuotedName(column), QuotedName(name));
    }
    auto const& select = rows.request.select;
    auto const isSame = [](std::string const& name) {
        return formatText("a.%s IS f.%s", QuotedName(name), QuotedName(name));
    };
    return !Finds(formatText(R"(WITH RECURSIVE " boss" AS (%s), " all"(%s%s) AS %s)"
                             R"( SELECT 1 FROM " all" AS a JOIN %s AS f ON %s WHERE f." row" = %ld AND %s)"
                             R"( AND NOT EXISTS (SELECT 1 FROM " boss" AS b WHERE %s))",
                      bosses, JoinedSql(rows.names, QuotedName), names,
                      AsTable(keys.empty() ? select : WithColumns(select, keys)), rows.former,
                      JoinedSql(rows.names, isSame, " AND "), number, HasKey("a"), isBoss),
        number);
}

// Whether the SELECT gives this row of the table more than once; 0: any row.
bool JoinedRows::IsRepeated(std::string_view select, std::int64_t number) const
{
    auto const selected = [&](std::string const& column) { return QuotedName(rows.SelectedName(column)); };
    return Finds(formatText(R"(WITH " all"(%s) AS %s SELECT 1 FROM " all" AS a WHERE %s)"
                            " GROUP BY %s HAVING count(*) > 1",
                     JoinedSql(rows.names, QuotedName), AsTable(select),
                     number ? HasKey("a") : selected(rows.target->key.front()) + " IS NOT NULL",
                     JoinedSql(rows.target->key, selected)),
        number);
}

std::string JoinedRows::HasKey(std::string const& alias) const
{
    return JoinedSql(
        rows.target->key,
        [&](std::string const& column) {
            return alias + '.' + QuotedName(rows.SelectedName(column)) + " = ?";
        },
        " AND ");
}

// With the SELECT in it, and behind that the key of a row. Bound to its values, it is found by an index.
bool JoinedRows::Finds(std::string const& sql, std::int64_t number) const
{
    Statement statement(*rows.connection, sql);
    for (std::size_t i = 0; i < rows.request.arguments.size(); ++i)
        statement.Bind(static_cast<int>(i) + 1, rows.request.arguments[i]);
    if (number == 0)
        return statement.Next();
    auto const selected = [&](std::string const& column) { return QuotedName(rows.SelectedName(column)); };
    Statement key(*rows.connection,
        formatText("SELECT %s FROM %s%s", JoinedSql(rows.target->key, selected), rows.former,
            RowSet::RowIs(number)));
    key.Next();
    for (int i = 0; i < key.ColumnCount(); ++i)
        statement.Bind(static_cast<int>(rows.selected.arguments.size()) + i + 1, key, i);
    return statement.Next();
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
