/*
 * Runs a gridsheet control on a database of cars and makers, works it with keys, clicks and script
 * calls, and checks its cells, its edit field, its messages and what is stored. The fixture
 * retrieves three cars and sets the focus, so a test begins in the name field of row 1. Typed text
 * stays in the edit field until a key, a click or gsAcceptText takes it into the row, and gsUpdate
 * writes the rows to the table. Messages gather in bench.shown, and a test that expects one queues
 * its answer with AnswerMessage beforehand.
 */
#include "platform/catalogue/PropertyWords.h"
#include "platform/gridsheet/Grid.h"
#include "platform/gridsheet/GridWindow.h"
#include "platform/runtime/controls/ControlWindows.h"
#include "platform/windows/LongWork.h"
#include "platform/windows/MessageLoop.h"
#include "platform/windows/dialogs/DialogWindow.h"
#include "platform/windows/dialogs/Dialogs.h"
#include "tests/database/TestDatabase.h"
#include "tests/runtime/TestLibrary.h"
#include "tests/windows/ControlBench.h"

#include <algorithm>
#include <random>
#include <thread>

namespace {

// The nulls are used: car 2 has no day and no code, and car 3 has no maker, kind, sold or price.
// Updates must leave them null.
constexpr auto cars = R"(
    CREATE TABLE maker (code TEXT PRIMARY KEY, name TEXT);
    INSERT INTO maker VALUES ('A', 'Alba'), ('B', 'Brio');
    CREATE TABLE car (id INTEGER PRIMARY KEY, name TEXT, maker TEXT, kind TEXT, sold INTEGER, day DATE, code TEXT, price REAL);
    INSERT INTO car VALUES (1, 'one', 'A', 'S', 0, '2001-02-03', '12345', 10), (2, 'two', 'B', 'L', 1, NULL, NULL, 20.5),
        (3, 'three', NULL, NULL, NULL, '2001-12-31', '1', NULL);)";

// The list behind the maker field, which shows the name and stores the code.
constexpr auto makers = "gridsheet(table.select='SELECT code, name FROM maker')\n";
// One row of each is 20 pixels high, and the columns are 80 wide.
constexpr auto shown = R"(gridsheet(table.select='SELECT * FROM car ORDER BY id' table.updatetable='car')
header(height='80')
detail(height='80')
column(name=name band=detail column='name' x='0' width='320' height='76' tabsequence='1' limit='5'
    validation='name <> ~'bad~'' validationmsg='~'No ~' + name + ~' here.~'')
column(name=maker band=detail column='maker' x='320' width='320' height='76' tabsequence='2' edit.style=ddgs
    ddgs.name='d_makers' ddgs.displaycolumn='name' ddgs.datacolumn='code')
column(name=kind band=detail column='kind' x='640' width='320' height='76' tabsequence='3' edit.style=radiobuttons
    values='small	S/large	L')
column(name=sold band=detail column='sold' x='960' width='320' height='76' tabsequence='4' edit.style=checkbox
    maskdatatype='2' values='	1/	0')
column(name=day band=detail column='day' x='1280' width='320' height='76' tabsequence='5' edit.style=editmask
    maskdatatype='3' editmask.mask='dd/mm/yyyy')
column(name=code band=detail column='code' x='1600' width='320' height='76' tabsequence='6' edit.style=editmask
    editmask.mask='##-###')
column(name=price band=detail column='price' x='1920' width='320' height='76' tabsequence='7' maskdatatype='6'
    format='#,##0.00')
compute(name=total band=header x='0' width='320' height='76' expression='sum(price for all)')
)";

// Sizes in the source and in later gsModify calls are four to a pixel: a height of 80 gives 20
// pixels, a width of 320 gives 80. The id has no field but is column 1 of the rows, so name is
// column 2 and price column 8.
class GridsheetWindow : public testing::Test {
protected:
    GridsheetWindow()
    {
        library.Write("d_makers.srd", makers);
        library.Write("d_cars.srd", shown);
        auto const instance = vmCreateDefaultInstance(*library.runtime, systemClass(SystemType::Gridsheet));
        block = vmFillAttributes(*library.runtime, instance);
        ApplyProperty(block, Property::DataObject, std::string("d_cars"));
        block.width = 600, block.height = 200;
        // The data object has to be in the block before the window is made, and the window has to
        // exist before rows are retrieved. These are EXPECTs because a constructor cannot return
        // from an ASSERT.
        EXPECT_TRUE(vmCreateControlWindow(block, bench.parent));
        EXPECT_TRUE(gsRetrieve(block.window, *database.connection)) << database.connection->Failure();
        SetFocus(block.window);
        bench.Run();
    }

    Point At(int row, int column) const // both from 1
    {
        // Ten pixels into the field and eight below the top of the row: At(1, 1) is (10, 28),
        // under the header of 20. It counts the fields that are seen, so its column is one less
        // than that of the cell.
        return ClientToScreen(block.window, { column * 80 - 70, row * 20 + 8 });
    }
    std::string Stored() const { return database.Ask("SELECT * FROM car ORDER BY id"); }
    std::string Total() const // in the header
    {
        auto const& grid = *GridWindow::Of(block.window);
        // The total is the sole object of the header, hence front. Its value is asked for row 1
        // even when there are no rows, as CountsNoRows does.
        auto const& total = grid.GetBands().Find("header")->objects.front();
        return total.content->Shown(grid.GetRows().Get(1, total.column));
    }

    // Members are destroyed in reverse order, so the bench goes before the database and the
    // library that its grid was made with.
    TestLibrary library;
    TestDatabase database { cars };
    ControlBench bench;
    AttributeBlock block;
};

}

