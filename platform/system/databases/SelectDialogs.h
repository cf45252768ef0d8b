#pragma once

#include "platform/database/Tables.h"
#include "platform/windows/Windows.h"

// Both give a SELECT that the database takes; none: the dialog was left.

struct QuickSelect {
    std::string caption;
    bool isOneTableOnly = false;
    std::string select; // so far
};
// Tables, columns and the order of rows, chosen from lists. Further tables are joined to the first by their
// foreign keys.
std::optional<std::string> sqlQuickSelect(Connection&, Window owner, QuickSelect const&);

// None: they cannot be read, and the developer was told why.
std::optional<std::vector<Table>> LoadTables(Connection&, Window owner);

std::optional<std::string> sqlEditSelect(Connection&, Window owner, std::string_view select); // as a text

// An expression over these columns. Only one that can be worked out is taken, or none if that may be.
std::optional<std::string> gsExpressionDialog(Window owner, std::string_view caption, std::string_view text,
    std::vector<std::string> const& columns, bool mayBeEmpty = false);
