/*
 * Checks the view that holds the painted surface: how it is created and closed, how it scrolls by
 * bars, wheel, keys and selection, and how the surface is sized by dragging its frame. The first
 * test registers its own painter with a ViewBench, while the others start with the surface, view
 * and painter of a SurfaceBench. Positions go through At, which turns a point of the surface into
 * one on the screen, so a change of At(0, 0) tells how far the view has scrolled.
 */
#include "views/WindowLayoutView.h"

#include "ViewBench.h"
#include "controls/ControlFactory.h"
#include "painters/PaintedKinds.h"
#include "platform/development/CommandIds.h"
#include "platform/runtime/controls/AttributeBlock.h"
#include "platform/windows/Input.h"
#include "surface/PaintedSurface.h"
#include "surface/dragging/SurfaceEdge.h"
#include "tests/StartedPainters.h"
#include "tests/surface/SurfaceBench.h"

#include <gtest/gtest.h>

class WindowLayoutViewTest : public testing::Test {
protected:
    TestFrame frame;
    ViewBench bench;
    StartedPainters const started;
};

TEST_F(WindowLayoutViewTest, HoldsThePlaceOfTheSurface)
{
    EXPECT_FALSE(CreateWindowLayoutView(bench.registry, frame, bench.window)); // no object with a layout
    PaintedSurface painter(bench.registry, windowKind);
    // This registration makes the difference between the call above, which gives no view, and the
    // next one.
    bench.registry.RegisterService<PainterRecord>(painter);
    auto const view = CreateWindowLayoutView(bench.registry, frame, bench.window);
    ASSERT_TRUE(view);
    EXPECT_EQ(frame.title, "Layout");
    EXPECT_TRUE(painter.surfaceContainer);

    MoveWindow(view->GetViewWindow(), 10, 10, 290, 190);
    EXPECT_EQ(bench.desktop.Pixel({ 150, 100 }), GetSysColor(COLOR_BTNFACE));
    // The painter hears of the tool, too, and shows it.
    EXPECT_EQ(bench.hub.Notify(NotifyCode::RunCommand, Command { .id = CommandId::ToolCommandButton }),
        Answer::none);
    EXPECT_EQ(painter.tool.command, CommandId::ToolCommandButton);

    DestroyWindow(view->GetViewWindow());
    // The painter outlives the view and must not keep pointing to a container that is gone.
    EXPECT_FALSE(painter.surfaceContainer);
}

namespace {

class SurfaceInView
    : public testing::Test
    , protected SurfaceBench {
protected:
    SurfaceInView()
        : SurfaceBench({ 400, 300 })
    {
    }

    bool IsSeen(char const* name)
    {
        // A control counts as seen only when it lies within the view as a whole; one that is cut
        // off at an edge does not.
        Rect const room = GetWindowRect(view->GetViewWindow()),
                   button = GetWindowRect(Object(name).GetAttributes().window);
        return button.Intersected(room) == button;
    }
};

}

TEST_F(SurfaceInView, IsScrolled)
{
    Point const start = At(0, 0);
    // Each step goes on from the one before, and the table holds the total shift. A line is 4
    // pixels, a page down 80, and a thumb position counts in lines: 30 gives 120, 70 gives 280.
    // The shift is held between 0 and the size of the surface, so the last page stops at 300 and
    // not at 360.
    struct {
        unsigned message;
        int code, across, down;
    } const steps[] = {
        { WM_HSCROLL, SB_LINELEFT, 0, 0 }, { WM_HSCROLL, SB_LINERIGHT, 4, 0 },
        { WM_VSCROLL, SB_PAGEDOWN, 4, 80 }, { WM_VSCROLL, SB_LINEUP, 4, 76 },
        { WM_HSCROLL, static_cast<int>(MAKELONG(SB_THUMBPOSITION, 30)), 120, 76 },
        { WM_HSCROLL, SB_ENDSCROLL, 120, 76 },
        { WM_VSCROLL, static_cast<int>(MAKELONG(SB_THUMBPOSITION, 70)), 120, 280 },
        { WM_VSCROLL, SB_PAGEDOWN, 120, 300 }, // all of it is out of sight
    };
    for (auto const& step : steps) {
        SendMessage(view->GetViewWindow(), step.message, step.code);
        EXPECT_EQ(start - At(0, 0), (Point { step.across, step.down })) << step.code;
    }
    // 400 units are 100 pixels, so a shift of 280 or 300 downwards is no longer possible and falls
    // back to 100; the one across stays.
    Object("w_a").SetPropertyLong(Property::Height, 400);
    EXPECT_EQ(start - At(0, 0), (Point { 120, 100 })) << "it does not get lost when it shrinks";
}

