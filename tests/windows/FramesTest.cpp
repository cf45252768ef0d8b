/*
 * Pulls and clicks the frame of one window with the mouse and compares its rectangle after each
 * step. The steps form a single chain: each starts from the place where the one before has left
 * the window, so they can't be reordered or dropped without new numbers. Pressing the close button
 * comes last because it destroys the window.
 */
#include "platform/windows/Windows.h"
#include "platform/windows/desktop/Bench.h"

#include <gtest/gtest.h>

#include <functional>
#include <ostream>

// GoogleTest calls this when a comparison fails, and prints the corners in the order in which the
// table gives them.
static void PrintTo(Rect const& rect, std::ostream* out)
{
    *out << rect.left << ' ' << rect.top << ' ' << rect.right << ' ' << rect.bottom;
}

TEST(Frames, ThePointerPullsThem)
{
    Bench bench({ 600, 400 });
    RegisterClass({ .name = "framed", .procedure = DefWindowProc });
    Window const window = CreateWindowEx(
        0, "framed", "", WS_POPUP | WS_VISIBLE | WS_OVERLAPPEDWINDOW, 100, 100, 200, 150, {});
    auto const place = [&] { return GetWindowRect(window); };
    // The place is read when the step runs, not when the table is built. The offsets are captured
    // by value, as they are gone once this call returns.
    auto const drag = [&](Point from, Point by) {
        return [&, from, by] { bench.Drag(place().TopLeft() + from, place().TopLeft() + from + by); };
    };
    // Buttons of the caption, from its right end.
    auto const click = [&](int fromRight) {
        return [&, fromRight] { bench.Click(Point { place().right - fromRight, place().top + 12 }); };
    };
    constexpr int close = 12, maximise = 30, minimise = 46;
    struct Case {
        char const* what;
        std::function<void()> act;
        Rect expected;
    };
    // A pull by -300 from 130 would end at -170, but the top stops at 0. The left edge stops at
    // 208, which leaves a width of 112. Maximised, the window reaches 4 beyond the screen on each
    // side, so a screen of 500 by 300 gives 504 and 304. Minimised from there, it still comes back
    // to its normal place.
    Case const cases[] = {
        { "moved by the caption", drag({ 50, 10 }, { 20, 30 }), { 120, 130, 320, 280 } },
        { "never out of reach", drag({ 50, 10 }, { 0, -300 }), { 120, 0, 320, 150 } },
        { "right edge", drag({ 199, 70 }, { 30, 30 }), { 120, 0, 350, 150 } },
        { "lower right corner", drag({ 228, 148 }, { -30, 50 }), { 120, 0, 320, 200 } },
        { "left edge stops at the smallest width", drag({ 1, 70 }, { 190, 0 }), { 208, 0, 320, 200 } },
        { "maximised by a double click",
            [&] {
                bench.DoubleClick({ 240, 10 });
            },
            { -4, -4, 604, 404 } },
        { "not moved while it is maximised", drag({ 100, 10 }, { 50, 50 }), { -4, -4, 604, 404 } },
        { "follows the screen",
            [&] {
                InputScreenSize({ 500, 300 });
            },
            { -4, -4, 504, 304 } },
        { "restored", click(maximise), { 208, 0, 320, 200 } },
        { "maximised by its button", click(maximise), { -4, -4, 504, 304 } },
        { "minimised", click(minimise), { 0, 273, 160, 300 } },
        { "restored by a double click",
            [&] {
                bench.DoubleClick({ 50, 285 });
            },
            { 208, 0, 320, 200 } },
        { "close pressed, but released elsewhere",
            [&] {
                // This starts on the close button, 12 from the right end at 320.
                bench.Drag({ 308, 12 }, { 250, 100 });
            },
            { 208, 0, 320, 200 } },
    };
    for (Case const& step : cases) {
        step.act();
        EXPECT_EQ(place(), step.expected) << step.what;
    }
    click(close)();
    EXPECT_FALSE(IsWindow(window));
}
