/*
 * Fills, frames and inverts rectangles by covering them with an Ink, which joins a brush or colour
 * to a raster operation. Plain frames are cut into four strips. Three-dimensional edges are drawn
 * ring by ring, where a ring hands the rectangle inside it on to the next one.
 */
#include "platform/drawing/Areas.h"

#include "platform/drawing/Ink.h"

void FillRect(DeviceContext& context, Rect rect, Brush brush)
{
    Ink(context, brush, R2_COPYPEN).Cover(context, rect);
}

static void Frame(DeviceContext& context, Rect rect, Ink const& ink)
{
    // The strips below must not overlap: DrawFocusRect comes here with R2_XORPEN, and a corner
    // covered twice would get its old colour back. A rectangle without an inside, such as one 2
    // pixels wide, is covered once as a whole.
    Rect const inside = rect.Inflated(-1, -1);
    if (inside.IsEmpty()) {
        ink.Cover(context, rect);
        return;
    }
    ink.Cover(context, { rect.left, rect.top, rect.right, inside.top });
    ink.Cover(context, { rect.left, inside.top, inside.left, inside.bottom });
    ink.Cover(context, { inside.right, inside.top, rect.right, inside.bottom });
    ink.Cover(context, { rect.left, inside.bottom, rect.right, rect.bottom });
}

void FrameRect(DeviceContext& context, Rect rect, Brush brush)
{
    Frame(context, rect, Ink(context, brush, R2_COPYPEN));
}

void InvertRect(DeviceContext& context, Rect rect) { Ink(0, R2_NOT).Cover(context, rect); }

void DrawFocusRect(DeviceContext& context, Rect rect)
{
    // The tile is a chequerboard of 2 by 2 pixels, made at the first call and kept for later ones.
    // XOR with white inverts a pixel, so the same call repeated restores it.
    static Brush const dots = [] {
        PixelBuffer tile({ 2, 2 });
        tile.Row(0)[0] = tile.Row(1)[1] = PixelOf(RGB(255, 255, 255));
        return CreatePatternBrush(CreateBitmap(tile));
    }();
    Frame(context, rect, Ink(context, dots, R2_XORPEN));
}

void SetPixel(DeviceContext& context, Point at, Colour colour)
{
    Ink(colour, R2_COPYPEN).Cover(context, RectAt(at, { 1, 1 }));
}

// The colours of one ring of an edge: left and top, right and bottom.
struct RingColours {
    int lit, shaded;
};
struct Ring {
    unsigned part;
    RingColours normal, soft;
};
// Outer rings stand before inner ones, because DrawEdge follows this order and moves inwards after
// each ring.
static constexpr Ring rings[] = {
    { BDR_RAISEDOUTER, { COLOR_3DLIGHT, COLOR_3DDKSHADOW }, { COLOR_BTNHIGHLIGHT, COLOR_3DDKSHADOW } },
    { BDR_SUNKENOUTER, { COLOR_BTNSHADOW, COLOR_BTNHIGHLIGHT }, { COLOR_3DDKSHADOW, COLOR_BTNHIGHLIGHT } },
    { BDR_RAISEDINNER, { COLOR_BTNHIGHLIGHT, COLOR_BTNSHADOW }, { COLOR_3DLIGHT, COLOR_BTNSHADOW } },
    { BDR_SUNKENINNER, { COLOR_3DDKSHADOW, COLOR_3DLIGHT }, { COLOR_BTNSHADOW, COLOR_3DLIGHT } },
};
static constexpr unsigned outerRing = BDR_RAISEDOUTER | BDR_SUNKENOUTER;

static RingColours ColoursOf(Ring const& ring, unsigned flags)
{
    // BF_FLAT is tested first and so wins over BF_SOFT.
    if (flags & BF_FLAT)
        return ring.part & outerRing ? RingColours { COLOR_BTNSHADOW, COLOR_BTNSHADOW }
                                     : RingColours { COLOR_BTNFACE, COLOR_BTNFACE };
    return flags & BF_SOFT ? ring.soft : ring.normal;
}

// The shaded sides win the corners that they share with the lit ones.
static Rect DrawRing(DeviceContext& context, Rect rect, RingColours colours, unsigned sides)
{
    // A side that is not asked for keeps its coordinate, which leaves its strip below without any
    // extent.
    Rect const inside { rect.left + (sides & BF_LEFT ? 1 : 0), rect.top + (sides & BF_TOP ? 1 : 0),
        rect.right - (sides & BF_RIGHT ? 1 : 0), rect.bottom - (sides & BF_BOTTOM ? 1 : 0) };
    Ink const lit(GetSysColor(colours.lit), R2_COPYPEN), shaded(GetSysColor(colours.shaded), R2_COPYPEN);
    lit.Cover(context, { rect.left, rect.top, inside.left, rect.bottom });
    lit.Cover(context, { rect.left, rect.top, rect.right, inside.top });
    shaded.Cover(context, { inside.right, rect.top, rect.right, rect.bottom });
    shaded.Cover(context, { rect.left, inside.bottom, rect.right, rect.bottom });
    return inside;
}

Rect DrawEdge(DeviceContext& context, Rect rect, unsigned edge, unsigned flags)
{
    // EDGE_RAISED with BF_RECT picks the first and third ring, so { 0, 0, 20, 20 } shrinks to { 1,
    // 1, 19, 19 } and then to { 2, 2, 18, 18 }, which is filled for BF_MIDDLE and returned.
    for (Ring const& ring : rings) {
        if (edge & ring.part)
            rect = DrawRing(context, rect, ColoursOf(ring, flags), flags);
    }
    if (flags & BF_MIDDLE)
        FillRect(context, rect, GetSysColorBrush(COLOR_BTNFACE));
    return rect;
}
