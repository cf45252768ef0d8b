#pragma once

#include "platform/database/RowSet.h"
#include "platform/gridsheet/Bands.h"
#include "platform/windows/Windows.h"

constexpr int criteriaDialog = 204; // its number for tests

struct Criteria {
    std::vector<Condition> conditions;
    std::vector<Value> arguments; // of the SELECT
};

// What the rows to be retrieved shall have in the columns that ask for it, and what the SELECT wants to know.
// Nobody is asked when there is neither. None: the user has changed his mind.
std::optional<Criteria> AskForCriteria(
    Window owner, Bands const&, Connection*, std::span<std::string const> arguments);
