/*
 * Decodes a picture file held in memory with gdk-pixbuf and converts it to a PixelBuffer. The
 * loader reports the size to RefuseSize on the way, and Converted copies the finished pixels.
 * Empty or unreadable input gives an empty picture.
 */
#include "platform/windows/PictureReader.h"

#include <memory>

#include <gdk-pixbuf/gdk-pixbuf.h>

namespace {

constexpr int mostPixels = 64 << 20;

struct Release {
    void operator()(GdkPixbufLoader* loader) const { g_object_unref(loader); }
};

void RefuseSize(GdkPixbufLoader* loader, int width, int height, void*)
{
    // Dividing avoids the overflow of width * height: for 65536 by 65536 the limit is 1024, so it
    // is refused. Height is known to be positive by then.
    if (width <= 0 || height <= 0 || width > mostPixels / height)
        gdk_pixbuf_loader_set_size(loader, 0, 0);
}

// Colours as they are seen on black, which is how half-transparent ones can be added up.
std::uint32_t PixelAt(unsigned char const* parts, bool hasAlpha)
{
    std::uint32_t const alpha = hasAlpha ? parts[3] : 255;
    std::uint32_t pixel = alpha;
    // Alpha ends up in the top byte, then red, green and blue. Adding 127 rounds: 3 at alpha 128
    // becomes 2, not 1.
    for (int part = 0; part < 3; ++part)
        pixel = pixel << 8 | (parts[part] * alpha + 127) / 255;
    return pixel;
}

PixelBuffer Converted(GdkPixbuf const* read)
{
    PixelBuffer picture({ gdk_pixbuf_get_width(read), gdk_pixbuf_get_height(read) });
    bool const hasAlpha = gdk_pixbuf_get_has_alpha(read);
    int const step = gdk_pixbuf_get_n_channels(read);
    unsigned char const* row = gdk_pixbuf_read_pixels(read);
    // Rows may be padded, so the row stride leads to the next one.
    for (int y = 0; y < picture.GetSize().height; ++y, row += gdk_pixbuf_get_rowstride(read))
        for (int x = 0; x < picture.GetSize().width; ++x)
            picture.Row(y)[x] = PixelAt(row + x * step, hasAlpha);
    return picture;
}

}

PixelBuffer ReadPicture(std::string_view file)
{
    if (file.empty())
        return {};
    std::unique_ptr<GdkPixbufLoader, Release> const loader(gdk_pixbuf_loader_new());
    g_signal_connect(loader.get(), "size-prepared", G_CALLBACK(RefuseSize), nullptr);
    auto const* const bytes = reinterpret_cast<unsigned char const*>(file.data());
    bool const isRead = gdk_pixbuf_loader_write(loader.get(), bytes, file.size(), nullptr);
    bool const isWhole = gdk_pixbuf_loader_close(loader.get(), nullptr);
    GdkPixbuf const* const read = isRead && isWhole ? gdk_pixbuf_loader_get_pixbuf(loader.get()) : nullptr;
    // The loader owns the decoded picture, so it is copied before the loader is released.
    return read ? Converted(read) : PixelBuffer();
}
