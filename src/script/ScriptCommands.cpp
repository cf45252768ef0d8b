/*
 * Holds the commands of a script view as two tables, one for editing and one for the script menu,
 * and decides from them which are on, which are marked and what each does. FindFacts turns the
 * state of the view into a set of bits. AddScriptStates compares these with the obstacles and the
 * mark of each row, and RunScriptCommand looks up a row by its id and calls its function. A new
 * command thus needs a row, and a new condition needs a bit in ScriptFact and an entry in
 * FindFacts.
 */
#include "script/ScriptCommands.h"

#include "platform/development/CommandIds.h"
#include "platform/development/Environment.h"
#include "platform/runtime/Orphans.h"
#include "platform/system/UserMessages.h"
#include "platform/windows/Clipboard.h"
#include "platform/windows/Input.h"
#include "script/ScriptMenus.h"
#include "script/ScriptView.h"
#include "script/completion/PasteLists.h"
#include "script/texts/ScriptFile.h"
#include "script/texts/StatementFrames.h"

#include <algorithm>
#include <span>

using namespace CommandId;

namespace {

// What the states of commands depend on.
enum ScriptFact : unsigned {
    // Each fact is one bit, so that a row can combine several with |. Most are worded as what is
    // lacking, because rows list what stands in the way.
    nothingShown = 1 << 0, // no script is open
    isReadOnly = 1 << 1,
    hasNoText = 1 << 2,
    hasNoSelection = 1 << 3,
    nothingToPaste = 1 << 4,
    nothingSought = 1 << 5,
    isDeclaration = 1 << 6,
    isFunctionObject = 1 << 7, // it has no declarations of its own
    hasNoApplication = 1 << 8, // and so no global ones
    hasNoAncestorScript = 1 << 9,
    showsNoAncestor = 1 << 10,
    cannotExtend = 1 << 11, // no ancestor's script can come first
    extendsAncestor = 1 << 12,
    cannotStop = 1 << 13, // no breakpoint can be in the line
    hasNoBreakpoint = 1 << 14,
    breakpointIsOff = 1 << 15,
    hasOnlyDeclarations = 1 << 16, // the view
    hasNoPrototype = 1 << 17,
    // An inherited script that vmIsOrphan reports does not count as this, which leaves
    // ScriptDelete on for it.
    isNotOwn = 1 << 18, // an ancestor declares it, or nobody yet
    hasFixedArguments = 1 << 19, // or they are not in sight
    isOutsideArguments = 1 << 20, // the keyboard is not at one of them
    declaresFunctions = 1 << 21, // of other libraries
    isUndeclared = 1 << 22, // what it belongs to has no name yet
    hasNoGlobals = 1 << 23, // to be pasted, and so on
    hasNoShared = 1 << 24,
    hasNoInstances = 1 << 25,
    hasNoArguments = 1 << 26,
    hasNoObjects = 1 << 27,
    hasNoFunctions = 1 << 28, // to go to
};

unsigned FindFacts(ScriptView const& view)
{
    // This has to come before Script().Shown() is used. With all bits set, just the rows with 0
    // obstacles stay on, such as FocusScript and ViewClose.
    if (!view.HasScript()) // it is about to open, or could not
        return ~0u;
    auto& runtime = view.environment.runtime;
    auto const& editor = view.GetEditor();
    auto const& shown = view.Script().Shown();
    auto const& breakpoints = view.Script().breakpoints;
    auto const place = shown.Place();
    // Declarations get a null pointer here even if the desk has a prototype, so every fact about
    // prototypes below treats them alike.
    auto const* const prototype = IsDeclaration(place.kind) ? nullptr : view.Desk().prototype.get();
    // It is kept because two facts read it: whether there is a breakpoint at all, and whether the
    // one there is switched on.
    auto const breakpoint = breakpoints.AtCaret();
    // The paste commands themselves serve as the key for the kind of names, so a fact and its row
    // ask about the same list.
    auto const has = [&](int command) { return HasNamesToPaste(view.environment, shown, command); };
    // Both are needed: the script must be of a sort that can extend, and an ancestor must have a
    // script to come first.
    bool const canExtend = shown.CanExtend() && HasScriptAbove(runtime, place.object, place.script);
    // Every entry is worked out on each call, whatever the others give. An entry that uses
    // prototype or breakpoint therefore tests it for null first within its own expression, and a
    // new entry has to do the same.
    std::pair<unsigned, bool> const facts[] = {
        { nothingShown, !shown.IsOpen() },
        { isReadOnly, static_cast<bool>(shown.Ancestor()) },
        { hasNoText, !editor.HasText() },
        { hasNoSelection, !editor.HasSelection() },
        { nothingToPaste, !IsClipboardFormatAvailable(CF_TEXT) },
        { nothingSought, !editor.HasSearchText() },
        { isDeclaration, IsDeclaration(place.kind) },
        { isFunctionObject, IsFunctionObject(runtime, place.object) },
        { hasNoApplication,
            !OwnerOf(view.environment, { place.object, noScript, CodeKind::globalVariables }) },
        { hasNoAncestorScript, !shown.Level(1) },
        { showsNoAncestor, !shown.Ancestor() },
        { cannotExtend, !canExtend },
        { extendsAncestor, canExtend && shown.ExtendsAncestor() },
        { cannotStop, !breakpoints.CanHave() },
        { hasNoBreakpoint, !breakpoint },
        { breakpointIsOff, breakpoint && !*breakpoint },
        { hasOnlyDeclarations, view.Desk().HasOnlyDeclarations() },
        { hasNoPrototype, !prototype },
        { isNotOwn,
            !prototype || shown.IsNew()
                || (!prototype->IsOwn() && !vmIsOrphan(runtime, place.object, place.script)) },
        { hasFixedArguments,
            !prototype || !prototype->CanAddArgument() || !view.Desk().panes.IsPrototypeOpen() },
        { isOutsideArguments, !prototype || !prototype->IsAtArgument() },
        { declaresFunctions,
            place.kind == CodeKind::localExternals || place.kind == CodeKind::globalExternals },
        { isUndeclared, shown.IsNew() },
        { hasNoGlobals, !has(PasteGlobal) },
        { hasNoShared, !has(PasteShared) },
        { hasNoInstances, !has(PasteInstance) },
        { hasNoArguments, !has(PasteArgument) },
        { hasNoObjects, !has(PasteObject) },
        { hasNoFunctions,
            vmGetFunctionTable(runtime, PlaceOf(runtime, place.object, CodeKind::function).object).empty() },
    };
    // Facts that are true are joined into one number: with hasNoSelection (8) and nothingToPaste
    // (16) alone, found is 24.
    unsigned found = 0;
    for (auto const& [fact, isTrue] : facts)
        found |= isTrue ? fact : 0;
    return found;
}

// One row of a table. The id is the key, so it may stand only once within a table: the search
// takes the first match.
struct ScriptCommand {
    int id;
    unsigned obstacles; // any of these facts, and it is off
    // A plain function pointer, so a lambda in the tables cannot capture anything; all it needs
    // comes through the view and the command id.
    void (*run)(ScriptView&, int command);
    unsigned mark = 0; // it shows whether one of these is true; 0: it has no mark
};

// The sum is 1 | 2 = 3: text can be changed only in an open script that belongs to the shown
// object and not to an ancestor.
constexpr unsigned cannotWrite = nothingShown | isReadOnly;
// Statements have no place among declarations, so this adds isDeclaration: 3 | 64 = 67.
constexpr unsigned cannotState = cannotWrite | isDeclaration;
// Cursors and procedures may be declared among variables, so isDeclaration is left out, and only
// the declarations of external functions are ruled out.
constexpr unsigned cannotDeclareSql = cannotWrite | declaresFunctions;

void Focus(ScriptView& view, int) { SetFocus(view.GetEditor().GetWindow()); }

// The command id picks the frame, which lets all the template and SQL rows share this one
// function.
void Paste(ScriptView& view, int command)
{
    PasteFrame(view.GetEditor(), StatementFrameOf(view.environment, command));
}

void FindNext(ScriptView& view, int)
{
    // The search itself reports nothing to the developer, so a miss is told here.
    if (!view.GetEditor().FindNext())
        sysShowRefusal(view.environment, "The script has no such text.");
}

void GoToNextMarker(ScriptView& view, int)
{
    if (!SelectNextMarker(view.GetEditor()))
        sysShowRefusal(view.environment, "No marker follows.");
}

template<ScriptMenu part>
void ShowMenu(ScriptView& view, int)
{
    // The part is a template argument because run has no room for another parameter; each part
    // becomes a function of its own that fits the table.
    ShowScriptMenu(view, part, GetCursorPos());
}

void PasteFile(ScriptView& view, int)
{
    if (auto const text = AskForScriptFile(view.GetViewWindow(), view.Script().Shown().Place().kind))
        view.GetEditor().Insert(*text);
    // The focus goes back to the editor even if no file was chosen, since the dialog had taken it.
    SetFocus(view.GetEditor().GetWindow());
}

void ToggleErrors(ScriptView& view, int)
{
    auto& panes = view.Desk().panes;
    // The flag in shares is the state itself, so the command works the same whether the pane was
    // opened by hand or by a compilation.
    panes.ShowErrors(!panes.shares.areErrorsShown);
}

void FocusMistakes(ScriptView& view, int)
{
    view.Desk().panes.ShowErrors(true);
    view.Desk().errors.pane.TakeFocus();
}

void ShowHelp(ScriptView& view, int) { sysShowHelp(view.environment, 0); }

// The id tells the completion which kind of names to offer, as it does in FindFacts.
void PasteName(ScriptView& view, int command) { view.Completion().OpenToPaste(command); }

// Copying needs only an open script and a selection, so it stays on in an ancestor's script, where
// cutting and pasting are off. Pairs such as EditCut and EditCutText are two ids for one action
// and should keep the same obstacles. The rows for arguments use hasFixedArguments, which also
// holds while the prototype pane is closed.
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
        [](ScriptView& view, int) { view.Script().Duplicate(); } },
    { ScriptDelete, hasNoPrototype | isReadOnly | isNotOwn | isFunctionObject,
        [](ScriptView& view, int) { view.DeleteShown(); } },
    { InsertRow, hasFixedArguments, [](ScriptView& view, int) { view.Desk().prototype->AddArgument(); } },
    { InsertParameter, hasFixedArguments,
        [](ScriptView& view, int) { view.Desk().prototype->InsertArgument(); } },
    { DeleteParameter, hasFixedArguments | isOutsideArguments,
        [](ScriptView& view, int) { view.Desk().prototype->DeleteArgument(); } },
    { ShowLabels, hasNoPrototype,
        [](ScriptView& view, int) {
            // The present state is asked from the prototype and turned round, so no second flag
            // has to be kept in step.
            view.Desk().prototype->ShowLabels(!view.Desk().prototype->HasLabels());
        } },
};

