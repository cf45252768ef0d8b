/*
 * Decides whether a deleted row of a joined SELECT stands for one row of the table that takes the
 * changes, and finds rows where the same stored row was given different values. ReasonToKeep first
 * looks for filled columns of tables that can repeat the row, which FindOthers works out from
 * foreign keys, and then has IsRepeated count how often the row's key comes up. Both read the
 * former table, as a deleted row is no longer in the present one. A SELECT that IsPlain() accepts
 * needs none of this.
 */
#include "platform/database/JoinedRows.h"

#include "platform/CodePage.h"
#include "platform/database/SelectSources.h"
#include "platform/values/Formats.h"

#include <algorithm>
#include <utility>

std::string JoinedRows::ReasonToKeep(std::int64_t number) const
{
    if (rows.IsPlain())
        return {};
    // The columns depend on the SELECT and not on the row, so they are worked out once and kept
    // for later deletions.
    if (!others)
        others = FindOthers();
    // A null says nothing here: an invoice without lines in a LEFT JOIN has null in their columns
    // and passes this test.
    for (auto const& column : *others)
        if (Statement(rows.Held().GetConnection(),
                FormatText("SELECT 1 FROM %s%s AND %s IS NOT NULL", rows.Held().Former(),
                    HeldRows::RowIs(number), QuotedName(column.name)))
                .Next())
            return FormatText("It stands here once for each row of %s.",
                column.table.empty() ? "another table" : column.table);
    return IsRepeated(number) ? "It stands here more than once." : std::string();
}

std::vector<SelectedColumn> JoinedRows::FindOthers() const
{
    auto const single = FindSingle();
    auto const& own = rows.Updated().table->name;
    auto const repeating = RepeatingTables(rows.Held().GetConnection(), rows.Request().select, own);
    auto const all = AsTable(WithHiddenRows(rows.Held().GetConnection(), rows.Request().select));
    std::vector<std::string> key;
    // The key is given under the names that the SELECT uses, which may differ from those in the
    // table.
    for (auto const& column : rows.Updated().Key())
        key.push_back(rows.Updated().SelectedName(column));
    std::vector<SelectedColumn> found;
    for (auto const& column : rows.Selected().columns) {
        bool const isOfTable = SameName(column.table, own);
        // A computed column has no table, so it counts as known only if each repeating table is a
        // single one. std::ranges::includes needs both in order, which a std::set gives. What is
        // not known here may still be decided by the key, and IsDecidedBy is asked last.
        bool const isKnown = column.table.empty() ? std::ranges::includes(single, repeating)
            : isOfTable                           ? !rows.Updated().strangers.contains(column.name)
                                                  : single.contains(LowerName(column.table));
        if (!isKnown
            && !IsDecidedBy(rows.Held().GetConnection(), all, rows.Held().Columns(), key, column.name))
            found.push_back(column);
    }
    return found;
}

// Tables, by their names in small letters, of which one row at most belongs to one of the table: an invoice
// has one customer, since it refers to him. But another one that is joined may lead to him, too.
std::set<std::string> JoinedRows::FindSingle() const
{
    auto const names = JoinedTables(rows.Held().GetConnection(), rows.Request().select);
    // If the list cannot be read, only the table itself counts as single, and more columns are
    // taken for those of others.
    auto joined = vmLoadTableList(rows.Held().GetConnection()).value_or(std::vector<Table>());
    std::erase_if(joined, [&](Table const& table) { return !names.contains(LowerName(table.name)); });
    auto const& own = rows.Updated().table->name;
    std::set<std::string> single { LowerName(own) };
    // Goes round until the set no longer grows, since tables come in no useful order. Invoices
    // lead to customers and these to countries; if customers are looked at first, countries are
    // added only in the second round.
    for (std::size_t before = 0; std::exchange(before, single.size()) != single.size();)
        for (auto const& table : joined)
            if (single.contains(LowerName(table.name)))
                for (auto const& key : table.foreignKeys)
                    single.insert(LowerName(key.table));
    // A line that refers to both an invoice and an article can give one invoice many articles, so
    // lines and articles are taken out again. The table's references to itself are left alone.
    for (auto const& between : joined)
        if (!SameName(between.name, own) && RefersTo(between, own)) {
            single.erase(LowerName(between.name));
            for (auto const& key : between.foreignKeys)
                if (!SameName(key.table, own))
                    single.erase(LowerName(key.table));
        }
    return single;
}

