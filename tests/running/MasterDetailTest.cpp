/*
 * Tests a form in which the current row of a master grid decides what a detail grid shows, against
 * a small database whose triggers write into the same rows. A fixture gives the tables to its
 * constructor and lets Make describe both grids and the columns that link them. Within Run a test
 * presses buttons, types and clicks, and queues the answer to a message before the step that
 * brings it up. Then it compares the rows in sight with what the database answers. The random
 * tests share WorkAtRandom, which makes the tables refuse some rows and checks both grids after a
 * save.
 */
#include "tests/running/FormBench.h"

#include <algorithm>
#include <array>
#include <random>
#include <regex>

namespace {

// The triggers exist before the first orders, so these already count: Ann has a total of 30, Bob 5
// and Cid 0. An order without a price counts as 0, as adding NULL would make the total NULL, which
// the column refuses. An update takes the old price from the old customer before it adds the new
// one to the new customer, so it also holds when both are the same. The stamp listens to the name
// alone, and its own write to changed does not set it off again.
constexpr auto tables = R"(
    CREATE TABLE customer (id INTEGER PRIMARY KEY, name TEXT NOT NULL, total NUMERIC NOT NULL DEFAULT 0, changed INTEGER);
    CREATE TABLE orders (id INTEGER PRIMARY KEY, customer INTEGER NOT NULL REFERENCES customer, price NUMERIC);
    CREATE TRIGGER stamp AFTER UPDATE OF name ON customer
        BEGIN UPDATE customer SET changed = coalesce(changed, 0) + 1 WHERE id = new.id; END;
    CREATE TRIGGER sum_1 AFTER INSERT ON orders
        BEGIN UPDATE customer SET total = total + coalesce(new.price, 0) WHERE id = new.customer; END;
    CREATE TRIGGER sum_2 AFTER DELETE ON orders
        BEGIN UPDATE customer SET total = total - coalesce(old.price, 0) WHERE id = old.customer; END;
    CREATE TRIGGER sum_3 AFTER UPDATE ON orders BEGIN
        UPDATE customer SET total = total - coalesce(old.price, 0) WHERE id = old.customer;
        UPDATE customer SET total = total + coalesce(new.price, 0) WHERE id = new.customer; END;
    INSERT INTO customer(id, name) VALUES (1, 'Ann'), (2, 'Bob'), (3, 'Cid');
    INSERT INTO orders VALUES (1, 1, 10), (2, 1, 20), (3, 2, 5);)";

// The key stands first because Compare takes column 1 of a grid for the key of its row.
constexpr auto customers = "SELECT id, name, total, changed FROM customer ORDER BY id";
constexpr auto orders = "SELECT id, customer, price FROM orders ORDER BY id";

std::string const nothing = "\n\nNo changes to customer or orders have been stored yet.";

// Somebody works at random, and the database refuses every third row. What was stored is what is shown, and
// what was refused has left no trace.
class JoinedForm : public FormBench {
protected:
    explicit JoinedForm(std::string const& sql = tables)
        : FormBench(sql)
    {
    }
    // `current` finds the details of the master's current row, whose key is "?".
    void WorkAtRandom(std::string const& masters, std::string const& details, std::string const& current);

private:
    void Answer(TextId, int button);
    void Compare(std::string const& masters, std::string const& details, std::string current) const;

    // How many answers were queued for a question so far, by its text id. Answers queued directly
    // through the bench are not counted here.
    std::map<int, std::ptrdiff_t> answers;
};

// One answer waits for each question that may come.
void JoinedForm::Answer(TextId question, int button)
{
    // Before the first question asked is 0, and one answer is queued. The next call finds 1 given
    // and 0 asked and adds none. Once the question was shown it is 1 against 1, and the next
    // answer follows. So an answer is never piled upon one that still waits.
    auto const asked = std::ranges::count(bench.shown, question, &Bench::ShownMessage::textId);
    if (auto& given = answers[static_cast<int>(question)]; given <= asked) {
        bench.AnswerMessage(question, button);
        ++given;
    }
}

