#include "resources/PlacedControls.h"
#include "platform/catalogue/Catalogue.h"

#include <gtest/gtest.h>

static bool HasEvent(TypeCode type, std::string_view name)
{
    for (auto const* row = FindSystemClass(type); row; row = FindSystemClass(row->ancestor))
        if (std::ranges::count(EventsOf(row->code), name, &EventRow::name))
            return true;
    return false;
}

TEST(PlacedControls, HaveARowForEveryClassThatCanBePlaced)
{
    for (auto const& row : SystemClasses()) {
        if (!row.placeable)
            continue;
        auto const* const control = PlacedControls::Find(row.code);
        ASSERT_TRUE(control) << row.name;
        EXPECT_NE(control->tool, 0) << row.name;
        EXPECT_TRUE(HasEvent(row.code, control->firstEvent)) << row.name << ": " << control->firstEvent;
    }
}
