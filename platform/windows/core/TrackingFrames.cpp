/*
 * Draws passing frames and lines straight into the screen's pixels with XOR, so that drawing the
 * same again removes them. `areDrawn` tells whether they are in the pixels now. They have to be
 * lifted before the pixels below them, the list or the area change. ShowTrackingFrames does so and
 * stores the new set, which appears with the next LayTrackingFrames.
 */
#include "platform/windows/TrackingFrames.h"

#include "platform/drawing/Ink.h"
#include "platform/drawing/Shapes.h"
#include "platform/windows/core/Screen.h"

namespace {

std::vector<TrackingFrame> frames;
Rect area;
bool areDrawn = false;

// There may be thousands of them: the general drawing of shapes would take twice as long.
void CoverEdges(DeviceContext& context, Ink const& ink, Rect place)
{
    // So small a frame has no inside. At a width of 1 its left and right edges would be the same
    // pixels and cancel each other out.
    if (place.Width() < 3 || place.Height() < 3)
        return ink.Cover(context, place);
    ink.Cover(context, { place.left, place.top, place.right, place.top + 1 });
    ink.Cover(context, { place.left, place.bottom - 1, place.right, place.bottom });
    // The sides leave out the corners, which would vanish if covered twice. A frame of 5 by 4 gets
    // 5 + 5 + 2 + 2 = 14 pixels, each of them once.
    ink.Cover(context, { place.left, place.top + 1, place.left + 1, place.bottom - 1 });
    ink.Cover(context, { place.right - 1, place.top + 1, place.right, place.bottom - 1 });
}

// Drawn a second time they are gone.
void Draw()
{
    Colour const colour = GetSysColor(COLOR_BTNFACE);
    // Pen and ink are made once, so that lifting uses the very colour with which the frames were
    // laid, even if the system colour changes between.
    static Pen const pen = CreatePen(PS_SOLID, 1, colour);
    static Ink const ink(colour, R2_XORPEN);
    DeviceContext context(ScreenPixels(), {}, area);
    SetROP2(context, R2_XORPEN);
    SelectObject(context, pen);
    for (auto const& [place, isLine] : frames) {
        Point const ends[] = { place.TopLeft(), { place.right, place.bottom } };
        if (isLine)
            Polyline(context, ends);
        else
            CoverEdges(context, ink, place);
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
