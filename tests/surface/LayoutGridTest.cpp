/*
 * Checks how points are caught by the grid, and how the grid's values go through the settings
 * service and come back.
 */
#include "painted/LayoutGrid.h"

#include "platform/development/Environment.h"
#include "platform/runtime/Runtime.h"
#include "platform/system/Settings.h"

#include <gtest/gtest.h>

TEST(LayoutGrid, SnapsToTheDots)
{
    LayoutGrid grid { .x = 10 };
    // Each coordinate drops to a multiple of its step: 19 with step 10 gives 10, 23 with the
    // default 8 gives 16.
    EXPECT_EQ(grid.Snap({ 19, 23 }), (Point { 10, 16 }));
    // Toward zero, so -5 gives 0 and not -10.
    EXPECT_EQ(grid.Snap({ -5, 16 }), (Point { 0, 16 }));
    grid.on = false;
    EXPECT_EQ(grid.Snap({ 19, 23 }), (Point { 19, 23 }));
}

TEST(LayoutGrid, ComesFromTheSettings)
{
    Runtime runtime;
    Environment environment { runtime, {} };
    auto const settings = std::make_shared<Settings>("");
    environment.services.RegisterService<Settings>(settings);
    LayoutGrid { .on = false, .show = true, .x = 0, .y = 2000 }.Write(environment);

    LayoutGrid grid;
    grid.Read(environment);
    EXPECT_FALSE(grid.on);
    EXPECT_TRUE(grid.show);
    EXPECT_EQ(grid.x, 8); // everything would lie on one dot
    EXPECT_EQ(grid.y, 8);

    environment.flags = 2;
    grid.Read(environment);
    EXPECT_FALSE(grid.show);
    grid.Write(environment);
    // The false written under 2 has not replaced the true kept for 1.
    environment.flags = 1;
    grid.Read(environment);
    EXPECT_TRUE(grid.show);
}
