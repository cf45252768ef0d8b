#pragma once

#include "platform/drawing/Handles.h"

// Fixed for the project: sizes that end up in saved objects are computed from them.
enum {
    SM_CXSCREEN = 0,
    SM_CYSCREEN = 1,
    SM_CXVSCROLL = 2,
    SM_CYHSCROLL = 3,
    SM_CYCAPTION = 4,
    SM_CXBORDER = 5,
    SM_CYBORDER = 6,
    SM_CXDLGFRAME = 7,
    SM_CYDLGFRAME = 8,
    SM_CYVTHUMB = 9,
    SM_CXHTHUMB = 10,
    SM_CXICON = 11,
    SM_CYICON = 12,
    SM_CYMENU = 15,
    SM_CYVSCROLL = 20,
    SM_CXHSCROLL = 21,
    SM_CXSIZE = 30,
    SM_CYSIZE = 31,
    SM_CXFRAME = 32,
    SM_CYFRAME = 33,
    SM_CXDOUBLECLK = 36,
    SM_CYDOUBLECLK = 37,
    SM_CXEDGE = 45,
    SM_CYEDGE = 46,
    SM_CXSMICON = 49,
    SM_CYSMICON = 50,
    SM_CYSMCAPTION = 51,
    SM_CXDRAG = 68,
    SM_CYDRAG = 69,
};
int GetSystemMetrics(int);

bool IsDrag(Point by); // so far has the mouse gone with its button down

constexpr int boxShadowWidth = 2;
constexpr Size checkMarkSize { 13, 13 };
constexpr int wheelScrollLines = 3;

// How much a window's frame takes on each side; one place for windows and for sizes computed in advance.
struct FrameExtent {
    int left = 0, top = 0, right = 0, bottom = 0;
    friend constexpr bool operator==(FrameExtent, FrameExtent) = default;
};
FrameExtent FrameOf(Style, Style exStyle, bool menu);

Rect Inside(Rect place, Size room); // moved so far that all of it is seen, or at least where it begins
Rect InReach(Rect place, Size room); // moved so far that the mouse can still get hold of the caption
