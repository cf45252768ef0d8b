/*
 * Computes where windows stand and how large their client areas are, and tells them when that
 * changes. SetWindowPos, ChangeState and RefitChildren all go through ChangePlace, which updates
 * the record and marks areas for repainting without sending anything, and then through TellChange,
 * which sends the move and size messages. Places are relative to the parent's client area, client
 * areas to the window's own corner. The style must be set before the place is changed, because the
 * frame and the client area follow from it. Handlers may destroy the window, so it is looked up
 * again after messages.
 */
#include "platform/windows/core/Placement.h"

#include "platform/windows/Metrics.h"
#include "platform/windows/core/Activation.h"
#include "platform/windows/core/Repainting.h"
#include "platform/windows/core/ShowState.h"
#include "platform/windows/core/WindowOrder.h"

#include <algorithm>

namespace {

Size const minimisedSize { 160, 27 };

// For a child window the same field holds its id, which must not count as a menu.
bool HasMenu(WindowRecord const& window) { return !window.Has(WS_CHILD) && window.idOrMenu; }

// A maximised window hides its frame outside its parent; an MDI child its caption too.
Rect MaximisedPlace(WindowRecord const& window)
{
    Size const room = window.parent->ClientSize();
    Style const hidden = window.exStyle & WS_EX_MDICHILD ? WS_THICKFRAME | WS_CAPTION : WS_THICKFRAME;
    FrameExtent const frame = FrameOf(window.style & hidden, 0, false);
    // With a frame of 4 on every side and a room of 800 by 600 this gives -4, -4, 804, 604, so
    // that the frame falls just outside the parent.
    return { -frame.left, -frame.top, room.width + frame.right, room.height + frame.bottom };
}

// Minimised windows stand in rows along the lower edge, each in the first gap.
Rect MinimisedPlace(WindowRecord const& window)
{
    Size const room = window.parent->ClientSize();
    // At least one per row, so that a narrow parent does not lead to a division by zero.
    int const perRow = std::max(room.width / minimisedSize.width, 1);
    for (int slot = 0;; ++slot) {
        // In a room of 500 by 300, three fit in a row: slot 0 stands at 0, 273 and slot 4 at 160,
        // 246. When the parent is full, the rows go on above its upper edge.
        int const top = room.height - (slot / perRow + 1) * minimisedSize.height;
        Rect const place = RectAt({ slot % perRow * minimisedSize.width, top }, minimisedSize);
        WindowRecord const* other = window.parent->firstChild;
        // The window itself is skipped, so its own old place does not block a slot.
        while (other
            && (other == &window || !other->Has(WS_MINIMIZE) || place.Intersected(other->place).IsEmpty()))
            other = other->below;
        if (!other)
            return place;
    }
}

Rect PlaceIn(WindowRecord const& window, Style state)
{
    return state & WS_MAXIMIZE ? MaximisedPlace(window)
        : state & WS_MINIMIZE  ? MinimisedPlace(window)
                               : window.normalPlace;
}

// The new place and client area, without messages. Tells what has changed.
struct Change {
    bool moved = false, resized = false;
};

Change ChangePlace(WindowRecord& window, Rect place, bool repaint)
{
    // Both client areas are compared in the parent's coordinates. A new menu that pushes the
    // client area down therefore counts as a move, even if the window stays where it is.
    Rect const oldClient = window.client.Offset(window.place.TopLeft());
    Rect const oldPlace = window.place;
    SetPlace(window, place);
    // Must follow SetPlace, since ClientAreaOf reads the new place.
    window.client = ClientAreaOf(window);
    Rect const client = window.client.Offset(place.TopLeft());
    if (repaint && (place != oldPlace || client != oldClient)) {
        if (window.Has(WS_VISIBLE))
            RepaintArea(*window.parent, oldPlace);
        RepaintWhole(window);
    }
    return { client.TopLeft() != oldClient.TopLeft(),
        client.Width() != oldClient.Width() || client.Height() != oldClient.Height() };
}

void TellChange(Window window, Change change)
{
    // The window is looked up before each message, as the handler of the move may destroy it.
    if (change.moved && RecordOf(window))
        SendMove(window);
    if (change.resized && RecordOf(window))
        SendSize(window);
}

}

Rect ClientAreaOf(WindowRecord const& window)
{
    Size const size = window.place.GetSize();
    if (window.Has(WS_MINIMIZE))
        return {};
    FrameExtent const frame = FrameOf(window.style, window.exStyle, HasMenu(window));
    // In a window smaller than its frame the client area shrinks to nothing instead of turning
    // inside out.
    return { frame.left, frame.top, std::max(size.width - frame.right, frame.left),
        std::max(size.height - frame.bottom, frame.top) };
}

Rect NextCascadePlace(WindowRecord const& parent)
{
    static int next = 0;
    Size const room = parent.ClientSize();
    int const step = GetSystemMetrics(SM_CYCAPTION) + GetSystemMetrics(SM_CYFRAME);
    // The offset starts again after eight windows: with a step of 24 it runs from 0 to 168 and
    // back to 0. The counter is shared by all parents.
    int const offset = step * (next++ % 8);
    return RectAt({ offset, offset }, { room.width * 3 / 4, room.height * 3 / 4 });
}

