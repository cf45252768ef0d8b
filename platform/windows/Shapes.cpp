/*
 * Draws lines and filled shapes with the pen and brush of a device context. Rectangle, RoundRect
 * and Ellipse differ only in the corner size they hand to DrawRoundShape; lines and polygon
 * outlines go through Stroke. Areas are worked out as regions of pixel rows and then covered with
 * ink, while dashed or slanting lines of one pixel are set dot by dot by a ThinPen. MoveTo and
 * LineTo share the position kept in the context.
 */
#include "platform/windows/Shapes.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <optional>
#include <string_view>
#include <tuple>

#include "platform/windows/Ink.h"

// A pen of one pixel that goes from point to point. Dashes run on across the corners.
class ThinPen {
public:
    ThinPen(DeviceContext& target, PenRecord const& pen)
        : context(target)
        , visible(target.Visible())
        , ink(pen.colour, target.rasterOperation)
        , dashes(patterns[static_cast<std::size_t>(pen.style) % patterns.size()])
    {
        // Only opaque mode has ink for the gaps; otherwise they leave the picture as it is.
        if (context.backMode == OPAQUE)
            gapInk.emplace(context.backColour, context.rasterOperation);
    }

    // Steps along the longer axis and rounds the other: (0, 0) to (4, 2) gives (0, 0), (1, 1), (2,
    // 1) and (3, 2). The next line begins on the point left out, so a joint is inked once, which
    // matters when the raster operation mixes with what is there.
    void Line(Point from, Point to) // without the last point
    {
        Point const way = to - from;
        int const steps = std::max(std::abs(way.x), std::abs(way.y));
        // A pattern of one character needs no counting, so one rectangle will do. PS_NULL has such
        // a pattern too; callers must sort it out beforehand.
        if (steps > 0 && dashes.size() == 1 && (way.x == 0 || way.y == 0)) {
            ink.Cover(context, StraightLine(from, to));
            return;
        }
        for (int i = 0; i < steps; ++i) {
            double const part = static_cast<double>(i) / steps;
            Dot(from
                + Point { static_cast<int>(std::lround(way.x * part)),
                    static_cast<int>(std::lround(way.y * part)) });
        }
    }

    void Dot(Point at)
    {
        // Hidden dots count as well, so the dashes do not shift with what is visible.
        bool const gap = dashes[travelled++ % dashes.size()] == ' ';
        if (!visible.Contains(at))
            return;
        if (!gap)
            ink.Cover(context, RectAt(at, { 1, 1 }));
        else if (gapInk)
            gapInk->Cover(context, RectAt(at, { 1, 1 }));
    }

private:
    // By pen style
    static constexpr std::array<std::string_view, 7> patterns {
        "-",
        "------------    ",
        "--  ",
        "---------   ---   ",
        "---------   ---   ---   ",
        " ",
        "-",
    };

    static Rect StraightLine(Point from, Point to)
    {
        Point const before { from.x > to.x, from.y > to.y }; // backwards, the last point is the first pixel
        auto const [left, right] = std::minmax(from.x, to.x);
        auto const [top, bottom] = std::minmax(from.y, to.y);
        // From x = 5 to x = 2 the pixels are 5, 4 and 3: the rectangle from 2 to 5 moves right by
        // one.
        return Rect { left, top, right + (left == right), bottom + (top == bottom) }.Offset(before);
    }

    DeviceContext& context;
    Rect visible;
    Ink ink;
    std::optional<Ink> gapInk;
    std::string_view dashes;
    std::size_t travelled = 0;
};

struct Vertex {
    double x, y;
};

// The pixels whose centres lie inside. Where outlines cross, inside and outside take turns.
static Region PolygonRegion(std::span<Vertex const> vertices, Rect visible)
{
    std::vector<Rect> rows;
    std::vector<double> crossings;
    for (int y = visible.top; y < visible.bottom; ++y) {
        double const middle = y + 0.5;
        crossings.clear();
        for (std::size_t i = 0; i < vertices.size(); ++i) {
            Vertex const a = vertices[i], b = vertices[(i + 1) % vertices.size()];
            // An end exactly on the middle counts as above it, so an outline passing through a
            // corner there is met once. Level edges never pass the test, which keeps the division
            // from being one by zero.
            if ((a.y <= middle) != (b.y <= middle))
                crossings.push_back(a.x + (middle - a.y) * (b.x - a.x) / (b.y - a.y));
        }
        std::sort(crossings.begin(), crossings.end());
        // A crossing at 2.5 gives pixel 2, one at 2.6 gives pixel 3. Both ends round alike, so
        // areas that share an edge neither overlap nor leave a gap.
        auto const firstPixel = [](double x) { return static_cast<int>(std::ceil(x - 0.5)); };
        for (std::size_t i = 0; i + 1 < crossings.size(); i += 2)
            rows.push_back({ firstPixel(crossings[i]), y, firstPixel(crossings[i + 1]), y + 1 });
    }
    return Region(rows);
}

// A rectangle whose corners are quarters of an ellipse of the size `corner`.
static Region RoundRegion(Rect rect, Size corner, Rect visible)
{
    corner = { std::min(corner.width, rect.Width()), std::min(corner.height, rect.Height()) };
    // A corner without size means a plain rectangle, and must not reach the division by its height
    // below.
    if (corner.width <= 0 || corner.height <= 0)
        return rect;
    std::vector<Rect> rows;
    for (int y = std::max(rect.top, visible.top); y < std::min(rect.bottom, visible.bottom); ++y) {
        // Measured at the middle of the row, from the nearer edge. For a circle of 10 pixels the
        // first row has 0.5 here, a height of 0.9 and an inset of 3, which leaves 4 pixels.
        double const fromEdge = std::min(y - rect.top, rect.bottom - 1 - y) + 0.5;
        double const height = std::max(0.0, 1 - 2 * fromEdge / corner.height); // above the ellipse's middle
        int const inset
            = static_cast<int>(std::lround(corner.width * (1 - std::sqrt(1 - height * height)) / 2));
        rows.push_back({ rect.left + inset, y, rect.right - inset, y + 1 });
    }
    return Region(rows);
}

