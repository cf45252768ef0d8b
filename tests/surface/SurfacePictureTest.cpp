#include "surface/SurfacePicture.h"

#include "LayoutBench.h"
#include "surface/ControlAddDeleteUnit.h"
#include "surface/StackingOrder.h"

#include <functional>

class SurfacePictureTest : public LayoutBench { };

TEST_F(SurfacePictureTest, ShowsGroundShapesAndHandles)
{
    Colour const ground = GetSysColor(COLOR_BTNFACE), black = 0, red = 255, yellow = RGB(255, 255, 0);
    Select("cb_ok r_box ln_up");
    bench.Run();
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
        { { 99, 32 }, GetSysColor(COLOR_3DDKSHADOW), "edge of the button" },
        { { 99, 99 }, black, "handle outside the rectangle" },
        { { 101, 101 }, red, "its outline" },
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
    auto const set = [&](char const* name, PropertyWord property, int value) {
        return [=, this] { Object(name).SetPropertyLong(property, value); };
    };
    struct {
        char const* what;
        std::function<void()> change;
    } const steps[] = {
        { "select", [&] { Select("cb_ok st_clear r_box ln_up"); } },
        { "move a selected button", set("cb_ok", Property::X, 300) },
        { "move a selected rectangle", set("r_box", Property::Y, 300) },
        { "turn a selected line", set("ln_up", Property::EndY, 1200) },
        { "a thick line", set("ln_up", Property::LineThickness, 60) },
        { "select another", [&] { Select("st_clear"); } },
        { "move what lies over a transparent text", set("cb_ok", Property::Y, 120) },
        { "fill a rectangle", set("r_box", Property::FillColor, 0) },
        { "to the front", [&] { MoveTo(painter, Object("st_clear"), Layer::front); } },
        { "the window gets another colour", set("w_draw", Property::BackColor, 0xFFFF) },
        { "and size", set("w_draw", Property::Width, 1200) },
        { "show the invisible",
            [&] {
                painter.showInvisibles = true;
                ApplyShowInvisibles(painter);
            } },
        { "hide a selected one",
            [&] {
                Select("cb_gone r_box");
                painter.showInvisibles = false;
                ApplyShowInvisibles(painter);
            } },
        { "hide a shape", set("r_box", Property::Visible, 0) },
        { "delete",
            [&] {
                DeleteControls(painter, { &Object("cb_ok"), &Object("ln_up") });
            } },
        { "undo", [&] { Undo().Undo(); } },
        { "uncover the edge of a selected button",
            [&] {
                Select("cb_ok");
                bench.Run();
                auto const cover = CreateWindowEx(
                    0, "Static", "", WS_CHILD | WS_VISIBLE, 60, 20, 18, 18, painter.surfaceWindow);
                bench.Run();
                DestroyWindow(cover);
            } },
        { "scroll", [&] { SendMessage(view->GetViewWindow(), WM_VSCROLL, SB_PAGEDOWN); } },
    };
    for (auto const& step : steps) {
        auto const before = bench.Screen();
        step.change();
        bench.Run();
        auto const shown = bench.Screen();
        EXPECT_NE(shown, before) << step.what;
        RedrawWindow(pane, nullptr, RDW_INVALIDATE | RDW_ERASE | RDW_FRAME | RDW_ALLCHILDREN);
        bench.Run();
        EXPECT_EQ(bench.Screen(), shown) << step.what;
    }
}