// Rows that paste names combine the right to write with the fact that there are names of that
// kind. The rows that go elsewhere, such as GoToEvent, leave out nothingShown, so they can be on
// in a view that has no script open yet. GoToAncestorScript and GoToDescendantScript take a step
// of 1 and -1, and do need an open script. Only the last rows have a mark; ExtendAncestor, for
// one, shows whether extendsAncestor is true.
constexpr ScriptCommand scriptCommands[] = {
    { ScriptFind, nothingShown | hasNoText, [](ScriptView& view, int) { view.GetEditor().Find(); } },
    { ScriptFindNext, nothingShown | hasNoText | nothingSought, FindNext },
    { ScriptReplace, cannotWrite | hasNoText,
        [](ScriptView& view, int) { view.GetEditor().FindAndReplace(); } },
    { GoToLine, nothingShown, [](ScriptView& view, int) { view.GetEditor().GoToLineDialog(); } },
    { ScriptComment, cannotWrite, [](ScriptView& view, int) { view.GetEditor().CommentLines(true); } },
    { ScriptUncomment, cannotWrite, [](ScriptView& view, int) { view.GetEditor().CommentLines(false); } },
    { NextMarker, cannotState | hasNoText, GoToNextMarker },
    { ScriptRevert, nothingShown, [](ScriptView& view, int) { view.Script().Revert(); } },
    { PasteFromFile, cannotWrite, PasteFile },
    { PasteSpecial, cannotWrite, ShowMenu<ScriptMenu::pasteSpecial> },
    { CommandId::PasteStatement, cannotState, ShowMenu<ScriptMenu::statements> },
    { PasteSql, cannotWrite, ShowMenu<ScriptMenu::sql> },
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
    { PasteGlobal, cannotWrite | hasNoGlobals, PasteName },
    { PasteShared, cannotState | hasNoShared, PasteName },
    { PasteInstance, cannotState | hasNoInstances, PasteName },
    { PasteArgument, cannotState | hasNoArguments, PasteName },
    { PasteWindow, cannotWrite, PasteName },
    { PasteObject, cannotState | hasNoObjects, PasteName },
    { PasteBuiltInFunction, cannotWrite, PasteName },
    { PasteUserFunction, cannotWrite | isFunctionObject, PasteName },
    { PasteExternalFunction, cannotWrite, PasteName },
    { CommandId::PasteFunction, cannotWrite, ShowMenu<ScriptMenu::functions> },
    { ScriptCompile, cannotWrite, [](ScriptView& view, int) { view.Script().Compile(); } },
    { FocusScript, 0, Focus },
    { FocusEditor, 0, Focus },
    { ContextHelp, 0, ShowHelp },
    { ScriptContextHelp, 0, ShowHelp },
    { ViewClose, 0, [](ScriptView& view, int) { view.CloseView(); } },
    { ShowPrototype, hasNoPrototype, [](ScriptView& view, int) { view.Desk().panes.TogglePrototype(); } },
    { FocusPrototype, hasNoPrototype, [](ScriptView& view, int) { view.FocusPrototype(); } },
    { ShowErrors, 0, ToggleErrors },
    { FocusErrors, 0, FocusMistakes },
    { GoToControl, isReadOnly | hasOnlyDeclarations,
        [](ScriptView& view, int) { view.DropList(SelectionBar::List::objects); } },
    { GoToEvent, isReadOnly | hasOnlyDeclarations | isFunctionObject,
        [](ScriptView& view, int) { view.DropScripts(CodeKind::event); } },
    { GoToFunction, isReadOnly | hasOnlyDeclarations | isFunctionObject | hasNoFunctions,
        [](ScriptView& view, int) { view.DropScripts(CodeKind::function); } },
    { DropControlList, 0, [](ScriptView& view, int) { view.DropList(SelectionBar::List::objects); } },
    { DropScriptList, 0, [](ScriptView& view, int) { view.DropList(SelectionBar::List::scripts); } },
    { DropAncestorList, nothingShown,
        [](ScriptView& view, int) { view.DropList(SelectionBar::List::levels); } },
    { GoToInstanceVariables, isReadOnly | isFunctionObject,
        [](ScriptView& view, int) { view.OpenKind(CodeKind::instanceVariables); } },
    { DeclareInstanceVariables, isReadOnly | isFunctionObject,
        [](ScriptView& view, int) { view.OpenKind(CodeKind::instanceVariables); } },
    { GoToSharedVariables, isReadOnly | isFunctionObject,
        [](ScriptView& view, int) { view.OpenKind(CodeKind::sharedVariables); } },
    { GoToGlobalVariables, isReadOnly | hasNoApplication,
        [](ScriptView& view, int) { view.OpenKind(CodeKind::globalVariables); } },
    { GoToLocalExternals, isReadOnly | isFunctionObject,
        [](ScriptView& view, int) { view.OpenKind(CodeKind::localExternals); } },
    { GoToGlobalExternals, isReadOnly | hasNoApplication,
        [](ScriptView& view, int) { view.OpenKind(CodeKind::globalExternals); } },
    { GoToAncestorScript, nothingShown | hasNoAncestorScript,
        [](ScriptView& view, int) { view.OpenLevel(view.Script().Shown().Level(1)); } },
    { GoToDescendantScript, nothingShown | showsNoAncestor,
        [](ScriptView& view, int) { view.OpenLevel(view.Script().Shown().Level(-1)); } },
    { BreakpointInsert, cannotWrite | cannotStop,
        [](ScriptView& view, int) { view.Script().breakpoints.Toggle(); }, hasNoBreakpoint },
    { BreakpointEnable, cannotWrite | cannotStop | hasNoBreakpoint,
        [](ScriptView& view, int) { view.Script().breakpoints.ToggleOn(); },
        hasNoBreakpoint | breakpointIsOff },
    { ExtendAncestor, cannotWrite | hasNoText | cannotExtend,
        [](ScriptView& view, int) { view.Script().ToggleExtending(); }, extendsAncestor },
};

