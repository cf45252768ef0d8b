/*
 * Checks which handle or which edge of the surface lies under a point, by probing the pixels on
 * both sides of each limit. The handles are tested on a button, a rectangle and a line that are
 * selected together, the edges without a selection of their own.
 */
#include "SurfaceScene.h"
#include "platform/windows/Input.h"
#include "surface/arranging/TabOrderMode.h"
#include "surface/dragging/SizeHandles.h"
#include "surface/dragging/SurfaceEdge.h"

class HandlesTest : public SurfaceScene { };

TEST_F(HandlesTest, AreHitWhereTheyLie)
{
    Select("cb_1 r_1 ln_1");
    // The button has its handles inside, so 23 is hit and 24 is not. Those of the rectangle lie
    // outside: 203 is hit, 100 is not. A line has handles at its ends but not at the other corners
    // of its bounds, such as 49,149.
    struct {
        Point at;
        char const* object; // null: there is no handle
        // -1 stands for left or top, 0 for the middle and 1 for right or bottom; for a line, -1 is
        // its begin and 1 its end.
        int across = 0, down = 0, cursor = 0;
    } const cases[] = {
        // clang-format off
        { { 20, 20 }, "cb_1", -1, -1, IDC_SIZENWSE },
        { { 99, 20 }, "cb_1", 1, -1, IDC_SIZENESW },
        { { 60, 43 }, "cb_1", 0, 1, IDC_SIZENS },
        { { 23, 30 }, "cb_1", -1, 0, IDC_SIZEWE },
        { { 24, 24 }, nullptr },
        { { 19, 30 }, nullptr },
        { { 96, 96 }, "r_1", -1, -1, IDC_SIZENWSE },
        { { 203, 125 }, "r_1", 1, 0, IDC_SIZEWE },
        { { 100, 125 }, nullptr },
        { { 204, 125 }, nullptr },
        { { 49, 251 }, "ln_1", -1, -1, IDC_SIZENESW }, // its begin
        { { 152, 148 }, "ln_1", 1, 1, IDC_SIZENESW },
        { { 49, 149 }, nullptr },
        { { 61, 69 }, nullptr }, // of a text that is not selected
        // clang-format on
    };
    for (auto const& c : cases) {
        auto const hit = HitHandle(painter, c.at);
        ASSERT_EQ(hit.has_value(), c.object != nullptr) << c.at.x << ',' << c.at.y;
        if (!hit)
            continue;
        EXPECT_EQ(hit->object->GetName(), c.object);
        EXPECT_EQ(std::tuple(hit->handle.across, hit->handle.down, hit->handle.cursor),
            std::tuple(c.across, c.down, c.cursor))
            << c.at.x << ',' << c.at.y;
    }
}

TEST_F(HandlesTest, TheSurfaceHasThreeEdges)
{
    using enum SurfaceEdge;
    // An edge is four pixels thick, here 399 to 402. Near the end of an edge the corner takes
    // over, as at 399,290, though 390,290 lies on neither edge.
    struct {
        Point at;
        SurfaceEdge edge;
    } const cases[] = {
        // clang-format off
        { { 399, 100 }, right },
        { { 402, 100 }, right },
        { { 398, 100 }, none },
        { { 403, 100 }, none },
        { { 100, 299 }, bottom },
        { { 100, 302 }, bottom },
        { { 0, 100 }, none },
        { { 399, 290 }, corner },
        { { 390, 299 }, corner },
        { { 402, 302 }, corner },
        { { 390, 290 }, none },
        // clang-format on
    };
    for (auto const& c : cases)
        EXPECT_EQ(SurfaceEdgeAt(painter, c.at), c.edge) << c.at.x << ',' << c.at.y;
    // In this mode the same point that was the right edge above is none.
    ToggleTabOrderMode(painter, *painter.mainObject);
    EXPECT_EQ(SurfaceEdgeAt(painter, { 399, 100 }), none);
}
