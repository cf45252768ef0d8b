/*
 * Drives a menu bar, a tracked popup and an accelerator table with simulated keys and mouse input,
 * and mostly checks what the owner window was told against a line of text. The fixture adds the
 * resource tables before it loads menu 1 from them, gives the window the focus and empties the
 * log. Input then goes through the bench to the window, and OwnerProcedure appends what arrives to
 * the shared string heard.
 */
#include "platform/drawing/Drawing.h"
#include "platform/windows/Input.h"
#include "platform/windows/MessageLoop.h"
#include "platform/windows/Resources.h"
#include "platform/windows/desktop/Bench.h"
#include "platform/windows/menus/Menus.h"

#include <gtest/gtest.h>

namespace {

// The first number is the depth: rows that follow with a greater one are the items of a popup, so
// One and Two belong to Recent. A popup is known by its position, not by a command, and the row
// with the empty text counts too, which puts Recent at position 3 of File.
constexpr MenuItemResource barRows[] = {
    { 0, 0, "&File" },
    { 1, 11, "&New", MF_GRAYED },
    { 1, 12, "&Open...\tCtrl+O" },
    { 1, 0, "" },
    { 1, 0, "&Recent" },
    { 2, 13, "&One" },
    { 2, 14, "&Two" },
    { 0, 0, "&Edit" },
    { 1, 21, "Cu&t" },
    { 1, 22, "&Wrap", MF_CHECKED },
    { 1, 23, "Trim" },
    { 1, 24, "Join" },
    { 0, 0, "&\xD6l" },
    { 1, 41, "&Oil" },
    { 1, 42, "&\xC4ndern" },
    { 1, 43, "&. last" },
};
constexpr MenuResource menus[] = { { 1, barRows } };
constexpr AcceleratorResource keyRows[]
    = { { FCONTROL, 'N', 11 }, { FCONTROL, 'O', 12 }, { 0, VK_DELETE, 99 } };
constexpr AcceleratorTableResource keys[] = { { 1, keyRows } };
ResourceTables const tables { .menus = menus, .accelerators = keys };

std::string heard; // what the owner was told, in order

void Hear(std::string const& what) { heard += (heard.empty() ? "" : ", ") + what; }

// Writes down the message first and then leaves it to DefWindowProc, so the menu works as it would
// without the listening.
LRESULT OwnerProcedure(Window window, unsigned message, WPARAM wParam, LPARAM lParam)
{
    bool const isGrey = HIWORD(wParam) & MF_GRAYED, isPopup = HIWORD(wParam) & MF_POPUP;
    switch (message) {
    case WM_INITMENU:
        Hear("menu");
        break;
    case WM_INITMENUPOPUP:
        Hear("popup " + std::to_string(lParam));
        break;
    case WM_MENUSELECT:
        // The test for 0xFFFF has to come first: that value has the bits of MF_POPUP and MF_GRAYED
        // set as well, and the end of the menu would be written as a popup. For a popup the low
        // word is its position, otherwise the command: Recent gives "on popup 3", One gives "on
        // 13".
        Hear(HIWORD(wParam) == 0xFFFF ? "closed"
                                      : (isPopup         ? "on popup "
                                                : isGrey ? "on grey "
                                                         : "on ")
                    + std::to_string(LOWORD(wParam)));
        break;
    case WM_COMMAND:
        Hear("command " + std::to_string(wParam));
        break;
    case WM_LBUTTONDOWN:
        Hear("pressed");
        break;
    case WM_KEYDOWN:
        if (wParam != VK_CONTROL && wParam != VK_SHIFT)
            Hear("key " + std::to_string(wParam));
        break;
    }
    return DefWindowProc(window, message, wParam, lParam);
}

class MenuTest : public testing::Test {
protected:
    MenuTest()
    {
        AddResources(tables);
        RegisterClass(
            { .name = "owner", .procedure = OwnerProcedure, .background = GetSysColorBrush(COLOR_WINDOW) });
        owner = CreateWindowEx(
            0, "owner", "Owner", WS_OVERLAPPEDWINDOW | WS_VISIBLE, 100, 100, 400, 300, {}, LoadMenu(1));
        SetFocus(owner);
        bench.Run();
        heard.clear();
    }
    ~MenuTest() override
    {
        DestroyWindow(owner);
        UnregisterClass("owner");
        RemoveResources(tables);
    }

