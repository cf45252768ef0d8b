/*
 * Asks SQLite about the results of a SELECT by preparing statements and looking at what it says of
 * them; the rows themselves are not read. OriginOf and WrittenResults use the names of the
 * columns, IsDecidedBy the plan for a query made around the rows.
 */
#include "platform/database/SelectResults.h"

#include "platform/CodePage.h"
#include "platform/values/Formats.h"

#include <sqlite3.h>

ColumnOrigin OriginOf(Statement const& select, int column)
{
    auto const* const table = sqlite3_column_table_name(select.Handle(), column);
    auto const* const name = sqlite3_column_origin_name(select.Handle(), column);
    return table && name ? ColumnOrigin { FromUtf8(table), FromUtf8(name) } : ColumnOrigin();
}

std::vector<std::string> WrittenResults(Connection& connection, WrittenSelect const& select)
{
    std::vector<std::string> results;
    for (auto const& result : select.results) {
        if (!result.ends_with('*')) {
            results.push_back(result);
            continue;
        }
        // "o.*" is prepared alone with the same tables, and its columns take its place in their
        // order: "o.id", "o.day".
        Statement const all(connection, select.With(result));
        for (int i = 0; i < all.ColumnCount(); ++i)
            results.push_back(result.substr(0, result.size() - 1)
                + QuotedName(FromUtf8(sqlite3_column_name(all.Handle(), i))));
    }
    return results;
}

bool IsDecidedBy(Connection& connection, std::string const& rows, std::vector<std::string> const& columns,
    std::vector<std::string> const& known, std::string const& decided)
{
    constexpr auto manyRows = "main.sqlite_schema"; // a single one may be sorted all the same
    auto const isKnown = [](std::string const& column) { return "a." + QuotedName(column) + " = ?"; };
    // The known columns are held at one value each by "= ?". An index could give the other one in
    // order without sorting, but not its typeof: so a plan without a sort means that it has one
    // value, too.
    Statement plan(connection,
        FormatText(R"(EXPLAIN QUERY PLAN WITH " all"(%s) AS %s SELECT 1 FROM " all" AS a CROSS JOIN %s)"
                   " WHERE %s ORDER BY typeof(a.%s)",
            JoinedSql(columns, QuotedName), rows, manyRows,
            known.empty() ? "1" : JoinedSql(known, isKnown, " AND "), QuotedName(decided)));
    while (plan.Next())
        if (plan.Text(3).ends_with("ORDER BY"))
            return false;
    // A plan that was not read to its end proves nothing, and the answer is no.
    return plan.IsDone();
}
