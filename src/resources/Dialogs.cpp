#include "platform/windows/Dialogs.h"
#include "platform/windows/Controls.h"
#include "resources/LibraryResources.h"

namespace {

constexpr Style dialogStyle = WS_POPUP | WS_CAPTION | WS_SYSMENU;
constexpr Style checkBox = WS_TABSTOP | BS_AUTOCHECKBOX, number = WS_TABSTOP | ES_AUTOHSCROLL;

constexpr DialogItemResource painterOptions[] = {
    { "Button", "&Snap to Grid", 7315, 7, 7, 100, 10, checkBox },
    { "Button", "Show &Grid", 7307, 7, 21, 100, 10, checkBox },
    { "Button", "Default to &3D", 7209, 7, 35, 100, 10, checkBox },
    { "Static", "Grid &width:", -1, 7, 53, 48, 8, SS_LEFT },
    { "Edit", "", 7347, 58, 51, 30, 13, number, WS_EX_CLIENTEDGE },
    { "Static", "Grid &height:", -1, 7, 70, 48, 8, SS_LEFT },
    { "Edit", "", 7348, 58, 68, 30, 13, number, WS_EX_CLIENTEDGE },
    { "Button", "OK", IDOK, 124, 7, 50, 14, WS_TABSTOP | BS_DEFPUSHBUTTON },
    { "Button", "Cancel", IDCANCEL, 124, 24, 50, 14, WS_TABSTOP | BS_PUSHBUTTON },
};

constexpr DialogResource dialogs[] = { { 6107, "Options", 0, 0, 181, 88, dialogStyle, painterOptions } };

}

std::span<DialogResource const> const painterDialogs = dialogs;