// Whether the SELECT gives this row of the table more than once.
bool JoinedRows::IsRepeated(std::int64_t number) const
{
    Statement same(rows.Held().GetConnection(),
        FormatText(R"(WITH " all"(%s) AS %s SELECT count(*) FROM " all" AS a WHERE %s)",
            JoinedSql(rows.Held().Columns(), QuotedName), AsTable(rows.Request().select), HasKey()));
    // The values of the SELECT come first, as its text stands before the condition, and those of
    // the key follow. They must be bound in the order in which HasKey writes them.
    for (std::size_t i = 0; i < rows.Request().arguments.size(); ++i)
        same.Bind(static_cast<int>(i) + 1, rows.Request().arguments[i]);
    auto const selected
        = [&](std::string const& column) { return QuotedName(rows.Updated().SelectedName(column)); };
    // Columns are bound straight from the former row, so the key is compared as it was before any
    // change.
    Statement key(rows.Held().GetConnection(),
        FormatText("SELECT %s FROM %s%s", JoinedSql(rows.Updated().Key(), selected), rows.Held().Former(),
            HeldRows::RowIs(number)));
    key.Next();
    for (int i = 0; i < key.ColumnCount(); ++i)
        same.Bind(static_cast<int>(rows.Selected().arguments.size()) + i + 1, key, i);
    // With three lines an invoice is counted 3 times and is kept. If the count fails, the answer
    // is also yes, so that nothing is deleted in doubt.
    return !same.Next() || same.Get(0).Integer() > 1; // nobody can tell, or there are others
}

// Bound to its values, a row is found by an index.
std::string JoinedRows::HasKey() const
{
    return JoinedSql(
        rows.Updated().Key(),
        [&](std::string const& column) {
            return "a." + QuotedName(rows.Updated().SelectedName(column)) + " = ?";
        },
        " AND ");
}

std::vector<std::int64_t> JoinedRows::Contradictions() const
{
    std::vector<std::int64_t> numbers;
    if (rows.IsPlain())
        return numbers;
    auto const isSame = [&](std::string const& column) {
        auto const name = QuotedName(rows.Updated().SelectedName(column));
        return FormatText("f.%s = g.%s", name, name);
    };
    // Both rows must have changed the column, and to different values. If 5 stood in rows 3 and 8,
    // then 6 and 7 typed there make 8 a contradiction; 6 in both, or a change in only one, does
    // not.
    auto const differs = [](auto const& column) {
        auto const name = QuotedName(column.selected);
        return FormatText("(r.%s IS NOT f.%s AND o.%s IS NOT g.%s AND r.%s IS NOT o.%s)", name, name, name,
            name, name, name);
    };
    // "f" and "r" are the earlier row before and after, "g" and "o" the later one. A deleted row
    // has no present state and drops out of the joins. DISTINCT is needed as a later row may
    // contradict several earlier ones.
    Statement both(rows.Held().GetConnection(),
        FormatText(R"(SELECT DISTINCT g." row" FROM %s AS f JOIN %s AS r ON r." row" = f." row")"
                   R"( JOIN %s AS g ON g." row" > f." row" AND %s JOIN %s AS o ON o." row" = g." row")"
                   " WHERE %s",
            rows.Held().Former(), rows.Held().Present(), rows.Held().Former(),
            JoinedSql(rows.Updated().Key(), isSame, " AND "), rows.Held().Present(),
            JoinedSql(rows.Updated().columns, differs, " OR ")));
    while (both.Next())
        numbers.push_back(both.Get(0).Integer());
    return numbers;
}
