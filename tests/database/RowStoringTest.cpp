/*
 * Checks how StoreRows brings edited, new and deleted rows into SQLite tables, what it refuses and
 * why, and what the RowSets show afterwards. A test makes a small database, retrieves one set, or
 * a master and the details of one of its rows, and edits them; the tables change when the sets are
 * given to StoreRows, the master before its details. Then the reason, the tables as SQL reads them
 * and the rows as shown are compared. Details are given the address of their master's set, so that
 * one has to be made first. After a refusal the edits mostly remain, and several tests correct
 * them and store again.
 */
#include "platform/database/RowStoring.h"

#include "platform/values/Formats.h"
#include "platform/windows/LongWork.h"
#include "platform/windows/desktop/Bench.h"
#include "tests/database/TestDatabase.h"

#include <sqlite3.h>

namespace {

std::unique_ptr<RowSet> Retrieve(TestDatabase const& database, RowRequest const& request)
{
    std::string reason;
    auto rows = RowSet::Retrieve(*database.connection, request, reason);
    EXPECT_TRUE(rows) << reason;
    return rows;
}

// All of the table that belongs to a row of the master.
std::unique_ptr<RowSet> RetrieveDetails(TestDatabase const& database, RowSet const& master, int row,
    ColumnPair const& joined, std::string const& table)
{
    // The pair names a column of the master and then one of the table: { "k", "m" } reads the rows
    // whose m is the master's k. That value is taken as it is shown, even if it has not been
    // stored yet.
    return Retrieve(database,
        { .select = "SELECT * FROM " + table,
            .master = MasterRow { &master, row, { joined } },
            .updateTable = table });
}

std::string Store(std::span<RowSet* const> sets) // empty, or the first line of the reason
{
    auto const failure = StoreRows(sets);
    return failure ? failure->reason.substr(0, failure->reason.find('\n')) : std::string();
}

std::string Store(RowSet& rows)
{
    RowSet* const sets[] = { &rows };
    return Store(sets);
}

// Puts bars between the values, as database.Ask does, so that a row that is shown can be compared
// with one that is read by SQL.
std::string TextOf(RowSet const& rows, int row)
{
    std::string text;
    for (int column = 1; column <= std::ssize(rows.Columns()); ++column) {
        auto const value = rows.Get(row, column);
        text += (column > 1 ? "|" : "")
            + (std::holds_alternative<std::int64_t>(value) ? std::to_string(value.Integer()) : value.Text());
    }
    return text;
}

}

// A new row is shown as the table has it, whoever gave it its values, and is found again.
TEST(RowStoring, FindsNewRowsAgain)
{
    // begins is the new row before anything is typed, and stored what it shows after it was
    // stored.
    struct Case {
        char const *tables, *select, *begins, *stored;
    };
    // The key comes from another side in each case: typed, given by SQLite as the next number, or
    // made by a trigger after the INSERT. In the second one a column called rowid hides SQLite's
    // own. Plain defaults such as 1 and 'it''s' are shown at once, whereas (1 + 1) and the name of
    // the joined row o appear when the row is stored.
    Case const cases[] = {
        { "CREATE TABLE t (k TEXT PRIMARY KEY, v) WITHOUT ROWID; INSERT INTO t VALUES ('a', 1)",
            "SELECT * FROM t", "|", "new|" },
        { "CREATE TABLE t (v, k INTEGER PRIMARY KEY, rowid INTEGER); INSERT INTO t VALUES ('a', 7, 8)",
            "SELECT v, k, rowid FROM t", "||", "new|8|" },
        { "CREATE TABLE t (v, k TEXT PRIMARY KEY); CREATE TRIGGER i AFTER INSERT ON t WHEN new.k IS NULL"
          " BEGIN UPDATE t SET k = 'made ' || new.v WHERE rowid = new.rowid; END",
            "SELECT * FROM t", "|", "new|made new" },
        { "CREATE TABLE t (v, k INTEGER PRIMARY KEY, active INTEGER DEFAULT 1, kind DEFAULT 'it''s', at "
          "DEFAULT (1 + 1))",
            "SELECT * FROM t", "||1|it's|", "new|1|1|it's|2" },
        { "CREATE TABLE o (k INTEGER PRIMARY KEY, name); INSERT INTO o VALUES (1, 'one'); CREATE TABLE t (v, "
          "k"
          " INTEGER PRIMARY KEY, o DEFAULT 1 REFERENCES o)",
            "SELECT t.*, o.name, v || '!' AS loud FROM t LEFT JOIN o ON o.k = t.o", "||1||",
            "new|1|1|one|new!" },
    };
    for (auto const& [tables, select, begins, stored] : cases) {
        TestDatabase const database(tables);
        auto const rows = Retrieve(database, { .select = select, .updateTable = "t" });
        // Zero puts the row at the end, so its number is the new count.
        rows->Insert(0);
        int const row = rows->Count();
        EXPECT_EQ(TextOf(*rows, row), begins) << tables;
        // A new row into which nothing was typed is no change, although it already shows its
        // defaults.
        EXPECT_FALSE(rows->IsChanged());
        rows->Set(row, 1, std::string("new"));
        EXPECT_EQ(Store(*rows), "") << tables;
        EXPECT_EQ(TextOf(*rows, row), stored) << tables;
        // Storing a second time and deleting both need the key that the row got the first time.
        // Without it the UPDATE would find no row, and the count would be 0.
        rows->Set(row, rows->ColumnOf("v"), std::string("newer"));
        EXPECT_EQ(Store(*rows), "") << tables;
        EXPECT_EQ(database.Ask("SELECT count(*) FROM t WHERE v = 'newer'"), "1") << tables;
        rows->Delete(row);
        EXPECT_EQ(Store(*rows), "") << tables;
        EXPECT_EQ(database.Ask("SELECT count(*) FROM t WHERE v = 'newer'"), "0") << tables;
    }
}

// Rows that stand in each other's way are stored all the same; what cannot be, says which row and why.
TEST(RowStoring, NamesWhatIsRefused)
{
    constexpr auto tables
        = "CREATE TABLE t (k INTEGER PRIMARY KEY, name TEXT NOT NULL UNIQUE, boss REFERENCES t,"
          " CHECK (k < 100 AND name <> '-')); INSERT INTO t VALUES (1, 'Ann', NULL), (2, 'Bob', 1), (3, "
          "'Cid', 2)";
    // The row number is the one at that moment, so after row 1 is deleted, 1 means the former row
    // 2.
    struct Change {
        int row, column; // 0: the row is deleted
        Value value;
    };
    struct Case {
        std::vector<Change> changes;
        char const *reason, *stored;
        int blamed = 0; // the column whose value is refused
    };
    constexpr auto unchanged = "1|Ann|\n2|Bob|1\n3|Cid|2";
    // In the first case Ann goes although Bob referred to her, because he gives her up in the same
    // go. In the second Ann takes the name Cid, which is in use until Cid is called Dot. In the
    // third three names go round in a circle, and no order of plain UPDATEs would keep them
    // unique. Where one row is refused, the other changes are not stored either: Eva is not in the
    // table.
    Case const cases[] = {
        { { { 1, 0, {} }, { 1, 3, {} } }, "", "2|Bob|\n3|Cid|2" },
        { { { 1, 2, "Cid" }, { 3, 2, "Dot" } }, "", "1|Cid|\n2|Bob|1\n3|Dot|2" },
        { { { 1, 2, "Bob" }, { 2, 2, "Cid" }, { 3, 2, "Ann" } }, "", "1|Bob|\n2|Cid|1\n3|Ann|2" },
        { { { 1, 0, {} } }, "The row \"1, Ann\" of t cannot be deleted. Rows of t refer to it.", unchanged },
        { { { 3, 3, std::int64_t { 9 } } },
            "The row \"3, Cid\" of t cannot be stored. \"boss\" is 9, which is not in t.", unchanged, 3 },
        { { { 1, 2, "Eva" }, { 3, 3, std::int64_t { 9 } } }, // Ann has Bob, and keeps him
            "The row \"3, Cid\" of t cannot be stored. \"boss\" is 9, which is not in t.", unchanged, 3 },
        { { { 1, 2, {} } }, "The row \"1\" of t cannot be stored. \"name\" must not be empty.", unchanged,
            2 },
        { { { 3, 2, "Ann" } }, "The row \"3, Ann\" of t cannot be stored. Another row has the same \"name\".",
            unchanged, 2 },
        { { { 3, 1, {} } }, "The row \"Cid, 2\" of t cannot be stored. \"k\" must not be empty.", unchanged,
            1 },
        { { { 3, 1, std::int64_t { 100 } } },
            "The row \"100, Cid\" of t cannot be stored. The table demands k < 100 AND name <> '-'.",
            unchanged, 1 },
        { { { 3, 2, "-" } },
            "The row \"3, -\" of t cannot be stored. The table demands k < 100 AND name <> '-'.", unchanged,
            2 },
    };
    for (auto const& [changes, reason, stored, blamed] : cases) {
        TestDatabase const database(tables);
        auto const rows = Retrieve(database, { .select = "SELECT * FROM t", .updateTable = "t" });
        for (auto const& [row, column, value] : changes)
            if (column)
                rows->Set(row, column, value);
            else
                rows->Delete(row);
        RowSet* const sets[] = { rows.get() };
        auto const refused = StoreRows(sets);
        // The first line holds the reason; what may follow it is not compared.
        EXPECT_EQ(refused ? refused->reason.substr(0, refused->reason.find('\n')) : "", reason);
        // A refused deletion blames no column, which counts as 0 here.
        EXPECT_EQ(refused ? refused->column : 0, blamed) << reason;
        EXPECT_EQ(database.Ask("SELECT * FROM t"), stored) << reason;
        // The rows of the expected text are its line breaks and one more. A row whose deletion was
        // refused must therefore be back.
        EXPECT_EQ(rows->Count(), std::ranges::count(std::string(stored), '\n') + 1) << reason;
    }
}

// day must have a value, but the SELECT does not give it, so nobody could type it. The message has
// to say so, or the user would look for the field.
TEST(RowStoring, SaysWhatNobodyCanEnter)
{
    TestDatabase const database("CREATE TABLE t (k INTEGER PRIMARY KEY, name, day NOT NULL)");
    auto const rows = Retrieve(database, { .select = "SELECT k, name FROM t", .updateTable = "t" });
    rows->Insert(0);
    rows->Set(1, 2, std::string("Ann"));
    EXPECT_EQ(Store(*rows),
        "The row \"Ann\" of t cannot be stored. \"day\" must not be empty. This window has no field for"
        " \"day\".");
}

// The condition holds a name in brackets. The message gives the name without them, and the column
// of that name, the second one, is blamed.
TEST(RowStoring, NamesTheConditionThatIsNotMet)
{
    TestDatabase const database(
        "CREATE TABLE t (k INTEGER PRIMARY KEY, [our share], CHECK ([our share] <= 1))");
    auto const rows = Retrieve(database, { .select = "SELECT * FROM t", .updateTable = "t" });
    rows->Insert(0);
    rows->Set(1, 2, std::int64_t { 5 });
    RowSet* const sets[] = { rows.get() };
    auto const refused = StoreRows(sets);
    ASSERT_TRUE(refused);
    EXPECT_EQ(refused->reason.substr(0, refused->reason.find('\n')),
        "The row \"5\" of t cannot be stored. It does not meet the condition \"our share\" of the table.");
    EXPECT_EQ(refused->column, 2);
}

// A form beside the list of the same table.
TEST(RowStoring, GivesANewRowAnotherKeyThanTheOneThatIsShown)
{
    TestDatabase const database(
        "CREATE TABLE t (k INTEGER PRIMARY KEY, name); INSERT INTO t VALUES (5, 'Ann')");
    // With 5 Ann is shown, and the new row must get the next number, 6, and not hers. With 8
    // nothing is shown, and the new row takes the 8 by which the rows were asked for.
    for (std::int64_t const key : { 5, 8 }) { // 8 is still free, and what others may refer to
        auto const rows = Retrieve(
            database, { .select = "SELECT k, name FROM t", .common = { { "k", key } }, .updateTable = "t" });
        rows->Insert(0);
        // Bob is row 2 beside Ann in the first pass, and row 1 in the second.
        rows->Set(rows->Count(), 2, std::string("Bob"));
        EXPECT_EQ(Store(*rows), "");
    }
    EXPECT_EQ(database.Ask("SELECT k, name FROM t"), "5|Ann\n6|Bob\n8|Bob");
}

