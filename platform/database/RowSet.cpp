#include "platform/database/RowSet.h"

#include "platform/CodePage.h"

#include <algorithm>

namespace {

constexpr std::size_t mostRead = 300; // rows that are kept in memory

// The type that makes SQLite treat values as it does in the table that they come from.
std::string_view AffinityOf(std::string_view declaredType)
{
    constexpr std::pair<std::string_view, std::string_view> words[]
        = { { "int", "INTEGER" }, { "char", "TEXT" }, { "clob", "TEXT" }, { "text", "TEXT" },
              { "blob", "BLOB" }, { "real", "REAL" }, { "floa", "REAL" }, { "doub", "REAL" } };
    auto const type = lowerName(declaredType);
    auto const found = std::ranges::find_if(
        words, [&](auto const& word) { return type.find(word.first) != std::string::npos; });
    return type.empty() ? "BLOB" : found == std::end(words) ? "NUMERIC" : found->second;
}

std::string Joined(std::vector<std::string> const& names, auto const& write)
{
    std::string joined;
    for (auto const& name : names)
        joined += (joined.empty() ? "" : ", ") + write(name);
    return joined;
}

bool IsComparison(std::string_view text)
{
    constexpr std::string_view comparisons[] = { "=", "<>", "<", "<=", ">", ">=", "like", "is" };
    return std::ranges::find(comparisons, lowerName(text)) != std::end(comparisons);
}

}

RowSet::RowSet(Ref<Connection> shared, SelectedColumns columns)
    : connection(std::move(shared))
    , selected(std::move(columns))
{
    static int made = 0;
    auto const number = std::to_string(++made);
    table = "temp.rows_" + number;
    former = "temp.former_" + number;
    for (auto const& column : selected.columns)
        names.push_back(column.name);
}

RowSet::~RowSet()
{
    reader.reset();
    connection->Run("DROP TABLE IF EXISTS " + table + "; DROP TABLE IF EXISTS " + former);
}

std::unique_ptr<RowSet> RowSet::Retrieve(
    Connection& connection, RowRequest const& request, std::string& reason)
{
    auto columns = vmSelectedColumns(connection, request.select, reason);
    if (!columns)
        return {};
    std::unique_ptr<RowSet> rows(new RowSet(connection.shared_from_this(), std::move(*columns)));
    if (rows->Fill(request))
        return rows;
    reason = rows->connection->Failure();
    return {};
}

bool RowSet::Fill(RowRequest const& request)
{
    std::string columns = "(\" row\" INTEGER PRIMARY KEY";
    for (auto const& column : selected.columns)
        columns += ", " + QuotedName(column.name) + ' ' + std::string(AffinityOf(column.type));
    columns += ')';
    if (!connection->Run("CREATE TABLE " + table + columns + "; CREATE TABLE " + former + columns))
        return false;

    auto sql = "INSERT INTO " + table + '(' + Joined(names, QuotedName) + ") SELECT * FROM "
        + AsTable(request.select);
    for (auto const& condition : request.conditions)
        if (IsComparison(condition.comparison))
            sql += (&condition == request.conditions.data() ? " WHERE " : " AND ")
                + QuotedName(condition.column) + ' ' + condition.comparison + " ?";
    Statement insert(*connection, sql);
    if (!insert.IsValid())
        return false;
    int index = 0;
    for (std::size_t i = 0; i < selected.arguments.size(); ++i)
        insert.Bind(++index, i < request.arguments.size() ? request.arguments[i] : Value());
    for (auto const& condition : request.conditions)
        if (IsComparison(condition.comparison))
            insert.Bind(++index, condition.value);
    if (!insert.Run())
        return false;
    lastNumber = insert.ChangedRows();
    order.Reset(insert.ChangedRows());
    return true;
}

std::vector<RowSource::Column> RowSet::Columns() const
{
    std::vector<Column> columns;
    for (auto const& column : selected.columns)
        columns.push_back({ column.name, TypeText(column) });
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
    if (row < 1 || row > Count() || column < 1)
        return {};
    auto const& values = Read(row);
    auto const index = static_cast<std::size_t>(column - 1);
    return index < values.size() ? values[index] : Value();
}

std::vector<Value> const& RowSet::Read(int row) const
{
    auto const number = order.At(row);
    if (auto const found = read.find(number); found != read.end())
        return found->second;
    if (!reader)
        MakeReader();
    if (read.size() >= mostRead)
        read.clear();
    auto& values = read[number];
    reader->Reset();
    reader->Bind(reader->ParameterCount(), number);
    if (reader->Next())
        for (int column = 0; column < reader->ColumnCount(); ++column)
            values.push_back(reader->Get(column));
    reader->Reset();
    return values;
}

void RowSet::MakeReader() const
{
    auto sql = "SELECT " + Joined(names, QuotedName);
    for (auto const& expression : expressions)
        sql += ", " + expression.text;
    reader = std::make_unique<Statement>(*connection, sql + " FROM " + table + " WHERE \" row\" = ?");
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
    auto const columns = Joined(names,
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

// Changing

void RowSet::KeepFormer(std::int64_t number)
{
    if (!inserted.contains(number) && !changed.contains(number))
        Statement(*connection, "INSERT INTO " + former + " SELECT * FROM " + table + " WHERE \" row\" = ?")
            .Bind(1, number)
            .Run();
}

void RowSet::Set(int row, int column, Value const& value)
{
    if (row < 1 || row > Count() || column < 1 || column > static_cast<int>(names.size()))
        return;
    auto const number = order.At(row);
    KeepFormer(number);
    Statement(*connection,
        "UPDATE " + table + " SET " + QuotedName(names[static_cast<std::size_t>(column - 1)])
            + " = ? WHERE \" row\" = ?")
        .Bind(1, value)
        .Bind(2, number)
        .Run();
    if (!inserted.contains(number))
        changed.insert(number);
    Forget();
}

void RowSet::Insert(int before)
{
    Statement(*connection, "INSERT INTO " + table + "(\" row\") VALUES (?)").Bind(1, ++lastNumber).Run();
    order.Insert(before >= 1 && before <= Count() ? before : Count() + 1, lastNumber);
    inserted.insert(lastNumber);
    Forget();
}

void RowSet::Delete(int row)
{
    if (row < 1 || row > Count())
        return;
    auto const number = order.At(row);
    KeepFormer(number);
    Statement(*connection, "DELETE FROM " + table + " WHERE \" row\" = ?").Bind(1, number).Run();
    order.Delete(row);
    changed.erase(number);
    if (inserted.erase(number) == 0)
        deleted.insert(number);
    Forget();
}

void RowSet::Clear()
{
    connection->Run("DELETE FROM " + table + "; DELETE FROM " + former);
    order.Reset(0);
    for (auto* const numbers : { &deleted, &changed, &inserted })
        numbers->clear();
    Forget();
}
