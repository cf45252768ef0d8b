#pragma once

#include "platform/Ref.h"
#include "platform/values/Value.h"

#include <string>
#include <string_view>
#include <vector>

struct sqlite3;
struct sqlite3_stmt;

// A database file with the developer's own data. Names and texts are UTF-8 there and in the code page here.
class Connection : public std::enable_shared_from_this<Connection> {
public:
    // Null when the file is no database or cannot be read.
    static Ref<Connection> Open(std::string const& file, std::string& reason);
    // A new file with what the SQL text makes; none at all when something in it is wrong.
    static bool Create(std::string const& file, std::string_view sql, std::string& reason);
    ~Connection();
    Connection(Connection const&) = delete;
    Connection& operator=(Connection const&) = delete;

    std::string const& File() const { return file; }
    bool Run(std::string_view sql); // any number of statements without values
    std::string const& Failure() const { return failure; } // of the last statement that went wrong
    bool Fail(std::string reason); // false

private:
    friend class Statement;

    explicit Connection(std::string path)
        : file(std::move(path))
    {
    }
    bool Fail(int code);

    std::string const file;
    sqlite3* database = nullptr;
    std::string failure;
};

// One SQL statement with its values. Escape stops one that takes too long.
class Statement {
public:
    Statement(Connection&, std::string_view sql);
    ~Statement();
    Statement(Statement const&) = delete;
    Statement& operator=(Statement const&) = delete;

    bool IsValid() const { return statement != nullptr; } // else the connection knows why
    Statement& Bind(int index, Value const&); // from 1
    bool Next(); // to the next row
    bool Run(); // to the end; tells whether nothing went wrong
    void Reset(); // to begin again, with other values
    int ChangedRows() const;

    int ParameterCount() const;
    int ColumnCount() const;
    Value Get(int column) const; // from 0; a missing one for null
    std::string Text(int column) const;

    sqlite3_stmt* Handle() const { return statement; }

private:
    Connection& connection;
    sqlite3_stmt* statement = nullptr;
    int state = 0;
};

// A name as it stands in a statement, whatever characters it has.
std::string QuotedName(std::string_view);
std::string TypedName(std::string_view); // the same, but without quotes that it can do without
