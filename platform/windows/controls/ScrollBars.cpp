/*
 * Keeps the range, page and position of each window's scroll bars, draws them and turns a mouse
 * press into scroll messages. Drawing and hit testing both take their geometry from PartsOf, so
 * what is seen and what is hit agree. A press starts the one tracker, which grabs the mouse,
 * repeats by timer or follows the thumb. The tracker changes only `pressed` and `trackPosition`:
 * the position itself moves when the receiver of the message calls SetScrollInfo.
 */
#include "platform/windows/controls/ScrollBars.h"

#include "platform/drawing/Glyphs.h"
#include "platform/windows/InputGrab.h"
#include "platform/windows/Metrics.h"
#include "platform/windows/Painting.h"

#include <algorithm>
#include <array>
#include <cstdlib>
#include <unordered_map>
#include <utility>

namespace {

constexpr int smallestThumb = 8;
constexpr int farAway = 100; // a thumb pulled as far as this beside its bar jumps back
constexpr unsigned firstRepeat = 300, nextRepeat = 50;
constexpr int nothing = -1; // in place of an SB_… code

struct Bar {
    ScrollInfo info;
    bool enabled = true;
    // The part drawn as pressed. It goes back to nothing while the mouse is off that part, though
    // the tracker still follows the press.
    int pressed = nothing; // SB_LINEUP, SB_LINEDOWN, SB_PAGEUP, SB_PAGEDOWN or SB_THUMBTRACK
};

// The array is indexed by SB_HORZ (0), SB_VERT (1) and SB_CTL (2), so SB_BOTH must never get here.
// An entry comes with the first MakeBar and stays until ForgetScrollBars.
std::unordered_map<Window, std::array<Bar, 3>> barsOfWindows;

// Returns a copy, and the defaults for a window without an entry, so that asking adds nothing to
// the table.
Bar FindBar(Window window, int bar)
{
    auto const found = barsOfWindows.find(window);
    return found == barsOfWindows.end() ? Bar {} : found->second[static_cast<std::size_t>(bar)];
}

// Adds the entry if need be. The reference outlives the adding of other windows, since an
// unordered_map does not move its elements, but not ForgetScrollBars.
Bar& MakeBar(Window window, int bar) { return barsOfWindows[window][static_cast<std::size_t>(bar)]; }

bool IsVertical(Window window, int bar)
{
    return bar == SB_VERT || (bar == SB_CTL && (StyleOf(window) & SBS_VERT));
}

// The last position still fills the page: with 0 to 99 and a page of 10 it is 90. A page of 0 or 1
// gives `max`, and a page longer than the range gives `min`.
int LastPosition(ScrollInfo const& info) { return std::max(info.min, info.max - std::max(info.page - 1, 0)); }

// A page that covers the whole range leaves nowhere to go, and the bar then counts as disabled.
bool CanScroll(Window window, Bar const& bar)
{
    return bar.enabled && LastPosition(bar.info) > bar.info.min && IsWindowEnabled(window);
}

// Where the parts of a bar lie, counted along it from its beginning.
struct Parts {
    int arrow, thumb, thumbSize, length;

