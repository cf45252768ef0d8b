/*
 * Draws what has no window of its own on the surface, along with the size handles, and chooses
 * what to redraw after a change. DrawGround paints the background, and DrawShapes the shapes of
 * one container with their handles on top. InvalidatePaintedObject redraws as little as the kind
 * of object allows. DrawControlHandles puts back the handles that the painting of a control has
 * covered.
 */
#include "surface/SurfacePicture.h"

#include "painted/BandPlaces.h"
#include "painted/Captions.h"
#include "painted/GridsheetRoles.h"
#include "painted/ObjectPlaces.h"
#include "painted/PaintedKind.h"
#include "painted/SurfaceMessages.h"
#include "platform/runtime/controls/AttributeBlock.h"
#include "platform/runtime/controls/ControlPainting.h"
#include "platform/windows/Painting.h"
#include "platform/windows/Windows.h"
#include "surface/PaintedSurface.h"
#include "surface/arranging/StackingOrder.h"
#include "surface/dragging/SizeHandles.h"
#include "surface/gridsheets/BandPicture.h"

namespace {

bool IsExternal(ControlObject const& object)
{
    auto const* const own = std::get_if<UserObjectExtension>(&object.GetAttributes().extension);
    return own && own->isExternal;
}

void DrawDots(LayoutGrid const& grid, DeviceContext& context)
{
    // Rounds up to a multiple of step, but never below one step, so no dots lie on the edge
    // itself. With a step of 8, an edge of 17 gives (17 + 7) / 8 = 3 and thus 24, while 0 gives 8.
    // The step must be positive.
    auto const first = [](int edge, int step) { return std::max((edge + step - 1) / step, 1) * step; };
    Rect const area = context.Visible();
    for (int y = first(area.top, grid.y); y < area.bottom; y += grid.y)
        for (int x = first(area.left, grid.x); x < area.right; x += grid.x)
            SetPixel(context, { x, y }, RGB(0, 0, 0));
}

bool ShowsHandles(PainterRecord const& painter, ControlObject const& object)
{
    // The main object is read only when the selection contains the object.
    return painter.selectionList.Contains(object) && !painter.mainObject->HasLockedLayout();
}

// All that is drawn for it in its container.
Rect ExtentOf(ControlObject const& object)
{
    auto const* const shape = std::get_if<ShapeExtension>(&object.GetAttributes().extension);
    // A shape's outline and handles may reach beyond its place, so the larger of the two widens
    // it. Other objects get no margin.
    int const margin = IsShape(object) ? std::max(shape ? shape->thickness : 0, handleSize) : 0;
    Rect const place = IsLine(object) ? AreaOf(object) : PlaceOf(object);
    return place.Inflated(margin, margin);
}

}

// Each layer covers the one before: the colour, the part below the bands, the dots, and last the
// picture of an external object.
void DrawGround(PainterRecord const& painter, DeviceContext& context)
{
    Colour const colour
        = painter.mainObject ? painter.mainObject->GetAttributes().backColor : TransparentColour;
    FillRect(context, GetClientRect(painter.surfaceWindow),
        colour == TransparentColour ? GetSysColorBrush(COLOR_WINDOW) : SolidBrush(colour));
    if (IsPaintedGridsheet(painter.mainObject))
        FillRect(context, BelowBands(painter), GetSysColorBrush(COLOR_BTNFACE));
    if (painter.grid.show)
        DrawDots(painter.grid, context);
    if (auto const* const main = painter.mainObject; main && IsExternal(*main)) {
        // A copy, so that the title replaces the name only in the drawing and not in the object
        // itself.
        auto block = main->GetAttributes();
        block.name = GetTitle(painter);
        vmDrawControlItem(block, { .context = &context, .rect = GetClientRect(painter.surfaceWindow) });
    }
}

static void DrawHandlesIn(
    PainterRecord const& painter, ControlObject const& container, DeviceContext& context)
{
    SavedContext const saved(context);
    // The handles are placed relative to the container, so the origin moves there for the length
    // of this call.
    context.origin = context.origin + PlaceOf(container).TopLeft();
    for (auto const& object : container.GetChildren())
        if (ShowsHandles(painter, *object))
            DrawHandles(*object, context);
}

