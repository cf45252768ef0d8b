#pragma once

#include "platform/database/StoringStep.h"

// What a row can have for a while, so that another one gets what it has: rows may exchange their names.
struct FreeValue {
    UpdatedTable::Column column;
    std::string sql; // about the row "t" of the table
};
std::vector<FreeValue> FreeValues(StoringStep const&, std::vector<Table> const& all);
