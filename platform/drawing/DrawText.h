#pragma once

#include "platform/drawing/DeviceContext.h"

#include <string_view>
#include <vector>

// Text arranged in a rectangle.
enum : unsigned {
    DT_LEFT = 0x0000,
    DT_TOP = 0x0000,
    DT_CENTER = 0x0001,
    DT_RIGHT = 0x0002,
    DT_VCENTER = 0x0004,
    DT_BOTTOM = 0x0008,
    DT_WORDBREAK = 0x0010,
    DT_SINGLELINE = 0x0020,
    DT_EXPANDTABS = 0x0040, // to every eighth average width
    DT_NOCLIP = 0x0100,
    DT_CALCRECT = 0x0400,
    DT_NOPREFIX = 0x0800,
    DT_END_ELLIPSIS = 0x8000,
};
// "&" underlines the next character unless DT_NOPREFIX is given. DT_CALCRECT only measures into `rect`.
// Gives the height of the text.
int DrawText(DeviceContext&, std::string_view, Rect& rect, unsigned format);

// The lines in which it stands there, once its "&" are gone.
std::vector<std::string_view> GetTextLines(Font, std::string_view shown, int width, unsigned format);
