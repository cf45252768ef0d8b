/*
 * Collects what has gone stale in the windows and later sends the messages that have it drawn.
 * Marking adds to a window's stale region or flags its frame, and raises staleBelow in its
 * parents, so that PaintStale can descend from the desktop into just those branches that have
 * work. PaintWindow sends WM_NCPAINT and WM_PAINT; TakeStale hands out the region during the
 * latter and marks other windows which that drawing spoils. A handler may destroy windows or mark
 * new areas, so flags are cleared before the work they stand for, and records are looked up again
 * after a message.
 */
#include "platform/windows/core/Repainting.h"

#include "platform/windows/Painting.h"
#include "platform/windows/core/Visibility.h"

namespace {

// Above this number of separate parts their common rectangle is cheaper.
constexpr int mostParts = 64;

Rect WholeClient(WindowRecord const& window) { return RectAt({}, window.ClientSize()); }

void TellParents(WindowRecord const& window)
{
    // Stops at the first parent that has the flag, taking those above it as told already. This
    // keeps marking thousands of parts cheap.
    for (WindowRecord* parent = window.parent; parent && !parent->staleBelow; parent = parent->parent)
        parent->staleBelow = true;
}

enum class Children { alone, together };

void MarkTree(WindowRecord& window, Rect area);

// In client coordinates.
void MarkClient(WindowRecord& window, Region const& area, bool erase, Children children)
{
    if (area.IsEmpty())
        return;
    if (!window.redraw) { // thousands of parts may follow
        window.isStaleLater = true;
        return;
    }
    window.stale.Add(area);
    // With 65 parts the region becomes its bounding rectangle, which may take in places that were
    // not stale.
    if (window.stale.Count() > mostParts)
        window.stale = window.stale.Bounds();
    // A later call without erasing does not take back what an earlier one asked for.
    window.erase |= erase;
    TellParents(window);
    if (children == Children::alone || !window.grid)
        return;
    // The places of children count in this window's client coordinates, so the part goes on to
    // them unshifted.
    for (Rect const part : area.Rects()) {
        for (WindowRecord* child : window.grid->Touching(part))
            MarkTree(*child, part);
    }
}

// `area` counts as the window's place does.
void MarkTree(WindowRecord& window, Rect area)
{
    Rect const touched = area.Intersected(window.place);
    if (touched.IsEmpty() || !window.Has(WS_VISIBLE) || window.dying)
        return;
    // From the parent's client coordinates to the window's own: with its place at (10, 20) and its
    // client area at (3, 22) in it, the point (50, 60) becomes (37, 18).
    Rect const inside = touched.Offset(Point {} - window.place.TopLeft() - window.client.TopLeft());
    Rect const client = inside.Intersected(WholeClient(window));
    // Whatever was cut off here lies on the frame, so that has to be drawn too.
    if (client != inside)
        RepaintFrame(window);
    if (!client.IsEmpty())
        MarkClient(window, client, true, Children::together);
}

// Beside the window itself or beside one in which it lies. `area` counts as the window's place does.
void MarkSeeThroughAbove(WindowRecord const& window, Rect area)
{
    for (WindowRecord const* level = &window; level->parent; level = level->parent) {
        // Climbs one level at a time. At each, the area is cut to the parent's client area and
        // compared with the siblings of smaller depth, which lie nearer to the front.
        area = area.Intersected(WholeClient(*level->parent));
        for (WindowRecord* sibling : level->parent->grid->Touching(area))
            if (sibling->depth < level->depth && IsSeeThrough(*sibling))
                MarkTree(*sibling, area);
        // Now in the coordinates in which the parent's own place counts, as the next round needs
        // it.
        area = area.Offset(level->parent->place.TopLeft() + level->parent->client.TopLeft());
    }
}

// Painting a window also draws over children that it does not leave out, and under windows that let it show
// through: they have to follow.
void MarkOverlaid(WindowRecord& window, Region const& painted)
{
    Point const toParent = window.place.TopLeft() + window.client.TopLeft();
    for (Rect const part : painted.Rects()) {
        if (window.grid) {
            for (WindowRecord* child : window.grid->Touching(part)) {
                if (!window.Has(WS_CLIPCHILDREN) || IsSeeThrough(*child))
                    MarkTree(*child, part);
            }
        }
        MarkSeeThroughAbove(window, part.Offset(toParent));
    }
}

void PaintWindow(Window window)
{
    // PaintBranch has just found this record. The flag is cleared before the message, so that a
    // RepaintFrame by the handler is kept for the next time.
    if (WindowRecord* const record = RecordOf(window); std::exchange(record->frameStale, false)) {
        MarkSeeThroughAbove(*record, record->place);
        SendMessage(window, WM_NCPAINT, 1);
    }
    WindowRecord* const record = RecordOf(window);
    if (!record || record->stale.IsEmpty())
        return;
    // The stale region counts from the client area's corner, IsCovered in pixels of the screen.
    Rect const stale = record->stale.Bounds().Offset(record->ClientCorner());
    if (IsCovered(*record, stale)) {
        record->stale = {}; // what uncovers it will ask for it again
        return;
    }
    // TakeStale turns `asked` into `begun`. If it is still `asked` after the message, nobody took
    // the region, which would bring WM_PAINT again and again unless dropped. After `begun` it
    // stays, since what it holds then was marked during the painting.
    record->painting = WindowRecord::Painting::asked;
    SendMessage(window, WM_PAINT);
    if (!RecordOf(window))
        return;
    if (record->painting == WindowRecord::Painting::asked) // it drew in its own way, or not at all
        record->stale = {};
    record->painting = WindowRecord::Painting::no;
    record->painted = {};
}

// From back to front, so that what lets others show through comes after them.
void PaintBranch(Window window)
{
    WindowRecord* record = RecordOf(window);
    if (!record || !IsDrawn(*record))
        return;
    PaintWindow(window);
    record = RecordOf(window);
    // Cleared before the children are painted: a mark made meanwhile raises it anew and is found
    // by the next pass.
    if (!record || !std::exchange(record->staleBelow, false))
        return;
    // Handles instead of records, because painting one child may destroy another. PaintBranch
    // looks each one up and passes over those that are gone.
    std::vector<Window> staleChildren;
    for (WindowRecord const* child = record->lastChild; child; child = child->above) {
        if (child->staleBelow || child->frameStale || !child->stale.IsEmpty())
            staleChildren.push_back(child->handle);
    }
    for (Window const child : staleChildren)
        PaintBranch(child);
}

}

