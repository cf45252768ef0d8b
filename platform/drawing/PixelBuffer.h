#pragma once

#include "platform/drawing/Handles.h"

#include <cstdint>
#include <string>
#include <vector>

// A picture in memory: one 0xAARRGGBB word a pixel, row by row. The colours of a half-transparent pixel are
// as they look on black. The screen is a picture, too.
class PixelBuffer {
public:
    PixelBuffer() = default;
    explicit PixelBuffer(Size, Colour fill = 0);

    Size GetSize() const { return size; }
    std::uint32_t* Row(int y)
    {
        return pixels.data() + static_cast<std::size_t>(y) * static_cast<std::size_t>(size.width);
    }
    std::uint32_t const* Row(int y) const { return const_cast<PixelBuffer*>(this)->Row(y); }
    Colour At(Point) const; // black outside
    bool SavePng(std::string const& path) const;

    friend bool operator==(PixelBuffer const&, PixelBuffer const&) = default;

private:
    Size size;
    std::vector<std::uint32_t> pixels;
};

inline constexpr std::uint32_t transparentPixel = 0;

constexpr std::uint32_t PixelOf(Colour colour)
{
    return 0xFF000000 | (colour & 0xFF) << 16 | (colour & 0xFF00) | (colour >> 16 & 0xFF);
}
constexpr Colour ColourOf(std::uint32_t pixel) { return PixelOf(pixel) & 0xFFFFFF; }
