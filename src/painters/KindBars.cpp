/*
 * Lists the commands on the tool bars of each painted kind, in the order in which they appear,
 * with Gap between groups. Short bars are plain arrays; long ones are joined at compile time from
 * pieces that several kinds share. The KindBars at the end gather the lists per kind, and
 * LayoutPainterBase::ListCommands copies one of them out when a bar is filled. A change to a
 * shared piece therefore shows in several kinds at once.
 */
#include "painters/KindBars.h"

#include "platform/development/CommandLists.h"
#include "platform/system/frame/ToolChoices.h"

using namespace CommandId;

namespace {

constexpr int windowTools[] = { FileSave, Gap, EditCut, EditCopy, EditPaste, Gap, EditUndo, EditRedo, Gap,
    ControlTools, Gap, ScriptEdit, ShowProperties, Gap, TabOrder, Preview, Gap, FileClose };
constexpr int userObjectTools[] = { UserObjectSave, Gap, EditCut, EditCopy, EditPaste, Gap, EditUndo,
    EditRedo, Gap, ControlTools, Gap, ScriptEdit, ShowProperties, Gap, TabOrder, Gap, FileClose };
constexpr int scriptTools[] = { UserObjectSave, Gap, EditCut, EditCopy, EditPaste, Gap, EditUndo, EditRedo,
    Gap, ScriptEdit, ShowProperties, Gap, FileClose };
// Differs from gridsheetTools by FormRun, for a form can be run and a Gridsheet alone cannot.
constexpr int formTools[] = { FormSave, Gap, EditCut, EditCopy, EditPaste, EditDelete, Gap, EditUndo,
    EditRedo, Gap, FormTools, Gap, ShowProperties, Gap, TabOrder, FormEditSelect, FormRun, Gap, FileClose };
constexpr int gridsheetTools[] = { FormSave, Gap, EditCut, EditCopy, EditPaste, EditDelete, Gap, EditUndo,
    EditRedo, Gap, FormTools, Gap, ShowProperties, Gap, TabOrder, FormEditSelect, Gap, FileClose };
constexpr int menuTools[] = { MenuSave, Gap, EditCut, EditCopy, EditPaste, Gap, EditUndo, EditRedo, Gap,
    MenuItemInsert, MenuItemDelete, Gap, ScriptEditItem, ShowProperties, Gap, MenuClose };
constexpr int structureTools[] = { StructureSave, Gap, EditUndo, EditRedo, EditCut, EditCopy, EditPaste,
    EditDelete, Gap, InsertRow, DeleteRow, Gap, StructureClose };

// What the longer ones have in common
constexpr auto comments = Buttons(ScriptComment, ScriptUncomment, Gap);
// Like comments, this piece ends with its own Gap, so whatever is joined behind it must not begin
// with one.
constexpr auto search = Buttons(ScriptFind, ScriptFindNext, ScriptReplace, Gap);
// Has no Gap at its end, because it comes last in some bars. Lists that go on after it must bring
// their own, as functionTools does.
constexpr auto pastedNames = Buttons(PasteFunction, PasteSql, PasteStatement, PasteGlobal, PasteShared,
    PasteInstance, PasteWindow, PasteObject, PasteArgument);

// Shared by functionTools and allOfFunction, which differ only in a Gap before Return.
constexpr auto ofFunction
    = Join(Buttons(FileSave, Gap, EditUndo, EditRedo, EditCut, EditCopy, EditPaste, Gap, EditSelectAll, Gap),
        comments, search, Buttons(ScriptCompile, Gap, PasteSpecial), pastedNames);
constexpr auto functionTools = Join(ofFunction, Buttons(Gap, Return));
// Counts 2 + 3 + 4 + 2 + 9 = 20 entries, four of them gaps. ListCommands returns this number
// together with the commands.
constexpr auto scriptBar
    = Join(Buttons(EditSelectAll, Gap), comments, search, Buttons(ScriptCompile, Gap), pastedNames);
constexpr int layoutBar[]
    = { BringToFront, SendToBack, Gap, ArrangeTools, Gap, StyleTextColor, StyleBackColor, StyleBorder };
// The layout bar for forms and Gridsheets, with AutosizeHeight added after the arranging tools.
constexpr int formLayoutBar[] = { BringToFront, SendToBack, Gap, ArrangeTools, AutosizeHeight, Gap,
    StyleTextColor, StyleBackColor, StyleBorder };
constexpr int styleBar[] = { StyleText, StyleFont, StyleFontSize, StyleBold, StyleItalic, StyleUnderline, Gap,
    AlignTextLeft, AlignTextCenter, AlignTextRight };

// Stands near the start of the complete lists for windows, user objects and menus. It ends with
// pastedNames and so without a Gap.
constexpr auto allOfScripts
    = Join(Buttons(EditUndo, EditRedo, EditCut, EditCopy, EditPaste, EditDelete, EditSelectAll, Gap), search,
        comments, Buttons(ScriptCompile, Gap, PasteSpecial), pastedNames);
constexpr auto allOfFunction = Join(ofFunction, Buttons(Return));
// Here the arranging and border commands are listed singly, where layoutBar has one button that
// stands for a group.
constexpr auto allOfLayout
    = Buttons(BringToFront, SendToBack, ArrangeTools, AlignLeft, AlignRight, AlignCenterHorizontal,
        AlignCenterVertical, AlignTop, AlignBottom, SpaceHorizontal, SpaceVertical, SameWidth, SameHeight,
        Gap, StyleTextColor, StyleBackColor, StyleBorderList, BorderNone, BorderBox, BorderShadowBox,
        BorderRaised, BorderLowered, BorderResize, Gap, ScriptEdit, ShowProperties, Gap, TabOrder);
// Ends with FileClose, so it belongs at the end of a list. Menus close with MenuClose and do
// without this piece.
constexpr auto allOfStyles = Buttons(Options, Gap, StyleText, StyleFont, StyleFontSize, Gap, StyleBold,
    StyleItalic, StyleUnderline, Gap, AlignTextLeft, AlignTextCenter, AlignTextRight, Gap, FileClose);
constexpr auto allOfWindow = Join(Buttons(FileSave, FilePrint, Gap), allOfScripts, Buttons(ControlTools),
    createTools, allOfLayout, Buttons(Preview), allOfStyles);
constexpr auto allOfScriptObject = Join(Buttons(UserObjectSave, UserObjectPrint, Gap), allOfScripts,
    Buttons(Gap, ScriptEdit, ShowProperties, Gap, Options, Gap, FileClose));
constexpr auto allOfMenu = Join(Buttons(MenuSave, MenuPrint, Gap), allOfScripts,
    Buttons(Gap, MenuItemInsert, MenuItemDelete, Gap, ScriptEditItem, ShowProperties, Gap, Options, Gap,
        MenuClose));
constexpr auto allOfGridsheet
    = Join(Buttons(FormSave, FormPrint, Gap, EditUndo, EditRedo, EditCut, EditCopy, EditPaste, EditDelete,
               EditSelectAll, Gap, FormTools, FormEditSelect, Gap, AutosizeHeight),
        allOfLayout, allOfStyles);
// A form offers whatever a Gridsheet does, so a command added to allOfGridsheet arrives here by
// itself.
constexpr auto allOfForm = Join(allOfGridsheet, Buttons(Gap, FormRun));
constexpr auto allOfUserObject = Join(Buttons(UserObjectSave, UserObjectPrint, Gap), allOfScripts,
    Buttons(ControlTools), createTools, Buttons(Gap), allOfLayout, allOfStyles);

}

// A function has its script commands on the main bar already, so the script, layout and style bars
// stay empty.
constexpr KindBars functionBars { .tools = functionTools, .all = allOfFunction };
// Without names the order is tools, scripts, layout, style, all. KindBars holds spans and no
// copies, so the arrays must live as long as the program, as they do at namespace scope.
constexpr KindBars windowBars { windowTools, scriptBar, layoutBar, styleBar, allOfWindow };
constexpr KindBars visualObjectBars { userObjectTools, scriptBar, layoutBar, styleBar, allOfUserObject };
constexpr KindBars scriptObjectBars { .tools = scriptTools, .scripts = scriptBar, .all = allOfScriptObject };
// The empty braces are the script bar: there is none, and ListCommands reports 0 commands for it.
constexpr KindBars formBars { formTools, {}, formLayoutBar, styleBar, allOfForm };
constexpr KindBars gridsheetBars { gridsheetTools, {}, formLayoutBar, styleBar, allOfGridsheet };
constexpr KindBars menuBars { .tools = menuTools, .scripts = scriptBar, .all = allOfMenu };
// One list serves as the tool bar and as the complete list.
constexpr KindBars structureBars { .tools = structureTools, .all = structureTools };