// SQLite names the columns of a broken UNIQUE in one line, parted by commas. With commas in the
// names themselves it takes the table's real columns to tell that "Name, first" and "Name, last"
// are two and not four.
TEST(RowStoring, NamesColumnsWithCommas)
{
    TestDatabase const database("CREATE TABLE t (k INTEGER PRIMARY KEY, 'Name, first' NOT NULL, 'Name, last',"
                                " UNIQUE ('Name, first', 'Name, last')); INSERT INTO t VALUES (1, 'a', 'b')");
    auto const rows = Retrieve(database, { .select = "SELECT * FROM t", .updateTable = "t" });
    rows->Insert(0);
    rows->Set(2, 3, std::string("b"));
    EXPECT_EQ(Store(*rows), "The row \"b\" of t cannot be stored. \"Name, first\" must not be empty.");
    // The same new row is corrected and breaks the next rule: 'a' and 'b' together are those of
    // row 1.
    rows->Set(2, 2, std::string("a"));
    EXPECT_EQ(Store(*rows),
        "The row \"a, b\" of t cannot be stored. Another row has the same \"Name, first\" and \"Name, "
        "last\".");
}

// Neither row can be stored first if references are checked at once, and friend must not be null
// for a while. For deletions RESTRICT is harder still: SQLite applies it at once, even where the
// check of other references is put off.
TEST(RowStoring, TakesAndDeletesRowsThatReferToEachOther)
{
    TestDatabase const database("CREATE TABLE t (k INTEGER PRIMARY KEY, friend INTEGER NOT NULL REFERENCES t"
                                " ON DELETE RESTRICT)");
    auto const rows = Retrieve(database, { .select = "SELECT * FROM t", .updateTable = "t" });
    for (int row = 1; row <= 2; ++row) {
        rows->Insert(0);
        rows->Set(row, 1, std::int64_t { row });
        // Row 1 refers to the coming row 2, which is fine, and row 2 to 9, which is nowhere. The
        // message has to name the second one.
        rows->Set(row, 2, std::int64_t { row == 1 ? 2 : 9 });
    }
    EXPECT_EQ(Store(*rows), "The row \"2, 9\" of t cannot be stored. \"friend\" is 9, which is not in t.");
    rows->Set(2, 2, std::int64_t { 1 });
    EXPECT_EQ(Store(*rows), "");
    EXPECT_EQ(database.Ask("SELECT * FROM t"), "1|2\n2|1");
    // Row 2 still refers to the first, so this is refused and the row comes back.
    rows->Delete(1);
    EXPECT_EQ(Store(*rows), "The row \"1, 2\" of t cannot be deleted. Rows of t refer to it.");
    // After the first call the other row has become row 1, so both are deleted, and then nothing
    // is left that refers to them.
    rows->Delete(1);
    rows->Delete(1);
    EXPECT_EQ(Store(*rows), "");
    EXPECT_EQ(database.Ask("SELECT * FROM t"), "");
}

TEST(RowStoring, ARowThatGoesWithAnotherOneChangesNoThirdOne)
{
    TestDatabase const database(
        "CREATE TABLE t (k INTEGER PRIMARY KEY, name, boss REFERENCES t ON DELETE CASCADE);"
        "INSERT INTO t VALUES (1, 'Ann', NULL), (2, 'Bob', 1)");
    auto const rows = Retrieve(database, { .select = "SELECT * FROM t", .updateTable = "t" });
    // Bob's boss is 1 and the reference does not follow an update, so he would refer to nobody.
    rows->Set(1, 1, std::int64_t { 7 });
    EXPECT_EQ(Store(*rows), "The row \"7, Ann\" of t cannot be stored. Rows of t refer to it.");
    // Bob is changed, but goes by the CASCADE when Ann is deleted. An UPDATE by his key would then
    // hit the new row, which has taken the number 2, and Cid would be called Rob. It has to be
    // refused instead.
    rows->Set(2, 2, std::string("Rob"));
    rows->Delete(1);
    rows->Insert(0);
    rows->Set(2, 1, std::int64_t { 2 }); // Bob's number is free once he has gone with Ann
    rows->Set(2, 2, std::string("Cid"));
    EXPECT_EQ(
        Store(*rows), "The row \"2, Rob\" of t cannot be stored. It goes with another row that is deleted.");
}

// SQLite gives a new row the number of the last one, even if that has just been deleted.
TEST(RowStoring, NobodyGetsTheRowsOfAnotherOneWithItsKey)
{
    // Bills refer to 1 and 4, and Cid to 2. A number that is left and taken in the same go would
    // hand these over without breaking any reference, so the database itself would not complain.
    constexpr auto tables
        = "CREATE TABLE t (k INTEGER PRIMARY KEY, name, boss REFERENCES t);"
          "INSERT INTO t VALUES (1, 'Ann', NULL), (2, 'Bob', NULL), (3, 'Cid', 2), (4, 'Dot', NULL);"
          "CREATE TABLE bill (t REFERENCES t ON DELETE RESTRICT); INSERT INTO bill VALUES (1), (4)";
    // Puts Eva at the end. With an empty key SQLite chooses her number.
    auto const add = [](RowSet& rows, Value const& key) {
        rows.Insert(0);
        rows.Set(rows.Count(), 1, key);
        rows.Set(rows.Count(), 2, std::string("Eva"));
    };
    struct Case {
        std::function<void(RowSet&)> change;
        char const *reason, *bossOfCid;
    };
    Case const cases[] = {
        { [&](RowSet& rows) {
             // 4 is the highest number. Once it is free, SQLite gives it to Eva, and the bill of
             // Dot would be hers.
             rows.Delete(4);
             add(rows, {});
         },
            "The row \"4, Dot\" of t cannot be deleted. Rows of bill refer to it.", "Bob" },
        { [&](RowSet& rows) {
             // Ann moves to 5, and Eva takes the 1 that the bill refers to.
             rows.Set(1, 1, std::int64_t { 5 });
             add(rows, std::int64_t { 1 });
         },
            "The row \"5, Ann\" of t cannot be stored. Rows of bill refer to it.", "Bob" },
        { [&](RowSet& rows) {
             // An exchange of numbers would give Ann's bill to Bob, and Cid to Ann. It is refused
             // as a duplicate.
             rows.Set(1, 1, std::int64_t { 2 });
             rows.Set(2, 1, std::int64_t { 1 });
         },
            "The row \"2, Ann\" of t cannot be stored. Another row has the same \"k\".", "Bob" },
        { [&](RowSet& rows) {
             // Cid gets Dot as boss in the same go. So nobody refers to 2 any more, and Eva may
             // have it.
             rows.Set(3, 3, std::int64_t { 4 });
             rows.Delete(2);
             add(rows, std::int64_t { 2 });
         },
            "", "Dot" },
    };
    for (auto const& [change, reason, boss] : cases) {
        TestDatabase const database(tables);
        auto const rows = Retrieve(database, { .select = "SELECT * FROM t", .updateTable = "t" });
        change(*rows);
        EXPECT_EQ(Store(*rows), reason);
        // In all cases, refused or not, the bills remain with Ann and Dot.
        EXPECT_EQ(database.Ask("SELECT group_concat(name, ' ') FROM bill JOIN t ON k = t"), "Ann Dot");
        EXPECT_EQ(database.Ask("SELECT name FROM t WHERE k = (SELECT boss FROM t WHERE k = 3)"), boss);
    }
}

// Whatever the key is, and whoever else goes with the one that had it.
TEST(RowStoring, NobodyGetsWhatBelongsToARowThatWent)
{
    // The bill says 'BOB' and the code 'bob', which are the same under NOCASE. Dot goes by the
    // CASCADE with Ann, and a wage refers to Dot, so that a deletion two steps away counts as
    // well.
    TestDatabase const database(R"(
        CREATE TABLE person (k INTEGER PRIMARY KEY, code TEXT COLLATE NOCASE UNIQUE, boss REFERENCES person
            ON DELETE CASCADE);
        INSERT INTO person VALUES (1, 'ann', NULL), (2, 'bob', NULL), (3, 'cid', NULL), (4, 'dot', 1);
        CREATE TABLE bill (code TEXT REFERENCES person(code)); INSERT INTO bill VALUES ('BOB');
        CREATE TABLE wage (person REFERENCES person); INSERT INTO wage VALUES (4))");
    auto const rows = Retrieve(database, { .select = "SELECT * FROM person", .updateTable = "person" });
    // Bob is gone from the set, so row 2 is Cid. With the code 'bob' he would take over the bill.
    rows->Delete(2);
    rows->Set(2, 2, std::string("bob")); // Cid
    EXPECT_EQ(Store(*rows),
        "The row \"2, bob\" of person cannot be deleted. Others refer to it, or to what would go with it.");
    // The refused deletion has brought Bob back as row 2, so Cid is row 3 again and gets his own
    // code.
    rows->Set(3, 2, std::string("cid"));
    rows->Delete(1);
    rows->Insert(0); // would get Dot's number
    rows->Set(4, 2, std::string("eva"));
    EXPECT_EQ(Store(*rows),
        "The row \"1, ann\" of person cannot be deleted. Others refer to it, or to what would go with it.");
    // Ann came back after the refusal and is deleted again. That makes Dot row 3, and Cid, with
    // the number 3, becomes her boss.
    rows->Delete(1);
    rows->Set(3, 3, std::int64_t { 3 });
    EXPECT_EQ(Store(*rows), ""); // Dot has another boss before Ann goes
    // Dot has kept 4, so Eva gets 5.
    EXPECT_EQ(database.Ask("SELECT * FROM person"), "2|bob|\n3|cid|\n4|dot|3\n5|eva|");
}

// A team needs its boss and a worker needs a team, and neither may be null. Whichever is stored
// first refers to a row that does not exist yet, so the references can be checked only once both
// are there.
TEST(RowStoring, TakesAMasterThatRefersToItsNewDetail)
{
    TestDatabase const database(
        "CREATE TABLE team (k INTEGER PRIMARY KEY, boss INTEGER NOT NULL REFERENCES worker);"
        "CREATE TABLE worker (k INTEGER PRIMARY KEY, team INTEGER NOT NULL REFERENCES team)");
    auto const teams = Retrieve(database, { .select = "SELECT * FROM team", .updateTable = "team" });
    teams->Insert(0);
    // The boss is 5 before there is such a worker.
    teams->Set(1, 2, std::int64_t { 5 });
    // The team has no number yet. The worker's team can be filled in only when the database has
    // given it one, here 1.
    auto const workers = RetrieveDetails(database, *teams, 1, { "k", "team" }, "worker");
    workers->Insert(0);
    workers->Set(1, 1, std::int64_t { 5 });
    RowSet* const sets[] = { teams.get(), workers.get() };
    auto const failure = StoreRows(sets);
    EXPECT_FALSE(failure) << failure->reason;
    EXPECT_EQ(database.Ask("SELECT * FROM team, worker"), "1|5|5|1");
}

// Triggers that stand in for foreign keys can end the whole transaction.
TEST(RowStoring, DeletesDetailsBeforeTheirMaster)
{
    // The sets are given master first, but deletions have to go the other way round. An attempt in
    // the wrong order could not be repeated, since RAISE(ROLLBACK) also undoes what came before
    // it.
    TestDatabase const database(R"(
        CREATE TABLE m (k INTEGER PRIMARY KEY); INSERT INTO m VALUES (1);
        CREATE TABLE d (k INTEGER PRIMARY KEY, m); INSERT INTO d VALUES (1, 1);
        CREATE TRIGGER needed BEFORE DELETE ON m WHEN EXISTS (SELECT 1 FROM d WHERE m = old.k)
        BEGIN SELECT RAISE(ROLLBACK, 'It is needed.'); END)");
    auto const masters = Retrieve(database, { .select = "SELECT * FROM m", .updateTable = "m" });
    auto const details = RetrieveDetails(database, *masters, 1, { "k", "m" }, "d");
    details->Delete(1);
    masters->Delete(1);
    RowSet* const sets[] = { masters.get(), details.get() };
    auto const failure = StoreRows(sets);
    EXPECT_FALSE(failure) << failure->reason;
    EXPECT_EQ(database.Ask("SELECT * FROM m"), "");
}

