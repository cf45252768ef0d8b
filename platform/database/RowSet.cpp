#include "platform/database/RowSet.h"

#include "platform/CodePage.h"

#include <algorithm>

namespace {

constexpr std::size_t mostRead = 300; // rows that are kept in memory

bool IsComparison(std::string_view text)
{
    constexpr std::string_view comparisons[] = { "=", "<>", "<", "<=", ">", ">=", "like", "is", "is not" };
    return std::ranges::find(comparisons, lowerName(text)) != std::end(comparisons);
}

// Days and times are compared as such, however they are written there: a day alone is the whole day.
std::string ComparedColumn(std::vector<SelectedColumn> const& columns, Condition const& condition)
{
    auto const name = QuotedName(condition.column);
    if (condition.value.IsMissing()) // so is an empty text
        return "nullif(" + name + ", '')";
    auto const* const date = std::get_if<DateTime>(&condition.value);
    if (!date)
        return name;
    auto const known = std::ranges::find_if(
        columns, [&](SelectedColumn const& column) { return sameName(column.name, condition.column); });
    auto const written = known == columns.end() || known->dateForm.empty()
        ? name
        : "storeddate(" + name + ", '" + known->dateForm + "')";
    std::string const part = !date->time ? "date" : date->date ? "datetime" : "time";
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
    : connection(std::move(shared))
    , selected(std::move(columns))
    , request(std::move(asked))
{
    static int made = 0;
    auto const number = std::to_string(++made);
    table = "temp.\" rows " + number + '"'; // no table of the database has such a name
    former = "temp.\" former " + number + '"';
    for (auto const& column : selected.columns)
        names.push_back(column.name);
}

RowSet::~RowSet()
{
    reader.reset();
    connection->Run("DROP TABLE IF EXISTS " + table + "; DROP TABLE IF EXISTS " + former);
}

std::unique_ptr<RowSet> RowSet::Retrieve(Connection& connection, RowRequest request, std::string& reason)
{
    auto columns = vmSelectedColumns(connection, request.select, reason);
    if (!columns)
        return {};
    FindDateForms(connection, *columns);
    std::unique_ptr<RowSet> rows(
        new RowSet(connection.shared_from_this(), std::move(*columns), std::move(request)));
    if (rows->Fill())
        return rows;
    reason = rows->connection->Failure();
    return {};
}

bool RowSet::Fill()
{
    std::string columns = "(\" row\" INTEGER PRIMARY KEY";
    for (auto const& column : selected.columns)
        columns += ", " + QuotedName(column.name) + ' ' + std::string(AffinityOf(column.type));
    columns += ')';
    if (!connection->Run("CREATE TABLE " + table + columns + "; CREATE TABLE " + former + columns))
        return false;
    StoreIn(request.updateTable);

    std::vector<std::string> conditions;
    std::vector<Value> values = request.arguments;
    values.resize(selected.arguments.size());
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
    auto const condition = JoinedSql(
        conditions, [](auto const& each) { return each; }, " AND ");
    auto const columnsOfRow = '(' + JoinedSql(names, QuotedName) + ')';
    Statement insert(*connection,
        "INSERT INTO " + table + columnsOfRow + R"( WITH " all")" + columnsOfRow + " AS "
            + AsTable(request.select) + R"( SELECT * FROM " all")"
            + (condition.empty() ? "" : " WHERE " + condition));
    if (!insert.IsValid())
        return false;
    for (std::size_t i = 0; i < values.size(); ++i)
        insert.Bind(static_cast<int>(i) + 1, values[i]);
    Statement reading(*connection, "SELECT 1 FROM main.sqlite_schema");
    reading.Next(); // until it ends, nobody else changes a row
    if (!insert.Run())
        return false;
    lastNumber = insert.ChangedRows();
    order.Reset(insert.ChangedRows());
    isPlain = ReadsOneTableOnce();
    if (!isPlain)
        FindStrangers();
    return true;
}

// The plan of SQLite has a line for each time that it reads a table. The words of a SELECT do not tell it:
// they may name a view.
bool RowSet::ReadsOneTableOnce() const
{
    Statement plan(*connection, "EXPLAIN QUERY PLAN " + request.select);
    int times = 0;
    while (plan.Next())
        times += plan.Text(3).starts_with("SCAN") || plan.Text(3).starts_with("SEARCH");
    return plan.IsDone() && times == 1;
}

// A SELECT may join a table to itself, or add the rows of another one.
void RowSet::FindStrangers()
{
    if (!KnowsKey())
        return;
    std::vector<SelectedColumn> columns;
    std::ranges::copy_if(selected.columns, std::back_inserter(columns),
        [&](SelectedColumn const& column) { return sameName(column.table, updateTable); });
    Statement differences(*connection,
        "SELECT max(t." + QuotedName(target->key.front()) + " IS NULL), "
            + JoinedSql(columns,
                [](SelectedColumn const& column) {
                    return "max(r." + QuotedName(column.name) + " IS NOT t." + QuotedName(column.column)
                        + ')';
                })
            + " FROM " + table + " AS r LEFT JOIN " + TargetTable() + " AS t ON " + SameKey("r") + " WHERE "
            + JoinedSql(
                target->key,
                [&](std::string const& key) { return "r." + QuotedName(SelectedName(key)) + " IS NOT NULL"; },
                " AND "));
    if (!differences.Next())
        return;
    bool const isElsewhere = differences.Get(0).Integer() != 0;
    for (int i = 0; i < std::ssize(columns); ++i)
        if (isElsewhere || differences.Get(i + 1).Integer() != 0)
            strangers.insert(columns[static_cast<std::size_t>(i)].name);
    if (!strangers.empty())
        StoreIn(updateTable);
}

void RowSet::StoreIn(std::string_view name)
{
    updateTable = name;
    target = vmLoadTable(*connection, updateTable);
    stored.clear();
    if (!target)
        return;
    for (auto const& column : selected.columns) {
        if (sameName(column.table, updateTable) && !IsOfChangedRow(selected, column, *target))
            strangers.insert(column.name);
        auto const known = std::ranges::find_if(
            target->columns, [&](TableColumn const& each) { return sameName(each.name, column.column); });
        if (sameName(column.table, updateTable) && !strangers.contains(column.name)
            && known != target->columns.end() && !known->isGenerated
            && std::ranges::find(stored, known->name, &StoredColumn::name) == stored.end())
            stored.push_back({ known->name, column.name, known->constant });
    }
}

// Masters and details

std::string RowSet::StoredName(std::string_view column) const
{
    auto const found = std::ranges::find_if(
        stored, [&](StoredColumn const& each) { return sameName(each.selected, column); });
    return found == stored.end() ? std::string() : found->name;
}

std::string RowSet::SelectedName(std::string_view column) const
{
    auto const found
        = std::ranges::find_if(stored, [&](StoredColumn const& each) { return sameName(each.name, column); });
    return found == stored.end() ? std::string() : found->selected;
}

TableColumn const* RowSet::Declared(std::string_view column) const
{
    auto const name = StoredName(column);
    return name.empty() ? nullptr : &*std::ranges::find(target->columns, name, &TableColumn::name);
}

bool RowSet::KnowsKey() const
{
    return target && !target->key.empty()
        && std::ranges::none_of(target->key, [&](auto const& key) { return SelectedName(key).empty(); });
}

std::string RowSet::SameKey(std::string const& rows) const
{
    return JoinedSql(
        target->key,
        [&](std::string const& column) {
            return "t." + QuotedName(column) + " = " + rows + '.' + QuotedName(SelectedName(column));
        },
        " AND ");
}

// Whether these columns refer to rows of the other table, or are the key of this one.
bool RowSet::ReferBy(std::vector<std::string> const& columns, RowSet const& other) const
{
    return target && other.target && std::ranges::any_of(target->foreignKeys, [&](ForeignKey const& key) {
        return sameName(key.table, other.target->name)
            && std::ranges::all_of(key.columns, [&](auto const& name) {
                   return std::ranges::any_of(
                       columns, [&](auto const& each) { return sameName(each, name); });
               });
    });
}

bool RowSet::HaveKey(std::vector<std::string> const& columns) const
{
    return target && !target->key.empty() && std::ranges::all_of(target->key, [&](auto const& name) {
        return std::ranges::any_of(columns, [&](auto const& each) { return sameName(each, name); });
    });
}

// Details that are new belong to their master from the beginning, and others to what is stored of it.
std::string RowSet::MasterCondition()
{
    auto const& [rows, row, columns] = *request.master;
    if (row < 1 || row > rows->Count())
        return "0";
    master.table = rows->table;
    master.number = rows->order.At(row);
    std::vector<std::string> ofMaster, ofDetail;
    for (auto const& pair : columns) {
        ofMaster.push_back(rows->StoredName(pair.from));
        ofDetail.push_back(StoredName(pair.to));
    }
    bool const refersToMaster = ReferBy(ofDetail, *rows), isReferredTo = rows->ReferBy(ofMaster, *this);
    master.isDeclared = refersToMaster || isReferredTo;
    master.comesFirst = refersToMaster || (!isReferredTo && (rows->HaveKey(ofMaster) || !HaveKey(ofDetail)));
    if (master.comesFirst && rows->inserted.contains(master.number))
        return "0";
    bool const isChanged
        = Statement(*connection, "SELECT 1 FROM " + rows->former + RowIs(master.number)).Next();
    auto const& from = master.comesFirst && isChanged ? rows->former : rows->table;
    return JoinedSql(
        columns,
        [&](ColumnPair const& pair) {
            return QuotedName(pair.to) + " = (SELECT " + QuotedName(pair.from) + " FROM " + from
                + RowIs(master.number) + ')';
        },
        " AND ");
}

bool RowSet::BelongsTo(RowSet const& other, int row) const
{
    return row >= 1 && row <= other.Count() && master.table == other.table
        && master.number == other.order.At(row);
}

std::vector<RowSource::Column> RowSet::Columns() const
{
    std::vector<Column> columns;
    auto const isNeeded = [&](std::string const& name) {
        auto const* const declared = Declared(name);
        return declared && declared->notNull && !declared->HasEmptyTexts();
    };
    for (auto const& column : selected.columns)
        columns.emplace_back(DeclaredColumn(column)).canBeEmpty = !isNeeded(column.name);
    return columns;
}

int RowSet::ColumnOf(std::string_view name) const
{
    auto const found = std::ranges::find_if(names, [&](auto const& each) { return sameName(each, name); });
    return found == names.end() ? 0 : static_cast<int>(found - names.begin()) + 1;
}

// Reading

Value RowSet::Get(int row, int column) const
{
    bool const isRow = row >= 1 && row <= Count();
    if ((!isRow && Count() > 0) || column < 1)
        return {};
    auto const& values = Read(isRow ? order.At(row) : 0); // totals have a value without rows, too
    auto const index = static_cast<std::size_t>(column - 1);
    return index < values.size() ? values[index] : Value();
}

std::vector<Value> const& RowSet::Read(std::int64_t number) const
{
    if (auto const found = read.find(number); found != read.end())
        return found->second;
    if (!reader)
        MakeReader();
    if (read.size() >= mostRead)
        read.clear();
    reader->Reset();
    reader->Bind(reader->ParameterCount(), number);
    std::vector<Value> values;
    if (reader->Next())
        for (int column = 0; column < reader->ColumnCount(); ++column)
            values.push_back(reader->Get(column));
    bool const isStopped = values.empty() && !reader->IsDone();
    reader->Reset();
    static std::vector<Value> const nothing; // for now: who asks again gets the values
    return isStopped ? nothing : read[number] = std::move(values);
}

void RowSet::MakeReader() const
{
    auto sql = "SELECT " + JoinedSql(names, QuotedName);
    for (auto const& expression : expressions)
        sql += ", " + expression.text;
    reader = std::make_unique<Statement>(
        *connection, sql + " FROM (SELECT 0 AS \" any\") LEFT JOIN " + table + " ON \" row\" = ?");
    int index = 0;
    for (auto const& expression : expressions)
        for (auto const& total : TotalsOf(expression))
            reader->Bind(++index, total);
}

void RowSet::Forget()
{
    read.clear();
    if (std::ranges::any_of(expressions, [](auto const& each) { return !each.totals.empty(); }))
        reader.reset();
}

std::vector<Value> RowSet::TotalsOf(SqlExpression const& expression) const
{
    std::vector<Value> totals;
    for (auto const& total : expression.totals) {
        Statement statement(*connection, "SELECT " + total + " FROM " + table);
        totals.push_back(statement.Next() ? statement.Get(0) : Value());
    }
    return totals;
}

int RowSet::SetExpressions(std::vector<std::string> const& wanted)
{
    expressions.clear();
    for (auto const& text : wanted) {
        std::string reason;
        auto const expression = vmExpressionToSql(text, names, reason);
        bool const isSound
            = expression && Statement(*connection, "SELECT " + expression->text + " FROM " + table).IsValid();
        expressions.push_back(isSound ? *expression : SqlExpression { .text = "NULL" });
    }
    reader.reset();
    read.clear();
    return static_cast<int>(names.size()) + 1;
}

std::optional<Value> RowSet::Evaluate(
    std::string_view text, int row, int column, Value const& value, std::string& reason) const
{
    auto const expression = vmExpressionToSql(text, names, reason);
    if (!expression || row < 1 || row > Count())
        return {};
    auto const& changedName = names.at(static_cast<std::size_t>(column - 1));
    auto const columns = JoinedSql(names,
        [&](std::string const& name) { return (name == changedName ? "? AS " : "") + QuotedName(name); });
    Statement statement(*connection,
        "SELECT " + expression->text + " FROM (SELECT " + columns + " FROM " + table
            + " WHERE \" row\" = ?)");
    int index = 0;
    for (auto const& total : TotalsOf(*expression))
        statement.Bind(++index, total);
    statement.Bind(index + 1, value).Bind(index + 2, order.At(row));
    if (statement.Next())
        return statement.Get(0);
    reason = connection->Failure();
    return {};
}

RowSource::Replacing RowSet::MayReplace(int row, int column) const
{
    if (row < 1 || row > Count() || column < 1 || column > static_cast<int>(names.size()))
        return Replacing::freely;
    if (target && StoredName(names[static_cast<std::size_t>(column - 1)]).empty())
        return Replacing::never; // it would only look as if it were stored
    auto const name = QuotedName(names[static_cast<std::size_t>(column - 1)]);
    Statement value(*connection,
        "SELECT typeof(" + name + ") = 'blob', " + name + " FROM " + table + RowIs(order.At(row)));
    return !value.Next()         ? Replacing::freely
        : value.Get(0).Integer() ? Replacing::never
        : value.IsWhole(1)       ? Replacing::freely
                                 : Replacing::onceAsked;
}

// Changing

std::string RowSet::Differs() const
{
    auto const differs
        = [](std::string const& name) { return "r." + QuotedName(name) + " IS NOT f." + QuotedName(name); };
    return target && !stored.empty() ? JoinedSql(
               stored, [&](auto const& column) { return differs(column.selected); }, " OR ")
                                     : JoinedSql(names, differs, " OR ");
}

std::string RowSet::Changes() const
{
    return " FROM " + former + " AS f LEFT JOIN " + table
        + " AS r ON r.\" row\" = f.\" row\" WHERE r.\" row\" IS NULL OR " + Differs();
}

bool RowSet::IsChanged() const { return Statement(*connection, "SELECT 1" + Changes()).Next(); }

void RowSet::KeepFormer(std::int64_t number)
{
    connection->Run("INSERT OR IGNORE INTO " + former + " SELECT * FROM " + table + RowIs(number));
}

void RowSet::Write(std::int64_t number, std::string_view column, Value const& value)
{
    Statement(*connection, "UPDATE " + table + " SET " + QuotedName(column) + " = ?" + RowIs(number))
        .Bind(1, value)
        .Run();
}

void RowSet::Set(int row, int column, Value const& value)
{
    if (row < 1 || row > Count() || column < 1 || column > static_cast<int>(names.size()))
        return;
    auto const& name = names[static_cast<std::size_t>(column - 1)];
    if (target && StoredName(name).empty())
        return;
    auto const* const declared = Declared(name);
    bool const isBlank = value.IsMissing() && declared && declared->HasEmptyTexts();
    KeepFormer(order.At(row));
    Write(order.At(row), name, isBlank ? Value(std::string()) : value);
    Forget();
}

// What a new row begins with is no change, and whatever else is empty in the end gets its default from the
// table.
void RowSet::Insert(int before)
{
    auto const number = ++lastNumber;
    connection->Run("INSERT INTO " + table + "(\" row\") VALUES (" + std::to_string(number) + ')');
    auto const begin = [&](std::string const& column, std::string const& value) {
        connection->Run("UPDATE " + table + " SET " + QuotedName(column) + " = " + value + RowIs(number));
    };
    for (auto const& column : stored)
        if (!column.constant.empty())
            begin(column.selected, column.constant);
    for (auto const& [column, value] : request.common)
        Write(number, column, value);
    if (master.number && master.comesFirst)
        for (auto const& pair : request.master->columns)
            begin(pair.to,
                "(SELECT " + QuotedName(pair.from) + " FROM " + master.table + RowIs(master.number) + ')');
    KeepFormer(number);
    order.Insert(before >= 1 && before <= Count() ? before : Count() + 1, number);
    inserted.insert(number);
    Forget();
}

void RowSet::Delete(int row)
{
    if (row < 1 || row > Count())
        return;
    auto const number = order.At(row);
    KeepFormer(number);
    connection->Run("DELETE FROM " + table + RowIs(number));
    if (inserted.erase(number))
        connection->Run("DELETE FROM " + former + RowIs(number));
    order.Delete(row);
    Forget();
}

void RowSet::TakeBack(int row)
{
    if (row < 1 || row > Count())
        return;
    connection->Run("INSERT OR REPLACE INTO " + table + " SELECT * FROM " + former + RowIs(order.At(row)));
    Forget();
}

void RowSet::Clear()
{
    connection->Run("DELETE FROM " + table + "; DELETE FROM " + former);
    order.Reset(0);
    inserted.clear();
    master.number = 0;
    Forget();
}
