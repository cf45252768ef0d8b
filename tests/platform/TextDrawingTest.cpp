/*
 * Holds the measuring and the drawing of text to fixed numbers and to each other. Fonts must give
 * the same sizes on every machine, a character must be drawn exactly where its offset says, and
 * DrawText must put its ink into the expected rectangle. Text is drawn on a white sheet in memory,
 * where whatever is not white counts as ink.
 */
#include <gtest/gtest.h>

#include "platform/windows/CodePage.h"
#include "platform/windows/Drawing.h"

TEST(TextDrawing, FontsHaveTheSameNumbersEverywhere)
{
    struct Case {
        LogFont font;
        int height, averageWidth, width; // of "Width W"
    };
    // For a face that is not known, pitch and family decide. The last two fonts are of fixed
    // width: seven characters of 8 and of 7 pixels make 56 and 49.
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
    // Without a background, a character drawn later cannot wipe out the edge of the one before it.
    TextSheet() { SetBkMode(context, TRANSPARENT); }

    // The columns that hold ink between two heights.
    std::string Columns(int top, int bottom) const
    {
        std::string columns;
        for (int x = 0; x < pixels.GetSize().width; ++x) {
            bool ink = false;
            for (int y = top; y < bottom; ++y)
                ink = ink || pixels.At({ x, y }) != RGB(255, 255, 255);
            columns += ink ? '#' : ' ';
        }
        return columns.substr(0, columns.find_last_not_of(' ') + 1);
    }

    // Stands before the context, which is made from it.
    PixelBuffer pixels { { 200, 80 }, RGB(255, 255, 255) };
    DeviceContext context { pixels, {}, Rect { 0, 0, 200, 80 } };
};

TEST(TextDrawing, CharactersStandWhereTheyAreMeasured)
{
    std::string const text = "Will a caret |stand| right?";
    Font const font = GetStockFont(SYSTEM_FONT);
    TextSheet whole, pieces;
    TextOut(whole.context, { 2, 0 }, text);
    for (std::size_t i = 0; i < text.size(); ++i) {
        int const left = GetTextOffset(font, text, i), right = GetTextOffset(font, text, i + 1);
        TextOut(pieces.context, { 2 + left, 0 }, text.substr(i, 1));
        // An index is the border nearest to the place, so the left edge of a character gives its
        // own index and its last column the next one.
        EXPECT_EQ(GetTextIndex(font, text, left), i);
        EXPECT_EQ(GetTextIndex(font, text, right - 1), i + 1);
    }
    // Holds only if characters do not move closer together or shift when they are drawn as one
    // text.
    EXPECT_TRUE(whole.pixels == pieces.pixels);
    EXPECT_EQ(GetTextOffset(font, text, text.size()), GetTextExtentPoint(font, text).width);
}

TEST(TextDrawing, CharactersTheFontsLackHaveAFixedWidth)
{
    SetCodePage(932);
    Font const font = CreateFontIndirect({ .height = 20 });
    std::string const text = "\x8A\xBF\xB1"; // one of two bytes, one of a single byte
    // The character of two bytes is as wide as the font is high, 20, and the one of a single byte
    // half as wide.
    EXPECT_EQ(GetTextExtentPoint(font, text).width, 20 + 10);
    // Byte 1 is inside the first character, so it has the offset of that character's beginning.
    EXPECT_EQ(GetTextOffset(font, text, 1), 0);
    // 14 is past the middle of the first character, 10, so the nearest border is the one before
    // byte 2.
    EXPECT_EQ(GetTextIndex(font, text, 14), 2u);
    DeleteObject(font);
    // The code page outlasts the test, and other tests count on 1252.
    SetCodePage(1252);
}

TEST(TextDrawing, DrawTextArrangesLines)
{
    struct Case {
        char const* what;
        std::string text;
        unsigned format;
        int height;
        Rect ink; // round all that is drawn
    };
    // A bar takes 3 pixels, 2 of them ink. On the right, two bars start at 50 - 6 = 44 and their
    // ink ends at 49; centred, they start at 10 + (40 - 6) / 2 = 27. Twenty bars need 60 pixels,
    // so their ink is cut at 50, or reaches 69 with DT_NOCLIP. Two words of five bars and the
    // space between them take 33 of the 40 pixels, so the third word wraps.
    Case const cases[] = {
        { "left", "||", DT_SINGLELINE, 13, { 10, 22, 15, 32 } },
        { "right, at the bottom", "||", DT_SINGLELINE | DT_RIGHT | DT_BOTTOM, 13, { 44, 49, 49, 59 } },
        { "centred", "||", DT_SINGLELINE | DT_CENTER | DT_VCENTER, 13, { 27, 35, 32, 45 } },
        { "underlined", "&.&&", DT_SINGLELINE, 13, { 10, 22, 21, 32 } },
        { "no prefix", "|&&", DT_SINGLELINE | DT_NOPREFIX, 13, { 10, 22, 28, 32 } },
        { "two lines", "|\r\n||", 0, 26, { 10, 22, 15, 45 } },
        { "wrapped", "||||| ||||| |||||", DT_WORDBREAK, 26, { 10, 22, 42, 45 } },
        { "one long word", "||||||||||||||||||||", DT_WORDBREAK, 13, { 10, 22, 50, 32 } },
        { "not clipped", "||||||||||||||||||||", DT_NOCLIP, 13, { 10, 22, 69, 32 } },
        { "shortened", "||||||||||||||||||||", DT_END_ELLIPSIS, 13, { 10, 22, 49, 32 } },
        { "tab", "\t|", DT_EXPANDTABS | DT_NOCLIP, 13, { 50, 22, 52, 32 } },
    };
    for (auto const& [what, text, format, height, expected] : cases) {
        TextSheet sheet;
        Rect area { 10, 20, 50, 60 };
        EXPECT_EQ(DrawText(sheet.context, text, area, format), height) << what;
        // Starts empty and must add nothing to the union, or the left edge would be 0 in every
        // case.
        Rect ink;
        for (int y = 0; y < 80; ++y) {
            for (int x = 0; x < 200; ++x) {
                if (sheet.pixels.At({ x, y }) != RGB(255, 255, 255))
                    ink = ink.United(RectAt({ x, y }, { 1, 1 }));
            }
        }
        EXPECT_EQ(ink, expected) << what << ": " << ink.left << ", " << ink.top << ", " << ink.right << ", "
                                 << ink.bottom;
    }
}
