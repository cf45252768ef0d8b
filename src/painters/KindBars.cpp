#include "painters/KindBars.h"

#include "platform/development/CommandIds.h"

using namespace CommandId;

namespace {

constexpr int gap = 0xFFFF;

constexpr int windowTools[] = { FileSave, gap, EditCut, EditCopy, EditPaste, gap, EditUndo, EditRedo, gap,
    ControlTools, gap, ScriptEdit, ShowProperties, gap, TabOrder, Preview, gap, FileClose };
constexpr int userObjectTools[] = { UserObjectSave, gap, EditCut, EditCopy, EditPaste, gap, EditUndo,
    EditRedo, gap, ControlTools, gap, ScriptEdit, ShowProperties, gap, TabOrder, gap, FileClose };
constexpr int scriptTools[] = { UserObjectSave, gap, EditCut, EditCopy, EditPaste, gap, EditUndo, EditRedo,
    gap, ScriptEdit, ShowProperties, gap, FileClose };
constexpr int formTools[] = { FormSave, gap, EditCut, EditCopy, EditPaste, EditDelete, gap, EditUndo,
    EditRedo, gap, FormTools, gap, ShowProperties, gap, TabOrder, FormEditSelect, FormRun, gap, FileClose };
constexpr int gridsheetTools[] = { FormSave, gap, EditCut, EditCopy, EditPaste, EditDelete, gap, EditUndo,
    EditRedo, gap, FormTools, gap, ShowProperties, gap, TabOrder, FormEditSelect, gap, FileClose };
constexpr int menuTools[] = { MenuSave, gap, EditCut, EditCopy, EditPaste, gap, EditUndo, EditRedo, gap,
    MenuItemInsert, MenuItemDelete, gap, ScriptEditItem, ShowProperties, gap, MenuClose };
constexpr int structureTools[] = { StructureSave, gap, EditUndo, EditRedo, EditCut, EditCopy, EditPaste,
    EditDelete, gap, InsertRow, DeleteRow, gap, StructureClose };

constexpr int functionTools[] = { FileSave, gap, EditUndo, EditRedo, EditCut, EditCopy, EditPaste, gap,
    EditSelectAll, gap, ScriptComment, ScriptUncomment, gap, ScriptFind, ScriptFindNext, ScriptReplace, gap,
    ScriptCompile, gap, PasteSpecial, PasteFunction, PasteSql, PasteStatement, PasteGlobal, PasteShared,
    PasteInstance, PasteWindow, PasteObject, PasteArgument, gap, FileClose };

constexpr int scriptBar[] = { EditSelectAll, gap, ScriptComment, ScriptUncomment, gap, ScriptFind,
    ScriptFindNext, ScriptReplace, gap, ScriptCompile, gap, PasteFunction, PasteSql, PasteStatement,
    PasteGlobal, PasteShared, PasteInstance, PasteWindow, PasteObject, PasteArgument };
constexpr int layoutBar[]
    = { BringToFront, SendToBack, gap, ArrangeTools, gap, StyleTextColor, StyleBackColor, StyleBorder };
constexpr int formLayoutBar[] = { BringToFront, SendToBack, gap, ArrangeTools, AutosizeHeight, gap,
    StyleTextColor, StyleBackColor, StyleBorder };
constexpr int styleBar[] = { StyleText, StyleFont, StyleFontSize, StyleBold, StyleItalic, StyleUnderline, gap,
    AlignTextLeft, AlignTextCenter, AlignTextRight };

constexpr int allOfWindow[] = { FileSave, FilePrint, gap, EditUndo, EditRedo, EditCut, EditCopy, EditPaste,
    EditDelete, EditSelectAll, gap, ScriptFind, ScriptFindNext, ScriptReplace, gap, ScriptComment,
    ScriptUncomment, gap, ScriptCompile, gap, PasteSpecial, PasteFunction, PasteSql, PasteStatement,
    PasteGlobal, PasteShared, PasteInstance, PasteWindow, PasteObject, PasteArgument, ControlTools,
    ToolSelect, ToolCommandButton, ToolPictureButton, ToolCheckBox, ToolRadioButton, ToolStaticText,
    ToolStaticHyperLink, ToolPicture, ToolPictureHyperLink, ToolGroupBox, ToolLine, ToolOval, ToolRectangle,
    ToolRoundRectangle, ToolSingleLineEdit, ToolEditMask, ToolMultiLineEdit, ToolRichTextEdit, ToolHScrollBar,
    ToolVScrollBar, ToolHTrackBar, ToolVTrackBar, ToolHProgressBar, ToolVProgressBar, ToolDropDownListBox,
    ToolDropDownPictureListBox, ToolListBox, ToolPictureListBox, ToolListView, ToolTreeView, ToolTab,
    ToolGridsheet, ToolGraph, ToolOle, ToolUserObject, BringToFront, SendToBack, ArrangeTools, AlignLeft,
    AlignRight, AlignCenterHorizontal, AlignCenterVertical, AlignTop, AlignBottom, SpaceHorizontal,
    SpaceVertical, SameWidth, SameHeight, gap, StyleTextColor, StyleBackColor, StyleBorderList, BorderNone,
    BorderBox, BorderShadowBox, BorderRaised, BorderLowered, BorderResize, gap, ScriptEdit, ShowProperties,
    gap, TabOrder, Preview, Options, gap, StyleText, StyleFont, StyleFontSize, gap, StyleBold, StyleItalic,
    StyleUnderline, gap, AlignTextLeft, AlignTextCenter, AlignTextRight, gap, FileClose };
constexpr int allOfUserObject[] = { UserObjectSave, UserObjectPrint, gap, EditUndo, EditRedo, EditCut,
    EditCopy, EditPaste, EditDelete, EditSelectAll, gap, ScriptFind, ScriptFindNext, ScriptReplace, gap,
    ScriptComment, ScriptUncomment, gap, ScriptCompile, gap, PasteSpecial, PasteFunction, PasteSql,
    PasteStatement, PasteGlobal, PasteShared, PasteInstance, PasteWindow, PasteObject, PasteArgument,
    ControlTools, ToolSelect, ToolCommandButton, ToolPictureButton, ToolCheckBox, ToolRadioButton,
    ToolStaticText, ToolStaticHyperLink, ToolPicture, ToolPictureHyperLink, ToolGroupBox, ToolLine, ToolOval,
    ToolRectangle, ToolRoundRectangle, ToolSingleLineEdit, ToolEditMask, ToolMultiLineEdit, ToolRichTextEdit,
    ToolHScrollBar, ToolVScrollBar, ToolHTrackBar, ToolVTrackBar, ToolHProgressBar, ToolVProgressBar,
    ToolDropDownListBox, ToolDropDownPictureListBox, ToolListBox, ToolPictureListBox, ToolListView,
    ToolTreeView, ToolTab, ToolGridsheet, ToolGraph, ToolOle, ToolUserObject, gap, BringToFront, SendToBack,
    ArrangeTools, AlignLeft, AlignRight, AlignCenterHorizontal, AlignCenterVertical, AlignTop, AlignBottom,
    SpaceHorizontal, SpaceVertical, SameWidth, SameHeight, gap, StyleTextColor, StyleBackColor,
    StyleBorderList, BorderNone, BorderBox, BorderShadowBox, BorderRaised, BorderLowered, BorderResize, gap,
    ScriptEdit, ShowProperties, gap, TabOrder, Options, gap, StyleText, StyleFont, StyleFontSize, gap,
    StyleBold, StyleItalic, StyleUnderline, gap, AlignTextLeft, AlignTextCenter, AlignTextRight, gap,
    FileClose };

}

constexpr KindBars functionBars { .tools = functionTools, .all = functionTools };
constexpr KindBars windowBars { windowTools, scriptBar, layoutBar, styleBar, allOfWindow };
constexpr KindBars visualObjectBars { userObjectTools, scriptBar, layoutBar, styleBar, allOfUserObject };
constexpr KindBars scriptObjectBars { scriptTools, scriptBar };
constexpr KindBars formBars { formTools, {}, formLayoutBar, styleBar };
constexpr KindBars gridsheetBars { gridsheetTools, {}, formLayoutBar, styleBar };
constexpr KindBars menuBars { menuTools, scriptBar };
constexpr KindBars structureBars { .tools = structureTools, .all = structureTools };