TEST_F(GridsheetWindow, IsTypedInByEveryEditStyle)
{
    // The keys pass the fields in tab order. Down in the open list goes from Alba to Brio, Right
    // goes from small to large, and the space ticks the box.
    bench.Work("uno{tab}{alt down}{down}{return}{tab}{right}{tab} {tab}");
    // Digits alone fill a mask, from the place where Home puts the caret. The code is stored as
    // 98765 without its dash, since the former 12345 had none.
    bench.Work("{home}24122002{tab}{home}98765{tab}1234.5{return}");
    ASSERT_TRUE(gsUpdate(block.window));
    EXPECT_EQ(Stored(), "1|uno|B|L|1|2002-12-24|98765|1234.5\n2|two|B|L|1|||20.5\n3|three||||2001-12-31|1|");
}

TEST_F(GridsheetWindow, RefusesWhatIsNotValid)
{
    // The answer has to be queued first: the message opens while the keys below are still being
    // worked.
    bench.AnswerMessage({}, IDOK);
    bench.Work("bad{tab}");
    ASSERT_EQ(bench.shown.size(), 1U);
    EXPECT_EQ(bench.shown[0].text, "No bad here.");
    EXPECT_EQ(gsGetCurrentCell(block.window), (Cell { 1, 2 })) << "the text can be mended";
    EXPECT_EQ(GetWindowText(gsGetEdit(block.window)), "bad");
    // Escape puts "one" back, which is valid, so that Tab may leave the cell this time.
    bench.Work("{escape}{tab}");
    EXPECT_EQ(gsGetItem(block.window, 1, "name")->Text(), "one");

    bench.AnswerMessage({}, IDOK);
    bench.Click(At(2, 7));
    bench.Work("much");
    // Losing the focus also tries to take the text over. After the refusal the focus has to be
    // back in the grid, or the text could not be mended.
    SetFocus(bench.parent);
    bench.Run();
    EXPECT_EQ(bench.shown.back().text, "\"much\" is not a number.");
    EXPECT_TRUE(IsChild(block.window, GetFocus()));
}

// It also closes windows: whoever wanted that may have typed a whole note.
TEST_F(GridsheetWindow, BringsAgainWhatEscapeHasTaken)
{
    bench.Work("note{escape}");
    EXPECT_EQ(GetWindowText(gsGetEdit(block.window)), "one");
    // The text is back in the field but not yet in the row. Tab takes it over as if it had just
    // been typed.
    bench.Work("{control Z}{tab}");
    EXPECT_EQ(gsGetItemText(block.window, 1, 2), "note");
    bench.Click(At(1, 5));
    bench.Work("24122002{escape}{control Z}{tab}");
    EXPECT_EQ(gsGetItemText(block.window, 1, 6), "2002-12-24") << "in a mask, too";
}

TEST_F(GridsheetWindow, AnOpenListIsLeftByKeys)
{
    // A height of 400 is 100 pixels, room enough for a list that stays open. gsModify answers with
    // an error, so ASSERT_FALSE means that the change went through.
    ASSERT_FALSE(gsModify(
        block.window, "maker.ddlb.showlist='1' maker.height='400' detail.height='400' name.height='400'"));
    gsSetCurrentCell(block.window, { 1, 2 });
    // "br" is completed to Brio. Tab has to take that choice and also leave the list, on to kind
    // in column 4.
    bench.Work("{tab}br{tab}");
    EXPECT_EQ(gsGetCurrentCell(block.window).column, 4);
    EXPECT_EQ(gsGetItemText(block.window, 1, 3), "B");
    bench.Work("{shift tab}{up}{return}");
    EXPECT_EQ(gsGetItemText(block.window, 1, 3), "A");
}

// The box belongs to the maker, whose table takes no changes here.
TEST_F(GridsheetWindow, NothingIsChosenForAnotherTable)
{
    // The statement now has two columns, so sold is column 2 and holds the code of the maker. The
    // rows are still updated in car, so a click on the box must change nothing and also show no
    // message.
    ASSERT_FALSE(gsModify(block.window,
        "gridsheet.table.select='SELECT id, maker.code AS sold FROM car JOIN maker ON maker.code = maker'"
        " sold.maskdatatype='1' sold.values='	B/	A'"));
    ASSERT_TRUE(gsRetrieve(block.window, *database.connection)) << database.connection->Failure();
    bench.Click(At(1, 4));
    EXPECT_EQ(gsGetItemText(block.window, 1, 2), "A");
    EXPECT_TRUE(bench.shown.empty()) << bench.shown.back().text;
}

// Its list has the value that the row had before, too.
TEST_F(GridsheetWindow, AValueThatIsNoChoiceCanBeChosenAgain)
{
    gsSetItemText(block.window, 1, 3, "other");
    bench.Click(At(1, 2));
    // The odd value stands above the makers in the list: one step down from it is Alba, and one
    // step up from Alba leads back to it.
    bench.Work("{alt down}{down}{return}");
    EXPECT_EQ(gsGetItemText(block.window, 1, 3), "A");
    bench.Work("{alt down}{up}{return}{tab}");
    EXPECT_EQ(gsGetItemText(block.window, 1, 3), "other");
}

// He looks at his paper. The next numbers must not take the place of the refused one.
TEST_F(GridsheetWindow, KeepsWhatIsRefusedWhileSomebodyTypesOn)
{
    constexpr int price = 8;
    gsSetCurrentCell(block.window, { 1, price });
    // This runs while the message is open. Each round first checks that the keys of the round
    // before have neither closed it nor brought up a second one.
    bench.answerOthers = [&](ModalWait const&) {
        for (auto const* const keys : { "7{return}", "8{return}", "{return}" }) {
            EXPECT_EQ(bench.shown.size(), 1U);
            EXPECT_TRUE(IsDialogOpen());
            bench.Advance(1000);
            bench.Work(keys);
        }
        return true;
    };
    bench.Work("12,5{return}");
    EXPECT_EQ(bench.shown.size(), 1U);
    // The refused text is still in the field, without the 7 and the 8 that were typed at the
    // message.
    EXPECT_EQ(GetWindowText(gsGetEdit(block.window)), "12,5");
}