// The next number that is typed would take the row to another master.
TEST(RowStoring, BlamesTheOwnColumnOfADetail)
{
    // The key consists of list and track, and (5, 1) is taken. By the table both columns are at
    // fault, but list comes from the master, so track, column 2, is the one to blame.
    TestDatabase const database(R"(
        CREATE TABLE list (k INTEGER PRIMARY KEY); INSERT INTO list VALUES (5), (7);
        CREATE TABLE entry (list INTEGER REFERENCES list, track INTEGER, PRIMARY KEY (list, track));
        INSERT INTO entry VALUES (5, 1))");
    auto const lists = Retrieve(database, { .select = "SELECT * FROM list", .updateTable = "list" });
    auto const entries = RetrieveDetails(database, *lists, 1, { "k", "list" }, "entry");
    entries->Insert(0);
    entries->Set(2, 2, std::int64_t { 1 });
    RowSet* const sets[] = { lists.get(), entries.get() };
    auto const failure = StoreRows(sets);
    ASSERT_TRUE(failure);
    EXPECT_EQ(failure->column, 2);
}

// Another one would get its number, and them, where the tables say nothing of it.
TEST(RowStoring, KeepsAMasterThatLeavesDetails)
{
    // d says nothing of a reference; that m belongs to k is known only from the pair by which the
    // details were retrieved.
    TestDatabase const database(R"(
        CREATE TABLE m (k INTEGER PRIMARY KEY, town); INSERT INTO m VALUES (1, 'Ulm'), (2, 'Ulm'), (3, 'Bonn');
        CREATE TABLE d (k INTEGER PRIMARY KEY, m, town); INSERT INTO d VALUES (1, 1, 'Ulm'), (2, 3, 'Bonn'))");
    auto const masters = Retrieve(database, { .select = "SELECT * FROM m", .updateTable = "m" });
    auto const join = [&](int row, ColumnPair const& pair) {
        return RetrieveDetails(database, *masters, row, pair, "d");
    };
    auto const store = [&](std::unique_ptr<RowSet> const& details) {
        RowSet* const sets[] = { masters.get(), details.get() };
        return Store(sets);
    };
    // Details of master 3, whose town is Bonn. Master 2 has none.
    auto details = join(3, { "k", "m" });
    masters->Delete(3);
    masters->Delete(2);
    // One deletion is refused, so neither is stored. The refused row comes back, while the other
    // one stays deleted in the set, which leaves 1 and 3 to be shown.
    EXPECT_EQ(store(details), "The row \"3, Bonn\" of m cannot be deleted. Rows of d refer to it.");
    details->Delete(1);
    // Row 2 is now the master with the number 3, and its detail goes in the same go. That also
    // lets the deletion of 2 through, so 1 alone remains.
    masters->Delete(2);
    EXPECT_EQ(store(details), "");
    EXPECT_EQ(database.Ask("SELECT k FROM m"), "1");
    // Towns that are alike, or two primary keys that are alike, make no reference. So master 1 may
    // go, although the detail that is shown has the same value.
    for (ColumnPair const& pair : { ColumnPair { "town", "town" }, ColumnPair { "k", "k" } }) {
        details = join(1, pair);
        masters->Delete(1);
        EXPECT_EQ(store(details), "") << "nobody knows that " << pair.to << " refers to it";
        // The table is empty now, so SQLite begins with 1 again, and the second pass finds a
        // master with that number.
        masters->Insert(0);
        masters->Set(1, 2, std::string("Ulm"));
        EXPECT_EQ(store(details), "");
    }
}

// The same where the master is what refers to the other: a bill to its customer.
TEST(RowStoring, KeepsADetailThatItsMasterNeeds)
{
    // The pair leads from buyer to the key k of the other table, so here the detail is what is
    // referred to. Both bills have the buyer 5, and the tables themselves would let him go.
    TestDatabase const database(
        "CREATE TABLE bill (k INTEGER PRIMARY KEY, buyer); INSERT INTO bill VALUES (1, 5), (2, 5);"
        "CREATE TABLE buyer (k INTEGER PRIMARY KEY, name); INSERT INTO buyer VALUES (4, 'Ann'), (5, 'Bob')");
    auto const bills = Retrieve(database, { .select = "SELECT * FROM bill", .updateTable = "bill" });
    auto const buyers = RetrieveDetails(database, *bills, 1, { "buyer", "k" }, "buyer");
    buyers->Delete(1);
    RowSet* const sets[] = { bills.get(), buyers.get() };
    EXPECT_EQ(Store(sets), "The row \"5, Bob\" of buyer cannot be deleted. Rows of bill refer to it.");
}

// It gets no other number, and takes no code away from its customer.
TEST(RowStoring, ANewDetailIsThatOfItsMaster)
{
    struct Case {
        char const *select, *table, *details;
        ColumnPair joined;
        char const* stored;
    };
    // In the first two cases the joining column is the detail's INTEGER PRIMARY KEY, which SQLite
    // would number 1 if it were left empty; it has to be Bob's 2 or his code 20. In the first the
    // customers are there for reading only, which must not matter. In the third both codes are
    // unique, so it might seem that the new contract gives its code to the customer; it gets 20
    // from him and a number of its own.
    for (auto const& [select, table, details, joined, stored] : {
             Case { "SELECT * FROM customer", "", "note", { "k", "customer" }, "2|new" },
             Case { "SELECT code, name FROM customer", "customer", "note", { "code", "customer" }, "20|new" },
             Case { "SELECT * FROM customer", "customer", "contract", { "code", "code" }, "1|20|new" },
         }) {
        TestDatabase const database("CREATE TABLE customer (k INTEGER PRIMARY KEY, code INTEGER, name);"
                                    "INSERT INTO customer VALUES (1, 10, 'Ann'), (2, 20, 'Bob');"
                                    "CREATE TABLE note (customer INTEGER PRIMARY KEY, v);"
                                    "CREATE TABLE contract (k INTEGER PRIMARY KEY, code INTEGER UNIQUE, v)");
        auto const customers = Retrieve(database, { .select = select, .updateTable = table });
        // Row 2 is Bob, whose values differ from what a first row would get by itself.
        auto const rows = RetrieveDetails(database, *customers, 2, joined, details);
        rows->Insert(0);
        rows->Set(1, rows->ColumnOf("v"), std::string("new"));
        RowSet* const sets[] = { customers.get(), rows.get() };
        EXPECT_EQ(Store(sets), "");
        EXPECT_EQ(database.Ask(FormatText("SELECT * FROM %s", details)), stored);
        // Shows that no customer has lost or changed his code.
        EXPECT_EQ(database.Ask("SELECT code FROM customer"), "10\n20");
    }
}

// And not that of the customer who is shown.
TEST(RowStoring, ANewCustomerBesideOrdersForReadingGetsANumber)
{
    TestDatabase const database(
        "CREATE TABLE customer (k INTEGER PRIMARY KEY, name); INSERT INTO customer VALUES (1, 'Ann');"
        "CREATE TABLE bill (k INTEGER PRIMARY KEY, customer REFERENCES customer);"
        "INSERT INTO bill VALUES (7, 1), (8, NULL)");
    // Neither kind of bills can be stored: the first names no table, and the second leaves out the
    // key.
    for (auto const& [select, table] :
        { std::pair("SELECT * FROM bill", ""), { "SELECT customer FROM bill", "bill" } }) {
        auto const bills = Retrieve(database, { .select = select, .updateTable = table });
        // Bill 1 has Ann and bill 2 nobody. A bill that could be stored might take the new
        // customer's number, but these cannot, so the customer is stored by itself.
        for (int const bill : { 1, 2 }) {
            auto const customers = RetrieveDetails(database, *bills, bill, { "customer", "k" }, "customer");
            customers->Insert(0);
            // The number is left empty. Beside Ann the new row must not get her 1, since that is
            // the key by which the customers were retrieved.
            customers->Set(customers->Count(), 2, std::string("new"));
            RowSet* const sets[] = { bills.get(), customers.get() };
            EXPECT_EQ(Store(sets), "") << select;
        }
    }
    // Two kinds of bills with two rows each give four new customers, 2 to 5.
    EXPECT_EQ(database.Ask("SELECT * FROM customer"), "1|Ann\n2|new\n3|new\n4|new\n5|new");
    EXPECT_EQ(database.Ask("SELECT * FROM bill"), "7|1\n8|");
}

// Also while the orders of another one go with him.
TEST(RowStoring, ACustomerBesideOrdersForReadingIsReplaced)
{
    // The deletion takes bill 7 along by the CASCADE. Bob may get Ann's number, but by then no
    // bill is left that would become his.
    TestDatabase const database(
        "CREATE TABLE customer (k INTEGER PRIMARY KEY, name); INSERT INTO customer VALUES (1, 'Ann');"
        "CREATE TABLE bill (k INTEGER PRIMARY KEY, customer REFERENCES customer ON DELETE CASCADE);"
        "INSERT INTO bill VALUES (7, 1)");
    // No table to store into is named, so the bills are there for reading.
    auto const bills = Retrieve(database, { .select = "SELECT * FROM bill" });
    auto const customers = RetrieveDetails(database, *bills, 1, { "customer", "k" }, "customer");
    customers->Delete(1);
    customers->Insert(0);
    customers->Set(1, 2, std::string("Bob"));
    RowSet* const sets[] = { bills.get(), customers.get() };
    EXPECT_EQ(Store(sets), "");
    EXPECT_EQ(database.Ask("SELECT name FROM customer"), "Bob");
    EXPECT_EQ(database.Ask("SELECT * FROM bill"), "");
}

TEST(RowStoring, NewDetailsHaveTheCodeThatTheTableGivesTheirMaster)
{
    // The code is 42 both times, once by a default that has to be worked out and once by a trigger
    // that runs after the INSERT. In both cases it is not known before the customer is in the
    // table, so the bill has to wait for it and take it from there.
    for (std::string const customer : {
             "CREATE TABLE customer (k INTEGER PRIMARY KEY, name, code UNIQUE DEFAULT (40 + 2))",
             "CREATE TABLE customer (k INTEGER PRIMARY KEY, name, code UNIQUE);"
             "CREATE TRIGGER i AFTER INSERT ON customer BEGIN UPDATE customer SET code = 42; END",
         }) {
        TestDatabase const database("CREATE TABLE bill (k INTEGER PRIMARY KEY, customer, v);" + customer);
        auto const customers
            = Retrieve(database, { .select = "SELECT * FROM customer", .updateTable = "customer" });
        customers->Insert(0);
        customers->Set(1, 2, std::string("Ann"));
        // The details are retrieved while their master has no code yet.
        auto const bills = RetrieveDetails(database, *customers, 1, { "code", "customer" }, "bill");
        bills->Insert(0);
        bills->Set(1, 3, std::string("new"));
        RowSet* const sets[] = { customers.get(), bills.get() };
        EXPECT_EQ(Store(sets), "");
        EXPECT_EQ(database.Ask("SELECT * FROM bill"), "1|42|new");
    }
}

// Nobody would see it again.
TEST(RowStoring, WantsTheKeyThatJoinsANewDetail)
{
    // The reference is to code, which may be null, and not to the number that each customer gets.
    // SQLite would accept the bill with a null in customer.
    TestDatabase const database(
        "CREATE TABLE customer (k INTEGER PRIMARY KEY, code UNIQUE, name);"
        "CREATE TABLE bill (k INTEGER PRIMARY KEY, customer REFERENCES customer(code), v)");
    auto const customers
        = Retrieve(database, { .select = "SELECT * FROM customer", .updateTable = "customer" });
    customers->Insert(0);
    customers->Set(1, 3, std::string("Ann"));
    auto const bills = RetrieveDetails(database, *customers, 1, { "code", "customer" }, "bill");
    bills->Insert(0);
    bills->Set(1, 3, std::string("new"));
    RowSet* const sets[] = { customers.get(), bills.get() };
    EXPECT_EQ(Store(sets),
        "The row \"new\" of bill cannot be stored. The row to which it belongs has no \"code\".");
    // Once a code is typed, the customer and the bill are stored together, and the bill takes 'a'
    // from it.
    customers->Set(1, 2, std::string("a"));
    EXPECT_EQ(Store(sets), "");
    EXPECT_EQ(database.Ask("SELECT * FROM bill"), "1|a|new");
    bills->Insert(0);
    // Emptying the joining column by hand differs from leaving it alone. The first means a bill
    // without a customer and is stored; the second was refused above.
    bills->Set(2, 2, {}); // it shall stand alone
    bills->Set(2, 3, std::string("newer"));
    EXPECT_EQ(Store(sets), "");
    EXPECT_EQ(database.Ask("SELECT * FROM bill"), "1|a|new\n2||newer");
}