    // The arrows are tested before the thumb. With length 100, arrow 16, thumb 30 and thumbSize
    // 20, place 29 is SB_PAGEUP, 30 the thumb, 50 SB_PAGEDOWN and 84 SB_LINEDOWN. The -1 that
    // Along gives beside the bar ends as nothing.
    int PartAt(int at) const
    {
        if (at < 0 || at >= length)
            return nothing;
        if (at < arrow)
            return SB_LINEUP;
        if (at >= length - arrow)
            return SB_LINEDOWN;
        if (at < thumb)
            return SB_PAGEUP;
        return at < thumb + thumbSize ? SB_THUMBTRACK : SB_PAGEDOWN;
    }
    int Travel() const { return length - 2 * arrow - thumbSize; }
    friend bool operator==(Parts const&, Parts const&) = default;
};

// For example, length 132 with arrows of 16 leaves a track of 100. A range of 0 to 99 with page 20
// makes the thumb 20 long, and position 40 of 80 steps shifts it by 40 of the 80 free pixels, so
// it begins at 56.
Parts PartsOf(ScrollInfo const& info, int length)
{
    // In a bar too short for both arrows each gets half: a length of 20 gives 10 and 10, and no
    // track.
    int const arrow = std::min(GetSystemMetrics(SM_CYVSCROLL), length / 2);
    int const track = length - 2 * arrow;
    std::int64_t const range = std::int64_t { info.max } - info.min + 1;
    int thumb = GetSystemMetrics(SM_CYVTHUMB);
    if (info.page > 0 && range > 0)
        thumb = std::max(smallestThumb, static_cast<int>(track * std::int64_t { info.page } / range));
    // A thumb that does not fit is left out: size 0 tells DrawScrollBar to draw none.
    if (thumb > track)
        return { arrow, arrow, 0, length };
    int const steps = LastPosition(info) - info.min;
    int const shift = steps > 0 ? MulDiv(track - thumb, info.position - info.min, steps) : 0;
    return { arrow, arrow + shift, thumb, length };
}

Parts CurrentParts(Window window, int bar)
{
    auto const place = ScrollBarRect(window, bar);
    return PartsOf(FindBar(window, bar).info, IsVertical(window, bar) ? place.Height() : place.Width());
}

// The way back from PartsOf: in its example a thumb at 56 gives position 40. Pulling past an end
// stays at that end, and without room to move the position is kept.
int PositionOf(ScrollInfo const& info, Parts const& parts, int thumb)
{
    if (parts.Travel() <= 0)
        return info.position;
    int const shift = std::clamp(thumb - parts.arrow, 0, parts.Travel());
    return info.min + MulDiv(shift, LastPosition(info) - info.min, parts.Travel());
}

// The piece of a bar between two places along it.
Rect Piece(Rect place, bool vertical, int from, int to)
{
    return vertical ? Rect { place.left, place.top + from, place.right, place.top + to }
                    : Rect { place.left + from, place.top, place.left + to, place.bottom };
}

void DrawArrowButton(DeviceContext& context, Rect cell, Direction direction, bool pressed, bool enabled)
{
    FillRect(context, cell, GetSysColorBrush(COLOR_BTNFACE));
    if (pressed)
        FrameRect(context, cell, GetSysColorBrush(COLOR_BTNSHADOW));
    else
        DrawEdge(context, cell, EDGE_RAISED, BF_RECT);
    if (enabled)
        DrawArrow(context, pressed ? cell.Offset({ 1, 1 }) : cell, direction, GetSysColor(COLOR_BTNTEXT));
    else
        DrawDisabledArrow(context, cell, direction);
}

void RedrawBar(Window window, int bar)
{
    // A window's own bars lie in its frame: the empty rectangle leaves the contents alone, and
    // RDW_FRAME asks for the frame.
    Rect const noClient;
    if (bar == SB_CTL)
        InvalidateRect(window);
    else
        RedrawWindow(window, &noClient, RDW_INVALIDATE | RDW_FRAME | RDW_NOCHILDREN);
}

// Follows the mouse from the press on a bar to the release. There is one mouse, and so one of these.
class ScrollTracker final : public InputGrab {
public:
    void Begin(Window, int bar, Point screen);
    void OnMouse(unsigned message, Point screen) override;
    void OnLost() override { Finish(); }

private:
    static void OnTimer(Window, unsigned, std::uintptr_t, unsigned);
    int Along(Point screen) const;
    void Wait(unsigned milliseconds);
    void Step();
    void PullThumb();
    void SetPressed(int part);
    void Send(int code, int position = 0);
    void Finish();