TEST_F(GridsheetWindow, HearsKeysThatWaitForAStatement)
{
    InputKey(VK_ESCAPE, true);
    InputKey('X', true);
    InputText("x");
    std::this_thread::sleep_for(std::chrono::milliseconds(25));
    // An Escape that has waited for a moment does not stop the work. In the next test two seconds
    // pass as well, and there it does.
    EXPECT_FALSE(LongWork().IsStopped());
    bench.Run();
    EXPECT_EQ(GetWindowText(gsGetEdit(block.window)), "x");
}

TEST_F(GridsheetWindow, HearsAllKeysButEscapeAfterALongStatement)
{
    InputText("x");
    // Down takes "x" into row 1 and leads to row 2, where "y" is typed. The Escape between them is
    // used up by stopping the work.
    for (int const key : { VK_DOWN, VK_ESCAPE })
        for (bool const isDown : { true, false })
            InputKey(key, isDown);
    InputText("y");
    bench.Pass(2000);
    std::this_thread::sleep_for(std::chrono::milliseconds(25));
    {
        // The block ends this work before the bench goes on to deliver the keys.
        LongWork work;
        EXPECT_TRUE(work.IsStopped());
    }
    bench.Advance(1);
    EXPECT_EQ(gsGetItemText(block.window, 1, 2), "x");
    EXPECT_EQ(GetWindowText(gsGetEdit(block.window)), "y");
}

TEST_F(GridsheetWindow, KeepsWhatIsTypedWhenAScriptChangesItsLook)
{
    bench.Work("uno");
    // The change comes while "uno" is half typed. The "s" after it shows that the text, the caret
    // and the focus are all kept.
    ASSERT_FALSE(gsModify(block.window, "name.background.color='255'"));
    bench.Work("s{tab}");
    EXPECT_EQ(gsGetItemText(block.window, 1, 2), "unos");
}

// Scripts drop a new row when its place cannot be reached.
TEST_F(GridsheetWindow, ARowIsNewUntilItIsEntered)
{
    gsInsertRow(block.window);
    EXPECT_TRUE(GridWindow::Of(block.window)->IsNew(4));
    // Row 4 follows the three cars. A click into it is enough to enter it, without any typing.
    bench.Click(At(4, 1));
    EXPECT_FALSE(GridWindow::Of(block.window)->IsNew(4));
}

TEST_F(GridsheetWindow, TheFirstRowIsEnteredAtOnce)
{
    gsReset(block.window);
    bench.Run();
    // Drops the codes of the reset, so that the count below sees just those of the insertion.
    bench.TakeCodes();
    gsInsertRow(block.window);
    auto const codes = bench.TakeCodes();
    EXPECT_EQ(std::ranges::count(codes, int { GridNotify::RowChanged }), 1);
    EXPECT_EQ(gsGetCurrentCell(block.window).row, 1);
    // The row is the current one at once, but it counts as new until somebody comes to it.
    EXPECT_TRUE(GridWindow::Of(block.window)->IsNew(1)) << "Add still has to show it";
    bench.Work("uno{tab}");
    EXPECT_EQ(gsGetItemText(block.window, 1, 2), "uno");
}

// Tab leaves it behind the last field, and Escape closes the dialog once there is nothing to take back.
TEST_F(GridsheetWindow, SharesTheKeyboardWithItsDialog)
{
    constexpr int dialogId = 7;
    bench.AnswerDialog(dialogId, [&](Window dialog) {
        // Tab goes by the order in which the children are made: an edit before the grid, the grid,
        // and an edit after it.
        auto const edit = [&](int id) {
            return CreateWindowEx(
                0, "Edit", {}, WS_CHILD | WS_VISIBLE | WS_TABSTOP, 0, 0, 50, 20, dialog, id);
        };
        Window const before = edit(1000);
        block.style |= WS_TABSTOP;
        // The new window is put into the block, so from here on block.window is the grid in the
        // dialog and no longer that of the fixture.
        ASSERT_TRUE(vmCreateControlWindow(block, dialog));
        Window const after = edit(1001);
        ASSERT_TRUE(gsRetrieve(block.window, *database.connection));
        SetFocus(before);
        bench.Work("{tab}uno{return}dos{tab}");
        EXPECT_EQ(gsGetItem(block.window, 1, "name")->Text(), "uno");
        EXPECT_EQ(gsGetItem(block.window, 2, "name")->Text(), "dos");
        // The field is the maker's after the Tab above, and Control End goes down to row 3. Five
        // Tabs lead from there to the price, and the sixth leaves the grid.
        bench.Work("{control end}{tab}{tab}{tab}{tab}{tab}{tab}");
        EXPECT_EQ(GetFocus(), after);
        bench.Work("{shift tab}x{escape}");
        // The first Escape has only taken back the "x". The next finds nothing to take back and
        // goes on to the dialog.
        ASSERT_FALSE(FindDialogState(dialog)->end->isOver);
        bench.Work("{escape}");
    });
    auto const end = [](Window dialog, unsigned message, WPARAM wParam, LPARAM) -> std::intptr_t {
        // A dialog gets Escape as the command IDCANCEL.
        return message == WM_COMMAND && LOWORD(wParam) == IDCANCEL && EndDialog(dialog, IDCANCEL);
    };
    ModalWait const wait { .kind = ModalWait::Kind::dialog, .id = dialogId };
    EXPECT_EQ(RunDialog({ .client = { 700, 300 } }, bench.parent, end, {}, wait), IDCANCEL);
}

