#pragma once

#include "platform/drawing/Handles.h"

#include <vector>

enum class TabSide { top, bottom, left, right };

constexpr bool IsUpright(TabSide side) { return side == TabSide::left || side == TabSide::right; }

// Where the labels of a tab stand, and what room they leave for the pages.
struct TabLayout {
    struct Label {
        Rect place;
        TabSide side;
        bool isWhole = false; // not cut by the arrows
    };
    std::vector<Label> labels; // those that are scrolled away have no place
    Rect frame; // round the pages
    Rect arrows; // empty: all labels have room
};

struct TabLayoutInput {
    std::vector<int> lengths; // of the labels, along their edge
    int thickness = 0; // of all of them
    Rect area;
    TabSide side, sideOfLater; // than the chosen one
    int chosen = 0, first = 0; // `first` is the one up to which they are scrolled
    bool multiline = false, fixedWidth = false, raggedRight = false;
    int alignment = 0; // 0 at the beginning, 1 in the middle, 2 at the end
};

constexpr int tabArrowSize = 16; // of each of the two

TabLayout LayOutTabs(TabLayoutInput);
