#pragma once

#include "platform/drawing/Handles.h"

#include <vector>

// Outlines of what follows the mouse. Like the pointer they lie over the finished picture: windows paint
// under them as if they were not there.
struct TrackingFrame {
    Rect place; // on the screen
    bool isLine = false; // from the left top corner to the right bottom one, wherever these lie
};
void ShowTrackingFrames(std::vector<TrackingFrame>, Rect visible = {}); // in place of those that are there
