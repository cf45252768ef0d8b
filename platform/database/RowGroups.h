#pragma once

#include "platform/database/SelectResults.h"

// The rows that a SELECT makes of several others: by GROUP BY, or of all by a sum without it.
class RowGroups {
public:
    RowGroups(Connection&, std::string const& select);

    bool AreThere() const { return areThere; }
    // Whether all that is in a group belongs to the same row of a table, and tells its key.
    bool BelongToOneRow(std::string const& table) const;
    bool AreOneForEachRow(std::string const& table) const; // or none
    bool AreOneForEachValue() const; // of the first one by which they are told apart

private:
    std::vector<std::string> KeyOf(std::string const& table) const;
    bool RefersTo(std::string const& column, std::string const& table) const;
    bool AreDecidedBy(std::vector<std::string> const& known, std::vector<std::string> const& values) const;

    Connection& connection;
    WrittenSelect const select;
    bool const areThere;
    std::vector<std::string> results, groups; // as they are written
    std::vector<ColumnOrigin> origins; // of the results
};
