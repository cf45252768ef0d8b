/*
 * Pins down how views share commands and activation through the notification hub. Small test views
 * serve copy and one insert command each, and note what they ran and how they were scrolled, while
 * the bench logs what they announce. Copy belongs to the active view, an insert command to the
 * view of its kind that was active last. A view is closed by destroying its window; the object
 * itself may live on as long as somebody holds it.
 */
#include "foundation/ViewBase.h"

#include "ViewBench.h"
#include "platform/development/CommandIds.h"

#include <gtest/gtest.h>

#include <functional>

namespace {

// The log shows these as plain numbers, as in "-copy -10".
constexpr int insertRow = 10, insertBranch = 20;

class TestView : public ViewBase {
public:
    TestView(ServiceRegistry& services, ViewFrame& pane, ViewKind const& kind, int insert)
        : ViewBase(services, pane, kind)
        , insertCommand(insert)
    {
    }

    // Runs in the middle of a command, so that a test can close the view from there.
    std::function<void()> onCommand;
    std::string ran, scrolled;

protected:
    LRESULT WindowProc(unsigned message, WPARAM wParam, LPARAM lParam) override
    {
        if (message == WM_HSCROLL || message == WM_VSCROLL)
            scrolled += (message == WM_HSCROLL ? "<>" : "^v")[LOWORD(wParam)];
        return ViewBase::WindowProc(message, wParam, lParam);
    }
    void GetEditStates(CommandStateTable& table) const override { table.Add(CommandId::EditCopy, true); }
    void GetMenuStates(CommandStateTable& table) const override { table.Add(insertCommand, true); }
    // A command of somebody else gives false without reaching Run, so it leaves no letter in ran.
    bool RunEditCommand(int command) override { return command == CommandId::EditCopy && Run('e'); }
    bool RunMenuCommand(int command) override { return command == insertCommand && Run('m'); }

private:
    bool Run(char group)
    {
        // Noted before the callback, and no member is used after it, because the callback may let
        // go of the view.
        ran += group;
        if (onCommand)
            onCommand();
        return true;
    }

    int const insertCommand;
};

struct RowView : TestView {
    RowView(ServiceRegistry& services, ViewFrame& pane)
        : TestView(services, pane, { .code = "ROWS" }, insertRow)
    {
    }
};
struct BranchView : TestView {
    BranchView(ServiceRegistry& services, ViewFrame& pane)
        : TestView(services, pane, { .code = "TREE" }, insertBranch)
    {
    }
};

class ViewBaseTest : public testing::Test {
protected:
    // Gives an empty pointer when the view gets no window; the cast keeps it empty.
    template<class T>
    Ref<T> Open(TestFrame& frame)
    {
        return std::static_pointer_cast<T>(MakeView<T>(bench.registry, frame, bench.window));
    }

