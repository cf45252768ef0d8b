/*
 * Resizes the surface window live while its edge or corner is dragged, and writes the new size to
 * the painted object only in Finish. The member start ties the two together: the destructor always
 * returns the window to start, so Finish first sets start to the new size to make it last.
 */
#include "painted/PainterRecord.h"
#include "platform/catalogue/PropertyWords.h"
#include "platform/development/ServiceRegistry.h"
#include "platform/development/UndoManager.h"
#include "platform/values/Units.h"
#include "platform/windows/Metrics.h"
#include "platform/windows/Resources.h"
#include "platform/windows/Windows.h"
#include "resources/TextIds.h"
#include "surface/dragging/Drags.h"

namespace {

// The surface itself follows the pointer, and goes back unless the drag is finished.
class EdgeDrag final : public SurfaceDrag {
public:
    // Keeps the distance from the pointer to the corner, so that the edge does not jump at the
    // first move. Grabbed at x 396 on a width of 400, inward is 4, and a pointer at 420 gives a
    // width of 424.
    EdgeDrag(PainterRecord& record, SurfaceEdge grabbed, Point at)
        : painter(record)
        , edge(grabbed)
        , inward { std::max(start.width - at.x, 0), std::max(start.height - at.y, 0) }
    {
    }
    ~EdgeDrag() override { Resize(start); }

    bool MoveTo(Point surface) override
    {
        Point const corner = surface + inward;
        Size size = start;
        // The bottom edge leaves the width alone and the right edge the height; any other grabbed
        // edge changes both. The lower limit is the system's button size, or the starting size if
        // that is smaller, so a tiny surface does not grow just by being grabbed.
        if (edge != SurfaceEdge::bottom)
            size.width = std::clamp(corner.x, std::min(start.width, GetSystemMetrics(SM_CXSIZE)), mostPixels);
        if (edge != SurfaceEdge::right)
            size.height
                = std::clamp(corner.y, std::min(start.height, GetSystemMetrics(SM_CYSIZE)), mostPixels);
        Resize(size);
        painter.ResetStatusLine();
        return true;
    }

    void Finish() override
    {
        // Asked of the window, since that is the size it really took.
        Size const size = PresentSize();
        if (size == start)
            return;
        start = size;
        UndoGroup const step(painter.services.GetService<UndoManager>(), LoadString(TextId::SizeOrMoveStep));
        auto& object = *painter.mainObject;
        object.BeginPropertyChange();
        object.SetPropertyLong(Property::Width, vmConvertUnits(start.width, UnitCode::PixelsToUnitsAcross));
        object.SetPropertyLong(Property::Height, vmConvertUnits(start.height, UnitCode::PixelsToUnitsDown));
        object.EndPropertyChange();
        painter.SetModified();
    }

private:
    Size PresentSize() const
    {
        Rect const surface = GetWindowRect(painter.surfaceWindow);
        return { surface.Width(), surface.Height() };
    }
    void Resize(Size size) const
    {
        // Called with each pointer move and again at the end, so an unchanged size must not
        // disturb the window.
        if (size != PresentSize())
            SetWindowPos(painter.surfaceWindow, {}, 0, 0, size.width, size.height,
                SWP_NOMOVE | SWP_NOZORDER | SWP_NOACTIVATE);
    }

    PainterRecord& painter;
    SurfaceEdge const edge;
    // Must stay declared after painter, which it reads, and before inward, which is computed from
    // it.
    Size start = PresentSize();
    Point const inward; // from where it was grabbed: of a button, the corner is its whole right edge
};

}

std::unique_ptr<SurfaceDrag> DragSurfaceEdge(PainterRecord& painter, SurfaceEdge edge, Point pressed)
{
    return std::make_unique<EdgeDrag>(painter, edge, pressed);
}
