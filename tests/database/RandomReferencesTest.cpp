/*
 * Changes rows at random, stores them with StoreRows and checks that the database then holds
 * either the whole change or none of it. The first test does so in a table that refers to itself,
 * the second with a master and its details in two tables. Columns that the changes leave alone,
 * person in one and name in the other, mark to whom a row belongs, so a reference that ends at the
 * wrong one is found by comparing them. Each round has a generator seeded from its numbers and can
 * be repeated alone.
 */
#include "platform/database/RowStoring.h"
#include "platform/values/Formats.h"
#include "tests/Seeds.h"
#include "tests/database/TestDatabase.h"

#include <random>
#include <set>

// Workers and their bosses are hired, dismissed and given other numbers and names, all in one table. What is
// stored is what is shown, or nothing is. And nobody gets the wages of another one with his number.

namespace {

// Both gaps take the same action. Names are unique and bosses are in the same table, so the order
// in which changed rows are written matters.
constexpr auto workers
    = "CREATE TABLE t (k INTEGER PRIMARY KEY, name TEXT UNIQUE, boss REFERENCES t%s, person);"
      "INSERT INTO t VALUES (1, 'a', NULL, 'A'), (2, 'b', 1, 'B'), (3, 'c', 1, 'C'), (4, 'd', 3, 'D');"
      "CREATE TABLE wage (t REFERENCES t%s, person); INSERT INTO wage VALUES (2, 'B'), (4, 'D')";
constexpr char const* actions[] = { "", " ON DELETE CASCADE", " ON DELETE SET NULL", " ON DELETE RESTRICT",
    " ON UPDATE CASCADE", " DEFERRABLE INITIALLY DEFERRED", " ON UPDATE CASCADE ON DELETE CASCADE" };

using Lines = std::multiset<std::string>;

// Worker b with number 2 and boss 1 becomes 2|b|1, the form in which Stored reads the table. A
// multiset ignores the order of rows but still counts equal ones.
Lines Shown(RowSet const& rows)
{
    Lines lines;
    for (int row = 1; row <= rows.Count(); ++row)
        lines.insert(FormatText(
            "%ld|%s|%ld", rows.Get(row, 1).Integer(), rows.Get(row, 2).Text(), rows.Get(row, 3).Integer()));
    return lines;
}

Lines Stored(TestDatabase const& database)
{
    // Having no boss is written as 0, to match the integer taken in Shown.
    std::istringstream table(database.Ask("SELECT k, name, coalesce(boss, 0) FROM t"));
    Lines lines;
    for (std::string line; std::getline(table, line);)
        lines.insert(line);
    return lines;
}

void Change(RowSet& rows, std::mt19937& random)
{
    auto const below = [&](int end) { return std::uniform_int_distribution<int>(0, end - 1)(random); };
    // Adds 1 to end - 1 and wraps, so the result is never the old value: from 3 with end 8 come 4
    // to 7 and 0 to 2. A new row without a number passes -1 and gets 0 to 6.
    auto const other = [&](std::int64_t than, int end) { return (than + 1 + below(end - 1)) % end; };
    auto const renumber = [&](int row) { rows.Set(row, 1, 1 + other(rows.Get(row, 1).Integer() - 1, 8)); };
    auto const rename = [&](int row) {
        auto const former = rows.Get(row, 2).Text();
        auto const letter = other(former.empty() ? 0 : former.front() - 'a', 12);
        rows.Set(row, 2, std::string(1, static_cast<char>('a' + letter)));
    };
    // Goes backwards, so that a deletion does not shift the rows still to be visited. Half of the
    // draws change nothing.
    for (int row = rows.Count(); row > 0; --row)
        switch (below(8)) {
        case 0:
            rows.Delete(row);
            break;
        case 1:
            renumber(row);
            break;
        case 2:
            rename(row);
            break;
        case 3:
            rows.Set(row, 3, 1 + other(rows.Get(row, 3).Integer() - 1, 8));
            break;
        }
    // Inserting at 0 appends, so the new row is the last. It needs a number and a name, which may
    // clash with those of others.
    for (int hired = below(3); hired > 0; --hired) {
        rows.Insert(0);
        renumber(rows.Count());
        rename(rows.Count());
    }
}

}

