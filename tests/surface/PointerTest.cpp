/*
 * Works the surface with the mouse, and now and then with keys, and compares the text from
 * Objects() with what is expected: names from front to back, selection, places and sizes in
 * pixels. The tests cover placing, selecting, moving, sizing, the grid, containers and dragging to
 * another window. Most of them begin with the grid off, as the bench leaves it, so that distances
 * come out exactly as the pointer went. Undo() only gives access to the history; the call after it
 * takes the step.
 */
#include "SurfaceBench.h"
#include "platform/development/CommandIds.h"
#include "platform/development/DragService.h"
#include "platform/runtime/controls/AttributeBlock.h"
#include "platform/windows/Controls.h"
#include "platform/windows/Input.h"
#include "surface/adding/AddControl.h"
#include "surface/adding/UserObjectPlacing.h"
#include "surface/arranging/AlignSelection.h"
#include "surface/clipboard/DuplicateControls.h"

namespace {

class Pointer
    : public testing::Test
    , protected SurfaceBench {
protected:
    // Both points are pixels on the surface; At turns them into the screen positions that the
    // bench wants.
    void DragBy(Point from, Point to, unsigned keys = Bench::none)
    {
        bench.Drag(At(from.x, from.y), At(to.x, to.y), keys);
    }
};

}

TEST_F(Pointer, PlacesWhatTheToolSays)
{
    Place(SystemType::CommandButton, { 20, 30 });
    // Shift keeps the tool armed after the click, so the plain click further down places a second
    // text and then disarms it.
    Place(SystemType::StaticText, { 20, 80 }, Bench::shift);
    EXPECT_TRUE(painter.tool.IsArmed());
    bench.Click(At(20, 120));
    EXPECT_FALSE(painter.tool.IsArmed());
    EXPECT_EQ(Objects(), "st_2* 20,120 75x13; st_1 20,80 75x13; cb_1 20,30 75x23; ");

    auto const before = bench.Screen();
    Undo().Undo();
    EXPECT_EQ(Objects(), "st_1* 20,80 75x13; cb_1 20,30 75x23; ");
    Undo().Redo();
    EXPECT_EQ(Objects(), "st_2* 20,120 75x13; st_1 20,80 75x13; cb_1 20,30 75x23; ");
    EXPECT_EQ(bench.Screen(), before);
}

TEST_F(Pointer, DeletedControlsComeBackSelected)
{
    Place(SystemType::CommandButton, { 20, 30 });
    // Placed last and yet listed after the button: lines do not come before the buttons in the
    // list.
    Place(SystemType::Line, { 20, 100 });
    Select("cb_1");
    hub.Notify(NotifyCode::RunCommand, Command { .id = CommandId::EditDelete });
    EXPECT_EQ(Objects(), "ln_1 20,100 56x136; ");
    Undo().Undo();
    EXPECT_EQ(Objects(), "cb_1* 20,30 75x23; ln_1 20,100 56x136; ");
}

TEST_F(Pointer, DuplicatesLieOverEachOtherLikeTheOriginals)
{
    Place(SystemType::CommandButton, { 20, 30 });
    Place(SystemType::CommandButton, { 40, 40 });
    SelectAll(painter);
    DuplicateSelection(painter);
    // Each copy lies 25 lower than its original, and cb_4, the copy of the front button cb_2, lies
    // in front of cb_3.
    EXPECT_EQ(Objects(), "cb_4* 40,65 75x23; cb_3* 20,55 75x23; cb_2 40,40 75x23; cb_1 20,30 75x23; ");
}

TEST_F(Pointer, WhatComesToTheFrontTogetherLiesAsBefore)
{
    Place(SystemType::ListBox, { 20, 30 });
    Place(SystemType::CommandButton, { 40, 40 }); // on it
    for (auto const layer : { Layer::front, Layer::back }) {
        Select("cb_1 lb_1");
        MoveSelectionTo(painter, layer);
        bench.Run();
        // The point is inside the button, which covers 40 to 115 across and 40 to 63 down, so the
        // button has to be above the list box after either move.
        EXPECT_EQ(WindowFromPoint(At(60, 50)), Object("cb_1").GetAttributes().window);
    }
}

