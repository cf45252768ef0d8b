#include "platform/windows/TrackingFrames.h"

#include "platform/windows/Shapes.h"
#include "platform/windows/core/Screen.h"

namespace {

std::vector<TrackingFrame> frames;
Rect area;
bool areDrawn = false;

// Drawn a second time they are gone.
void Draw()
{
    static Pen const pen = CreatePen(PS_SOLID, 1, GetSysColor(COLOR_BTNFACE));
    DeviceContext context(ScreenPixels(), {}, area);
    SetROP2(context, R2_XORPEN);
    SelectObject(context, pen);
    SelectObject(context, GetStockBrush(NULL_BRUSH));
    for (auto const& [place, isLine] : frames) {
        Point const ends[] = { place.TopLeft(), { place.right, place.bottom } };
        if (isLine)
            Polyline(context, ends);
        else
            Rectangle(context, place);
    }
    areDrawn = !areDrawn;
    ReportDrawing(area);
}

}

void ShowTrackingFrames(std::vector<TrackingFrame> next, Rect visible)
{
    LiftTrackingFrames();
    frames = std::move(next);
    area = visible;
}

void LiftTrackingFrames()
{
    if (areDrawn)
        Draw();
}

void LayTrackingFrames()
{
    if (!areDrawn && !frames.empty())
        Draw();
}
