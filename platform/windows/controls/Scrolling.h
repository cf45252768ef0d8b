#pragma once

#include "platform/windows/Controls.h"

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

    void SetBar(Bar whenShown) { bar = whenShown; } // from the next Fit on

    // How much there is, and how much of it is seen at once. A bar that comes or goes changes the size of the
    // window, which then fits again.
    void Fit(int all, int seen);

    // These tell whether it moved: then all has to be drawn again.
    bool ScrollTo(int wanted);
    bool Reveal(int begin, int end); // moves no further than it takes
    bool OnScroll(int code, int line = 1); // WM_HSCROLL or WM_VSCROLL

private:
    void ShowPosition() const;

    Window const& window;
    int const number;
    Bar bar;
    int position = 0;
    int length = 0, page = 0;
};
