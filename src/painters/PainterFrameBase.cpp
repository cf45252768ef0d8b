/*
 * Carries a painter from its creation to the end of its window. Open creates the window around a
 * finished object, WindowProc turns messages into commands and notices, and AnswerShell replies to
 * the surrounding shell. The parts meet through services: the notification hub links painter and
 * views, and the undo manager and the layout manager are kept there too. Before most commands run,
 * typed text is settled; what remains is handled here, shown as a view or passed on through the
 * hub.
 */
#include "painters/PainterFrameBase.h"

#include "painters/CommandDisplay.h"
#include "painters/CommandHandler.h"
#include "painters/EditMenu.h"
#include "painters/ViewFactory.h"
#include "platform/development/CommandIds.h"
#include "platform/development/DragService.h"
#include "platform/development/UndoManager.h"
#include "platform/development/ViewCodes.h"
#include "platform/libraries/LibraryPaths.h"
#include "platform/system/UserMessages.h"
#include "platform/system/frame/FrameCommands.h"
#include "platform/system/frame/PainterMessages.h"
#include "resources/TextIds.h"
#include "surface/clipboard/ClipStore.h"
#include "symbols/SymbolAttributeServer.h"

namespace {

struct ViewCommand {
    int command;
    char const* code;
    ViewPlace place = ViewPlace::Main;
    bool onlyToOpen = false; // off while there is such a view
};
// A row without a place opens in the main area. Only the layout has onlyToOpen; the other commands
// stay available while their view is open.
constexpr ViewCommand viewCommands[] = {
    { CommandId::ShowSecondScriptView, ViewCode::declarations },
    { CommandId::ShowLayout, ViewCode::layout, ViewPlace::Main, true },
    { CommandId::ShowMenuBar, ViewCode::menuBar },
    { CommandId::ShowMenuTree, ViewCode::menuTree },
    { CommandId::ShowStructure, ViewCode::structure },
    { CommandId::ShowScript, ViewCode::script },
    { CommandId::ShowPropertyView, ViewCode::properties, ViewPlace::Side },
    { CommandId::ShowControlList, ViewCode::controlList, ViewPlace::Side },
    { CommandId::ShowEventList, ViewCode::eventList },
    { CommandId::ShowFunctionList, ViewCode::functionList },
    { CommandId::ShowStructureList, ViewCode::structureList },
    { CommandId::ShowPropertySheet, "KVPS", ViewPlace::Side }, // there is no such view, so it stays grey
    { CommandId::ShowNonVisualList, ViewCode::nonVisualObjects, ViewPlace::Side },
};

// The registry keeps the service alive after the local pointer has gone. The reference is good
// only as long as the service stays registered.
template<class Service, class... Arguments>
Service& AddService(ServiceRegistry& services, Arguments&&... arguments)
{
    auto const service = std::make_shared<Service>(std::forward<Arguments>(arguments)...);
    services.RegisterService<Service>(service);
    return *service;
}

}

// hub and undo refer to objects held by services, so services must be declared before them in the
// class: members are initialised in that order, not in the order written here.
PainterFrameBase::PainterFrameBase(Environment& shell, PainterStart start)
    : environment(shell)
    , services(shell)
    , hub(AddService<NotificationHub>(services))
    , undo(AddService<UndoManager>(services))
    , asked(std::move(start))
{
    AddService<DragService>(services);
    // One server, registered twice: under its own type and under the interface.
    services.RegisterService<ISymbolServer>(AddService<SymbolAttributeServer>(services, services));
    hub.Advise(*this);
    // There is no window yet; the lambda reads the member each time it runs.
    undo.onChanged = [this] { sysUpdateCommandStates(environment, window); };
}

PainterFrameBase::~PainterFrameBase()
{
    // The hub belongs to services, so this must come before they shut down.
    hub.Unadvise(*this);
    services.ShutDown();
}

Window PainterFrameBase::Open(Ref<PainterFrameBase> const& painter)
{
    if (!painter->Accepts(painter->asked))
        return {};
    // Must be in place first: WM_CREATE already arrives while the window is being created.
    PendingWindowObject const next(*painter);
    Window const window = sysCreatePainterWindow(painter->environment, painter->GetWindowRecord());
    if (!window)
        return {};
    // The caller's pointer may be a temporary one, as in KVWS_Create, so the painter is tied to
    // its window before it starts.
    painter->KeepWithWindow(painter);
    // Callers get the surrounding frame, not the painter's own window.
    return painter->Start() ? GetParent(window) : Window();
}

