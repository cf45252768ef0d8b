#pragma once

#include "platform/database/Connection.h"
#include "platform/development/Environment.h"

// The developer's database, one for all painters: that of the last time. Null when it cannot be opened.
Ref<Connection> FindConnection(Environment&);

// For the first time: makes it from SQL text when there is no such file.
bool MakeDatabase(Environment&, std::string const& file, std::string_view sql, std::string& reason);
