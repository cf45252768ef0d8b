/*
 * Checks how a scroll bar turns clicks, held buttons and dragging into WM_VSCROLL codes, and what
 * position results. Each test runs twice, once on a control of its own and once on the bar in the
 * parent's frame. The fixture answers the codes as an owner would, by setting the new position
 * itself.
 */
#include "platform/windows/controls/ScrollBars.h"
#include "tests/windows/ControlBench.h"

#include <gtest/gtest.h>

namespace {

// The same bar as a control of its own and in the frame of a window.
class ScrollBar : public testing::TestWithParam<int> {
protected:
    ScrollBar()
    {
        if (GetParam() == SB_CTL)
            window = bench.Make("ScrollBar", SBS_VERT, { 100, 100, 116, 300 });
        else
            ShowScrollBar(window, SB_VERT, true);
        // With 0 to 99 and a page of 10, the last position is 99 - 10 + 1 = 90.
        SetScrollInfo(window, GetParam(), { .min = 0, .max = 99, .page = 10, .position = 0 });
        bench.Run();
        bench.onMessage = [&](unsigned message, WPARAM wParam, LPARAM) -> LRESULT {
            if (message == WM_VSCROLL)
                SetScrollPos(window, GetParam(),
                    ScrolledPosition(GetScrollInfo(window, GetParam()), LOWORD(wParam), 1));
            return 0;
        };
    }
    // Counts from the top of the bar, or from its bottom when negative: At(-5) is 5 pixels above
    // the lower end, on the arrow.
    Point At(int along) const
    {
        auto const place = ScrollBarRect(window, GetParam());
        return { place.left + 8, along < 0 ? place.bottom + along : place.top + along };
    }
    int Position() const { return GetScrollPos(window, GetParam()); }

    ControlBench bench;
    Window window = bench.parent;
};

TEST_P(ScrollBar, ScrollsByLineAndPageAndRepeats)
{
    bench.Click(At(-5));
    EXPECT_EQ(bench.TakeCodes(), (std::vector<int> { SB_LINEDOWN, SB_ENDSCROLL }));
    bench.Click(At(-25));
    EXPECT_EQ(bench.TakeCodes(), (std::vector<int> { SB_PAGEDOWN, SB_ENDSCROLL }));
    // The line went from 0 to 1 and the page from 1 to 10, so a page moves by 9 and keeps one line
    // in sight.
    EXPECT_EQ(Position(), 10);
    bench.Press(At(5));
    // Holding the upper arrow repeats until the position reaches 0 and stays there.
    bench.Advance(1000);
    EXPECT_EQ(Position(), 0);
    bench.Release(At(5));
    bench.Press(At(100));
    bench.Advance(3000);
    EXPECT_LT(Position(), 90) << "pages stop where the mouse is";
    bench.Release(At(100));
    auto const stopped = Position();
    bench.Advance(1000);
    EXPECT_EQ(Position(), stopped);
}

TEST_P(ScrollBar, ThumbFollowsTheMouse)
{
    // At position 0 the thumb lies right below the upper arrow, so 20 is on it.
    bench.Press(At(20));
    bench.Move(At(-1));
    EXPECT_EQ(Position(), 90) << "the last page";
    bench.Move(At(20));
    EXPECT_EQ(Position(), 0);
    bench.Move(At(-1));
    // Far to the side the thumb leaves the mouse and goes back to the position it last took, which
    // is 90 here, not 0.
    bench.Move(At(-1) + Point { -300, 0 });
    EXPECT_EQ(Position(), 90) << "it was taken already, and the thumb jumps back to it";
    bench.TakeCodes();
    bench.Release(At(-1));
    EXPECT_EQ(bench.TakeCodes().back(), SB_ENDSCROLL);
    EXPECT_EQ(Position(), 90);
}

TEST_P(ScrollBar, NothingToScroll)
{
    // A page of 10 holds all six positions, so neither the arrow nor the shaft may send a code.
    SetScrollInfo(window, GetParam(), { .min = 0, .max = 5, .page = 10 });
    bench.Click(At(-5));
    bench.Click(At(25));
    EXPECT_EQ(bench.TakeCodes(), std::vector<int> {});
}

INSTANTIATE_TEST_SUITE_P(Both, ScrollBar, testing::Values(SB_CTL, SB_VERT));

}