// One that was given to another master is still in sight.
void JoinedForm::Compare(std::string const& masters, std::string const& details, std::string current) const
{
    // The 0 keeps the list valid SQL when the grid has no rows.
    std::string keys = "0";
    // A key keeps its value with a 0 in front, and a row that has no key yet becomes a plain 0
    // instead of a gap between two commas. Rows 2 and 5 and a new one give "0, 02, 05, 0".
    for (int row = 1; row <= gsRowCount(grids[1]); ++row)
        keys += ", 0" + gsGetItemText(grids[1], row, 1).value_or("");
    // The condition has to contain a "?", as replace throws without one. A master without a key is
    // looked for as 0.
    current.replace(
        current.find('?'), 1, '0' + gsGetItemText(grids[0], gsGetCurrentCell(grids[0]).row, 1).value_or(""));
    // A failed ASSERT leaves this method only. The loops in WorkAtRandom end because they ask
    // HasFailure.
    ASSERT_EQ(Stored(0), database.Ask(masters));
    // The first half of the condition finds details that are missing from the grid, the second
    // admits those that it still shows. The query is wrapped so that the condition can be put
    // behind its ORDER BY.
    ASSERT_EQ(Stored(1),
        database.Ask("SELECT * FROM (" + details + ") WHERE " + current + " OR id IN (" + keys + ')'));
}

void JoinedForm::WorkAtRandom(
    std::string const& masters, std::string const& details, std::string const& current)
{
    // A row is refused if its price or name leaves 1 when divided by 3. The order of 10 cannot be
    // deleted, those of 20 and 5 can. A name like Ann counts as 0 and passes, and so does an order
    // without a price, as NULL is not true.
    for (std::string const table : { "customer", "orders" })
        for (std::string const change : { "INSERT", "UPDATE", "DELETE" })
            ASSERT_TRUE(database.connection->Run("CREATE TRIGGER no_" + table + change + " BEFORE " + change
                + " ON " + table + " WHEN " + (change == "DELETE" ? "old" : "new")
                + (table == "orders" ? ".price" : ".name")
                + " % 3 = 1 BEGIN SELECT RAISE(ABORT, 'no'); END"));
    auto const everything = [&] { return database.Ask(customers) + '\n' + database.Ask(orders); };
    // Digits are the only text, so that typed names are numbers, too, and the triggers can refuse
    // them: 1 is refused, 2, 3, 5 and 9 are not. {tab} is listed three times to be drawn more
    // often, as it is what finishes a value.
    constexpr std::string_view strokes[] = { "{tab}", "{tab}", "{tab}", "{shift tab}", "{return}", "{up}",
        "{down}", "{pageup}", "{pagedown}", "{delete}", "1", "2", "3", "5", "9", "{control A}" };
    int stored = 0, refused = 0;
    for (unsigned seed = 1; seed <= 3 && !HasFailure(); ++seed)
        Run([&] {
            // This generator gives the same numbers with any library, and a remainder is taken
            // because the standard distributions do not. So the seed and the step in the trace are
            // enough to repeat a failure.
            std::mt19937 random(seed);
            auto const pick = [&](std::size_t count) { return random() % count; };
            for (int step = 0; step < 400 && !HasFailure(); ++step) {
                SCOPED_TRACE("seed " + std::to_string(seed) + " step " + std::to_string(step));
                // The answer is drawn in each step, even if an earlier one still waits and this
                // one is dropped.
                Answer(unsavedRows, std::array { IDYES, IDNO, IDCANCEL }[pick(3)]);
                Answer({}, IDOK);
                auto const before = everything();
                auto const shown = bench.shown.size();
                // Three of the six numbers lead to the default, so half of the steps are keys.
                switch (pick(6)) {
                case 0:
                    Press("PNADTIRR"[pick(8)]);
                    break;
                case 1:
                    bench.Click(grids[pick(2)]);
                    break;
                case 2:
                    Press('S');
                    // A save that had nothing to store counts neither here nor as refused.
                    stored += everything() != before;
                    refused += bench.shown.size() > shown;
                    // Master and details are stored as a whole or not at all. After a message even
                    // the rows that the tables would have taken must not be in them.
                    if (bench.shown.size() > shown)
                        EXPECT_EQ(everything(), before) << bench.shown.back().text;
                    else
                        Compare(masters, details, current);
                    break;
                default:
                    Work(bench, strokes[pick(std::size(strokes))]);
                }
            }
            // An Escape may leave the form open, and a message may use up an answer, so both are
            // renewed before each try.
            while (IsOpen()) {
                Answer(unsavedRows, IDNO);
                Answer({}, IDOK);
                bench.Key(VK_ESCAPE);
            }
        });
    // After these two calls exactly one answer waits for each kind of question, and two boxes are
    // enough to use them up. The one for unsaved rows may still be a Yes or a Cancel from the last
    // step, so its box needs all three buttons.
    Answer(unsavedRows, IDNO);
    Answer({}, IDOK);
    MessageBox({}, "", "", MB_YESNOCANCEL, unsavedRows); // they take the last answers
    MessageBox({}, "", "", MB_OK);
    // If nothing was ever stored, or nothing refused, the comparisons above would have proved
    // little.
    EXPECT_GT(stored, 0);
    EXPECT_GT(refused, 0);
}

