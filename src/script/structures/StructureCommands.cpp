/*
 * Answers the edit and menu commands of the structure view and carries rows over the clipboard.
 * TextField decides whether a command is about text or about selected rows, and both the states
 * and the actions follow that choice. What rebuilds the rows commits first, changes the grid, sets
 * isStale and commits again, so that earlier typing and the change are taken over one after the
 * other.
 */
#include "painted/PainterRecord.h"
#include "platform/development/CommandIds.h"
#include "platform/development/FieldCommands.h"
#include "platform/windows/Clipboard.h"
#include "platform/windows/Controls.h"
#include "platform/windows/Input.h"
#include "platform/windows/controls/CellField.h"
#include "platform/windows/menus/Menus.h"
#include "resources/MenuIds.h"
#include "script/structures/StructureView.h"
#include "surface/ContextMenu.h"

static unsigned RowsClip()
{
    // Windows gives each program that registers this name the same number, so rows can pass
    // between running instances.
    static unsigned const format = RegisterClipboardFormat("STRUCTURECLIP90");
    return format;
}

// Without selected rows the commands are about the text that is being typed.
Window StructureView::TextField() const
{
    // The keyboard in the name field outweighs selected rows. No window as the answer means that
    // the rows are meant.
    return name && GetFocus() == name->GetEdit() ? name->GetEdit()
        : grid->HasSelectedRows()                ? Window()
                                                 : gsGetEdit(grid->GetWindow());
}

void StructureView::GetEditStates(CommandStateTable& table) const
{
    if (!grid)
        return;
    auto const selected = SelectedText(TextField());
    bool const hasSelection = selected.begin < selected.end || (!TextField() && grid->HasSelectedRows());
    for (int const command : { CommandId::EditCut, CommandId::EditCutText, CommandId::EditCopy,
             CommandId::EditCopyText, CommandId::EditDelete, CommandId::EditDeleteText })
        table.Add(command, hasSelection);
    for (int const command : { CommandId::EditPaste, CommandId::EditPasteText })
        table.Add(command, IsClipboardFormatAvailable(CF_TEXT) || IsClipboardFormatAvailable(RowsClip()));
    table.Add(CommandId::InsertRow, true);
    table.Add(CommandId::ScriptDelete, !isGlobal && shown->text);
    if (typingStop->HasFocus())
        AddFieldStates({}, table);
}

void StructureView::GetMenuStates(CommandStateTable& table) const
{
    table.Add(CommandId::DeleteRow, grid != nullptr);
}

bool StructureView::RunEditCommand(int command)
{
    if (typingStop->HasFocus() && RunFieldCommand({}, command))
        return true;
    Window const text = TextField();
    switch (command) {
    case CommandId::EditCut:
    case CommandId::EditCutText:
        // Rows go only after CopyRows has succeeded; if the clipboard cannot be opened, they stay.
        if (text)
            SendMessage(text, WM_CUT);
        else if (CopyRows())
            DeleteRows();
        return true;
    case CommandId::EditCopy:
    case CommandId::EditCopyText:
        if (text)
            SendMessage(text, WM_COPY);
        else if (CopyRows())
            grid->Leave();
        return true;
    case CommandId::EditDelete:
    case CommandId::EditDeleteText:
        if (text)
            SendMessage(text, WM_CLEAR);
        else
            DeleteRows();
        return true;
    case CommandId::EditPaste:
    case CommandId::EditPasteText:
        Paste();
        return true;
    case CommandId::InsertRow:
        InsertRow();
        return true;
    case CommandId::ScriptDelete:
        if (!isGlobal && shown->text)
            DeleteStructure(site, shown);
        return true;
    default:
        return false;
    }
}

bool StructureView::RunMenuCommand(int command)
{
    if (command != CommandId::DeleteRow)
        return false;
    // The entry row is not selected here, so on it DeleteRows finds nothing and returns.
    if (!grid->HasSelectedRows())
        grid->SelectCurrentRow();
    DeleteRows();
    return true;
}

bool StructureView::CopyRows() const
{
    auto const text = WriteVariables(grid->ReadSelected());
    if (text.empty() || !OpenClipboard(window))
        return false;
    EmptyClipboard();
    // The private format brings its own closing zero, at which Paste cuts the text again.
    SetClipboardData(RowsClip(), text + '\0');
    SetClipboardData(CF_TEXT, text);
    return CloseClipboard();
}

// No variable has come, so the structure is the same; but who takes back what he did last means this.
void StructureView::InsertRow()
{
    // Commit comes first because it forgets formerEntryPlace when it takes something over. With
    // three variables and the entry row last, inserting at the second moves it from place 3 to 1
    // and remembers 3 for BeforeUndo.
    Commit();
    auto const former = grid->EntryPlace();
    grid->MoveEntryRow();
    if (grid->EntryPlace() != former)
        formerEntryPlace = former;
}

void StructureView::DeleteRows()
{
    if (!grid->HasSelectedRows())
        return;
    Commit();
    grid->DeleteSelected();
    // Without this the second Commit would return before reading the grid.
    isStale = true;
    Commit();
}

// Lines are rows, wherever they were copied; anything else is text for the cell.
void StructureView::Paste()
{
    if (!OpenClipboard(window))
        return;
    auto lines = GetClipboardData(RowsClip());
    if (!lines)
        lines = GetClipboardData(CF_TEXT);
    // The clipboard is closed before WM_PASTE is sent, since the edit control opens it itself.
    CloseClipboard();
    Window const text = TextField();
    bool const isForName = name && text == name->GetEdit();
    auto const rows = ReadVariableLines(lines ? lines->substr(0, lines->find('\0')) : std::string());
    // A text without a line break goes into the cell, even if it can be read as a variable.
    bool const isText = rows.empty() || lines->find('\n') == lines->npos; // the cell of a spreadsheet, too
    if (isText || isForName) {
        SendMessage(text, WM_PASTE);
        return;
    }
    Commit();
    grid->Insert(rows);
    isStale = true;
    Commit();
}

void StructureView::ShowMenu(Point screen)
{
    Activate();
    Menu const menu = LoadMenu(MenuId::Structure);
    Menu const popup = GetSubMenu(menu, 0);
    GreyContextMenu(painter, popup);
    // The call returns when the popup has closed; destroying the menu then takes its submenu
    // along.
    TrackPopupMenu(popup, TPM_RIGHTBUTTON, screen, window);
    DestroyMenu(menu);
}