void RepaintArea(WindowRecord& parent, Rect area)
{
    MarkClient(parent, area.Intersected(WholeClient(parent)), true, Children::together);
}

void RepaintWhole(WindowRecord& window) { MarkTree(window, window.place); }

void RepaintFrame(WindowRecord& window)
{
    window.frameStale = true;
    TellParents(window);
}

Region TakeStale(WindowRecord& window)
{
    if (window.painting == WindowRecord::Painting::asked)
        window.painting = WindowRecord::Painting::begun;
    Region area = std::exchange(window.stale, {});
    area.Intersect(WholeClient(window)); // which may have shrunk since, by a scroll bar for one
    // Comes before `painted` is added, so that a second call during the same WM_PAINT does not
    // mark the overlaid windows once more.
    MarkOverlaid(window, area);
    area.Add(window.painted);
    // Remembered just while PaintWindow waits for its WM_PAINT to return. For a call at any other
    // time there is nothing to repeat.
    if (window.painting == WindowRecord::Painting::begun)
        window.painted = area;
    return area;
}

// Without what its parents cut off: that is drawn when it comes into sight.
static Rect SeenPart(WindowRecord const& window)
{
    // Cuts the place down level by level, moving it into the next parent's coordinates each time,
    // and finally takes all those moves back. A place from (0, -300) to (100, 700) in a client
    // area of 200 by 100 at (10, 10) is cut to (0, 0)-(100, 100), moved to (10, 10)-(110, 110)
    // and, if nothing further up cuts it, moved back to (0, 0)-(100, 100), as MarkTree expects it.
    Rect seen = window.place;
    Point moved;
    for (auto const* parent = window.parent; parent; parent = parent->parent) {
        Point const corner = parent->place.TopLeft() + parent->client.TopLeft();
        seen = seen.Intersected(RectAt({}, parent->ClientSize())).Offset(corner);
        moved = moved + corner;
    }
    return seen.Offset(Point {} - moved);
}