// The id of the customer is what links an order to it. Make is called here and the form is opened
// by Run, so a test can still change the source of the form in between.
class OneToMany : public JoinedForm {
protected:
    explicit OneToMany(std::string const& sql = tables)
        : JoinedForm(sql)
    {
        Make("w_kvstyle_mst_det_12many",
            { { "gs_master_12many", customers, "customer", false },
                { "gs_detail_12many", orders, "orders" } },
            { { "id", "customer" } });
    }
};

// Orders go with their customer.
class OneToManyWithCascade : public OneToMany {
protected:
    // The words occur once in the tables, in the column customer of orders. Rows deleted by a
    // cascade set off triggers as well, so in the random test one order of price 10 is enough to
    // keep its customer.
    OneToManyWithCascade()
        : OneToMany(std::regex_replace(
            tables, std::regex("REFERENCES customer"), "REFERENCES customer ON DELETE CASCADE"))
    {
    }
};

// One table is master and detail at once: Fay is below Eve, Gus below Fay, and Ida below Hal.
// Deleting a worker makes the database delete all below him, so a save can also remove rows of the
// master grid that nobody deleted there.
class Workers : public JoinedForm {
protected:
    Workers()
        : JoinedForm(
            "CREATE TABLE worker (id INTEGER PRIMARY KEY, name, boss REFERENCES worker ON DELETE CASCADE);"
            "INSERT INTO worker VALUES (1, 'Eve', NULL), (2, 'Fay', 1), (3, 'Gus', 2), (4, 'Hal', NULL),"
            " (5, 'Ida', 4)")
    {
        Make("w_kvstyle_mst_det_12many",
            { { "gs_master_12many", "SELECT id, name FROM worker", "worker" },
                { "gs_detail_12many", "SELECT id, name, boss FROM worker", "worker" } },
            { { "id", "boss" } });
    }
};

}

// The orders are typed while Dot has no key. She has to be stored first, and the 4 that she gets
// has to reach both orders before they are stored.
TEST_F(OneToMany, StoresBothTogether)
{
    Run([&] {
        EXPECT_EQ(Shown(1), "1|1|10\n2|1|20");
        Press('A');
        EXPECT_EQ(Shown(1), "");
        Type(0, "name", "Dot{tab}");
        for (std::string const price : { "1", "2" }) {
            Press('T');
            Type(1, "price", price + "{tab}");
        }
        Press('S');
        EXPECT_EQ(database.Ask("SELECT customer, price FROM orders WHERE id > 3"), "4|1\n4|2");
        EXPECT_EQ(Shown(0), database.Ask(customers)) << "with the total of its orders";
        Type(0, "name", "Dora{tab}"); // a trigger writes into the row again and again
        Press('S');
        Type(0, "name", "Doris{tab}");
        Press('S');
        EXPECT_EQ(Shown(0), database.Ask(customers));
        // The total is 1 + 2. The name was updated twice, to Dora and to Doris, and the insert
        // does not count, so changed is 2. That no message came shows that the trigger's writes
        // were not taken for somebody else's.
        EXPECT_EQ(database.Ask("SELECT name, total, changed FROM customer WHERE id = 4"), "Doris|3|2");
        EXPECT_TRUE(bench.shown.empty());
    });
}

