#include "script/ScriptView.h"

#include "foundation/CommandMarks.h"
#include "platform/development/CommandIds.h"
#include "platform/development/Environment.h"
#include "platform/development/FieldCommands.h"
#include "platform/development/LayoutManager.h"
#include "platform/development/UndoManager.h"
#include "platform/runtime/Classes.h"
#include "platform/runtime/PrototypeTexts.h"
#include "platform/runtime/Scripts.h"
#include "platform/runtime/TypeCodes.h"
#include "platform/system/FrameCommands.h"
#include "platform/system/UserMessages.h"
#include "platform/windows/Clipboard.h"
#include "platform/windows/Menus.h"
#include "platform/windows/Painting.h"
#include "resources/MenuIds.h"
#include "resources/TextIds.h"
#include "script/ScriptCommands.h"
#include "script/ScriptFile.h"
#include "script/ScriptHost.h"
#include "script/ScriptOptions.h"
#include "script/ScriptTitles.h"
#include "script/StatementFrames.h"
#include "surface/ContextMenu.h"
#include "surface/PainterRecord.h"
#include "symbols/ScriptChangeUnit.h"
#include "symbols/SymbolAttributeServer.h"

#include <algorithm>

namespace {

constexpr char const* CodeOf(SelectionBar::Shows what)
{
    return what == SelectionBar::Shows::everything ? "WSS" : "WSV";
}

constexpr ViewKind kindOfView(char const* code)
{
    return { .code = code, .title = TextId::ScriptCaption, .background = COLOR_BTNFACE };
}

// Only what is on in the table can be chosen.
void GreyMenu(Menu menu, CommandStateTable const& table)
{
    for (int i = 0; i < GetMenuItemCount(menu); ++i) {
        if (Menu const popup = GetSubMenu(menu, i)) {
            GreyMenu(popup, table);
            continue;
        }
        auto const state
            = std::ranges::find(table.states, GetMenuItemID(menu, i), &CommandStateTable::Entry::command);
        bool const isOn = state != table.states.end() && state->state & CommandStateTable::Enabled;
        EnableMenuItem(menu, i, MF_BYPOSITION | (isOn ? MF_ENABLED : MF_GRAYED));
    }
}

bool IsDeleted(Runtime& runtime, ClassRef object)
{
    return vmGetClassName(runtime, object).starts_with(deletedMark);
}

}

ScriptView::ScriptView(ServiceRegistry& services, ViewFrame& pane, SelectionBar::Shows what)
    : ViewBase(services, pane, kindOfView(CodeOf(what)))
    , shows(what)
    , environment(*services.GetService<Environment>())
    , history(services, CodeOf(what))
{
}

// Window

void ScriptView::OnCreate()
{
    editor = scrCreateEditor(window);
    if (!editor)
        return;
    ReadSettings();
    auto const self = shared_from_this();
    ScriptContextSink& chooser = *this;
    bar = std::make_unique<SelectionBar>(self, window, environment, chooser, shows);
    errors = std::make_unique<ErrorPane>(self, window, *editor);
    if (!*bar || !*errors)
        return;
    bool const showsScripts = shows == SelectionBar::Shows::everything;
    PrototypeSink& declarer = *this;
    if (showsScripts)
        prototype = std::make_unique<PrototypeView>(self, window, site, declarer);
    panes = std::make_unique<ScriptPanes>(window, showsScripts, [this] { Arrange(); });
    editor->SetNotifySink(this);
    breakpoints = std::make_unique<Breakpoints>(environment, *editor, window);
    shown = std::make_unique<ShownScript>(environment, *editor);
    completion = std::make_unique<RevoRarade>(self, window, environment, *shown, *editor);
    if (auto* const service = site.GetService<DragService>())
        service->RegisterDropTarget(window, *this);
    if (!showsScripts)
        LeaveScripts();
    Load(FindPlace(PaintedObject(), showsScripts ? CodeKind::event : CodeKind::instanceVariables));
}

void ScriptView::OnDestroy()
{
    if (!shown)
        return;
    editor->SetNotifySink(nullptr);
    if (auto* const service = site.GetService<DragService>())
        service->RevokeDropTarget(window);
}

