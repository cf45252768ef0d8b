/*
 * Sends keys to the surface and checks three things: which commands reach the painter's window and
 * where typed text goes, how arrow keys move and size the selection, and how Escape takes back a
 * drag. Keys go to the window that has the focus, so the first test sets the focus on the surface
 * before it sends them.
 */
#include "SurfaceBench.h"
#include "platform/development/CommandIds.h"
#include "tests/system/RecordingPainter.h"

class SurfaceKeys
    : public testing::Test
    , protected SurfaceBench { };

TEST_F(SurfaceKeys, PostCommandsAndType)
{
    Place(SystemType::CommandButton, { 20, 20 });
    Place(SystemType::Rectangle, { 20, 60 });
    MainWindow const shell(environment);
    // Stands in as the painter's window and records what is posted to it, so commands are seen but
    // not carried out: cb_1 is still there after Delete.
    RecordingPainter frameOfPainter(environment);
    painter.painterWindow = frameOfPainter.Open();
    painter.selectionList.isFollowed = true;
    for (int const command : { CommandId::EditDelete, CommandId::ShowProperties, CommandId::BringToFront })
        sysSetButtonState(environment, painter.painterWindow, command, ButtonState::normal);
    sysSetStyleText(environment, painter.painterWindow, "Old", true);

    struct {
        int key;
        char const* selected;
        std::vector<WPARAM> posted;
    } const cases[] = {
        { VK_DELETE, "", {} },
        { VK_DELETE, "cb_1", { CommandId::EditDelete } },
        { VK_RETURN, "", { CommandId::ShowProperties } },
        { VK_RETURN, "cb_1", { CommandId::ShowProperties } },
        { VK_F6, "cb_1", {} },
    };
    for (auto const& c : cases) {
        Select(c.selected);
        // Selecting may leave records of its own, so they are dropped before the key is sent.
        frameOfPainter.seen.clear();
        SetFocus(painter.surfaceWindow);
        SendMessage(painter.surfaceWindow, WM_KEYDOWN, c.key); // the menu's keys would take Delete first
        bench.Run();
        EXPECT_EQ(frameOfPainter.Commands(), c.posted) << c.key << " with " << c.selected;
    }

    frameOfPainter.seen.clear();
    // The answer has to wait before Shift+F10 opens the menu.
    bench.AnswerMenu(CommandId::BringToFront);
    bench.Key(VK_F10, Bench::shift);
    EXPECT_EQ(frameOfPainter.Commands(), std::vector<WPARAM> { CommandId::BringToFront });

    struct {
        char const *selected, *text;
    } const texts[] = { { "", "Old" }, { "r_1", "Old" }, { "cb_1 r_1", "Old" }, { "cb_1", "New" } };
    for (auto const& c : texts) {
        Select(c.selected);
        SetFocus(painter.surfaceWindow);
        bench.Type("New");
        EXPECT_EQ(GetWindowText(sysStyleTextBox(environment, painter.painterWindow)), c.text) << c.selected;
    }
}

TEST_F(SurfaceKeys, MoveAndSize)
{
    Place(SystemType::Rectangle, { 40, 40 });
    // 80 units are 20 pixels. The line below gets its other end at 1,20 in the same way.
    Object("r_1").SetPropertyLong(Property::Width, 80);
    Object("r_1").SetPropertyLong(Property::Height, 80);
    Place(SystemType::Line, { 3, 50 });
    Object("ln_1").SetPropertyLong(Property::EndX, 4);
    Object("ln_1").SetPropertyLong(Property::EndY, 80);
    Undo().Clear();
    struct {
        char const* selected;
        bool grid;
        int key;
        unsigned keys;
        char const* objects;
    } const cases[] = {
        { "r_1", false, VK_LEFT, Bench::none, "r_1* 39,40 20x20; ln_1 3,50 1x20; " },
        { "r_1", true, VK_DOWN, Bench::none, "r_1* 39,48 20x20; ln_1 3,50 1x20; " },
        { "r_1", true, VK_RIGHT, Bench::shift, "r_1* 39,48 28x20; ln_1 3,50 1x20; " },
        { "r_1", true, VK_LEFT, Bench::shift, "r_1* 39,48 20x20; ln_1 3,50 1x20; " },
        { "r_1", true, VK_LEFT, Bench::shift, "r_1* 39,48 20x20; ln_1 3,50 1x20; " }, // as small as can be
        { "r_1 ln_1", false, VK_LEFT, Bench::none, "r_1* 38,48 20x20; ln_1* 2,50 0x20; " },
        { "r_1 ln_1", false, VK_LEFT, Bench::none, "r_1* 38,48 20x20; ln_1* 2,50 0x20; " }, // at the edge
        { "ln_1", false, VK_DOWN, Bench::shift, "r_1 38,48 20x20; ln_1* 2,50 0x21; " },
    };
    for (auto const& c : cases) {
        Select(c.selected);
        painter.grid.on = c.grid;
        bench.Key(c.key, c.keys);
        EXPECT_EQ(Objects(), c.objects) << c.key;
    }
    // Takes back just the last key, which moved the end of the line from 20 to 21.
    Undo().Undo();
    EXPECT_EQ(Objects(), "r_1 38,48 20x20; ln_1* 2,50 0x20; ");
}

TEST_F(SurfaceKeys, EscapeEndsADrag)
{
    Place(SystemType::CommandButton, { 50, 50 });
    auto const objects = Objects();
    auto const before = bench.Screen();
    // The presses hit the button itself, its corner, the right edge of the window and the bare
    // ground: a move, a sizing, a pull at the window and a band.
    for (Point const at : { Point { 70, 60 }, { 51, 51 }, { 399, 100 }, { 200, 200 } }) {
        bench.Press(At(at.x, at.y));
        bench.Move(At(at.x + 30, at.y + 30));
        // Makes sure that the drag had begun to show, or the comparison after Escape would prove
        // nothing.
        EXPECT_NE(bench.Screen(), before);
        bench.Key(VK_ESCAPE);
        // The button is let go only after Escape, and this must not finish the drag after all.
        bench.Release(At(at.x + 30, at.y + 30));
        EXPECT_FALSE(GetCapture());
        Select("cb_1"); // a band begins with nothing
        bench.Run();
        EXPECT_EQ(Objects(), objects);
        EXPECT_EQ(bench.Screen(), before) << at.x;
    }
}
