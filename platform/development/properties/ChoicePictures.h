#pragma once

#include "platform/windows/PixelBuffer.h"

// Small pictures side by side, which descriptors name by number.
PixelBuffer const& PictureStrip(int bitmap);