// Also where the tables say nothing of it, and whichever side is the master.
TEST(RowStoring, RowsGoWithTheOneThatTheyReferTo)
{
    // 'a' and 'b' change places and 'c' becomes 'z'. The rows of d must go along once and not
    // twice: if 'a' were turned into 'b' first and then 'b' into 'a', Ann and Bob would end with
    // the same master.
    TestDatabase const database(
        "CREATE TABLE m (k TEXT PRIMARY KEY); INSERT INTO m VALUES ('a'), ('b'), ('c');"
        "CREATE TABLE d (m TEXT, n INTEGER, v, PRIMARY KEY (m, n));"
        "INSERT INTO d VALUES ('a', 1, 'Ann'), ('b', 1, 'Bob'), ('c', 1, 'Cid'), ('c', 2, 'Dot')");
    auto const master = Retrieve(database, { .select = "SELECT * FROM m", .updateTable = "m" });
    // Shows the rows of 'c' alone. Those of 'a' and 'b' are in no set and must follow
    // nevertheless.
    auto const detail = RetrieveDetails(database, *master, 3, { "k", "m" }, "d");
    master->Set(1, 1, std::string("b"));
    master->Set(2, 1, std::string("a"));
    master->Set(3, 1, std::string("z"));
    // The typed value has to reach the row although its key changes from (c, 1) to (z, 1) in the
    // same go.
    detail->Set(1, 3, std::string("Cyd"));
    RowSet* const sets[] = { master.get(), detail.get() };
    auto const failure = StoreRows(sets);
    EXPECT_FALSE(failure) << failure->reason;
    EXPECT_EQ(database.Ask("SELECT * FROM d ORDER BY v"), "b|1|Ann\na|1|Bob\nz|1|Cyd\nz|2|Dot");
    // The details show the new key too, also in the row into which nothing was typed.
    EXPECT_EQ(TextOf(*detail, 1) + ' ' + TextOf(*detail, 2), "z|1|Cyd z|2|Dot");

    // Now the many rows are the master, and the one to which they refer is the detail. By v, row 4
    // is Dot, who stands under 'z' with Cyd.
    auto const many = Retrieve(database, { .select = "SELECT * FROM d ORDER BY v", .updateTable = "d" });
    auto const one = RetrieveDetails(database, *many, 4, { "m", "k" }, "m");
    one->Set(1, 1, std::string("y"));
    RowSet* const turned[] = { many.get(), one.get() };
    EXPECT_FALSE(StoreRows(turned));
    // Both rows with 'z' have gone to 'y', not just the one whose detail was shown. The others
    // keep 'b' and 'a'.
    EXPECT_EQ(database.Ask("SELECT group_concat(m, '') FROM (SELECT m FROM d ORDER BY v)"), "bayy");
    EXPECT_EQ(TextOf(*many, 4) + ' ' + TextOf(*one, 1), "y|2|Dot y");
}

// A town has many shops, and many customers.
TEST(RowStoring, RowsStayThatHaveOnlyAValueInCommon)
{
    // town is a key on neither side, so a customer who moves takes no shop along.
    TestDatabase const database(
        "CREATE TABLE customer (k INTEGER PRIMARY KEY, town); INSERT INTO customer VALUES (1, 'Ulm'), (2, "
        "'Ulm');"
        "CREATE TABLE shop (k INTEGER PRIMARY KEY, town); INSERT INTO shop VALUES (1, 'Ulm'), (2, 'Ulm')");
    auto const customers
        = Retrieve(database, { .select = "SELECT * FROM customer", .updateTable = "customer" });
    auto const retrieve = [&] {
        return RetrieveDetails(database, *customers, 1, { "town", "town" }, "shop");
    };
    // Retrieved before the customer moves, so these are the two shops in Ulm.
    auto const shops = retrieve();
    customers->Set(1, 2, std::string("Bonn"));
    // The town that was typed counts for retrieving, although it is not stored yet.
    EXPECT_EQ(retrieve()->Count(), 0) << "there are none in Bonn";
    RowSet* const sets[] = { customers.get(), shops.get() };
    EXPECT_EQ(Store(sets), "");
    EXPECT_EQ(database.Ask("SELECT town FROM shop"), "Ulm\nUlm");
}

// Without a code, which the table would allow for a while, nobody would know which row has had it.
TEST(RowStoring, RowsFollowTheOneThatExchangesItsCode)
{
    // Done once without a reference, where the rows have to be carried along, and once with a
    // CASCADE, where the database does it. There a null put in for a while would be passed on to
    // the rows of d and wipe out whose they were.
    for (auto const* const reference : { "", "REFERENCES m(code) ON UPDATE CASCADE" }) {
        TestDatabase const database(FormatText("CREATE TABLE m (k INTEGER PRIMARY KEY, code TEXT UNIQUE);"
                                               "INSERT INTO m VALUES (1, 'a'), (2, 'b');"
                                               "CREATE TABLE d (k INTEGER PRIMARY KEY, m TEXT %s, v);"
                                               "INSERT INTO d VALUES (1, 'a', 'of 1'), (2, 'b', 'of 2')",
            reference));
        auto const masters = Retrieve(database, { .select = "SELECT * FROM m", .updateTable = "m" });
        auto const details = RetrieveDetails(database, *masters, 1, { "code", "m" }, "d");
        // Both codes are taken when they are typed, and code is unique, so plain UPDATEs one after
        // the other would fail.
        masters->Set(1, 2, std::string("b"));
        masters->Set(2, 2, std::string("a"));
        RowSet* const sets[] = { masters.get(), details.get() };
        EXPECT_EQ(Store(sets), "");
        // Just the details of master 1 were retrieved, yet those of master 2 have followed as
        // well.
        EXPECT_EQ(database.Ask("SELECT m, v FROM d"), "b|of 1\na|of 2") << reference;
    }
}

// Each can only have a number that others have, also for a while.
TEST(RowStoring, LinesExchangeWhatTheyReferTo)
{
    // The pair of bill and item is unique in three ways: as the primary key, by a constraint
    // beside a number of its own, and by an index that covers the bills below 8. In the first two,
    // item must also exist in its table at any time that this is checked.
    for (auto const* const line : { "(bill, item REFERENCES item, v, PRIMARY KEY (bill, item))",
             "(k INTEGER PRIMARY KEY, bill, item NOT NULL REFERENCES item, v, UNIQUE (bill, item))",
             "(k INTEGER PRIMARY KEY, bill, item NOT NULL, v);"
             "CREATE UNIQUE INDEX u ON line (item) WHERE bill < 8" }) {
        TestDatabase const database(FormatText("CREATE TABLE item (k INTEGER PRIMARY KEY);"
                                               "INSERT INTO item VALUES (1), (2), (3), (4);"
                                               "CREATE TABLE line %s; INSERT INTO line (bill, item, v) VALUES"
                                               " (7, 1, 'a'), (7, 2, 'b'), (7, 3, 'c'), (8, 4, 'd')",
            line));
        auto const rows = Retrieve(database, { .select = "SELECT * FROM line", .updateTable = "line" });
        int const item = rows->ColumnOf("item");
        // row % 3 + 1 turns the items 1, 2, 3 into 2, 3, 1. Each line wants what another one still
        // has, so none of them can be stored first as it is.
        for (int row = 1; row <= 3; ++row)
            rows->Set(row, item, std::int64_t { row % 3 + 1 });
        EXPECT_EQ(Store(*rows), "");
        // The line of bill 8 keeps its 4, whatever is used on the way.
        EXPECT_EQ(database.Ask("SELECT group_concat(item || v) FROM line"), "2a,3b,1c,4d") << line;
    }
}

// Else it could neither be seen nor stored, and nothing else with it.
TEST(RowStoring, BringsBackWhatABrokenTriggerKeeps)
{
    // The trigger writes into a table that does not exist, so any DELETE on t fails.
    TestDatabase const database(
        "CREATE TABLE t (k INTEGER PRIMARY KEY, v); INSERT INTO t VALUES (1, 'a'), (2, 'b');"
        "CREATE TRIGGER kept AFTER DELETE ON t BEGIN INSERT INTO gone VALUES (old.k); END");
    auto const rows = Retrieve(database, { .select = "SELECT * FROM t", .updateTable = "t" });
    rows->Delete(1);
    // Row 1 has been taken out of the set, so this is the one with the number 2.
    rows->Set(1, 2, std::string("B"));
    EXPECT_EQ(Store(*rows), "The row \"1, a\" of t cannot be deleted. no such table: main.gone");
    // The refused row is back and no longer counts as deleted. A second attempt at it would fail
    // in the same way and keep the B from being stored for good.
    EXPECT_EQ(Store(*rows), "");
    EXPECT_EQ(database.Ask("SELECT * FROM t"), "1|a\n2|B");
}

// The database has given them the other number before they are stored.
TEST(RowStoring, LinesGoWithTheirMasterToItsNewNumber)
{
    // The CASCADE turns the key (2, 1) into (7, 1) as soon as the bill is stored. An UPDATE of the
    // line by its former key would find nothing and look like a row that somebody else has
    // deleted.
    TestDatabase const database(
        "CREATE TABLE bill (k INTEGER PRIMARY KEY); INSERT INTO bill VALUES (1), (2);"
        "CREATE TABLE line (bill REFERENCES bill ON UPDATE CASCADE, n, v, PRIMARY KEY (bill, n));"
        "INSERT INTO line VALUES (1, 1, 'a'), (2, 1, 'b'), (2, 2, 'c')");
    auto const bills = Retrieve(database, { .select = "SELECT * FROM bill", .updateTable = "bill" });
    auto const lines = RetrieveDetails(database, *bills, 2, { "k", "bill" }, "line");
    bills->Set(2, 1, std::int64_t { 7 });
    lines->Set(1, 3, std::string("B"));
    RowSet* const sets[] = { bills.get(), lines.get() };
    auto const failure = StoreRows(sets);
    EXPECT_FALSE(failure) << failure->reason;
    EXPECT_EQ(database.Ask("SELECT * FROM line"), "1|1|a\n7|1|B\n7|2|c");
    // Both lines show the 7, also the one that was not edited.
    EXPECT_EQ(TextOf(*lines, 1) + ' ' + TextOf(*lines, 2), "7|1|B 7|2|c");
}

