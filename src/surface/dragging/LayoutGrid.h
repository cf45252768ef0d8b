#pragma once

#include "platform/windows/Types.h"

struct Environment;

// The dots that objects snap to while they are placed, moved and sized.
struct LayoutGrid {
    static constexpr int spacing = 8;

    bool on = true, show = false;
    int x = spacing, y = spacing; // pixels from dot to dot

    void Read(Environment&); // as the developer has set it
    void Write(Environment&) const;

    enum class Change { place, move, size };
    struct Snapped {
        Rect place;
        Point anchorShift; // of the drag, so that the pointer keeps its distance from what it holds
    };
    Snapped Snap(Rect, Change, bool isLine = false) const; // as it is while the grid is off
};
