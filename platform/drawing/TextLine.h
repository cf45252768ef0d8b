#pragma once

#include "platform/drawing/DeviceContext.h"

#include <string_view>

// A line of text is measured, drawn and given its caret by the same widths, whatever the machine. A tab goes
// on to the next multiple of `tabWidth`; without one it is a character like others.
struct TextMetrics {
    int height = 0, ascent = 0, descent = 0, averageWidth = 0;
};
TextMetrics GetTextMetrics(DeviceContext const&);
TextMetrics GetTextMetrics(Font);
Size GetTextExtentPoint(DeviceContext const&, std::string_view, int tabWidth = 0);
Size GetTextExtentPoint(Font, std::string_view, int tabWidth = 0);
int GetTextOffset(Font, std::string_view, std::size_t bytes); // where the caret stands before that byte
std::size_t GetTextIndex(Font, std::string_view, int x); // byte of the character border nearest to x
std::size_t GetTextFit(
    Font, std::string_view, int width, int tabWidth = 0); // bytes of the characters that fit

void TextOut(
    DeviceContext&, Point, std::string_view, int tabWidth = 0); // the point is the text's top left corner
