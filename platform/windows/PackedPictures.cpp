/*
 * Gives access to the pictures compiled into the program, all together or one by name; an unknown
 * name yields an empty view.
 */
#include "platform/windows/PackedPictures.h"

#include <algorithm>

using namespace std::string_view_literals;

namespace {

constexpr PackedPicture pictures[] = {
#include "PackedPictures.inc"
};

}

std::span<PackedPicture const> PackedPictures() { return pictures; }

std::string_view FindPackedPicture(std::string_view name)
{
    auto const found = std::ranges::find(pictures, name, &PackedPicture::name);
    return found == std::end(pictures) ? std::string_view() : found->file;
}
