/*
 * Keeps the texts of Undo, Redo and Paste in step with what they would do now. Undo and Redo name
 * the step that comes next or say that there is none, and Paste names what the clipboard holds.
 * The items are rewritten only where text or state differs, and the key shown behind the text is
 * carried over.
 */
#include "painters/EditMenu.h"

#include "platform/development/CommandIds.h"
#include "platform/development/UndoManager.h"
#include "platform/windows/Clipboard.h"
#include "platform/windows/Resources.h"
#include "resources/TextIds.h"
#include "surface/clipboard/ClipStore.h"

#include <algorithm>

namespace {

// The key that stands after the text stays.
void SetItemText(Menu menu, int command, unsigned state, std::string text)
{
    // "Undo" followed by a tab and "Ctrl+Z" gives up only the part before the tab. An item without
    // a tab gets the new text alone.
    auto const former = GetMenuString(menu, command, MF_BYCOMMAND);
    if (auto const key = former.find('\t'); key != former.npos)
        text += former.substr(key);
    if (text != former || state != GetMenuState(menu, command, MF_BYCOMMAND))
        ModifyMenu(menu, command, MF_BYCOMMAND | state, command, text);
}

TextId PasteText()
{
    struct Row {
        unsigned format;
        TextId text;
    };
    // The order is the precedence, since the clipboard can hold several formats at once: controls
    // that are there together with text are announced as controls. Plain text comes last.
    Row const rows[] = { { controlsClip, TextId::PasteControls }, { menuClip, TextId::PasteMenuItems },
        { eventClip, TextId::PasteEvent }, { functionClip, TextId::PasteFunction },
        { structureClip, TextId::PasteStructure }, { CF_TEXT, TextId::PasteText } };
    auto const found = std::ranges::find_if(rows, IsClipboardFormatAvailable, &Row::format);
    return found == std::end(rows) ? TextId::PasteUnknown : found->text;
}

}

void ShowEditTexts(Menu menu, UndoManager const& undo)
{
    // The description is joined directly to the text, so a space between them must come with one
    // of the two.
    auto const show = [&](int command, bool possible, TextId text, std::string_view what, TextId otherwise) {
        SetItemText(menu, command, possible ? MF_ENABLED : MF_GRAYED,
            possible ? LoadString(text).append(what) : LoadString(otherwise));
    };
    show(CommandId::EditUndo, undo.CanUndo(), TextId::Undo, undo.UndoDescription(), TextId::CannotUndo);
    show(CommandId::EditRedo, undo.CanRedo(), TextId::Redo, undo.RedoDescription(), TextId::CannotRedo);

    // Paste keeps the state it has, because only its text is decided here. A menu without the
    // command is left as it is.
    if (auto const state = GetMenuState(menu, CommandId::EditPaste, MF_BYCOMMAND))
        SetItemText(menu, CommandId::EditPaste, *state, LoadString(PasteText()));
}
