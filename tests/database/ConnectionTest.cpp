/*
 * Tests a database connection from outside: the messages it gives for unusable files, the version
 * that tells of stored changes, the ways in which long statements end, the limit on memory, and
 * functions on texts. Most tests make a small TestDatabase, run a Statement or a query through
 * Ask, and compare the result or the text of Failure. Where Escape has to stop a statement, the
 * key is pressed beforehand, because Run keeps the thread until the statement ends.
 */
#include "platform/values/Formats.h"
#include "tests/database/TestDatabase.h"
#include "tests/windows/ControlBench.h"

#include <sqlite3.h>

namespace {

// An empty result means that the file was opened and the statement ran. The query matters because
// SQLite may open a file without reading it, so that foreign content shows only when the first
// page is needed.
std::string WhyNot(std::string const& file, std::string_view sql = "SELECT * FROM sqlite_master")
{
    std::string reason;
    auto const connection = Connection::Open(file, reason);
    return !connection ? reason : Statement(*connection, sql).Run() ? "" : connection->Failure();
}

}

TEST(Connection, TellsWhyAFileCannotBeUsed)
{
    // Five thousand rows of 40 characters are at least 200,000 bytes, far more than the part that
    // is overwritten below.
    TestDatabase database {
        "CREATE TABLE t (a); WITH RECURSIVE n(i) AS (SELECT 1 UNION ALL SELECT i + 1 FROM n "
        "WHERE i < 5000) INSERT INTO t SELECT hex(randomblob(20)) FROM n"
    };
    std::string const other = database.file + ".other";
    // The file does not exist yet, and opening must not create it.
    EXPECT_EQ(WhyNot(other), "The database cannot be opened.");
    EXPECT_EQ(WhyNot(std::filesystem::temp_directory_path().string()), "The database cannot be opened.");
    std::ofstream(other) << "This is a letter to my aunt, and by no means a database of any kind.\n";
    EXPECT_EQ(WhyNot(other), "The file is no database.");

    std::filesystem::copy_file(database.file, other, std::filesystem::copy_options::overwrite_existing);
    std::fstream damaged(other, std::ios::in | std::ios::out | std::ios::binary);
    // Overwrites bytes 12288 to 32767, which are pages 4 to 8 at 4096 bytes a page. The header and
    // the list of tables stay whole, so the damage is met only when the rows are read.
    damaged.seekp(4096 * 3) << std::string(4096 * 5, '?');
    // Closing writes out what is still buffered, before the file is read again.
    damaged.close();
    EXPECT_EQ(WhyNot(other, "SELECT sum(length(a)) FROM t"), "The database is damaged.");
    std::filesystem::remove(other);

    // The lock is held by the first connection until its transaction ends, so a second one cannot
    // even read.
    ASSERT_TRUE(database.connection->Run("BEGIN EXCLUSIVE"));
    EXPECT_EQ(WhyNot(database.file), "The database is in use by another program.");
}

// What is typed into rows is held beside the database. Lists would be read again and again.
TEST(Connection, ItsVersionFollowsWhatIsStoredInItsFile)
{
    // SQLite keeps temporary tables in a database of their own, so writing to this one leaves the
    // file as it is.
    TestDatabase database { "CREATE TABLE t (a); CREATE TEMP TABLE held (a)" };
    auto& connection = *database.connection;
    auto const former = connection.Version();
    ASSERT_TRUE(connection.Run("INSERT INTO held VALUES (1)"));
    EXPECT_EQ(connection.Version(), former);
    ASSERT_TRUE(connection.Run("INSERT INTO t VALUES (1)"));
    auto const own = connection.Version();
    EXPECT_NE(own, former);
    // A second connection stands for another program. The first has to notice its change as well
    // as its own.
    ASSERT_TRUE(database.Open()->Run("INSERT INTO t VALUES (2)"));
    EXPECT_NE(connection.Version(), own);
}

TEST(Connection, EscapeStopsAStatementThatNeverEnds)
{
    ControlBench bench;
    TestDatabase database { "" };
    Statement endless(*database.connection,
        "WITH RECURSIVE n(i) AS (SELECT 1 UNION ALL SELECT i + 1 FROM n) SELECT count(*) FROM n");
    // The count would be the first row, and it never comes, so the statement has to be stopped
    // while it computes.
    InputKey(VK_ESCAPE, true);
    EXPECT_FALSE(endless.Run());
    EXPECT_EQ(database.connection->Failure(), "The statement was stopped.");
    bench.Advance(200); // then the program listens again
}