// Whoever deletes a row of several tables means what it shows, and not what others in it need, too.
TEST(RowStoring, DeletesNothingThatOthersNeed)
{
    // Ann has two bills and two notes, bill 1 has two lines and the chess club two members, so
    // that joins repeat them; Bob and the choir have none. The views late and nuts hide the table
    // that does the repeating.
    constexpr auto tables = R"(
        CREATE TABLE town (k INTEGER PRIMARY KEY, name); INSERT INTO town VALUES (1, 'Ulm');
        CREATE TABLE buyer (k INTEGER PRIMARY KEY, name, town REFERENCES town);
        INSERT INTO buyer VALUES (1, 'Ann', 1), (2, 'Bob', 1);
        CREATE TABLE bill (k INTEGER PRIMARY KEY, buyer REFERENCES buyer ON DELETE CASCADE, day);
        INSERT INTO bill VALUES (1, 1, 'mo'), (2, 1, 'tu');
        CREATE TABLE line (bill REFERENCES bill ON DELETE CASCADE, what);
        INSERT INTO line VALUES (1, 'nuts'), (1, 'figs'), (2, 'figs');
        CREATE TABLE note (buyer, text); INSERT INTO note VALUES (1, 'late'), (1, 'kind');
        CREATE TABLE pupil (k INTEGER PRIMARY KEY, name); INSERT INTO pupil VALUES (1, 'Cid'), (2, 'Dot');
        CREATE TABLE club (k INTEGER PRIMARY KEY, name, speaker REFERENCES pupil);
        INSERT INTO club VALUES (1, 'chess', 1), (2, 'choir', NULL);
        CREATE TABLE member (pupil REFERENCES pupil ON DELETE CASCADE, club REFERENCES club ON DELETE CASCADE);
        INSERT INTO member VALUES (1, 1), (2, 1);
        CREATE TABLE worker (k INTEGER PRIMARY KEY, name, boss REFERENCES worker ON DELETE SET NULL);
        INSERT INTO worker VALUES (1, 'Eve', NULL), (2, 'Fay', 1), (3, 'Gus', 2);
        CREATE VIEW late(k, text) AS SELECT buyer, text FROM note WHERE rowid = 1;
        CREATE VIEW nuts AS SELECT k, upper(what) FROM bill JOIN line ON bill = k WHERE what = 'nuts';)";
    struct Case {
        char const *table, *select; // whose first row is deleted
        char const* needed; // by these; empty: it goes
    };
    // A bill is refused beside its lines even when a condition leaves one of them, or when it has
    // just one, as bill 2. Its buyer and town do no harm, since a bill has one of each. Where
    // lines are only counted or summed up by DISTINCT, the bill goes. A buyer for whom the LEFT
    // JOIN found nothing goes as well. If the repeating table can be seen merely through an
    // expression such as upper(what), the message speaks of another table.
    constexpr Case cases[] = {
        { "bill", "SELECT b.k, l.what FROM bill b JOIN line l ON l.bill = b.k", "line" },
        { "bill", "SELECT b.k, l.what FROM bill b JOIN line l ON l.bill = b.k WHERE what = 'nuts'", "line" },
        { "bill", "SELECT b.k, l.what FROM bill b JOIN line l ON l.bill = b.k WHERE b.k = 2", "line" },
        { "bill", "SELECT b.k, upper(what) FROM bill b JOIN line ON bill = b.k WHERE what = 'nuts'",
            "another table" },
        { "bill",
            "SELECT k, upper(what) FROM bill JOIN line ON bill = k WHERE what = 'nuts' UNION SELECT 2, 0",
            "another table" },
        { "bill", "SELECT * FROM nuts", "another table" },
        { "bill",
            "WITH n AS (SELECT * FROM line WHERE what = 'nuts') SELECT k, upper(what) FROM bill JOIN n ON "
            "bill = k",
            "another table" },
        { "bill", "SELECT b.k, (SELECT count(*) FROM line WHERE bill = b.k) FROM bill b", "" },
        { "bill",
            "SELECT b.k, c.name, t.name FROM bill b JOIN buyer c ON c.k = buyer JOIN town t ON t.k = town",
            "" },
        { "bill",
            "SELECT DISTINCT b.k, c.name FROM bill b JOIN buyer c ON c.k = buyer JOIN line ON bill = b.k",
            "" },
        { "buyer", "SELECT c.k, b.day FROM buyer c LEFT JOIN bill b ON b.buyer = c.k WHERE day = 'mo'",
            "bill" },
        { "buyer", "SELECT c.k, b.day FROM buyer c LEFT JOIN bill b ON b.buyer = c.k WHERE day IS NULL", "" },
        { "buyer",
            "SELECT c.k, c.name || '!', day FROM buyer c LEFT JOIN bill ON buyer = c.k ORDER BY c.k DESC",
            "" },
        { "buyer",
            "SELECT c.k, t.name, count(b.k) FROM buyer c JOIN town t ON t.k = town JOIN bill b ON buyer = c.k"
            " GROUP BY c.k",
            "" },
        { "buyer",
            "WITH s AS (SELECT buyer, count(*) AS n FROM bill GROUP BY buyer)"
            " SELECT c.k, s.n FROM buyer c JOIN s ON s.buyer = c.k",
            "" },
        { "buyer", "SELECT c.k, n.text FROM buyer c LEFT JOIN note n ON n.buyer = c.k", "note" },
        { "buyer", "SELECT c.k, n.text FROM buyer c JOIN note n ON n.buyer = c.k WHERE text = 'late'",
            "note" },
        { "buyer", "SELECT c.k, n.text FROM buyer c, note n WHERE n.buyer = c.k AND text = 'late'", "note" },
        { "buyer", "SELECT c.k, l.text FROM buyer c JOIN late l ON l.k = c.k", "note" },
        { "buyer", "SELECT c.k, n.text FROM buyer c LEFT JOIN note n ON n.buyer = c.k ORDER BY c.k DESC",
            "" },
        { "club",
            "SELECT c.k, p.name FROM club c JOIN member ON club = c.k JOIN pupil p ON p.k = pupil WHERE p.k "
            "= 1",
            "pupil" },
        { "club",
            "SELECT c.k, p.name FROM club c JOIN member ON club = c.k JOIN pupil p ON p.k = pupil"
            " WHERE p.k = 1 UNION SELECT 2, ''",
            "pupil" },
        { "club", "SELECT c.k, p.name FROM club c LEFT JOIN pupil p ON p.k = c.speaker", "" },
        { "worker", "SELECT w.k, w.name, b.name FROM worker w JOIN worker b ON b.k = w.boss", "" },
        { "worker", "SELECT b.k, b.name, w.name FROM worker w JOIN worker b ON b.k = w.boss", "worker" },
        { "worker", "SELECT b.k, upper(w.name) FROM worker w JOIN worker b ON b.k = w.boss",
            "another table" },
        { "worker",
            "SELECT b.k, b.name, w.name FROM worker w JOIN worker b ON b.k = w.boss UNION SELECT 3, '', ''",
            "worker" },
    };
    for (auto const& [table, select, needed] : cases) {
        TestDatabase const database(tables);
        auto const rows = Retrieve(database, { .select = select, .updateTable = table });
        auto const count = "SELECT count(*) FROM " + std::string(table);
        int const before = std::stoi(database.Ask(count));
        rows->Delete(1);
        auto const reason = Store(*rows);
        // Cuts the reason down to the sentence that begins with "It ". If there is none, find
        // gives npos, min turns that into the length, and nothing is left.
        EXPECT_EQ(reason.substr(std::min(reason.find("It "), reason.size())),
            *needed ? "It stands here once for each row of " + std::string(needed) + '.' : "")
            << select;
        // !*needed is 1 where needed is empty, so one row must be missing then and none otherwise.
        // This also shows up a refusal that has no such sentence.
        EXPECT_EQ(std::stoi(database.Ask(count)), before - !*needed) << select;
    }
}

// One of them would be gone, and the row would stay.
TEST(RowStoring, KeepsRowsThatWerePutTogether)
{
    // Ann and Bob are both in the USA, so a group by country has one k for two buyers. The name
    // and the key of the second table hold a space, and it has no rowid, so they have to be quoted
    // and the key has to be the declared one.
    constexpr auto tables = R"(
        CREATE TABLE buyer (k INTEGER PRIMARY KEY, name, country, mail TEXT NOT NULL UNIQUE);
        INSERT INTO buyer VALUES (1, 'Ann', 'USA', 'a'), (2, 'Bob', 'USA', 'b'), (3, 'Cid', 'Peru', 'c');
        CREATE TABLE bill (k INTEGER PRIMARY KEY, buyer REFERENCES buyer ON DELETE CASCADE, year, total);
        INSERT INTO bill VALUES (1, 1, 2020, 5), (2, 1, 2021, 5), (3, 2, 2021, 5);
        CREATE TABLE "a worker" ("the k" TEXT PRIMARY KEY NOT NULL, boss) WITHOUT ROWID;
        INSERT INTO "a worker" VALUES ('a', NULL), ('b', 'a'), ('c', 'a');
        CREATE VIEW countries AS SELECT k, country, count(*) AS n FROM buyer GROUP BY country;
        CREATE VIEW years AS SELECT b.k, b.name, year, sum(total) FROM buyer b JOIN bill ON buyer = b.k
            GROUP BY b.k, year;)";
    constexpr auto uncertain
        = "These rows can be read, but not stored: it is not certain which rows of buyer they are.";
    struct Case {
        char const* select; // whose first row is deleted
        char const* reason; // empty: it goes
        char const* table = "buyer";
    };
    // A group is certain if it cannot hold two rows of the table: grouped by k, by its place in
    // the SELECT, by mail, which is unique and not null, or by the buyer of the bill, which the
    // join makes equal to k. A window function puts no rows together, and IS DISTINCT FROM is no
    // DISTINCT. An aggregate without GROUP BY makes one row of everything, also when it is hidden
    // in a view or a WITH.
    constexpr Case cases[] = {
        { "SELECT k, country, count(*) FROM buyer GROUP BY country", uncertain },
        { "SELECT k, country, count(*) FROM buyer GROUP BY 2 HAVING count(*) > 1", uncertain },
        { "SELECT k, country AS land FROM buyer GROUP BY land", uncertain },
        { "SELECT *, max(name) FROM buyer", uncertain },
        { "SELECT * FROM countries", uncertain },
        { "SELECT c.k, c.name, n FROM buyer c JOIN countries USING (country)", uncertain },
        { "WITH usa AS (SELECT * FROM buyer WHERE country = 'USA'), one AS (SELECT k, count(*) FROM usa)"
          " SELECT * FROM one",
            uncertain },
        { "SELECT * FROM (SELECT k, name FROM buyer GROUP BY country UNION ALL SELECT k, name FROM buyer)",
            uncertain },
        { "SELECT w.\"the k\", count(*) FROM \"a worker\" w JOIN \"a worker\" b ON b.\"the k\" = w.boss"
          " GROUP BY b.\"the k\"",
            "These rows can be read, but not stored: it is not certain which rows of a worker they are.",
            "a worker" },
        { "SELECT b.\"the k\", count(*) FROM \"a worker\" w JOIN \"a worker\" b ON b.\"the k\" = w.boss"
          " GROUP BY b.\"the k\"",
            "", "a worker" },
        { "SELECT b.k, name, upper(year), count(*) FROM buyer b JOIN bill ON buyer = b.k"
          " GROUP BY b.k, upper(year) HAVING upper(year) = '2020'",
            "The row \"1, Ann\" of buyer cannot be deleted. It stands here once for each row of another "
            "table." },
        { "SELECT * FROM years WHERE year = 2020",
            "The row \"1, Ann\" of buyer cannot be deleted. It stands here once for each row of bill." },
        { "SELECT k, name, count(*) FROM buyer GROUP BY 1", "" },
        { "SELECT b.*, sum(total) FROM buyer b JOIN bill ON buyer = b.k GROUP BY b.k, upper(name)", "" },
        { "SELECT b.k, b.name, sum(total) FROM buyer b JOIN bill ON buyer = b.k GROUP BY buyer", "" },
        { "SELECT k, mail, count(*) FROM buyer GROUP BY mail", "" },
        { "SELECT k, country, count(*) OVER (PARTITION BY country) FROM buyer", "" },
        { "SELECT DISTINCT k, country IS DISTINCT FROM 'USA' FROM buyer", "" },
        { "SELECT k, name FROM buyer WHERE country = 'USA' UNION SELECT k, name FROM buyer", "" },
    };
    for (auto const& [select, reason, table] : cases) {
        TestDatabase const database(tables);
        auto const count = "SELECT count(*) FROM " + QuotedName(table);
        auto const rows = Retrieve(database, { .select = select, .updateTable = table });
        // Counted before the deletion: a refused row must come back, and one that is stored must
        // be missing.
        int const shown = rows->Count();
        rows->Delete(1);
        EXPECT_EQ(Store(*rows), reason) << select;
        // Both tables that are named here begin with three rows.
        EXPECT_EQ(database.Ask(count), *reason ? "3" : "2") << select;
        EXPECT_EQ(rows->Count(), *reason ? shown : shown - 1) << select;
    }
}

