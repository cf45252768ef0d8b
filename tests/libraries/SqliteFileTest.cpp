#include "platform/libraries/SqliteFile.h"

#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>
#include <sqlite3.h>
#include <sys/stat.h>
#include <unistd.h>

namespace fs = std::filesystem;

namespace {

// A file that a stranger has prepared, in a folder of its own.
class SqliteFile : public testing::Test {
protected:
    SqliteFile()
    {
        fs::create_directories(folder);
        sqlite3* made = nullptr;
        sqlite3_open(path.c_str(), &made);
        sqlite3_exec(made, "CREATE TABLE t (a); INSERT INTO t VALUES (1)", nullptr, nullptr, nullptr);
        sqlite3_close(made);
    }
    ~SqliteFile() override
    {
        sqlite3_close(database);
        fs::remove_all(folder);
    }

    int Open(std::string const& file) { return OpenSqliteFile(file, database); }
    int Run(char const* sql) { return sqlite3_exec(database, sql, nullptr, nullptr, nullptr); }

    fs::path const folder = fs::temp_directory_path() / ("korvane-sqlite-" + std::to_string(getpid()));
    std::string const path = (folder / "t.db").string();
    sqlite3* database = nullptr;
};

std::string BigEndian(std::size_t number)
{
    std::string bytes;
    for (int shift = 24; shift >= 0; shift -= 8)
        bytes += static_cast<char>(number >> shift);
    return bytes;
}

// The journal of a transaction over several files, whose list has this name.
std::string JournalListedIn(std::string const& list)
{
    static std::string const mark("\xd9\xd5\x05\xf9\x20\xa1\x63\xd7");
    std::string journal
        = mark + BigEndian(0) + BigEndian(0) + BigEndian(2) + BigEndian(512) + BigEndian(4096);
    journal.resize(512);
    std::size_t sum = 0;
    for (char const each : list)
        sum += static_cast<std::size_t>(each);
    constexpr std::size_t pageOfLocks = (1 << 30) / 4096 + 1;
    return journal + BigEndian(pageOfLocks) + list + BigEndian(list.size()) + BigEndian(sum) + mark;
}

}

TEST_F(SqliteFile, AJournalBesideItDeletesNothingElse)
{
    struct {
        char const* name;
        bool isKept;
    } const cases[]
        = { { "letter.txt", true }, { "letter-mj12345678X", true }, { "t.db-mj0A1B2C9D4", false } };
    for (auto const& c : cases) {
        auto const list = (folder / c.name).string();
        std::ofstream(list) << "Dear aunt,";
        std::ofstream(path + "-journal", std::ios::binary) << JournalListedIn(list);
        ASSERT_EQ(Open(path), SQLITE_OK) << c.name;
        EXPECT_EQ(Run("SELECT a FROM t"), SQLITE_OK) << c.name;
        EXPECT_FALSE(fs::exists(path + "-journal")) << c.name; // it was played back
        EXPECT_EQ(fs::exists(list), c.isKept) << c.name;
        sqlite3_close(std::exchange(database, nullptr));
    }
}

TEST_F(SqliteFile, APipeKeepsNobodyWaiting)
{
    ASSERT_EQ(mkfifo((folder / "pipe").c_str(), 0600), 0);
    EXPECT_EQ(Open((folder / "pipe").string()), SQLITE_CANTOPEN);
}

TEST_F(SqliteFile, StatementsNameNoAddresses)
{
    ASSERT_EQ(Open(path), SQLITE_OK);
    EXPECT_EQ(Run("SELECT fts3_tokenizer('simple')"), SQLITE_ERROR);
    EXPECT_EQ(Run("SELECT fts3_tokenizer('mine', x'4141414141414141')"), SQLITE_ERROR);
    EXPECT_EQ(Run("CREATE VIRTUAL TABLE texts USING fts4 (body); INSERT INTO texts VALUES ('one word');"
                  "SELECT * FROM texts WHERE body MATCH 'word'"),
        SQLITE_OK);
}
