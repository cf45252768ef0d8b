#include "platform/windows/Menus.h"

#include "resources/LibraryResources.h"

// Each row: level, command (0: a popup or a line), text. Context menus are the popup "RMB" of their menu. The
// shell puts its own items at the marks G1 to G3.

// clang-format off
// An item in the menu painter
static constexpr MenuItemResource menu1416[] = {
    { 0, 0, "RMB" },
    { 1, 1416, "&Script" },
    { 1, 1260, "Cu&t" },
    { 1, 1262, "&Copy" },
    { 1, 1264, "&Paste" },
    { 1, 40016, "&Delete" },
    { 1, 40056, "Duplicate" },
    { 1, 40315, "Edit Menu Item Te&xt" },
    { 1, 40318, "Insert Menu Item" },
    { 1, 40319, "Insert Menu Item At End" },
    { 1, 40320, "Insert Submenu Item" },
    { 1, 1456, "P&roperties" },
};

// File menu of the function painter
static constexpr MenuItemResource menu6178[] = {
    { 0, 0, "&File" },
    { 1, 104, "G1" },
    { 1, 2290, "&Close" },
    { 1, 1452, "&Save", MF_GRAYED },
    { 1, 40210, "Save &As..." },
    { 1, 167, "Save A&ll" },
    { 1, 105, "G2" },
    { 1, 40245, "&Print" },
    { 1, 6239, "Prin&t Script" },
    { 1, 106, "G3" },
};

// File menu of the application painter
static constexpr MenuItemResource menu6179[] = {
    { 0, 0, "&File" },
    { 1, 104, "G1" },
    { 1, 2290, "&Close" },
    { 1, 2308, "&Save", MF_GRAYED },
    { 1, 40159, "Save &As ..." },
    { 1, 167, "Save A&ll" },
    { 1, 105, "G2" },
    { 1, 1438, "&Print" },
    { 1, 6239, "Prin&t Script" },
    { 1, 106, "G3" },
};

// File menu of the form painter
static constexpr MenuItemResource menu6180[] = {
    { 0, 0, "&File" },
    { 1, 2290, "&Close" },
    { 1, 2318, "&Save", MF_GRAYED },
    { 1, 40063, "Save &As ..." },
    { 1, 2320, "&Print" },
};

// An ordinary control
static constexpr MenuItemResource menu6182[] = {
    { 0, 0, "RMB" },
    { 1, 1416, "&Script" },
    { 1, 1260, "Cu&t" },
    { 1, 1262, "&Copy" },
    { 1, 1264, "&Paste", MF_GRAYED },
    { 1, 1266, "&Delete" },
    { 1, 40056, "Duplicate" },
    { 1, 1470, "Bring to &Front" },
    { 1, 1472, "Send to &Back" },
    { 1, 1456, "P&roperties" },
};

// An object drawn inside a form's Gridsheet
static constexpr MenuItemResource menu6183[] = {
    { 0, 0, "RMB" },
    { 1, 1260, "Cu&t" },
    { 1, 1262, "&Copy" },
    { 1, 1266, "&Delete" },
    { 1, 40056, "Duplicate" },
    { 1, 1470, "Bring to &Front" },
    { 1, 1472, "Send to &Back" },
    { 1, 0, "" },
    { 1, 40107, "&Text..." },
    { 1, 40103, "F&ont..." },
    { 1, 40130, "&Validation Rule..." },
    { 1, 40100, "Equal Criteria Re&quired" },
    { 1, 40115, "Override &Edit" },
    { 1, 0, "" },
    { 1, 40106, "&Grid Lines" },
    { 1, 40104, "Detail &Height..." },
    { 1, 40105, "Header He&ight..." },
    { 1, 0, "" },
    { 1, 40140, "P&roperties" },
};

// Line, Oval, Rectangle and RoundRectangle
static constexpr MenuItemResource menu6184[] = {
    { 0, 0, "RMB" },
    { 1, 1260, "Cu&t" },
    { 1, 1262, "&Copy" },
    { 1, 1266, "&Delete" },
    { 1, 40056, "Duplicate" },
    { 1, 1470, "Bring to &Front" },
    { 1, 1472, "Send to &Back" },
    { 1, 1456, "P&roperties" },
};