TEST_F(Pointer, SelectsMovesAndSizes)
{
    Place(SystemType::CommandButton, { 20, 30 });
    Place(SystemType::CommandButton, { 120, 30 });
    Place(SystemType::Line, { 20, 100 });
    // The steps build on each other: each expected text starts from the places and the selection
    // that the step before has left.
    struct {
        char const* what;
        std::function<void()> input;
        char const* objects;
    } const steps[] = {
        { "a click selects one", [&] { bench.Click(At(50, 40)); },
            "cb_2 120,30 75x23; cb_1* 20,30 75x23; ln_1 20,100 56x136; " },
        { "Ctrl adds", [&] { bench.Click(At(150, 40), Bench::control); },
            "cb_2* 120,30 75x23; cb_1* 20,30 75x23; ln_1 20,100 56x136; " },
        { "a press on one of several drags all",
            [&] {
                DragBy({ 50, 40 }, { 60, 60 });
            },
            "cb_2* 130,50 75x23; cb_1* 30,50 75x23; ln_1 20,100 56x136; " },
        { "nobody leaves the surface",
            [&] {
                // The pointer goes 50 to the left, but cb_1 at 30 has only 30 to go. Both buttons
                // move by 30, so their distance stays.
                DragBy({ 60, 60 }, { 10, 60 });
            },
            "cb_2* 100,50 75x23; cb_1* 0,50 75x23; ln_1 20,100 56x136; " },
        { "a trembling click moves nothing",
            [&] {
                DragBy({ 50, 60 }, { 52, 61 });
            },
            "cb_2* 100,50 75x23; cb_1* 0,50 75x23; ln_1 20,100 56x136; " },
        { "the ground deselects", [&] { bench.Click(At(300, 200)); },
            "cb_2 100,50 75x23; cb_1 0,50 75x23; ln_1 20,100 56x136; " },
        { "a band selects what it touches",
            [&] {
                // The band reaches from y 95 to 200. The buttons end at 73, the line begins at
                // 100.
                DragBy({ 300, 200 }, { 10, 95 });
            },
            "cb_2 100,50 75x23; cb_1 0,50 75x23; ln_1* 20,100 56x136; " },
        { "the end of a line",
            [&] {
                // The press is just beside the first end of the line. That end moves by 20 and 30,
                // while the other stays at 56,136.
                DragBy({ 18, 97 }, { 38, 127 });
            },
            "cb_2 100,50 75x23; cb_1 0,50 75x23; ln_1* 40,130 56x136; " },
    };
    for (auto const& step : steps) {
        step.input();
        EXPECT_EQ(Objects(), step.objects) << step.what;
    }
    // Placing counts as a step too, so undoing everything leaves an empty surface, and redoing
    // everything must bring back the last state with its selection.
    while (Undo().CanUndo())
        Undo().Undo();
    EXPECT_EQ(Objects(), "");
    while (Undo().CanRedo())
        Undo().Redo();
    EXPECT_EQ(Objects(), steps[std::size(steps) - 1].objects);
}

TEST_F(Pointer, TheGridCatchesOnlyTheEdgesThatAreDragged)
{
    Place(SystemType::StaticText, { 20, 0 });
    painter.grid.on = true;
    // The steps of the grid are 8. The dragged edge goes with the pointer and then to a dot: in
    // the second case the right edge goes from 95 by 24 to 119, is caught at 112, and the width
    // becomes 92, although the left edge at 20 lies on no dot.
    struct {
        char const* what;
        Point from, to;
        char const* object;
    } const cases[] = {
        { "the upper edge, down to the least height", { 57, 1 }, { 57, 100 }, "st_1* 20,0 75x13; " },
        { "the right one", { 93, 6 }, { 117, 30 }, "st_1* 20,0 92x13; " },
        { "the left one", { 21, 6 }, { 30, 6 }, "st_1* 24,0 88x13; " },
        { "the lower one", { 57, 11 }, { 57, 40 }, "st_1* 24,0 88x40; " },
        { "the right one, to the left", { 110, 20 }, { 36, 20 }, "st_1* 24,0 16x40; " },
        { "a corner, out of the surface", { 25, 1 }, { -40, -40 }, "st_1* 0,0 40x40; " },
    };
    for (auto const& [what, from, to, object] : cases) {
        DragBy(from, to);
        EXPECT_EQ(Objects(), object) << what;
    }
}

