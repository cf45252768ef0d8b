/*
 * Runs the window of a layout painter by turning window messages, notifications and commands into
 * calls that work on one shared PainterRecord. WindowProc answers some messages itself and hands
 * the others to PainterFrameBase, while OnCommand tries its own table of methods before the base.
 * Views are reached through hub.Notify and the panes, and the property display is refreshed
 * through properties. Tab-order mode is state in the record that cuts across these paths: while it
 * is set, GreyMenus and LimitCommands shut nearly all commands, and OnNotify and LeaveTool can end
 * it.
 */
#include "painters/LayoutViewBase.h"

#include "KVUDO90.h"
#include "painters/CommandHandler.h"
#include "painters/CommandLists.h"
#include "painters/SaveQuestion.h"
#include "painters/ViewFactory.h"
#include "platform/development/CommandIds.h"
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
    // The command is the key by which StartScript finds its row, so each command that OnCommand
    // routes there needs one.
    int command;
    // The receiver is named inside the notification, the view is the one to open when nobody
    // handles it. They can differ: a new function is addressed to "WSP" but opens "WSS".
    char const *receiver, *view;
    int kind;
};
constexpr ScriptStart scriptStarts[] = {
    { CommandId::StructureNew, "WSX", "WSX", 0 },
    { CommandId::NewFunction, "WSP", "WSS", 1 },
    { CommandId::NewEvent, "WSP", "WSS", 0 },
};

// Script views serve them, and without one nobody else would grey them.
constexpr int scriptViewCommands[] = { CommandId::PasteStatement, CommandId::PasteFunction,
    CommandId::PasteSql, CommandId::NextMarker, CommandId::ShowPrototype, CommandId::ShowErrors,
    CommandId::DropControlList, CommandId::DropScriptList, CommandId::DropAncestorList,
    CommandId::FocusPrototype, CommandId::FocusScript, CommandId::FocusErrors, CommandId::ContextHelp };

constexpr char propertyView[] = "KVPL";
constexpr int structureOfAnObject = 1023;

// A kind without a case of its own is reported as Form, so a new kind that must be told apart
// needs a case here.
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

// The record is built on the services of the base, and the properties on the record, so the base
// must come first. The one record is then registered under two types, and a lookup by either
// reaches the same state.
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
    // Members of this class are destroyed before the base and its services, so the views have to
    // be let go here, while the record still exists. The controls are released after them.
    services.Revoke<LayoutManager>(); // its views look at the record
    ReleaseAllControls(record);
}

void LayoutViewBase::OnCreate()
{
    // The base goes first, then the record gets the window handles. The setting falls back to 0,
    // so invisible controls stay hidden until ToggleInvisibles has stored "1".
    PainterFrameBase::OnCreate();
    record.painterWindow = window;
    record.frameWindow = GetParent(window);
    record.showInvisibles = sysGetSettingInt(environment, "KV", "ShowInvisibles", 0);
    KVWS_UtilSetCaption(record);
}

void LayoutViewBase::OnDestroy()
{
    // The layout is read from the panes before the base takes its own turn at closing down.
    StoreLayout(environment, *panes, LayoutOf(record));
    // The store is emptied just when it holds controls; a clip of another type stays for whoever
    // put it there.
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
        // With an empty name the current tool stays as it is. Otherwise the class is already in
        // the record when SetTool runs.
        if (!record.tool.userObjectClass.empty())
            record.SetTool(CommandId::ToolUserObject);
        return 0;
    case PainterMessage::LayoutStatusPanes:
        record.LayoutStatusPanes(static_cast<int>(wParam));
        return 0;
    // Two forms of answer share this message. For StandardCommand, lParam is a number and the
    // command is the result; for other lists, lParam is the address of the caller's vector, which
    // is overwritten, and the result is its new length.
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
        // The user is asked about changes after the base has agreed, so a refusal there spares the
        // question.
        return PainterFrameBase::WindowProc(message, wParam, lParam) && AskToSave(record, Changes::mayBeLost);
    case PainterMessage::SaveBeforeAction:
        // The result is the reverse of that of MayClose: nonzero here means that AskToSave
        // returned false and the action must not go on.
        return !AskToSave(record, Changes::mustBeSaved);
    case WM_NOTIFY:
        TakeStyle(*RecordAt<NotifyHeader>(lParam), lParam);
        return 0;
    case PainterMessage::RefreshToolBars:
        sysUpdateCommandStates(environment, window);
        return 0;
    // The caption, the greyed menus and the style bar are brought up to date as a menu opens, and
    // the base still gets the message afterwards.
    case WM_INITMENUPOPUP:
        KVWS_UtilSetCaption(record);
        GreyMenus();
        ShowStyleBar(record);
        [[fallthrough]];
    default:
        return PainterFrameBase::WindowProc(message, wParam, lParam);
    }
}

