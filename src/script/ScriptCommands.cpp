#include "script/ScriptCommands.h"

#include "platform/development/CommandIds.h"
#include "platform/windows/Input.h"
#include "script/ScriptView.h"
#include "script/texts/StatementFrames.h"

#include <algorithm>
#include <span>

using namespace CommandId;

namespace {

struct ScriptCommand {
    int id;
    unsigned obstacles; // any of these facts, and it is off
    void (*run)(ScriptView&, int command);
    unsigned mark = 0; // it shows whether one of these is true; 0: it has no mark
};

constexpr unsigned cannotWrite = nothingShown | isReadOnly;
constexpr unsigned cannotState = cannotWrite | isDeclaration;
constexpr unsigned cannotDeclareSql = cannotWrite | declaresFunctions;

void Focus(ScriptView& view, int) { SetFocus(view.GetEditor().GetWindow()); }
void Paste(ScriptView& view, int command) { view.PasteStatement(command); }

void PasteName(ScriptView& view, int command) { view.Completion().OpenToPaste(command); }

constexpr ScriptCommand editCommands[] = {
    { EditCut, cannotWrite | hasNoSelection, [](ScriptView& view, int) { view.GetEditor().Cut(); } },
    { EditCutText, cannotWrite | hasNoSelection, [](ScriptView& view, int) { view.GetEditor().Cut(); } },
    { EditCopy, nothingShown | hasNoSelection, [](ScriptView& view, int) { view.GetEditor().Copy(); } },
    { EditCopyText, nothingShown | hasNoSelection, [](ScriptView& view, int) { view.GetEditor().Copy(); } },
    { EditPaste, cannotWrite | nothingToPaste, [](ScriptView& view, int) { view.GetEditor().Paste(); } },
    { EditPasteText, cannotWrite | nothingToPaste, [](ScriptView& view, int) { view.GetEditor().Paste(); } },
    { EditDelete, cannotWrite | hasNoSelection, [](ScriptView& view, int) { view.GetEditor().Clear(); } },
    { EditSelectAll, nothingShown | hasNoText, [](ScriptView& view, int) { view.GetEditor().SelectAll(); } },
    { EditDuplicate, hasNoPrototype | nothingShown | isReadOnly | isUndeclared | isFunctionObject,
        [](ScriptView& view, int) { view.Duplicate(); } },
    { ScriptDelete, hasNoPrototype | isReadOnly | isNotOwn | isFunctionObject,
        [](ScriptView& view, int) { view.DeleteShown(); } },
    { InsertRow, hasFixedArguments, [](ScriptView& view, int) { view.Prototype().AddArgument(); } },
    { InsertParameter, hasFixedArguments, [](ScriptView& view, int) { view.Prototype().InsertArgument(); } },
    { DeleteParameter, hasFixedArguments | isOutsideArguments,
        [](ScriptView& view, int) { view.Prototype().DeleteArgument(); } },
    { ShowLabels, hasNoPrototype,
        [](ScriptView& view, int) { view.Prototype().ShowLabels(!view.Prototype().HasLabels()); } },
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
    { NextMarker, cannotState | hasNoText,
        [](ScriptView& view, int) { SelectNextMarker(view.GetEditor()); } },
    { ScriptRevert, nothingShown, [](ScriptView& view, int) { view.Revert(); } },
    { PasteFromFile, cannotWrite, [](ScriptView& view, int) { view.PasteFile(); } },
    { PasteSpecial, cannotWrite, [](ScriptView& view, int) { view.ShowMenu(ScriptMenu::pasteSpecial); } },
    { CommandId::PasteStatement, cannotState,
        [](ScriptView& view, int) { view.ShowMenu(ScriptMenu::statements); } },
    { PasteSql, cannotWrite, [](ScriptView& view, int) { view.ShowMenu(ScriptMenu::sql); } },
    { TemplateIfThen, cannotState, Paste },
    { TemplateIfThenElse, cannotState, Paste },
    { TemplateIfThenElseif, cannotState, Paste },
    { TemplateIfThenElseifElse, cannotState, Paste },
    { TemplateForNext, cannotState, Paste },
    { TemplateForNextStep, cannotState, Paste },
    { TemplateDoUntil, cannotState, Paste },
    { TemplateDoWhile, cannotState, Paste },
    { TemplateDoLoopUntil, cannotState, Paste },
    { TemplateDoLoopWhile, cannotState, Paste },
    { TemplateChooseCase, cannotState, Paste },
    { TemplateChooseCaseElse, cannotState, Paste },
    { TemplateTryCatch, cannotState, Paste },
    { TemplateTryFinally, cannotState, Paste },
    { TemplateTryCatchFinally, cannotState, Paste },
    { SqlCursorDeclare, cannotDeclareSql, Paste },
    { SqlCursorFetch, cannotState, Paste },
    { SqlCursorUpdate, cannotState, Paste },
    { SqlCursorDelete, cannotState, Paste },
    { SqlSelect, cannotState, Paste },
    { SqlInsert, cannotState, Paste },
    { SqlUpdate, cannotState, Paste },
    { SqlDelete, cannotState, Paste },
    { SqlProcedureDeclare, cannotDeclareSql, Paste },
    { SqlProcedureFetch, cannotState, Paste },
    { ActivateRevoRarade, cannotState, [](ScriptView& view, int) { view.Completion().Open(true); } },
    { PasteGlobal, cannotWrite | hasNoApplication, PasteName },
    { PasteShared, cannotState, PasteName },
    { PasteInstance, cannotState, PasteName },
    { PasteArgument, cannotState, PasteName },
    { PasteWindow, cannotWrite, PasteName },
    { PasteObject, cannotState, PasteName },
    { PasteBuiltInFunction, cannotWrite, PasteName },
    { PasteUserFunction, cannotWrite | isFunctionObject, PasteName },
    { PasteExternalFunction, cannotWrite, PasteName },
    { CommandId::PasteFunction, cannotWrite,
        [](ScriptView& view, int) { view.ShowMenu(ScriptMenu::functions); } },
    { ScriptCompile, cannotWrite, [](ScriptView& view, int) { view.CompileNow(); } },
    { FocusScript, 0, Focus },
    { FocusEditor, 0, Focus },
    { ContextHelp, 0, [](ScriptView& view, int) { view.ShowHelp(); } },
    { ScriptContextHelp, 0, [](ScriptView& view, int) { view.ShowHelp(); } },
    { ViewClose, 0, [](ScriptView& view, int) { view.CloseView(); } },
    { ShowPrototype, hasNoPrototype, [](ScriptView& view, int) { view.TogglePrototype(); } },
    { FocusPrototype, hasNoPrototype, [](ScriptView& view, int) { view.FocusPrototype(); } },
    { ShowErrors, 0, [](ScriptView& view, int) { view.ToggleErrors(); } },
    { FocusErrors, 0, [](ScriptView& view, int) { view.FocusErrors(); } },
    { GoToControl, isReadOnly | hasOnlyDeclarations,
        [](ScriptView& view, int) { view.DropList(SelectionBar::List::objects); } },
    { GoToEvent, isReadOnly | hasOnlyDeclarations | isFunctionObject,
        [](ScriptView& view, int) { view.DropScripts(CodeKind::event); } },
    { GoToFunction, isReadOnly | hasOnlyDeclarations,
        [](ScriptView& view, int) { view.DropScripts(CodeKind::function); } },
    { DropControlList, 0, [](ScriptView& view, int) { view.DropList(SelectionBar::List::objects); } },
    { DropScriptList, 0, [](ScriptView& view, int) { view.DropList(SelectionBar::List::scripts); } },
    { DropAncestorList, nothingShown,
        [](ScriptView& view, int) { view.DropList(SelectionBar::List::levels); } },
    { GoToInstanceVariables, isReadOnly | isFunctionObject,
        [](ScriptView& view, int) { view.ShowKind(CodeKind::instanceVariables); } },
    { DeclareInstanceVariables, isReadOnly | isFunctionObject,
        [](ScriptView& view, int) { view.ShowKind(CodeKind::instanceVariables); } },
    { GoToSharedVariables, isReadOnly | isFunctionObject,
        [](ScriptView& view, int) { view.ShowKind(CodeKind::sharedVariables); } },
    { GoToGlobalVariables, isReadOnly | hasNoApplication,
        [](ScriptView& view, int) { view.ShowKind(CodeKind::globalVariables); } },
    { GoToLocalExternals, isReadOnly | isFunctionObject,
        [](ScriptView& view, int) { view.ShowKind(CodeKind::localExternals); } },
    { GoToGlobalExternals, isReadOnly | hasNoApplication,
        [](ScriptView& view, int) { view.ShowKind(CodeKind::globalExternals); } },
    { GoToAncestorScript, nothingShown | hasNoAncestorScript,
        [](ScriptView& view, int) { view.StepToLevel(1); } },
    { GoToDescendantScript, nothingShown | showsNoAncestor,
        [](ScriptView& view, int) { view.StepToLevel(-1); } },
    { BreakpointInsert, cannotWrite | cannotStop,
        [](ScriptView& view, int) { view.GetBreakpoints().Toggle(); }, hasNoBreakpoint },
    { BreakpointEnable, cannotWrite | cannotStop | hasNoBreakpoint,
        [](ScriptView& view, int) { view.GetBreakpoints().ToggleOn(); }, hasNoBreakpoint | breakpointIsOff },
    { ExtendAncestor, cannotWrite | hasNoText | cannotExtend,
        [](ScriptView& view, int) { view.ToggleExtending(); }, extendsAncestor },
};

std::span<ScriptCommand const> CommandsOf(ScriptCommandGroup group)
{
    return group == ScriptCommandGroup::edit ? std::span<ScriptCommand const>(editCommands) : scriptCommands;
}

}

void AddScriptStates(ScriptCommandGroup group, unsigned facts, CommandStateTable& table)
{
    for (auto const& command : CommandsOf(group)) {
        bool const isOn = !(command.obstacles & facts);
        if (command.mark)
            table.Add(command.id, isOn, command.mark & facts);
        else
            table.Add(command.id, isOn);
    }
}

bool RunScriptCommand(ScriptCommandGroup group, int id, unsigned facts, ScriptView& view)
{
    auto const commands = CommandsOf(group);
    auto const command = std::ranges::find(commands, id, &ScriptCommand::id);
    if (command == commands.end())
        return false;
    if (!(command->obstacles & facts))
        command->run(view, id);
    return true;
}
