/*
 * Tells where objects lie on the surface and which one is under a point. Places are relative to
 * the container, and OriginOf leads from there to the surface. HitTest descends from the painted
 * object through HitWithin, which takes the uppermost child at each level and remembers the last
 * one that can be selected. Group boxes are the exception throughout: what lies inside one is
 * preferred to the box, even when it belongs to a Gridsheet behind it.
 */
#include "painted/ObjectPlaces.h"

#include "painted/BandPlaces.h"
#include "painted/GridsheetRoles.h"
#include "painted/PainterRecord.h"
#include "platform/catalogue/Catalogue.h"
#include "platform/runtime/controls/ControlPainting.h"
#include "platform/runtime/controls/ControlWindows.h"
#include "platform/windows/Controls.h"

#include <cmath>

namespace {

constexpr int lineReach = 3; // a line is hit this near

// The order counts: HitChild goes through its hits from the first layer to the last, so an earlier
// layer lies above a later one.
enum Layer { topWindows, windows, shapes, layerCount };

Layer LayerOf(ControlObject const& object)
{
    return IsShape(object) ? shapes : object.GetAttributes().bringToTop ? topWindows : windows;
}

double DistanceFromLine(Rect ends, Point at)
{
    double const width = ends.Width(), height = ends.Height();
    double const length = std::hypot(width, height);
    // The point's projection on the line, as a share of its length; a line without length counts
    // as its first end. For a line from 0, 0 to 100, 0 the point 50, 3 gives 0.5 and the distance
    // 3, a hit. The point 104, 0 gives 1.04, is clamped to the end, and misses with 4.
    double const along
        = length > 0 ? ((at.x - ends.left) * width + (at.y - ends.top) * height) / (length * length) : 0;
    double const nearest = std::clamp(along, 0.0, 1.0);
    return std::hypot(at.x - ends.left - nearest * width, at.y - ends.top - nearest * height);
}

bool Covers(ControlObject const& object, Point at)
{
    if (IsLine(object))
        return DistanceFromLine(PlaceOf(object), at) <= lineReach;
    if (IsBand(object))
        return AreaOfRows(object).Contains(at);
    return PlaceOf(object).Contains(at)
        && AreaOf(object).Contains(at); // windows are asked last: they are slow
}

// Equal places do not count, else two group boxes of the same place would each lie within the
// other.
bool IsWithin(Rect place, Rect around) { return place != around && place.Intersected(around) == place; }

// It is seen through the box, whatever their order.
bool LiesInGroupBox(ControlObject const& object, ControlObject const& box)
{
    return IsGroupBox(box) && (IsLine(object) || IsWithin(PlaceOf(object), PlaceOf(box)));
}

// The uppermost one among siblings.
ControlObject* HitChild(PainterRecord const& painter, ControlObject const& container, Point at)
{
    ControlObject* hit[layerCount] = {};
    for (auto const& child : container.GetChildren()) {
        auto const layer = LayerOf(*child);
        auto*& former = hit[layer];
        // Among ordinary windows the earlier sibling stays on top, in the other layers the later
        // one replaces it. A group box turns this round for what lies in it.
        bool const isCovered = former
            && (layer == windows ? !LiesInGroupBox(*child, *former) : LiesInGroupBox(*former, *child));
        // Objects that are never selected pass even when they are not on screen, because HitWithin
        // must descend through them to reach their children.
        if (!isCovered && child->IsDeclaredHere() && Covers(*child, at)
            && (IsNeverSelected(*child) || IsOnScreen(painter, *child)))
            former = child.get();
    }
    ControlObject* uppermost = nullptr;
    // A hit in a lower layer wins over one above it just when that one is a group box around it.
    for (auto* const object : hit)
        if (object && (!uppermost || LiesInGroupBox(*object, *uppermost)))
            uppermost = object;
    return uppermost;
}

struct Hit {
    ControlObject* object = nullptr;
    Rect place; // on the surface
};

Hit HitWithin(PainterRecord const& painter, ControlObject const* container, Point surface)
{
    Hit hit;
    while (container) {
        Point at = surface - OriginOf(painter, *container);
        // With rows 20 high that begin at 40, the surface point 105 is 65 within the band and
        // becomes 5 in the first row. The height is at least 1 here, so that the remainder can be
        // taken.
        if (IsBand(*container)) // all rows of a grid show the first one
            at.y %= std::max(container->GetAttributes().height, 1);
        auto* const child = HitChild(painter, *container, at);
        if (child && !IsNeverSelected(*child))
            hit = { child, PlaceOf(*child).Offset(surface - at) };
        // The descent goes on below objects that cannot be selected. When nothing deeper is hit,
        // the last selectable object remains the answer.
        container = child;
    }
    return hit;
}

}

