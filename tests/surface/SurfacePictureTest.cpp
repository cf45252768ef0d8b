/*
 * Checks the picture of the design surface in two ways: some tests read single pixels whose colour
 * follows from the scene, and others make a change and then ask ShowsWhatItWouldPaintAnew whether
 * anything stale is left on the screen. Changes go through properties, stacking, deletion and
 * undo, and pile up within a test, so the order of its steps matters. Points to sample are given
 * in pixels, while places and sizes passed to SetPropertyLong are four times as large.
 */
#include "surface/SurfacePicture.h"

#include "SurfaceScene.h"
#include "painted/ObjectPlaces.h"
#include "platform/runtime/controls/AttributeBlock.h"
#include "surface/adding/ControlAddDeleteUnit.h"
#include "surface/arranging/StackingOrder.h"

class SurfacePictureTest : public SurfaceScene { };

TEST_F(SurfacePictureTest, ShowsGroundShapesAndHandles)
{
    Colour const ground = GetSysColor(COLOR_BTNFACE), black = 0, red = 255, yellow = RGB(255, 255, 0);
    Select("cb_1 r_1 ln_1");
    bench.Run();
    // The points follow from the scene. The button covers x 20 to 99 and y 20 to 43, so (20, 20)
    // and (99, 43) are its corners. The line runs from (50, 250) to (150, 150) with (100, 200) as
    // its middle. Dots stand at multiples of 8 but not on the edge, so (392, 296) is the last one
    // within 400 by 300.
    struct {
        Point at;
        Colour colour;
        char const* what;
    } const cases[] = {
        { { 0, 0 }, ground, "no dots on the edge" },
        { { 0, 8 }, ground, "no dots on the edge" },
        { { 8, 8 }, black, "dot" },
        { { 9, 8 }, ground, "between two dots" },
        { { 392, 296 }, black, "last dot" },
        { { 20, 20 }, black, "handle inside the button" },
        { { 99, 43 }, black, "handle inside the button" },
        { { 19, 19 }, ground, "nothing outside the button" },
        { { 99, 30 }, GetSysColor(COLOR_3DDKSHADOW), "edge of the button" },
        { { 99, 99 }, black, "handle outside the rectangle" },
        { { 100, 110 }, red, "its outline" },
        { { 150, 125 }, yellow, "its filling" },
        { { 203, 153 }, black, "handle outside the rectangle" },
        { { 100, 200 }, black, "the line" },
        { { 49, 251 }, black, "handle at its begin" },
        { { 151, 149 }, black, "handle at its end" },
        { { 49, 149 }, ground, "none at the other corners" },
    };
    for (auto const& c : cases)
        EXPECT_EQ(Pixel(c.at), c.colour) << c.what << ' ' << c.at.x << ',' << c.at.y;
}

TEST_F(SurfacePictureTest, ChangesLeaveNothingBehind)
{
    // The inner lambda copies the arguments, because those of the outer one are gone when the step
    // runs. The object is looked up by name at that moment too, not when the table is built.
    auto const set = [&](char const* name, PropertyWord property, int value) {
        return [=, this] { Object(name).SetPropertyLong(property, value); };
    };
    auto const showInvisibles = [&](bool shown) {
        return [=, this] {
            painter.showInvisibles = shown;
            painter.ApplyShowInvisibles();
        };
    };
    // A step starts from what the one before has left: hiding cb_1 and r_1 prepares the steps that
    // show, select and hide the invisible. X 300 means pixel 75, and a LineThickness of 60 means
    // 15 pixels.
    struct {
        char const* what;
        std::function<void()> change;
    } const steps[] = {
        { "an opaque text", set("st_1", Property::BackColor, 255) },
        { "becomes transparent", set("st_1", Property::BackColor, TransparentColour) },
        { "select", [&] { Select("cb_1 st_1 r_1 ln_1"); } },
        { "move a selected button", set("cb_1", Property::X, 300) },
        { "move a selected rectangle", set("r_1", Property::Y, 300) },
        { "turn a selected line", set("ln_1", Property::EndY, 1100) },
        { "a thick line", set("ln_1", Property::LineThickness, 60) },
        { "select another", [&] { Select("st_1"); } },
        { "move what lies over a transparent text", set("cb_1", Property::Y, 120) },
        { "fill a rectangle", set("r_1", Property::FillColor, 0) },
        { "to the front", [&] { MoveTo(painter, { &Object("cb_1") }, Layer::front); } },
        { "the window gets another colour", set("w_a", Property::BackColor, 0xFFFF) },
        { "and size", set("w_a", Property::Width, 1200) },
        { "hide a button", set("cb_1", Property::Visible, 0) },
        { "hide a shape", set("r_1", Property::Visible, 0) },
        { "show the invisible", showInvisibles(true) },
        { "select it", [&] { Select("cb_1 r_1"); } },
        { "hide it again", showInvisibles(false) },
        { "show it for good", set("cb_1", Property::Visible, 1) },
        { "delete",
            [&] {
                DeleteControls(painter, { &Object("cb_1"), &Object("ln_1") });
            } },
        { "undo", [&] { Undo().Undo(); } },
        { "scroll", [&] { SendMessage(view->GetViewWindow(), WM_VSCROLL, SB_LINEDOWN); } },
    };
    for (auto const& step : steps) {
        auto const before = bench.Screen();
        step.change();
        EXPECT_TRUE(ShowsWhatItWouldPaintAnew()) << step.what;
        // A step that changed nothing on the screen would pass the check above without testing
        // anything.
        EXPECT_NE(bench.Screen(), before) << step.what;
    }
}

