/*
 * Finds pictures built into the program by name and unpacks each at its first use.
 */
#include "platform/drawing/PackedPictures.h"

#include "platform/CodePage.h"
#include "platform/drawing/PictureReader.h"

#include <algorithm>
#include <map>

using namespace std::string_view_literals;

namespace {

// The table is compiled in, so views of its files stay valid as long as the program runs.
constexpr PackedPicture pictures[] = {
#include "PackedPictures.inc"
};

}

std::span<PackedPicture const> PackedPictures() { return pictures; }

std::string_view FindPackedPicture(std::string_view name)
{
    auto const* const found
        = std::ranges::find_if(pictures, [&](auto const& picture) { return SameName(picture.name, name); });
    return found == std::end(pictures) ? std::string_view() : found->file;
}

PixelBuffer const& GetPackedPicture(std::string_view name)
{
    // A map never moves its entries, so references given out stay valid when more are added.
    // Unknown names are remembered too, as empty pictures.
    static std::map<std::string, PixelBuffer, NameOrder> unpacked;
    auto known = unpacked.find(name);
    if (known == unpacked.end())
        known = unpacked.emplace(name, ReadPicture(FindPackedPicture(name))).first;
    return known->second;
}
