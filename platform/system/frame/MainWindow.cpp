/*
 * Builds the frame window around the painters and keeps its bars, status line, message list and
 * library tree in step with the painter in front. ShowPainter switches the controls to another
 * painter; later changes go through Refresh, which posts a message, and ShowChanges, which copies
 * the painter's state into the controls. Keys reach OnKey through the message filter and come back
 * to the window as WM_COMMAND, while size, menu and closing messages arrive in OnMessage. Painters
 * can close or change places during calls to them, so loops walk over a copy of the list and
 * methods hold a reference of their own.
 */
#include "platform/system/frame/MainWindow.h"

#include "platform/CodePage.h"
#include "platform/development/CommandIds.h"
#include "platform/development/DragService.h"
#include "platform/editor/SearchDialog.h"
#include "platform/gridsheet/Grid.h"
#include "platform/libraries/EntryKinds.h"
#include "platform/libraries/Libraries.h"
#include "platform/runtime/UntitledNames.h"
#include "platform/system/Application.h"
#include "platform/system/ShellResources.h"
#include "platform/system/UserMessages.h"
#include "platform/system/ValuePages.h"
#include "platform/system/databases/DatabaseDialogs.h"
#include "platform/system/frame/MenuBars.h"
#include "platform/system/frame/PainterMessages.h"
#include "platform/system/libraries/LibraryDialogResources.h"
#include "platform/system/libraries/LibraryList.h"
#include "platform/windows/Clipboard.h"
#include "platform/windows/Controls.h"
#include "platform/windows/Input.h"
#include "platform/windows/MessageLoop.h"
#include "platform/windows/desktop/Front.h"

#include <algorithm>
#include <utility>

namespace {

constexpr unsigned showChanges = WM_USER; // to the main window itself
constexpr int messagePaneWidth = 170, messageListHeight = 140;

// What most painters offer; grey while none is open.
constexpr BarCommand gap = CommandBar::separator;
constexpr BarCommand usualTools[] = { { CommandId::FileSave }, gap, { CommandId::EditCut },
    { CommandId::EditCopy }, { CommandId::EditPaste }, gap, { CommandId::EditUndo }, { CommandId::EditRedo },
    gap, { CommandId::ScriptEdit }, { CommandId::ShowProperties }, gap, { CommandId::FileClose } };
constexpr BarCommand usualStyles[]
    = { { CommandId::StyleText }, { CommandId::StyleFont }, { CommandId::StyleFontSize },
          { CommandId::StyleBold }, { CommandId::StyleItalic }, { CommandId::StyleUnderline }, gap,
          { CommandId::AlignTextLeft }, { CommandId::AlignTextCenter }, { CommandId::AlignTextRight } };

// MakeMenu adds these tables and the destructor removes them, both by walking this one list.
constexpr ResourceTables const* resources[]
    = { &shellResources, &libraryDialogs, &databaseDialogs, &editorResources, &valuePages };

// Runs while the arguments for the base class are made, before any member exists, so the resources
// are in place when the menu bar and the child controls are built.
Menu MakeMenu()
{
    std::ranges::for_each(resources, [](auto const* tables) { AddResources(*tables); });
    return MakeShellMenuBar();
}

// Keys that a text field needs for itself, whatever they mean in the painter.
bool IsTextKey(Message const& key)
{
    // Shift or Alt rules a key out, so Ctrl+Shift+V is not held back for the field. The codes of
    // letter keys equal their ASCII capitals, which is why wParam can be looked up in the string.
    bool const isPlain = !IsDown(VK_SHIFT) && !IsDown(VK_MENU);
    bool const hasControl = IsDown(VK_CONTROL);
    return isPlain
        && (hasControl
                ? std::string_view("ACVX").find(static_cast<char>(key.wParam)) != std::string_view::npos
                : key.wParam == VK_DELETE);
}

// In a grid these keys may mean rows.
bool IsTextField(Window focus)
{
    // Edit fields answer WM_GETDLGCODE with DLGC_HASSETSEL, so they are known without a list of
    // class names.
    if (!focus || !(SendMessage(focus, WM_GETDLGCODE) & DLGC_HASSETSEL))
        return false;
    // Climbs through the parents until a grid or the top is reached; a field inside a grid does
    // not count as a text field here.
    Window around = GetParent(focus);
    while (around && !SameName(GetClassName(around), gridClass))
        around = GetParent(around);
    return !around;
}

}

