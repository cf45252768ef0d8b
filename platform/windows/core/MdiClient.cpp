/*
 * Keeps the child windows of an MDI frame: which one is active, how they are arranged, and how a
 * maximised one shows in the frame's title and menu bar. Each client window owns an MdiClient
 * through GWL_CONTROL, from WM_NCCREATE to WM_NCDESTROY. DefFrameProc and DefMDIChildProc look it
 * up from their side and pass on what concerns it. Each change of the active child runs through
 * Activate, which ends in UpdateFrame. Messages sent on the way run the children's own code, which
 * may activate or destroy windows, so handles and `active` are checked again after them.
 */
#include "platform/windows/core/MdiClient.h"

#include "platform/drawing/Drawing.h"
#include "platform/windows/Input.h"
#include "platform/windows/core/MdiArrangement.h"
#include "platform/windows/core/Placement.h"
#include "platform/windows/core/WindowOrder.h"
#include "platform/windows/menus/MenuBar.h"
#include "platform/windows/menus/Menus.h"

#include <algorithm>
#include <memory>

namespace {

constexpr Style childStyle = WS_CHILD | WS_VISIBLE | WS_CLIPSIBLINGS | WS_OVERLAPPEDWINDOW;

// AddChildItems puts the system menu at position 0, so the first item is enough to tell.
bool HasChildItems(Menu bar)
{
    return GetMenuItemCount(bar) > 0 && GetMenuState(bar, 0, MF_BYPOSITION).value_or(0) & MF_SYSMENU;
}

// MF_SYSMENU marks each of these items, which is how RemoveChildItems tells them from the frame's
// own. Their SC_ commands come back to DefFrameProc as WM_COMMAND.
void AddChildItems(Menu bar, Window child)
{
    InsertMenu(bar, 0, MF_BYPOSITION | MF_POPUP | MF_SYSMENU, MakeSystemMenu(child), "");
    for (int const command : { SC_MINIMIZE, SC_RESTORE, SC_CLOSE })
        AppendMenu(bar, MF_SYSMENU, command, "");
}

void RemoveChildItems(Menu bar)
{
    // Backwards, because a deletion moves all later items down by one.
    for (int position = GetMenuItemCount(bar) - 1; position >= 0; --position) {
        if (GetMenuState(bar, position, MF_BYPOSITION).value_or(0) & MF_SYSMENU)
            DeleteMenu(bar, position, MF_BYPOSITION);
    }
}

// The window in which the children of a frame lie. While the active one is maximised, its name stands in the
// title of the frame, and its system menu and buttons in the frame's menu bar.
class MdiClient {
public:
    explicit MdiClient(Window client)
        : window(client)
        , frame(GetParent(client))
        , frameTitle(GetWindowText(frame))
    {
    }

    static LRESULT Procedure(Window, unsigned message, WPARAM, LPARAM);
    static MdiClient* Of(Window client)
    {
        // The procedure of the class is compared before GWL_CONTROL is read, since a window of
        // another class may keep something else there. Callers take null as "no MDI" and fall back
        // to DefWindowProc.
        bool const isClient = RecordOf(client)
            && GetClassInfo("MDICLIENT")->procedure == RecordOf(client)->windowClass->procedure;
        return isClient ? RecordAt<MdiClient>(GetWindowLong(client, GWL_CONTROL)) : nullptr;
    }
    static MdiClient* Around(Window child) { return Of(GetParent(child)); }

    Window Active() const { return active; }
    void Activate(Window next);
    // Another one is activated when this was the active one; `last` when there is no other.
    void Leave(Window child, Window last);
    void Step(Window from, bool backwards);
    void UpdateFrame();
    LRESULT SetTitle(std::string_view title)
    {
        frameTitle = title;
        UpdateFrame();
        return true;
    }

private:
    LRESULT Handle(unsigned message, WPARAM, LPARAM);
    Window Create(MdiCreateStruct const&) const;
    void TellActive(Window child, bool isActive, Window former, Window next) const;
    std::vector<Window> Arranged() const; // restored and visible ones, the lowest first
    void UpdateMenu();

