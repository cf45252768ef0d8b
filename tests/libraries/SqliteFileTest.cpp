/*
 * Checks what a database opened through OpenSqliteFile can bring about: with journals lying beside
 * it, with a pipe in its place, and with SQL that reaches for tokenizers, the program's functions
 * or the schema. The fixture makes a one-row database with plain SQLite calls, and the tests open
 * it, or copies of it, into one shared handle. That handle has to be taken out and closed before
 * the next opening. One test builds its journals byte by byte, another keeps a real one through a
 * hard link.
 */
#include "platform/libraries/SqliteFile.h"

#include <gtest/gtest.h>
#include <sqlite3.h>
#include <sys/stat.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>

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

    // The process id keeps test programs that run side by side apart. The order counts, as path is
    // built from folder.
    fs::path const folder = fs::temp_directory_path() / ("korvane-sqlite-" + std::to_string(getpid()));
    std::string const path = (folder / "t.db").string();
    sqlite3* database = nullptr;
};

// Writes the low 32 bits, highest byte first, as journals store their numbers: 512 becomes 00 00
// 02 00.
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
    // After the mark come the count of page records, the checksum seed, the size to go back to,
    // the sector size and the page size. Two pages are what the fixture's database has, one for
    // the schema and one for the table, so playing back leaves it as it was.
    std::string journal
        = mark + BigEndian(0) + BigEndian(0) + BigEndian(2) + BigEndian(512) + BigEndian(4096);
    journal.resize(512);
    std::size_t sum = 0;
    for (char const each : list)
        sum += static_cast<std::size_t>(each);
    // The name is filed under the page with SQLite's lock bytes, which holds no data: 1073741824 /
    // 4096 + 1 = 262145.
    constexpr std::size_t pageOfLocks = (1 << 30) / 4096 + 1;
    return journal + BigEndian(pageOfLocks) + list + BigEndian(list.size()) + BigEndian(sum) + mark;
}

}

TEST_F(SqliteFile, AJournalBesideItDeletesNothingElse)
{
    auto const own = (folder / "own.db").string();
    fs::copy_file(path, own);
    ASSERT_EQ(Open(own), SQLITE_OK);
    sqlite3* const opened = std::exchange(database, nullptr);
    for (auto const* const name : { "letter.txt", "t.db-mj0A1B2C9D4", "own.db", "own.db-journal" }) {
        auto const list = (folder / name).string();
        // The list has to exist, since SQLite rolls nothing back when it is missing. Appending
        // keeps what own.db already holds.
        std::ofstream(list, std::ios::app) << "Dear aunt,";
        std::ofstream(path + "-journal", std::ios::binary) << JournalListedIn(list);
        ASSERT_EQ(Open(path), SQLITE_OK) << name;
        Run("SELECT a FROM t");
        EXPECT_FALSE(fs::exists(path + "-journal")) << name; // it was played back
        EXPECT_TRUE(fs::exists(list)) << name;
        sqlite3_close(std::exchange(database, nullptr));
    }
    sqlite3_close(opened);
}

