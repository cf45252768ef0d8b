#include "platform/runtime/TypeCodes.h"
#include "platform/windows/Input.h"
#include "platform/windows/Metrics.h"
#include "platform/windows/Windows.h"
#include "surface/ObjectPlaces.h"
#include "surface/PainterRecord.h"
#include "surface/dragging/DragFrames.h"
#include "surface/dragging/Drags.h"
#include "surface/dragging/Handles.h"

namespace {

Size SmallestSize(ControlObject const& object)
{
    if (IsLine(object))
        return {};
    bool const isDropDown = object.GetTypeCode() == SystemType::DropDownListBox
        || object.GetTypeCode() == SystemType::DropDownPictureListBox;
    return { GetSystemMetrics(SM_CXSIZE) / 2, GetSystemMetrics(SM_CYSIZE) / 2 * (isDropDown ? 2 : 1) };
}

// What is too small already may grow.
bool IsTooSmall(int length, int next, int smallest) { return next < length && next < smallest; }

class SizeDrag final : public SurfaceDrag {
public:
    SizeDrag(PainterRecord& record, HandleHit const& hit, Point pressed)
        : painter(record)
        , handle(hit.handle)
        , sized(PlaceOnSurface(record, *hit.object))
        , smallest(SmallestSize(*hit.object))
        , anchor(pressed)
        , frames(record.surfaceWindow, record.surfaceContainer)
    {
        Rect const surface = GetWindowRect(painter.surfaceWindow);
        ClipCursor(&surface);
        frames.Show({ sized });
    }
    ~SizeDrag() override { ClipCursor(nullptr); }

    bool MoveTo(Point surface) override
    {
        Point const by = Allowed(surface - anchor);
        anchor = anchor + by;
        if (anchor != surface)
            SetCursorPos(MapWindowPoints(painter.surfaceWindow, {}, anchor));
        if (by == Point {})
            return true;
        auto const [snapped, shift] = painter.grid.Snap(
            handle.Drag(sized.place, by), LayoutGrid::Change::size, IsLine(*sized.object));
        sized.place = { std::max(snapped.left, 0), std::max(snapped.top, 0), snapped.right, snapped.bottom };
        anchor = anchor + shift;
        frames.Show({ sized });
        return true;
    }

    void Finish() override { PlaceObjects(painter, { sized }, Placing::size); }

    Rect Shown() const override { return sized.place; }

private:
    Point Allowed(Point by) const
    {
        if (IsLine(*sized.object))
            return by;
        Rect const next = handle.Drag(sized.place, by);
        return { IsTooSmall(sized.place.Width(), next.Width(), smallest.width) ? 0 : by.x,
            IsTooSmall(sized.place.Height(), next.Height(), smallest.height) ? 0 : by.y };
    }

    PainterRecord& painter;
    SizeHandle const handle;
    ObjectPlace sized;
    Size const smallest;
    Point anchor;
    DragFrames const frames;
};

}

std::unique_ptr<SurfaceDrag> DragHandle(PainterRecord& painter, HandleHit const& hit, Point pressed)
{
    return std::make_unique<SizeDrag>(painter, hit, pressed);
}
