/*
 * Checks keyboard access in running windows: Alt with a label's letter must move the focus to the
 * right field, and Tab must pass over what cannot be reached. Each test hands AnswerDialog a
 * callback that presses keys and compares the focus, and only then starts the window class with
 * vmRunClass. The callbacks end with Escape. Two tests use existing sample windows, the others
 * write their own window source into the library first.
 */
#include "platform/windows/Controls.h"
#include "platform/windows/Input.h"
#include "tests/running/RunningBench.h"

namespace {

class KeyboardOrderTest : public RunningBench { };

}

TEST_F(KeyboardOrderTest, LabelsOfTheSamplesLeadToTheFieldBesideThem)
{
    // The letters are the mnemonics allowed for each window; a label with another letter fails,
    // but a listed letter that no label uses goes unnoticed.
    for (auto const& [window, letters] : { std::pair("w_login", "UP"), std::pair("w_order", "CAPDR") }) {
        bench.AnswerDialog(runningWindow, [&](Window running) {
            for (Window label = GetWindow(running, GW_CHILD); label; label = GetWindow(label, GW_HWNDNEXT)) {
                auto const text = GetWindowText(label);
                // Only texts like "&User:" count as labels. The leading ampersand guarantees that
                // text[1] is the mnemonic.
                if (!text.starts_with('&') || !text.ends_with(':'))
                    continue;
                EXPECT_NE(std::string(letters).find(text[1]), std::string::npos) << text;
                bench.Key(text[1], Bench::alt);
                Rect const place = GetWindowRect(label), field = GetWindowRect(GetFocus());
                // The field must start at the label's right edge or less than 20 pixels beyond it:
                // for a label ending at 100, a left edge from 100 to 119 passes.
                EXPECT_TRUE(field.left >= place.right && field.left < place.right + 20) << window << text;
                // The two vertical ranges must overlap, though the tops need not match.
                EXPECT_TRUE(field.top < place.bottom && place.top < field.bottom) << window << text;
            }
            bench.Key(VK_ESCAPE);
        });
        vmRunClass(environment, Find(window));
    }
}

TEST_F(KeyboardOrderTest, LabelsLeadToTheFieldBelowThemAndBoxesIntoThemselves)
{
    struct {
        char const *kind, *text;
        int x, y, tabOrder;
        int height = 80;
        char const* enabled = "true";
    } constexpr controls[] = {
        { "singlelineedit", "street", 50, 200, 20 },
        { "singlelineedit", "city", 900, 200, 10 },
        { "commandbutton", "search", 1800, 100, 30 }, // on the line of the labels
        { "statictext", "&City", 900, 100, 0 },
        { "statictext", "&Street", 50, 100, 0 },
        { "singlelineedit", "number", 50, 500, 40, 80, "false" },
        { "statictext", "&Number", 50, 400, 0 },
        { "singlelineedit", "remark", 900, 500, 0 }, // Tab does not stop there
        { "statictext", "&Remark", 900, 400, 0 },
        { "groupbox", "&Kind", 1700, 520, 0, 300 },
        { "checkbox", "old", 1700, 600, 50, 80, "false" },
        { "checkbox", "new", 1700, 700, 60 },
        { "groupbox", "&Empty", 50, 700, 0 },
    };
    std::string text
        = "global type w_run from window\ninteger Width = 3000\ninteger Height = 900\nend type\n";
    // The index in the table makes the type names unique: c0, c1 and so on.
    for (auto const& control : controls)
        text += "type c" + std::to_string(&control - controls) + " from " + control.kind
            + " within w_run\ninteger X = " + std::to_string(control.x)
            + "\ninteger Y = " + std::to_string(control.y) + "\ninteger Width = 700\ninteger Height = "
            + std::to_string(control.height) + "\ninteger TabOrder = " + std::to_string(control.tabOrder)
            + "\nboolean Enabled = " + control.enabled + "\nstring Text = \"" + control.text
            + "\"\nend type\n";
    library.Write("w_run.srw", text);
    bench.AnswerDialog(runningWindow, [&](Window) {
        // The order matters, as a letter that leads nowhere must leave the focus where the
        // previous one put it. N meets a disabled field and stays on "city"; E names a box with
        // nothing inside and stays on "new". K skips the disabled "old" for "new".
        for (auto const& [letter, reached] : { std::pair('S', "street"), { 'C', "city" }, { 'N', "city" },
                 { 'K', "new" }, { 'E', "new" }, { 'R', "remark" } }) {
            bench.Key(letter, Bench::alt);
            EXPECT_EQ(GetWindowText(GetFocus()), reached) << letter;
        }
        bench.Key(VK_ESCAPE);
    });
    vmRunClass(environment, Find("w_run"));
}

TEST_F(KeyboardOrderTest, TabPassesAContainerWithoutANumber)
{
    library.Write("w_passed.srw",
        "global type w_passed from window\nend type\ntype sle_1 from singlelineedit within w_passed\ninteger "
        "TabOrder = 10\nend type\ntype uo_1 from userobject within w_passed\nend type\ntype sle_2 from "
        "singlelineedit within uo_1\ninteger TabOrder = 10\nend type\n");
    bench.AnswerDialog(runningWindow, [&](Window) {
        Window const first = GetFocus();
        bench.Key(VK_TAB);
        // sle_2 has a TabOrder, but its container uo_1 has none, so Tab comes back round to the
        // same field.
        EXPECT_EQ(GetFocus(), first);
        bench.Key(VK_ESCAPE);
    });
    vmRunClass(environment, Find("w_passed"));
}

TEST_F(KeyboardOrderTest, LabelsWithoutAFieldOnTheirPageLeadNowhere)
{
    library.Write("w_pages.srw", R"(global type w_pages from window
end type
type uo_1 from userobject within w_pages
integer TabOrder = 10
end type
type st_1 from statictext within uo_1
string Text = "&Street"
end type
type sle_1 from singlelineedit within w_pages
integer TabOrder = 20
end type
type sle_2 from singlelineedit within w_pages
integer TabOrder = 30
end type
)");
    bench.AnswerDialog(runningWindow, [&](Window) {
        bench.Key(VK_TAB);
        // Moving on by Tab first means that a jump to the window's first field would show up as a
        // change of focus.
        Window const second = GetFocus();
        bench.Key('S', Bench::alt);
        EXPECT_EQ(GetFocus(), second);
        bench.Key(VK_ESCAPE);
    });
    vmRunClass(environment, Find("w_pages"));
}