// The base class makes the window with its menu before any member is built. ownCommands can
// therefore read the menu from the window, and the child controls have their parent.
MainWindow::MainWindow(Environment& shared)
    : HeldWindow({ .className = "Korvane",
        .name = "Korvane",
        .style = WS_POPUP | WS_CLIPCHILDREN,
        .menuOrId = MakeMenu() })
    , environment(shared)
    , ownCommands(GetMenu(window), ButtonState::disabled)
    , toolBar(window, [this] { ShowRestOf(toolBar); })
    , styleBar(window, [this] { ShowRestOf(styleBar); })
    , libraryTree(window, shared,
          { .open = [this](PainterOpenRequest const& request) { Open(request); },
              .print = [this](auto const& library, auto const& entries) { print(library, entries); },
              .printDirectory = [this](auto const& library) { printDirectory(library); },
              .widthChanged = [this] { Arrange(); } })
    , messageList(
          window, [this](CompilerMessage const& message) { OpenScript(message); },
          [this] { ShowMessages(false); })
    , statusLine(window,
          [this] {
              ShowMessages(!messageList.IsShown());
              if (messageList.IsShown())
                  SetFocus(messageList.GetHandle());
          })
    , toolTip(window)
    , workArea(CreateWindowEx(
          WS_EX_CLIENTEDGE, "MDICLIENT", "", WS_CHILD | WS_VISIBLE | WS_CLIPCHILDREN, 0, 0, 0, 0, window))
{
    // The destructor takes these registrations and watchers back in the reverse order. The
    // callbacks hold `this`, so they must be gone before the object is.
    environment.mainWindow = window;
    environment.mdiClient = workArea;
    environment.services.RegisterService<MainWindow>(*this);
    environment.services.RegisterService<LibraryDragService>(std::make_shared<LibraryDragService>());
    SetMessageFilter([this](Message const& message) { return OnKey(message); });
    SetMenuWatcher([this] { Refresh(); });
    SetLostLettersWatcher([this] { TellLostLetters(); });
    ShowPainter(nullptr);
    ShowApplication();
    statusLine.Tell(this, { StatusKind::ready, LoadString(readyText) });
    ShowWindow(window, SW_MAXIMIZE);
}

MainWindow::~MainWindow()
{
    // The copy keeps the loop valid when a frame that is destroyed leaves the list through Forget,
    // and it holds the painters until the loop is over.
    for (Ref<PainterFrame> const& painter : Painters(painters))
        DestroyWindow(painter->GetHandle());
    SetLostLettersWatcher(nullptr);
    SetMenuWatcher(nullptr);
    SetMessageFilter(nullptr);
    environment.services.Revoke<LibraryDragService>();
    environment.services.Revoke<MainWindow>();
    environment.mainWindow = environment.mdiClient = {};
    std::ranges::for_each(resources, [](auto const* tables) { RemoveResources(*tables); });
}

MainWindow* MainWindow::Of(Environment& environment) { return environment.services.GetService<MainWindow>(); }

void MainWindow::Add(Ref<PainterFrame> painter) { painters.push_back(std::move(painter)); }

void MainWindow::Forget(PainterFrame& gone)
{
    // Changes the list alone; inFront may still hold the painter until ShowPainter is called with
    // another one or with null.
    std::erase_if(painters, [&](Ref<PainterFrame> const& painter) { return painter.get() == &gone; });
}

void MainWindow::ShowPainter(Ref<PainterFrame> next)
{
    if (next != inFront)
        TakeTypedSize(); // it was meant for the former one
    // Must come before inFront changes as well, because it notes the place in the text for the
    // painter that is being left.
    LeaveStyleText();
    inFront = next;
    statusLine.SetPainter(next ? next->GetHandle() : Window {});
    // A palette that is still open was offered for the former painter, and Choose would apply its
    // colour to the new one.
    palette.reset();
    // The MDI client puts this menu on the frame window, so the menu bar changes with the painter.
    SendMessage(workArea, WM_MDISETMENU, (next ? next->commands : ownCommands).GetMenu());
    if (!next) {
        toolBar.SetCommands(ownCommands, { std::begin(usualTools), std::end(usualTools) });
        ShowStyles(ownCommands, { std::begin(usualStyles), std::end(usualStyles) });
        statusLine.SetPanes({});
        ShowMessages(false);
        Refresh();
        return;
    }
    // Both lists are fetched before either bar is touched. If another ShowPainter runs meanwhile,
    // this one gives up without overwriting what that one has shown.
    auto tools = next->GetBar({ CommandList::ToolBar, CommandList::ScriptBar });
    auto styles = next->GetBar({ CommandList::StyleBar, CommandList::LayoutBar });
    if (inFront != next)
        return; // it has closed, or let another one come forward
    toolBar.SetCommands(next->commands, std::move(tools));
    ShowStyles(next->commands, std::move(styles));
    // Setting the text makes the box send EN_CHANGE, which ChangeStyle would otherwise take for
    // typing; while this flag is set it swallows the notification.
    isShowingText = true;
    SetWindowText(GetStyleTextBox(), next->style.text);
    next->typedText.GoBack(EditField(GetStyleTextBox()));
    isShowingText = false;
    // Called directly, so the controls are right before the painter is asked about panes and tool
    // bars. A showChanges message that is still waiting merely repeats the work.
    ShowChanges();
    next->Ask(PainterMessage::LayoutStatusPanes, GetClientRect(statusLine.GetHandle()).Width());
    next->Ask(PainterMessage::RefreshToolBars);
    next->CommandStatesChanged();
}

