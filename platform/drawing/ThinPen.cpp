/*
 * Draws lines one pixel wide, solid or dashed. Line cuts a way into single pixels for Dot, which
 * picks the ink from the dash pattern by the number of dots so far; that count lives as long as
 * the pen, so one ThinPen has to draw a whole outline for its dashes to run on.
 */
#include "platform/drawing/ThinPen.h"

#include <algorithm>
#include <cmath>

static std::string_view DashesOf(PenRecord const& pen)
{
    switch (pen.style) {
    case PS_DASH:
        return "------------    ";
    case PS_DOT:
        return "--  ";
    case PS_DASHDOT:
        return "---------   ---   ";
    case PS_DASHDOTDOT:
        return "---------   ---   ---   ";
    // A pattern of one character means a solid line; IsDashed and the shortcut in Line go by its
    // length.
    default:
        return "-";
    }
}

ThinPen::ThinPen(DeviceContext& target, PenRecord const& pen)
    : context(target)
    , visible(target.Visible())
    , ink(pen.colour, target.rasterOperation)
    , dashes(DashesOf(pen))
{
    if (context.backMode == OPAQUE)
        gapInk.emplace(context.backColour, context.rasterOperation);
}

bool ThinPen::IsDashed(PenRecord const& pen) { return DashesOf(pen).size() > 1; }

// The pixels of a line across or down, from the first to the one before the last.
static Rect StraightLine(Point from, Point to)
{
    auto const [left, right] = std::minmax(from.x, to.x);
    auto const [top, bottom] = std::minmax(from.y, to.y);
    Point const backwards { from.x > to.x, from.y > to.y };
    // From x = 5 to x = 2 the rectangle covers 2 to 4. Moved by one it covers 3 to 5, which has
    // the first point and leaves out the last.
    return Rect { left, top, right + (left == right), bottom + (top == bottom) }.Offset(backwards);
}

void ThinPen::Line(Point from, Point to)
{
    Point const way = to - from;
    // One dot for each step along the longer direction, so neighbouring dots touch and the line
    // has no holes.
    int const steps = std::max(std::abs(way.x), std::abs(way.y));
    if (steps == 0)
        return;
    if (dashes.size() == 1 && (way.x == 0 || way.y == 0)) {
        ink.Cover(context, StraightLine(from, to));
        return;
    }
    auto const part = [steps](int whole, int step) {
        return static_cast<int>(std::lround(static_cast<double>(whole) * step / steps));
    };
    for (int i = 0; i < steps; ++i)
        Dot(from + Point { part(way.x, i), part(way.y, i) });
}

void ThinPen::Dot(Point at)
{
    // Counted before the test for visibility, or the dashes would shift with the part that is
    // being drawn.
    bool const gap = dashes[travelled++ % dashes.size()] == ' ';
    if (!visible.Contains(at))
        return;
    if (!gap)
        ink.Cover(context, RectAt(at, { 1, 1 }));
    else if (gapInk)
        gapInk->Cover(context, RectAt(at, { 1, 1 }));
}
