#include "platform/windows/menus/Menus.h"

#include "platform/development/CommandIds.h"
#include "resources/MenuIds.h"
#include "resources/PainterResources.h"

using namespace CommandId;

// Each row: level, command (0: a popup or a line), text. Context menus are the popup "RMB" of their menu. The
// shell puts its own items at the marks G1 to G3.

// clang-format off
// An item in the menu painter
static constexpr MenuItemResource menuItem[] = {
    { 0, 0, "RMB" },
    { 1, ScriptEditItem, "&Script" },
    { 1, EditCut, "Cu&t" },
    { 1, EditCopy, "&Copy" },
    { 1, EditPaste, "&Paste" },
    { 1, MenuItemDelete, "&Delete" },
    { 1, EditDuplicate, "Duplicate" },
    { 1, MenuItemEditText, "Edit Menu Item Te&xt" },
    { 1, MenuItemInsert, "Insert Menu Item" },
    { 1, MenuItemInsertAtEnd, "Insert Menu Item At End" },
    { 1, MenuItemInsertSub, "Insert Submenu Item" },
    { 1, ShowProperties, "P&roperties" },
};

// File menu of the function painter
static constexpr MenuItemResource functionFile[] = {
    { 0, 0, "&File" },
    { 1, FileGroupMark1, "G1" },
    { 1, FileClose, "&Close" },
    { 1, FileSave, "&Save", MF_GRAYED },
    { 1, FunctionSaveAs, "Save &As..." },
    { 1, FileSaveAll, "Save A&ll" },
    { 1, FileGroupMark2, "G2" },
    { 1, FunctionPrint, "&Print" },
    { 1, ScriptPrint, "Prin&t Script" },
    { 1, FileGroupMark3, "G3" },
};

// File menu of the application painter
static constexpr MenuItemResource applicationFile[] = {
    { 0, 0, "&File" },
    { 1, FileGroupMark1, "G1" },
    { 1, FileClose, "&Close" },
    { 1, UserObjectSave, "&Save", MF_GRAYED },
    { 1, UserObjectSaveAs, "Save &As ..." },
    { 1, FileSaveAll, "Save A&ll" },
    { 1, FileGroupMark2, "G2" },
    { 1, FilePrint, "&Print" },
    { 1, ScriptPrint, "Prin&t Script" },
    { 1, FileGroupMark3, "G3" },
};

// File menu of the form painter
static constexpr MenuItemResource formFile[] = {
    { 0, 0, "&File" },
    { 1, FileClose, "&Close" },
    { 1, FormSave, "&Save", MF_GRAYED },
    { 1, FormSaveAs, "Save &As ..." },
    { 1, FormPrint, "&Print" },
};

// An ordinary control
static constexpr MenuItemResource controlMenu[] = {
    { 0, 0, "RMB" },
    { 1, ScriptEditItem, "&Script" },
    { 1, EditCut, "Cu&t" },
    { 1, EditCopy, "&Copy" },
    { 1, EditPaste, "&Paste", MF_GRAYED },
    { 1, EditDelete, "&Delete" },
    { 1, EditDuplicate, "Duplicate" },
    { 1, BringToFront, "Bring to &Front" },
    { 1, SendToBack, "Send to &Back" },
    { 1, ShowProperties, "P&roperties" },
};

// An object drawn inside a form's Gridsheet
static constexpr MenuItemResource formObjectMenu[] = {
    { 0, 0, "RMB" },
    { 1, EditCut, "Cu&t" },
    { 1, EditCopy, "&Copy" },
    { 1, EditDelete, "&Delete" },
    { 1, EditDuplicate, "Duplicate" },
    { 1, BringToFront, "Bring to &Front" },
    { 1, SendToBack, "Send to &Back" },
    { 1, 0, "" },
    { 1, FormSetText, "&Text..." },
    { 1, FormFont, "F&ont..." },
    { 1, FormValidation, "&Validation Rule..." },
    { 1, FormCriteriaRequired, "Equal Criteria Re&quired" },
    { 1, FormCriteriaOverride, "Override &Edit" },
    { 1, 0, "" },
    { 1, FormGridLines, "&Grid Lines" },
    { 1, FormDetailHeight, "Detail &Height..." },
    { 1, FormHeaderHeight, "Header He&ight..." },
    { 1, 0, "" },
    { 1, FormShowProperties, "P&roperties" },
};

