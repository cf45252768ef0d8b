#include "resources/PlacedControls.h"

#include "platform/catalogue/Catalogue.h"

#include <gtest/gtest.h>

TEST(PlacedControls, HaveARowForEveryClassThatCanBePlaced)
{
    for (auto const& row : SystemClasses()) {
        auto const* const control = row.placeable ? PlacedControls::Find(row.code) : nullptr;
        EXPECT_EQ(row.placeable, control && control->tool) << row.name;
    }
}
