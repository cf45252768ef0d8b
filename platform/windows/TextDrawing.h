#pragma once

#include <string_view>

#include "platform/windows/DeviceContext.h"

// Text is measured, drawn and given its caret by the same widths, whatever the machine.
struct TextMetrics {
    int height = 0, ascent = 0, descent = 0, averageWidth = 0;
};
TextMetrics GetTextMetrics(DeviceContext const&);
TextMetrics GetTextMetrics(Font);
Size GetTextExtentPoint(DeviceContext const&, std::string_view);
Size GetTextExtentPoint(Font, std::string_view);
int GetTextOffset(Font, std::string_view, std::size_t bytes); // where the caret stands before that byte
std::size_t GetTextIndex(Font, std::string_view, int x); // byte of the character border nearest to x

enum : unsigned { ETO_OPAQUE = 0x0002, ETO_CLIPPED = 0x0004 };
void TextOut(DeviceContext&, Point, std::string_view); // the point is the text's top left corner
void ExtTextOut(DeviceContext&, Point, unsigned options, Rect const&, std::string_view);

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