LRESULT ScriptView::WindowProc(unsigned message, WPARAM wParam, LPARAM lParam)
{
    if (auto const answer = shown ? AnswerHost(*this, message, wParam, lParam) : std::nullopt)
        return *answer;
    if (!shown) {
        auto const result = ViewBase::WindowProc(message, wParam, lParam);
        return message == WM_CREATE && !shown ? -1 : result; // -1: one of the windows within is missing
    }
    switch (message) {
    case WM_SIZE:
        Arrange();
        return 0;
    case WM_PAINT:
        Paint();
        return 0;
    case WM_SETFOCUS:
        SetFocus(editor->GetWindow());
        return 0;
    case WM_SETCURSOR:
        if (Window(wParam) == window && panes->SetPointer(ScreenToClient(window, GetCursorPos())))
            return 1;
        break;
    case WM_LBUTTONDOWN:
        if (panes->Press(PointOf(lParam)))
            return 0;
        break;
    }
    return ViewBase::WindowProc(message, wParam, lParam);
}

void ScriptView::Arrange()
{
    auto const client = GetClientRect(window);
    if (client.IsEmpty())
        return;
    int const height
        = bar->Arrange({ client.left, client.top, client.right - panes->ButtonsWidth(), client.bottom });
    auto const& places = panes->Fit(height);
    editor->SetEditorRect(places.editor);
    if (prototype && !places.prototype.IsEmpty())
        prototype->Arrange(places.prototype);
    else if (prototype)
        prototype->Hide();
    if (panes->shares.areErrorsShown)
        errors->Arrange(places.errors);
    else
        errors->Hide();
}

void ScriptView::Paint()
{
    PaintStruct paint;
    panes->Paint(BeginPaint(window, paint));
    EndPaint(window, paint);
}

std::string ScriptView::GetLayoutString() const
{
    auto shares = panes->shares;
    shares.areLabelsShown = !prototype || prototype->HasLabels();
    return shares.Write();
}

void ScriptView::SetLayoutString(std::string_view text)
{
    panes->shares.Read(text);
    if (prototype)
        prototype->ShowLabels(panes->shares.areLabelsShown);
    Arrange();
}

// Scripts

ClassRef ScriptView::PaintedObject() const
{
    auto const* const painter = site.GetService<PainterRecord>();
    return painter && painter->mainObject ? painter->mainObject->GetClassRef() : ClassRef();
}

// What belongs to the application is reached from every object. A function has no events, and what has no
// events has declarations.
ScriptPlace ScriptView::FindPlace(ClassRef object, CodeKind kind, ScriptId script) const
{
    auto& runtime = environment.runtime;
    bool const isFunction = object && vmGetSystemType(runtime, object) == SystemType::FunctionObject;
    if (isFunction && kind == CodeKind::event)
        kind = CodeKind::function;
    else if (isFunction && kind == CodeKind::instanceVariables)
        kind = CodeKind::globalVariables;
    return shown->DefaultScript(PlaceOf(runtime, object, kind, script));
}

bool ScriptView::ShowScript(ScriptPlace const& wanted)
{
    return (wanted == shown->Place() && !shown->Ancestor()) || ShowLevel(wanted, {});
}

bool ScriptView::ShowLevel(ScriptPlace const& wanted, ClassRef ancestor)
{
    if (!Commit())
        return false;
    Load(wanted, ancestor);
    return true;
}

void ScriptView::Load(ScriptPlace const& place, ClassRef ancestor)
{
    shown->Load(place, ancestor);
    auto const* const undo = site.GetService<UndoManager>();
    auto const kept = std::ranges::find_if(unsaved, [&](Unsaved const& each) {
        return each.place == place && (!each.isForUndo || (undo && undo->IsReplaying()));
    });
    if (kept != unsaved.end() && !ancestor) {
        editor->SetText(kept->text);
        editor->SetModified(true);
        unsaved.erase(kept);
    }
    history.EndTyping();
    breakpoints->Show(ancestor ? ancestor : place.object, place.script);
    panes->ShowErrors(false);
    ShowPlace();
}

void ScriptView::ShowPlace()
{
    auto const place = shown->Place();
    bar->Show(place, shown->Ancestor());
    bool const hasPrototype = prototype && !IsDeclaration(place.kind);
    if (prototype && !shown->IsNew())
        prototype->Show(hasPrototype && !shown->Ancestor() ? place : ScriptPlace { place.object });
    if (std::exchange(panes->hasPrototype, hasPrototype) != hasPrototype)
        Arrange();
    ShowTitle();
    sysUpdateCommandStates(environment, window);
}

