#include "platform/development/CommandLists.h"
#include "resources/MenuIds.h"
#include "resources/PainterResources.h"

using namespace CommandId;

// Context menus are the popup "RMB" of their menu. The shell puts its own items at the marks of File menus.

// An item in the menu painter
static constexpr auto menuItem = Popup("RMB",
    { ScriptEditItem, EditCut, EditCopy, EditPaste, MenuItemDelete, EditDuplicate, MenuItemEditText,
        MenuItemInsert, MenuItemInsertAtEnd, MenuItemInsertSub, ShowProperties });

// File menu of the function painter
static constexpr auto functionFile = Popup("&File",
    { FileGroupMark1, FileClose, Grey(FileSave), FunctionSaveAs, FileSaveAll, FileGroupMark2, FunctionPrint,
        ScriptPrint, FileGroupMark3 });

// File menu of the application painter
static constexpr auto applicationFile = Popup("&File",
    { FileGroupMark1, FileClose, Grey(UserObjectSave), UserObjectSaveAs, FileSaveAll, FileGroupMark2,
        FilePrint, ScriptPrint, FileGroupMark3 });

// File menu of the form painter
static constexpr auto formFile = Popup("&File", { FileClose, Grey(FormSave), FormSaveAs, FormPrint });

// An ordinary control
static constexpr auto controlMenu = Popup("RMB",
    { ScriptEditItem, EditCut, EditCopy, Grey(EditPaste), EditDelete, EditDuplicate, BringToFront, SendToBack,
        ShowProperties });

// An object drawn inside a form's Gridsheet
static constexpr auto formObjectMenu = Popup("RMB",
    { EditCut, EditCopy, EditDelete, EditDuplicate, BringToFront, SendToBack, Gap, FormSetText, FormFont,
        FormValidation, FormCriteriaRequired, FormCriteriaOverride, Gap, FormGridLines, FormDetailHeight,
        FormHeaderHeight, Gap, FormShowProperties });

// Line, Oval, Rectangle and RoundRectangle
static constexpr auto shapeMenu = Popup(
    "RMB", { EditCut, EditCopy, EditDelete, EditDuplicate, BringToFront, SendToBack, ShowProperties });

// A Gridsheet control with scripts
static constexpr auto gridsheetMenu = Popup("RMB",
    { ScriptEditItem, ModifyGridsheet, EditCut, EditCopy, Grey(EditPaste), EditDelete, EditDuplicate,
        BringToFront, SendToBack, ShowProperties });

// A Gridsheet control inside a form
static constexpr auto gridsheetOfFormMenu = Popup("RMB",
    { FormEditDataSource, FormUpdateProperties, EditCut, EditCopy, Grey(EditPaste), { EditDelete, "D&elete" },
        EditDuplicate, BringToFront, SendToBack, ShowProperties });

// Any other Gridsheet control
static constexpr auto gridsheetWithoutScriptsMenu = Popup("RMB",
    { EditCut, EditCopy, Grey(EditPaste), EditDelete, EditDuplicate, BringToFront, SendToBack,
        ShowProperties });

// The painted object when it is built on a control class of a DLL
static constexpr auto externalObjectMenu = Popup("RMB", { ScriptEditItem, ShowProperties });

// A non-visual object
static constexpr auto nonVisualObjectMenu
    = Popup("RMB", { ScriptEditItem, EditCut, EditCopy, EditDelete, EditDuplicate, ShowProperties });

// An OLE custom control
static constexpr auto oleCustomControlMenu = Popup("RMB",
    { ScriptEditItem, EditCut, EditCopy, Grey(EditPaste), EditDelete, EditDuplicate, BringToFront, SendToBack,
        OleProperties, ShowProperties });

// An OLE control
static constexpr auto oleControlMenu = Popup("RMB",
    { ScriptEditItem, OleInsert, OleOpen, OleDelete, OlePasteSpecial, EditCut, EditCopy, Grey(EditPaste),
        EditDelete, EditDuplicate, BringToFront, SendToBack, ShowProperties });

// A tab control
static constexpr auto tabMenu = Popup("RMB",
    { ScriptEditItem, TabInsertPage, TabInsertUserObject, TabPageOrder, EditCut, EditCopy, EditPasteHere,
        EditDelete, EditDuplicate, BringToFront, SendToBack, ShowProperties });

// A tab page
static constexpr auto tabPageMenu = Popup("RMB",
    { TabPageScript, TabPageCut, TabPageCopy, EditPasteHere, TabPageDelete, TabPageOrder, ShowProperties });

// The painted object
static constexpr auto paintedObjectMenu = Popup(
    "RMB", { { ScriptEditItem, "Script" }, { EditPasteHere, "Paste" }, { ShowProperties, "Properties" } });

// File menu of the user object painters
static constexpr auto userObjectFile = Popup("&File",
    { FileGroupMark1, FileClose, Grey(UserObjectSave), UserObjectSaveAs, FileSaveAll, FileGroupMark2,
        UserObjectPrint, ScriptPrint, FileGroupMark3 });

// File menu of the window painter
static constexpr auto windowFile = Popup("&File",
    { FileGroupMark1, FileClose, Grey(FileSave), FileSaveAs, FileSaveAll, FileGroupMark2, FilePrint,
        ScriptPrint, FileGroupMark3 });

// File menu of the structure painter
static constexpr auto structureFile = Popup("&File",
    { FileGroupMark1, StructureClose, Grey(StructureSave), StructureSaveAs, FileSaveAll, FileGroupMark2,
        StructurePrint, FileGroupMark3 });