void MainWindow::ShowStyles(Commands const& commands, std::vector<BarCommand> shown)
{
    // Whether the bar is empty decides its height, so the commands have to be set before the fit
    // is tested.
    styleBar.SetCommands(commands, std::move(shown));
    FitStyleBar();
}

// A painter without styles gets their room when it fills the work area. Beside others it would move under the
// mouse that brings it to the front.
int MainWindow::StyleBarHeight() const
{
    // Without a painter isAlone is false, and the row is kept.
    bool const isAlone = inFront && IsZoomed(inFront->GetHandle());
    return isAlone && styleBar.IsEmpty() ? 0 : CommandBar::height;
}

void MainWindow::FitStyleBar()
{
    // Compared with the real height, so that going between painters with equal rows does not lay
    // out the whole window again.
    if (GetWindowRect(styleBar.GetHandle()).Height() != StyleBarHeight())
        Arrange();
}

void MainWindow::Refresh()
{
    // exchange gives the former flag: the first call posts the message, and further ones find true
    // and post nothing until ShowChanges clears it.
    if (!std::exchange(isStale, true))
        PostMessage(window, showChanges);
}

// Nobody is to see the name that an object has until it is saved.
static std::vector<CompilerMessage> ShownMessages(PainterFrame const& painter)
{
    // The names are emptied in a copy, and the painter's own list keeps them. An object counts as
    // unsaved when the painter describes it with an empty entry.
    auto messages = painter.messages;
    PainterOpenRequest held;
    if (!messages.empty() && painter.Ask(PainterMessage::DescribeObject, {}, &held) && held.entry.empty())
        for (auto& message : messages)
            if (IsUntitledName(message.object))
                message.object.clear();
    return messages;
}

void MainWindow::ShowChanges()
{
    // Cleared before the controls are filled, so that a change reported during the work posts a
    // new message instead of being lost.
    isStale = false;
    toolBar.Refresh();
    styleBar.Refresh();
    if (!inFront) {
        if (GetFocus() == workArea && libraryTree.IsShown())
            SetFocus(libraryTree.GetHandle()); // the keys have nothing else to do
        return;
    }
    ShowStyle(styleBar, inFront->style, isTypingSize);
    auto panes = inFront->panes;
    // The count of messages goes before the painter's own panes, in the copy, so it does not pile
    // up with each refresh.
    if (!inFront->messages.empty())
        panes.insert(panes.begin(), { messagePaneWidth, CountMessages(inFront->messages), true });
    statusLine.SetPanes(std::move(panes));
    messageList.SetMessages(ShownMessages(*inFront));
    if (inFront->messages.empty())
        ShowMessages(false);
}

void MainWindow::ShowMessages(bool isShown)
{
    if (isShown == messageList.IsShown())
        return;
    // Asked before the list is hidden, since hiding it can take the focus away and the answer
    // would be lost.
    bool const hadFocus = IsChild(messageList.GetHandle(), GetFocus());
    ShowWindow(messageList.GetHandle(), isShown ? SW_SHOWNA : SW_HIDE);
    Arrange();
    if (inFront && hadFocus)
        SetFocus(inFront->GetHandle());
}

void MainWindow::ShowApplication()
{
    auto const& application = CurrentApplication(environment).name;
    SetWindowText(window, application.empty() ? "Korvane" : application + " - Korvane");
    libraryTree.Refresh();
}

