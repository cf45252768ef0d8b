/*
 * Checks the life of a painter window inside the shell: opening, refusing to open, coming to the
 * front, sharing messages and the status line, and closing. A recording painter answers chosen
 * messages with functions of the test, so it can refuse, ask back or close its own frame in the
 * middle of a message. After each step the tests look at what the shell still holds, such as the
 * menu, the active frame and the painter in front. Several tests open the same painter again after
 * it has closed, which works because the recording object outlives its window.
 */
#include "platform/development/CommandIds.h"
#include "platform/system/ShellResources.h"
#include "platform/windows/MessageLoop.h"
#include "platform/windows/menus/MenuBar.h"
#include "tests/runtime/TestLibrary.h"
#include "tests/system/RecordingPainter.h"

namespace {

class PainterWindowTest : public PainterTest {
protected:
    RecordingPainter painter { environment };
};

TEST_F(PainterWindowTest, IsInFrontAtOnce)
{
    // Runs while the window is still being created, before Open returns. The handle, the frame,
    // the window value and the menu all have to be usable already.
    painter.answers[WM_CREATE] = [&](WPARAM, LPARAM lParam) -> LRESULT {
        EXPECT_EQ(RecordAt<CreateStruct>(lParam)->createParams, &environment);
        sysSetWindowValue(environment, painter.Frame(), &painter); // all calls work from here on
        EXPECT_EQ(sysGetWindowValue(environment, painter.window), &painter);
        EXPECT_NE(EnableMenuItem(painter.GetMenu(), CommandId::TabOrder, MF_ENABLED), -1);
        return 0;
    };
    Window const window = painter.Open();
    EXPECT_EQ(window, painter.window);
    // The very first message is recorded too, so the painter has to be connected with its window
    // before WM_CREATE.
    EXPECT_EQ(painter.seen.front().message, WM_NCCREATE);
    // Compares the first six characters of the class name and leaves the rest open.
    EXPECT_EQ(GetClassName(window).substr(0, 6), "kvwork");
    EXPECT_EQ(GetWindowText(painter.Frame()), "w_main - Window");
    EXPECT_TRUE(sysIsFrameActive(environment, window));
    EXPECT_TRUE(IsChild(painter.Frame(), GetFocus()));
    EXPECT_EQ(GetMenu(environment.mainWindow), painter.GetMenu());
    // Opening must fill the tool bars once and not again for every step of coming to the front.
    EXPECT_EQ(painter.Count(PainterMessage::RefreshToolBars), 1);
}

TEST_F(PainterWindowTest, CanRefuseToOpen)
{
    Menu const before = GetMenu(environment.mainWindow);
    // Refuses in two ways: by returning -1 from WM_CREATE, and by closing the frame there while
    // still returning 0. The plus signs turn the lambdas into plain function pointers, so that
    // both fit into one list.
    for (LRESULT (*const refuse)(RecordingPainter&) : { +[](RecordingPainter&) -> LRESULT { return -1; },
             +[](RecordingPainter& itself) -> LRESULT {
                 SendMessage(itself.Frame(), WM_CLOSE, true);
                 return 0;
             } }) {
        painter.answers[WM_CREATE] = [&](WPARAM, LPARAM) { return refuse(painter); };
        EXPECT_FALSE(painter.Open());
        EXPECT_FALSE(painter.window);
        // No empty frame may stay behind, and the menu of the shell must be the one from before.
        EXPECT_FALSE(GetTopWindow(environment.mdiClient));
        EXPECT_EQ(GetMenu(environment.mainWindow), before);
    }
}

TEST_F(PainterWindowTest, AnswersBeforeTheUsualHandling)
{
    ASSERT_TRUE(painter.Open());
    SetWindowText(painter.window, "as usual");
    EXPECT_EQ(GetWindowText(painter.window), "as usual");
    // With an answer set, the message no longer reaches the usual handling: the sender gets 7 and
    // the text stays as it was.
    painter.Answers(WM_SETTEXT, 7);
    EXPECT_EQ(SendMessage(painter.window, WM_SETTEXT, {}, "kept back"), 7);
    EXPECT_EQ(GetWindowText(painter.window), "as usual");

    // The painter's 0 is final for these messages. If the usual handling came after it, WM_CLOSE
    // would destroy the window here.
    for (unsigned const question :
        { unsigned { WM_CLOSE }, unsigned { WM_QUERYENDSESSION }, unsigned { WM_COMMAND } })
        EXPECT_EQ(SendMessage(painter.window, question), 0);
    EXPECT_TRUE(IsWindow(painter.window));
}

TEST_F(PainterWindowTest, DecidesWhetherItsFrameCloses)
{
    // One way of closing a frame. The last member tells whether the painter may ask the developer,
    // which it learns from the first parameter of WM_CLOSE: 0 for yes, 1 for no.
    struct Case {
        char const* way;
        std::function<void()> close;
        bool asks; // the developer
    };
    // The end of the shell has to stay last, because closing succeeds in the second half of each
    // round and the main window is gone after that.
    Case const cases[] = {
        { "message", [&] { SendMessage(painter.Frame(), WM_CLOSE); }, true },
        { "message without questions", [&] { SendMessage(painter.Frame(), WM_CLOSE, 1); }, false },
        { "system menu", [&] { SendMessage(painter.Frame(), WM_SYSCOMMAND, SC_CLOSE); }, true },
        { "Ctrl+F4", [&] { bench.Key(VK_F4, Bench::control); }, true },
        { "end of the shell", [&] { SendMessage(environment.mainWindow, WM_CLOSE); }, false },
    };
    for (Case const& each : cases) {
        painter.answers = { { WM_CLOSE, [&](WPARAM withoutAsking, LPARAM) -> LRESULT {
                                 EXPECT_EQ(withoutAsking, !each.asks) << each.way;
                                 // Any answer but 0 keeps the window open. The same way is tried
                                 // again below with 0, which lets it close.
                                 return 1;
                             } } };
        // The shell asks this before it closes its painters. Without the consent, its end would
        // stop before WM_CLOSE was sent.
        painter.Answers(PainterMessage::MayClose, 1);
        // Opens the painter in the first round, and again in each later one, since the round
        // before has closed it.
        ASSERT_TRUE(IsWindow(painter.window) || painter.Open());
        each.close();
        bench.Run();
        EXPECT_TRUE(IsWindow(painter.window)) << each.way;
        painter.Answers(WM_CLOSE, 0);
        each.close();
        bench.Run();
        EXPECT_FALSE(IsWindow(painter.window)) << each.way;
    }
    EXPECT_EQ(RunMessageLoop(), 0); // the shell has ended
}

TEST_F(PainterWindowTest, ADoubleClickClosesNoneBehindIt)
{
    RecordingPainter behind { environment };
    ASSERT_TRUE(behind.Open() && painter.Open());
    Rect const bar = MenuBarRect(environment.mainWindow);
    // The first click closes the maximised painter, and the one behind then has its own button in
    // the same place. The second click must not close that one as well.
    bench.DoubleClick({ bar.right - 10, bar.Centre().y }); // that of the maximised painter
    EXPECT_FALSE(IsWindow(painter.window));
    EXPECT_TRUE(IsWindow(behind.window));
}

// Whatever the shell is doing, the painter may be gone when it goes on.
TEST_F(PainterWindowTest, LeavesNothingBehindWhenItClosesMinimised)
{
    Menu const before = GetMenu(environment.mainWindow);
    ASSERT_TRUE(painter.Open());
    // A minimised frame remains the active one, so closing it must still give the menu back. The
    // next painter must open maximised all the same.
    ShowWindow(painter.Frame(), SW_MINIMIZE);
    EXPECT_TRUE(sysIsFrameActive(environment, painter.window));
    SendMessage(painter.Frame(), WM_CLOSE, true);
    EXPECT_EQ(GetMenu(environment.mainWindow), before);
    RecordingPainter next { environment };
    ASSERT_TRUE(next.Open());
    EXPECT_TRUE(IsZoomed(next.Frame()));
}

TEST_F(PainterWindowTest, MayCloseInsideAnyMessage)
{
    // A message in which the painter closes itself, and an action that makes the shell send that
    // message.
    struct Case {
        unsigned message;
        std::function<void()> cause;
    };
    auto const openMenu = [&] { bench.Key('D', Bench::alt); };
    // The second painter is a temporary and goes at the end of the statement, so it can't be the
    // painter in front when that is checked below.
    auto const openAnother = [&] { EXPECT_TRUE(RecordingPainter(environment).Open()); };
    Case const cases[] = {
        { WM_COMMAND, [&] { bench.Choose(CommandId::FileClose); } },
        { WM_COMMAND, [&] { bench.Key('W', Bench::control); } },
        { WM_COMMAND,
            [&] {
                // Save All passes over painters whose save command is grey, so the command has to
                // be enabled for WM_COMMAND to arrive.
                EnableMenuItem(painter.GetMenu(), CommandId::FileSave, MF_ENABLED);
                SendMessage(environment.mainWindow, WM_COMMAND, CommandId::FileSaveAll);
            } },
        { WM_INITMENU, openMenu },
        { WM_INITMENUPOPUP, openMenu },
        { WM_INITMENUPOPUP, [&] { bench.Key('W', Bench::control); } },
        { WM_INITMENUPOPUP, [&] { sysUpdateCommandStates(environment, painter.window); } },
        { WM_MENUSELECT, openMenu },
        { WM_NCACTIVATE, openAnother },
        { WM_CLOSE, [&] { SendMessage(painter.Frame(), WM_CLOSE); } },
        { WM_QUERYENDSESSION, [&] { SendMessage(painter.Frame(), WM_QUERYENDSESSION); } },
        { WM_NOTIFY, [&] { SendMessage(environment.mainWindow, WM_COMMAND, CommandId::StyleBold); } },
        { PainterMessage::LayoutStatusPanes,
            [&] {
                InputScreenSize({ 900, 700 });
            } },
        { PainterMessage::FindPainter,
            [&] { sysAskPainterState(environment, PainterMessage::FindPainter, 1003); } },
        { PainterMessage::ObjectSaved,
            [&] { SendMessage(environment.mainWindow, PainterMessage::ObjectSaved, ObjectChange::saved); } },
        { PainterMessage::MayClose, [&] { SendMessage(environment.mainWindow, WM_CLOSE); } },
    };
    for (Case const& each : cases) {
        ASSERT_TRUE(painter.Open());
        bench.Run();
        // Forgets the answers first, since closing sends further messages to the painter. In the
        // case of WM_CLOSE the answer would otherwise call itself again and again.
        painter.answers[each.message] = [&](WPARAM, LPARAM) -> LRESULT {
            painter.answers.clear();
            SendMessage(painter.Frame(), WM_CLOSE, true);
            return 0;
        };
        each.cause();
        bench.Run();
        // The difference of the two pointers is the index of the case, which tells apart the cases
        // that share a message.
        ASSERT_FALSE(painter.window) << &each - cases << "message " << each.message;
        EXPECT_EQ(mainWindow.GetPainterInFront(), nullptr);
        painter.answers.clear();
    }
    EXPECT_TRUE(IsWindow(environment.mainWindow)); // the last painter said no before it went
}

TEST_F(PainterWindowTest, MayCloseWhileItComesForward)
{
    // These messages arrive while the shell brings a new painter to the front, so here it closes
    // before Open has finished.
    for (unsigned const message : { PainterMessage::GetCommandList, PainterMessage::LayoutStatusPanes,
             PainterMessage::RefreshToolBars }) {
        RecordingPainter other(environment);
        ASSERT_TRUE(other.Open());
        painter.answers[message] = [&](WPARAM, LPARAM) -> LRESULT {
            painter.answers.clear();
            SendMessage(painter.Frame(), WM_CLOSE, true);
            return 0;
        };
        // Open must report the failure, and the painter that was in front before gets the front,
        // the menu and the commands back.
        EXPECT_FALSE(painter.Open());
        bench.Run();
        EXPECT_TRUE(sysIsFrameActive(environment, other.window));
        EXPECT_EQ(GetMenu(environment.mainWindow), other.GetMenu());
        bench.Choose(CommandId::FileClose);
        EXPECT_EQ(other.Commands(), std::vector<WPARAM> { CommandId::FileClose });
    }
}

TEST_F(PainterWindowTest, ShellOpensWhatNoPainterHolds)
{
    std::vector<std::string> opened;
    // Records what the shell wants to open as kind, library and entry, so a request for an object
    // that is already held shows up as a missing line.
    mainWindow.openPainter = [&](PainterOpenRequest const& request) {
        opened.push_back(std::to_string(request.objectKind) + " " + request.library + "/" + request.entry);
    };
    TestLibrary const library;
    // Answers with its frame if it holds the object and with 0 if not. For w_held the shell has to
    // be content with that, and just w_other leads to a request.
    painter.answers[PainterMessage::ActivateObject] = [&](WPARAM, LPARAM lParam) -> LRESULT {
        bool const holds = RecordAt<PainterOpenRequest>(lParam)->entry == "w_held";
        return holds ? Parameter(painter.Frame()).value : 0;
    };
    ASSERT_TRUE(painter.Open());
    for (char const* const entry : { "w_held", "w_other" })
        mainWindow.Open({ .entry = entry, .library = "a.kvl", .objectKind = ObjectKind::Window });
    // A new object goes into the first library of the list if that exists, which gives the path
    // with an empty entry. Nothing creates away.kvl, so there the library stays empty, too, and
    // the request reads "1002 /".
    for (auto const& first : { library.path, std::string("away.kvl") }) {
        runtime.libraryList = { first, "second.kvl" };
        bench.Choose(CommandId::ShellNew);
    }
    EXPECT_EQ(
        opened, (std::vector<std::string> { "1002 a.kvl/w_other", "1002 " + library.path + "/", "1002 /" }));
}

TEST_F(PainterWindowTest, ShellAsksAndTellsAllPainters)
{
    RecordingPainter other(environment);
    // Gives the two painters different types, so the answer shows which one was found. No painter
    // here has type 1017, and the search must end without a window.
    other.record.painterType = 1013;
    ASSERT_TRUE(painter.Open() && other.Open());
    auto const find = [&](int type) {
        return Window(sysAskPainterState(environment, PainterMessage::FindPainter, type));
    };
    EXPECT_EQ(find(1037), painter.window);
    EXPECT_EQ(find(1013), other.window);
    EXPECT_FALSE(find(1017));
    // Tries both ways of telling the painters: a message to the main window, and a call that names
    // just the message. Each painter must hear of each one once, in front or not.
    SendMessage(environment.mainWindow, PainterMessage::ObjectSaved, ObjectChange::saved);
    sysNotifyShell(environment, PainterMessage::LineMarksChanged);
    for (RecordingPainter const* const told : { &painter, &other }) {
        EXPECT_EQ(told->Count(PainterMessage::ObjectSaved), 1);
        EXPECT_EQ(told->Count(PainterMessage::LineMarksChanged), 1);
    }
}

TEST_F(PainterWindowTest, StaysUnderTheMouseThatBringsItForward)
{
    RecordingPainter menu(environment, "m_main - Menu");
    // Without these two bars this painter needs less room above the work area than the other,
    // which would shift the windows at each change.
    menu.lists.erase(CommandList::StyleBar);
    menu.lists.erase(CommandList::LayoutBar);
    for (auto* const each : { &painter, &menu }) {
        ASSERT_TRUE(each->Open());
        ShowWindow(each->Frame(), SW_RESTORE);
    }
    bench.Choose(CommandId::WindowTileDown);
    for (auto* const each : { &painter, &menu }) {
        Rect const before = GetWindowRect(each->window);
        bench.Click(before.Centre());
        EXPECT_TRUE(sysIsFrameActive(environment, each->window));
        // The click changes which painter is in front and so which bars are needed. The window
        // must not move meanwhile, or the mouse would end up over another place than the one
        // clicked.
        EXPECT_EQ(GetWindowRect(each->window), before);
    }
    // While maximised, this painter hides the other, so the room for the missing bars goes to the
    // work area. Restoring it takes that room away again.
    ShowWindow(menu.Frame(), SW_MAXIMIZE);
    int const room = GetWindowRect(environment.mdiClient).Height();
    ShowWindow(menu.Frame(), SW_RESTORE);
    EXPECT_LT(GetWindowRect(environment.mdiClient).Height(), room) << "alone it needs no room for styles";
}

TEST_F(PainterWindowTest, StatusPanesBelongToThePainter)
{
    RecordingPainter other(environment);
    for (RecordingPainter* const one : { &painter, &other }) {
        // Captures the pointer by value, because the answer is called long after the loop variable
        // has gone. The width passed in is that of the screen.
        one->answers[PainterMessage::LayoutStatusPanes] = [&, one](WPARAM width, LPARAM) -> LRESULT {
            EXPECT_EQ(width, 1024U);
            sysSetStatusPanes(environment, one->window, { 100, 120 });
            return 0;
        };
        ASSERT_TRUE(one->Open());
    }
    // Panes are counted from 1, so 2 is the one that is 120 wide. This painter is behind the
    // other, so its text is kept and not yet shown.
    sysSetStatusText(environment, painter.window, 2, "first");
    sysSetStatusText(environment, other.Frame(), 2, "second");
    // With two panes, number 3 must be ignored without changing the other texts.
    sysSetStatusText(environment, other.Frame(), 3, "there is no such pane");
    bench.Run();
    EXPECT_EQ(
        mainWindow.GetStatusLine().GetPanes(), (std::vector<StatusPane> { { 100, "" }, { 120, "second" } }));
    SendMessage(other.Frame(), WM_CLOSE);
    bench.Run();
    // Closing the second painter brings the first one's panes back with the text that was set
    // while it was behind.
    EXPECT_EQ(
        mainWindow.GetStatusLine().GetPanes(), (std::vector<StatusPane> { { 100, "" }, { 120, "first" } }));
}

}
