/*
 * The table of controls that can be placed on a window is held against three others: the system
 * classes, their events, and the palette and menu that offer the controls.
 */
#include "resources/PlacedControls.h"

#include "platform/catalogue/Catalogue.h"
#include "platform/system/ShellResources.h"
#include "platform/system/frame/ToolChoices.h"

#include <gtest/gtest.h>

TEST(PlacedControls, HaveARowForEveryClassThatCanBePlaced)
{
    for (auto const& row : SystemClasses()) {
        auto const* const control = row.placeable ? PlacedControls::Find(row.code) : nullptr;
        // Must hold both ways: a class that can be placed needs a row with a tool, and one that
        // cannot be placed gives null and so false.
        EXPECT_EQ(row.placeable, control && control->tool) << row.name;
    }
}

TEST(PlacedControls, BeginWithAnEventThatTheirClassHas)
{
    for (auto const& control : PlacedControls::all) {
        bool isThere = control.firstEvent.empty();
        // Goes up through the ancestors, since the event may be inherited; it ends where no class
        // is found.
        for (auto const* row = FindSystemClass(control.type); row; row = FindSystemClass(row->ancestor))
            for (auto const& event : EventsOf(row->code))
                isThere |= event.name == control.firstEvent;
        EXPECT_TRUE(isThere) << control.prefix << " has no event " << control.firstEvent;
    }
}

TEST(PlacedControls, AreInThePaletteAndInTheInsertMenu)
{
    auto const menu = std::ranges::find(shellResources.menus, designMenu, &MenuResource::id);
    ASSERT_NE(menu, shellResources.menus.end());
    for (auto const& control : PlacedControls::all) {
        if (control.tool == 0)
            continue;
        EXPECT_EQ(std::ranges::count(createTools, control.tool), 1) << control.prefix;
        EXPECT_EQ(std::ranges::count(menu->items, control.tool, &MenuItemResource::command), 1)
            << control.prefix;
    }
}
