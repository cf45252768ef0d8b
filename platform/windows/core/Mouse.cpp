/*
 * Turns mouse events into messages for the window they concern. HandleMouse keeps the pointer in
 * its permitted area, finds the target (the grab, else the capturing window, else the topmost
 * window hit), tells a tracked window that the mouse has left, activates on a press, and finally
 * queues the message. Grab and capture are shared state: taking or releasing the capture ends a
 * grab, and a grab sees events before any window does. The last press is remembered to recognise
 * double clicks and to drop second clicks meant for a window that has gone. Most steps send
 * messages whose handlers may destroy windows, so handles are looked up again after them.
 */
#include "platform/windows/Input.h"
#include "platform/windows/InputGrab.h"
#include "platform/windows/Metrics.h"
#include "platform/windows/core/Activation.h"
#include "platform/windows/core/InputQueue.h"
#include "platform/windows/core/MessageQueue.h"
#include "platform/windows/core/Screen.h"

#include <algorithm>

namespace {

Point pointer;
std::optional<Rect> pointerRoom;
Cursor cursor { IDC_ARROW };
Window captureWindow;
InputGrab* grab = nullptr;
Window tracked; // waits for the mouse to leave

struct Hit {
    Window window;
    int where = HTNOWHERE;
};

// The children that hold the point, from the top.
std::vector<Window> ChildrenAt(WindowRecord const& parent, Point client)
{
    if (!parent.grid)
        return {};
    auto found = parent.grid->Touching(RectAt(client, { 1, 1 }));
    std::ranges::sort(found, {}, &WindowRecord::depth);
    // Handles rather than records are returned, as the hit test sends messages to these windows
    // and one of them may be destroyed meanwhile.
    std::vector<Window> children;
    for (WindowRecord const* child : found)
        children.push_back(child->handle);
    return children;
}

// Invisible and disabled windows leave the mouse to what lies behind them, at last to their parent.
std::optional<Hit> HitTest(Window window, Point screen)
{
    WindowRecord const* const record = RecordOf(window);
    if (!record || !record->Has(WS_VISIBLE) || record->Has(WS_DISABLED) || record->dying)
        return {};
    Point const client = screen - record->ClientCorner();
    if (RectAt({}, record->ClientSize()).Contains(client)) {
        for (Window const child : ChildrenAt(*record, client)) {
            if (auto const hit = HitTest(child, screen))
                return hit;
        }
    }
    // No child took the point, so the window itself is asked, also for its frame. HTTRANSPARENT
    // passes the point on to the next sibling below, or to the parent when none is left.
    auto const where = static_cast<int>(SendMessage(window, WM_NCHITTEST, {}, MAKELPARAM(screen)));
    return where == HTTRANSPARENT || !RecordOf(window) ? std::nullopt : std::optional(Hit { window, where });
}

Hit HitTest(Point screen)
{
    Hit const hit = HitTest(GetDesktopWindow(), screen).value_or(Hit {});
    // The bare desktop counts as no window at all.
    return hit.window == GetDesktopWindow() ? Hit {} : hit;
}

int MouseKeys()
{
    static constexpr std::pair<int, int> keys[] = { { VK_LBUTTON, MK_LBUTTON }, { VK_RBUTTON, MK_RBUTTON },
        { VK_MBUTTON, MK_MBUTTON }, { VK_SHIFT, MK_SHIFT }, { VK_CONTROL, MK_CONTROL } };
    int down = 0;
    for (auto const& [key, bit] : keys)
        down |= IsDown(key) ? bit : 0;
    return down;
}

unsigned MessageOf(InputEvent const& event)
{
    static constexpr unsigned presses[] = { WM_LBUTTONDOWN, WM_RBUTTONDOWN, WM_MBUTTONDOWN };
    // The release of each button is numbered one above its press. The index relies on the button
    // values following the order of the table.
    if (event.kind == InputEvent::Kind::button)
        return presses[static_cast<int>(event.button)] + (event.down ? 0 : 1);
    return event.kind == InputEvent::Kind::wheel ? WM_MOUSEWHEEL : WM_MOUSEMOVE;
}

struct Press {
    Window window;
    MouseButton button {};
    Point at;
    unsigned time = 0;
    bool isGrabbed = false; // by an open menu or the like
};
Press lastPress;

bool IsSecondPress(InputEvent const& event)
{
    return lastPress.window && event.button == lastPress.button
        && IsRepeatedPress(event.time - lastPress.time, event.at - lastPress.at);
}

// The second press of the same button, soon enough and near enough, on a window that wants to know.
bool IsDoubleClick(InputEvent const& event, Hit const& hit)
{
    // On a second press that is wanted the memory is cleared, so four quick presses give single,
    // double, single, double. A second press that is not wanted is stored as a new first one.
    bool const second = hit.window == lastPress.window && IsSecondPress(event);
    auto const* const record = RecordOf(hit.window);
    bool const wanted = hit.where != HTCLIENT || (record && record->windowClass->style & CS_DBLCLKS);
    lastPress = second && wanted ? Press {} : Press { hit.window, event.button, event.at, event.time };
    return second && wanted;
}

// Who clicks twice on a menu item, a tool or "OK" means nothing that lay behind it, and answers no question
// that the first click has brought.
bool IsForFormerWindow(InputEvent const& event, Hit const& hit)
{
    if (!IsSecondPress(event))
        return false;
    // A dropped press does not replace lastPress. If the first press at 0 ms closes a dialog,
    // presses at the same spot at 200 and 400 ms are both dropped, and one at 600 ms goes through.
    auto* const former = IsWindowVisible(lastPress.window) ? RecordOf(lastPress.window) : nullptr;
    return !former || &TopLevelOf(*former) != &TopLevelOf(*RecordOf(hit.window));
}

// An open menu stays open for whoever has opened it by two clicks.
void TellGrab(InputEvent const& event, unsigned message)
{
    if (event.kind == InputEvent::Kind::button && event.down) {
        // Worked out before lastPress is overwritten: the earlier press came before the grab, so
        // this one is the second half of the double click that opened it. The next press finds
        // isGrabbed set and reaches the grab.
        bool const hasOpened = !lastPress.isGrabbed && IsSecondPress(event);
        lastPress = { HitTest(pointer).window, event.button, event.at, event.time, true };
        if (hasOpened)
            return;
    }
    if (message == WM_MOUSEWHEEL)
        grab->OnWheel(event.number);
    else
        grab->OnMouse(message, pointer);
}

// False: the press only activated the window.
bool ActivateByPress(Hit const& hit, unsigned message)
{
    Window const top = TopLevelOf(*RecordOf(hit.window)).handle;
    auto const answer
        = SendMessage(hit.window, WM_MOUSEACTIVATE, top, MAKELONG(hit.where, static_cast<int>(message)));
    if (answer == MA_ACTIVATE || answer == MA_ACTIVATEANDEAT) {
        // The nearest MDI child around the pressed window is activated within its parent before
        // the top window is. The loop ends right after sending, since the handler may have
        // destroyed the level.
        for (WindowRecord const* level = RecordOf(hit.window); level; level = level->parent) {
            if (level->exStyle & WS_EX_MDICHILD) {
                SendMessage(level->handle, WM_CHILDACTIVATE);
                break;
            }
        }
        if (RecordOf(top))
            Activate(top, WA_CLICKACTIVE);
    }
    // The two "eat" answers swallow the press; MA_NOACTIVATE lets it through without activating
    // anything.
    return answer != MA_ACTIVATEANDEAT && answer != MA_NOACTIVATEANDEAT;
}

void Queue(Hit const& hit, unsigned message, int notches)
{
    Message result { hit.window, message, static_cast<WPARAM>(MouseKeys()), MAKELPARAM(pointer),
        GetTickCount(), pointer };
    if (message == WM_MOUSEWHEEL) {
        // The high word carries the turn, so 2 notches give 240; the position stays in screen
        // coordinates.
        result.wParam = static_cast<WPARAM>(MAKELONG(MouseKeys(), notches * WHEEL_DELTA));
    } else if (hit.where == HTCLIENT) {
        result.lParam = MAKELPARAM(ScreenToClient(hit.window, pointer));
    } else {
        // The messages for the frame run parallel to those for the client area: 0x201 for a left
        // press becomes 0xA1. The hit code replaces the keys, and the position stays in screen
        // coordinates.
        result.message = message - WM_MOUSEMOVE + WM_NCMOUSEMOVE;
        result.wParam = static_cast<WPARAM>(hit.where);
    }
    QueueMessage(result);
}

void TellLeft(Window entered)
{
    WindowRecord const* const former = RecordOf(tracked);
    WindowRecord const* const next = RecordOf(entered);
    // tracked is cleared before sending, so each request is answered once and the handler may ask
    // anew.
    if (former && !(next && next->IsWithin(*former)))
        SendMessage(std::exchange(tracked, {}), WM_MOUSELEAVE);
}

Point InPointerRoom(Point at)
{
    if (!pointerRoom)
        return at;
    Rect const room = *pointerRoom;
    // Right and bottom lie outside the room: with 0 to 100, an x of 150 becomes 99. The inner max
    // keeps the upper bound from falling below the lower one in an empty room, which std::clamp
    // does not allow.
    return { std::clamp(at.x, room.left, std::max(room.right - 1, room.left)),
        std::clamp(at.y, room.top, std::max(room.bottom - 1, room.top)) };
}

void LoseGrab()
{
    // Cleared before OnLost runs, so a ReleaseGrab called from there finds nothing to do.
    if (InputGrab* const lost = std::exchange(grab, nullptr))
        lost->OnLost();
}

void ChangeCapture(Window next)
{
    // The new window is already in place when the former one hears of it, so GetCapture answers
    // correctly in the handler. Capturing the same window again sends nothing.
    Window const former = std::exchange(captureWindow, next);
    if (former != next && RecordOf(former))
        SendMessage(former, WM_CAPTURECHANGED, {}, next);
}

}

