#pragma once

#include "platform/dialogs/PropertySheet.h"
#include "platform/windows/TabControl.h"

#include <algorithm>

// Turns a property sheet to the page with that label; none: there is no such page.
inline Window TurnTo(Window sheet, std::string_view label)
{
    TabView const tab(GetDlgItem(sheet, PropertySheetDialog::pages));
    for (int i = 0; auto const shown = tab.Label(i); ++i)
        if (shown->text == label) {
            tab.Select(i);
            return shown->page;
        }
    return {};
}
