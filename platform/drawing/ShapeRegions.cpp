/*
 * Turns shapes into regions by working out, for each pixel row, where the shape begins and ends.
 * Polygons go from pixels to vertices at the pixel centres, and then to pairs of crossings in each
 * row. Thick lines are put together from such polygons and from a disc at each point. Only rows
 * between the top and bottom of `visible` are worked out, which keeps large shapes cheap.
 */
#include "platform/drawing/ShapeRegions.h"

#include <algorithm>
#include <cmath>

Region RoundRegion(Rect rect, Size corner, Rect visible)
{
    corner = { std::min(corner.width, rect.Width()), std::min(corner.height, rect.Height()) };
    // Without a rounded corner the rectangle itself is the answer, and the division by
    // corner.height below is never by zero.
    if (corner.width <= 0 || corner.height <= 0)
        return rect;
    std::vector<Rect> rows;
    for (int y = std::max(rect.top, visible.top); y < std::min(rect.bottom, visible.bottom); ++y) {
        // Measured from the middle of the row to the nearer edge. For a corner of 4 by 4, the
        // first row has fromEdge 0.5, height 0.75 and inset 1; the second has 1.5, 0.25 and inset
        // 0.
        double const fromEdge = std::min(y - rect.top, rect.bottom - 1 - y) + 0.5;
        double const height = std::max(0.0, 1 - 2 * fromEdge / corner.height); // above the ellipse's middle
        int const inset
            = static_cast<int>(std::lround(corner.width * (1 - std::sqrt(1 - height * height)) / 2));
        rows.push_back({ rect.left + inset, y, rect.right - inset, y + 1 });
    }
    return Region(rows);
}

struct Vertex {
    double x, y;
};

// The pixels whose centres lie inside
static Region PolygonRegion(std::span<Vertex const> vertices, Rect visible)
{
    std::vector<Rect> rows;
    std::vector<double> crossings;
    for (int y = visible.top; y < visible.bottom; ++y) {
        double const middle = y + 0.5;
        crossings.clear();
        for (std::size_t i = 0; i < vertices.size(); ++i) {
            Vertex const a = vertices[i], b = vertices[(i + 1) % vertices.size()];
            // One end counts as above and the other as below, so a vertex exactly on the middle is
            // not counted twice where an outline passes through it. Level edges never cross, which
            // also keeps b.y - a.y from being zero.
            if ((a.y <= middle) != (b.y <= middle))
                crossings.push_back(a.x + (middle - a.y) * (b.x - a.x) / (b.y - a.y));
        }
        std::sort(crossings.begin(), crossings.end());
        // A crossing at 2.5, the centre of pixel 2, gives 2: as a left border it takes the pixel
        // in, as a right border it leaves it out. Shapes that share an edge therefore do not share
        // pixels.
        auto const firstPixel = [](double x) { return static_cast<int>(std::ceil(x - 0.5)); };
        for (std::size_t i = 0; i + 1 < crossings.size(); i += 2)
            rows.push_back({ firstPixel(crossings[i]), y, firstPixel(crossings[i + 1]), y + 1 });
    }
    return Region(rows);
}

static Vertex CentreOf(Point pixel) { return { pixel.x + 0.5, pixel.y + 0.5 }; }

Region PolygonRegion(std::span<Point const> points, Rect visible)
{
    std::vector<Vertex> vertices;
    std::transform(points.begin(), points.end(), std::back_inserter(vertices), CentreOf);
    return PolygonRegion(vertices, visible);
}

static Region ThickLine(Point from, Point to, int width, Rect visible)
{
    Point const way = to - from;
    double const length = std::hypot(way.x, way.y);
    if (length == 0)
        return {};
    Vertex const a = CentreOf(from), b = CentreOf(to);
    // Dividing by the length makes the sideways step half the width long: for width 4 and a way of
    // (10, 0), half is 0.2 and dy is 2.
    double const half = width / length / 2;
    double const dx = -way.y * half, dy = way.x * half; // from the middle to one side
    Vertex const corners[]
        = { { a.x + dx, a.y + dy }, { b.x + dx, b.y + dy }, { b.x - dx, b.y - dy }, { a.x - dx, a.y - dy } };
    return PolygonRegion(corners, visible);
}

Region PolylineRegion(std::span<Point const> points, int width, Rect visible)
{
    Region region;
    for (std::size_t i = 0; i < points.size(); ++i) {
        // The disc rounds the ends and fills the wedge between two lines that meet at an angle. A
        // single point still gives a dot.
        Rect const end = RectAt(points[i] - Point { width / 2, width / 2 }, { width, width });
        region.Add(RoundRegion(end, { width, width }, visible));
        if (i > 0)
            region.Add(ThickLine(points[i - 1], points[i], width, visible));
    }
    return region;
}

Region WithoutBorder(Region const& region)
{
    // A pixel stays only if its four direct neighbours belong to the region too: a square of 3 by
    // 3 keeps just its centre.
    Region inside = region;
    for (Point const side : { Point { -1, 0 }, Point { 1, 0 }, Point { 0, -1 }, Point { 0, 1 } }) {
        Region moved = region;
        moved.Offset(side);
        inside.Intersect(moved);
    }
    return inside;
}