void ForgetPress() { lastPress = {}; }

void EndMissedPress()
{
    // Without a button held, a capture left over from a press would keep the mouse from other
    // windows. A grab is spared, since it lasts without any button.
    if (captureWindow && !grab && !(MouseKeys() & (MK_LBUTTON | MK_RBUTTON | MK_MBUTTON)))
        ReleaseCapture();
}

Window MouseWindow(InputEvent const& event)
{
    return captureWindow ? captureWindow : HitTest(event.at).window;
}

void HandleMouse(InputEvent const& event)
{
    if (event.kind == InputEvent::Kind::leave)
        return TellLeft({});
    pointer = InPointerRoom(event.at);
    unsigned message = MessageOf(event);
    // A press outside ends the grab first, and the same press then goes on to the window found
    // below.
    if (grab && event.down && grab->IsLeftBy(pointer))
        ReleaseCapture();
    // A capturing window gets all events as if in its client area, so its coordinates can be
    // negative or beyond its size.
    Hit const hit = grab ? Hit {} : captureWindow ? Hit { captureWindow, HTCLIENT } : HitTest(pointer);
    TellLeft(hit.window);
    if (grab)
        return TellGrab(event, message);
    if (!hit.window) {
        SetCursor(LoadCursor(IDC_ARROW));
        if (event.down)
            MessageBeep();
        return;
    }
    bool const press = event.kind == InputEvent::Kind::button && event.down;
    if (press && !captureWindow && IsForFormerWindow(event, hit))
        return;
    // The wheel and a captured mouse neither activate a window nor change the cursor.
    if (!captureWindow && event.kind != InputEvent::Kind::wheel) {
        if (press && !ActivateByPress(hit, message))
            return;
        if (RecordOf(hit.window))
            SendMessage(hit.window, WM_SETCURSOR, hit.window, MAKELONG(hit.where, static_cast<int>(message)));
    }
    if (!RecordOf(hit.window))
        return;
    // Asked for presses only, because IsDoubleClick also records the press. A press swallowed by
    // the activation never gets here and so does not count as a first click.
    if (press && IsDoubleClick(event, hit))
        message += WM_LBUTTONDBLCLK - WM_LBUTTONDOWN;
    Queue(hit, message, event.number);
}

