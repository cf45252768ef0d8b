/*
 * Is the common base of the painters that show an object in panes. It owns the PainterRecord,
 * which carries the object, the selection and the painted kind, and it turns window messages, hub
 * notices and commands into calls that work on that record. What differs between kinds comes from
 * record.kind: command groups, bars, returns, own command numbers. Opening starts with a posted
 * FileOpen and goes through the virtual ShowObject, so a derived painter can ask or refuse first.
 * Before an object is replaced or closed, AskToSave has its say.
 */
#include "painters/LayoutPainterBase.h"

#include "KVUDO90.h"
#include "painted/Captions.h"
#include "painted/PaintedKind.h"
#include "painters/CommandGroups.h"
#include "painters/CommandHandler.h"
#include "painters/PaintedKinds.h"
#include "painters/SaveQuestion.h"
#include "painters/SurfaceCommands.h"
#include "painters/ViewFactory.h"
#include "platform/development/CommandIds.h"
#include "platform/development/ViewCodes.h"
#include "platform/runtime/Classes.h"
#include "platform/system/Settings.h"
#include "platform/system/frame/FrameCommands.h"
#include "platform/system/frame/PainterMessages.h"
#include "platform/system/frame/StyleBar.h"
#include "platform/system/libraries/LibraryDialogs.h"
#include "script/GlobalTexts.h"
#include "script/texts/ScriptWriter.h"
#include "script/texts/WaitingTexts.h"
#include "surface/StyleChoices.h"
#include "surface/SurfacePicture.h"
#include "surface/adding/UserObjectPlacing.h"
#include "surface/arranging/TabOrderMode.h"
#include "surface/documents/PaintedDocuments.h"
#include "surface/opening/PaintedObject.h"
#include "surface/opening/PaneLayouts.h"
#include "surface/opening/WantedScript.h"
#include "surface/saving/Saving.h"

static bool Run(CommandGroup const& group, PainterRecord& painter, int command)
{
    // The range of a handler includes both ends: one from 100 to 103 takes 102 and 103. The first
    // match wins. False lets the caller try the next group.
    auto const handler = std::ranges::find_if(group.handlers,
        [command](auto const& each) { return command >= each.command && command <= each.last; });
    if (handler == group.handlers.end())
        return false;
    handler->run(painter, command);
    return true;
}

LayoutPainterBase::LayoutPainterBase(Environment& shell, PaintedKind const& kind, PainterStart start)
    : PainterFrameBase(shell, std::move(start))
    , record(services, kind)
    , properties(std::make_shared<SelectionProperties>(record))
{
    // The same record is found under two types: by code that knows painters, and by code that
    // knows only hosts of symbols.
    services.RegisterService<PainterRecord>(record);
    services.RegisterService<SymbolHost>(record);
    WaitingTexts::Of(services); // what is pasted can bring some
}

// The body runs before the members are destroyed, so the controls are let go while the record
// still exists.
LayoutPainterBase::~LayoutPainterBase() { ReleaseAllControls(record); }

PainterWindowRecord LayoutPainterBase::GetWindowRecord() const
{
    auto const& frame = record.kind.frame;
    return { .menu = frame.menu,
        .shortcutMenu = frame.shortcutMenu,
        .accelerators = frame.accelerators,
        .procedure = KV_WndProc,
        .painterType = frame.painterType,
        .icon = frame.icon };
}

void LayoutPainterBase::ShowWanted(PainterOpenRequest const& request) { ShowWantedScript(record, request); }

bool LayoutPainterBase::Start()
{
    // Posted, so that opening begins from the message loop after the start has finished. Open then
    // picks up the entry that was asked for.
    PostMessage(window, WM_COMMAND, CommandId::FileOpen);
    return true;
}

void LayoutPainterBase::OnCreate()
{
    PainterFrameBase::OnCreate();
    // The windows go into the record before it is attached to the window and before the caption is
    // set, since both make the record reachable for others.
    record.painterWindow = window;
    record.frameWindow = GetParent(window);
    sysSetWindowValue(environment, window, &record);
    record.showInvisibles = sysGetSettingInt(environment, "KV", "ShowInvisibles", 0);
    KVWS_UtilSetCaption(record);
}

void LayoutPainterBase::OnDestroy()
{
    // Comes before the base class takes its part down, while the layout can still be read.
    StoreLayout(record);
    PainterFrameBase::OnDestroy();
}

