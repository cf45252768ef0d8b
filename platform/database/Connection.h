#pragma once

#include "platform/Ref.h"
#include "platform/values/Value.h"
#include "platform/windows/LongWork.h"

#include <optional>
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
    // A new file with what the SQL text makes; none at all when something in it is wrong. One that is there
    // stays.
    static bool Create(std::string const& file, std::string_view sql, std::string& reason);
    ~Connection();
    Connection(Connection const&) = delete;
    Connection& operator=(Connection const&) = delete;

    std::string const& File() const { return file; }
    bool Run(std::string_view sql); // any number of statements without values
    bool Finish(std::string_view sql); // the same, but Escape does not stop it
    std::string const& Failure() const { return failure; } // of the last statement that went wrong
    bool IsFailureOfRow() const { return isOfRow; } // with another one it may go well
    // Whose values were refused then, or all words of the rule that refused them; none: it is about no
    // column.
    std::vector<std::string> const& RefusedColumns() const { return refusedColumns; }
    bool Fail(std::string reason); // false

    bool Begin(); // a transaction that may write
    bool Commit(); // unless something was stopped in it
    bool IsReplaced() const; // another file has its name since it was opened, or none
    // Another one once somebody has stored rows, here or in another program. None: nobody knows now.
    std::optional<unsigned> Version();
    bool HasOpenReferences() const; // rows may refer to missing ones until the transaction ends
    // With the file of that name, and writable if that may be written to by now. Null: it cannot be read.
    Ref<Connection> Renewed(std::string& reason);

private:
    friend class Statement;
    class Task;

    explicit Connection(std::string path)
        : file(std::move(path))
    {
    }
    bool Fail(int code);
    bool IsReadOnly() const;
    std::uint64_t PresentDevice() const; // that the file of this name lies on

    std::string const file;
    sqlite3* database = nullptr;
    std::uint64_t device = 0; // when it was opened
    std::optional<LongWork> work; // of the statement that runs
    std::string failure;
    std::vector<std::string> refusedColumns;
    bool isOfRow = false;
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
    Statement& Bind(int index, Statement const& row, int column); // as it is there, whatever it is
    bool Next(); // to the next row
    bool IsDone() const; // there was no other one, and nothing went wrong
    bool IsStopped() const; // by the user, who may want it later
    bool Run(); // to the end; tells whether nothing went wrong
    void Reset(); // to begin again, with other values
    int ChangedRows() const;

    int ParameterCount() const;
    int ColumnCount() const;
    Value Get(int column) const; // from 0; a missing one for null
    std::string Text(int column) const;
    bool IsWhole(int column) const; // the code page has all of its characters
    bool IsName(int column) const; // that a statement can call: its text leads back to it, byte for byte

    sqlite3_stmt* Handle() const { return statement; }

private:
    Connection& connection;
    sqlite3_stmt* statement = nullptr;
    int state = 0;
};

// Parts of a statement, each written by a function.
std::string JoinedSql(auto const& items, auto const& write, std::string_view between = ", ")
{
    std::string joined;
    for (auto const& item : items)
        joined.append(joined.empty() ? "" : between).append(write(item));
    return joined;
}

// A name as it stands in a statement, whatever characters it has.
std::string QuotedName(std::string_view);
std::string TypedName(std::string_view); // the same, but without quotes that it can do without
