#pragma once

#include "platform/windows/Controls.h"
#include "platform/windows/Metrics.h"

// How far the contents of a window are scrolled in one direction, with the bar that shows it. Counts in what
// its owner likes: rows, columns or pixels.
class Scrolling {
public:
    enum class Bar { never, whenNeeded, always };

    // `owner` may still be without its window.
    Scrolling(Window const& owner, int barNumber, Bar whenShown)
        : window(owner)
        , number(barNumber)
        , bar(whenShown)
    {
    }

    int Position() const { return position; }
    int LastPosition() const;

    // How much there is, and how much of it is seen at once. A bar that comes or goes changes the size of the
    // window, which then fits again.
    void Fit(int all, int seen);

    // These tell whether it moved: then all has to be drawn again.
    bool ScrollTo(int wanted);
    bool Reveal(int begin, int end); // moves no further than it takes
    // Where the page begins then: with what is longer, unless that fills the page already.
    static int PositionFor(int begin, int end, int position, int page);
    bool OnScroll(int code, int line = 1); // WM_HSCROLL or WM_VSCROLL

private:
    void ShowPosition() const;

    Window const& window;
    int const number;
    Bar const bar;
    int position = 0;
    int length = 0, page = 0;
};

// The room that is left in a window beside the scroll bars that its contents need. `contentsIn(room)` tells
// how large they are when they have that room. It does not matter which bars there are now.
template<class Contents>
Size RoomBesideBars(Window window, Contents contentsIn)
{
    auto room = GetWindowRect(window).GetSize();
    auto const frame
        = FrameOf(StyleOf(window) & ~Style { WS_VSCROLL | WS_HSCROLL }, ExStyleOf(window), false);
    room.width -= frame.left + frame.right;
    room.height -= frame.top + frame.bottom;
    for (bool hasDown = false, hasAcross = false;;) {
        Size const contents = contentsIn(room);
        bool const needsDown = !hasDown && contents.height > room.height,
                   needsAcross = !hasAcross && contents.width > room.width;
        if (!needsDown && !needsAcross)
            return room;
        hasDown |= needsDown;
        hasAcross |= needsAcross;
        room.width -= needsDown ? GetSystemMetrics(SM_CXVSCROLL) : 0;
        room.height -= needsAcross ? GetSystemMetrics(SM_CYHSCROLL) : 0;
    }
}