Window WindowFromPoint(Point screen) { return HitTest(screen).window; }

Window SetCapture(Window window)
{
    Window const former = captureWindow;
    // The grab ends even when the window turns out to be unknown; the capture then stays as it
    // was.
    LoseGrab();
    if (!window || RecordOf(window, "SetCapture"))
        ChangeCapture(window);
    return former;
}

Window GetCapture() { return captureWindow; }

void ReleaseCapture() { SetCapture({}); }

void GrabInput(Window owner, InputGrab& next)
{
    SetCapture(owner);
    // Set after SetCapture, which would otherwise end the new grab at once. Only the address is
    // kept, so the object must live until the grab is released or lost.
    grab = &next;
}

void ReleaseGrab(InputGrab& former)
{
    // A grab that has already been replaced must not end its successor. OnLost is not called here,
    // as the holder lets go by itself.
    if (grab != &former)
        return;
    grab = nullptr;
    ChangeCapture({});
}

void TrackMouseLeave(Window window) { tracked = window; }

InputGrab* CurrentGrab() { return grab; }

Point GetCursorPos() { return pointer; }

void SetCursorPos(Point screen)
{
    pointer = InPointerRoom(screen);
    if (TheFront())
        TheFront()->MovePointer(pointer);
    InputMouseMove(pointer);
}

// The rectangle is copied; null lifts the limit. The pointer itself is confined only when it next
// moves.
void ClipCursor(Rect const* screen) { pointerRoom = screen ? std::optional(*screen) : std::nullopt; }

Cursor LoadCursor(int id) { return Cursor { id }; }
Cursor SetCursor(Cursor next) { return std::exchange(cursor, next); }
Cursor GetCursor() { return cursor; }

int GetDoubleClickTime() { return 500; }

bool IsRepeatedPress(unsigned after, Point by)
{
    // Both limits are inclusive: 500 ms still counts, 501 does not, and the distance applies in
    // either direction.
    return after <= static_cast<unsigned>(GetDoubleClickTime())
        && std::abs(by.x) <= GetSystemMetrics(SM_CXDOUBLECLK)
        && std::abs(by.y) <= GetSystemMetrics(SM_CYDOUBLECLK);
}
