/*
 * Checks what a RowSet reads, works out and knows: rows that are edited while another connection
 * writes, expressions, the single SELECT that is accepted, and the tables, aliases, types and keys
 * behind its columns. Most tests make a small database from SQL text, retrieve rows or ask
 * vmSelectedColumns, and go through a list of cases in which the reason for a refusal is compared
 * like any other result. Two tests take random steps instead, do the same to a simple model, and
 * compare the two afterwards.
 */
#include "platform/database/RowStoring.h"
#include "platform/values/Formats.h"
#include "tests/database/TestDatabase.h"

#include <algorithm>
#include <random>

namespace {

// Row 2 is the one for which expressions are worked out: its id is 2, its name Bob, its note
// 'text', and paid is missing. The notes are in turn a null, a text, a number, a blob and a
// character beyond Latin-1.
constexpr auto people = R"(
    CREATE TABLE people (id INTEGER PRIMARY KEY, name VARCHAR(20) NOT NULL DEFAULT 'new', paid REAL, note);
    INSERT INTO people VALUES (1, 'Ann', 10.5, NULL), (2, 'Bob', NULL, 'text'), (3, 'Cid', 7, 12), (4, 'Dot', 0, x'00'),
        (5, 'Eve', -1, char(9731));)";

// Numbers go through the general format, so that the integer 9 and the real 9.0 both give "9", and
// a half gives "0.5".
std::string TextOf(Value const& value)
{
    return std::holds_alternative<std::string>(value) || value.IsMissing()
        ? value.Text()
        : vmFormatNumber(value.Double(), "[GENERAL]");
}

// The expectation prints the reason if nothing could be read, but does not end the test.
std::unique_ptr<RowSet> Retrieve(Ref<Connection> const& connection, RowRequest const& request)
{
    std::string reason;
    auto rows = RowSet::Retrieve(*connection, request, reason);
    EXPECT_TRUE(rows) << reason;
    return rows;
}

