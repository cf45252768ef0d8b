/*
 * Copies the rows of a SELECT into tables of its own, then reads and changes them there by SQL.
 * Retrieve() finds the columns, and Fill() the table that takes changes, the conditions with the
 * master, and the rows, in this order. Get() goes through a small cache and one prepared
 * statement, which also works out the expressions. Whatever changes the held rows calls Forget()
 * afterwards, or Get() would go on giving old values. Changes() compares the present rows with the
 * former ones, which Set() and Insert() have kept.
 */
#include "platform/database/RowSet.h"

#include "platform/CodePage.h"

#include <algorithm>

namespace {

constexpr std::size_t mostRead = 300; // rows that are kept in memory

bool IsComparison(std::string_view text)
{
    // An operator cannot be bound like a value and goes into the SQL as text, so just these are
    // taken. RequestedRows() passes over a condition with any other.
    constexpr std::string_view comparisons[] = { "=", "<>", "<", "<=", ">", ">=", "like", "is", "is not" };
    return std::ranges::find(comparisons, LowerName(text)) != std::end(comparisons);
}

// Days and times are compared as such, however they are written there: a day alone is the whole day.
std::string ComparedColumn(std::vector<SelectedColumn> const& columns, Condition const& condition)
{
    auto const name = QuotedName(condition.column);
    // An empty text becomes NULL here, so that "is" finds both.
    if (condition.value.IsMissing()) // so is an empty text
        return "nullif(" + name + ", '')";
    auto const* const date = std::get_if<DateTime>(&condition.value);
    if (!date)
        return name;
    auto const known = std::ranges::find_if(
        columns, [&](SelectedColumn const& column) { return SameName(column.name, condition.column); });
    auto const written = known == columns.end() || known->dateForm.empty()
        ? name
        : "storeddate(" + name + ", '" + known->dateForm + "')";
    std::string const part = !date->time ? "date" : date->date ? "datetime" : "time";
    // For a day alone, date() cuts 13:30 off a stored time of that day, and the two are equal.
    // What SQLite cannot read as a date becomes NULL, and then the column is compared as it
    // stands.
    return "coalesce(" + part + '(' + written + "), " + name + ')';
}

}

RowSource::Column DeclaredColumn(SelectedColumn const& column)
{
    return { .name = column.name,
        .type = TypeText(column),
        .wholeDigits = WholeDigitsOf(column),
        .dateForm = column.dateForm,
        .typicalText = column.typicalText };
}

RowSet::RowSet(Ref<Connection> shared, SelectedColumns columns, RowRequest asked)
    : selected(std::move(columns))
    , request(std::move(asked))
    , held(std::move(shared), selected)
{
}

std::unique_ptr<RowSet> RowSet::Retrieve(Connection& connection, RowRequest request, std::string& reason)
{
    auto columns = vmSelectedColumns(connection, request.select, reason);
    if (!columns)
        return {};
    // Has to come before Fill(), whose conditions read days and times by these forms.
    FindDateForms(connection, *columns);
    std::unique_ptr<RowSet> rows(
        new RowSet(connection.shared_from_this(), std::move(*columns), std::move(request)));
    if (rows->Fill())
        return rows;
    reason = connection.Failure();
    return {};
}

bool RowSet::Fill()
{
    auto& connection = held.GetConnection();
    if (!held.MakeTables())
        return false;
    // FindMaster(), which RequestedRows() calls for a master, needs to know the updated table
    // already.
    StoreIn(request.updateTable);
    std::vector<Value> values = request.arguments;
    // One value for each argument of the SELECT, whether it was given or not: the values of the
    // conditions are bound behind them, and would otherwise slip into the wrong places.
    values.resize(selected.arguments.size());
    auto const condition = RequestedRows(values);
    auto const columnsOfRow = '(' + JoinedSql(held.Columns(), QuotedName) + ')';
    Statement insert(connection,
        "INSERT INTO " + held.Present() + columnsOfRow + R"( WITH " all")" + columnsOfRow + " AS "
            + AsTable(request.select) + R"( SELECT * FROM " all")" + condition);
    if (!insert.IsValid())
        return false;
    for (std::size_t i = 0; i < values.size(); ++i)
        insert.Bind(static_cast<int>(i) + 1, values[i]);
    // It stays open until the return, so FindStrangers() compares the copy with the same state of
    // the table from which it was made.
    Statement reading(connection, "SELECT 1 FROM main.sqlite_schema");
    reading.Next(); // until it ends, nobody else changes a row
    if (!insert.Run())
        return false;
    held.Begin(insert.ChangedRows());
    isPlain = ReadsOneTableOnce();
    // A single reading of one table shows each row under its own key, so only other SELECTs are
    // searched for strangers. The updated table is then made again, now that they are known.
    if (!isPlain) {
        updated.strangers.merge(FindStrangers());
        StoreIn(updated.name);
    }
    return true;
}