// Script view; the shell takes its Edit / Paste Special from here
// clang-format off
static constexpr auto scriptMenu = MenuOf({
    { 0, 0, "RMB" },
    { 1, EditCutText },
    { 1, EditCopyText },
    { 1, EditPasteText },
    { 1, 0, "Paste &Special" },
    { 2, 0, "Function" },
    { 3, PasteBuiltInFunction },
    { 3, PasteUserFunction },
    { 3, PasteExternalFunction },
    { 2, 0, "S&QL" },
    { 3, SqlCursorDeclare },
    { 3, SqlCursorFetch },
    { 3, SqlCursorUpdate },
    { 3, SqlCursorDelete },
    { 3, Gap },
    { 3, SqlSelect },
    { 3, SqlInsert },
    { 3, SqlUpdate },
    { 3, SqlDelete },
    { 3, Gap },
    { 3, SqlProcedureDeclare },
    { 3, SqlProcedureFetch },
    { 3, PasteRemoteProcedures, {}, MF_GRAYED }, // no database here has any
    { 2, 0, "&Statement" },
    { 3, TemplateIfThen },
    { 3, TemplateIfThenElse },
    { 3, TemplateIfThenElseif },
    { 3, TemplateIfThenElseifElse },
    { 3, Gap },
    { 3, TemplateForNext },
    { 3, TemplateForNextStep },
    { 3, Gap },
    { 3, TemplateDoUntil },
    { 3, TemplateDoWhile },
    { 3, TemplateDoLoopUntil },
    { 3, TemplateDoLoopWhile },
    { 3, Gap },
    { 3, TemplateChooseCase },
    { 3, TemplateChooseCaseElse },
    { 3, Gap },
    { 3, TemplateTryCatch },
    { 3, TemplateTryCatchFinally },
    { 3, TemplateTryFinally },
    { 2, PasteGlobal },
    { 2, PasteShared },
    { 2, PasteInstance },
    { 2, PasteWindow },
    { 2, PasteObject },
    { 2, PasteArgument },
    { 2, PasteFromFile },
    { 1, EditDelete },
    { 1, ScriptDelete, "Delete Event" },
    { 1, Gap },
    { 1, EditSelectAll },
    { 1, Gap },
    { 1, ScriptFind },
    { 1, ScriptFindNext },
    { 1, ScriptReplace },
    { 1, Gap },
    { 1, 0, "&Go To" },
    { 2, GoToEvent },
    { 2, GoToFunction },
    { 2, GoToControl },
    { 2, Gap },
    { 2, GoToAncestorScript },
    { 2, GoToDescendantScript },
    { 2, Gap },
    { 2, GoToGlobalVariables },
    { 2, GoToSharedVariables },
    { 2, GoToInstanceVariables },
    { 2, Gap },
    { 2, GoToGlobalExternals },
    { 2, GoToLocalExternals },
    { 2, Gap },
    { 2, GoToLine },
    { 2, Gap },
    { 2, NextMarker },
    { 1, Gap },
    { 1, ScriptComment },
    { 1, ScriptUncomment },
    { 1, Gap },
    { 1, ScriptCompile },
    { 1, ExtendAncestor, {}, MF_GRAYED },
    { 1, ScriptRevert },
    { 1, ActivateRevoRarade },
    { 1, Gap },
    { 1, BreakpointInsert, {}, MF_GRAYED },
    { 1, BreakpointEnable, {}, MF_GRAYED },
});
// clang-format on

// Structure view
static constexpr auto structureMenu = Popup("RMB",
    { EditCut, EditCopy, EditPaste, EditDelete, { ScriptDelete, "&Delete Structure" }, Gap,
        { InsertRow, "Insert Row" }, DeleteRow });

// Structure list
static constexpr auto structureListMenu = Popup("RMB",
    { { OpenSelected, "Structure" }, EditCut, EditCopy, EditPaste, ScriptDelete, EditDuplicate,
        StructureNew });

// Function list
static constexpr auto functionListMenu
    = Popup("RMB", { OpenSelected, EditCut, EditCopy, EditPaste, ScriptDelete, EditDuplicate, NewFunction });

// Event list
static constexpr auto eventListMenu
    = Popup("RMB", { OpenSelected, EditCut, EditCopy, EditPaste, ScriptDelete, EditDuplicate, NewEvent });

// Prototype of an event
static constexpr auto eventPrototypeMenu = Popup("RMB",
    { ScriptDelete, EditDuplicate, Gap, { NewEvent, "New Event" }, { NewFunction, "New Function" }, Gap,
        InsertRow, InsertParameter, DeleteParameter, Gap, ShowLabels });

// Prototype of a function
static constexpr auto functionPrototypeMenu
    = Popup("RMB", { InsertRow, InsertParameter, DeleteParameter, Gap, ShowLabels });

// Keys that have no place in the menus
static constexpr auto shortcutsMenu = Popup("Additional Painter Shortcuts",
    { DropControlList, DropScriptList, DropAncestorList, ShowPrototype, ShowErrors, FocusPrototype,
        FocusScript, FocusErrors, ContextHelp, NextMarker });

// File menu of the menu painter
static constexpr auto menuFile = Popup("&File",
    { FileGroupMark1, MenuClose, Grey(MenuSave), MenuSaveAs, FileSaveAll, FileGroupMark2, MenuPrint,
        ScriptPrint, FileGroupMark3 });

// The same with the keys of text styles
static constexpr auto shortcutsAndStylesMenu = Popup("Additional Painter Shortcuts",
    { DropControlList, DropScriptList, DropAncestorList, ShowPrototype, ShowErrors, FocusPrototype,
        FocusScript, FocusErrors, ContextHelp, NextMarker, StyleBold, StyleItalic, StyleUnderline,
        AlignTextLeft, AlignTextCenter, AlignTextRight });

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

constinit std::span<MenuResource const> const painterMenus = menus;
