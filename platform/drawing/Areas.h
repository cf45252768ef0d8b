#pragma once

#include "platform/drawing/DeviceContext.h"

#include <optional>

// What fills pixels without a pen.
void FillRect(DeviceContext&, Rect, Brush);
void FrameRect(DeviceContext&, Rect, Brush); // one pixel wide
void InvertRect(DeviceContext&, Rect);
void DrawFocusRect(DeviceContext&, Rect); // dotted; drawn again it is gone
void SetPixel(DeviceContext&, Point, Colour);
// Stretched to fit. What lies below is seen through transparent and half-transparent pixels.
void DrawPicture(DeviceContext&, Rect target, PixelBuffer const&, Rect source);
Rect PlaceOfPicture(Rect room, Size picture); // in its middle, and smaller where it has to be

enum : unsigned {
    BDR_RAISEDOUTER = 0x0001,
    BDR_SUNKENOUTER = 0x0002,
    BDR_RAISEDINNER = 0x0004,
    BDR_SUNKENINNER = 0x0008,
    EDGE_RAISED = BDR_RAISEDOUTER | BDR_RAISEDINNER,
    EDGE_SUNKEN = BDR_SUNKENOUTER | BDR_SUNKENINNER,
    EDGE_ETCHED = BDR_SUNKENOUTER | BDR_RAISEDINNER,
    EDGE_BUMP = BDR_RAISEDOUTER | BDR_SUNKENINNER,
    BF_LEFT = 0x0001,
    BF_TOP = 0x0002,
    BF_RIGHT = 0x0004,
    BF_BOTTOM = 0x0008,
    BF_RECT = 0x000F,
    BF_MIDDLE = 0x0800, // fills what lies inside
    BF_SOFT = 0x1000, // the lighter look of buttons
    BF_ADJUST = 0x2000, // needless: the inside always comes back
    BF_FLAT = 0x4000,
};
Rect DrawEdge(DeviceContext&, Rect, unsigned edge, unsigned flags); // gives what lies inside the edge
