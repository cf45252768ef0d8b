/*
 * Holds together the window of a script view: it makes the editor, desk, script and completion,
 * routes messages and commands to them, and decides which script is opened. OnCreate builds these
 * parts in order, and script is the sign that all went well, so messages and notices go to the
 * base class until it exists. Opening, starting and deleting go through the edited script, which
 * may keep its text and turn the wish down. Two such views can be open, one for everything and one
 * for declarations; menu commands are run by the one that is current.
 */
#include "script/ScriptView.h"

#include "painted/PainterRecord.h"
#include "platform/development/Environment.h"
#include "platform/development/FieldCommands.h"
#include "platform/development/ViewCodes.h"
#include "platform/development/panes/LayoutManager.h"
#include "platform/system/UserMessages.h"
#include "platform/windows/Input.h"
#include "resources/TextIds.h"
#include "script/ScriptCommands.h"
#include "script/ScriptHost.h"
#include "script/texts/FirstScript.h"
#include "script/texts/ScriptTitles.h"
#include "symbols/ScriptChanges.h"

#include <algorithm>

// The view code made here is what FindCurrentScriptView later searches by, so the two must name
// the same codes.
static constexpr ViewKind KindOfView(SelectionBar::Shows what)
{
    return { .code = what == SelectionBar::Shows::everything ? ViewCode::script : ViewCode::declarations,
        .title = TextId::ScriptCaption,
        .background = COLOR_BTNFACE };
}

// The environment is used without a test, so that service must be registered before a view is
// made.
ScriptView::ScriptView(ServiceRegistry& services, ViewFrame& pane, SelectionBar::Shows what)
    : ViewBase(services, pane, KindOfView(what))
    , environment(*services.GetService<Environment>())
    , shows(what)
{
}

// Window

void ScriptView::OnCreate()
{
    auto* const editor = scrCreateEditor(window);
    // Leaving early keeps script empty. WindowProc sees that after WM_CREATE and gives the
    // creation up.
    if (!editor)
        return;
    auto const self = shared_from_this();
    desk = std::make_unique<ScriptDesk>(self, window, site, *editor, input, input, shows);
    if (!*desk)
        return;
    // Needs the desk, and the completion after it needs the script, so this order is fixed.
    script = std::make_unique<EditedScript>(*this, site, *desk, [this] { ShowTitle(); });
    completion = std::make_unique<Completer>(self, window, environment, script->Shown(), *editor);
    ReadSettings();
    editor->SetNotifySink(&input);
    if (auto* const service = site.GetService<DragService>())
        service->RegisterDropTarget(window, input);
    if (desk->HasOnlyDeclarations())
        LeaveScripts();
    // Last, when the editor has its look and reports to the view, so that the first text already
    // finds everything in place.
    script->Load(FindFirstPlace());
}

void ScriptView::OnDestroy()
{
    // Without a script OnCreate never got as far as the sink and the drop target, so there is
    // nothing to take back.
    if (!script)
        return;
    GetEditor().SetNotifySink(nullptr);
    if (auto* const service = site.GetService<DragService>())
        service->RevokeDropTarget(window);
}

LRESULT ScriptView::WindowProc(unsigned message, WPARAM wParam, LPARAM lParam)
{
    if (auto const answer = script ? AnswerHost(*this, message, wParam, lParam) : std::nullopt)
        return *answer;
    // The base class runs OnCreate while it handles WM_CREATE, so script may be filled in between.
    // That is why it is tested again after the call.
    if (!script) {
        auto const result = ViewBase::WindowProc(message, wParam, lParam);
        return message == WM_CREATE && !script ? -1 : result; // -1: one of the windows within is missing
    }
    switch (message) {
    case WM_SIZE:
        desk->Arrange();
        return 0;
    case WM_PAINT:
        desk->Paint();
        return 0;
    case WM_SETFOCUS:
        FocusText();
        return 0;
    case WM_SETCURSOR:
        // wParam is the window under the mouse; over a child window such as the editor the panes
        // must not claim the pointer. Returning 1 tells Windows that the cursor is set, or the
        // default one would replace it.
        if (desk->panes.SetPointer(Window(wParam) == window))
            return 1;
        break;
    case WM_MOUSELEAVE:
        desk->panes.SetPointer(false);
        break;
    case WM_LBUTTONDOWN:
        if (desk->panes.Press(PointOf(lParam)))
            return 0;
        break;
    }
    return ViewBase::WindowProc(message, wParam, lParam);
}

