#pragma once

#include "platform/drawing/Drawing.h"

#include <span>
#include <string_view>

// Small marks, drawn pixel by pixel so that they look the same in every size of window.

enum class Direction { up, down, left, right };
void DrawArrow(DeviceContext&, Rect cell, Direction, Colour); // in the middle of the cell
void DrawDisabledArrow(DeviceContext&, Rect cell, Direction);

void DrawTick(DeviceContext&, Rect cell, Colour); // the mark of a check box

// Stands for a picture that is missing, in controls and in the rows of lists. Reports have a frame in its
// place, title bars the icon of the application; tool buttons, tabs and the property list show none.
void DrawMissingPicture(DeviceContext&, Rect);

// Rows of marks: "#" ink, "w" field, "h" highlight, "l" light, "s" shadow, "d" dark shadow; " " stays as it
// is.
using MarkRows = std::span<std::string_view const>;
void DrawGlyph(DeviceContext&, Point at, MarkRows, Colour ink, Colour field);