// The header's code tells which larger notice lies at the same address, so lParam may be read as a
// font or colour notice only after the code has been compared. Command states are refreshed for
// other codes too.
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
    // Leaving the surface ends tab-order mode: edits being committed do so, and so does activating
    // a view other than "WSL". Each notification goes on to the base, whatever was done here.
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
    // Several commands share a method, which gets the command's number and tells them apart by it.
    // A command listed here does not reach the base, so a method that needs the base's work as
    // well must call it.
    static constexpr CommandHandler<LayoutViewBase> handlers[] = {
        { CommandId::ScriptEdit, &LayoutViewBase::EditScript },
        { CommandId::ScriptEditItem, &LayoutViewBase::EditScript },
        { CommandId::FileSave, &LayoutViewBase::Save },
        { CommandId::StyleText, &LayoutViewBase::TakeText }, // typed into the style bar
        { CommandId::AlignTextLeft, &LayoutViewBase::Align },
        { CommandId::AlignTextCenter, &LayoutViewBase::Align },
        { CommandId::AlignTextRight, &LayoutViewBase::Align },
        { CommandId::Options, &LayoutViewBase::ShowOptions },
        { CommandId::ShowProperties, &LayoutViewBase::ShowProperties },
        { CommandId::BorderNone, &LayoutViewBase::SetBorder },
        { CommandId::BorderUnderline, &LayoutViewBase::SetBorder },
        { CommandId::BorderBox, &LayoutViewBase::SetBorder },
        { CommandId::BorderShadowBox, &LayoutViewBase::SetBorder },
        { CommandId::BorderRaised, &LayoutViewBase::SetBorder },
        { CommandId::BorderLowered, &LayoutViewBase::SetBorder },
        { CommandId::BorderResize, &LayoutViewBase::SetBorder },
        { CommandId::TabOrder, &LayoutViewBase::ToggleTabOrder },
        { CommandId::FileClose, &LayoutViewBase::Close },
        { CommandId::AfterSelection, &LayoutViewBase::FollowSelection },
        { CommandId::StructureNew, &LayoutViewBase::StartScript },
        { CommandId::Escape, &LayoutViewBase::LeaveTool },
        { CommandId::ShowProperties2, &LayoutViewBase::ShowProperties },
        { CommandId::TabPageOrder, &LayoutViewBase::ToggleTabOrder },
        { CommandId::ShowProperties3, &LayoutViewBase::ShowProperties },
        { CommandId::ShowProperties4, &LayoutViewBase::ShowProperties },
        { CommandId::CheckNames, &LayoutViewBase::SelectNames },
        { CommandId::TabPageScript, &LayoutViewBase::EditScript },
        { CommandId::WindowSaveAs, &LayoutViewBase::Save },
        { CommandId::DropBarList1, &LayoutViewBase::DropScriptList },
        { CommandId::DropBarList2, &LayoutViewBase::DropScriptList },
        { CommandId::DropBarList3, &LayoutViewBase::DropScriptList },
        { CommandId::NewFunction, &LayoutViewBase::StartScript },
        { CommandId::NewEvent, &LayoutViewBase::StartScript },
        { CommandId::ShowInvisibles, &LayoutViewBase::ToggleInvisibles },
    };
    if (RunCommand<LayoutViewBase>(*this, handlers, command.id))
        return;
    // ShowPropertyView is left to the base, and the properties are filled in afterwards, when the
    // view has had its chance to open.
    PainterFrameBase::OnCommand(command);
    if (command.id == CommandId::ShowPropertyView)
        properties->Show();
}

void LayoutViewBase::Close(int) { PostMessage(record.frameWindow, WM_CLOSE); }

void LayoutViewBase::Save(int command) { KVWS_GroupSave(record, command == CommandId::WindowSaveAs, true); }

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
    // A closed view is opened through OnCommand, which also fills it; an open one is merely
    // brought forward by the notification below.
    if (!IsViewOpen(propertyView))
        OnCommand({ CommandId::ShowPropertyView });
    hub.Notify(NotifyCode::ActivateView, std::string(propertyView));
}

