#pragma once

#include "platform/windows/controls/Scrolling.h"

struct AttributeBlock;

// The controls of a running window, or of a user object, that has scroll bars: they move with them, as far as
// the outermost ones lie. A window that was made smaller gets them, too, for what was in sight at first.
class ScrolledContents {
public:
    explicit ScrolledContents(AttributeBlock& container); // with all its windows
    ScrolledContents(ScrolledContents const&) = delete;

    static bool MayScroll(AttributeBlock const&);

    void Fit(); // after the container has got another size
    void OnScroll(int bar, int code);
    void Reveal(Rect screen);

private:
    void Follow();

    AttributeBlock& container;
    Size const first; // the room that there was
    int const menu; // the height of the menu
    Scrolling across, down; // in pixels
    Point shown; // where both were when the controls moved last
};