bool IsShape(ControlObject const& object)
{
    return !object.IsMainObject() && !HasControlWindow(object.GetTypeCode());
}

bool IsGroupBox(ControlObject const& object) { return IsGroupBox(object.GetAttributes()); }

bool IsLine(ControlObject const& object) { return object.GetTypeCode() == SystemType::Line; }

bool IsDropDownList(ControlObject const& object)
{
    return object.GetTypeCode() == SystemType::DropDownListBox
        || object.GetTypeCode() == SystemType::DropDownPictureListBox;
}

Rect PlaceOf(ControlObject const& object)
{
    if (IsBand(object))
        return PlaceOfBand(object);
    if (IsInnerGridsheet(object))
        return PlaceOfInnerGridsheet();
    auto const& block = object.GetAttributes();
    // A line keeps its second end in width and height, so these are taken as a corner and not as a
    // size.
    return IsLine(object) ? Rect { block.x, block.y, block.width, block.height } : block.Place();
}

Point OriginOf(PainterRecord const& painter, ControlObject const& container)
{
    // A container with a window is mapped by the system. One without adds its own place to the
    // origin of its parent, up to the first that has a window or no parent.
    if (Window const window = container.GetAttributes().window)
        return MapWindowPoints(window, painter.surfaceWindow, Point {});
    return container.parent ? PlaceOf(container).TopLeft() + OriginOf(painter, *container.parent) : Point {};
}

Rect AreaOf(ControlObject const& object)
{
    Rect place = PlaceOf(object);
    if (auto const& block = object.GetAttributes(); block.window && DropsDown(block))
        place.bottom = std::min(place.bottom, place.top + ComboBox(block.window).FieldHeight());
    if (!IsLine(object))
        return place;
    // The ends may stand in either order. From 50, 10 to 10, 10 the area becomes 7, 7, 54, 14:
    // sorted, one pixel added at the right and bottom, then widened by 3.
    auto const [left, right] = std::minmax(place.left, place.right);
    auto const [top, bottom] = std::minmax(place.top, place.bottom);
    return Rect { left, top, right + 1, bottom + 1 }.Inflated(lineReach, lineReach);
}

bool IsOnScreen(PainterRecord const& painter, ControlObject const& object)
{
    // The style bit tells of this window alone; IsWindowVisible would also answer no when a parent
    // is hidden.
    if (Window const window = object.GetAttributes().window)
        return GetWindowLong(window, GWL_STYLE) & WS_VISIBLE;
    return painter.IsShown(object);
}

ControlObject* ShownPageOf(PainterRecord const& painter, ControlObject const& tab)
{
    auto const& pages = tab.GetChildren();
    auto const shown
        = std::ranges::find_if(pages, [&](auto const& page) { return IsOnScreen(painter, *page); });
    return shown == pages.end() ? nullptr : shown->get();
}

ControlObject* HitTest(PainterRecord const& painter, Point surface)
{
    auto const hit = HitWithin(painter, painter.mainObject, surface);
    if (!hit.object || !IsGroupBox(*hit.object))
        return hit.object;
    // A box can hide the contents of a Gridsheet behind it. They are hit instead if they lie
    // wholly within the box; both places are on the surface and can be compared.
    auto const& container = *hit.object->parent; // of a form: its Gridsheets lie behind the box
    for (auto const& other : container.GetChildren())
        if (auto const* const gridsheet = GridsheetIn(*other);
            gridsheet && Covers(*other, surface - OriginOf(painter, container)))
            if (auto const seen = HitWithin(painter, gridsheet, surface);
                seen.object && IsWithin(seen.place, hit.place))
                return seen.object;
    return hit.object;
}
