/*
 * Checks how commands travel between the shell and its painters, whether they come from a menu, a
 * key, a tool button or a message sent directly. Recording painters note the messages they get and
 * can be given an answer for a message, so the tests compare the command numbers that arrived with
 * those expected. Changes of state are handled when the bench runs, which is why tests run it
 * between setting a state and using it. The later tests open several painters to check that states
 * stay apart and that saving or closing everything treats each one properly.
 */
#include "platform/development/CommandIds.h"
#include "platform/gridsheet/Grid.h"
#include "tests/system/RecordingPainter.h"

#include <deque>

namespace {

using Ids = std::vector<WPARAM>;

class PainterCommandsTest : public PainterTest {
protected:
    PainterCommandsTest()
    {
        // An ASSERT cannot be used in a constructor because it returns from the function, so a
        // failure is merely noted here and the test goes on.
        EXPECT_TRUE(painter.Open());
        bench.Run();
    }

    // Reads by position, since separators have no command number. They appear as empty texts,
    // which lets the expected lists check the grouping, too.
    std::vector<std::string> Texts(Menu menu)
    {
        std::vector<std::string> texts;
        for (int i = 0; i < GetMenuItemCount(menu); ++i)
            texts.push_back(GetMenuString(menu, i, MF_BYPOSITION));
        return texts;
    }

    // Which of the tool buttons of a command can be pressed: found by the hint that it shows.
    void ClickButton(int command)
    {
        // Goes through the children of the main window and moves the mouse over each command bar
        // in steps of 5 pixels until the status line shows the wanted hint. A grey button shows
        // its hint as well, so it is found and pressed like one that is enabled.
        for (Window bar = GetTopWindow(environment.mainWindow); bar; bar = GetWindow(bar, GW_HWNDNEXT)) {
            for (int x = 0; GetClassName(bar) == "KorvaneCommandBar" && x < 1000; x += 5) {
                bench.Move(ClientToScreen(bar, { x, 14 }));
                if (mainWindow.GetStatusLine().GetText() == Commands::HintOf(command))
                    return bench.Click(ClientToScreen(bar, { x, 14 }));
            }
        }
        // Reached when no bar has shown the hint. The test goes on, but a missing button can't
        // pass for a grey one.
        ADD_FAILURE() << "no button for " << command;
    }

