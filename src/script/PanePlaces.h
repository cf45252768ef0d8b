#pragma once

#include "platform/drawing/Handles.h"

#include <string>
#include <string_view>

// How the panes of a script view share its height, as layouts keep it: "40%40%20 33 33 0 0 1".
struct PaneShares {
    std::string bar = "40%40%20"; // widths of the lists above the script
    int prototype = 33, errors = 33; // per cent
    bool isPrototypeShown = false, areErrorsShown = false; // the second is not kept
    std::string level = "0"; // of the lists
    bool areLabelsShown = true; // of the prototype

    void Read(std::string_view);
    std::string Write() const;
};

struct PanePlaces {
    Rect prototypeButton, errorButton;
    Rect prototype, upperSplitter; // empty while it is hidden
    Rect editor;
    Rect lowerSplitter, errors; // the same
};
constexpr int paneButtonWidth = 20, splitterHeight = 4;

// The bar has the upper `barHeight`, all but the buttons beside it.
PanePlaces PlacePanes(Rect client, int barHeight, PaneShares);
int ShareAt(int y, Rect client, int barHeight, int otherwise); // per cent of what lies below the bar