// Without the pixels on its border: what remains of the region is framed by a closed line of one pixel.
static Region WithoutBorder(Region const& region)
{
    Region inside = region;
    // A pixel stays only if its four direct neighbours belong to the region too; of a square of 3
    // by 3 the centre remains.
    for (Point const side : { Point { -1, 0 }, Point { 1, 0 }, Point { 0, -1 }, Point { 0, 1 } }) {
        Region moved = region;
        moved.Offset(side);
        inside.Intersect(moved);
    }
    return inside;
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
    // Sorted by angle, the way starts at the left and goes over the top, the right and the bottom.
    // Pixels at the same angle go from the centre outwards.
    auto const place = [centre](Point at) {
        Point const from = at - centre;
        return std::tuple(std::atan2(from.y, from.x), std::abs(from.x) + std::abs(from.y));
    };
    std::sort(way.begin(), way.end(), [&](Point a, Point b) { return place(a) < place(b); });
    return way;
}

static void DrawRoundShape(DeviceContext& context, Rect rect, Size corner)
{
    PenRecord const pen = PenOf(context.pen);
    int const width = pen.style == PS_NULL ? 0 : pen.width;
    // How far the border reaches beyond the rectangle: a pen of 5 has 2 pixels outside and 3
    // within.
    int const outside = pen.style == PS_INSIDEFRAME ? 0 : width / 2;
    // One pixel more on each side, or WithoutBorder would take the edge of the visible part for a
    // border.
    Rect const visible = context.Visible().Inflated(1, 1);
    bool const sharp = corner == Size {};
    auto const shape = [&](int grown) {
        // The corners grow with the rectangle so that the border keeps its width in the curves.
        // Sharp ones must stay without size, or a wide pen would round them.
        Size const grownCorner { corner.width + 2 * grown, corner.height + 2 * grown };
        return RoundRegion(rect.Inflated(grown, grown), sharp ? corner : grownCorner, visible);
    };
    Region border = shape(outside);
    Region const inside = width == 1 ? WithoutBorder(border) : shape(outside - width);
    // Border and inside share no pixel, so brush and pen do not mix under a raster operation.
    // Without a pen both shapes are equal and the border is empty.
    border.Subtract(inside);

    Ink(context, context.brush, context.rasterOperation).Cover(context, inside);
    if (width == 1 && pen.style != PS_SOLID) {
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
    DrawRoundShape(context, rect, { rect.Width(), rect.Height() });
}

// A disc at both ends and a slanted rectangle between them, which gives round ends and joints.
static Region ThickSegment(Point from, Point to, int width, Rect visible)
{
    auto const end = [&](Point at) {
        return RoundRegion(
            RectAt(at - Point { width / 2, width / 2 }, { width, width }), { width, width }, visible);
    };
    Region region = end(from);
    region.Add(end(to));
    Point const way = to - from;
    // Both points may be the same; then the disc is all there is, and nothing is divided by zero.
    if (double const length = std::hypot(way.x, way.y); length > 0) {
        // Half the width, at right angles to the way. For a level line and width 4 this is 2 up
        // and 2 down.
        double const across = -way.y * width / length / 2, down = way.x * width / length / 2;
        auto const corner = [](Point at, double dx, double dy) {
            return Vertex { at.x + 0.5 + dx, at.y + 0.5 + dy };
        };
        region.Add(PolygonRegion(std::array { corner(from, across, down), corner(to, across, down),
                                     corner(to, -across, -down), corner(from, -across, -down) },
            visible));
    }
    return region;
}

static void Stroke(DeviceContext& context, std::span<Point const> points)
{
    PenRecord const pen = PenOf(context.pen);
    if (pen.style == PS_NULL || points.empty())
        return;
    if (pen.width == 1) {
        // One pen for all lines, so that the dashes run on from one to the next.
        ThinPen thinPen(context, pen);
        for (std::size_t i = 1; i < points.size(); ++i)
            thinPen.Line(points[i - 1], points[i]);
        return;
    }
    // Collected first and inked once, since the segments overlap at their joints.
    Region line;
    for (std::size_t i = 1; i < points.size(); ++i)
        line.Add(ThickSegment(points[i - 1], points[i], pen.width, context.Visible()));
    Ink(pen.colour, context.rasterOperation).Cover(context, line);
}

void Polyline(DeviceContext& context, std::span<Point const> points) { Stroke(context, points); }

void Polygon(DeviceContext& context, std::span<Point const> points)
{
    if (points.empty())
        return;
    // Half a pixel more puts the corners on pixel centres, where the outline runs.
    std::vector<Vertex> vertices;
    for (Point const at : points)
        vertices.push_back({ at.x + 0.5, at.y + 0.5 });
    Ink(context, context.brush, context.rasterOperation)
        .Cover(context, PolygonRegion(vertices, context.Visible()));
    // Back to the first point, so the outline closes. It is drawn after the filling and lies over
    // it.
    std::vector<Point> closed(points.begin(), points.end());
    closed.push_back(points.front());
    Stroke(context, closed);
}

void MoveTo(DeviceContext& context, Point at) { context.position = at; }

void LineTo(DeviceContext& context, Point at)
{
    // A pen of one pixel leaves out the point `at`; a following LineTo begins with it.
    Stroke(context, std::array { context.position, at });
    context.position = at;
}