// What was typed into one of them would be gone, and nobody told.
TEST(RowStoring, TakesOneValueForARowThatStandsThereTwice)
{
    // The bill has two lines and so stands there twice. Stored one after the other, 'we' would
    // replace 'tu'.
    TestDatabase const database(
        "CREATE TABLE bill (k INTEGER PRIMARY KEY, day); INSERT INTO bill VALUES (1, 'mo');"
        "CREATE TABLE line (bill, what); INSERT INTO line VALUES (1, 'nuts'), (1, 'figs')");
    auto const rows = Retrieve(database,
        { .select = "SELECT b.k, b.day, l.what FROM bill b JOIN line l ON l.bill = b.k",
            .updateTable = "bill" });
    rows->Set(1, 2, std::string("tu"));
    rows->Set(2, 2, std::string("we"));
    EXPECT_EQ(Store(*rows),
        "The row \"1, we\" of bill cannot be stored. It stands here more than once, and was given different "
        "values.");
    EXPECT_EQ(database.Ask("SELECT day FROM bill"), "mo");
    // The same value in both rows is no contradiction.
    rows->Set(2, 2, std::string("tu"));
    EXPECT_EQ(Store(*rows), "");
    // Typed into one of the two, while the other still shows 'tu'. That is an old value and not a
    // second opinion, so this is stored, and the other row shows it as well.
    rows->Set(1, 2, std::string("th"));
    EXPECT_EQ(Store(*rows), "");
    EXPECT_EQ(TextOf(*rows, 2), "1|th|figs");
}

TEST(RowStoring, TakesNewRowsWhoseKeysBeginAlike)
{
    // Both new rows begin with the default 1 as their key and differ once something else is typed.
    // The table has no rowid, so the key is what tells them apart, and it must be the one that was
    // typed.
    TestDatabase const database("CREATE TABLE ware (k INTEGER PRIMARY KEY, name);"
                                "CREATE TABLE line (pos INTEGER DEFAULT 1 PRIMARY KEY, ware) WITHOUT ROWID");
    auto const rows = Retrieve(database,
        { .select = "SELECT l.pos, w.name FROM line l LEFT JOIN ware w ON w.k = l.ware",
            .updateTable = "line" });
    for (int row = 1; row <= 2; ++row) {
        rows->Insert(0);
        // Gives the keys 2 and 3; the 1 that both began with ends up in no row.
        rows->Set(row, 1, std::int64_t { row + 1 });
    }
    EXPECT_EQ(Store(*rows), "");
    EXPECT_EQ(database.Ask("SELECT pos FROM line"), "2\n3");
}

// Its key is free again.
TEST(RowStoring, TakesARowThatWasDeletedAndEnteredAgain)
{
    // The deletion has to come before the INSERT, or the key 1 would be taken.
    TestDatabase const database("CREATE TABLE t (k INTEGER PRIMARY KEY, v); INSERT INTO t VALUES (1, 'old')");
    auto const rows = Retrieve(database, { .select = "SELECT * FROM t", .updateTable = "t" });
    rows->Delete(1);
    rows->Insert(0);
    rows->Set(1, 1, std::int64_t { 1 });
    EXPECT_EQ(Store(*rows), "");
    // v is empty: the new row has the number of the old one and nothing else of it.
    EXPECT_EQ(database.Ask("SELECT * FROM t"), "1|");
}

TEST(RowStoring, SeesWhoHasTheKeyNow)
{
    // phone is empty in both rows, so what is typed there contradicts nothing. The names tell
    // whether a row is still the same.
    TestDatabase const database("CREATE TABLE m (k INTEGER PRIMARY KEY, name, phone);"
                                "CREATE TABLE d (k INTEGER PRIMARY KEY, m);"
                                "INSERT INTO m VALUES (1, 'Ann', NULL), (2, 'Bob', NULL)");
    auto const masters = Retrieve(database, { .select = "SELECT * FROM m", .updateTable = "m" });
    auto const details = RetrieveDetails(database, *masters, 1, { "k", "m" }, "d");
    // Another connection deletes both rows and gives the number 2 to Zoe. By the key alone Bob's
    // phone number would become hers.
    EXPECT_TRUE(database.Open()->Run("DELETE FROM m; INSERT INTO m VALUES (2, 'Zoe', NULL)"));
    masters->Set(2, 3, std::string("555"));
    EXPECT_EQ(Store(*masters),
        "The row \"2, Bob\" of m cannot be stored. Somebody else has changed it in the meantime. It has been "
        "read again, and keeps what was typed.");
    // The name is that of the present row, and the phone is still the typed one, so that the user
    // can decide whether to store it.
    EXPECT_EQ(TextOf(*masters, 2), "2|Zoe|555");

    // The detail belongs to Ann, whose row has been deleted by the other connection.
    details->Insert(0);
    details->Set(1, 1, std::int64_t { 7 });
    RowSet* const sets[] = { masters.get(), details.get() };
    EXPECT_TRUE(StoreRows(sets)) << "the master has been deleted";
    EXPECT_EQ(database.Ask("SELECT count(*) FROM d"), "0");
    // After the refusal Ann counts as a new row. Storing again enters her and then the detail,
    // which gets the number that she has now.
    EXPECT_FALSE(StoreRows(sets)) << "it is a new one now";
    EXPECT_EQ(database.Ask("SELECT m.name, d.k FROM m JOIN d ON d.m = m.k"), "Ann|7");
}

// Another connection changes a value and the table itself. What was typed into name does not
// concern phone, but the columns are no longer those that were read, so neither the name nor the
// deletion may be stored.
TEST(RowStoring, StoresNothingInATableThatIsAnotherOne)
{
    constexpr std::pair<char const*, char const*> cases[] = {
        { "ALTER TABLE t DROP COLUMN phone", "The table t has no column \"phone\" any more." },
        { "ALTER TABLE t RENAME phone TO mobile", "The table t has no column \"phone\" any more." },
        { "ALTER TABLE t RENAME TO u", "The database has no table t." },
    };
    for (auto const& [change, reason] : cases) {
        TestDatabase const database("CREATE TABLE t (k INTEGER PRIMARY KEY, name, phone); INSERT INTO t "
                                    "VALUES (1, 'Ann', 5), (2, 'Bob', 6)");
        auto const rows = Retrieve(database, { .select = "SELECT * FROM t", .updateTable = "t" });
        rows->Set(1, 2, std::string("Eve"));
        rows->Delete(2);
        auto const other = database.Open();
        EXPECT_TRUE(other->Run("UPDATE t SET name = 'Zoe' WHERE k = 1;" + std::string(change)));
        EXPECT_EQ(Store(*rows), reason);
        EXPECT_EQ(TextOf(*rows, 1), "1|Eve|5") << "what was typed stays";
        // After the last change the table is called u. A SELECT that cannot be prepared for t
        // tells so.
        auto const name = Statement(*other, "SELECT name FROM t").IsValid() ? "t" : "u";
        // Zoe is what the other connection wrote and Bob the row whose deletion was not carried
        // out.
        EXPECT_EQ(database.Ask(FormatText("SELECT name FROM %s", name)), "Zoe\nBob") << change;
    }
}

// Else two rows would be the same one, and what is typed into the first would be gone.
TEST(RowStoring, DropsADeletedRowWhoseKeyIsTaken)
{
    for (auto const* const key : { "INTEGER PRIMARY KEY", "INTEGER DEFAULT 2 PRIMARY KEY" }) {
        TestDatabase const database(FormatText(
            "CREATE TABLE t (k %s, name); INSERT INTO t VALUES (1, 'Ann'), (2, 'Bob')", std::string(key)));
        auto const rows = Retrieve(database, { .select = "SELECT * FROM t", .updateTable = "t" });
        // Bob is deleted behind the back of the set, which still shows him as row 2.
        EXPECT_TRUE(database.Open()->Run("DELETE FROM t WHERE k = 2"));
        rows->Insert(0);
        rows->Insert(0);
        // There are two new rows, 3 and 4, and this goes into the first of them. When it is stored
        // it gets the number 2, which is free in the table and still Bob's in the set.
        rows->Set(3, 2, std::string("Cid"));
        EXPECT_EQ(Store(*rows), "");
        // Bob's row has been dropped, so Cid moves up from 3 to 2. The caller learns from TakeGone
        // which row to take out of its own list.
        EXPECT_EQ(rows->TakeGone(), std::vector { 2 }) << key;
        EXPECT_EQ(TextOf(*rows, 2), "2|Cid");
        // Ann, Cid, and the new row into which nothing was typed.
        EXPECT_EQ(rows->Count(), 3) << "the other new one waits";
    }
}

TEST(RowStoring, EmptiesTextsThatMustNotBeMissing)
{
    // note may not be null, but it may be a text without characters. An emptied field has to be
    // stored as the latter, and quote shows which of the two it was.
    TestDatabase const database("CREATE TABLE t (k INTEGER PRIMARY KEY, note TEXT NOT NULL DEFAULT \"\");"
                                "INSERT INTO t VALUES (1, 'old')");
    auto const rows = Retrieve(database, { .select = "SELECT * FROM t", .updateTable = "t" });
    EXPECT_TRUE(rows->Columns()[1].canBeEmpty);
    rows->Set(1, 2, {});
    EXPECT_EQ(Store(*rows), "");
    EXPECT_EQ(database.Ask("SELECT k, quote(note) FROM t"), "1|''");
}

// The database decides what becomes of the notes when a bill gets another number.
TEST(RowStoring, CarriesNothingAlongInOtherTables)
{
    // The notes are joined to the bill by a column of line, which stands between them and is not
    // the table that the set stores into. None of the references is declared.
    TestDatabase const database(
        "CREATE TABLE bill (k INTEGER PRIMARY KEY); INSERT INTO bill VALUES (1);"
        "CREATE TABLE line (k INTEGER PRIMARY KEY, bill); INSERT INTO line VALUES (5, 1);"
        "CREATE TABLE note (k INTEGER PRIMARY KEY, line); INSERT INTO note VALUES (7, 5)");
    auto const bills = Retrieve(database, { .select = "SELECT * FROM bill", .updateTable = "bill" });
    auto const notes = Retrieve(database,
        { .select = "SELECT n.k, n.line, l.bill FROM note n JOIN line l ON l.k = n.line",
            .master = MasterRow { bills.get(), 1, { { "k", "bill" } } },
            .updateTable = "note" });
    EXPECT_EQ(notes->Count(), 1);
    // The bill becomes 2. The line is in no set of its own and keeps the 1, though the pair that
    // was used for retrieving might suggest that it follows.
    bills->Set(1, 1, std::int64_t { 2 });
    RowSet* const sets[] = { bills.get(), notes.get() };
    auto const failure = StoreRows(sets);
    EXPECT_FALSE(failure) << failure->reason;
    EXPECT_EQ(database.Ask("SELECT bill.k, line.bill FROM bill, line"), "2|1");
}

TEST(RowStoring, StoresBesideRowsWithoutAKey)
{
    // d has no key, so its rows can be read but not found again.
    TestDatabase const database("CREATE TABLE m (k INTEGER PRIMARY KEY, v); INSERT INTO m VALUES (1, 'a');"
                                "CREATE TABLE d (m, v); INSERT INTO d VALUES (1, 'b')");
    auto const master = Retrieve(database, { .select = "SELECT * FROM m", .updateTable = "m" });
    auto const detail = RetrieveDetails(database, *master, 1, { "k", "m" }, "d");
    RowSet* const sets[] = { master.get(), detail.get() };
    master->Set(1, 2, std::string("new"));
    // The detail is unchanged, and its missing key must not keep the master from being stored.
    EXPECT_FALSE(StoreRows(sets));
    EXPECT_EQ(database.Ask("SELECT * FROM m"), "1|new");
    // Now a row of d itself would have to be found, and that is refused.
    detail->Set(1, 2, std::string("new"));
    auto const failure = StoreRows(sets);
    ASSERT_TRUE(failure);
    EXPECT_EQ(failure->reason, "The rows of d have no key by which they could be found again.");
}

// The number alone may belong to several rows.
TEST(RowStoring, TakesNoPartOfAnIndexForAKey)
{
    // The index is unique over lower(name) and n together, and its first part is an expression and
    // no column. Taken for a key, n = 1 would delete both Ann and Bob.
    TestDatabase const database("CREATE TABLE t (name NOT NULL, n NOT NULL);"
                                "CREATE UNIQUE INDEX u ON t (lower(name), n);"
                                "INSERT INTO t VALUES ('Ann', 1), ('Bob', 1)");
    auto const rows = Retrieve(database, { .select = "SELECT n FROM t", .updateTable = "t" });
    rows->Delete(1);
    EXPECT_EQ(Store(*rows), "The rows of t have no key by which they could be found again.");
    EXPECT_EQ(database.Ask("SELECT name FROM t"), "Ann\nBob");
}

