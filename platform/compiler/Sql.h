#pragma once

#include "platform/compiler/ScriptNames.h"

// Finds the ";" of the SQL statement that begins at `place`, over any lines and outside quotes, and gathers
// its tables and the variables that stand behind a ":". The end of the text when there is none.
std::size_t FindSqlEnd(std::string_view text, std::size_t place, ScriptNames&);