LRESULT PainterFrameBase::WindowProc(unsigned message, WPARAM wParam, LPARAM lParam)
{
    // panes is null until WM_CREATE has been handled and again after OnFinalMessage.
    if (panes && panes->PreTranslate({ window, message, wParam, lParam }))
        return 0;
    switch (message) {
    case WM_CREATE:
        OnCreate();
        return 0;
    case WM_DESTROY:
        OnDestroy();
        return 0;
    case WM_COMMAND:
        // A refusal drops the command, but the states are still brought up to date.
        if (EndTypingFor(LOWORD(wParam)))
            OnCommand({ LOWORD(wParam), Window(lParam), HIWORD(wParam) });
        sysUpdateCommandStates(environment, window);
        return 0;
    case WM_INITMENUPOPUP:
        RefreshCommandStates();
        return 0;
    case WM_MENUSELECT:
        // A closing menu sends 0xFFFF as flags, which includes MF_POPUP; only the empty lParam
        // tells it from a real submenu.
        if (lParam && HIWORD(wParam) & MF_POPUP) // without a menu they have closed: a command may follow
            hub.Notify(NotifyCode::EndTyping);
        return 0;
    case WM_DESTROYCLIPBOARD:
        ClipStore::Release();
        return 0;
    case WM_CLOSE:
    case WM_QUERYENDSESSION:
        hub.Notify(NotifyCode::CommitEdits);
        return 0;
    default:
        return AnswerShell(message, wParam, lParam);
    }
}

// What the shell asks of a painter of any kind.
LRESULT PainterFrameBase::AnswerShell(unsigned message, WPARAM wParam, LPARAM lParam)
{
    // The other messages carry an address in lParam; SetCloseNotify has its window in wParam.
    if (!lParam && message != PainterMessage::SetCloseNotify)
        return 0; // a host forgot the record
    switch (message) {
    case PainterMessage::SetCloseNotify:
        closeNotifyWindow = Window(wParam);
        return 0;
    case PainterMessage::DescribeObject: {
        auto& request = *RecordAt<PainterOpenRequest>(lParam);
        DescribeObject(request);
        // The views come second, so they can add to what the painter has filled in.
        hub.Notify(NotifyCode::DescribeHeldObject, &request);
        return 1;
    }
    case PainterMessage::ActivateObject:
        return Parameter(ActivateObject(*RecordAt<PainterOpenRequest>(lParam))).value;
    case PainterMessage::ShowScript:
        ShowWanted(*RecordAt<PainterOpenRequest>(lParam));
        return 0;
    case PainterMessage::LineMarksChanged:
        hub.Notify(NotifyCode::LineMarkChanged, RecordAt<LineMarkChange>(lParam));
        return 0;
    case PainterMessage::MayClose:
        *RecordAt<Environment*>(lParam) = &environment;
        // Only a refusal prevents closing; no answer at all counts as consent.
        return hub.Notify(NotifyCode::CommitEdits) != Answer::refused;
    case PainterMessage::GetEnvironment:
        *RecordAt<Environment*>(lParam) = &environment;
        return 0;
    default:
        return 0;
    }
}

Window PainterFrameBase::ActivateObject(PainterOpenRequest const& wanted)
{
    PainterOpenRequest held;
    DescribeObject(held);
    // Kind, name and library must all match. An object without a name yet matches nothing, not
    // even a request with an empty name.
    if (held.entry.empty() || held.objectKind != wanted.objectKind || !SameName(held.entry, wanted.entry)
        || !IsSameLibrary(held.library, wanted.library))
        return {};
    Window const frame = GetParent(window);
    SendMessage(environment.mdiClient, WM_MDIACTIVATE, frame);
    ShowWanted(wanted);
    return frame;
}

Answer PainterFrameBase::OnNotify(NotifyCode code, Notice notice)
{
    if (code == NotifyCode::CommandStates)
        ShowStates(notice.As<CommandStateTable>());
    // The painter's own commands may have needed the view.
    if (code == NotifyCode::CommandOwnerClosed || code == NotifyCode::TypingChanged)
        sysUpdateCommandStates(environment, window);
    return Answer::none;
}

void PainterFrameBase::OnCreate()
{
    // Made here and not in the constructor, because it needs the window.
    panes = &AddService<LayoutManager>(services, services, window,
        [this](std::string_view code, ServiceRegistry& registry, ViewFrame& frame, Window parent) {
            // A null answer means no such view in this painter, whoever asks for the code.
            return OffersView(code) ? CreateView(code, registry, frame, parent) : nullptr;
        });
}

