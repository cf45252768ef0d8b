/*
 * Makes random SELECTs over four small tables that refer to each other, types into or deletes one
 * of the rows they give, stores that, and compares the outcome with fresh queries. RandomSelect
 * draws the SELECT and the table to be changed. Ask reads a SELECT straight from the connection
 * and Shown reads the rows of a RowSet; both go through Add, so that keys and texts from either
 * side can be compared. Every round seeds its own generator and makes a new database, and no round
 * depends on another.
 */
#include "platform/database/RowStoring.h"
#include "platform/values/Formats.h"
#include "tests/Seeds.h"
#include "tests/database/TestDatabase.h"

#include <map>
#include <random>
#include <set>

// SELECTs of all kinds, one row of which is deleted or typed into. A row goes only when all that it showed
// belongs to its key, and takes no other one with it; and what is shown afterwards is what the tables hold.

namespace {

// Dot has neither town nor bill, which gives LEFT JOINs a row with nulls, and bills 1 and 4 have
// two lines, which makes joins repeat them. The text must end with a semicolon, because a CREATE
// VIEW may be put behind it.
constexpr auto tables = R"(
    CREATE TABLE town (k INTEGER PRIMARY KEY, name); INSERT INTO town VALUES (1, 'Ulm'), (2, 'Bonn');
    CREATE TABLE buyer (k INTEGER PRIMARY KEY, name, town REFERENCES town);
    INSERT INTO buyer VALUES (1, 'Ann', 1), (2, 'Bob', 1), (3, 'Cid', 2), (4, 'Dot', NULL);
    CREATE TABLE bill (k INTEGER PRIMARY KEY, buyer REFERENCES buyer ON DELETE CASCADE, day);
    INSERT INTO bill VALUES (1, 1, 'mo'), (2, 1, 'tu'), (3, 2, 'mo'), (4, 3, 'we');
    CREATE TABLE line (bill REFERENCES bill ON DELETE CASCADE, pos INTEGER, what, PRIMARY KEY (bill, pos))
        WITHOUT ROWID;
    INSERT INTO line VALUES (1, 1, 'nuts'), (1, 2, 'figs'), (2, 1, 'figs'), (3, 1, 'nuts'), (4, 1, 'figs'),
        (4, 2, 'figs');)";

struct Source {
    char const* joined; // behind FROM
    std::vector<std::string> values; // that can be selected
    std::vector<std::pair<std::string, std::vector<std::string>>> keys; // of its tables
    // Empty where there is no such table: buyers who are joined by their town stand there several
    // times, as Ann does with herself and with Bob.
    std::string refersToAll; // the table that does; its rows stand there once
};
std::vector<Source> const sources {
    { "buyer c LEFT JOIN town t ON t.k = c.town", { "c.name", "t.name" },
        { { "buyer", { "c.k" } }, { "town", { "t.k" } } }, "buyer" },
    { "buyer c LEFT JOIN bill b ON b.buyer = c.k", { "b.day", "c.name" },
        { { "bill", { "b.k" } }, { "buyer", { "c.k" } } }, "bill" },
    { "bill b, buyer c, line l ON l.bill = b.k AND c.k = b.buyer", { "c.name", "l.what", "b.day" },
        { { "bill", { "b.k" } }, { "buyer", { "c.k" } }, { "line", { "l.bill", "l.pos" } } }, "line" },
    { "buyer c JOIN buyer d ON d.town = c.town", { "c.name", "d.name" }, { { "buyer", { "c.k" } } }, "" },
};

class RandomSelect {
public:
    explicit RandomSelect(std::mt19937& generator)
        : random(generator)
        , source(AnyOf(sources))
    {
        auto const& [name, key] = AnyOf(source.keys);
        table = name;
        keyColumns = static_cast<int>(std::ssize(key));
        bool const isGrouped = Pick(3) == 0;
        // The key comes first, so that Add can part it from the rest by the number of its columns.
        // Its columns get their full names, such as c.k, as aliases, by which they are still told
        // apart once the SELECT stands in a view or in brackets.
        std::string results
            = JoinedSql(key, [](auto const& column) { return column + " AS " + QuotedName(column); });
        for (int i = 1 + Pick(2); i > 0; --i)
            results += FormatText(", %s AS v%i", isGrouped ? Worked() : AnyOf(source.values), i);
        // A quarter of the grouped ones get no GROUP BY, so that count or max, if drawn, makes one
        // row of everything.
        if (isGrouped && Pick(4))
            groups = " GROUP BY " + (Pick(2) ? key.front() : AnyOf(source.values))
                + (Pick(2) ? ", " + Worked("upper(%s)") : "");
        // Such a row stands there once, beside rows that it refers to itself, so deleting it must
        // succeed. A town from the same SELECT may be refused, since Ann and Bob both stand beside
        // Ulm.
        isCertain = !isGrouped && table == source.refersToAll;
        body = FormatText("SELECT %s%s FROM %s", Pick(4) ? "" : "DISTINCT ", results, source.joined);
        // The condition is left out of body, so that All() still finds the rows which it hides.
        auto const some = body + (Pick(2) ? " WHERE " + AnyOf(source.values) + " >= 'f'" : "") + groups;
        int const way = Pick(4);
        view = way == 0 ? "CREATE VIEW w AS " + some : "";
        select = way == 0 ? "SELECT * FROM w"
            : way == 1    ? "WITH w AS (" + some + ") SELECT * FROM w"
            : way == 2    ? "SELECT * FROM (" + some + ")"
                          : some;
    }
    // Gives 0 to count - 1, and count must not be zero. A call that is added or left out changes
    // the choices after it.
    int Pick(std::size_t count) { return static_cast<int>(random() % count); }
    template<typename T>
    T const& AnyOf(std::vector<T> const& all)
    {
        return all[static_cast<std::size_t>(Pick(all.size()))];
    }
    std::string All() const { return "SELECT DISTINCT * FROM (" + body + groups + ')'; } // and none hidden

