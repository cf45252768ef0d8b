#pragma once

#include "platform/drawing/PixelBuffer.h"

#include <span>
#include <string_view>

// The files of the folder "pictures", which are part of the program. Those of its folder "stock" serve
// applications, too; their names end with "!".
struct PackedPicture {
    std::string_view name, file;
};
std::span<PackedPicture const> PackedPictures();
std::string_view FindPackedPicture(std::string_view name); // its file; empty when there is none
PixelBuffer const& GetPackedPicture(std::string_view name); // empty when there is none; unpacked only once