TEST_F(SurfaceInView, IsScrolledByTheWheelOverAnyControl)
{
    Place(SystemType::ListBox, { 20, 20 });
    int const before = At(0, 0).y;
    // The pointer rests on the list box, which could take the wheel for itself; the surface has to
    // move all the same.
    bench.Move(At(40, 40));
    bench.Wheel(-1);
    EXPECT_LT(At(0, 0).y, before);
}

TEST_F(SurfaceInView, FollowsTheKeysToWhatTheySelectAndMove)
{
    Place(SystemType::CommandButton, { 300, 250 });
    Place(SystemType::CommandButton, { 10, 10 });
    painter.grid.on = true;
    // Leaves cb_1 at (300, 250) outside the visible part, so that selecting it must scroll.
    MoveWindow(view->GetViewWindow(), 0, 0, 200, 150);
    EXPECT_FALSE(IsSeen("cb_1"));
    bench.Key(VK_TAB);
    EXPECT_TRUE(IsSeen("cb_1"));
    EXPECT_TRUE(ShowsWhatItWouldPaintAnew());
    bench.Key(VK_TAB, Bench::shift);
    EXPECT_TRUE(IsSeen("cb_2"));
    // Moves the selected cb_2 to the right step by step, and the view has to keep up with it.
    for (int steps = 0; steps < 20; ++steps)
        bench.Key(VK_RIGHT);
    EXPECT_TRUE(IsSeen("cb_2"));
}

TEST_F(SurfaceInView, FollowsNamesAndUndoToWhatTheySelect)
{
    Place(SystemType::CommandButton, { 10, 10 });
    Place(SystemType::CommandButton, { 300, 250 });
    // Too small to show both buttons at once.
    MoveWindow(view->GetViewWindow(), 0, 0, 200, 150);
    Select("cb_1 cb_2");
    EXPECT_TRUE(IsSeen("cb_1")) << "one of them is enough";
    Select("cb_2");
    EXPECT_TRUE(IsSeen("cb_2"));
    Object("cb_2").SetPropertyLong(Property::Width, 200);
    // A thumb position of 0 scrolls back to the top, away from cb_2 at 250.
    SendMessage(view->GetViewWindow(), WM_VSCROLL, SB_THUMBPOSITION);
    EXPECT_FALSE(IsSeen("cb_2"));
    // The first call fetches the undo list and the second takes back one step, the width. That
    // selects cb_2 again and must bring it into sight.
    Undo().Undo();
    EXPECT_TRUE(IsSeen("cb_2")) << "or somebody undoes more, and does not see it";
    Point const place = At(0, 0);
    // 9000 units are 2250 pixels, far below a surface 300 high, so no scrolling could show the
    // button and the view stays put.
    Object("cb_1").SetPropertyLong(Property::Y, 9000);
    Select("cb_1");
    EXPECT_EQ(At(0, 0), place) << "it lies beyond the surface";
}

TEST_F(SurfaceInView, APressBesideItDeselects)
{
    Place(SystemType::CommandButton, { 10, 10 });
    // 800 units make the surface 200 pixels wide, so a press at 300 lands in the view beside it.
    Object("w_a").SetPropertyLong(Property::Width, 800);
    bench.Click(At(300, 100));
    EXPECT_TRUE(painter.selectionList.IsEmpty());
    EXPECT_TRUE(ShowsWhatItWouldPaintAnew());
}

