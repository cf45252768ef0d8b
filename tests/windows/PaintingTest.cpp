/*
 * Checks which window's pixels end up on the screen when windows overlap, move, hide, lock or draw
 * outside WM_PAINT. The fixture builds a white popup with an overlapping red and green child, each
 * painting itself in the colour kept in its user data. Tests act on these windows and then read
 * single pixels, mostly through Seen, which turns four points on the diagonal into letters.
 */
#include "platform/windows/Painting.h"

#include "platform/windows/Windows.h"
#include "platform/windows/desktop/Bench.h"

#include <gtest/gtest.h>

#include <functional>
#include <map>

namespace {

std::map<Colour, char> const letters { { RGB(255, 255, 255), 'W' }, { RGB(255, 0, 0), 'R' },
    { RGB(0, 255, 0), 'G' }, { RGB(0, 0, 255), 'B' }, { RGB(0, 0, 0), 'x' } };

// Counts WM_PAINT over all windows of the class, so a test sets it to 0 once earlier painting is
// done.
int paints = 0;

// Fills itself with the colour in its user data.
LRESULT Coloured(Window window, unsigned message, WPARAM wParam, LPARAM lParam)
{
    if (message != WM_PAINT)
        return DefWindowProc(window, message, wParam, lParam);
    ++paints;
    PaintStruct paint;
    Brush const brush = CreateSolidBrush(static_cast<Colour>(GetWindowLong(window, GWL_USERDATA)));
    FillRect(BeginPaint(window, paint), GetClientRect(window), brush);
    EndPaint(window, paint);
    DeleteObject(brush);
    return 0;
}

// The rectangle is as large as the white window, so what stays unblackened shows where the context
// clips.
void Blacken(DeviceContext& context) { FillRect(context, { 0, 0, 200, 200 }, GetStockBrush(BLACK_BRUSH)); }

class Painting : public testing::Test {
protected:
    Painting()
    {
        RegisterClass({ .name = "coloured", .procedure = Coloured });
        // Without WS_VISIBLE the popup stays hidden until both children exist and have their
        // colours.
        white = Make(WS_POPUP | WS_CLIPCHILDREN, { 0, 0, 200, 200 }, RGB(255, 255, 255), {});
        red = Make(WS_CHILD | WS_VISIBLE, { 0, 0, 100, 100 }, RGB(255, 0, 0), white);
        green = Make(WS_CHILD | WS_VISIBLE, { 50, 50, 150, 150 }, RGB(0, 255, 0), white);
        ShowWindow(white, SW_SHOW);
    }
    ~Painting() override
    {
        // The windows go before their class. Children and owned windows go with white.
        DestroyWindow(white);
        UnregisterClass("coloured");
    }

    static Window Make(Style style, Rect place, Colour colour, Window parent)
    {
        Window const window = CreateWindowEx(
            0, "coloured", "", style, place.left, place.top, place.Width(), place.Height(), parent);
        SetWindowLong(window, GWL_USERDATA, colour);
        return window;
    }

    // In red alone, in both, in green alone, in neither.
    std::string Seen()
    {
        std::string seen;
        // Red covers 0 to 100 and green 50 to 150 in both directions, so 25 lies in red, 75 in
        // both, 125 in green and 175 in neither. A colour outside the table reads as '?'.
        for (int const at : { 25, 75, 125, 175 }) {
            auto const letter = letters.find(bench.Pixel({ at, at }));
            seen += letter == letters.end() ? '?' : letter->second;
        }
        return seen;
    }

