/*
 * Keeps a scrolled position within its contents and passes it on to the bar. Moves go through
 * ScrollTo, which clamps them and tells whether anything changed.
 */
#include "platform/windows/controls/Scrolling.h"

#include "platform/windows/controls/ScrollBars.h"

#include <algorithm>
#include <utility>

int Scrolling::LastPosition() const { return std::max(length - page, 0); }

void Scrolling::Fit(int all, int seen)
{
    length = all;
    page = seen;
    // Comes before ShowScrollBar, which may resize the window and so lead to another Fit.
    position = std::clamp(position, 0, LastPosition());
    ShowScrollBar(window, number, bar == Bar::always || (bar == Bar::whenNeeded && LastPosition() > 0));
    ShowPosition();
}

bool Scrolling::ScrollTo(int wanted)
{
    wanted = std::clamp(wanted, 0, LastPosition());
    if (std::exchange(position, wanted) == wanted)
        return false;
    ShowPosition();
    return true;
}

bool Scrolling::Reveal(int begin, int end) { return ScrollTo(PositionFor(begin, end, position, page)); }

// With page 10 at position 0, showing 12 to 15 gives 5. `begin` is applied last, so it wins when
// the item is longer than the page.
int Scrolling::PositionFor(int begin, int end, int position, int page)
{
    bool const isFilled = begin <= position && position + page <= end;
    return isFilled ? position : std::min(std::max(position, end - page), begin);
}

bool Scrolling::OnScroll(int code, int line)
{
    return ScrollTo(ScrolledPosition(GetScrollInfo(window, number), code, line));
}

void Scrolling::ShowPosition() const
{
    if (StyleOf(window) & (number == SB_VERT ? WS_VSCROLL : WS_HSCROLL))
        SetScrollInfo(
            window, number, { .min = 0, .max = std::max(length - 1, 0), .page = page, .position = position });
}
