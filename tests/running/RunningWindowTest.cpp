/*
 * Runs windows in the preview, samples as well as ones written here as source text, and checks
 * what their scripts, menus, keys and Gridsheets do. The usual pattern is to write the entries
 * into the library, set environment.connection where rows are read, register a callback with
 * AnswerDialog, and call vmRunClass. The callback works the open window and has to see that it
 * closes. An expected box needs its answer before the key or click that brings it up. vmRunClass
 * returns the messages the preview collected, while bench.shown keeps the boxes.
 */
#include "KVUDO90.h"
#include "platform/catalogue/TypeCodes.h"
#include "platform/gridsheet/Grid.h"
#include "platform/libraries/Libraries.h"
#include "platform/runtime/Classes.h"
#include "platform/runtime/controls/OleObjects.h"
#include "platform/system/ShellResources.h"
#include "platform/windows/Controls.h"
#include "platform/windows/Input.h"
#include "platform/windows/Metrics.h"
#include "platform/windows/TabControl.h"
#include "platform/windows/desktop/Bench.h"
#include "platform/windows/dialogs/Dialogs.h"
#include "tests/database/TestDatabase.h"
#include "tests/running/RunningBench.h"

#include <sqlite3.h>

namespace {

using RunningWindowTest = RunningBench;

// Types into whatever has the focus, so the test follows the tab order of w_login and names no
// controls. The main window is hidden while the window runs and must come back visible, enabled
// and with the focus where it was.
TEST_F(RunningWindowTest, ControlsWorkAsInTheFinishedApplication)
{
    bench.AnswerDialog(runningWindow, [&](Window running) {
        EXPECT_EQ(GetWindowText(running), "Log in");
        EXPECT_FALSE(IsWindowVisible(mainWindow.GetHandle()));
        for (char const* const text : { "scott", "tiger" }) {
            bench.Type(text);
            EXPECT_EQ(GetWindowText(GetFocus()), text);
            bench.Key(VK_TAB);
        }
        bench.Key('R', Bench::alt);
        EXPECT_EQ(SendMessage(GetFocus(), BM_GETCHECK), BST_CHECKED);
        bench.Key(VK_RETURN); // OK, with the script of the ancestor
    });
    SetFocus(environment.mdiClient);
    EXPECT_TRUE(vmRunClass(environment, Find("w_login")).empty());
    EXPECT_TRUE(IsWindowVisible(mainWindow.GetHandle()));
    EXPECT_TRUE(IsWindowEnabled(mainWindow.GetHandle()));
    EXPECT_EQ(GetFocus(), environment.mdiClient);
}

// Both runs show a window of the same outer size. A menu takes its row from the client area, so
// without it the client area is higher by SM_CYMENU.
TEST_F(RunningWindowTest, HasItsMenu)
{
    auto const window = Find("w_customers");
    auto const place = [&](Window running) { return GetClientRect(running).GetSize(); };
    Size withMenu, without;
    bench.AnswerDialog(runningWindow, [&](Window running) {
        withMenu = place(running);
        EXPECT_EQ(GetMenuString(GetMenu(running), 0, MF_BYPOSITION), "&File");
        bench.Key('F', Bench::alt);
        bench.Key('X'); // ends it
    });
    vmRunClass(environment, window);
    ASSERT_TRUE(vmLibDeleteEntry(*vmOpenLibrary(library.path, LibraryAccess::Write), "m_main.srm"));
    // The menu's entry is deleted between the runs, while no window is open. The second run then
    // uses an environment made from library.runtime after Restart and looks the class up again,
    // because the fixture's environment and the ClassRef in window date from before.
    library.Restart();
    bench.AnswerDialog(runningWindow, [&](Window running) {
        without = place(running);
        EXPECT_FALSE(GetMenu(running));
        bench.Key(VK_ESCAPE);
    });
    Environment later { *library.runtime };
    vmRunClass(later, Find("w_customers"));
    EXPECT_EQ(without.height, withMenu.height + GetSystemMetrics(SM_CYMENU));
}

TEST_F(RunningWindowTest, MdiFramesHaveToolBarsAndAStatusLine)
{
    library.Write("m_bar.srm", R"(forward
global type m_bar from menu
end type
type m_about from menu within m_bar
end type
end forward
global type m_bar from menu
m_about m_about
end type
global m_bar m_bar
on m_bar.create
m_bar=this
this.m_about=create m_about
this.Item[]={this.m_about}
end on
on m_bar.destroy
destroy(this.m_about)
end on
type m_about from menu within m_bar
string Text = "&About"
string MicroHelp = "Tells who made it"
string ToolbarItemName = "Question!"
end type
event clicked;MessageBox("About", "Us")
end event
)");
    // WindowType makes the window an MDI frame, and mdi_1 fills the room inside it. Its BackColor
    // 255 has only the lowest byte set, which is red, so the pixel in the middle must be RGB(255,
    // 0, 0).
    library.Write("w_frame.srw", R"(forward
global type w_frame from window
end type
type mdi_1 from mdiclient within w_frame
end type
end forward
global type w_frame from window
integer Width = 1600
integer Height = 1200
string MenuName = "m_bar"
WindowType WindowType = mdiframestatus!
mdi_1 mdi_1
end type
global w_frame w_frame
on w_frame.create
this.mdi_1=create mdi_1
this.Control[]={this.mdi_1}
end on
on w_frame.destroy
destroy(this.mdi_1)
end on
type mdi_1 from mdiclient within w_frame
long BackColor = 255
end type
)");
    bench.AnswerDialog(runningWindow, [&](Window running) {
        Point const corner = ClientToScreen(running, {});
        EXPECT_EQ(bench.Pixel(ClientToScreen(running, GetClientRect(running).Centre())), RGB(255, 0, 0));
        bench.AnswerMessage(TextId {}, IDOK);
        bench.Click(corner + Point { 14, 14 }); // the first button
        ASSERT_EQ(bench.shown.size(), 1U);
        EXPECT_EQ(bench.shown[0].text, "Us");
        bench.Key(VK_ESCAPE);
    });
    vmRunClass(environment, Find("w_frame"));
}

TEST_F(RunningWindowTest, IsSeenOnASmallerScreen)
{
    // Center is false so that X and Y count. Y = 40 units comes out as 10 pixels, four units to a
    // pixel. X = 8000 would lie beyond the right edge, so the window is moved left until its right
    // edge meets that of the desktop.
    library.Write("w_far.srw",
        "global type w_far from window\ninteger X = 8000\ninteger Y = 40\nboolean Center = false\nend "
        "type\n");
    bench.AnswerDialog(runningWindow, [&](Window running) {
        Rect const place = GetWindowRect(running);
        EXPECT_EQ(place.right, GetClientRect(GetDesktopWindow()).right);
        EXPECT_EQ(place.top, 10);
        bench.Key(VK_ESCAPE);
    });
    vmRunClass(environment, Find("w_far"));
}

TEST_F(RunningWindowTest, HearsNoKeysWhileItIsMinimised)
{
    library.Write("w_small.srw",
        "global type w_small from window\ninteger Width = 1200\ninteger Height = 800\nend type\ntype sle_1 "
        "from singlelineedit within w_small\ninteger TabOrder = 10\ninteger Width = 400\nend type\n");
    bench.AnswerDialog(runningWindow, [&](Window running) {
        Window const field = GetWindow(running, GW_CHILD);
        Rect const former = GetWindowRect(running);
        // The point 46 pixels from the right edge meets the button that minimises. It is right
        // again for the second click, because the double click brings the window back to the same
        // rectangle.
        Point const button { former.right - 46, former.top + 12 };
        bench.Type("a");
        bench.Click(button);
        ASSERT_TRUE(IsIconic(running));
        Rect const screen = GetWindowRect(GetDesktopWindow()), place = GetWindowRect(running);
        EXPECT_EQ(place.bottom, screen.bottom);
        // The minimised window lies at the bottom of the screen and takes neither b nor Tab. Once
        // the double click on its title has restored it, c arrives in the field, which then holds
        // ac.
        bench.Type("b");
        bench.Key(VK_TAB);
        bench.DoubleClick(place.TopLeft() + Point { 40, 10 });
        EXPECT_EQ(GetWindowRect(running), former);
        bench.Type("c");
        EXPECT_EQ(GetWindowText(field), "ac");
        bench.Click(button);
        bench.Key(VK_ESCAPE);
    });
    vmRunClass(environment, Find("w_small"));
}

TEST_F(RunningWindowTest, ScrollsToWhatLiesBeyondItsEdge)
{
    // cb_far reaches from 1000 to 1400 across, beyond the width of 1200, and lies at 2000, far
    // below the height of 800. Since only VScrollBar is set, the window may follow the focus
    // downwards but not sideways.
    library.Write("w_long.srw", R"(forward
global type w_long from window
end type
type cb_near from commandbutton within w_long
end type
type cb_far from commandbutton within w_long
end type
end forward
global type w_long from window
integer Width = 1200
integer Height = 800
boolean VScrollBar = true
integer UnitsPerLine = 40
cb_near cb_near
cb_far cb_far
end type
global w_long w_long
on w_long.create
this.cb_near=create cb_near
this.cb_far=create cb_far
this.Control[]={this.cb_near,this.cb_far}
end on
on w_long.destroy
destroy(this.cb_near)
destroy(this.cb_far)
end on
type cb_near from commandbutton within w_long
integer Y = 40
integer Width = 400
integer Height = 100
integer TabOrder = 10
end type
type cb_far from commandbutton within w_long
integer X = 1000
integer Y = 2000
integer Width = 400
integer Height = 100
integer TabOrder = 20
end type
)");
    bench.AnswerDialog(runningWindow, [&](Window running) {
        Rect const room = GetClientRect(running).Offset(ClientToScreen(running, {}));
        Window const near = GetFocus();
        Point const first = GetWindowRect(near).TopLeft();
        bench.Key(VK_TAB);
        EXPECT_EQ(GetWindowRect(GetFocus()).bottom, room.bottom);
        EXPECT_EQ(GetWindowRect(near).left, first.x) << "it has no bar for that";
        bench.Key(VK_TAB);
        // The window scrolls just as far as needed, so it stops when the top of cb_near meets the
        // top of the room. cb_near lies at Y = 40, so 40 units remain scrolled. One line is
        // UnitsPerLine = 40 units, and a single SB_LINEUP brings cb_near to its first place.
        EXPECT_EQ(GetWindowRect(near).top, room.top);
        SendMessage(running, WM_VSCROLL, SB_LINEUP);
        EXPECT_EQ(GetWindowRect(near).TopLeft(), first);
        bench.Key(VK_ESCAPE);
    });
    vmRunClass(environment, Find("w_long"));
}

TEST_F(RunningWindowTest, TabOrderLeadsTheKeyboard)
{
    // The Control list has cb_last, cb_none, cb_first, but the focus follows TabOrder: 10, then
    // 20, then 10 again. cb_none has no TabOrder and is passed over. An ampersand at the end of a
    // line continues the statement.
    library.Write("w_tabs.srw", R"(forward
global type w_tabs from window
end type
type cb_last from commandbutton within w_tabs
end type
type cb_none from commandbutton within w_tabs
end type
type cb_first from commandbutton within w_tabs
end type
end forward
global type w_tabs from window
end type
on w_tabs.create
this.cb_last=create cb_last
this.cb_none=create cb_none
this.cb_first=create cb_first
this.Control[]={this.cb_last,&
this.cb_none,&
this.cb_first}
end on
type cb_last from commandbutton within w_tabs
integer TabOrder = 20
string Text = "last"
end type
type cb_none from commandbutton within w_tabs
string Text = "none"
end type
type cb_first from commandbutton within w_tabs
integer TabOrder = 10
string Text = "first"
end type
)");
    bench.AnswerDialog(runningWindow, [&](Window) {
        for (char const* const expected : { "first", "last", "first" }) {
            EXPECT_EQ(GetWindowText(GetFocus()), expected);
            bench.Key(VK_TAB);
        }
        bench.Key(VK_ESCAPE);
    });
    vmRunClass(environment, Find("w_tabs"));
}

TEST_F(RunningWindowTest, OneRadioButtonOfAGroupBoxIsChecked)
{
    // c_0 reaches from 100 to 600 and c_3 from 300 to 500, so c_3 lies inside c_0. c_1 and c_2
    // belong to c_0, while c_4, at 340, belongs to c_3, the innermost box around it.
    std::string const kinds[] = { "groupbox", "radiobutton", "radiobutton", "groupbox", "radiobutton" };
    std::string const places[] = { "X=0\ninteger Y=100", "X=40\ninteger Y=140", "X=440\ninteger Y=140",
        "X=0\ninteger Y=300", "X=40\ninteger Y=340" };
    std::string const heights[] = { "500", "100", "100", "200", "100" }; // one box lies in the other
    // By these numbers c_4 comes between c_1 and c_2, so a group cannot be read off the tab order.
    std::string const numbers[] = { "50", "20", "40", "10", "30" }; // across the boxes
    std::string forward, create, types;
    for (std::size_t i = 0; i < std::size(kinds); ++i) {
        std::string const name = "c_" + std::to_string(i);
        std::string const type = "type " + name + " from " + kinds[i] + " within w_groups\n";
        forward += type + "end type\n";
        create += "this." + name + "=create " + name + "\n";
        types += type + "integer " + places[i] + "\ninteger Width=" + (kinds[i] == "groupbox" ? "900" : "300")
            + "\ninteger Height=" + heights[i] + "\ninteger TabOrder=" + numbers[i] + "\nend type\n";
    }
    library.Write("w_groups.srw",
        "forward\nglobal type w_groups from window\nend type\n" + forward
            + "end forward\nglobal type w_groups from window\ninteger Width=2000\ninteger "
              "Height=800\n"
              "end type\non w_groups.create\n"
            + create + "this.Control[]={this.c_0,this.c_1,this.c_2,this.c_3,this.c_4}\nend on\n" + types);
    bench.AnswerDialog(runningWindow, [&](Window running) {
        std::vector<Window> buttons;
        for (Window each = GetWindow(running, GW_CHILD); each; each = GetWindow(each, GW_HWNDNEXT))
            buttons.push_back(each);
        ASSERT_EQ(buttons.size(), 5u);
        std::string checked;
        for (std::size_t const pressed : { 1, 4, 2 }) {
            bench.Click(buttons[pressed]);
            for (std::size_t const i : { 1, 2, 4 })
                checked += SendMessage(buttons[i], BM_GETCHECK) ? '*' : '-';
            checked += ' ';
        }
        // Each part shows buttons 1, 2 and 4. Pressing 1 gives *--. Pressing 4 leaves 1 checked,
        // as that is in another box: *-*. Pressing 2 takes the mark from 1 but not from 4: -**.
        EXPECT_EQ(checked, "*-- *-* -** ");
        bench.Key(VK_ESCAPE);
    });
    vmRunClass(environment, Find("w_groups"));
}

TEST_F(RunningWindowTest, TabsTurn)
{
    bench.AnswerDialog(runningWindow, [&](Window running) {
        Window tab = GetWindow(running, GW_CHILD);
        // The tab control is looked up by its class, so its place among the children of w_order
        // does not matter; there has to be one.
        while (GetClassName(tab) != tabClass)
            tab = GetWindow(tab, GW_HWNDNEXT);
        bench.Key('C', Bench::alt); // the label "Customer" leads to the field behind it
        bench.Type("Ann");
        EXPECT_EQ(GetWindowText(GetFocus()), "Ann");
        TabLabel first, second;
        SendMessage(tab, TCM_GETITEM, 0, &first);
        SendMessage(tab, TCM_GETITEM, 1, &second);
        EXPECT_TRUE(IsWindowVisible(first.page) && !IsWindowVisible(second.page));
        // Steps to the right until the hit test names the second label, index 1, so no label width
        // is assumed. The click goes 5 pixels further in.
        Point at { 0, 12 };
        while (SendMessage(tab, TCM_HITTEST, {}, &at) != 1)
            ++at.x;
        bench.Click(ClientToScreen(tab, at + Point { 5, 0 }));
        EXPECT_TRUE(IsWindowVisible(second.page) && !IsWindowVisible(first.page));
        bench.Key(VK_TAB); // into the page
        bench.Type("Elm Street");
        EXPECT_EQ(GetWindowText(GetFocus()), "Elm Street");
        EXPECT_TRUE(IsChild(second.page, GetFocus()));
        bench.Key(VK_ESCAPE);
    });
    vmRunClass(environment, Find("w_order"));
}

TEST_F(RunningWindowTest, ShapesAreSeenInsideUserObjects)
{
    // The rectangle is at 80 within u_bar, and u_bar at 200 within w_bar. It thus covers 280 to
    // 360 units downwards, which at four units to the pixel is 70 to 90. The pixel read at 80 lies
    // in the middle of it, and FillColor 255 is red.
    library.Write("u_bar.sru",
        "global type u_bar from userobject\ninteger Width = 400\ninteger Height = 200\nend type\n"
        "type r_bar from rectangle within u_bar\ninteger X = 80\ninteger Y = 80\ninteger Width = 200\n"
        "integer Height = 80\nlong FillColor = 255\nend type\n");
    library.Write("w_bar.srw",
        "global type w_bar from window\ninteger Width = 1200\ninteger Height = 800\nend type\n"
        "type uo_bar from u_bar within w_bar\ninteger X = 400\ninteger Y = 200\nend type\n");
    bench.AnswerDialog(runningWindow, [&](Window running) {
        bench.Run();
        EXPECT_EQ(bench.Pixel(ClientToScreen(running, { 130, 80 })), RGB(255, 0, 0));
        bench.Key(VK_ESCAPE);
    });
    vmRunClass(environment, Find("w_bar"));
}

// Scripts connect both Gridsheets; the detail follows the master's row. Another one shows its rows by itself.
TEST_F(RunningWindowTest, ScriptsRetrieveConnectedRows)
{
    // Maker A has cars 1 and 3, B has 2 and C has 4. The texts of the detail, 13, 2 and 4, thus
    // tell which maker is current.
    TestDatabase const database("CREATE TABLE maker (code TEXT PRIMARY KEY); INSERT INTO maker VALUES "
                                "('A'), ('B'), ('C'); CREATE TABLE car (id INTEGER PRIMARY KEY, maker TEXT);"
                                "INSERT INTO car VALUES (1, 'A'), (2, 'B'), (3, 'A'), (4, 'C');");
    environment.connection = database.connection;
    // A Gridsheet with link columns gets its Retrieve arguments matched against them:
    // Retrieve("A") on d_cars brings the rows whose maker is A, although the Select has no WHERE.
    auto const gridsheet = [&](std::string const& name, std::string const& select, std::string const& link) {
        library.Write(name + ".srd",
            "global type " + name + " from gridsheetobject\nstring Select = \"" + select + "\"\n" + link
                + "end type\ntype detail from gridsheetband within " + name
                + "\ninteger Height = 80\nend type\ntype code from gridsheetcolumn within detail\nstring "
                  "Column = \""
                + (link.empty() ? "code" : "id") + "\"\ninteger TabOrder = 10\nend type\n");
    };
    gridsheet("d_makers", "SELECT code FROM maker", "");
    gridsheet("d_cars", "SELECT id, maker FROM car", "string LinkColumns[] = {\"maker\"}\n");
    std::string controls;
    int top = 0;
    // gs_other has the same DataObject as gs_master, but no script connects it or retrieves for
    // it. It must show ABC all the same.
    for (std::string const name : { "gs_master", "gs_detail", "gs_other" }) {
        controls += "type " + name + " from gridsheet within w_join\nstring DataObject = \""
            + (name == "gs_detail" ? "d_cars" : "d_makers")
            + "\"\ninteger Width = 800\ninteger Height = 400\ninteger Y = " + std::to_string(top)
            + "\nend type\n"
            + (name == "gs_master"
                    ? "on rowfocuschanged;long lRow\nlRow = gs_master.GetRow()\nif lRow <> 0 then\n"
                      "gs_detail.Retrieve(&\ngs_master.GetItemString( lRow, \"code\" ) )\nend if\nend on\n"
                    : "");
        top += 400;
    }
    // Both sheets are connected before the master retrieves, because this already triggers
    // rowfocuschanged, which retrieves for the detail. That event checks for row 0, as a sheet
    // without rows has no current one.
    library.Write("w_join.srw",
        "global type w_join from window\ninteger Width = 3000\ninteger Height = 1600\nend type\n"
        "event "
        "open;gs_master.SetTransObject(sqlca)\ngs_detail.SetTransObject(sqlca)\ngs_master.Retrieve()\nend "
        "event\n"
            + controls
            + "type cb_next from commandbutton within w_join\ninteger X = 1000\ninteger Width = 200\ninteger "
              "Height = 80\nend type\n"
              "event clicked;gs_master.ScrollToRow(gs_master.GetRow() + 1)\nend event\n"
              "type cb_delete from commandbutton within w_join\ninteger X = 1400\ninteger Width = "
              "200\ninteger Height = 80\nend type\n"
              "event clicked;gs_master.DeleteRow(0)\nend event\n"
              "type cb_loop from commandbutton within w_join\ninteger X = 1800\ninteger Width = 200\ninteger "
              "Height = 80\nend type\n"
              "event clicked;gs_master.DeleteRow(0)\nhalt\nend event\n");
    bench.AnswerDialog(runningWindow, [&](Window running) {
        std::vector<Window> windows;
        for (Window each = GetWindow(running, GW_CHILD); each; each = GetWindow(each, GW_HWNDNEXT))
            windows.push_back(each);
        // From the top: master, detail, other, then the buttons cb_next, cb_delete and cb_loop at
        // 3, 4 and 5.
        ASSERT_EQ(windows.size(), 6u);
        auto const rows = [&](Window grid) {
            std::string texts;
            for (int row = 1; row <= gsRowCount(grid); ++row)
                texts += gsGetItemText(grid, row, 1).value_or("-");
            return texts;
        };
        EXPECT_EQ(rows(windows[2]), "ABC");
        bench.AnswerMessage({}, IDOK); // "halt" does not run
        std::string details = rows(windows[1]);
        // A text at x 2000 makes the rows wider than the window, so the master can be scrolled to
        // its right end. Moving to another row later has to bring the cursor's field back into
        // sight.
        ASSERT_FALSE(
            gsModify(windows[0], "create text(name=last band=detail x='2000' width='400' height='76')"));
        SendMessage(windows[0], WM_HSCROLL, SB_BOTTOM);
        // Starting from 13, cb_next leads to B with 2 and C with 4, and a third press stays on C.
        // cb_loop changes nothing, since a script with halt is not run even in part, so 4 stays.
        // cb_delete then removes C, B becomes current, and the detail shows 2 again.
        for (std::size_t const button : { 3, 3, 3, 5, 4 }) {
            bench.Click(windows[button]);
            details += " " + rows(windows[1]);
        }
        EXPECT_EQ(details, "13 2 4 4 4 2");
        EXPECT_GE(GetWindowRect(gsGetEdit(windows[0])).left, GetWindowRect(windows[0]).left)
            << "the cursor is out of sight";
        EXPECT_EQ(rows(windows[0]), "AB");
        bench.Key(VK_ESCAPE);
    });
    bench.AnswerMessage(unsavedRows, IDNO); // two makers were deleted
    auto const messages = vmRunClass(environment, Find("w_join"));
    ASSERT_EQ(messages.size(), 1u);
    EXPECT_EQ(messages[0].object + " " + messages[0].script + " " + std::to_string(messages[0].line),
        "cb_loop clicked 2");
}

// Two applications may call their menus and Gridsheets alike.
TEST_F(RunningWindowTest, NamesLeadIntoItsOwnLibraryFirst)
{
    TestDatabase const database("CREATE TABLE t (i INTEGER PRIMARY KEY); INSERT INTO t VALUES (1), (2), (3)");
    environment.connection = database.connection;
    auto const write = [&](std::string const& item, std::string const& condition) {
        library.Write("m_same.srm",
            "global type m_same from menu\nend type\non m_same.create\nthis.m_item=create m_item\n"
            "this.Item[]={this.m_item}\nend on\ntype m_item from menu within m_same\nstring Text = \""
                + item + "\"\nend type\n");
        library.Write("d_same.srd",
            "global type d_same from gridsheetobject\nstring Select = \"SELECT i FROM t " + condition
                + "\"\nend type\n");
    };
    write("Theirs", "WHERE i < 2");
    // From here on Write and Find use the second library. It is appended, so the first one still
    // comes before it in libraryList, and a plain search in that order would find Theirs and the
    // single row with i < 2. The window has to take the menu and the Gridsheet from its own
    // library instead: Ours, with three rows.
    library.path = (library.folder / "own.kvl").string();
    ASSERT_TRUE(vmCreateLibrary(library.path));
    library.runtime->libraryList.push_back(library.path);
    write("Ours", "");
    library.Write("w_same.srw",
        "global type w_same from window\nstring MenuName = \"m_same\"\nend type\n"
        "event open;gs_1.SetTransObject(sqlca)\ngs_1.Retrieve()\nend event\n"
        "type gs_1 from gridsheet within w_same\nstring DataObject = \"d_same\"\nend type\n");
    bench.AnswerDialog(runningWindow, [&](Window running) {
        EXPECT_EQ(GetMenuString(GetMenu(running), 0, MF_BYPOSITION), "Ours");
        EXPECT_EQ(gsRowCount(GetWindow(running, GW_CHILD)), 3);
        bench.Key(VK_ESCAPE);
    });
    vmRunClass(environment, Find("w_same"));
}

TEST_F(RunningWindowTest, TellsThatItsMenuIsMissing)
{
    // A missing menu does not keep the window from opening: the callback still runs and closes it.
    // The message names the window and the menu that was looked for.
    library.Write("w_slip.srw", "global type w_slip from window\nstring MenuName = \"m_bra\"\nend type\n");
    bench.AnswerDialog(runningWindow, [&](Window) { bench.Key(VK_ESCAPE); });
    auto const messages = vmRunClass(environment, Find("w_slip"));
    ASSERT_EQ(messages.size(), 1u);
    EXPECT_EQ(messages[0].object + ": " + messages[0].text, "w_slip: There is no menu m_bra.");
}

TEST_F(RunningWindowTest, TellsWhyFieldsAndListsAreEmpty)
{
    TestDatabase const database("CREATE TABLE t (i INTEGER PRIMARY KEY); INSERT INTO t VALUES (1)");
    environment.connection = database.connection;
    // The table has no column old, so this list fails in the database.
    library.Write("d_list.srd",
        "global type d_list from gridsheetobject\nstring Select = \"SELECT i, old FROM t\"\nend type\n");
    // Here old is an alias and would be found. The argument :least is the one reason why this list
    // cannot be read.
    library.Write("d_some.srd",
        "global type d_some from gridsheetobject\n"
        "string Select = \"SELECT i, i AS old FROM t WHERE i > :least\"\nend type\n");
    std::string columns;
    // d_gone is not written at all. The three columns each show i, and each has one of the lists,
    // so they differ only in why their list cannot be read.
    for (auto const* const list : { "d_list", "d_gone", "d_some" })
        columns += std::string("type c_") + list
            + " from gridsheetcolumn within detail\nstring Column = \"i\"\nEditStyle EditStyle = "
              "DropDownGS!\nstring DisplayColumn = \"old\"\nstring DataColumn = \"i\"\nstring DataObject = \""
            + list + "\"\nend type\n";
    // c_sum reckons with old and c_old shows it, but the Select brings only i. Each of the five
    // gets a message of its own, in the order in which they are written, and the window opens
    // nevertheless.
    library.Write("d_t.srd",
        "global type d_t from gridsheetobject\nstring Select = \"SELECT i FROM t\"\nend type\n"
        "type detail from gridsheetband within d_t\nend type\n"
            + columns
            + "type c_sum from gridsheetcompute within detail\nstring Expression = \"i + old\"\nend type\n"
              "type c_old from gridsheetcolumn within detail\nstring Column = \"old\"\nend type\n");
    library.Write("w_t.srw",
        "global type w_t from window\nend type\n"
        "type gs_1 from gridsheet within w_t\nstring DataObject = \"d_t\"\nend type\n");
    bench.AnswerDialog(runningWindow, [&](Window) { bench.Key(VK_ESCAPE); });
    std::string told;
    for (auto const& message : vmRunClass(environment, Find("w_t")))
        told += message.object + ": " + message.text + '\n';
    EXPECT_EQ(told,
        "gs_1: The drop-down list of i, d_list, cannot be read: no such column: old.\n"
        "gs_1: The drop-down list of i, d_gone, cannot be read: it is missing.\n"
        "gs_1: The drop-down list of i, d_some, cannot be read: a list gets no arguments.\n"
        "gs_1: The expression of c_sum, i + old, cannot be worked out: no such column: old.\n"
        "gs_1: c_old has nothing to show: its column, old, is not selected.\n");
}

TEST_F(RunningWindowTest, OffersWhatWasStoredSinceItOpened)
{
    TestDatabase const database("CREATE TABLE guest (id INTEGER PRIMARY KEY, name TEXT);"
                                "INSERT INTO guest VALUES (1, 'Ann');"
                                "CREATE TABLE stay (id INTEGER PRIMARY KEY, guest INTEGER);"
                                "INSERT INTO stay VALUES (1, NULL)");
    environment.connection = database.connection;
    library.Write("d_guests.srd",
        "global type d_guests from gridsheetobject\nstring Select = \"SELECT id, name FROM guest\"\nend "
        "type\n");
    library.Write("d_stays.srd",
        "global type d_stays from gridsheetobject\nstring Select = \"SELECT id, guest FROM stay\"\nend type\n"
        "type detail from gridsheetband within d_stays\ninteger Height = 80\nend type\n"
        "type guest from gridsheetcolumn within detail\nstring Column = \"guest\"\ninteger TabOrder = 10\n"
        "integer Width = 400\nEditStyle EditStyle = DropDownGS!\nstring DataObject = \"d_guests\"\n"
        "string DisplayColumn = \"name\"\nstring DataColumn = \"id\"\nend type\n");
    library.Write("w_stays.srw",
        "global type w_stays from window\nend type\ntype gs_1 from gridsheet within w_stays\n"
        "string DataObject = \"d_stays\"\ninteger Width = 900\ninteger Height = 400\nend type\n");
    bench.AnswerDialog(runningWindow, [&](Window running) {
        Window const stays = GetWindow(running, GW_CHILD);
        // Takes the focus out of the Gridsheet and back in, so that each choice enters the field
        // anew. The name typed is what the list displays; what the row then holds is the id behind
        // it, so Ann gives 1.
        auto const choose = [&](std::string_view name) {
            SetFocus(running);
            SetFocus(stays);
            bench.Type(name);
            EXPECT_TRUE(gsAcceptText(stays));
            return gsGetItem(stays, 1, "guest").value_or(Value()).Integer();
        };
        EXPECT_EQ(choose("Ann"), 1);
        // Bob comes in by the same connection and Cid by a second one. Both are stored after the
        // window has opened, and the list must offer them.
        database.connection->Run("INSERT INTO guest VALUES (2, 'Bob')");
        EXPECT_EQ(choose("Bob"), 2);
        database.Open()->Run("INSERT INTO guest VALUES (3, 'Cid')"); // another program
        EXPECT_EQ(choose("Cid"), 3);
        auto const other = database.Open();
        // Holds the database locked so that the sheet's connection cannot read. The list then has
        // to offer the names it read before, and do so at once.
        other->Run("BEGIN EXCLUSIVE");
        static int waits = 0;
        auto* const files = sqlite3_vfs_find("korvane");
        // SQLite sleeps through xSleep while it waits for a lock, so counting the calls shows
        // whether anybody waited. The function pointer needs a lambda without captures, which is
        // why waits is static.
        auto* const usual = std::exchange(files->xSleep, [](sqlite3_vfs*, int) { return ++waits; });
        EXPECT_EQ(choose("Bob"), 2) << "also while nobody else can read them";
        EXPECT_EQ(waits, 0) << "for the other program";
        // The file system object is shared by the whole process, so the usual function has to go
        // back in before later tests use it.
        files->xSleep = usual;
        other->Run("ROLLBACK");
        bench.AnswerMessage(unsavedRows, IDNO);
        bench.Key(VK_ESCAPE);
        bench.Key(VK_ESCAPE);
    });
    vmRunClass(environment, Find("w_stays"));
}

// Whom a list does not have can be added in the form beside it, whichever way that follows the list.
TEST_F(RunningWindowTest, WhoeverWasLookedForInVainCanBeAdded)
{
    TestDatabase const database(
        "CREATE TABLE guest (id INTEGER PRIMARY KEY, name TEXT); INSERT INTO guest VALUES (1, 'Ann')");
    environment.connection = database.connection;
    auto const gridsheet = [&](std::string const& name, std::string const& select, std::string const& links) {
        library.Write(name + ".srd",
            "global type " + name + " from gridsheetobject\nstring Select = \"SELECT id, name FROM guest"
                + select + "\"\nstring UpdateTable = \"guest\"\nstring LinkColumns[] = {" + links
                + "}\nend type\n");
    };
    gridsheet("d_list", " WHERE name = :name", "");
    // The click looks for Bob, whom the list does not have, and then inserts a row into the form.
    // rowfocuschanged of the list passes the id of its row on to the form, in the same words for
    // both kinds of form.
    library.Write("w_guests.srw",
        "global type w_guests from window\ninteger Width = 2000\ninteger Height = 1000\nend type\n"
        "event open;gs_list.SetTransObject(sqlca)\ngs_form.SetTransObject(sqlca)\ngs_list.Retrieve('Ann')\n"
        "end event\n"
        "type gs_list from gridsheet within w_guests\nstring DataObject = \"d_list\"\nend type\n"
        "event rowfocuschanged;gs_form.Retrieve(gs_list.GetItemNumber(row, 'id'))\nend event\n"
        "type gs_form from gridsheet within w_guests\nstring DataObject = \"d_form\"\nend type\n"
        "type cb_1 from commandbutton within w_guests\ninteger Y = 500\ninteger Width = 300\n"
        "integer Height = 200\nend type\n"
        "event clicked;gs_list.Retrieve('Bob')\ngs_form.InsertRow(0)\nend event\n");
    // The form follows the list in two ways. Linked, its Select has no condition and LinkColumns
    // names id; otherwise the Select has WHERE id = :id and no link. d_form is written anew for
    // each.
    for (bool const isLinked : { true, false }) {
        gridsheet("d_form", isLinked ? "" : " WHERE id = :id", isLinked ? "\"id\"" : "");
        bench.AnswerDialog(runningWindow, [&](Window running) {
            Window const list = GetWindow(running, GW_CHILD), form = GetWindow(list, GW_HWNDNEXT);
            EXPECT_EQ(gsGetItemText(form, 1, 2), "Ann");
            bench.Click(GetWindow(form, GW_HWNDNEXT));
            EXPECT_EQ(gsRowCount(list), 0);
            // One row, so Ann has left the form before the new row came. Its id is null: taking
            // over 1 from the earlier Retrieve would give the new guest a key that is in use.
            EXPECT_EQ(gsRowCount(form), 1);
            EXPECT_EQ(gsGetItemText(form, 1, 1), std::nullopt) << "Ann has this key";
            bench.Key(VK_ESCAPE);
        });
        vmRunClass(environment, Find("w_guests"));
    }
}

// With a number of its own, a second note about a guest would be about somebody else. A guest beside his stay
// has one if the database knows whose that is, and so has a note beside the list of all.
TEST_F(RunningWindowTest, ANewRowBelongsToTheOneThatHasItsKey)
{
    // The table goes into UpdateTable and may be empty; the select is the text after the word
    // SELECT, with a column called id in each case.
    struct Shown {
        char const *table, *select;
    };
    // guests and forReading read the same rows, but forReading names no table to update. notes and
    // stays give their guest as id, so one link column fits each of them.
    constexpr Shown guests { "guest", "id, text FROM guest LEFT JOIN note ON guest = id" },
        forReading { "", guests.select }, guest { "guest", "id FROM guest" },
        notes { "note", "guest AS id, text FROM note" }, stays { "stay", "guest AS id, day FROM stay" };
    // What the id of the new row must be: key where the tables declare REFERENCES guest,
    // undeclared where they do not. An empty text means that the row has no id yet.
    struct Case {
        Shown list, form;
        std::string key, undeclared;
    };
    // Four pairs, each with and without the declared reference, make eight runs. A note beside a
    // guest takes his number 1 both times. A guest beside a stay takes 1 only while nothing is
    // declared; with the reference his id stays empty. Notes beside notes share their key column,
    // so the new one gets none.
    for (auto const& [list, form, key, undeclared] : { Case { guests, notes, "1", "1" },
             Case { forReading, notes, "1", "1" }, Case { stays, guest, "", "1" }, Case { notes, notes } })
        for (std::string const reference : { "", " REFERENCES guest" }) {
            TestDatabase const database("CREATE TABLE guest (id INTEGER PRIMARY KEY);"
                                        "CREATE TABLE note (guest INTEGER PRIMARY KEY"
                + reference + ", text); CREATE TABLE stay (day INTEGER PRIMARY KEY, guest" + reference
                + "); INSERT INTO guest VALUES (1), (2); INSERT INTO note VALUES (1, 'old');"
                  "INSERT INTO stay VALUES (7, 1)");
            environment.connection = database.connection;
            auto const gridsheet
                = [&](std::string const& name, Shown const& shown, std::string const& links) {
                      library.Write(name + ".srd",
                          "global type " + name + " from gridsheetobject\nstring Select = \"SELECT "
                              + shown.select + "\"\nstring UpdateTable = \"" + shown.table
                              + "\"\nstring LinkColumns[] = {" + links + "}\nend type\n");
                  };
            gridsheet("d_list", list, "");
            gridsheet("d_form", form, "\"id\"");
            // The open event retrieves the list, whose rowfocuschanged fills the form with the row
            // of id 1, and then InsertRow(0) appends. The new row is thus the second.
            library.Write("w_both.srw",
                "global type w_both from window\nend type\nevent open;gs_list.SetTransObject(sqlca)\n"
                "gs_form.SetTransObject(sqlca)\ngs_list.Retrieve()\ngs_form.InsertRow(0)\nend event\n"
                "type gs_list from gridsheet within w_both\nstring DataObject = \"d_list\"\nend type\n"
                "event rowfocuschanged;gs_form.Retrieve(gs_list.GetItemNumber(row, 'id'))\nend event\n"
                "type gs_form from gridsheet within w_both\nstring DataObject = \"d_form\"\nend type\n");
            bench.AnswerDialog(runningWindow, [&](Window running) {
                Window const shown = GetWindow(GetWindow(running, GW_CHILD), GW_HWNDNEXT);
                EXPECT_EQ(gsRowCount(shown), 2);
                EXPECT_EQ(gsGetItemText(shown, 2, 1).value_or(""), reference.empty() ? undeclared : key)
                    << form.table << " beside " << list.table << reference;
                bench.Key(VK_ESCAPE);
            });
            vmRunClass(environment, Find("w_both"));
        }
}

// A user object that is there twice has each of its controls and functions twice.
TEST_F(RunningWindowTest, UserObjectsWorkOnTheirOwnRows)
{
    TestDatabase const database("CREATE TABLE t (i INTEGER PRIMARY KEY); INSERT INTO t VALUES (1), (2), (3)");
    environment.connection = database.connection;
    library.Write(
        "d_t.srd", "global type d_t from gridsheetobject\nstring Select = \"SELECT i FROM t\"\nend type\n");
    // of_delete exists here and in the window, where it closes the window. The button inside the
    // object has to find the one of its own object.
    library.Write("u_rows.sru",
        "global type u_rows from userobject\ninteger Width = 900\ninteger Height = 600\nend type\n"
        "public subroutine of_delete ();gs_1.DeleteRow(2)\nend subroutine\n"
        "type gs_1 from gridsheet within u_rows\nstring DataObject = \"d_t\"\ninteger Width = "
        "500\ninteger Height = 500\nend type\n"
        "type cb_1 from commandbutton within u_rows\ninteger X = 600\ninteger Width = 200\ninteger Height = "
        "80\nend type\nevent clicked;of_delete()\nend event\n");
    library.Write("w_two.srw",
        "global type w_two from window\ninteger Width = 3000\ninteger Height = 1000\nend type\n"
        "public subroutine of_delete ();Close(this)\nend subroutine\n"
        "type uo_1 from u_rows within w_two\nend type\n"
        "type uo_2 from u_rows within w_two\ninteger X = 1000\nend type\n"
        "type cb_out from commandbutton within w_two\ninteger Y = 700\ninteger Width = 200\ninteger Height = "
        "80\nend type\nevent clicked;uo_1.gs_1.DeleteRow(1)\nuo_1.of_delete()\nend event\n");
    bench.AnswerDialog(runningWindow, [&](Window running) {
        auto const first = GetWindow(running, GW_CHILD), second = GetWindow(first, GW_HWNDNEXT);
        auto const gridOf = [](Window object) { return GetWindow(object, GW_CHILD); };
        bench.Click(GetWindow(gridOf(second), GW_HWNDNEXT));
        EXPECT_EQ(gsRowCount(gridOf(first)), 3);
        EXPECT_EQ(gsRowCount(gridOf(second)), 2);
        // cb_out deletes row 1 of the first object and then calls its of_delete, which deletes row
        // 2 of the remaining two. One row is left, and the window is still open because its own
        // of_delete was not called.
        bench.Click(GetWindow(second, GW_HWNDNEXT));
        EXPECT_EQ(gsRowCount(gridOf(first)), 1);
        bench.AnswerMessage(unsavedRows, IDNO); // to both
        bench.Key(VK_ESCAPE);
    });
    EXPECT_TRUE(vmRunClass(environment, Find("w_two")).empty());
}

// Nothing but the scripts of this window joins its Gridsheets.
TEST_F(RunningWindowTest, WhatIsTypedGoesWhereItWasMeant)
{
    TestDatabase const database(
        "CREATE TABLE maker (code TEXT PRIMARY KEY, city TEXT); INSERT INTO maker VALUES ('A', 'Ulm'), "
        "('B', 'Bonn'), ('C', 'Bonn'); CREATE TABLE car (id INTEGER PRIMARY KEY, maker TEXT);"
        "INSERT INTO car VALUES (1, 'A'), (2, 'B'), (3, 'C');");
    environment.connection = database.connection;
    auto const gridsheet
        = [&](std::string const& name, std::string const& properties, std::string const& column) {
              library.Write(name + ".srd",
                  "global type " + name + " from gridsheetobject\n" + properties
                      + "end type\ntype detail from gridsheetband within " + name
                      + "\ninteger Height = 80\nend type\ntype c_1 from gridsheetcolumn within detail\n"
                        "string Column = \""
                      + column + "\"\ninteger TabOrder = 10\ninteger Width = 400\nend type\n");
          };
    // d_find has no Select: it is a sheet to type into and takes its single row from InsertRow in
    // the open event.
    gridsheet("d_find", "", "wanted");
    gridsheet("d_makers", "string Select = \"SELECT city, code FROM maker WHERE code >= :first\"\n", "city");
    gridsheet("d_cars", "string Select = \"SELECT id, maker FROM car WHERE maker = :maker\"\n", "maker");
    library.Write("m_shop.srm",
        "global type m_shop from menu\nend type\ntype m_find from menu within m_shop\nstring Text = "
        "\"Find\"\ninteger Shortcut = 326\nend type\n"
        "event clicked;w_shop.gs_makers.Retrieve(w_shop.gs_find.GetItemString(1, \"wanted\"))\nend event\n"
        "type m_new from menu within m_shop\nstring Text = \"New\"\ninteger Shortcut = 334\nend type\n"
        "event clicked;w_shop.gs_makers.ScrollToRow(w_shop.gs_makers.InsertRow(0))\nend event\n");
    std::string controls;
    int top = 0;
    for (std::string const name : { "find", "makers", "cars" })
        controls += "type gs_" + name + " from gridsheet within w_shop\nstring DataObject = \"d_" + name
            + "\"\ninteger Width = 800\ninteger Height = 400\ninteger Y = " + std::to_string(400 * top++)
            + "\nend type\n"
            + (name == "makers" ? "event rowfocuschanged;gs_cars.Retrieve(gs_makers.GetItemString("
                                  "gs_makers.GetRow(), \"code\"))\nend event\n"
                                : "");
    library.Write("w_shop.srw",
        "global type w_shop from window\ninteger Width = 3000\ninteger Height = 1600\nstring MenuName = "
        "\"m_shop\"\nend type\nevent open;gs_find.InsertRow(0)\ngs_makers.SetTransObject(sqlca)\n"
        "gs_cars.SetTransObject(sqlca)\ngs_makers.Retrieve(\"A\")\nend event\n"
            + controls
            + "type cb_next from commandbutton within w_shop\ninteger X = 1000\ninteger Width = 200\ninteger "
              "Height = 80\nend type\nevent clicked;gs_makers.ScrollToRow(gs_makers.GetRow() + 1)\nend "
              "event\ntype cbx_all from checkbox within w_shop\ninteger X = 1400\ninteger Width = "
              "200\ninteger "
              "Height = 80\nend type\nevent clicked;gs_makers.Retrieve(\"A\")\nend event\n");
    bench.AnswerDialog(runningWindow, [&](Window running) {
        Window const find = GetWindow(running, GW_CHILD), makers = GetWindow(find, GW_HWNDNEXT);
        Window const cars = GetWindow(makers, GW_HWNDNEXT);
        SetFocus(find);
        bench.Type("B");
        // The shortcut comes while B is still being typed. It has to be accepted before the script
        // reads wanted; then code >= 'B' leaves B and C.
        bench.Key('F', Bench::control);
        EXPECT_EQ(gsRowCount(makers), 2) << "the menu has not seen what was being typed";

        SetFocus(makers);
        // The button moves the makers to row 2, C, and the cars follow. Clicking must not keep the
        // keyboard: the next letters have to arrive in the makers' current row.
        bench.Click(GetWindow(cars, GW_HWNDNEXT));
        EXPECT_EQ(gsGetItemText(cars, 1, 2), "C");
        bench.Type("Trier");
        bench.Key(VK_UP);
        EXPECT_EQ(gsGetItemText(makers, 2, 1), "Trier");
        // Trier is not stored, so closing asks. With Cancel the window stays open, and the
        // keyboard has to return to where it was.
        bench.AnswerMessage(unsavedRows, IDCANCEL);
        bench.Key(VK_ESCAPE);
        EXPECT_TRUE(IsChild(makers, GetFocus())) << "the question has moved the keyboard";

        // The check box after cb_next retrieves the makers again. The first Space asks about the
        // unsaved row and No gives it up; the second finds nothing changed and so needs no answer.
        // Ulm in row 1 shows that code >= 'A' was read again.
        SetFocus(GetWindow(GetWindow(cars, GW_HWNDNEXT), GW_HWNDNEXT));
        bench.AnswerMessage(unsavedRows, IDNO);
        bench.Key(VK_SPACE);
        bench.Key(VK_SPACE); // takes the mark away again
        bench.Key(VK_TAB);
        EXPECT_EQ(gsGetItemText(makers, 1, 1), "Ulm");

        SetFocus(find);
        // The focus is in the find sheet when the menu inserts a row. ScrollToRow on the new row 4
        // has to bring the keyboard along, so that Kiel lands there.
        bench.Key('N', Bench::control);
        bench.Type("Kiel");
        bench.Key(VK_UP);
        EXPECT_EQ(gsGetItemText(makers, 4, 1), "Kiel");
        // Up has moved to row 3. Cancel stops the Retrieve and keeps the four rows, so the
        // following text belongs in row 3.
        bench.AnswerMessage(unsavedRows, IDCANCEL);
        bench.Key('F', Bench::control);
        bench.Type("Trier");
        bench.Key(VK_UP);
        EXPECT_EQ(gsGetItemText(makers, 3, 1), "Trier") << "the question has taken the keyboard away";

        // ScrollToRow in a hidden sheet must not move the keyboard to where nobody sees it.
        ShowWindow(makers, SW_HIDE); // like another page of a tab
        SetFocus(find);
        bench.Click(GetWindow(cars, GW_HWNDNEXT));
        EXPECT_FALSE(IsChild(makers, GetFocus()));
        bench.AnswerMessage(unsavedRows, IDNO);
        bench.Key(VK_ESCAPE);
    });
    EXPECT_TRUE(vmRunClass(environment, Find("w_shop")).empty());
}

// Or the lines of one order would stand below the next.
TEST_F(RunningWindowTest, KeysPressNoButtonWhileAValueIsRefused)
{
    TestDatabase const database("CREATE TABLE t (i INTEGER PRIMARY KEY); INSERT INTO t VALUES (1), (2)");
    environment.connection = database.connection;
    library.Write("d_t.srd",
        "global type d_t from gridsheetobject\nstring Select = \"SELECT i FROM t\"\nend type\n"
        "type detail from gridsheetband within d_t\ninteger Height = 80\nend type\ntype c_1 from "
        "gridsheetcolumn within detail\nstring Column = \"i\"\ninteger TabOrder = 10\ninteger Width = "
        "400\nstring Validation = \"i < 100\"\nend type\n");
    std::string const place = "integer Width = 900\ninteger Height = 400\n";
    library.Write("w_t.srw",
        "global type w_t from window\ninteger Width = 3000\ninteger Height = 1000\nend type\n"
        "type gs_1 from gridsheet within w_t\nstring DataObject = \"d_t\"\n"
            + place
            + "end type\ntype gs_2 from gridsheet within w_t\nstring DataObject = \"d_t\"\ninteger Y = 500\n"
            + place
            + "end type\ntype cb_next from commandbutton within w_t\nstring Text = \"&Next\"\ninteger X = "
              "1000\n"
            + place + "end type\nevent clicked;gs_1.ScrollToRow(2)\nend event\n");
    bench.AnswerDialog(runningWindow, [&](Window running) {
        Window const first = GetWindow(running, GW_CHILD), second = GetWindow(first, GW_HWNDNEXT);
        SetFocus(second);
        bench.Type("999");
        bench.AnswerMessage({}, IDOK);
        // The letter must not press the button while 999 is refused: the box comes up and the
        // first sheet stays in row 1. With 3 the value is accepted, the button is pressed, and the
        // first sheet goes to row 2.
        bench.Key('N', Bench::alt);
        EXPECT_EQ(gsGetCurrentCell(first).row, 1);
        bench.Type("3");
        bench.Key('N', Bench::alt);
        EXPECT_EQ(gsGetCurrentCell(first).row, 2);
        EXPECT_EQ(gsGetItemText(second, 1, 1), "3");
        bench.AnswerMessage(unsavedRows, IDNO);
        bench.Key(VK_ESCAPE);
    });
    vmRunClass(environment, Find("w_t"));
}

TEST_F(RunningWindowTest, ClosesWhenTheBoxesOfItsScriptAreAnswered)
{
    TestDatabase const database("CREATE TABLE t (i INTEGER PRIMARY KEY); INSERT INTO t VALUES (1)");
    environment.connection = database.connection;
    library.Write(
        "d_t.srd", "global type d_t from gridsheetobject\nstring Select = \"SELECT i FROM t\"\nend type\n");
    // Close(parent) stands before the MessageBox, but the window closes only after the script is
    // through. Thus Not yet is shown first, and the question about the deleted row comes second.
    library.Write("w_closed.srw",
        "global type w_closed from window\ninteger Width = 2000\ninteger Height = 1000\nend type\n"
        "type cb_1 from commandbutton within w_closed\ninteger Width = 300\ninteger Height = 200\nend type\n"
        "event clicked;gs_1.DeleteRow(1)\nClose(parent)\nMessageBox('Closed', 'Not yet')\nend event\n"
        "type gs_1 from gridsheet within w_closed\nstring DataObject = \"d_t\"\ninteger Y = 500\nend type\n");
    bench.AnswerMessage({}, IDOK);
    bench.AnswerMessage(unsavedRows, IDNO);
    bench.AnswerDialog(runningWindow, [&](Window running) { bench.Click(GetWindow(running, GW_CHILD)); });
    vmRunClass(environment, Find("w_closed"));
    ASSERT_EQ(bench.shown.size(), 2u);
    EXPECT_EQ(bench.shown.front().text, "Not yet");
}

// At the first press of each button, and after the preview.
TEST_F(RunningWindowTest, TellsWhichScriptsDoNotRun)
{
    std::string const place = "integer Width = 300\ninteger Height = 200\nend type\n";
    library.Write("u_odd.sru",
        "global type u_odd from userobject\n" + place + "type cb_1 from commandbutton within u_odd\n" + place
            + "event clicked;Enabled = false\nend event\n");
    // Three kinds of script do not run: one with a name the preview does not know, in the button
    // of u_odd, and two for events that it does not trigger, resize of the window and clicked of
    // the listview.
    library.Write("w_odd.srw",
        "global type w_odd from window\ninteger Width = 2000\ninteger Height = 1000\nend type\n"
        "event resize;Beep(1)\nend event\n"
        "type uo_1 from u_odd within w_odd\nend type\n"
        "type uo_2 from u_odd within w_odd\ninteger X = 1000\nend type\n"
        "type lv_1 from listview within w_odd\ninteger Y = 500\n"
            + place + "event clicked;Beep(1)\nend event\n");
    bench.AnswerDialog(runningWindow, [&](Window running) {
        auto const first = GetWindow(running, GW_CHILD);
        // u_odd is there twice. Each button shows its box at the first press and stays silent at
        // the second, so one answer per object is enough and two boxes come in all.
        for (Window const object : { first, GetWindow(first, GW_HWNDNEXT) }) {
            bench.AnswerMessage({}, IDOK);
            for (int press = 0; press < 2; ++press)
                bench.Click(GetWindow(object, GW_CHILD));
        }
        bench.Key(VK_ESCAPE);
    });
    std::string told;
    for (auto const& message : vmRunClass(environment, Find("w_odd")))
        told += message.object + " " + message.script + ": " + message.text + "\n";
    EXPECT_EQ(told,
        "cb_1 clicked: The preview does not run this script: it knows no \"Enabled\".\n"
        "w_odd resize: The preview does not trigger this event.\n"
        "lv_1 clicked: The preview does not trigger this event.\n");
    EXPECT_EQ(bench.shown.size(), 2u);
}

// With the value missing it would go another way, or find no rows, and nobody would see why.
TEST_F(RunningWindowTest, StopsAScriptThatAsksForAColumnThatIsNotThere)
{
    TestDatabase const database("CREATE TABLE t (i INTEGER PRIMARY KEY); INSERT INTO t VALUES (1)");
    environment.connection = database.connection;
    library.Write(
        "d_t.srd", "global type d_t from gridsheetobject\nstring Select = \"SELECT i FROM t\"\nend type\n");
    library.Write("w_slip.srw",
        "global type w_slip from window\ninteger Width = 2000\ninteger Height = 1000\nend type\n"
        "type cb_1 from commandbutton within w_slip\ninteger Width = 300\ninteger Height = 200\nend type\n"
        "event clicked;Beep(1)\nif gs_1.GetItemNumber(0, 'j') = 1 then Beep(1) else Close(parent)\nend "
        "event\n"
        "type gs_1 from gridsheet within w_slip\nstring DataObject = \"d_t\"\ninteger Y = 500\nend type\n");
    bench.AnswerDialog(runningWindow, [&](Window running) {
        bench.AnswerMessage({}, IDOK);
        bench.Click(GetWindow(running, GW_CHILD));
        ASSERT_TRUE(IsWindow(running));
        bench.Key(VK_ESCAPE);
    });
    vmRunClass(environment, Find("w_slip"));
    ASSERT_EQ(bench.shown.size(), 1u);
    EXPECT_EQ(bench.shown.front().text,
        "clicked of cb_1, line 2:\r\nThis script was stopped: gs_1 has no column \"j\".");
}

// Windows of others are looked at, too. Nothing in them may keep the developer from his work.
TEST_F(RunningWindowTest, ASelectWithoutEndIsStopped)
{
    // The table has 1000 rows, and the Select counts them crossed with themselves four deep, 10^12
    // combinations, so it cannot finish within the test.
    TestDatabase const database(
        "CREATE TABLE n (i INTEGER PRIMARY KEY); WITH RECURSIVE r(i) AS (SELECT 1 "
        "UNION ALL SELECT i + 1 FROM r WHERE i < 1000) INSERT INTO n SELECT i FROM r;");
    environment.connection = database.connection;
    library.Write("d_endless.srd",
        "global type d_endless from gridsheetobject\nstring Select = \"SELECT count(*) AS i FROM n a, n b, n "
        "c, "
        "n d\"\nend type\n");
    std::string controls;
    for (auto const* const name : { "gs_1", "gs_2" })
        controls += "type " + std::string(name)
            + " from gridsheet within w_endless\nstring DataObject = \"d_endless\"\nend type\n";
    library.Write("w_endless.srw", "global type w_endless from window\nend type\n" + controls);
    auto const* const notice = "This takes long. Escape stops it.";
    // In the first round Escape stops the Selects and the window then opens for the callback, with
    // the notice gone. In the second the program is told to end and no window opens, so no
    // callback is registered.
    for (bool const ends : { false, true }) {
        int looks = 0;
        bool isSeen = false;
        if (!ends) // else the preview closes
            bench.AnswerDialog(runningWindow, [&](Window) {
                EXPECT_FALSE(FindWindow("Static", notice));
                bench.Key(VK_ESCAPE);
            });
        // Called while a Select runs. Each look passes 20 on the bench's clock and notes whether
        // the notice is there; every hundredth one gives the sign to stop. Counting on with %
        // allows the second Gridsheet to be stopped in the same way.
        bench.whileBusy = [&] {
            bench.Pass(20);
            isSeen |= static_cast<bool>(FindWindow("Static", notice));
            if (++looks % 100 != 0)
                return;
            if (ends)
                InputEnd([](bool) {});
            else
                InputKey(VK_ESCAPE, true);
        };
        vmRunClass(environment, Find("w_endless"));
        // The function refers to looks and isSeen, which end with this round.
        bench.whileBusy = nullptr;
        EXPECT_TRUE(isSeen);
    }
    bench.Advance(200);
}

TEST_F(RunningWindowTest, NoScriptStoresRowsUnasked)
{
    TestDatabase const database(
        "CREATE TABLE t (i INTEGER PRIMARY KEY); INSERT INTO t VALUES (1), (2), (3), (4), (5), (6), (7), "
        "(8), (9)");
    environment.connection = database.connection;
    library.Write("d_t.srd",
        "global type d_t from gridsheetobject\nstring Select = \"SELECT i FROM t\"\nstring UpdateTable = "
        "\"t\"\nend type\n");
    // The row is deleted once and Update called twice, so a question at each Update, and not once
    // for each script, would run out of answers.
    std::string const deleteOne = "gs.DeleteRow(1)\ngs.Update()\ngs.Update()\n";
    library.Write("w_t.srw",
        "global type w_t from window\ninteger Width = 2000\ninteger Height = 800\nend type\nevent "
        "open;gs.SetTransObject(sqlca)\ngs.Retrieve()\n"
            + deleteOne
            + "end event\ntype gs from gridsheet within w_t\nstring DataObject = \"d_t\"\nend type\n"
              "type cb from commandbutton within w_t\ninteger X = 1000\ninteger Width = 400\ninteger Height "
              "= "
              "100\ninteger TabOrder = 10\nstring Text = \"&Delete\"\nboolean Cancel = true\nend type\nevent "
              "clicked;"
            + deleteOne + "end event\n");
    auto const stored = [&] {
        Statement rows(*database.connection, "SELECT count(*) FROM t");
        return rows.Next() ? rows.Get(0).Integer() : -1;
    };
    // Once for each script: as the window opens, by the button, and by Escape, which stands for it.
    std::string left;
    // More than one answer means here that each was No. The deleted rows then stay unsaved and
    // closing asks about them, which needs the further answer.
    auto const run = [&](std::vector<int> const& answers) {
        for (int const answer : answers)
            bench.AnswerMessage(rowsToStore, answer);
        if (answers.size() > 1)
            bench.AnswerMessage(unsavedRows, IDNO);
        bench.AnswerDialog(runningWindow, [&](Window) {
            left += std::to_string(stored());
            bench.Key('D', Bench::alt);
            left += std::to_string(stored());
            bench.Key(VK_ESCAPE);
        });
        vmRunClass(environment, Find("w_t"));
        left += std::to_string(stored()) + " ";
    };
    // No three times leaves 9 rows: 999. One Yes at the opening holds for the later scripts too,
    // each of which stores its deletion: 876. The third run needs no answer at all, as the Yes
    // outlasts the window: 543.
    run({ IDNO, IDNO, IDNO });
    run({ IDYES });
    run({});
    EXPECT_EQ(left, "999 876 543 ");

    // The Yes counted for the first database only, so with another one the questions come back.
    // left is compared before this run, because stored goes on reading the first database.
    TestDatabase const other("CREATE TABLE t (i INTEGER PRIMARY KEY); INSERT INTO t VALUES (1)", "other");
    environment.connection = other.connection;
    run({ IDNO, IDNO, IDNO });
    EXPECT_EQ(other.Ask("SELECT count(*) FROM t"), "1");
}

TEST_F(RunningWindowTest, ADocumentOpensOnceSomebodyMovesTheFocus)
{
    library.Write("w_ole.srw",
        "global type w_ole from window\nend type\ntype ole from olecontrol within w_ole\ninteger TabOrder = "
        "10\nstring BinaryKey = \"w_ole.win\"\nActivation Activation = ActivateOnFocus!\nend type\ntype cb "
        "from "
        "commandbutton within w_ole\ninteger TabOrder = 20\nend type\n");
    ASSERT_TRUE(vmLibWriteEntry(*vmOpenLibrary(library.path, LibraryAccess::Write), "w_ole.bin",
        WriteOleEntry({ std::make_shared<OleObject const>("a.txt", "one") })));
    // The olecontrol comes first in the tab order and has the focus as the window opens, which
    // must not open the document although it is activated on focus. Two Tabs go to the button and
    // back, and that opens it once.
    bench.AnswerDialog(runningWindow, [&](Window) {
        EXPECT_TRUE(bench.openedFiles.empty());
        bench.Key(VK_TAB);
        bench.Key(VK_TAB);
        EXPECT_EQ(bench.openedFiles.size(), 1u);
        bench.Key(VK_ESCAPE);
    });
    vmRunClass(environment, Find("w_ole"));
}

TEST_F(RunningWindowTest, TellsWhyAWindowCannotBeShown)
{
    // Has to come before the deletion, since loading w_order needs its ancestor.
    ClassRef const order = Find("w_order");
    auto const file = vmOpenLibrary(library.path, LibraryAccess::Write);
    ASSERT_TRUE(vmLibDeleteEntry(*file, "w_dialog.srw")); // its ancestor
    // Deleting the entry changes only the library. Both classes are dropped from the runtime as
    // well, so the run has to load them again and finds w_dialog missing.
    vmDropEntryClass(*library.runtime, order.entry);
    vmDropEntryClass(*library.runtime, Find("w_dialog").entry);
    bench.AnswerMessage(openFailureText, IDOK);
    vmRunClass(environment, order);
    EXPECT_NE(bench.shown.at(0).text.find("w_dialog"), std::string::npos) << bench.shown.at(0).text;
}

}
