/*
 * Checks that breakpoints belong to a script and to its lines: they wait while another script is
 * open, follow an event to a new name and back, and move when the text around them is edited. The
 * tests set them by commands or directly as marks, change something, and read them back through
 * Shown().
 */
#include "symbols/ScriptChanges.h"
#include "tests/script/ScriptBench.h"

namespace {

class BreakpointsTest : public ScriptBench {
protected:
    // The numbers of the lines; a minus means that the breakpoint is off.
    std::vector<int> Shown()
    {
        std::vector<int> lines;
        for (auto const& [line, isOn] : Text().GetMarks())
            lines.push_back(static_cast<int>(line + 1) * (isOn ? 1 : -1));
        return lines;
    }
    using Lines = std::vector<int>;
};

TEST_F(BreakpointsTest, TheyWaitForTheirScript)
{
    Open(button);
    Choose(CommandId::BreakpointInsert); // without a text there is no line
    EXPECT_EQ(Shown(), Lines());
    Text().Replace({}, "a = 1\r\na = 2\r\na = 3");
    Choose(CommandId::BreakpointInsert);
    Text().GoTo(0);
    Choose(CommandId::BreakpointInsert);
    Choose(CommandId::BreakpointEnable);
    EXPECT_EQ(Shown(), (Lines { -1, 3 }));
    Open(button, "getfocus");
    EXPECT_EQ(Shown(), Lines());
    Open(button);
    EXPECT_EQ(Shown(), (Lines { -1, 3 }));
    // Where a breakpoint stands already, even one that is off, the same command removes it.
    Choose(CommandId::BreakpointInsert);
    EXPECT_EQ(Shown(), (Lines { 3 }));
}

TEST_F(BreakpointsTest, TheyStayWithARenamedEvent)
{
    auto const object = button.GetClassRef();
    auto const declare = [&](ScriptId former, std::string_view name) {
        return DeclareScript(
            painter->services, object, former, ScriptForm::event, { .name = std::string(name) });
    };
    auto const id = declare(noScript, "ue_first");
    Open(button, "ue_first");
    Text().Replace({}, "a = 1");
    Choose(CommandId::BreakpointInsert);
    // The event is renamed while another script is open, so its breakpoint has to move without an
    // editor that shows it.
    Open(button, "clicked");
    declare(id, "ue_second");
    Open(button, "ue_second");
    EXPECT_EQ(Shown(), Lines { 1 });
    Choose(CommandId::EditUndo);
    Open(button, "clicked");
    Open(button, "ue_first");
    EXPECT_EQ(Shown(), Lines { 1 });
}

TEST_F(BreakpointsTest, TheyMoveWithTheirLines)
{
    struct Case {
        TextRange range;
        std::string_view by;
        Lines after;
    };
    constexpr std::string_view text = "a\r\nb\r\nc\r\nd"; // with breakpoints on b and d
    Case const cases[] = {
        { { 3, 3 }, "\r\n", { 3, 5 } }, // a line above
        { { 4, 4 }, "\r\n", { 2, 5 } }, // a line below
        { { 1, 3 }, "", { 1, 3 } }, // "ab"
        { { 3, 6 }, "", { 3 } }, // without b
        { { 4, 9 }, "", { 2 } }, // "bd"
        { { 0, 10 }, "e\r\nf\r\ng\r\nh", { 2, 4 } }, // line by line
        { { 0, 10 }, "", { 1 } },
    };
    Open(button);
    for (auto const& each : cases) {
        Text().SetText(text);
        Text().SetMarks({ { 1 }, { 3 } });
        Text().Replace(each.range, each.by);
        EXPECT_EQ(Shown(), each.after) << each.range.from << "-" << each.range.to;
        // After { 4, 9 } one mark is left of two. Undo therefore has to bring back the former
        // marks and cannot merely shift the present ones.
        Choose(CommandId::EditUndo);
        EXPECT_EQ(Shown(), (Lines { 2, 4 })) << each.range.from << "-" << each.range.to;
    }
}

}
