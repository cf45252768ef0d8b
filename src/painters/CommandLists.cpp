/*
 * Answers from fixed tables which commands a painter has on its bars and which can be put there,
 * and which standard command a special one stands for. The painter's kind becomes one bit, and the
 * first row with the wanted list number and that bit supplies the commands. The spans point into
 * constants of this program, so callers may keep them. A new kind of painter needs a bit, a place
 * in GroupOf and its rows in the table.
 */
#include "painters/CommandLists.h"

#include "platform/development/CommandIds.h"
#include "platform/system/PainterMessages.h"

#include <span>

using namespace CommandId;

namespace {

// Separates groups of commands. It is handed out within the spans like any entry, so whoever reads
// them has to tell it from a command, and no command may have this number.
constexpr int gap = 0xFFFF;

constexpr int windowTools[] = { FileSave, gap, EditCut, EditCopy, EditPaste, gap, EditUndo, EditRedo, gap,
    ControlTools, gap, ScriptEdit, ShowProperties, gap, TabOrder, Preview, gap, FileClose };
// Differs from the window's in the command for saving and in having no Preview.
constexpr int userObjectTools[] = { UserObjectSave, gap, EditCut, EditCopy, EditPaste, gap, EditUndo,
    EditRedo, gap, ControlTools, gap, ScriptEdit, ShowProperties, gap, TabOrder, gap, FileClose };
// For painters without a surface: nothing to place controls or to set a tab order.
constexpr int scriptTools[] = { UserObjectSave, gap, EditCut, EditCopy, EditPaste, gap, EditUndo, EditRedo,
    gap, ScriptEdit, ShowProperties, gap, FileClose };
constexpr int formTools[] = { FormSave, gap, EditCut, EditCopy, EditPaste, EditDelete, gap, EditUndo,
    EditRedo, gap, FormTools, gap, ShowProperties, gap, TabOrder, FormEditSelect, FormRun, gap, FileClose };
// Saving, closing, inserting and deleting have numbers of their own here; StandardCommand leads
// them back to the common ones.
constexpr int menuTools[] = { MenuSave, gap, EditCut, EditCopy, EditPaste, gap, EditUndo, EditRedo, gap,
    MenuItemInsert, MenuItemDelete, gap, ScriptEditItem, ShowProperties, gap, MenuClose };

// Shared by the groups that have scripts; forms get no script bar.
constexpr int scriptBar[] = { EditSelectAll, gap, ScriptComment, ScriptUncomment, gap, ScriptFind,
    ScriptFindNext, ScriptReplace, gap, ScriptCompile, gap, PasteFunction, PasteSql, PasteStatement,
    PasteGlobal, PasteShared, PasteInstance, PasteWindow, PasteObject, PasteArgument };
constexpr int layoutBar[]
    = { BringToFront, SendToBack, gap, ArrangeTools, gap, StyleTextColor, StyleBackColor, StyleBorder };
// The layout bar with AutosizeHeight added behind the arranging tools.
constexpr int formLayoutBar[] = { BringToFront, SendToBack, gap, ArrangeTools, AutosizeHeight, gap,
    StyleTextColor, StyleBackColor, StyleBorder };
constexpr int styleBar[] = { StyleText, StyleFont, StyleFontSize, StyleBold, StyleItalic, StyleUnderline, gap,
    AlignTextLeft, AlignTextCenter, AlignTextRight };

// The choice offered for a window's bars, not a bar itself. It names the single control, alignment
// and border commands too, which the bars reach through collecting ones such as ControlTools.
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
// Offers the same control tools as the window's list, but the user object's own commands for
// saving and printing, and no Preview. A control tool that is added belongs in both lists.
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

// Each group is a separate bit, so that one row can serve several: nonVisual | application is 12,
// which matches a painter of group 4 or of group 8.
enum : unsigned { window = 1, visual = 2, nonVisual = 4, application = 8, form = 16, menu = 32 };

struct List {
    int which;
    unsigned painters;
    std::span<int const> commands;
};
// Rows with the same list number must not share a bit, because the first match wins and a later
// row would never be reached. A missing combination means that the painter has no such list;
// menus, for instance, have only a tool bar and a script bar.
constexpr List lists[] = {
    { CommandList::ToolBar, window, windowTools },
    { CommandList::ToolBar, visual, userObjectTools },
    { CommandList::ToolBar, nonVisual | application, scriptTools },
    { CommandList::ToolBar, form, formTools },
    { CommandList::ToolBar, menu, menuTools },
    { CommandList::ScriptBar, window | visual | nonVisual | application | menu, scriptBar },
    { CommandList::LayoutBar, window | visual, layoutBar },
    { CommandList::LayoutBar, form, formLayoutBar },
    { CommandList::StyleBar, window | visual | form, styleBar },
    { CommandList::All, window, allOfWindow },
    { CommandList::All, visual, allOfUserObject },
};

unsigned GroupOf(PainterRecord const& painter)
{
    // The order must be that of the KindCode values, which have to be consecutive from userObject
    // on.
    constexpr unsigned groups[] = { visual, window, form, application, menu }; // by kind code
    // User objects share one kind code, so those without a face are sorted out before the table is
    // used, where the code stands for visual.
    if (painter.kindCode == KindCode::userObject && !painter.userObjectVisual)
        return nonVisual;
    // The distance from userObject is the index: 0 gives visual, 2 gives form. It is not checked,
    // so a kind outside the five would read past the table.
    return groups[static_cast<int>(painter.kindCode) - static_cast<int>(KindCode::userObject)];
}

struct Alias {
    int command, standard;
};
// Several commands may stand for the same one, as ListedDelete and MenuItemDelete do. The lookup
// goes one step only, so a standard command should not itself be listed on the left.
constexpr Alias aliases[] = {
    { ListedDelete, EditDelete },
    { ListedCopy, EditCopy },
    { MenuItemDelete, EditDelete },
    { MenuClose, FileClose },
    { MenuPrint, FilePrint },
    { MenuSave, FileSave },
    { MenuItemInsert, InsertRow },
};

}

std::span<int const> CommandsOf(PainterRecord const& painter, int which)
{
    // A script bar row has the mask 1 + 2 + 4 + 8 + 32 = 47. For a user object without a face 47 &
    // 4 is not zero and the row fits; for a form 47 & 16 is 0, and the result is an empty span.
    auto const list = std::ranges::find_if(
        lists, [&](List const& row) { return row.which == which && row.painters & GroupOf(painter); });
    return list == std::end(lists) ? std::span<int const>() : list->commands;
}

int StandardCommand(int command)
{
    // MenuSave gives FileSave, but FileSave itself gives 0. A caller that gets 0 has to go on with
    // the command it asked about.
    auto const alias = std::ranges::find(aliases, command, &Alias::command);
    return alias == std::end(aliases) ? 0 : alias->standard;
}
