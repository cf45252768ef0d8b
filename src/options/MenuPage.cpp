#include "controls/MenuItemNames.h"
#include "options/PainterOptions.h"
#include "painted/PainterPage.h"
#include "painted/PainterRecord.h"
#include "platform/system/Settings.h"
#include "platform/system/UserMessages.h"
#include "platform/windows/Controls.h"
#include "platform/windows/dialogs/DialogStyles.h"
#include "resources/HelpTopics.h"
#include "resources/PainterDialogs.h"

namespace {

constexpr DialogItemResource menuPrefixPageItems[] = {
    { "Static", "&Prefix of menu items:", -1, 12, 14, 72, 8, SS_LEFT },
    { "Edit", "", OptionsDialog::menuPrefix, 87, 12, 80, 13, DialogStyle::field, WS_EX_CLIENTEDGE },
};

}

DialogResource const menuPrefixPage { 6149, "General", 0, 0, pageWidth, pageHeight, DialogStyle::page,
    menuPrefixPageItems };

static void Fill(Window page, PainterRecord& painter)
{
    SetDlgItemText(page, OptionsDialog::menuPrefix, MenuItemPrefix(painter.environment));
    EditField(GetDlgItem(page, OptionsDialog::menuPrefix)).LimitText(longestItemPrefix);
}

static bool Accepts(Window page, PainterRecord& painter)
{
    return IsMenuItemPrefix(GetDlgItemText(page, OptionsDialog::menuPrefix))
        || RefuseName(painter, page, OptionsDialog::menuPrefix);
}

static void Apply(Window page, PainterRecord& painter)
{
    auto const typed = GetDlgItemText(page, OptionsDialog::menuPrefix);
    if (typed != MenuItemPrefix(painter.environment))
        sysSetSetting(painter.environment, "menu", "Prefix", typed);
}

std::intptr_t MenuPageProcedure(Window page, unsigned message, WPARAM wParam, LPARAM lParam)
{
    return PainterPage { HelpTopic::MenuOptions, Fill, Apply, Accepts }.Receive(
        page, message, wParam, lParam);
}
