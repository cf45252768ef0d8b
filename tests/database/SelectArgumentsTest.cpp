/*
 * Checks which column, or failing that which type, an argument of a SELECT is compared with. Each
 * case puts a clause behind the same SELECT, hands the text to ComparedWith and boils the answer
 * down to one word. That word is a column name, a type, or "-" when nothing was found.
 */
#include "platform/database/SelectArguments.h"

#include "tests/database/TestDatabase.h"

TEST(SelectArguments, AreComparedWithColumnsAndWhatIsWorkedOut)
{
    TestDatabase const database("CREATE TABLE club (id INTEGER PRIMARY KEY, town TEXT, since DATE, fee REAL);"
                                "INSERT INTO club VALUES (1, 'Ulm', '2001-05-06', 7.5)");
    constexpr char const* cases[][2] = {
        // behind the tables, and the column or type on the other side
        { "c WHERE c.since >= :x", "since" },
        { "c WHERE :x <= c.since", "since" },
        { "WHERE since BETWEEN :y AND :x", "since" },
        { "WHERE town NOT IN (:y, :x)", "town" },
        { "WHERE (:x IS NULL OR town = :x)", "town" },
        { "WHERE \"town\" <> :x ORDER BY id", "town" },
        { "WHERE since LIKE :x", "-" },
        { "WHERE strftime('%Y', since) = :x", "TEXT" },
        { "WHERE date(since, '+1 day') = :x", "DATE" },
        { "WHERE id * 2 = :x", "INTEGER" },
        { "WHERE id IN (SELECT id FROM club k WHERE k.fee > :x)", "fee" },
        { "GROUP BY town HAVING sum(fee) > :x", "REAL" },
        { "WHERE town LIKE '%' || :x", "-" },
        { "WHERE id IN (1, 2) LIMIT :x", "-" },
    };
    for (auto const& [behind, expected] : cases) {
        auto const found
            = ComparedWith(*database.connection, "SELECT id FROM club " + std::string(behind), "x");
        // An empty table means that the other side is worked out and has just a type: `id * 2 =
        // :x` gives INTEGER, while `town = :x` gives the column town.
        EXPECT_EQ(!found ? "-" : found->table.empty() ? found->type : found->column, expected) << behind;
    }
    auto const second
        = ComparedWith(*database.connection, "SELECT id FROM club WHERE town = ? AND fee > ?", "2");
    EXPECT_EQ(second ? second->column : "-", "fee") << "those without a name are told by their numbers";
}