std::string RowSet::RequestedRows(std::vector<Value>& values)
{
    // Each "?" that is added here needs its value at the same moment, as they are bound in order.
    // The condition for the master comes without any.
    std::vector<std::string> conditions;
    for (auto const& condition : request.conditions)
        if (IsComparison(condition.comparison)) {
            conditions.push_back(
                ComparedColumn(selected.columns, condition) + ' ' + condition.comparison + " ?");
            values.push_back(condition.value);
        }
    for (auto const& [column, value] : request.common) {
        conditions.push_back(QuotedName(column) + " = ?");
        values.push_back(value);
    }
    if (request.master)
        conditions.push_back(MasterCondition());
    auto const itself = [](std::string const& condition) { return condition; };
    return conditions.empty() ? "" : " WHERE " + JoinedSql(conditions, itself, " AND ");
}

// The plan of SQLite has a line for each time that it reads a table. The words of a SELECT do not tell it:
// they may name a view.
bool RowSet::ReadsOneTableOnce() const
{
    // The text of a step is in column 3. "SCAN bill" and "SEARCH customer" make two, so a join is
    // not plain. A plan that fails is not plain either, which only costs the search for strangers.
    Statement plan(held.GetConnection(), "EXPLAIN QUERY PLAN " + request.select);
    int times = 0;
    while (plan.Next())
        times += plan.Text(3).starts_with("SCAN") || plan.Text(3).starts_with("SEARCH");
    return plan.IsDone() && times == 1;
}

// A SELECT may join a table to itself, or add the rows of another one.
std::set<std::string> RowSet::FindStrangers() const
{
    if (!updated.KnowsKey())
        return {};
    std::vector<SelectedColumn> columns;
    std::ranges::copy_if(selected.columns, std::back_inserter(columns),
        [&](SelectedColumn const& column) { return SameName(column.table, updated.name); });
    auto const& key = updated.table->key;
    // The maximum of a comparison is 1 as soon as one row differs. If employees are joined to
    // their bosses, the name of the boss also comes from the column "name", but differs from the
    // name under the employee's key: it is a stranger. Rows without a key, as an outer join gives
    // them, do not count.
    Statement differences(held.GetConnection(),
        "SELECT max(t." + QuotedName(key.front()) + " IS NULL), "
            + JoinedSql(columns,
                [](SelectedColumn const& column) {
                    return "max(r." + QuotedName(column.name) + " IS NOT t." + QuotedName(column.column)
                        + ')';
                })
            + " FROM " + held.Present() + " AS r LEFT JOIN " + updated.Sql() + " AS t ON "
            + updated.SameKey("r") + " WHERE "
            + JoinedSql(
                key,
                [&](std::string const& column) {
                    return "r." + QuotedName(updated.SelectedName(column)) + " IS NOT NULL";
                },
                " AND "));
    std::set<std::string> strangers;
    if (!differences.Next())
        return strangers;
    // Some key is not in the table at all, so rows of another one are among them, and none of the
    // columns can be relied on.
    bool const isElsewhere = differences.Get(0).Integer() != 0;
    for (int i = 0; i < std::ssize(columns); ++i)
        if (isElsewhere || differences.Get(i + 1).Integer() != 0)
            strangers.insert(columns[static_cast<std::size_t>(i)].name);
    return strangers;
}