TEST_F(SurfaceInView, IsSizedByItsFrame)
{
    // Each drag starts from the size the one before left. The edge goes to where the pointer ends:
    // from 401 to 451 gives a width of 451, not 450. The right edge ignores movement down and the
    // lower edge movement across, while the corner follows both. At 420 the pointer is beyond the
    // frame of a surface 400 wide, so it stays an arrow and nothing changes.
    struct {
        Point from, to;
        int cursor;
        Size size;
    } const drags[] = {
        { { 401, 100 }, { 451, 130 }, IDC_SIZEWE, { 451, 300 } },
        { { 100, 301 }, { 130, 251 }, IDC_SIZENS, { 451, 251 } },
        { { 452, 252 }, { 400, 300 }, IDC_SIZENWSE, { 400, 300 } },
        { { 420, 100 }, { 300, 100 }, IDC_ARROW, { 400, 300 } },
    };
    for (auto const& drag : drags) {
        bench.Move(At(drag.from.x, drag.from.y));
        EXPECT_EQ(GetCursor(), LoadCursor(drag.cursor));
        bench.Drag(At(drag.from.x, drag.from.y), At(drag.to.x, drag.to.y));
        auto const& block = painter.mainObject->GetAttributes();
        EXPECT_EQ((Size { block.width, block.height }), drag.size);
        // The window of the surface has to follow the new size, not just the attributes.
        EXPECT_EQ(At(drag.size.width, drag.size.height),
            (Point {
                GetWindowRect(painter.surfaceWindow).right, GetWindowRect(painter.surfaceWindow).bottom }));
        EXPECT_TRUE(ShowsWhatItWouldPaintAnew());
    }
}

TEST_F(SurfaceInView, ComesBackWithTheView)
{
    Place(SystemType::CommandButton, { 20, 20 });
    Place(SystemType::Line, { 20, 100 });
    auto const before = bench.Screen();
    DestroyWindow(view->GetViewWindow());
    EXPECT_FALSE(painter.surfaceWindow);
    // The object stays in the painter and loses only its window.
    EXPECT_FALSE(Object("cb_1").GetAttributes().window);

    view = CreateWindowLayoutView(registry, frame, pane);
    // The whole screen is compared below, so the new view needs the same place and focus as the
    // old one.
    MoveWindow(view->GetViewWindow(), 0, 0, 500, 400);
    SetFocus(view->GetViewWindow());
    bench.Run();
    EXPECT_EQ(bench.Screen(), before);
}

TEST_F(SurfaceInView, AStoredWindowLosesItsFrameOnce)
{
    auto const window = CreateDesignObject(painter, Object("w_a").GetClassRef());
    // Sizes count four units to a pixel: 408 pixels are 1632 units, and 1600 are left without the
    // frame.
    window->SetPropertyLong(Property::Width, (400 + 8) * 4); // thick frame
    window->SetPropertyLong(Property::Height, (300 + 8 + 19) * 4); // and title bar
    // Forgets the two changes above, so that the last check can tell whether taking off the frame
    // was recorded as a change.
    Undo().Clear();
    // The second round must find the size corrected already and not take the frame off again.
    for (int times = 0; times < 2; ++times) {
        EXPECT_TRUE(window->CreateControlWindow(painter.surfaceWindow));
        EXPECT_EQ(window->GetPropertyLong(Property::Width), 1600);
        EXPECT_EQ(window->GetPropertyLong(Property::Height), 1200);
        window->DestroyControlWindow();
    }
    EXPECT_FALSE(Undo().CanUndo());
}

TEST_F(SurfaceInView, WhatIsNeverSeenHasASurfaceToo)
{
    DestroyWindow(view->GetViewWindow());
    // The main object is exchanged while there is no view, so the new view meets a datastore from
    // the start.
    painter.SetMainObject(CreateControlObject(painter, systemClass(SystemType::DataStore)));
    view = CreateWindowLayoutView(registry, frame, pane);
    Rect const surface = GetClientRect(painter.surfaceWindow);
    // Whole-number division from left to right gives 554 by 352 pixels.
    EXPECT_EQ(surface, (Rect { 0, 0, 1024 * 13 / 24, 768 * 11 / 24 }));
    // At the right edge of a window there would be something to drag; a surface without a size of
    // its own offers none.
    EXPECT_EQ(SurfaceEdgeAt(painter, { surface.right, 100 }), SurfaceEdge::none);
}
