#pragma once

#include "platform/drawing/Handles.h"

struct AttributeBlock;

enum class Border : std::uint8_t { none, shadowBox, box, resize, underline, lowered, raised };

// Both give back the styles with this border in place of any other. A title bar stays.
Style vmBorderStyle(Style, Border);
Style vmBorderExStyle(Style exStyle, Border);

// A static text's border in its own colour, over the one that WM_NCPAINT has drawn.
void vmDrawBorder(AttributeBlock const&);

// The size of a whole window from that of its client area.
Size vmWindowSizeForStyle(Size client, Style, Style exStyle, bool menu);
