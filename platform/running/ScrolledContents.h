#pragma once

#include "platform/windows/controls/Scrolling.h"

struct AttributeBlock;

// The controls of a running window, or of a user object, that has scroll bars: they move with them, as far as
// the outermost ones lie.
class ScrolledContents {
public:
    explicit ScrolledContents(AttributeBlock& container); // with all its windows
    ScrolledContents(ScrolledContents const&) = delete;

    static bool HasBars(AttributeBlock const&);

    void Fit(); // after the container has got another size
    void OnScroll(int bar, int code);
    void Reveal(Rect screen);

private:
    void Follow();

    AttributeBlock& container;
    Scrolling across, down; // in pixels
    Point shown; // where both were when the controls moved last
};
