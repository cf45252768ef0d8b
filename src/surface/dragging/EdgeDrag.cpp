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
    EdgeDrag(PainterRecord& record, SurfaceEdge grabbed)
        : painter(record)
        , edge(grabbed)
    {
    }
    ~EdgeDrag() override { Resize(start); }

    bool MoveTo(Point surface) override
    {
        Size size = start;
        if (edge != SurfaceEdge::bottom)
            size.width = std::clamp(surface.x, GetSystemMetrics(SM_CXSIZE), mostPixels);
        if (edge != SurfaceEdge::right)
            size.height = std::clamp(surface.y, GetSystemMetrics(SM_CYSIZE), mostPixels);
        Resize(size);
        painter.ResetStatusLine();
        return true;
    }

    void Finish() override
    {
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
        if (size != PresentSize())
            SetWindowPos(painter.surfaceWindow, {}, 0, 0, size.width, size.height,
                SWP_NOMOVE | SWP_NOZORDER | SWP_NOACTIVATE);
    }

    PainterRecord& painter;
    SurfaceEdge const edge;
    Size start = PresentSize();
};

}

std::unique_ptr<SurfaceDrag> DragSurfaceEdge(PainterRecord& painter, SurfaceEdge edge)
{
    return std::make_unique<EdgeDrag>(painter, edge);
}