TEST(Connection, NoCallTakesForEver)
{
    ControlBench bench;
    TestDatabase database { "" };
    constexpr char many[] = "hex(zeroblob(4000000))"; // eight million noughts
    // The text sought is one character longer than the one searched, so it is never found.
    EXPECT_EQ(database.Ask(FormatText("SELECT instr(%s, %s || 'a')", many, many)), "0");
    // Seeks 7,999,999 noughts in 8,000,000. The first match becomes an a and one nought remains,
    // which makes two characters.
    EXPECT_EQ(database.Ask(FormatText("SELECT length(replace(%s, substr(%s, 2), 'a'))", many, many)), "2");
    // The patterns hold 18,000 noughts and then an a that the text lacks, so nearly every start
    // would be compared at length. These calls are refused instead of being computed. The doubled
    // percent signs become single ones in FormatText.
    for (auto const* const call : { "%s LIKE '%%' || hex(zeroblob(9000)) || 'a%%'",
             "%s GLOB '*' || hex(zeroblob(9000)) || 'a*'", "trim(%s, %s)" }) {
        Statement statement(*database.connection, "SELECT " + FormatText(call, many, many));
        EXPECT_FALSE(statement.Run()) << call;
        EXPECT_EQ(database.connection->Failure(), "A value is too large.") << call;
    }
    // This function is refused when the statement is prepared, before anything runs.
    EXPECT_FALSE(Statement(*database.connection, "SELECT json_patch('{}', '{}')").IsValid());
    Statement stopped(*database.connection, FormatText("SELECT instr(%s, 'a')", many));
    InputKey(VK_ESCAPE, true);
    EXPECT_FALSE(stopped.Run());
    EXPECT_EQ(database.connection->Failure(), "The statement was stopped.");
}

// All files share it, also the libraries into which somebody saves.
TEST(Connection, LimitsTheMemoryOfItsStatementsOnly)
{
    // SQLite's limit counts for the whole process. An argument of -1 asks for it without changing
    // it, and 0 as the answer means there is none.
    constexpr sqlite3_int64 asItIs = -1, noLimit = 0;
    TestDatabase const database { "CREATE TABLE t (a)" };
    // One statement finds no row, one cannot be prepared and one writes. The limit has to be
    // lifted after each of these outcomes, even while the statement object still lives.
    for (auto const* const sql : { "SELECT * FROM t", "SELECT * FROM gone", "INSERT INTO t VALUES (1)" }) {
        Statement statement(*database.connection, sql);
        EXPECT_EQ(sqlite3_hard_heap_limit64(asItIs), noLimit) << sql;
        statement.Next();
        EXPECT_EQ(sqlite3_hard_heap_limit64(asItIs), noLimit) << sql;
    }
}

TEST(Connection, FunctionsOfTextsDoWhatSqliteDoes)
{
    TestDatabase const database { "" };
    // Texts are counted in characters, where a stray byte is one, and blobs in bytes: C3 AF 76 has
    // 76 in third place, though as text it would be second. These calls do not pass through
    // FormatText, so '50%%' keeps both signs and, with % as the escape, means a literal percent
    // sign.
    std::pair<char const*, char const*> const cases[] = { { "instr('na\xEFve', 'v')", "4" },
        { "instr(x'C3AF76', x'76')", "3" }, { "instr('a', '')", "1" }, { "instr('a', NULL) IS NULL", "1" },
        { "replace('banana', 'an', 'o')", "booa" }, { "replace('a', '', 'b')", "a" },
        { "trim('  a b ')", "a b" }, { "ltrim('\xEF\xEEx\xEF', '\xEE\xEF')", "x\xEF" },
        { "rtrim('abcab', 'ba')", "abc" }, { "'Banana' LIKE 'b%n_'", "1" },
        { "'50%' LIKE '50^%' ESCAPE '^'", "1" }, { "'50x' LIKE '50%%' ESCAPE '%'", "0" },
        { "'Banana' GLOB 'b*'", "0" }, { "'Banana' GLOB '[A-C]*a'", "1" } };
    for (auto const& [call, result] : cases)
        EXPECT_EQ(database.Ask(std::string("SELECT ") + call), result) << call;
}
