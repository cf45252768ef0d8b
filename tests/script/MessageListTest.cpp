/*
 * Checks the messages that compiling leaves behind: their counts in the first pane of the status
 * line, the list that a click there opens, and the list below a script. Mistakes get into scripts
 * through Store or by typing, a preview, a save or a compile counts them, and keys or clicks in
 * the list lead back to the script. After a save bench.Run has to come before the pane is read or
 * clicked.
 */
#include "platform/running/RunningWindow.h"
#include "platform/system/libraries/LibraryDialogs.h"
#include "platform/windows/ListView.h"
#include "surface/opening/PaintedObject.h"
#include "surface/saving/Saving.h"
#include "tests/script/ScriptBench.h"

namespace {

class MessageListTest : public ScriptBench {
protected:
    void Store(ControlObject& object, std::string_view event, std::string const& body)
    {
        for (auto const& each : vmGetEventList(bench.runtime, object.GetClassRef()))
            if (SameName(each.name, event))
                vmSetScriptSource(bench.runtime, object.GetClassRef(), each.id,
                    "event " + each.name + ";" + body + "\r\nend event\r\n");
    }
    StatusPane const& FirstPane() { return StatusLine().GetPanes().front(); }
    // All widths are taken off the right edge, which leaves the left edge of the first pane: with
    // a right edge of 600 and panes of 100 and 80 the point lies at 420, halfway down.
    Point MiddleOfFirstPane()
    {
        Rect const line = GetWindowRect(StatusLine().GetHandle());
        int left = line.right;
        for (auto const& pane : StatusLine().GetPanes())
            left -= pane.width;
        return { left, (line.top + line.bottom) / 2 };
    }
    ::StatusLine& StatusLine() { return bench.mainWindow.GetStatusLine(); }
};

}

// Who comes back from a preview types on.
TEST_F(MessageListTest, LeavesTheKeyboardToTheScript)
{
    Open(button);
    Type("Enabled = false");
    bench.AnswerMessage({}, IDOK);
    // The answers must stand ready before Preview is chosen. The click takes the keyboard into the
    // running window, so its way back to the script is really tested.
    bench.AnswerDialog(runningWindow, [&](Window running) {
        bench.Click(GetWindow(running, GW_CHILD));
        bench.Key(VK_ESCAPE);
    });
    bench.Choose(CommandId::Preview);
    EXPECT_EQ(FirstPane().text, "1 warning");
    bench.Type(" // later");
    EXPECT_EQ(Text().GetText(), "Enabled = false // later");
}

TEST_F(MessageListTest, LeadsToTheScriptsOfAnObjectThatWasNeverSaved)
{
    Store(button, "clicked", "Enabled = false // button");
    Store(*record.mainObject, "open", "Enabled = false // window");
    Text(); // a script view is there
    bench.AnswerMessage({}, IDOK);
    bench.AnswerDialog(runningWindow, [&](Window running) {
        bench.Click(GetWindow(running, GW_CHILD));
        bench.Key(VK_ESCAPE);
    });
    bench.Choose(CommandId::Preview);
    ASSERT_EQ(FirstPane().text, "2 warnings");
    for (int press = 0; press < 2; ++press) // it shows already
        bench.Click(MiddleOfFirstPane());
    Window const list = GetFocus();
    EXPECT_EQ(ListView(list).TextOf(0, 0), "(Untitled)");
    // The window comes first in the list, although the script of the button was stored first.
    // Return leads away to a script, so the list gets the keyboard again before each key.
    for (auto const& [row, script] :
        { std::pair(VK_END, "Enabled = false // button"), std::pair(VK_HOME, "Enabled = false // window") }) {
        SetFocus(list);
        bench.Key(row);
        bench.Key(VK_RETURN);
        EXPECT_EQ(Text().GetText(), script);
    }
}

TEST_F(MessageListTest, ThatAllIsMendedIsToldWhenItCloses)
{
    Open(button);
    Type("strng s");
    Choose(CommandId::ScriptCompile);
    ASSERT_EQ(FirstPane().text, "1 error");
    bench.Click(MiddleOfFirstPane());
    SetFocus(Text().GetWindow());
    Type("{control A}string s");
    Choose(CommandId::ScriptCompile);
    EXPECT_EQ(StatusLine().GetText(), "The script has no errors.");
    ShowLayout();
    EXPECT_EQ(StatusLine().GetText(), "Ready");
}

// The first press leaves the script that was mended, and its message goes.
TEST_F(MessageListTest, ADoubleClickOpensTheMessageThatWasPressed)
{
    Store(*record.mainObject, "open", "strng s");
    Store(button, "clicked", "Beep(1)\r\nend if");
    Store(button, "getfocus", "Beep(2)\r\nend if");
    Text(); // a script view is there
    ASSERT_TRUE(SaveObject(record, { "w_a", library.path }));
    bench.Run();
    bench.Click(MiddleOfFirstPane());
    ListView const list(GetFocus());
    ASSERT_EQ(list.Count(), 3);
    // The point is taken while there are three rows. Once the message of the open event goes, the
    // row of getfocus moves up under it, and a press judged by the new rows would open Beep(2).
    auto const second = ClientToScreen(list, list.LabelRect(1).Centre());
    bench.Key(VK_HOME);
    bench.Key(VK_RETURN);
    ASSERT_EQ(Text().GetText(), "strng s");
    Type("{control A}string s");
    bench.DoubleClick(second);
    EXPECT_EQ(Text().GetText(), "Beep(1)\r\nend if");
}