// Line, Oval, Rectangle and RoundRectangle
static constexpr MenuItemResource shapeMenu[] = {
    { 0, 0, "RMB" },
    { 1, EditCut, "Cu&t" },
    { 1, EditCopy, "&Copy" },
    { 1, EditDelete, "&Delete" },
    { 1, EditDuplicate, "Duplicate" },
    { 1, BringToFront, "Bring to &Front" },
    { 1, SendToBack, "Send to &Back" },
    { 1, ShowProperties, "P&roperties" },
};

// A Gridsheet control with scripts
static constexpr MenuItemResource gridsheetMenu[] = {
    { 0, 0, "RMB" },
    { 1, ScriptEditItem, "&Script" },
    { 1, ModifyGridsheet, "&Modify" },
    { 1, EditCut, "Cu&t" },
    { 1, EditCopy, "&Copy" },
    { 1, EditPaste, "&Paste", MF_GRAYED },
    { 1, EditDelete, "&Delete" },
    { 1, EditDuplicate, "Duplicate" },
    { 1, BringToFront, "Bring to &Front" },
    { 1, SendToBack, "Send to &Back" },
    { 1, ShowProperties, "P&roperties" },
};

// A Gridsheet control inside a form
static constexpr MenuItemResource gridsheetOfFormMenu[] = {
    { 0, 0, "RMB" },
    { 1, FormEditDataSource, "Edit &Data Source" },
    { 1, FormUpdateProperties, "&Update Characteristics..." },
    { 1, EditCut, "Cu&t" },
    { 1, EditCopy, "&Copy" },
    { 1, EditPaste, "&Paste", MF_GRAYED },
    { 1, EditDelete, "D&elete" },
    { 1, EditDuplicate, "Duplicate" },
    { 1, BringToFront, "Bring to &Front" },
    { 1, SendToBack, "Send to &Back" },
    { 1, ShowProperties, "P&roperties" },
};

// Any other Gridsheet control
static constexpr MenuItemResource gridsheetWithoutScriptsMenu[] = {
    { 0, 0, "RMB" },
    { 1, EditCut, "Cu&t" },
    { 1, EditCopy, "&Copy" },
    { 1, EditPaste, "&Paste", MF_GRAYED },
    { 1, EditDelete, "&Delete" },
    { 1, EditDuplicate, "Duplicate" },
    { 1, BringToFront, "Bring to &Front" },
    { 1, SendToBack, "Send to &Back" },
    { 1, ShowProperties, "P&roperties" },
};

// The painted object when it is built on a control class of a DLL
static constexpr MenuItemResource externalObjectMenu[] = {
    { 0, 0, "RMB" },
    { 1, ScriptEditItem, "&Script" },
    { 1, ShowProperties, "P&roperties" },
};

// A non-visual object
static constexpr MenuItemResource nonVisualObjectMenu[] = {
    { 0, 0, "RMB" },
    { 1, ScriptEditItem, "&Script" },
    { 1, EditCut, "Cu&t" },
    { 1, EditCopy, "&Copy" },
    { 1, EditDelete, "&Delete" },
    { 1, EditDuplicate, "Duplicate" },
    { 1, ShowProperties, "P&roperties" },
};

// An OLE custom control
static constexpr MenuItemResource oleCustomControlMenu[] = {
    { 0, 0, "RMB" },
    { 1, ScriptEditItem, "&Script" },
    { 1, EditCut, "Cu&t" },
    { 1, EditCopy, "&Copy" },
    { 1, EditPaste, "&Paste", MF_GRAYED },
    { 1, EditDelete, "&Delete" },
    { 1, EditDuplicate, "Duplicate" },
    { 1, BringToFront, "Bring to &Front" },
    { 1, SendToBack, "Send to &Back" },
    { 1, OleProperties, "&OLE Control Properties" },
    { 1, ShowProperties, "P&roperties" },
};