bool ScriptView::QueryCloseView()
{
    // For a function object the view that shows everything may not be closed. The view for
    // declarations may, if its script allows it.
    if (!desk->HasOnlyDeclarations()
        && IsFunctionObject(environment.runtime, script->Shown().Place().object)) {
        sysShowMessage(environment, TextId::ScriptViewStays);
        return false;
    }
    return script->MayClose();
}

void ScriptView::ReadSettings()
{
    auto const before = std::exchange(settings, {});
    settings.Read(environment);
    // The editor is touched only if the look differs, but the read above has passed the wishes on
    // to the compiler in any case.
    if (settings.look != before.look)
        GetEditor().SetLook(settings.look);
}

void ScriptView::ShowTitle()
{
    auto const& shown = script->Shown();
    bool const hasName = shown.IsOpen() && !shown.IsNew();
    auto next = hasName ? GetScriptTitle(environment.runtime, shown.Place())
                        : LoadString(shown.IsNew() ? TextId::UntitledScript : TextId::ScriptCaption);
    if (shown.Ancestor())
        next += LoadString(TextId::AncestorScriptMark);
    // Called by the script whenever it sees fit, so an unchanged title stops here and the frame is
    // not set again.
    if (next == title)
        return;
    title = std::move(next);
    frame.SetTitle(title);
    frame.SetShortTitle(hasName ? GetScriptName(environment.runtime, shown.Place()) : title);
}

// Commands

CommandStateTable ScriptView::States() const
{
    CommandStateTable table;
    GetEditStates(table);
    GetMenuStates(table);
    return table;
}

// Can be asked before OnCreate has made the desk, hence the tests. What has the focus adds its
// states here and is tried first in RunEditCommand, so the two must know the same fields.
void ScriptView::GetEditStates(CommandStateTable& table) const
{
    AddScriptStates(ScriptCommandGroup::edit, *this, table);
    if (desk && desk->typingStop.HasFocus())
        AddFieldStates({}, table);
    if (auto const* const prototype = desk ? desk->prototype.get() : nullptr;
        prototype && prototype->HasFocus())
        AddFieldStates(prototype->FocusedEdit(), table);
}

// Two script views serve the same commands: the one that was used last.
void ScriptView::GetMenuStates(CommandStateTable& table) const
{
    if (IsCurrentScriptView())
        AddScriptStates(ScriptCommandGroup::script, *this, table);
}

// A field with the focus gets the command first. If it cannot run it, the command goes on to the
// script.
bool ScriptView::RunEditCommand(int command)
{
    if (desk->typingStop.HasFocus() && RunFieldCommand({}, command))
        return true;
    if (auto const* const prototype = desk->prototype.get();
        prototype && prototype->HasFocus() && RunFieldCommand(prototype->FocusedEdit(), command))
        return true;
    return RunScriptCommand(ScriptCommandGroup::edit, command, *this);
}

bool ScriptView::RunMenuCommand(int command)
{
    return IsCurrentScriptView() && RunScriptCommand(ScriptCommandGroup::script, command, *this);
}

// Opening

PainterRecord* ScriptView::Painter() const { return site.GetService<PainterRecord>(); }

// An empty reference if there is no painter or nothing is painted yet; callers have to reckon with
// that.
ClassRef ScriptView::PaintedObject() const
{
    auto const* const painter = Painter();
    return painter && painter->mainObject ? painter->mainObject->GetClassRef() : ClassRef();
}

// No text is open in two views.
ScriptPlace ScriptView::FindFirstPlace()
{
    if (!desk->HasOnlyDeclarations())
        return FindFirstScript(environment.runtime, PaintedObject(), CodeKind::event);
    auto const places = ListDeclarations(environment, PaintedObject());
    // Takes the first kind of declaration that no other view holds. asksOnly keeps those views
    // from coming to the front during the search. If all are taken, the result names only the
    // object and no text.
    auto const first = std::ranges::find_if_not(places, [&](ScriptPlace const& place) {
        return Notify(NotifyCode::IsOpenElsewhere,
                   ScriptLocation { .object = place.object, .kind = place.kind, .asksOnly = true })
            == Answer::handled;
    });
    return first == places.end() ? ScriptPlace { PaintedObject() } : *first;
}