std::span<ScriptCommand const> CommandsOf(ScriptCommandGroup group)
{
    // The arrays differ in length and so in type, which is why one side is turned into a span by
    // name. Both arrays are static, so the span stays valid for the caller.
    return group == ScriptCommandGroup::edit ? std::span<ScriptCommand const>(editCommands) : scriptCommands;
}

}

void AddScriptStates(ScriptCommandGroup group, ScriptView const& view, CommandStateTable& table)
{
    // The facts are found once for the whole group, as finding them asks the runtime, the
    // clipboard and the editor.
    auto const facts = FindFacts(view);
    for (auto const& command : CommandsOf(group)) {
        // One shared bit is enough to switch a command off. EditCopy has the obstacles 1 | 8 = 9;
        // without a selection the facts contain 8, 9 & 8 is not 0, and it is off.
        bool const isOn = !(command.obstacles & facts);
        // A row without a mark has to use the shorter call, or its menu item would be treated as
        // one that can be ticked.
        if (command.mark)
            table.Add(command.id, isOn, command.mark & facts);
        else
            table.Add(command.id, isOn);
    }
}

bool RunScriptCommand(ScriptCommandGroup group, int id, ScriptView& view)
{
    auto const commands = CommandsOf(group);
    auto const command = std::ranges::find(commands, id, &ScriptCommand::id);
    // An id from outside this group is not an error: false tells the caller that the command was
    // not taken here.
    if (command == commands.end())
        return false;
    // Edit commands do not bring the view forward. For the others it has to happen before run,
    // which may itself move the focus.
    if (group == ScriptCommandGroup::script && !view.GetViewState().active)
        view.ActivateAndShow(); // the developer sees what is found or changed
    // The id is passed on because Paste and PasteName serve many rows and choose by it.
    command->run(view, id);
    return true;
}
