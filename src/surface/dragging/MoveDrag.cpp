/*
 * Drags the selected objects, or lets a single one leave the layout for another view.
 * DragSelection chooses between MoveDrag, which shifts frames and places the objects in Finish,
 * and FixedDrag, which moves nothing. MoveDrag pairs each outermost object with a room its corner
 * may not leave, and every step is cut down until it suits them all. Objects in a gridsheet can
 * also change to the band they are dropped in, which happens before they are placed.
 */
#include "controls/GridRules.h"
#include "foundation/CheckMark.h"
#include "painted/BandPlaces.h"
#include "painted/GridsheetRoles.h"
#include "painted/ObjectPlaces.h"
#include "painted/PainterRecord.h"
#include "painted/SelectionChange.h"
#include "platform/catalogue/TypeCodes.h"
#include "platform/development/ServiceRegistry.h"
#include "platform/development/UndoManager.h"
#include "platform/runtime/controls/AttributeBlock.h"
#include "platform/windows/Input.h"
#include "platform/windows/Metrics.h"
#include "platform/windows/Windows.h"
#include "resources/TextIds.h"
#include "surface/arranging/ControlOrder.h"
#include "surface/dragging/DragFrames.h"
#include "surface/dragging/Drags.h"

namespace {

// What is outside already goes no farther, and pulls nobody along.
int Within(int by, int least, int most) { return std::clamp(by, std::min(least, 0), std::max(most, 0)); }

// With a corner at 90 and a room ending at 100, a step of 30 becomes 10. A corner at 120 is beyond
// it and gets 0, but may still go back. Zero is always allowed, so the limits given to clamp are
// in order even when the room is smaller than nothing.
Point Within(Point by, Point corner, Rect room)
{
    return { Within(by.x, room.left - corner.x, room.right - corner.x),
        Within(by.y, room.top - corner.y, room.bottom - corner.y) };
}

// Columns belong to the rows, and texts in a grid to their columns.
bool ChangesBand(ControlObject const& object)
{
    return IsBand(*object.parent) && !IsInGrid(object) && object.GetTypeCode() != SystemType::GridsheetColumn;
}

// It belongs to the band in which it is dropped.
void SettleInBand(PainterRecord& painter, ObjectPlace& dropped)
{
    auto& object = *dropped.object;
    auto const& gridsheet = *object.parent->parent;
    int const top = dropped.place.top - OriginOf(painter, gridsheet).y;
    auto* band = object.parent;
    // The last child that begins at or above the drop wins. With bands at 0, 40 and 100, a drop at
    // 70 lands in the second. Bands without height are passed over, and a drop above all of them
    // keeps the present band.
    for (auto const& each : gridsheet.GetChildren())
        if (Rect const place = PlaceOf(*each); place.top <= top && place.Height() > 0)
            band = each.get();
    // If the object cannot be moved to the other band, it stays in its own, and the limits below
    // are taken from that one.
    if (band == object.parent || !MoveInControlList(painter, object, *band, nullptr))
        band = object.parent;
    // At least the height of a check mark stays visible: in a band of 40 with a mark of 13, the
    // top may be at most 27. An object that lay lower in its own band already may keep that place.
    int const first = OriginOf(painter, *band).y,
              lowest = std::max(PlaceOf(*band).Height() - CheckMarkSize().height, 0),
              last = first + (band == object.parent ? std::max(lowest, PlaceOf(object).top) : lowest);
    dropped.place
        = dropped.place.Offset({ 0, std::clamp(dropped.place.top, first, last) - dropped.place.top });
}

// A single object can be dropped on another view.
bool HasLeftLayout(PainterRecord const& painter, Point surface)
{
    Point const screen = MapWindowPoints(painter.surfaceWindow, {}, surface);
    return painter.selectionList.Count() == 1 && !GetWindowRect(painter.surfaceContainer).Contains(screen);
}

class MoveDrag final : public SurfaceDrag {
public:
    // The selection must not be empty, because the first place is used here and in each later
    // step. DragSelection makes sure of that. Places and rooms are filled together and belong to
    // each other by index.
    MoveDrag(PainterRecord& record, Point pressed)
        : painter(record)
        , anchor(pressed)
        , frames(record.surfaceWindow, record.surfaceContainer)
    {
        auto const& selection = painter.selectionList;
        for (auto* const object : OutermostOf({ selection.begin(), selection.end() })) {
            places.push_back(PlaceOnSurface(painter, *object));
            rooms.push_back(RoomOf(*object));
        }
        start = places.front().place;
        frames.Show(places);
    }