    Window window;
    int bar = 0;
    // Also tells whether a press is being followed at all: nothing means idle.
    int part = nothing;
    // Kept for Step, which has to know where the mouse is while it rests.
    Point mouse;
    int grip = 0; // from the beginning of the thumb to the mouse
    std::uintptr_t timer = 0;
};
ScrollTracker tracker;

void ScrollTracker::Begin(Window owner, int whichBar, Point screen)
{
    // A press that is still being followed ends first, with its SB_ENDSCROLL, as the members hold
    // only one.
    Finish();
    if (!CanScroll(owner, FindBar(owner, whichBar)))
        return;
    window = owner;
    bar = whichBar;
    mouse = screen;
    auto const parts = CurrentParts(window, bar);
    // `part` is still nothing here, so Along answers -1 for a press beside the bar.
    part = parts.PartAt(Along(screen));
    if (part == nothing)
        return;
    grip = Along(screen) - parts.thumb;
    GrabInput(window, *this);
    auto& info = MakeBar(window, bar).info;
    // A pressed thumb is drawn at trackPosition, so this must come before SetPressed redraws the
    // bar. Otherwise the thumb would jump to where the last pull ended.
    info.trackPosition = info.position;
    SetPressed(part);
    if (part == SB_THUMBTRACK)
        return;
    // The timer starts before the message is sent: if the press ends while the receiver handles
    // it, Finish finds the timer and stops it.
    Wait(firstRepeat);
    Send(part);
}

void ScrollTracker::OnMouse(unsigned message, Point screen)
{
    mouse = screen;
    if (part == SB_THUMBTRACK)
        PullThumb();
    else if (part != nothing)
        SetPressed(CurrentParts(window, bar).PartAt(Along(mouse)) == part ? part : nothing);
    // Tested again, because the message sent by PullThumb may have ended the press.
    if (message != WM_LBUTTONUP || part == nothing)
        return;
    // The release confirms the last pulled position, ahead of the SB_ENDSCROLL from Finish.
    if (part == SB_THUMBTRACK)
        Send(SB_THUMBPOSITION, GetScrollInfo(window, bar).trackPosition);
    ReleaseGrab(*this);
    // Does nothing if releasing the grab has already led here through OnLost.
    Finish();
}

void ScrollTracker::OnTimer(Window, unsigned, std::uintptr_t, unsigned) { tracker.Step(); }

int ScrollTracker::Along(Point screen) const
{
    auto const place = ScrollBarRect(window, bar);
    bool const vertical = IsVertical(window, bar);
    bool const beside = vertical ? screen.x < place.left || screen.x >= place.right
                                 : screen.y < place.top || screen.y >= place.bottom;
    // An arrow or page must be hit exactly, but a thumb may be pulled from beside the bar.
    // PullThumb sets its own limit with farAway.
    if (beside && part != SB_THUMBTRACK)
        return -1;
    return vertical ? screen.y - place.top : screen.x - place.left;
}

// Each timer serves one wait. One set without a window gets a new number, so the old one has to be
// stopped or both would run.
void ScrollTracker::Wait(unsigned milliseconds)
{
    if (timer)
        KillTimer({}, timer);
    timer = SetTimer({}, 0, milliseconds, OnTimer);
}

void ScrollTracker::Step()
{
    // Waits again even if the mouse is off the part, so that scrolling resumes when it comes back.
    Wait(nextRepeat);
    bool const over
        = CurrentParts(window, bar).PartAt(Along(mouse)) == part; // a page stops when the thumb has come
    SetPressed(over ? part : nothing);
    if (over)
        Send(part);
}

// Taking off `grip` gives the place where the thumb begins, so a thumb held 5 pixels in does not
// jump when pulled. PositionOf uses only the arrow and the travel of the parts, so it makes no
// difference that the position may lag behind trackPosition.
void ScrollTracker::PullThumb()
{
    auto const place = ScrollBarRect(window, bar);
    auto& info = MakeBar(window, bar).info;
    int const position = place.Inflated(farAway, farAway).Contains(mouse)
        ? PositionOf(info, CurrentParts(window, bar), Along(mouse) - grip)
        : info.position;
    // Several pixels may mean the same position, which is sent once.
    if (position == info.trackPosition)
        return;
    // Set before the message, as ScrolledPosition takes the place of the thumb from here.
    info.trackPosition = position;
    RedrawBar(window, bar);
    Send(SB_THUMBTRACK, position);
}

void ScrollTracker::SetPressed(int pressed)
{
    auto& shown = MakeBar(window, bar).pressed;
    if (std::exchange(shown, pressed) != pressed)
        RedrawBar(window, bar);
}

// A bar in a frame speaks to its own window, a control to its parent and with its handle. MAKELONG
// keeps 16 bits of the position; the whole of it is in trackPosition.
void ScrollTracker::Send(int code, int position)
{
    unsigned const message = IsVertical(window, bar) ? WM_VSCROLL : WM_HSCROLL;
    if (bar == SB_CTL)
        SendMessage(GetParent(window), message, MAKELONG(code, position), window);
    else
        SendMessage(window, message, MAKELONG(code, position));
}

void ScrollTracker::Finish()
{
    if (part == nothing)
        return;
    if (timer)
        KillTimer({}, std::exchange(timer, 0));
    // Cleared before the message below, so that a Finish reached from its receiver returns at
    // once.
    part = nothing;
    // For a window that has gone, SetPressed would put a new entry into the table.
    if (!IsWindow(window))
        return;
    SetPressed(nothing);
    Send(SB_ENDSCROLL);
}

}

