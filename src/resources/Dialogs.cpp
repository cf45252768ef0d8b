#include "platform/windows/dialogs/Dialogs.h"
#include "platform/windows/Controls.h"
#include "platform/windows/ListView.h"
#include "resources/PainterResources.h"
#include "resources/PlacedControls.h"
#include "resources/TextIds.h"

#include <array>

namespace {

constexpr Style dialogStyle = WS_POPUP | WS_CAPTION | WS_SYSMENU;
constexpr Style checkBox = WS_TABSTOP | BS_AUTOCHECKBOX, number = WS_TABSTOP | ES_AUTOHSCROLL;

constexpr Style page = WS_CHILD;
constexpr int pageWidth = 212, pageHeight = 196; // of every page, so that none lies lost in its sheet

constexpr DialogItemResource painterOptions[] = {
    { "Button", "&Snap to Grid", 7315, 12, 12, 100, 10, checkBox },
    { "Button", "Show &Grid", 7307, 12, 26, 100, 10, checkBox },
    { "Button", "Default to &3D", 7209, 12, 40, 100, 10, checkBox },
    { "Static", "Grid &width:", -1, 12, 60, 48, 8, SS_LEFT },
    { "Edit", "", 7347, 63, 58, 30, 13, number, WS_EX_CLIENTEDGE },
    { "Static", "Grid &height:", -1, 12, 77, 48, 8, SS_LEFT },
    { "Edit", "", 7348, 63, 75, 30, 13, number, WS_EX_CLIENTEDGE },
};

// Two columns of fields with their labels.
template<std::size_t first, std::size_t count>
constexpr auto PrefixPage()
{
    std::array<DialogItemResource, 2 * count> items {};
    constexpr int rows = (count + 1) / 2;
    for (int i = 0; i < static_cast<int>(count); ++i) {
        auto const& control = PlacedControls::all[first + static_cast<std::size_t>(i)];
        auto* const item = &items[static_cast<std::size_t>(2 * i)];
        int const x = 6 + i / rows * 102, y = 8 + i % rows * 20;
        item[0] = { "Static", control.label, -1, x, y, 62, 16, SS_LEFT };
        item[1] = { "Edit", "", control.field, x + 62, y - 2, 36, 13, number, WS_EX_CLIENTEDGE };
    }
    return items;
}

constexpr auto prefixes1 = PrefixPage<0, PlacedControls::onFirstPage>();
constexpr auto prefixes2 = PrefixPage<PlacedControls::onFirstPage, PlacedControls::onSecondPage>();

constexpr Style radioButton = WS_TABSTOP | BS_AUTORADIOBUTTON;
constexpr DialogItemResource toolBar[] = {
    { "Button", "&Visible", 7342, 16, 10, 64, 12, checkBox },
    { "Button", "Alignment", -1, 8, 28, 80, 86, WS_GROUP | BS_GROUPBOX },
    { "Button", "&Top", 7181, 16, 40, 64, 10, radioButton | WS_GROUP },
    { "Button", "&Left", 7179, 16, 54, 64, 10, radioButton },
    { "Button", "&Right", 7180, 16, 68, 64, 10, radioButton },
    { "Button", "&Bottom", 7177, 16, 82, 64, 10, radioButton },
    { "Button", "&Float", 7178, 16, 96, 64, 10, radioButton },
    { "Button", "Float Position", -1, 96, 28, 80, 86, WS_GROUP | BS_GROUPBOX },
    { "Static", "&X:", -1, 104, 42, 24, 9, SS_LEFT },
    { "Edit", "", 7347, 104, 54, 26, 12, number, WS_EX_CLIENTEDGE },
    { "Static", "&Y:", -1, 139, 42, 24, 10, SS_LEFT },
    { "Edit", "", 7348, 138, 54, 26, 12, number, WS_EX_CLIENTEDGE },
    { "Static", "&Width:", -1, 104, 74, 24, 10, SS_LEFT },
    { "Edit", "", 7344, 104, 86, 26, 12, number, WS_EX_CLIENTEDGE },
    { "Static", "Heigh&t:", -1, 139, 74, 24, 10, SS_LEFT },
    { "Edit", "", 7235, 138, 86, 26, 12, number, WS_EX_CLIENTEDGE },
};

constexpr Style dropDown = WS_TABSTOP | WS_VSCROLL | CBS_DROPDOWNLIST;
constexpr DialogItemResource scriptTyping[] = {
    { "Static", "&Font:", -1, 12, 14, 60, 8, SS_LEFT },
    { "ComboBox", "", 7501, 75, 12, 120, 100, dropDown },
    { "Static", "&Size:", -1, 12, 32, 60, 8, SS_LEFT },
    { "ComboBox", "", 7502, 75, 30, 40, 120, dropDown },
    { "Static", "&Tab width:", -1, 12, 50, 60, 8, SS_LEFT },
    { "Edit", "", 7503, 75, 48, 30, 13, number | ES_NUMBER, WS_EX_CLIENTEDGE },
    { "Button", "New lines begin &under the one before", 7504, 12, 70, 190, 10, checkBox },
    { "Button", "Pasted statements are in &capitals", 7505, 12, 84, 190, 10, checkBox },
};
constexpr DialogItemResource scriptColours[] = {
    { "Static", "&Words:", -1, 12, 14, 60, 8, SS_LEFT },
    { "ComboBox", "", 7511, 75, 12, 80, 120, dropDown },
    { "Static", "&Types:", -1, 12, 32, 60, 8, SS_LEFT },
    { "ComboBox", "", 7512, 75, 30, 80, 120, dropDown },
    { "Static", "Te&xts:", -1, 12, 50, 60, 8, SS_LEFT },
    { "ComboBox", "", 7513, 75, 48, 80, 120, dropDown },
    { "Static", "&Numbers:", -1, 12, 68, 60, 8, SS_LEFT },
    { "ComboBox", "", 7514, 75, 66, 80, 120, dropDown },
    { "Static", "&Comments:", -1, 12, 86, 60, 8, SS_LEFT },
    { "ComboBox", "", 7515, 75, 84, 80, 120, dropDown },
};
constexpr DialogItemResource scriptMessages[] = {
    { "Static", "Besides errors, show", -1, 12, 12, 190, 8, SS_LEFT },
    { "Button", "&Warnings", 7521, 12, 26, 190, 10, checkBox },
    { "Button", "&Database messages", 7522, 12, 40, 190, 10, checkBox },
    { "Button", "&Information", 7523, 12, 54, 190, 10, checkBox },
    { "Button", "&Obsolete words", 7524, 12, 68, 190, 10, checkBox },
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

constexpr DialogItemResource variableTypes[] = {
    { "Static", "SQL&CA:", -1, 7, 9, 50, 8, SS_LEFT },
    { "Edit", "", 7162, 60, 7, 140, 13, field, WS_EX_CLIENTEDGE },
    { "Static", "SQL&DA:", -1, 7, 26, 50, 8, SS_LEFT },
    { "Edit", "", 7163, 60, 24, 140, 13, field, WS_EX_CLIENTEDGE },
    { "Static", "SQL&SA:", -1, 7, 43, 50, 8, SS_LEFT },
    { "Edit", "", 7164, 60, 41, 140, 13, field, WS_EX_CLIENTEDGE },
    { "Static", "&Error:", -1, 7, 60, 50, 8, SS_LEFT },
    { "Edit", "", 7129, 60, 58, 140, 13, field, WS_EX_CLIENTEDGE },
    { "Static", "&Message:", -1, 7, 77, 50, 8, SS_LEFT },
    { "Edit", "", 7141, 60, 75, 140, 13, field, WS_EX_CLIENTEDGE },
};

constexpr DialogItemResource completion[] = {
    { "Button", "Partial Name Resolution Include", -1, 6, 4, 98, 100, BS_GROUPBOX },
    { "Button", "&Global Variables", 7550, 11, 16, 88, 10, checkBox },
    { "Button", "&Shared Variables", 7549, 11, 28, 88, 10, checkBox },
    { "Button", "&Local Variables", 7538, 11, 40, 88, 10, checkBox },
    { "Button", "&Instance Variables", 7539, 11, 52, 88, 10, checkBox },
    { "Button", "&Properties", 7548, 11, 64, 88, 10, checkBox },
    { "Button", "&Arguments", 7547, 11, 76, 88, 10, checkBox },
    { "Button", "&Methods", 7542, 11, 88, 88, 10, checkBox },
    { "Button", "After a Dot Include", -1, 108, 4, 98, 52, BS_GROUPBOX },
    { "Button", "Properties", 7551, 113, 16, 88, 10, checkBox },
    { "Button", "Instance Variables", 7540, 113, 28, 88, 10, checkBox },
    { "Button", "Methods", 7545, 113, 40, 88, 10, checkBox },
    { "Button", "When No Context Include", -1, 108, 60, 98, 76, BS_GROUPBOX },
    { "Button", "Arguments", 7552, 113, 72, 88, 10, checkBox },
    { "Button", "Local Variables", 7541, 113, 84, 88, 10, checkBox },
    { "Button", "Instance Variables", 7553, 113, 96, 88, 10, checkBox },
    { "Button", "Properties", 7554, 113, 108, 88, 10, checkBox },
    { "Button", "Methods", 7555, 113, 120, 88, 10, checkBox },
    { "Button", "Activate &Only After a Dot", 7544, 11, 110, 94, 10, checkBox },
    { "Button", "S&tatement Templates", 7543, 11, 122, 94, 10, checkBox },
    { "Button", "A&utomatic Popup", 7546, 11, 134, 94, 10, checkBox },
    { "Static", "&Delay (Milliseconds):", -1, 11, 152, 72, 8, SS_LEFT },
    { "Edit", "", 51595, 84, 150, 30, 13, number, WS_EX_CLIENTEDGE },
};

constexpr std::array<DialogItemResource, 3> AssistantChooser(int list)
{
    constexpr Style listStyle = WS_TABSTOP | WS_BORDER | LVS_ICON | LVS_SINGLESEL | LVS_AUTOARRANGE;
    return { { { "SysListView32", "List1", list, 7, 13, 280, 80, listStyle },
        { "Button", "OK", IDOK, 182, 106, 50, 14, WS_TABSTOP | BS_DEFPUSHBUTTON },
        { "Button", "Cancel", IDCANCEL, 237, 106, 50, 14, button } } };
}
constexpr auto addAssistant = AssistantChooser(7533), removeAssistant = AssistantChooser(7535);

constexpr DialogItemResource menuPrefix[] = {
    { "Static", "&Prefix of menu items:", -1, 12, 14, 72, 8, SS_LEFT },
    { "Edit", "", 7379, 87, 12, 80, 13, field, WS_EX_CLIENTEDGE },
};

constexpr DialogItemResource menuItemName[] = {
    { "Static", "Menu Item: ", -1, 7, 9, 66, 8, SS_LEFT },
    { "Static", "", 7495, 76, 9, 160, 8, SS_LEFT | SS_NOPREFIX },
    { "Static", "Invalid Name: ", -1, 7, 23, 66, 8, SS_LEFT },
    { "Static", "", 7492, 76, 23, 160, 8, SS_LEFT | SS_NOPREFIX },
    { "Static", "Reason: ", -1, 7, 37, 66, 8, SS_LEFT },
    { "Static", "Invalid Character", 7491, 76, 37, 160, 8, SS_LEFT },
    { "Static", "Duplicate Name", 7494, 76, 37, 160, 8, SS_LEFT },
    { "Static", "Reserved Word", 7501, 76, 37, 160, 8, SS_LEFT },
    { "Static", "Suggested Name: ", -1, 7, 53, 66, 8, SS_LEFT },
    { "Edit", "", 7498, 76, 51, 160, 13, field, WS_EX_CLIENTEDGE },
    { "Button", "OK", IDOK, 97, 72, 50, 14, WS_TABSTOP | BS_DEFPUSHBUTTON },
};

constexpr DialogResource dialogs[] = {
    { 6082, "Variable Types", 0, 0, pageWidth, pageHeight, page, variableTypes },
    { 6155, "External User Object", 0, 0, 321, 121, dialogStyle, externalStyle },
    { 6160, "Script", 0, 0, pageWidth, pageHeight, page, scriptTyping },
    { 6161, "Script Colors", 0, 0, pageWidth, pageHeight, page, scriptColours },
    { 6162, "Messages", 0, 0, pageWidth, pageHeight, page, scriptMessages },
    { 6107, "General", 0, 0, pageWidth, pageHeight, page, painterOptions },
    { 6120, "Prefixes 1", 0, 0, pageWidth, pageHeight, page, prefixes1 },
    { 6121, "Prefixes 2", 0, 0, pageWidth, pageHeight, page, prefixes2 },
    { 6131, "ToolBar", 0, 0, pageWidth, pageHeight, page, toolBar },
    { 6221, "RevoRarade", 0, 0, pageWidth, pageHeight, page, completion },
    { 7532, "Add", 0, 0, 296, 126, dialogStyle, addAssistant },
    { 7534, "Remove", 0, 0, 296, 126, dialogStyle, removeAssistant },
    { 6149, "General", 0, 0, pageWidth, pageHeight, page, menuPrefix },
    { 7510, "Invalid Menu Item Name", 0, 0, 243, 93, WS_POPUP | WS_CAPTION, menuItemName },
    { 6154, "", 0, 0, 191, 155, dialogStyle, standardTypes },
};

}

std::span<DialogResource const> const painterDialogs = dialogs;