TEST_F(OneToMany, BeginsInTheMasterAlsoInsideAGroupBox)
{
    library.Write("f_test.srw",
        library.Read("f_test.srw")
            + "type gb_1 from groupbox within f_test\ninteger X = 60\ninteger Y = 170\ninteger Width = "
              "2400\ninteger Height = 880\ninteger TabOrder = 95\nend type\n");
    // IsChild is false for the grid itself, so the keyboard has to be in a window inside it.
    Run([&] { EXPECT_TRUE(IsChild(grids[0], GetFocus())) << GetWindowText(GetFocus()); });
}

TEST_F(OneToMany, ShowsOneMasterAlsoWhenItsStyleGivesItMoreRoom)
{
    auto text = library.Read("f_test.srw");
    std::string const dataObject = "string DataObject = \"d_gs_master";
    // The height goes in front of the master's DataObject and so belongs to the same control. If
    // that text were missing, insert would throw, and the test could not pass with an unchanged
    // form.
    library.Write("f_test.srw", text.insert(text.find(dataObject), "integer Height = 1260\n"));
    Run([&] {
        bench.Click(ClientToScreen(grids[0], { 20, 268 })); // where the next one would have its first field
        EXPECT_EQ(gsGetCurrentCell(grids[0]).row, 1);
    });
}

// The first number that is typed gives the new row to no other master.
TEST_F(JoinedForm, ANewDetailBeginsBesideItsLink)
{
    // Here the link is the first column of the details. If the typing began there, the 7 would
    // become the customer instead of the price.
    Make("w_kvstyle_mst_det_12many",
        { { "gs_master_12many", customers, "customer", false },
            { "gs_detail_12many", "SELECT customer, price, id FROM orders ORDER BY id", "orders" } },
        { { "id", "customer" } });
    Run([&] {
        Press('T');
        Work(bench, "7");
        Press('S');
        EXPECT_EQ(database.Ask("SELECT customer, price FROM orders WHERE id > 3"), "1|7");
        EXPECT_TRUE(IsChild(grids[1], GetFocus())) << "and not in the master, which was stored, too";
    });
}

TEST_F(Workers, GoWithTheirBoss)
{
    // Without Eve it is Fay who is current, with Gus below her. The save deletes only Eve by hand,
    // and the cascade takes the other two, who must leave both grids. The new worker gets Hal's
    // key as boss and 6, the next number after 5, as his own.
    Run([&] {
        EXPECT_EQ(Shown(1), "2|Fay|1");
        Press('D');
        EXPECT_EQ(Shown(1), "3|Gus|2");
        Press('S');
        EXPECT_EQ(Shown(0), "4|Hal\n5|Ida");
        EXPECT_EQ(Shown(1), "5|Ida|4");
        Press('T');
        Type(1, "name", "Jim{tab}");
        Press('S');
        EXPECT_EQ(database.Ask("SELECT * FROM worker"), "4|Hal|\n5|Ida|4\n6|Jim|4");
    });
}

// Rows above the one that somebody wants go with what he stores on the way.
TEST_F(Workers, WhoeverIsClickedBecomesCurrent)
{
    Run([&] {
        Press('I'); // Fay, and with her Gus
        bench.AnswerMessage(unsavedRows, IDYES);
        // Rows are 20 high, so 70 lies in the fourth one, which is Hal's. The save on the way
        // removes Fay and Gus above him, and he has to be found again in row 2, as the grid has no
        // fourth row any more.
        bench.Click(ClientToScreen(grids[0], { 90, 3 * 20 + 10 }));
        EXPECT_EQ(Shown(0), "1|Eve\n4|Hal\n5|Ida");
        EXPECT_EQ(Shown(1), "5|Ida|4");
        EXPECT_EQ(gsGetCurrentCell(grids[0]).row, 2);
        EXPECT_TRUE(IsChild(grids[0], GetFocus())) << "to type there";
        Press('I');
        bench.AnswerMessage(unsavedRows, IDYES);
        Press('N'); // to Ida, who is no longer there
        EXPECT_EQ(Shown(0), "1|Eve\n4|Hal");
        EXPECT_EQ(gsGetCurrentCell(grids[0]).row, 2);
    });
}