TEST_F(Pointer, AClickOnAHandleOrTheEdgeChangesNothing)
{
    Place(SystemType::CommandButton, { 20, 30 });
    // Placing the button has left a step in the history, which would hide whether the clicks add
    // one.
    Undo().Clear();
    bench.Click(At(21, 40));
    bench.Click(At(GetClientRect(painter.surfaceWindow).right, 40));
    EXPECT_FALSE(Undo().CanUndo());
}

TEST_F(Pointer, AWindowPulledAtItsCornerGrowsAsThePointerMoves)
{
    Rect const surface = GetClientRect(painter.surfaceWindow);
    // The press is 12 above the lower end of the right border and the pointer moves only across,
    // so the height has to stay. Properties are in units of four to a pixel.
    DragBy({ surface.right, surface.bottom - 12 }, { surface.right + 20, surface.bottom - 12 });
    EXPECT_EQ(painter.mainObject->GetPropertyLong(Property::Width), (surface.right + 20) * 4);
    EXPECT_EQ(painter.mainObject->GetPropertyLong(Property::Height), surface.bottom * 4);
}

TEST_F(Pointer, WhatIsDraggedTogetherKeepsItsDistances)
{
    for (int const y : { 20, 41, 62 })
        Place(SystemType::CommandButton, { 20, y });
    painter.grid.on = true;
    Select("cb_2 cb_1 cb_3"); // the first one goes to the grid
    // The pointer goes 26 to the right. cb_2 would come to 46,41 and is caught at 40,40, which is
    // a way of 20 and -1. The others go the same way, so cb_1 ends at y 19 and cb_3 at 61, off the
    // dots.
    DragBy({ 50, 30 }, { 76, 30 });
    EXPECT_EQ(Objects(), "cb_3* 40,61 75x23; cb_2* 40,40 75x23; cb_1* 40,19 75x23; ");
}

TEST_F(Pointer, WhatLiesInAMovedContainerGoesWithIt)
{
    auto const add = [&](TypeCode type, ControlObject& container) -> ControlObject& {
        return *AddControl(
            painter, { .ancestor = systemClass(type), .container = container, .place = Point { 40, 40 } });
    };
    auto& tab = add(SystemType::Tab, *painter.mainObject);
    auto& button = add(SystemType::CommandButton, add(SystemType::UserObject, tab));
    SetFocus(painter.surfaceWindow);
    // The button is selected together with the tab it lies in. Its place counts from its
    // container, so it must stay at 40; moving it as well would carry it twice as far on the
    // screen.
    Select("tab_1 " + button.GetName());
    bench.Key(VK_RIGHT);
    EXPECT_EQ(tab.GetAttributes().x, 41);
    EXPECT_EQ(button.GetAttributes().x, 40);
    SelectAll(painter);
    bench.Key(VK_DOWN);
    EXPECT_EQ(tab.GetAttributes().y, 41);
    EXPECT_EQ(button.GetAttributes().y, 40);
}

