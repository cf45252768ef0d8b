/*
 * Maps the edit commands to the standard messages of an edit control, and tells from its
 * selection, style and text and from the clipboard which of them are possible.
 */
#include "platform/development/FieldCommands.h"

#include "platform/development/CommandIds.h"
#include "platform/windows/Clipboard.h"
#include "platform/windows/Controls.h"
#include "platform/windows/controls/CellField.h"

#include <algorithm>

void AddFieldStates(Window edit, CommandStateTable& states)
{
    auto const [begin, end] = SelectedText(edit);
    bool const canChange = edit && !(StyleOf(edit) & ES_READONLY);
    states.Add(CommandId::EditCut, canChange && begin < end);
    // Copying changes nothing, so a read-only field allows it. A bare caret, such as 3 to 3, is no
    // selection.
    states.Add(CommandId::EditCopy, begin < end);
    states.Add(CommandId::EditPaste, canChange && IsClipboardFormatAvailable(CF_TEXT));
    states.Add(CommandId::EditDelete, canChange && begin < end);
    states.Add(CommandId::EditSelectAll, edit && SendMessage(edit, WM_GETTEXTLENGTH) > 0);
}

bool RunFieldCommand(Window edit, int command)
{
    static constexpr std::pair<int, unsigned> messages[] = { { CommandId::EditCut, WM_CUT },
        { CommandId::EditCopy, WM_COPY }, { CommandId::EditPaste, WM_PASTE },
        { CommandId::EditDelete, WM_CLEAR }, { CommandId::EditSelectAll, EM_SETSEL } };
    auto const found = std::ranges::find(messages, command, &std::pair<int, unsigned>::first);
    if (found == std::end(messages))
        return false;
    // 0 and -1 select everything with EM_SETSEL; the other messages ignore them. Without a window
    // the command still counts as served.
    if (edit)
        SendMessage(edit, found->second, 0, -1);
    return true;
}
