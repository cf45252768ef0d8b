#include "platform/database/RowSet.h"

#include "platform/CodePage.h"
#include "platform/values/Formats.h"

#include <algorithm>

namespace {

// Writes rows back into the table that they came from. A row is found by all that is known of its former
// values, so that nobody else's change is lost. Values never leave the database on their way.
class RowWriter {
public:
    struct Column {
        std::string name, selected; // in the table, and among the rows
    };

    RowWriter(Connection& shared, std::string_view name, std::string const& rowTable,
        std::string const& formerTable, std::vector<Column> written)
        : connection(shared)
        , table("main." + QuotedName(name))
        , rows(rowTable)
        , former(formerTable)
        , columns(std::move(written))
    {
    }

    bool Delete(std::int64_t number) { return ChangeOne("DELETE FROM " + table + SameRow(), number); }
    bool Update(std::int64_t number);
    bool Insert(std::int64_t number);

private:
    static std::string ValueIn(std::string const& kept, Column const& column)
    {
        return "(SELECT " + QuotedName(column.selected) + " FROM " + kept + " WHERE \" row\" = ?1)";
    }
    std::string SameRow() const
    {
        std::string condition;
        for (auto const& column : columns)
            condition += (condition.empty() ? " WHERE " : " AND ") + QuotedName(column.name) + " IS "
                + ValueIn(former, column);
        return condition;
    }
    // The columns for which an expression is true in this row.
    std::vector<Column> Where(std::int64_t number, auto const& condition)
    {
        std::string asked;
        for (auto const& column : columns)
            asked += (asked.empty() ? "SELECT " : ", ") + condition(column);
        Statement answers(connection, asked);
        std::vector<Column> chosen;
        if (answers.Bind(1, number).Next())
            for (std::size_t i = 0; i < columns.size(); ++i)
                if (answers.Get(static_cast<int>(i)).Integer())
                    chosen.push_back(columns[i]);
        return chosen;
    }
    bool ChangeOne(std::string const& sql, std::int64_t number)
    {
        Statement statement(connection, sql);
        if (!statement.Bind(1, number).Run())
            return false;
        return statement.ChangedRows() == 1
            || connection.Fail("Somebody else has changed or deleted a row. Nothing is stored.");
    }

    Connection& connection;
    std::string const table, rows, former;
    std::vector<Column> const columns;
};

bool RowWriter::Update(std::int64_t number)
{
    auto const changed = Where(number,
        [&](Column const& column) { return ValueIn(rows, column) + " IS NOT " + ValueIn(former, column); });
    std::string values;
    for (auto const& column : changed)
        values += (values.empty() ? " SET " : ", ") + QuotedName(column.name) + " = " + ValueIn(rows, column);
    return changed.empty() || ChangeOne("UPDATE " + table + values + SameRow(), number);
}

// What was left empty gets the default of the table, and is read again.
bool RowWriter::Insert(std::int64_t number)
{
    auto const filled
        = Where(number, [&](Column const& column) { return ValueIn(rows, column) + " IS NOT NULL"; });
    std::string names, values, all, stored;
    for (auto const& column : filled) {
        names += (names.empty() ? "" : ", ") + QuotedName(column.name);
        values += (values.empty() ? "" : ", ") + ValueIn(rows, column);
    }
    if (!ChangeOne("INSERT INTO " + table
                + (filled.empty() ? " DEFAULT VALUES" : '(' + names + ") VALUES (" + values + ')'),
            number))
        return false;
    for (auto const& column : columns) {
        all += (all.empty() ? "" : ", ") + QuotedName(column.selected);
        stored += (stored.empty() ? "" : ", ") + QuotedName(column.name);
    }
    Statement read(connection,
        "UPDATE " + rows + " SET (" + all + ") = (SELECT " + stored + " FROM " + table
            + " WHERE rowid = last_insert_rowid()) WHERE \" row\" = ?1");
    return !read.IsValid() || read.Bind(1, number).Run(); // some tables have no numbered rows
}

}

bool RowSet::Update(std::string_view name, std::string& reason)
{
    auto const tables = vmLoadTableList(*connection);
    auto const* const target = FindTable(tables, name);
    std::vector<RowWriter::Column> columns;
    for (auto const& column : selected.columns)
        if (sameName(column.table, name))
            columns.push_back({ column.column, column.name });
    auto const isKnown = [&](std::string const& key) {
        return std::ranges::any_of(columns, [&](auto const& column) { return sameName(column.name, key); });
    };
    if (!target)
        reason = formatText("The database has no table %s.", name);
    else if (target->key.empty() || !std::ranges::all_of(target->key, isKnown))
        reason = formatText("The rows of %s have no key by which they could be found again.", name);
    else if (!connection->Run("BEGIN IMMEDIATE"))
        reason = connection->Failure();
    else {
        RowWriter writer(*connection, target->name, table, former, std::move(columns));
        auto const storeAll = [&](Numbers const& numbers, bool (RowWriter::*store)(std::int64_t)) {
            return std::ranges::all_of(numbers, [&](auto number) { return (writer.*store)(number); });
        };
        bool const isStored = storeAll(deleted, &RowWriter::Delete) && storeAll(changed, &RowWriter::Update)
            && storeAll(inserted, &RowWriter::Insert)
            && connection->Run("DELETE FROM " + former + "; COMMIT");
        Forget();
        if (isStored) {
            for (auto* const numbers : { &deleted, &changed, &inserted })
                numbers->clear();
            return true;
        }
        reason = connection->Failure();
        connection->Run("ROLLBACK");
    }
    return false;
}
