#pragma once

#include "platform/database/RowSet.h"

// A SELECT over several tables gives a row of the table that takes the changes once for each row that is
// joined to it: an invoice with each of its lines. Whoever deletes such a row means the line, and what could
// be deleted is the invoice, with lines that are not even in sight. So it stays, and the reason is told.
class JoinedRows {
public:
    explicit JoinedRows(RowSet const& set)
        : rows(set)
    {
    }

    std::string ReasonToKeep(std::int64_t deleted) const; // empty: the row of the table is meant

    // Rows that are the same one of the table as another one before them, and were given another value: only
    // the last would be stored.
    std::vector<std::int64_t> Contradictions() const;

private:
    std::vector<SelectedColumn> FindOthers() const;
    std::set<std::string> FindSingle() const;
    bool IsRepeated(std::int64_t number) const;
    std::string HasKey() const;

    RowSet const& rows;
    // Columns that tell about one of several rows that belong to a row of the table: a line of an invoice.
    mutable std::optional<std::vector<SelectedColumn>> others;
};
