#include "script/ScriptView.h"

#include "painted/PaintedKind.h"
#include "painted/PainterRecord.h"
#include "platform/catalogue/TypeCodes.h"
#include "platform/development/Environment.h"
#include "platform/development/UndoManager.h"
#include "platform/development/ViewCodes.h"
#include "platform/development/panes/LayoutManager.h"
#include "platform/runtime/Classes.h"
#include "platform/system/FrameCommands.h"
#include "platform/system/UserMessages.h"
#include "platform/windows/Painting.h"
#include "resources/TextIds.h"
#include "script/ScriptCommands.h"
#include "script/ScriptHost.h"
#include "script/texts/FirstScript.h"
#include "script/texts/ScriptTitles.h"
#include "symbols/SymbolAttributeServer.h"

#include <algorithm>

namespace {

constexpr char const* CodeOf(SelectionBar::Shows what)
{
    return what == SelectionBar::Shows::everything ? ViewCode::script : ViewCode::declarations;
}

constexpr ViewKind kindOfView(char const* code)
{
    return { .code = code, .title = TextId::ScriptCaption, .background = COLOR_BTNFACE };
}

}

ScriptView::ScriptView(ServiceRegistry& services, ViewFrame& pane, SelectionBar::Shows what)
    : ViewBase(services, pane, kindOfView(CodeOf(what)))
    , environment(*services.GetService<Environment>())
    , shows(what)
    , history(services, CodeOf(what))
    , waiting(WaitingTexts::Of(services))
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
    errors = std::make_unique<ScriptErrors>(self, window, environment, *editor);
    if (!*bar || !errors->pane)
        return;
    bool const showsScripts = shows == SelectionBar::Shows::everything;
    PrototypeSink& declarer = *this;
    if (showsScripts)
        prototype = std::make_unique<PrototypeView>(self, window, site, declarer);
    panes = std::make_unique<ScriptPanes>(window, showsScripts, [this] { Arrange(); });
    editor->SetNotifySink(this);
    breakpoints = std::make_unique<Breakpoints>(environment, *editor, window);
    shown = std::make_unique<ShownScript>(environment, *editor);
    completion = std::make_unique<Completer>(self, window, environment, *shown, *editor);
    if (auto* const service = site.GetService<DragService>())
        service->RegisterDropTarget(window, *this);
    if (!showsScripts)
        LeaveScripts();
    Load(FindFirstPlace());
}