// A Gridsheet control with scripts
static constexpr MenuItemResource menu6185[] = {
    { 0, 0, "RMB" },
    { 1, 1416, "&Script" },
    { 1, 40111, "&Modify" },
    { 1, 1260, "Cu&t" },
    { 1, 1262, "&Copy" },
    { 1, 1264, "&Paste", MF_GRAYED },
    { 1, 1266, "&Delete" },
    { 1, 40056, "Duplicate" },
    { 1, 1470, "Bring to &Front" },
    { 1, 1472, "Send to &Back" },
    { 1, 1456, "P&roperties" },
};

// A Gridsheet control inside a form
static constexpr MenuItemResource menu6186[] = {
    { 0, 0, "RMB" },
    { 1, 40119, "Edit &Data Source" },
    { 1, 40129, "&Update Characteristics..." },
    { 1, 1260, "Cu&t" },
    { 1, 1262, "&Copy" },
    { 1, 1264, "&Paste", MF_GRAYED },
    { 1, 1266, "D&elete" },
    { 1, 40056, "Duplicate" },
    { 1, 1470, "Bring to &Front" },
    { 1, 1472, "Send to &Back" },
    { 1, 1456, "P&roperties" },
};

// Any other Gridsheet control
static constexpr MenuItemResource menu6187[] = {
    { 0, 0, "RMB" },
    { 1, 1260, "Cu&t" },
    { 1, 1262, "&Copy" },
    { 1, 1264, "&Paste", MF_GRAYED },
    { 1, 1266, "&Delete" },
    { 1, 40056, "Duplicate" },
    { 1, 1470, "Bring to &Front" },
    { 1, 1472, "Send to &Back" },
    { 1, 1456, "P&roperties" },
};

// The painted object when it is built on a control class of a DLL
static constexpr MenuItemResource menu6188[] = {
    { 0, 0, "RMB" },
    { 1, 1416, "&Script" },
    { 1, 1456, "P&roperties" },
};

// A non-visual object
static constexpr MenuItemResource menu6189[] = {
    { 0, 0, "RMB" },
    { 1, 1416, "&Script" },
    { 1, 1260, "Cu&t" },
    { 1, 1262, "&Copy" },
    { 1, 1266, "&Delete" },
    { 1, 40056, "Duplicate" },
    { 1, 1456, "P&roperties" },
};

// An OLE custom control
static constexpr MenuItemResource menu6190[] = {
    { 0, 0, "RMB" },
    { 1, 1416, "&Script" },
    { 1, 1260, "Cu&t" },
    { 1, 1262, "&Copy" },
    { 1, 1264, "&Paste", MF_GRAYED },
    { 1, 1266, "&Delete" },
    { 1, 40056, "Duplicate" },
    { 1, 1470, "Bring to &Front" },
    { 1, 1472, "Send to &Back" },
    { 1, 40073, "&OLE Control Properties" },
    { 1, 1456, "P&roperties" },
};

// An OLE control
static constexpr MenuItemResource menu6191[] = {
    { 0, 0, "RMB" },
    { 1, 1416, "&Script" },
    { 1, 40075, "&Insert..." },
    { 1, 40076, "&Open" },
    { 1, 40074, "D&elete Object" },
    { 1, 40077, "Paste Specia&l..." },
    { 1, 1260, "Cu&t" },
    { 1, 1262, "&Copy" },
    { 1, 1264, "&Paste", MF_GRAYED },
    { 1, 1266, "&Delete" },
    { 1, 40056, "Duplicate" },
    { 1, 1470, "Bring to &Front" },
    { 1, 1472, "Send to &Back" },
    { 1, 1456, "P&roperties" },
};

