#pragma once

#include "platform/database/ColumnPairs.h"
#include "platform/database/HeldRows.h"
#include "platform/database/RowSource.h"
#include "platform/database/SqlExpression.h"
#include "platform/database/UpdatedTable.h"

#include <map>
#include <memory>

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
    std::optional<bool>
        areOfOther; // by `common`, they belong to a row of another table; none: their own table tells
    std::optional<MasterRow> master; // only what belongs to it
    std::string updateTable; // that takes the changes; empty: none does
};

// The rows that a SELECT gave, to be changed, summed up and stored.
class RowSet final : public RowSource {
public:
    static std::unique_ptr<RowSet> Retrieve(Connection&, RowRequest, std::string& reason);

    std::vector<Column> Columns() const override;
    int Count() const override { return held.Count(); }
    int ColumnOf(std::string_view name) const override;
    Value Get(int row, int column) const override;
    void Set(int row, int column, Value const&) override;
    void Insert(int before) override;
    void BeginNewWith(int column, Value const& value) override { beginnings[column] = value; }
    void Delete(int row) override;
    void TakeBack(int row); // what was changed in it; a new one is as nobody had touched it
    void Clear() override; // forgets them; the tables keep theirs
    Replacing MayReplace(int row, int column) const override;
    bool IsLink(std::string_view column) const override { return IsCommon(column) && !master.refers; }
    bool AreForReading() const override { return updated.table && !updated.KnowsKey(); }
    bool IsChanged() const override; // new rows that nobody touched are no changes

    int SetExpressions(std::vector<std::string> const&) override;
    std::optional<Value> Evaluate(
        std::string_view expression, int row, int column, Value const&, std::string& reason) const override;

    void StoreIn(std::string_view table);
    bool BelongsTo(RowSet const& master, int row) const;
    bool HaveCommonKey() const; // as in a form beside the list of its own table: there is one of them at most
    // Rows that went with what was stored, one after the other.
    std::vector<int> TakeGone() { return held.TakeDropped(); }

    // For those that store what has changed

    HeldRows& Held() { return held; }
    HeldRows const& Held() const { return held; }
    void Forget(); // what was read of them
    void MoveTo(Connection&); // to the file of the same name; else they stay where they are
    struct ChangedRow {
        std::int64_t number;
        bool isDeleted;
    };
    std::vector<ChangedRow> ChangedRows() const; // in the order of their numbers
    UpdatedTable const& Updated() const { return updated; }
    RowRequest const& Request() const { return request; }
    SelectedColumns const& Selected() const { return selected; }
    bool IsPlain() const { return isPlain; } // each row comes from one of the table, and no other one does
    struct Master {
        std::string table; // in which its row is held
        std::int64_t number = 0; // of the row; 0: there is no master
        bool refers = false; // to its detail; else the details refer to it
        std::optional<ForeignKey> reference; // by which; none: they only have a value in common
        bool isUndeclared = false; // only the form knows that one needs the other
    };
    Master const& GetMaster() const { return master; }

private:
    RowSet(Ref<Connection>, SelectedColumns, RowRequest);
    bool Fill();
    std::string RequestedRows(std::vector<Value>& values); // " WHERE …"; adds the values of its "?"
    std::vector<Value> const& Read(std::int64_t number) const;
    bool MakeReader() const; // false: it was stopped
    std::optional<std::vector<Value>> TotalsOf(SqlExpression const&) const; // none: it was stopped
    void FindMaster();
    std::optional<ForeignKey> ReferenceBy(ColumnPairs const&, UpdatedTable const& other) const;
    std::string MasterCondition();
    bool IsCommon(std::string_view column) const; // all rows have the same there
    bool ReadsOneTableOnce() const;
    std::string Changes() const; // as HeldRows has them, in columns that can be stored
    std::set<std::string> FindStrangers() const;

    SelectedColumns const selected;
    RowRequest const request;
    HeldRows held;
    UpdatedTable updated;
    Master master;
    bool isPlain = false;
    bool isCleared = false;
    std::map<int, Value> beginnings; // of new rows, by columns

    std::vector<SqlExpression> expressions;
    mutable std::unique_ptr<Statement> reader; // of one row
    mutable std::map<std::int64_t, std::vector<Value>> read; // rows that were asked for lately
};
