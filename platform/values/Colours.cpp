#include "platform/values/Colours.h"

#include "platform/drawing/Drawing.h"

Colour vmColorToRGB(Colour colour)
{
    switch (colour) {
    case WindowTextColour:
        return GetSysColor(COLOR_WINDOWTEXT);
    case ButtonFaceColour:
        return GetSysColor(COLOR_BTNFACE);
    case HyperlinkColour:
        return RGB(0, 0, 255);
    case MdiBackgroundColour:
        return GetSysColor(COLOR_APPWORKSPACE);
    case WindowBackgroundColour:
        return GetSysColor(COLOR_WINDOW);
    default:
        return colour;
    }
}
