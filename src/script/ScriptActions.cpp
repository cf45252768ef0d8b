/*
 * Carries out what a script view offers: it compiles, reverts, opens, duplicates, declares and
 * deletes scripts, and moves between panes, lists and ancestor levels. FindFacts sums up the
 * present state as bits, from which the states of commands are made and with which they are run.
 * Opening goes through Open, which asks the other views first, while a new script goes through
 * StartDeclaring and Declare. Steps that replace the shown script commit it beforehand or write to
 * the history, so the order of calls within a method matters.
 */
#include "script/ScriptView.h"

#include "foundation/CommandMarks.h"
#include "painted/PaintedKind.h"
#include "painted/PainterRecord.h"
#include "platform/catalogue/TypeCodes.h"
#include "platform/development/Environment.h"
#include "platform/development/FieldCommands.h"
#include "platform/development/ViewCodes.h"
#include "platform/runtime/Classes.h"
#include "platform/system/UserMessages.h"
#include "platform/windows/Clipboard.h"
#include "platform/windows/menus/Menus.h"
#include "resources/MenuIds.h"
#include "resources/TextIds.h"
#include "script/ScriptCommands.h"
#include "script/texts/FirstScript.h"
#include "script/texts/ScriptFile.h"
#include "script/texts/StatementFrames.h"
#include "symbols/ScriptChanges.h"

#include <algorithm>

// What can be done in a script view, and the doing of it.

// What the table does not know stays as it is.
static void GreyMenu(Menu menu, CommandStateTable const& table)
{
    // Items are taken by position, since an entry that opens a popup has no command id to look up;
    // the popup is entered instead, and the entry keeps its own state.
    for (int i = 0; i < GetMenuItemCount(menu); ++i) {
        if (Menu const popup = GetSubMenu(menu, i)) {
            GreyMenu(popup, table);
            continue;
        }
        auto const state
            = std::ranges::find(table.states, GetMenuItemID(menu, i), &CommandStateTable::Entry::command);
        if (state != table.states.end())
            EnableMenuItem(menu, i,
                MF_BYPOSITION | (state->state & CommandStateTable::Enabled ? MF_ENABLED : MF_GRAYED));
    }
}

unsigned ScriptView::FindFacts() const
{
    // With all bits set every obstacle holds, so only commands without obstacles stay on. The
    // return also keeps the lines below from using a null shown.
    if (!shown) // the view is about to open, or could not
        return ~0u;
    unsigned found = 0;
    if (!shown->IsOpen())
        found |= nothingShown;
    if (!editor->HasText())
        found |= hasNoText;
    if (!editor->HasSelection())
        found |= hasNoSelection;
    if (!IsClipboardFormatAvailable(CF_TEXT))
        found |= nothingToPaste;
    if (!editor->HasSearchText())
        found |= nothingSought;
    auto const place = shown->Place();
    if (IsDeclaration(place.kind))
        found |= isDeclaration;
    if (place.kind == CodeKind::localExternals || place.kind == CodeKind::globalExternals)
        found |= declaresFunctions;
    if (place.object && vmGetSystemType(environment.runtime, place.object) == SystemType::FunctionObject)
        found |= isFunctionObject;
    if (!OwnerOf(environment, { place.object, noScript, CodeKind::globalVariables }))
        found |= hasNoApplication;
    if (!shown->Ancestor())
        found |= showsNoAncestor;
    else
        found |= isReadOnly;
    if (shows == SelectionBar::Shows::declarations)
        found |= hasOnlyDeclarations;
    // A declaration counts as having no prototype even when the object exists, which sets all four
    // facts that are tested through declared.
    auto const* const declared = IsDeclaration(place.kind) ? nullptr : prototype.get();
    if (!declared)
        found |= hasNoPrototype;
    if (!declared || !declared->IsOwn() || shown->IsNew())
        found |= isNotOwn;
    if (shown->IsNew())
        found |= isUndeclared;
    if (!declared || !declared->CanAddArgument())
        found |= hasFixedArguments;
    if (!declared || !declared->IsAtArgument())
        found |= isOutsideArguments;
    // Whether the script extends its ancestor is asked only when it can, so cannotExtend and
    // extendsAncestor never come together.
    if (!shown->CanExtend() || !HasScriptAbove(environment.runtime, place.object, place.script))
        found |= cannotExtend;
    else if (shown->ExtendsAncestor())
        found |= extendsAncestor;
    if (!breakpoints->CanHave())
        found |= cannotStop;
    // The answer holds two things: empty means there is no breakpoint, and false inside it means
    // one that is switched off.
    if (auto const isOn = breakpoints->AtCaret(); !isOn)
        found |= hasNoBreakpoint;
    else if (!*isOn)
        found |= breakpointIsOff;
    if (!FindLevel(1))
        found |= hasNoAncestorScript;
    return found;
}

