/*
 * Finds where a dragged pane would land if dropped at a point, and the rectangle it would take
 * there. The first match counts: another floating area, the empty docked area, its outer border,
 * then the group under the point. A target without a pane means no docking.
 */
#include "platform/development/panes/DockTarget.h"

#include "platform/development/panes/PaneLayout.h"
#include "platform/development/panes/PaneParts.h"

#include <algorithm>

namespace {

constexpr int borderReach = 8, floatingReach = 40;

std::optional<Side> SideNear(Rect place, Point at, int reach)
{
    // The nearest edge wins. In a place of 400 by 300 at the origin, the point (5, 100) is 5 from
    // the left, within a reach of 8. Beyond an edge the distance is negative, which also counts as
    // near.
    std::pair<int, Side> const distances[]
        = { { at.x - place.left, Side::Left }, { at.y - place.top, Side::Top },
              { place.right - at.x, Side::Right }, { place.bottom - at.y, Side::Bottom } };
    auto const [distance, side] = std::ranges::min(distances);
    return distance < reach ? std::optional(side) : std::nullopt;
}

DockTarget TargetAt(Pane& beside, Rect place, Side side, double part)
{
    // With a part of 0.5, Right turns 0 to 400 into 200 to 400; Over keeps the whole place.
    int const width = static_cast<int>(place.Width() * part);
    int const height = static_cast<int>(place.Height() * part);
    switch (side) {
    case Side::Left:
        place.right = place.left + width;
        break;
    case Side::Top:
        place.bottom = place.top + height;
        break;
    case Side::Right:
        place.left = place.right - width;
        break;
    case Side::Bottom:
        place.top = place.bottom - height;
        break;
    case Side::Over:
        break;
    }
    return { &beside, side, part, place };
}

}

DockTarget FindDockTarget(PaneLayout const& layout, Pane& dragged, Point at)
{
    DockTarget const nowhere;
    for (auto const& area : layout.Areas()) {
        bool const other = layout.IsFloating(*area) && area.get() != &AreaOf(dragged) && IsShown(*area);
        if (other && area->place.Contains(at))
            return TargetAt(*area->children.front(), area->place, Side::Over, 1);
    }

    Pane& docked = layout.Docked();
    Rect const room = GetClientRect(docked.window);
    if (!IsShown(docked))
        return room.Contains(at) ? TargetAt(docked, room, Side::Over, 1) : nowhere;
    if (docked.children.front().get() == &dragged)
        return nowhere;
    // Comes before the groups, so that a pane can be docked along the whole area and not just
    // beside one group.
    if (auto const side = SideNear(room, at, borderReach))
        return TargetAt(docked, room, *side, borderPart);

    Pane* const group = GroupAt(docked, at);
    if (!group || group == &dragged)
        return nowhere;
    Rect const place = group->place;
    auto const parts = Arrange(docked, { room.right, room.bottom });
    PanePart const* const part = PartAt(parts, at);
    bool const onTitle = part && part->kind != PanePart::Kind::View;
    bool const floats = layout.IsFloating(dragged);
    // A docked pane has a reach of a quarter of the shorter side, 50 in a group of 400 by 200; a
    // floating one has a fixed reach.
    int const reach = floats ? floatingReach : std::min(place.Width(), place.Height()) / 4;
    auto const side = onTitle ? std::nullopt : SideNear(place, at, reach);
    if (side)
        return TargetAt(*group, place, *side, 0.5);
    // Away from the edges, a floating pane joins only on the title, a docked one anywhere in a
    // group other than its own.
    bool const joins = dragged.parent != group && (onTitle || !floats);
    return joins ? TargetAt(*group, place, Side::Over, 1) : nowhere;
}