// An OLE control
static constexpr MenuItemResource oleControlMenu[] = {
    { 0, 0, "RMB" },
    { 1, ScriptEditItem, "&Script" },
    { 1, OleInsert, "&Insert..." },
    { 1, OleOpen, "&Open" },
    { 1, OleDelete, "D&elete Object" },
    { 1, OlePasteSpecial, "Paste Specia&l..." },
    { 1, EditCut, "Cu&t" },
    { 1, EditCopy, "&Copy" },
    { 1, EditPaste, "&Paste", MF_GRAYED },
    { 1, EditDelete, "&Delete" },
    { 1, EditDuplicate, "Duplicate" },
    { 1, BringToFront, "Bring to &Front" },
    { 1, SendToBack, "Send to &Back" },
    { 1, ShowProperties, "P&roperties" },
};

// A tab control
static constexpr MenuItemResource tabMenu[] = {
    { 0, 0, "RMB" },
    { 1, ScriptEditItem, "&Script" },
    { 1, TabInsertPage, "&Insert TabPage" },
    { 1, TabInsertUserObject, "Insert &User Object..." },
    { 1, TabPageOrder, "Tab &Order" },
    { 1, EditCut, "Cu&t" },
    { 1, EditCopy, "&Copy" },
    { 1, EditPasteHere, "&Paste" },
    { 1, EditDelete, "&Delete" },
    { 1, EditDuplicate, "Duplicate" },
    { 1, BringToFront, "Bring to &Front" },
    { 1, SendToBack, "Send to &Back" },
    { 1, ShowProperties, "P&roperties" },
};

// A tab page
static constexpr MenuItemResource tabPageMenu[] = {
    { 0, 0, "RMB" },
    { 1, TabPageScript, "&Script" },
    { 1, TabPageCut, "Cu&t" },
    { 1, TabPageCopy, "&Copy" },
    { 1, EditPasteHere, "&Paste" },
    { 1, TabPageDelete, "&Delete" },
    { 1, TabPageOrder, "Tab &Order" },
    { 1, ShowProperties, "P&roperties" },
};

// The painted object
static constexpr MenuItemResource paintedObjectMenu[] = {
    { 0, 0, "RMB" },
    { 1, ScriptEditItem, "Script" },
    { 1, EditPasteHere, "Paste" },
    { 1, ShowProperties, "Properties" },
};

// File menu of the user object painters
static constexpr MenuItemResource userObjectFile[] = {
    { 0, 0, "&File" },
    { 1, FileGroupMark1, "G1" },
    { 1, FileClose, "&Close" },
    { 1, UserObjectSave, "&Save", MF_GRAYED },
    { 1, UserObjectSaveAs, "Save &As ..." },
    { 1, FileSaveAll, "Save A&ll" },
    { 1, FileGroupMark2, "G2" },
    { 1, UserObjectPrint, "&Print" },
    { 1, ScriptPrint, "Prin&t Script" },
    { 1, FileGroupMark3, "G3" },
};

// File menu of the window painter
static constexpr MenuItemResource windowFile[] = {
    { 0, 0, "&File" },
    { 1, FileGroupMark1, "G1" },
    { 1, FileClose, "&Close" },
    { 1, FileSave, "&Save", MF_GRAYED },
    { 1, FileSaveAs, "Save &As ..." },
    { 1, FileSaveAll, "Save A&ll" },
    { 1, FileGroupMark2, "G2" },
    { 1, FilePrint, "&Print" },
    { 1, ScriptPrint, "Prin&t Script" },
    { 1, FileGroupMark3, "G3" },
};

// File menu of the structure painter
static constexpr MenuItemResource structureFile[] = {
    { 0, 0, "&File" },
    { 1, FileGroupMark1, "G1" },
    { 1, StructureClose, "&Close" },
    { 1, StructureSave, "&Save", MF_GRAYED },
    { 1, StructureSaveAs, "Save &As ..." },
    { 1, FileSaveAll, "Save A&ll" },
    { 1, FileGroupMark2, "G2" },
    { 1, StructurePrint, "&Print" },
    { 1, FileGroupMark3, "G3" },
};