TEST_F(Workers, WhoeverCancelsAClickGoesOnWhereHeWas)
{
    Run(
        [&] {
            auto const before = Shown(0);
            // The click cuts the name in two. Jim comes out only if the text, the caret and the
            // keyboard are as they were; if the field were selected anew, m would replace what is
            // there.
            Type(1, "name", "Ji");
            bench.AnswerMessage(unsavedRows, IDCANCEL);
            bench.Click(ClientToScreen(grids[0], { 90, 3 * 20 + 10 }));
            Work(bench, "m{tab}");
            EXPECT_EQ(Shown(0), before);
            EXPECT_EQ(Shown(1), "2|Jim|1");
        },
        false);
}

TEST_F(OneToMany, StaysWhileItsDetailIsRefused)
{
    Run(
        [&] {
            Press('T');
            Type(1, "customer", "9{tab}");
            // Yes starts the save, and its refusal is the second message. The move to Bob has to
            // be given up then, and the new order stays in sight without a key.
            bench.AnswerMessage(unsavedRows, IDYES);
            bench.AnswerMessage({}, IDOK);
            Press('N');
            EXPECT_EQ(gsGetCurrentCell(grids[0]).row, 1);
            EXPECT_EQ(bench.shown.back().text,
                "The row \"9\" of orders cannot be stored. \"customer\" is 9, which is not in customer."
                    + nothing);
            EXPECT_EQ(Shown(1), "1|1|10\n2|1|20\n|9|");
            bench.AnswerMessage(unsavedRows, IDCANCEL);
            Press('A');
            EXPECT_EQ(Shown(0), database.Ask(customers)) << "without an empty row";
            EXPECT_TRUE(IsChild(grids[1], GetFocus()));
        },
        false);
}

// Else what is typed for it would replace the name of the other one, and nothing could be stored any more.
TEST_F(OneToMany, AMasterIsMendedWhileDetailsOfAnotherOneWait)
{
    Run([&] {
        Press('A'); // without its name
        Type(0, "id", "9{tab}");
        // Goes back to Cid, so that the order typed next belongs to another customer than the one
        // who will be refused.
        Press('P');
        Press('T');
        Type(1, "price", "7{tab}");
        bench.AnswerMessage({}, IDOK);
        Press('S');
        // Cid was current when the save began. The refusal has to lead to customer 9 and into the
        // empty name for Dot to land there.
        Work(bench, "Dot{tab}");
        Press('S');
        EXPECT_EQ(database.Ask("SELECT id, name, total FROM customer WHERE id > 2"), "3|Cid|7\n9|Dot|0");
        EXPECT_EQ(Shown(0), database.Ask(customers));
        EXPECT_EQ(Shown(1), "") << "of the mended one";

        // The key can change as long as no order refers to it. Once the order of price 1 is stored
        // below 4, changing it to 5 is refused, and the keyboard waits in the key for the 4 to be
        // typed again.
        Type(0, "id", "4{tab}");
        Press('T');
        Type(1, "price", "1{tab}");
        Press('S');
        Type(0, "id", "5{tab}");
        bench.AnswerMessage({}, IDOK);
        Press('S');
        EXPECT_EQ(gsGetCurrentCell(grids[0]).column, 1) << "others refer to its key";
        Work(bench, "4{tab}");
    });
}

// Who only began it, and wants it no more, keeps what he has typed for the other one.
TEST_F(OneToMany, AMasterIsGivenUpWhileDetailsOfAnotherOneWait)
{
    Run([&] {
        Press('A');
        Type(0, "id", "9{tab}");
        Press('P');
        Press('T');
        Type(1, "price", "7{tab}");
        bench.AnswerMessage({}, IDOK);
        Press('S');
        auto const waiting = Shown(1);
        bench.AnswerMessage({}, IDOK);
        Press('T');
        EXPECT_EQ(bench.shown.back().text, "The changes to these rows have to be saved first.");
        bench.AnswerMessage({}, IDOK);
        Press('I');
        EXPECT_EQ(Shown(1), waiting) << "they are not those of the new one";
        Press('P'); // back to them
        bench.AnswerMessage({}, IDOK);
        Press('S');
        // Deletes the unfinished customer. The waiting order is not his and must survive, so that
        // the last save can store it for customer 3.
        Press('D');
        EXPECT_EQ(Shown(1), waiting);
        Press('S');
        EXPECT_EQ(database.Ask("SELECT customer, price FROM orders WHERE id > 3"), "3|7");
        EXPECT_EQ(Shown(0), database.Ask(customers));
    });
}

