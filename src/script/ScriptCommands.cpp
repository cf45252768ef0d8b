#include "script/ScriptCommands.h"

#include "platform/development/CommandIds.h"
#include "script/ScriptView.h"

#include <algorithm>
#include <span>

using namespace CommandId;

namespace {

struct ScriptCommand {
    int id;
    unsigned obstacles;
    void (*run)(ScriptView&);
};

constexpr unsigned cannotWrite = nothingShown | isReadOnly;

constexpr ScriptCommand editCommands[] = {
    { EditCut, cannotWrite | hasNoSelection, [](ScriptView& view) { view.GetEditor().Cut(); } },
    { EditCopy, nothingShown | hasNoSelection, [](ScriptView& view) { view.GetEditor().Copy(); } },
    { EditPaste, cannotWrite | nothingToPaste, [](ScriptView& view) { view.GetEditor().Paste(); } },
    { EditDelete, cannotWrite | hasNoSelection, [](ScriptView& view) { view.GetEditor().Clear(); } },
    { EditSelectAll, nothingShown | hasNoText, [](ScriptView& view) { view.GetEditor().SelectAll(); } },
};

constexpr ScriptCommand scriptCommands[] = {
    { ScriptFind, nothingShown | hasNoText, [](ScriptView& view) { view.GetEditor().Find(); } },
    { ScriptFindNext, nothingShown | hasNoText | nothingSought,
        [](ScriptView& view) { view.GetEditor().FindNext(); } },
    { ScriptReplace, cannotWrite | hasNoText, [](ScriptView& view) { view.GetEditor().FindAndReplace(); } },
    { GoToLine, nothingShown, [](ScriptView& view) { view.GetEditor().GoToLineDialog(); } },
    { ScriptComment, cannotWrite, [](ScriptView& view) { view.GetEditor().CommentLines(true); } },
    { ScriptUncomment, cannotWrite, [](ScriptView& view) { view.GetEditor().CommentLines(false); } },
    { ScriptCompile, cannotWrite, [](ScriptView& view) { view.CompileNow(); } },
    { FocusScript, 0, [](ScriptView&) {} },
    { ShowErrors, 0, [](ScriptView& view) { view.ToggleErrors(); } },
    { FocusErrors, 0, [](ScriptView& view) { view.FocusErrors(); } },
    { GoToControl, nothingShown, [](ScriptView& view) { view.DropList(SelectionBar::List::objects); } },
    { GoToEvent, nothingShown, [](ScriptView& view) { view.DropList(SelectionBar::List::scripts); } },
    { DropControlList, 0, [](ScriptView& view) { view.DropList(SelectionBar::List::objects); } },
    { DropScriptList, nothingShown, [](ScriptView& view) { view.DropList(SelectionBar::List::scripts); } },
};

std::span<ScriptCommand const> CommandsOf(ScriptCommandGroup group)
{
    return group == ScriptCommandGroup::edit ? std::span<ScriptCommand const>(editCommands) : scriptCommands;
}

}

void AddScriptStates(ScriptCommandGroup group, unsigned obstacles, CommandStateTable& table)
{
    for (auto const& command : CommandsOf(group))
        table.Add(command.id, !(command.obstacles & obstacles));
}

bool RunScriptCommand(ScriptCommandGroup group, int id, unsigned obstacles, ScriptView& view)
{
    auto const commands = CommandsOf(group);
    auto const command = std::ranges::find(commands, id, &ScriptCommand::id);
    if (command == commands.end())
        return false;
    if (!(command->obstacles & obstacles))
        command->run(view);
    return true;
}
