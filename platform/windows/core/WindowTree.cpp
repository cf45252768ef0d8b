/*
 * Keeps the record of each window and the tree that joins them. A handle leads to a record through
 * RecordOf, which turns down handles of windows that are gone. Link and Unlink maintain the
 * sibling list, the depth numbers and the parent's grid together, so changes to the tree have to
 * go through them, and changes of a linked window's place through SetPlace.
 */
#include "platform/windows/core/WindowTree.h"

#include "platform/Log.h"
#include "platform/windows/core/WindowClasses.h"

#include <deque>

namespace {

// A handle is the number of a record and, above it, how often that record has been used.
constexpr int indexBits = 20;
constexpr std::uintptr_t indexMask = (std::uintptr_t { 1 } << indexBits) - 1;

// `uses` runs parallel to `all`; `unused` holds the indices that are free to be taken.
struct Records {
    std::deque<WindowRecord> all; // never moved and never freed: a stale reference finds a dead record
    std::vector<std::uintptr_t> uses;
    std::vector<std::size_t> unused;
};

Records& TheRecords()
{
    static Records records;
    return records;
}

constexpr std::int64_t depthStep = std::int64_t { 1 } << 32;

// Gives a child room again: as many siblings round it move apart as lie close together, so that thousands
// that come to one place do not number all others each time.
void SpreadDepths(WindowRecord& child)
{
    constexpr std::int64_t leastRoom = 16; // for each of them, and more the more they are
    WindowRecord *first = child.above, *last = child.below;
    std::int64_t count = 3;
    // `count` includes both ends. Three windows need a room of 3 * 3 * 16 = 144, five need 400;
    // the stretch grows by one on either side until it has that much.
    while (first->above && last->below && last->depth - first->depth < count * count * leastRoom) {
        first = first->above;
        last = last->below;
        count += 2;
    }
    // Both ends keep their depth and those between are spread evenly. If the stretch has reached
    // an end of the list, all siblings are numbered anew below.
    if (first->above && last->below) {
        std::int64_t const step = (last->depth - first->depth) / (count - 1);
        for (std::int64_t depth = first->depth; first->below != last; first = first->below)
            first->below->depth = depth += step;
        return;
    }
    std::int64_t depth = 0;
    for (WindowRecord* each = child.parent->firstChild; each; each = each->below)
        each->depth = depth += depthStep;
}

void SetDepth(WindowRecord& child)
{
    // Needs the sibling pointers that Link has just set. Between neighbours the middle is taken: 0
    // and 4294967296 give 2147483648. When they differ by 1 no number is left between them.
    if (!child.above && !child.below)
        child.depth = 0;
    else if (!child.above)
        child.depth = child.below->depth - depthStep;
    else if (!child.below)
        child.depth = child.above->depth + depthStep;
    else if (child.below->depth - child.above->depth > 1)
        child.depth = child.above->depth + (child.below->depth - child.above->depth) / 2;
    else
        SpreadDepths(child);
}

}

Point WindowRecord::Corner() const
{
    Point corner = place.TopLeft();
    // A place counts from the client area of the parent, so each ancestor adds its own corner and
    // that of its client area.
    for (WindowRecord const* window = parent; window; window = window->parent)
        corner = corner + window->place.TopLeft() + window->client.TopLeft();
    return corner;
}

bool WindowRecord::IsWithin(WindowRecord const& ancestor) const
{
    WindowRecord const* window = this;
    while (window && window != &ancestor)
        window = window->parent;
    return window;
}

WindowRecord* RecordOf(Window window)
{
    Records& records = TheRecords();
    std::size_t const index = window.value & indexMask;
    if (!window || index >= records.all.size())
        return nullptr;
    WindowRecord& record = records.all[index];
    // The whole handle is compared: if the record has been used again, its count differs and the
    // old handle finds nothing.
    return record.handle == window ? &record : nullptr;
}

WindowRecord* RecordOf(Window window, char const* caller)
{
    WindowRecord* const record = RecordOf(window);
    // A null handle is not worth a line in the log; one that no longer leads anywhere is.
    if (!record && window)
        LogLine(std::string(caller) + ": window " + std::to_string(window.value) + " is gone");
    return record;
}

bool IsWithin(Window window, Window ancestor)
{
    WindowRecord const *const inner = RecordOf(window), *const outer = RecordOf(ancestor);
    return inner && outer && inner->IsWithin(*outer);
}

WindowRecord& DesktopRecord()
{
    static WindowRecord& desktop = []() -> WindowRecord& {
        // Made on the first call and not linked, so it has no parent; IsTopLevel relies on that.
        WindowRecord& record = NewRecord();
        record.windowClass = FindWindowClass("Desktop");
        record.procedure = record.windowClass->procedure;
        record.style = WS_VISIBLE | WS_CLIPCHILDREN;
        return record;
    }();
    return desktop;
}

WindowRecord& NewRecord()
{
    Records& records = TheRecords();
    if (records.unused.empty()) {
        records.unused.push_back(records.all.size());
        // Growing a deque at its end leaves references to the other records valid.
        records.all.emplace_back();
        records.uses.push_back(0);
    }
    std::size_t const index = records.unused.back();
    records.unused.pop_back();
    // The count starts at 1, so no handle is null, not even for index 0. Index 3 in its second use
    // gives 2 * 1048576 + 3 = 2097155.
    records.all[index].handle = Window { ++records.uses[index] << indexBits | index };
    return records.all[index];
}

void FreeRecord(WindowRecord& record)
{
    // Read first, because the reset clears the handle. The count in `uses` stays, so that the next
    // handle differs.
    std::size_t const index = record.handle.value & indexMask;
    record = {};
    TheRecords().unused.push_back(index);
}

void Link(WindowRecord& child, WindowRecord& parent, WindowRecord* above)
{
    // The child must not be linked yet, and `above` must be null or a child of this parent.
    child.parent = &parent;
    child.above = above;
    child.below = above ? above->below : parent.firstChild;
    (above ? above->below : parent.firstChild) = &child;
    (child.below ? child.below->above : parent.lastChild) = &child;
    SetDepth(child);
    if (!parent.grid)
        parent.grid = std::make_unique<ChildGrid>();
    parent.grid->Add(child, child.place);
}

void Unlink(WindowRecord& child)
{
    WindowRecord& parent = *child.parent;
    // Must be the place under which the child was entered, which is why SetPlace changes grid and
    // record together.
    parent.grid->Remove(child, child.place);
    (child.above ? child.above->below : parent.firstChild) = child.below;
    (child.below ? child.below->above : parent.lastChild) = child.above;
    child.parent = child.above = child.below = nullptr;
}

void SetPlace(WindowRecord& window, Rect place)
{
    if (window.parent) {
        window.parent->grid->Remove(window, window.place);
        window.parent->grid->Add(window, place);
    }
    window.place = place;
}

WindowRecord& TopLevelOf(WindowRecord& window)
{
    WindowRecord* top = &window;
    // The desktop, which has no parent, yields itself.
    while (top->parent && !top->IsTopLevel())
        top = top->parent;
    return *top;
}

std::vector<Window> ChildrenOf(WindowRecord const& parent)
{
    std::vector<Window> children;
    for (WindowRecord const* child = parent.firstChild; child; child = child->below)
        children.push_back(child->handle);
    return children;
}
