/*
 * Draws pictures with partly transparent pixels onto the buffer of a context, and works out where
 * a picture fits into a room. At equal size the pixels are combined directly; otherwise cairo
 * scales them. Both ways touch only the visible parts of the target.
 */
#include "platform/drawing/Areas.h"

#include <cairo.h>

#include <algorithm>
#include <memory>

namespace {

// Both colours hold their share already: what is on top leaves the rest of 255 to what lies below.
std::uint32_t Over(std::uint32_t top, std::uint32_t below)
{
    // Half-transparent red 0x80800000 over blue 0xFF0000FF leaves a rest of 127, so blue becomes
    // 127 and the result is 0xFF80007F.
    std::uint32_t const rest = 255 - (top >> 24);
    // Two parts are multiplied at once, each with 16 bits of room. The largest product, 255 * 255,
    // still fits after rounding, so nothing carries into the neighbour.
    std::uint32_t const redAndBlue = (below & 0xFF00FF) * rest,
                        alphaAndGreen = (below >> 8 & 0xFF00FF) * rest;
    auto const divided = [](std::uint32_t pair) { // by 255, rounded
        pair += 0x800080;
        return (pair + (pair >> 8 & 0xFF00FF)) >> 8 & 0xFF00FF;
    };
    return top + divided(redAndBlue) + (divided(alphaAndGreen) << 8);
}

// The part is in pixels of the screen buffer; the offset leads from there to the pixel of the
// picture.
void Copy(PixelBuffer& screen, Rect part, PixelBuffer const& picture, Point offset)
{
    for (int y = part.top; y < part.bottom; ++y) {
        std::uint32_t const* const from = picture.Row(y + offset.y) + offset.x;
        std::uint32_t* const to = screen.Row(y);
        for (int x = part.left; x < part.right; ++x) {
            std::uint32_t const pixel = from[x];
            if (pixel >> 24 == 255)
                to[x] = pixel;
            else if (pixel != transparentPixel)
                to[x] = Over(pixel, to[x]);
        }
    }
}

struct Release {
    void operator()(cairo_surface_t* surface) const { cairo_surface_destroy(surface); }
    void operator()(cairo_t* drawing) const { cairo_destroy(drawing); }
};
using Surface = std::unique_ptr<cairo_surface_t, Release>;

// The pixels themselves, not a copy.
Surface SurfaceOf(PixelBuffer const& picture, Rect part)
{
    // Cairo wants a writable pointer even for a picture that is only read. The step between rows
    // is that of the whole picture, so a part can be used in place; the buffer must outlive the
    // surface.
    auto* const corner = const_cast<std::uint32_t*>(picture.Row(part.top) + part.left);
    return Surface(cairo_image_surface_create_for_data(reinterpret_cast<unsigned char*>(corner),
        CAIRO_FORMAT_ARGB32, part.Width(), part.Height(), picture.GetSize().width * 4));
}

void Stretch(DeviceContext& context, Rect target, PixelBuffer const& picture, Rect source)
{
    Surface const from = SurfaceOf(picture, source),
                  to = SurfaceOf(context.buffer, RectAt({}, context.buffer.GetSize()));
    std::unique_ptr<cairo_t, Release> const drawing(cairo_create(to.get()));
    // The visible parts are in buffer pixels, so they must become the clip before the coordinates
    // are moved and scaled.
    context.ForEachVisible(target,
        [&](Rect part) { cairo_rectangle(drawing.get(), part.left, part.top, part.Width(), part.Height()); });
    cairo_clip(drawing.get());
    Point const corner = target.TopLeft() + context.origin;
    // Moving comes before scaling, so the corner is not scaled with the picture: its first pixel
    // lands exactly there.
    cairo_translate(drawing.get(), corner.x, corner.y);
    cairo_scale(
        drawing.get(), double(target.Width()) / source.Width(), double(target.Height()) / source.Height());
    cairo_set_source_surface(drawing.get(), from.get(), 0, 0);
    cairo_pattern_set_extend(cairo_get_source(drawing.get()), CAIRO_EXTEND_PAD); // edges stay sharp
    cairo_paint(drawing.get());
}

}

void DrawPicture(DeviceContext& context, Rect target, PixelBuffer const& picture, Rect source)
{
    auto const [width, height] = picture.GetSize();
    // A source that reaches beyond the picture is not drawn at all, since Copy and SurfaceOf do
    // not check their bounds.
    if (source.IsEmpty() || target.IsEmpty() || source.Intersected({ 0, 0, width, height }) != source)
        return;
    if (source.GetSize() != target.GetSize())
        return Stretch(context, target, picture, source);
    // With the origin at (100, 50), a target at (10, 10) and a source at (0, 0) this is (-110,
    // -60): buffer pixel (110, 60) shows picture pixel (0, 0).
    Point const offset = source.TopLeft() - target.TopLeft() - context.origin;
    context.ForEachVisible(target, [&](Rect part) { Copy(context.buffer, part, picture, offset); });
}

Rect PlaceOfPicture(Rect room, Size picture)
{
    // Pictures are only made smaller, never larger. One of 200 x 100 in a room of 50 x 50 has
    // scale 0.25 and becomes 50 x 25, placed 12 below the top. A very narrow one keeps at least
    // one pixel.
    if (picture.width > room.Width() || picture.height > room.Height()) {
        double const scale
            = std::min(double(room.Width()) / picture.width, double(room.Height()) / picture.height);
        picture = { std::max(int(picture.width * scale), 1), std::max(int(picture.height * scale), 1) };
    }
    return RectAt(
        { room.left + (room.Width() - picture.width) / 2, room.top + (room.Height() - picture.height) / 2 },
        picture);
}