// A function with "..." can only be called.
static bool CanOverride(Runtime& runtime, ScriptPlace const& place)
{
    auto const wanted = vmGetScriptPrototype(runtime, place.object, place.script);
    // Concerns inherited functions alone: events pass, and so does a function declared in the
    // object itself, even with a variable list.
    return place.kind != CodeKind::function || !wanted.inherited
        || std::ranges::count(wanted.arguments, Passing::variableList, &Argument::passing) == 0;
}

// True only if the script is shown now. It is false if another view has it, if it cannot be
// overridden or if the text shown before does not give way. A quiet call leaves the view where it
// is and does not take the focus from elsewhere.
bool ScriptView::Open(ScriptPlace const& place, bool isQuiet)
{
    ScriptLocation elsewhere { .object = place.object,
        .script = place.script,
        .kind = place.kind,
        .viewCode = ViewCode::script,
        .quiet = isQuiet };
    if (Notify(NotifyCode::IsOpenElsewhere, &elsewhere) == Answer::handled)
        return false;
    if (!CanOverride(environment.runtime, place)) {
        sysShowMessage(environment, TextId::VariableListNotOverridden);
        desk->typingStop.Begin([this] { FocusText(); });
        return false;
    }
    // Must be found out before ShowScript, which changes what is shown.
    bool const isOther = script->Shown().Place() != place;
    if (!script->ShowScript(place))
        return false;
    if (isQuiet) {
        if (isOther && desk->prototype && desk->prototype->HasFocus()) // in the fields of the one before
            FocusText();
        return true;
    }
    ActivateAndShow();
    // A script not yet declared starts in its prototype, as it needs a name before its text is of
    // use.
    if (script->Shown().IsNew())
        desk->prototype->TakeFocus();
    else
        FocusText();
    return true;
}

void ScriptView::FocusText()
{
    SetFocus(GetEditor().GetWindow());
    script->RenewOutdated(); // last: the place of the caret would take the room of the message
}

void ScriptView::OpenKind(CodeKind kind)
{
    auto const object = script->Shown().Place().object;
    Open(FindFirstScript(environment.runtime, object ? object : PaintedObject(), kind));
}

void ScriptView::OpenLevel(ClassRef level)
{
    auto const place = script->Shown().Place();
    // The object's own level is passed as an empty reference, which stands for "no ancestor".
    if (script->ShowLevel(place, level == place.object ? ClassRef() : level))
        FocusText();
}

// For the object that the developer is busy with, wherever that is shown.
void ScriptView::StartNew(CodeKind kind, ClassRef object)
{
    // Without a given object, the one of the shown script is taken. If this view is not active,
    // the question goes round, and the active view replaces the object with its own. The painted
    // object is the last resort.
    if (!object) {
        object = script->Shown().Place().object;
        if (!GetViewState().active)
            Notify(NotifyCode::AskObject, &object);
    }
    auto const place = PlaceOf(environment.runtime, object ? object : PaintedObject(), kind);
    // The present text is committed before the new declaration takes its place. If that fails, or
    // there is no object at all, everything stays as it is.
    if (!place.object || !script->Commit(EditedScript::TypedNext::forOther))
        return;
    ActivateAndShow();
    script->Declare(place, FirstPrototype(kind), {});
    desk->prototype->TakeFocus();
}

void ScriptView::DeleteShown()
{
    auto const place = script->Shown().Place();
    script->CommitQuietly(); // so that Undo brings all of it back
    // The view must not go on showing a deleted script, so it turns to a new one of the same kind.
    // If nothing was deleted, the script stays.
    if (DeleteScript(site, place.object, place.script))
        StartNew(place.kind);
}

void ScriptView::FocusPrototype()
{
    ActivateAndShow();
    // The pane has to be open before its fields can take the focus. It is opened only for as long
    // as it is needed, so the developer's own choice is kept.
    desk->panes.OpenPrototype();
    desk->prototype->TakeFocus();
}

void ScriptView::DropList(SelectionBar::List list)
{
    ActivateAndShow();
    desk->bar.OpenDropDown(list);
}

void ScriptView::DropScripts(CodeKind kind)
{
    auto const& place = script->Shown().Place();
    if (place.kind != kind)
        OpenKind(kind);
    if (place.kind == kind)
        DropList(SelectionBar::List::scripts);
}

// Gives null if neither view is open and current, so callers must test it. The view for everything
// is asked first.
ScriptView* FindCurrentScriptView(ServiceRegistry const& services)
{
    for (auto const* const code : { ViewCode::script, ViewCode::declarations })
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