void RowSet::StoreIn(std::string_view name)
{
    // The strangers found so far are handed on, or they would be lost with the old object.
    updated = UpdatedTable(held.GetConnection(), selected, name, std::move(updated.strangers));
}

// Masters and details

// The database tells who refers to the other. Else it is the one whose rows these columns tell apart less
// well, but never a master that takes no changes. If they tell none apart, both only have a value in common.
void RowSet::FindMaster()
{
    auto const& [rows, row, columns] = *request.master;
    std::vector<std::string> ofMaster, ofDetail;
    for (auto const& pair : columns) {
        ofMaster.push_back(rows->updated.StoredName(pair.from));
        ofDetail.push_back(updated.StoredName(pair.to));
    }
    master = { .table = rows->held.Present(), .number = rows->held.NumberAt(row) };
    // A reference from the details to the master goes first. The other direction is looked for
    // only without it, and then the master refers.
    auto const* const toMaster = updated.ReferenceBy(ofDetail, rows->updated);
    master.reference = toMaster ? *toMaster : rows->ReferenceBy(columns, updated);
    master.refers = master.reference && !toMaster;
    if (master.reference)
        return;
    auto const masterKey = rows->updated.HowTelling(ofMaster), detailKey = updated.HowTelling(ofDetail);
    bool const canRefer = rows->updated.KnowsKey() && std::ranges::count(ofMaster, std::string()) == 0;
    // With a bill as master, joined by its customer to the id of a customer, the id tells
    // customers apart, but the customer does not tell bills apart: the bill refers. If both tell
    // equally well, the detail does.
    master.refers = canRefer && detailKey > masterKey;
    if (std::max(masterKey, detailKey) != UpdatedTable::Telling::none) {
        master.reference = master.refers ? ForeignKey { ofMaster, updated.name, ofDetail }
                                         : ForeignKey { ofDetail, rows->updated.name, ofMaster };
        // No rule of the database stands against it, so those that refer go along when the key
        // changes.
        master.reference->followsKey = true;
    }
    // Only where it is clear which side refers, and all columns are stored on both.
    master.isUndeclared
        = canRefer && masterKey != detailKey && std::ranges::count(ofDetail, std::string()) == 0;
}

// As far as the database knows; also columns that take no changes.
std::optional<ForeignKey> RowSet::ReferenceBy(ColumnPairs const& columns, UpdatedTable const& other) const
{
    // Columns of different tables cannot make up one reference, so each table is asked with its
    // own columns only.
    std::map<std::string, std::vector<std::string>> names; // by tables
    for (auto const& shown : selected.columns)
        if (std::ranges::any_of(columns, [&](auto const& pair) { return SameName(pair.from, shown.name); }))
            names[shown.table].push_back(shown.column);
    for (auto const& [name, ofTable] : names)
        if (UpdatedTable const table(held.GetConnection(), selected, name, {});
            auto const* const reference = table.ReferenceBy(ofTable, other))
            return *reference;
    return {};
}

// Details that are new belong to their master from the beginning, and others to what is stored of it. What
// only has a value in common with it, such as a town, changes with this value.
std::string RowSet::MasterCondition()
{
    auto const& [rows, row, columns] = *request.master;
    // Without a master row there are no details, and "0" lets none through.
    if (row < 1 || row > rows->Count())
        return "0";
    FindMaster();
    bool const refersToKey = !master.refers && master.reference;
    // The master is not stored yet, so no stored row can refer to it. FindMaster() has noted its
    // number all the same, and Insert() takes the values for new details from it.
    if (refersToKey && rows->held.IsNew(master.number))
        return "0";
    auto const theRow = HeldRows::RowIs(master.number);
    // Only a row that was touched has a former one. If customer 7 was changed to 8 but not stored,
    // its details still say 7, so they are sought by the former key. If the master refers instead,
    // its present value counts, and another customer typed into a bill shows that customer.
    bool const isChanged
        = Statement(held.GetConnection(), "SELECT 1 FROM " + rows->held.Former() + theRow).Next();
    auto const& from = refersToKey && isChanged ? rows->held.Former() : rows->held.Present();
    return JoinedSql(
        columns,
        [&](ColumnPair const& pair) {
            return QuotedName(pair.to) + " = (SELECT " + QuotedName(pair.from) + " FROM " + from + theRow
                + ')';
        },
        " AND ");
}

