#include "painters/LayoutViewBase.h"

#include "KVUDO90.h"
#include "painters/CommandHandler.h"
#include "painters/CommandLists.h"
#include "painters/SaveQuestion.h"
#include "painters/ViewFactory.h"
#include "platform/runtime/Classes.h"
#include "platform/system/CommandStates.h"
#include "platform/system/PainterMessages.h"
#include "platform/system/Settings.h"
#include "platform/system/StyleBar.h"
#include "platform/windows/Input.h"
#include "surface/Captions.h"
#include "surface/ClipStore.h"
#include "surface/CopyControls.h"
#include "surface/PainterOptions.h"
#include "surface/PaneLayouts.h"
#include "surface/ScriptCommand.h"
#include "surface/SelectionChange.h"
#include "surface/StyleChoices.h"
#include "surface/SurfacePicture.h"
#include "surface/TabOrderMode.h"
#include "surface/opening/DuplicateNames.h"
#include "surface/opening/PaintedObject.h"

namespace {

// Starts a new script or structure in the view that takes it, which may have to be opened for it.
struct ScriptStart {
    int command;
    char const *receiver, *view;
    int kind;
};
constexpr ScriptStart scriptStarts[] = {
    { 40033, "WSX", "WSX", 0 },
    { 40265, "WSP", "WSS", 1 },
    { 40266, "WSP", "WSS", 0 },
};

// Script views serve them, and without one nobody else would grey them.
constexpr int scriptViewCommands[]
    = { 1276, 1330, 1332, 6228, 6243, 6244, 6245, 6246, 6247, 6248, 6249, 6250, 6251 };

constexpr int save = 1452, saveAs = 40165, options = 1322;
constexpr char propertyView[] = "KVPL";
constexpr int showPropertyView = 40255, showInvisibles = 40326;
constexpr int tabOrder = 1468, tabOrderOfCurrent = 40078, editScriptOfCurrent = 40147;
constexpr int structureOfAnObject = 1023;

int ObjectKindOf(KindCode kind)
{
    switch (kind) {
    case KindCode::userObject:
        return ObjectKind::UserObject;
    case KindCode::window:
        return ObjectKind::Window;
    case KindCode::application:
        return ObjectKind::Application;
    default:
        return ObjectKind::Form;
    }
}

}

LayoutViewBase::LayoutViewBase(Environment& shell, KindCode kind)
    : PainterFrameBase(shell)
    , record(services, kind)
    , properties(std::make_shared<SelectionProperties>(record))
{
    services.RegisterService<PainterRecord>(record);
    services.RegisterService<SymbolHost>(record);
}

LayoutViewBase::~LayoutViewBase()
{
    services.Revoke<LayoutManager>(); // its views look at the record
    ReleaseAllControls(record);
}

void LayoutViewBase::OnCreate()
{
    PainterFrameBase::OnCreate();
    record.painterWindow = window;
    record.frameWindow = GetParent(window);
    record.showInvisibles = sysGetSettingInt(environment, "KV", "ShowInvisibles", 0);
    KVWS_UtilSetCaption(record);
}

void LayoutViewBase::OnDestroy()
{
    StoreLayout(environment, *panes, LayoutOf(record));
    if (ClipStore::Stored().type() == typeid(ControlClip))
        ClipStore::Release();
    PainterFrameBase::OnDestroy();
}

void LayoutViewBase::DescribeObject(PainterOpenRequest& request) const
{
    request.objectKind = ObjectKindOf(record.kindCode);
    request.entry = GetObjectName(record);
    request.library = vmGetClassLibrary(environment.runtime, record.entry);
}

// Messages

LRESULT LayoutViewBase::WindowProc(unsigned message, WPARAM wParam, LPARAM lParam)
{
    switch (message) {
    case PainterMessage::UserObjectChosen:
        record.tool.userObjectClass = RecordAt<char const>(lParam);
        if (!record.tool.userObjectClass.empty())
            record.SetTool(CreateTool::userObject);
        return 0;
    case PainterMessage::LayoutStatusPanes:
        record.LayoutStatusPanes(static_cast<int>(wParam));
        return 0;
    case PainterMessage::GetCommandList: {
        if (wParam == CommandList::StandardCommand)
            return StandardCommand(static_cast<int>(lParam));
        auto const commands = CommandsOf(record, static_cast<int>(wParam));
        RecordAt<std::vector<int>>(lParam)->assign(commands.begin(), commands.end());
        return static_cast<LRESULT>(commands.size());
    }
    case WM_CLOSE:
    case WM_QUERYENDSESSION:
        return !wParam && !AskToSave(record, Changes::mayBeLost);
    case PainterMessage::MayClose:
        return PainterFrameBase::WindowProc(message, wParam, lParam) && AskToSave(record, Changes::mayBeLost);
    case PainterMessage::SaveBeforeAction:
        return !AskToSave(record, Changes::mustBeSaved);
    case WM_NOTIFY:
        TakeStyle(*RecordAt<NotifyHeader>(lParam), lParam);
        return 0;
    case PainterMessage::RefreshToolBars:
        sysUpdateCommandStates(environment, window);
        return 0;
    case WM_INITMENUPOPUP:
        KVWS_UtilSetCaption(record);
        GreyMenus();
        ShowStyleBar(record);
        [[fallthrough]];
    default:
        return PainterFrameBase::WindowProc(message, wParam, lParam);
    }
}