// SQLite allows nulls in a primary key that is not an INTEGER one, unless the table has no rowid.
// So there is a row without a key, and it would also take another one; the refusal of the new row
// is not its doing.
TEST(RowStoring, WantsAKey)
{
    TestDatabase const database("CREATE TABLE t (k TEXT PRIMARY KEY, v); INSERT INTO t VALUES (NULL, 1)");
    auto const rows = Retrieve(database, { .select = "SELECT * FROM t", .updateTable = "t" });
    rows->Insert(0);
    rows->Set(2, 2, std::int64_t { 2 });
    EXPECT_EQ(Store(*rows), "The row \"2\" of t cannot be stored. \"k\" must not be empty.");
    // The new row goes first, so that row 1 is still the old one.
    rows->Delete(2);
    rows->Delete(1);
    EXPECT_EQ(Store(*rows),
        "The row \"1\" of t cannot be deleted. It has no key by which it could be found again.");
    // The old row is back, while the new one, which was not in the table, is gone for good.
    EXPECT_EQ(rows->Count(), 1);
}

// The first column comes from the other side of a join of t with itself, from one of two tables in
// a UNION, or from a joined row that has nothing to show. In none of them may the text be written
// into t, and none of them is an error.
TEST(RowStoring, WritesNothingIntoOtherRows)
{
    TestDatabase const database(
        "CREATE TABLE t (k INTEGER PRIMARY KEY, name, boss, note);"
        "INSERT INTO t VALUES (1, 'Ann', NULL, NULL), (2, 'Bob', 1, NULL);"
        "CREATE TABLE u (k INTEGER PRIMARY KEY, name); INSERT INTO u VALUES (1, 'Ann')");
    // Here column 1 is the name of the boss and column 3 the row's own. The latter has to be
    // stored even though the former is left out.
    auto const join = "SELECT b.name AS boss, t.k, t.name FROM t LEFT JOIN t AS b ON b.k = t.boss";
    for (std::string const select : { join, "SELECT name, k FROM t UNION ALL SELECT name, k FROM u",
             "SELECT b.note, t.k FROM t LEFT JOIN t AS b ON b.k = t.boss" }) { // nobody has one yet
        auto const rows = Retrieve(database, { .select = select, .updateTable = "t" });
        for (int row = 1; row <= rows->Count(); ++row)
            rows->Set(row, 1, std::string("wrong"));
        if (select == join)
            rows->Set(2, 3, std::string("Rob"));
        EXPECT_EQ(Store(*rows), "") << select;
        // The database is made once for the three SELECTs, so the Rob of the first pass is still
        // expected after the others.
        EXPECT_EQ(database.Ask("SELECT * FROM t"), "1|Ann||\n2|Rob|1|") << select;
    }
}

// Goes through three states of the file: locked by another connection, replaced by another file,
// and opened anew.
TEST(RowStoring, TellsWhatTheFileIsUpTo)
{
    TestDatabase const database("CREATE TABLE t (k INTEGER PRIMARY KEY, v); INSERT INTO t VALUES (1, 'a')");
    auto const rows = Retrieve(database, { .select = "SELECT * FROM t", .updateTable = "t" });
    rows->Set(1, 2, std::string("b"));
    auto const other = database.Open();
    ASSERT_TRUE(other->Run("BEGIN EXCLUSIVE"));
    EXPECT_EQ(Store(*rows), "The database is in use by another program.");
    EXPECT_FALSE(vmLoadTableList(*database.connection));
    ASSERT_TRUE(other->Run("COMMIT"));

    // An open file can still be written under its new name. Without a check the change would go
    // into the one that has been moved away, and nobody would see it again.
    std::filesystem::rename(database.file, database.file + ".old");
    EXPECT_EQ(Store(*rows), "The database file has been replaced or deleted. Search reads the present one.");
    // The copy has the same name and the same content, but it is another file, so the old
    // connection is still not the right one.
    std::filesystem::copy_file(database.file + ".old", database.file);
    std::filesystem::remove(database.file + ".old");
    std::string reason;
    // Gives a connection to the present file. It has to be another one than before and able to
    // write.
    auto const present = database.connection->Renewed(reason);
    ASSERT_TRUE(present) << reason;
    EXPECT_NE(present, database.connection);
    EXPECT_TRUE(present->Run("UPDATE t SET v = 'c'")) << present->Failure();
}

// As programs do that keep folders on several machines alike. There a key may have gone to another row.
TEST(RowStoring, GoesOnInTheFileThatWasPutIntoItsPlace)
{
    TestDatabase database(
        "CREATE TABLE m (k INTEGER PRIMARY KEY, name, kind, town);"
        "INSERT INTO m VALUES (1, 'Ann', 'p', 'Lund'), (2, 'Bob', 'p', 'Lund'), (3, 'Cid', 'p', 'Lund');"
        "CREATE TABLE d (k INTEGER PRIMARY KEY, m REFERENCES m, note)");
    auto const master = Retrieve(database, { .select = "SELECT * FROM m", .updateTable = "m" });
    auto const detail = RetrieveDetails(database, *master, 3, { "k", "m" }, "d");
    // Changes a copy and then renames it over the database, so that the name leads to the old file
    // or to the new one and to nothing half written.
    auto const replace = [&](std::string_view change) {
        auto const next = database.file + ".next";
        std::filesystem::copy_file(database.file, next);
        std::string reason;
        EXPECT_TRUE(Connection::Open(next, reason)->Run(change));
        std::filesystem::rename(next, database.file);
        database.connection = database.Open();
    };
    RowSet* const sets[] = { master.get(), detail.get() };
    // Typed into Ann's row, while the new file differs in Bob's. The two do not touch, so this is
    // stored at once.
    master->Set(1, 2, std::string("Anna"));
    replace("UPDATE m SET name = 'Rob' WHERE k = 2");
    EXPECT_EQ(Store(sets), "");
    EXPECT_EQ(database.Ask("SELECT name FROM m"), "Anna\nRob\nCid");

    auto const refusal
        = "The row \"%s\" of m cannot be stored. Somebody else has changed it in the meantime. It "
          "has been read again, and keeps what was typed.";
    // The set still shows Bob, but in the file row 2 is Rob. It might be another person with the
    // same number, so the first attempt is refused; by the second one the row has been read again.
    master->Set(2, 3, std::string("q"));
    EXPECT_EQ(Store(sets), FormatText(refusal, "2, Bob"));
    EXPECT_EQ(Store(sets), "");
    // The new detail is for Cid, whose own row was not edited. In the new file the number 3 is
    // Eve's, and the detail would become hers unless the master is compared as well.
    detail->Insert(0);
    detail->Set(1, 3, std::string("for Cid"));
    replace("UPDATE m SET name = 'Eve' WHERE k = 3");
    EXPECT_EQ(Store(sets), FormatText(refusal, "3, Cid"));
    EXPECT_EQ(database.Ask("SELECT * FROM d"), "");
}

TEST(RowStoring, StoresOnceAFileMayBeWritten)
{
    TestDatabase const database(
        "CREATE TABLE m (k INTEGER PRIMARY KEY, v); INSERT INTO m VALUES (1, 'a'), (2, x'00');"
        "CREATE TABLE d (m REFERENCES m, n INTEGER, PRIMARY KEY (m, n)); INSERT INTO d VALUES (1, 1)");
    auto const user = geteuid();
    // Goes back to the first user before it sets the permissions, since another one may not change
    // them. The administrator then takes on an ordinary user, because permissions do not keep him
    // from writing.
    auto const allow = [&](int permissions) { // another user than the administrator, who may write anywhere
        constexpr uid_t nobody = 65534;
        EXPECT_EQ(seteuid(user), 0);
        std::filesystem::permissions(database.file, std::filesystem::perms(permissions));
        EXPECT_EQ(seteuid(user == 0 ? nobody : user), 0);
    };
    allow(0444);
    {
        // The file is read-only when this connection is opened. SQLite then opens it for reading
        // and stays with that, even when the permissions change later.
        auto const connection = database.Open();
        std::string reason;
        auto const master
            = RowSet::Retrieve(*connection, { .select = "SELECT * FROM m", .updateTable = "m" }, reason);
        auto const detail = RowSet::Retrieve(*connection,
            { .select = "SELECT * FROM d",
                .master = MasterRow { master.get(), 1, { { "k", "m" } } },
                .updateTable = "d" },
            reason);
        master->Set(1, 2, std::string("b"));
        // A new master into which nothing is typed stays out of the table, as the last query
        // shows. The detail belongs to row 1.
        master->Insert(0);
        detail->Insert(0);
        detail->Set(2, 2, std::int64_t { 2 });
        RowSet* const sets[] = { master.get(), detail.get() };
        auto const refused = StoreRows(sets);
        EXPECT_TRUE(refused && refused->reason.starts_with("The database is read-only."));
        allow(0666);
        // The same sets are stored without being retrieved anew, and the edits made before the
        // refusal are still in them.
        auto const failure = StoreRows(sets);
        EXPECT_FALSE(failure) << failure->reason;
        // The blob of row 2 is shown by its size. It must have come through the change unharmed,
        // although the set holds no readable value of it.
        EXPECT_EQ(
            TextOf(*master, 1) + ' ' + TextOf(*master, 2) + ' ' + TextOf(*detail, 2), "1|b 2|(1 bytes) 1|2");
    }
    // An ASSERT further up would leave the test before this line, and the tests after it would run
    // as the other user.
    EXPECT_EQ(seteuid(user), 0);
    EXPECT_EQ(database.Ask("SELECT k, v, n FROM m JOIN d ON m = k"), "1|b|1\n1|b|2");
}

// Their values never leave the database on the way.
TEST(RowStoring, KeepsWhatCannotBeShown)
{
    // char(321) is an L with a stroke, which is shown as a question mark, and the blob is shown by
    // its size. What is shown is therefore less than what is stored.
    TestDatabase const database(
        "CREATE TABLE m (k TEXT PRIMARY KEY, picture BLOB); INSERT INTO m VALUES (char(321) || 'odz', "
        "x'00FF');"
        "CREATE TABLE d (id INTEGER PRIMARY KEY, m REFERENCES m); INSERT INTO d SELECT 1, k FROM m");
    auto const master = Retrieve(database, { .select = "SELECT * FROM m", .updateTable = "m" });
    auto const detail = RetrieveDetails(database, *master, 1, { "k", "m" }, "d");
    EXPECT_EQ(TextOf(*master, 1), "?odz|(2 bytes)");
    // A text that cannot be shown in full may be replaced after a question, a blob not at all.
    EXPECT_EQ(master->MayReplace(1, 1), RowSource::Replacing::onceAsked);
    EXPECT_EQ(master->MayReplace(1, 2), RowSource::Replacing::never);
    // The detail is found by the real key. A search for "?odz" would find none.
    EXPECT_EQ(detail->Count(), 1);
    detail->Insert(0);
    detail->Set(2, 1, std::int64_t { 5 });
    RowSet* const sets[] = { master.get(), detail.get() };
    EXPECT_FALSE(StoreRows(sets));
    // 321 shows that the letter has survived, and the new detail 5 hangs on the same key, so it
    // was not given the question mark.
    EXPECT_EQ(database.Ask("SELECT group_concat(id), unicode(k), hex(picture) FROM m JOIN d ON m = k"),
        "1,5|321|00FF");
}

// No table named, one without a key, and one that does not exist: in each case the rows can be
// read and a deletion is refused.
TEST(RowStoring, ReadsWhatItCannotStore)
{
    TestDatabase const database("CREATE TABLE t (v); INSERT INTO t VALUES ('a'), ('b')");
    for (std::string const table : { "", "t", "gone" }) {
        auto const rows = Retrieve(database, { .select = "SELECT * FROM t", .updateTable = table });
        rows->Delete(1);
        EXPECT_NE(Store(*rows), "") << table;
        // The row is back in its old place, and nothing is left that would have to be stored.
        EXPECT_EQ(TextOf(*rows, 1) + TextOf(*rows, 2), "ab") << table;
        EXPECT_FALSE(rows->IsChanged()) << table;
    }
}

