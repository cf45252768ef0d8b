#pragma once

#include "platform/dialogs/PropertySheet.h"
#include "platform/windows/TabControl.h"

#include <algorithm>

// Turns a property sheet to the page with that label; none: there is no such page.
inline Window TurnTo(Window sheet, std::string_view label)
{
    Window const tab = GetDlgItem(sheet, PropertySheetDialog::pages);
    for (int i = 0; i < static_cast<int>(SendMessage(tab, TCM_GETITEMCOUNT)); ++i)
        if (TabLabel shown; SendMessage(tab, TCM_GETITEM, i, &shown) && shown.text == label) {
            SendMessage(tab, TCM_SETCURSEL, i);
            return shown.page;
        }
    return {};
}