TEST_F(GridsheetWindow, TellsThatSomebodyElseChangedARow)
{
    // Another connection changes the row after the grid has read it, so the grid still takes "one"
    // and 10 for what is stored.
    database.Open()->Run("UPDATE car SET name = 'hers', price = 11 WHERE id = 1");
    bench.Work("mine{tab}");
    auto const before = Stored();
    bench.AnswerMessage({}, IDOK);
    EXPECT_FALSE(gsUpdate(block.window));
    bench.Run();
    EXPECT_EQ(bench.shown.size(), 1U);
    EXPECT_EQ(Stored(), before);
    // The refused update has read the row again: the price is hers, while the name that was typed
    // here stays.
    EXPECT_EQ(gsGetItem(block.window, 1, "price")->Double(), 11);
    // The second update compares with the values just read, finds them unchanged and writes "mine"
    // over "hers".
    EXPECT_TRUE(gsUpdate(block.window)) << "now that it is known";
    EXPECT_EQ(database.Ask("SELECT name, price FROM car WHERE id = 1"), "mine|11.0");
}

// A button may connect it each time that it is pressed. Only another database drops rows, and asks before.
TEST_F(GridsheetWindow, KeepsItsRowsWhenItIsConnectedAgain)
{
    GridWindow& grid = *GridWindow::Of(block.window);
    grid.Connect(database.connection.get());
    ASSERT_TRUE(gsRetrieve(block.window, *database.connection));
    // An unsaved change, so that dropping the rows has something to lose and the grid has to ask.
    grid.SetValue(1, 2, "typed");
    grid.Connect(database.connection.get());
    EXPECT_EQ(gsGetItemText(block.window, 1, 2), "typed");
    auto const other = database.Open();
    bench.AnswerMessage(unsavedRows, IDCANCEL);
    // Cancel refuses the new connection and keeps the rows. No gives up the change, and the grid
    // is then empty until rows are retrieved again.
    EXPECT_FALSE(grid.Connect(other.get()));
    EXPECT_EQ(gsGetItemText(block.window, 1, 2), "typed");
    bench.AnswerMessage(unsavedRows, IDNO);
    EXPECT_TRUE(grid.Connect(other.get()));
    EXPECT_EQ(gsRowCount(block.window), 0);
}

TEST_F(GridsheetWindow, KeepsTheFieldAtItsCell)
{
    constexpr int sold = 5, price = 8;
    // The field has to lie wholly inside the grid's window. One that is partly cut off counts as
    // not seen.
    auto const isSeen = [&] {
        auto const field = GetWindowRect(gsGetEdit(block.window)), grid = GetWindowRect(block.window);
        return field.Width() > 0 && field.left >= grid.left && field.right <= grid.right
            && field.top >= grid.top && field.bottom <= grid.bottom;
    };
    // The price begins at x 480 and row 3 ends at y 80, so the cell is reached only by scrolling
    // both ways.
    MoveWindow(block.window, 0, 0, 250, 80);
    gsSetCurrentCell(block.window, { 3, price });
    EXPECT_TRUE(isSeen());
    SendMessage(block.window, WM_VSCROLL, SB_TOP);
    EXPECT_FALSE(isSeen()) << "it would show its value in another row";
    // Typing brings the row back into sight, so that nobody types blindly.
    bench.Work("5");
    EXPECT_TRUE(isSeen());
    bench.Work("{escape}");
    gsSetCurrentCell(block.window, { 3, sold });
    SendMessage(block.window, WM_VSCROLL, SB_TOP);
    bench.Work(" ");
    EXPECT_GT(GetScrollPos(block.window, SB_VERT), 0) << "the check box that it ticks";

    // The row is now 200 pixels high and the price lies 175 below its top, in a window of 80.
    ASSERT_FALSE(gsModify(block.window, "detail.height='800' price.y='700'"));
    gsSetCurrentCell(block.window, { 1, price });
    EXPECT_TRUE(isSeen()) << "in a row that is higher than the window";
    MoveWindow(block.window, 0, 0, 250, 300);
    // With 300 pixels the row fits again and is shown from its top: 20 for the header and 175 make
    // 195.
    EXPECT_GT(GetWindowRect(gsGetEdit(block.window)).top - GetWindowRect(block.window).top, 190)
        << "there is room for all of the row";
}

TEST_F(GridsheetWindow, StaysWhereSomebodyClicksAndTypes)
{
    constexpr int name = 2, day = 6;
    MoveWindow(block.window, 0, 0, 370, 200);
    for (int time = 0; time < 2; ++time) {
        // The day covers x 320 to 400 and the window ends at 370, so x 360 is in its visible part.
        // If the first click scrolled the grid, the second could meet another field at the same
        // point.
        bench.Click(At(1, 5) + Point { 30, 0 }); // the window ends there
        EXPECT_EQ(gsGetCurrentCell(block.window), (Cell { 1, day }));
    }
    MoveWindow(block.window, 0, 0, 600, 70);
    gsSetCurrentCell(block.window, { 1, day });
    // The focus is outside while the grid scrolls. The click below brings it back, and that must
    // not scroll to the old cell before the click is worked out.
    SetFocus(bench.parent);
    for (int row = 4; row <= 9; ++row)
        gsInsertRow(block.window);
    bench.Run();
    SendMessage(block.window, WM_VSCROLL, SB_BOTTOM);
    int const scrolled = GetScrollPos(block.window, SB_VERT);
    bench.Click(At(1, 1));
    // The scroll position counts the rows hidden above, so the first visible row is the one after
    // them.
    EXPECT_EQ(gsGetCurrentCell(block.window), (Cell { scrolled + 1, name }));
    EXPECT_EQ(GetScrollPos(block.window, SB_VERT), scrolled);
    MoveWindow(block.window, 0, 0, 370, 200);
    // 2240 is 560 pixels, more than the window's 370. Scrolling for each key could not show the
    // whole field and would only make it jump.
    ASSERT_FALSE(gsModify(block.window, "name.width='2240'"));
    gsSetCurrentCell(block.window, { 1, name });
    SendMessage(block.window, WM_HSCROLL, SB_PAGERIGHT);
    auto const place = GetWindowRect(gsGetEdit(block.window));
    bench.Work("{end}x");
    EXPECT_EQ(GetWindowRect(gsGetEdit(block.window)), place) << "it is wider than the window";
}

