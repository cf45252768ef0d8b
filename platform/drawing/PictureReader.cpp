/*
 * Turns the bytes of a picture file into pixels by way of gdk-pixbuf. The first bytes choose the
 * loader, whose signals refuse excessive sizes and note which rows arrived. Only a picture found
 * whole goes on: it is shrunk to the screen, turned upright and converted to colours multiplied by
 * their alpha. Failure at any step gives an empty buffer.
 */
#include "platform/drawing/PictureReader.h"

#include <gdk-pixbuf/gdk-pixbuf.h>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <memory>

using namespace std::string_view_literals;

namespace {

// A file of some kilobytes can claim any size.
constexpr int longestSide = 0x7FFF, mostPixels = 64 << 20;
constexpr Size screen { 1920, 1200 }; // a few kilobytes, unpacked and kept in full, can take all memory

// The loaders of some formats take half a file for a whole one.
struct Rows { // that have been unpacked
    // These start values make the first noted rows replace both.
    int first = longestSide, end = 0;
};
using WholeCheck = bool(std::string_view file, Rows const&, int height);
bool HasAllRows(std::string_view, Rows const& rows, int height)
{
    return rows.first == 0 && rows.end == height;
}
// Searching from the last start of pixel data keeps the end mark of an embedded preview from
// counting. Without such a start the search begins at npos and finds nothing.
bool HasEndMark(std::string_view file, Rows const&, int)
{
    return file.find("\xFF\xD9", file.rfind("\xFF\xDA")) != file.npos; // behind the last part with pixels
}
// For this kind the answers of the loader itself, from writing and closing, have to do.
bool IsChecked(std::string_view, Rows const&, int) { return true; }

struct Format {
    std::string_view begin;
    char const* name;
    WholeCheck* isWhole;
};
// The suffix sv keeps the zero bytes in the icon marks; a plain C string would end at the first.
constexpr Format formats[] = {
    { "BM"sv, "bmp", HasAllRows }, { "GIF8"sv, "gif", IsChecked }, { "\xFF\xD8\xFF"sv, "jpeg", HasEndMark },
    { "\x89PNG"sv, "png", HasAllRows }, { "\0\0\1\0"sv, "ico", HasAllRows },
    { "\0\0\2\0"sv, "ico", HasAllRows }, // a pointer
};

struct Release {
    void operator()(void* object) const { g_object_unref(object); }
};
using Picture = std::unique_ptr<GdkPixbuf, Release>;

// Called when the loader knows the size but has not yet unpacked pixels. The sides are tested
// first, so the division is never by 0. For 10000 x 8000 the limit is 67108864 / 8000 = 8388, so
// that width is refused.
void RefuseSize(GdkPixbufLoader* loader, int width, int height, void*)
{
    if (width <= 0 || height <= 0 || width > longestSide || height > longestSide
        || width > mostPixels / height)
        gdk_pixbuf_loader_set_size(loader, 0, 0); // nothing is unpacked
}

void NoteRows(GdkPixbufLoader*, int, int y, int, int height, void* noted)
{
    auto& rows = *static_cast<Rows*>(noted);
    // Only the outer bounds are kept, so rows may arrive from the bottom up as well.
    rows = { std::min(rows.first, y), std::max(rows.end, y + height) };
}

// In small steps, because a loader that has refused something finishes its step.
bool Unpack(GdkPixbufLoader& loader, std::string_view file)
{
    constexpr std::size_t step = 4096;
    bool isRead = true;
    for (; isRead && !file.empty(); file.remove_prefix(std::min(step, file.size())))
        isRead = gdk_pixbuf_loader_write(&loader, reinterpret_cast<unsigned char const*>(file.data()),
            std::min(step, file.size()), nullptr);
    return isRead;
}

// Gives alpha in the top byte, then red, green and blue, each multiplied by alpha and rounded.
// Parts 255, 128, 0 with alpha 128 become 128, 64, 0, that is 0x80804000.
std::uint32_t PixelAt(unsigned char const* parts, bool hasAlpha)
{
    std::uint32_t const alpha = hasAlpha ? parts[3] : 255;
    std::uint32_t pixel = alpha;
    for (int part = 0; part < 3; ++part)
        pixel = pixel << 8 | (parts[part] * alpha + 127) / 255;
    return pixel;
}

Picture FittedToScreen(GdkPixbuf* read)
{
    int const width = gdk_pixbuf_get_width(read), height = gdk_pixbuf_get_height(read);
    // The 1.0 keeps small pictures from being enlarged. One of 3840 x 1200 has share 0.5 and
    // becomes 1920 x 600.
    double const share = std::min({ 1.0, double(screen.width) / width, double(screen.height) / height });
    // The loader keeps its own reference, and the result will release one, so one has to be added.
    if (share == 1)
        return Picture(GDK_PIXBUF(g_object_ref(read)));
    Picture fitted(gdk_pixbuf_scale_simple(read, std::max(1, static_cast<int>(width * share)),
        std::max(1, static_cast<int>(height * share)), GDK_INTERP_BILINEAR));
    // Scaling makes a new object without the options of the old, and the orientation is needed
    // afterwards.
    if (fitted)
        gdk_pixbuf_copy_options(read, fitted.get()); // which side is up
    return fitted;
}

PixelBuffer Converted(GdkPixbuf const* read)
{
    PixelBuffer picture({ gdk_pixbuf_get_width(read), gdk_pixbuf_get_height(read) });
    bool const hasAlpha = gdk_pixbuf_get_has_alpha(read);
    int const step = gdk_pixbuf_get_n_channels(read);
    unsigned char const* row = gdk_pixbuf_read_pixels(read);
    // Rows may be padded, so the step to the next is the stride, not width times channels.
    for (int y = 0; y < picture.GetSize().height; ++y, row += gdk_pixbuf_get_rowstride(read))
        for (int x = 0; x < picture.GetSize().width; ++x)
            picture.Row(y)[x] = PixelAt(row + x * step, hasAlpha);
    return picture;
}

}