// What somebody does to rows that others change at the same time ends as if it were done to the table itself,
// or not at all.
TEST(RowSet, AgreesWithATableThatWasChangedTheSameWay)
{
    for (unsigned seed = 1; seed <= 40; ++seed) {
        std::mt19937 random(seed);
        auto const pick
            = [&](int count) { return static_cast<int>(random() % static_cast<unsigned>(count)); };
        // Three tables take part. people is what the RowSet stores into, plain is what people
        // should hold, and mine is a copy of plain that takes the same steps as the RowSet. If
        // storing succeeds, mine becomes plain; if not, plain stays, with what the other
        // connection did.
        TestDatabase database(people);
        auto const other = database.Open();
        database.connection->Run("CREATE TABLE plain AS SELECT * FROM people");
        // quote tells a null, a number, a text and a blob apart, which would look alike as plain
        // text. The order by id keeps the places of the rows out of the comparison.
        auto const all = [&](std::string const& table) {
            return database.Ask("SELECT id, name, quote(paid), quote(note) FROM " + table + " ORDER BY id");
        };
        for (int round = 0; round < 5; ++round) {
            // The SELECT ends in a line comment with a semicolon in it, which must neither count
            // as a second statement nor disturb the reading.
            auto const rows = Retrieve(database.connection,
                { .select = "SELECT * FROM people ORDER BY name -- ;", .updateTable = "people" });
            // A savepoint outside a transaction begins one, and its release commits it. So no
            // transaction is left open when the other connection wants to write.
            database.connection->Run("SAVEPOINT try; CREATE TEMP TABLE mine AS SELECT * FROM plain");
            database.connection->Run("RELEASE try");
            std::set<std::int64_t> touched, touchedByOthers;
            // Ends early when the last row is deleted, since pick cannot choose from none.
            for (int step = pick(8); step > 0 && rows->Count() > 0; --step) {
                int const row = pick(rows->Count()) + 1;
                // The id is read anew in each step, because a deletion or an insertion moves the
                // rows behind it to other places.
                auto const id = rows->Get(row, 1).Integer();
                std::string const value = std::to_string(pick(3));
                switch (pick(4)) {
                case 0:
                    touched.insert(id);
                    rows->Delete(row);
                    database.connection->Run("DELETE FROM mine WHERE id = " + std::to_string(id));
                    break;
                case 1: {
                    // With 5 rows this gives 0 to 6. Both 0 and 6 put the new row at the end, as
                    // row 6, while 3 makes it row 3 and moves the old one down.
                    int const before = pick(rows->Count() + 2);
                    int const added = before == 0 || before > rows->Count() ? rows->Count() + 1 : before;
                    rows->Insert(before);
                    // Round 0 gives numbers from 101 on and round 1 from 201 on. Since a step is
                    // at most 7, new ids meet neither each other nor the first five.
                    std::int64_t const next = 100 * (round + 1) + step;
                    rows->Set(added, 1, next);
                    // CREATE TABLE AS takes no defaults along, so the 'new' that people would fill
                    // in has to be written out here.
                    database.connection->Run(
                        "INSERT INTO mine(id, name) VALUES (" + std::to_string(next) + ", 'new')");
                    break;
                }
                default:
                    // Such a number was given in this round. Rows of earlier rounds have smaller
                    // ones, have been read again since, and may be changed.
                    if (id >= 100 * (round + 1))
                        break; // its defaults are not there yet
                    touched.insert(id);
                    rows->Set(row, 4, value);
                    database.connection->Run(
                        "UPDATE mine SET note = '" + value + "' WHERE id = " + std::to_string(id));
                }
            }
            if (pick(2)) {
                auto const id = pick(5) + 1;
                auto const change = pick(2) ? " SET name = name || '!' WHERE id = "
                                            : " SET paid = coalesce(paid, 0) + 1 WHERE id = ";
                other->Run("UPDATE people" + (change + std::to_string(id)));
                // The row may have been deleted in an earlier round. Then the other connection has
                // changed nothing, and there is nothing to dispute.
                if (database.Ask("SELECT count(*) FROM plain WHERE id = " + std::to_string(id)) == "1")
                    touchedByOthers.insert(id);
                // What the other connection did counts whether or not the RowSet is stored, so
                // both copies get it.
                for (std::string const table : { "plain", "mine" })
                    database.connection->Run("UPDATE " + table + (change + std::to_string(id)));
            }
            // A refusal is allowed if both sides changed the same row, and then alone.
            bool const isDisputed
                = std::ranges::any_of(touched, [&](auto id) { return touchedByOthers.contains(id); });
            RowSet* const stored[] = { rows.get() };
            auto const refusal = StoreRows(stored);
            bool const isStored = !refusal;
            auto const reason = refusal ? refusal->reason : std::string();
            // Values may have been typed that were there already.
            ASSERT_TRUE(isStored || isDisputed) << "seed " << seed << " round " << round << ": " << reason;
            // After a refusal mine is dropped unused, and people must hold none of the steps, not
            // even those on rows that nobody else touched.
            if (isStored)
                database.connection->Run("DELETE FROM plain; INSERT INTO plain SELECT * FROM mine");
            database.connection->Run("DROP TABLE mine");
            ASSERT_EQ(all("people"), all("plain")) << "seed " << seed << " round " << round << ": " << reason;
        }
    }
}