    bool MoveTo(Point surface) override
    {
        // The places stay as they last were; false tells the caller that the drag has left the
        // layout.
        if (HasLeftLayout(painter, surface))
            return false;
        Point by = surface - anchor;
        // Once the pointer has gone too far or too long, isClick stays false, so coming back near
        // the pressed point moves the objects like any other step.
        if (isClick && IsClick(by))
            return true;
        isClick = false;
        by = Clamped(by);
        if (by == Point {})
            return true;
        // Only the first object is snapped. Clamped a second time, because the dot may lie outside
        // a room although the unsnapped corner did not.
        Point const first = places.front().place.TopLeft();
        by = Clamped(painter.grid.Snap(first + by) - first); // the others keep their distance
        // Moves on by what the objects did, not by what the pointer did, so the rest is kept for
        // the next step. With dots 8 apart, 9 pixels may move the objects 8 and leave 1. A pointer
        // that has run past a room must come back to the object before that follows again.
        anchor = anchor + by;
        for (auto& [object, place] : places)
            place = place.Offset(by);
        frames.Show(places);
        return true;
    }

    void Finish() override
    {
        if (places.front().place == start)
            return;
        UndoGroup const step(painter.services.GetService<UndoManager>(), LoadString(TextId::SizeOrMoveStep));
        // Settling changes the places in the list, so it has to come before PlaceObjects reads
        // them.
        for (auto& place : places)
            if (ChangesBand(*place.object) && IsMovedUpOrDown(place))
                SettleInBand(painter, place);
        PlaceObjects(painter, places, Placing::move);
    }

    std::optional<Rect> Shown() const override { return places.front().place; }

private:
    // Else it stays in its band, even where that has ended.
    bool IsMovedUpOrDown(ObjectPlace const& dropped) const
    {
        // The object itself has not moved during the drag, so its present place is still the old
        // one. A purely sideways drag never changes the band.
        return dropped.place.top != PlaceOnSurface(painter, *dropped.object).place.top;
    }

    // Where the left top corner may lie: some of the object is always seen in its container.
    Rect RoomOf(ControlObject const& object) const
    {
        auto const& container = *object.parent;
        Point const origin = OriginOf(painter, container);
        Rect area = IsBand(container) ? RectAt(origin, PlaceOf(container).GetSize())
                                      : GetClientRect(container.GetAttributes().window).Offset(origin);
        // The room reaches over all bands, from the top of the gridsheet to the end of its last
        // child, so that the object can be dropped in another one.
        if (ChangesBand(object)) {
            auto const& gridsheet = *container.parent;
            area.top = OriginOf(painter, gridsheet).y;
            area.bottom = area.top + AreaOfRows(*gridsheet.GetChildren().back()).bottom;
        }
        if (IsBand(container))
            area = area.Intersected(GetClientRect(painter.surfaceWindow));
        Size const seen = CheckMarkSize();
        // The corner stays a check mark's size away from the right and bottom ends, which keeps
        // that much of the object in view.
        Rect const room { area.left, area.top, area.right - seen.width, area.bottom - seen.height };
        int const row = origin.y + PlaceOf(object).top;
        // Top and bottom are the same here, so these objects can only go sideways.
        return LiesInRow(object) || IsHeading(object) ? Rect { room.left, row, room.right, row } : room;
    }

    // A hand trembles while it clicks.
    bool IsClick(Point by) const
    {
        // The times are subtracted as unsigned numbers, so the result holds even when the message
        // clock wraps around to zero.
        return std::abs(by.x) <= GetSystemMetrics(SM_CXDRAG) && std::abs(by.y) <= GetSystemMetrics(SM_CYDRAG)
            && GetMessageTime() - pressed <= static_cast<unsigned>(GetDoubleClickTime());
    }

    Point Clamped(Point by) const
    {
        // Each object can only bring the step nearer to zero, so the limits of those before it
        // still hold at the end.
        for (std::size_t i = 0; i < places.size(); ++i)
            by = Within(by, places[i].place.TopLeft(), rooms[i]);
        return by;
    }

    PainterRecord& painter;
    Point anchor;
    DragFrames const frames;
    std::vector<ObjectPlace> places;
    std::vector<Rect> rooms;
    Rect start;
    unsigned const pressed = GetMessageTime();
    bool isClick = true;
};

// A tab page has its place in the layout, but can leave that for another view.
class FixedDrag final : public SurfaceDrag {
public:
    explicit FixedDrag(PainterRecord const& record)
        : painter(record)
    {
    }
    // HasLeftLayout needs exactly one selected object, so with several this drag does nothing at
    // all.
    bool MoveTo(Point surface) override { return !HasLeftLayout(painter, surface); }
    void Finish() override { }

private:
    PainterRecord const& painter;
};

}

std::unique_ptr<SurfaceDrag> DragSelection(PainterRecord& painter, Point pressed)
{
    auto const& selection = painter.selectionList;
    // One tab page or window-filling object among the selected is enough to keep the whole
    // selection in place.
    bool const isFixed = std::ranges::any_of(
        selection, [](ControlObject const* object) { return object->IsTabPage() || FillsWindow(*object); });
    if (selection.IsEmpty())
        return nullptr;
    if (isFixed)
        return std::make_unique<FixedDrag>(painter);
    return std::make_unique<MoveDrag>(painter, pressed);
}