// In the last row these keys lead nowhere else.
TEST_F(GridsheetWindow, BeginsAnewOnceAValueIsDone)
{
    for (auto const* const key : { "{return}", "{down}", "{pagedown}", "{control end}" }) {
        gsSetCurrentCell(block.window, { 3, 2 });
        // There is no row to go to, so the field stays. Its text has to be selected anew, or
        // "60Anna" would come out.
        bench.Work("60" + std::string(key) + "Anna{tab}");
        EXPECT_EQ(gsGetItemText(block.window, 3, 2), "Anna") << key;
    }
}

TEST_F(GridsheetWindow, ItsFooterLiesOnTop)
{
    constexpr int name = 2, maker = 3;
    ASSERT_FALSE(gsModify(block.window, "footer(height='80' color='255')"));
    // The field in row 3 is cut by the footer, which must neither be painted over nor take its
    // click.
    MoveWindow(block.window, 0, 0, 600, 95); // half of the third row is hidden
    bench.Work("uno");
    EXPECT_EQ(GetWindowText(gsGetEdit(block.window)), "uno") << "the field is there again";
    for (int const column : { name, maker }) {
        bench.Click(At(3, column - 1));
        EXPECT_EQ(gsGetCurrentCell(block.window), (Cell { 3, column }));
        // A colour keeps red in its lowest byte, so 255 is red. It has to be seen still after the
        // field above was opened.
        EXPECT_EQ(bench.Pixel(At(4, column - 1)), RGB(255, 0, 0));
        bench.Click(At(4, column - 1));
        EXPECT_EQ(gsGetCurrentCell(block.window).row, 3) << "the footer is no row";
        gsSetCurrentCell(block.window, { 1, name });
    }
}

TEST_F(GridsheetWindow, TakesWhatIsSpelledInAListOnceItIsLeft)
{
    database.connection->Run("INSERT INTO maker VALUES ('C', 'Alto')");
    ASSERT_TRUE(gsRetrieve(block.window, *database.connection));
    // The code A is now refused. The "a" of "alt" fits Alba for a moment, so the rule must wait
    // until the field is left.
    ASSERT_FALSE(gsModify(block.window, "maker.validation='maker <> ~'A~''"));
    gsSetCurrentCell(block.window, { 3, 3 });
    bench.Work("alt{tab}"); // "a" is still Alba
    EXPECT_EQ(gsGetItemText(block.window, 3, 3), "C");
    // "b" alone is completed to Brio, and Delete removes it again. The cell ends up null, not B.
    bench.Work("{shift tab}b{delete}{tab}");
    EXPECT_FALSE(gsGetItemText(block.window, 3, 3)) << "Brio was only spelled";
}

TEST_F(GridsheetWindow, TakesTheFirstOfTwoChoicesWithOneText)
{
    database.connection->Run("INSERT INTO maker VALUES ('C', 'Alba')");
    ASSERT_FALSE(gsModify(block.window, "maker.ddgs.allowedit='1'"));
    ASSERT_TRUE(gsRetrieve(block.window, *database.connection));
    // The list holds Alba, Brio and Alba with the codes A, B and C. Typing finds the first Alba,
    // and two steps down from it choose the other, whose code must not turn into A when the field
    // is left.
    for (auto const& [typed, code] :
        { std::pair("alba{tab}", "A"), { "{f4}{down}{down}{return}{tab}", "C" } }) {
        gsSetCurrentCell(block.window, { 1, 3 });
        bench.Work(typed);
        EXPECT_EQ(gsGetItemText(block.window, 1, 3), code);
    }
}

TEST_F(GridsheetWindow, IsTypedInOnceItHasRows)
{
    gsReset(block.window);
    bench.Run();
    // Without rows there is no cell to hold it. It must not turn up later in front of "uno"
    // either.
    bench.Work("x"); // nowhere
    ASSERT_TRUE(gsRetrieve(block.window, *database.connection));
    bench.Run();
    bench.Work("uno{tab}");
    EXPECT_EQ(gsGetItemText(block.window, 1, 2), "uno");
}

TEST_F(GridsheetWindow, AComputedDateIsShownAsOne)
{
    // The expression gives the stored text 2001-02-03. Without a format of its own the total shows
    // it with the month first.
    ASSERT_FALSE(gsModify(block.window, "total.expression='day'"));
    EXPECT_EQ(Total(), "02/03/2001");
    ASSERT_FALSE(gsModify(block.window, "total.format='dd.mm.yy'"));
    EXPECT_EQ(Total(), "03.02.01");
}

TEST_F(GridsheetWindow, CountsNoRows)
{
    ASSERT_FALSE(gsModify(block.window,
        "table(select='SELECT * FROM car WHERE id > 9') total.expression='count(id for all) + ~' cars~''"));
    ASSERT_TRUE(gsRetrieve(block.window, *database.connection));
    EXPECT_EQ(Total(), "0 cars");
    // There is no such table. A failed retrieval has to leave the total empty instead of counting
    // "0 cars".
    ASSERT_FALSE(gsModify(block.window, "table(select='SELECT * FROM truck')"));
    EXPECT_FALSE(gsRetrieve(block.window, *database.connection));
    EXPECT_EQ(Total(), "") << "nobody knows how many there are";
}