    Window window, frame, active;
    // The title without the child's name, which UpdateFrame adds afresh each time.
    std::string frameTitle;
    Menu decorated; // holds the child's items
};

LRESULT MdiClient::Procedure(Window window, unsigned message, WPARAM wParam, LPARAM lParam)
{
    // The window owns the object from here on; release() leaves the deletion to WM_NCDESTROY
    // below.
    if (message == WM_NCCREATE)
        SetWindowLong(window, GWL_CONTROL, std::make_unique<MdiClient>(window).release());
    MdiClient* const client = RecordAt<MdiClient>(GetWindowLong(window, GWL_CONTROL));
    if (!client)
        return DefWindowProc(window, message, wParam, lParam);
    LRESULT const result = client->Handle(message, wParam, lParam);
    if (message == WM_NCDESTROY) {
        // Cleared before the object is destroyed, so that nothing finds it any more through the
        // window.
        SetWindowLong(window, GWL_CONTROL, 0);
        std::unique_ptr<MdiClient> const last(client);
    }
    return result;
}

LRESULT MdiClient::Handle(unsigned message, WPARAM wParam, LPARAM lParam)
{
    Window const child { wParam };
    switch (message) {
    case WM_MDICREATE:
        return Parameter(Create(*RecordAt<MdiCreateStruct>(lParam))).value;
    case WM_MDIACTIVATE:
        Activate(child);
        return 0;
    case WM_MDICASCADE:
        Cascade(Arranged(), RecordOf(window)->ClientSize());
        return true;
    case WM_MDITILE:
        // Tiles leave the minimised children uncovered, while a cascade uses the whole client
        // area.
        Tile(Arranged(), RoomAboveMinimised(*RecordOf(window)), wParam);
        return true;
    case WM_MDIGETACTIVE:
        if (lParam)
            *RecordAt<bool>(lParam) = IsZoomed(active);
        return Parameter(active).value;
    case WM_MDISETMENU: {
        Menu const former = GetMenu(frame);
        // `decorated` still names the former bar here, so UpdateMenu can take the child's items
        // out of it and put them into the new one.
        SetMenu(frame, Menu { wParam });
        UpdateMenu();
        return Parameter(former).value;
    }
    case WM_MDIREFRESHMENU:
        UpdateMenu();
        return 0;
    case WM_SETFOCUS:
        if (active)
            SetFocus(active);
        return 0;
    case WM_SIZE:
        RefitChildren(*RecordOf(window));
        return 0;
    }
    return DefWindowProc(window, message, wParam, lParam);
}

Window MdiClient::Create(MdiCreateStruct const& create) const
{
    // childStyle is added to whatever the caller asks for, so each child starts visible and with a
    // full frame.
    return CreateWindowEx(WS_EX_MDICHILD, create.className, create.title, create.style | childStyle, create.x,
        create.y, create.width, create.height, window, {}, create.createParams);
}

void MdiClient::TellActive(Window child, bool isActive, Window former, Window next) const
{
    if (!RecordOf(child))
        return;
    SendMessage(child, WM_NCACTIVATE, isActive);
    // Asked again, because the child may have been destroyed while it handled WM_NCACTIVATE.
    if (RecordOf(child))
        SendMessage(child, WM_MDIACTIVATE, former, next);
}

void MdiClient::Activate(Window next)
{
    // Set before any message goes out. When a step below makes `next` report its activation or
    // focus, the nested call finds it active already and returns.
    Window const former = std::exchange(active, next);
    if (former == next)
        return;
    // Must be read before the former window hears of the change and can alter its state.
    bool const maximised = IsZoomed(former);
    TellActive(former, false, former, next);
    // The former window has activated another one in its handler. That call has done the whole
    // work, and going on would undo it.
    if (active != next)
        return;
    // The maximised state passes on to the next child; the former one gives it up below, unless it
    // is hidden or being destroyed.
    if (maximised && next)
        ChangeState(next, WS_MAXIMIZE);
    if (WindowRecord* const record = RecordOf(next))
        BringToFront(*record);
    if (maximised && IsWindowVisible(former) && !RecordOf(former)->dying)
        ChangeState(former, 0);
    TellActive(next, true, former, next);
    bool const frameActive = GetActiveWindow() == frame;
    // A frame in the background must not pull the focus to itself, and a control within the child
    // keeps it. Without a next child the client window takes it.
    if (active == next && frameActive && !IsChild(next, GetFocus()))
        SetFocus(next ? next : window);
    UpdateFrame();
}

void MdiClient::Leave(Window child, Window last)
{
    if (child != active)
        return;
    auto const suits = [&](Window next) {
        return next != child && IsWindowVisible(next) && IsWindowEnabled(next) && !RecordOf(next)->dying;
    };
    std::vector<Window> const children = ChildrenOf(*RecordOf(window));
    // The children come topmost first, so the next one in sight is chosen. A minimised one is
    // taken only when no other suits.
    auto next
        = std::ranges::find_if(children, [&](Window other) { return suits(other) && !IsIconic(other); });
    if (next == children.end())
        next = std::ranges::find_if(children, suits);
    // When a child goes, `last` is empty and none stays active. When the only child is minimised,
    // `last` is that child, and Activate has nothing to change.
    Activate(next != children.end() ? *next : last);
}

// Forwards, the window goes behind the others.
void MdiClient::Step(Window from, bool backwards)
{
    WindowRecord const* const client = RecordOf(window);
    // Equal ends mean one child or none, so there is nowhere to step.
    if (!RecordOf(from) || client->firstChild == client->lastChild)
        return;
    // With A, B, C from the top, a step forwards gives B, C, A; a step backwards then activates
    // the lowest, A, and gives A, B, C again.
    if (backwards)
        return Activate(client->lastChild->handle);
    Window const next
        = GetWindow(from, GW_HWNDNEXT) ? GetWindow(from, GW_HWNDNEXT) : client->firstChild->handle;
    Activate(next);
    // Only after the activation, which has put the next child in front.
    SetWindowPos(from, HWND_BOTTOM, 0, 0, 0, 0, SWP_NOMOVE | SWP_NOSIZE | SWP_NOACTIVATE);
}

std::vector<Window> MdiClient::Arranged() const
{
    std::vector<Window> windows = ChildrenOf(*RecordOf(window));
    std::erase_if(windows, [](Window child) { return !IsWindowVisible(child) || IsIconic(child); });
    // A maximised child is restored first, as it could not be arranged otherwise.
    for (Window const child : windows)
        ChangeState(child, 0);
    // Lowest first, so that in a cascade each window lies over the one placed before it.
    std::ranges::reverse(windows);
    return windows;
}

void MdiClient::UpdateFrame()
{
    std::string title = frameTitle;
    if (IsZoomed(active))
        title += " - [" + GetWindowText(active) + "]";
    // Goes straight to DefWindowProc. Sent to the frame, WM_SETTEXT would come back through
    // SetTitle, and "Editor - [a.txt]" would become the frame's own title and grow with each
    // update.
    if (title != GetWindowText(frame))
        DefWindowProc(frame, WM_SETTEXT, 0, reinterpret_cast<LPARAM>(title.c_str()));
    UpdateMenu();
}

void MdiClient::UpdateMenu()
{
    Menu const bar = GetMenu(frame);
    bool const wanted = bar && IsZoomed(active);
    // The items leave a bar that was replaced, or any bar once no child is maximised. IsMenu
    // guards against a bar destroyed in the meantime.
    if (IsMenu(decorated) && (decorated != bar || !wanted))
        RemoveChildItems(decorated);
    decorated = wanted ? bar : Menu {};
    // Called on many occasions, so it must not add the items twice.
    if (wanted && !HasChildItems(bar))
        AddChildItems(bar, active);
    DrawMenuBar(frame);
}

}

