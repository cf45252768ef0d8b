/*
 * Shows a window class as a modal preview, with its controls, menu and scripts, and returns what
 * there is to tell the developer. vmRunClass creates an instance and passes its attributes to a
 * RunningWindow, whose Run lasts until the dialog ends. Start builds the menu and the controls; a
 * posted message then creates the script runner and triggers "open". Clicks, menu items and
 * shortcuts meet in RunClicked, which has typed input accepted before the script runs. The map
 * from window handles to attribute blocks links the messages to the controls, and Close ends the
 * dialog only when the changed rows are settled.
 */
#include "platform/running/RunningWindow.h"

#include "platform/CodePage.h"
#include "platform/catalogue/PropertyWords.h"
#include "platform/dialogs/DialogObjectBase.h"
#include "platform/gridsheet/Grid.h"
#include "platform/running/KeyboardOrder.h"
#include "platform/running/KeyboardReturn.h"
#include "platform/running/LabelledPages.h"
#include "platform/running/RunningFrame.h"
#include "platform/running/ScriptRunner.h"
#include "platform/running/ScrolledContents.h"
#include "platform/running/TitleIcons.h"
#include "platform/runtime/Classes.h"
#include "platform/runtime/Instances.h"
#include "platform/runtime/controls/ControlKinds.h"
#include "platform/runtime/controls/EditMaskWindow.h"
#include "platform/runtime/controls/Pointers.h"
#include "platform/runtime/controls/RunningAttributes.h"
#include "platform/runtime/controls/TabWindow.h"
#include "platform/system/DesktopDocuments.h"
#include "platform/system/databases/DatabaseFile.h"
#include "platform/system/libraries/KeptWork.h"
#include "platform/system/libraries/LibraryDialogs.h"
#include "platform/values/Formats.h"
#include "platform/windows/Controls.h"
#include "platform/windows/Input.h"
#include "platform/windows/ListView.h"
#include "platform/windows/Metrics.h"
#include "platform/windows/Painting.h"
#include "platform/windows/TreeView.h"
#include "platform/windows/controls/ToolTip.h"
#include "platform/windows/desktop/Front.h"
#include "platform/windows/dialogs/DialogWindow.h"

#include <algorithm>
#include <cctype>
#include <unordered_map>

namespace {

constexpr int firstMenuCommand = 1000; // above those of the dialog's own keys

bool IsCancelButton(AttributeBlock const& control)
{
    auto const* const button = std::get_if<ButtonExtension>(&control.extension);
    auto const* const picture = std::get_if<PictureExtension>(&control.extension);
    return (button && button->isCancel) || (picture && picture->isCancel);
}

// The map of controls points into the children of block, and mdiFrame refers to block and menu. So
// block must keep its place, and no child may be added or removed after Start.
class RunningWindow final : public DialogObjectBase {
public:
    RunningWindow(Environment& shell, AttributeBlock attributes, Ref<Connection> database)
        : environment(shell)
        , block(std::move(attributes))
        , connection(std::move(database))
    {
    }

    struct Ending {
        std::vector<CompilerMessage> messages;
        bool isByTypist = false; // who has pressed Escape, perhaps once too often
    };
    Ending Run(Window owner);

private:
    std::intptr_t DialogProc(unsigned message, WPARAM, LPARAM) override;
    void Start();
    std::string NameOf(AttributeBlock const& object) const;
    void Remark(AttributeBlock const& object, std::string text);
    std::intptr_t Draw(unsigned message, WPARAM, LPARAM) const;
    void CreateControls(AttributeBlock& container, Window parent);
    static void JoinGridsheets(AttributeBlock const& container);
    void MakeFrame();
    void OnFocus(Window);
    void Reveal(Window control); // on its page, and in all that scrolls
    void Place() const;
    void OpenObject();
    bool IsUsed() const { return FindDialogState(window)->isUsed; }
    bool MayStore(); // the rows that a script wants to store
    void OnControl(AttributeBlock const& control, int notification);
    void RunScript(AttributeBlock const& control, int notification);
    bool RunClicked(AttributeBlock const&); // false: nothing follows from it
    void SettleChoice(AttributeBlock const& clicked, bool isTaken);
    bool IsTriggered(AttributeBlock const& object, std::string_view event) const;
    bool IsTyping(Message const& key) const;
    bool Choose(AttributeBlock const* item); // of the menu; false: nothing follows from it
    void Cancel();
    bool Close(); // false: it stays
    LRESULT OnNotice(NotifyHeader const&) const;
    static void OpenAddress(AttributeBlock const& control);
    bool LeavesAllRows() const; // false: something that was typed has to stay
    bool HasChangedRows() const;
    void PaintShapes() const;
    AttributeBlock const& BlockOf(Window control) const;
    AttributeBlock const& ControlAround(Window part) const;
    bool ShowPointer(Window pointed, int part);
    void OpenDocument(AttributeBlock const& control, int notification);