TEST(RowStoring, ReadsAgainWhatChangesWithAStoredRow)
{
    constexpr auto plain
        = "CREATE TABLE t (v, k INTEGER PRIMARY KEY); INSERT INTO t VALUES ('a', 1), ('b', 2);";
    constexpr auto trigger
        = "CREATE TRIGGER c AFTER UPDATE ON t WHEN new.k = 1 BEGIN UPDATE t SET v = new.v || '!' "
          "WHERE k = 2; END";
    constexpr auto references = "CREATE TABLE t (k TEXT PRIMARY KEY, boss REFERENCES t ON UPDATE CASCADE);"
                                "INSERT INTO t VALUES ('a', NULL), ('b', 'a')";
    // One change shows in other rows each time: through a trigger, by a CASCADE, because the same
    // row stands there twice, beside two lines, or as the boss in the row of somebody else.
    std::pair<std::string, std::string> const cases[] = {
        { std::string(plain) + trigger, "SELECT *, upper(v) AS loud FROM t" },
        { references, "SELECT * FROM t" },
        { plain, "SELECT * FROM t UNION ALL SELECT * FROM t" },
        { std::string(plain) + "CREATE TABLE l (t, what); INSERT INTO l VALUES (1, 'figs'), (1, 'nuts')",
            "SELECT v, k, upper(v) AS loud, what FROM t JOIN l ON l.t = k ORDER BY what" },
        { "CREATE TABLE t (name, k INTEGER PRIMARY KEY, boss); INSERT INTO t VALUES ('a', 1, 3), ('b', 2, 1),"
          " ('c', 3, 2)",
            "SELECT w.name, w.k, b.name AS boss FROM t AS w JOIN t AS b ON b.k = w.boss ORDER BY w.k" },
    };
    for (auto const& [tables, select] : cases) {
        TestDatabase const database(tables);
        auto const rows = Retrieve(database, { .select = select, .updateTable = "t" });
        rows->Set(1, 1, std::string("new"));
        EXPECT_EQ(Store(*rows), "") << tables;
        std::string shown;
        for (int row = 1; row <= rows->Count(); ++row)
            shown += (row > 1 ? "\n" : "") + TextOf(*rows, row);
        // Makes sure that something was stored. Otherwise the comparison below would also hold if
        // nothing had changed.
        EXPECT_NE(shown.find("new"), std::string::npos) << tables;
        // The set must show what a fresh SELECT gives, row by row and in the same order.
        EXPECT_EQ(shown, database.Ask(select)) << tables;
    }

    // Gus goes with Fay, and Fay with Eve.
    TestDatabase const workers("CREATE TABLE t (k INTEGER PRIMARY KEY, boss REFERENCES t ON DELETE CASCADE);"
                               "INSERT INTO t VALUES (1, NULL), (2, 1), (3, 2), (4, NULL)");
    auto const rows = Retrieve(workers, { .select = "SELECT * FROM t", .updateTable = "t" });
    rows->Delete(1);
    EXPECT_EQ(Store(*rows), "");
    EXPECT_EQ(rows->Count(), 1);
    // Each number counts after the ones before it have gone: Fay is row 1, and when she is out Gus
    // is row 1. The row that the user deleted himself is not among them.
    EXPECT_EQ(rows->TakeGone(), (std::vector { 1, 1 }));
    EXPECT_EQ(TextOf(*rows, 1), "4|");

    TestDatabase const database(
        "CREATE TABLE t (k INTEGER PRIMARY KEY, boss, v); INSERT INTO t VALUES (1, NULL, 'a'), (2, 1, 'b')");
    // Both sets are of one table, and row 2 stands in the master as well as in the detail. What is
    // typed into the one has to be seen in the other.
    auto const master = Retrieve(database, { .select = "SELECT * FROM t", .updateTable = "t" });
    auto const detail = RetrieveDetails(database, *master, 1, { "k", "boss" }, "t");
    detail->Set(1, 3, std::string("new"));
    RowSet* const sets[] = { master.get(), detail.get() };
    EXPECT_FALSE(StoreRows(sets));
    EXPECT_EQ(TextOf(*master, 2), "2|1|new");
}

// Out of its details or its owner, and out of the other rows of its own table.
TEST(RowStoring, WorksOutAnewWhatWasStored)
{
    struct Case {
        std::string customers, bills;
    };
    // Values are worked out from the other table, by a subquery, a join or a view, and from other
    // rows of the same one, by a window or max. A set that read again just the row that was stored
    // would keep old sums in the others.
    Case const cases[] = {
        { "SELECT k, discount, (SELECT sum(price) FROM bill WHERE customer = c.k) AS total FROM customer c",
            "SELECT k, price, customer, price - (SELECT discount FROM customer WHERE k = b.customer) AS paid "
            "FROM bill b" },
        { "SELECT k, discount, sum(discount) OVER (ORDER BY k) AS balance FROM customer",
            "SELECT b.k, price, customer, price || '-' || discount AS both FROM bill b JOIN customer c "
            "ON c.k = customer" },
        { "SELECT k, discount, (SELECT max(discount) FROM customer) AS most FROM customer",
            "SELECT k, price, customer, sum(price) OVER (PARTITION BY customer ORDER BY k) AS balance "
            "FROM bill ORDER BY k" },
        { "SELECT k, discount, (SELECT count(*) FROM bill WHERE customer = c.k) AS bills, (SELECT max(price) "
          "FROM bill WHERE customer = c.k) AS most FROM customer c",
            "SELECT k, price, customer FROM bill ORDER BY k" },
        { "SELECT k, discount, (SELECT max(price) FROM bill) AS most FROM customer",
            "SELECT b.k, price, customer, price || '-' || discount AS both FROM bill b, buyer "
            "WHERE buyer.k = customer" },
    };
    for (auto const& [ofCustomers, ofBills] : cases) {
        TestDatabase const database(
            "CREATE TABLE customer (k INTEGER PRIMARY KEY, discount); INSERT INTO customer VALUES (1, 1), "
            "(2, 2);"
            "CREATE TABLE bill (k INTEGER PRIMARY KEY, customer REFERENCES customer, price);"
            "INSERT INTO bill VALUES (1, 1, 5), (2, 1, 6); CREATE VIEW buyer AS SELECT * FROM customer");
        auto const customers = Retrieve(database, { .select = ofCustomers, .updateTable = "customer" });
        auto const bills = Retrieve(database,
            { .select = ofBills,
                .master = MasterRow { customers.get(), 1, { { "k", "customer" } } },
                .updateTable = "bill" });
        RowSet* const sets[] = { customers.get(), bills.get() };
        // The number serves twice. It is the new discount, 2 and then 3, and the column of the
        // bill that is set to 2. In the second pass the bill goes to customer 2, which changes the
        // sums of both customers.
        for (int const changed : { 2, 3 }) { // the price, and then whose bill it is
            customers->Set(1, 2, std::int64_t { changed });
            bills->Set(1, changed, std::int64_t { 2 });
            EXPECT_EQ(Store(sets), "");
            EXPECT_EQ(TextOf(*customers, 1) + '\n' + TextOf(*customers, 2), database.Ask(ofCustomers));
            EXPECT_EQ(TextOf(*bills, 1) + '\n' + TextOf(*bills, 2), database.Ask(ofBills));
        }
    }
}

// Whoever pays leaves the list of open bills with his town; a bill that goes to another one forgets it.
TEST(RowStoring, ForgetsWhatBelongsToAFormerOwner)
{
    // The SELECT shows unpaid bills of buyers in Ulm, and each of the three is changed in another
    // way.
    TestDatabase const database("CREATE TABLE buyer (k INTEGER PRIMARY KEY, town);"
                                "INSERT INTO buyer VALUES (1, 'Ulm'), (2, 'Ulm'), (3, 'Bonn');"
                                "CREATE TABLE bill (k INTEGER PRIMARY KEY, buyer REFERENCES buyer, paid);"
                                "INSERT INTO bill VALUES (1, 1, 0), (2, 1, 0), (3, 1, 0)");
    auto const bills = Retrieve(database,
        { .select
            = "SELECT bill.*, town FROM bill JOIN buyer ON buyer.k = buyer WHERE NOT paid AND town = 'Ulm'",
            .updateTable = "bill" });
    // Paid, so the WHERE no longer gives it. Its buyer is the same, and the town that is shown is
    // still right.
    bills->Set(1, 3, std::int64_t { 1 });
    // The new buyer is from Ulm too, so the row is found again with its town.
    bills->Set(2, 2, std::int64_t { 2 });
    // The new buyer is from Bonn, and the SELECT does not give this row any more. Ulm would be
    // wrong now, so the town is left empty.
    bills->Set(3, 2, std::int64_t { 3 });
    EXPECT_EQ(Store(*bills), "");
    EXPECT_EQ(
        TextOf(*bills, 1) + ' ' + TextOf(*bills, 2) + ' ' + TextOf(*bills, 3), "1|1|1|Ulm 2|2|0|Ulm 3|3|0|");
}

// In a wide table even the question what has changed is stopped, and no answer is not "nothing".
TEST(RowStoring, StoresNoEmptyRowWhenItIsStopped)
{
    Bench bench;
    std::string columns;
    for (int i = 1; i <= 60; ++i)
        columns += FormatText(", c%i", i);
    // The trigger calls a function that asks for the stop in the middle of storing, after the old
    // row has been deleted and before the new one is complete.
    TestDatabase const database("CREATE TABLE t (k INTEGER PRIMARY KEY" + columns
        + "); INSERT INTO t(c60) VALUES ('old'); CREATE TRIGGER s AFTER DELETE ON t BEGIN SELECT stop(); "
          "END");
    // The function belongs to one connection, so it is registered with the handle of the one
    // through which the rows are stored. SQLITE_INNOCUOUS allows its use in triggers even where
    // the schema is not trusted.
    sqlite3_create_function(
        sqlite3_db_handle(Statement(*database.connection, "SELECT 1").Handle()), "stop", 0,
        SQLITE_UTF8 | SQLITE_INNOCUOUS, nullptr,
        [](sqlite3_context*, int, sqlite3_value**) { StopLongWork(); }, nullptr, nullptr);
    auto const rows = Retrieve(database, { .select = "SELECT * FROM t", .updateTable = "t" });
    rows->Delete(1);
    rows->Insert(0);
    // Column 61 is c60, since k comes first.
    rows->Set(1, 61, std::string("typed"));
    EXPECT_EQ(Store(*rows), "The statement was stopped.");
    // The deletion has been undone with the rest, and the edits are still waiting in the set.
    EXPECT_EQ(database.Ask("SELECT c60 FROM t"), "old");
    EXPECT_TRUE(rows->IsChanged());
    bench.Advance(1);
    database.connection->Run("DROP TRIGGER s");
    // Without the trigger the same edits are stored, and what was typed into the last column has
    // not been lost.
    EXPECT_EQ(Store(*rows), "");
    EXPECT_EQ(database.Ask("SELECT c60 FROM t"), "typed");
}

// Who presses Escape while the disk is slow may have stored everything by then, and goes on typing.
TEST(RowStoring, StoresAgainWhatWasStoredWhenItWasStopped)
{
    Bench bench;
    TestDatabase const database("CREATE TABLE t (k INTEGER PRIMARY KEY, v)");
    auto const rows = Retrieve(database, { .select = "SELECT * FROM t", .updateTable = "t" });
    // Forty new rows get their numbers from the database, and those have to be learned for the set
    // to find them again.
    for (int row = 1; row <= 40; ++row) {
        rows->Insert(0);
        rows->Set(row, 2, std::string("new"));
    }
    auto* const connection = sqlite3_db_handle(Statement(*database.connection, "SELECT 1").Handle());
    // SQLite calls this when a transaction is about to be committed, and 0 lets the commit go on.
    // So the stop comes after the rows are written and before they could be read again.
    auto const stop = [](void*) {
        StopLongWork();
        return 0;
    };
    sqlite3_commit_hook(connection, stop, nullptr);
    // The rows are in the table, so this is no failure, although a stop was asked for.
    EXPECT_EQ(Store(*rows), "");
    sqlite3_commit_hook(connection, nullptr, nullptr);
    bench.Advance(1);
    EXPECT_FALSE(rows->IsChanged());
    // This has to be an UPDATE of the first row. If the set still took it for a new one, there
    // would be 41 rows afterwards.
    rows->Set(1, 2, std::string("typed"));
    EXPECT_EQ(Store(*rows), "");
    EXPECT_EQ(database.Ask("SELECT group_concat(DISTINCT v), count(*) FROM t"), "typed,new|40");
}