// The same list below the script. What was mended may also have moved the other lines.
TEST_F(MessageListTest, APressOnAMistakeGoesToItsLine)
{
    Open(button);
    Type("end if{return}strng s{return}next");
    Choose(CommandId::ScriptCompile);
    Choose(CommandId::FocusErrors);
    ListBox const list(GetFocus());
    ASSERT_EQ(list.Count(), 3);
    auto const second = ClientToScreen(list, { 20, 18 });
    SetFocus(Text().GetWindow());
    // The first line becomes empty and two more follow it, so "strng s" moves from the second line
    // to the fourth, which is 3 when counted from zero.
    Type("{control home}{shift end}{delete}{return}{return}");
    bench.DoubleClick(second);
    EXPECT_EQ(GetFocus(), Text().GetWindow());
    EXPECT_EQ(Text().GetCaretLine().line, 3u);
    // The list catches up with the text only after a while; without "end if" two of the three
    // messages remain.
    bench.Pass(1000);
    bench.Run();
    EXPECT_EQ(list.Count(), 2);
}

TEST_F(MessageListTest, TellsFunctionsOfOneNameApart)
{
    // The function with exit stands between the two others, so a search by name that took the
    // first or the last of them would fail.
    for (std::string const text : { "();Beep(1)", "(long al_a);exit", "(string as_a);Beep(2)" })
        ASSERT_NE(vmSetFunction(bench.runtime, record.mainObject->GetClassRef(), noScript,
                      "public subroutine of_a " + text + "\r\nend subroutine\r\n"),
            noScript);
    Text();
    ASSERT_TRUE(SaveObject(record, { "w_a", library.path }));
    bench.Run();
    bench.Click(MiddleOfFirstPane());
    bench.Key(VK_HOME);
    bench.Key(VK_RETURN);
    EXPECT_EQ(Text().GetText(), "exit");
}

TEST_F(MessageListTest, TellsAnInheritedTextFromThatOfTheObject)
{
    library.Write("w_base.srw", "global type w_base from window\nend type\nevent close;Beep(1)\nend event\n");
    library.Write("w_heir.srw", "global type w_heir from w_base\nend type\nevent close;Beep(2)\nend event\n");
    ASSERT_TRUE(OpenPaintedObject(record, { .entry = "w_heir", .library = library.path }));
    Text();
    bench.AnswerDialog(runningWindow, [&](Window) { bench.Key(VK_ESCAPE); });
    bench.Choose(CommandId::Preview);
    bench.Click(MiddleOfFirstPane());
    Window const list = GetFocus();
    // Both rows are about an event called close, so its name cannot tell which text is meant. The
    // first row leads to the text of w_heir, the last to that of w_base.
    for (auto const& [key, text] : { std::pair(VK_HOME, "Beep(2)"), std::pair(VK_END, "Beep(1)") }) {
        SetFocus(list);
        bench.Key(key);
        bench.Key(VK_RETURN);
        EXPECT_EQ(Text().GetText(), text);
    }
}

// Mistakes stop no save. The status line counts them, and from the list there one comes to each.
TEST_F(MessageListTest, LeadsToEachMistake)
{
    Store(button, "clicked", "Beep(1)\r\nend if");
    Store(*record.mainObject, "open", "strng s\r\nexit");
    Text(); // a script view is there
    ASSERT_TRUE(SaveObject(record, { "w_a", library.path }));
    bench.Run();
    EXPECT_EQ(FirstPane().text, "2 errors, 1 warning");

    bench.Click(MiddleOfFirstPane());
    ListView const list(GetFocus());
    ASSERT_EQ(list.Count(), 3);
    auto const row = [&](int item) {
        std::string text;
        for (int column = 0; column < 5; ++column)
            text += list.TextOf(item, column) + "|";
        return text;
    };
    EXPECT_EQ(row(0),
        vmGetClassName(bench.runtime, record.mainObject->GetClassRef())
            + "|open|1|Error|strng is not defined.|");
    EXPECT_EQ(row(1), "cb_1|clicked|2|Error|Nothing begins what \"end if\" ends.|");

    bench.Key(VK_END);
    bench.Key(VK_UP); // warnings come last
    bench.Key(VK_RETURN);
    EXPECT_EQ(Text().GetText(), "Beep(1)\r\nend if");
    EXPECT_EQ(Text().GetCaretLine().line, 1u);

    // This selects "end if", and the typing turns it into a comment. Leaving for the layout is
    // enough to have it checked again.
    bench.Key(VK_END, Bench::shift);
    bench.Type("// nothing");
    ShowLayout();
    EXPECT_EQ(FirstPane().text, "1 error, 1 warning") << "each check counts";
    ASSERT_TRUE(SaveObject(record, { "w_a", library.path }));
    bench.Run();
    EXPECT_EQ(FirstPane().text, "1 error, 1 warning");
}
