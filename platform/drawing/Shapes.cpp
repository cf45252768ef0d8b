/*
 * Draws shapes and lines with the pen, brush and raster operation of the context. Rectangles,
 * rounded rectangles and ellipses share DrawRoundShape, which splits the shape into an inside for
 * the brush and a border for the pen. Polygons fill their region and then hand the closed outline
 * to Polyline. Polyline covers a region for wide pens and goes dot by dot or line by line with a
 * ThinPen otherwise; LineTo uses it as well, starting from the position that MoveTo or the last
 * LineTo left in the context.
 */
#include "platform/drawing/Shapes.h"

#include "platform/drawing/Ink.h"
#include "platform/drawing/ShapeRegions.h"
#include "platform/drawing/ThinPen.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <tuple>

static void Fill(DeviceContext& context, Region const& region)
{
    Ink(context, context.brush, context.rasterOperation).Cover(context, region);
}

// The pixels of a closed line in the order in which a pen goes round.
static std::vector<Point> WayRound(Region const& line, Point centre)
{
    std::vector<Point> way;
    for (Rect const rect : line.Rects()) {
        for (int y = rect.top; y < rect.bottom; ++y) {
            for (int x = rect.left; x < rect.right; ++x)
                way.push_back({ x, y });
        }
    }
    // Sorts by the angle around the centre, which on a screen with y downwards runs clockwise from
    // the left. Pixels at the same angle go from near to far, so the order does not depend on the
    // sort.
    auto const place = [centre](Point at) {
        Point const from = at - centre;
        return std::tuple(std::atan2(from.y, from.x), std::abs(from.x) + std::abs(from.y));
    };
    std::sort(way.begin(), way.end(), [&](Point a, Point b) { return place(a) < place(b); });
    return way;
}

static void DrawRoundShape(DeviceContext& context, Rect corners, Size corner)
{
    auto const [left, right] = std::minmax(corners.left, corners.right);
    auto const [top, bottom] = std::minmax(corners.top, corners.bottom);
    Rect const rect { left, top, right, bottom };
    PenRecord const pen = PenOf(context.pen);
    int const width = pen.style == PS_NULL ? 0 : pen.width;
    // The border lies across the edge. A pen of width 5 reaches 2 pixels outwards, and the inside
    // begins 3 pixels inwards; with PS_INSIDEFRAME all 5 lie inwards. Without a pen the width is 0
    // and the border comes out empty.
    int const outside = pen.style == PS_INSIDEFRAME ? 0 : width / 2;
    bool const dashed = width == 1 && ThinPen::IsDashed(pen);
    // Dashes are counted from the beginning, wherever that lies.
    Rect const wanted = dashed ? rect : context.Visible().Inflated(1, 1);
    auto const shape = [&](int grown) {
        // The corners grow with the rectangle, so that the inner and outer outlines stay parallel
        // and an ellipse stays an ellipse. A size of zero must stay zero, or plain rectangles
        // would get round corners.
        Size const grownCorner { corner.width + 2 * grown, corner.height + 2 * grown };
        return RoundRegion(rect.Inflated(grown, grown), corner == Size {} ? corner : grownCorner, wanted);
    };
    Region border = shape(outside);
    // WithoutBorder takes rows that were cut off for the outside. The extra pixel around the
    // visible area keeps that false border out of sight.
    Region const inside = width == 1 ? WithoutBorder(border) : shape(outside - width);
    // Brush and pen must not share pixels: with an operation such as R2_XORPEN a pixel covered
    // twice would come out wrong.
    border.Subtract(inside);

    Fill(context, inside);
    if (dashed) {
        ThinPen thinPen(context, pen);
        for (Point const at : WayRound(border, rect.Centre()))
            thinPen.Dot(at);
    } else {
        Ink(pen.colour, context.rasterOperation).Cover(context, border);
    }
}

void Rectangle(DeviceContext& context, Rect rect) { DrawRoundShape(context, rect, {}); }
void RoundRect(DeviceContext& context, Rect rect, Size corner) { DrawRoundShape(context, rect, corner); }
void Ellipse(DeviceContext& context, Rect rect)
{
    // A corner as large as the whole rectangle leaves no straight sides. The sizes are absolute
    // since the corners may be given in any order.
    DrawRoundShape(context, rect, { std::abs(rect.Width()), std::abs(rect.Height()) });
}

void Polygon(DeviceContext& context, std::span<Point const> points)
{
    if (points.empty())
        return;
    Fill(context, PolygonRegion(points, context.Visible()));
    std::vector<Point> closed(points.begin(), points.end());
    // Lines leave out their last point, so going back to the start closes the outline without
    // drawing the first point twice.
    closed.push_back(points.front());
    Polyline(context, closed);
}

void Polyline(DeviceContext& context, std::span<Point const> points)
{
    PenRecord const pen = PenOf(context.pen);
    if (pen.style == PS_NULL)
        return;
    if (pen.width > 1) {
        // The pieces are united before they are drawn, so that the places where they overlap are
        // covered once.
        Region const line = PolylineRegion(points, pen.width, context.Visible());
        Ink(pen.colour, context.rasterOperation).Cover(context, line);
        return;
    }
    ThinPen thinPen(context, pen);
    for (std::size_t i = 1; i < points.size(); ++i)
        thinPen.Line(points[i - 1], points[i]);
}

void MoveTo(DeviceContext& context, Point at) { context.position = at; }

void LineTo(DeviceContext& context, Point at)
{
    Polyline(context, std::array { context.position, at });
    context.position = at;
}
