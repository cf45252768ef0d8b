#pragma once

#include "platform/database/SelectResults.h"

#include <set>

// Where the rows of a SELECT come from. SQLite tells it for each column that is given; the rest it tells
// about a SELECT that has been written a little differently. Tables are told by their names in small letters.

// All tables whose rows stand side by side in it, also those of which no column is given.
std::set<std::string> JoinedTables(Connection&, std::string_view select);

// Those of them that can repeat a row of the chosen one, each as often as it is joined: an invoice is there
// once for each of its lines. What GROUP BY or a sum makes one row of repeats nothing.
std::multiset<std::string> RepeatingTables(Connection&, std::string_view select, std::string_view chosen);

// Columns, each with its table, that a UNION gives as one with those of other tables. SQLite names one of
// them.
std::set<ColumnOrigin> MixedColumns(Connection&, std::string_view select);

// Tables of which nobody knows in which row a change belongs: several of them stand side by side, or were put
// together by something else than their key. Only a SELECT that joins a table to itself, and no view, tells
// both apart. Also those behind a view whose own triggers would be passed over.
std::set<std::string> UncertainTables(Connection&, std::string_view select);

// The same with the rows that it hides, in its views, too.
std::string WithHiddenRows(Connection&, std::string_view select);