// Script view; the shell takes its Edit / Paste Special from here
static constexpr MenuItemResource scriptMenu[] = {
    { 0, 0, "RMB" },
    { 1, EditCutText, "Cu&t" },
    { 1, EditCopyText, "&Copy" },
    { 1, EditPasteText, "&Paste" },
    { 1, 0, "Paste &Special" },
    { 2, 0, "Function" },
    { 3, PasteBuiltInFunction, "Built-in" },
    { 3, PasteUserFunction, "User-defined" },
    { 3, PasteExternalFunction, "External" },
    { 2, 0, "S&QL" },
    { 3, SqlCursorDeclare, "Cursor Declare" },
    { 3, SqlCursorFetch, "Cursor Fetch" },
    { 3, SqlCursorUpdate, "Cursor Update" },
    { 3, SqlCursorDelete, "Cursor Delete" },
    { 3, 0, "" },
    { 3, SqlSelect, "Select" },
    { 3, SqlInsert, "Insert" },
    { 3, SqlUpdate, "Update" },
    { 3, SqlDelete, "Delete" },
    { 3, 0, "" },
    { 3, SqlProcedureDeclare, "Procedure Declare" },
    { 3, SqlProcedureFetch, "Procedure Fetch" },
    { 3, PasteRemoteProcedures, "Remote Stored Procedure(s)...", MF_GRAYED }, // no database here has any
    { 2, 0, "&Statement" },
    { 3, TemplateIfThen, "If Then" },
    { 3, TemplateIfThenElse, "If Then Else" },
    { 3, TemplateIfThenElseif, "If Then Elseif" },
    { 3, TemplateIfThenElseifElse, "If Then Elseif Else" },
    { 3, 0, "" },
    { 3, TemplateForNext, "For Next" },
    { 3, TemplateForNextStep, "For Next Step" },
    { 3, 0, "" },
    { 3, TemplateDoUntil, "Do Until" },
    { 3, TemplateDoWhile, "Do While" },
    { 3, TemplateDoLoopUntil, "Do Loop Until" },
    { 3, TemplateDoLoopWhile, "Do Loop While" },
    { 3, 0, "" },
    { 3, TemplateChooseCase, "Choose Case" },
    { 3, TemplateChooseCaseElse, "Choose Case Else" },
    { 3, 0, "" },
    { 3, TemplateTryCatch, "Try Catch" },
    { 3, TemplateTryCatchFinally, "Try Catch Finally" },
    { 3, TemplateTryFinally, "Try Finally" },
    { 2, PasteGlobal, "Global" },
    { 2, PasteShared, "Shared" },
    { 2, PasteInstance, "Instance" },
    { 2, PasteWindow, "Window" },
    { 2, PasteObject, "Object" },
    { 2, PasteArgument, "Argument" },
    { 2, PasteFromFile, "From File..." },
    { 1, EditDelete, "&Delete" },
    { 1, ScriptDelete, "Delete Event" },
    { 1, 0, "" },
    { 1, EditSelectAll, "Select A&ll" },
    { 1, 0, "" },
    { 1, ScriptFind, "&Find..." },
    { 1, ScriptFindNext, "Find Next" },
    { 1, ScriptReplace, "R&eplace..." },
    { 1, 0, "" },
    { 1, 0, "&Go To" },
    { 2, GoToEvent, "Event..." },
    { 2, GoToFunction, "Function..." },
    { 2, GoToControl, "Control..." },
    { 2, 0, "" },
    { 2, GoToAncestorScript, "Ancestor Script" },
    { 2, GoToDescendantScript, "Descendant Script" },
    { 2, 0, "" },
    { 2, GoToGlobalVariables, "Global Variables" },
    { 2, GoToSharedVariables, "Shared Variables" },
    { 2, GoToInstanceVariables, "Instance Variables" },
    { 2, 0, "" },
    { 2, GoToGlobalExternals, "Global External Functions" },
    { 2, GoToLocalExternals, "Local External Functions" },
    { 2, 0, "" },
    { 2, GoToLine, "Line..." },
    { 2, 0, "" },
    { 2, NextMarker, "Next Marker" },
    { 1, 0, "" },
    { 1, ScriptComment, "Comment Selection" },
    { 1, ScriptUncomment, "Uncomment Selection" },
    { 1, 0, "" },
    { 1, ScriptCompile, "Compile" },
    { 1, ExtendAncestor, "Extend Ancestor Script", MF_GRAYED },
    { 1, ScriptRevert, "Revert Script" },
    { 1, ActivateRevoRarade, "Activate RevoRarade" },
    { 1, 0, "" },
    { 1, BreakpointInsert, "Insert Breakpoint", MF_GRAYED },
    { 1, BreakpointEnable, "Enable Breakpoint", MF_GRAYED },
};

