#include "platform/windows/Dialogs.h"
#include "platform/windows/Controls.h"
#include "resources/PainterResources.h"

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

constexpr DialogItemResource standardTypes[] = {
    { "Static", "&Types:", -1, 7, 7, 120, 8, SS_LEFT },
    { "ListBox", "", 7408, 7, 18, 120, 130, WS_TABSTOP | WS_VSCROLL | LBS_SORT | LBS_NOTIFY,
        WS_EX_CLIENTEDGE },
    { "Button", "OK", IDOK, 134, 7, 50, 14, WS_TABSTOP | BS_DEFPUSHBUTTON },
    { "Button", "Cancel", IDCANCEL, 134, 24, 50, 14, WS_TABSTOP | BS_PUSHBUTTON },
    { "Button", "&Help", 7403, 134, 41, 50, 14, WS_TABSTOP | BS_PUSHBUTTON },
};

constexpr Style field = WS_TABSTOP | ES_AUTOHSCROLL, button = WS_TABSTOP | BS_PUSHBUTTON;
constexpr DialogItemResource externalStyle[] = {
    { "Static", "&Library:", -1, 7, 9, 50, 8, SS_LEFT },
    { "Edit", "", 7397, 60, 7, 140, 13, field, WS_EX_CLIENTEDGE },
    { "Button", "&Browse...", 7396, 204, 7, 50, 14, button },
    { "Static", "&Class Name:", -1, 7, 26, 50, 8, SS_LEFT },
    { "Edit", "", 7392, 60, 24, 140, 13, field, WS_EX_CLIENTEDGE },
    { "Static", "&Text:", -1, 7, 43, 50, 8, SS_LEFT },
    { "Edit", "", 7413, 60, 41, 140, 13, field, WS_EX_CLIENTEDGE },
    { "Static", "&Style:", -1, 7, 60, 50, 8, SS_LEFT },
    { "Edit", "", 7398, 60, 58, 80, 13, field, WS_EX_CLIENTEDGE },
    { "Button", "B&order", 7390, 60, 78, 140, 10, checkBox },
    { "Button", "&Horizontal Scroll Bar", 7405, 60, 91, 140, 10, checkBox },
    { "Button", "&Vertical Scroll Bar", 7418, 60, 104, 140, 10, checkBox },
    { "Button", "OK", IDOK, 264, 7, 50, 14, WS_TABSTOP | BS_DEFPUSHBUTTON },
    { "Button", "Cancel", IDCANCEL, 264, 24, 50, 14, button },
    { "Button", "Sc&ript...", 7412, 264, 41, 50, 14, button },
    { "Button", "H&elp", 7403, 264, 58, 50, 14, button },
};

constexpr DialogResource dialogs[] = {
    { 6155, "External User Object", 0, 0, 321, 121, dialogStyle, externalStyle },
    { 6107, "Options", 0, 0, 181, 88, dialogStyle, painterOptions },
    { 6154, "", 0, 0, 191, 155, dialogStyle, standardTypes },
};

}

std::span<DialogResource const> const painterDialogs = dialogs;