void ScriptView::ShowTitle()
{
    auto const place = shown->Place();
    auto next = shown->IsOpen() && !shown->IsNew() ? GetScriptTitle(environment.runtime, place)
                                                   : LoadString(TextId::ScriptCaption);
    if (shown->Ancestor())
        next += LoadString(TextId::AncestorScriptMark);
    if (next == title)
        return;
    title = std::move(next);
    frame.SetTitle(title);
    frame.SetShortTitle(shown->IsOpen() ? GetScriptName(environment.runtime, place) : title);
}

bool ScriptView::Compile()
{
    bool const isGood = shown->Compile(messages);
    std::erase_if(messages, [&](CompilerMessage const& each) { return !settings.Shows(each.kind); });
    return isGood;
}

bool ScriptView::CommitQuietly()
{
    if (!editor->IsModified())
        return true;
    if (shown->IsNew())
        return false;
    if (!Compile())
        return false;
    auto const place = shown->Place();
    bool const hadText = !shown->StoredText().empty();
    if (!shown->Store())
        return false;
    if (hadText != !shown->StoredText().empty() || IsDeclaration(place.kind))
        TellOfChange(place);
    return true;
}

// There is a script more or less, or variables are declared.
void ScriptView::TellOfChange(ScriptPlace const& place)
{
    if (auto* const server = site.GetService<SymbolAttributeServer>()) {
        server->ForgetRoutines();
        if (auto const type = server->GetClassType(OwnerOf(environment, place)))
            type->SetVariablesLoaded(false);
    }
    if (auto const* const list = KindOf(place).list)
        Notify(NotifyCode::RefreshList, ListRefresh { list, place.object });
}

bool ScriptView::CommitPrototype()
{
    if (!prototype)
        return true;
    bool const isRight = prototype->Commit();
    if (!shown->IsNew() || (isRight && !editor->HasText()))
        return isRight;
    if (isRight)
        sysShowMessage(environment, TextId::PrototypeNeeded, MessageSource::activeView);
    if (sysMessageBox(environment, window, LoadString(TextId::ScriptCaption), MB_YESNO | MB_ICONQUESTION,
            TextId::DiscardIncompleteScript)
        != IDYES)
        return false;
    auto const place = shown->Place();
    Load(FindPlace(place.object, place.kind));
    return true;
}

bool ScriptView::Commit()
{
    if (!CommitPrototype())
        return false;
    if (CommitQuietly())
        return true;
    ShowMistake();
    return false;
}

void ScriptView::ShowMistake()
{
    ActivateAndShow();
    errors->SetMessages(messages);
    panes->ShowErrors(true);
    auto const first = std::ranges::find(messages, MessageKind::error, &CompilerMessage::kind);
    if (first != messages.end())
        editor->GoTo(static_cast<std::size_t>(std::max(first->line, 1) - 1));
    SetFocus(editor->GetWindow());
}

bool ScriptView::QueryCloseView()
{
    if (prototype && FindFacts() & isFunctionObject) {
        sysShowMessage(environment, TextId::ScriptViewStays, MessageSource::activeView);
        return false;
    }
    return Commit()
        || (!shown->IsNew()
            && sysMessageBox(environment, window, LoadString(TextId::ScriptCaption),
                   MB_YESNO | MB_ICONQUESTION, TextId::DiscardScript)
                == IDYES);
}

// Notifications