TEST_F(GridsheetWindow, ReadsValuesAgainThatSomebodyHasStopped)
{
    database.connection->Run("WITH n(i) AS (SELECT 1 UNION ALL SELECT i + 1 FROM n LIMIT 1000) "
                             "INSERT INTO car(price) SELECT 1 FROM n");
    ASSERT_TRUE(gsRetrieve(block.window, *database.connection));
    {
        LongWork const another;
        // The sum cannot be worked out while the work is stopped. The empty result must not be
        // kept as if it were the total.
        StopLongWork();
    }
    EXPECT_EQ(Total(), "");
    bench.Advance(1);
    // 10 and 20.5 from the cars, the null left out, and 1000 new rows at 1 each.
    EXPECT_EQ(Total(), "1030.5");
}

TEST_F(GridsheetWindow, TakesADoubleClickOnACutRow)
{
    gsInsertRow(block.window, 0);
    bench.Run();
    // Row 3 covers y 60 to 80 and is cut at 76. If the first click scrolled it up, the second
    // would land in row 4.
    MoveWindow(block.window, 0, 0, 600, 76);
    for (int const place : { 1, 4 }) { // a text, and a check box
        bench.DoubleClick(At(3, place));
        EXPECT_EQ(gsGetCurrentCell(block.window).row, 3);
    }
}

TEST_F(GridsheetWindow, ADoubleClickTicksABoxOnce)
{
    bench.DoubleClick(At(1, 4));
    // It was 0. Ticked by both clicks it would be 0 again.
    EXPECT_EQ(gsGetItemText(block.window, 1, 5), "1");
}

TEST_F(GridsheetWindow, MovesDownWhatLiesBelowLongTexts)
{
    // The box now lies 20 pixels down in the row, right below the name. It has to slide down when
    // the long text makes the name higher.
    ASSERT_FALSE(
        gsModify(block.window, "name.height.autosize='1' detail.height='160' sold.x='0' sold.y='80'"));
    gsSetItemText(block.window, 1, 2, "one two three four five six seven");
    gsSetCurrentCell(block.window, { 1, 2 });
    auto const field = GetWindowRect(gsGetEdit(block.window));
    EXPECT_GT(field.Height(), 30);
    EXPECT_LT(field.Height(), 90) << "it covers others only as far as its text needs";
    // Just below the field, wherever that ends now. The click has to find the box at its new
    // place.
    bench.Click({ field.left + 8, field.bottom + 8 });
    EXPECT_EQ(gsGetItemText(block.window, 1, 5), "1");
}

TEST_F(GridsheetWindow, ACellOfAGridIsAsHighAsItsRow)
{
    ASSERT_FALSE(gsModify(block.window, "gridsheet.grid='1' name.height.autosize='1'"));
    gsSetItemText(block.window, 2, 2, "one two three four five six seven");
    gsSetCurrentCell(block.window, { 1, 2 });
    // Row 2 begins at y 40, so this is 33 pixels into it. The price itself is 19 high, but with a
    // grid its cell reaches as far down as the long name.
    bench.Click(At(2, 7) + Point { 0, 25 }); // below the price
    bench.Work("7{tab}");
    EXPECT_EQ(gsGetItemText(block.window, 2, 8), "7");
    bench.Click(At(2, 4) + Point { 0, 25 }); // below the check box
    EXPECT_EQ(gsGetItemText(block.window, 2, 5), "1");
}

TEST_F(GridsheetWindow, AClickIntoSeveralLinesMeansAPlace)
{
    ASSERT_FALSE(gsModify(block.window, "name.limit='0' name.height='156' detail.height='160'"));
    gsSetItemText(block.window, 2, 2, "one\r\ntwo");
    // Each row is 40 pixels high, so row 2 begins at y 60, and 20 more is its second line.
    Point const behindTwo = ClientToScreen(block.window, { 60, 20 + 40 + 20 });
    bench.Click(behindTwo);
    bench.Work("!{tab}");
    EXPECT_EQ(gsGetItemText(block.window, 2, 2), "one\r\ntwo!");
    bench.DoubleClick(behindTwo);
    // The double click has selected the "!", which "three" replaces. The first line stays as it
    // is.
    bench.Work("three{tab}");
    EXPECT_EQ(gsGetItemText(block.window, 2, 2), "one\r\ntwothree");
    gsSetItemText(block.window, 2, 2, "1\r\n2\r\n3\r\n4\r\n5\r\n6\r\n7\r\n8\r\n9\r\n10\r\n11\r\n12");
    bench.Click(behindTwo);
    // The wheel has to turn the text inside the field, which has room for few of its twelve lines.
    bench.Wheel(-1);
    EXPECT_GT(SendMessage(gsGetEdit(block.window), EM_GETFIRSTVISIBLELINE), 0) << "the rest can be read";
}

TEST_F(GridsheetWindow, FieldsOfASingleRowAreReplacedByAClickAndInPartByAPull)
{
    ASSERT_FALSE(gsModify(block.window, "detail.height='600'"));
    Point const behindText = At(1, 1) + Point { 40, 0 };
    struct {
        // How far the mouse is pulled. The first two stay behind the text and count as a click, so
        // the whole value is replaced. The last runs back over "ne" and leaves the "o".
        int to;
        char const* typed;
    } const cases[] = { { 2, "x" }, { 10, "x" }, { -43, "ox" } }; // quiet, unquiet, and over two letters
    for (auto const& [to, typed] : cases) {
        gsSetItemText(block.window, 1, 2, "one");
        // Leaves the cell first, so that each pull begins on a field that is not yet open.
        gsSetCurrentCell(block.window, { 1, 3 });
        bench.Drag(behindText, behindText + Point { to, 0 });
        bench.Work("x{tab}");
        EXPECT_EQ(gsGetItemText(block.window, 1, 2), typed) << to;
    }
    ASSERT_FALSE(gsModify(block.window, "maker.ddgs.allowedit='1'"));
    // Both points are in the maker's field, and the pull ends just behind its first letter, so
    // "lba" is replaced.
    bench.Drag(At(1, 2) + Point { 20, 0 }, At(1, 2));
    bench.Work("x");
    EXPECT_EQ(GetWindowText(gsGetEdit(block.window)), "Ax") << "it was Alba";
}