void SendSize(Window window)
{
    // The window must exist; callers check that first.
    WindowRecord const& record = *RecordOf(window);
    int const kind = record.Has(WS_MAXIMIZE) ? SIZE_MAXIMIZED
        : record.Has(WS_MINIMIZE)            ? SIZE_MINIMIZED
                                             : SIZE_RESTORED;
    SendMessage(window, WM_SIZE, kind, MAKELONG(record.client.Width(), record.client.Height()));
}

void SendMove(Window window)
{
    WindowRecord const& record = *RecordOf(window);
    // Tells the corner of the client area, not that of the frame, in the parent's coordinates.
    SendMessage(window, WM_MOVE, {}, MAKELPARAM(record.place.TopLeft() + record.client.TopLeft()));
}

void ChangeState(Window window, Style state)
{
    WindowRecord* const record = RecordOf(window);
    constexpr Style states = WS_MAXIMIZE | WS_MINIMIZE;
    if (!record || !record->parent || (record->style & states) == state)
        return;
    // Saved only on leaving the normal state. A window that is minimised and then maximised still
    // returns to its original place, not to the minimised one.
    if (!(record->style & states))
        record->normalPlace = record->place;
    bool const wasMinimised = record->Has(WS_MINIMIZE);
    // A state of 0 restores the window. The style comes first because ChangePlace derives the
    // client area from it.
    record->style = (record->style & ~states) | state;
    Change change = ChangePlace(*record, PlaceIn(*record, state), true);
    change.resized = true; // the kind of size has changed, whatever the numbers
    TellChange(window, change);
    if (RecordOf(window) && wasMinimised != record->Has(WS_MINIMIZE))
        PassFocus(*record);
}

Size RoomAboveMinimised(WindowRecord const& parent)
{
    Size room = parent.ClientSize();
    for (WindowRecord const* child = parent.firstChild; child; child = child->below) {
        // The highest row sets the limit: two rows of 27 in a parent 600 high leave 546.
        if (child->Has(WS_MINIMIZE))
            room.height = std::min(room.height, child->place.top);
    }
    return room;
}

void RefitChildren(WindowRecord const& parent)
{
    // Works on handles and looks each one up, because a message to one child may destroy another.
    for (Window const window : ChildrenOf(parent)) {
        WindowRecord* const record = RecordOf(window);
        if (!record)
            continue;
        auto const fit = record->Has(WS_CHILD) ? InReach : Inside;
        // Refitted for maximised and minimised windows too, so that restoring them later brings
        // them back to a place that fits.
        record->normalPlace = fit(record->normalPlace, parent.ClientSize());
        bool const normal = !(record->style & (WS_MAXIMIZE | WS_MINIMIZE));
        Rect const place = normal ? fit(record->place, parent.ClientSize()) : PlaceIn(*record, record->style);
        TellChange(window, ChangePlace(*record, place, true));
    }
}

bool SetWindowPos(Window window, Window insertAfter, int x, int y, int width, int height, unsigned flags)
{
    WindowPos wanted { window, insertAfter, x, y, width, height, flags };
    // The window may correct its size here: width and height are read back from wanted afterwards.
    if (RecordOf(window))
        SendMessage(window, WM_WINDOWPOSCHANGING, {}, &wanted);
    // Looked up only now, as the handler may have destroyed the window. One without a parent, like
    // the desktop, cannot be placed.
    WindowRecord* const record = RecordOf(window, "SetWindowPos");
    if (!record || !record->parent)
        return false;
    if (!(flags & SWP_NOZORDER))
        ChangeOrder(*record, insertAfter);
    Point const at = flags & SWP_NOMOVE ? record->place.TopLeft() : Point { x, y };
    // Negative sizes become 0.
    Size const size = flags & SWP_NOSIZE ? Size { record->place.Width(), record->place.Height() }
                                         : Size { std::max(wanted.width, 0), std::max(wanted.height, 0) };
    Change const change = ChangePlace(*record, RectAt(at, size), !(flags & SWP_NOREDRAW));
    if (flags & SWP_FRAMECHANGED)
        RepaintWhole(*record);
    // Sent before the window is shown or hidden, so a window that appears already knows its size.
    TellChange(window, change);
    if (flags & SWP_HIDEWINDOW && RecordOf(window))
        Hide(*record);
    if (flags & SWP_SHOWWINDOW && RecordOf(window))
        Show(*record);
    // Activation is the default: callers that only want to move or resize must pass
    // SWP_NOACTIVATE.
    if (!(flags & (SWP_NOACTIVATE | SWP_HIDEWINDOW)))
        ActivateShown(window);
    return true;
}

bool MoveWindow(Window window, int x, int y, int width, int height, bool repaint)
{
    unsigned const flags = SWP_NOZORDER | SWP_NOACTIVATE | (repaint ? 0u : SWP_NOREDRAW);
    return SetWindowPos(window, {}, x, y, width, height, flags);
}

bool RefitFrame(Window window)
{
    // Neither place nor order changes, but the client area is computed anew from the style and the
    // menu, and the whole window is repainted.
    return SetWindowPos(
        window, {}, 0, 0, 0, 0, SWP_NOSIZE | SWP_NOMOVE | SWP_NOZORDER | SWP_NOACTIVATE | SWP_FRAMECHANGED);
}

bool BringWindowToTop(Window window)
{
    // Without SWP_NOACTIVATE this also goes on to ActivateShown.
    return SetWindowPos(window, HWND_TOP, 0, 0, 0, 0, SWP_NOMOVE | SWP_NOSIZE);
}