// The deleted one is back above the empty row, which is what goes.
TEST_F(OneToMany, WhoeverCannotAddAMasterLosesNoOther)
{
    Run(
        [&] {
            auto const before = Shown(0);
            Press('D'); // who has orders
            Press('I');
            bench.AnswerMessage(unsavedRows, IDYES);
            bench.AnswerMessage({}, IDOK);
            Press('A');
            EXPECT_EQ(Shown(0), before);
        },
        false);
}

TEST_F(OneToMany, TakesBothBackTogether)
{
    Run([&] {
        Type(0, "name", "Anna{tab}");
        Type(1, "price", "99{tab}");
        // No drops the name and the price, and the save behind it finds nothing to do. With the 99
        // in place of the 10 the total would be 119 instead of 30.
        bench.AnswerMessage(unsavedRows, IDNO);
        Press('N');
        Press('S');
        EXPECT_EQ(database.Ask("SELECT name, total FROM customer WHERE id = 1"), "Ann|30");
        EXPECT_EQ(Shown(0), database.Ask(customers));
    });
}

TEST_F(OneToMany, AsksWhoeverTypesOnBehindIt)
{
    Run([&] {
        Type(1, "price", "99");
        InputKey(VK_MENU, true);
        for (bool const down : { true, false, true, false }) // two customers on
            InputKey('N', down);
        InputKey(VK_MENU, false);
        // A space would press a button of the question, and N would choose No. Both were typed
        // before it was in sight and were meant for the form, so it has to wait for the Yes.
        for (char const typed : { ' ', 'N' }) {
            InputKey(typed, true);
            InputText({ &typed, 1 });
            InputKey(typed, false);
        }
        bench.AnswerMessage(unsavedRows, IDYES);
        bench.Run();
        EXPECT_EQ(database.Ask("SELECT price FROM orders WHERE id = 1"), "99");
    });
}

TEST_F(OneToMany, AsksWhoeverHoldsKeysOrLooksForEach)
{
    Run([&] {
        Type(1, "price", "99");
        // Plays somebody who holds N down and then types on slowly while the question is open.
        // There are n and spaces among the keys, and none of them may give up the 99.
        bench.answerOthers = [&](ModalWait const&) { // the pauses are longer than those within a quick word
            bench.Advance(700);
            InputKey('N', true); // once more, as it is still down
            bench.Run();
            InputKey('N', false);
            InputKey(VK_MENU, false);
            for (auto const* const keys : { "{tab}Ian", "a", "n", "n", "{tab} ", "{return}", "{return}" }) {
                bench.Advance(700);
                Work(bench, keys);
            }
            return true;
        };
        InputKey(VK_MENU, true);
        InputKey('N', true);
        bench.Run();
        EXPECT_EQ(database.Ask("SELECT price FROM orders WHERE id = 1"), "99");
    });
}

