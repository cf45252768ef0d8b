/*
 * Finds out how the rows that a SELECT puts together relate to single rows of a table. The
 * constructor takes the SELECT apart, resolves what it groups by and notes from which column each
 * result comes. The questions then find the key of a table among the results with KeyOf() and ask
 * AreDecidedBy() whether some values decide others. Where nothing is grouped by,
 * AreOneForEachRow() and AreOneForEachValue() are true with nothing to check; AreThere() tells
 * whether rows are put together at all.
 */
#include "platform/database/RowGroups.h"

#include "platform/CodePage.h"
#include "platform/database/Tables.h"
#include "platform/values/Formats.h"

#include <sqlite3.h>

#include <algorithm>

namespace {

// SQLite takes HAVING only where something is put together.
bool IsSum(Connection& connection, WrittenSelect const& select)
{
    auto const results = JoinedSql(select.results, [](auto const& result) { return result; });
    return results.find('(') != results.npos
        && Statement(connection, select.With(results) + " HAVING 1").IsValid();
}

// GROUP BY may name a result by its place, or by the name that it has got there.
std::string Resolved(std::string const& group, Connection& connection, WrittenSelect const& select,
    std::vector<std::string> const& results)
{
    // "2" stands for results[1]. A negative number becomes huge in the cast and fails the upper
    // bound.
    auto const place = static_cast<std::size_t>(ParseInteger(group).value);
    if (place > 0 && place <= results.size())
        return results[place - 1];
    // What is valid by itself stays as it is, even if a result has got the same name.
    if (!Statement(connection, select.With(group)).IsValid())
        for (auto const& result : results)
            if (Statement const given(connection, select.With(result));
                given.IsValid() && SameName(FromUtf8(sqlite3_column_name(given.Handle(), 0)), group))
                return result;
    return group;
}

}

RowGroups::RowGroups(Connection& database, std::string const& text)
    : connection(database)
    , select(PartsOf(text))
    , areThere(!select.groups.empty() || IsSum(database, select))
{
    if (!areThere)
        return;
    results = WrittenResults(connection, select);
    for (auto const& group : select.groups)
        groups.push_back(Resolved(group, connection, select, results));
    Statement const given(connection, text);
    for (int column = 0; column < given.ColumnCount(); ++column)
        origins.push_back(OriginOf(given, column));
}

bool RowGroups::BelongToOneRow(std::string const& table) const
{
    auto const key = KeyOf(table);
    // An empty key would count as decided, as there is nothing to check.
    return !key.empty() && AreDecidedBy(groups, key);
}

bool RowGroups::AreOneForEachRow(std::string const& table) const
{
    auto others = groups;
    std::erase_if(others, [&](std::string const& group) { return RefersTo(group, table); });
    // GROUP BY customer.id, bill.year makes two rows for a customer with bills of two years: the
    // key does not decide the year.
    return AreDecidedBy(KeyOf(table), others);
}

bool RowGroups::AreOneForEachValue() const
{
    return AreDecidedBy({ groups.begin(), groups.begin() + !groups.empty() }, groups);
}

// Empty when not all of it is among the results.
std::vector<std::string> RowGroups::KeyOf(std::string const& name) const
{
    auto const table = vmLoadTable(connection, name);
    std::vector<std::string> key;
    for (auto const& column : table ? table->key : std::vector<std::string>()) {
        // What is not found gets the place origins.size(), which the bound below catches. It also
        // catches a place for which there is no written result.
        auto const place = static_cast<std::size_t>(
            std::ranges::find(origins, ColumnOrigin(table->name, column)) - origins.begin());
        if (place >= std::min(origins.size(), results.size()))
            return {};
        key.push_back(results[place]);
    }
    return key;
}

// "GROUP BY bill.customer" is the same as by the key of the customer.
bool RowGroups::RefersTo(std::string const& column, std::string const& other) const
{
    auto const [name, referring] = OriginOf(Statement(connection, select.With(column)), 0);
    auto const table = vmLoadTable(connection, name);
    return table && std::ranges::any_of(table->foreignKeys, [&](ForeignKey const& key) {
        // One column of a longer foreign key does not tell the row alone, so it does not count.
        return SameName(key.table, other) && key.columns.size() == 1
            && SameName(key.columns.front(), referring);
    });
}

// Asked of the rows before they are put together.
bool RowGroups::AreDecidedBy(
    std::vector<std::string> const& known, std::vector<std::string> const& values) const
{
    // The expressions may have no names or the same ones, so their columns are called "0", "1" and
    // so on, and the last one "value". For the known a and b and the value c, the SELECT gives a,
    // b, c.
    std::vector<std::string> names;
    std::string given;
    for (auto const& value : known) {
        names.push_back(std::to_string(names.size()));
        given += value + ", ";
    }
    auto columns = names;
    columns.emplace_back("value");
    return std::ranges::all_of(values, [&](std::string const& value) {
        return std::ranges::find(known, value) != known.end()
            || IsDecidedBy(connection, AsTable(select.With(given + value)), columns, names, columns.back());
    });
}