// Works out each expression for the second row. Where an expression is wrong, the reason is
// expected in place of the value. In the case of "yes" the tilde lets a quotation mark stand
// within a quoted text, and the one with DROP TABLE must come back as a harmless-looking text,
// since its quotes close.
TEST(RowSet, WorksOutExpressions)
{
    struct Case {
        char const *expression, *value;
    };
    // The power binds tighter than the sign: -id ^ 2 + 10 - 1 is -4 + 10 - 1 = 5, where (-2) ^ 2
    // would lead to 13. The paid values 10.5, 7, 0 and -1 add up to 16.5, with the missing one
    // left out. Adding 5 ids gives 21.5. With count() 5, max(id) 5 and max(id, 10) 10 it is 36.5.
    // A missing operand makes the whole sum missing, as in paid + 1.
    Case const cases[] = {
        { "name + ' is ' + upper(name)", "Bob is BOB" },
        { "id + 1 + 2 * 3", "9" },
        { "id / 4", "0.5" },
        { "-id ^ 2 + 10 - 1", "5" },
        { "note + 1", "text1" },
        { "paid + 1", "" },
        { "id - 1", "1" },
        { "id-1", "1" },
        { "if(id > 1 and not name = 'Ann', \"~\"yes~\"\", 'no')", "\"yes\"" },
        { "id >= 2 or 1 / 0 = 1", "1" },
        { "true + false", "1" },
        { "sum(paid for all) + count(id for all)", "21.5" },
        { "sum(paid) + count() + max(id) + max(id, 10)", "36.5" },
        { "2002-01-31 + ' ' + 12:30:15", "2002-01-31 12:30:15" },
        { "/* a comment */ id // and one more", "2" },
        { "'it''s", "A text never ends." },
        { "id id", "\"id\" does not belong here." },
        { "id +", "Something is missing at the end." },
        { "(id", "The closing bracket is missing." },
        { "nobody", "no such column: nobody" },
        { "'); DROP TABLE people; --'", "); DROP TABLE people; --" },
        { "id; DROP TABLE people", "\";\" does not belong here." },
        { "\"id\"", "id" },
    };
    TestDatabase const database(people);
    auto const rows = Retrieve(database.connection, { .select = "SELECT * FROM people" });
    for (auto const& [expression, value] : cases) {
        std::string reason;
        auto const result = rows->Evaluate(expression, 2, 2, std::string("Bob"), reason);
        EXPECT_EQ(result ? TextOf(*result) : reason, value) << expression;
    }
    // A hundred thousand levels have to be refused with a reason. A parser that calls itself for
    // each level without a limit would run out of stack.
    for (std::string const nested : { "(", "-", "not ", "upper(", "1 + (2 - " }) {
        std::string expression, reason;
        for (int i = 0; i < 100'000; ++i)
            expression += nested;
        EXPECT_FALSE(rows->Evaluate(expression + "id", 2, 2, {}, reason)) << nested;
    }
    // A long sum is not a deep one and must be worked out: 5001 times the id 2 is 10002.
    std::string long_ = "id";
    for (int i = 0; i < 5000; ++i)
        long_ += " + id";
    std::string reason;
    EXPECT_EQ(rows->Evaluate(long_, 2, 2, {}, reason)->Integer(), 10002) << reason;
}

// The text has to be one complete SELECT. The case that begins with a closing bracket would end a
// bracket put around it and bring a statement of its own along, and a double-quoted word that is
// no column must not be taken for a text, as SQLite can do.
TEST(RowSet, TakesOneSelectAndNothingElse)
{
    struct Case {
        char const *select, *answer;
    };
    // Of two columns with one name the second is called by its table, hence "people.name". A
    // parameter such as :least needs no value for the columns to be known.
    Case const cases[] = {
        { "SELECT id, p.name, q.name FROM people p JOIN people q USING (id) WHERE id > :least",
            "id name people.name" },
        { "SELECT name AS \"a \"\"b\", 1 FROM people -- the end", "a \"b 1" },
        { "SELECT 1 ;\n", "1" },
        { "SELECT 1; SELECT 2", "There is more than one statement." },
        { "DELETE FROM people", "near \"DELETE\": syntax error" },
        { "SELECT 1) ; DROP TABLE people; SELECT (1", "near \")\": syntax error" },
        { "SELECT \"unknown\" FROM people", "no such column: unknown" },
        { "SELECT * FROM nowhere", "no such table: nowhere" },
        { "", "There is no SELECT." },
    };
    TestDatabase const database(people);
    for (auto const& [select, answer] : cases) {
        std::string reason, names;
        if (auto const columns = vmSelectedColumns(*database.connection, select, reason))
            for (auto const& column : columns->columns)
                names += (names.empty() ? "" : " ") + column.name;
        // One of the two is empty in each case, so a single text can stand for the names or for
        // the reason.
        EXPECT_EQ(names + reason, answer) << select;
    }
    // Shows that none of the statements with DROP or DELETE was run.
    EXPECT_EQ(database.Ask("SELECT count(*) FROM people"), "5");
}

// The first question makes the connection read the schema. The second one has to give the new
// order and types, and not what was read before.
TEST(RowSet, SeesThatAnotherProgramHasChangedATable)
{
    TestDatabase const database("CREATE TABLE deal (id INTEGER PRIMARY KEY, name TEXT, day TEXT)");
    std::string reason, columns;
    vmSelectedColumns(*database.connection, "SELECT * FROM deal", reason);
    EXPECT_TRUE(database.Open()->Run(
        "DROP TABLE deal; CREATE TABLE deal (day DATE, name INTEGER, id INTEGER PRIMARY KEY)"));
    auto const present = vmSelectedColumns(*database.connection, "SELECT * FROM deal", reason);
    for (auto const& column : present->columns)
        columns += column.name + ' ' + column.type + ' ';
    EXPECT_EQ(columns, "day DATE name INTEGER id INTEGER ");
}

TEST(RowSet, FindsByTheSecondColumnOfAName)
{
    // Both tables have a column called name, and 'Jazz' is in both: as a song, whose kind is Rock,
    // and as the kind of 'So What'. A condition that went by the first name would find the wrong
    // song.
    TestDatabase const database(
        "CREATE TABLE song (name TEXT, kind TEXT); CREATE TABLE kind (id TEXT, name TEXT);"
        "INSERT INTO song VALUES ('So What', 'j'), ('Jazz', 'r'); INSERT INTO kind VALUES ('j', 'Jazz'), "
        "('r', 'Rock')");
    std::string reason;
    auto const rows = RowSet::Retrieve(*database.connection,
        { .select = "SELECT song.name, kind.name FROM song JOIN kind ON id = kind",
            .conditions = { { "kind.name", "=", std::string("Jazz") } } },
        reason);
    ASSERT_TRUE(rows) << reason;
    EXPECT_EQ(rows->Count(), 1);
    EXPECT_EQ(rows->Get(1, 1).Text(), "So What");
}

TEST(RowSet, ReadsRowsWhileTheProgramIsAskedToEnd)
{
    TestDatabase const database("");
    // All 200 rows must still be given after the call, whether they were read before it or not.
    auto const rows = Retrieve(database.connection,
        { .select = "WITH n(i) AS (SELECT 1 UNION ALL SELECT i + 1 FROM n LIMIT 200) SELECT i FROM n" });
    StopLongWork(); // there is none
    for (int row = 1; row <= 200; ++row)
        ASSERT_EQ(rows->Get(row, 1).Integer(), row);
}

TEST(RowSet, KnowsHowASelectCallsItsTables)
{
    TestDatabase const database("CREATE TABLE people (id, name)");
    // A dash stands for a column without a qualifier: an expression such as count, or what a bare
    // star brings. Where a table has an alias, the alias counts and not its name, so people AS
    // town gives "town".
    constexpr std::pair<char const*, char const*> cases[] = {
        { "SELECT DISTINCT p.id, main.people.name, count(p.id) AS c, town.name FROM people AS p, people,"
          " people AS town",
            "p people - town " },
        { "SELECT p.*, \"a b\".name FROM people p JOIN people \"a b\" USING (id)", "p p a b " },
        { "SELECT *, p.name FROM people p", "- - p " },
    };
    for (auto const& [select, aliases] : cases) {
        std::string reason, found;
        auto const selected = vmSelectedColumns(*database.connection, select, reason);
        ASSERT_TRUE(selected) << reason;
        for (auto const& column : selected->columns)
            found += (column.alias.empty() ? "-" : column.alias) + ' ';
        EXPECT_EQ(found, aliases) << select;
    }
}

// What is typed into a row of several tables would be stored in the first one.
TEST(RowSet, KnowsFromWhichTableAColumnComes)
{
    TestDatabase const database(
        "CREATE TABLE a (k, name); CREATE TABLE b (k, name); CREATE TABLE c (k); CREATE VIEW both AS"
        " SELECT * FROM a UNION ALL SELECT * FROM b; CREATE VIEW a_only AS SELECT * FROM a;");
    // A column keeps its table if all parts of a UNION that give it a table agree. Constants, as
    // in SELECT NULL, 'the end', disagree with nobody, and EXCEPT gives rows of its first part
    // alone. Names are followed through views, so a_only counts as a, and a WITH hides a table of
    // the same name. Words in a comment, such as the last union, do not count.
    constexpr std::pair<char const*, char const*> cases[] = {
        { "SELECT k, name FROM a UNION ALL SELECT k, name FROM b ORDER BY name", "- -" },
        { "WITH c AS (SELECT * FROM b) SELECT * FROM a UNION SELECT * FROM c;", "- -" },
        { "SELECT * FROM (SELECT * FROM a UNION ALL SELECT * FROM b) WHERE k > 1", "- -" },
        { "SELECT name, k FROM both", "- -" },
        { "SELECT * FROM a WHERE k = 1 UNION ALL SELECT * FROM a_only WHERE k = 2", "a a" },
        { "SELECT * FROM a EXCEPT SELECT * FROM b", "a a" },
        { "SELECT k, name FROM a UNION ALL SELECT NULL, 'the end' -- union select * from b", "a a" },
        { "SELECT c.k, name FROM c JOIN both USING (k) WHERE c.k IN (SELECT k FROM both)", "c -" },
    };
    for (auto const& [select, tables] : cases) {
        std::string reason, found;
        auto const selected = vmSelectedColumns(*database.connection, select, reason);
        ASSERT_TRUE(selected) << select << reason;
        for (auto const& column : selected->columns)
            found += (found.empty() ? "" : " ") + (column.table.empty() ? "-" : column.table);
        EXPECT_EQ(found, tables) << select;
    }
}

// In others nobody knows in which row of a table a change belongs.
TEST(RowSet, KnowsWhichTablesTakeChanges)
{
    TestDatabase const database(
        "CREATE TABLE t (k INTEGER PRIMARY KEY, name, boss); CREATE TABLE u (k INTEGER PRIMARY KEY, name);"
        "INSERT INTO t VALUES (1, 'Eve', NULL), (2, 'Fay', 1); INSERT INTO u VALUES (1, 'Ulm');"
        "CREATE VIEW pair AS SELECT w.k, w.name, b.name AS chief FROM t w LEFT JOIN t b ON b.k = w.boss;"
        "CREATE VIEW both AS SELECT k, name FROM u UNION ALL SELECT k, name FROM t;"
        "CREATE VIEW \"one t\" AS SELECT * FROM main.t WHERE k IN (SELECT boss FROM t);"
        "CREATE VIEW kept AS SELECT k, name FROM t;"
        "CREATE TRIGGER keeps INSTEAD OF DELETE ON kept BEGIN SELECT 1; END;");
    // In the result a missing t means that no change may go there, be it because its key is not
    // selected or because the SELECT leaves open which row is meant. The rest of the SELECT does
    // not spoil it: tables that are named inside IN or EXISTS give no rows themselves.
    constexpr std::pair<char const*, char const*> cases[] = {
        { "SELECT w.k, w.name, b.name FROM t w LEFT JOIN t b ON b.k = w.boss", "t " },
        { "SELECT w.k, b.name, c.name FROM t w JOIN t b ON b.k = w.boss LEFT JOIN t c ON c.k = b.boss", "" },
        { "SELECT u.k, a.name, b.name, c.name FROM u, t a, t b, t c", "u " },
        { "SELECT k, name FROM pair", "" },
        { "SELECT k, name FROM kept", "" }, // what a DELETE means there is said by the view
        { "SELECT u.k, chief FROM (u JOIN pair USING (k))", "u " },
        { "SELECT t.k, both.name FROM t JOIN both USING (k)", "" },
        { "SELECT t.k, o.name FROM (t), (SELECT * FROM t) AS o", "" },
        { "WITH o(k, name) AS MATERIALIZED (SELECT k, name FROM t), p AS (SELECT 1) SELECT o.k, t.name FROM "
          "o, t",
            "" },
        { "SELECT k, name FROM \"one t\" WHERE k IN (SELECT k FROM t) AND EXISTS (SELECT 1 FROM pair)",
            "t " },
        { "SELECT k, name FROM t WHERE k = 1 UNION ALL SELECT k, name FROM [one t]", "t " },
        { "SELECT u.k, t.name FROM u JOIN t ON t.k IN (u.k, t.boss) AND t.k <> abs(t.boss)", "u t " },
    };
    for (auto const& [select, tables] : cases) {
        std::string reason, found;
        auto const selected = vmSelectedColumns(*database.connection, select, reason);
        ASSERT_TRUE(selected) << select << reason;
        for (auto const& table : selected->updateTables)
            found += table + ' ';
        EXPECT_EQ(found, tables) << select;
        // Where t takes changes there is nothing more to check. Elsewhere it is requested all the
        // same: the rows must be readable, and storing a deletion must fail.
        if (std::ranges::find(selected->updateTables, "t") != selected->updateTables.end())
            continue;
        auto const rows = Retrieve(database.connection, { .select = select, .updateTable = "t" });
        rows->Delete(1);
        RowSet* const sets[] = { rows.get() };
        EXPECT_TRUE(StoreRows(sets)) << select; // it was refused
    }
}

TEST(RowSet, KnowsThatDaysComeFirstFromLaterOnes)
{
    // Ten rows have the same day, from 1/01/2024 on, with the leading zero cut off. In the first
    // 120 rows both numbers are at most 12 and could be days or months; 13/01/2024 in row 121 is
    // the first that decides it.
    TestDatabase const database(
        "CREATE TABLE visit (day DATE); WITH RECURSIVE n(n) AS (SELECT 0 UNION ALL SELECT n + 1 FROM n LIMIT "
        "300) INSERT INTO visit SELECT ltrim(strftime('%d/%m/%Y', '2024-01-01', (n / 10) || ' days'), '0') "
        "FROM n");
    auto const rows = Retrieve(database.connection, { .select = "SELECT day FROM visit" });
    EXPECT_EQ(rows->Columns().front().dateForm, "dd/mm/yyyy");
}

TEST(RowSet, KnowsTypesByTheirValues)
{
    // The values decide where the declared type says little: 3 and 2.5 make price REAL, 1 and 'A2'
    // make code TEXT, and memo is TEXT although declared a BLOB, since it holds 'long' and a null.
    // A column of nulls, such as none, keeps its declared type, and the null that nullif gives for
    // the first id does not hide that the others are integers.
    TestDatabase const database(std::string(people)
        + "CREATE TABLE free (qty, price, code, picture BLOB, memo BLOB, none BLOB);"
          "INSERT INTO free VALUES (200, 3, 1, 'gone', 'long', NULL), (5, 2.5, 'A2', x'00', NULL, NULL)");
    auto const select
        = "SELECT id, id / 2.0, count(*) OVER (), date('2002-01-31'), nullif(id, 1), name || '!',"
          " free.* FROM people, free";
    std::string reason, types;
    auto columns = vmSelectedColumns(*database.connection, select, reason);
    // Adds to the columns just found what their values tell, so it has to come after
    // vmSelectedColumns.
    FindTypes(*database.connection, select, *columns);
    for (auto const& column : columns->columns)
        types += column.type + ' ';
    EXPECT_EQ(types, "INTEGER REAL INTEGER DATE INTEGER TEXT INTEGER REAL TEXT BLOB TEXT BLOB ");
}

// Does the same to a RowSet and to a vector, and compares all rows after each step. Nothing is
// stored, as no table is named for it.
TEST(RowSet, KeepsRowsInOrderWhileTheyComeAndGo)
{
    TestDatabase const database("CREATE TABLE numbers (n INTEGER PRIMARY KEY)");
    auto const rows = Retrieve(database.connection,
        { .select = "WITH RECURSIVE n(n) AS (SELECT 1 UNION ALL SELECT n + 1 FROM n LIMIT 50) SELECT n FROM "
                    "n ORDER BY n DESC" });
    std::vector<std::int64_t> expected;
    for (int n = 50; n > 0; --n)
        expected.push_back(n);
    std::mt19937 random(7);
    for (int step = 0; step < 300; ++step) {
        auto const place = random() % expected.size();
        auto const row = static_cast<int>(place) + 1;
        // Below eleven rows it only inserts, so that the vector is never empty and the remainder
        // above stays defined.
        if (random() % 2 && expected.size() > 10) {
            rows->Delete(row);
            expected.erase(expected.begin() + static_cast<std::ptrdiff_t>(place));
        } else {
            // The new row takes this place and the old one moves down, which is what the vector's
            // insert does at place, one less than row. The values from 1000 on differ from the
            // first fifty and from each other.
            rows->Insert(row);
            rows->Set(row, 1, std::int64_t { 1000 + step });
            expected.insert(expected.begin() + static_cast<std::ptrdiff_t>(place), 1000 + step);
        }
        ASSERT_EQ(rows->Count(), static_cast<int>(expected.size()));
        for (int each = 1; each <= rows->Count(); ++each)
            ASSERT_EQ(rows->Get(each, 1).Integer(), expected[static_cast<std::size_t>(each - 1)]) << step;
    }
}

}
