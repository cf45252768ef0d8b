/*
 * Tests the frame around a painter: commands and their button states, the caption, the undo
 * history, requests for an object that is already held, tools, and the end of a painter. The
 * fixture opens a frame for a bare test painter, and Send passes messages to the painter's window
 * and runs the loop before a test looks at the result. Small helper types listen for commands, act
 * as undo steps or refuse to open.
 */
#include "platform/development/CommandIds.h"
#include "platform/development/UndoManager.h"
#include "platform/development/panes/LayoutManager.h"
#include "platform/system/frame/FrameCommands.h"
#include "platform/system/frame/PainterMessages.h"
#include "platform/windows/Input.h"
#include "tests/painters/PainterBench.h"
#include "tests/painters/TestPainter.h"
#include "tests/runtime/TestLibrary.h"

#include <gtest/gtest.h>

namespace {

// Enables EditDuplicate whenever states are refreshed and keeps the id of the last command it was
// told of. It answers none to each notice, so it claims nothing for itself.
struct Listener : NotificationReceiver {
    Listener(Environment& shared, Window painter)
        : environment(shared)
        , frame(painter)
    {
    }
    Answer OnNotify(NotifyCode code, Notice notice) override
    {
        if (code == NotifyCode::RefreshCommandStates)
            sysSetButtonState(environment, frame, CommandId::EditDuplicate, ButtonState::normal);
        if (code == NotifyCode::RunCommand)
            command = notice.As<Command>().id;
        return Answer::none;
    }
    Environment& environment;
    Window const frame;
    int command = 0;
};

class PainterFrameTest : public testing::Test {
protected:
    PainterFrameTest()
    {
        frame = PainterFrameBase::Open(painter);
        bench.Run();
    }
    // Returns the answer to the message itself; the loop runs afterwards and does not change it.
    LRESULT Send(unsigned message, Parameter wParam = {}, Parameter lParam = {})
    {
        auto const answer = SendMessage(painter->BoundWindow(), message, wParam, lParam);
        bench.Run();
        return answer;
    }
    ButtonState StateOf(int command) { return sysGetButtonState(bench.environment, frame, command); }

