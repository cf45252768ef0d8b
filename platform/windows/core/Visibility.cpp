/*
 * Finds out what can be seen of a window by climbing from it to the desktop, with areas in screen
 * pixels. At each level the area is cut to the parent's client area, and the places of windows
 * further in front are collected. VisiblePart subtracts these, while IsCovered just asks whether
 * the climb ended early. Several windows that hide an area only together do not end it, so
 * IsCovered is then false.
 */
#include "platform/windows/core/Visibility.h"

#include <limits>

namespace {

Window lockedWindow;

// Adds the children above that depth which touch the area. False: one of them hides all of it.
bool AddCovers(
    WindowRecord const& parent, Rect area, Point clientCorner, std::int64_t depth, std::vector<Rect>& covers)
{
    Rect const wanted = area.Offset(Point {} - clientCorner);
    return !parent.grid || !parent.grid->FindTouching(wanted, [&](WindowRecord const& child) {
        // A smaller depth lies nearer to the front. The window from which the climb comes has the
        // limit itself and so is left out.
        if (child.depth >= depth || !child.Has(WS_VISIBLE) || child.dying || IsSeeThrough(child))
            return false;
        covers.push_back(child.place.Offset(clientCorner));
        return child.place.Intersected(wanted) == wanted;
    });
}

// Cuts the area down to what the parents show and adds what lies above it. False: nothing of it can be seen.
bool Uncover(WindowRecord const& window, Rect& area, Over over, std::vector<Rect>& covers)
{
    Point corner = window.Corner();
    bool const withoutChildren = over == Over::nothing && window.Has(WS_CLIPCHILDREN);
    // As a limit for the depth it lets all children count as lying above their parent's own client
    // area.
    constexpr auto all = std::numeric_limits<std::int64_t>::max();
    if (withoutChildren && !AddCovers(window, area, corner + window.client.TopLeft(), all, covers))
        return false;
    // The loop also ends at a level that is not drawn, so a hidden or locked parent hides all that
    // lies in it.
    for (WindowRecord const* level = &window; IsDrawn(*level); level = level->parent) {
        if (!level->parent)
            return true;
        // Where the parent's client area begins on the screen. A window with its corner at (110,
        // 70) and its place at (10, 20) gives (100, 50); if that client area lies at (3, 22) in
        // the parent, the parent's corner is (97, 28).
        Point const room = corner - level->place.TopLeft();
        area = area.Intersected(RectAt(room, level->parent->ClientSize()));
        if (area.IsEmpty() || !AddCovers(*level->parent, area, room, level->depth, covers))
            return false;
        corner = room - level->parent->client.TopLeft();
    }
    return false;
}

}

Region VisiblePart(WindowRecord const& window, Rect area, Over over)
{
    std::vector<Rect> covers;
    if (!Uncover(window, area, over, covers))
        return {};
    Region visible(area);
    if (!covers.empty())
        visible.Subtract(covers);
    return visible;
}

bool IsCovered(WindowRecord const& window, Rect area)
{
    std::vector<Rect> covers;
    return !Uncover(window, area, Over::children, covers);
}

bool IsDrawn(WindowRecord const& window)
{
    return window.Has(WS_VISIBLE) && window.redraw && !window.dying && window.handle != lockedWindow;
}

bool IsSeeThrough(WindowRecord const& window) { return window.exStyle & WS_EX_TRANSPARENT; }

void SetLockedWindow(Window window) { lockedWindow = window; }
Window LockedWindow() { return lockedWindow; }