void PainterFrameBase::OnDestroy()
{
    // The window to be told may have gone in the meantime.
    if (IsWindow(closeNotifyWindow))
        SendMessage(closeNotifyWindow, PainterMessage::PainterClosed, GetParent(window));
    undo.Clear();
    undo.SetSuspended(true); // views that close now change nothing that could be brought back
}

// The views end while the painter is whole: they look at what its own class has.
void PainterFrameBase::OnFinalMessage()
{
    // The views go with the manager, so panes stays set until they have ended and is cleared
    // before anyone could use it again.
    services.Revoke<LayoutManager>();
    panes = nullptr;
}

bool PainterFrameBase::OffersView(std::string_view code) const { return HasView(code); }

// Commands

bool PainterFrameBase::IsTyping() const { return hub.Notify(NotifyCode::AskUnstored) == Answer::handled; }

// What is being typed counts for every command, except for those that the field itself serves. Undo has its
// own notice, and Redo goes on with what Undo has taken back there. False: it was refused, and whoever has
// typed it looks at the reason first.
bool PainterFrameBase::EndTypingFor(int command)
{
    constexpr int ofField[] = { CommandId::EditCut, CommandId::EditCopy, CommandId::EditPaste,
        CommandId::EditDelete, CommandId::EditSelectAll, CommandId::Escape, CommandId::EditUndo };
    bool const goesOn = command == CommandId::EditRedo && undo.TypesNext();
    // The tests stop at the first that holds, so EndTyping is sent only when needed. With text
    // being typed, Copy passes untouched, while Save sends the notice and is held back if that is
    // refused.
    return !IsTyping() || goesOn || std::ranges::find(ofField, command) != std::end(ofField)
        || hub.Notify(NotifyCode::EndTyping) != Answer::refused;
}

void PainterFrameBase::OnCommand(Command const& command)
{
    static constexpr CommandHandler<PainterFrameBase> handlers[] = {
        { CommandId::EditUndo, &PainterFrameBase::Undo },
        { CommandId::EditRedo, &PainterFrameBase::Redo },
    };
    if (RunCommand<PainterFrameBase>(*this, handlers, command.id))
        return;
    // A view command that this painter doesn't offer ends here; it isn't passed on to the hub.
    auto const view = std::ranges::find(viewCommands, command.id, &ViewCommand::command);
    if (view == std::end(viewCommands))
        hub.Notify(NotifyCode::RunCommand, Command(command));
    else if (OffersView(view->code))
        panes->ShowView(view->code, view->place);
}

void PainterFrameBase::Undo(int)
{
    // Refused means that the field has taken back its own text. The undo list is then left alone,
    // so one command doesn't undo two things.
    bool const isTakenBack = hub.Notify(NotifyCode::BeforeUndo) == Answer::refused; // what was being typed
    if (!isTakenBack && undo.CanUndo())
        FinishReplay(undo.Undo());
}

void PainterFrameBase::Redo(int)
{
    if (undo.CanRedo())
        FinishReplay(undo.Redo());
}

void PainterFrameBase::FinishReplay(bool done)
{
    // After a failure nobody is told of a change.
    if (!done)
        return sysShowMessage(environment, TextId::UndoFailed);
    hub.Notify(NotifyCode::StepReplayed);
    hub.Notify(NotifyCode::Changed);
}

void PainterFrameBase::RefreshCommandStates()
{
    ShowEditTexts(sysGetFrameMenu(environment, window), undo);
    CommandStateTable own;
    GetCommandStates(own);
    ShowStates(std::move(own));
    // The painter's own states are shown first; tables sent as CommandStates come in through
    // OnNotify.
    hub.Notify(NotifyCode::RefreshCommandStates);
}

void PainterFrameBase::ShowStates(CommandStateTable table)
{
    // Own tables and those from the hub both pass through here, so the limits apply to either.
    LimitCommands(table);
    ShowCommandStates(environment, window, table);
}

void PainterFrameBase::GetCommandStates(CommandStateTable& table)
{
    auto const isOpen
        = [&](std::string code) { return hub.Notify(NotifyCode::IsViewOpen, &code) == Answer::handled; };
    AddUnbuiltCommands(table);
    // Text being typed can be undone even when the undo list is empty. Without typing, nothing is
    // said about Undo here.
    if (IsTyping())
        table.Add(CommandId::EditUndo, true);
    // With a layout open, ShowLayout gives true && !(true && true), so it is off; ShowScript gives
    // true && !(false), so it stays on. The hub is asked only about offered views with onlyToOpen.
    for (auto const& view : viewCommands)
        table.Add(view.command, OffersView(view.code) && !(view.onlyToOpen && isOpen(view.code)));
}
