/*
 * Writes small windows as source text into the library, runs them and works them with keys and
 * clicks, to check what the properties of controls do. Run takes the wanted controls and a piece
 * of work, registers a callback with the bench and calls vmRunClass; the work happens inside that
 * call, so the handles in controls count only there. A box that is expected has to be answered in
 * advance with AnswerMessage, and bench.shown lists the boxes that came.
 */
#include "platform/gridsheet/Grid.h"
#include "platform/windows/Controls.h"
#include "platform/windows/Input.h"
#include "platform/windows/ListView.h"
#include "platform/windows/TabControl.h"
#include "platform/windows/TreeView.h"
#include "platform/windows/dialogs/DialogWindow.h"
#include "tests/running/RunningBench.h"
#include "tests/windows/KeyScript.h"

#include <set>

namespace {

// What a property of a control promises holds in the running window.
class RunningControls : public RunningBench {
protected:
    // The properties are source lines that go into the type's block as they stand. An empty
    // clicked leaves the event out, so a control without a script can drop it from its braces.
    struct Control {
        std::string kind, properties, clicked = "";
    };
    // They are called c0, c1 and so on, and lie below each other.
    void Run(std::vector<Control> const& wanted, std::function<void()> const& work)
    {
        // With a step of 300 and a height of 260, 40 units stay free between neighbours. The sixth
        // control ends at 5 * 300 + 260 = 1760; a seventh would end at 2060, beyond the window's
        // 2000.
        std::string text
            = "global type w_run from window\ninteger Width = 2000\ninteger Height = 2000\nend type\n";
        for (std::size_t i = 0; i < wanted.size(); ++i) {
            auto const& control = wanted[i];
            // The control's own properties follow Y, Width and Height, so a test can give one of
            // these again; LieAsTheyAreDrawn does so with Y.
            text += "type c" + std::to_string(i) + " from " + control.kind
                + " within w_run\ninteger Y = " + std::to_string(i * 300)
                + "\ninteger Width = 800\ninteger Height = 260\n" + control.properties + "\nend type\n";
            if (!control.clicked.empty())
                text += "event clicked;" + control.clicked + "\nend event\n";
        }
        library.Write("w_run.srw", text);
        // This has to be registered before vmRunClass, which opens the window. The handles are
        // gathered anew each time, because some tests call Run in a loop.
        bench.AnswerDialog(runningWindow, [&](Window window) {
            running = window;
            controls.clear();
            // GW_CHILD is the topmost child and GW_HWNDNEXT the one beneath it, so the index
            // follows the depth, which need not be the order of writing.
            for (Window each = GetWindow(window, GW_CHILD); each; each = GetWindow(each, GW_HWNDNEXT))
                controls.push_back(each);
            work();
            // Work that has closed the window itself sets isClosed, or this Escape would be meant
            // for a window that is over.
            if (!isClosed)
                bench.Key(VK_ESCAPE);
        });
        vmRunClass(environment, Find("w_run"));
    }

    // As scripts do in the finished application: a ( b c ) d
    static void Plant(Window tree)
    {
        auto const add = [&](TreeItem parent, char const* text) {
            TreeViewInsert const item { .parent = parent, .item = { .text = text } };
            // TVM_INSERTITEM returns the new entry, which can then serve as a parent; an empty
            // parent means the root.
            return TreeItem(SendMessage(tree, TVM_INSERTITEM, 0, &item));
        };
        auto const top = add({}, "a");
        add(top, "b");
        add(top, "c");
        add({}, "d");
    }