Answer ScriptView::OnNotify(NotifyCode code, Notice notice)
{
    if (!shown)
        return ViewBase::OnNotify(code, notice);
    switch (code) {
    case NotifyCode::OpenScript:
        return OpenScript(notice.As<ScriptLocation>());
    case NotifyCode::StartNew:
        if (!prototype || notice.As<NewScript>().viewCode != "WSP")
            return Answer::none;
        StartNew(notice.As<NewScript>().kind);
        return Answer::handled;
    case NotifyCode::StartDuplicate:
        if (!prototype || notice.As<std::string>() != "WSP")
            return Answer::none;
        Duplicate();
        return Answer::handled;
    case NotifyCode::IsOpenElsewhere: {
        auto& location = notice.As<ScriptLocation>();
        if (!shown->IsOpen() || shown->IsNew() || shown->Ancestor()
            || shown->Place()
                != PlaceOf(environment.runtime, location.object, location.kind, location.script))
            return Answer::none;
        location.viewCode = GetViewCode();
        if (!location.quiet)
            sysShowMessage(environment, TextId::ScriptIsOpen, MessageSource::otherView);
        ActivateAndShow();
        return Answer::handled;
    }
    case NotifyCode::GoToLine:
        if (!IsCurrentScriptView())
            return Answer::none;
        editor->GoTo(static_cast<std::size_t>(std::max(notice.As<int>(), 0)));
        return Answer::handled;
    case NotifyCode::EndTyping:
    case NotifyCode::BeforeUndo:
        if (prototype)
            std::ignore = prototype->Commit();
        history.EndTyping();
        return Answer::none;
    case NotifyCode::OpenDropDown:
        if (!IsCurrentScriptView())
            return Answer::none;
        DropList(notice.As<int>() == CommandId::DropBarList1  ? SelectionBar::List::objects
                : notice.As<int>() == CommandId::DropBarList2 ? SelectionBar::List::scripts
                                                              : SelectionBar::List::levels);
        return Answer::handled;
    case NotifyCode::DescribeHeldObject:
        if (GetViewState().active && shown->IsOpen())
            DescribePlace(notice.As<PainterOpenRequest>());
        return Answer::none;
    case NotifyCode::CompletionOptionsChanged:
        completion->ReadSettings();
        return Answer::none;
    case NotifyCode::EditorSettingsChanged:
        ReadSettings();
        return Answer::none;
    case NotifyCode::MakeOptionsPage:
        return MakeOptionsPage(notice.As<OptionsPage>());
    case NotifyCode::AskObject:
        if (!GetViewState().active)
            return Answer::none;
        notice.As<ClassRef>() = shown->Place().object;
        return Answer::handled;
    case NotifyCode::LineMarkChanged:
        breakpoints->Follow(notice.As<LineMarkChange>());
        return Answer::none;
    case NotifyCode::PrototypeApplied:
        FollowPrototype(notice.As<AppliedPrototype>());
        return Answer::none;
    case NotifyCode::ScriptDeleted:
        LeaveDeleted(notice.As<ScriptLocation>());
        return Answer::none;
    case NotifyCode::NamesChanged:
    case NotifyCode::NonVisualsChanged:
        FollowObject();
        return Answer::none;
    case NotifyCode::BeforeSave:
        return LeaveForSave(notice.As<SaveNotice>());
    case NotifyCode::AfterSave:
        FollowSave(notice.As<SaveNotice>());
        return Answer::none;
    case NotifyCode::LayoutChanging:
        if (Commit())
            return Answer::none;
        sysShowMessage(environment, TextId::ScriptHoldsLayout, MessageSource::otherView);
        return Answer::refused;
    case NotifyCode::ViewActivated:
    case NotifyCode::CommitEdits:
        if (prototype)
            std::ignore = prototype->Commit();
        CommitQuietly();
        break;
    default:
        break;
    }
    return ViewBase::OnNotify(code, notice);
}

// Declarations are for the script view that was used last, events and functions for the one that has all.
Answer ScriptView::OpenScript(ScriptLocation const& location)
{
    bool const isForThis
        = IsDeclaration(location.kind) ? IsCurrentScriptView() : shows == SelectionBar::Shows::everything;
    if (location.viewCode != "WSS" || location.kind == CodeKind::structure || !isForThis)
        return Answer::none;
    Open(FindPlace(location.object, location.kind, location.script), location.quiet);
    return Answer::handled;
}

bool ScriptView::Open(ScriptPlace const& place, bool isQuiet)
{
    ScriptLocation elsewhere { .object = place.object,
        .script = place.script,
        .kind = place.kind,
        .viewCode = "WSS",
        .quiet = isQuiet };
    if (Notify(NotifyCode::IsOpenElsewhere, &elsewhere) == Answer::handled)
        return false;
    if (!CanOverride(place)) {
        sysShowMessage(environment, TextId::VariableListNotOverridden, MessageSource::otherView);
        return false;
    }
    if (!ShowScript(place))
        return false;
    if (!isQuiet)
        ActivateAndShow();
    return true;
}

