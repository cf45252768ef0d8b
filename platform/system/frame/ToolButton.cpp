/*
 * Paints a tool button from the edge inward: the frame, the drop-down arrow when there is one,
 * then the picture in the middle of what is left.
 */
#include "platform/system/frame/ToolButton.h"

#include "platform/development/CommandTable.h"
#include "platform/drawing/Glyphs.h"
#include "platform/drawing/PackedPictures.h"
#include "platform/drawing/PictureStates.h"
#include "platform/windows/Painting.h"

void DrawToolButton(
    DeviceContext& context, Rect place, PixelBuffer const& picture, ButtonState state, ButtonLook look)
{
    bool const isDown = state == ButtonState::pressed, isOff = state == ButtonState::disabled;
    Rect face = DrawEdge(context, place, isDown ? EDGE_SUNKEN : EDGE_RAISED, BF_RECT | BF_SOFT | BF_MIDDLE);
    // Arrow and picture are both placed from face, so this one shift right and down moves them
    // together.
    if (isDown)
        face = face.Offset({ 1, 1 });
    if (look == ButtonLook::dropsDown) {
        // The strip for the arrow comes off before the centring below; otherwise the picture would
        // sit 5 pixels too far right.
        face.right -= dropArrowWidth;
        DrawArrow(context, { face.right - 2, face.top, face.right + dropArrowWidth - 2, face.bottom },
            Direction::down, GetSysColor(isOff ? COLOR_BTNSHADOW : COLOR_BTNTEXT));
    }
    Point const at = face.Centre() - Point { picture.GetSize().width / 2, picture.GetSize().height / 2 };
    DrawPictureAt(context, at, picture, isOff ? PictureState::disabled : PictureState::normal);
}

PixelBuffer LoadToolPicture(int command) { return GetPackedPicture(RowOfCommand(command).picture); }
