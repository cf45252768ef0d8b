/*
 * Puts a painter into an MDI child frame and stands between that painter, the main window and
 * Windows. Messages to the frame are relayed to the painter window through Ask; messages to the
 * painter window arrive in PainterProcedure, which finds the frame again, calls the painter's own
 * procedure and falls back on the default one. Command states live in the frame's menu bar and are
 * refreshed by sending the painter the messages of an opening menu, at once or through a posted
 * message. The frame must already be held by a Ref before CreatePainterWindow runs, because the
 * new window's first messages look it up with shared_from_this.
 */
#include "platform/system/frame/PainterFrame.h"

#include "platform/development/CommandTable.h"
#include "platform/drawing/Drawing.h"
#include "platform/system/ShellResources.h"
#include "platform/system/frame/MainWindow.h"
#include "platform/system/frame/MenuBars.h"
#include "platform/system/frame/PainterMessages.h"
#include "platform/system/frame/StyleBar.h"
#include "platform/windows/Input.h"
#include "platform/windows/Resources.h"

#include <algorithm>
#include <iterator>
#include <utility>

namespace {

constexpr char frameClass[] = "KorvanePainter";
constexpr char painterClass[] = "kvworkpainter";
constexpr unsigned refreshCommandStates = WM_USER; // to the frame itself

Window FrameAround(Window window)
{
    // The window itself is tested first, so a frame finds itself; null comes back when the chain
    // of parents ends.
    while (window && GetClassName(window) != frameClass)
        window = GetParent(window);
    return window;
}

PainterFrame* FrameOf(Window frame)
{
    // Read as a HeldWindow first and then cast down, so that the compiler can adjust the address
    // between base and derived class.
    return static_cast<PainterFrame*>(RecordAt<HeldWindow>(GetWindowLong(frame, GWL_CONTROL)));
}

}

// A painter without accelerators gets an empty table, and CommandOf then finds just the shared
// keys.
PainterFrame::PainterFrame(Environment& shared, PainterWindowRecord const& description)
    : HeldWindow({ .className = frameClass,
        .name = description.caption,
        .style = WS_CHILD | WS_CLIPSIBLINGS | WS_CLIPCHILDREN | WS_OVERLAPPEDWINDOW,
        .exStyle = WS_EX_MDICHILD,
        .parent = shared.mdiClient })
    , commands(MakePainterMenuBar(description), ButtonState::normal)
    , environment(shared)
    , record(description)
    , keys(description.accelerators ? LoadAccelerators(description.accelerators) : AcceleratorTable())
{
    commands.SetState(CommandId::StyleText, ButtonState::disabled); // until there is a text to change
}

// MakePainterMenuBar has built this bar for the one frame, so it goes with the frame.
PainterFrame::~PainterFrame() { DestroyMenu(commands.GetMenu()); }

Ref<PainterFrame> PainterFrame::Around(Window window)
{
    Window const frame = FrameAround(window);
    PainterFrame* const painter = frame ? FrameOf(frame) : nullptr;
    return painter ? painter->shared_from_this() : nullptr;
}

bool PainterFrame::CreatePainterWindow()
{
    // The first painter registers the class; later ones find it there.
    if (!GetClassInfo(painterClass)) {
        RegisterClass({ .name = painterClass,
            .procedure = PainterProcedure,
            .style = CS_DBLCLKS,
            .cursor = LoadCursor(IDC_ARROW),
            .background = GetSysColorBrush(COLOR_BTNFACE) });
    }
    SendMessage(window, WM_SETICON, {}, LoadIcon(record.icon));
    // Asked before the frame is shown, since showing it makes it the active one. With no other
    // painter active the frame opens maximized.
    bool const isFirst = !SendMessage(environment.mdiClient, WM_MDIGETACTIVE);
    Rect const room = GetClientRect(window);
    Window const created
        = CreateWindowEx(0, painterClass, {}, WS_CHILD | WS_VISIBLE | WS_CLIPSIBLINGS | WS_CLIPCHILDREN, 0, 0,
            room.Width(), room.Height(), window, {}, &environment);
    // A painter that refuses its creation leaves an empty frame behind, which is destroyed here.
    // One that closes itself meanwhile may have taken the frame along, hence the repeated
    // IsWindow.
    if (!created && IsWindow(window))
        DestroyWindow(window);
    if (IsWindow(window))
        ShowWindow(window, isFirst ? SW_MAXIMIZE : SW_SHOW);
    // Tested again at the end, because the painter can also close while the frame is being shown.
    return IsWindow(created);
}

bool PainterFrame::IsInFront() const
{
    MainWindow const* const mainWindow = MainWindow::Of(environment);
    return mainWindow && mainWindow->GetPainterInFront() == this;
}

