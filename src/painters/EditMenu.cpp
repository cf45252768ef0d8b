#include "painters/EditMenu.h"

#include "platform/development/CommandIds.h"
#include "platform/development/UndoManager.h"
#include "platform/windows/Clipboard.h"
#include "platform/windows/Resources.h"
#include "surface/ClipStore.h"

#include <algorithm>

namespace {

// The key that stands after the text stays.
void SetItemText(Menu menu, int command, unsigned state, std::string text)
{
    auto const former = GetMenuString(menu, command, MF_BYCOMMAND);
    if (auto const key = former.find('\t'); key != former.npos)
        text += former.substr(key);
    if (text != former || state != GetMenuState(menu, command, MF_BYCOMMAND))
        ModifyMenu(menu, command, MF_BYCOMMAND | state, command, text);
}

int PasteText()
{
    struct Row {
        unsigned format;
        int text;
    };
    Row const rows[] = { { controlsClip, 51416 }, { eventClip, 51419 }, { functionClip, 51418 },
        { structureClip, 51417 }, { CF_TEXT, 51420 } };
    auto const found = std::ranges::find_if(rows, IsClipboardFormatAvailable, &Row::format);
    return found == std::end(rows) ? 51421 : found->text;
}

}

void ShowEditTexts(Menu menu, UndoManager const& undo)
{
    auto const show = [&](int command, bool possible, int text, std::string_view what, int otherwise) {
        SetItemText(menu, command, possible ? MF_ENABLED : MF_GRAYED,
            possible ? LoadString(text).append(what) : LoadString(otherwise));
    };
    show(CommandId::EditUndo, undo.CanUndo(), 51339, undo.UndoDescription(), 51341);
    show(CommandId::EditRedo, undo.CanRedo(), 51340, undo.RedoDescription(), 51342);

    if (auto const state = GetMenuState(menu, CommandId::EditPaste, MF_BYCOMMAND))
        SetItemText(menu, CommandId::EditPaste, *state, LoadString(PasteText()));
}