void LayoutViewBase::TakeStyle(NotifyHeader const& header, LPARAM lParam)
{
    if (header.code == STYLE_FONT)
        ChooseFont(record, *RecordAt<StyleFontNotice>(lParam));
    else if (header.code == STYLE_COLOR)
        ChooseColour(record, *RecordAt<StyleColorNotice>(lParam));
    sysUpdateCommandStates(environment, window);
}

Answer LayoutViewBase::OnNotify(NotifyCode code, Notice notice)
{
    if (code == NotifyCode::Changed)
        record.modified = true;
    else if (code == NotifyCode::LayoutChanged)
        properties->Show();
    else if (code == NotifyCode::CommitEdits
        || (code == NotifyCode::ViewActivated && notice.As<std::string>() != "WSL"))
        record.tabOrderMode.reset();
    return PainterFrameBase::OnNotify(code, notice);
}

// Commands

void LayoutViewBase::OnCommand(Command const& command)
{
    static constexpr CommandHandler<LayoutViewBase> handlers[] = {
        { editNewScript, &LayoutViewBase::EditScript },
        { editScript, &LayoutViewBase::EditScript },
        { save, &LayoutViewBase::Save },
        { 600, &LayoutViewBase::TakeText }, // typed into the style bar
        { 1092, &LayoutViewBase::Align },
        { 1094, &LayoutViewBase::Align },
        { 1096, &LayoutViewBase::Align },
        { options, &LayoutViewBase::ShowOptions },
        { 1456, &LayoutViewBase::ShowProperties },
        { 1760, &LayoutViewBase::SetBorder },
        { 1762, &LayoutViewBase::SetBorder },
        { 1764, &LayoutViewBase::SetBorder },
        { 1766, &LayoutViewBase::SetBorder },
        { 1768, &LayoutViewBase::SetBorder },
        { 1770, &LayoutViewBase::SetBorder },
        { 1772, &LayoutViewBase::SetBorder },
        { tabOrder, &LayoutViewBase::ToggleTabOrder },
        { 2290, &LayoutViewBase::Close },
        { followSelection, &LayoutViewBase::FollowSelection },
        { 40033, &LayoutViewBase::StartScript },
        { 40041, &LayoutViewBase::LeaveTool },
        { 40070, &LayoutViewBase::ShowProperties },
        { tabOrderOfCurrent, &LayoutViewBase::ToggleTabOrder },
        { 40139, &LayoutViewBase::ShowProperties },
        { 40141, &LayoutViewBase::ShowProperties },
        { selectDuplicateNames, &LayoutViewBase::SelectNames },
        { editScriptOfCurrent, &LayoutViewBase::EditScript },
        { saveAs, &LayoutViewBase::Save },
        { 40199, &LayoutViewBase::DropScriptList },
        { 40200, &LayoutViewBase::DropScriptList },
        { 40201, &LayoutViewBase::DropScriptList },
        { 40265, &LayoutViewBase::StartScript },
        { 40266, &LayoutViewBase::StartScript },
        { showInvisibles, &LayoutViewBase::ToggleInvisibles },
    };
    if (RunCommand<LayoutViewBase>(*this, handlers, command.id))
        return;
    PainterFrameBase::OnCommand(command);
    if (command.id == showPropertyView)
        properties->Show();
}

void LayoutViewBase::Close(int) { PostMessage(record.frameWindow, WM_CLOSE); }

void LayoutViewBase::Save(int command) { KVWS_GroupSave(record, command == saveAs, true); }

void LayoutViewBase::FollowSelection(int)
{
    properties->Show();
    hub.Notify(NotifyCode::SelectionShown);
    record.followUpPending = true;
}

void LayoutViewBase::TakeText(int) { TakeStyleText(record); }

void LayoutViewBase::Align(int command) { ChooseAlignment(record, command); }

