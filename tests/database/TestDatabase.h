/*
 * Gives a test a database file in the temporary directory, filled by the SQL it passes, with one
 * connection open and further ones to be had from Open. The process id in the file name keeps test
 * processes apart; two objects alive in one process need different names.
 */
#pragma once

#include "platform/database/Connection.h"

#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>

// A database of its own for each test.
class TestDatabase {
public:
    explicit TestDatabase(std::string_view sql, std::string_view name = "data")
        : file((std::filesystem::temp_directory_path()
            / (std::string(name) + '-' + std::to_string(getpid()) + ".db"))
                   .string())
    {
        // Clears what an earlier process with the same id may have left; SQLite takes an empty
        // file for an empty database.
        std::ofstream(file) << "";
        connection = Open();
        EXPECT_TRUE(connection->Run(sql)) << connection->Failure();
    }
    ~TestDatabase() { std::filesystem::remove(file); }

    Ref<Connection> Open() const
    {
        std::string reason;
        auto opened = Connection::Open(file, reason);
        EXPECT_TRUE(opened) << reason;
        // This belongs to the connection and not to the file, so it is set at each opening.
        opened->Run("PRAGMA synchronous = off");
        return opened;
    }
    // Columns parted by "|", rows by line ends; or the reason why there are none.
    std::string Ask(std::string_view select) const
    {
        Statement statement(*connection, select);
        std::string answer;
        // Rows (1, a) and (2, b) become "1|a", a line end and "2|b".
        while (statement.Next())
            for (int i = 0; i < statement.ColumnCount(); ++i)
                answer += (i ? "|" : answer.empty() ? "" : "\n") + statement.Text(i);
        return statement.IsValid() ? answer : connection->Failure();
    }

    std::string const file;
    Ref<Connection> connection;
};