// Of the same script, the one that many ancestors above the one that is shown.
ClassRef ScriptView::FindLevel(int steps) const
{
    // Ancestors come later in the list. With three levels and the second shown, a step of 1 gives
    // index 2 and -1 gives index 0, while 2 gives index 3, which is out of range and yields an
    // empty ClassRef.
    auto const levels = FindScriptLevels(environment.runtime, shown->Place());
    auto const now = std::ranges::find(levels, shown->Ancestor() ? shown->Ancestor() : shown->Place().object);
    auto const wanted = now - levels.begin() + steps;
    return wanted >= 0 && wanted < std::ssize(levels) ? levels[static_cast<std::size_t>(wanted)] : ClassRef();
}

void ScriptView::GetEditStates(CommandStateTable& table) const
{
    AddScriptStates(ScriptCommandGroup::edit, FindFacts(), table);
    if (prototype && prototype->HasFocus())
        AddFieldStates(prototype->FocusedEdit(), table);
}

// Two script views serve the same commands: the one that was used last.
void ScriptView::GetMenuStates(CommandStateTable& table) const
{
    if (!IsCurrentScriptView())
        return;
    AddScriptStates(ScriptCommandGroup::script, FindFacts(), table);
}

bool ScriptView::RunEditCommand(int command)
{
    // A prototype field with the focus gets the command first; the script gets it if the field
    // does not take it.
    if (prototype && prototype->HasFocus() && RunFieldCommand(prototype->FocusedEdit(), command))
        return true;
    return RunScriptCommand(ScriptCommandGroup::edit, command, FindFacts(), *this);
}

bool ScriptView::RunMenuCommand(int command)
{
    return IsCurrentScriptView() && RunScriptCommand(ScriptCommandGroup::script, command, FindFacts(), *this);
}

void ScriptView::CompileNow()
{
    // The prototype has to be committed before the script is compiled; if it cannot be, nothing
    // else happens.
    if (prototype && !prototype->Commit())
        return;
    if (shown->IsNew()) {
        MessageBeep();
        return sysShowMessage(environment, TextId::PrototypeNeeded, MessageSource::activeView);
    }
    if (!errors->Compile(*shown))
        return ShowMistake(), errors->GoToFirst();
    panes->ShowErrors(false); // remarks alone do not need the room
    CommitQuietly();
    // A count of 0 ends the message with a full stop; a count of 2 gives "The script has no
    // errors. Remarks: 2".
    auto const count = errors->Count();
    sysSetStatusText(environment, window, 0,
        "The script has no errors" + (count ? ". Remarks: " + std::to_string(count) : "."));
}

void ScriptView::PasteStatement(int command) { PasteFrame(*editor, StatementFrameOf(environment, command)); }

void ScriptView::PasteFile()
{
    if (auto const text = AskForScriptFile(window, shown->Place().kind))
        editor->Insert(*text);
    SetFocus(editor->GetWindow());
}

void ScriptView::Revert()
{
    // This has to come before OpenedText is asked, so that the text put back is the one that holds
    // after the replacement was accepted.
    if (shown->IsReplaced())
        shown->AcceptReplaced();
    ChangeTo(shown->OpenedText());
    // The opened text may differ from the stored one, so the editor can still count as modified
    // after going back.
    editor->SetModified(editor->GetText() != shown->StoredText());
}

void ScriptView::ShowStatesIn(Menu menu) const
{
    CommandStateTable states;
    GetEditStates(states);
    GetMenuStates(states);
    GreyMenu(menu, states);
    for (auto const [command, state] : states.states)
        if (state & (CommandStateTable::Checked | CommandStateTable::Unchecked))
            ShowMark(menu, command, state & CommandStateTable::Checked);
}

int ScriptView::PainterKind() const
{
    auto const* const painter = site.GetService<PainterRecord>();
    return painter ? painter->kind.scriptKind : 0;
}

void ScriptView::ShowHelp() const { sysShowHelp(environment, 0); }

void ScriptView::ClosePainter() const
{
    // The message is posted, not sent, so the frame closes only after the running command has
    // returned to the message loop.
    if (auto const* const painter = site.GetService<PainterRecord>())
        PostMessage(painter->frameWindow, WM_CLOSE);
}

void ScriptView::ShowMenu(ScriptMenu part)
{
    // This is a position in the menu resource, so the submenu has to stay the fourth entry there.
    constexpr int pasteSpecial = 3;
    Menu const menu = LoadMenu(MenuId::Script);
    ShowStatesIn(menu);
    Menu shownPart = GetSubMenu(menu, 0);
    NameDeletion(shownPart);
    if (part != ScriptMenu::whole)
        shownPart = GetSubMenu(shownPart, pasteSpecial);
    // From functions on, the values of ScriptMenu are positions within the paste submenu:
    // functions is 0 and the next one 1. The two orders have to agree.
    if (part >= ScriptMenu::functions)
        shownPart = GetSubMenu(shownPart, static_cast<int>(part) - static_cast<int>(ScriptMenu::functions));
    TrackPopupMenu(shownPart, TPM_RIGHTBUTTON, GetCursorPos(), window);
    DestroyMenu(menu);
}

// A function with "..." can only be called.
static bool CanOverride(Runtime& runtime, ScriptPlace const& place)
{
    // Only an inherited function with a variable list is refused; events, declarations and
    // functions that are not inherited pass.
    auto const wanted = vmGetScriptPrototype(runtime, place.object, place.script);
    return place.kind != CodeKind::function || !wanted.inherited
        || std::ranges::count(wanted.arguments, Passing::variableList, &Argument::passing) == 0;
}