TEST_F(GridsheetWindow, ClicksAtOnePlaceMeanTheWholeValue)
{
    Point const behindText = At(1, 1) + Point { 40, 0 };
    struct {
        // The places of the clicks, one after another. Those at one place select the whole value.
        // The last, 47 pixels to the left, is in front of the text and sets the caret there.
        std::vector<int> places;
        char const* typed;
    } const cases[] = { { { 0, 0 }, "x" }, { { 0, 0, 0 }, "x" }, { { 0, -47 }, "xa b" } };
    for (auto const& [places, typed] : cases) {
        gsSetItemText(block.window, 1, 2, "a b");
        gsSetCurrentCell(block.window, { 1, 3 });
        // Lets the time for a double click run out, so that the clicks of the case before are not
        // counted with these.
        bench.Advance(1000);
        for (int const place : places) {
            bench.Move(behindText + Point { place, 0 });
            for (bool const down : { true, false }) {
                InputMouseButton(MouseButton::left, down);
                bench.Run();
            }
        }
        bench.Work("x{tab}");
        EXPECT_EQ(gsGetItemText(block.window, 1, 2), typed) << places.size();
    }
}

// As on any other cell, or 40 instead of 5 would become 405.
TEST_F(GridsheetWindow, AClickOnWhatKeysHaveSelectedKeepsItSelected)
{
    Point const value = At(1, 1) + Point { 10, 0 };
    for (auto const* const keys : { "{tab}{shift tab}", "5{return}{up}" }) {
        // The value is set again because the first round leaves 40 in it.
        gsSetItemText(block.window, 1, 2, "5");
        gsSetCurrentCell(block.window, { 1, 2 });
        bench.Work(keys);
        bench.Advance(1000);
        bench.Click(value);
        bench.Work("40{tab}");
        EXPECT_EQ(gsGetItemText(block.window, 1, 2), "40") << keys;
    }
    gsSetCurrentCell(block.window, { 1, 2 });
    bench.Work("5");
    // The value goes into the row while the field stays open. It has to be selected anew, as after
    // a key that leads to the cell.
    gsAcceptText(block.window); // by a key that saves
    bench.Advance(1000);
    bench.Click(value);
    bench.Work("40{tab}");
    EXPECT_EQ(gsGetItemText(block.window, 1, 2), "40");
    for (int const clicks : { 2, 3 }) {
        gsSetItemText(block.window, 1, 2, "40");
        gsSetCurrentCell(block.window, { 1, 2 });
        for (int click = 0; click < clicks; ++click) {
            // With a second between them these are single clicks. The first selects the whole
            // value, and the next puts the caret behind it, so 1 makes 401.
            bench.Advance(1000);
            bench.Click(At(1, 1) + Point { 40, 0 });
        }
        bench.Work("1{tab}");
        EXPECT_EQ(gsGetItemText(block.window, 1, 2), "401") << "each further one means a place";
    }
}

TEST_F(GridsheetWindow, ReturnBeginsALineWhereAFormHasRoomForIt)
{
    ASSERT_FALSE(gsModify(block.window, "detail.height='600'"));
    gsSetCurrentCell(block.window, { 1, 2 });
    bench.Work("a{return}");
    // The name is one line high, so Return goes on to the next field. In a row this high that is
    // the one beside it and not the row below.
    EXPECT_EQ(gsGetCurrentCell(block.window), (Cell { 1, 3 }));
    // 156 is 39 pixels, room for two lines, and now Return belongs to the text.
    ASSERT_FALSE(gsModify(block.window, "name.height='156'"));
    gsSetCurrentCell(block.window, { 1, 2 });
    bench.Work("a{return}b{tab}");
    EXPECT_EQ(gsGetItemText(block.window, 1, 2), "a\r\nb");
    gsSetCurrentCell(block.window, { 1, 2 });
    // "12" is selected, and the line end takes its place, which also makes room within the limit
    // of 5.
    bench.Work("a12{shift left}{shift left}{return}b{tab}");
    EXPECT_EQ(gsGetItemText(block.window, 1, 2), "a\r\nb") << "in place of a part";
    gsSetCurrentCell(block.window, { 1, 2 });
    bench.Work("abcd{return}");
    // A line end counts as two characters: four letters and two make six, over the limit of 5. The
    // key then does nothing at all, and does not leave the field either.
    EXPECT_EQ(GetWindowText(gsGetEdit(block.window)), "abcd") << "there is no room for a line end";
    // The text is as it was before. In a field that nobody has changed, Return goes on instead of
    // replacing it.
    bench.Work("{escape}{return}");
    EXPECT_EQ(gsGetItemText(block.window, 1, 2), "a\r\nb") << "he has only come by";
    EXPECT_EQ(gsGetCurrentCell(block.window), (Cell { 1, 3 }));
    ASSERT_FALSE(gsModify(block.window, "name.editmask.readonly='1'"));
    gsSetCurrentCell(block.window, { 1, 2 });
    bench.Work("{control return}{tab}");
    EXPECT_EQ(gsGetItemText(block.window, 1, 2), "a\r\nb") << "nobody can type there";
    ASSERT_FALSE(gsModify(block.window, "price.height='156'"));
    gsSetCurrentCell(block.window, { 1, 8 });
    bench.Work("12{return}");
    EXPECT_EQ(gsGetItemText(block.window, 1, 8), "12") << "a number has one line";
}

