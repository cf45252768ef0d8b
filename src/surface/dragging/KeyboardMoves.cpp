/*
 * Turns an arrow key into new places for the selected objects and gives them to PlaceObjects in
 * one call. Moving is all or nothing: one object that cannot go stops the whole selection. Sizing
 * leaves out only those objects that would become too small.
 */
#include "surface/dragging/KeyboardMoves.h"

#include "controls/GridRules.h"
#include "painted/ObjectPlaces.h"
#include "painted/PainterRecord.h"
#include "painted/SelectionChange.h"
#include "platform/windows/Input.h"
#include "platform/windows/Messages.h"
#include "platform/windows/Metrics.h"
#include "surface/arranging/PlaceObjects.h"

#include <functional>

namespace {

// Any key other than left, right and up counts as down, so the caller must pass arrow keys only.
Point StepOf(int virtualKey, LayoutGrid const& grid)
{
    int const x = grid.on ? grid.x : 1, y = grid.on ? grid.y : 1;
    switch (virtualKey) {
    case VK_LEFT:
        return { -x, 0 };
    case VK_RIGHT:
        return { x, 0 };
    case VK_UP:
        return { 0, -y };
    default:
        return { 0, y };
    }
}

// Only the left and top sides of the container are guarded. A move to the right or down is never
// refused here.
bool LeavesContainer(ControlObject const& object, Point by)
{
    Rect const place = PlaceOf(object); // the ends of a line may lie either way
    return (by.x < 0 && std::min(place.left, place.right) + by.x < 0)
        || (by.y < 0 && std::min(place.top, place.bottom) + by.y < 0);
}

// Growing is always allowed. With icons 32 pixels wide the width must stay above 16: a width of 20
// may lose 3 but not 4. A drop-down list needs twice that minimum in height.
bool CanShrink(ControlObject const& object, Point by)
{
    if (IsLine(object))
        return true;
    Rect const place = PlaceOf(object);
    return (by.x >= 0 || place.Width() + by.x > GetSystemMetrics(SM_CXICON) / 2)
        && (by.y >= 0
            || place.Height() + by.y > GetSystemMetrics(SM_CYICON) / 2 * (IsDropDownList(object) ? 2 : 1));
}

}

void PressArrow(PainterRecord& painter, int virtualKey)
{
    bool const isSizing = IsDown(VK_SHIFT);
    Point by = StepOf(virtualKey, painter.grid);
    std::vector<ObjectPlace> places;
    std::vector<ControlObject*> objects(painter.selectionList.begin(), painter.selectionList.end());
    // Done before the count below, so one control selected together with a tab page still counts
    // as a single object.
    std::erase_if(objects, std::mem_fn(&ControlObject::IsTabPage));
    if (objects.size() == 1 && !isSizing && by.x && LiesInRow(*objects.front()))
        by.x = StepInRow(*objects.front(), by.x > 0 ? 1 : -1); // it changes places with the next one
    // A moved container takes its contents along, so moving them as well would shift them twice.
    // Sizing does not carry over, so there each selected object gets its own place.
    for (auto* const object : isSizing ? objects : OutermostOf(objects)) {
        if (isSizing && !CanShrink(*object, by))
            continue;
        if (!isSizing && (LeavesContainer(*object, by) || (by.y && LiesInRow(*object))))
            return; // the others would come nearer to it
        Rect const place = PlaceOnSurface(painter, *object).place;
        // Left and top stay, and only the opposite edges move.
        Rect const sized { place.left, place.top, place.right + by.x, place.bottom + by.y };
        places.push_back({ object, isSizing ? sized : place.Offset(by) });
    }
    if (!places.empty())
        PlaceObjects(painter, places, isSizing ? Placing::size : Placing::move);
}
