#include "platform/windows/Controls.h"
#include "platform/windows/dialogs/Dialogs.h"
#include "resources/PainterResources.h"

namespace {

constexpr Style dialogStyle = WS_POPUP | WS_CAPTION | WS_SYSMENU;
constexpr Style field = WS_TABSTOP | ES_AUTOHSCROLL, button = WS_TABSTOP | BS_PUSHBUTTON;
constexpr Style listStyle = WS_TABSTOP | WS_VSCROLL | LBS_NOTIFY;
constexpr DialogItemResource columnOfSelect[] = {
    { "Static", "&Columns:", -1, 7, 7, 120, 8, SS_LEFT },
    { "ListBox", "", 7350, 7, 18, 120, 100, listStyle, WS_EX_CLIENTEDGE },
    { "Button", "OK", IDOK, 134, 18, 50, 14, WS_TABSTOP | BS_DEFPUSHBUTTON },
    { "Button", "Cancel", IDCANCEL, 134, 35, 50, 14, button },
    { "Button", "&Help", 7362, 134, 52, 50, 14, button },
};
constexpr DialogItemResource bandHeight[] = {
    { "Static", "Heigh&t:", -1, 7, 9, 28, 8, SS_LEFT },
    { "Edit", "", 7359, 38, 7, 40, 13, field, WS_EX_CLIENTEDGE },
    { "Static", "", 7361, 82, 9, 46, 8, SS_LEFT },
    { "Button", "OK", IDOK, 134, 7, 50, 14, WS_TABSTOP | BS_DEFPUSHBUTTON },
    { "Button", "Cancel", IDCANCEL, 134, 24, 50, 14, button },
    { "Button", "&Help", 7362, 134, 41, 50, 14, button },
};
constexpr DialogItemResource headingText[] = {
    { "Static", "Use Ctrl+Enter to open a new line.", -1, 7, 7, 120, 8, SS_LEFT },
    { "Static", "&Text:", -1, 7, 20, 120, 8, SS_LEFT },
    { "Edit", "", 7360, 7, 31, 120, 40, WS_TABSTOP | ES_MULTILINE | ES_AUTOVSCROLL, WS_EX_CLIENTEDGE },
    { "Button", "OK", IDOK, 134, 7, 50, 14, WS_TABSTOP | BS_DEFPUSHBUTTON },
    { "Button", "Cancel", IDCANCEL, 134, 24, 50, 14, button },
    { "Button", "&Help", 7362, 134, 41, 50, 14, button },
};
constexpr DialogItemResource masterOrDetail[] = {
    { "Button", "Data Source", -1, 7, 7, 120, 42, BS_GROUPBOX },
    { "Button", "&Master", 7355, 15, 20, 100, 10, WS_TABSTOP | BS_RADIOBUTTON },
    { "Button", "&Detail", 7354, 15, 33, 100, 10, BS_RADIOBUTTON },
    { "Button", "OK", IDOK, 134, 7, 50, 14, WS_TABSTOP | BS_DEFPUSHBUTTON },
    { "Button", "Cancel", IDCANCEL, 134, 24, 50, 14, button },
    { "Button", "&Help", 7362, 134, 41, 50, 14, button },
};
constexpr DialogItemResource updateTable[] = {
    { "Static", "&Tables:", -1, 7, 7, 120, 8, SS_LEFT },
    { "ListBox", "", 7372, 7, 18, 120, 100, listStyle | LBS_SORT, WS_EX_CLIENTEDGE },
    { "Button", "OK", IDOK, 134, 18, 50, 14, WS_TABSTOP | BS_DEFPUSHBUTTON },
    { "Button", "Cancel", IDCANCEL, 134, 35, 50, 14, button },
    { "Button", "&Help", 7362, 134, 52, 50, 14, button },
};

constexpr DialogItemResource criteria[] = {
    { "Static", "Ask for a &value of:", -1, 7, 7, 120, 8, SS_LEFT },
    { "ListBox", "", 7350, 7, 18, 120, 100, listStyle | LBS_MULTIPLESEL, WS_EX_CLIENTEDGE },
    { "Button", "OK", IDOK, 134, 18, 50, 14, WS_TABSTOP | BS_DEFPUSHBUTTON },
    { "Button", "Cancel", IDCANCEL, 134, 35, 50, 14, button },
    { "Button", "&Help", 7362, 134, 52, 50, 14, button },
};
constexpr Style firstChoice = WS_TABSTOP | WS_GROUP | BS_AUTORADIOBUTTON;
constexpr DialogItemResource newGridsheet[] = {
    { "Button", "Data Source", -1, 7, 7, 82, 42, BS_GROUPBOX },
    { "Button", "&Quick Select", 4141, 14, 20, 70, 10, firstChoice },
    { "Button", "&SQL Select", 4142, 14, 33, 70, 10, BS_AUTORADIOBUTTON },
    { "Button", "Style", -1, 96, 7, 82, 42, BS_GROUPBOX },
    { "Button", "&Free Form", 4151, 103, 20, 70, 10, firstChoice },
    { "Button", "&Grid", 4152, 103, 33, 70, 10, BS_AUTORADIOBUTTON },
    { "Button", "OK", IDOK, 186, 11, 50, 14, WS_TABSTOP | WS_GROUP | BS_DEFPUSHBUTTON },
    { "Button", "Cancel", IDCANCEL, 186, 28, 50, 14, button },
};

constexpr DialogItemResource pastedName[] = {
    { "Static", "Unique Control &Name:", -1, 7, 7, 120, 8, SS_LEFT },
    { "Edit", "", 7275, 7, 18, 130, 13, field | ES_LOWERCASE, WS_EX_CLIENTEDGE },
    { "Button", "OK", IDOK, 146, 7, 50, 14, WS_TABSTOP | BS_DEFPUSHBUTTON },
    { "Button", "Cancel", IDCANCEL, 146, 24, 50, 14, button },
    { "Button", "&Help", 7236, 146, 41, 50, 14, button },
};

constexpr Style choice = WS_TABSTOP | WS_VSCROLL | CBS_DROPDOWNLIST;
constexpr DialogItemResource generation[] = {
    { "Button", "New Columns", -1, 8, 8, 196, 50, BS_GROUPBOX },
    { "Static", "&Border:", -1, 16, 23, 40, 8, SS_LEFT },
    { "ComboBox", "", 7421, 60, 21, 100, 100, choice },
    { "Static", "&Color:", -1, 16, 40, 40, 8, SS_LEFT },
    { "ComboBox", "", 7422, 60, 38, 100, 100, choice },
    { "Button", "New Texts", -1, 8, 66, 196, 50, BS_GROUPBOX },
    { "Static", "B&order:", -1, 16, 81, 40, 8, SS_LEFT },
    { "ComboBox", "", 7423, 60, 79, 100, 100, choice },
    { "Static", "Co&lor:", -1, 16, 98, 40, 8, SS_LEFT },
    { "ComboBox", "", 7424, 60, 96, 100, 100, choice },
};

constexpr DialogResource dialogs[] = {
    { 6103, "Paste Control Name Conflict", 0, 0, 203, 70, dialogStyle, pastedName },
    { 6140, "Select Column", 0, 0, 191, 125, dialogStyle, columnOfSelect },
    { 6141, "", 0, 0, 191, 62, dialogStyle, bandHeight },
    { 6142, "Set Grid Column Text", 0, 0, 191, 78, dialogStyle, headingText },
    { 6144, "Select Data Source", 0, 0, 191, 62, dialogStyle, masterOrDetail },
    { 6147, "Select Update Table", 0, 0, 191, 125, dialogStyle, updateTable },
    { 6170, "New Gridsheet", 0, 0, 243, 56, dialogStyle, newGridsheet },
    { 6171, "Criteria", 0, 0, 191, 125, dialogStyle, criteria },
    { 6172, "Generation", 0, 0, 212, 196, WS_CHILD, generation },
};

}

ResourceTables const gridsheetDialogs { .dialogs = dialogs };
