#pragma once

#include "platform/database/Tables.h"

// With what a SELECT compares an argument, as a column that gives it: "day" in "day >= :since", and a text in
// "strftime('%Y', day) = :year". None: it is compared with nothing.
std::optional<SelectedColumn> ComparedWith(Connection&, std::string_view select, std::string_view argument);
