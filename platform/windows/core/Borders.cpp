/*
 * Paints the frame of a window from the outside inwards, where each part that the styles ask for
 * shrinks the rectangle left to the next.
 */
#include "platform/windows/core/Borders.h"

#include "platform/windows/Metrics.h"

// Gives the box that throws it.
static Rect DrawShadow(DeviceContext& context, Rect all)
{
    // With a width of 2, a place of 0, 0, 10, 10 gives the box 0, 0, 8, 8. The shadow begins 2
    // further along, and the two corners left over get the face colour.
    constexpr int width = boxShadowWidth;
    Rect const box { all.left, all.top, all.right - width, all.bottom - width };
    FillRect(context, { box.right, all.top, all.right, all.top + width }, GetSysColorBrush(COLOR_BTNFACE));
    FillRect(
        context, { all.left, box.bottom, all.left + width, all.bottom }, GetSysColorBrush(COLOR_BTNFACE));
    FillRect(
        context, { box.right, all.top + width, all.right, all.bottom }, GetSysColorBrush(COLOR_BTNSHADOW));
    FillRect(
        context, { all.left + width, box.bottom, box.right, all.bottom }, GetSysColorBrush(COLOR_BTNSHADOW));
    return box;
}

Rect DrawBorder(DeviceContext& context, Rect place, Style style, Style exStyle)
{
    int const border = FrameOf(style & (WS_THICKFRAME | WS_CAPTION), 0, false).left;
    if (exStyle & WS_EX_SHADOWBOX)
        place = DrawShadow(context, place);
    if (border > 1) {
        Rect inside = DrawEdge(context, place, EDGE_RAISED, BF_RECT);
        // The raised edge counts as two, so a border of 4 gets two more rings.
        for (int width = 2; width < border; ++width, inside = inside.Inflated(-1, -1))
            FrameRect(context, inside, GetSysColorBrush(COLOR_BTNFACE));
    } else if (border == 1) {
        FrameRect(context, place, GetSysColorBrush(COLOR_WINDOWFRAME));
    }
    Rect inside = place.Inflated(-border, -border);
    // The line is taken off the bottom first, so a sunken edge ends above it.
    if (exStyle & WS_EX_UNDERLINE) {
        int const line = inside.bottom - GetSystemMetrics(SM_CYBORDER);
        FillRect(
            context, { inside.left, line, inside.right, inside.bottom }, GetSysColorBrush(COLOR_WINDOWFRAME));
        inside.bottom = line;
    }
    return exStyle & WS_EX_CLIENTEDGE ? DrawEdge(context, inside, EDGE_SUNKEN, BF_RECT) : inside;
}
