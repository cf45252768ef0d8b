#include "script/ScriptView.h"

#include "platform/development/CommandIds.h"
#include "platform/development/Environment.h"
#include "platform/runtime/Classes.h"
#include "platform/runtime/Scripts.h"
#include "platform/system/FrameCommands.h"
#include "platform/system/UserMessages.h"
#include "platform/windows/Clipboard.h"
#include "platform/windows/Menus.h"
#include "platform/windows/Painting.h"
#include "resources/MenuIds.h"
#include "resources/TextIds.h"
#include "script/ScriptCommands.h"
#include "script/ScriptTitles.h"
#include "script/StatementFrames.h"
#include "surface/PainterRecord.h"

#include <algorithm>

namespace {

constexpr ViewKind kindOfView { .code = "WSS", .title = TextId::ScriptCaption, .background = COLOR_BTNFACE };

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

ScriptView::ScriptView(ServiceRegistry& services, ViewFrame& pane)
    : ViewBase(services, pane, kindOfView)
    , environment(*services.GetService<Environment>())
    , history(services)
{
}

// Window

void ScriptView::OnCreate()
{
    settings.Read(environment);
    editor = scrCreateEditor(window);
    if (!editor)
        return;
    auto const self = shared_from_this();
    ScriptContextSink& chooser = *this;
    bar = std::make_unique<SelectionBar>(self, window, environment.runtime, chooser);
    errors = std::make_unique<ErrorPane>(self, window, *editor);
    if (!*bar || !*errors)
        return;
    panes = std::make_unique<ScriptPanes>(window, [this] { Arrange(); });
    editor->SetNotifySink(this);
    shown = std::make_unique<ShownScript>(environment, *editor);
    if (auto* const service = site.GetService<DragService>())
        service->RegisterDropTarget(window, *this);
    Load(shown->DefaultScript(PaintedObject()));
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
        = bar->Arrange({ client.left, client.top, client.right - paneButtonWidth, client.bottom });
    auto const& places = panes->Fit(height);
    editor->SetEditorRect(places.editor);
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

void ScriptView::SetLayoutString(std::string_view text)
{
    panes->shares.Read(text);
    Arrange();
}

// Scripts

ClassRef ScriptView::PaintedObject() const
{
    auto const* const painter = site.GetService<PainterRecord>();
    return painter && painter->mainObject ? painter->mainObject->GetClassRef() : ClassRef();
}

bool ScriptView::ShowScript(ScriptPlace const& wanted)
{
    if (wanted == shown->Place())
        return true;
    if (!Commit())
        return false;
    Load(wanted);
    return true;
}

void ScriptView::Load(ScriptPlace const& place)
{
    shown->Load(place);
    if (auto const kept = std::ranges::find(unsaved, place, &Unsaved::place); kept != unsaved.end()) {
        editor->SetText(kept->text);
        editor->SetModified(true);
        unsaved.erase(kept);
    }
    history.EndTyping();
    bar->Show(place);
    panes->ShowErrors(false);
    ShowTitle();
    sysUpdateCommandStates(environment, window);
}

void ScriptView::ShowTitle()
{
    auto next = shown->IsOpen() ? GetScriptTitle(environment.runtime, shown->Place())
                                : LoadString(TextId::ScriptCaption);
    if (next == title)
        return;
    title = std::move(next);
    frame.SetTitle(title);
    frame.SetShortTitle(shown->IsOpen()
            ? vmGetScriptName(environment.runtime, shown->Place().object, shown->Place().script)
            : title);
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
    if (!Compile())
        return false;
    auto const [object, script] = shown->Place();
    bool const hadText = vmScriptExists(environment.runtime, object, script);
    shown->Store();
    if (vmScriptExists(environment.runtime, object, script) != hadText)
        Notify(NotifyCode::RefreshList, ListRefresh { "WSEL", object });
    return true;
}

bool ScriptView::Commit()
{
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
    return Commit()
        || sysMessageBox(environment, window, LoadString(TextId::ScriptCaption), MB_YESNO | MB_ICONQUESTION,
               TextId::DiscardScript)
        == IDYES;
}

// Notifications

Answer ScriptView::OnNotify(NotifyCode code, Notice notice)
{
    if (!shown)
        return ViewBase::OnNotify(code, notice);
    switch (code) {
    case NotifyCode::OpenScript:
        return OpenScript(notice.As<ScriptLocation>());
    case NotifyCode::IsOpenElsewhere: {
        auto const& location = notice.As<ScriptLocation>();
        if (!shown->IsOpen() || location.kind != CodeKind::event
            || shown->Place() != ScriptPlace { location.object, location.script })
            return Answer::none;
        if (!location.quiet)
            sysShowMessage(environment, TextId::ScriptIsOpen, MessageSource::otherView);
        ActivateAndShow();
        return Answer::handled;
    }
    case NotifyCode::GoToLine:
        if (!GetViewState().ownsCommands)
            return Answer::none;
        editor->GoTo(static_cast<std::size_t>(std::max(notice.As<int>(), 0)));
        return Answer::handled;
    case NotifyCode::EndTyping:
    case NotifyCode::BeforeUndo:
        history.EndTyping();
        return Answer::none;
    case NotifyCode::OpenDropDown:
        if (!GetViewState().ownsCommands || notice.As<int>() == CommandId::DropBarList3)
            return Answer::none;
        DropList(notice.As<int>() == CommandId::DropBarList1 ? SelectionBar::List::objects
                                                             : SelectionBar::List::scripts);
        return Answer::handled;
    case NotifyCode::DescribeHeldObject:
        if (GetViewState().active && shown->IsOpen())
            DescribePlace(notice.As<PainterOpenRequest>());
        return Answer::none;
    case NotifyCode::EditorSettingsChanged:
        settings.Read(environment);
        return Answer::none;
    case NotifyCode::AskObject:
        if (!GetViewState().active)
            return Answer::none;
        notice.As<ClassRef>() = shown->Place().object;
        return Answer::handled;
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
        CommitQuietly();
        break;
    default:
        break;
    }
    return ViewBase::OnNotify(code, notice);
}

Answer ScriptView::OpenScript(ScriptLocation const& location)
{
    if (location.viewCode != GetViewCode() || location.kind != CodeKind::event
        || !GetViewState().ownsCommands)
        return Answer::none;
    auto const place = location.script == noScript ? shown->DefaultScript(location.object)
                                                   : ScriptPlace { location.object, location.script };
    ScriptLocation elsewhere = location;
    elsewhere.script = place.script;
    if (Notify(NotifyCode::IsOpenElsewhere, &elsewhere) == Answer::handled)
        return Answer::handled;
    if (ShowScript(place) && !location.quiet)
        ActivateAndShow();
    return Answer::handled;
}

// So that the shell can come back to the same line.
void ScriptView::DescribePlace(PainterOpenRequest& request) const
{
    auto const place = shown->Place();
    request.attached["line"] = std::to_string(editor->GetCaretLine().line + 1);
    request.attached["event"] = vmGetScriptName(environment.runtime, place.object, place.script);
    if (place.object != PaintedObject())
        request.attached["control"] = vmGetClassName(environment.runtime, place.object);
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
        bar->ForgetNames();
        ShowTitle();
    }
}

Answer ScriptView::LeaveForSave(SaveNotice const& notice)
{
    entryBeforeSave = notice.entry;
    return Commit() ? Answer::none : Answer::refused;
}

void ScriptView::FollowSave(SaveNotice const& notice)
{
    auto object = shown->Place().object;
    if (object.entry != entryBeforeSave || notice.entry == entryBeforeSave)
        return ShowTitle();
    object.entry = notice.entry;
    unsaved.clear();
    shown->MoveTo(object);
    bar->Show(shown->Place());
    ShowTitle();
}

// Commands

unsigned ScriptView::FindObstacles() const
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
    return found;
}