bool ScriptView::Open(ScriptPlace const& place, bool isQuiet)
{
    ScriptLocation elsewhere { .object = place.object,
        .script = place.script,
        .kind = place.kind,
        .viewCode = ViewCode::script,
        .quiet = isQuiet };
    // This is asked before anything changes here: if another view has the script open and handles
    // the call, this one keeps what it shows.
    if (Notify(NotifyCode::IsOpenElsewhere, &elsewhere) == Answer::handled)
        return false;
    if (!CanOverride(environment.runtime, place)) {
        sysShowMessage(environment, TextId::VariableListNotOverridden, MessageSource::otherView);
        return false;
    }
    if (!ShowScript(place))
        return false;
    if (!isQuiet) {
        ActivateAndShow();
        // A new script still needs its declaration, so the keyboard goes to the prototype and not
        // to the text.
        if (shown->IsNew())
            prototype->TakeFocus();
        else
            SetFocus(editor->GetWindow());
    }
    return true;
}

void ScriptView::ShowKind(CodeKind kind)
{
    auto const object = shown->Place().object;
    Open(FindFirstScript(environment.runtime, object ? object : PaintedObject(), kind), false);
}

void ScriptView::StepToLevel(int steps) { OnLevelChange(FindLevel(steps)); }

void ScriptView::ToggleExtending()
{
    // The value is read before the switch, as the history entry needs both sides; its list of text
    // changes is empty because the text stays.
    bool const before = shown->ExtendsAncestor();
    history.Add(shown->Place(), { {}, before, !before }, editor->GetText());
    ExtendAncestor(!before);
}

void ScriptView::ExtendAncestor(bool on)
{
    if (on == shown->ExtendsAncestor())
        return;
    shown->ExtendAncestor(on);
    Notify(NotifyCode::Changed);
}

void ScriptView::ToggleErrors() { panes->ShowErrors(!panes->shares.areErrorsShown); }

void ScriptView::FocusErrors()
{
    panes->ShowErrors(true);
    errors->pane.TakeFocus();
}

void ScriptView::TogglePrototype() { panes->TogglePrototype(); }

void ScriptView::FocusPrototype()
{
    ActivateAndShow();
    panes->OpenPrototype();
    prototype->TakeFocus();
}

void ScriptView::DropList(SelectionBar::List list)
{
    ActivateAndShow();
    bar->OpenDropDown(list);
}

void ScriptView::DropScripts(CodeKind kind)
{
    if (shown->Place().kind != kind)
        ShowKind(kind);
    // Opening the other kind can fail, for instance when another view has it, so the place is
    // looked at again before the list drops.
    if (shown->Place().kind == kind)
        DropList(SelectionBar::List::scripts);
}

// For the object that the developer is busy with, wherever that is shown.
void ScriptView::StartNew(CodeKind kind)
{
    auto object = shown->Place().object;
    // The object is passed by address so that whoever answers can put in its own; if none results,
    // PaintedObject is used.
    if (!GetViewState().active)
        Notify(NotifyCode::AskObject, &object);
    StartNewAt(PlaceOf(environment.runtime, object ? object : PaintedObject(), kind));
}

void ScriptView::StartNewAt(ScriptPlace const& place)
{
    if (place.object && Commit())
        StartDeclaring(place, FirstPrototype(place.kind), {});
}

void ScriptView::Duplicate()
{
    auto const place = shown->Place();
    if (place.script == noScript || !Commit())
        return;
    // The copy starts without a name and as not inherited, so that it is declared as a script in
    // its own right.
    auto copy = vmGetScriptPrototype(environment.runtime, place.object, place.script);
    copy.name.clear();
    copy.inherited = false;
    StartDeclaring(place, copy, std::string(editor->GetText()));
    // The place is asked again, since the history entry belongs to the new script and not to the
    // one copied. The whole text counts as inserted.
    history.Add(shown->Place(), { { .inserted = editor->GetText() } }, editor->GetText());
    prototype->FocusName();
}

void ScriptView::StartDeclaring(
    ScriptPlace const& place, ScriptPrototype const& first, std::string const& text)
{
    ActivateAndShow();
    Declare(place, first, text);
    prototype->TakeFocus();
}

void ScriptView::Declare(ScriptPlace const& place, ScriptPrototype const& first, std::string const& text)
{
    // Declare leaves the focus alone; StartDeclaring activates the view before it and moves the
    // keyboard after it.
    shown->StartNew(place, text);
    panes->ShowErrors(false);
    panes->OpenPrototype();
    ShowPlace();
    prototype->StartNew(place, first);
}

void ScriptView::DeleteShown()
{
    // The place is kept as a copy because its kind is needed after the script is gone. If
    // DeleteScript returns false, the view stays as it is.
    auto const place = shown->Place();
    CommitQuietly(); // so that Undo brings all of it back
    if (DeleteScript(site, place.object, place.script))
        StartNew(place.kind);
}
