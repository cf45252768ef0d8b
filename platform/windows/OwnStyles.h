#pragma once

#include "platform/windows/Windows.h"

// Styles that only the controls of an application have.
enum : Style {
    ES_FIXEDTEXT = 0x4000, // no more can be typed than there is room for
    CBS_OWNBORDER = 0x1000, // round the field lies the border of the window's styles; else it is lowered
    CBS_FIXEDTEXT = 0x8000,
};

// The boxes in a title bar: in the style of a control, the keyboard has their bits.
enum : Style { WS_EX_MAXIMIZEBOX = 0x04000000, WS_EX_MINIMIZEBOX = 0x08000000 };

constexpr bool HasBox(Style style, Style exStyle, Style box)
{
    bool const isControl = style & WS_CHILD && !(exStyle & WS_EX_MDICHILD);
    return !isControl || box == WS_SYSMENU ? (style & box) != 0
        : box == WS_MAXIMIZEBOX            ? (exStyle & WS_EX_MAXIMIZEBOX) != 0
                                           : (exStyle & WS_EX_MINIMIZEBOX) != 0;
}