TEST(RandomReferences, AreStoredAsShownOrNotAtAll)
{
    int stored = 0;
    for (unsigned const seed : Seeds({ 1, 2 }))
        for (unsigned round = 0; round < 150; ++round) {
            std::mt19937 random(seed * 1000 + round);
            std::string const action = actions[round % std::size(actions)];
            TestDatabase const database(FormatText(workers, action, action));
            std::string reason;
            auto const rows = RowSet::Retrieve(
                *database.connection, { .select = "SELECT * FROM t", .updateTable = "t" }, reason);
            ASSERT_TRUE(rows) << reason;
            Change(*rows, random);
            // Change touches only the rows in memory, so this is still the former content.
            auto const before = Stored(database);
            RowSet* const sets[] = { rows.get() };
            auto const failure = StoreRows(sets);
            stored += !failure;
            EXPECT_EQ(Stored(database), failure ? before : Shown(*rows)) << seed << ' ' << round << action;
            EXPECT_EQ(database.Ask("SELECT count(*) FROM pragma_foreign_key_check"), "0");
            // A hired worker has no person. IS NOT treats that as different from 'B', so wages
            // inherited through a reused number are reported too.
            EXPECT_EQ(
                database.Ask("SELECT w.person FROM wage AS w, t ON k = t WHERE t.person IS NOT w.person"), "")
                << seed << ' ' << round << action;
        }
    // Refusing everything would pass the checks above.
    EXPECT_GT(stored, 0);
}

namespace {

// Persons with their things, or things with the person whose they are. The tables say so, or only the form.
struct Belongings {
    explicit Belongings(unsigned seed)
        : random(seed)
    {
    }
    int Below(int end) { return std::uniform_int_distribution<int>(0, end - 1)(random); }
    std::unique_ptr<RowSet> Retrieve(std::string const& table, std::optional<MasterRow> master = {}) const;
    void ChangePersons(RowSet&, int kept);
    void ChangeThings(RowSet&, int kept);
    std::string Misplaced() const;
    std::string All() const { return database.Ask("SELECT * FROM person, thing"); }

