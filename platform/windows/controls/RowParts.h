#pragma once

#include "platform/drawing/ImageList.h"

#include <string_view>

// What the rows of list views and tree views look like.

constexpr int rowTextIndent = 2;

struct RowLook {
    bool isSelected = false, isFocused = false; // the focused one has a dotted frame
    bool isEnabled = true, hasFocus = true; // the list
    bool showsAlways = false; // that it is selected, without the focus, too
};
// Marks a selected row. The colour of the context is then the one to write on it.
void DrawRowMark(DeviceContext&, Rect, RowLook const&);
void DrawRowText(DeviceContext&, Rect label, std::string_view, unsigned format);
constexpr Point BelowText(Rect label) { return { label.left, label.bottom }; } // where its menu opens by key

// The picture before a row that tells its state, counted from 1. Without a list of pictures it is a check
// box.
constexpr int StateOf(unsigned itemState) { return static_cast<int>(itemState >> 12 & 0xF); }
Size StateImageSize(ImageList states, bool hasCheckBoxes);
void DrawStateImage(DeviceContext&, Rect place, ImageList states, int state);
