#include "platform/system/frame/ToolButton.h"

#include <span>

#include "platform/development/CommandTable.h"
#include "platform/drawing/Glyphs.h"
#include "platform/drawing/PackedPictures.h"
#include "platform/windows/Painting.h"

namespace {

bool IsDark(std::uint32_t pixel)
{
    Colour const colour = ColourOf(pixel);
    return pixel != transparentPixel && GetRValue(colour) + GetGValue(colour) + GetBValue(colour) < 3 * 160;
}

// The dark parts of a picture in one colour.
PixelBuffer Silhouette(PixelBuffer picture, int systemColour)
{
    for (int y = 0; y < picture.GetSize().height; ++y) {
        for (std::uint32_t& pixel :
            std::span(picture.Row(y), static_cast<std::size_t>(picture.GetSize().width)))
            pixel = IsDark(pixel) ? PixelOf(GetSysColor(systemColour)) : transparentPixel;
    }
    return picture;
}

void DrawAt(DeviceContext& context, Point at, PixelBuffer const& picture)
{
    DrawPicture(context, RectAt(at, picture.GetSize()), picture, RectAt({}, picture.GetSize()));
}

}

void DrawToolButton(
    DeviceContext& context, Rect place, PixelBuffer const& picture, ButtonState state, ButtonLook look)
{
    bool const isDown = state == ButtonState::pressed, isOff = state == ButtonState::disabled;
    Rect face = DrawEdge(context, place, isDown ? EDGE_SUNKEN : EDGE_RAISED, BF_RECT | BF_SOFT | BF_MIDDLE);
    if (isDown)
        face = face.Offset({ 1, 1 });
    if (look == ButtonLook::dropsDown) {
        face.right -= dropArrowWidth;
        DrawArrow(context, { face.right - 2, face.top, face.right + dropArrowWidth - 2, face.bottom },
            Direction::down, GetSysColor(isOff ? COLOR_BTNSHADOW : COLOR_BTNTEXT));
    }
    Point const at = face.Centre() - Point { picture.GetSize().width / 2, picture.GetSize().height / 2 };
    if (isOff) { // pressed into the button's face
        DrawAt(context, at + Point { 1, 1 }, Silhouette(picture, COLOR_BTNHIGHLIGHT));
        DrawAt(context, at, Silhouette(picture, COLOR_BTNSHADOW));
    } else
        DrawAt(context, at, picture);
}

PixelBuffer LoadToolPicture(int command) { return GetPackedPicture(RowOfCommand(command).picture); }