WindowClass MdiClientClass()
{
    return { .name = "MDICLIENT",
        .procedure = MdiClient::Procedure,
        .background = GetSysColorBrush(COLOR_APPWORKSPACE) };
}

// Does nothing for a window whose parent is no MDI client, or for a child that is not active.
void LeaveMdiClient(Window child)
{
    if (MdiClient* const client = MdiClient::Around(child))
        client->Leave(child, {});
}

LRESULT DefFrameProc(Window frame, Window mdiClient, unsigned message, WPARAM wParam, LPARAM lParam)
{
    MdiClient* const client = MdiClient::Of(mdiClient);
    if (!client)
        return DefWindowProc(frame, message, wParam, lParam);
    Window const active = client->Active();
    switch (message) {
    case WM_SIZE:
        // The client window fills the frame, and its own WM_SIZE then refits the children.
        MoveWindow(mdiClient, 0, 0, LOWORD(lParam), HIWORD(lParam));
        return 0;
    case WM_SETFOCUS:
        SetFocus(mdiClient);
        return 0;
    case WM_SETTEXT:
        return client->SetTitle(RecordAt<char const>(lParam) ? RecordAt<char const>(lParam) : "");
    case WM_NCACTIVATE:
        // The active child's caption changes colour together with the frame's, which the default
        // handling below takes care of.
        if (RecordOf(active))
            SendMessage(active, WM_NCACTIVATE, wParam);
        break;
    case WM_COMMAND: // of the maximised child's items in the menu bar
        // Commands from SC_SIZE upwards are taken for system commands, so a frame must keep its
        // own numbers below.
        if (LOWORD(wParam) >= SC_SIZE && RecordOf(active))
            return SendMessage(active, WM_SYSCOMMAND, LOWORD(wParam));
        break;
    case WM_SYSCOMMAND:
        // Alt and the minus key open the menu of the active child, not that of the frame.
        if ((wParam & 0xFFF0) == SC_KEYMENU && lParam == '-' && RecordOf(active)) {
            OpenSystemMenu(active);
            return 0;
        }
        break;
    }
    return DefWindowProc(frame, message, wParam, lParam);
}

