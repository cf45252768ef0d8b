/*
 * Holds text to fixed measures and checks that measuring, drawing and finding a character by its
 * place agree with each other. The tests draw on a small white sheet and look either at single
 * pixels or at the smallest rectangle around all that is not white. Expected numbers are exact, so
 * another font or another way of rounding shows at once.
 */
#include "platform/CodePage.h"
#include "platform/drawing/Drawing.h"

#include <gtest/gtest.h>

TEST(TextDrawing, FontsHaveTheSameNumbersEverywhere)
{
    struct Case {
        LogFont font;
        int height, averageWidth, width; // of "Width W"
    };
    // The sample has seven characters, so a font of fixed pitch shows in its width: 7 x 8 = 56 for
    // Courier New and 7 x 7 = 49 for the unknown face.
    Case const cases[] = {
        { {}, 13, 5, 40 },
        { { .height = -11, .face = "MS Sans Serif" }, 13, 5, 40 },
        { { .height = 12, .face = "Arial" }, 14, 5, 45 },
        { { .height = -13, .weight = 700, .face = "arial" }, 16, 6, 52 },
        { { .height = -16, .face = "Times New Roman" }, 19, 7, 58 },
        { { .height = -12, .pitchAndFamily = FF_ROMAN, .face = "unknown" }, 14, 5, 43 },
        { { .height = -13, .face = "Courier New" }, 16, 8, 56 },
        { { .height = -12, .pitchAndFamily = FIXED_PITCH, .face = "unknown" }, 14, 7, 49 },
    };
    for (auto const& [description, height, averageWidth, width] : cases) {
        Font const font = CreateFontIndirect(description);
        EXPECT_EQ(GetTextMetrics(font).height, height) << description.face << description.height;
        EXPECT_EQ(GetTextMetrics(font).averageWidth, averageWidth) << description.face << description.height;
        EXPECT_EQ(GetTextExtentPoint(font, "Width W"), (Size { width, height }))
            << description.face << description.height;
        EXPECT_TRUE(DeleteObject(font));
    }
}

struct TextSheet {
    PixelBuffer pixels { { 200, 80 }, RGB(255, 255, 255) };
    DeviceContext context { pixels, {}, Rect { 0, 0, 200, 80 } };

    // Right and bottom lie one past the last pixel: a single dot at (10, 20) gives { 10, 20, 11,
    // 21 }. An untouched sheet gives an empty rectangle.
    Rect Drawn() const
    {
        Rect drawn;
        for (int y = 0; y < 80; ++y) {
            for (int x = 0; x < 200; ++x) {
                if (pixels.At({ x, y }) != RGB(255, 255, 255))
                    drawn = drawn.United(RectAt({ x, y }, { 1, 1 }));
            }
        }
        return drawn;
    }
};

TEST(TextDrawing, CharactersStandWhereTheyAreMeasured)
{
    std::string const text = "Will a caret |stand| right?";
    Font const font = GetStockFont(SYSTEM_FONT);
    TextSheet whole, pieces;
    // With an opaque background, a piece could cover what its neighbour draws beyond its own
    // width, and the two sheets would differ.
    SetBkMode(whole.context, TRANSPARENT);
    SetBkMode(pieces.context, TRANSPARENT);
    TextOut(whole.context, { 2, 0 }, text);
    for (std::size_t i = 0; i < text.size(); ++i) {
        int const left = GetTextOffset(font, text, i), right = GetTextOffset(font, text, i + 1);
        TextOut(pieces.context, { 2 + left, 0 }, text.substr(i, 1));
        // The index is that of the nearest gap between characters: the first pixel of a character
        // belongs to the gap before it, the last one to the gap after it.
        EXPECT_EQ(GetTextIndex(font, text, left), i);
        EXPECT_EQ(GetTextIndex(font, text, right - 1), i + 1);
    }
    EXPECT_TRUE(whole.pixels == pieces.pixels);
    EXPECT_EQ(GetTextOffset(font, text, text.size()), GetTextExtentPoint(font, text).width);
}

