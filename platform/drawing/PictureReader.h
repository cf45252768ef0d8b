#pragma once

#include "platform/drawing/PixelBuffer.h"

#include <string>
#include <string_view>

// Reads the bytes of a BMP, GIF, JPEG, PNG or icon file. Empty when they are none of these, are cut off, or
// would unpack to more than anybody can look at. What is larger than a screen is made smaller, and `trueSize`
// tells how large it was.
PixelBuffer ReadPicture(std::string_view file, Size* trueSize = nullptr);
PixelBuffer ReadPictureFile(std::string const& path, Size* trueSize = nullptr);