    Bench bench;
    Window white, red, green;
};

TEST_F(Painting, WindowsCoverEachOther)
{
    auto const repaint = [&] { RedrawWindow(white, nullptr, RDW_INVALIDATE | RDW_ALLCHILDREN); };
    struct Case {
        char const* what;
        std::function<void()> act;
        std::string expected;
    };
    // The steps build on each other: each starts from the windows and the screen that the one
    // before left behind, so their order matters.
    Case const cases[] = {
        { "the first child lies on top", [] {}, "RRGW" },
        { "raised", [&] { BringWindowToTop(green); }, "RGGW" },
        { "nothing is drawn over a window above", [&] { Blacken(WindowContext(red)); }, "xGGW" },
        { "nor over children that are left out", [&] { Blacken(WindowContext(white)); }, "xGGx" },
        { "a context of the whole window draws over them",
            [&] {
                DeviceContext& context = GetWindowDC(white);
                Blacken(context);
                ReleaseDC(white, context);
            },
            "xxxx" },
        { "painted again", repaint, "RGGW" },
        { "moved away", [&] { MoveWindow(red, 150, 150, 50, 50); }, "WGGR" },
        { "moved back", [&] { MoveWindow(red, 0, 0, 100, 100); }, "RGGW" },
        { "hidden", [&] { ShowWindow(green, SW_HIDE); }, "RRWW" },
        { "shown", [&] { ShowWindow(green, SW_SHOW); }, "RGGW" },
        { "redrawing is off",
            [&] {
                // While redrawing is off, neither the new colour nor the black may reach the
                // screen. The next step turns it on and expects blue where green was.
                SendMessage(green, WM_SETREDRAW, false);
                SetWindowLong(green, GWL_USERDATA, RGB(0, 0, 255));
                InvalidateRect(green);
                Blacken(WindowContext(green));
            },
            "RGGW" },
        { "and on again", [&] { SendMessage(green, WM_SETREDRAW, true); }, "RBBW" },
        { "locked",
            [&] {
                // One window at a time holds the lock, so the second call fails. Locking white
                // freezes its child red as well: the black and the move stay unseen, and after
                // unlocking red turns up at 175, as WBBR.
                EXPECT_TRUE(LockWindowUpdate(white));
                EXPECT_FALSE(LockWindowUpdate(red));
                Blacken(WindowContext(red));
                MoveWindow(red, 150, 150, 50, 50);
            },
            "RBBW" },
        { "and unlocked", [&] { LockWindowUpdate({}); }, "WBBR" },
        { "destroyed", [&] { DestroyWindow(green); }, "WWWR" },
        { "covered by another top-level window",
            [&] {
                // A popup made with white as parent is owned by it and not clipped to it as a
                // child would be. The click in the next step must not bring white above it.
                Make(WS_POPUP | WS_VISIBLE, { 100, 100, 200, 200 }, RGB(0, 255, 0), white);
            },
            "WWGG" },
        { "which stays above its owner",
            [&] {
                bench.Click(Point { 25, 25 });
            },
            "WWGG" },
    };
    for (Case const& step : cases) {
        step.act();
        EXPECT_EQ(Seen(), step.expected) << step.what;
    }
}

TEST_F(Painting, SeeThroughWindowsFollowWhatLiesBelow)
{
    // The glass covers all four points of Seen and lies on top, yet the letters must stay those of
    // the windows below. The point 90, 178 lies near its lower edge, where it draws something of
    // its own.
    Window const glass
        = CreateWindowEx(WS_EX_TRANSPARENT, "Button", "", WS_CHILD | WS_VISIBLE | 7, 0, 0, 180, 180, white);
    BringWindowToTop(glass);
    EXPECT_EQ(Seen(), "RRGW");
    Colour const frame = bench.Pixel({ 90, 178 });
    EXPECT_NE(frame, RGB(255, 255, 255));
    // Repainting the parent wipes what shows through the glass, so the glass has to be drawn again
    // after it, with the same pixel as before.
    Blacken(WindowContext(white));
    InvalidateRect(white);
    EXPECT_EQ(bench.Pixel({ 90, 178 }), frame);
    // Now green, and then its child, lie below that edge. Painting a window two levels down must
    // also bring the glass back on top.
    MoveWindow(green, 50, 100, 100, 100);
    Window const inGreen = Make(WS_CHILD | WS_VISIBLE, { 0, 0, 100, 100 }, RGB(0, 0, 255), green);
    bench.Run();
    InvalidateRect(inGreen);
    EXPECT_EQ(bench.Pixel({ 90, 178 }), frame);
}

TEST_F(Painting, OnlyWhatIsStaleIsPainted)
{
    bench.Run();
    paints = 0;
    Rect const part { 10, 10, 20, 20 };
    // Red and green are both stale now, but UpdateWindow paints red alone, which makes 1. Green
    // waits for the bench to run, which makes 2.
    InvalidateRect(red, &part);
    EXPECT_EQ(GetUpdateRect(red), part);
    InvalidateRect(green);
    UpdateWindow(red);
    EXPECT_EQ(paints, 1);
    bench.Run();
    EXPECT_EQ(paints, 2);
}

// A statement that runs for long draws nothing, and tells meanwhile how to stop it.
TEST_F(Painting, TheScreenStaysSeenWhenItsSizeChanges)
{
    bench.Run();
    auto const before = ScreenPixels().At({ 10, 10 });
    // Were the pixel black from the start, a screen that was wiped by the new size would pass too.
    ASSERT_NE(before, RGB(0, 0, 0));
    for (Size const size : { Size { 300, 250 }, Size { 500, 400 } }) {
        // Nothing runs between the change of size and the reading, so the old picture must be
        // carried over by the change itself, both when the screen shrinks or grows.
        InputScreenSize(size);
        EXPECT_EQ(ScreenPixels().At({ 10, 10 }), before);
    }
}

}
