#include "platform/drawing/PackedPictures.h"

#include <algorithm>

#include "platform/CodePage.h"

using namespace std::string_view_literals;

namespace {

constexpr PackedPicture pictures[] = {
#include "PackedPictures.inc"
};

}

std::span<PackedPicture const> PackedPictures() { return pictures; }

std::string_view FindPackedPicture(std::string_view name)
{
    auto const* const found
        = std::ranges::find_if(pictures, [&](auto const& picture) { return sameName(picture.name, name); });
    return found == std::end(pictures) ? std::string_view() : found->file;
}