// A tab control
static constexpr MenuItemResource menu6193[] = {
    { 0, 0, "RMB" },
    { 1, 1416, "&Script" },
    { 1, 40068, "&Insert TabPage" },
    { 1, 40069, "Insert &User Object..." },
    { 1, 40078, "Tab &Order" },
    { 1, 1260, "Cu&t" },
    { 1, 1262, "&Copy" },
    { 1, 40079, "&Paste" },
    { 1, 1266, "&Delete" },
    { 1, 40056, "Duplicate" },
    { 1, 1470, "Bring to &Front" },
    { 1, 1472, "Send to &Back" },
    { 1, 1456, "P&roperties" },
};

// A tab page
static constexpr MenuItemResource menu6194[] = {
    { 0, 0, "RMB" },
    { 1, 40147, "&Script" },
    { 1, 40155, "Cu&t" },
    { 1, 40154, "&Copy" },
    { 1, 40079, "&Paste" },
    { 1, 40153, "&Delete" },
    { 1, 40078, "Tab &Order" },
    { 1, 1456, "P&roperties" },
};

// The painted object
static constexpr MenuItemResource menu6196[] = {
    { 0, 0, "RMB" },
    { 1, 1416, "Script" },
    { 1, 40079, "Paste" },
    { 1, 1456, "Properties" },
};

// File menu of the user object painters
static constexpr MenuItemResource menu6197[] = {
    { 0, 0, "&File" },
    { 1, 104, "G1" },
    { 1, 2290, "&Close" },
    { 1, 2308, "&Save", MF_GRAYED },
    { 1, 40159, "Save &As ..." },
    { 1, 167, "Save A&ll" },
    { 1, 105, "G2" },
    { 1, 2310, "&Print" },
    { 1, 6239, "Prin&t Script" },
    { 1, 106, "G3" },
};

// File menu of the window painter
static constexpr MenuItemResource menu6198[] = {
    { 0, 0, "&File" },
    { 1, 104, "G1" },
    { 1, 2290, "&Close" },
    { 1, 1452, "&Save", MF_GRAYED },
    { 1, 40165, "Save &As ..." },
    { 1, 167, "Save A&ll" },
    { 1, 105, "G2" },
    { 1, 1438, "&Print" },
    { 1, 6239, "Prin&t Script" },
    { 1, 106, "G3" },
};

// File menu of the structure painter
static constexpr MenuItemResource menu6199[] = {
    { 0, 0, "&File" },
    { 1, 104, "G1" },
    { 1, 40030, "&Close" },
    { 1, 40037, "&Save", MF_GRAYED },
    { 1, 1454, "Save &As ..." },
    { 1, 167, "Save A&ll" },
    { 1, 105, "G2" },
    { 1, 40036, "&Print" },
    { 1, 106, "G3" },
};

