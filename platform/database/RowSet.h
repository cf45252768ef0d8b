#pragma once

#include "platform/database/Expressions.h"
#include "platform/database/RowOrder.h"
#include "platform/database/RowSource.h"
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
class RowSet final : public RowSource {
public:
    static std::unique_ptr<RowSet> Retrieve(Connection&, RowRequest const&, std::string& reason);
    ~RowSet();
    RowSet(RowSet const&) = delete;
    RowSet& operator=(RowSet const&) = delete;

    std::vector<Column> Columns() const override;
    int Count() const override { return order.Count(); }
    int ColumnOf(std::string_view name) const override;
    Value Get(int row, int column) const override;
    void Set(int row, int column, Value const&) override;
    void Insert(int before) override;
    void Delete(int row) override;
    void Clear() override; // forgets them; the tables keep theirs
    bool IsChanged() const override { return !changed.empty() || !deleted.empty() || !inserted.empty(); }

    int SetExpressions(std::vector<std::string> const&) override;
    std::optional<Value> Evaluate(
        std::string_view expression, int row, int column, Value const&, std::string& reason) const override;
    [[nodiscard]] bool Update(std::string_view table, std::string& reason) override;

private:
    using Numbers = std::set<std::int64_t>;

    RowSet(Ref<Connection>, SelectedColumns);
    bool Fill(RowRequest const&);
    std::vector<Value> const& Read(int row) const;
    void MakeReader() const;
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
    mutable std::unique_ptr<Statement> reader; // of one row
    mutable std::map<std::int64_t, std::vector<Value>> read; // rows that were asked for lately
};
