/*
 * Stretches a rectangle from the pressed point to the pointer and selects by it once the drag is
 * finished. MoveTo stores the latest rectangle in band and frames it, and Finish passes that same
 * rectangle to SelectInRect.
 */
#include "painted/PainterRecord.h"
#include "painted/SelectionChange.h"
#include "platform/windows/Input.h"
#include "platform/windows/Windows.h"
#include "surface/dragging/DragFrames.h"
#include "surface/dragging/Drags.h"

namespace {

class BandDrag final : public SurfaceDrag {
public:
    BandDrag(PainterRecord& record, Point pressed)
        : painter(record)
        , anchor(pressed)
        , frames(record.surfaceWindow, record.surfaceContainer)
    {
        // ClipCursor takes screen coordinates, as GetWindowRect gives them. The destructor frees
        // the pointer again, however the drag ends.
        Rect const surface = GetWindowRect(painter.surfaceWindow);
        ClipCursor(&surface);
    }
    ~BandDrag() override { ClipCursor(nullptr); }

    bool MoveTo(Point surface) override
    {
        // Sorted, so that a drag up or to the left works too: from x 50 to x 20 gives left 20 and
        // right 50.
        auto const [left, right] = std::minmax(anchor.x, surface.x);
        auto const [top, bottom] = std::minmax(anchor.y, surface.y);
        band = { left, top, right, bottom };
        frames.Show(band);
        return true;
    }

    void Finish() override { SelectInRect(painter, band); }

private:
    PainterRecord& painter;
    Point const anchor;
    Rect band;
    DragFrames const frames;
};

}

std::unique_ptr<SurfaceDrag> DragBand(PainterRecord& painter, Point pressed)
{
    return std::make_unique<BandDrag>(painter, pressed);
}
