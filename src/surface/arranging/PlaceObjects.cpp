/*
 * Writes new places into the properties of objects, converting pixels to units. PlaceObjects takes
 * places in surface coordinates, adds the radio buttons that move with a group box, and calls
 * SetPlace for each in the coordinates of its container. The whole is one undo step.
 * TakeRadioButtonsAlong does the same for the buttons of a group box that has already been moved,
 * without opening a step of its own.
 */
#include "surface/arranging/PlaceObjects.h"

#include "painted/GridsheetRoles.h"
#include "painted/ObjectPlaces.h"
#include "painted/PainterRecord.h"
#include "painted/SelectionChange.h"
#include "platform/catalogue/PropertyWords.h"
#include "platform/development/ServiceRegistry.h"
#include "platform/development/UndoManager.h"
#include "platform/values/Units.h"
#include "platform/windows/Resources.h"
#include "resources/TextIds.h"

#include <map>
#include <set>

namespace {

// Properties are finer than pixels: what stays where it is keeps its value.
void SetPair(ControlObject& object, PropertyWord across, PropertyWord down, Point before, Point now)
{
    if (now.x != before.x)
        object.SetPropertyLong(across, vmConvertUnits(now.x, UnitCode::PixelsToUnitsAcross));
    if (now.y != before.y)
        object.SetPropertyLong(down, vmConvertUnits(now.y, UnitCode::PixelsToUnitsDown));
}

// The radio buttons of a container that do not move by themselves, from the uppermost to the lowest.
std::vector<ControlObject*> RadioButtonsOf(PainterRecord const& painter, ControlObject const& container)
{
    std::vector<ControlObject*> buttons;
    for (auto const& child : container.GetChildren())
        if (child->GetTypeCode() == SystemType::RadioButton && !painter.selectionList.Contains(*child))
            buttons.push_back(child.get());
    // ButtonsWithin searches by the upper edge and depends on this order.
    std::ranges::sort(buttons, {}, [](auto const* button) { return PlaceOf(*button).top; });
    return buttons;
}

// Only buttons that lie wholly in the box count. The search starts at the first button whose top
// is not above the box and stops at the first one that begins at or below its bottom.
std::vector<ControlObject*> ButtonsWithin(Rect box, std::vector<ControlObject*> const& buttons)
{
    std::vector<ControlObject*> within;
    auto const top = [](auto const* button) { return PlaceOf(*button).top; };
    for (auto button = std::ranges::lower_bound(buttons, box.top, {}, top);
         button != buttons.end() && top(*button) < box.bottom; ++button)
        if (Rect const place = PlaceOf(**button); place.Intersected(box) == place)
            within.push_back(*button);
    return within;
}

// A group box takes along the radio buttons in it, unless it is sized.
void AddRadioButtons(PainterRecord const& painter, std::vector<ObjectPlace>& moved)
{
    std::map<ControlObject const*, std::vector<ControlObject*>> buttons; // by container
    std::set<ControlObject const*> added;
    // The count is fixed beforehand, so that buttons appended below are not examined as groups.
    // The entry is copied because push_back may move the elements of the vector.
    for (std::size_t i = 0, count = moved.size(); i < count; ++i) {
        auto const [group, place] = moved[i];
        Rect const former = PlaceOf(*group);
        if (!IsGroupBox(*group) || place.GetSize() != former.GetSize())
            continue;
        auto const [known, isNew] = buttons.try_emplace(group->parent);
        if (isNew)
            known->second = RadioButtonsOf(painter, *group->parent);
        // The new place is in surface coordinates and the former one in those of the container, so
        // their difference holds the shift and the container's origin. With the origin at 100, a
        // group going from 10 to 130 on the surface has moved by 20; a button at 15 gets 15 + 120
        // = 135, which PlaceObjects turns back into 35. A button in two overlapping groups follows
        // the first only.
        for (auto* const button : ButtonsWithin(former, known->second))
            if (added.insert(button).second)
                moved.push_back({ button, PlaceOf(*button).Offset(place.TopLeft() - former.TopLeft()) });
    }
}

}

void TakeRadioButtonsAlong(PainterRecord const& painter, ControlObject const& group, Point from)
{
    // The group already has its new place, so the box to search is rebuilt at the old corner with
    // the present size. That corner must be in the coordinates of the container, as PlaceOf gives
    // them.
    Rect const place = PlaceOf(group);
    for (auto* const button :
        ButtonsWithin(RectAt(from, place.GetSize()), RadioButtonsOf(painter, *group.parent)))
        SetPlace(*button, PlaceOf(*button).Offset(place.TopLeft() - from), Placing::move);
}

void SetPlace(ControlObject& object, Rect place, Placing placing)
{
    auto const sizeOf = [](Rect rect) { return Point { rect.Width(), rect.Height() }; };
    auto const endOf = [](Rect rect) { return Point { rect.right, rect.bottom }; };
    Rect const before = PlaceOf(object);
    object.BeginPropertyChange();
    // A line has no width or height to set: both its ends are written, whatever the placing. Other
    // objects keep their size unless the placing is size.
    if (IsLine(object)) {
        SetPair(object, Property::BeginX, Property::BeginY, before.TopLeft(), place.TopLeft());
        SetPair(object, Property::EndX, Property::EndY, endOf(before), endOf(place));
    } else {
        SetPair(object, Property::X, Property::Y, before.TopLeft(), place.TopLeft());
        if (placing == Placing::size)
            SetPair(object, Property::Width, Property::Height, sizeOf(before), sizeOf(place));
    }
    object.EndPropertyChange();
}

ObjectPlace PlaceOnSurface(PainterRecord const& painter, ControlObject& object)
{
    return { &object, PlaceOf(object).Offset(OriginOf(painter, *object.parent)) };
}

void PlaceObjects(PainterRecord& painter, std::vector<ObjectPlace> places, Placing placing)
{
    std::erase_if(places, [](ObjectPlace const& each) { return FillsWindow(*each.object); });
    if (places.empty())
        return;
    // The buttons have to be found before the first SetPlace, while PlaceOf still tells where the
    // groups were. Returning earlier for an empty list avoids an undo step without content.
    AddRadioButtons(painter, places);
    UndoGroup const step(painter.services.GetService<UndoManager>(), LoadString(TextId::SizeOrMoveStep));
    ChangedTogether const together(painter, places.size());
    for (auto const& [object, place] : places)
        SetPlace(*object, place.Offset(Point {} - OriginOf(painter, *object->parent)), placing);
    painter.ResetStatusLine();
}