void DrawShapes(PainterRecord const& painter, ControlObject const& container, DeviceContext& context)
{
    auto const& children = container.GetChildren();
    // A container whose first child is an inner gridsheet has that drawn in its stead.
    if (!children.empty() && IsInnerGridsheet(*children.front()))
        return DrawShapes(painter, *children.front(), context);
    if (IsPaintedGridsheet(&container)) {
        // Two passes, because a band drawn later could cover the handles of an earlier one.
        for (auto const& band : container.GetChildren())
            DrawBandOnSurface(painter, *band, context);
        for (auto const& band : container.GetChildren())
            DrawHandlesIn(painter, *band, context);
        return;
    }
    std::vector<AttributeBlock const*> shown;
    std::vector<ControlObject const*> selected;
    for (auto const& child : container.GetChildren()) {
        // Objects outside the area to be painted are skipped. ExtentOf includes the handles, so a
        // shape is still drawn when only these are touched.
        if (!IsGround(*child) || !painter.IsShown(*child) || !RectVisible(context, ExtentOf(*child)))
            continue;
        shown.push_back(&child->GetAttributes());
        if (IsShape(*child) && ShowsHandles(painter, *child))
            selected.push_back(child.get());
    }
    // All shapes are drawn in one call and the handles after them, so no shape hides a handle.
    vmDrawBelowControls(shown, context);
    for (auto const* const shape : selected)
        DrawHandles(*shape, context);
}

void RepaintAllControls(PainterRecord const& painter)
{
    RedrawWindow(painter.surfaceWindow, nullptr, RDW_INVALIDATE | RDW_ERASE | RDW_ALLCHILDREN);
}

// Other rows show the same, and lines between columns are as high as the band.
static bool IsSeenBeside(ControlObject const& band)
{
    // The parent must hold a GridsheetExtension, but it is asked only when the band has a single
    // row.
    return RowsOfBand(band) > 1
        || std::get<GridsheetExtension>(band.parent->GetAttributes().extension).gridlines;
}

// Posts fitSurface where the size may have changed, then redraws the object's own extent or, when
// a change shows elsewhere too, everything. The main object is dealt with before the test for a
// container.
void PaintedSurface::InvalidatePaintedObject(ControlObject& object)
{
    auto const* const container = object.parent;
    if (surfaceWindow && &object == mainObject)
        RepaintAllControls(*this);
    if (surfaceWindow && kind.isForm && (&object == mainObject || GridsheetIn(object)))
        PostMessage(surfaceWindow, fitSurface);
    if (!surfaceWindow || !container)
        return;
    // The flag lets only the first of several changes post the message, until stale.size is
    // cleared again.
    if (IsPaintedGridsheet(mainObject) && !std::exchange(stale.size, true))
        PostMessage(surfaceWindow, fitSurface);
    if (PutOffRedraw(surfaceWindow))
        return;
    if (IsBand(object) || (IsBand(*container) && IsSeenBeside(*container)))
        return RepaintAllControls(*this);
    // The extent is relative to the container and has to be moved to the coordinates of the
    // surface.
    Rect const extent = ExtentOf(object).Offset(OriginOf(*this, *container));
    RedrawWindow(surfaceWindow, &extent, RDW_INVALIDATE | RDW_ERASE | RDW_ALLCHILDREN);
}

void PaintedSurface::DrawShapesOn(ControlObject const& container, DeviceContext& context)
{
    DrawShapes(*this, container, context);
}

static void DrawHandlesOver(PainterRecord const& painter, ControlObject const& control, Rect painted)
{
    if (!ShowsHandles(painter, control))
        return;
    Window const window = control.GetAttributes().window;
    auto& context = GetWindowDC(window);
    // Elsewhere they are there still, or lie under a window that lets the ground show through.
    IntersectClipRect(context, painted.Offset(Point {} - GetWindowRect(window).TopLeft()));
    if (auto const& block = control.GetAttributes(); DropsDown(block)) // it is sized with its list
        FrameRect(context, { 0, 0, block.width, block.height }, GetStockBrush(BLACK_BRUSH));
    DrawHandles(control, context);
    ReleaseDC(window, context);
}

// Whatever was just painted in a container has covered the handles of that, too.
void PaintedSurface::DrawControlHandles(ControlObject& control, Rect painted)
{
    // Begins with the control itself and goes up to the outermost parent. Those that show no
    // handles are passed over.
    for (auto const* each = &control; each; each = each->parent)
        DrawHandlesOver(*this, *each, painted);
}
