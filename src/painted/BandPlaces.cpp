/*
 * Works out where the bands of a Gridsheet lie, and sizes the painting surface to hold them. No
 * position is stored: the top of a band is the sum of what its earlier siblings take, so the order
 * of the children is the order from top to bottom. A change to one height therefore moves all
 * later bands at once, and FitGridsheet must then be called for the window to follow.
 */
#include "painted/BandPlaces.h"

#include "controls/GridRules.h"
#include "painted/ObjectPlaces.h"
#include "painted/PainterRecord.h"
#include "painted/SurfaceScrolling.h"
#include "platform/CodePage.h"
#include "platform/catalogue/TypeCodes.h"
#include "platform/runtime/controls/AttributeBlock.h"
#include "platform/values/Units.h"
#include "platform/windows/Windows.h"

#include <algorithm>

namespace {

constexpr int barHeight = 15;
constexpr int reach = mostPixels; // to the right

// What a band takes in its Gridsheet, with the bar.
int ExtentOf(ControlObject const& band)
{
    // Bars exist only where the Gridsheet is itself the painted object. There a band of height 80
    // takes 95, and inside a form it takes 80.
    return RowsOfBand(band) * band.GetAttributes().height + (band.parent->IsMainObject() ? barHeight : 0);
}

// Siblings are compared by address, and the sum stops before the band itself, so the first one
// gets 0.
int TopOf(ControlObject const& band)
{
    int top = 0;
    for (auto const& other : band.parent->GetChildren()) {
        if (other.get() == &band)
            break;
        top += ExtentOf(*other);
    }
    return top;
}

}

bool IsBand(ControlObject const& object) { return object.GetTypeCode() == SystemType::GridsheetBand; }

bool IsInnerGridsheet(ControlObject const& object)
{
    // The painted object is the root and has no parent, which sets it apart from a Gridsheet shown
    // within a form.
    return object.parent && object.GetTypeCode() == SystemType::GridsheetObject;
}

Rect PlaceOfInnerGridsheet() { return { 0, 0, reach, reach }; }

bool IsPaintedGridsheet(ControlObject const* mainObject)
{
    return mainObject && mainObject->GetTypeCode() == SystemType::GridsheetObject;
}

int RowsOfBand(ControlObject const& band)
{
    constexpr int rowsOfGrid = 15;
    // Only the detail band of a grid is repeated; all others count as one row.
    return IsGrid(*band.parent) && SameName(band.GetAttributes().name, "detail") ? rowsOfGrid : 1;
}

Rect PlaceOfBand(ControlObject const& band)
{
    // Covers the first row only, the one in which objects are painted. AreaOfRows covers the
    // repeated ones too.
    return RectAt({ 0, TopOf(band) }, { reach, band.GetAttributes().height });
}

Rect AreaOfRows(ControlObject const& band)
{
    return RectAt({ 0, TopOf(band) }, { reach, RowsOfBand(band) * band.GetAttributes().height });
}

Rect BarOfBand(ControlObject const& band)
{
    // Starts right under the last row and must agree with ExtentOf: a first band of height 80 has
    // its bar from 80 to 95, and the next band begins at 95.
    return RectAt({ 0, TopOf(band) + RowsOfBand(band) * band.GetAttributes().height }, { reach, barHeight });
}

Rect BelowBands(PainterRecord const& painter)
{
    Rect rest = GetClientRect(painter.surfaceWindow);
    // The last child is the lowest band. Without bands the whole client area is left over.
    if (auto const& bands = painter.mainObject->GetChildren(); !bands.empty())
        rest.top = BarOfBand(*bands.back()).bottom;
    return rest;
}

ControlObject* BandOfBarAt(PainterRecord const& painter, Point surface)
{
    if (!IsPaintedGridsheet(painter.mainObject))
        return nullptr;
    for (auto const& band : painter.mainObject->GetChildren())
        if (BarOfBand(*band).Contains(surface))
            return band.get();
    return nullptr;
}

Size SizeOfGridsheet(PainterRecord const& painter)
{
    Point const margin = SurfaceOrigin();
    Rect const room = GetClientRect(painter.surfaceContainer);
    // The room in the container is the least size; the bands and their contents can only enlarge
    // it. With a room of 500 and a margin of 10 the width is 480, and an object that ends at 600
    // makes it 610.
    Size size { room.Width() - 2 * margin.x, room.Height() - 2 * margin.y };
    for (auto const& band : painter.mainObject->GetChildren()) {
        size.height = std::max(size.height, BarOfBand(*band).bottom);
        for (auto const& object : band->GetChildren())
            size.width = std::max(size.width, AreaOf(*object).right + margin.x);
    }
    return size;
}

void FitGridsheet(PainterRecord const& painter)
{
    if (!painter.surfaceWindow || !IsPaintedGridsheet(painter.mainObject))
        return;
    Rect const surface = GetWindowRect(painter.surfaceWindow);
    // Compared first, so that calls after changes that leave the size alone do not resize the
    // window.
    if (auto const size = SizeOfGridsheet(painter); size != Size { surface.Width(), surface.Height() })
        SetWindowPos(painter.surfaceWindow, {}, 0, 0, size.width, size.height,
            SWP_NOMOVE | SWP_NOZORDER | SWP_NOACTIVATE);
}

ControlObject& MainContainer(PainterRecord const& painter)
{
    auto& main = *painter.mainObject;
    auto* const selected = painter.selectionList.First();
    // In a form, a selected object within a band makes that band the container. In a painted
    // Gridsheet the selection does not count: the detail band is taken, or the Gridsheet itself if
    // it has none.
    if (selected && !IsPaintedGridsheet(&main) && IsBand(*selected->parent))
        return *selected->parent;
    auto* const detail = IsPaintedGridsheet(&main) ? FindBand(main, "detail") : nullptr;
    return detail ? *detail : main;
}