// Its colour lies below shapes and smaller boxes, and follows all that happens to it.
TEST_F(SurfacePictureTest, GroupBoxesCoverNothingThatLiesInThem)
{
    constexpr Colour blue = RGB(0, 0, 255), green = RGB(0, 255, 0), yellow = RGB(255, 255, 0);
    // Point (240, 240), sampled below, lies on the raster of the dots, as both numbers are
    // multiples of 8.
    painter.grid.show = false;
    RepaintAllControls(painter);
    // Places a box at a spot clear of the scene, takes it from the head of the selection and
    // brings it to its place by properties. A box from 210 to 260 is 50 pixels wide and gets a
    // Width of 200. The name is returned because the box is later deleted and brought back, and is
    // then looked up anew.
    auto const add = [&](Rect place, Colour colour) {
        Place(SystemType::GroupBox, { 390, 5 });
        auto& box = *painter.selectionList.First();
        box.SetPropertyLong(Property::BackColor, static_cast<int>(colour));
        for (auto const& [property, pixels] :
            { std::pair(Property::X, place.left), { Property::Y, place.top },
                { Property::Width, place.Width() }, { Property::Height, place.Height() } })
            box.SetPropertyLong(property, pixels * 4);
        return box.GetName();
    };
    // The outer box encloses the inner one and is added after it, so being newer must not make it
    // cover the smaller box.
    auto const inner = add({ 210, 100, 260, 150 }, green), outer = add({ 80, 80, 280, 280 }, blue);
    auto const name = [&](Point at) {
        auto const* const hit = HitTest(painter, at);
        return hit ? hit->GetName() : "";
    };
    Select("");
    bench.Run();
    // Point (110, 190) is on the line, whose points have x + y = 300. Point (240, 240) is inside
    // the outer box but clear of the inner one, the rectangle and the line. The same points are
    // used for colour and hit test, so what is seen is also what a click finds.
    struct {
        Point at;
        Colour colour;
        std::string name;
    } const cases[] = {
        { { 150, 125 }, yellow, "r_1" },
        { { 110, 190 }, 0, "ln_1" },
        { { 235, 135 }, green, inner },
        { { 240, 240 }, blue, outer },
    };
    for (auto const& c : cases) {
        EXPECT_EQ(Pixel(c.at), c.colour) << c.name;
        EXPECT_EQ(name(c.at), c.name);
    }

    auto const set = [&](PropertyWord property, int value) {
        return [=, this] { Object(outer).SetPropertyLong(property, value); };
    };
    // With the list empty here, undoing until nothing is left ends in exactly the state that is
    // captured next.
    Undo().Clear();
    auto const before = bench.Screen();
    std::function<void()> const changes[] = { set(Property::X, 20), set(Property::Width, 1000),
        set(Property::BackColor, 255), set(Property::Visible, 0), set(Property::Visible, 1),
        [&] { MoveTo(painter, { &Object(outer) }, Layer::front); },
        [&] { DeleteControls(painter, { &Object(outer) }); } };
    for (int step = 0; auto const& change : changes) {
        change();
        EXPECT_TRUE(ShowsWhatItWouldPaintAnew()) << step++;
    }
    while (Undo().CanUndo()) {
        Undo().Undo();
        EXPECT_TRUE(ShowsWhatItWouldPaintAnew()) << "undone";
    }
    // Handles are part of the picture, and the changes may have left something selected, so the
    // selection is emptied before the comparison.
    Select("");
    bench.Run();
    EXPECT_EQ(bench.Screen(), before);
}

TEST_F(SurfacePictureTest, HandlesOnAFrameComeBackWithIt)
{
    Select("cb_1");
    bench.Run();
    auto const before = bench.Screen();
    // The window spans 10 to 21 in both directions and so takes in (20, 20), the corner of the
    // button where a handle sits.
    auto const cover
        = CreateWindowEx(0, "Static", "", WS_CHILD | WS_VISIBLE, 10, 10, 12, 12, painter.surfaceWindow);
    bench.Run();
    DestroyWindow(cover);
    bench.Run();
    EXPECT_EQ(bench.Screen(), before);
}

// A selected list has a frame that reaches over what lies below its field.
TEST_F(SurfacePictureTest, DropDownListsStayWholeOverOtherControls)
{
    for (auto const kind : { SystemType::CommandButton, SystemType::SingleLineEdit, SystemType::Rectangle }) {
        Place(kind, { 10, 10 });
        auto& below = *painter.selectionList.First();
        Place(SystemType::DropDownListBox, { 50, 5 });
        // The order matters: placing the list has left it selected for the first pass, and the
        // second one clears the selection.
        for (bool const isSelected : { true, false }) {
            if (!isSelected)
                Select("");
            // Width, X and Height end on other values than they begin with, so they change again
            // in the second pass. Even at its narrowest, from pixel 10 with 50 pixels, the lower
            // control still reaches under the list at 50.
            for (auto const& [property, value] : { std::pair(Property::Width, 600), { Property::X, 60 },
                     { Property::Weight, 700 }, { Property::Height, 200 }, { Property::BackColor, 255 },
                     { Property::Width, 200 }, { Property::Height, 100 }, { Property::X, 40 } }) {
                below.SetPropertyLong(property, value);
                EXPECT_TRUE(ShowsWhatItWouldPaintAnew()) << isSelected << SystemTypeName(kind) << property;
            }
            // A control without a window of its own has nothing to redraw. RDW_FRAME works only
            // together with RDW_INVALIDATE, and both merely mark the window, so its painting comes
            // later than that of the list above it.
            if (Window const window = below.GetAttributes().window)
                RedrawWindow(window, nullptr, RDW_INVALIDATE | RDW_FRAME);
            EXPECT_TRUE(ShowsWhatItWouldPaintAnew()) << isSelected << SystemTypeName(kind);
        }
    }
}
