#pragma once

struct Environment;

// The dots that objects snap to while they are placed, moved and sized.
struct LayoutGrid {
    static constexpr int spacing = 8;

    bool on = true, show = false;
    int x = spacing, y = spacing; // pixels from dot to dot

    void Read(Environment&); // as the developer has set it
};
