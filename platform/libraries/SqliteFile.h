#pragma once

#include <string>

struct sqlite3;

// Opens an SQLite file that may come from a stranger, to read and to write: neither the file nor what lies
// beside it, nor any statement that is kept in it or run on it, reaches further than the file itself. Gives
// SQLite's code; `database` is to be closed whatever it is.
int OpenSqliteFile(std::string const& path, sqlite3*& database);

// For a file that never has such a journal: one that lies beside it belongs to another file, and SQLite would
// play it in without looking. False: it cannot be moved.
bool PutWriteAheadLogAside(std::string const& path);
