#pragma once

#include "platform/database/SqlWords.h"

// The parts of a SELECT as they are written. What SQLite does not tell about it, it tells about others that
// are made of them.
struct WrittenSelect {
    std::string names; // "WITH recent AS (...)"
    std::vector<std::string> results; // "o.id", "count(*) AS orders"
    std::string tables; // "FROM orders AS o WHERE ..."
    std::vector<std::string> groups; // "o.id", behind GROUP BY

    std::string With(std::string_view otherResults) const; // of each row, before any are put together
};
WrittenSelect PartsOf(std::string_view select); // of the first one in a UNION
std::size_t EndOfResults(std::string_view select); // where one more can be written

std::vector<std::string> UnitedSelects(std::string_view select); // whose rows are added up

// What rows are read from: a table, or a SELECT in brackets. What WITH names has both, name and SELECT. Each
// of the SELECTs can be read alone.
struct RowsRead {
    std::string name, select;
};
std::vector<RowsRead> RowsReadBy(std::string_view select); // behind FROM and JOIN
std::vector<RowsRead> NamedByWith(std::string_view select);
