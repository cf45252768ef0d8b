/*
 * Sizes a band by dragging its bar. While the pointer moves, only a frame is shown and the wanted
 * height remembered; the band itself is changed in Finish, as one undo step, and a drag that ends
 * without it changes nothing.
 */
#include "painted/BandPlaces.h"
#include "painted/PainterRecord.h"
#include "platform/catalogue/PropertyWords.h"
#include "platform/development/ServiceRegistry.h"
#include "platform/development/UndoManager.h"
#include "platform/runtime/controls/AttributeBlock.h"
#include "platform/values/Units.h"
#include "platform/windows/Resources.h"
#include "resources/TextIds.h"
#include "surface/dragging/DragFrames.h"
#include "surface/dragging/Drags.h"

namespace {

// A frame of the bar follows the pointer.
class BandHeightDrag final : public SurfaceDrag {
public:
    BandHeightDrag(PainterRecord& record, ControlObject& object, Point at)
        : painter(record)
        , band(object)
        , pressed(at)
        , frames(record.surfaceWindow, record.surfaceContainer)
    {
    }

    bool MoveTo(Point surface) override
    {
        int const rows = RowsOfBand(band);
        // Each row of the band takes an equal share of the way. With 3 rows, 10 pixels down make
        // the height 3 larger, and the frame moves 9 pixels, to where the bar will be.
        height = std::clamp(start + (surface.y - pressed.y) / rows, 0, mostPixels);
        frames.Show(BarOfBand(band).Offset({ 0, (height - start) * rows }));
        return true;
    }

    void Finish() override
    {
        if (height == start)
            return;
        OwnUndoStep const step(
            painter.services.GetService<UndoManager>(), LoadString(TextId::SizeOrMoveStep));
        band.SetPropertyLong(Property::Height, vmConvertUnits(height, UnitCode::PixelsToUnitsDown));
    }

private:
    PainterRecord& painter;
    ControlObject& band;
    Point const pressed;
    // Read from band, and read in turn by height, so these three must stay declared in this order.
    int const start = band.GetAttributes().height;
    int height = start;
    DragFrames const frames;
};

}

std::unique_ptr<SurfaceDrag> DragBandHeight(PainterRecord& painter, ControlObject& band, Point pressed)
{
    return std::make_unique<BandHeightDrag>(painter, band, pressed);
}