    TestFrame frames[3];
    ViewBench bench;
};

// The first flag tells that the view is active, the second that it receives the commands of its
// kind.
constexpr ViewState idle, activeOwner { true, true }, owner { false, true };

TEST_F(ViewBaseTest, CommandsGoFromViewToView)
{
    auto const first = Open<RowView>(frames[0]);
    auto const second = Open<RowView>(frames[1]);
    auto const tree = Open<BranchView>(frames[2]);
    // Each view becomes active as it opens. The second ROWS takes both commands from the first,
    // hence "-copy -10"; TREE takes only copy, as the second view still owns 10. Nothing is
    // switched on before the states are asked for.
    EXPECT_EQ(bench.TakeLog(), "active ROWS\nactive ROWS\n-copy -10\nactive TREE\n-copy\n");
    EXPECT_EQ(first->GetViewState(), idle);
    EXPECT_EQ(second->GetViewState(), owner);
    EXPECT_EQ(tree->GetViewState(), activeOwner);

    bench.hub.Notify(NotifyCode::RefreshCommandStates, nullptr, &bench);
    // The inactive owner reports just its insert command, the active view copy as well.
    EXPECT_EQ(bench.TakeLog(), "+10\n+copy +20\n");

    first->Activate();
    // Two views lose something: the second ROWS its 10 and TREE its copy. Then the first switches
    // on both.
    EXPECT_EQ(bench.TakeLog(), "active ROWS\n-10\n-copy\n+copy +10\n");
    EXPECT_EQ(second->GetViewState(), idle);
    EXPECT_EQ(tree->GetViewState(), owner);
    first->Activate();
    // Activating the active view again announces nothing.
    EXPECT_EQ(bench.TakeLog(), "");

    // Lets the third frame take over the activation when the active view closes.
    frames[2].takesOver = true;
    DestroyWindow(first->GetViewWindow());
    // The closing view switches its commands off first. Then the other ROWS inherits 10, and only
    // after that does TREE become active and bring copy back.
    EXPECT_EQ(bench.TakeLog(), "-copy -10\nclosed ROWS\n+10\nactive one closed\nactive TREE\n+copy +20\n");
    EXPECT_TRUE(frames[0].closing);
    EXPECT_EQ(frames[2].broughtForward, 1);
    EXPECT_EQ(second->GetViewState(), owner);
    EXPECT_EQ(tree->GetViewState(), activeOwner);

    DestroyWindow(second->GetViewWindow());
    // With the last ROWS gone nobody serves 10, while copy stays on with TREE.
    EXPECT_FALSE(bench.IsEnabled(insertRow));
    EXPECT_TRUE(bench.IsEnabled(CommandId::EditCopy));
    DestroyWindow(tree->GetViewWindow());
    EXPECT_FALSE(bench.IsEnabled(CommandId::EditCopy));
}

TEST_F(ViewBaseTest, WhatTwoKindsServeStaysOnWhenOneCloses)
{
    struct OtherRowView : TestView {
        OtherRowView(ServiceRegistry& services, ViewFrame& pane)
            : TestView(services, pane, { .code = "GRID" }, insertRow)
        {
        }
    };
    auto const rows = Open<RowView>(frames[0]);
    auto const grid = Open<OtherRowView>(frames[1]);
    auto const tree = Open<BranchView>(frames[2]);
    // ROWS still serves the same insert command, so it may go off only when that view closes too.
    DestroyWindow(grid->GetViewWindow());
    EXPECT_TRUE(bench.IsEnabled(insertRow));
    DestroyWindow(rows->GetViewWindow());
    EXPECT_FALSE(bench.IsEnabled(insertRow));
}

TEST_F(ViewBaseTest, OnlyOneViewIsActiveWhenAnotherInterferes)
{
    auto const first = Open<RowView>(frames[0]);
    auto const second = Open<BranchView>(frames[1]);
    struct : NotificationReceiver {
        Answer OnNotify(NotifyCode code, Notice) override
        {
            if (code == NotifyCode::ViewActivated && view)
                std::exchange(view, nullptr)->Activate();
            return Answer::none;
        }
        TestView* view = nullptr;
    } jealous;
    bench.hub.Advise(jealous);
    jealous.view = second.get();
    first->Activate();
    // The first view loses the activation while it is still announcing it, but stays the owner for
    // its kind.
    EXPECT_EQ(first->GetViewState(), owner);
    EXPECT_EQ(second->GetViewState(), activeOwner);
    EXPECT_TRUE(bench.IsEnabled(CommandId::EditCopy));
}

TEST_F(ViewBaseTest, CommandsReachTheViewThatServesThem)
{
    auto const rows = Open<RowView>(frames[0]);
    auto const tree = Open<BranchView>(frames[1]);
    auto const run = [&](int id) { return bench.hub.Notify(NotifyCode::RunCommand, Command { .id = id }); };

    EXPECT_EQ(run(CommandId::EditCopy), Answer::handled);
    EXPECT_EQ(run(insertBranch), Answer::handled);
    // TREE was opened last and is active, so it gets copy, the e, and then its own insert command,
    // the m.
    EXPECT_EQ(tree->ran, "em");
    EXPECT_EQ(run(insertRow), Answer::handled);
    EXPECT_EQ(rows->ran, "m");
    EXPECT_EQ(rows->GetViewState(), activeOwner); // whoever works is active
    EXPECT_EQ(frames[0].broughtForward, 1);
    // No view serves 1, so the command remains unanswered.
    EXPECT_EQ(run(1), Answer::none);
}

TEST_F(ViewBaseTest, MayCloseInItsOwnCommand)
{
    auto tree = Open<BranchView>(frames[1]);
    auto rows = Open<RowView>(frames[0]);
    std::weak_ptr const watched = rows;
    rows->onCommand = [&rows] {
        // Destroys the window and drops the test's reference while the command is still running.
        DestroyWindow(rows->GetViewWindow());
        rows.reset();
    };
    // Makes the other view active, so that the command has to reach ROWS as an inactive owner.
    tree->Activate();
    EXPECT_EQ(bench.hub.Notify(NotifyCode::RunCommand, Command { .id = insertRow }), Answer::handled);
    EXPECT_TRUE(watched.expired());
    // A view that closed itself must not be activated after its command, or its frame would come
    // forward and TREE would lose its place.
    EXPECT_EQ(frames[0].broughtForward, 0);
    EXPECT_EQ(tree->GetViewState(), activeOwner);
}

TEST_F(ViewBaseTest, CommandsOfItsWindowGoToTheShell)
{
    struct : WindowObjectBase {
        LRESULT WindowProc(unsigned message, WPARAM wParam, LPARAM lParam) override
        {
            if (message == WM_COMMAND)
                commands.push_back(static_cast<int>(wParam));
            return WindowObjectBase::WindowProc(message, wParam, lParam);
        }
        std::vector<int> commands;
    } shell;
    shell.SubclassWindowObject(bench.window);
    // Commands sent to the window of a view are passed on to this main window.
    bench.environment.mainWindow = bench.window;
    auto const rows = Open<RowView>(frames[0]);

    SendMessage(rows->BoundWindow(), WM_COMMAND, 77);
    SendMessage(rows->BoundWindow(), WM_COMMAND, insertRow);
    SendMessage(rows->BoundWindow(), WM_COMMAND, 88, bench.window); // a control's event, no command
    bench.desktop.Run();
    EXPECT_EQ(shell.commands, (std::vector { 77, insertRow })); // which knows whether they are on
    // The view does not run even its own insert command when it comes as a window message.
    EXPECT_EQ(rows->ran, "");
}

TEST_F(ViewBaseTest, WindowClassGoesWithTheLastView)
{
    auto first = Open<RowView>(frames[0]), second = Open<RowView>(frames[1]);
    DestroyWindow(first->GetViewWindow());
    first.reset();
    DestroyWindow(second->GetViewWindow());
    // The window class hangs on the view objects, not on their windows: both windows are gone
    // here, but one object is still held.
    EXPECT_TRUE(GetClassInfo("CKVWS_View"));
    second.reset();
    EXPECT_FALSE(GetClassInfo("CKVWS_View"));
}

TEST_F(ViewBaseTest, OneWithoutAWindowHandsActivationBack)
{
    struct BrokenView : RowView {
        using RowView::RowView;
        LRESULT WindowProc(unsigned message, WPARAM wParam, LPARAM lParam) override
        {
            // Answering 0 to WM_NCCREATE makes the creation of the window fail.
            return message == WM_NCCREATE ? 0 : RowView::WindowProc(message, wParam, lParam);
        }
    };
    auto const rows = Open<RowView>(frames[0]);
    frames[0].takesOver = true;
    EXPECT_FALSE(Open<BrokenView>(frames[1]));
    EXPECT_EQ(rows->GetViewState(), activeOwner);
}

TEST_F(ViewBaseTest, WheelScrolls)
{
    auto const rows = Open<RowView>(frames[0]);
    // A full notch is 120 and scrolls three lines. The view keeps what is left over, so the first
    // 60 does nothing and the second completes the notch; the order of the cases matters. -240
    // makes two notches and six lines. The middle button turns the direction sideways, and with
    // Shift or Control nothing is scrolled.
    struct {
        int keys, delta;
        char const* scrolled;
    } const cases[] = {
        { 0, 60, "" },
        { 0, 60, "^^^" },
        { 0, -240, "vvvvvv" },
        { MK_MBUTTON, -120, ">>>" },
        { MK_SHIFT, 120, "" },
        { MK_CONTROL | MK_MBUTTON, 120, "" },
    };
    for (auto const& c : cases) {
        rows->scrolled.clear();
        // The keys go in the low word and the signed delta in the high word.
        SendMessage(rows->BoundWindow(), WM_MOUSEWHEEL, MAKELONG(c.keys, c.delta));
        EXPECT_EQ(rows->scrolled, c.scrolled) << c.keys << ' ' << c.delta;
    }
}

}