void MainWindow::RestoreLibraries()
{
    if (!libraryTree.WasShown())
        return;
    ShowLibraries(true);
    SetFocus(libraryTree.GetHandle());
}

void MainWindow::ShowLibraries(bool isShown)
{
    libraryTree.Show(isShown);
    Arrange();
}

void MainWindow::ShowLibrary(std::string const& file)
{
    ShowLibraries(true);
    libraryTree.ShowLibrary(file);
    SetFocus(libraryTree.GetHandle());
}

void MainWindow::OpenScript(CompilerMessage const& message)
{
    // Held for the whole method, because the question may bring another painter to the front.
    Ref<PainterFrame> const painter = inFront;
    PainterOpenRequest request;
    if (!painter || !painter->Ask(PainterMessage::DescribeObject, {}, &request))
        return;
    // An entry whose extension names a known kind leads to that stored object through Open. Any
    // other message is about a script of the object in front, and its painter shows it.
    auto const* const otherKind = FindEntryKind(ExtensionOf(message.entry));
    if (otherKind)
        request = { .entry = std::string(WithoutExtension(message.entry)),
            .library = message.library,
            .objectKind = otherKind->objectKind };
    // kindOfScript is the index here, 0 for event up to 3 for structure, so the order must follow
    // that enumeration and a new kind needs a name.
    constexpr char const* keys[] = { "event", "function", "view", "structure" };
    request.attached = { { keys[static_cast<std::size_t>(message.kindOfScript)],
                             message.prototype.empty() ? message.script : message.prototype },
        { "line", std::to_string(message.line) }, { "level", std::to_string(message.level) } };
    // A message about the object itself bears the object's name and gets no control. That holds
    // for an unsaved object too: its entry is empty, and ShownMessages has emptied the untitled
    // name.
    if (!SameName(message.object, request.entry))
        request.attached["control"] = message.object;
    if (otherKind)
        Open(request);
    else
        painter->Ask(PainterMessage::ShowScript, {}, &request);
}

void MainWindow::RemapButton(int former, int command)
{
    toolBar.Remap(former, command);
    styleBar.Remap(former, command);
}

bool MainWindow::TakeKey(Window focus, int virtualKey)
{
    // Return leaves only the bars, Escape the library tree as well. Without a painter there is
    // nowhere to go, and the key is not taken.
    bool const isInBar = IsChild(toolBar.GetHandle(), focus) || IsChild(styleBar.GetHandle(), focus);
    bool const leavesBar = inFront
        && ((virtualKey == VK_RETURN && isInBar)
            || (virtualKey == VK_ESCAPE && (isInBar || IsChild(libraryTree.GetHandle(), focus))));
    if (leavesBar) {
        // From a bar isInBar is true, and the flag is cleared; from the tree it is and-ed with
        // true and keeps its value.
        inFront->typesInBar &= !isInBar; // from the libraries he comes back to it
        SetFocus(inFront->GetHandle());
    }
    return leavesBar;
}

LRESULT MainWindow::OnMessage(unsigned message, WPARAM wParam, LPARAM lParam)
{
    switch (message) {
    // Kept from DefFrameProc, which would stretch the work area over the whole client area and
    // cover the bars.
    case WM_SIZE:
        Arrange();
        return 0;
    case showChanges:
        ShowChanges();
        return 0;
    case WM_COMMAND:
        return OnCommand(wParam, lParam);
    case WM_INITMENU:
        PrepareWindowMenu();
        [[fallthrough]];
    case WM_INITMENUPOPUP:
        // The menu on the bar belongs to the painter in front, which gets the chance to bring its
        // items up to date before they are seen.
        return inFront ? SendMessage(inFront->GetHandle(), message, wParam, lParam) : 0;
    case WM_MENUSELECT:
        // For an item that opens a submenu the low word is a position, not a command, so no hint
        // is looked up. When the menu closes the flags are 0xFFFF, which contains MF_POPUP, and
        // the hint is emptied too.
        Explain(HIWORD(wParam) & MF_POPUP ? "" : Commands::HintOf(LOWORD(wParam)));
        if (inFront)
            SendMessage(inFront->GetHandle(), message, wParam, lParam);
        return 0;
    case WM_SETCURSOR:
        // The message goes on to DefFrameProc afterwards, which still has to see to the cursor.
        NameCommandUnder(Window(wParam));
        break;
    case WM_MOUSELEAVE:
        NameCommandUnder({});
        return 0;
    case WM_ACTIVATEAPP:
        libraryTree.FollowFiles();
        return 0;
    case PainterMessage::ObjectSaved:
        if (wParam == ObjectChange::saved) {
            RememberSaving(environment, environment.lastObject.library);
            libraryTree.ObjectSaved(environment.lastObject);
        } else {
            libraryTree.Refresh();
        }
        sysNotifyShell(environment, message, wParam, lParam);
        return 0;
    case WM_CLOSE:
        // MayCloseAll asks before CloseAll closes anything, so a refusal leaves the work open.
        // Returning 0 keeps the window; otherwise DefFrameProc destroys it, and WM_DESTROY ends
        // the message loop.
        if (!MayCloseAll() || !CloseAll())
            return 0;
        break;
    case WM_QUERYENDSESSION:
        // Asks and closes nothing yet, because another program can still stop the end of the
        // session. WM_ENDSESSION tells by its wParam whether it really ends.
        return MayCloseAll();
    case WM_ENDSESSION:
        if (wParam && CloseAll())
            DestroyWindow(window);
        return 0;
    case WM_DESTROY:
        PostQuitMessage(0);
        return 0;
    }
    return DefFrameProc(window, workArea, message, wParam, lParam);
}

