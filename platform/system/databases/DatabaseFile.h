#pragma once

#include "platform/database/Connection.h"
#include "platform/development/Environment.h"

// The developer's database, one for all painters: that of the last time. Null when it cannot be opened.
Ref<Connection> FindConnection(Environment&);

// For the first time: makes it from SQL text when there is no such file. One that was chosen stays.
bool MakeDatabase(Environment&, std::string const& file, std::string_view sql, std::string& reason);

// The same; when it cannot be opened, tells the reason and asks for another file.
Ref<Connection> dtsConnect(Environment&, std::string_view caption, Window owner);

// Asks for the file of another database. Null: the one before stays.
Ref<Connection> ChooseDatabase(Environment&, std::string_view caption, Window owner);
