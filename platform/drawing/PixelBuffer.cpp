/*
 * Makes a picture in memory filled with one colour, reads single pixels back as colours and writes
 * the picture to a PNG file through cairo.
 */
#include "platform/drawing/PixelBuffer.h"

#include <cairo.h>

#include <algorithm>

PixelBuffer::PixelBuffer(Size wanted, Colour fill)
    : size { std::max(wanted.width, 0), std::max(wanted.height, 0) }
    , pixels(static_cast<std::size_t>(size.width) * static_cast<std::size_t>(size.height), PixelOf(fill))
{
}

Colour PixelBuffer::At(Point at) const
{
    return Rect { 0, 0, size.width, size.height }.Contains(at) ? ColourOf(Row(at.y)[at.x]) : 0;
}

bool PixelBuffer::SavePng(std::string const& path) const
{
    // Cairo wants a pointer to changeable data, though writing a PNG only reads it. RGB24 ignores
    // the top byte, so alpha does not reach the file.
    auto* const data = reinterpret_cast<unsigned char*>(const_cast<std::uint32_t*>(pixels.data()));
    cairo_surface_t* const surface = cairo_image_surface_create_for_data(
        data, CAIRO_FORMAT_RGB24, size.width, size.height, size.width * 4);
    bool const saved = cairo_surface_write_to_png(surface, path.c_str()) == CAIRO_STATUS_SUCCESS;
    cairo_surface_destroy(surface);
    return saved;
}