// There these keys have nothing to do with the painter.
bool MainWindow::IsInList(Window focus) const
{
    return IsChild(libraryTree.GetHandle(), focus) || IsChild(messageList.GetHandle(), focus);
}

// Whoever types looks at the text, and so it is told until another field has the keyboard. While a window
// runs, only the title is seen.
void MainWindow::TellLostLetters()
{
    auto const text = FormatText(LoadString(lostLettersText), GetACP());
    statusLine.Tell(this, { StatusKind::lostLetters, text });
    auto former = IsWindowVisible(window) ? std::nullopt : std::optional(AddToTitle(" - " + text));
    // The first loss stores what AddToTitle gave back. Further ones leave it alone until
    // FollowKeyboard clears lostLettersIn.
    if (!lostLettersIn)
        titleBefore = std::move(former);
    lostLettersIn = GetFocus();
}

void MainWindow::LeaveStyleText()
{
    if (inFront && inFront->typesInBar)
        inFront->typedText.Leave(EditField(GetStyleTextBox()));
}

void MainWindow::FollowKeyboard()
{
    Window const focus = GetFocus();
    bool const isInBox = focus && focus == GetStyleTextBox();
    // The flag moves only while the keyboard is in the text box or in the painter window. In the
    // library tree, say, it keeps its value, so that it still tells where the typing was.
    if (inFront && (isInBox || IsChild(inFront->GetPainterWindow(), focus)))
        inFront->typesInBar = isInBox;
    // Called for keys, presses and pointer moves, this withdraws the notice as soon as the
    // keyboard is found in another field than the one that lost letters.
    if (!lostLettersIn || lostLettersIn == GetFocus())
        return;
    lostLettersIn = {};
    statusLine.Tell(this, { StatusKind::lostLetters });
    // The stored title is dropped in either case, but put to use only while the main window is
    // hidden.
    if (auto const former = std::exchange(titleBefore, {}); former && !IsWindowVisible(window))
        AddToTitle(*former);
}

// Letters that are typed on a layout lead into the text box, and whoever types there may not even look at it.
bool MainWindow::MeansSelectedObject(Message const& key) const
{
    Window const box = GetStyleTextBox();
    if (!box || GetFocus() != box)
        return false;
    auto const [begin, end] = EditField(box).Selection();
    // With a selection from 3 to 5, C copies text; from 3 to 3 there is only a caret, and the
    // selected object is meant. V means the object when the clipboard holds no text. For other
    // keys this is false.
    return key.wParam == 'C' ? begin == end : key.wParam == 'V' && !IsClipboardFormatAvailable(CF_TEXT);
}

