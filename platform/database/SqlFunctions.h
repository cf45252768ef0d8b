#pragma once

#include "platform/windows/LongWork.h"

#include <optional>

struct sqlite3;

// "plus", "storeddate", and in the place of SQLite's own those functions that would not end with long texts:
// SQLite asks only between two calls whether it is to stop. `work` is that of the statement that runs.
void AddSqlFunctions(sqlite3*, std::optional<LongWork>& work);