// A function with "..." can only be called.
bool ScriptView::CanOverride(ScriptPlace const& place) const
{
    auto const wanted = vmGetScriptPrototype(environment.runtime, place.object, place.script);
    return place.kind != CodeKind::function || !wanted.inherited
        || std::ranges::count(wanted.arguments, Passing::variableList, &Argument::passing) == 0;
}

// For the object that the developer is busy with, wherever that is shown.
void ScriptView::StartNew(CodeKind kind)
{
    auto object = shown->Place().object;
    if (!GetViewState().active)
        Notify(NotifyCode::AskObject, &object);
    auto const place = PlaceOf(environment.runtime, object ? object : PaintedObject(), kind);
    if (place.object && Commit())
        StartDeclaring(place, { .returnType = kind == CodeKind::function ? "integer" : "" }, {});
}

void ScriptView::Duplicate()
{
    auto const place = shown->Place();
    if (place.script == noScript || !Commit())
        return;
    auto copy = vmGetScriptPrototype(environment.runtime, place.object, place.script);
    copy.name.clear();
    copy.inherited = false;
    StartDeclaring(place, copy, std::string(editor->GetText()));
}

void ScriptView::StartDeclaring(
    ScriptPlace const& place, ScriptPrototype const& first, std::string const& text)
{
    shown->StartNew(place, text);
    ActivateAndShow();
    panes->ShowErrors(false);
    panes->ShowPrototype(true);
    ShowPlace();
    prototype->StartNew(place, first);
}

void ScriptView::DeleteShown()
{
    auto const place = shown->Place();
    CommitQuietly(); // so that Undo brings all of it back
    if (DeleteScript(site, place.object, place.script))
        StartNew(place.kind);
}

// What was typed before there was a script to type it in is a step of its own.
void ScriptView::OnDeclared(ScriptId id)
{
    shown->Redeclare(id);
    prototype->FollowDeclaration(id);
    history.EndTyping();
    if (editor->HasText())
        history.Add(shown->Place(), { .inserted = editor->GetText() });
    breakpoints->Show(shown->Place().object, id);
    ShowPlace();
}

// So that the shell can come back to the same line.
void ScriptView::DescribePlace(PainterOpenRequest& request) const
{
    auto& runtime = environment.runtime;
    auto const place = shown->Place();
    request.attached["line"] = std::to_string(editor->GetCaretLine().line + 1);
    if (place.kind == CodeKind::instanceVariables)
        request.attached["view"] = "INSTANCE";
    if (place.kind == CodeKind::function)
        request.attached["function"]
            = libFormatPrototype(vmGetScriptPrototype(runtime, place.object, place.script));
    if (place.kind != CodeKind::event)
        return;
    request.attached["event"] = vmGetScriptName(runtime, place.object, place.script);
    if (place.object != PaintedObject())
        request.attached["control"] = vmGetClassName(runtime, place.object);
}

// Its object may have another name, or be deleted and come back: then the text is there again, right or
// wrong.
void ScriptView::FollowObject()
{
    auto const place = shown->Place();
    if (shown->IsOpen() && IsDeleted(environment.runtime, place.object)) {
        if (editor->IsModified())
            unsaved.push_back({ place, editor->GetText() });
        lost = place;
        Load({});
    } else if (!shown->IsOpen() && lost.object && !IsDeleted(environment.runtime, lost.object)) {
        Load(std::exchange(lost, {}));
    } else {
        bar->Refresh();
        ShowTitle();
    }
}

void ScriptView::FollowPrototype(AppliedPrototype const& applied)
{
    auto const place = shown->Place();
    if (applied.object != place.object || IsDeclaration(place.kind))
        return;
    if (applied.previous == noScript || applied.previous != place.script)
        return bar->Refresh();
    shown->Redeclare(applied.script);
    if (prototype)
        prototype->FollowDeclaration(applied.script);
    ShowPlace();
}

void ScriptView::LeaveDeleted(ScriptLocation const& deleted)
{
    auto const place = shown->Place();
    if (deleted.object != place.object || IsDeclaration(place.kind))
        return;
    if (deleted.script != place.script)
        return bar->Refresh();
    if (editor->IsModified())
        unsaved.push_back({ place, editor->GetText(), true });
    Load({ place.object, noScript, place.kind });
}

