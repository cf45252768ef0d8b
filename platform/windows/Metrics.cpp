/*
 * Answers how large the standard parts of windows are and computes frames and positions from that.
 * GetSystemMetrics reads a fixed table, FrameOf adds up its values for a given style, and
 * AdjustWindowRect grows a client area by that frame. Inside and InReach move a rectangle without
 * changing its size.
 */
#include "platform/windows/Metrics.h"

#include "platform/Log.h"
#include "platform/windows/Windows.h"

#include <algorithm>
#include <cstdlib>
#include <utility>

static constexpr std::pair<int, int> metrics[] = {
    { SM_CXSCREEN, 1024 },
    { SM_CYSCREEN, 768 },
    { SM_CXVSCROLL, 16 },
    { SM_CYHSCROLL, 16 },
    { SM_CYCAPTION, 19 },
    { SM_CXBORDER, 1 },
    { SM_CYBORDER, 1 },
    { SM_CXDLGFRAME, 1 },
    { SM_CYDLGFRAME, 1 },
    { SM_CYVTHUMB, 16 },
    { SM_CXHTHUMB, 16 },
    { SM_CXICON, 32 },
    { SM_CYICON, 32 },
    { SM_CYMENU, 19 },
    { SM_CYVSCROLL, 16 },
    { SM_CXHSCROLL, 16 },
    { SM_CXSIZE, 18 },
    { SM_CYSIZE, 18 },
    { SM_CXFRAME, 4 },
    { SM_CYFRAME, 4 },
    { SM_CXDOUBLECLK, 4 },
    { SM_CYDOUBLECLK, 4 },
    { SM_CXEDGE, 2 },
    { SM_CYEDGE, 2 },
    { SM_CXSMICON, 16 },
    { SM_CYSMICON, 16 },
    { SM_CYSMCAPTION, 16 },
    { SM_CXDRAG, 4 },
    { SM_CYDRAG, 4 },
};

int GetSystemMetrics(int index)
{
    for (auto const& [metric, value] : metrics) {
        if (metric == index)
            return value;
    }
    // A metric missing from the table counts as 0, so sizes computed from it come out too small
    // rather than failing.
    LogLine("GetSystemMetrics: unknown metric " + std::to_string(index));
    return 0;
}

bool IsDrag(Point by)
{
    return std::abs(by.x) >= GetSystemMetrics(SM_CXDRAG) || std::abs(by.y) >= GetSystemMetrics(SM_CYDRAG);
}

FrameExtent FrameOf(Style style, Style exStyle, bool menu)
{
    // The first style that matches wins, and widths are not added: a thick frame with WS_BORDER is
    // 4 wide, not 5.
    int const border = style & WS_THICKFRAME ? GetSystemMetrics(SM_CXFRAME)
        : style & WS_BORDER                  ? GetSystemMetrics(SM_CXBORDER)
        : style & WS_DLGFRAME                ? GetSystemMetrics(SM_CXEDGE) // raised
                                             : 0;
    int const edge = border + (exStyle & WS_EX_CLIENTEDGE ? GetSystemMetrics(SM_CXEDGE) : 0);
    int const shadow = exStyle & WS_EX_SHADOWBOX ? boxShadowWidth : 0;
    int const line = exStyle & WS_EX_UNDERLINE ? GetSystemMetrics(SM_CYBORDER) : 0;
    FrameExtent frame { edge, edge, edge + shadow, edge + shadow + line };
    // WS_CAPTION consists of two bits that also mean frames on their own, so both must be set.
    // With a thick frame, a caption and a menu, the top is 4 + 19 + 19 = 42.
    if ((style & WS_CAPTION) == WS_CAPTION)
        frame.top += GetSystemMetrics(exStyle & WS_EX_TOOLWINDOW ? SM_CYSMCAPTION : SM_CYCAPTION);
    if (menu)
        frame.top += GetSystemMetrics(SM_CYMENU);
    if (style & WS_VSCROLL)
        (exStyle & WS_EX_LEFTSCROLLBAR ? frame.left : frame.right) += GetSystemMetrics(SM_CXVSCROLL);
    if (style & WS_HSCROLL)
        frame.bottom += GetSystemMetrics(SM_CYHSCROLL);
    return frame;
}

Rect AdjustWindowRect(Rect client, Style style, Style exStyle, bool menu)
{
    FrameExtent const frame = FrameOf(style, exStyle, menu);
    return { client.left - frame.left, client.top - frame.top, client.right + frame.right,
        client.bottom + frame.bottom };
}

Rect Inside(Rect place, Size room)
{
    // If the place is larger than the room, the upper limit becomes 0 and its left or top edge
    // stays visible.
    return RectAt({ std::clamp(place.left, 0, std::max(room.width - place.Width(), 0)),
                      std::clamp(place.top, 0, std::max(room.height - place.Height(), 0)) },
        place.GetSize());
}

Rect InReach(Rect place, Size room)
{
    constexpr int grip = 60;
    // At least 60 pixels stay in view: a window 200 wide in a room of 1024 may lie from -140 to
    // 964. The max keeps the limits in order, which clamp requires.
    int const leftmost = grip - place.Width(), rightmost = std::max(room.width - grip, leftmost);
    int const lowest = std::max(room.height - GetSystemMetrics(SM_CYCAPTION), 0);
    Point const at { std::clamp(place.left, leftmost, rightmost), std::clamp(place.top, 0, lowest) };
    return RectAt(at, place.GetSize());
}