void PainterFrame::Changed() const
{
    // IsInFront is false without a main window, so the pointer needs no test of its own here.
    if (IsInFront())
        MainWindow::Of(environment)->Refresh();
}

LRESULT PainterFrame::Ask(unsigned message, Parameter wParam, Parameter lParam) const
{
    // Also 0 before the painter window exists, so callers must be able to take 0 for no answer.
    return IsWindow(painterWindow) ? SendMessage(painterWindow, message, wParam, lParam) : 0;
}

std::vector<BarCommand> PainterFrame::GetBar(std::initializer_list<int> commandLists) const
{
    std::vector<BarCommand> bar;
    for (int const list : commandLists) {
        std::vector<int> const listed = GetCommandList(list);
        // A separator goes between two lists that both have commands: lists of 3, 0 and 2 give 3 +
        // 1 + 2 = 6 entries.
        if (!bar.empty() && !listed.empty())
            bar.push_back(CommandBar::separator);
        std::ranges::transform(
            listed, std::back_inserter(bar), [this](int command) { return ForBar(command); });
    }
    return bar;
}

std::vector<int> PainterFrame::GetCommandList(int list) const
{
    std::vector<int> listed;
    // The painter fills the vector through the pointer. SendMessage returns after that, so a local
    // variable will do; a painter that does not answer leaves it empty.
    Ask(PainterMessage::GetCommandList, list, &listed);
    return listed;
}

BarCommand PainterFrame::ForBar(int command) const
{
    if (command == CommandBar::separator.command)
        return CommandBar::separator;
    if (command == CommandId::Return) { // stands for the painter's own
        // Resolved before the look-up in remapped, so that a remapping of the painter's own
        // command still applies.
        std::vector<int> const own = GetCommandList(CommandList::Return);
        command = own.empty() ? command : own.front();
    }
    if (auto const other = remapped.find(command); other != remapped.end())
        command = other->second;
    // For a command without a picture the painter is asked which standard command goes with it; 0
    // means none, and the command then stands for itself.
    LRESULT const common = RowOfCommand(command).picture.empty()
        ? Ask(PainterMessage::GetCommandList, CommandList::StandardCommand, command)
        : 0;
    return { command, common ? static_cast<int>(common) : command };
}

int PainterFrame::CommandOf(Message const& key) const
{
    // The painter's own keys come first and so win over a shared key with the same combination.
    int const own = CommandOfKey(keys, key);
    return own ? own : CommandOfKey(LoadAccelerators(designMenu), key);
}

void PainterFrame::AskCommandStates()
{
    // The painter may close while it answers, and the frame is still used after that.
    Ref<PainterFrame> const kept = shared_from_this();
    // Cleared before asking, so a refresh that is still in the queue finds nothing left to do.
    isStale = false;
    AskForStates(WM_INITMENU, 0);
    AskForStates(WM_INITMENUPOPUP, 0);
}

bool PainterFrame::IsOff(int command)
{
    AskCommandStates(); // those of the last refresh may be older than the selection
    return commands.GetState(command) == ButtonState::disabled;
}

LRESULT PainterFrame::AskForStates(unsigned message, LPARAM lParam)
{
    // A painter that causes the same question while answering gets 0 instead of an endless
    // recursion. The flag is reset after the answer, so callers must keep the frame alive.
    if (std::exchange(isAsking, true))
        return 0;
    LRESULT const answer = Ask(message, commands.GetMenu(), lParam);
    isAsking = false;
    return answer;
}

void PainterFrame::CommandStatesChanged()
{
    // The order of the tests matters: isStale is set only when a message will be posted. Of three
    // calls in a row the first posts and the others find it set. Changes made while the painter
    // answers post nothing, or each refresh would call for the next.
    if (IsWindow(window) && !isAsking && !std::exchange(isStale, true))
        PostMessage(window, refreshCommandStates);
}

void PainterFrame::Remap(int former, int command)
{
    // Searches by the present command, so that chains stay one step long: 10 to 20 and then 20 to
    // 30 leaves 10 to 30, which a single look-up in ForBar can follow.
    auto const found = std::ranges::find(remapped, former, &std::pair<int const, int>::second);
    remapped[found == remapped.end() ? former : found->first] = command;
    Menu const menu = commands.GetMenu();
    if (auto const state = GetMenuState(menu, former, MF_BYCOMMAND))
        ModifyMenu(menu, former, *state, command, GetMenuString(menu, former, MF_BYCOMMAND));
    if (IsInFront())
        MainWindow::Of(environment)->RemapButton(former, command);
}

