/*
 * Draws into small pixel buffers in memory and checks the pixels that result. Some tests turn the
 * buffer into text, one letter for each pixel, and compare it with a picture in the source; others
 * compare two whole buffers. For the latter, Draw repeats a shape once for each clip on a fresh
 * sheet, so that drawing twice, in parts or not at all can be set against each other.
 */
#include "platform/drawing/Drawing.h"

#include <gtest/gtest.h>

#include <algorithm>

static constexpr Colour white = RGB(255, 255, 255), red = RGB(255, 0, 0);

// The buffer is declared before the context because members are built in that order and the
// context is given the buffer.
struct Sheet {
    explicit Sheet(Size size = { 60, 40 }, Colour fill = white)
        : pixels(size, fill)
        , context(pixels, {}, Rect { 0, 0, size.width, size.height })
    {
    }

    PixelBuffer pixels;
    DeviceContext context;
};

// One letter for each pixel.
static std::string Picture(
    PixelBuffer const& pixels, std::string_view letters, std::vector<Colour> const& colours)
{
    std::string picture;
    for (int y = 0; y < pixels.GetSize().height; ++y) {
        for (int x = 0; x < pixels.GetSize().width; ++x) {
            // A colour's place in the list picks the letter at the same place, so there must be at
            // least as many letters as colours. If a colour is listed twice, the first letter
            // counts; a colour that is not listed becomes "?".
            auto const found = std::find(colours.begin(), colours.end(), pixels.At({ x, y }));
            picture
                += found == colours.end() ? '?' : letters[static_cast<std::size_t>(found - colours.begin())];
        }
        picture += '\n';
    }
    return picture;
}

static std::string Ink(PixelBuffer const& pixels) { return Picture(pixels, ".#", { white, red }); }

struct Shape {
    char const* what;
    void (*draw)(DeviceContext&);
};
// The area lies across the seams at x = 23 and y = 17 that PartsDrawnApartFitTogether uses, and
// partly over the grey field of Draw.
static constexpr Rect area { 2, 2, 51, 30 };
// The last point repeats the first, so the polyline closes as the polygon does. The outline also
// crosses itself: at x = 20 the first line is near y = 6, and the upright line goes on to y = 5.
static constexpr Point zigzag[] = { { 3, 3 }, { 50, 11 }, { 20, 35 }, { 20, 5 }, { 3, 3 } };
static constexpr Shape shapes[] = {
    { "rectangle", [](DeviceContext& context) { Rectangle(context, area); } },
    { "round rectangle",
        [](DeviceContext& context) {
            RoundRect(context, area, Size { 15, 9 });
        } },
    { "ellipse", [](DeviceContext& context) { Ellipse(context, area); } },
    { "polyline", [](DeviceContext& context) { Polyline(context, zigzag); } },
    { "polygon", [](DeviceContext& context) { Polygon(context, zigzag); } },
    { "inverted", [](DeviceContext& context) { InvertRect(context, area); } },
    { "focus", [](DeviceContext& context) { DrawFocusRect(context, area); } },
};

struct Tools {
    Pen pen;
    Brush brush;
};
// The tools are made at the first call and kept, so the tests share them. They differ in what
// clipping and XOR could upset: a thin line, a wide one, a dashed one with a hatched brush, and
// one that stays inside the frame.
static std::vector<Tools> const& AllTools()
{
    static Colour const brown = RGB(200, 120, 7), blue = RGB(0, 90, 200);
    static std::vector<Tools> const tools {
        { CreatePen(PS_SOLID, 1, brown), GetStockBrush(LTGRAY_BRUSH) },
        { CreatePen(PS_SOLID, 4, brown), CreateSolidBrush(blue) },
        { CreatePen(PS_DASHDOT, 1, brown), CreateHatchBrush(HS_DIAGCROSS, blue) },
        { CreatePen(PS_INSIDEFRAME, 3, brown), GetStockBrush(DKGRAY_BRUSH) },
    };
    return tools;
}

// The shape drawn once into each of the clips, over a grey field.
static PixelBuffer Draw(Shape const& shape, Tools tools, int rasterOperation, std::vector<Rect> const& clips)
{
    Sheet sheet;
    // The field covers only a part of the shape, so each shape is drawn over white as well as
    // grey. It is filled before the raster operation is set, which is meant for the shape.
    FillRect(sheet.context, { 10, 10, 30, 50 }, GetStockBrush(GRAY_BRUSH));
    SelectObject(sheet.context, tools.pen);
    SelectObject(sheet.context, tools.brush);
    SetROP2(sheet.context, rasterOperation);
    for (Rect const clip : clips) {
        // The clip is put back after each turn. Otherwise the clips would be intersected with each
        // other, and parts that lie side by side would leave nothing to draw in.
        SavedContext const saved(sheet.context);
        IntersectClipRect(sheet.context, clip);
        shape.draw(sheet.context);
    }
    return sheet.pixels;
}