void ScriptView::GetEditStates(CommandStateTable& table) const
{
    AddScriptStates(ScriptCommandGroup::edit, FindObstacles(), table);
}

void ScriptView::GetMenuStates(CommandStateTable& table) const
{
    AddScriptStates(ScriptCommandGroup::script, FindObstacles(), table);
}

bool ScriptView::RunEditCommand(int command)
{
    return RunScriptCommand(ScriptCommandGroup::edit, command, FindObstacles(), *this);
}

bool ScriptView::RunMenuCommand(int command)
{
    return RunScriptCommand(ScriptCommandGroup::script, command, FindObstacles(), *this);
}

void ScriptView::CompileNow()
{
    if (!Compile())
        return ShowMistake();
    errors->SetMessages(messages);
    panes->ShowErrors(false); // remarks alone do not need the room
    CommitQuietly();
    auto const count = std::to_string(messages.size());
    OnEditorStatusText("The script has no errors" + (messages.empty() ? "." : ". Remarks: " + count));
}

void ScriptView::PasteStatement(int command) { PasteFrame(*editor, StatementFrameOf(environment, command)); }

void ScriptView::Revert()
{
    editor->Replace({ 0, editor->GetText().size() }, shown->OpenedText());
    editor->SetModified(editor->GetText() != shown->StoredText());
}