void LayoutPainterBase::DescribeObject(PainterOpenRequest& request) const
{
    request.objectKind = record.kind.Entry().objectKind;
    request.entry = GetObjectName(record);
    request.library = vmGetClassLibrary(environment.runtime, record.entry);
}

// The :: is needed. Without it the member would hide the free function.
bool LayoutPainterBase::OffersView(std::string_view code) const { return ::OffersView(record, code); }

// Messages

LRESULT LayoutPainterBase::WindowProc(unsigned message, WPARAM wParam, LPARAM lParam)
{
    switch (message) {
    case PainterMessage::UserObjectChosen:
        // A null pointer means that no user object was chosen: the class is cleared and the tool
        // stays as it was.
        record.tool.userObjectClass = lParam ? RecordAt<char const>(lParam) : "";
        if (!record.tool.userObjectClass.empty())
            record.SetTool(CommandId::ToolUserObject);
        return 0;
    case PainterMessage::ObjectSaved:
        if (environment.lastObject.objectKind == ObjectKind::Gridsheet
            || environment.lastObject.objectKind == ObjectKind::Form) // its Gridsheets are stored with it
            PostMessage(window, WM_COMMAND, CommandId::RefreshGridsheets);
        return PainterFrameBase::WindowProc(message, wParam, lParam);
    case PainterMessage::AttachedData:
        PF_FormDDEPoke(record, RecordAt<char const>(lParam));
        return 0;
    case PainterMessage::LayoutStatusPanes:
        record.LayoutStatusPanes(static_cast<int>(wParam));
        return 0;
    case PainterMessage::DeclarationsChanged:
        for (auto const* const code : { ViewCode::script, ViewCode::declarations })
            if (auto* const writer = panes ? WriterIn(panes->FindView(code)) : nullptr)
                writer->JoinStored();
        return 0;
    case PainterMessage::ApplicationChanging:
        // Here 1 is a refusal: the texts could not be stored.
        return !StoreGlobalTexts(services);
    case PainterMessage::OptionsChanged:
        record.ReadOptions();
        hub.Notify(NotifyCode::CompletionOptionsChanged);
        hub.Notify(NotifyCode::EditorSettingsChanged);
        if (record.surfaceWindow)
            RepaintAllControls(record);
        return 0;
    case PainterMessage::GetCommandList:
        return ListCommands(static_cast<int>(wParam), lParam);
    case WM_CLOSE:
    case WM_QUERYENDSESSION:
        // Here too 1 is a refusal. A wParam other than 0 skips the question and lets the window
        // close.
        return !wParam && !AskToSave(record, Changes::mayBeLost);
    case PainterMessage::MayClose:
        // The other way round from WM_CLOSE: true is permission. The base class is asked first, so
        // the developer is not troubled if it already says no.
        return PainterFrameBase::WindowProc(message, wParam, lParam) && AskToSave(record, Changes::mayBeLost);
    case PainterMessage::KeepUnsaved:
        KeepUnsaved(record, *RecordAt<KeptWork>(lParam));
        return 0;
    case PainterMessage::SaveBeforeAction:
    case PainterMessage::SaveBeforeOtherAction:
        // The kind decides which changes matter before an action. As with WM_CLOSE, 1 means that
        // the developer held it back.
        return !AskToSave(record, record.kind.beforeAction);
    case PainterMessage::MayAct:
    case PainterMessage::MayActOtherwise:
        return 1;
    case WM_NOTIFY:
        TakeStyle(*RecordAt<NotifyHeader>(lParam), lParam);
        return 0;
    case PainterMessage::PainterClosed:
        OnPainterClosed(record, Window(wParam));
        return 0;
    case PainterMessage::RefreshToolBars:
        sysUpdateCommandStates(environment, window);
        return 0;
    case WM_TIMER:
        TakeChangedDocuments(record);
        return 0;
    case WM_INITMENUPOPUP:
        // What was typed is taken in before the menu opens, so that the caption and the greyed
        // items fit the current state. The base class still gets the message.
        TakeChangedDocuments(record);
        KVWS_UtilSetCaption(record);
        if (record.kind.HasSurface()) {
            GreyMenus(record);
            ShowStyleBar(record);
        }
        [[fallthrough]];
    default:
        return PainterFrameBase::WindowProc(message, wParam, lParam);
    }
}

