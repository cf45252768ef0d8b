/*
 * Draws small symbols from filled rectangles and single pixels: arrows, marks given as rows of
 * characters, a crossed box and a tick. Arrows are built line by line from the tip, while the tick
 * is a pattern handed to DrawGlyph. Pens and brushes made here are deleted before the function
 * returns, because their table would otherwise keep them.
 */
#include "platform/drawing/Glyphs.h"

namespace {

constexpr int arrowLength = 4;

// One line of the triangle, `step` pixels behind its tip.
Rect ArrowLine(Point tip, Direction direction, int step)
{
    // Right and bottom lie outside a rectangle, hence the + 1. The lines are 1, 3, 5 and 7 pixels
    // long for steps 0 to 3: pointing up from (10, 10), step 2 gives { 8, 12, 13, 13 }, which is 5
    // pixels wide and 1 high.
    switch (direction) {
    case Direction::up:
        return { tip.x - step, tip.y + step, tip.x + step + 1, tip.y + step + 1 };
    case Direction::down:
        return { tip.x - step, tip.y - step, tip.x + step + 1, tip.y - step + 1 };
    case Direction::left:
        return { tip.x + step, tip.y - step, tip.x + step + 1, tip.y + step + 1 };
    default:
        return { tip.x - step, tip.y - step, tip.x - step + 1, tip.y + step + 1 };
    }
}

Point TipOf(Rect cell, Direction direction)
{
    // The offsets make opposite arrows fill the same rows or columns. In a cell of 16 by 16 the
    // middle is (7, 7); the tip is at y = 6 for up and at y = 9 for down, and both cover rows 6 to
    // 9.
    Point const middle { (cell.left + cell.right - 1) / 2, (cell.top + cell.bottom - 1) / 2 };
    switch (direction) {
    case Direction::up:
        return middle + Point { 0, -arrowLength / 2 + 1 };
    case Direction::down:
        return middle + Point { 0, arrowLength / 2 };
    case Direction::left:
        return middle + Point { -arrowLength / 2 + 1, 0 };
    default:
        return middle + Point { arrowLength / 2, 0 };
    }
}

Colour ColourOf(char mark, Colour ink, Colour field)
{
    switch (mark) {
    case '#':
        return ink;
    case 'w':
        return field;
    case 'h':
        return GetSysColor(COLOR_BTNHIGHLIGHT);
    case 'l':
        return GetSysColor(COLOR_3DLIGHT);
    case 's':
        return GetSysColor(COLOR_BTNSHADOW);
    // Any other mark counts as dark shadow; blanks do not get here, because DrawGlyph skips them.
    default:
        return GetSysColor(COLOR_3DDKSHADOW);
    }
}

}

void DrawArrow(DeviceContext& context, Rect cell, Direction direction, Colour colour)
{
    Brush const brush = CreateSolidBrush(colour);
    for (int step = 0; step < arrowLength; ++step)
        FillRect(context, ArrowLine(TipOf(cell, direction), direction, step), brush);
    DeleteObject(brush);
}

void DrawDisabledArrow(DeviceContext& context, Rect cell, Direction direction)
{
    // The light copy must come first: the two overlap, and the grey arrow has to lie on top so
    // that the light one shows just at its lower right.
    DrawArrow(context, cell.Offset({ 1, 1 }), direction, GetSysColor(COLOR_BTNHIGHLIGHT));
    DrawArrow(context, cell, direction, GetSysColor(COLOR_BTNSHADOW));
}

void DrawGlyph(DeviceContext& context, Point at, MarkRows rows, Colour ink, Colour field)
{
    // Rows may differ in length, and pixels under blanks keep what was there.
    for (std::size_t y = 0; y < rows.size(); ++y)
        for (std::size_t x = 0; x < rows[y].size(); ++x)
            if (rows[y][x] != ' ')
                SetPixel(context, at + Point { static_cast<int>(x), static_cast<int>(y) },
                    ColourOf(rows[y][x], ink, field));
}

void DrawMissingPicture(DeviceContext& context, Rect place)
{
    Pen const pen = CreatePen(PS_SOLID, 1, GetSysColor(COLOR_BTNSHADOW));
    Pen const former = SelectObject(context, pen);
    FrameRect(context, place, GetSysColorBrush(COLOR_BTNSHADOW));
    MoveTo(context, place.TopLeft());
    // For { 0, 0, 10, 10 } the lines run from (0, 0) to (10, 10) and from (9, 0) to (-1, 10).
    // These ends lie just outside the frame, which suits the Win32 rule that LineTo leaves out its
    // last pixel.
    LineTo(context, { place.right, place.bottom });
    MoveTo(context, { place.right - 1, place.top });
    LineTo(context, { place.left - 1, place.bottom });
    // The former pen goes back before the deletion, so that the context is not left with a pen
    // that is gone.
    SelectObject(context, former);
    DeleteObject(pen);
}

void DrawTick(DeviceContext& context, Rect cell, Colour colour)
{
    static constexpr std::string_view rows[] = {
        "      #",
        "     ##",
        "#   ###",
        "## ### ",
        "#####  ",
        " ###   ",
        "  #    ",
    };
    // The number of rows also serves as the width, so the pattern must stay square. In a cell 13
    // pixels wide it starts (13 - 7) / 2 = 3 pixels from the left. The field colour 0 is not used,
    // since the rows hold no 'w'.
    constexpr int size = std::size(rows);
    DrawGlyph(context, { cell.left + (cell.Width() - size) / 2, cell.top + (cell.Height() - size) / 2 }, rows,
        colour, 0);
}
