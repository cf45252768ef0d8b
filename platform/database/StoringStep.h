#pragma once

#include "platform/database/RowSet.h"

// A row that was typed into, is new or was deleted, on its way into the table that takes the changes.
struct StoringStep {
    RowSet* rows;
    std::int64_t number;
    bool deletes;
    enum class Others : std::uint8_t { leftIt, changedIt, deletedIt } others = Others::leftIt;
    bool isDone = false;
    bool hasMadeRoom = false;
    bool isWaiting = false; // for others: alone it would break a reference, or has no key yet
    std::string refusal {};
    std::string refusedColumn {}; // of the table; empty: it is about the whole row

    // False: the refusal says why; when that is empty, the connection does.
    [[nodiscard]] bool Store() { return deletes ? Delete() : Save(); }

    bool IsThere() const; // in the table
    std::string Name() const; // 'The row "5, Anna Berg" of customer'
    // Of the rows as they are stored now: which one is missing, or which ones miss this one. Empty: neither.
    std::string BrokenReference(std::vector<Table> const& all);
    // Rows of that table refer to it as it was, and now to none.
    bool IsMissedIn(std::string const& table, ForeignKey const&) const;
    // Of those that were refused, the one in which somebody has typed. Empty: the table has none of them.
    std::string ColumnToMend(std::vector<std::string> refused) const;
    void ReadAgain() const; // what others have changed. What was typed stays

    // The condition is asked of each column "%s": of the row as it is, "r", and as it was, "f".
    std::vector<UpdatedTable::Column> ColumnsWhere(std::string_view condition) const;

private:
    using Columns = std::vector<UpdatedTable::Column>;

    HeldRows& Held() const { return rows->Held(); }
    UpdatedTable const& Updated() const { return rows->Updated(); }
    bool IsNew() const { return Held().IsNew(number); }
    std::string BothRows() const;
    bool Delete();
    bool Save();
    Columns ChangedColumns() const; // of a row that is there
    std::string Inserting(Columns const&) const;
    std::string Updating(Columns const&) const;
    bool HasKey();
    std::string WhoMissesIt(std::vector<Table> const& all);
    std::string ReferredHere(ForeignKey const&) const;
};