// Answers the shell's questions about commands. For StandardCommand lParam is itself a command
// number; for the lists it points to a vector of int that is overwritten. The result is a command,
// a count, or 0 for nothing.
LRESULT LayoutPainterBase::ListCommands(int which, LPARAM lParam) const
{
    if (!lParam)
        return 0;
    if (which == CommandList::StandardCommand) {
        int const command = static_cast<int>(lParam);
        if (command == CommandId::MenuItemInsert) // to hosts only: painters of menus insert no row
            return CommandId::InsertRow;
        // The painter's own kind goes first and the menu kind second, so commands of menus are
        // understood here as well. An unchanged number means that the kind has no translation.
        for (PaintedKind const* const kind : { &record.kind, &menuKind })
            if (int const standard = kind->StandardCommand(command); standard != command)
                return standard;
        return 0;
    }
    if (which == CommandList::Return && !record.kind.returnCommands.empty()) {
        auto const commands = record.kind.returnCommands;
        auto const own = std::ranges::find(commands, asked.shellArgument, &ReturnCommand::opener);
        RecordAt<std::vector<int>>(lParam)->assign(
            1, own == commands.end() ? commands.back().command : own->command);
        return 1;
    }
    // Maps the number of a list to the member of KindBars that holds it. A new bar needs a row
    // here, or it is answered with 0.
    constexpr std::pair<int, std::span<int const> KindBars::*> lists[]
        = { { CommandList::ToolBar, &KindBars::tools }, { CommandList::ScriptBar, &KindBars::scripts },
              { CommandList::LayoutBar, &KindBars::layout }, { CommandList::StyleBar, &KindBars::style },
              { CommandList::All, &KindBars::all } };
    auto const list
        = std::ranges::find(lists, which, &std::pair<int, std::span<int const> KindBars::*>::first);
    if (list == std::end(lists))
        return 0;
    auto const& commands = record.kind.bars.*list->second;
    RecordAt<std::vector<int>>(lParam)->assign(commands.begin(), commands.end());
    return static_cast<LRESULT>(commands.size());
}

void LayoutPainterBase::TakeStyle(NotifyHeader const& header, LPARAM lParam)
{
    // Typing is closed first, so that the font or colour is applied to finished text. This happens
    // for any notice, also one that is neither font nor colour.
    hub.Notify(NotifyCode::EndTyping);
    if (header.code == STYLE_FONT)
        ChooseFont(record, *RecordAt<StyleFontNotice>(lParam));
    else if (header.code == STYLE_COLOR)
        ChooseColour(record, *RecordAt<StyleColorNotice>(lParam));
    sysUpdateCommandStates(environment, window);
}

Answer LayoutPainterBase::OnNotify(NotifyCode code, Notice notice)
{
    bool const endsTyping = code == NotifyCode::CommitEdits || code == NotifyCode::KeepUnfinished;
    if (code == NotifyCode::Changed)
        record.SetModified();
    else if (endsTyping)
        TakeChangedDocuments(record);
    else if (code == NotifyCode::LayoutChanged)
        properties->Show();
    else if (code == NotifyCode::ViewActivated)
        sysUpdateCommandStates(environment, window); // it may hide the layout, or no longer
    // Tab order mode ends when edits are committed or another view than the layout is activated.
    // The code is compared before the notice is read, because only ViewActivated is known here to
    // carry a view's name.
    if (endsTyping || (code == NotifyCode::ViewActivated && notice.As<std::string>() != ViewCode::layout))
        record.tabOrderMode.reset();
    return PainterFrameBase::OnNotify(code, notice);
}

// Commands