bool RowSet::BelongsTo(RowSet const& other, int row) const
{
    // Compared by the number, not by the place, which shifts when rows are inserted or deleted
    // above.
    return row >= 1 && row <= other.Count() && master.table == other.held.Present()
        && master.number == other.held.NumberAt(row);
}

bool RowSet::IsCommon(std::string_view column) const
{
    return std::ranges::any_of(request.common, [&](auto const& link) { return SameName(link.first, column); })
        || (request.master && std::ranges::any_of(request.master->columns, [&](auto const& pair) {
               return SameName(pair.to, column);
           }));
}

// Where the key says to which row of another table this one belongs, it has none of its own.
bool RowSet::HaveCommonKey() const
{
    // Details that refer to their master share the part of the key that names it, and this is no
    // key of their own. If instead all of the key is common, every row here would have the same
    // one, and there is room for a single row.
    bool const areOfOther
        = request.master ? !master.refers : request.areOfOther.value_or(updated.RefersByKey());
    return updated.KnowsKey() && !areOfOther && std::ranges::all_of(updated.Key(), [&](auto const& key) {
        return IsCommon(updated.SelectedName(key));
    });
}

std::vector<RowSource::Column> RowSet::Columns() const
{
    std::vector<Column> columns;
    auto const isNeeded = [&](std::string const& name) {
        auto const* const declared = updated.Declared(name);
        // A NOT NULL column that takes empty texts may be left empty, as Set() writes '' there.
        return declared && declared->notNull && !declared->HasEmptyTexts();
    };
    for (auto const& column : selected.columns)
        columns.emplace_back(DeclaredColumn(column)).canBeEmpty = !isNeeded(column.name);
    return columns;
}

int RowSet::ColumnOf(std::string_view name) const
{
    auto const& names = held.Columns();
    auto const found = std::ranges::find_if(names, [&](auto const& each) { return SameName(each, name); });
    return found == names.end() ? 0 : static_cast<int>(found - names.begin()) + 1;
}

// Reading

Value RowSet::Get(int row, int column) const
{
    bool const isRow = row >= 1 && row <= Count();
    // A wrong row gives nothing as long as there are rows. Without any, number 0 is read, which no
    // row has.
    if ((!isRow && Count() > 0) || column < 1)
        return {};
    auto const& values = Read(isRow ? held.NumberAt(row) : 0); // totals have a value without rows, too
    auto const index = static_cast<std::size_t>(column - 1);
    return index < values.size() ? values[index] : Value();
}

std::vector<Value> const& RowSet::Read(std::int64_t number) const
{
    if (auto const found = read.find(number); found != read.end())
        return found->second;
    static std::vector<Value> const nothing; // for now: who asks again gets the values
    if (!reader && !MakeReader())
        return nothing;
    // Emptied as a whole: what is on the screen is soon read again.
    if (read.size() >= mostRead)
        read.clear();
    reader->Reset();
    // The row is the last parameter; the totals before it were bound by MakeReader() and outlast
    // Reset().
    reader->Bind(reader->ParameterCount(), number);
    std::vector<Value> values;
    if (reader->Next())
        for (int column = 0; column < reader->ColumnCount(); ++column)
            values.push_back(reader->Get(column));
    // Asked before Reset(). A row that could not be read is not remembered, so the next Get()
    // tries again.
    bool const isStopped = values.empty() && !reader->IsDone();
    reader->Reset();
    return isStopped ? nothing : read[number] = std::move(values);
}

bool RowSet::MakeReader() const
{
    auto sql = "SELECT " + JoinedSql(held.Columns(), QuotedName);
    for (auto const& expression : expressions)
        sql += ", " + expression.text;
    // " any" has exactly one row, and the number stands in ON, not in WHERE. So there is a result
    // even when no row has the number: the columns are NULL, and the totals have their values.
    auto made = std::make_unique<Statement>(held.GetConnection(),
        sql + " FROM (SELECT 0 AS \" any\") LEFT JOIN " + held.Present() + " ON \" row\" = ?");
    int index = 0;
    for (auto const& expression : expressions) {
        // Totals are worked out once here and bound as values, not again for each row. If one is
        // interrupted, there is no reader, and the next Read() starts over.
        auto const totals = TotalsOf(expression);
        if (!totals)
            return false;
        for (auto const& total : *totals)
            made->Bind(++index, total);
    }
    reader = std::move(made);
    return true;
}