TEST(TextDrawing, CharactersTheFontsLackHaveAFixedWidth)
{
    // The code page holds for the whole program, so it is set back at the end for the tests that
    // follow.
    SetCodePage(932);
    Font const font = CreateFontIndirect({ .height = 20 });
    std::string const text = "\x8A\xBF\xB1"; // one of two bytes, one of a single byte
    EXPECT_EQ(GetTextExtentPoint(font, text).width, 20 + 10);
    // Offset 1 is in the middle of the character of two bytes and counts as its beginning.
    EXPECT_EQ(GetTextOffset(font, text, 1), 0);
    // 14 is past the middle of the first character, which is 20 wide, so the gap after its two
    // bytes is nearest.
    EXPECT_EQ(GetTextIndex(font, text, 14), 2u);
    DeleteObject(font);
    SetCodePage(1252);
}

TEST(TextDrawing, DrawTextArrangesLines)
{
    struct Case {
        char const* what;
        std::string text;
        unsigned format;
        Rect drawn; // with the background of each character
    };
    // The numbers follow from a "|" of 3 x 13 pixels in an area of 40 x 40. At the right, "||"
    // begins at 50 - 6 = 44, and at the bottom at 60 - 13 = 47. In the prefix case "|&|" is drawn,
    // 3 + 7 + 3 = 13 wide. Twenty bars need 60, so they reach 70 unless they are cut off at 50.
    // The tab leads 40 on, and its bar ends at 53.
    Case const cases[] = {
        { "left", "||", DT_SINGLELINE, { 10, 20, 16, 33 } },
        { "right, at the bottom", "||", DT_SINGLELINE | DT_RIGHT | DT_BOTTOM, { 44, 47, 50, 60 } },
        { "centred", "||", DT_SINGLELINE | DT_CENTER | DT_VCENTER, { 27, 33, 33, 46 } },
        { "prefix", "&|&&|", DT_SINGLELINE, { 10, 20, 23, 33 } },
        { "no prefix", "&|&&|", DT_SINGLELINE | DT_NOPREFIX, { 10, 20, 37, 33 } },
        { "two lines", "|\r\n||", 0, { 10, 20, 16, 46 } },
        { "wrapped", "||||| ||||| |||||", DT_WORDBREAK, { 10, 20, 43, 46 } },
        { "one long word", "||||||||||||||||||||", DT_WORDBREAK, { 10, 20, 50, 33 } },
        { "not clipped", "||||||||||||||||||||", DT_NOCLIP, { 10, 20, 70, 33 } },
        { "shortened", "||||||||||||||||||||", DT_END_ELLIPSIS, { 10, 20, 49, 33 } },
        { "tab", "\t|", DT_EXPANDTABS | DT_NOCLIP, { 10, 20, 53, 33 } },
    };
    for (auto const& [what, text, format, expected] : cases) {
        TextSheet sheet;
        // The background is not white, so Drawn also finds the empty pixels around a letter.
        SetBkColor(sheet.context, RGB(255, 255, 0));
        Rect const area { 10, 20, 50, 60 };
        // Measuring writes its result into the rectangle, so drawing gets a copy of its own.
        Rect measured = area, target = area;
        int const height = DrawText(sheet.context, text, measured, format | DT_CALCRECT);
        EXPECT_EQ(DrawText(sheet.context, text, target, format), height) << what;
        EXPECT_EQ(measured.Height(), height) << what;
        Rect const drawn = sheet.Drawn();
        EXPECT_EQ(drawn, expected) << what << ": " << drawn.left << ", " << drawn.top << ", " << drawn.right
                                   << ", " << drawn.bottom;
    }
}

TEST(TextDrawing, DrawTextUnderlinesTheMarkedCharacter)
{
    TextSheet sheet;
    SetBkMode(sheet.context, TRANSPARENT);
    // One row is left to draw in. The "g" may reach down into it, which is why only the right end
    // and the two pixels around the start of the line are checked.
    IntersectClipRect(sheet.context, { 0, 11, 200, 12 }); // just under the base line
    Rect area { 0, 0, 200, 13 };
    DrawText(sheet.context, "Drag && &move", area, DT_SINGLELINE);
    // "&&" is drawn as one "&", so the text in front of the marked letter is measured with a
    // single one.
    int const left = GetTextExtentPoint(sheet.context, "Drag & ").width;
    int const width = GetTextExtentPoint(sheet.context, "m").width;
    EXPECT_EQ(sheet.Drawn().right, left + width);
    EXPECT_EQ(sheet.pixels.At({ left - 1, 11 }), RGB(255, 255, 255));
    EXPECT_EQ(sheet.pixels.At({ left, 11 }), RGB(0, 0, 0));
}