    static constexpr unsigned openObject = WM_USER; // posted

    Environment& environment;
    AttributeBlock block;
    Ref<Connection> const connection; // for its Gridsheets; there may be none
    std::optional<ScriptRunner> scripts; // once the window is on the screen
    std::vector<CompilerMessage> remarks; // beside those about scripts
    std::unordered_map<Window, AttributeBlock*> controls;
    std::unordered_map<Window, ScrolledContents> scrolled; // by their containers
    // Set when WM_CLOSE comes while a box has disabled the window. WM_ENABLE reads it and posts
    // the message again.
    bool isToClose = false; // as soon as it is enabled again
    bool hasLeft = false; // so that changed rows were stored or given up
    // The first is set by a typing key, the second when Cancel has really ended the window. Run
    // reports the typist only when both hold.
    bool isTypedIn = false, isCancelled = false;
    KeyboardReturn keyboard;
    // Declared before mdiFrame, which refers to it, and so destroyed after it.
    std::optional<RunningMenu> menu;
    std::optional<RunningFrame> mdiFrame;
    std::unordered_map<AttributeBlock const*, DesktopDocument> documents; // that the desktop shows
    std::optional<ToolTip> toolTip;
    TitleIcons icons { environment };
};

RunningWindow::Ending RunningWindow::Run(Window owner)
{
    // A child window cannot be a popup as well, and a disabled one could not be used.
    Style const style = (block.style & ~Style { WS_CHILD | WS_DISABLED }) | WS_POPUP;
    FrameExtent const frame
        = FrameOf(style, block.exStyle, false); // the menu takes its place from the window
    // The block has the size of the whole window, but the layout wants the client area. A width of
    // 800 with borders of 8 on both sides gives 784; a window smaller than its borders gives 0
    // instead of a negative size.
    DialogLayout const layout { .caption = block.text,
        .client = { std::max(block.width - frame.left - frame.right, 0),
            std::max(block.height - frame.top - frame.bottom, 0) },
        .style = style,
        .exStyle = block.exStyle };
    RunDialog(layout, owner, Procedure, Self(),
        { .kind = ModalWait::Kind::dialog, .id = runningWindow, .caption = block.text });
    // The runner is created by the posted openObject. When the dialog ends before that, no script
    // has run and there is nothing to tell.
    if (!scripts)
        return {};
    scripts->TellOthers([this](auto const& object, auto event) { return IsTriggered(object, event); });
    remarks.insert(remarks.end(), scripts->Messages().begin(), scripts->Messages().end());
    return { remarks, isCancelled && isTypedIn };
}

// Nonzero means that the message is handled. Where the sender waits for a result, this goes into
// DWL_MSGRESULT first, since the return value of a dialog procedure does not reach it; the colour
// messages in Draw are an exception.
std::intptr_t RunningWindow::DialogProc(unsigned message, WPARAM wParam, LPARAM lParam)
{
    switch (message) {
    case WM_INITDIALOG:
        Start();
        return 1;
    case openObject:
        OpenObject();
        return 1;
    case WM_COMMAND:
        // Escape arrives as IDCANCEL, which is 2; the numbers of the menu start at 1000 and cannot
        // meet it. Commands of the menu have no window in lParam, those of controls do.
        if (LOWORD(wParam) == IDCANCEL)
            Cancel();
        else if (!lParam)
            Choose(menu->ItemOf(LOWORD(wParam)));
        else
            OnControl(BlockOf(Window(lParam)), HIWORD(wParam));
        return 1;
    case WM_CLOSE:
        // A message box disables its owner while it is open. Closing now would end the dialog
        // beneath a script that still waits for the answer.
        isToClose = !IsWindowEnabled(window); // a box of the script that closes it is still open
        if (!isToClose)
            Close();
        return 1;
    case WM_ENABLE:
        // Posted, so that the code that showed the box can go on first. If it shows another box at
        // once, WM_CLOSE finds the window disabled again and waits for the next WM_ENABLE.
        if (wParam && isToClose)
            PostMessage(window, WM_CLOSE);
        return 0;
    case WM_QUERYENDSESSION:
        if (!Close())
            DeclineEnd();
        return 1;
    case WM_DESTROY:
        // WM_DESTROY reaches a window before its children are destroyed, so the Gridsheets can
        // still be asked for their changes here.
        if (!hasLeft && HasChangedRows()) // the desktop has ended
            RememberLostRows(environment,
                vmGetEntryTitle(environment.runtime, vmGetInstanceClass(*block.classInfo).entry));
        return 0;
    case WM_SIZE:
        // The client area of a minimized window is empty. Fitting bars and contents to it would be
        // work for nothing, as another WM_SIZE comes when the window is restored.
        if (wParam == SIZE_MINIMIZED)
            return 0;
        if (mdiFrame)
            mdiFrame->Arrange();
        if (auto const contents = scrolled.find(window); contents != scrolled.end())
            contents->second.Fit();
        // A smaller window may have pushed the control with the keyboard out of sight. This comes
        // after the contents were fitted, as Reveal scrolls within the new size.
        if (Window const focus = GetFocus(); IsChild(window, focus))
            Reveal(focus);
        return 0;
    case WM_MENUSELECT:
        // For an item that opens a submenu the low word is a position and not a command, so it
        // cannot be looked up. When the menu closes the flags are 0xFFFF, which contain MF_POPUP
        // too, and the explanation goes away.
        if (mdiFrame)
            mdiFrame->Explain(HIWORD(wParam) & MF_POPUP ? nullptr : menu->ItemOf(LOWORD(wParam)));
        return 1;
    case WM_NOTIFY:
        SetWindowLong(window, DWL_MSGRESULT, OnNotice(*RecordAt<NotifyHeader>(lParam)));
        return 1;
    case WM_SETCURSOR:
        // True keeps the default handling from replacing the pointer that was just set.
        SetWindowLong(window, DWL_MSGRESULT, ShowPointer(Window(wParam), LOWORD(lParam)));
        return 1;
    case WM_MOUSEWHEEL:
        if (auto const contents = scrolled.find(window); contents != scrolled.end())
            contents->second.OnScroll(SB_VERT, WheelLines(wParam) > 0 ? SB_PAGEUP : SB_PAGEDOWN);
        return 1;
    case WM_HSCROLL:
    case WM_VSCROLL:
        // The bars of the window itself send no handle. A handle belongs either to a container
        // that scrolls or to a control whose kind follows its own scrolling.
        if (auto const contents = scrolled.find(lParam ? Window(lParam) : window); contents != scrolled.end())
            contents->second.OnScroll(message == WM_VSCROLL ? SB_VERT : SB_HORZ, LOWORD(wParam));
        else if (auto const follow = KindOf(BlockOf(Window(lParam)).typeCode).kind.onScroll)
            follow(Window(lParam), LOWORD(wParam));
        return 1;
    default:
        return Draw(message, wParam, lParam);
    }
}

// The order matters: the menu has to exist before MakeFrame, which takes its commands from it, and
// the frame before Place, since maximizing sends a WM_SIZE that arranges the bars.
void RunningWindow::Start()
{
    toolTip.emplace(window);
    FindDialogState(window)->lettersNeedAlt = true; // or a name typed in the wrong place deletes rows
    // The lambda keeps isChosen between calls, so the repeats of a held key get the answer of its
    // first press. If Delete has chosen a menu item, the repeats are swallowed without choosing it
    // again; if it was typing, they go on to the field.
    FindDialogState(window)->onShortcut = [this, isChosen = false](Message const& key) mutable {
        bool const isTyping = IsTyping(key);
        isTypedIn |= isTyping;
        if (!(key.lParam & repeatedKey)) // held, it would delete row after row
            isChosen = !isTyping && Choose(menu->ItemOf(key));
        return isChosen;
    };
    // Stops at the first Tab that has a page for the letter. False leaves the letter to others.
    FindDialogState(window)->onLetter = [this](int letter) {
        return std::ranges::any_of(controls, [letter](auto const& control) {
            return control.second->typeCode == SystemType::Tab && ShowPage(*control.second, letter);
        });
    };
    FindDialogState(window)->onFocus = [this](Window control) { OnFocus(control); };
    block.window = window;
    SetWindowLong(window, GWL_EXSTYLE, ExStyleOf(window) & ~WS_EX_DLGMODALFRAME); // a dialog has no icon
    icons.Show(
        window, vmGetValue(*block.classInfo, FindProperty(SystemType::Window, Property::Icon)->field).Text());
    menu.emplace(block, firstMenuCommand);
    SetMenu(window, menu->GetMenu());
    // A menu that is named but missing does not stop the preview: the window opens without it, and
    // the developer gets a warning.
    if (auto const& name = block.As<WindowExtension>().menuName; !name.empty() && !menu->GetMenu())
        Remark(block, FormatText("There is no menu %s.", name));
    CreateControls(block, window);
    MakeFrame();
    Place();
    PostMessage(window, openObject); // then the window has the keyboard, and Escape stops what takes long
}

std::string RunningWindow::NameOf(AttributeBlock const& object) const
{
    return vmGetClassName(environment.runtime, vmGetInstanceClass(*object.classInfo));
}

void RunningWindow::Remark(AttributeBlock const& object, std::string text)
{
    remarks.push_back({ .kind = MessageKind::warning, .object = NameOf(object), .text = std::move(text) });
}

std::intptr_t RunningWindow::Draw(unsigned message, WPARAM wParam, LPARAM lParam) const
{
    switch (message) {
    case WM_ERASEBKGND:
        FillRect(*RecordAt<DeviceContext>(wParam), GetClientRect(window), SolidBrush(block.backColor));
        SetWindowLong(window, DWL_MSGRESULT, true);
        return 1;
    case WM_PAINT:
        PaintShapes();
        return 1;
    case WM_DRAWITEM: {
        auto const& item = *RecordAt<DrawItemStruct>(lParam);
        vmDrawControlItem(BlockOf(item.window), item);
        vmDrawBorder(BlockOf(item.window));
        return 1;
    }
    }
    // The seven WM_CTLCOLOR messages have consecutive numbers, from MSGBOX to STATIC. Whatever
    // lies outside them gets 0 and with it the default handling.
    if (message < WM_CTLCOLORMSGBOX || message > WM_CTLCOLORSTATIC)
        return 0;
    // Push buttons have no colours: round their corners the container is seen.
    Window const control(lParam);
    auto const& coloured = BlockOf(message == WM_CTLCOLORBTN ? GetParent(control) : control);
    // The brush is the return value itself, as Windows expects for these messages. For
    // WM_CTLCOLORDLG the handle is that of the window, for which BlockOf gives block.
    return Parameter(vmControlColorBrush(coloured, *RecordAt<DeviceContext>(wParam))).value;
}

// They lie as they are drawn.
void RunningWindow::CreateControls(AttributeBlock& container, Window parent)
{
    // Goes down the tree: a control gets its window, then its children are created inside it. The
    // order refers to the blocks and is applied after the loop, once their windows exist.
    auto const order = OrderForKeyboard(container);
    bool const isTab = container.typeCode == SystemType::Tab;
    std::vector<AttributeBlock const*> pages;
    for (AttributeBlock& control : container.children) {
        // A hidden page gets no window, but a null holds its place. Of three pages with the second
        // hidden, the list is first, null, third, so the third keeps its number.
        bool const isPage = isTab && control.typeCode == SystemType::UserObject;
        if (isPage && !(control.style & WS_VISIBLE)) {
            pages.push_back(nullptr);
            continue;
        }
        // Without a window the control is left out of the map, and its children are not created
        // either.
        if (!vmCreateControlWindow(control, parent))
            continue;
        if (control.bringToTop)
            SetWindowPos(control.window, HWND_TOP, 0, 0, 0, 0, SWP_NOMOVE | SWP_NOSIZE | SWP_NOACTIVATE);
        if (control.accelerator)
            FindDialogState(window)->letters[control.window]
                = UpperLetter(static_cast<int>(control.accelerator));
        if (IsCancelButton(control))
            FindDialogState(window)->waysOut.insert(control.window);
        // Entered before the control is started and its children are created, since messages that
        // they cause look for their block here.
        controls[control.window] = &control;
        if (auto const* const gridsheet = std::get_if<GridsheetControlExtension>(&control.extension))
            icons.Show(control.window, gridsheet->icon);
        if (auto const start = KindOf(control.typeCode).kind.startWindow)
            start(control);
        NoteDefaultButton(window, control.window);
        CreateControls(control, control.window);
        if (isPage)
            pages.push_back(&control);
    }
    SetKeyboardOrder(order, parent);
    // Only now do the windows of the pages exist.
    if (isTab)
        vmRefreshTabWindow(container, pages);
    if (ScrolledContents::MayScroll(container))
        scrolled.try_emplace(parent, container);
    // Needs the windows of all siblings, so it cannot move into the loop.
    JoinGridsheets(container);
}

// A master's Tag says which columns of its detail hold its values.
void RunningWindow::JoinGridsheets(AttributeBlock const& container)
{
    // Pairs are sought among siblings only; a detail in another container is not joined. A Tag
    // without pairs joins nothing, and one master may have several details.
    for (auto const& master : container.children) {
        auto const pairs = master.typeCode == SystemType::Gridsheet ? ReadPairs(master.tag) : ColumnPairs();
        for (auto const& detail : container.children)
            if (!pairs.empty() && &detail != &master)
                gsJoin(master.window, detail.window, pairs);
    }
}

// The client area of an MDI frame fills it, in a colour of its own.
void RunningWindow::MakeFrame()
{
    // A window without such a child is no MDI frame. Then mdiFrame stays empty, which is why its
    // users ask for it first.
    auto const client
        = std::ranges::find(block.children, TypeCode(SystemType::MdiClient), &AttributeBlock::typeCode);
    if (client == block.children.end())
        return;
    // WM_ERASEBKGND fills the window with the colour of block, so the colour is taken over there.
    block.backColor = client->backColor;
    mdiFrame.emplace(block, *menu);
}

void RunningWindow::OnFocus(Window focus)
{
    Reveal(focus);
    // The keyboard may be in a part of a control, such as the field of a combo box. Both are
    // passed on: the control that it belongs to, and the part itself.
    keyboard.OnFocus(ControlAround(focus), focus);
}

void RunningWindow::Reveal(Window control)
{
    // Climbs from the control to the window, so the control has to lie inside it. At each step
    // page is the child of the container on this path, and for a Tab that is the page to show. The
    // rectangle is read anew each time, because scrolling an inner container has moved the
    // control.
    for (Window container = control; container != window;) {
        Window const page = std::exchange(container, GetParent(container));
        if (BlockOf(container).typeCode == SystemType::Tab)
            ShowPage(BlockOf(container), page);
        if (auto const contents = scrolled.find(container); contents != scrolled.end())
            contents->second.Reveal(GetWindowRect(control));
    }
}

void RunningWindow::Place() const
{
    constexpr int maximized = 2;
    auto const& look = block.As<WindowExtension>();
    if (!look.center) { // the application's screen may be larger than this one
        Size const screen = GetClientRect(GetDesktopWindow()).GetSize();
        Size const size = GetWindowRect(window).GetSize();
        // The inner maximum keeps the limits in order when the window is larger than the screen.
        // With a screen 1920 wide and a window of 2000, the upper limit is 0 instead of -80, and
        // the window starts at the left edge.
        SetWindowPos(window, {}, std::clamp(block.x, 0, std::max(screen.width - size.width, 0)),
            std::clamp(block.y, 0, std::max(screen.height - size.height, 0)), 0, 0,
            SWP_NOSIZE | SWP_NOZORDER | SWP_NOACTIVATE);
    }
    if (look.windowState == maximized)
        ShowWindow(window, SW_MAXIMIZE);
}

// The first one in sight that a script has filled: it is what the window is there for. Null: none.
static Window FindFilledGridsheet(AttributeBlock& container)
{
    // Searches in depth, in the order of the keyboard. IsWindowVisible asks the parents too, so a
    // sheet on a page that is not shown does not count.
    for (AttributeBlock* const control : OrderForKeyboard(container)) {
        bool const isFilled = IsWindowVisible(control->window) && gsIsConnected(control->window);
        if (Window const found = isFilled ? control->window : FindFilledGridsheet(*control))
            return found;
    }
    return {};
}

// What no script connects shows its rows by itself.
void RunningWindow::OpenObject()
{
    scripts.emplace(environment.runtime, block, connection.get(), [this] { return MayStore(); });
    scripts->AddMenu(menu->GetBlock());
    scripts->Trigger(block, "open");
    // Sought after "open" has run, but before the loop below shows rows in the other sheets, so
    // that only those filled by the script count.
    Window const filled = FindFilledGridsheet(block);
    for (auto const& [window, control] : controls)
        if (control->typeCode == SystemType::Gridsheet && !gsIsConnected(window))
            gsShowRows(window, connection.get());
    // Asked after all sheets have had the chance to show their rows.
    for (auto const& [window, control] : controls)
        for (auto& fault : gsFindFaults(window))
            Remark(*control, std::move(fault));
    if (filled)
        SetFocus(filled);
}

// The database is the one that was used last, whichever project that belongs to, and nothing tells a
// stranger's script from the developer's own.
bool RunningWindow::MayStore()
{
    if (!connection)
        return true;
    // The permission holds for this library together with this database file; another of either
    // asks again. It lies in the environment and so outlasts the preview.
    std::pair const storing(
        vmGetClassLibrary(environment.runtime, vmGetInstanceClass(*block.classInfo).entry),
        connection->File());
    // No is the default button, so a stray Return stores nothing. A refusal is not remembered: the
    // next attempt asks again.
    bool const mayStore = environment.storingLibraries.contains(storing)
        || MessageBox(window,
               FormatText("This window wants to store rows in the database %s.\r\n\r\n"
                          "Let windows of this library do so until the program ends?",
                   connection->File()),
               "Preview", MB_YESNO | MB_ICONQUESTION | MB_DEFBUTTON2, rowsToStore)
            == IDYES;
    if (mayStore)
        environment.storingLibraries.insert(storing);
    return mayStore;
}

bool RunningWindow::LeavesAllRows() const
{
    // All windows go to gsLeave in one call, so there is a single answer for the whole preview.
    std::vector<Window> windows;
    for (auto const& [each, control] : controls)
        windows.push_back(each);
    return gsLeave(windows);
}

bool RunningWindow::HasChangedRows() const
{
    return std::ranges::any_of(controls, [](auto const& control) { return gsIsChanged(control.first); });
}

void RunningWindow::RunScript(AttributeBlock const& control, int notification)
{
    bool const isGridsheet = control.typeCode == SystemType::Gridsheet;
    // Notifications can come while the controls are being created, before there is a runner.
    // BlockOf gives block for a window that it does not know, and no script belongs to that.
    if (!scripts || &control == &block)
        return;
    // A Gridsheet has notification numbers of its own. For the others BN_CLICKED is enough, as it
    // is 0 just like STN_CLICKED, the click on a static control.
    if (notification == (isGridsheet ? int { GridNotify::Clicked } : BN_CLICKED)) {
        RunClicked(control);
    } else if (isGridsheet && notification == GridNotify::RowChanged) {
        scripts->Trigger(
            control, "rowfocuschanged", { std::int64_t { gsGetCurrentCell(control.window).row } });
    }
}

void RunningWindow::OnControl(AttributeBlock const& control, int notification)
{
    if (control.typeCode == SystemType::Gridsheet && notification == GridNotify::Refused)
        Reveal(control.window); // or nobody could mend it
    // The script may close the window. The control can still be used below, since its block
    // belongs to this object and not to the dialog.
    RunScript(control, notification);
    if (notification == BN_CLICKED)
        OpenAddress(control);
    OpenDocument(control, notification);
}

// Without Ctrl and Alt these keys change a text or value, whichever menu item has one of them.
bool RunningWindow::IsTyping(Message const& key) const
{
    bool const isPlain = !IsDown(VK_CONTROL) && !IsDown(VK_MENU);
    // VK_DELETE is 0x2E and VK_F1 is 0x70. Delete, digits, letters and the number pad lie between
    // them; Return, Escape and the arrows lie below, and the function keys start at the upper
    // limit. So F5 is never typing.
    if (!isPlain || key.wParam < VK_DELETE || key.wParam >= VK_F1)
        return false;
    // DLGC_HASSETSEL marks an edit field. One that is read only takes no text, so there the key
    // may choose a menu item.
    if (SendMessage(key.window, WM_GETDLGCODE) & DLGC_HASSETSEL)
        return !(StyleOf(key.window) & ES_READONLY);
    return gsCanChange(ControlAround(key.window).window);
}

// Before the runner exists the answer is false, and a shortcut then goes on to the control like
// another key.
bool RunningWindow::Choose(AttributeBlock const* item) { return item && scripts && RunClicked(*item); }

// Whoever presses a button learns at once why nothing happens; the list comes when the preview ends.
bool RunningWindow::RunClicked(AttributeBlock const& clicked)
{
    // What was refused is mended first, unless he cancels. A click of the mouse does not get this far then,
    // but a key does.
    bool const isMended = IsCancelButton(clicked)
        || (AcceptMaskedText() && (!keyboard.TypedIn() || gsAcceptText(keyboard.TypedIn())));
    // While input is refused the script does not run, or it would work with values that the window
    // has not accepted.
    auto const event = isMended ? scripts->Trigger(clicked, "clicked") : std::nullopt;
    // One box is enough for a click, so only the first reason is shown here; Run hands over all
    // messages at the end.
    if (isMended && !scripts->News().empty()) {
        auto const why = scripts->News().front();
        MessageBox(window, FormatText("%s of %s, line %i:\r\n%s", why.script, why.object, why.line, why.text),
            "Preview", MB_OK | MB_ICONEXCLAMATION);
    }
    if (event && event->done == ScriptEvent::added)
        Reveal(event->gridsheet); // or what is typed for the new row would replace other values
    if (event)
        keyboard.OnClicked(clicked, *event);
    FollowFocus(window); // or the button looks as if Return pressed it again
    if (std::holds_alternative<CheckBoxExtension>(clicked.extension))
        SettleChoice(clicked, isMended && !(event && event->isDeclined));
    // True also when the input was refused: the key has been dealt with and must not reach the
    // control as well.
    return event || !isMended;
}

// A check box or radio button tells which rows are shown. When those had to stay, so has the choice.
void RunningWindow::SettleChoice(AttributeBlock const& clicked, bool isTaken)
{
    // Clicking a radio button also clears another, so the whole group is settled. The blocks keep
    // the last accepted choice: it is read from the windows when taken and written back to them
    // when not. If A was checked and B is clicked in vain, A is checked again and gets the
    // keyboard back from B.
    for (Window const each : KeyboardGroupOf(clicked.window)) {
        auto const found = controls.find(each);
        auto* const box
            = found == controls.end() ? nullptr : std::get_if<CheckBoxExtension>(&found->second->extension);
        if (!box)
            continue;
        if (isTaken) {
            int const state = CheckBox(each).State();
            box->checked = state == BST_CHECKED;
            box->thirdState = state == BST_INDETERMINATE;
        } else {
            KindOf(found->second->typeCode).kind.tellWindow(*found->second);
            if (box->checked && clicked.typeCode == SystemType::RadioButton && GetFocus() == clicked.window)
                SetFocus(each);
        }
    }
}

// Says which events this preview can trigger at all. It has to agree with OpenObject, RunScript
// and Choose: whoever triggers another event there has to add it here, as Run passes this to
// TellOthers.
bool RunningWindow::IsTriggered(AttributeBlock const& object, std::string_view event) const
{
    if (SameName(event, "open"))
        return &object == &block;
    if (SameName(event, "rowfocuschanged"))
        return object.typeCode == SystemType::Gridsheet;
    constexpr TypeCode silent[]
        = { SystemType::Window, SystemType::ListView, SystemType::Tab, SystemType::TreeView };
    return SameName(event, "clicked") && std::ranges::find(silent, object.typeCode) == std::end(silent);
}

// By Escape: as if the button had been pressed that stands for it. It ends the preview even when its script
// does not.
void RunningWindow::Cancel()
{
    // A button that is hidden or disabled could not be pressed by hand either, so Escape does not
    // press it.
    auto const isCancel = [](auto const& control) {
        return IsCancelButton(*control.second) && IsWindowEnabled(control.first)
            && IsWindowVisible(control.first);
    };
    auto const button = std::ranges::find_if(controls, isCancel);
    // Triggers the script directly instead of through RunClicked, so no box explains a fault and
    // no refused input is mended first.
    if (button != controls.end() && scripts)
        scripts->Trigger(*button->second, "clicked");
    // False when rows had to stay. The window is then still open, and the next Escape decides
    // anew.
    isCancelled = Close();
}

bool RunningWindow::Close()
{
    // Takes further WM_CLOSE messages out of the queue. Otherwise, when rows have to stay, each of
    // them would start the same attempt again.
    for (Message another; PeekMessage(another, window, WM_CLOSE, WM_CLOSE);) // once is enough
        continue;
    // Kept in a member, because WM_DESTROY decides by it whether changed rows were lost.
    hasLeft = LeavesAllRows();
    if (hasLeft)
        EndDialog(window, IDCANCEL);
    return hasLeft;
}

LRESULT RunningWindow::OnNotice(NotifyHeader const& notice) const
{
    auto const& control = BlockOf(notice.from);
    if (notice.code == LVN_ENDLABELEDIT || notice.code == TVN_ENDLABELEDIT)
        return true; // the new one stays
    auto const follow = KindOf(control.typeCode).kind.onKey;
    bool const isKey = notice.code == LVN_KEYDOWN || notice.code == TVN_KEYDOWN;
    // The cast is reached only for the two key codes: their records start with the same header and
    // have the key in the same place. For other codes the record is a different one.
    return isKey && follow && follow(control, reinterpret_cast<KeyNotify const&>(notice).key);
}

void RunningWindow::PaintShapes() const
{
    // Without BeginPaint and EndPaint the area would stay invalid, and WM_PAINT would come again
    // and again.
    PaintStruct paint;
    vmDrawBelowControls(block.children, BeginPaint(window, paint));
    EndPaint(window, paint);
}

// With the hint of what the mouse rests on.
bool RunningWindow::ShowPointer(Window pointed, int part)
{
    auto const& control = ControlAround(pointed);
    auto const* const picture = std::get_if<PictureExtension>(&control.extension);
    // A picture has a hint of its own, and a Tab one for each page. The bars of the frame are
    // asked last, and an empty text means that there is no hint.
    toolTip->Name(picture                         ? picture->flickhintText
            : control.typeCode == SystemType::Tab ? HintOfPage(control)
            : mdiFrame                            ? mdiFrame->HintOf(pointed)
                                                  : "");
    // Outside the client area there is no pointer to set. False then leaves the arrows at the
    // borders to the default handling.
    Cursor const cursor = part == HTCLIENT ? vmFindPointer(control.pointerName) : Cursor {};
    if (cursor)
        SetCursor(cursor);
    return static_cast<bool>(cursor);
}

// Only what a browser or a mail program shows.
void RunningWindow::OpenAddress(AttributeBlock const& control)
{
    auto const* const text = std::get_if<StaticTextExtension>(&control.extension);
    auto const* const picture = std::get_if<PictureExtension>(&control.extension);
    std::string const url = text ? text->url : picture ? picture->url : "";
    auto const begins
        = [lower = LowerName(url)](std::string_view scheme) { return lower.starts_with(scheme); };
    if (begins("http://") || begins("https://") || begins("mailto:"))
        OpenAddressOnDesktop(ToUtf8(url));
}

// The focus counts once somebody moves it.
void RunningWindow::OpenDocument(AttributeBlock const& control, int notification)
{
    // The notification is a word taken from wParam and never negative, so -1 matches none:
    // activation 0 does not open the document. 1 waits for a double click and 2 for the focus;
    // other values are clamped to these limits.
    constexpr int openers[] = { -1, BN_DOUBLECLICKED, BN_SETFOCUS }; // by Activation
    auto const* const ole = std::get_if<OleExtension>(&control.extension);
    if (ole && IsUsed() && notification == openers[std::clamp(ole->activation, 0, 2)])
        documents.try_emplace(&control, DesktopDocument::Use::look)
            .first->second.Open(ole->document.value, control.window);
}

AttributeBlock const& RunningWindow::BlockOf(Window control) const
{
    // Unknown windows, and the window itself, give the block of the whole window, so callers need
    // not check for null.
    auto const found = controls.find(control);
    return found == controls.end() ? block : *found->second;
}

AttributeBlock const& RunningWindow::ControlAround(Window part) const
{
    // Climbs from a part to the nearest window that is in the map. The part has to be the window
    // or lie inside it, or the climb would miss its end.
    while (part != window && !controls.contains(part))
        part = GetParent(part);
    return BlockOf(part);
}

}

// Returns only when the preview has ended. Between hiding the main window and showing it again
// there must be no early return, or the program would stay out of sight.
std::vector<CompilerMessage> vmRunClass(Environment& environment, ClassRef ref)
{
    auto const instance = vmCreateDefaultInstance(environment.runtime, ref);
    // Reported before anything is hidden, so the main window stays as it was.
    if (!instance) {
        libReportOpenFailure(environment, {}, "Preview", vmGetEntryTitle(environment.runtime, ref.entry));
        return {};
    }
    // Remembered before the main window is hidden, as it loses the keyboard by that.
    Window const focus = GetFocus();
    ShowWindow(environment.mainWindow, SW_HIDE);
    AddToTitle(" - Close this to end the preview"); // Escape first takes back what is being typed
    auto ending = RunningWindow(
        environment, vmFillRunningAttributes(environment.runtime, instance), FindConnection(environment))
                      .Run(environment.mainWindow);
    AddToTitle({});
    ShowWindow(environment.mainWindow, SW_SHOW);
    if (IsWindow(focus)) // a field of the property list is another one now
        SetFocus(focus);
    if (ending.isByTypist)
        ForgetTyping(); // or the next word changes the drawing, where nobody may see it
    return std::move(ending.messages);
}