void RowSet::Forget()
{
    read.clear();
    // The totals are bound in the reader and would be out of date. Without any, it can be used
    // again as it is.
    if (std::ranges::any_of(expressions, [](auto const& each) { return !each.totals.empty(); }))
        reader.reset();
}

void RowSet::MoveTo(Connection& connection)
{
    // It was prepared on the former connection and has to go before the tables move. The values
    // already read stay true.
    reader.reset();
    held.MoveTo(connection);
}

std::optional<std::vector<Value>> RowSet::TotalsOf(SqlExpression const& expression) const
{
    std::vector<Value> totals;
    for (auto const& total : expression.totals) {
        Statement statement(held.GetConnection(), "SELECT " + total + " FROM " + held.Present());
        // A total that cannot be worked out still gets an empty value, so that the ones after it
        // keep their places.
        totals.push_back(statement.Next() ? statement.Get(0) : Value());
        if (statement.IsStopped())
            return {};
    }
    return totals;
}

int RowSet::SetExpressions(std::vector<std::string> const& wanted)
{
    expressions.clear();
    for (auto const& text : wanted) {
        std::string reason;
        auto const expression = vmExpressionToSql(text, held.Columns(), reason);
        bool const isSound = expression
            && Statement(held.GetConnection(), "SELECT " + expression->text + " FROM " + held.Present())
                   .IsValid();
        // A wrong expression becomes NULL instead of being left out, as the columns are counted:
        // with 4 held columns, the expressions are 5, 6 and so on.
        expressions.push_back(isSound ? *expression : SqlExpression { .text = "NULL" });
    }
    // Not Forget(), which keeps a reader without totals, and this one has the former expressions
    // in it.
    reader.reset();
    read.clear();
    return static_cast<int>(held.Columns().size()) + 1;
}

std::optional<Value> RowSet::Evaluate(
    std::string_view text, int row, int column, Value const& value, std::string& reason) const
{
    auto const& names = held.Columns();
    auto const expression = vmExpressionToSql(text, names, reason);
    if (!expression || row < 1 || row > Count())
        return {};
    // The column must be one of the held ones, or at() throws.
    auto const& changedName = names.at(static_cast<std::size_t>(column - 1));
    // The new value takes the place of the stored one under the same name, so the expression sees
    // it before anything is written.
    auto const columns = JoinedSql(names,
        [&](std::string const& name) { return (name == changedName ? "? AS " : "") + QuotedName(name); });
    Statement statement(held.GetConnection(),
        "SELECT " + expression->text + " FROM (SELECT " + columns + " FROM " + held.Present()
            + " WHERE \" row\" = ?)");
    int index = 0;
    auto const totals = TotalsOf(*expression);
    for (auto const& total : totals ? *totals : std::vector<Value>())
        statement.Bind(++index, total);
    // In the order of the text: the totals in the expression, then the value in the inner SELECT,
    // then the row. The totals still count the row with its old value.
    statement.Bind(index + 1, value).Bind(index + 2, held.NumberAt(row));
    if (totals && statement.Next())
        return statement.Get(0);
    reason = held.GetConnection().Failure();
    return {};
}

RowSource::Replacing RowSet::MayReplace(int row, int column) const
{
    auto const& names = held.Columns();
    if (row < 1 || row > Count() || column < 1 || column > std::ssize(names))
        return Replacing::freely;
    auto const& selectedName = names[static_cast<std::size_t>(column - 1)];
    if (updated.table && updated.StoredName(selectedName).empty())
        return Replacing::never; // it would only look as if it were stored
    auto const name = QuotedName(selectedName);
    Statement value(held.GetConnection(),
        "SELECT typeof(" + name + ") = 'blob', " + name + " FROM " + held.Present()
            + HeldRows::RowIs(held.NumberAt(row)));
    // The order matters: a blob is refused before it is asked whether the value is whole.
    return !value.Next()         ? Replacing::freely
        : value.Get(0).Integer() ? Replacing::never
        : value.IsWhole(1)       ? Replacing::freely
                                 : Replacing::onceAsked;
}