void SetRedraw(WindowRecord& window, bool redraw)
{
    window.redraw = redraw;
    if (redraw && std::exchange(window.isStaleLater, false))
        MarkTree(window, SeenPart(window));
    // PaintBranch turns back at a window that is switched off, but has cleared the flag of its
    // parent by then. Telling the parents again lets the next pass reach what is still stale in
    // here.
    TellParents(window);
}

// The desktop is enough to ask, as TellParents carries the flag up to it.
bool NeedsPainting() { return DesktopRecord().staleBelow || !DesktopRecord().stale.IsEmpty(); }

bool PaintStale()
{
    if (!NeedsPainting())
        return false;
    PaintBranch(DesktopRecord().handle);
    return true;
}

bool PutOffRedraw(Window window)
{
    WindowRecord* const record = RecordOf(window);
    // The assignment is intended: when drawing is switched off, it notes that something was put
    // off and makes the result true.
    return record && !record->redraw && (record->isStaleLater = true);
}

DrawnTogether::DrawnTogether(Window shown)
    : window(shown)
{
    SendMessage(window, WM_SETREDRAW, false);
}

DrawnTogether::~DrawnTogether() { SendMessage(window, WM_SETREDRAW, true); }

bool InvalidateRect(Window window, Rect const* client, bool erase)
{
    return RedrawWindow(window, client, RDW_INVALIDATE | (erase ? RDW_ERASE : 0u));
}

bool UpdateWindow(Window window)
{
    if (!RecordOf(window, "UpdateWindow"))
        return false;
    // PaintBranch tests the window itself but not its parents, so these are tested here. The
    // result is true even if nothing had to be painted.
    if (IsWindowVisible(window))
        PaintBranch(window);
    return true;
}

bool RedrawWindow(Window window, Rect const* client, unsigned flags)
{
    WindowRecord* const record = RecordOf(window ? window : GetDesktopWindow(), "RedrawWindow");
    if (!record)
        return false;
    Rect const area = client ? client->Intersected(WholeClient(*record)) : WholeClient(*record);
    if (flags & RDW_INVALIDATE && IsWindowVisible(record->handle)) {
        if (flags & RDW_FRAME)
            RepaintFrame(*record);
        MarkClient(
            *record, area, flags & RDW_ERASE, flags & RDW_ALLCHILDREN ? Children::together : Children::alone);
    }
    if (flags & (RDW_UPDATENOW | RDW_ERASENOW))
        UpdateWindow(record->handle);
    return true;
}

std::optional<Rect> GetUpdateRect(Window window)
{
    WindowRecord const* const record = RecordOf(window, "GetUpdateRect");
    return record && !record->stale.IsEmpty() ? std::optional(record->stale.Bounds()) : std::nullopt;
}

// What was drawn meanwhile is lost, so all of it is drawn again after unlocking.
bool LockWindowUpdate(Window window)
{
    Window const locked = LockedWindow();
    // A lock on a window that has since been destroyed does not stand in the way of a new one.
    if (window && (RecordOf(locked) || !RecordOf(window, "LockWindowUpdate")))
        return false;
    SetLockedWindow(window);
    if (WindowRecord* const record = RecordOf(locked); record && !window)
        RepaintWhole(*record);
    return true;
}