TEST(Drawing, XorTwiceLeavesNothing)
{
    Rect const whole { 0, 0, 60, 40 };
    for (Tools const tools : AllTools()) {
        for (Shape const& shape : shapes) {
            // Without clips the shape is not drawn at all, which leaves the sheet with its grey
            // field.
            PixelBuffer const before = Draw(shape, tools, R2_XORPEN, {});
            // One pass must change something, or the test below would also pass for a shape that
            // draws nothing.
            EXPECT_FALSE(Draw(shape, tools, R2_XORPEN, { whole }) == before) << shape.what;
            EXPECT_TRUE(Draw(shape, tools, R2_XORPEN, { whole, whole }) == before)
                << shape.what << ", pen " << PenOf(tools.pen).style;
        }
    }
}

TEST(Drawing, PartsDrawnApartFitTogether)
{
    // The three parts cover the sheet without gap or overlap: 23 x 17, 37 x 17 and 60 x 23 make
    // 2400 pixels, as do 60 x 40. Dashes or hatches that began anew at the edge of a clip would
    // show as a difference.
    std::vector<Rect> const parts { { 0, 0, 23, 17 }, { 23, 0, 60, 17 }, { 0, 17, 60, 40 } };
    for (Tools const tools : AllTools()) {
        for (Shape const& shape : shapes) {
            EXPECT_TRUE(
                Draw(shape, tools, R2_XORPEN, parts) == Draw(shape, tools, R2_XORPEN, { { 0, 0, 60, 40 } }))
                << shape.what << ", pen " << PenOf(tools.pen).style;
        }
    }
}

TEST(Drawing, OutlinesAreThinAndClosed)
{
    Sheet sheet({ 31, 9 });
    Pen const pen = CreatePen(PS_SOLID, 1, red);
    SelectObject(sheet.context, pen);
    SelectObject(sheet.context, GetStockBrush(NULL_BRUSH));
    // The corners are put in order, and right and bottom are left out: columns 0 to 4 and rows 0
    // to 3 are drawn.
    Rectangle(sheet.context, { 5, 4, 0, 0 }); // from any corner
    RoundRect(sheet.context, { 6, 0, 16, 9 }, { 6, 6 });
    Ellipse(sheet.context, { 17, 0, 26, 9 });
    MoveTo(sheet.context, { 30, 8 });
    // A line leaves out its last point, so the pixel at (26, 0) stays white, as does (4, 8) for
    // the line below.
    LineTo(sheet.context, { 26, 0 });
    MoveTo(sheet.context, { 0, 8 });
    LineTo(sheet.context, { 4, 8 });
    DeleteObject(pen);
    EXPECT_EQ(Ink(sheet.pixels),
        "#####..########....#####.......\n"
        "#...#.#........#..#.....#.#....\n"
        "#...#.#........#.#.......#.#...\n"
        "#####.#........#.#.......#.#...\n"
        "......#........#.#.......#..#..\n"
        "......#........#.#.......#..#..\n"
        "......#........#.#.......#...#.\n"
        "......#........#..#.....#....#.\n"
        "####...########....#####......#\n");
}

TEST(Drawing, EdgesAreShadedPixelByPixel)
{
    // The order matches the letters ".WlsD" below: face, highlight, light, shadow, dark shadow.
    std::vector<Colour> const colours { GetSysColor(COLOR_BTNFACE), GetSysColor(COLOR_BTNHIGHLIGHT),
        GetSysColor(COLOR_3DLIGHT), GetSysColor(COLOR_BTNSHADOW), GetSysColor(COLOR_3DDKSHADOW) };
    struct Case {
        char const* what;
        unsigned edge, flags;
        char const* picture;
    };
    // An edge is two rings, each with one colour at the left and top and another at the right and
    // bottom. The corners at the top right and bottom left go to the right and bottom colour. With
    // the top alone, both lines run through the full width.
    for (Case const& edge : std::initializer_list<Case> {
             { "raised", EDGE_RAISED, BF_RECT,
                 "llllllD\n"
                 "lWWWWsD\n"
                 "lW...sD\n"
                 "lsssssD\n"
                 "DDDDDDD\n" },
             { "sunken", EDGE_SUNKEN, BF_RECT,
                 "ssssssW\n"
                 "sDDDDlW\n"
                 "sD...lW\n"
                 "slllllW\n"
                 "WWWWWWW\n" },
             { "etched", EDGE_ETCHED, BF_RECT,
                 "ssssssW\n"
                 "sWWWWsW\n"
                 "sW...sW\n"
                 "ssssssW\n"
                 "WWWWWWW\n" },
             { "soft button", EDGE_RAISED, BF_RECT | BF_SOFT,
                 "WWWWWWD\n"
                 "WllllsD\n"
                 "Wl...sD\n"
                 "WsssssD\n"
                 "DDDDDDD\n" },
             { "top only", EDGE_RAISED, BF_TOP,
                 "lllllll\n"
                 "WWWWWWW\n"
                 ".......\n"
                 ".......\n"
                 ".......\n" },
         }) {
        // The sheet begins in the colour of a button's face, so whatever DrawEdge leaves alone
        // reads as a dot.
        Sheet sheet({ 7, 5 }, GetSysColor(COLOR_BTNFACE));
        DrawEdge(sheet.context, { 0, 0, 7, 5 }, edge.edge, edge.flags);
        EXPECT_EQ(Picture(sheet.pixels, ".WlsD", colours), edge.picture) << edge.what;
    }
}