// What can be done is known to the painter: its own menu and its tool buttons show the same.
void ScriptView::ShowMenu(ScriptMenu part)
{
    constexpr int pasteSpecial = 3, sql = 1, statements = 2;
    Menu const menu = LoadMenu(MenuId::Script);
    CommandStateTable states;
    GetEditStates(states);
    GetMenuStates(states);
    GreyMenu(menu, states);
    Menu shownPart = GetSubMenu(menu, 0);
    if (part != ScriptMenu::whole)
        shownPart = GetSubMenu(shownPart, pasteSpecial);
    if (part == ScriptMenu::sql || part == ScriptMenu::statements)
        shownPart = GetSubMenu(shownPart, part == ScriptMenu::sql ? sql : statements);
    TrackPopupMenu(shownPart, TPM_RIGHTBUTTON, GetCursorPos(), window);
    DestroyMenu(menu);
}

void ScriptView::ToggleErrors() { panes->ShowErrors(!panes->shares.areErrorsShown); }

void ScriptView::FocusErrors()
{
    panes->ShowErrors(true);
    errors->TakeFocus();
}

void ScriptView::DropList(SelectionBar::List list)
{
    ActivateAndShow();
    bar->OpenDropDown(list);
}

// What the editor and the bar tell

void ScriptView::OnTextChanged(TextChange const& change)
{
    history.Add(shown->Place(), change);
    shown->ExtendWhenEmpty();
    Notify(NotifyCode::Changed);
}

void ScriptView::OnSelectionChanged() { sysUpdateCommandStates(environment, window); }

void ScriptView::OnEditorStatusText(std::string_view text) { sysSetStatusText(environment, window, 0, text); }

void ScriptView::OnScriptContextChange(ScriptPlace const& chosen)
{
    auto const place = chosen.script == noScript ? shown->DefaultScript(chosen.object) : chosen;
    ScriptLocation location { .object = place.object, .script = place.script, .viewCode = GetViewCode() };
    if (Notify(NotifyCode::IsOpenElsewhere, &location) == Answer::handled || !ShowScript(place))
        return;
    SetFocus(editor->GetWindow());
}

DropEffect ScriptView::DragOver(Drag const& drag)
{
    return std::holds_alternative<ScriptLocation>(drag.item) ? DropLink : DropNone;
}

void ScriptView::Drop(Drag const& drag)
{
    Activate();
    auto location = std::get<ScriptLocation>(drag.item);
    location.viewCode = GetViewCode();
    OpenScript(location);
}

Ref<View> CreateScriptViewWSS(ServiceRegistry& services, ViewFrame& frame, Window parent)
{
    return MakeView<ScriptView>(services, frame, parent);
}
