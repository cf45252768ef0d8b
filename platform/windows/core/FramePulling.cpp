/*
 * Turns a left press on a window's frame into what the part under the pointer does. PressFrame
 * sorts by the hit: the caption and the borders become a WM_SYSCOMMAND to the window, a caption
 * button becomes a CaptionButtonPress, and menus and scroll bars are handed on. PullFrame decodes
 * a move or size command and starts a FramePull. Both classes are input grabs held in `current`;
 * they take the mouse until the button is released, and read the window's record anew instead of
 * keeping a pointer to it.
 */
#include "platform/windows/core/FramePulling.h"

#include "platform/windows/CaptionParts.h"
#include "platform/windows/Input.h"
#include "platform/windows/InputGrab.h"
#include "platform/windows/Metrics.h"
#include "platform/windows/OwnStyles.h"
#include "platform/windows/Painting.h"
#include "platform/windows/controls/ScrollBars.h"
#include "platform/windows/core/Frames.h"
#include "platform/windows/menus/MenuBar.h"

#include <algorithm>
#include <memory>

namespace {

constexpr Size smallest { 112, 27 };

// Which edges follow the pointer.
struct Side {
    int hit, left, top, right, bottom;
};
// 1 marks an edge that moves with the pointer. HTCAPTION moves all four, which keeps the size.
constexpr Side sides[] = {
    { HTCAPTION, 1, 1, 1, 1 },
    { HTLEFT, 1, 0, 0, 0 },
    { HTRIGHT, 0, 0, 1, 0 },
    { HTTOP, 0, 1, 0, 0 },
    { HTTOPLEFT, 1, 1, 0, 0 },
    { HTTOPRIGHT, 0, 1, 1, 0 },
    { HTBOTTOM, 0, 0, 0, 1 },
    { HTBOTTOMLEFT, 1, 0, 0, 1 },
    { HTBOTTOMRIGHT, 0, 0, 1, 1 },
};

// Factors of 0 or 1 move just the edges of `side`. The smallest size is then kept at the cost of
// the pulled edge: a window from 100 to 300 whose left edge is pulled by 150 would begin at 250,
// is set back to 300 - 112 = 188, and its right edge stays at 300.
Rect Pulled(Rect place, Side const& side, Point by)
{
    Rect pulled { place.left + side.left * by.x, place.top + side.top * by.y, place.right + side.right * by.x,
        place.bottom + side.bottom * by.y };
    // A move has both flags set and takes the other branch, so a window that is already too narrow
    // grows to the right.
    if (side.left && !side.right)
        pulled.left = std::min(pulled.left, pulled.right - smallest.width);
    else
        pulled.right = std::max(pulled.right, pulled.left + smallest.width);
    if (side.top && !side.bottom)
        pulled.top = std::min(pulled.top, pulled.bottom - smallest.height);
    else
        pulled.bottom = std::max(pulled.bottom, pulled.top + smallest.height);
    return pulled;
}

class FramePull final : public InputGrab {
public:
    FramePull(Window pulled, Side const& pulledSide)
        : window(pulled)
        , side(pulledSide)
        , before(PlaceOf(pulled))
        , start(GetCursorPos())
    {
        GrabInput(window, *this);
    }

private:
    void OnMouse(unsigned message, Point screen) override
    {
        // The whole way since the press, not the step since the last message. What the smallest
        // size cuts off is therefore not lost, and the edge meets the pointer again when that
        // comes back.
        Follow(screen - start);
        if (message == WM_LBUTTONUP)
            ReleaseGrab(*this);
    }

    bool OnKey(Message const& key) override
    {
        // Key releases and characters are taken as well, so that none reaches a window during the
        // pull.
        if (key.message != WM_KEYDOWN)
            return true;
        constexpr int step = 8;
        // Each comparison is 0 or 1: VK_RIGHT gives { 8, 0 } and VK_UP gives { 0, -8 }.
        Point const by { step * ((key.wParam == VK_RIGHT) - (key.wParam == VK_LEFT)),
            step * ((key.wParam == VK_DOWN) - (key.wParam == VK_UP)) };
        keysBy = keysBy + by;
        // No distance at all makes Follow start from `before` again, which undoes the pull before
        // the grab ends.
        if (key.wParam == VK_ESCAPE)
            keysBy = {};
        Follow(keysBy);
        if (key.wParam == VK_ESCAPE || key.wParam == VK_RETURN)
            ReleaseGrab(*this);
        return true;
    }

    void Follow(Point by)
    {
        Rect place = Pulled(before, side, by);
        if (side.hit == HTCAPTION)
            place = InReach(place, RecordOf(window)->parent->ClientSize());
        MoveWindow(window, place.left, place.top, place.Width(), place.Height());
    }