bool MainWindow::OnKey(Message const& key)
{
    // First, so that typesInBar is right for this key before anything acts on it.
    FollowKeyboard();
    if (TranslateMDISysAccel(workArea, key))
        return true;
    // A capture means that the mouse is at work, as in a drag, and a disabled window that a modal
    // dialog is open. The key then takes its normal way.
    if (!inFront || GetCapture() || !IsWindowEnabled(window))
        return false;
    Ref<PainterFrame> const painter = inFront;
    if (key.message == WM_KEYDOWN && key.wParam == VK_F6) { // goes round the panes, whichever has the focus
        painter->Ask(key.message, key.wParam, key.lParam);
        return true;
    }
    bool const leavesBar = key.message == WM_KEYDOWN && (key.wParam == VK_RETURN || key.wParam == VK_TAB);
    // Tab is passed as Return, since TakeKey knows only Return and Escape. TakeKey has moved the
    // focus by the time GetFocus is called below, so the Tab goes to the painter's side and not
    // back into the bar.
    if (leavesBar && TakeKey(GetFocus(), VK_RETURN)) {
        if (key.wParam == VK_TAB) // goes on in the painter, where the typing has begun
            PostMessage(GetFocus(), key.message, key.wParam, key.lParam);
        return true;
    }
    int const command = painter->CommandOf(key);
    // A text key stays with a text field or a list, even where the painter has a command for it,
    // unless MeansSelectedObject finds that the field has no use for it.
    bool const isForText = IsTextKey(key) && (IsTextField(GetFocus()) || IsInList(GetFocus()));
    if (!command || (isForText && !MeansSelectedObject(key)))
        return false;
    if (painter->IsOff(command))
        return false; // the window that has the keyboard may have a use for the key
    // The high word is 0, as from a menu, so ChangeStyle takes a size that is still being typed
    // before the command runs.
    SendMessage(window, WM_COMMAND, command);
    return true;
}

// Bars on top, the status line at the bottom, the work area between them.
void MainWindow::Arrange()
{
    Rect rest = GetClientRect(window);
    // Each step cuts its part off `rest`, so the order decides who spans what: the message list
    // lies under the library tree and the work area in full width.
    for (auto const& [bar, height] :
        { std::pair(&toolBar, CommandBar::height), std::pair(&styleBar, StyleBarHeight()) }) {
        MoveWindow(bar->GetHandle(), 0, rest.top, rest.Width(), height);
        rest.top += height;
    }
    // In a very low window the remaining height becomes 0, not negative.
    rest.bottom = std::max(rest.top, rest.bottom - StatusLine::Height());
    MoveWindow(statusLine.GetHandle(), 0, rest.bottom, rest.Width(), StatusLine::Height());
    if (messageList.IsShown()) {
        // At most a third of the height that is left: 600 gives 140, as 200 would be more than the
        // list needs, and 300 gives 100.
        int const height = std::min(messageListHeight, rest.Height() / 3);
        rest.bottom -= height;
        MoveWindow(messageList.GetHandle(), 0, rest.bottom, rest.Width(), height);
    }
    if (libraryTree.IsShown()) {
        // However wide the tree has been made, at least half of the width stays with the work
        // area.
        int const width = std::min(libraryTree.GetWidth(), rest.Width() / 2);
        MoveWindow(libraryTree.GetHandle(), 0, rest.top, width, rest.Height());
        rest.left += width;
    }
    MoveWindow(workArea, rest.left, rest.top, rest.Width(), rest.Height());
    if (inFront)
        inFront->Ask(PainterMessage::LayoutStatusPanes, GetClientRect(window).Width());
}

void MainWindow::NameCommandUnder(Window pointed)
{
    FollowKeyboard();
    std::optional<int> command;
    // Outside both bars the command stays empty, which takes away the hint and the tip below.
    for (CommandBar const* const bar : { &toolBar, &styleBar }) {
        if (pointed != bar->GetHandle() && !IsChild(bar->GetHandle(), pointed))
            continue;
        command = bar->CommandAt(ScreenToClient(bar->GetHandle(), GetCursorPos()));
        // One request brings one WM_MOUSELEAVE, so it is made again with each move over the bar.
        TrackMouseLeave(bar->GetHandle());
    }
    // WM_SETCURSOR comes with each move of the mouse. While the pointer stays on the same command,
    // hint and tip are left as they are.
    if (std::exchange(commandUnderMouse, command) == command)
        return;
    Explain(command ? Commands::HintOf(*command) : "");
    bool const isPressed = IsDown(VK_LBUTTON); // without having been pointed at, as behind an open menu
    toolTip.Name(command && !isPressed ? Commands::NameOf(*command) : "");
}

void MainWindow::Explain(std::string_view hint)
{
    statusLine.Tell(this, { StatusKind::hint, std::string(hint) });
}

void MainWindow::OnPress()
{
    FollowKeyboard();
    // commandUnderMouse keeps its value, so the hint does not come back while the pointer rests on
    // the same button.
    Explain("");
    statusLine.EndMessages();
}