    Bench bench;
    Window owner;
};

// The cases run one after the other on the same window, so each has to end with its menu closed
// and the focus back at the owner, or the next one starts wrong.
TEST_F(MenuTest, TheOwnerHearsOfEveryStep)
{
    struct {
        char const* what;
        std::function<void(Bench&, Rect bar)> use;
        char const* heard;
    } const cases[] = {
        { "F10 and arrows",
            [](Bench& b, Rect) {
                for (int const key : { VK_F10, VK_DOWN, VK_DOWN, VK_RETURN })
                    b.Key(key);
            },
            "menu, on popup 0, popup 0, on grey 11, on 12, closed, command 12" },
        { "letters down to a nested popup",
            [](Bench& b, Rect) {
                b.Key('F', Bench::alt);
                b.Key('R');
                b.Key('T');
            },
            "menu, on popup 0, popup 0, on grey 11, on popup 3, popup 3, on 13, on 14, closed, command 14" },
        { "letters of items without a mark, and one that a mark comes before",
            [](Bench& b, Rect) {
                // Join has no mark, so its first letter counts. Trim begins with T, but the mark
                // in Cut goes before it. Cut is already selected when T comes, so "on 21" appears
                // once.
                b.Key('E', Bench::alt);
                b.Key('J');
                b.Key('E', Bench::alt);
                b.Key('T');
            },
            "menu, on popup 1, popup 1, on 21, on 24, closed, command 24, "
            "menu, on popup 1, popup 1, on 21, closed, command 21" },
        { "umlauts, and a key with the code of a full stop",
            [](Bench& b, Rect) {
                for (char const* const letter : { "\xE4", "." }) {
                    InputKey(VK_MENU, true);
                    b.Type("\xF6");
                    InputKey(VK_MENU, false);
                    // The key code of Delete is 0x2E, which is also the character code of the full
                    // stop. It must not choose the item marked with one, or the first round would
                    // end with command 43 instead of 42.
                    b.Key(VK_DELETE);
                    b.Type(letter);
                }
            },
            "menu, on popup 2, popup 2, on 41, on 42, closed, command 42, "
            "menu, on popup 2, popup 2, on 41, on 43, closed, command 43" },
        { "the key of F on a keyboard with another alphabet",
            [](Bench& b, Rect) {
                InputKey(VK_MENU, true);
                InputKey('F', true);
                InputText("\xE0");
                b.Run();
                InputKey('F', false);
                InputKey(VK_MENU, false);
                b.Key(VK_MENU);
            },
            "menu, on popup 0, popup 0, on grey 11, closed" },
        { "arrows to the next menu, Escape step by step",
            [](Bench& b, Rect) {
                b.Key('F', Bench::alt);
                for (int const key : { VK_RIGHT, VK_ESCAPE, VK_ESCAPE })
                    b.Key(key);
            },
            "menu, on popup 0, popup 0, on grey 11, on popup 1, popup 1, on 21, on popup 1, closed" },
        { "a shortcut instead of the letter",
            [](Bench& b, Rect) {
                b.Key('F', Bench::alt);
                b.Key('R', Bench::control);
            },
            "menu, on popup 0, popup 0, on grey 11, closed, key 82" },
        { "a grey item does nothing",
            [](Bench& b, Rect) {
                b.Key('F', Bench::alt);
                b.Key(VK_RETURN);
                b.Key(VK_MENU);
            },
            "menu, on popup 0, popup 0, on grey 11, closed" },
        { "pressed on File, pulled over Edit to Cut",
            [](Bench& b, Rect bar) {
                b.Press({ bar.left + 10, bar.top + 5 });
                b.Move({ bar.left + 45, bar.top + 5 });
                b.Move({ bar.left + 45, bar.bottom + 12 });
                b.Release({ bar.left + 45, bar.bottom + 12 });
            },
            "menu, on popup 0, popup 0, on popup 1, popup 1, on 21, closed, command 21" },
        { "everything is clicked twice",
            [](Bench& b, Rect bar) {
                // The second click of each pair leaves no entry: it neither closes Edit again nor
                // reaches the owner as "pressed" after Cut has closed the menu.
                b.DoubleClick({ bar.left + 45, bar.top + 5 });
                b.DoubleClick({ bar.left + 45, bar.bottom + 12 });
            },
            "menu, on popup 1, popup 1, on 21, closed, command 21" },
        { "left by a click that the window gets",
            [](Bench& b, Rect bar) {
                b.Click({ bar.left + 10, bar.top + 5 });
                b.Click({ bar.right - 5, bar.bottom + 100 });
            },
            "menu, on popup 0, popup 0, closed, pressed" },
    };
    for (auto const& c : cases) {
        Rect const window = GetWindowRect(owner);
        int const clientTop = ClientToScreen(owner, {}).y;
        c.use(bench, { window.left + 4, clientTop - 19, window.right - 4, clientTop });
        EXPECT_EQ(heard, c.heard) << c.what;
        EXPECT_EQ(GetFocus(), owner) << c.what;
        heard.clear();
    }
}

// The desktop uses Alt, too, and does not tell all that is pressed with it.
TEST_F(MenuTest, AltAloneOpensNoMenu)
{
    // Windows itself would go to the bar after Alt, and E would then open Edit. Here E arrives as
    // an ordinary key, code 69.
    bench.Key(VK_MENU);
    bench.Key('E');
    EXPECT_EQ(heard, "key 69");
}

TEST_F(MenuTest, ATrackedPopupGivesItsCommandAfterItHasClosed)
{
    Menu const popup = GetSubMenu(GetMenu(owner), 0);
    // The answer has to be set beforehand, as TrackPopupMenu comes back only after the popup has
    // closed. The command is still waiting then and arrives in the next Run, hence "returned"
    // before "command 13".
    bench.AnswerMenu(13);
    TrackPopupMenu(popup, TPM_RIGHTBUTTON, { 300, 300 }, owner);
    Hear("returned");
    bench.Run();
    EXPECT_EQ(heard, "menu, popup 0, on popup 3, popup 3, on 13, closed, returned, command 13");

    bench.AnswerMenu(0);
    EXPECT_EQ(TrackPopupMenu(popup, TPM_RETURNCMD, { 1020, 760 }, owner), 0);
}

TEST_F(MenuTest, AnotherProgramInFrontClosesThem)
{
    bench.Key(VK_F10);
    bench.Key(VK_DOWN);
    EXPECT_TRUE(GetCapture());
    InputOtherProgram();
    bench.Run();
    EXPECT_FALSE(GetCapture());
    EXPECT_TRUE(heard.ends_with("closed")) << heard;
}

TEST_F(MenuTest, KeysCountWithTheirModifiers)
{
    AcceleratorTable const table = LoadAccelerators(1);
    std::vector<int> commands;
    SetMessageFilter([&](Message const& message) {
        if (message.message == WM_KEYDOWN)
            commands.push_back(CommandOfKey(table, message));
        return false;
    });
    bench.Key('O', Bench::control);
    bench.Key('O', Bench::control | Bench::shift);
    bench.Key(VK_DELETE);
    // The filter refers to variables of this test and must be gone before they are.
    SetMessageFilter(nullptr);
    std::erase(commands, 0); // Ctrl and Shift are keys, too
    // Ctrl+O gives 12, but with Shift added it gives 0, since the modifiers have to match exactly.
    EXPECT_EQ(commands, (std::vector { 12, 99 }));
}

TEST_F(MenuTest, ABarShowsNoShortcuts)
{
    auto const pictureWith = [&](char const* text) {
        // Each picture removes its item again, so both start from the same bar and differ only if
        // the part after the tab is drawn or takes up room.
        AppendMenu(GetMenu(owner), MF_STRING, 31, text);
        DrawMenuBar(owner);
        bench.Run();
        auto const picture = bench.Screen();
        DeleteMenu(GetMenu(owner), 31, MF_BYCOMMAND);
        return picture;
    };
    EXPECT_EQ(pictureWith("&Go\tCtrl+G"), pictureWith("&Go"));
}

TEST_F(MenuTest, ItemsAreFoundByCommandThroughAllPopups)
{
    Menu const menu = LoadMenu(1);
    EXPECT_EQ(EnableMenuItem(menu, 14, MF_GRAYED), static_cast<int>(MF_ENABLED));
    EXPECT_EQ(EnableMenuItem(menu, 14, MF_ENABLED), static_cast<int>(MF_GRAYED));
    EXPECT_EQ(EnableMenuItem(menu, 77, MF_ENABLED), -1);
    EXPECT_EQ(GetMenuString(menu, 12, MF_BYCOMMAND), "&Open...\tCtrl+O");
    // Command 14 is inside Recent, so the new item goes in there, in front of it, at position 1.
    EXPECT_TRUE(InsertMenu(menu, 14, MF_STRING, 15, "Between"));
    Menu const recent = GetSubMenu(GetSubMenu(menu, 0), 3);
    EXPECT_EQ(GetMenuItemID(recent, 1), 15);
    // Deleting the item destroys its popup as well, so the handle dies and command 14 is no longer
    // found.
    EXPECT_TRUE(DeleteMenu(GetSubMenu(menu, 0), 3, MF_BYPOSITION));
    EXPECT_FALSE(IsMenu(recent));
    EXPECT_FALSE(GetMenuState(menu, 14, MF_BYCOMMAND));
    DestroyMenu(menu);
    EXPECT_FALSE(LoadMenu(5));
}

}
