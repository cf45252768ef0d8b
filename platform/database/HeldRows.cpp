/*
 * Keeps rows being edited in two temporary tables, one with their present state and one with the
 * former state of those that were touched, and stores the changes as the difference between both.
 * Keep has to copy a row before Write or WriteSql alters it, or Changes finds nothing to compare.
 * The order of rows lies apart from the tables, so a row's number stays the same when its place
 * moves. MoveTo carries both tables to another connection under the same names.
 */
#include "platform/database/HeldRows.h"

#include "platform/values/Formats.h"

#include <algorithm>

namespace {

// No table of the database has such a name.
std::string FreeName(std::string_view kind)
{
    // The count goes up for each name and is shared by all objects, so several sets of rows can
    // lie on one connection: temp." rows 1" and temp." former 2", then 3 and 4.
    static int made = 0;
    return FormatText("temp.\" %s %i\"", kind, ++made);
}

std::string Declare(SelectedColumns const& selected)
{
    // Columns get a type but no constraints, so a row may be held here half filled. The number is
    // the primary key, on which the OR IGNORE and OR REPLACE below depend.
    std::string columns = "(\" row\" INTEGER PRIMARY KEY";
    for (auto const& column : selected.columns)
        columns += ", " + QuotedName(column.name) + ' ' + std::string(AffinityOf(column.type));
    return columns + ')';
}

}

HeldRows::HeldRows(Ref<Connection> shared, SelectedColumns const& selected)
    : connection(std::move(shared))
    , present(FreeName("rows"))
    , former(FreeName("former"))
    , declaration(Declare(selected))
{
    for (auto const& column : selected.columns)
        columns.push_back(column.name);
}

HeldRows::~HeldRows() { DropTablesIn(*connection); }

bool HeldRows::MakeTables() { return MakeTablesIn(*connection); }

bool HeldRows::MakeTablesIn(Connection& database) const
{
    return database.Run(
        FormatText("CREATE TABLE %s%s; CREATE TABLE %s%s", present, declaration, former, declaration));
}

void HeldRows::DropTablesIn(Connection& database) const
{
    database.Run(FormatText("DROP TABLE IF EXISTS %s; DROP TABLE IF EXISTS %s", present, former));
}

bool HeldRows::MoveTo(Connection& other)
{
    auto const copy = [&](std::string const& table) {
        Statement from(*connection, "SELECT * FROM " + table);
        auto const value = [](auto const&) { return std::string("?"); };
        // One "?" for the number and one for each column: two columns give VALUES (?, ?, ?), which
        // fits SELECT * from the same declaration.
        Statement into(other, FormatText("INSERT INTO %s VALUES (?, %s)", table, JoinedSql(columns, value)));
        while (from.Next()) {
            into.Reset();
            for (int column = 0; column < from.ColumnCount(); ++column)
                into.Bind(column + 1, from, column);
            if (!into.Run())
                return false;
        }
        return from.IsDone();
    };
    // The tables are made before BEGIN, so a ROLLBACK does not remove them, and DropTablesIn has
    // to do it after a failure. Until all is copied the old connection keeps its rows.
    bool const isDone
        = MakeTablesIn(other) && other.Run("BEGIN") && copy(present) && copy(former) && other.Run("COMMIT");
    if (!isDone)
        other.Run("ROLLBACK");
    DropTablesIn(isDone ? *connection : other);
    if (isDone) {
        // This must be asked of the old connection, before the next line lets go of it. Once true
        // it stays so through later moves.
        areFromFormerFile |= connection->IsReplaced();
        connection = other.shared_from_this();
    }
    return isDone;
}

std::string HeldRows::NewRows() const
{
    return JoinedSql(inserted, [](std::int64_t number) { return std::to_string(number); });
}

std::string HeldRows::Changes(std::vector<std::string> const& inColumns) const
{
    auto const differs = [](std::string const& column) {
        return FormatText("r.%s IS NOT f.%s", QuotedName(column), QuotedName(column));
    };
    // A deleted row is in the former table only, so the LEFT JOIN gives it with "r" null. IS NOT
    // also tells null from a value. At least one column is needed, or the condition ends in a bare
    // OR.
    return FormatText(
        R"( FROM %s AS f LEFT JOIN %s AS r ON r." row" = f." row" WHERE r." row" IS NULL OR %s)", former,
        present, JoinedSql(inColumns, differs, " OR "));
}

