#pragma once

#include "platform/database/Connection.h"
#include "platform/database/SelectParts.h"

// What SQLite tells about the results of a SELECT.

using ColumnOrigin = std::pair<std::string, std::string>; // a table and its column
ColumnOrigin OriginOf(Statement const& select, int column); // empty when it is worked out

// How each column was written: "o.id", also behind "o.*".
std::vector<std::string> WrittenResults(Connection&, WrittenSelect const&);

// Whether rows that are the same in some columns are so in another one, too. SQLite knows it where tables are
// joined by their keys: then it need not sort by that column. The rows are a SELECT in brackets.
bool IsDecidedBy(Connection&, std::string const& rows, std::vector<std::string> const& columns,
    std::vector<std::string> const& known, std::string const& decided);
