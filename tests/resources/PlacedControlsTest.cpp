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

TEST(PlacedControls, BeginWithAnEventThatTheirClassHas)
{
    for (auto const& control : PlacedControls::all) {
        bool isThere = control.firstEvent.empty();
        for (auto const* row = FindSystemClass(control.type); row; row = FindSystemClass(row->ancestor))
            for (auto const& event : EventsOf(row->code))
                isThere |= event.name == control.firstEvent;
        EXPECT_TRUE(isThere) << control.prefix;
    }
}
