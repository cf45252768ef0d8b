#pragma once

#include "platform/drawing/Drawing.h"
#include "platform/windows/Windows.h"

// Draws the border that a window with these styles has, whoever owns the place. Gives what lies within.
Rect DrawBorder(DeviceContext&, Rect place, Style, Style exStyle);
