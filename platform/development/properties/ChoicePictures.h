#pragma once

#include "platform/drawing/PixelBuffer.h"

// Small pictures side by side, which descriptors name by number.
PixelBuffer const& PictureStrip(int bitmap);
