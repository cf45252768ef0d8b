/*
 * Runs the preview of a window painter and checks what it shows, what it leaves alone and where
 * the keyboard goes afterwards. The preview is a dialog that holds up its caller, so each test
 * first arranges what happens inside it and then gives the command that opens it. What the running
 * window showed is copied out from within, as it is gone when the command returns.
 */
#include "platform/development/CommandIds.h"
#include "platform/running/RunningWindow.h"
#include "platform/windows/Input.h"
#include "platform/windows/desktop/Front.h"
#include "platform/windows/dialogs/Dialogs.h"
#include "tests/painters/PainterBench.h"
#include "tests/runtime/TestLibrary.h"

#include <gtest/gtest.h>

namespace {

// A new window, a changed one and a stored one are shown as they are drawn, and nothing is saved.
TEST(Preview, ShowsTheWindowAsItIsDrawn)
{
    TestLibrary library;
    PainterBench bench;
    bench.runtime.libraryList = { library.path };
    library.Write("w_stored.srw", R"(forward
global type w_stored from window
end type
end forward
global type w_stored from window
integer Width = 1200
integer Height = 800
string Title = "Stored"
end type
)");
    // Read back from the library, so that the comparison at the end is between two readings of the
    // same file.
    std::string const stored = library.Read("w_stored.srw");
    std::string title;
    std::string controls;
    auto const preview = [&] {
        // The lambda runs four times, and the texts of the last preview must not be added to.
        controls.clear();
        bench.AnswerDialog(runningWindow, [&](Window running) {
            // Taken before the lost letters below change the title to one about the code page.
            title = bench.title;
            for (Window child = GetWindow(running, GW_CHILD); child; child = GetWindow(child, GW_HWNDNEXT))
                controls += GetWindowText(child) + " ";
            InputLostLetters();
            bench.Run();
            EXPECT_NE(bench.title.find("code page"), bench.title.npos);
            bench.Key(VK_DOWN); // there may be nothing that could get the keyboard
            InputClose();
            bench.Run();
        });
        bench.Key('P', Bench::control | Bench::shift);
        // The preview has ended, so this close reaches the shell, which must survive it. A failed
        // assertion here leaves the lambda and not the whole test.
        InputClose(); // somebody has clicked twice
        bench.Run();
        ASSERT_TRUE(IsWindow(bench.environment.mainWindow));
    };
    for (auto const& request : { PainterOpenRequest { .entry = "w_stored", .library = library.path },
             PainterOpenRequest { .library = library.path, .action = PainterOpenRequest::create } }) {
        ASSERT_TRUE(KVWS_Create(0, PainterKind::Window, 0, &request, bench.environment));
        bench.Run();
        preview();
        EXPECT_EQ(title,
            (request.entry.empty() ? "Untitled" : "Stored")
                + std::string(" - Close this to end the preview"));
        EXPECT_EQ(bench.title.find("preview"), bench.title.npos);
        EXPECT_EQ(controls, "");
        bench.Choose(CommandId::ToolCommandButton);
        bench.Click({ 100, 200 });
        preview();
        // The button is now the one child of the running window; its text is "none", and the loop
        // adds the space.
        EXPECT_EQ(controls, "none ");
    }
    EXPECT_EQ(library.Read("w_stored.srw"), stored);
}

// Who presses Escape once too often types on for the form that has gone, until he looks up.
TEST(Preview, KeepsWhatIsTypedOnOutOfTheDrawing)
{
    PainterBench bench;
    PainterOpenRequest const request { .action = PainterOpenRequest::create };
    ASSERT_TRUE(KVWS_Create(0, PainterKind::Window, 0, &request, bench.environment));
    bench.Run();
    bench.Choose(CommandId::ToolSingleLineEdit);
    bench.Click({ 100, 200 });
    std::string drawn;
    // The text of the control is read before anything is typed, so it shows what was drawn and not
    // what this preview has received.
    auto const preview = [&](std::string_view typed) {
        bench.AnswerDialog(runningWindow, [&](Window running) {
            drawn = GetWindowText(GetWindow(running, GW_CHILD));
            bench.Type(typed);
            bench.Key(VK_ESCAPE);
        });
        bench.Choose(CommandId::Preview);
    };
    preview("Mil");
    // These letters continue "Mil" after the preview has closed. They are swallowed, and the next
    // preview still finds "none".
    bench.Type("ler");
    preview("Mil");
    EXPECT_EQ(drawn, "none");
    // After this pause typing counts for the drawing again, and "Name" becomes the text of the
    // control.
    bench.Advance(1000);
    bench.Type("Name");
    preview("");
    EXPECT_EQ(drawn, "Name");
    // Nothing was typed in the preview just before, so this letter is not held back and makes
    // "Names".
    bench.Type("s");
    preview("Mil");
    EXPECT_EQ(drawn, "Names");
    // The last preview did receive text, yet a menu command still gets through at once: the
    // control goes back from "Names" to "none".
    bench.Key('E', Bench::alt);
    bench.Type("u"); // a command, and no text
    preview("");
    EXPECT_EQ(drawn, "none");
}

TEST(Preview, LeadsToAMenuWhoseScriptDoesNotRun)
{
    TestLibrary library;
    PainterBench bench;
    bench.runtime.libraryList = { library.path };
    library.Write("m_bar.srm", R"(global type m_bar from menu
end type
on m_bar.create
this.m_go=create m_go
this.Item[UpperBound(this.Item)+1]=this.m_go
end on
type m_go from menu within m_bar
end type
on m_go.create
call super::create
this.Text = "&Go"
end on
event clicked;Beep(1)
halt // here
end event
)");
    library.Write("w_a.srw", "global type w_a from window\nstring MenuName = \"m_bar\"\nend type\n");
    PainterOpenRequest const window { .entry = "w_a", .library = library.path };
    ASSERT_TRUE(KVWS_Create(0, PainterKind::Window, 0, &window, bench.environment));
    bench.Run();
    // Both answers are arranged before the command: OK for a message box, then Alt+G for the item
    // "&Go" and Escape to leave.
    bench.AnswerMessage({}, IDOK);
    bench.AnswerDialog(runningWindow, [&](Window) {
        bench.Key('G', Bench::alt);
        bench.Key(VK_ESCAPE);
    });
    bench.Choose(CommandId::Preview);

    // Home goes to the first message and Return leads to the place it tells of, which is the
    // script in the painter of m_bar.
    SetFocus(FindWindowOfClass(bench.mainWindow.GetHandle(), "KorvaneMessages"));
    bench.Key(VK_HOME);
    bench.Key(VK_RETURN);
    EXPECT_NE(bench.title.find("m_bar"), bench.title.npos) << bench.title;
    EXPECT_EQ(bench.mainWindow.GetStatusLine().GetText(), "Line 2, column 1");
}

}