void ScriptView::ReadSettings()
{
    auto const before = std::exchange(settings, {});
    settings.Read(environment);
    if (settings.look != before.look)
        editor->SetLook(settings.look);
}

Answer ScriptView::MakeOptionsPage(OptionsPage& asked)
{
    auto* const painter = site.GetService<PainterRecord>();
    if (!IsCurrentScriptView() || !painter)
        return Answer::none;
    asked.made = &optionsPages[asked.page];
    *asked.made = MakeScriptPage(asked.page, *painter);
    return Answer::handled;
}

Answer ScriptView::LeaveForSave(SaveNotice const& notice)
{
    entryBeforeSave = notice.entry;
    return Commit() ? Answer::none : Answer::refused;
}

void ScriptView::FollowSave(SaveNotice const& notice)
{
    breakpoints->FollowSave(entryBeforeSave, notice.entry);
    auto object = shown->Place().object;
    if (object.entry != entryBeforeSave || notice.entry == entryBeforeSave)
        return ShowTitle();
    object.entry = notice.entry;
    unsaved.clear();
    shown->MoveTo(object);
    ShowPlace();
}

// Commands

unsigned ScriptView::FindFacts() const
{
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
    if (!environment.applicationObject)
        found |= hasNoApplication;
    if (!shown->Ancestor())
        found |= showsNoAncestor;
    else
        found |= isReadOnly;
    if (shows == SelectionBar::Shows::declarations)
        found |= hasOnlyDeclarations;
    auto const* const declared = IsDeclaration(place.kind) ? nullptr : prototype.get();
    if (!declared)
        found |= hasNoPrototype;
    if (!declared || !declared->IsOwn() || shown->IsNew())
        found |= isNotOwn;
    if (!declared || !declared->CanAddArgument())
        found |= hasFixedArguments;
    if (!declared || !declared->IsAtArgument())
        found |= isOutsideArguments;
    if (!shown->CanExtend())
        found |= cannotExtend;
    if (shown->ExtendsAncestor())
        found |= extendsAncestor;
    if (!breakpoints->CanHave())
        found |= cannotStop;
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
    if (prototype && !prototype->Commit())
        return;
    if (shown->IsNew()) {
        MessageBeep();
        return sysShowMessage(environment, TextId::PrototypeNeeded, MessageSource::activeView);
    }
    if (!Compile())
        return ShowMistake();
    errors->SetMessages(messages);
    panes->ShowErrors(false); // remarks alone do not need the room
    CommitQuietly();
    auto const count = std::to_string(messages.size());
    OnEditorStatusText("The script has no errors" + (messages.empty() ? "." : ". Remarks: " + count));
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
    editor->Replace({ 0, editor->GetText().size() }, shown->OpenedText());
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
    if (auto const* const painter = site.GetService<PainterRecord>())
        PostMessage(painter->frameWindow, WM_CLOSE);
}

void ScriptView::ShowMenu(ScriptMenu part)
{
    constexpr int pasteSpecial = 3;
    Menu const menu = LoadMenu(MenuId::Script);
    ShowStatesIn(menu);
    Menu shownPart = GetSubMenu(menu, 0);
    if (part != ScriptMenu::whole)
        shownPart = GetSubMenu(shownPart, pasteSpecial);
    if (part >= ScriptMenu::functions)
        shownPart = GetSubMenu(shownPart, static_cast<int>(part) - static_cast<int>(ScriptMenu::functions));
    TrackPopupMenu(shownPart, TPM_RIGHTBUTTON, GetCursorPos(), window);
    DestroyMenu(menu);
}

void ScriptView::ShowKind(CodeKind kind)
{
    auto const object = shown->Place().object;
    Open(FindPlace(object ? object : PaintedObject(), kind), false);
}

void ScriptView::StepToLevel(int steps) { OnLevelChange(FindLevel(steps)); }

void ScriptView::ToggleExtending()
{
    shown->ExtendAncestor(!shown->ExtendsAncestor());
    Notify(NotifyCode::Changed);
}

void ScriptView::ToggleErrors() { panes->ShowErrors(!panes->shares.areErrorsShown); }

void ScriptView::FocusErrors()
{
    panes->ShowErrors(true);
    errors->TakeFocus();
}

