/*
 * Frames the area between the pressed point and the pointer, and selects by that area at the end.
 * Each MoveTo replaces the band, so Finish works with the last one shown; a drag given up before
 * that leaves the selection untouched.
 */
#include "painted/PainterRecord.h"
#include "painted/SelectionChange.h"
#include "platform/windows/Input.h"
#include "platform/windows/Windows.h"
#include "surface/dragging/DragFrames.h"
#include "surface/dragging/Drags.h"

namespace {

class RubberBand final : public SurfaceDrag {
public:
    RubberBand(PainterRecord& record, Point pressed)
        : painter(record)
        , anchor(pressed)
        , frames(record.surfaceWindow, record.surfaceContainer)
    {
        // The pointer cannot leave the surface window while this object lives, and destruction
        // lifts the limit even when Finish was never called.
        Rect const surface = GetWindowRect(painter.surfaceWindow);
        ClipCursor(&surface);
    }
    ~RubberBand() override { ClipCursor(nullptr); }

    bool MoveTo(Point surface) override
    {
        // Either corner may be the pressed one: from y 80 up to y 30 gives top 30 and bottom 80.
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
    return std::make_unique<RubberBand>(painter, pressed);
}
