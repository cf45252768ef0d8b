#pragma once

#include "platform/database/RowSet.h"

// A SELECT over several tables gives a row of the table that takes the changes once for each row that is
// joined to it: an invoice with each of its lines. Whoever deletes such a row means the line, and what could
// be deleted is the invoice, with lines that are not even in sight. So it stays, and the reason is told.
class JoinedRows {
public:
    explicit JoinedRows(RowSet const&);

    std::string ReasonToKeep(std::int64_t deleted) const; // empty: the row of the table is meant

    // Rows that are the same one of the table as another one before them, and were given another value: only
    // the last would be stored.
    std::vector<std::int64_t> Contradictions() const;

private:
    enum class Partners : std::uint8_t { one, many, unknown }; // that a row may have in another table
    Partners PartnersIn(std::string const& table) const;
    Partners PartnersInOwn(std::int64_t number, std::string const& alias) const;
    bool IsLedTo(std::int64_t number, std::string const& alias) const;
    std::vector<SelectedColumn> OthersIn(std::int64_t number) const;
    bool IsRepeated(std::string_view select, std::int64_t number) const;
    std::string HasKey(std::string const& alias) const;
    bool Finds(std::string const& sql, std::int64_t number) const;

    RowSet const& rows;
    std::vector<Table> joined; // in sight or not
    std::set<std::string> single; // of these, one row at most belongs to one of the table
    mutable std::optional<bool> isAnyRepeated;
};
