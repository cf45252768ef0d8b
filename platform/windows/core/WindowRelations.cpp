/*
 * Answers how windows relate to each other: parent, owner, siblings, keyboard order and groups,
 * and where they lie on the screen. The answers are read from the records of the window tree,
 * reached by handle. SetParent moves a window within that tree, while the keyboard setters store a
 * value that InKeyboardOrder and KeyboardGroupOf read later.
 */
#include "platform/CodePage.h"
#include "platform/windows/core/Repainting.h"

#include <algorithm>

static Window HandleOf(WindowRecord const* record) { return record ? record->handle : Window {}; }

Window GetDesktopWindow() { return DesktopRecord().handle; }

Window GetParent(Window window)
{
    WindowRecord const* const record = RecordOf(window, "GetParent");
    if (!record || !record->parent)
        return {};
    // A top-level window reports its owner, which may be none, and not the desktop it is linked
    // to.
    return record->IsTopLevel() ? record->owner : record->parent->handle;
}

Window SetParent(Window child, Window parent)
{
    WindowRecord* const record = RecordOf(child, "SetParent");
    WindowRecord* const next = parent ? RecordOf(parent, "SetParent") : &DesktopRecord();
    // IsWithin counts the window itself, so neither it nor one of its descendants can become its
    // parent; that would close the tree into a loop. The desktop has no parent and cannot be
    // moved.
    if (!record || !record->parent || !next || next->IsWithin(*record))
        return {};
    Window const former = record->parent->handle;
    if (next == record->parent)
        return former;
    // The old parent is repainted before Unlink clears the pointer to it. The place keeps its
    // numbers and counts from the new parent afterwards.
    if (record->Has(WS_VISIBLE))
        RepaintArea(*record->parent, record->place);
    Unlink(*record);
    Link(*record, *next, next->lastChild);
    RepaintWhole(*record);
    return former;
}

Window GetWindow(Window window, int relation)
{
    WindowRecord const* const record = RecordOf(window, "GetWindow");
    if (!record)
        return {};
    switch (relation) {
    case GW_HWNDFIRST:
        return record->parent ? HandleOf(record->parent->firstChild) : window;
    case GW_HWNDLAST:
        return record->parent ? HandleOf(record->parent->lastChild) : window;
    case GW_HWNDNEXT:
        return HandleOf(record->below);
    case GW_HWNDPREV:
        return HandleOf(record->above);
    case GW_OWNER:
        return record->owner;
    case GW_CHILD:
        return HandleOf(record->firstChild);
    }
    return {};
}

void SetKeyboardPlace(Window window, int place)
{
    if (WindowRecord* const record = RecordOf(window, "SetKeyboardPlace"))
        record->keyboardPlace = place;
}

std::vector<Window> InKeyboardOrder(Window parent)
{
    WindowRecord const* const record = RecordOf(parent);
    auto children = record ? ChildrenOf(*record) : std::vector<Window>();
    // Stable, so that children with an equal place, such as the initial 0, stay in their order
    // from top to bottom.
    std::ranges::stable_sort(children, {}, [](Window each) { return RecordOf(each)->keyboardPlace; });
    return children;
}

void JoinKeyboardGroup(Window window, Window joining)
{
    if (WindowRecord* const record = RecordOf(window, "JoinKeyboardGroup"))
        record->keyboardGroup = joining;
}

std::vector<Window> KeyboardGroupOf(Window window)
{
    // For a top-level window GetParent gives the owner, whose children do not include it, so the
    // group is empty.
    auto siblings = InKeyboardOrder(GetParent(window));
    auto const at = std::ranges::find(siblings, window);
    if (at == siblings.end())
        return {};
    // An explicit group joins siblings wherever they lie and takes precedence over WS_GROUP.
    if (Window const joining = RecordOf(window)->keyboardGroup) {
        std::erase_if(siblings, [&](Window each) { return RecordOf(each)->keyboardGroup != joining; });
        return siblings;
    }
    auto const isFirst = [](Window each) { return (StyleOf(each) & WS_GROUP) != 0; };
    // A group runs from a window with WS_GROUP to just before the next one. With A, B, C, D and
    // the style on A and C, B gives A and B, while C gives C and D.
    auto first = at;
    while (first != siblings.begin() && !isFirst(*first))
        --first;
    return { first, std::find_if(at + 1, siblings.end(), isFirst) };
}

Window GetTopWindow(Window parent) { return GetWindow(parent ? parent : GetDesktopWindow(), GW_CHILD); }

Window GetDlgItem(Window parent, int id)
{
    WindowRecord const* const record = RecordOf(parent, "GetDlgItem");
    WindowRecord const* child = record ? record->firstChild : nullptr;
    // Direct children only, and the topmost of those that share an id.
    while (child && child->idOrMenu != id)
        child = child->below;
    return HandleOf(child);
}

bool IsChild(Window ancestor, Window window) { return window != ancestor && IsWithin(window, ancestor); }

Window FindWindow(std::string_view className, std::string_view name)
{
    // From the top down; an empty class or name fits every window.
    for (Window const window : ChildrenOf(DesktopRecord())) {
        bool const classFits = className.empty() || SameName(GetClassName(window), className);
        if (classFits && (name.empty() || GetWindowText(window) == name))
            return window;
    }
    return {};
}

Rect GetClientRect(Window window)
{
    WindowRecord const* const record = RecordOf(window, "GetClientRect");
    return record ? RectAt({}, record->ClientSize()) : Rect {};
}

Rect GetWindowRect(Window window)
{
    WindowRecord const* const record = RecordOf(window, "GetWindowRect");
    return record ? RectAt(record->Corner(), record->place.GetSize()) : Rect {};
}

Point MapWindowPoints(Window from, Window to, Point point)
{
    auto const corner = [](Window window) {
        WindowRecord const* const record = RecordOf(window, "MapWindowPoints");
        // No window stands for the screen, with its corner at 0, 0. A point 5, 5 in a client area
        // that begins at 100, 50 on the screen maps to 105, 55.
        return record ? record->ClientCorner() : Point {};
    };
    return point + corner(from) - corner(to);
}

Rect MapWindowPoints(Window from, Window to, Rect rect)
{
    // The origin is mapped to get the shift, so the size stays as it is.
    return rect.Offset(MapWindowPoints(from, to, Point {}));
}
Point ClientToScreen(Window window, Point point) { return MapWindowPoints(window, {}, point); }
Point ScreenToClient(Window window, Point point) { return MapWindowPoints({}, window, point); }