// Script view; the shell takes its Edit / Paste Special from here
static constexpr MenuItemResource menu6202[] = {
    { 0, 0, "RMB" },
    { 1, 40236, "Cu&t" },
    { 1, 40235, "&Copy" },
    { 1, 40244, "&Paste" },
    { 1, 0, "Paste &Special" },
    { 2, 0, "Function" },
    { 3, 40289, "Built-in" },
    { 3, 40290, "User-defined" },
    { 3, 40291, "External" },
    { 2, 0, "S&QL" },
    { 3, 6229, "Cursor Declare" },
    { 3, 6230, "Cursor Fetch" },
    { 3, 6231, "Cursor Update" },
    { 3, 6232, "Cursor Delete" },
    { 3, 0, "" },
    { 3, 6233, "Select" },
    { 3, 6234, "Insert" },
    { 3, 6235, "Update" },
    { 3, 6236, "Delete" },
    { 3, 0, "" },
    { 3, 6237, "Procedure Declare" },
    { 3, 6238, "Procedure Fetch" },
    { 3, 40276, "Remote Stored Procedure(s)..." },
    { 2, 0, "&Statement" },
    { 3, 4738, "If Then" },
    { 3, 4739, "If Then Else" },
    { 3, 4740, "If Then Elseif" },
    { 3, 4741, "If Then Elseif Else" },
    { 3, 0, "" },
    { 3, 4742, "For Next" },
    { 3, 4743, "For Next Step" },
    { 3, 0, "" },
    { 3, 4744, "Do Until" },
    { 3, 4745, "Do While" },
    { 3, 4746, "Do Loop Until" },
    { 3, 4747, "Do Loop While" },
    { 3, 0, "" },
    { 3, 4748, "Choose Case" },
    { 3, 4749, "Choose Case Else" },
    { 3, 0, "" },
    { 3, 40355, "Try Catch" },
    { 3, 40357, "Try Catch Finally" },
    { 3, 40356, "Try Finally" },
    { 2, 1352, "Global" },
    { 2, 1354, "Shared" },
    { 2, 1356, "Instance" },
    { 2, 1358, "Window" },
    { 2, 1360, "Object" },
    { 2, 1362, "Argument" },
    { 2, 40196, "From File..." },
    { 1, 1266, "&Delete" },
    { 1, 40190, "Delete Event" },
    { 1, 0, "" },
    { 1, 1268, "Select A&ll" },
    { 1, 0, "" },
    { 1, 1324, "&Find..." },
    { 1, 1326, "Find Next" },
    { 1, 1328, "R&eplace..." },
    { 1, 0, "" },
    { 1, 0, "&Go To" },
    { 2, 40285, "Event..." },
    { 2, 40286, "Function..." },
    { 2, 40287, "Control..." },
    { 2, 0, "" },
    { 2, 40168, "Ancestor Script" },
    { 2, 40277, "Descendant Script" },
    { 2, 0, "" },
    { 2, 40185, "Global Variables" },
    { 2, 40188, "Shared Variables" },
    { 2, 40186, "Instance Variables" },
    { 2, 0, "" },
    { 2, 40183, "Global External Functions" },
    { 2, 40184, "Local External Functions" },
    { 2, 0, "" },
    { 2, 40212, "Line..." },
    { 2, 0, "" },
    { 2, 6228, "Next Marker" },
    { 1, 0, "" },
    { 1, 1270, "Comment Selection" },
    { 1, 1272, "Uncomment Selection" },
    { 1, 0, "" },
    { 1, 1334, "Compile" },
    { 1, 40194, "Extend Ancestor Script", MF_GRAYED },
    { 1, 40354, "Revert Script" },
    { 1, 40353, "Activate RevoRarade" },
    { 1, 0, "" },
    { 1, 6225, "Insert Breakpoint", MF_GRAYED },
    { 1, 6223, "Enable Breakpoint", MF_GRAYED },
};

// Structure view
static constexpr MenuItemResource menu6203[] = {
    { 0, 0, "RMB" },
    { 1, 1260, "Cu&t" },
    { 1, 1262, "&Copy" },
    { 1, 1264, "&Paste" },
    { 1, 1266, "&Delete" },
    { 1, 40190, "&Delete Structure" },
    { 1, 0, "" },
    { 1, 1546, "Insert Row" },
    { 1, 1934, "Delete Row" },
};

// Structure list
static constexpr MenuItemResource menu6204[] = {
    { 0, 0, "RMB" },
    { 1, 40275, "Structure" },
    { 1, 1260, "Cu&t" },
    { 1, 1262, "&Copy" },
    { 1, 1264, "&Paste" },
    { 1, 40190, "&Delete" },
    { 1, 40056, "Duplicate" },
    { 1, 40033, "Add" },
};

// Function list
static constexpr MenuItemResource menu6205[] = {
    { 0, 0, "RMB" },
    { 1, 40275, "&Script" },
    { 1, 1260, "Cu&t" },
    { 1, 1262, "&Copy" },
    { 1, 1264, "&Paste" },
    { 1, 40190, "&Delete" },
    { 1, 40056, "Duplicate" },
    { 1, 40033, "Add" },
};