void LayoutViewBase::StartScript(int command)
{
    // The search result is used without a test for the end of the table, which holds because the
    // three commands routed here each have a row.
    auto const& start = *std::ranges::find(scriptStarts, command, &ScriptStart::command);
    NewScript script { start.receiver, start.kind };
    // An open view that takes the script ends the matter. Otherwise the view is opened and the
    // same request sent again: NewFunction first asks for "WSP" with kind 1, then shows "WSS" and
    // repeats it.
    if (hub.Notify(NotifyCode::StartNew, &script) == Answer::handled)
        return;
    panes->ShowView(start.view);
    hub.Notify(NotifyCode::StartNew, &script);
    // The owner follows the second request, so that the new structure exists before it is tied to
    // the class of the main object.
    if (command == CommandId::StructureNew && record.mainObject)
        hub.Notify(NotifyCode::SetStructureOwner,
            StructureOwner { structureOfAnObject, record.mainObject->GetClassRef() });
}

// For TabPageScript the current object is passed on, for the other commands null. The leading
// colons are needed because this method hides the free function of the same name.
void LayoutViewBase::EditScript(int command)
{
    ::EditScript(record, command == CommandId::TabPageScript ? record.currentObject : nullptr);
}

// Escape. Elsewhere than on the surface it belongs to whatever has the keyboard.
void LayoutViewBase::LeaveTool(int)
{
    Window const surface = record.surfaceWindow, focus = GetFocus();
    // The focus may also lie in a child window of the surface, such as a control, and Escape
    // counts for the surface then as well.
    if (surface && (focus == surface || IsChild(surface, focus))) {
        record.tabOrderMode.reset();
        record.SetTool(CreateTool::none);
        SetFocus(surface);
    } else if (!sysForwardKey(environment, focus, VK_ESCAPE)) {
        // When the key could not be forwarded, the focused window gets a press and a release, in
        // that order, as from the keyboard.
        for (unsigned const message : { WM_KEYDOWN, WM_KEYUP })
            SendMessage(focus, message, VK_ESCAPE);
    }
}

void LayoutViewBase::ShowOptions(int) { ShowPainterOptions(record); }

void LayoutViewBase::DropScriptList(int command) { hub.Notify(NotifyCode::OpenDropDown, int(command)); }

void LayoutViewBase::ToggleInvisibles(int)
{
    record.showInvisibles = !record.showInvisibles;
    // Stored as text, "1" or "0", which OnCreate reads back as a number for the next painter.
    sysSetSetting(environment, "KV", "ShowInvisibles", record.showInvisibles ? "1" : "0");
    ApplyShowInvisibles(record);
}

void LayoutViewBase::ToggleTabOrder(int command)
{
    // TabOrder works on the main object, TabPageOrder on the current one. Without such an object
    // nothing happens.
    auto* const container = command == CommandId::TabOrder ? record.mainObject : record.currentObject;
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
        // A search by command also looks into nested submenus, so the menu that holds TabOrder is
        // found however deep the entry lies.
        bool const endsMode = GetMenuState(GetSubMenu(bar, i), CommandId::TabOrder, MF_BYCOMMAND).has_value();
        // EnableMenuItem returns the former state, so the bar is redrawn only on a real change:
        // the first call in tab-order mode gets MF_ENABLED back where MF_GRAYED is set, the next
        // gets MF_GRAYED and draws nothing.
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
    // Everything is disabled first and TabOrder added back afterwards, enabled and ticked; the
    // other order would shut the one command that ends the mode.
    table.DisableAll();
    table.Add(CommandId::TabOrder, true, true);
}

void LayoutViewBase::GetCommandStates(CommandStateTable& table)
{
    PainterFrameBase::GetCommandStates(table);
    // False without a main object too, so the tools and the tab order need no test of their own
    // for it.
    bool const canPlace = record.mainObject && !record.mainObject->HasLockedLayout();
    for (int const listOfTools : { CommandId::ControlTools, CommandId::ArrangeTools })
        table.Add(listOfTools, canPlace);
    table.Add(CommandId::TabOrder, canPlace && record.surfaceWindow, false);
    table.Add(CommandId::TabPageOrder, record.currentObject && record.currentObject->IsTabPage());
    table.Add(CommandId::FileSave, record.mainObject && record.modified);
    table.Add(CommandId::WindowSaveAs, record.mainObject);
    table.Add(CommandId::Options, record.mainObject);
    // A kind of painter that lacks the view cannot start the script, even with an object open.
    for (auto const& start : scriptStarts)
        table.Add(start.command, record.mainObject && HasView(start.view));
    for (int const command : { CommandId::ScriptEdit, CommandId::ScriptEditItem, CommandId::TabPageScript })
        table.Add(command, record.mainObject && HasView("WSS"));
    table.Add(CommandId::ShowProperties, HasView(propertyView));
    table.Add(CommandId::ShowInvisibles, true, record.showInvisibles);
    // One open script view of either kind is enough for the whole list.
    bool const hasScript = IsViewOpen("WSS") || IsViewOpen("WSV");
    for (int const command : scriptViewCommands)
        table.Add(command, hasScript);
}
