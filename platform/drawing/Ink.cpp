/*
 * Computes once what a colour or brush does under a raster operation, then applies it to many
 * pixels. Each effect is a pair of masks: the new pixel is (old & keep) ^ flip. A solid colour
 * needs one pair, a pattern one for each pixel of its tile. Cover limits the work to the visible
 * parts and hands their rows to CoverRow.
 */
#include "platform/drawing/Ink.h"

#include <algorithm>

Ink::Ink(Colour colour, int rasterOperation)
    : change(ChangeBy(PixelOf(colour), rasterOperation))
{
}

Ink::Ink(DeviceContext const& context, Brush brush, int rasterOperation)
    : tileSize(TileOf(brush).GetSize())
    , tileOrigin(context.origin)
{
    Change const background
        = context.backMode == OPAQUE ? ChangeBy(PixelOf(context.backColour), rasterOperation) : nothing;
    auto const changeBy = [&](std::uint32_t pixel) {
        return pixel == transparentPixel ? background : ChangeBy(pixel, rasterOperation);
    };
    PixelBuffer const& pixels = TileOf(brush);
    // A tile of one pixel is treated as a solid colour. The vector then stays empty, which is how
    // the other methods tell the two cases apart.
    if (tileSize == Size { 1, 1 })
        change = changeBy(*pixels.Row(0));
    else
        std::transform(pixels.Row(0), pixels.Row(tileSize.height), std::back_inserter(tile), changeBy);
}

Ink::Change Ink::ChangeBy(std::uint32_t pixel, int rasterOperation)
{
    // The number of an operation, less one, is a truth table: one bit for each pair of a bit of the pen and a
    // bit of the screen.
    auto const result = [&](int screen) {
        auto const bits
            = [&](int pen) { return (rasterOperation - 1) >> (2 * pen + screen) & 1 ? 0xFFFFFFFFu : 0u; };
        return (pixel & bits(1)) | (~pixel & bits(0));
    };
    constexpr std::uint32_t opaque = 0xFF000000;
    // result(0) and result(1) are what becomes of screen bits 0 and 1; where they differ, the
    // screen matters and is kept. Operation 13 has the table 1100: both equal the pixel, so keep
    // is 0 and flip is the pixel. Operation 7 has 0110: they are opposites, so all colour bits are
    // kept and the pixel's are turned over. The top byte is always set to 255.
    std::uint32_t const flip = result(0);
    return { (flip ^ result(1)) & ~opaque, flip | opaque };
}

void Ink::Apply(Change change, std::uint32_t* begin, std::uint32_t* end)
{
    // The old pixels do not matter here, so they need not be read.
    if (change.keep == 0) {
        std::fill(begin, end, change.flip);
        return;
    }
    for (; begin != end; ++begin)
        *begin = (*begin & change.keep) ^ change.flip;
}

// The % of C++ takes the sign of the number, but an index must not be negative: -3 by 8 gives 5.
static int Remainder(int number, int divisor) { return (number % divisor + divisor) % divisor; }

void Ink::CoverRow(std::uint32_t* row, int y, int left, int right) const
{
    if (tile.empty()) {
        Apply(change, row + left, row + right);
        return;
    }
    // Counted from the origin of the context, not from the covered area, so that patterns of
    // neighbouring areas join.
    std::ptrdiff_t const tileRow = Remainder(y - tileOrigin.y, tileSize.height);
    Change const* const changes = tile.data() + tileRow * tileSize.width;
    for (int x = left, at = Remainder(left - tileOrigin.x, tileSize.width); x < right; ++x) {
        row[x] = (row[x] & changes[at].keep) ^ changes[at].flip;
        at = at + 1 == tileSize.width ? 0 : at + 1;
    }
}

void Ink::Cover(DeviceContext& context, Rect rect) const
{
    // Only the initial value keeps the top byte as well, so this catches just the transparent
    // brush without a background.
    if (tile.empty() && change.keep == nothing.keep)
        return;
    context.ForEachVisible(rect, [&](Rect part) {
        for (int y = part.top; y < part.bottom; ++y)
            CoverRow(context.buffer.Row(y), y, part.left, part.right);
    });
}

void Ink::Cover(DeviceContext& context, Region const& region) const
{
    region.ForEachWithin(context.Visible(), [&](Rect part) { Cover(context, part); });
}
