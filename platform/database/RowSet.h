#pragma once

#include "platform/database/Expressions.h"
#include "platform/database/RowOrder.h"
#include "platform/database/Tables.h"

#include <map>
#include <memory>
#include <set>

struct Condition {
    std::string column, comparison; // =, <>, <, <=, >, >=, like
    Value value;
};

struct RowRequest {
    std::string select;
    std::vector<Value> arguments; // of the SELECT
    std::vector<Condition> conditions; // for what it gives
};

// The rows that a SELECT gave. They lie in a table of the connection's own, where they are changed and summed
// up until they are stored. Rows and columns count from 1.
class RowSet {
public:
    static std::unique_ptr<RowSet> Retrieve(Ref<Connection>, RowRequest const&, std::string& reason);
    ~RowSet();
    RowSet(RowSet const&) = delete;
    RowSet& operator=(RowSet const&) = delete;

    std::vector<SelectedColumn> const& Columns() const { return selected.columns; }
    int ColumnOf(std::string_view name) const; // 0: there is none
    int Count() const { return order.Count(); }

    Value Get(int row, int column);
    void Set(int row, int column, Value const&);
    void Insert(int before); // an empty row; 0: at the end
    void Delete(int row);
    bool IsChanged() const { return !changed.empty() || !deleted.empty() || !inserted.empty(); }

    // Expressions that are worked out for each row, as further columns. Gives the first one's number; one
    // that makes no sense gives missing values.
    int AddExpressions(std::vector<std::string> const&);
    // With another value in the row. None: it cannot be worked out, and the reason is a sentence.
    std::optional<Value> Evaluate(
        std::string_view expression, int row, int column, Value const&, std::string& reason);

    // Stores all changes in the table, or none of them.
    [[nodiscard]] bool Update(std::string_view table, std::string& reason);

private:
    using Numbers = std::set<std::int64_t>;

    RowSet(Ref<Connection>, SelectedColumns);
    bool Fill(RowRequest const&);
    std::vector<Value> const& Read(int row);
    void MakeReader();
    void Forget(); // what was read
    std::vector<Value> TotalsOf(SqlExpression const&) const;

    void KeepFormer(std::int64_t number);

    Ref<Connection> connection;
    SelectedColumns selected;
    std::vector<std::string> names; // of the columns
    std::string table, former; // names of both tables: as the rows are, and as those were that have changed
    RowOrder order;
    std::int64_t lastNumber = 0;
    Numbers changed, deleted, inserted;

    std::vector<SqlExpression> expressions;
    std::unique_ptr<Statement> reader; // of one row
    std::map<std::int64_t, std::vector<Value>> read; // rows that were asked for lately
};