    Window running;
    std::vector<Window> controls; // from the top
    bool isClosed = false;
};

TEST_F(RunningControls, LieAsTheyAreDrawn)
{
    // Y is 0 for all three, so only their depth tells which is drawn on top. BringToTop lifts the
    // third: from the top they are singlelineedit, commandbutton, multilineedit. Their tab orders
    // are 30, 20 and 10, so the focus goes from controls[2] to controls[0].
    std::string const place = "integer Y = 0\ninteger TabOrder = ";
    Run({ { "commandbutton", place + "20" }, { "multilineedit", place + "10" },
            { "singlelineedit", place + "30\nboolean BringToTop = true" } },
        [&] {
            EXPECT_EQ(GetFocus(), controls[2]); // by the tab order
            EXPECT_EQ(GetClassName(controls[0]) + GetClassName(controls[1]), "EditButton");
            bench.Key(VK_TAB);
            EXPECT_EQ(GetFocus(), controls[1]);
            bench.Key(VK_TAB);
            EXPECT_EQ(GetFocus(), controls[0]);
        });
}

// Control+Return breaks the line in the multilineedit, a typed line feed does so in the
// richtextedit, and both read back as \r\n. With Init_DisplayOnly nothing typed gets in.
TEST_F(RunningControls, TextsTakeLines)
{
    Run({ { "multilineedit", "integer TabOrder = 10" }, { "richtextedit", "integer TabOrder = 20" },
            { "richtextedit", "integer TabOrder = 30\nboolean Init_DisplayOnly = true" } },
        [&] {
            bench.Type("a");
            bench.Key(VK_RETURN, Bench::control);
            bench.Type("b");
            EXPECT_EQ(GetWindowText(controls[0]), "a\r\nb");
            bench.Key(VK_TAB);
            bench.Type("c\nd");
            EXPECT_EQ(GetWindowText(controls[1]), "c\r\nd");
            for (int i = 0; i < 3; ++i) // each change, not only the last one
                bench.Key('Z', Bench::control);
            EXPECT_EQ(GetWindowText(controls[1]), "");
            SetFocus(controls[2]);
            bench.Type("e");
            EXPECT_EQ(GetWindowText(controls[2]), "");
        });
}

// Without a default button Enter breaks the line and the text is a\r\nb. With one, Enter presses
// that button instead, its box appears and the field holds ab.
TEST_F(RunningControls, EnterBeginsALineWhereItPressesNothing)
{
    for (std::string const state : { "", "boolean Default = true" }) {
        if (!state.empty())
            bench.AnswerMessage({}, IDOK);
        Run({ { "multilineedit", "integer TabOrder = 10" },
                { "commandbutton", "integer TabOrder = 20\n" + state, "MessageBox(\"Pressed\", 1)" } },
            [&] {
                bench.Type("a\nb");
                EXPECT_EQ(GetWindowText(controls[0]), state.empty() ? "a\r\nb" : "ab");
            });
    }
    EXPECT_EQ(bench.shown.size(), 1u);
}

// 108, 116 and 117 are the character codes of l, t and u, the letters pressed below with Alt. The
// list goes from 3 entries to 2, the first tree from 4 to 1, since b and c go with a. The second
// tree has no DeleteItems and keeps its 4.
TEST_F(RunningControls, KeysLeadToThemAndDeleteTheirEntries)
{
    Run({ { "commandbutton", "integer TabOrder = 10" },
            { "listview",
                "integer TabOrder = 20\ninteger Accelerator = 108\nboolean DeleteItems = true\nstring "
                "Item[] = {\"a\", \"b\", \"c\"}" },
            { "treeview", "integer TabOrder = 30\ninteger Accelerator = 116\nboolean DeleteItems = true" },
            { "treeview", "integer TabOrder = 40\ninteger Accelerator = 117" } },
        [&] {
            Plant(controls[2]);
            Plant(controls[3]);
            for (auto const& [letter, control] :
                { std::pair('L', 1), std::pair('T', 2), std::pair('U', 3) }) {
                bench.Key(letter, Bench::alt);
                EXPECT_EQ(GetFocus(), controls[static_cast<std::size_t>(control)]) << letter;
                bench.Key(VK_HOME);
                bench.Key(VK_DELETE);
            }
            EXPECT_EQ(SendMessage(controls[1], LVM_GETITEMCOUNT), 2);
            EXPECT_EQ(SendMessage(controls[2], TVM_GETCOUNT), 1); // the others lay below it
            EXPECT_EQ(SendMessage(controls[3], TVM_GETCOUNT), 4);
        });
}

// The first script leaves closing to the preview, the second closes the window itself. Either runs
// once at Escape, which makes two boxes.
TEST_F(RunningControls, EscapeRunsTheScriptOfCancel)
{
    for (std::string const script :
        { "MessageBox(\"Bye\", \"\")", "MessageBox(\"Bye\", \"\")\nClose(w_run)" }) {
        bench.AnswerMessage({}, IDOK);
        Run({ { "commandbutton", "boolean Cancel = true", script } }, [&] {});
    }
    EXPECT_EQ(bench.shown.size(), 2u);
}

// A default button that is hidden or disabled does not answer Enter, so just the last round has an
// answer ready and shows a box.
TEST_F(RunningControls, EnterPressesOnlyWhatTheMouseCanPress)
{
    for (std::string const state : { "boolean Visible = false", "boolean Enabled = false", "" }) {
        if (state.empty())
            bench.AnswerMessage({}, IDOK);
        Run({ { "singlelineedit", "integer TabOrder = 10" },
                { "commandbutton", "boolean Default = true\n" + state, "MessageBox(\"Pressed\", 1)" } },
            [&] { bench.Key(VK_RETURN); });
    }
    EXPECT_EQ(bench.shown.size(), 1u);
}

// The button is pressed by Return, by its letter and, for the empty string, by the mouse. 123 is
// too long for the mask ##, so the refusal appears in place of the script's box; 12 fits and the
// script says run. Two values by three ways give six boxes.
TEST_F(RunningControls, NoScriptReadsWhatDoesNotFitItsMask)
{
    Run({ { "editmask", "integer TabOrder = 10\nstring Mask = \"##\"" },
            { "commandbutton", "boolean Default = true\nstring Text = \"&Go\"", "MessageBox(\"\", \"run\")" },
            { "commandbutton", "boolean Cancel = true", "Close(w_run)" } },
        [&] {
            for (auto const& [typed, told] :
                { std::pair { "123", "\"123\" does not fit here." }, { "12", "run" } }) {
                SetFocus(controls[0]);
                Work(bench, "{control A}");
                bench.Type(typed);
                for (auto const* const keys : { "{return}", "{alt G}", "" }) {
                    bench.AnswerMessage({}, IDOK);
                    Work(bench, keys);
                    if (!*keys)
                        bench.Click(controls[1]);
                    EXPECT_EQ(bench.shown.back().text, told) << keys;
                }
            }
            // The Cancel button works without a check of the field, so no seventh box comes.
            // isClosed then keeps Run from pressing Escape.
            SetFocus(controls[0]);
            bench.Type("345");
            bench.Click(controls[2]);
            isClosed = FindDialogState(running)->end->isOver;
            EXPECT_TRUE(isClosed) << "who cancels mends nothing";
            EXPECT_EQ(bench.shown.size(), 6u);
        });
}

// Down goes from the first radio button to the second, back, and on again, past the fields between
// them, while Tab does lead into a field. Pressed on the commandbutton, the arrow must not change
// the choice.
TEST_F(RunningControls, ArrowsStayAmongRadioButtons)
{
    Run({ { "radiobutton", "integer TabOrder = 10" }, { "singlelineedit", "integer TabOrder = 20" },
            { "radiobutton", "integer TabOrder = 30" }, { "singlelineedit", "integer TabOrder = 40" },
            { "commandbutton", "integer TabOrder = 50" } },
        [&] {
            for (std::size_t const chosen : { 2, 0, 2 }) {
                bench.Key(VK_DOWN);
                EXPECT_EQ(GetFocus(), controls[chosen]);
            }
            bench.Key(VK_TAB);
            EXPECT_EQ(GetFocus(), controls[3]); // the field of the one that is chosen
            SetFocus(controls[4]);
            bench.Key(VK_DOWN);
            EXPECT_EQ(SendMessage(controls[2], BM_GETCHECK), BST_CHECKED);
        });
}

TEST_F(RunningControls, ShowNoSamples)
{
    Run({ { "treeview", "" }, { "graph", "" }, { "gridsheet", "" } }, [&] {
        EXPECT_EQ(SendMessage(controls[0], TVM_GETCOUNT), 0);
        EXPECT_EQ(gsRowCount(controls[2]), 0);
        Rect const graph = GetWindowRect(controls[1]);
        for (int x = graph.left; x < graph.right; ++x)
            for (int y = graph.top; y < graph.bottom; ++y) {
                auto const colour = bench.Pixel({ x, y });
                // A grey pixel has equal red, green and blue, so a coloured one would belong to a
                // sample. ASSERT leaves only the lambda at the first such pixel, and Run still
                // closes the window.
                ASSERT_TRUE(GetRValue(colour) == GetGValue(colour) && GetGValue(colour) == GetBValue(colour));
            }
    });
}

TEST_F(RunningControls, LabelsOfEntriesCanBeChanged)
{
    Run({ { "listview", "integer TabOrder = 10\nboolean EditLabels = true\nstring Item[] = {\"Old\"}" },
            { "treeview", "integer TabOrder = 20\nboolean EditLabels = true" } },
        [&] {
            Plant(controls[1]);
            for (std::size_t const list : { 0, 1 }) {
                SetFocus(controls[list]);
                Work(bench, "{home}{f2}New{return}");
            }
            ListViewItem item;
            SendMessage(controls[0], LVM_GETITEM, 0, &item);
            EXPECT_EQ(item.text, "New");
            TreeViewItem first { .item = TreeItem(SendMessage(controls[1], TVM_GETNEXTITEM, TVGN_ROOT)) };
            SendMessage(controls[1], TVM_GETITEM, 0, &first);
            EXPECT_EQ(first.text, "New");
        });
}

// Each control gets 180 letters. The two with AutoHScroll = false stop when their width is full,
// the plain field takes all 180, and the multilineedit stops when its height is full. The bounds
// are wide because the numbers depend on the font.
TEST_F(RunningControls, TextsThatDoNotScrollEndAtTheEdge)
{
    std::string const fixed = "\nboolean AutoHScroll = false";
    Run({ { "singlelineedit", "integer TabOrder = 10" + fixed },
            { "singlelineedit", "integer TabOrder = 20" },
            { "multilineedit", "integer TabOrder = 30\nboolean AutoVScroll = false" },
            { "dropdownlistbox", "integer TabOrder = 40\nboolean AllowEdit = true" + fixed } },
        [&] {
            std::string const typed(60, 'm');
            std::vector<std::size_t> lengths;
            for (Window const control : controls) {
                SetFocus(control);
                bench.Type(typed + typed + typed);
                lengths.push_back(GetWindowText(control).size());
            }
            EXPECT_TRUE(lengths[0] > 10 && lengths[0] < 30) << lengths[0];
            EXPECT_EQ(lengths[1], 180u);
            EXPECT_TRUE(lengths[2] > 60 && lengths[2] < 120) << lengths[2];
            EXPECT_TRUE(lengths[3] > 10 && lengths[3] < 30) << lengths[3];
            SetFocus(controls[0]);
            Work(bench, "{home}{shift right}x"); // in place of a wider letter there is room
            EXPECT_EQ(GetWindowText(controls[0]).substr(0, 2), "xm");
        });
}

TEST_F(RunningControls, TitleBarsHaveWhatWasChosen)
{
    std::string const title = "boolean TitleBar = true\nboolean ControlMenu = true\n";
    Run({ { "gridsheet", title + "integer TabOrder = 10" },
            { "gridsheet", title + "boolean MaxBox = true" } },
        [&] {
            auto const hits = [](Window window) {
                Rect const place = GetWindowRect(window);
                std::set<LRESULT> found;
                for (int x = place.left; x < place.right; ++x)
                    found.insert(
                        SendMessage(window, WM_NCHITTEST, 0, MAKELPARAM(Point { x, place.top + 12 })));
                return found;
            };
            EXPECT_FALSE(hits(controls[0]).contains(HTMAXBUTTON));
            EXPECT_TRUE(hits(controls[1]).contains(HTMAXBUTTON));
            EXPECT_EQ(GetFocus(), controls[0]);
            EXPECT_TRUE(hits(running).contains(HTSYSMENU)) << "the window's icon, which opens the menu";
        });
}

TEST_F(RunningControls, PagesHaveHintsAndLetters)
{
    library.Write("w_pages.srw", R"(global type w_pages from window
integer Width = 2000
integer Height = 1200
end type
type tab_1 from tab within w_pages
integer Width = 1600
integer Height = 800
boolean Flickhints = true
end type
type page_1 from userobject within tab_1
string Text = "&One"
end type
type page_2 from userobject within tab_1
string Text = "&Two"
string FlickhintText = "Second page"
end type
)");
    bench.AnswerDialog(runningWindow, [&](Window window) {
        TabView const tab(GetWindow(window, GW_CHILD));
        EXPECT_EQ(tab.Selected(), 0);
        bench.Key('T', Bench::alt);
        EXPECT_EQ(tab.Selected(), 1);
        // Walks right until the second label, index 1, is met, so no label width is assumed. Five
        // pixels more put the pointer inside it.
        Point at { 0, 12 };
        while (tab.LabelAt(at) != 1)
            ++at.x;
        auto const former = bench.Screen();
        bench.Move(ClientToScreen(tab, at + Point { 5, 0 }));
        bench.Advance(2000);
        EXPECT_FALSE(bench.Screen() == former) << "its hint";
        bench.Key(VK_ESCAPE);
    });
    vmRunClass(environment, Find("w_pages"));
}

// The first two addresses reach bench.openedFiles in the order of the clicks. The file address is
// clicked as well but must not be opened.
TEST_F(RunningControls, AddressesOpenOnTheDesktop)
{
    Run({ { "statichyperlink", "string URL = \"https://example.org/\"" },
            { "picturehyperlink", "string URL = \"mailto:ann@example.org\"" },
            { "statichyperlink", "string URL = \"file:///etc/passwd\"" } },
        [&] {
            for (Window const control : controls)
                bench.Click(control);
        });
    EXPECT_EQ(
        bench.openedFiles, (std::vector<std::string> { "https://example.org/", "mailto:ann@example.org" }));
}

TEST_F(RunningControls, MenuItemsRunTheirScripts)
{
    // 334 is 256 + 78, and 78 is the code of N: Control+N triggers the item below. Its event calls
    // of_say, a function of the menu that holds it.
    std::string item
        = "type m_say from menu within m_run\nend type\non m_say.create\ncall super::create\n"
          "this.Text = \"&Say\"\nthis.Shortcut = 334\nend on\nevent clicked;of_say(\"menu\")\nend "
          "event\n";
    library.Write("m_run.srm",
        "global type m_run from menu\nend type\non m_run.create\nthis.m_say=create "
        "m_say\nthis.Item[UpperBound(this.Item)+1]=this.m_say\nend on\npublic subroutine of_say (string "
        "as_text);MessageBox(as_text, \"\")\nend subroutine\n"
            + item);
    library.Write("w_menu.srw",
        "global type w_menu from window\nstring MenuName = \"m_run\"\nend type\ntype sle from singlelineedit "
        "within "
        "w_menu\ninteger TabOrder = 10\nend type\n");
    bench.AnswerMessage({}, IDOK);
    bench.AnswerMessage({}, IDOK);
    bench.AnswerDialog(runningWindow, [&](Window) {
        bench.Key('S', Bench::alt);
        bench.Key('N', Bench::control);
        bench.Key(VK_ESCAPE);
    });
    for (auto const& message : vmRunClass(environment, Find("w_menu")))
        ADD_FAILURE() << message.text;
    ASSERT_EQ(bench.shown.size(), 2u);
    EXPECT_EQ(bench.shown[1].caption, "menu");
}

}