TEST_F(Pointer, ASingleObjectCanBeDroppedOnAnotherView)
{
    struct Script final : DropTarget {
        DropEffect DragOver(Drag const&) override { return DropLink; }
        // std::get throws if the dragged item is anything but a script location, so the test also
        // fails on a wrong kind of item.
        void Drop(Drag const& drag) override { object = std::get<ScriptLocation>(drag.item).object; }
        ClassRef object;
    } script;
    DragService drags;
    registry.RegisterService<DragService>(drags);
    Place(SystemType::CommandButton, { 20, 270 });
    Place(SystemType::Tab, { 20, 20 });
    auto& page = *InsertTabPage(painter, Object("tab_1"));
    // The view gives up the right part of the pane, from 350 on, where the drop target is created.
    MoveWindow(view->GetViewWindow(), 0, 0, 350, 400);
    drags.RegisterDropTarget(
        CreateWindowEx(0, "Static", "", WS_CHILD | WS_VISIBLE | SS_NOTIFY, 350, 0, 150, 400, pane), script);
    auto const before = Objects();

    Point const beside { 420, 100 };
    for (auto const& [from, object] :
        { std::pair(Point { 100, 120 }, &page), std::pair(Point { 50, 280 }, &Object("cb_1")) }) {
        DragBy(from, beside);
        EXPECT_EQ(script.object, object->GetClassRef()) << object->GetName();
    }
    // Objects() marks the selection too, so the page has to be selected as it was when the first
    // text was taken. The drags must not have moved anything.
    Select(page.GetName());
    EXPECT_EQ(Objects(), before);
}

TEST_F(Pointer, AGroupBoxTakesItsRadioButtonsAlong)
{
    Place(SystemType::GroupBox, { 20, 20 });
    Place(SystemType::RadioButton, { 25, 40 });
    // The box ends at 20 + 90 = 110, this button at 50 + 75 = 125.
    Place(SystemType::RadioButton, { 50, 70 }); // reaches out of the box
    DragBy({ 60, 30 }, { 160, 130 });
    EXPECT_EQ(Objects(), "rb_2 50,70 75x16; rb_1 125,140 75x16; gb_1* 120,120 90x81; ");
    Undo().Undo();
    EXPECT_EQ(Objects(), "rb_2 50,70 75x16; rb_1 25,40 75x16; gb_1* 20,20 90x81; ");
    SelectAll(painter);
    // rb_1 is now selected itself and also lies in the box, but it must go by 10 only once.
    DragBy({ 60, 30 }, { 70, 30 });
    EXPECT_EQ(Objects(), "rb_2* 60,70 75x16; rb_1* 35,40 75x16; gb_1* 30,20 90x81; ");
    Undo().Undo();

    Select("");
    // 160 units are 40 pixels. The box goes 20 to the right and takes rb_1 along, though nothing
    // was dragged or selected.
    Object("gb_1").SetPropertyLong(Property::X, 160);
    EXPECT_EQ(Objects(), "rb_2 50,70 75x16; rb_1 45,40 75x16; gb_1 40,20 90x81; ");
    Undo().Undo();
    Select("rb_2 gb_1");
    // The box goes to the top of rb_2, the first one selected: from 20 to 70. rb_1 follows by the
    // same 50, from 40 to 90.
    AlignSelection(painter, CommandId::AlignTop);
    EXPECT_EQ(Objects(), "rb_2* 50,70 75x16; rb_1 25,90 75x16; gb_1* 20,70 90x81; ");
    Undo().Undo();
    DragBy({ 21, 60 }, { 11, 60 }); // it is sized
    EXPECT_EQ(Objects(), "rb_2* 50,70 75x16; rb_1 25,40 75x16; gb_1* 10,20 100x81; ");
}

TEST_F(Pointer, ADropDownListIsSizedWithItsListAndHitAtItsField)
{
    Place(SystemType::CommandButton, { 30, 60 });
    Place(SystemType::DropDownListBox, { 20, 20 });
    // The press is near the lower right corner of the box with its list, at 110,101, so the size
    // grows from 90x81 by 10 and 20.
    DragBy({ 108, 99 }, { 118, 119 });
    EXPECT_EQ(Objects(), "ddlb_1* 20,20 100x101; cb_1 30,60 75x23; ");
    // The point lies within the sized box, but below its field, so the button behind gets the
    // click.
    bench.Click(At(60, 70)); // where the list drops down
    EXPECT_EQ(Objects(), "ddlb_1 20,20 100x101; cb_1* 30,60 75x23; ");
    EXPECT_TRUE(ShowsWhatItWouldPaintAnew());
    bench.Click(At(60, 30));
    EXPECT_EQ(Objects(), "ddlb_1* 20,20 100x101; cb_1 30,60 75x23; ");
}
