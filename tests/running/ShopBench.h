/*
 * Runs a window with five grids against a small test database and lets a test work in it while it
 * is open. The constructor fills the database, imports the window's library and connects both with
 * the environment. Run then starts the window, collects its grids, calls the test's work and
 * closes the window with Escape. The helpers read the window and grids that Run has set, so they
 * belong inside that work.
 */
#pragma once

#include "platform/gridsheet/Grid.h"
#include "platform/windows/Controls.h"
#include "platform/windows/dialogs/DialogWindow.h"
#include "platform/windows/dialogs/Dialogs.h"
#include "tests/database/TestDatabase.h"
#include "tests/running/RunningBench.h"
#include "tests/windows/KeyScript.h"

// A window as a developer draws it himself: customers with their orders, and the lines and remarks of these
// on the pages of a tab. Nothing but its scripts joins its Gridsheets.
class ShopBench : public RunningBench {
protected:
    // These are indexes into grids, so their order must be the one in which Collect meets the
    // grids. There is no select for search.
    enum Grid : std::uint8_t { customers, orders, lines, remarks, search };
    // The third column is the name, note, article or remark, which Shown reads. Customers have
    // four columns and the others three, as Rows expects.
    static constexpr char const* selects[]
        = { "SELECT id, city, name, phone FROM customer", "SELECT id, customer, note FROM orders",
              "SELECT id, orders, article FROM line", "SELECT id, orders, remark FROM remark" };

    // Ann has orders 1 and 2, the other customers one each. Orders 1 and 3 have two lines, and
    // just orders 1 and 4 have a remark, so a change of order can also lead to an empty grid. The
    // CHECK makes the database refuse articles that begin with "no", which gives tests a way to
    // let saving fail.
    ShopBench()
        : database(R"(
            CREATE TABLE customer (id INTEGER PRIMARY KEY, name TEXT NOT NULL, city TEXT, phone TEXT);
            CREATE TABLE orders (id INTEGER PRIMARY KEY, customer INTEGER NOT NULL REFERENCES customer, note TEXT);
            CREATE TABLE line (id INTEGER PRIMARY KEY, orders INTEGER NOT NULL REFERENCES orders, article TEXT,
                CHECK (article NOT LIKE 'no%'));
            CREATE TABLE remark (id INTEGER PRIMARY KEY, orders INTEGER NOT NULL REFERENCES orders, remark TEXT, done INTEGER);
            INSERT INTO customer VALUES (1, 'Ann', 'Ulm', 1), (2, 'Bob', 'Bonn', 2), (3, 'Cid', 'Ulm', 3),
                (4, 'Dot', 'Bonn', 4);
            INSERT INTO orders VALUES (1, 1, 'a'), (2, 1, 'b'), (3, 2, 'c'), (4, 3, 'd'), (5, 4, 'e');
            INSERT INTO line VALUES (1, 1, 'ink'), (2, 1, 'pen'), (3, 2, 'cup'), (4, 3, 'jar'), (5, 3, 'lid'),
                (6, 4, 'mat'), (7, 5, 'net');
            INSERT INTO remark VALUES (1, 1, 'blue', 1), (2, 4, 'soon', 0);)")
    {
        EXPECT_TRUE(ImportLibrary(sourceFolder + "/tests/running/shop", library.path)) << LibraryFailure();
        environment.connection = database.connection;
        environment.storingLibraries = { { library.path, database.file } };
    }

    // While the window runs. Then it is closed, and what was not saved is dropped.
    void Run(std::function<void()> const& work)
    {
        // This has to be set up before vmRunClass below, since the work is done while that call
        // runs the window.
        bench.AnswerDialog(runningWindow, [&](Window running) {
            window = running;
            // Handles from an earlier run belong to a window that is gone.
            grids.clear();
            Collect(running);
            work();
            // Set after the work, so questions that come up during it are left to the test. From
            // here on the question about unsaved rows gets No, which drops them, and other
            // questions get OK.
            bench.answerOthers = [&](ModalWait const& question) {
                bench.Click(
                    GetDlgItem(question.window, question.id == static_cast<int>(unsavedRows) ? IDNO : IDOK));
                return true;
            };
            // One Escape may not be enough to close the window, so the key is repeated until the
            // dialog is over.
            while (IsOpen())
                bench.Key(VK_ESCAPE);
            bench.answerOthers = nullptr;
        });
        // A message from the run counts as a failure, even if the work itself went well.
        for (auto const& message : vmRunClass(environment, Find("w_shop")))
            ADD_FAILURE() << message.object << " " << message.script << ": " << message.text;
    }
    bool IsOpen() const { return !FindDialogState(window)->end->isOver; }
    Window Control(std::string_view text) const
    {
        // Looks at direct children and compares the whole text. A control on a tab page is not
        // found, and without a match the result is an empty Window.
        Window each = GetWindow(window, GW_CHILD);
        while (each && GetWindowText(each) != text)
            each = GetWindow(each, GW_HWNDNEXT);
        return each;
    }
    Window Note() const // a text beside the rows
    {
        // Edit fields inside a grid or a tab page are passed over, as they are not direct
        // children.
        Window each = GetWindow(window, GW_CHILD);
        while (each && GetClassName(each) != "Edit")
            each = GetWindow(each, GW_HWNDNEXT);
        return each;
    }
    bool HasKeyboard(Grid grid) const
    {
        // While a cell is edited the focus may be in a child window of the grid.
        return GetFocus() == grids[grid] || IsChild(grids[grid], GetFocus());
    }
    bool IsChosen(std::string_view radio) const
    {
        return SendMessage(Control(radio), BM_GETCHECK) == BST_CHECKED;
    }
    // As the database would give them: columns parted by "|", rows by line ends.
    std::string Rows(Grid grid) const
    {
        // The first two customers give "1|Ulm|Ann|1" and "2|Bonn|Bob|2" on two lines. A missing
        // value and an empty text look the same here; Shown writes "-" for a missing one.
        std::string text;
        for (int row = 1; row <= gsRowCount(grids[grid]); ++row)
            for (int column = 1; column <= (grid == customers ? 4 : 3); ++column)
                text += (column > 1       ? "|"
                                : row > 1 ? "\n"
                                          : "")
                    + gsGetItemText(grids[grid], row, column).value_or("");
        return text;
    }
    std::string Shown(Grid grid) const // the column that is typed first
    {
        std::string text;
        for (int row = 1; row <= gsRowCount(grids[grid]); ++row)
            text += (row > 1 ? " " : "") + gsGetItemText(grids[grid], row, 3).value_or("-");
        return text;
    }

    TestDatabase const database;
    Window window;
    std::vector<Window> grids;

private:
    void Collect(Window container)
    {
        // Goes down into whatever is no grid, such as a tab and its pages, and adds grids in the
        // order of the sibling windows. A grid's own children are not searched.
        for (Window each = GetWindow(container, GW_CHILD); each; each = GetWindow(each, GW_HWNDNEXT))
            if (GetClassName(each) == gridClass)
                grids.push_back(each);
            else
                Collect(each);
    }
};
