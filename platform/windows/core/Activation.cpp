/*
 * Keeps the one focus window and the one active window, and tells windows by message when either
 * changes. Both are set before the messages go out, so a handler that moves them again wins: the
 * outer call compares, and leaves out what no longer holds. LeaveInput takes the capture first,
 * then the focus, then the activation. SetFocus activates the top-level window before it moves the
 * focus.
 */
#include "platform/windows/core/Activation.h"

#include "platform/windows/Input.h"
#include "platform/windows/core/MdiClient.h"
#include "platform/windows/core/WindowOrder.h"

namespace {

Window focusWindow, activeWindow;

// Climbs to the root, and gives true only if every level passes. The window itself may be
// minimised, but nothing above it.
bool CanHaveInput(WindowRecord const& window)
{
    WindowRecord const* level = &window;
    auto const passes = [&](WindowRecord const& each) {
        return !each.Has(WS_DISABLED) && !each.dying && (&each == &window || !each.Has(WS_MINIMIZE));
    };
    while (level && passes(*level))
        level = level->parent;
    return !level;
}

// Where the focus goes when the window loses it: to its parent, which knows better.
Window FocusAfter(Window window)
{
    WindowRecord const* const record = RecordOf(window);
    if (!record || record->IsTopLevel() || !CanHaveInput(*record->parent))
        return {};
    return record->parent->handle;
}

// The owner comes first, then the first child of the desktop, going down, that is visible and can
// have input. The window must still have its record.
Window ActiveAfter(Window window)
{
    auto const suits = [&](WindowRecord const* next) {
        return next && next->handle != window && next->Has(WS_VISIBLE) && CanHaveInput(*next);
    };
    if (WindowRecord const* const owner = RecordOf(RecordOf(window)->owner); suits(owner))
        return owner->handle;
    WindowRecord const* next = DesktopRecord().firstChild;
    while (next && !suits(next))
        next = next->below;
    return next ? next->handle : Window {};
}

void MoveFocus(Window next)
{
    Window const former = std::exchange(focusWindow, next);
    if (former == next)
        return;
    if (RecordOf(former))
        SendMessage(former, WM_KILLFOCUS, next);
    // The handler of WM_KILLFOCUS may have moved the focus on or destroyed the next window.
    if (focusWindow == next && RecordOf(next))
        SendMessage(next, WM_SETFOCUS, former);
}

}

void LeaveInput(Window window)
{
    if (IsWithin(GetCapture(), window))
        ReleaseCapture();
    if (RecordOf(window) && RecordOf(window)->exStyle & WS_EX_MDICHILD)
        LeaveMdiClient(window);
    if (IsWithin(focusWindow, window))
        MoveFocus(FocusAfter(window));
    // Looked up anew, as the messages sent above may have ended the window. One that is only
    // disabled stays active.
    WindowRecord const* const record = RecordOf(window);
    if (record && activeWindow == window && (record->dying || !record->Has(WS_VISIBLE)))
        Activate(ActiveAfter(window), WA_ACTIVE);
}

void PassFocus(WindowRecord const& window)
{
    // MoveFocus sends nothing to a window that has the focus already, so that one is told again
    // directly.
    if (window.Has(WS_MINIMIZE) && IsWithin(focusWindow, window.handle))
        MoveFocus(window.handle);
    else if (focusWindow == window.handle)
        SendMessage(window.handle, WM_SETFOCUS);
}

void Activate(Window window, int how)
{
    Window const former = std::exchange(activeWindow, window);
    if (former == window)
        return;
    if (RecordOf(former))
        SendMessage(former, WM_NCACTIVATE, false);
    if (RecordOf(former))
        SendMessage(former, WM_ACTIVATE, WA_INACTIVE, window);
    if (activeWindow != window || !RecordOf(window))
        return;
    BringToFront(*RecordOf(window));
    SendMessage(window, WM_NCACTIVATE, true);
    if (activeWindow == window && RecordOf(window))
        SendMessage(window, WM_ACTIVATE, how, former);
    // WM_ACTIVATE may have put the focus somewhere inside already; then it stays there.
    if (activeWindow == window && RecordOf(window) && !IsWithin(focusWindow, window))
        MoveFocus(window);
}

Window SetFocus(Window window)
{
    WindowRecord* const record = RecordOf(window, "SetFocus");
    if (window && (!record || !CanHaveInput(*record)))
        return {};
    Window const former = focusWindow;
    if (record && record->parent)
        Activate(TopLevelOf(*record).handle, WA_ACTIVE);
    // Activation runs handlers that may destroy the window. The null window takes the focus from
    // all, but leaves the active window as it is.
    if (!window || RecordOf(window))
        MoveFocus(window);
    return former;
}

Window GetFocus() { return focusWindow; }

Window GetActiveWindow() { return activeWindow; }

Window SetActiveWindow(Window window)
{
    WindowRecord* const record = RecordOf(window, "SetActiveWindow");
    Window const former = activeWindow;
    if (record && record->IsTopLevel() && !record->dying)
        Activate(window, WA_ACTIVE);
    return former;
}
