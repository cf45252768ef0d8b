/*
 * Works the surface with mouse and keys under odd conditions: controls far outside, without a size
 * or with a negative one, and drags that are broken off halfway. One button at an ordinary place,
 * cb_1, serves as the grip. After a change the screen must match what painting anew would show,
 * and undo must bring the former places back.
 */
#include "SurfaceBench.h"
#include "platform/runtime/controls/AttributeBlock.h"
#include "platform/windows/Input.h"
#include "surface/adding/ControlAddDeleteUnit.h"

namespace {

class BadInput
    : public testing::Test
    , protected SurfaceBench {
protected:
    BadInput() { Place(SystemType::CommandButton, { 40, 40 }); }

    void SetPlace(ControlObject& control, Rect pixels)
    {
        // The properties are set in units, four to a pixel.
        for (auto const& [property, value] :
            { std::pair(Property::X, pixels.left), { Property::Y, pixels.top },
                { Property::Width, pixels.Width() }, { Property::Height, pixels.Height() } })
            control.SetPropertyLong(property, value * 4);
    }
    // Gives the place of cb_1 first and that of the other second, the order on which the
    // comparisons below rely.
    std::vector<Point> Places(ControlObject const& other)
    {
        auto const of = [](auto const& block) { return Point { block.x, block.y }; };
        return { of(Object("cb_1").GetAttributes()), of(other.GetAttributes()) };
    }
};

}

// Wherever a control lies and however large it is, it can be brought back together with others.
TEST_F(BadInput, ControlsAtImpossiblePlacesAreMovedAndRemoved)
{
    struct {
        char const* what;
        // In pixels. Times four, 8191 gives 32764 and -8192 gives -32768, which just fit into a
        // signed number of 16 bits.
        Rect place;
        Point by = { 10, 5 };
    } const cases[] = {
        { "left above", RectAt({ -100, -50 }, { 80, 24 }) },
        { "right below", RectAt({ 900, 700 }, { 80, 24 }), { -10, -5 } },
        { "without a size", RectAt({ 200, 100 }, {}) },
        { "with a negative one", RectAt({ 200, 100 }, { -20, -10 }) },
        { "as large as can be", RectAt({ 100, 100 }, { 8191, 8191 }) },
        { "as far away", RectAt({ -8192, -8192 }, { 8191, 8191 }) },
    };
    for (auto const kind : { SystemType::CommandButton, SystemType::StaticText, SystemType::Rectangle,
             SystemType::Oval, SystemType::RoundRectangle })
        for (auto const& c : cases) {
            Place(kind, { 200, 200 });
            auto& other = *painter.selectionList.First();
            SetPlace(other, c.place);
            auto const before = Places(other);

            SelectAll(painter);
            // The drag takes hold of cb_1, as the other control may lie out of reach. Both are
            // selected, so both must move by the same distance.
            bench.Drag(At(60, 50), At(60, 50) + c.by);
            EXPECT_EQ(Places(other), (std::vector { before[0] + c.by, before[1] + c.by })) << c.what;
            EXPECT_TRUE(ShowsWhatItWouldPaintAnew()) << c.what;
            Undo().Undo();
            bench.Key(VK_RIGHT);
            EXPECT_EQ(Places(other), (std::vector { before[0] + Point { 1, 0 }, before[1] + Point { 1, 0 } }))
                << c.what;
            EXPECT_TRUE(ShowsWhatItWouldPaintAnew()) << c.what;
            Undo().Undo();
            EXPECT_EQ(Places(other), before) << c.what;
            // Leaves cb_1 alone again for the next case.
            DeleteControls(painter, { &other });
            EXPECT_TRUE(ShowsWhatItWouldPaintAnew()) << c.what;
        }
}

TEST_F(BadInput, ADragThatIsBrokenOffChangesNothing)
{
    auto& button = Object("cb_1");
    auto const before = bench.Screen();
    Undo().Clear();
    struct {
        char const* what;
        std::function<void()> breakOff;
    } const cases[] = {
        { "another window takes the mouse", [&] { SetCapture(pane); } },
        { "nobody has the mouse", [&] { ReleaseCapture(); } },
        { "Escape", [&] { bench.Key(VK_ESCAPE); } },
        { "the control goes",
            [&] {
                // The control is back after the undo, but the drag must not go on with it.
                DeleteControls(painter, { &button });
                Undo().Undo();
            } },
    };
    for (Point const grip : { Point { 60, 50 }, Point { 41, 41 } }) // to move, to size
        for (auto const& c : cases) {
            bench.Press(At(grip.x, grip.y));
            bench.Move(At(90, 90));
            // Makes sure that the drag was really under way; otherwise the checks after it would
            // prove nothing.
            EXPECT_NE(bench.Screen(), before) << c.what;
            c.breakOff();
            // The mouse goes on after the break, and neither its move nor its release may take the
            // drag up again.
            bench.Move(At(99, 99));
            bench.Release(At(99, 99));
            // In the first case pane still has the mouse, which the next press must not find
            // taken.
            ReleaseCapture();
            EXPECT_EQ(bench.Screen(), before) << c.what;
            EXPECT_FALSE(Undo().CanUndo()) << c.what;
        }
}