    TestLibrary library;
    PainterBench bench;
    Ref<TestPainter> painter = std::make_shared<TestPainter>(bench.environment);
    Window frame;
};

TEST_F(PainterFrameTest, ViewsHearOfCommandsThatThePainterDoesNotKnow)
{
    Listener listener(bench.environment, frame);
    painter->hub.Advise(listener);
    Send(WM_COMMAND, CommandId::EditDuplicate);
    EXPECT_EQ(listener.command, CommandId::EditDuplicate);
    // The painter handles Undo itself, so the listener still has the id from before.
    Send(WM_COMMAND, CommandId::EditUndo);
    EXPECT_EQ(listener.command, CommandId::EditDuplicate);
}

TEST_F(PainterFrameTest, TheCaptionTellsOfChanges)
{
    painter->hub.Notify(NotifyCode::Changed);
    Send(WM_INITMENUPOPUP);
    EXPECT_EQ(GetWindowText(frame), "(Untitled) * - Window");
}

// A step whose success the test decides from outside. It keeps a reference, so the flag must
// outlive the history that holds the step.
struct SomeStep : UndoUnit {
    explicit SomeStep(bool& open)
        : isOpen(open)
    {
    }
    bool Undo() override { return isOpen; }
    bool Redo() override { return isOpen; }
    bool& isOpen;
};

TEST_F(PainterFrameTest, ButtonsFollowTheHistoryWhoeverAddsToIt)
{
    bool isOpen = true;
    auto const states = [&] { return std::pair(StateOf(CommandId::EditUndo), StateOf(CommandId::EditRedo)); };
    painter->undo.Add(std::make_shared<SomeStep>(isOpen));
    bench.Run();
    EXPECT_EQ(states(), std::pair(ButtonState::normal, ButtonState::disabled));
    Send(WM_COMMAND, CommandId::EditUndo);
    EXPECT_EQ(states(), std::pair(ButtonState::disabled, ButtonState::normal));
    // A new step after an undo drops what could be redone: the pair goes from disabled and normal
    // to normal and disabled.
    painter->undo.Add(std::make_shared<SomeStep>(isOpen));
    bench.Run();
    EXPECT_EQ(states(), std::pair(ButtonState::normal, ButtonState::disabled));
}

TEST_F(PainterFrameTest, AStepThatFitsNoMoreIsLeftOut)
{
    bool isOpen = true;
    painter->undo.Add(std::make_shared<SomeStep>(isOpen));
    painter->undo.Add(std::make_shared<SomeStep>(isOpen));
    Send(WM_COMMAND, CommandId::EditUndo);
    EXPECT_EQ(StateOf(CommandId::EditRedo), ButtonState::normal);
    EXPECT_EQ(StateOf(CommandId::EditUndo), ButtonState::normal);

    // One step is now on each side. The undo fails and its step is dropped instead of going to the
    // redo side, so nothing is left to undo, while the step undone before can still be redone.
    isOpen = false;
    Send(WM_COMMAND, CommandId::EditUndo);
    EXPECT_EQ(bench.mainWindow.GetStatusLine().GetText(), "Cannot undo/redo item - view no longer exists.");
    EXPECT_EQ(StateOf(CommandId::EditUndo), ButtonState::disabled);
    isOpen = true;
    Send(WM_COMMAND, CommandId::EditRedo); // of the other one
    EXPECT_EQ(StateOf(CommandId::EditRedo), ButtonState::disabled);
    EXPECT_EQ(StateOf(CommandId::EditUndo), ButtonState::normal);
}

TEST_F(PainterFrameTest, TheHolderOfAnObjectComesForward)
{
    PainterOpenRequest const request { .action = PainterOpenRequest::create };
    Window const other = KVWS_Create(0, PainterKind::Window, 0, &request, bench.environment);
    bench.Run();
    ASSERT_TRUE(sysIsFrameActive(bench.environment, other));
    PainterOpenRequest held { .entry = "w_main", .library = library.path, .objectKind = ObjectKind::Window };
    // The painter has no entry yet, so it does not answer for this object and the other frame
    // stays in front.
    EXPECT_FALSE(Send(PainterMessage::ActivateObject, {}, &held));

    // The entry is put into the record by hand, which is enough for the frame to name its object;
    // no surface is opened.
    auto const entry = vmCreateClassEntry(bench.runtime, library.path, "w_main", SystemType::Window);
    painter->record.entry = { bench.runtime, ClassRef { entry } };
    PainterOpenRequest asked;
    // The answer 1 says that the request behind the pointer has been filled in.
    EXPECT_EQ(Send(PainterMessage::DescribeObject, {}, &asked), 1);
    EXPECT_EQ(asked.entry, "w_main");
    EXPECT_EQ(asked.library, library.path);
    EXPECT_EQ(asked.objectKind, ObjectKind::Window);

    PainterOpenRequest another = held;
    another.entry = "w_other";
    EXPECT_FALSE(Send(PainterMessage::ActivateObject, {}, &another));
    EXPECT_TRUE(sysIsFrameActive(bench.environment, other));
    // Names are compared without regard to case, so this finds w_main, and the answer is the
    // handle of the frame that came forward.
    held.entry = "W_Main";
    EXPECT_EQ(Window(Send(PainterMessage::ActivateObject, {}, &held)), frame);
    EXPECT_TRUE(sysIsFrameActive(bench.environment, frame));
}

TEST_F(PainterFrameTest, EscapeOnTheSurfaceLeavesTheTool)
{
    std::string const name = "u_address";
    Send(PainterMessage::UserObjectChosen, {}, name.c_str());
    EXPECT_EQ(painter->record.tool.command, CommandId::ToolUserObject);
    EXPECT_EQ(bench.mainWindow.GetStatusLine().GetText(),
        "Create User Object control. With Shift, the tool stays for the next one.");
    // The focus is not on a surface yet, so the tool stays armed.
    Send(WM_COMMAND, CommandId::Escape);
    EXPECT_TRUE(painter->record.tool.IsArmed());

    // A plain child window is enough as the surface, since what counts here is that it has the
    // focus.
    painter->record.surfaceWindow
        = CreateWindowEx(0, "Static", "", WS_CHILD | WS_VISIBLE, 0, 0, 9, 9, painter->BoundWindow(), {});
    SetFocus(painter->record.surfaceWindow);
    Send(WM_COMMAND, CommandId::Escape);
    EXPECT_FALSE(painter->record.tool.IsArmed());
    EXPECT_EQ(bench.mainWindow.GetStatusLine().GetText(), "Ready");
}

TEST_F(PainterFrameTest, NothingIsLeftOfAClosedPainter)
{
    std::weak_ptr<TestPainter> const left = painter;
    // The handle is taken first, as the pointer is given up on the next line. From then on the
    // open frame keeps the painter alive, until it is closed.
    Window const window = painter->BoundWindow();
    painter.reset();
    EXPECT_FALSE(left.expired());
    SendMessage(window, WM_COMMAND, CommandId::FileClose);
    bench.Run();
    EXPECT_TRUE(left.expired());
    EXPECT_FALSE(IsWindow(frame));
}

// Notes in its destructor whether the layout manager is still among its services. The note is
// static because it is read when the object has gone, and it starts as true so that a destructor
// that never ran fails the test.
struct OwnPainter final : LayoutPainterBase {
    OwnPainter(Environment& shell, PainterStart start)
        : LayoutPainterBase(shell, windowKind, std::move(start))
    {
    }
    ~OwnPainter() override { hadPanes = services.GetService<LayoutManager>(); }

    bool Accepts(PainterStart const& start) override { return start.wanted.has_value(); }
    bool Start() override { return true; }

    static inline bool hadPanes = true;
};

// What a view looks at may belong to the painter's own class.
TEST_F(PainterFrameTest, ViewsEndBeforeThePainter)
{
    // The test keeps no pointer of its own, so closing the window ends the painter.
    Window const opened = PainterFrameBase::Open(
        std::make_shared<OwnPainter>(bench.environment, PainterStart { .wanted = PainterOpenRequest {} }));
    ASSERT_TRUE(opened);
    bench.Run();
    SendMessage(opened, WM_CLOSE);
    bench.Run();
    EXPECT_FALSE(IsWindow(opened));
    EXPECT_FALSE(OwnPainter::hadPanes);
}

TEST_F(PainterFrameTest, APainterCanRefuseBeforeThereIsAWindow)
{
    Window const before = GetWindow(bench.environment.mdiClient, GW_CHILD);
    // An empty start has no wanted request, which Accepts refuses. The first child of the MDI
    // client must then be the same as before.
    EXPECT_FALSE(PainterFrameBase::Open(std::make_shared<OwnPainter>(bench.environment, PainterStart {})));
    EXPECT_EQ(GetWindow(bench.environment.mdiClient, GW_CHILD), before);
}

}
