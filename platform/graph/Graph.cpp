/*
 * Turns a graph record and its data into a picture: automatic sizes and colours are settled, the
 * data arranged, and both handed with a canvas to the layout. Finding the range of an axis runs
 * the same drawing on a buffer of one pixel, so that the answer agrees with what a real drawing of
 * that size shows.
 */
#include "platform/graph/Graph.h"

#include "platform/drawing/Drawing.h"
#include "platform/graph/GraphLayout.h"
#include "platform/graph/Plot.h"
#include "platform/runtime/controls/ControlPainting.h"

int gsGraphAutoTextSize(GraphRecord const&, Size size, GraphText text)
{
    // For 640 by 480 this gives 480 / 16 = 30, and 45 for the title; for 200 by 100 the 6 is
    // raised to 8.
    int const usual = std::clamp(std::min(size.width * 3 / 4, size.height) / 16, 8, 40);
    return -(text == GraphText::title ? usual * 3 / 2 : usual);
}

// Sizes that follow the graph, and colours that follow the texts of the whole.
static GraphRecord Settled(GraphRecord record, Size size)
{
    for (int i = static_cast<int>(GraphText::title); i <= static_cast<int>(GraphText::pie); ++i) {
        GraphTextBlock& text = record.Text(static_cast<GraphText>(i));
        if (text.autoSize)
            text.font.height = gsGraphAutoTextSize(record, size, static_cast<GraphText>(i));
        if (text.textColor == WindowTextColour)
            text.textColor = record.textColor;
    }
    return record;
}

int gsGraphTitleWidth(GraphRecord const& record, Size size)
{
    // The 8 pixels that the layout keeps free on either side.
    constexpr int margins = 16;
    return record.title.empty()
        ? 0
        : TextSize(Settled(record, size).Text(GraphText::title), record.title).width + margins;
}

static SeenRanges Draw(
    DeviceContext& context, Rect area, GraphRecord const& given, GraphData const& givenData)
{
    // The code below reaches for three axes and several texts, so a record without them draws
    // nothing and has no ranges.
    if (area.IsEmpty() || given.axes.size() < 3 || given.texts.size() < 3)
        return {};
    SavedContext const saved(context);
    IntersectClipRect(context, area);
    if (given.backColor != TransparentColour)
        FillRect(context, area, PatternBrush(0, given.backColor));
    GraphRecord const record = Settled(given, area.GetSize());
    GraphData const data = Arranged(givenData, record);
    // The canvas copies the clip when it is made, so it has to come after IntersectClipRect.
    Canvas canvas(context, area);
    SeenRanges const ranges = DrawAll(canvas, area, record, data);
    if (record.focusRectangle)
        DrawFocusRect(context, area.Inflated(-2, -2));
    return ranges;
}

void gsDrawGraph(DeviceContext& context, Rect area, GraphRecord const& record, GraphData const& data)
{
    Draw(context, area, record, data);
}

// It depends on the room that all the texts leave.
std::optional<AxisRange> gsGraphSeenRange(GraphRecord const& record, Size size, GraphAxis axis)
{
    PixelBuffer pixel({ 1, 1 }); // the rest of the drawing is clipped
    // The layout still works with the full size, as only the clip is small.
    DeviceContext context(pixel, {}, Rect { 0, 0, 1, 1 });
    SeenRanges const ranges = Draw(context, { 0, 0, size.width, size.height }, record, gsSampleData(record));
    return axis == GraphAxis::values  ? ranges.values
        : axis == GraphAxis::category ? ranges.categories
                                      : std::nullopt;
}