void HeldRows::Begin(int count)
{
    // Numbers go on after the rows already there: with 6 of them the first inserted one gets 7.
    lastNumber = count;
    order.Reset(count);
}

std::int64_t HeldRows::Insert(int before)
{
    auto const number = ++lastNumber;
    connection->Run(FormatText("INSERT INTO %s(\" row\") VALUES (%ld)", present, number));
    // Any place outside 1 to Count() means the end: with 5 rows, 0 or 9 both become 6.
    order.Insert(before >= 1 && before <= Count() ? before : Count() + 1, number);
    inserted.insert(number);
    return number;
}

void HeldRows::Delete(std::int64_t number)
{
    // A stored row must be kept before it goes, as its former values are how Changes knows of the
    // deletion. A new one leaves no trace in either table, for there is nothing to delete where it
    // was never stored.
    Keep(number);
    connection->Run("DELETE FROM " + present + RowIs(number));
    if (inserted.erase(number))
        connection->Run("DELETE FROM " + former + RowIs(number));
    order.Delete(PlaceOf(number));
}

void HeldRows::Clear()
{
    connection->Run(FormatText("DELETE FROM %s; DELETE FROM %s", present, former));
    order.Reset(0);
    inserted.clear();
}

void HeldRows::Write(std::int64_t number, std::string_view column, Value const& value)
{
    Statement(*connection, FormatText("UPDATE %s SET %s = ?%s", present, QuotedName(column), RowIs(number)))
        .Bind(1, value)
        .Run();
}

void HeldRows::WriteSql(std::int64_t number, std::string_view column, std::string_view expression)
{
    connection->Run(
        FormatText("UPDATE %s SET %s = %s%s", present, QuotedName(column), expression, RowIs(number)));
}

void HeldRows::Keep(std::int64_t number)
{
    // OR IGNORE lets the first state win: if A becomes B and then C, with Keep before each change,
    // the former value stays A.
    connection->Run(
        FormatText("INSERT OR IGNORE INTO %s SELECT * FROM %s%s", former, present, RowIs(number)));
}

void HeldRows::TakeBack(std::int64_t number)
{
    connection->Run(
        FormatText("INSERT OR REPLACE INTO %s SELECT * FROM %s%s", present, former, RowIs(number)));
}

int HeldRows::BringBack(std::int64_t number)
{
    // Changes made before the deletion are undone too, since the kept state is older than they
    // are.
    TakeBack(number);
    connection->Run("DELETE FROM " + former + RowIs(number));
    int before = 0;
    // The row goes before the one with the next higher number that is still there. If 2 and 3 of 1
    // to 4 are gone, 2 comes back before 4, at place 2.
    for (auto next = number + 1; before == 0 && next <= lastNumber; ++next)
        before = PlaceOf(next);
    order.Insert(before ? before : Count() + 1, number);
    return PlaceOf(number);
}

void HeldRows::BecomeNew(std::int64_t number)
{
    inserted.insert(number);
    ForgetFormerValues(number);
}

void HeldRows::BecomeStored(std::int64_t number)
{
    if (inserted.erase(number))
        ForgetFormerValues(number);
}

void HeldRows::ForgetFormerValues(std::int64_t number)
{
    // Only the number is given, so the other columns become null, and whatever the row holds now
    // counts as changed.
    connection->Run(FormatText("INSERT OR REPLACE INTO %s(\" row\") VALUES (%ld)", former, number));
}

// What is stored would else be taken for changed, and new rows for ones without a key.
void HeldRows::ForgetFormer()
{
    // Without new rows the list is empty, which SQLite allows, and NOT IN () then holds for each
    // row.
    connection->Finish(FormatText(R"(DELETE FROM %s WHERE " row" NOT IN (%s))", former, NewRows()));
}

void HeldRows::Drop(std::int64_t number)
{
    connection->Run("DELETE FROM " + present + RowIs(number));
    // Places are noted as they are at that moment: dropping the second and third row gives 2 and
    // 2, so they must be applied in this order.
    dropped.push_back(PlaceOf(number));
    order.Delete(dropped.back());
}