// Prototype of an event
static constexpr MenuItemResource menu6208[] = {
    { 0, 0, "RMB" },
    { 1, 40190, "&Delete" },
    { 1, 40056, "Duplicate" },
    { 1, 0, "" },
    { 1, 40266, "New Event" },
    { 1, 40265, "New Function" },
    { 1, 0, "" },
    { 1, 1546, "Add Parameter" },
    { 1, 40269, "Insert Parameter" },
    { 1, 40270, "Delete Parameter" },
    { 1, 0, "" },
    { 1, 40321, "Show Labels" },
};

// Prototype of a function
static constexpr MenuItemResource menu6210[] = {
    { 0, 0, "RMB" },
    { 1, 1546, "Add Parameter" },
    { 1, 40269, "Insert Parameter" },
    { 1, 40270, "Delete Parameter" },
    { 1, 0, "" },
    { 1, 40321, "Show Labels" },
};

// Keys that have no place in the menus
static constexpr MenuItemResource menu6252[] = {
    { 0, 0, "Additional Painter Shortcuts" },
    { 1, 6245, "Control Drop-down" },
    { 1, 6246, "Script Drop-down" },
    { 1, 6247, "Ancestor Drop-down" },
    { 1, 6243, "Show/Hide Prototype" },
    { 1, 6244, "Show/Hide Errors" },
    { 1, 6248, "Prototype Window" },
    { 1, 6249, "Script Window" },
    { 1, 6250, "Error Window" },
    { 1, 6251, "Context Help" },
    { 1, 6228, "Next Marker" },
};

// File menu of the menu painter
static constexpr MenuItemResource menu7505[] = {
    { 0, 0, "&File" },
    { 1, 104, "G1" },
    { 1, 40017, "&Close" },
    { 1, 40026, "&Save", MF_GRAYED },
    { 1, 7518, "Save &As ..." },
    { 1, 167, "Save A&ll" },
    { 1, 105, "G2" },
    { 1, 40024, "&Print" },
    { 1, 6239, "Prin&t Script" },
    { 1, 106, "G3" },
};

// The same with the keys of text styles
static constexpr MenuItemResource menu7506[] = {
    { 0, 0, "Additional Painter Shortcuts" },
    { 1, 6245, "Control Drop-down" },
    { 1, 6246, "Script Drop-down" },
    { 1, 6247, "Ancestor Drop-down" },
    { 1, 6243, "Show/Hide Prototype" },
    { 1, 6244, "Show/Hide Errors" },
    { 1, 6248, "Prototype Window" },
    { 1, 6249, "Script Window" },
    { 1, 6250, "Error Window" },
    { 1, 6251, "Context Help" },
    { 1, 6228, "Next Marker" },
    { 1, 1084, "Bold" },
    { 1, 1086, "Italic" },
    { 1, 1088, "Underline" },
    { 1, 1092, "Left" },
    { 1, 1094, "Center" },
    { 1, 1096, "Right" },
};

static constexpr MenuResource menus[] = {
    { 1416, menu1416 },
    { 6178, menu6178 },
    { 6179, menu6179 },
    { 6180, menu6180 },
    { 6182, menu6182 },
    { 6183, menu6183 },
    { 6184, menu6184 },
    { 6185, menu6185 },
    { 6186, menu6186 },
    { 6187, menu6187 },
    { 6188, menu6188 },
    { 6189, menu6189 },
    { 6190, menu6190 },
    { 6191, menu6191 },
    { 6193, menu6193 },
    { 6194, menu6194 },
    { 6196, menu6196 },
    { 6197, menu6197 },
    { 6198, menu6198 },
    { 6199, menu6199 },
    { 6202, menu6202 },
    { 6203, menu6203 },
    { 6204, menu6204 },
    { 6205, menu6205 },
    { 6206, menu6205 },
    { 6208, menu6208 },
    { 6210, menu6210 },
    { 6217, menu1416 },
    { 6219, menu6197 },
    { 6220, menu6197 },
    { 6252, menu6252 },
    { 7505, menu7505 },
    { 7506, menu7506 },
};
// clang-format on

constinit std::span<MenuResource const> const libraryMenus = menus;