    // Members are initialized in this order, and each draw moves the generator on. It has to come
    // first, and another order below would give other databases for the same seed.
    std::mt19937 random;
    std::string const key = Below(2) ? "k" : "code", action = actions[Below(std::size(actions))];
    bool const isDeclared = Below(2) == 0;
    bool const isSingle = key == "k" && Below(2); // each has one thing
    // Each thing bears its owner's name. Normally persons get one thing less than their number: A
    // none, B one, C two, D three. In the single case A, B and C get one each and D none.
    std::string const sql = FormatText(
        "CREATE TABLE person (k INTEGER PRIMARY KEY, code TEXT UNIQUE, name);"
        "INSERT INTO person VALUES (1, 'a', 'A'), (2, 'b', 'B'), (3, 'c', 'C'), (4, 'd', 'D');"
        "CREATE TABLE thing (id INTEGER PRIMARY KEY, owner %s %s, name);"
        "INSERT INTO thing(owner, name) SELECT p.%s, p.name FROM person AS p, person AS o WHERE o.k %s",
        isSingle ? "UNIQUE" : "", isDeclared ? "REFERENCES person(" + key + ")" + action : "", key,
        isSingle ? "= 1 AND p.k < 4" : "< p.k");
    TestDatabase const database { sql };
};

std::unique_ptr<RowSet> Belongings::Retrieve(std::string const& table, std::optional<MasterRow> master) const
{
    std::string reason;
    return RowSet::Retrieve(*database.connection,
        { .select = "SELECT * FROM " + table, .master = std::move(master), .updateTable = table }, reason);
}

void Belongings::ChangePersons(RowSet& persons, int kept)
{
    // Neighbours exchange their numbers or codes, one column for the whole pass. After 1 and 2 are
    // swapped, each new value is still stored in the other row, so writing row by row would clash.
    for (int row = 1, column = 1 + Below(2); row < persons.Count(); ++row)
        if (Below(2)) {
            auto const former = persons.Get(row, column);
            persons.Set(row, column, persons.Get(row + 1, column));
            persons.Set(row + 1, column, former);
        }
    // The kept row may change but is not deleted. Rows count from 1, so 0 protects none.
    for (int row = persons.Count(); row > 0; --row)
        if (int const what = Below(5); what == 0 && row != kept)
            persons.Delete(row);
        else if (what == 1)
            persons.Set(row, 1, std::int64_t { 1 + Below(6) });
        else if (what == 2)
            persons.Set(row, 2, std::string(1, static_cast<char>('a' + Below(6))));
}

void Belongings::ChangeThings(RowSet& things, int kept)
{
    for (int row = things.Count(); row > 0; --row)
        if (row != kept && Below(5) == 0)
            things.Delete(row);
}

// Things of another person than before, or of nobody.
std::string Belongings::Misplaced() const
{
    // An owner may become null only if the table itself declares SET NULL. Otherwise %i becomes 1
    // and things without an owner are reported as well; the left join keeps them in the result.
    bool const mayLeave = isDeclared && action.find("SET NULL") != std::string::npos;
    return database.Ask(FormatText("SELECT thing.* FROM thing LEFT JOIN person ON person.%s = owner"
                                   " WHERE person.name IS NOT thing.name AND (%i OR owner IS NOT NULL)",
        key, !mayLeave));
}

}

TEST(RandomReferences, ThingsStayWithTheirPerson)
{
    int stored = 0, refused = 0;
    for (unsigned const seed : Seeds({ 1, 2 }))
        for (unsigned round = 0; round < 200 && !HasFailure(); ++round) {
            Belongings test(seed * 1000 + round);
            bool const arePersonsFirst = test.Below(2);
            SCOPED_TRACE(FormatText("%i %i %i ", seed, round, arePersonsFirst) + test.sql);
            auto const masters = test.Retrieve(arePersonsFirst ? "person" : "thing");
            // The details belong to this row of the master, which therefore has to survive the
            // changes.
            int const current = 1 + test.Below(masters->Count());
            ColumnPair const pair { arePersonsFirst ? test.key : "owner",
                arePersonsFirst ? "owner" : test.key };
            auto const details = test.Retrieve(
                arePersonsFirst ? "thing" : "person", MasterRow { masters.get(), current, { pair } });
            // The third column is the name in both tables. It is read now because deleting an
            // earlier row would make current point to another one.
            auto const owner = masters->Get(current, 3);
            test.ChangePersons(arePersonsFirst ? *masters : *details, arePersonsFirst ? current : 0);
            test.ChangeThings(arePersonsFirst ? *details : *masters, arePersonsFirst ? 0 : current);
            if (arePersonsFirst && test.Below(2)) {
                // Only the name is set. The owner has to come from the master row, whose key may
                // just have changed.
                details->Insert(0);
                details->Set(details->Count(), 3, owner);
            }
            auto const before = test.All();
            // Both sets are stored by one call, so a failure in either must undo the other too.
            RowSet* const sets[] = { masters.get(), details.get() };
            auto const failure = StoreRows(sets);
            ++(failure ? refused : stored);
            if (failure)
                EXPECT_EQ(test.All(), before) << failure->reason;
            EXPECT_EQ(test.Misplaced(), "") << before << "\n\n" << test.All();
        }
    // Both outcomes must be frequent among the rounds, or one half of the checks would hardly be
    // tried.
    EXPECT_GT(stored, 50);
    EXPECT_GT(refused, 50);
}