TEST_F(GridsheetWindow, ShowsACodeBesideItsList)
{
    // Two fields now belong to column 3: one with the bare code, which has no tabsequence, and
    // beside it the list.
    for (auto const* const text : { "destroy maker",
             "create column(name=code2 band=detail column='maker' x='320' width='100' height='76')",
             "create column(name=maker2 band=detail column='maker' x='420' width='200' height='76' "
             "tabsequence='2' edit.style=ddgs ddgs.name='d_makers' ddgs.displaycolumn='name' "
             "ddgs.datacolumn='code')" })
        ASSERT_FALSE(gsModify(block.window, text)) << text;
    gsSetCurrentCell(block.window, { 1, 2 });
    bench.Work("{tab}{alt down}{down}{return}{tab}");
    EXPECT_EQ(gsGetItemText(block.window, 1, 3), "B");
    // Tab goes from the list to kind and passes over the bare code.
    EXPECT_EQ(gsGetCurrentCell(block.window), (Cell { 1, 4 }));
    bench.Click(ClientToScreen(block.window, { 90, 28 })); // the code
    bench.Work("a{tab}");
    EXPECT_EQ(gsGetItemText(block.window, 1, 3), "B") << "nobody can type there";
}

TEST_F(GridsheetWindow, GoesByWhatItsEditStyleHas)
{
    constexpr int maker = 3, sold = 5;
    // Neither property belongs to what the field is: the name has no list of codes, and sold is a
    // check box. Both must be without effect.
    ASSERT_FALSE(gsModify(block.window, "name.edit.validatecode='1' sold.editmask.readonly='1'"));
    gsSetItemText(block.window, 1, maker, "Z");
    gsSetCurrentCell(block.window, { 1, 2 });
    bench.Work("uno{tab}");
    EXPECT_EQ(gsGetItemText(block.window, 1, 2), "uno");
    EXPECT_EQ(GetWindowText(GetFocus()), "Z") << "no choice, but the value all the same";
    bench.Work("{tab}{tab} ");
    EXPECT_EQ(gsGetItemText(block.window, 1, sold), "1");
}

// Whatever is pressed: what has changed is drawn again, and what the rows hold is what the table holds after
// an update.
TEST_F(GridsheetWindow, SurvivesRandomUse)
{
    auto const onFailure = std::exchange(Bench::onFailure, [](auto const&) {}); // a refusal needs no answer
    // Half of the steps come from here: seven of the fourteen numbers below have a case of their
    // own, and the rest press a key.
    constexpr std::string_view strokes[] = { "{tab}", "{shift tab}", "{return}", "{up}", "{down}", "{left}",
        "{right}", "{home}", "{end}", "{control home}", "{control end}", "{pageup}", "{pagedown}", "{delete}",
        "{back}", "{escape}", " ", "a", "7", "-", "{f4}", "{control return}", "{alt down}", "{control A}" };
    GridWindow& grid = *GridWindow::Of(block.window);
    grid.Connect(database.connection.get());
    ASSERT_TRUE(gsRetrieve(block.window, *database.connection));
    for (unsigned seed = 1; seed <= 6; ++seed) {
        // The standard fixes the numbers of this generator for a seed, and taking the remainder
        // adds nothing of the library's own. A failure can be repeated by its seed and step.
        std::mt19937 random(seed);
        auto const pick = [&](std::size_t count) { return static_cast<int>(random() % count); };
        for (int step = 0; step < 250; ++step) {
            switch (pick(14)) {
            case 0:
                gsInsertRow(block.window, pick(5));
                break;
            case 1:
                gsDeleteRow(block.window, pick(6));
                break;
            case 2:
                // Row 0 is the header, and columns 0 and 8 lie left and right of the fields, so
                // some clicks miss the cells.
                bench.Click(At(pick(5), pick(9)));
                break;
            case 3:
                bench.Wheel(pick(3) - 1);
                break;
            case 4:
                MoveWindow(block.window, 0, 0, 100 + pick(500), 30 + pick(200));
                break;
            case 5:
                SetFocus(bench.parent);
                break;
            case 6:
                grid.EnterRow(pick(5)); // as a script does
                break;
            default:
                bench.Work(strokes[static_cast<std::size_t>(pick(std::size(strokes)))]);
            }
            // What the step has drawn is compared with a full redraw. A difference means that the
            // step left something stale on the screen.
            auto const drawn = bench.Screen();
            InvalidateRect(block.window);
            bench.Run();
            ASSERT_TRUE(bench.Screen() == drawn) << seed << ", step " << step;
        }
        // A half typed text could be refused by the update, so it is taken back first.
        bench.Work("{escape}{escape}");
        ASSERT_TRUE(gsUpdate(block.window)) << seed;
        auto const names = [&] {
            std::vector<std::string> all;
            for (int row = 1; row <= gsRowCount(block.window); ++row)
                if (gsGetItemText(block.window, row, 1)) // new rows that nobody touched have no key yet
                    all.push_back(gsGetItemText(block.window, row, 2).value_or(""));
            std::ranges::sort(all); // new rows may come back at another place
            return all;
        };
        auto const held = names();
        // Empties the grid, so that the names compared next come from the table and not from what
        // was held.
        gsReset(block.window);
        ASSERT_TRUE(gsRetrieve(block.window, *database.connection));
        EXPECT_EQ(names(), held) << seed;
        // A step may have left the focus with the parent, and the next seed needs it here for its
        // keys. That seed starts with the rows that this one has saved.
        SetFocus(block.window);
    }
    Bench::onFailure = onFailure;
}
