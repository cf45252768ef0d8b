/*
 * Shows, hides, enables and disables windows and answers questions about these states, which are
 * bits in a window's style. ShowWindow looks its command up in a table and applies it in a fixed
 * order: first maximised or minimised, then visible, then active. The messages sent on the way may
 * lead to the window's destruction, so its handle is looked up again before the record is used
 * further.
 */
#include "platform/windows/core/ShowState.h"

#include "platform/windows/Input.h"
#include "platform/windows/core/Activation.h"
#include "platform/windows/core/Placement.h"
#include "platform/windows/core/Repainting.h"

#include <algorithm>

void Show(WindowRecord& window)
{
    // Copied because the reference may be dangling after the message; the handle can still be
    // looked up then.
    Window const handle = window.handle;
    if (window.Has(WS_VISIBLE))
        return;
    SendMessage(handle, WM_SHOWWINDOW, true);
    if (!RecordOf(handle))
        return;
    // Has to come before RepaintWhole, which passes over windows without this bit.
    window.style |= WS_VISIBLE;
    RepaintWhole(window);
}

void Hide(WindowRecord& window)
{
    Window const handle = window.handle;
    if (!window.Has(WS_VISIBLE))
        return;
    SendMessage(handle, WM_SHOWWINDOW, false);
    if (!RecordOf(handle))
        return;
    window.style &= ~WS_VISIBLE;
    // The window's place counts in its parent's client area, so a window without a parent must not
    // get here. ShowWindow turns those away.
    RepaintArea(*window.parent, window.place);
    LeaveInput(handle);
}

void ActivateShown(Window window)
{
    WindowRecord const* const record = RecordOf(window);
    if (!record || !record->Has(WS_VISIBLE))
        return;
    if (record->IsTopLevel())
        SetActiveWindow(window);
    else if (record->exStyle & WS_EX_MDICHILD)
        SendMessage(window, WM_CHILDACTIVATE);
}

bool ShowWindow(Window window, int show)
{
    struct Way {
        int show;
        bool visible, activate;
        // Empty leaves the state as it is, while 0 goes back to the normal one: SW_SHOW keeps a
        // maximised window maximised, SW_RESTORE does not.
        std::optional<Style> state;
    };
    static constexpr Way ways[] = {
        { SW_HIDE, false, false, {} },
        { SW_SHOWNORMAL, true, true, 0 },
        { SW_SHOWMINIMIZED, true, true, WS_MINIMIZE },
        { SW_MAXIMIZE, true, true, WS_MAXIMIZE },
        { SW_SHOWNOACTIVATE, true, false, 0 },
        { SW_SHOW, true, true, {} },
        { SW_MINIMIZE, true, false, WS_MINIMIZE },
        { SW_SHOWNA, true, false, {} },
        { SW_RESTORE, true, true, 0 },
    };
    WindowRecord* const record = RecordOf(window, "ShowWindow");
    auto const way = std::ranges::find(ways, show, &Way::show);
    if (!record || !record->parent || way == std::end(ways))
        return false;
    // Read before anything changes, since the result tells how it was before the call.
    bool const wasVisible = record->Has(WS_VISIBLE);
    if (!way->visible) {
        Hide(*record);
        return wasVisible;
    }
    // Done before Show, so that a hidden window appears in its new state at once.
    if (way->state)
        ChangeState(window, *way->state);
    if (RecordOf(window))
        Show(*record);
    if (way->activate)
        ActivateShown(window);
    return wasVisible;
}

bool IsWindowVisible(Window window)
{
    WindowRecord const* record = RecordOf(window);
    // Climbs while the windows are visible and ends at the first hidden one or at the root. That
    // last one decides, so a visible child of a hidden parent gives false.
    while (record && record->Has(WS_VISIBLE) && record->parent)
        record = record->parent;
    return record && record->Has(WS_VISIBLE);
}

bool EnableWindow(Window window, bool enable)
{
    WindowRecord* const record = RecordOf(window, "EnableWindow");
    if (!record)
        return false;
    bool const wasDisabled = record->Has(WS_DISABLED);
    // The two differ when there is nothing to do: enabling a window that was not disabled is true
    // against false. No message is sent then.
    if (wasDisabled != enable)
        return wasDisabled;
    if (enable) {
        record->style &= ~WS_DISABLED;
    } else {
        // Goes out while the window still counts as enabled, so that it can end what it is doing.
        // WM_ENABLE follows after the bit has changed.
        SendMessage(window, WM_CANCELMODE);
        if (!RecordOf(window))
            return false;
        record->style |= WS_DISABLED;
        LeaveInput(window);
    }
    SendMessage(window, WM_ENABLE, enable);
    return wasDisabled;
}

bool IsWindowEnabled(Window window)
{
    WindowRecord const* const record = RecordOf(window);
    return record && !record->Has(WS_DISABLED);
}

bool IsZoomed(Window window)
{
    WindowRecord const* const record = RecordOf(window);
    return record && record->Has(WS_MAXIMIZE);
}

bool IsIconic(Window window)
{
    WindowRecord const* const record = RecordOf(window);
    return record && record->Has(WS_MINIMIZE);
}
