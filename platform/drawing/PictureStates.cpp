/*
 * Draws a picture as it is or, in every other state, as an embossed outline of its dark parts in
 * two system colours.
 */
#include "platform/drawing/PictureStates.h"

#include "platform/drawing/Areas.h"
#include "platform/drawing/DrawingObjects.h"

#include <span>

// Dark means an average below 160: red (255, 0, 0) sums to 255 and counts, yellow (255, 255, 0)
// with 510 does not.
static bool IsDark(std::uint32_t pixel)
{
    Colour const colour = ColourOf(pixel);
    return pixel != transparentPixel && GetRValue(colour) + GetGValue(colour) + GetBValue(colour) < 3 * 160;
}

// The dark parts of a picture in one colour.
static PixelBuffer Silhouette(PixelBuffer picture, int systemColour)
{
    for (int y = 0; y < picture.GetSize().height; ++y) {
        for (std::uint32_t& pixel :
            std::span(picture.Row(y), static_cast<std::size_t>(picture.GetSize().width)))
            pixel = IsDark(pixel) ? PixelOf(GetSysColor(systemColour)) : transparentPixel;
    }
    return picture;
}

void DrawPictureAt(DeviceContext& context, Point at, PixelBuffer const& picture, PictureState state)
{
    Rect const all = RectAt({}, picture.GetSize());
    if (state == PictureState::normal)
        return DrawPicture(context, all.Offset(at), picture, all);
    // The highlight goes first, one pixel to the right and down, so that the shadow covers it and
    // only a bright edge remains.
    DrawPicture(context, all.Offset(at + Point { 1, 1 }), Silhouette(picture, COLOR_BTNHIGHLIGHT), all);
    DrawPicture(context, all.Offset(at), Silhouette(picture, COLOR_BTNSHADOW), all);
}
