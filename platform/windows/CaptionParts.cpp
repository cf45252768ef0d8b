/*
 * Paints caption buttons and window icons in system colours. DrawCaptionButton lays down edge and
 * face before DrawGlyph puts the mark on top, at fixed pixel offsets from the button's corner, so
 * the mark does not grow with the button.
 */
#include "platform/windows/CaptionParts.h"

#include "platform/windows/Messages.h"
#include "platform/windows/Resources.h"

static void DrawGlyph(DeviceContext& context, Rect button, int command)
{
    Brush const ink = GetSysColorBrush(COLOR_BTNTEXT);
    Point const at = button.TopLeft();
    // A thin frame with a top edge two pixels thick, placed relative to the button's corner.
    auto const window = [&](Rect place) {
        FrameRect(context, place.Offset(at), ink);
        FillRect(context, Rect { place.left, place.top, place.right, place.top + 2 }.Offset(at), ink);
    };
    switch (command) {
    case SC_CLOSE:
        // Two diagonals of seven rows, which cross at i = 3, where both begin at 7, 6.
        for (int i = 0; i < 7; ++i) {
            FillRect(context, RectAt(at + Point { 4 + i, 3 + i }, { 2, 1 }), ink);
            FillRect(context, RectAt(at + Point { 10 - i, 3 + i }, { 2, 1 }), ink);
        }
        break;
    case SC_MAXIMIZE:
        window({ 3, 2, 12, 11 });
        break;
    case SC_MINIMIZE:
        FillRect(context, RectAt(at + Point { 4, 9 }, { 6, 2 }), ink);
        break;
    case SC_RESTORE:
        window({ 5, 2, 11, 8 });
        // Clears the 6 by 6 pixels where the front window goes, or the lines of the rear one would
        // show through it.
        FillRect(context, RectAt(at + Point { 3, 5 }, { 6, 6 }), GetSysColorBrush(COLOR_BTNFACE));
        window({ 3, 5, 9, 11 });
        break;
    }
}

void DrawCaptionButton(DeviceContext& context, Rect place, int command, bool pressed)
{
    Rect const inside = DrawEdge(context, place, pressed ? EDGE_SUNKEN : EDGE_RAISED, BF_RECT);
    FillRect(context, inside, GetSysColorBrush(COLOR_BTNFACE));
    DrawGlyph(context, pressed ? place.Offset({ 1, 1 }) : place, command);
}

void DrawWindowIcon(DeviceContext& context, Rect place, Icon icon)
{
    // An icon whose picture has no size also gets the plain page.
    if (PixelBuffer const picture = PictureOf(icon); picture.GetSize() != Size {})
        return DrawPicture(context, place, picture, RectAt({}, picture.GetSize()));
    Rect const page = place.Inflated(-2, -2);
    FillRect(context, page, GetSysColorBrush(COLOR_WINDOW));
    FrameRect(context, page, GetSysColorBrush(COLOR_WINDOWFRAME));
    FillRect(context, { page.left + 1, page.top + 1, page.right - 1, page.top + 4 },
        GetSysColorBrush(COLOR_BTNSHADOW));
}
