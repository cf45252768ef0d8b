#pragma once

#include "platform/drawing/Drawing.h"

// What captions show, and the menu bar while an MDI child is maximised.
void DrawCaptionButton(DeviceContext&, Rect, int command, bool pressed); // SC_CLOSE, SC_MAXIMIZE and so on
Icon CreateIcon(PixelBuffer const&);
void DestroyIcon(Icon); // one that was created
void DrawWindowIcon(DeviceContext&, Rect, Icon = {}); // a plain page for a window without an icon