void LayoutViewBase::SetBorder(int command) { ChooseBorder(record, command); }

void LayoutViewBase::SelectNames(int) { SelectDuplicateNames(record); }

void LayoutViewBase::ShowProperties(int)
{
    if (!IsViewOpen(propertyView))
        OnCommand({ showPropertyView });
    hub.Notify(NotifyCode::ActivateView, std::string(propertyView));
}

void LayoutViewBase::StartScript(int command)
{
    auto const& start = *std::ranges::find(scriptStarts, command, &ScriptStart::command);
    NewScript script { start.receiver, start.kind };
    if (hub.Notify(NotifyCode::StartNew, &script) == Answer::handled)
        return;
    panes->ShowView(start.view);
    hub.Notify(NotifyCode::StartNew, &script);
    if (command == 40033 && record.mainObject)
        hub.Notify(NotifyCode::SetStructureOwner,
            StructureOwner { structureOfAnObject, record.mainObject->GetClassRef() });
}

void LayoutViewBase::EditScript(int command)
{
    ::EditScript(record, command == editScriptOfCurrent ? record.currentObject : nullptr);
}

// Escape. Elsewhere than on the surface it belongs to whatever has the keyboard.
void LayoutViewBase::LeaveTool(int)
{
    Window const surface = record.surfaceWindow, focus = GetFocus();
    if (surface && (focus == surface || IsChild(surface, focus))) {
        record.tabOrderMode.reset();
        record.SetTool(CreateTool::none);
        SetFocus(surface);
    } else if (!sysForwardKey(environment, focus, VK_ESCAPE)) {
        for (unsigned const message : { WM_KEYDOWN, WM_KEYUP })
            SendMessage(focus, message, VK_ESCAPE);
    }
}

void LayoutViewBase::ShowOptions(int) { ShowPainterOptions(record); }

void LayoutViewBase::DropScriptList(int command) { hub.Notify(NotifyCode::OpenDropDown, int(command)); }

void LayoutViewBase::ToggleInvisibles(int)
{
    record.showInvisibles = !record.showInvisibles;
    sysSetSetting(environment, "KV", "ShowInvisibles", record.showInvisibles ? "1" : "0");
    ApplyShowInvisibles(record);
}

void LayoutViewBase::ToggleTabOrder(int command)
{
    auto* const container = command == tabOrder ? record.mainObject : record.currentObject;
    if (container)
        ToggleTabOrderMode(record, *container);
}

// In tab-order mode only the menu can be opened in which it ends.
void LayoutViewBase::GreyMenus() const
{
    Menu const bar = sysGetFrameMenu(environment, window);
    int const state = record.tabOrderMode ? MF_GRAYED : MF_ENABLED;
    bool isChanged = false;
    for (int i = 0; i < GetMenuItemCount(bar); ++i) {
        bool const isOfFrame = *GetMenuState(bar, i, MF_BYPOSITION) & MF_SYSMENU;
        bool const endsMode = GetMenuState(GetSubMenu(bar, i), tabOrder, MF_BYCOMMAND).has_value();
        if (!isOfFrame && !endsMode)
            isChanged |= EnableMenuItem(bar, i, MF_BYPOSITION | state) != state;
    }
    if (isChanged)
        DrawMenuBar(environment.mainWindow);
}

void LayoutViewBase::LimitCommands(CommandStateTable& table) const
{
    if (!record.tabOrderMode)
        return;
    table.DisableAll();
    table.Add(tabOrder, true, true);
}

void LayoutViewBase::GetCommandStates(CommandStateTable& table)
{
    PainterFrameBase::GetCommandStates(table);
    bool const canPlace = record.mainObject && !record.mainObject->HasLockedLayout();
    for (int const listOfTools : { 726, 732 })
        table.Add(listOfTools, canPlace);
    table.Add(tabOrder, canPlace && record.surfaceWindow, false);
    table.Add(tabOrderOfCurrent, record.currentObject && record.currentObject->IsTabPage());
    table.Add(save, record.mainObject && record.modified);
    table.Add(saveAs, record.mainObject);
    table.Add(options, record.mainObject);
    for (auto const& start : scriptStarts)
        table.Add(start.command, record.mainObject && HasView(start.view));
    for (int const command : { editNewScript, editScript, editScriptOfCurrent })
        table.Add(command, record.mainObject && HasView("WSS"));
    table.Add(1456, HasView(propertyView));
    table.Add(showInvisibles, true, record.showInvisibles);
    bool const hasScript = IsViewOpen("WSS") || IsViewOpen("WSV");
    for (int const command : scriptViewCommands)
        table.Add(command, hasScript);
}