PixelBuffer ReadPicture(std::string_view file, Size* trueSize)
{
    auto const* const format
        = std::ranges::find_if(formats, [&](Format const& each) { return file.starts_with(each.begin); });
    if (format == std::end(formats))
        return {};
    std::unique_ptr<GdkPixbufLoader, Release> const loader(
        gdk_pixbuf_loader_new_with_type(format->name, nullptr));
    if (!loader)
        return {};
    Rows rows;
    g_signal_connect(loader.get(), "size-prepared", G_CALLBACK(RefuseSize), nullptr);
    g_signal_connect(loader.get(), "area-updated", G_CALLBACK(NoteRows), &rows);
    bool const isRead = Unpack(*loader, file);
    // Closed even after a failed write, since a loader must be closed before it is released.
    // Closing may still deliver rows, so the check for wholeness has to follow it.
    bool const isClosed = gdk_pixbuf_loader_close(loader.get(), nullptr);
    // Belongs to the loader and must not be released here; it is valid as long as the loader
    // lives.
    GdkPixbuf* const read = gdk_pixbuf_loader_get_pixbuf(loader.get());
    bool const isWhole
        = isRead && isClosed && read && format->isWhole(file, rows, gdk_pixbuf_get_height(read));
    Picture const fitted = isWhole ? FittedToScreen(read) : nullptr;
    Picture const upright(fitted ? gdk_pixbuf_apply_embedded_orientation(fitted.get()) : nullptr);
    if (!upright)
        return {};
    // Set only on success; otherwise the caller's value stays as it was.
    if (trueSize) {
        Size const stored { gdk_pixbuf_get_width(read), gdk_pixbuf_get_height(read) };
        // Turned by a quarter if exactly one of the two is upright in shape. A stored 4000 x 3000
        // is fitted to 1600 x 1200 and turned to 1200 x 1600, so the true size is given as 3000 x
        // 4000.
        bool const isTurned = (gdk_pixbuf_get_width(fitted.get()) < gdk_pixbuf_get_height(fitted.get()))
            != (gdk_pixbuf_get_width(upright.get()) < gdk_pixbuf_get_height(upright.get()));
        *trueSize = isTurned ? Size { stored.height, stored.width } : stored;
    }
    return Converted(upright.get());
}

PixelBuffer ReadPictureFile(std::string const& path, Size* trueSize)
{
    // Four bytes for each allowed pixel; the size is tested before memory is taken for the file.
    constexpr std::uintmax_t mostBytes = std::uintmax_t { mostPixels } * 4;
    std::error_code error;
    auto const size = std::filesystem::file_size(path, error);
    if (error || size > mostBytes)
        return {};
    std::string bytes(size, '\0');
    std::ifstream file(path, std::ios::binary);
    file.read(bytes.data(), static_cast<std::streamsize>(size));
    // Only the bytes really read are passed on: the file may have become shorter since its size
    // was asked, and one that cannot be opened gives none.
    return ReadPicture(std::string_view(bytes).substr(0, static_cast<std::size_t>(file.gcount())), trueSize);
}
