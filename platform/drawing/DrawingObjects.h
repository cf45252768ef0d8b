#pragma once

#include "platform/drawing/PixelBuffer.h"

// Pens, brushes and bitmaps are shared by number and live until DeleteObject; stock objects and the brushes
// of system colours live for ever. One that is gone draws nothing.
enum {
    PS_SOLID = 0,
    PS_DASH = 1,
    PS_DOT = 2,
    PS_DASHDOT = 3,
    PS_DASHDOTDOT = 4,
    PS_NULL = 5,
    PS_INSIDEFRAME = 6
};
enum {
    HS_HORIZONTAL = 0,
    HS_VERTICAL = 1,
    HS_FDIAGONAL = 2,
    HS_BDIAGONAL = 3,
    HS_CROSS = 4,
    HS_DIAGCROSS = 5
};
Pen CreatePen(int style, int width, Colour);
Brush CreateSolidBrush(Colour);
Brush CreateHatchBrush(int hatch, Colour);
Brush CreatePatternBrush(Bitmap); // keeps a copy of the picture
Bitmap CreateBitmap(PixelBuffer);

enum {
    WHITE_BRUSH = 0,
    LTGRAY_BRUSH = 1,
    GRAY_BRUSH = 2,
    DKGRAY_BRUSH = 3,
    BLACK_BRUSH = 4,
    NULL_BRUSH = 5,
    WHITE_PEN = 6,
    BLACK_PEN = 7,
    NULL_PEN = 8,
};
Pen GetStockPen(int);
Brush GetStockBrush(int);

enum {
    COLOR_SCROLLBAR = 0,
    COLOR_BACKGROUND = 1,
    COLOR_ACTIVECAPTION = 2,
    COLOR_INACTIVECAPTION = 3,
    COLOR_MENU = 4,
    COLOR_WINDOW = 5,
    COLOR_WINDOWFRAME = 6,
    COLOR_MENUTEXT = 7,
    COLOR_WINDOWTEXT = 8,
    COLOR_CAPTIONTEXT = 9,
    COLOR_ACTIVEBORDER = 10,
    COLOR_INACTIVEBORDER = 11,
    COLOR_APPWORKSPACE = 12,
    COLOR_HIGHLIGHT = 13,
    COLOR_HIGHLIGHTTEXT = 14,
    COLOR_BTNFACE = 15,
    COLOR_BTNSHADOW = 16,
    COLOR_GRAYTEXT = 17,
    COLOR_BTNTEXT = 18,
    COLOR_INACTIVECAPTIONTEXT = 19,
    COLOR_BTNHIGHLIGHT = 20,
    COLOR_3DDKSHADOW = 21,
    COLOR_3DLIGHT = 22,
    COLOR_INFOTEXT = 23,
    COLOR_INFOBK = 24,
};
Colour GetSysColor(int);
Brush GetSysColorBrush(int); // also good as a class background

// False: it was gone already, or is one of those that live for ever.
bool DeleteObject(Pen);
bool DeleteObject(Brush);
bool DeleteObject(Bitmap);

// What the numbers stand for, for whoever draws with them.
struct PenRecord {
    int style = PS_NULL;
    int width = 1;
    Colour colour = 0;
};
PenRecord PenOf(Pen);
PixelBuffer const& TileOf(
    Brush); // repeated over what is filled; one pixel for a solid brush, none for no brush
PixelBuffer const& PictureOf(Bitmap);
