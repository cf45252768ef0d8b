#pragma once

#include "platform/database/Connection.h"

#include <set>

// Where the rows of a SELECT come from. SQLite tells it for each column that is given; the rest it tells
// about a SELECT that has been written a little differently.

// All tables whose rows stand side by side in it, also those of which no column is given, by their names in
// small letters.
std::set<std::string> JoinedTables(Connection&, std::string_view select);

// Of these only those whose rows GROUP BY does not put together, each as often as it is joined.
std::multiset<std::string> UngroupedTables(Connection&, std::string_view select);

// Columns, each with its table, that a UNION gives as one with those of other tables. SQLite names one of
// them.
using ColumnOrigin = std::pair<std::string, std::string>;
std::set<ColumnOrigin> MixedColumns(Connection&, std::string_view select);

// Tables, by their names in small letters, of which several rows stand side by side, so that nobody knows in
// which of them a change belongs. Only a SELECT that joins a table to itself, and no view, tells both apart.
// Also those behind a view whose own triggers would be passed over.
std::set<std::string> TablesReadTwice(Connection&, std::string_view select);

std::string WithColumns(std::string_view select, std::string_view columns); // the same with further ones

// The same with the rows that it hides, in its views, too.
std::string WithHiddenRows(Connection&, std::string_view select);
