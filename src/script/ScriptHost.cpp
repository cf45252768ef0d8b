/*
 * Answers the messages that a host sends to a script view: about closing, command lists, states in
 * a menu, and commands. Commands come in two numberings, the view's own and the standard ones, and
 * one table translates them both when the host asks and when a command is run. A command that
 * neither returns to a painter nor stands for a standard one is left unanswered, so the sender can
 * deal with it.
 */
#include "script/ScriptHost.h"

#include "painted/PaintedKind.h"
#include "painted/PainterRecord.h"
#include "platform/development/CommandIds.h"
#include "platform/libraries/EntryKinds.h"
#include "platform/system/UserMessages.h"
#include "platform/system/frame/PainterMessages.h"
#include "resources/TextIds.h"
#include "script/ScriptMenus.h"
#include "script/ScriptView.h"

#include <algorithm>

using namespace CommandId;

namespace {

// Must end in Return: ListCommands inserts before the last entry and counts on its being this one.
constexpr int toolBar[] = { EditUndoText, EditCutText, EditCopyText, EditPasteText, PasteFunction, EditDelete,
    Gap, EditSelectAll, Gap, ScriptComment, ScriptUncomment, Gap, ScriptFind, ScriptFindNext, ScriptReplace,
    Gap, ScriptCompile, Gap, Return };

constexpr OwnCommand ownCommands[] = {
    { ListedClose, FileClose },
    { ListedOpen, FileOpen },
    { ListedOptions, Options },
    { EditPasteText, EditPaste },
    { EditCopyText, EditCopy },
    { EditCutText, EditCut },
    { EditUndoText, EditUndo },
    { FunctionPrint, FilePrint },
    { ListedNew, FileNew },
    { ScriptFileSave, FileSave },
};

// In the order of ScriptPainter, from the application on
constexpr int returnCommands[]
    = { ReturnToApplication, ReturnToWindow, ReturnToMenu, ReturnToUserObject, ReturnToForm };

int StandardCommand(int own) // 0: it stands for no other one
{
    auto const found = std::ranges::find(ownCommands, own, &OwnCommand::own);
    return found == std::end(ownCommands) ? 0 : found->standard;
}

int PainterKindOf(ScriptView const& view) // as ScriptLocation has it
{
    // A view without a painter gives 0 as well.
    auto const* const painter = view.Painter();
    return painter ? painter->kind.scriptKind : 0;
}

LRESULT ListCommands(ScriptView const& view, int which, LPARAM lParam)
{
    if (which == CommandList::StandardCommand)
        return StandardCommand(static_cast<int>(lParam));
    std::vector<int> commands;
    if (which == CommandList::ToolBar || which == CommandList::All)
        commands.assign(std::begin(toolBar), std::end(toolBar));
    if (which == CommandList::All) {
        commands.insert(commands.begin(), FunctionPrint);
        // Goes in just before the closing Return. end() is asked for anew, because the insertion
        // above can have moved the elements.
        commands.insert(commands.end() - 1, ListedOptions);
    }
    // Turns the kind into an index: Application gives 0 and with it ReturnToApplication. A kind
    // below Application wraps round to a huge number, so the single comparison with the size turns
    // away both ends.
    auto const kind = static_cast<std::size_t>(PainterKindOf(view) - ScriptPainter::Application);
    if (which == CommandList::Return && kind < std::size(returnCommands))
        commands = { returnCommands[kind] };
    // With nothing to list, the caller's vector is left untouched and the answer is 0.
    if (!commands.empty())
        *RecordAt<std::vector<int>>(lParam) = commands;
    return static_cast<LRESULT>(commands.size());
}

bool RunHostCommand(ScriptView& view, int command)
{
    // Counts as done even when QueryCloseView refuses or there is no painter, so the command goes
    // no further. The message is posted, which lets this call return before the frame closes.
    if (std::ranges::count(returnCommands, command) > 0) {
        if (auto const* const painter = view.Painter(); painter && view.QueryCloseView())
            PostMessage(painter->frameWindow, WM_CLOSE);
        return true;
    }
    int const standard = StandardCommand(command);
    // The view's own window gets the command again under its standard number. 0 means that there
    // is none, and makes the answer false.
    if (standard)
        SendMessage(view.GetViewWindow(), WM_COMMAND, standard);
    return standard;
}

}

// Its painter does not ask: the host may show the view by itself.
static bool MayClose(ScriptView& view)
{
    auto& editor = view.GetEditor();
    if (!editor.IsModified())
        return view.QueryCloseView();
    // Before the question takes the keyboard: what was typed is stored then, if it is right.
    auto const stored = view.Script().Shown().StoredText();
    // Yes has no case of its own: it takes the default and leaves the typed text to
    // QueryCloseView.
    switch (sysMessageBox(view.environment, view.GetViewWindow(), LoadString(TextId::ScriptCaption),
        MB_YESNOCANCEL | MB_ICONQUESTION, TextId::SaveScriptChanges)) {
    case IDCANCEL:
        return false;
    case IDNO:
        // The stored text replaces the whole of the typed one before the view is asked, so that
        // QueryCloseView meets the stored text.
        editor.Replace({ 0, editor.GetText().size() }, stored);
        [[fallthrough]];
    default:
        return view.QueryCloseView();
    }
}

std::optional<LRESULT> AnswerHost(ScriptView& view, unsigned message, WPARAM wParam, LPARAM lParam)
{
    switch (message) {
    case WM_CLOSE:
    case WM_QUERYENDSESSION:
        return !MayClose(view);
    case PainterMessage::ScriptMayAct:
        return 1;
    case PainterMessage::PanePressed:
        return SendMessage(view.GetViewWindow(), WM_LBUTTONDOWN, wParam, lParam);
    case WM_INITMENUPOPUP:
        ShowStatesIn(Menu(wParam), view);
        return 0;
    case PainterMessage::GetCommandList:
        return ListCommands(view, static_cast<int>(wParam), lParam);
    case WM_COMMAND:
        // A control's notification carries its window in lParam and is not taken for a command.
        // The high word of wParam only tells where a command came from, hence LOWORD.
        return !lParam && RunHostCommand(view, LOWORD(wParam)) ? std::optional<LRESULT>(0) : std::nullopt;
    default:
        return {};
    }
}
