#include "platform/windows/core/Visibility.h"

#include <limits>

namespace {

Window lockedWindow;

void AddCovers(WindowRecord const& parent, Rect area, Point clientCorner, std::int64_t aboveDepth,
    std::vector<Rect>& covers)
{
    if (!parent.grid)
        return;
    for (WindowRecord const* child : parent.grid->Touching(area.Offset(Point {} - clientCorner))) {
        if (child->depth < aboveDepth && child->Has(WS_VISIBLE) && !child->dying && !IsSeeThrough(*child))
            covers.push_back(child->place.Offset(clientCorner));
    }
}

}

Region VisiblePart(WindowRecord const& window, Rect area, Over over)
{
    std::vector<Rect> covers;
    Point corner = window.Corner();
    if (over == Over::nothing && window.Has(WS_CLIPCHILDREN))
        AddCovers(
            window, area, corner + window.client.TopLeft(), std::numeric_limits<std::int64_t>::max(), covers);
    for (WindowRecord const* level = &window; IsDrawn(*level); level = level->parent) {
        if (!level->parent) {
            Region visible(area);
            if (!covers.empty())
                visible.Subtract(covers);
            return visible;
        }
        Point const room = corner - level->place.TopLeft();
        area = area.Intersected(RectAt(room, level->parent->ClientSize()));
        AddCovers(*level->parent, area, room, level->depth, covers);
        corner = room - level->parent->client.TopLeft();
    }
    return {};
}

bool IsDrawn(WindowRecord const& window)
{
    return window.Has(WS_VISIBLE) && window.redraw && !window.dying && window.handle != lockedWindow;
}

bool IsSeeThrough(WindowRecord const& window) { return window.exStyle & WS_EX_TRANSPARENT; }

void SetLockedWindow(Window window) { lockedWindow = window; }
Window LockedWindow() { return lockedWindow; }
