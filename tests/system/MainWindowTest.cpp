/*
 * Checks the main window without any painter open: how it divides the screen, how it ends, and
 * what its status line and tool tips show. Each test feeds screen sizes, mouse moves, keys or
 * commands into the bench and reads the result from window rectangles or the status text. Time
 * passes when a test advances it, which is how the delay before a tool tip is checked.
 */
#include "platform/system/frame/MainWindow.h"

#include "platform/development/CommandIds.h"
#include "platform/runtime/Runtime.h"
#include "platform/system/ShellResources.h"
#include "platform/system/UserMessages.h"
#include "platform/windows/MessageLoop.h"
#include "platform/windows/desktop/Bench.h"
#include "tests/StartedPainters.h"

#include <gtest/gtest.h>

namespace {

class MainWindowTest : public testing::Test {
protected:
    // The members exist by now, the main window included, so this handles what its creation has
    // left waiting.
    MainWindowTest() { bench.Run(); }

    std::string Status() { return mainWindow.GetStatusLine().GetText(); }

    Bench bench;
    StartedPainters const painters;
    Runtime runtime;
    Environment environment { runtime };
    // Needs the environment and, through it, the runtime, so it has to come after both. It is also
    // destroyed first.
    MainWindow mainWindow { environment };
};

TEST_F(MainWindowTest, FillsTheScreenWhateverItsSize)
{
    // The size of 200 by 60 leaves hardly any room between the bars: the work area may shrink to
    // nothing there, but its height must not turn negative.
    for (Size const size : { Size { 1024, 768 }, Size { 640, 400 }, Size { 200, 60 }, Size { 1600, 1000 } }) {
        InputScreenSize(size);
        bench.Run();
        Rect const status = GetWindowRect(mainWindow.GetStatusLine().GetHandle());
        Rect const workArea = GetWindowRect(environment.mdiClient);
        EXPECT_EQ(GetWindowRect(mainWindow.GetHandle()), RectAt({}, size));
        EXPECT_EQ(status.Width(), size.width);
        EXPECT_EQ(workArea.bottom, status.top);
        EXPECT_GE(workArea.Height(), 0);
    }
}

TEST_F(MainWindowTest, TheLibrariesKeepTheirRoomWhenTheScreenChangesBehindAPreview)
{
    bench.Choose(CommandId::ShowLibraries);
    int const left = GetWindowRect(environment.mdiClient).left;
    ASSERT_GT(left, 0);
    // The size changes while the window is hidden, as it is behind a preview. Showing it again
    // must not lose the width of the libraries.
    ShowWindow(mainWindow.GetHandle(), SW_HIDE);
    InputScreenSize({ 1600, 1000 });
    bench.Run();
    ShowWindow(mainWindow.GetHandle(), SW_SHOW);
    EXPECT_EQ(GetWindowRect(environment.mdiClient).left, left);
}

TEST_F(MainWindowTest, ExitEndsTheProgram)
{
    bench.Choose(CommandId::ShellExit);
    EXPECT_FALSE(IsWindow(environment.mainWindow));
    // Returns at once because leaving the program has already put the end into the message queue.
    EXPECT_EQ(RunMessageLoop(), 0);
}

TEST_F(MainWindowTest, MessagesAreFilledAndWaitInFrontOfTheMainWindow)
{
    constexpr TextId question { 9001 };
    // The tables refer to these texts, which are static and so outlast them. The tables themselves
    // are removed at the end of the test, before they go out of scope.
    static constexpr TextResource texts[] = { { question, "%s has %i controls" } };
    constexpr ResourceTables tables { .texts = texts };
    AddResources(tables);
    bench.AnswerMessage(question, IDNO);
    EXPECT_EQ(sysMessageBox(environment, {}, "Question", MB_YESNO, question, "w_main", 3), IDNO);
    EXPECT_EQ(bench.shown.back().text, "w_main has 3 controls");
    // The box disables its owner while it waits, so the main window must be enabled again once the
    // answer is there.
    EXPECT_TRUE(IsWindowEnabled(mainWindow.GetHandle()));

    sysShowMessage(environment, question, "w_main", 4);
    EXPECT_EQ(Status(), "w_main has 4 controls");
    sysShowMessage(environment, readyText);
    EXPECT_EQ(Status(), "Ready");
    RemoveResources(tables);
}

TEST_F(MainWindowTest, AToolIsNamedWhileTheMouseRestsOnIt)
{
    constexpr Point save { 12, 30 }, cut { 45, 30 }, workArea { 400, 400 };
    Window const tip = FindWindow("KorvaneToolTip");
    auto const hint = [&] { return mainWindow.GetStatusLine().GetText(); };
    bench.Move(save);
    EXPECT_EQ(hint(), "Save object");
    EXPECT_FALSE(IsWindowVisible(tip));
    // The status line names the tool at once, but the tip waits until the mouse has rested.
    bench.Advance(500);
    EXPECT_TRUE(IsWindowVisible(tip));
    int const width = GetWindowRect(tip).Width();
    // A visible tip moves on to the next tool without a new wait, and shrinks to fit the shorter
    // name.
    bench.Move(cut);
    EXPECT_TRUE(IsWindowVisible(tip));
    EXPECT_LT(GetWindowRect(tip).Width(), width);

    bench.Move(workArea);
    EXPECT_FALSE(IsWindowVisible(tip));
    EXPECT_EQ(hint(), "Ready");
    bench.Move(save);
    // Leaving the window before the time is up must also cancel the tip that is still waiting.
    InputMouseLeft();
    bench.Advance(500);
    EXPECT_FALSE(IsWindowVisible(tip));
    EXPECT_EQ(hint(), "Ready");

    bench.Move(save);
    bench.Advance(500);
    EXPECT_TRUE(IsWindowVisible(tip));
    bench.Click(save);
    // One pixel further is still the same button, so this small move after the press must not
    // start the wait again.
    bench.Move({ save.x + 1, save.y });
    bench.Advance(500);
    EXPECT_FALSE(IsWindowVisible(tip)) << "it would cover what the button has opened";
    EXPECT_EQ(hint(), "Ready");

    bench.Move(workArea);
    // With the menu bar active, the button gets a press without a mouse move before it, which must
    // not start a tip either.
    bench.Key(VK_F10);
    bench.Click(cut);
    bench.Advance(500);
    EXPECT_FALSE(IsWindowVisible(tip)) << "pressed without having been pointed at";
}

// Whoever tells it first, and whatever is told beside it.
TEST_F(MainWindowTest, TheStatusLineShowsWhatIsMostUrgent)
{
    StatusText const caret(environment, StatusKind::state), mistake(environment, StatusKind::mistake);
    // Tells the same two texts in both orders, so what shows is decided by the kind and not by
    // which came last.
    for (bool const isCaretFirst : { true, false }) {
        (isCaretFirst ? caret : mistake).Tell(isCaretFirst ? "Line 1" : "Wrong");
        (isCaretFirst ? mistake : caret).Tell(isCaretFirst ? "Wrong" : "Line 1");
        EXPECT_EQ(Status(), "Wrong");
        sysSetStatusText(environment, {}, 0, "Saved");
        {
            BusyMessage const busy(environment, lostLettersText);
            EXPECT_EQ(Status(), LoadString(lostLettersText));
        }
        EXPECT_EQ(Status(), "Saved");
        bench.Key(VK_SHIFT);
        EXPECT_EQ(Status(), "Wrong") << "a message lasts until the next press";
        mistake.Withdraw();
        EXPECT_EQ(Status(), "Line 1");
    }
}

TEST_F(MainWindowTest, TellsOfLostLettersWhileTheirFieldIsTypedIn)
{
    auto const shown = [&] { return mainWindow.GetStatusLine().GetText(); };
    Window const fields[]
        = { CreateWindowEx(0, "Edit", "", WS_CHILD | WS_VISIBLE, 0, 0, 90, 20, mainWindow.GetHandle()),
              CreateWindowEx(0, "Edit", "", WS_CHILD | WS_VISIBLE, 0, 30, 90, 20, mainWindow.GetHandle()) };
    // The warning belongs to the field that was typed in. Typing into the second field, which has
    // lost nothing, brings back the usual text.
    SetFocus(fields[0]);
    InputLostLetters();
    bench.Type("?odz");
    EXPECT_NE(shown().find("code page"), std::string::npos);
    SetFocus(fields[1]);
    bench.Type("a");
    EXPECT_EQ(shown(), "Ready");
}

}
