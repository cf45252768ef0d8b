#pragma once

#include "platform/drawing/DeviceContext.h"

// Pictures on buttons and the like, in their own size.
enum class PictureState { normal, disabled }; // disabled: as if pressed into the ground
void DrawPictureAt(DeviceContext&, Point, PixelBuffer const&, PictureState);
