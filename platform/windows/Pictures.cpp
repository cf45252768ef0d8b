#include <algorithm>

#include "platform/Log.h"
#include "platform/windows/DrawingObjects.h"
#include "platform/windows/Input.h"
#include "platform/windows/Resources.h"

namespace {

constexpr PaletteEntry commonPalette[] = {
    { 'k', RGB(0, 0, 0) },
    { 'w', RGB(255, 255, 255) },
    { 's', RGB(128, 128, 128) },
    { 'l', RGB(192, 192, 192) },
    { 'r', RGB(128, 0, 0) },
    { 'R', RGB(255, 0, 0) },
    { 'g', RGB(0, 128, 0) },
    { 'G', RGB(0, 255, 0) },
    { 'b', RGB(0, 0, 128) },
    { 'B', RGB(0, 0, 255) },
    { 'y', RGB(128, 128, 0) },
    { 'Y', RGB(255, 255, 0) },
    { 'm', RGB(128, 0, 128) },
    { 'M', RGB(255, 0, 255) },
    { 'c', RGB(0, 128, 128) },
    { 'C', RGB(0, 255, 255) },
};

std::uint32_t PixelOfMark(char mark, std::span<PaletteEntry const> palette)
{
    for (std::span<PaletteEntry const> const colours :
        { palette, std::span<PaletteEntry const>(commonPalette) }) {
        auto const found = std::ranges::find(colours, mark, &PaletteEntry::mark);
        if (found != colours.end())
            return PixelOf(found->colour);
    }
    return transparentPixel;
}

}

PixelBuffer PictureOf(PictureResource const& resource)
{
    std::size_t width = 0;
    for (std::string_view const row : resource.rows)
        width = std::max(width, row.size());
    PixelBuffer picture({ static_cast<int>(width), static_cast<int>(resource.rows.size()) });
    for (int y = 0; y < picture.GetSize().height; ++y) {
        std::string_view const row = resource.rows[static_cast<std::size_t>(y)];
        std::fill_n(picture.Row(y), width, transparentPixel);
        std::ranges::transform(
            row, picture.Row(y), [&](char mark) { return PixelOfMark(mark, resource.palette); });
    }
    return picture;
}

Bitmap LoadBitmap(int id)
{
    if (PictureResource const* const resource = FindBitmap(id))
        return CreateBitmap(PictureOf(*resource));
    LogLine("There is no bitmap " + std::to_string(id) + ".");
    return {};
}

Size GetBitmapSize(Bitmap bitmap) { return PictureOf(bitmap).GetSize(); }

Icon LoadIcon(int id) { return FindIcon(id) ? Icon(id) : Icon {}; }

PixelBuffer PictureOf(Icon icon)
{
    PictureResource const* const resource = FindIcon(static_cast<int>(icon.value));
    return resource ? PictureOf(*resource) : PixelBuffer();
}
