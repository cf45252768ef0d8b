/*
 * Works a painter the way a user would: commands, clicks, drags and keys go in through the bench,
 * and window rectangles, button states and status panes are read back. The views are looked up
 * anew at each call through the MDI child in front, so the same call can mean another window once
 * a painter has been opened or closed. The arrangement of the panes outlives a painter, which is
 * why the order of opening and closing counts.
 */
#include "platform/development/CommandIds.h"
#include "platform/system/ShellResources.h"
#include "platform/system/frame/FrameCommands.h"
#include "platform/system/frame/PainterWindows.h"
#include "platform/windows/Input.h"
#include "platform/windows/dialogs/Dialogs.h"
#include "resources/TextIds.h"
#include "tests/painters/PainterBench.h"

#include <gtest/gtest.h>

namespace {

class WindowPainterTest : public testing::Test {
protected:
    // The views of the painter in front, in the work area; empty when they are not there.
    Window Layout() { return FindWindowOfClass(Frame(), "CKVWS_WindowLayoutView"); }
    Window Properties() { return FindWindowOfClass(Frame(), "kvpropertyview"); }
    // Null when no MDI child is open, which the tests take as the sign that no painter came up or
    // that the last one has gone.
    Window Frame() { return Window(SendMessage(bench.environment.mdiClient, WM_MDIGETACTIVE)); }

