#include "script/ScriptHost.h"

#include "platform/development/CommandIds.h"
#include "platform/system/PainterMessages.h"
#include "script/ScriptView.h"

#include <algorithm>

using namespace CommandId;

namespace {

constexpr int divider = 0xFFFF;
constexpr int printing = FunctionPrint;
constexpr int toolBar[] = { EditUndoText, EditCutText, EditCopyText, EditPasteText, PasteFunction, EditDelete,
    divider, EditSelectAll, divider, ScriptComment, ScriptUncomment, divider, ScriptFind, ScriptFindNext,
    ScriptReplace, divider, ScriptCompile, divider };

struct Pair {
    int own, standard;
};
constexpr Pair standardCommands[] = {
    { ListedClose, FileClose },
    { ListedOpen, FileOpen },
    { ListedOptions, Options },
    { EditPasteText, EditPaste },
    { EditCopyText, EditCopy },
    { EditCutText, EditCut },
    { EditUndoText, EditUndo },
    { printing, FilePrint },
    { ListedNew, FileNew },
    { ScriptFileSave, FileSave },
};

// By the kind of the painter, from 1040
constexpr int returnCommands[]
    = { ReturnToApplication, ReturnToWindow, ReturnToMenu, ReturnToUserObject, ReturnToForm };

LRESULT ListCommands(ScriptView const& view, int which, LPARAM lParam)
{
    if (which == CommandList::StandardCommand) {
        auto const found = std::ranges::find(standardCommands, static_cast<int>(lParam), &Pair::own);
        return found == std::end(standardCommands) ? 0 : found->standard;
    }
    std::vector<int> commands;
    if (which == CommandList::ToolBar || which == CommandList::All)
        commands.assign(std::begin(toolBar), std::end(toolBar));
    if (which == CommandList::All) {
        commands.insert(commands.begin(), printing);
        commands.push_back(ListedOptions);
    }
    auto const kind = static_cast<std::size_t>(view.PainterKind() - 1040);
    if (which == CommandList::Return && kind < std::size(returnCommands))
        commands = { returnCommands[kind] };
    if (!commands.empty())
        *RecordAt<std::vector<int>>(lParam) = commands;
    return static_cast<LRESULT>(commands.size());
}

}

std::optional<LRESULT> AnswerHost(ScriptView& view, unsigned message, WPARAM wParam, LPARAM lParam)
{
    switch (message) {
    case WM_CLOSE:
    case WM_QUERYENDSESSION:
        return !view.QueryCloseView();
    case WM_INITMENUPOPUP:
        view.ShowStatesIn(Menu(wParam));
        return 0;
    case PainterMessage::GetCommandList:
        return ListCommands(view, static_cast<int>(wParam), lParam);
    case WM_COMMAND:
        if (lParam || std::ranges::count(returnCommands, LOWORD(wParam)) == 0)
            return {};
        if (view.QueryCloseView())
            view.ClosePainter();
        return 0;
    default:
        return {};
    }
}
