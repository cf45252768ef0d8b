#include "platform/system/databases/DatabaseDialogs.h"

#include "platform/windows/Controls.h"
#include "platform/windows/dialogs/Dialogs.h"

static constexpr Style dialogStyle = WS_POPUP | WS_CAPTION | WS_SYSMENU;
static constexpr Style listStyle = WS_TABSTOP | WS_VSCROLL | LBS_NOTIFY | LBS_NOINTEGRALHEIGHT;
static constexpr Style button = WS_TABSTOP | BS_PUSHBUTTON, defaultButton = WS_TABSTOP | BS_DEFPUSHBUTTON;

static constexpr DialogItemResource textItems[] = {
    { "Edit", "", DatabaseDialog::edit, 7, 7, 260, 84,
        WS_TABSTOP | WS_VSCROLL | ES_MULTILINE | ES_WANTRETURN | ES_AUTOVSCROLL, WS_EX_CLIENTEDGE },
    { "Static", "", DatabaseDialog::refusal, 7, 94, 260, 16, SS_LEFT | SS_NOPREFIX },
    { "Static", "", DatabaseDialog::firstLabel, 7, 113, 126, 8, SS_LEFT },
    { "ListBox", "", DatabaseDialog::firstList, 7, 123, 126, 80, listStyle, WS_EX_CLIENTEDGE },
    { "Static", "", DatabaseDialog::secondLabel, 141, 113, 126, 8, SS_LEFT },
    { "ListBox", "", DatabaseDialog::secondList, 141, 123, 126, 80, listStyle, WS_EX_CLIENTEDGE },
    { "Button", "OK", IDOK, 274, 7, 50, 14, defaultButton },
    { "Button", "Cancel", IDCANCEL, 274, 24, 50, 14, button },
};
static constexpr DialogItemResource quickSelectItems[] = {
    { "Static", "&Tables:", -1, 7, 7, 120, 8, SS_LEFT },
    { "ListBox", "", DatabaseDialog::tables, 7, 17, 120, 132, listStyle | LBS_MULTIPLESEL, WS_EX_CLIENTEDGE },
    { "Static", "&Columns:", -1, 135, 7, 132, 8, SS_LEFT },
    { "ListBox", "", DatabaseDialog::columns, 135, 17, 132, 132, listStyle | LBS_MULTIPLESEL,
        WS_EX_CLIENTEDGE },
    { "Static", "&Sorted by:", -1, 7, 157, 40, 8, SS_LEFT },
    { "ComboBox", "", DatabaseDialog::order, 50, 155, 130, 100, WS_TABSTOP | WS_VSCROLL | CBS_DROPDOWNLIST },
    { "Button", "&Descending", DatabaseDialog::descending, 188, 156, 79, 10, WS_TABSTOP | BS_AUTOCHECKBOX },
    { "Button", "OK", IDOK, 274, 7, 50, 14, defaultButton },
    { "Button", "Cancel", IDCANCEL, 274, 24, 50, 14, button },
};
static constexpr DialogResource dialogs[] = {
    { DatabaseDialog::text, "", 0, 0, 331, 210, dialogStyle, textItems },
    { DatabaseDialog::quickSelect, "Quick Select", 0, 0, 331, 176, dialogStyle, quickSelectItems },
};

ResourceTables const databaseDialogs { .dialogs = dialogs };