// Structure view
static constexpr MenuItemResource structureMenu[] = {
    { 0, 0, "RMB" },
    { 1, EditCut, "Cu&t" },
    { 1, EditCopy, "&Copy" },
    { 1, EditPaste, "&Paste" },
    { 1, EditDelete, "&Delete" },
    { 1, ScriptDelete, "&Delete Structure" },
    { 1, 0, "" },
    { 1, InsertRow, "Insert Row" },
    { 1, DeleteRow, "Delete Row" },
};

// Structure list
static constexpr MenuItemResource structureListMenu[] = {
    { 0, 0, "RMB" },
    { 1, OpenSelected, "Structure" },
    { 1, EditCut, "Cu&t" },
    { 1, EditCopy, "&Copy" },
    { 1, EditPaste, "&Paste" },
    { 1, ScriptDelete, "&Delete" },
    { 1, EditDuplicate, "Duplicate" },
    { 1, StructureNew, "Add" },
};

// Function list
static constexpr MenuItemResource functionListMenu[] = {
    { 0, 0, "RMB" },
    { 1, OpenSelected, "&Script" },
    { 1, EditCut, "Cu&t" },
    { 1, EditCopy, "&Copy" },
    { 1, EditPaste, "&Paste" },
    { 1, ScriptDelete, "&Delete" },
    { 1, EditDuplicate, "Duplicate" },
    { 1, NewFunction, "Add" },
};

// Event list
static constexpr MenuItemResource eventListMenu[] = {
    { 0, 0, "RMB" },
    { 1, OpenSelected, "&Script" },
    { 1, EditCut, "Cu&t" },
    { 1, EditCopy, "&Copy" },
    { 1, EditPaste, "&Paste" },
    { 1, ScriptDelete, "&Delete" },
    { 1, EditDuplicate, "Duplicate" },
    { 1, NewEvent, "Add" },
};

// Prototype of an event
static constexpr MenuItemResource eventPrototypeMenu[] = {
    { 0, 0, "RMB" },
    { 1, ScriptDelete, "&Delete" },
    { 1, EditDuplicate, "Duplicate" },
    { 1, 0, "" },
    { 1, NewEvent, "New Event" },
    { 1, NewFunction, "New Function" },
    { 1, 0, "" },
    { 1, InsertRow, "Add Parameter" },
    { 1, InsertParameter, "Insert Parameter" },
    { 1, DeleteParameter, "Delete Parameter" },
    { 1, 0, "" },
    { 1, ShowLabels, "Show Labels" },
};

// Prototype of a function
static constexpr MenuItemResource functionPrototypeMenu[] = {
    { 0, 0, "RMB" },
    { 1, InsertRow, "Add Parameter" },
    { 1, InsertParameter, "Insert Parameter" },
    { 1, DeleteParameter, "Delete Parameter" },
    { 1, 0, "" },
    { 1, ShowLabels, "Show Labels" },
};

