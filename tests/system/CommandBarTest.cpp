#include "platform/system/CommandBar.h"

#include <gtest/gtest.h>

#include "platform/windows/Bench.h"
#include "platform/windows/Input.h"
#include "platform/windows/Windows.h"

namespace {

class Frame final : public ShellWindow {
public:
    Frame()
        : ShellWindow({ .className = "CommandBarTest",
            .style = WS_POPUP | WS_VISIBLE,
            .rect = Rect { 0, 0, 400, 100 } })
    {
    }

    std::vector<int> chosen;

private:
    LRESULT OnMessage(unsigned message, WPARAM wParam, LPARAM lParam) override
    {
        if (message == WM_COMMAND)
            chosen.push_back(static_cast<int>(wParam));
        return ShellWindow::OnMessage(message, wParam, lParam);
    }
};

class CommandBarTest : public testing::Test {
protected:
    static constexpr int undo = 1258, bold = 1084; // one stands in the menu

    CommandBarTest()
    {
        MoveWindow(bar.GetHandle(), 0, 0, 400, CommandBar::height);
        bar.SetCommands(commands, { { undo, undo }, CommandBar::separator, { bold, bold } });
    }

    static Menu MakeMenu()
    {
        Menu const menu = CreateMenu(), popup = CreatePopupMenu();
        AppendMenu(menu, MF_POPUP, popup, "&Edit");
        AppendMenu(popup, MF_GRAYED, undo, "&Undo");
        return menu;
    }

    Point ButtonOf(int command)
    {
        for (int x = 0; x < 400; ++x) {
            if (bar.CommandAt({ x, 12 }) == command)
                return { x + 5, 12 };
        }
        return { -1, -1 };
    }

    Bench bench;
    Menu const menu = MakeMenu();
    Commands commands { menu, ButtonState::disabled };
    Frame frame;
    CommandBar bar { frame.GetHandle() };
};

TEST_F(CommandBarTest, ButtonAndMenuItemShareOneState)
{
    for (int const command : { undo, bold }) {
        EXPECT_EQ(commands.GetState(command), ButtonState::disabled);
        bench.Click(ButtonOf(command));
        EXPECT_TRUE(frame.chosen.empty());
    }
    EnableMenuItem(menu, undo, MF_ENABLED);
    commands.SetState(bold, ButtonState::pressed);
    bar.Refresh();
    bench.Click(ButtonOf(undo));
    bench.Click(ButtonOf(bold));
    EXPECT_EQ(frame.chosen, (std::vector { undo, bold }));

    commands.SetState(undo, ButtonState::disabled);
    EXPECT_TRUE(*GetMenuState(menu, undo, MF_BYCOMMAND) & MF_GRAYED);
    commands.SetState(undo, ButtonState::pressed);
    EXPECT_EQ(*GetMenuState(menu, undo, MF_BYCOMMAND) & (MF_GRAYED | MF_CHECKED), unsigned { MF_CHECKED });
}

TEST_F(CommandBarTest, ReleasingElsewhereChoosesNothing)
{
    commands.SetState(undo, ButtonState::normal);
    bar.Refresh();
    bench.Drag(ButtonOf(undo), { 300, 80 });
    EXPECT_TRUE(frame.chosen.empty());
    EXPECT_FALSE(GetCapture());
}

}