void LayoutPainterBase::OnCommand(Command const& chosen)
{
    // A kind may have its own numbers for common commands. From here on just the standard number
    // is used; control and notification are passed on unchanged.
    Command const command { record.kind.StandardCommand(chosen.id), chosen.control, chosen.notification };
    static constexpr CommandHandler<LayoutPainterBase> handlers[] = {
        { CommandId::FileNew, &LayoutPainterBase::Create },
        { CommandId::FileOpen, &LayoutPainterBase::Open },
        { CommandId::WindowInherit, &LayoutPainterBase::Inherit },
        { CommandId::AfterSelection, &LayoutPainterBase::FollowSelection },
        { CommandId::ShowProperties, &LayoutPainterBase::ShowProperties },
        { CommandId::ShowProperties2, &LayoutPainterBase::ShowProperties },
        { CommandId::ShowProperties3, &LayoutPainterBase::ShowProperties },
        { CommandId::ShowProperties4, &LayoutPainterBase::ShowProperties },
        { CommandId::FormShowProperties, &LayoutPainterBase::ShowProperties },
    };
    if (RunCommand<LayoutPainterBase>(*this, handlers, command.id))
        return;
    bool const isOfTexts = command.id == CommandId::StyleText || command.id == CommandId::StyleFont
        || command.id == CommandId::StyleFontSize;
    if (isOfTexts && !command.notification && record.kind.HasSurface()) // by a host: the boxes send more
        return TypeStyleText(record);
    for (auto const* const group : record.kind.commands)
        if (Run(*group, record, command.id))
            return;
    PainterFrameBase::OnCommand(command);
    // The base class has opened the view by now, so there is something to fill.
    if (command.id == CommandId::ShowPropertyView)
        properties->Show();
}

bool LayoutPainterBase::ShowObject(PainterOpenRequest request) { return OpenPaintedObject(record, request); }

bool LayoutPainterBase::FindsStored(PainterStart const& start) const
{
    auto const& wanted = start.wanted;
    // There is nothing to load for a start without a wish or for a new object, so both pass.
    // Otherwise the class must load, or the failure is reported.
    if (!wanted || wanted->action == PainterOpenRequest::create
        || vmLoadEntryClass(environment.runtime, wanted->library, wanted->entry, record.kind.Entry().type))
        return true;
    libReportOpenFailure(environment, {}, GetKindName(record), wanted->entry);
    return false;
}

void LayoutPainterBase::Create(int)
{
    // Asked before ShowObject, because that replaces the object whose changes would be lost.
    if (AskToSave(record, Changes::mayBeLost))
        ShowObject({ .action = PainterOpenRequest::create });
}

void LayoutPainterBase::Open(int)
{
    // The wish is taken out as it is read. The first FileOpen opens it, and a later one finds none
    // and shows the dialog.
    if (auto const wanted = std::exchange(asked.wanted, {}))
        ShowObject(*wanted);
    else
        OpenChosen(ChooseFor::opening);
}

void LayoutPainterBase::Inherit(int) { OpenChosen(ChooseFor::inheriting); }

void LayoutPainterBase::OpenChosen(ChooseFor purpose)
{
    if (!AskToSave(record, Changes::mayBeLost))
        return;
    if (auto const wanted = libSelectObjectDialog(environment, record.kind.entryKind, window, purpose))
        ShowObject(*wanted);
    else
        CloseEmpty();
}

// Returns false in both cases, so that a ShowObject that gives up can return the call itself.
bool LayoutPainterBase::CloseEmpty()
{
    if (!record.mainObject)
        PostMessage(record.frameWindow, WM_CLOSE);
    return false;
}

void LayoutPainterBase::FollowSelection(int)
{
    properties->Show();
    hub.Notify(NotifyCode::SelectionShown);
    record.selectionList.isFollowed = false;
}

void LayoutPainterBase::ShowProperties(int)
{
    // The view must be open before it can be activated. Opening it by command also fills it, since
    // OnCommand shows the properties afterwards.
    if (!record.IsViewOpen(ViewCode::properties))
        OnCommand({ CommandId::ShowPropertyView });
    hub.Notify(NotifyCode::ActivateView, std::string(ViewCode::properties));
}

void LayoutPainterBase::GetCommandStates(CommandStateTable& table)
{
    PainterFrameBase::GetCommandStates(table);
    for (auto const* const group : record.kind.commands)
        if (group->addStates)
            group->addStates(record, table);
    for (int const command : { CommandId::ShowProperties, CommandId::FormShowProperties })
        table.Add(command, OffersView(ViewCode::properties));
}

void LayoutPainterBase::LimitCommands(CommandStateTable& table) const
{
    // Must come first, so that the copies made below carry the limited states.
    LimitToTabOrder(record, table);
    // Collected apart and appended at the end, because growing table.states inside the loop would
    // invalidate its iterators.
    std::vector<CommandStateTable::Entry> own;
    for (auto const& entry : table.states)
        for (auto const& command : record.kind.ownCommands)
            if (command.standard == entry.command)
                own.push_back({ command.own, entry.state });
    table.states.insert(table.states.end(), own.begin(), own.end());
}