    RecordingPainter painter { environment };
};

TEST_F(PainterCommandsTest, MenusOfPainterAndShellAreOne)
{
    // A maximised painter puts its system menu in front of the others in the menu bar. Restoring
    // it first makes File number 0 and Format number 4.
    ShowWindow(painter.Frame(), SW_RESTORE);
    Menu const bar = painter.GetMenu();
    EXPECT_EQ(Texts(bar),
        (std::vector<std::string> { "&File", "&Edit", "&Insert", "&View", "F&ormat", "&Design", "&Window" }));
    EXPECT_EQ(Texts(GetSubMenu(bar, 0)),
        (std::vector<std::string> { "&New", "&Open", "Li&brary...", "&Database...", "", "&Close\tCtrl+W",
            "&Save\tCtrl+S", "Save &As ...", "Save A&ll", "", "&Print\tCtrl+P", "Prin&t Script", "",
            "E&xit\tAlt+F4" }));
    EXPECT_EQ(Texts(GetSubMenu(bar, 4)).back(), "&Tab Order");
    // Now the system menu takes position 0, so the same Format menu has moved from 4 to 5.
    ShowWindow(painter.Frame(), SW_MAXIMIZE);
    EXPECT_EQ(Texts(GetSubMenu(bar, 5)).back(), "&Tab Order");

    // This one opens maximised, hence its File menu is at position 1. Its menu resource gives Save
    // no key and has no Save All, and the shell must not add them.
    RecordingPainter withoutMarks(environment);
    withoutMarks.record.menu = 6180;
    ASSERT_TRUE(withoutMarks.Open());
    EXPECT_EQ(Texts(GetSubMenu(withoutMarks.GetMenu(), 1)),
        (std::vector<std::string> { "&New", "&Open", "Li&brary...", "&Database...", "", "&Close\tCtrl+W",
            "&Save", "Save &As ...", "&Print", "", "E&xit\tAlt+F4" }));
}

TEST_F(PainterCommandsTest, MenuItemKeyAndButtonAreGreyTogether)
{
    struct Case {
        int command, key;
        unsigned keys;
    };
    constexpr Case cases[] = { { CommandId::EditCut, 'X', Bench::control },
        { CommandId::FileSave, 'S', Bench::control }, { CommandId::ScriptEdit, 'K', Bench::control },
        { CommandId::AlignTextLeft, 'L', Bench::control | Bench::shift } };
    // The state can be set through the menu or through the button. Both have to end in the same
    // state, so the whole check runs once with each.
    auto const byMenu = [&](int command, bool isOn) {
        EnableMenuItem(painter.GetMenu(), command, isOn ? MF_ENABLED : MF_GRAYED);
    };
    auto const byButton = [&](int command, bool isOn) {
        sysSetButtonState(
            environment, painter.window, command, isOn ? ButtonState::normal : ButtonState::disabled);
    };
    for (Case const& each : cases) {
        for (std::function<void(int, bool)> const& set :
            { std::function<void(int, bool)>(byMenu), std::function<void(int, bool)>(byButton) }) {
            // Grey comes first, so the second round also proves that a command can be enabled
            // again.
            for (bool const isOn : { false, true }) {
                painter.seen.clear();
                set(each.command, isOn);
                // Lets the new state reach the buttons before key and button are tried.
                bench.Run();
                bench.Key(each.key, each.keys);
                ClickButton(each.command);
                if (isOn)
                    bench.Choose(each.command);
                auto const id = static_cast<WPARAM>(each.command);
                // When the command is on, the key, the button and the menu item send it once each,
                // which makes three. When it is off, the key and the button must send nothing.
                EXPECT_EQ(painter.Commands(), isOn ? Ids({ id, id, id }) : Ids()) << id;
                // Looks at the menu even when the state was set through the button, because the
                // two share it.
                EXPECT_EQ(*GetMenuState(painter.GetMenu(), each.command, MF_BYCOMMAND) & MF_GRAYED,
                    isOn ? 0U : MF_GRAYED);
            }
        }
    }
}

TEST_F(PainterCommandsTest, GoToThePainterUnlessTheyAreTheShellsOwn)
{
    // Expects the second parameter of the message unchanged and gives an answer that can be
    // recognised, so both directions are checked: 77 has to arrive and 5 has to come back.
    painter.answers[WM_COMMAND] = [&](WPARAM command, LPARAM control) -> LRESULT {
        EXPECT_EQ(control, 77);
        return command == CommandId::Preview ? 5 : 0;
    };
    EXPECT_EQ(SendMessage(environment.mainWindow, WM_COMMAND, CommandId::Preview, 77), 5);
    EXPECT_EQ(SendMessage(environment.mainWindow, WM_COMMAND, CommandId::FileSaveAs, 77), 0);
    // Arranging the windows is the shell's own work, so this number must be missing from the
    // painter's commands.
    SendMessage(environment.mainWindow, WM_COMMAND, CommandId::WindowCascade, 77);
    EXPECT_EQ(painter.Commands(), (Ids { CommandId::Preview, CommandId::FileSaveAs }));
}

TEST_F(PainterCommandsTest, TextFieldsKeepTheirKeys)
{
    // Enables everything that is tried below, so that a command that fails to arrive was kept by
    // the text field and not stopped by a grey state.
    for (int const command : { CommandId::EditCut, CommandId::EditCopy, CommandId::EditPaste,
             CommandId::EditDelete, CommandId::EditSelectAll, CommandId::Preview })
        EnableMenuItem(painter.GetMenu(), command, MF_ENABLED);
    struct Case {
        char const* parent;
        Ids commands;
    };
    // In an ordinary field the editing keys stay with the field and just Preview arrives. Inside a
    // grid the painter gets all six, in the order in which the keys are pressed below.
    Case const cases[] = { { "Static", { CommandId::Preview } },
        { gridClass,
            { CommandId::EditCut, CommandId::EditCopy, CommandId::EditPaste, CommandId::EditDelete,
                CommandId::EditSelectAll, CommandId::Preview } } };
    for (Case const& each : cases) {
        Window const parent
            = CreateWindowEx(0, each.parent, "", WS_CHILD | WS_VISIBLE, 0, 0, 200, 50, painter.window);
        // Puts one window between the field and the grid, so looking at the direct parent of the
        // field is not enough to tell the two cases apart.
        Window const cell = CreateWindowEx(0, "Static", "", WS_CHILD | WS_VISIBLE, 0, 0, 200, 50, parent);
        Window const field = CreateWindowEx(0, "Edit", "", WS_CHILD | WS_VISIBLE, 0, 0, 200, 50, cell);
        SetFocus(field);
        painter.seen.clear();
        for (int const key : { 'X', 'C', 'V' })
            bench.Key(key, Bench::control);
        bench.Key(VK_DELETE);
        bench.Key('A', Bench::control);
        bench.Key('P', Bench::control | Bench::shift);
        EXPECT_EQ(painter.Commands(), each.commands) << each.parent;
        DestroyWindow(parent);
    }
}

TEST_F(PainterCommandsTest, StatesAreAskedForOnceAndNeverWithinTheAnswer)
{
    // The answer itself asks for new states and sends another WM_INITMENU to the frame. Neither
    // may start a second round, or the painter would be asked without end.
    painter.answers[WM_INITMENUPOPUP] = [&](WPARAM menu, LPARAM) -> LRESULT {
        EXPECT_EQ(Menu(menu), painter.GetMenu());
        sysUpdateCommandStates(environment, painter.window);
        SendMessage(painter.Frame(), WM_INITMENU, painter.GetMenu());
        return 0;
    };
    painter.seen.clear();
    // A thousand requests leave one question behind, and it is put when the bench runs, not within
    // the calls.
    for (int i = 0; i < 1000; ++i)
        sysUpdateCommandStates(environment, painter.Frame());
    EXPECT_EQ(painter.seen.size(), 0U);
    bench.Run();
    EXPECT_EQ(painter.Count(WM_INITMENU), 1);
    EXPECT_EQ(painter.Count(WM_INITMENUPOPUP), 1);
    EXPECT_EQ(painter.Count(PainterMessage::RefreshToolBars), 0);
    bench.Key('E', Bench::alt); // the popup is one of many, and the message still carries the whole menu
    EXPECT_EQ(painter.Count(WM_INITMENU), 2);
    EXPECT_EQ(painter.Count(WM_INITMENUPOPUP), 2);
}

TEST_F(PainterCommandsTest, ScriptCommandHasTwoNumbers)
{
    EnableMenuItem(painter.GetMenu(), CommandId::ScriptEdit, MF_ENABLED);
    // Changes the number and then changes it back, so the second round starts from a command that
    // was already remapped.
    for (auto const& [former, now] : { std::pair(CommandId::ScriptEdit, CommandId::ScriptEditItem),
             std::pair(CommandId::ScriptEditItem, CommandId::ScriptEdit) }) {
        sysRemapCommand(environment, painter.window, former, now);
        painter.seen.clear();
        bench.Run();
        ClickButton(now);
        bench.Choose(now);
        auto const id = static_cast<WPARAM>(now);
        // The button and the menu item each send the new number once.
        EXPECT_EQ(painter.Commands(), (Ids { id, id }));
    }
}

TEST_F(PainterCommandsTest, EachPainterHasItsOwnStates)
{
    RecordingPainter other(environment, "w_other - Window");
    ASSERT_TRUE(other.Open());
    sysSetButtonState(environment, painter.window, CommandId::EditCut, ButtonState::normal);
    sysSetButtonState(environment, other.window, CommandId::StyleBold, ButtonState::pressed);
    // The cut command was enabled for the first painter alone, so the second one still reports its
    // own disabled state. The pressed style stays just as separate.
    EXPECT_EQ(sysGetButtonState(environment, other.window, CommandId::EditCut), ButtonState::disabled);
    EXPECT_EQ(sysGetButtonState(environment, painter.window, CommandId::StyleBold), ButtonState::normal);
    // The second painter is in front after opening, so the first is fetched through the Window
    // menu before its command is chosen.
    bench.Key('W', Bench::alt);
    bench.Choose(CommandId::WindowOfPainter); // the one that was opened first
    EXPECT_TRUE(sysIsFrameActive(environment, painter.window));
    bench.Choose(CommandId::EditCut);
    EXPECT_EQ(painter.Commands(), Ids { CommandId::EditCut });
    EXPECT_EQ(other.Commands(), Ids());
}

TEST_F(PainterCommandsTest, SaveAllSavesWhatHasChanged)
{
    RecordingPainter other(environment);
    // A deque never moves its elements when it grows at the end, so the painters stay at the
    // addresses at which they were opened.
    std::deque<RecordingPainter> unchanged; // each has a command in the Window menu, too
    other.lists[CommandList::ToolBar] = { CommandId::MenuSave };
    other.record.menu = 7505;
    ASSERT_TRUE(other.Open());
    for (int i = 0; i < 30; ++i)
        ASSERT_TRUE(unchanged.emplace_back(environment).Open());
    // Offers the save command until the painter has received one command, then makes it grey. Its
    // number is the first in the list for the tool bar, as the two painters save with different
    // commands.
    for (RecordingPainter* const changed : { &painter, &other }) {
        changed->answers[WM_INITMENUPOPUP] = [changed](WPARAM menu, LPARAM) -> LRESULT {
            EnableMenuItem(Menu(menu), changed->lists[CommandList::ToolBar].front(),
                changed->Commands().empty() ? MF_ENABLED : MF_GRAYED);
            return 0;
        };
    }
    // The thirty others leave their save command grey and must get nothing, however many windows
    // are passed on the way.
    bench.Choose(CommandId::FileSaveAll);
    EXPECT_EQ(painter.Commands(), Ids { CommandId::FileSave });
    EXPECT_EQ(other.Commands(), Ids { CommandId::MenuSave });
    for (auto const& each : unchanged)
        EXPECT_EQ(each.Commands(), Ids());
}

TEST_F(PainterCommandsTest, SaveAllGoesOnAndThenLeadsToWhatIsRefused)
{
    RecordingPainter other(environment);
    other.record.menu = painter.record.menu;
    other.lists[CommandList::ToolBar] = { CommandId::FileSave };
    ASSERT_TRUE(other.Open());
    EnableMenuItem(painter.GetMenu(), CommandId::FileSave, MF_ENABLED); // and stays so
    EnableMenuItem(other.GetMenu(), CommandId::FileSave, MF_ENABLED);
    // Leaves the save command enabled, which is how the shell can tell that the save was refused.
    // The other painter makes its own grey.
    painter.answers[WM_COMMAND] = [&](WPARAM, LPARAM) -> LRESULT {
        sysSetStatusText(environment, {}, 0, "Refused");
        return 0;
    };
    other.answers[WM_COMMAND] = [&](WPARAM, LPARAM) -> LRESULT {
        EnableMenuItem(other.GetMenu(), CommandId::FileSave, MF_GRAYED);
        sysSetStatusText(environment, {}, 0, "Saved");
        return 0;
    };
    bench.Choose(CommandId::FileSaveAll);
    EXPECT_EQ(other.Commands(), Ids { CommandId::FileSave });
    // The other painter was opened last and so was in front. The shell has to bring the refusing
    // one forward and leave its message on the status line, not "Saved".
    EXPECT_TRUE(sysIsFrameActive(environment, painter.window));
    EXPECT_EQ(mainWindow.GetStatusLine().GetText(), "Refused");
}

TEST_F(PainterCommandsTest, TheShellEndsWhenEveryPainterMayClose)
{
    RecordingPainter other(environment);
    ASSERT_TRUE(other.Open());
    // One painter agrees and the other does not. The shell asks before it closes anything, so even
    // the one that agreed must not receive WM_CLOSE.
    painter.Answers(PainterMessage::MayClose, 1);
    SendMessage(environment.mainWindow, WM_CLOSE); // the other one says no
    EXPECT_TRUE(IsWindow(painter.window) && IsWindow(other.window) && IsWindow(environment.mainWindow));
    EXPECT_EQ(painter.Count(WM_CLOSE), 0);
}

}
