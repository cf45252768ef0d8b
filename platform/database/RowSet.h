#pragma once

#include "platform/database/ColumnPairs.h"
#include "platform/database/RowOrder.h"
#include "platform/database/RowSource.h"
#include "platform/database/SqlExpression.h"
#include "platform/database/Tables.h"

#include <map>
#include <memory>
#include <set>
#include <utility>

struct Condition {
    std::string column, comparison; // =, <>, <, <=, >, >=, like, is, is not
    Value value;
};

RowSource::Column DeclaredColumn(SelectedColumn const&);

class RowSet;

// The row to which a detail belongs.
struct MasterRow {
    RowSet const* rows = nullptr;
    int row = 0;
    ColumnPairs columns;
};

struct RowRequest {
    std::string select;
    std::vector<Value> arguments; // of the SELECT
    std::vector<Condition> conditions; // for what it gives
    std::vector<std::pair<std::string, Value>>
        common; // columns in which all rows have the same, new ones too
    std::optional<MasterRow> master; // only what belongs to it
    std::string updateTable; // that takes the changes; empty: none does
};

// The rows that a SELECT gave. They lie in a table of the connection's own, where they are changed and summed
// up until they are stored. A second one keeps how those rows were that have changed, have gone or are new.
// Rows and columns count from 1.
class RowSet final : public RowSource {
public:
    static std::unique_ptr<RowSet> Retrieve(Connection&, RowRequest, std::string& reason);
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
    void TakeBack(int row); // what was changed in it; a new one is as nobody had touched it
    void Clear() override; // forgets them; the tables keep theirs
    Replacing MayReplace(int row, int column) const override;
    bool IsChanged() const override; // new rows that nobody touched are no changes

    int SetExpressions(std::vector<std::string> const&) override;
    std::optional<Value> Evaluate(
        std::string_view expression, int row, int column, Value const&, std::string& reason) const override;

    void StoreIn(std::string_view table);
    bool BelongsTo(RowSet const& master, int row) const;
    // Rows that went with what was stored, one after the other.
    std::vector<int> TakeGone() { return std::exchange(gone, {}); }

private:
    friend class JoinedRows;
    friend class RowRefresh;
    friend class RowStoring;
    friend struct StoringStep;

    RowSet(Ref<Connection>, SelectedColumns, RowRequest);
    bool Fill();
    std::vector<Value> const& Read(std::int64_t number) const;
    void MakeReader() const;
    void Forget(); // what was read
    std::vector<Value> TotalsOf(SqlExpression const&) const;

    // Those of the table that takes the changes. A column that was selected twice is written once.
    struct StoredColumn {
        std::string name, selected; // in the table, and among the rows
        std::string constant; // that new rows begin with
    };
    std::string StoredName(std::string_view column) const; // empty: it is not written
    std::string SelectedName(std::string_view stored) const; // the other way round
    TableColumn const* Declared(std::string_view column) const; // null: it is not written
    bool KnowsKey() const; // of its rows: they can be found again
    std::string SameKey(std::string const& rows) const; // a row of the table "t" is the one that is here
    std::string TargetTable() const { return "main." + QuotedName(target->name); }
    bool ReferBy(std::vector<std::string> const& columns, RowSet const& other) const;
    bool HaveKey(std::vector<std::string> const& columns) const;
    std::string MasterCondition();
    bool ReadsOneTableOnce() const;
    void FindStrangers();

    static std::string RowIs(std::int64_t number) { return " WHERE \" row\" = " + std::to_string(number); }
    void KeepFormer(std::int64_t number);
    void Write(std::int64_t number, std::string_view column, Value const&);
    std::string Changes() const; // from what a SELECT reads them: "f" is as it was, "r" as it is or missing
    std::string Differs() const;

    Ref<Connection> connection;
    SelectedColumns selected;
    RowRequest const request;
    std::vector<std::string> names; // of the columns
    std::string table, former; // names of both tables
    RowOrder order; // numbers of the rows
    std::int64_t lastNumber = 0;
    std::set<std::int64_t> inserted;
    std::vector<int> gone;

    std::string updateTable;
    std::optional<Table> target; // that one, if it could be read
    std::vector<StoredColumn> stored;
    bool isPlain = false; // each row comes from one of the table, and no other one does
    std::set<std::string> strangers; // columns that have their values from other rows than the key

    struct {
        std::string table; // of the master's rows
        std::int64_t number = 0; // of the one; 0: there is no master
        bool comesFirst = true; // the details refer to it, and not it to its detail
        bool isDeclared = false; // the database knows which one refers to the other
    } master;

    std::vector<SqlExpression> expressions;
    mutable std::unique_ptr<Statement> reader; // of one row
    mutable std::map<std::int64_t, std::vector<Value>> read; // rows that were asked for lately
};