// The painter's own procedure comes first.
LRESULT PainterFrame::PainterProcedure(Window window, unsigned message, WPARAM wParam, LPARAM lParam)
{
    // Held until the end, since the painter's procedure may destroy the frame during the call.
    Ref<PainterFrame> const frame = Around(GetParent(window));
    if (!frame)
        return DefWindowProc(window, message, wParam, lParam);
    // Set while CreateWindowEx is still running, so that Ask reaches the painter during its own
    // creation.
    if (message == WM_NCCREATE)
        frame->painterWindow = window;
    // What is grey does nothing, also for keys and hosts, which send commands without asking.
    if (message == WM_COMMAND && !lParam && frame->IsOff(LOWORD(wParam)))
        return 0;
    LRESULT const answer = CallWindowProc(frame->record.procedure, window, message, wParam, lParam);
    // 0 normally means not handled and goes on to DefWindowProc. For these two messages it is an
    // answer in itself: the default would destroy the window on WM_CLOSE and agree to
    // WM_QUERYENDSESSION.
    if (answer || message == WM_CLOSE || message == WM_QUERYENDSESSION)
        return answer;
    if (message == PainterMessage::FindPainter)
        return wParam == static_cast<WPARAM>(frame->record.painterType) ? Parameter(window).value : 0;
    return DefWindowProc(window, message, wParam, lParam);
}

LRESULT PainterFrame::OnMessage(unsigned message, WPARAM wParam, LPARAM lParam)
{
    // Closing or WM_NCDESTROY can release the last other Ref while this method is still running.
    Ref<PainterFrame> const kept = shared_from_this();
    MainWindow* const mainWindow = MainWindow::Of(environment);
    switch (message) {
    case WM_CLOSE:
        return Close(wParam, lParam);
    case WM_QUERYENDSESSION:
    case WM_COMMAND:
        return Ask(message, wParam, lParam);
    case WM_INITMENU:
    case WM_INITMENUPOPUP:
        return AskForStates(message, lParam);
    case refreshCommandStates:
        // The states may have been asked for directly since the message was posted.
        if (isStale)
            AskCommandStates();
        return 0;
    case WM_MENUSELECT:
    case WM_NCACTIVATE:
        Ask(message, wParam, lParam);
        break;
    case WM_SIZE:
        // A minimized frame has no useful size, so the painter keeps its former one.
        if (wParam != SIZE_MINIMIZED && IsWindow(painterWindow))
            MoveWindow(painterWindow, 0, 0, LOWORD(lParam), HIWORD(lParam));
        if (IsInFront())
            mainWindow->FitStyleBar();
        break;
    case WM_SETFOCUS:
        // The default goes first, so that the focus set afterwards is the one that stays.
        DefMDIChildProc(window, message, wParam, lParam);
        ReturnFocus();
        return 0;
    case WM_MDIACTIVATE:
        // lParam is the window being activated. The focus is remembered when another one is, but
        // not if it lies outside the painter, as in a text box of the bar.
        if (Window(lParam) != window && IsChild(painterWindow, GetFocus()))
            lastFocus = GetFocus();
        // When another frame is activated nothing is shown from here, as that frame gets this
        // message too and shows itself; 0 means that no painter is left in front.
        if (mainWindow && (!lParam || Window(lParam) == window))
            mainWindow->ShowPainter(lParam ? kept : nullptr);
        break;
    case WM_NCDESTROY:
        if (mainWindow)
            mainWindow->Forget(*this);
        break;
    }
    // The painter may have destroyed the frame while answering above.
    return IsWindow(window) ? DefMDIChildProc(window, message, wParam, lParam) : 0;
}

// Who comes back from another painter or the libraries types on where he was.
void PainterFrame::ReturnFocus()
{
    Window const last = std::exchange(lastFocus, {});
    // typesInBar is cleared only when there is a box to return to; otherwise it stays for the next
    // time.
    if (Window const box = sysStyleTextBox(environment, window); box && std::exchange(typesInBar, false)) {
        SetFocus(box);
        return;
    }
    // The remembered window may have been destroyed, hidden or disabled since; the painter window
    // then gets the keyboard.
    bool const isThere = IsChild(painterWindow, last) && IsWindowVisible(last) && IsWindowEnabled(last);
    SetFocus(isThere ? last : painterWindow);
}

LRESULT PainterFrame::Close(WPARAM withoutAsking, LPARAM lParam)
{
    // A size still being typed is taken over first, while the painter is there to receive it.
    if (IsInFront())
        MainWindow::Of(environment)->TakeTypedSize();
    LRESULT const answer = Ask(WM_CLOSE, withoutAsking, lParam);
    // An answer other than 0 keeps the painter open. After 0 the frame goes, and the painter
    // window with it, unless the painter has already destroyed them.
    if (!answer && IsWindow(window))
        DestroyWindow(window);
    return answer;
}
