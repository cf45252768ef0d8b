/*
 * Checks a bar of command buttons with simulated mouse input: which clicks reach the owning
 * window, how button and menu states follow each other, and what happens to buttons that do not
 * fit. The bar reports a choice to its owner as WM_COMMAND, and the owner here records it. States
 * live in a Commands object tied to a menu, which the bar shows; after a change from outside the
 * tests call Refresh before they click.
 */
#include "platform/system/frame/CommandBar.h"

#include "platform/development/CommandIds.h"
#include "platform/system/frame/Palette.h"
#include "platform/windows/Input.h"
#include "platform/windows/Windows.h"
#include "platform/windows/desktop/Bench.h"

#include <gtest/gtest.h>

namespace {

// Owner of the bar. It keeps the commands in the order they arrive, repeated ones included, so a
// test can compare the whole sequence.
class Frame final : public HeldWindow {
public:
    Frame()
        : HeldWindow({ .className = "CommandBarTest",
            .style = WS_POPUP | WS_VISIBLE,
            .rect = Rect { 0, 0, 400, 100 } })
    {
    }

    std::vector<int> chosen;
    // Runs while WM_COMMAND is still being handled, so a test can change the bar in the middle of
    // a click.
    std::function<void(int command)> onCommand;

private:
    LRESULT OnMessage(unsigned message, WPARAM wParam, LPARAM lParam) override
    {
        if (message == WM_COMMAND) {
            chosen.push_back(static_cast<int>(wParam));
            if (onCommand)
                onCommand(chosen.back());
        }
        return HeldWindow::OnMessage(message, wParam, lParam);
    }
};

class CommandBarTest : public testing::Test {
protected:
    CommandBarTest()
    {
        MoveWindow(bar.GetHandle(), 0, 0, 400, CommandBar::height);
        bar.SetCommands(commands,
            { { CommandId::EditUndo, CommandId::EditUndo }, CommandBar::separator,
                { CommandId::StyleBold, CommandId::StyleBold } });
    }

    // Only EditUndo has a menu item. StyleBold has none, so its state is kept without the help of
    // a menu.
    static Menu MakeMenu()
    {
        Menu const menu = CreateMenu(), popup = CreatePopupMenu();
        AppendMenu(menu, MF_POPUP, popup, "&Edit");
        AppendMenu(popup, MF_GRAYED, CommandId::EditUndo, "&Undo");
        return menu;
    }

    // Looks along the row y = 12 for the first point that belongs to the command and goes 5 pixels
    // into the button. The result is { -1, -1 } if the bar doesn't show it.
    Point ButtonOf(int command)
    {
        for (int x = 0; x < 400; ++x) {
            if (bar.CommandAt({ x, 12 }) == command)
                return { x + 5, 12 };
        }
        return { -1, -1 };
    }

    // The order matters, since members are built from top to bottom: commands needs the menu, and
    // bar needs the window handle of frame.
    Bench bench;
    Menu const menu = MakeMenu();
    Commands commands { menu, ButtonState::disabled };
    Frame frame;
    int arrowPresses = 0;
    CommandBar bar { frame.GetHandle(), [this] { ++arrowPresses; } };
};

TEST_F(CommandBarTest, ButtonAndMenuItemShareOneState)
{
    for (int const command : { CommandId::EditUndo, CommandId::StyleBold }) {
        EXPECT_EQ(commands.GetState(command), ButtonState::disabled);
        bench.Click(ButtonOf(command));
        EXPECT_TRUE(frame.chosen.empty());
    }
    // One command is enabled through the menu and the other through Commands; both must make their
    // button work.
    EnableMenuItem(menu, CommandId::EditUndo, MF_ENABLED);
    commands.SetState(CommandId::StyleBold, ButtonState::pressed);
    bar.Refresh();
    bench.Click(ButtonOf(CommandId::EditUndo));
    bench.Click(ButtonOf(CommandId::StyleBold));
    EXPECT_EQ(frame.chosen, (std::vector<int> { CommandId::EditUndo, CommandId::StyleBold }));

    commands.SetState(CommandId::EditUndo, ButtonState::disabled);
    EXPECT_TRUE(*GetMenuState(menu, CommandId::EditUndo, MF_BYCOMMAND) & MF_GRAYED);
    commands.SetState(CommandId::EditUndo, ButtonState::pressed);
    // Pressing a disabled command must also take away the grey, so both flags are looked at and
    // only the check mark may remain.
    EXPECT_EQ(*GetMenuState(menu, CommandId::EditUndo, MF_BYCOMMAND) & (MF_GRAYED | MF_CHECKED),
        unsigned { MF_CHECKED });
}

TEST_F(CommandBarTest, ReleasingElsewhereChoosesNothing)
{
    commands.SetState(CommandId::EditUndo, ButtonState::normal);
    bar.Refresh();
    bench.Drag(ButtonOf(CommandId::EditUndo), { 300, 80 });
    EXPECT_TRUE(frame.chosen.empty());
    // The bar must give the mouse back even if nothing was chosen.
    EXPECT_FALSE(GetCapture());
}

TEST_F(CommandBarTest, ASecondClickGoesOnButMeansNothingElse)
{
    using namespace CommandId;
    Commands others { menu, ButtonState::normal }; // of the painter behind
    commands.SetState(EditUndo, ButtonState::normal);
    for (int const command : { StyleBold, EditCut, MenuItemDelete, FileClose })
        commands.SetState(command, ButtonState::normal);
    std::vector<BarCommand> const tools { { EditUndo }, { StyleBold }, { EditCut }, { MenuItemDelete },
        { FileClose } };
    bar.SetCommands(commands, tools);
    // Replaces the buttons during each click, as a painter may when it reacts to a command; the
    // second click then meets a bar that was set anew.
    frame.onCommand = [&](int command) {
        if (command == StyleBold)
            commands.SetState(StyleBold, ButtonState::pressed);
        bar.SetCommands(command == FileClose ? others : commands, tools);
    };
    for (auto const& tool : tools)
        bench.DoubleClick(ButtonOf(tool.command));
    // Only EditUndo goes on with the second click. StyleBold became pressed by the first, cut and
    // delete must not happen twice, and after FileClose the bar belongs to others, where the click
    // was not meant.
    EXPECT_EQ(frame.chosen,
        (std::vector<int> { EditUndo, EditUndo, StyleBold, EditCut, MenuItemDelete, FileClose }));
}

TEST_F(CommandBarTest, AnArrowStandsForButtonsWithoutRoom)
{
    EXPECT_TRUE(bar.HiddenChoices().empty());
    // At 50 pixels the second button no longer fits and moves behind the arrow, which also answers
    // for its place.
    MoveWindow(bar.GetHandle(), 0, 0, 50, CommandBar::height);
    EXPECT_EQ(ButtonOf(CommandId::StyleBold).x, -1);
    ASSERT_EQ(bar.HiddenChoices().size(), 1);
    EXPECT_EQ(bar.HiddenChoices().front().id, CommandId::StyleBold);
    EXPECT_EQ(bar.PlaceOf(CommandId::StyleBold), bar.ArrowPlace());
    bench.Click(bar.ArrowPlace().Centre());
    EXPECT_EQ(arrowPresses, 1);

    CommandBar alone { frame.GetHandle() }; // nobody would show what it hides
    MoveWindow(alone.GetHandle(), 0, 0, 50, CommandBar::height);
    alone.SetCommands(
        commands, { { CommandId::EditUndo }, { CommandId::StyleBold }, { CommandId::EditCut } });
    EXPECT_TRUE(alone.HiddenChoices().empty());
}

}