    static Rect PlaceOf(Window window) { return RecordOf(window)->place; }

    Window window;
    Side side;
    Rect before;
    Point start, keysBy;
};

// A button of the caption does its work when it is released where it was pressed.
class CaptionButtonPress final : public InputGrab {
public:
    CaptionButtonPress(Window pressed, int pressedHit)
        : window(pressed)
        , hit(pressedHit)
    {
        GrabInput(window, *this);
        Draw(true);
    }

private:
    void OnMouse(unsigned message, Point screen) override
    {
        // The hit must be the very button that was pressed; a neighbouring one counts as having
        // left it.
        bool const over = HitFrame(*RecordOf(window), screen) == hit;
        if (over != shownPressed)
            Draw(over);
        if (message != WM_LBUTTONUP)
            return;
        // The button is drawn raised and the grab is over before the command goes out. The command
        // is posted, so it runs after this method has returned.
        Draw(false);
        ReleaseGrab(*this);
        if (over && RecordOf(window))
            PostMessage(window, WM_SYSCOMMAND, CaptionCommand(*RecordOf(window), hit));
    }
    void OnLost() override { Draw(false); }

    void Draw(bool pressed)
    {
        // Set even when the window has gone and nothing can be drawn.
        shownPressed = pressed;
        WindowRecord const* const record = RecordOf(window);
        if (!record)
            return;
        DeviceContext& context = GetWindowDC(window);
        DrawCaptionButton(context, CaptionButtonRect(*record, hit), CaptionCommand(*record, hit), pressed);
        ReleaseDC(window, context);
    }

    Window window;
    int hit;
    bool shownPressed = false;
};

std::unique_ptr<InputGrab> current; // kept after its end, when it is still on the stack

}

void PullFrame(Window window, int command)
{
    // The low four bits hold the side and are no part of the command. SC_SIZE | 3 gives HTLEFT - 1
    // + 3, which is HTTOP; PressFrame encodes it the other way round. With 0, for the keyboard,
    // the bottom right corner is pulled.
    bool const moves = (command & 0xFFF0) == SC_MOVE;
    int const number = command & 0xF;
    int const hit = moves ? HTCAPTION : number ? HTLEFT - 1 + number : HTBOTTOMRIGHT;
    auto const side = std::ranges::find(sides, hit, &Side::hit);
    // Numbers above 8 lead to hits without a row in `sides` and do nothing, and neither does a
    // maximised window move.
    if (!RecordOf(window) || IsZoomed(window) || side == std::end(sides))
        return;
    current = std::make_unique<FramePull>(window, *side);
}

void PressFrame(Window window, int hit, Point screen)
{
    WindowRecord const* const record = RecordOf(window);
    if (!record)
        return;
    // The command is 0 for whatever is no caption button, so this also sorts out the buttons.
    if (CaptionCommand(*record, hit))
        current = std::make_unique<CaptionButtonPress>(window, hit);
    else if (hit == HTCAPTION)
        SendMessage(window, WM_SYSCOMMAND, SC_MOVE | HTCAPTION, MAKELPARAM(screen));
    else if (hit >= HTLEFT && hit <= HTBOTTOMRIGHT)
        SendMessage(window, WM_SYSCOMMAND, SC_SIZE | (hit - HTLEFT + 1), MAKELPARAM(screen));
    else if (hit == HTSYSMENU)
        OpenSystemMenu(window);
    else if (hit == HTMENU)
        PressMenuBar(window, screen, false);
    else if (hit == HTHSCROLL || hit == HTVSCROLL)
        PressScrollBar(window, hit == HTHSCROLL ? SB_HORZ : SB_VERT, screen);
}

// What has no double click of its own goes to PressFrame, so the second of two quick presses on a
// button or scroll bar counts like the first. A caption that can be neither maximised nor restored
// begins a move.
void DoubleClickFrame(Window window, int hit, Point screen)
{
    WindowRecord const* const record = RecordOf(window);
    if (!record)
        return;
    if (hit == HTSYSMENU)
        SendMessage(window, WM_SYSCOMMAND, SC_CLOSE);
    else if (hit == HTMENU)
        PressMenuBar(window, screen, true);
    else if (hit == HTCAPTION
        && (HasBox(record->style, record->exStyle, WS_MAXIMIZEBOX) || record->Has(WS_MINIMIZE)))
        SendMessage(
            window, WM_SYSCOMMAND, record->style & (WS_MAXIMIZE | WS_MINIMIZE) ? SC_RESTORE : SC_MAXIMIZE);
    else
        PressFrame(window, hit, screen);
}