Rect ScrollBarRect(Window window, int bar)
{
    auto const client = GetClientRect(window);
    auto const place = client.Offset(ClientToScreen(window, {}));
    if (bar == SB_VERT) {
        int const width = GetSystemMetrics(SM_CXVSCROLL);
        int const left = ExStyleOf(window) & WS_EX_LEFTSCROLLBAR ? place.left - width : place.right;
        return { left, place.top, left + width, place.bottom };
    }
    // Each bar is only as long as the client area, which leaves the corner between two bars free.
    if (bar == SB_HORZ)
        return { place.left, place.bottom, place.right, place.bottom + GetSystemMetrics(SM_CYHSCROLL) };
    return place;
}

void DrawScrollBar(DeviceContext& context, Window window, int barNumber, Rect place)
{
    auto const bar = FindBar(window, barNumber);
    bool const vertical = IsVertical(window, barNumber);
    bool const enabled = CanScroll(window, bar);
    auto info = bar.info;
    // While pulled, the thumb follows the mouse even if the receiver does not scroll until the
    // release.
    if (bar.pressed == SB_THUMBTRACK)
        info.position = info.trackPosition;
    auto const parts = PartsOf(info, vertical ? place.Height() : place.Width());
    auto const piece = [&](int from, int to) { return Piece(place, vertical, from, to); };

    DrawArrowButton(context, piece(0, parts.arrow), vertical ? Direction::up : Direction::left,
        bar.pressed == SB_LINEUP, enabled);
    DrawArrowButton(context, piece(parts.length - parts.arrow, parts.length),
        vertical ? Direction::down : Direction::right, bar.pressed == SB_LINEDOWN, enabled);
    FillRect(context, piece(parts.arrow, parts.length - parts.arrow), GetSysColorBrush(COLOR_SCROLLBAR));
    if (!enabled || parts.thumbSize == 0)
        return;
    int const thumbEnd = parts.thumb + parts.thumbSize;
    if (bar.pressed == SB_PAGEUP)
        FillRect(context, piece(parts.arrow, parts.thumb), GetSysColorBrush(COLOR_BTNSHADOW));
    if (bar.pressed == SB_PAGEDOWN)
        FillRect(context, piece(thumbEnd, parts.length - parts.arrow), GetSysColorBrush(COLOR_BTNSHADOW));
    FillRect(context, piece(parts.thumb, thumbEnd), GetSysColorBrush(COLOR_BTNFACE));
    DrawEdge(context, piece(parts.thumb, thumbEnd), EDGE_RAISED, BF_RECT);
}

void PressScrollBar(Window window, int bar, Point screen) { tracker.Begin(window, bar, screen); }

void ForgetScrollBars(Window window) { barsOfWindows.erase(window); }

// One set of codes does for both directions, as SB_LINELEFT has the value of SB_LINEUP, and so on.
std::optional<int> ScrollCodeOf(int key)
{
    switch (key) {
    case VK_UP:
    case VK_LEFT:
        return SB_LINEUP;
    case VK_DOWN:
    case VK_RIGHT:
        return SB_LINEDOWN;
    case VK_PRIOR:
        return SB_PAGEUP;
    case VK_NEXT:
        return SB_PAGEDOWN;
    case VK_HOME:
        return SB_TOP;
    case VK_END:
        return SB_BOTTOM;
    default:
        return {};
    }
}

