#pragma once

#include "platform/database/RowOrder.h"
#include "platform/database/Tables.h"

#include <set>
#include <utility>

// Rows while somebody works on them. They lie in a table of the connection's own; a second one keeps how
// those were that have changed, have gone or are new. A row keeps its number, " row" in both tables, whatever
// its place among the others. Places count from 1.
class HeldRows {
public:
    HeldRows(Ref<Connection>, SelectedColumns const&);
    ~HeldRows();
    HeldRows(HeldRows const&) = delete;
    HeldRows& operator=(HeldRows const&) = delete;

    bool MakeTables(); // once, before all else
    bool MoveTo(Connection&); // with all that was changed in them
    Connection& GetConnection() const { return *connection; }
    // Another one has its name now, where the same key may be that of another row.
    bool AreFromFormerFile() const { return areFromFormerFile; }
    std::vector<std::string> const& Columns() const { return columns; }

    // In SQL
    std::string const& Present() const { return present; }
    std::string const& Former() const { return former; }
    static std::string RowIs(std::int64_t number) { return " WHERE \" row\" = " + std::to_string(number); }
    std::string NewRows() const; // their numbers, "7, 8"
    // From what a SELECT reads the rows that differ in some columns: "f" is as it was, "r" as it is or
    // missing.
    std::string Changes(std::vector<std::string> const& inColumns) const;

    void Begin(int count); // that were written into the table
    int Count() const { return order.Count(); }
    std::int64_t NumberAt(int place) const { return order.At(place); }
    int PlaceOf(std::int64_t number) const { return order.Find(number); } // 0: it is gone

    std::int64_t Insert(int before); // a new one; 0: at the end
    void Delete(std::int64_t number);
    void Clear();
    void Write(std::int64_t number, std::string_view column, Value const&);
    void WriteSql(std::int64_t number, std::string_view column, std::string_view expression);

    void Keep(std::int64_t number); // how it is, unless it is known how it was
    void TakeBack(std::int64_t number); // what was changed since then
    int BringBack(std::int64_t number); // one that was deleted, to its place. Gives that

    bool IsNew(std::int64_t number) const { return inserted.contains(number); }
    void BecomeNew(std::int64_t number); // with all that is in it: its table has lost it
    void BecomeStored(std::int64_t number); // a new one had no values before
    void ForgetFormer(); // but of new ones
    void Drop(std::int64_t number); // it went with others from its table
    std::vector<int> TakeDropped() { return std::exchange(dropped, {}); } // places, one after the other

private:
    void ForgetFormerValues(std::int64_t number);
    bool MakeTablesIn(Connection&) const;
    void DropTablesIn(Connection&) const;

    Ref<Connection> connection;
    bool areFromFormerFile = false;
    std::vector<std::string> columns;
    std::string const present, former, declaration; // of both tables
    RowOrder order;
    std::int64_t lastNumber = 0;
    std::set<std::int64_t> inserted;
    std::vector<int> dropped;
};