// Keys that have no place in the menus
static constexpr MenuItemResource shortcutsMenu[] = {
    { 0, 0, "Additional Painter Shortcuts" },
    { 1, DropControlList, "Control Drop-down" },
    { 1, DropScriptList, "Script Drop-down" },
    { 1, DropAncestorList, "Ancestor Drop-down" },
    { 1, ShowPrototype, "Show/Hide Prototype" },
    { 1, ShowErrors, "Show/Hide Errors" },
    { 1, FocusPrototype, "Prototype Window" },
    { 1, FocusScript, "Script Window" },
    { 1, FocusErrors, "Error Window" },
    { 1, ContextHelp, "Context Help" },
    { 1, NextMarker, "Next Marker" },
};

// File menu of the menu painter
static constexpr MenuItemResource menuFile[] = {
    { 0, 0, "&File" },
    { 1, FileGroupMark1, "G1" },
    { 1, MenuClose, "&Close" },
    { 1, MenuSave, "&Save", MF_GRAYED },
    { 1, MenuSaveAs, "Save &As ..." },
    { 1, FileSaveAll, "Save A&ll" },
    { 1, FileGroupMark2, "G2" },
    { 1, MenuPrint, "&Print" },
    { 1, ScriptPrint, "Prin&t Script" },
    { 1, FileGroupMark3, "G3" },
};

// The same with the keys of text styles
static constexpr MenuItemResource shortcutsAndStylesMenu[] = {
    { 0, 0, "Additional Painter Shortcuts" },
    { 1, DropControlList, "Control Drop-down" },
    { 1, DropScriptList, "Script Drop-down" },
    { 1, DropAncestorList, "Ancestor Drop-down" },
    { 1, ShowPrototype, "Show/Hide Prototype" },
    { 1, ShowErrors, "Show/Hide Errors" },
    { 1, FocusPrototype, "Prototype Window" },
    { 1, FocusScript, "Script Window" },
    { 1, FocusErrors, "Error Window" },
    { 1, ContextHelp, "Context Help" },
    { 1, NextMarker, "Next Marker" },
    { 1, StyleBold, "Bold" },
    { 1, StyleItalic, "Italic" },
    { 1, StyleUnderline, "Underline" },
    { 1, AlignTextLeft, "Left" },
    { 1, AlignTextCenter, "Center" },
    { 1, AlignTextRight, "Right" },
};

static constexpr MenuResource menus[] = {
    { MenuId::TreeMenuItem, menuItem },
    { MenuId::FunctionFile, functionFile },
    { MenuId::ApplicationFile, applicationFile },
    { MenuId::FormFile, formFile },
    { MenuId::Control, controlMenu },
    { MenuId::FormObject, formObjectMenu },
    { MenuId::Shape, shapeMenu },
    { MenuId::Gridsheet, gridsheetMenu },
    { MenuId::GridsheetOfForm, gridsheetOfFormMenu },
    { MenuId::GridsheetWithoutScripts, gridsheetWithoutScriptsMenu },
    { MenuId::ExternalObject, externalObjectMenu },
    { MenuId::NonVisualObject, nonVisualObjectMenu },
    { MenuId::OleCustomControl, oleCustomControlMenu },
    { MenuId::OleControl, oleControlMenu },
    { MenuId::Tab, tabMenu },
    { MenuId::TabPage, tabPageMenu },
    { MenuId::PaintedObject, paintedObjectMenu },
    { MenuId::UserObjectFile, userObjectFile },
    { MenuId::WindowFile, windowFile },
    { MenuId::StructureFile, structureFile },
    { MenuId::Script, scriptMenu },
    { MenuId::Structure, structureMenu },
    { MenuId::StructureList, structureListMenu },
    { MenuId::FunctionList, functionListMenu },
    { MenuId::EventList, eventListMenu },
    { MenuId::EventPrototype, eventPrototypeMenu },
    { MenuId::FunctionPrototype, functionPrototypeMenu },
    { MenuId::CustomClassFile, userObjectFile },
    { MenuId::Shortcuts, shortcutsMenu },
    { MenuId::MenuFile, menuFile },
    { MenuId::ShortcutsAndStyles, shortcutsAndStylesMenu },
};
// clang-format on

constinit std::span<MenuResource const> const painterMenus = menus;