// The journal is in use until the end of its transaction, and what has been written by then is in the file.
TEST_F(SqliteFile, AJournalIsPlayedBackOnlyIntoTheFileThatItBelongsTo)
{
    auto const journal = path + "-journal", left = path + "-left", older = path + "-older";
    struct {
        char const* end;
        bool isOlder; // the file that lies there afterwards
        int found;
    } const cases[] = { { "COMMIT", false, 2 }, { "COMMIT", true, 1 }, { "SELECT 1", false, 2 },
        { "SELECT 1", true, 1 } };
    for (auto const& c : cases) {
        auto const name = std::string(c.end) + (c.isOlder ? ", older" : "");
        ASSERT_EQ(Open(path), SQLITE_OK);
        ASSERT_EQ(Run("DELETE FROM t; INSERT INTO t VALUES (1)"), SQLITE_OK);
        fs::copy_file(path, older);
        // The cache of two pages makes the large blob spill into the file before the transaction
        // ends. The first row goes from 1 (the older copy) to 2 (committed) to 3 (in the
        // transaction), so a journal that is played back gives 2.
        ASSERT_EQ(Run("UPDATE t SET a = 2; INSERT INTO t VALUES (zeroblob(100000)); PRAGMA cache_size = 2;"
                      "BEGIN; UPDATE t SET a = 3 WHERE a = 2; INSERT INTO t VALUES (zeroblob(900000))"),
            SQLITE_OK);
        // The second name keeps the journal's content within reach when the commit removes the
        // first.
        fs::create_hard_link(journal, left);
        ASSERT_EQ(Run(c.end), SQLITE_OK);
        fs::copy_file(c.isOlder ? older : path, path + "-new");
        fs::copy_file(left, path + "-new-journal");
        sqlite3_close(std::exchange(database, nullptr));

        ASSERT_EQ(Open(path + "-new"), SQLITE_OK);
        sqlite3_stmt* first = nullptr;
        sqlite3_prepare_v2(database, "SELECT a FROM t", -1, &first, nullptr);
        EXPECT_EQ(sqlite3_step(first), SQLITE_ROW) << name;
        EXPECT_EQ(sqlite3_column_int(first, 0), c.found) << name;
        // An unfinished statement would keep sqlite3_close from closing the database.
        sqlite3_finalize(first);
        EXPECT_FALSE(fs::exists(path + "-new-journal")) << name;
        EXPECT_EQ(fs::exists(path + "-new-journal.old"), c.isOlder) << name;
        sqlite3_close(std::exchange(database, nullptr));
        // Linking and copying fail on names that exist, so the next case needs them gone. Removing
        // a missing file is no error.
        for (auto const& each : { older, left, path + "-new", path + "-new-journal.old" })
            fs::remove(each);
    }
}

TEST_F(SqliteFile, APipeKeepsNobodyWaiting)
{
    ASSERT_EQ(mkfifo((folder / "pipe").c_str(), 0600), 0);
    // Opening a pipe for reading normally blocks until somebody opens it for writing.
    EXPECT_EQ(Open((folder / "pipe").string()), SQLITE_CANTOPEN);
}

TEST_F(SqliteFile, StatementsNameNoAddresses)
{
    ASSERT_EQ(Open(path), SQLITE_OK);
    // This function returns a tokenizer's address as a blob, and with a second argument takes one
    // in. Searching with the built-in tokenizer has to go on working.
    EXPECT_EQ(Run("SELECT fts3_tokenizer('simple')"), SQLITE_ERROR);
    EXPECT_EQ(Run("SELECT fts3_tokenizer('mine', x'4141414141414141')"), SQLITE_ERROR);
    EXPECT_EQ(Run("CREATE VIRTUAL TABLE texts USING fts4 (body); INSERT INTO texts VALUES ('one word');"
                  "SELECT * FROM texts WHERE body MATCH 'word'"),
        SQLITE_OK);
}

TEST_F(SqliteFile, ReachesNeitherTheProgramNorItsOwnSchema)
{
    ASSERT_EQ(Open(path), SQLITE_OK);
    sqlite3_create_function(
        database, "ours", 0, SQLITE_UTF8, nullptr,
        [](sqlite3_context* context, int, sqlite3_value**) { sqlite3_result_int(context, 1); }, nullptr,
        nullptr);
    EXPECT_EQ(Run("SELECT ours(); CREATE VIEW v AS SELECT ours()"), SQLITE_OK);
    // Creating the view runs nothing; the function is called from the schema only when the view is
    // read.
    EXPECT_EQ(Run("SELECT * FROM v"), SQLITE_ERROR);
    EXPECT_EQ(Run("PRAGMA writable_schema = on; UPDATE sqlite_schema SET sql = ''"), SQLITE_ERROR);
}
