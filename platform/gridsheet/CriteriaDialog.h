#pragma once

#include "platform/database/RowSet.h"
#include "platform/gridsheet/Bands.h"
#include "platform/windows/Windows.h"

constexpr int criteriaDialog = 204; // its number for tests

// What the rows to be retrieved shall have in the columns that ask for it. Nobody is asked when there are no
// such columns. None: the user has changed his mind.
std::optional<std::vector<Condition>> AskForConditions(Window owner, Bands const&);