// No text is open in two views.
ScriptPlace ScriptView::FindFirstPlace()
{
    if (shows == SelectionBar::Shows::everything)
        return FindFirstScript(environment.runtime, PaintedObject(), CodeKind::event);
    auto const places = ListDeclarations(environment, PaintedObject());
    auto const first = std::ranges::find_if_not(places, [&](ScriptPlace const& place) {
        return Notify(NotifyCode::IsOpenElsewhere,
                   ScriptLocation { .object = place.object, .kind = place.kind, .asksOnly = true })
            == Answer::handled;
    });
    return first == places.end() ? ScriptPlace { PaintedObject() } : *first;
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
        if (panes->SetPointer(Window(wParam) == window))
            return 1;
        break;
    case WM_MOUSELEAVE:
        panes->SetPointer(false);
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
        errors->pane.Arrange(places.errors);
    else
        errors->pane.Hide();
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

bool ScriptView::ShowScript(ScriptPlace const& wanted)
{
    bool const isShown = wanted == shown->Place() && shown->IsOpen() && !shown->Ancestor();
    if (isShown)
        FollowStored();
    if (!isShown && !ShowLevel(wanted, {}))
        return false;
    if (!shown->IsOpen() && prototype && wanted.object && !IsDeclaration(wanted.kind))
        Declare(wanted, FirstPrototype(wanted.kind), {}); // there is none yet
    return true;
}

// Another painter may have changed what belongs to the application, and a list the scripts of an object.
void ScriptView::FollowStored()
{
    if (!editor->IsModified() && shown->IsReplaced())
        Load(ScriptPlace(shown->Place()));
}

bool ScriptView::ShowLevel(ScriptPlace const& wanted, ClassRef ancestor)
{
    auto const* const undo = site.GetService<UndoManager>();
    bool const isReplaying = undo && undo->IsReplaying();
    if (isReplaying && !CommitQuietly())
        waiting.Keep(shown->IsNew()
                ? TypedNew()
                : shown->Typed()); // the step needs its own script, and may well mend this one later
    else if (!isReplaying && !Commit())
        return false;
    else if (auto typed = shown->UnlikeStored())
        waiting.Keep(*std::move(typed));
    Load(wanted, ancestor);
    return true;
}

void ScriptView::Load(ScriptPlace const& place, ClassRef ancestor)
{
    if (place != shown->Place())
        panes->EndPrototype();
    shown->Load(place, ancestor);
    auto const typed = ancestor ? std::nullopt : waiting.Take(place);
    if (typed && typed->declaration)
        return Declare(place, *typed->declaration, typed->text);
    if (typed)
        shown->TakeUp(*typed);
    history.EndTyping();
    breakpoints->Show(ancestor ? ancestor : place.object, place.script);
    panes->ShowErrors(false);
    ShowPlace();
}

bool ScriptView::StoreWaiting(ScriptPlace const& place)
{
    auto const before = shown->Place();
    auto const ancestor = shown->Ancestor();
    auto const selection = editor->GetSelection();
    if (!ShowScript(place) || !CommitForSave())
        return false;
    Load(before, ancestor);
    editor->SetSelection(selection);
    return true;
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
    TellOfObject();
    sysUpdateCommandStates(environment, window);
}

// The list of events shows those of the object whose script is written.
void ScriptView::TellOfObject()
{
    if (auto const place = shown->Place(); place.object && place.kind == CodeKind::event)
        Notify(NotifyCode::RefreshList, ListRefresh { ViewCode::eventList, place.object, true });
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

// Global declarations are the application's.
bool ScriptView::IsPainted(ScriptPlace const& place) const
{
    return OwnerOf(environment, place).entry == place.object.entry;
}

bool ScriptView::CommitQuietly()
{
    if (!editor->IsModified())
        return true;
    if (shown->IsNew())
        return !editor->HasText();
    if (!errors->Compile(*shown) || shown->IsReplaced())
        return false;
    auto const place = shown->Place();
    bool const hadText = !shown->StoredText().empty();
    if (!shown->Store())
        return false;
    if (hadText != !shown->StoredText().empty() || IsDeclaration(place.kind))
        TellOfChange(place);
    if (!IsPainted(place))
        Notify(NotifyCode::TypingChanged, false);
    return true;
}

// There is a script more or less, or variables are declared.
void ScriptView::TellOfChange(ScriptPlace const& place)
{
    bar->Redraw();
    if (auto* const server = site.GetService<SymbolAttributeServer>()) {
        server->ForgetRoutines();
        if (auto const type = server->GetClassType(OwnerOf(environment, place)))
            type->SetVariablesLoaded(false);
    }
    if (auto const* const list = KindOf(place).list)
        Notify(NotifyCode::RefreshList, ListRefresh { list, place.object });
}

bool ScriptView::CommitFields()
{
    if (!prototype)
        return true;
    bool const isRight = prototype->Commit();
    if (!shown->IsNew() || (isRight && !editor->HasText()))
        return isRight;
    if (isRight)
        sysShowMessage(environment, TextId::PrototypeNeeded, MessageSource::activeView);
    return false;
}

bool ScriptView::CommitPrototype()
{
    if (CommitFields())
        return true;
    if (!shown->IsNew()
        || sysMessageBox(environment, window, LoadString(TextId::ScriptCaption),
               MB_YESNO | MB_ICONQUESTION | MB_DEFBUTTON2, TextId::DiscardIncompleteScript)
            != IDYES)
        return false;
    history.EndUnnamed(*GiveUpNew());
    return true;
}

WaitingText ScriptView::TypedNew() const
{
    auto typed = shown->Typed();
    typed.declaration = prototype->Entered();
    return typed;
}

std::optional<WaitingText> ScriptView::GiveUpNew()
{
    if (!shown->IsNew())
        return {};
    auto typed = TypedNew();
    Load(FindFirstScript(environment.runtime, typed.place.object, typed.place.kind));
    return typed;
}

void ScriptView::TakeUpNew(WaitingText const& text)
{
    if (shown->IsNew() && editor->HasText())
        waiting.Keep(TypedNew());
    Declare(text.place, *text.declaration, text.text);
}

bool ScriptView::CommitForSave()
{
    if (CommitFields())
        return Commit();
    if (shown->IsNew()) {
        ActivateAndShow();
        panes->OpenPrototype();
        prototype->FocusName();
    }
    return false;
}

bool ScriptView::Commit()
{
    if (!CommitPrototype())
        return false;
    if (CommitQuietly())
        return true;
    if (shown->IsReplaced() && errors->Compile(*shown))
        return MayReplace() && CommitQuietly();
    ShowMistake();
    return false;
}

bool ScriptView::MayReplace()
{
    ActivateAndShow();
    if (sysMessageBox(environment, window, LoadString(TextId::ScriptCaption),
            MB_YESNO | MB_ICONEXCLAMATION | MB_DEFBUTTON2, TextId::ScriptReplaced,
            GetScriptName(environment.runtime, shown->Place()))
        != IDYES)
        return false;
    shown->AcceptReplaced();
    return true;
}

void ScriptView::ShowMistake()
{
    ActivateAndShow();
    panes->ShowErrors(true);
    SetFocus(editor->GetWindow());
    errors->TellFirst(*shown);
}

bool ScriptView::QueryCloseView()
{
    if (prototype && FindFacts() & isFunctionObject) {
        sysShowMessage(environment, TextId::ScriptViewStays, MessageSource::activeView);
        return false;
    }
    if (Commit()) {
        if (auto typed = shown->UnlikeStored())
            waiting.Keep(*std::move(typed));
        return true;
    }
    if (shown->IsNew()
        || sysMessageBox(environment, window, LoadString(TextId::ScriptCaption), MB_YESNO | MB_ICONQUESTION,
               TextId::DiscardScript)
            != IDYES)
        return false;
    GiveUp();
    return true;
}

void ScriptView::ChangeTo(std::string const& text)
{
    UndoGroup const step(site.GetService<UndoManager>());
    editor->ChangeTo(text);
}

// A step like others: Undo opens the view again.
void ScriptView::GiveUp()
{
    if (shown->IsReplaced())
        shown->AcceptReplaced();
    history.EndTyping();
    ChangeTo(shown->StoredText());
    editor->SetModified(false);
}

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