void ScriptView::TogglePrototype() { panes->ShowPrototype(!panes->shares.isPrototypeShown); }

void ScriptView::FocusPrototype()
{
    ActivateAndShow();
    panes->ShowPrototype(true);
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
    if (shown->Place().kind == kind)
        DropList(SelectionBar::List::scripts);
}

// What the editor and the bar tell

void ScriptView::OnTextChanged(TextChange const& change)
{
    if (!shown->IsNew())
        history.Add(shown->Place(), change);
    breakpoints->Keep();
    shown->ExtendWhenEmpty();
    completion->OnTyped(change);
    Notify(NotifyCode::Changed);
}

// Another painter may have changed the settings, or what belongs to the application.
void ScriptView::OnEditorActivated()
{
    Activate();
    ReadSettings();
    if (!shown->IsOutdated())
        return;
    Load(ScriptPlace(shown->Place()));
}

void ScriptView::OnSelectionChanged() { sysUpdateCommandStates(environment, window); }

void ScriptView::OnEditorStatusText(std::string_view text)
{
    sysSetStatusText(environment, window, 0, text);
    if (completion)
        completion->OnCaretMoved();
}

// What is right counts at once, for the lists and for other painters.
void ScriptView::OnEditorKillFocus()
{
    history.EndTyping();
    CommitQuietly();
    completion->Close();
}

void ScriptView::OnScriptContextChange(ScriptPlace const& chosen)
{
    if (Open(FindPlace(chosen.object, chosen.kind, chosen.script), false))
        SetFocus(editor->GetWindow());
}

void ScriptView::OnLevelChange(ClassRef level)
{
    auto const place = shown->Place();
    if (ShowLevel(place, level == place.object ? ClassRef() : level))
        SetFocus(editor->GetWindow());
}

void ScriptView::OnSameChosen() { SetFocus(editor->GetWindow()); }
void ScriptView::OnPrototypeTyping(bool isTyping) { Notify(NotifyCode::TypingChanged, &isTyping); }

void ScriptView::OnPrototypeMenu()
{
    Activate();
    bool const isOfObject = !(FindFacts() & isFunctionObject);
    Menu const menu = LoadMenu(isOfObject ? MenuId::EventPrototype : MenuId::FunctionPrototype);
    Menu const popup = GetSubMenu(menu, 0);
    if (auto const state = GetMenuState(popup, CommandId::ScriptDelete, MF_BYCOMMAND))
        ModifyMenu(popup, CommandId::ScriptDelete, MF_BYCOMMAND | *state, CommandId::ScriptDelete,
            LoadString(
                shown->Place().kind == CodeKind::event ? TextId::DeleteEvent : TextId::DeleteFunction));
    GreyContextMenu(*site.GetService<PainterRecord>(), popup);
    if (prototype->HasLabels())
        CheckMenuItem(popup, CommandId::ShowLabels, MF_BYCOMMAND | MF_CHECKED);
    TrackPopupMenu(popup, TPM_RIGHTBUTTON, GetCursorPos(), window);
    DestroyMenu(menu);
}

DropEffect ScriptView::DragOver(Drag const& drag)
{
    return std::holds_alternative<ScriptLocation>(drag.item) ? DropLink : DropNone;
}

void ScriptView::Drop(Drag const& drag)
{
    Activate();
    auto const& location = std::get<ScriptLocation>(drag.item);
    Open(FindPlace(location.object, location.kind, location.script), false);
}

ScriptView* FindCurrentScriptView(ServiceRegistry const& services)
{
    for (auto const* const code : { "WSS", "WSV" })
        if (auto* const panes = services.GetService<LayoutManager>())
            if (auto* const view = dynamic_cast<ScriptView*>(panes->FindView(code));
                view && view->IsCurrent())
                return view;
    return nullptr;
}

Ref<View> CreateScriptViewWSS(ServiceRegistry& services, ViewFrame& frame, Window parent)
{
    return MakeView<ScriptView>(services, frame, parent, SelectionBar::Shows::everything);
}

Ref<View> CreateScriptViewWSV(ServiceRegistry& services, ViewFrame& frame, Window parent)
{
    return MakeView<ScriptView>(services, frame, parent, SelectionBar::Shows::declarations);
}
