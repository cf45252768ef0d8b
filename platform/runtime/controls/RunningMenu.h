#pragma once

#include "platform/runtime/controls/AttributeBlock.h"
#include "platform/windows/Windows.h"
#include "platform/windows/menus/MenuEntries.h"

class Runtime;

// How an item of a menu looks in its bar or popup, for running windows as for the painter. Its own popup is
// made by whoever opens one.
MenuEntry vmMenuEntry(AttributeBlock const& item, bool hasItems);

// The menu of a running window, without its invisible items.
class RunningMenu {
public:
    RunningMenu(AttributeBlock const& window, int firstCommand);
    RunningMenu(RunningMenu const&) = delete;
    RunningMenu& operator=(RunningMenu const&) = delete;

    Menu GetMenu() const { return menu; } // null: there is no such menu
    AttributeBlock const& GetBlock() const { return block; }
    AttributeBlock const* ItemOf(int command) const; // null: another command
    std::vector<std::pair<int, AttributeBlock const*>> Commands() const; // with their items
    AttributeBlock const* ItemOf(Message const& key) const; // whose shortcut it is; null: nobody's

private:
    Menu MakeMenu(std::vector<AttributeBlock> const& items, bool isEnabled);

    struct Item {
        AttributeBlock const* block;
        bool isEnabled; // and so are those that lead to it
    };
    AttributeBlock block;
    int const firstCommand;
    std::vector<Item> items; // by their commands
    Menu menu;
};
