/*
 * Describes four dialogs for forms and their icons as constant tables. Each control list gives
 * class, text, id, place, size and style of its controls; the dialogs array ties a list to a
 * dialog's id, title and size, and formDialogs exposes dialogs and icons together. Controls that
 * code has to tell apart need ids of their own, while fixed labels share -1. Places and ids follow
 * regular steps, which a new row should keep.
 */
#include "platform/windows/Controls.h"
#include "platform/windows/dialogs/Dialogs.h"
#include "resources/PainterResources.h"

namespace {

// There is no sizing frame, so the user can't drag these dialogs larger; a change of size has to
// come from code.
constexpr Style dialogStyle = WS_POPUP | WS_CAPTION | WS_SYSMENU;
constexpr Style field = WS_TABSTOP | ES_AUTOHSCROLL, button = WS_TABSTOP | BS_PUSHBUTTON;
// LBS_NOTIFY makes the list tell the dialog of selections and double clicks. Without LBS_SORT the
// entries stay in the order in which they are added.
constexpr Style listStyle = WS_TABSTOP | WS_VSCROLL | LBS_NOTIFY;

// The class kvdrawbt90 is not one that Windows brings, so it has to be registered before this
// dialog is created, or the creation fails. The style buttons start without text, unlike those of
// the data source.
constexpr DialogItemResource newForm[] = {
    { "Button", "Data Source", 7352, 7, 4, 228, 74, BS_GROUPBOX },
    { "kvdrawbt90", "Quick Select", 4140, 14, 16, 52, 56, WS_TABSTOP },
    { "kvdrawbt90", "SQL Select", 4141, 68, 16, 52, 56, WS_TABSTOP },
    { "kvdrawbt90", "Query", 4142, 122, 16, 52, 56, WS_TABSTOP },
    { "Button", "Form Style", 7357, 7, 82, 228, 74, BS_GROUPBOX },
    { "kvdrawbt90", "", 4151, 14, 94, 52, 56, WS_TABSTOP },
    { "kvdrawbt90", "", 4152, 68, 94, 52, 56, WS_TABSTOP },
    { "kvdrawbt90", "", 4153, 122, 94, 52, 56, WS_TABSTOP },
    { "kvdrawbt90", "", 4154, 176, 94, 52, 56, WS_TABSTOP },
    { "ScrollBar", "", 7363, 224, 94, 8, 56, SBS_VERT },
    { "Button", "OK", IDOK, 242, 7, 50, 14, WS_TABSTOP | BS_DEFPUSHBUTTON },
    { "Button", "Cancel", IDCANCEL, 242, 24, 50, 14, button },
    { "Button", "&Help", 7362, 242, 41, 50, 14, button },
};

// The user can pick from the list but not type. The height of 80 given to such a box includes its
// dropped list, so rows 16 apart do not collide while closed.
constexpr Style choice = WS_TABSTOP | WS_VSCROLL | CBS_DROPDOWNLIST;
// The dialog is declared 125 high, but the column choices begin at 126: they lie below its edge
// and stay out of sight until the window is made taller. The ids of a pair differ by 10, so 4221
// goes with 4231 and 4224 with 4234.
constexpr DialogItemResource relation[] = {
    { "Static", "&Primary/Foreign Keys:", -1, 7, 7, 190, 8, SS_LEFT },
    { "ListBox", "", 7371, 7, 18, 190, 44, listStyle, WS_EX_CLIENTEDGE },
    { "Static", "* Select a Primary/Foreign key that relates", -1, 7, 68, 190, 8, SS_LEFT },
    { "Static", "  the master data to the detail data.", -1, 7, 78, 190, 8, SS_LEFT },
    { "Static", "       Or", -1, 7, 88, 190, 8, SS_LEFT },
    { "Static", "* Select the More >> button to choose from", -1, 7, 98, 190, 8, SS_LEFT },
    { "Static", "  all possible relationships.", -1, 7, 108, 190, 8, SS_LEFT },
    { "Static", "&From Column:", -1, 7, 126, 88, 8, SS_LEFT },
    { "Static", "&To Column:", -1, 109, 126, 88, 8, SS_LEFT },
    { "ComboBox", "", 4221, 7, 137, 88, 80, choice },
    { "Static", "->", -1, 98, 139, 10, 8, SS_LEFT },
    { "ComboBox", "", 4231, 109, 137, 88, 80, choice },
    { "ComboBox", "", 4222, 7, 153, 88, 80, choice },
    { "Static", "->", -1, 98, 155, 10, 8, SS_LEFT },
    { "ComboBox", "", 4232, 109, 153, 88, 80, choice },
    { "ComboBox", "", 4223, 7, 169, 88, 80, choice },
    { "Static", "->", -1, 98, 171, 10, 8, SS_LEFT },
    { "ComboBox", "", 4233, 109, 169, 88, 80, choice },
    { "ComboBox", "", 4224, 7, 185, 88, 80, choice },
    { "Static", "->", -1, 98, 187, 10, 8, SS_LEFT },
    { "ComboBox", "", 4234, 109, 185, 88, 80, choice },
    { "Button", "OK", IDOK, 204, 7, 50, 14, WS_TABSTOP | BS_DEFPUSHBUTTON },
    { "Button", "Cancel", IDCANCEL, 204, 24, 50, 14, button },
    { "Button", "&More >>", 7367, 204, 41, 50, 14, button },
    { "Button", "&Help", 7362, 204, 58, 50, 14, button },
};

// The label comes directly before the list, because its mnemonic, Alt+A, moves the focus to the
// next control in order that can take it.
constexpr DialogItemResource action[] = {
    { "Static", "&Actions:", -1, 7, 7, 130, 8, SS_LEFT },
    { "ListBox", "", 7349, 7, 18, 130, 100, listStyle, WS_EX_CLIENTEDGE },
    { "Button", "OK", IDOK, 144, 18, 56, 14, WS_TABSTOP | BS_DEFPUSHBUTTON },
    { "Button", "Cancel", IDCANCEL, 144, 35, 56, 14, button },
    { "Button", "&Parameters...", 7368, 144, 52, 56, 14, button },
    { "Button", "&Help", 7362, 144, 69, 56, 14, button },
};
// Ten rows, 17 apart, of a label and its field, whose ids differ by 20: 4181 belongs to 4201, 4190
// to 4210. The labels start empty and have ids of their own, as with -1 they could not be told
// apart.
constexpr DialogItemResource parametersOfAction[] = {
    { "Static", "", 4181, 7, 9, 90, 8, SS_LEFT },
    { "Edit", "", 4201, 100, 7, 140, 13, field, WS_EX_CLIENTEDGE },
    { "Static", "", 4182, 7, 26, 90, 8, SS_LEFT },
    { "Edit", "", 4202, 100, 24, 140, 13, field, WS_EX_CLIENTEDGE },
    { "Static", "", 4183, 7, 43, 90, 8, SS_LEFT },
    { "Edit", "", 4203, 100, 41, 140, 13, field, WS_EX_CLIENTEDGE },
    { "Static", "", 4184, 7, 60, 90, 8, SS_LEFT },
    { "Edit", "", 4204, 100, 58, 140, 13, field, WS_EX_CLIENTEDGE },
    { "Static", "", 4185, 7, 77, 90, 8, SS_LEFT },
    { "Edit", "", 4205, 100, 75, 140, 13, field, WS_EX_CLIENTEDGE },
    { "Static", "", 4186, 7, 94, 90, 8, SS_LEFT },
    { "Edit", "", 4206, 100, 92, 140, 13, field, WS_EX_CLIENTEDGE },
    { "Static", "", 4187, 7, 111, 90, 8, SS_LEFT },
    { "Edit", "", 4207, 100, 109, 140, 13, field, WS_EX_CLIENTEDGE },
    { "Static", "", 4188, 7, 128, 90, 8, SS_LEFT },
    { "Edit", "", 4208, 100, 126, 140, 13, field, WS_EX_CLIENTEDGE },
    { "Static", "", 4189, 7, 145, 90, 8, SS_LEFT },
    { "Edit", "", 4209, 100, 143, 140, 13, field, WS_EX_CLIENTEDGE },
    { "Static", "", 4190, 7, 162, 90, 8, SS_LEFT },
    { "Edit", "", 4210, 100, 160, 140, 13, field, WS_EX_CLIENTEDGE },
    { "Button", "OK", IDOK, 70, 180, 50, 14, WS_TABSTOP | BS_DEFPUSHBUTTON },
    { "Button", "Cancel", IDCANCEL, 126, 180, 50, 14, button },
};

// Each size leaves a margin beside the outermost controls: Select Action is 207 wide, as its
// buttons end at 144 + 56 = 200. Moving a control there means changing the size here.
constexpr DialogResource dialogs[] = {
    { 6139, "Select Action", 0, 0, 207, 125, dialogStyle, action },
    { 6146, "Specify Action Parameters", 0, 0, 247, 201, dialogStyle, parametersOfAction },
    { 6143, "Select Master/Detail Relationship", 0, 0, 261, 125, dialogStyle, relation },
    { 6145, "New Form", 0, 0, 299, 162, dialogStyle, newForm },
};

constexpr PictureResource icons[] = {
    { 4120, "FormFree" },
    { 4121, "FormGrid" },
    { 4122, "FormOneToMany" },
    { 4123, "FormManyToOne" },
    { 4124, "FormOther" },
    { 4131, "QuickSelect" },
    { 4132, "SqlSelect" },
    { 4133, "StoredQuery" },
};

}

// The arrays are static and last as long as the program, so the tables may refer to them.
ResourceTables const formDialogs { .dialogs = dialogs, .icons = icons };
