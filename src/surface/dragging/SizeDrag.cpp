#include "painted/ObjectPlaces.h"
#include "painted/PainterRecord.h"
#include "platform/windows/Input.h"
#include "platform/windows/Metrics.h"
#include "platform/windows/Windows.h"
#include "surface/dragging/DragFrames.h"
#include "surface/dragging/Drags.h"
#include "surface/dragging/SizeHandles.h"

namespace {

Size SmallestSize(ControlObject const& object)
{
    if (IsLine(object))
        return {};
    return { GetSystemMetrics(SM_CXSIZE) / 2,
        GetSystemMetrics(SM_CYSIZE) / 2 * (IsDropDownList(object) ? 2 : 1) };
}

class SizeDrag final : public SurfaceDrag {
public:
    SizeDrag(PainterRecord& record, HandleHit const& hit, Point at)
        : painter(record)
        , handle(hit.handle)
        , sized(PlaceOnSurface(record, *hit.object))
        , start(sized.place)
        , smallest(SmallestSize(*hit.object))
        , pressed(at)
        , pointer(at)
        , frames(record.surfaceWindow, record.surfaceContainer)
    {
        Rect const surface = GetWindowRect(painter.surfaceWindow);
        ClipCursor(&surface);
        frames.Show({ sized });
    }
    ~SizeDrag() override { ClipCursor(nullptr); }

    // The pointer goes no farther than the object can shrink.
    bool MoveTo(Point surface) override
    {
        auto const [tooNarrow, tooLow] = Lacks(handle.Drag(start, surface - pressed));
        pointer = { tooNarrow ? pointer.x : surface.x, tooLow ? pointer.y : surface.y };
        if (pointer != surface)
            SetCursorPos(MapWindowPoints(painter.surfaceWindow, {}, pointer));
        sized.place = PlaceFor(pointer - pressed);
        frames.Show({ sized });
        return true;
    }

    void Finish() override
    {
        if (sized.place != start)
            PlaceObjects(painter, { sized }, Placing::size);
    }

    std::optional<Rect> Shown() const override { return sized.place; }

private:
    struct Lack {
        bool width, height;
    };
    // What is too small already may grow.
    Lack Lacks(Rect next) const
    {
        if (IsLine(*sized.object))
            return {};
        return { next.Width() < std::min(start.Width(), smallest.width),
            next.Height() < std::min(start.Height(), smallest.height) };
    }

    // The grid catches the edges that are dragged, and no others: a hand that pulls to the right trembles.
    Rect PlaceFor(Point by) const
    {
        if (by == Point {})
            return start;
        Point const corner = handle.CornerOf(start), least = OriginOf(painter, *sized.object->parent);
        Point const wanted { std::max(corner.x + by.x, std::min(corner.x, least.x)),
            std::max(corner.y + by.y, std::min(corner.y, least.y)) };
        auto const& grid = painter.grid;
        Point shift = grid.Snap(wanted) - corner;
        if (grid.on && 2 * std::abs(by.x) < grid.x)
            shift.x = 0;
        if (grid.on && 2 * std::abs(by.y) < grid.y)
            shift.y = 0;
        auto const [tooNarrow, tooLow] = Lacks(handle.Drag(start, shift));
        return handle.Drag(start, { shift.x + (tooNarrow ? grid.x : 0), shift.y + (tooLow ? grid.y : 0) });
    }

    PainterRecord& painter;
    SizeHandle const handle;
    ObjectPlace sized;
    Rect const start;
    Size const smallest;
    Point const pressed;
    Point pointer; // where it was accepted last
    DragFrames const frames;
};

}

std::unique_ptr<SurfaceDrag> DragHandle(PainterRecord& painter, HandleHit const& hit, Point pressed)
{
    return std::make_unique<SizeDrag>(painter, hit, pressed);
}
