/*
 * Builds SQL expressions for values that a changed row can hold for the time being in columns that
 * must stay unique. FreeValues goes through the columns that a step changes, asks UniqueWith what
 * each is unique with, and passes over those that may repeat. For the rest it lists NULL first
 * where that is possible, then a number above the highest one, then unused values of the tables to
 * which the column refers.
 */
#include "platform/database/FreeValues.h"

#include "platform/CodePage.h"
#include "platform/values/Formats.h"

#include <algorithm>

// Which columns are unique together with this one, itself among them, if only in some rows. None: it may have
// any value.
static std::vector<std::string> UniqueWith(StoringStep const& step, std::string const& column, bool isKey)
{
    auto const& updated = step.rows->Updated();
    // The key is taken from Key(), since SQLite lists no index for an INTEGER PRIMARY KEY. A name
    // that comes again from an index only repeats a condition later.
    auto unique = isKey ? updated.Key() : std::vector<std::string>();
    Statement names(step.rows->Held().GetConnection(),
        "SELECT o.name FROM pragma_index_list(?) AS i, pragma_index_info(i.name) AS c,"
        " pragma_index_info(i.name) AS o WHERE i.\"unique\" AND c.name = ? COLLATE NOCASE");
    names.Bind(1, updated.table->name).Bind(2, column);
    while (names.Next())
        unique.push_back(names.Text(0));
    return unique;
}

// Rows that follow another value would be lost without one.
static bool IsReferredTo(std::vector<Table> const& all, std::string_view table, std::string_view column)
{
    return std::ranges::any_of(all, [&](Table const& other) {
        return std::ranges::any_of(other.foreignKeys, [&](ForeignKey const& key) {
            return SameName(key.table, table) && std::ranges::any_of(key.tableColumns, [&](auto const& name) {
                return SameName(name, column);
            });
        });
    });
}

std::vector<FreeValue> FreeValues(StoringStep const& step, std::vector<Table> const& all)
{
    std::vector<FreeValue> values;
    auto const& updated = step.rows->Updated();
    for (auto const& column : step.ColumnsWhere("r.%s IS NOT f.%s")) {
        bool const isKey
            = std::ranges::any_of(updated.Key(), [&](auto const& key) { return SameName(key, column.name); });
        auto const unique = UniqueWith(step, column.name, isKey);
        if (unique.empty())
            continue;
        auto const name = QuotedName(column.name);
        if (!isKey && !IsReferredTo(all, updated.table->name, column.name))
            values.push_back({ column, "NULL" });
        // Over no rows the inner max() is null and becomes 0, and the outer one lifts negative
        // numbers to 0. So an empty table gives 1, one with only -5 gives 1 too, and a highest 41
        // gives 42.
        values.push_back({ column,
            FormatText(
                "(SELECT max(coalesce(max(CAST(%s AS INTEGER)), 0), 0) + 1 FROM %s)", name, updated.Sql()) });
        // For "b", unique together with "a", the condition becomes o."a" = t."a" AND 1, as the
        // value of "b" itself is what is looked for.
        auto const isSame = [&](std::string const& other) {
            return SameName(other, column.name)
                ? "1"
                : FormatText("o.%s = t.%s", QuotedName(other), QuotedName(other));
        };
        // EXCEPT takes away what rows with the same other unique columns already use. When nothing
        // is left, the subquery gives null.
        for (auto const& key : updated.table->foreignKeys) // then it needs one of theirs
            for (std::size_t i = 0; i < key.columns.size() && i < key.tableColumns.size(); ++i)
                if (SameName(key.columns[i], column.name))
                    values.push_back({ column,
                        FormatText("(SELECT %s FROM main.%s EXCEPT SELECT o.%s FROM %s AS o WHERE %s)",
                            QuotedName(key.tableColumns[i]), QuotedName(key.table), name, updated.Sql(),
                            JoinedSql(unique, isSame, " AND ")) });
    }
    return values;
}