// The result may lie outside the range: SB_LINEUP at the beginning gives less than `min`, and
// SB_BOTTOM gives `max` rather than the last position. SetScrollInfo and Scrolling::ScrollTo bring
// it back.
int ScrolledPosition(ScrollInfo const& info, int code, int line)
{
    // A page keeps one line of the former page in view: 10 with lines of 1 moves by 9. It moves by
    // at least a line, even when the page is 0.
    int const page = std::max(info.page - line, line);
    switch (code) {
    case SB_LINEUP:
        return info.position - line;
    case SB_LINEDOWN:
        return info.position + line;
    case SB_PAGEUP:
        return info.position - page;
    case SB_PAGEDOWN:
        return info.position + page;
    case SB_THUMBPOSITION:
    case SB_THUMBTRACK:
        return info.trackPosition;
    case SB_TOP:
        return info.min;
    case SB_BOTTOM:
        return info.max;
    default:
        return info.position;
    }
}

ScrollInfo GetScrollInfo(Window window, int bar) { return FindBar(window, bar).info; }

int SetScrollInfo(Window window, int barNumber, ScrollInfo const& wanted, bool redraw)
{
    if (!IsWindow(window))
        return 0;
    auto& bar = MakeBar(window, barNumber);
    // Both must be asked before `info` is overwritten through the reference.
    auto const partsBefore = CurrentParts(window, barNumber);
    bool const couldScroll = CanScroll(window, bar);
    auto& info = bar.info;
    auto const before = info;
    info = wanted;
    // A `max` below `min` is raised to it, giving a range of one position.
    info.max = std::max(info.min, info.max);
    info.position = std::clamp(info.position, info.min, LastPosition(info));
    // This belongs to the tracker: a receiver that sets its position during a pull must not move
    // the thumb under the mouse.
    info.trackPosition = before.trackPosition;
    // In a long range a small step may not move the thumb by a pixel, and then nothing is redrawn.
    bool const looksTheSame
        = CurrentParts(window, barNumber) == partsBefore && CanScroll(window, bar) == couldScroll;
    if (redraw && info != before && !looksTheSame)
        RedrawBar(window, barNumber);
    return info.position;
}

bool SetScrollRange(Window window, int bar, int min, int max, bool redraw)
{
    auto info = GetScrollInfo(window, bar);
    info.min = min;
    info.max = max;
    SetScrollInfo(window, bar, info, redraw);
    return IsWindow(window);
}

int GetScrollPos(Window window, int bar) { return GetScrollInfo(window, bar).position; }

// Returns the position from before, unlike SetScrollInfo, which returns the new one after fitting
// it into the range.
int SetScrollPos(Window window, int bar, int position, bool redraw)
{
    auto info = GetScrollInfo(window, bar);
    int const before = std::exchange(info.position, position);
    SetScrollInfo(window, bar, info, redraw);
    return before;
}

bool ShowScrollBar(Window window, int bar, bool show)
{
    if (bar == SB_CTL) {
        ShowWindow(window, show ? SW_SHOW : SW_HIDE);
        return true;
    }
    Style const bits = bar == SB_HORZ ? WS_HSCROLL : bar == SB_VERT ? WS_VSCROLL : WS_HSCROLL | WS_VSCROLL;
    Style const style = StyleOf(window);
    Style const wanted = show ? style | bits : style & ~bits;
    // Scrolling::Fit calls this every time. Without this return each call would refit the frame,
    // even when no bar comes or goes.
    if (wanted == style)
        return true;
    SetWindowLong(window, GWL_STYLE, wanted);
    return RefitFrame(window);
}

bool EnableScrollBar(Window window, int bar, bool enable)
{
    if (!IsWindow(window))
        return false;
    // SB_BOTH means the two bars of the frame, not the control.
    for (int const each : { SB_HORZ, SB_VERT, SB_CTL })
        if (bar == each || (bar == SB_BOTH && each != SB_CTL)) {
            MakeBar(window, each).enabled = enable;
            RedrawBar(window, each);
        }
    return true;
}