    PainterBench bench;
};

TEST_F(WindowPainterTest, OnlyAKnownKindWithALibraryOpens)
{
    PainterOpenRequest const missing { .entry = "w_a", .library = "/nowhere/a.kvl" };
    // These are refused without a message, unlike the library that does not exist further down.
    for (int const kind : { 1016, 1017, 1018, 1020, 1021, 1025, 1026 })
        EXPECT_FALSE(KVWS_Create(0, kind, 0, nullptr, bench.environment)) << kind;
    EXPECT_TRUE(bench.shown.empty());

    // The answer has to be ready beforehand, as the message is shown and answered within the call.
    bench.AnswerMessage(TextId::NoLibrary, IDOK);
    EXPECT_FALSE(KVWS_Create(0, PainterKind::Window, 0, &missing, bench.environment));
    ASSERT_EQ(bench.shown.size(), 1u);
    EXPECT_EQ(bench.shown[0].text, "Library /nowhere/a.kvl does not exist.");
    EXPECT_EQ(bench.shown[0].caption, "Library Does Not Exist");
    EXPECT_FALSE(Frame());
}

TEST_F(WindowPainterTest, PanesAreAsTheyWereLeft)
{
    bench.Choose(CommandId::ShellNew);
    Rect const first = GetWindowRect(Properties());
    ASSERT_FALSE(first.IsEmpty());
    // Two pixels left of the property view lies the bar between the panes, so dragging from there
    // moves the view's left edge.
    Point const divider { first.left - 2, first.Centre().y };
    bench.Drag(divider, divider - Point { 100, 0 });
    Rect const left = GetWindowRect(Properties());
    EXPECT_NEAR(left.left, first.left - 100, 5);

    bench.Choose(CommandId::ShellNew); // beside the first, which has not been closed yet
    EXPECT_EQ(GetWindowRect(Properties()), first);
    // The second painter is in front and closes first, with its panes untouched; the first closes
    // last, with the moved bar, and it is this one that the next painter follows.
    bench.Choose(CommandId::FileClose);
    bench.Choose(CommandId::FileClose);
    EXPECT_FALSE(Frame());
    bench.Choose(CommandId::ShellNew);
    EXPECT_NEAR(GetWindowRect(Properties()).left, left.left, 10); // shares are kept in per cent
}

TEST_F(WindowPainterTest, AClosedViewComesBackFromTheMenu)
{
    bench.Choose(CommandId::ShellNew);
    Rect const first = GetWindowRect(Layout());
    EXPECT_EQ(sysGetButtonState(bench.environment, Frame(), CommandId::ShowLayout), ButtonState::disabled);
    // Only the view goes, not its frame, so the command below has a painter to bring it back to.
    DestroyWindow(Layout());
    bench.Choose(CommandId::ShowLayout);
    EXPECT_EQ(GetWindowRect(Layout()), first);
}

// Its own keys would do something that nobody sees, and the layout would take what is typed next.
TEST_F(WindowPainterTest, AScriptIsLeftAloneByTheStyleBar)
{
    bench.Choose(CommandId::ShellNew);
    Window const layout = Layout();
    auto const stateOfBold
        = [&] { return sysGetButtonState(bench.environment, Frame(), CommandId::StyleBold); };
    Window size;
    // The bar is not known by name: the children of the main window are tried from the top until
    // one has the size field.
    for (Window bar = GetTopWindow(bench.environment.mainWindow); bar && !size;
         bar = GetWindow(bar, GW_HWNDNEXT))
        size = GetDlgItem(bar, CommandId::StyleFontSize);
    bench.Click(GetWindowRect(size).TopLeft() + Point { 10, 10 });
    bench.Type("17");
    Rect const place = GetWindowRect(layout);
    // The tabs lie just under the layout. Both places are worked out while it is still visible and
    // its rectangle can be relied on.
    Point const tabOfLayout { place.left + 10, place.bottom + 8 },
        tabOfScript = tabOfLayout + Point { 57, 0 };
    bench.Click(tabOfScript);
    EXPECT_FALSE(IsWindowVisible(layout));
    for (int const key : { 'B', 'U' }) {
        bench.Key(key, Bench::control);
        EXPECT_FALSE(IsWindowVisible(layout)) << key;
    }
    EXPECT_EQ(stateOfBold(), ButtonState::disabled);
    bench.Click(tabOfLayout);
    EXPECT_EQ(stateOfBold(), ButtonState::normal);
    EXPECT_EQ(GetWindowText(size), "17");
}

TEST_F(WindowPainterTest, AnAbandonedDragLeavesAllAsItWas)
{
    bench.Choose(CommandId::ShellNew);
    bench.Choose(CommandId::ToolCommandButton);
    Point const button = GetWindowRect(Layout()).TopLeft() + Point { 50, 50 };
    bench.Click(button);
    auto const& panes = bench.mainWindow.GetStatusLine().GetPanes();
    // A copy, while panes refers to the live ones, so that comparing the two shows what the drag
    // has changed.
    auto const before = panes;
    for (int const key : { int { VK_ESCAPE }, int { 'A' } }) { // a letter goes to the text of the button
        bench.Press(button + Point { 5, 5 });
        bench.Move(button + Point { 95, 95 });
        EXPECT_NE(panes, before);
        bench.Key(key);
        EXPECT_EQ(panes, before) << key;
        // The drag is already over, so letting the button go at the far place must not carry it
        // out after all.
        bench.Release(button + Point { 95, 95 });
        EXPECT_EQ(panes, before) << key;
    }
}

TEST_F(WindowPainterTest, ADamagedLayoutIsReplaced)
{
    for (char const* const stored : { "", "KVTV{0 KVTB{1 WSL{0 }WSS{0 40%", "KVTV{0 KVPL{0 0}-5 WSL{0 }900 }",
             "KVTV{0 KVTR{0 WSL{0 }50 XYZ{9 }50 }70 KVPL{0 0}30 }" }) {
        sysSetSetting(bench.environment, "Layout\\Default", "Window", stored);
        bench.Choose(CommandId::ShellNew);
        // More than 100 pixels for both shows that neither view is missing or squeezed to a strip.
        EXPECT_GT(GetWindowRect(Layout()).Width(), 100) << stored;
        EXPECT_GT(GetWindowRect(Properties()).Width(), 100) << stored;
        bench.Choose(CommandId::FileClose);
    }
}

}