TEST(Drawing, StaysInsideTheClip)
{
    Sheet sheet({ 12, 6 });
    // From here on coordinates are one less than pixels: the hole from (3, 1) to (5, 3) is at
    // pixels 4 and 5 of rows 2 and 3.
    sheet.context.origin = { 1, 1 };
    ExcludeClipRect(sheet.context, { 3, 1, 5, 3 });
    {
        SavedContext const saved(sheet.context);
        IntersectClipRect(sheet.context, { 0, 0, 8, 9 });
        Brush const brush = CreateSolidBrush(red);
        FillRect(sheet.context, { -50, 0, 50, 50 }, brush);
        DeleteObject(brush);
        // The clip ends before x = 8, so a rectangle that begins there only touches it.
        EXPECT_FALSE(RectVisible(sheet.context, { 8, 0, 20, 20 }));
    }
    // The hole was cut before the context was saved and is still there, so this pixel is not
    // drawn.
    SetPixel(sheet.context, { 3, 1 }, red);
    // This one is drawn, at pixel (10, 1), because the narrower clip ended with the block above.
    SetPixel(sheet.context, { 9, 0 }, red);
    EXPECT_EQ(Ink(sheet.pixels),
        "............\n"
        ".########.#.\n"
        ".###..###...\n"
        ".###..###...\n"
        ".########...\n"
        ".########...\n");
}

TEST(Drawing, RegionsTakeOutManyRectanglesAtOnce)
{
    std::vector<Rect> squares;
    // The squares take the left half of every ten columns and leave x = 5 to 9, 15 to 19 and so
    // on.
    for (int i = 0; i < 100; ++i)
        squares.push_back(RectAt({ i % 10 * 10, i / 10 * 10 }, { 5, 10 }));
    Region region(Rect { 0, 0, 100, 100 });
    region.Subtract(squares);
    EXPECT_FALSE(region.Contains({ 42, 17 }));
    EXPECT_TRUE(region.Contains({ 47, 17 }));

    int pixels = 0;
    // The region ends at y = 100, which leaves five rows. Of the columns 3 to 12 only 5 to 9
    // remain, so 25 pixels are counted.
    region.ForEachWithin({ 3, 95, 13, 200 }, [&](Rect part) { pixels += part.Width() * part.Height(); });
    EXPECT_EQ(pixels, 5 * 5);

    // The region is changed while it is also the argument, so Subtract must not lose what it still
    // has to read.
    region.Subtract(region);
    EXPECT_TRUE(region.IsEmpty());
}

TEST(Drawing, PicturesAreMixedWithWhatLiesBelow)
{
    // Alpha is 0x80 and red is already multiplied by it. Over white, 127 of 255 shows through: red
    // becomes 128 + 127 = 255, green and blue become 127.
    constexpr std::uint32_t halfRed = 0x80800000;
    PixelBuffer picture({ 4, 2 }, red);
    picture.Row(0)[0] = transparentPixel;
    picture.Row(0)[1] = halfRed;
    Sheet sheet;
    DrawPicture(sheet.context, { 10, 10, 14, 12 }, picture, { 0, 0, 4, 2 });
    EXPECT_EQ(sheet.pixels.At({ 10, 10 }), white);
    EXPECT_EQ(sheet.pixels.At({ 11, 10 }), RGB(255, 127, 127));
    EXPECT_EQ(sheet.pixels.At({ 12, 10 }), red);
}

TEST(Drawing, PicturesAreStretchedSmoothly)
{
    PixelBuffer stripes({ 40, 40 }, white);
    // Every other column is red, so 4 x 4 source pixels for each target pixel hold as much red as
    // white. Their mean green is about 128; taking a single source pixel would give 0 or 255.
    for (int y = 0; y < 40; ++y)
        for (int x = 0; x < 40; x += 2)
            stripes.Row(y)[x] = PixelOf(red);
    Sheet sheet({ 60, 60 }, 0);
    DrawPicture(sheet.context, { 10, 10, 20, 20 }, stripes, { 0, 0, 40, 40 });
    EXPECT_NEAR(GetGValue(sheet.pixels.At({ 15, 15 })), 128, 8); // no stripe wins

    PixelBuffer const plain({ 3, 3 }, red);
    // Enlarged tenfold, the corners must still be pure red, so nothing from beyond the picture's
    // edge may be mixed in. The pixel at x = 50 is already outside and keeps the sheet's black.
    DrawPicture(sheet.context, { 20, 20, 50, 50 }, plain, { 0, 0, 3, 3 });
    for (Point const corner : { Point { 20, 20 }, Point { 49, 20 }, Point { 49, 49 } })
        EXPECT_EQ(sheet.pixels.At(corner), red);
    EXPECT_EQ(sheet.pixels.At({ 50, 49 }), 0U);
}
