#pragma once

#include "platform/drawing/Handles.h"

struct Environment;

// The dots that objects snap to while they are placed, moved and sized.
struct LayoutGrid {
    static constexpr int spacing = 8;

    bool on = true, show = false;
    int x = spacing, y = spacing; // pixels from dot to dot

    void Read(Environment&); // as the developer has set it
    void Write(Environment&) const;

    Point Snap(Point) const; // to the dot to its left and above; as it is while the grid is off
};
