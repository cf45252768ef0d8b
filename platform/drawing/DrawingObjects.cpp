/*
 * Keeps pens, brushes and bitmaps in one table per kind and hands out numbers for them. A brush is
 * stored as a tile of pixels, whether it is solid, hatched or made from a bitmap, so drawing code
 * needs to know one form. Numbers that are not in a table lead to a null pen or an empty picture
 * instead of an error. The tables are built on first use, which lets other static objects create
 * drawing objects while they are initialised.
 */
#include "platform/drawing/DrawingObjects.h"

#include "platform/drawing/ObjectTable.h"

#include <algorithm>
#include <array>

static constexpr Colour black = RGB(0, 0, 0), white = RGB(255, 255, 255), face = RGB(192, 192, 192),
                        light = RGB(223, 223, 223), shadow = RGB(128, 128, 128), darkShadow = RGB(64, 64, 64),
                        navy = RGB(0, 0, 128);

// The order is that of the COLOR_ constants, which are used as indexes: COLOR_BTNFACE is 15 and
// finds the sixteenth entry. A new colour must get the same place in both lists.
static constexpr std::array<Colour, 25> systemColours {
    light, // scroll bar
    RGB(58, 110, 140), // desktop
    navy, // active caption
    shadow, // inactive caption
    face, // menu
    white, // window
    black, // window frame
    black, // menu text
    black, // window text
    white, // caption text
    face, // active border
    face, // inactive border
    shadow, // work area
    navy, // highlight
    white, // highlighted text
    face, // button
    shadow, // button shadow
    shadow, // grey text
    black, // button text
    face, // inactive caption text
    white, // button highlight
    darkShadow, // dark shadow
    light, // light
    black, // tool tip text
    RGB(255, 255, 225), // tool tip
};

static PixelBuffer SolidTile(Colour colour) { return PixelBuffer({ 1, 1 }, colour); }

// The numbers of lasting objects: stock objects come first, the brushes of system colours after them.
static std::uintptr_t StockNumber(int index) { return static_cast<std::uintptr_t>(index) + 1; }
// The named stock objects have numbers from 1 to 9 and the system brushes from 128 to 152, so the
// two groups do not meet in the brush table.
static Brush SystemBrush(std::size_t index) { return Brush { index + 0x80 }; }

static ObjectTable<Pen, PenRecord>& Pens()
{
    // NULL_PEN is left out on purpose of the lookup: PenOf then falls back to a default record,
    // whose style is PS_NULL. NULL_BRUSH is missing from the brushes in the same way and gets an
    // empty tile.
    static ObjectTable<Pen, PenRecord> pens { {
        { GetStockPen(WHITE_PEN), { PS_SOLID, 1, white } },
        { GetStockPen(BLACK_PEN), { PS_SOLID, 1, black } },
    } };
    return pens;
}

static std::unordered_map<Brush, PixelBuffer> LastingBrushes()
{
    std::unordered_map<Brush, PixelBuffer> brushes {
        { GetStockBrush(WHITE_BRUSH), SolidTile(white) },
        { GetStockBrush(LTGRAY_BRUSH), SolidTile(face) },
        { GetStockBrush(GRAY_BRUSH), SolidTile(shadow) },
        { GetStockBrush(DKGRAY_BRUSH), SolidTile(darkShadow) },
        { GetStockBrush(BLACK_BRUSH), SolidTile(black) },
    };
    for (std::size_t i = 0; i < systemColours.size(); ++i)
        brushes.emplace(SystemBrush(i), SolidTile(systemColours[i]));
    return brushes;
}

static ObjectTable<Brush, PixelBuffer>& Brushes()
{
    static ObjectTable<Brush, PixelBuffer> brushes { LastingBrushes() };
    return brushes;
}

static ObjectTable<Bitmap, PixelBuffer>& Bitmaps()
{
    static ObjectTable<Bitmap, PixelBuffer> bitmaps;
    return bitmaps;
}

Pen CreatePen(int style, int width, Colour colour)
{
    // A width of 0 or less becomes 1.
    return Pens().Add({ style, std::max(width, 1), colour });
}

Brush CreateSolidBrush(Colour colour) { return Brushes().Add(SolidTile(colour)); }

Brush CreateHatchBrush(int hatch, Colour colour)
{
    auto const isLine = [hatch](int x, int y) {
        // Lines run through row 4, column 4 or a diagonal of the tile. The diagonals go on across
        // its edges when it is repeated: after (7, 0) the rising one continues at (0, 7) of the
        // tile to the upper right.
        bool const across = y == 4, upright = x == 4, down = x == y, up = x + y == 7;
        bool const byHatch[] = { across, upright, down, up, across || upright, down || up };
        // The order of byHatch is that of the HS_ constants. The range is tested before the index
        // is used, and an unknown hatch gives a tile without lines.
        return hatch >= 0 && hatch <= HS_DIAGCROSS && byHatch[hatch];
    };
    PixelBuffer tile({ 8, 8 });
    for (int y = 0; y < 8; ++y) {
        for (int x = 0; x < 8; ++x)
            tile.Row(y)[x] = isLine(x, y) ? PixelOf(colour) : transparentPixel;
    }
    return Brushes().Add(std::move(tile));
}

// Since the picture is copied, the bitmap may be deleted while the brush is still in use. A bitmap
// that is gone gives a brush with an empty tile.
Brush CreatePatternBrush(Bitmap bitmap) { return Brushes().Add(PictureOf(bitmap)); }
Bitmap CreateBitmap(PixelBuffer picture) { return Bitmaps().Add(std::move(picture)); }

Pen GetStockPen(int index) { return Pen { StockNumber(index) }; }
Brush GetStockBrush(int index) { return Brush { StockNumber(index) }; }

Colour GetSysColor(int index)
{
    // A negative index turns into a huge unsigned number, so the one comparison catches both ends
    // of the range, and black is returned.
    auto const place = static_cast<std::size_t>(index);
    return place < systemColours.size() ? systemColours[place] : black;
}

Brush GetSysColorBrush(int index) { return SystemBrush(static_cast<std::size_t>(index)); }

bool DeleteObject(Pen pen) { return Pens().Remove(pen); }
bool DeleteObject(Brush brush) { return Brushes().Remove(brush); }
bool DeleteObject(Bitmap bitmap) { return Bitmaps().Remove(bitmap); }

PenRecord PenOf(Pen pen)
{
    PenRecord const* const found = Pens().Find(pen);
    return found ? *found : PenRecord {};
}

static PixelBuffer const& PictureOrNone(PixelBuffer const* found)
{
    // The callers return references, so the empty picture has to outlive the call.
    static PixelBuffer const none;
    return found ? *found : none;
}

PixelBuffer const& TileOf(Brush brush) { return PictureOrNone(Brushes().Find(brush)); }
PixelBuffer const& PictureOf(Bitmap bitmap) { return PictureOrNone(Bitmaps().Find(bitmap)); }
