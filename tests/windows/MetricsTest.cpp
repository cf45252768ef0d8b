/*
 * Checks, for one set of styles per case, how many pixels of frame FrameOf puts on each side of a
 * window.
 */
#include "platform/windows/Metrics.h"

#include "platform/windows/Windows.h"

#include <gtest/gtest.h>

TEST(Metrics, FramesTakeTheirShare)
{
    struct Case {
        char const* what;
        Style style, exStyle;
        bool menu;
        FrameExtent frame;
    };
    // The four numbers stand for left, top, right and bottom, as the scroll bar cases show. Sums
    // keep the parts apart: the main window has 4 of border on top, then 19 of caption and 19 of
    // menu.
    Case const cases[] = {
        { "plain child", WS_CHILD, 0, false, { 0, 0, 0, 0 } },
        { "border", WS_BORDER, 0, false, { 1, 1, 1, 1 } },
        { "sunken", WS_BORDER, WS_EX_CLIENTEDGE, false, { 3, 3, 3, 3 } },
        { "main window", WS_OVERLAPPEDWINDOW, 0, true, { 4, 4 + 19 + 19, 4, 4 } },
        { "dialog", WS_CAPTION | WS_SYSMENU, 0, false, { 1, 1 + 19, 1, 1 } },
        { "tool window", WS_CAPTION, WS_EX_TOOLWINDOW, false, { 1, 1 + 16, 1, 1 } },
        { "scroll bars", WS_VSCROLL | WS_HSCROLL, 0, false, { 0, 0, 16, 16 } },
        { "scroll bar on the left", WS_VSCROLL, WS_EX_LEFTSCROLLBAR, false, { 16, 0, 0, 0 } },
    };
    for (auto const& [what, style, exStyle, menu, expected] : cases)
        EXPECT_EQ(FrameOf(style, exStyle, menu), expected) << what;
}