// Changing

std::string RowSet::Changes() const
{
    // What is joined from other tables is not stored and makes no change, except where no table
    // takes changes: then all columns count.
    if (!updated.table || updated.columns.empty())
        return held.Changes(held.Columns());
    std::vector<std::string> columns;
    for (auto const& column : updated.columns)
        columns.push_back(column.selected);
    return held.Changes(columns);
}

std::vector<RowSet::ChangedRow> RowSet::ChangedRows() const
{
    std::vector<ChangedRow> rows;
    // A row that has a former state but no present one was deleted.
    Statement changes(
        held.GetConnection(), "SELECT f.\" row\", r.\" row\" IS NULL" + Changes() + " ORDER BY f.\" row\"");
    while (changes.Next())
        rows.push_back({ changes.Get(0).Integer(), changes.Get(1).Integer() != 0 });
    return rows;
}

bool RowSet::IsChanged() const
{
    Statement changes(held.GetConnection(), "SELECT 1" + Changes());
    return changes.Next() || changes.IsStopped(); // then nobody knows, and it may be
}

void RowSet::Set(int row, int column, Value const& value)
{
    auto const& names = held.Columns();
    if (row < 1 || row > Count() || column < 1 || column > std::ssize(names))
        return;
    auto const& name = names[static_cast<std::size_t>(column - 1)];
    if (updated.table && updated.StoredName(name).empty())
        return;
    auto const* const declared = updated.Declared(name);
    // NULL would be refused by a column that must not be empty, so it gets '' if it takes that.
    bool const isBlank = value.IsMissing() && declared && declared->HasEmptyTexts();
    auto const number = held.NumberAt(row);
    // Before writing: afterwards the former value would be lost, and with it the change.
    held.Keep(number);
    held.Write(number, name, isBlank ? Value(std::string()) : value);
    Forget();
}

// What a new row begins with is no change, and whatever else is empty in the end gets its default from the
// table.
void RowSet::Insert(int before)
{
    // If the key is common to all rows, a second one would get the key of the first. So the new
    // row goes without the common values and those of its master once there are rows, or were
    // before Clear(), or if the master refers to it. Asked before the row is inserted, as that
    // changes Count().
    bool const hasOwnKey = HaveCommonKey() && (master.refers || Count() > 0 || isCleared);
    auto const number = held.Insert(before);
    // What is written later wins: the beginnings, then the constants of the columns, then the
    // common values, then those of the master.
    for (auto const& [column, value] : beginnings)
        held.Write(number, held.Columns()[static_cast<std::size_t>(column - 1)], value);
    for (auto const& column : updated.columns)
        if (!column.constant.empty())
            held.WriteSql(number, column.selected, column.constant);
    if (!hasOwnKey)
        for (auto const& [column, value] : request.common)
            held.Write(number, column, value);
    if (!hasOwnKey && master.number)
        for (auto const& pair : request.master->columns)
            held.WriteSql(number, pair.to,
                "(SELECT " + QuotedName(pair.from) + " FROM " + master.table + HeldRows::RowIs(master.number)
                    + ')');
    // Kept only now, so that all this belongs to its former state and Changes() does not report
    // it.
    held.Keep(number);
    Forget();
}

void RowSet::Delete(int row)
{
    if (row < 1 || row > Count())
        return;
    held.Delete(held.NumberAt(row));
    Forget();
}

void RowSet::TakeBack(int row)
{
    if (row < 1 || row > Count())
        return;
    held.TakeBack(held.NumberAt(row));
    Forget();
}

void RowSet::Clear()
{
    held.Clear();
    // New rows no longer take values from the master, and BelongsTo() says no. Since Count() is 0
    // again, isCleared tells Insert() that a common key has been used already.
    master.number = 0;
    isCleared = true;
    Forget();
}
