/*
 * Compares the rows as they were read with what the table holds now, and marks the steps of those
 * that cannot be stored as planned. SelectOthersChanges() writes one SELECT for a whole RowSet,
 * and FindOthersChanges() runs it and turns the rows of its result into refusals, or into steps
 * that are already done. If the SELECT does not get that far, ReasonNotToFind() looks for a table
 * or column that has disappeared.
 */
#include "platform/database/OthersChanges.h"

#include "platform/values/Formats.h"

#include <algorithm>

// Which rows others have changed: their numbers, whether they are gone, and whether they have no key.
static std::string SelectOthersChanges(RowSet const& rows)
{
    auto const& updated = rows.Updated();
    auto const changed = [&](auto const& column) {
        auto const there = "t." + QuotedName(column.name), selected = QuotedName(column.selected);
        if (rows.Held().AreFromFormerFile())
            return FormatText("%s IS NOT f.%s", there, selected);
        // Another value in the table matters only where it meets a change made here: read 5, now 7
        // there and 9 typed here is a conflict. With the 5 left alone, or 7 typed as well, there
        // is none. A row deleted here has no r, so any difference counts.
        return FormatText(
            R"((%s IS NOT f.%s AND (r." row" IS NULL OR (r.%s IS NOT f.%s AND r.%s IS NOT %s))))", there,
            selected, selected, selected, selected, there);
    };
    auto const isMissing = [&](std::string const& column) {
        return FormatText("f.%s IS NULL", QuotedName(updated.SelectedName(column)));
    };
    // Another row may have got the key since then. It has none of the values that were seen here.
    std::string seen = "0", still = "0";
    for (auto const& column : updated.columns) {
        if (std::ranges::find(updated.Key(), column.name) != updated.Key().end())
            continue;
        // "seen" asks for a value that was left as it was read, and "still" whether the table has
        // such a value, too. If there are some and the table has none of them, the key belongs to
        // another row.
        auto const selected = QuotedName(column.selected);
        auto const isSeen
            = FormatText(" OR (f.%s IS NOT NULL AND r.%s IS f.%s", selected, selected, selected);
        seen += isSeen + ')';
        still += isSeen + FormatText(" AND t.%s IS f.%s)", QuotedName(column.name), selected);
    }
    auto const isUnfound = FormatText("t.%s IS NULL", QuotedName(updated.Key().front()));
    return FormatText(R"(SELECT f." row", %s, %s FROM %s AS f LEFT JOIN %s AS r ON r." row" = f." row")"
                      " LEFT JOIN %s AS t ON %s WHERE %s OR %s OR ((%s) AND NOT (%s))",
        isUnfound, JoinedSql(updated.Key(), isMissing, " OR "), rows.Held().Former(), rows.Held().Present(),
        updated.Sql(), updated.SameKey("f"), isUnfound, JoinedSql(updated.columns, changed, " OR "), seen,
        still);
}

// Somebody else may have changed the table itself.
static std::string ReasonNotToFind(RowSet const& rows)
{
    auto& connection = rows.Held().GetConnection();
    // Fetched first, as loading the table uses the same connection and may replace it.
    auto const reason = connection.Failure();
    auto const present = vmLoadTable(connection, rows.Updated().name);
    if (!present)
        return ReasonForNoTable(connection, rows.Updated().name);
    for (auto const& column : rows.Updated().columns)
        if (std::ranges::find(present->columns, column.name, &TableColumn::name) == present->columns.end())
            return FormatText("The table %s has no column \"%s\" any more.", present->name, column.name);
    return reason;
}

// What a trigger or an earlier step changes is nobody else's doing: so this is asked before anything is
// stored.
std::string FindOthersChanges(RowSet const& rows, std::vector<StoringStep>& steps)
{
    auto& connection = rows.Held().GetConnection();
    Statement others(connection, SelectOthersChanges(rows));
    while (others.Next())
        for (auto& step : steps) {
            if (step.rows != &rows || step.number != others.Get(0).Integer()
                || rows.Held().IsNew(step.number))
                continue;
            // Without a key the join finds nothing either, so this has to come before the question
            // whether the row is gone.
            if (others.Get(2).Integer() != 0) {
                step.refusal = "It has no key by which it could be found again.";
                continue;
            }
            bool const isGone = others.Get(1).Integer() != 0;
            step.others = isGone ? StoringStep::Others::deletedIt : StoringStep::Others::changedIt;
            // A row that was to be deleted and is gone already needs nothing more, so it gets no
            // refusal.
            step.isDone = isGone && step.deletes;
            if (!step.isDone)
                step.refusal = isGone ? "Somebody else has deleted it in the meantime."
                                      : "Somebody else has changed it in the meantime.";
        }
    return others.IsDone() ? "" : others.IsStopped() ? connection.Failure() : ReasonNotToFind(rows);
}
