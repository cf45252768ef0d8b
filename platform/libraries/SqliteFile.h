#pragma once

#include <string>

struct sqlite3;

// Opens an SQLite file that may come from a stranger, to read and to write: neither the file nor what lies
// beside it, nor any statement that is kept in it or run on it, reaches further than the file itself. Gives
// SQLite's code; `database` is to be closed whatever it is.
int OpenSqliteFile(std::string const& path, sqlite3*& database);