// What the database refuses comes back, and the next save stores the rest.
TEST_F(OneToMany, BringsBackWhatHasToStay)
{
    Run([&] {
        auto const current
            = [&] { return gsGetItem(grids[0], gsGetCurrentCell(grids[0]).row, "name")->Text(); };
        Press('N');
        Press('D'); // Bob, who has orders
        bench.AnswerMessage({}, IDOK);
        Press('S');
        EXPECT_EQ(current(), "Bob");
        Press('D');
        // Without Bob, Cid is in row 2, and his name is half typed. The refusal brings Bob back
        // above him and moves him to row 3, where typing has to go on behind "Ced".
        Type(0, "name", "Ced");
        bench.AnswerMessage({}, IDOK);
        Press('S');
        EXPECT_EQ(bench.shown.back().text,
            "The row \"2, Bob\" of customer cannot be deleted. Rows of orders refer to it." + nothing);
        EXPECT_EQ(database.Ask("SELECT name FROM customer"), "Ann\nBob\nCid");
        Work(bench, "ric{tab}"); // he goes on where he was
        EXPECT_EQ(current(), "Cedric");
        Press('S');
        EXPECT_EQ(database.Ask("SELECT name FROM customer"), "Ann\nBob\nCedric");
        EXPECT_EQ(Shown(0), database.Ask(customers));

        // Another connection changes Ann's row while the form still shows the old one. The first
        // save is refused and reads the row again. The second one stores the typed total of 8 and
        // leaves the name Anna, which nobody has touched here.
        database.Open()->Run("UPDATE customer SET name = 'Anna', total = 7 WHERE id = 1");
        Press('P');
        Press('P');
        Type(0, "total", "8{tab}");
        bench.AnswerMessage({}, IDOK);
        Press('S');
        EXPECT_EQ(bench.shown.back().text,
            "The row \"1, Ann\" of customer cannot be stored. Somebody else has changed it in the meantime. "
            "It has "
            "been read again, and keeps what was typed."
                + nothing);
        Press('S');
        EXPECT_EQ(database.Ask("SELECT name, total FROM customer WHERE id = 1"), "Anna|8");
        EXPECT_EQ(Shown(0), database.Ask(customers));
    });
}

namespace {

// Here the order is the master, and the detail is the customer that it refers to. The key of a new
// detail therefore goes up into the master's row, against the direction of OneToMany.
class ManyToOne : public JoinedForm {
protected:
    ManyToOne()
    {
        Make("w_kvstyle_mst_det_many21",
            { { "gs_master_many21", orders, "orders" },
                { "gs_detail_many21", customers, "customer", false } },
            { { "customer", "id" } });
    }
};

}

TEST_F(ManyToOne, PassesTheKeyOfANewDetail)
{
    Run([&] {
        EXPECT_EQ(Shown(1), "1|Ann|30|");
        Type(0, "customer", "2{tab}");
        EXPECT_EQ(Shown(1), "2|Bob|5|") << "whom the order belongs to now";
        Press('T'); // another customer for the first order
        EXPECT_EQ(gsGetCurrentCell(grids[1]).column, 1) << "the number is the customer's own";
        // The new customer has to be stored before the order, which needs the 4 that he gets.
        Type(1, "name", "Dot{tab}");
        Press('S');
        EXPECT_EQ(database.Ask("SELECT customer FROM orders WHERE id = 1"), "4");
        EXPECT_EQ(Shown(0), database.Ask(orders));

        Press('A');
        EXPECT_EQ(Shown(1), "");
        Type(0, "price", "7{tab}");
        Press('T');
        Type(1, "name", "Eve{tab}");
        Press('S');
        EXPECT_EQ(database.Ask("SELECT customer, price FROM orders WHERE id = 4"), "5|7");
        EXPECT_EQ(Shown(0), database.Ask(orders));
        // Eve is stored with a total of 0, and the trigger adds the 7 when her order follows. Her
        // row has to be read after both.
        EXPECT_EQ(Shown(1), "5|Eve|7|");
        EXPECT_TRUE(bench.shown.empty());
    });
}

// Else the order's next price would become the number of its customer.
TEST_F(ManyToOne, GoesOnWithTheOrderWhenItsCustomerHasToStay)
{
    Run([&] {
        // Deletes Ann, to whom orders refer. She comes back with the refusal, but the keyboard
        // stays in the emptied price, where the 9 belongs.
        Press('I');
        Type(0, "price", "");
        bench.AnswerMessage({}, IDOK);
        Press('S');
        Work(bench, "9{tab}");
        Press('S');
        EXPECT_EQ(database.Ask("SELECT customer, price FROM orders WHERE id = 1"), "1|9");
    });
}

TEST_F(OneToManyWithCascade, ShowsWhatTheTablesHold) { WorkAtRandom(customers, orders, "customer = ?"); }

TEST_F(OneToMany, ShowsWhatTheTablesHold) { WorkAtRandom(customers, orders, "customer = ?"); }

TEST_F(ManyToOne, ShowsWhatTheTablesHold)
{
    // The key is that of an order, so its customer has to be looked up first.
    WorkAtRandom(orders, customers, "id = (SELECT customer FROM orders WHERE id = ?)");
}
