#include "surface/dragging/LayoutGrid.h"

#include "platform/development/Environment.h"
#include "platform/runtime/Runtime.h"
#include "platform/system/Settings.h"

#include <gtest/gtest.h>

TEST(LayoutGrid, SnapsToTheDots)
{
    using Change = LayoutGrid::Change;
    struct {
        Rect place;
        Change change;
        bool isLine;
        Rect snapped;
        Point anchorShift;
    } const cases[] = {
        { { 13, 5, 40, 30 }, Change::move, false, { 8, 0, 35, 25 }, { -5, -5 } },
        { { -5, 16, 20, 30 }, Change::move, false, { 0, 16, 25, 30 }, { 5, 0 } },
        { { 16, 16, 21, 45 }, Change::place, false, { 16, 16, 24, 40 }, {} },
        { { 16, 16, 21, 45 }, Change::place, true, { 16, 16, 16, 40 }, {} },
        { { 19, 16, 19, 16 }, Change::place, false, { 16, 16, 24, 24 }, {} },
        { { 13, 16, 90, 45 }, Change::size, false, { 8, 16, 90, 40 }, { -5, -5 } },
        { { 16, 16, 21, 24 }, Change::size, false, { 16, 16, 24, 24 }, { -5, 0 } },
    };
    for (auto const& c : cases) {
        auto const [place, anchorShift] = LayoutGrid().Snap(c.place, c.change, c.isLine);
        EXPECT_EQ(place, c.snapped) << c.place.left << ' ' << c.place.right;
        EXPECT_EQ(anchorShift, c.anchorShift) << c.place.left << ' ' << c.place.right;
    }
    Rect const place { 13, 5, 40, 30 };
    EXPECT_EQ((LayoutGrid { .on = false }.Snap(place, Change::move).place), place);
}

TEST(LayoutGrid, ComesFromTheSettings)
{
    Runtime runtime;
    Environment environment { runtime, {} };
    auto const settings = std::make_shared<Settings>("");
    environment.services.RegisterService<Settings>(settings);
    LayoutGrid { .on = false, .show = true, .x = 0, .y = -1 }.Write(environment);

    LayoutGrid grid;
    grid.Read(environment);
    EXPECT_FALSE(grid.on);
    EXPECT_TRUE(grid.show);
    EXPECT_EQ(grid.x, 8); // everything would lie on one dot
    EXPECT_EQ(grid.y, 8);

    environment.flags = 2;
    grid.Read(environment);
    EXPECT_FALSE(grid.show);
}
