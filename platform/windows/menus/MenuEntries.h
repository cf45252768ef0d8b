#pragma once

#include "platform/windows/menus/Menus.h"

#include <string>
#include <vector>

struct MenuEntry {
    unsigned flags = 0; // MF_…
    int id = 0;
    Menu popup;
    std::string text; // "&Label\tShortcut"

    bool IsEnabled() const { return !(flags & (MF_GRAYED | MF_DISABLED | MF_SEPARATOR)); }
    bool IsSeparator() const { return flags & MF_SEPARATOR; }
};

std::vector<MenuEntry> const& ItemsOf(Menu); // none for a menu that is gone

// The item of a command, with the menu and the place where it stands.
struct MenuItemPlace {
    Menu menu;
    int position = 0;
};
std::optional<MenuItemPlace> FindCommand(Menu, int command);
// The item of one menu that has the command or whose popup leads to it; -1 when there is none.
int PositionTowards(Menu, int command);
