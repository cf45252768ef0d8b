#include "platform/system/libraries/LibraryDialogs.h"

#include "platform/windows/Controls.h"
#include "platform/windows/dialogs/Dialogs.h"

static constexpr Style dialogStyle = WS_POPUP | WS_CAPTION | WS_SYSMENU;
static constexpr Style libraryStyle = WS_TABSTOP | WS_VSCROLL | CBS_DROPDOWNLIST;
static constexpr Style pathStyle = WS_TABSTOP | WS_VSCROLL | CBS_DROPDOWN | CBS_AUTOHSCROLL;
static constexpr Style nameStyle
    = WS_TABSTOP | WS_VSCROLL | CBS_SIMPLE | CBS_OWNERDRAWFIXED | CBS_HASSTRINGS | CBS_AUTOHSCROLL;
static constexpr Style button = WS_TABSTOP | BS_PUSHBUTTON, defaultButton = WS_TABSTOP | BS_DEFPUSHBUTTON;

static constexpr DialogItemResource openItems[] = {
    { "Static", "&Library:", -1, 7, 9, 38, 8, SS_LEFT },
    { "ComboBox", "", LibraryDialog::library, 46, 7, 280, 100, libraryStyle },
    { "Static", "&Name:", -1, 7, 25, 38, 8, SS_LEFT },
    { "Static", "", LibraryDialog::emptyNote, 50, 41, 272, 24, SS_LEFT | SS_NOPREFIX },
    { "ComboBox", "", LibraryDialog::name, 46, 23, 280, 112, nameStyle },
    { "Button", "&Open", IDOK, 333, 7, 50, 14, defaultButton },
    { "Button", "Cancel", IDCANCEL, 333, 24, 50, 14, button },
    { "Button", "Ne&w", LibraryDialog::create, 333, 41, 50, 14, button },
    { "Button", "&Inherit", LibraryDialog::inherit, 333, 58, 50, 14, button },
};
static constexpr DialogItemResource saveItems[] = {
    { "Static", "&Library:", -1, 7, 9, 38, 8, SS_LEFT },
    { "ComboBox", "", LibraryDialog::library, 46, 7, 280, 100, pathStyle },
    { "Static", "&Name:", -1, 7, 25, 38, 8, SS_LEFT },
    { "Static", "", LibraryDialog::emptyNote, 50, 41, 272, 24, SS_LEFT | SS_NOPREFIX },
    { "ComboBox", "", LibraryDialog::name, 46, 23, 280, 80, nameStyle },
    { "Static", "&Comment:", -1, 7, 109, 38, 8, SS_LEFT },
    { "Edit", "", LibraryDialog::comment, 46, 107, 280, 13, WS_TABSTOP | ES_AUTOHSCROLL, WS_EX_CLIENTEDGE },
    { "Button", "&Save", IDOK, 333, 7, 50, 14, defaultButton },
    { "Button", "Cancel", IDCANCEL, 333, 24, 50, 14, button },
};
static constexpr DialogResource dialogs[] = {
    { LibraryDialog::open, "Open", 0, 0, 390, 142, dialogStyle, openItems },
    { LibraryDialog::save, "Save As", 0, 0, 390, 127, dialogStyle, saveItems },
};

static constexpr TextResource texts[] = {
    { LibraryDialog::badName,
        "\"%s\" cannot be the name of an object.\n\nA name begins with a letter or \"_\". Letters, digits "
        "and "
        "the signs _ $ # %% - follow, 40 characters at most. Words of the language are no names." },
    { LibraryDialog::replaceNewer,
        "Another program has saved the %s \"%s\" since it was opened here.\n"
        "Do you want to replace what it has saved?" },
    { LibraryDialog::replace, "The library already has the %s \"%s\".\nDo you want to replace it?" },
};

ResourceTables const libraryDialogs { .texts = texts, .dialogs = dialogs };
