#include "script/ScriptCommands.h"

#include "platform/development/CommandIds.h"
#include "script/ScriptView.h"
#include "script/StatementFrames.h"

#include <algorithm>
#include <span>

using namespace CommandId;

namespace {

struct ScriptCommand {
    int id;
    unsigned obstacles;
    void (*run)(ScriptView&, int command);
};

constexpr unsigned cannotWrite = nothingShown | isReadOnly;

void Paste(ScriptView& view, int command) { view.PasteStatement(command); }

constexpr ScriptCommand editCommands[] = {
    { EditCut, cannotWrite | hasNoSelection, [](ScriptView& view, int) { view.GetEditor().Cut(); } },
    { EditCutText, cannotWrite | hasNoSelection, [](ScriptView& view, int) { view.GetEditor().Cut(); } },
    { EditCopy, nothingShown | hasNoSelection, [](ScriptView& view, int) { view.GetEditor().Copy(); } },
    { EditCopyText, nothingShown | hasNoSelection, [](ScriptView& view, int) { view.GetEditor().Copy(); } },
    { EditPaste, cannotWrite | nothingToPaste, [](ScriptView& view, int) { view.GetEditor().Paste(); } },
    { EditPasteText, cannotWrite | nothingToPaste, [](ScriptView& view, int) { view.GetEditor().Paste(); } },
    { EditDelete, cannotWrite | hasNoSelection, [](ScriptView& view, int) { view.GetEditor().Clear(); } },
    { EditSelectAll, nothingShown | hasNoText, [](ScriptView& view, int) { view.GetEditor().SelectAll(); } },
};

constexpr ScriptCommand scriptCommands[] = {
    { ScriptFind, nothingShown | hasNoText, [](ScriptView& view, int) { view.GetEditor().Find(); } },
    { ScriptFindNext, nothingShown | hasNoText | nothingSought,
        [](ScriptView& view, int) { view.GetEditor().FindNext(); } },
    { ScriptReplace, cannotWrite | hasNoText,
        [](ScriptView& view, int) { view.GetEditor().FindAndReplace(); } },
    { GoToLine, nothingShown, [](ScriptView& view, int) { view.GetEditor().GoToLineDialog(); } },
    { ScriptComment, cannotWrite, [](ScriptView& view, int) { view.GetEditor().CommentLines(true); } },
    { ScriptUncomment, cannotWrite, [](ScriptView& view, int) { view.GetEditor().CommentLines(false); } },
    { NextMarker, cannotWrite | hasNoText,
        [](ScriptView& view, int) { SelectNextMarker(view.GetEditor()); } },
    { ScriptRevert, nothingShown, [](ScriptView& view, int) { view.Revert(); } },
    { PasteSpecial, cannotWrite, [](ScriptView& view, int) { view.ShowMenu(ScriptMenu::pasteSpecial); } },
    { CommandId::PasteStatement, cannotWrite,
        [](ScriptView& view, int) { view.ShowMenu(ScriptMenu::statements); } },
    { PasteSql, cannotWrite, [](ScriptView& view, int) { view.ShowMenu(ScriptMenu::sql); } },
    { TemplateIfThen, cannotWrite, Paste },
    { TemplateIfThenElse, cannotWrite, Paste },
    { TemplateIfThenElseif, cannotWrite, Paste },
    { TemplateIfThenElseifElse, cannotWrite, Paste },
    { TemplateForNext, cannotWrite, Paste },
    { TemplateForNextStep, cannotWrite, Paste },
    { TemplateDoUntil, cannotWrite, Paste },
    { TemplateDoWhile, cannotWrite, Paste },
    { TemplateDoLoopUntil, cannotWrite, Paste },
    { TemplateDoLoopWhile, cannotWrite, Paste },
    { TemplateChooseCase, cannotWrite, Paste },
    { TemplateChooseCaseElse, cannotWrite, Paste },
    { TemplateTryCatch, cannotWrite, Paste },
    { TemplateTryFinally, cannotWrite, Paste },
    { TemplateTryCatchFinally, cannotWrite, Paste },
    { SqlCursorDeclare, cannotWrite, Paste },
    { SqlCursorFetch, cannotWrite, Paste },
    { SqlCursorUpdate, cannotWrite, Paste },
    { SqlCursorDelete, cannotWrite, Paste },
    { SqlSelect, cannotWrite, Paste },
    { SqlInsert, cannotWrite, Paste },
    { SqlUpdate, cannotWrite, Paste },
    { SqlDelete, cannotWrite, Paste },
    { SqlProcedureDeclare, cannotWrite, Paste },
    { SqlProcedureFetch, cannotWrite, Paste },
    { ScriptCompile, cannotWrite, [](ScriptView& view, int) { view.CompileNow(); } },
    { FocusScript, 0, [](ScriptView&, int) {} },
    { ShowErrors, 0, [](ScriptView& view, int) { view.ToggleErrors(); } },
    { FocusErrors, 0, [](ScriptView& view, int) { view.FocusErrors(); } },
    { GoToControl, nothingShown, [](ScriptView& view, int) { view.DropList(SelectionBar::List::objects); } },
    { GoToEvent, nothingShown, [](ScriptView& view, int) { view.DropList(SelectionBar::List::scripts); } },
    { DropControlList, 0, [](ScriptView& view, int) { view.DropList(SelectionBar::List::objects); } },
    { DropScriptList, nothingShown,
        [](ScriptView& view, int) { view.DropList(SelectionBar::List::scripts); } },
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
        command->run(view, id);
    return true;
}