LRESULT DefMDIChildProc(Window child, unsigned message, WPARAM wParam, LPARAM lParam)
{
    MdiClient* const client = MdiClient::Around(child);
    if (!client)
        return DefWindowProc(child, message, wParam, lParam);
    switch (message) {
    case WM_CHILDACTIVATE:
        client->Activate(child);
        return 0;
    case WM_SETFOCUS:
        // The focus can come without WM_CHILDACTIVATE. Unlike there, the default handling follows.
        client->Activate(child);
        break;
    case WM_SIZE:
        // Passing the child itself keeps it active when no other one suits.
        if (wParam == SIZE_MINIMIZED)
            client->Leave(child, child);
        client->UpdateFrame();
        break;
    case WM_SETTEXT: {
        // The default handling stores the new text first, since UpdateFrame reads it for the
        // frame's title.
        LRESULT const result = DefWindowProc(child, message, wParam, lParam);
        client->UpdateFrame();
        return result;
    }
    case WM_SYSCOMMAND:
        if (int const command = wParam & 0xFFF0; command == SC_NEXTWINDOW || command == SC_PREVWINDOW) {
            client->Step(child, command == SC_PREVWINDOW);
            return 0;
        }
        break;
    }
    return DefWindowProc(child, message, wParam, lParam);
}

bool TranslateMDISysAccel(Window mdiClient, Message const& message)
{
    MdiClient const* const client = MdiClient::Of(mdiClient);
    // Ctrl without Alt: Ctrl+F4 closes the active child, Ctrl+F6 and Ctrl+Tab step on, and Shift
    // turns the direction.
    bool const isKey = message.message == WM_KEYDOWN && IsDown(VK_CONTROL) && !IsDown(VK_MENU);
    if (!client || !RecordOf(client->Active()) || !isKey)
        return false;
    bool const backwards = IsDown(VK_SHIFT);
    switch (message.wParam) {
    case VK_F4:
        SendMessage(client->Active(), WM_SYSCOMMAND, SC_CLOSE);
        return true;
    case VK_F6:
    case VK_TAB:
        // Sent to the child, whose procedure may handle it first; DefMDIChildProc makes it a Step.
        SendMessage(client->Active(), WM_SYSCOMMAND, backwards ? SC_PREVWINDOW : SC_NEXTWINDOW);
        return true;
    }
    return false;
}