    std::string table, select, view;
    int keyColumns = 0;
    bool isCertain = false; // that each row of the table is one here

private:
    std::string Worked(std::string_view as = {})
    {
        static std::vector<std::string> const ways { "count(%s)", "max(%s)", "upper(%s)", "%s" };
        return FormatText(as.empty() ? std::string_view(AnyOf(ways)) : as, AnyOf(source.values));
    }

    // Has to be declared before source, which is initialized by a draw from it.
    std::mt19937& random;
    Source const& source;
    std::string body, groups;
};

using Rows = std::multimap<std::string, std::string>; // what each shows, by its key. Without one it is nobody

// Ends each value with a bar, so that the key columns 1 and 12 give "1|12|" and not the "112|" of
// a single one. A key of nothing but bars comes from a LEFT JOIN that found no row, and is left
// out.
void Add(Rows& rows, int keyColumns, std::vector<Value> const& values)
{
    std::string key, shown;
    for (int i = 0; i < std::ssize(values); ++i) {
        auto const& value = values[static_cast<std::size_t>(i)];
        bool const isNumber = std::holds_alternative<std::int64_t>(value);
        (i < keyColumns ? key : shown) += (isNumber ? std::to_string(value.Integer()) : value.Text()) + '|';
    }
    if (key.find_first_not_of('|') != key.npos)
        rows.emplace(key, shown);
}

Rows Ask(Connection& connection, std::string const& select, int keyColumns)
{
    Rows rows;
    Statement all(connection, select);
    while (all.Next()) {
        std::vector<Value> values;
        for (int i = 0; i < all.ColumnCount(); ++i)
            values.push_back(all.Get(i));
        Add(rows, keyColumns, values);
    }
    return rows;
}

// Rows and columns of a RowSet count from 1, and last is included.
Rows Shown(RowSet const& rows, int keyColumns, int first, int last)
{
    Rows shown;
    for (int row = first; row <= last; ++row) {
        std::vector<Value> values;
        for (int column = 1; column <= std::ssize(rows.Columns()); ++column)
            values.push_back(rows.Get(row, column));
        Add(shown, keyColumns, values);
    }
    return shown;
}

std::set<std::string> KeysOf(Rows const& rows)
{
    std::set<std::string> keys;
    for (auto const& [key, shown] : rows)
        keys.insert(key);
    return keys;
}

}

TEST(RandomSelects, MeanWhatTheyShow)
{
    for (unsigned const seed : Seeds({ 1, 2 }))
        for (int round = 0; round < 60; ++round) {
            // Seed 2 and round 5 give 2005; with 60 rounds no two seeds meet.
            std::mt19937 random(seed * 1000 + static_cast<unsigned>(round));
            RandomSelect chosen(random);
            TestDatabase const database(tables + chosen.view);
            auto& connection = *database.connection;
            std::string reason;
            auto const rows = RowSet::Retrieve(
                connection, { .select = chosen.select, .updateTable = chosen.table }, reason);
            ASSERT_TRUE(rows) << chosen.select << reason;
            if (rows->Count() == 0)
                continue;
            int const row = 1 + chosen.Pick(static_cast<std::size_t>(rows->Count()));
            auto const touched = Shown(*rows, chosen.keyColumns, row, row);
            if (touched.empty())
                continue;
            auto const& key = touched.begin()->first;
            auto const where = FormatText("%s\n%s of %s", chosen.select + chosen.view, key, chosen.table);
            // Both have to be asked before anything is stored, as they are what the outcome is
            // measured by.
            auto const before = Ask(connection, chosen.select, chosen.keyColumns),
                       all = Ask(connection, chosen.All(), chosen.keyColumns);
            RowSet* const sets[] = { rows.get() };
            int const typed = chosen.keyColumns + 1;
            if (rows->MayReplace(row, typed) != RowSource::Replacing::never && chosen.Pick(2)) {
                rows->Set(row, typed, std::string("typed"));
                EXPECT_FALSE(StoreRows(sets)) << where;
                auto const now = Ask(connection, chosen.select, chosen.keyColumns);
                // Compares the rows whose key the database now gives once. One that stands there
                // several times has no single counterpart, and one that the typed value has taken
                // out of the WHERE has none at all.
                for (auto const& [each, shown] : Shown(*rows, chosen.keyColumns, 1, rows->Count()))
                    if (now.count(each) == 1)
                        EXPECT_EQ(shown, now.find(each)->second) << where;
                continue;
            }
            rows->Delete(row);
            // A refusal is right unless the row was certain to go.
            if (StoreRows(sets)) {
                EXPECT_FALSE(chosen.isCertain) << where << " stays";
                continue;
            }
            // Without the WHERE the key must have had one distinct row. Ann with her days 'mo' and
            // 'tu' has two, so she must not go even if the SELECT showed one of them.
            EXPECT_EQ(all.count(key), 1U) << where;
            auto left = KeysOf(before);
            left.erase(key);
            EXPECT_EQ(KeysOf(Ask(connection, chosen.select, chosen.keyColumns)), left) << where;
        }
}
