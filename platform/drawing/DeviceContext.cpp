/*
 * Holds the state that drawing depends on: callers use coordinates relative to the origin, while
 * the clip region is kept in pixels of the buffer. Functions that take or give rectangles
 * therefore shift them by the origin. The setters return the former value, so that a caller can
 * put it back.
 */
#include "platform/drawing/DeviceContext.h"

#include <cstdlib>
#include <limits>
#include <utility>

DeviceContext::DeviceContext(PixelBuffer& target, Point corner, Region visible)
    : buffer(target)
{
    origin = corner;
    clip = std::move(visible);
}

Rect DeviceContext::Visible() const { return clip.Bounds().Offset(Point {} - origin); }

Pen SelectObject(DeviceContext& context, Pen pen) { return std::exchange(context.pen, pen); }
Brush SelectObject(DeviceContext& context, Brush brush) { return std::exchange(context.brush, brush); }
Font SelectObject(DeviceContext& context, Font font) { return std::exchange(context.font, font); }
int SetROP2(DeviceContext& context, int operation)
{
    return std::exchange(context.rasterOperation, operation);
}
Colour SetTextColor(DeviceContext& context, Colour colour)
{
    return std::exchange(context.textColour, colour);
}
Colour SetBkColor(DeviceContext& context, Colour colour) { return std::exchange(context.backColour, colour); }
int SetBkMode(DeviceContext& context, int mode) { return std::exchange(context.backMode, mode); }

void IntersectClipRect(DeviceContext& context, Rect rect)
{
    context.clip.Intersect(rect.Offset(context.origin));
}

void ExcludeClipRect(DeviceContext& context, Rect rect)
{
    context.clip.Subtract(Region(rect.Offset(context.origin)));
}

bool RectVisible(DeviceContext const& context, Rect rect)
{
    // The visitor runs just for parts inside both the clip and the buffer, so one call of it is
    // enough to prove visibility.
    bool visible = false;
    context.ForEachVisible(rect, [&](Rect) { visible = true; });
    return visible;
}

int MulDiv(int number, int numerator, int denominator)
{
    if (denominator == 0)
        return -1;
    // With 64 bits neither the product of two ints nor the absolute value of the smallest int can
    // overflow.
    std::int64_t const product = std::int64_t { number } * numerator,
                       divisor = std::abs(std::int64_t { denominator });
    // Halves are rounded away from zero: 7 * 1 / 2 gives (7 + 1) / 2 = 4, and -7 gives -4. A
    // result too large for an int becomes -1, which is also a possible true result.
    std::int64_t const rounded = (std::abs(product) + divisor / 2) / divisor;
    bool const negative = (product < 0) != (denominator < 0);
    return rounded > std::numeric_limits<int>::max() ? -1 : static_cast<int>(negative ? -rounded : rounded);
}
