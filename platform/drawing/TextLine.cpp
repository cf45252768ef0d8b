/*
 * Measures lines of text, finds places in them and draws them. Walk goes through the text
 * character by character and adds up the advances; the extent, the index, the fit and the drawing
 * go through it, so they agree on where each character stands. TextOut lays the background first,
 * then blends each glyph's coverage into the buffer, and draws the lines for underline and
 * strike-out last.
 */
#include "platform/drawing/TextLine.h"

#include "platform/CodePage.h"
#include "platform/drawing/Ink.h"
#include "platform/drawing/ScaledFont.h"

#include <algorithm>
#include <optional>

// Calls `visit` with each character and its place until it gives false, and gives the width up to there.
template<class Visit>
static int Walk(Font font, std::string_view text, int tabWidth, Visit visit)
{
    ScaledFont& scaled = ScaledFontOf(font);
    int x = 0;
    for (std::size_t at = 0, length = 0; at < text.size(); at += length) {
        length = CharacterLength(text, at);
        Glyph const& glyph = scaled.GlyphOf(text.substr(at, length));
        // For tabWidth 32, a tab at x = 40 is 24 wide and ends at 64. One that already stands at
        // 32 still goes a whole step on.
        int const advance = text[at] == '\t' && tabWidth > 0 ? tabWidth - x % tabWidth : glyph.advance;
        // Stopping here leaves out the advance of the character at which `visit` gave up.
        if (!visit(at, x, advance, glyph))
            break;
        x += advance;
    }
    return x;
}

// The first character of which `isWanted` is true, or the end of the text.
template<class IsWanted>
static std::size_t FindPlace(Font font, std::string_view text, int tabWidth, IsWanted isWanted)
{
    std::size_t place = text.size();
    Walk(font, text, tabWidth, [&](std::size_t at, int x, int advance, Glyph const&) {
        if (isWanted(x, advance))
            place = at;
        // A character that is visited begins before the end of the text, so text.size() can stand
        // for nothing found.
        return place == text.size();
    });
    return place;
}

TextMetrics GetTextMetrics(Font font)
{
    ScaledFont& scaled = ScaledFontOf(font);
    // Whole-number rounding keeps the result the same everywhere. Letters of 13 give height 16,
    // descent 3 and ascent 13.
    int const h = scaled.Height(), height = (12 * h + 5) / 10, descent = (h + 2) / 4;
    // Equal widths of a narrow and a wide letter mean a fixed pitch, and then the average is
    // exact. Otherwise it is estimated from the height: 6 for letters of 13.
    int const narrow = scaled.GlyphOf("i").advance, wide = scaled.GlyphOf("W").advance;
    return { height, height - descent, descent, narrow == wide ? wide : (10 * h + 11) / 22 };
}
TextMetrics GetTextMetrics(DeviceContext const& context) { return GetTextMetrics(context.font); }

Size GetTextExtentPoint(Font font, std::string_view text, int tabWidth)
{
    return { Walk(font, text, tabWidth, [](auto const&...) { return true; }), GetTextMetrics(font).height };
}
Size GetTextExtentPoint(DeviceContext const& context, std::string_view text, int tabWidth)
{
    return GetTextExtentPoint(context.font, text, tabWidth);
}

int GetTextOffset(Font font, std::string_view text, std::size_t bytes)
{
    return GetTextExtentPoint(font, CutAtCharacter(text, bytes)).width;
}

std::size_t GetTextIndex(Font font, std::string_view text, int wanted)
{
    // Doubled to avoid halves: the border before a character wins while `wanted` is left of its
    // middle. With x = 10 and advance 8, 13 gives this character, while 14 goes on to the next.
    return FindPlace(font, text, 0, [&](int x, int advance) { return 2 * wanted < 2 * x + advance; });
}

std::size_t GetTextFit(Font font, std::string_view text, int width, int tabWidth)
{
    return FindPlace(font, text, tabWidth, [&](int x, int advance) { return x + advance > width; });
}

static std::uint32_t Blend(std::uint32_t under, std::uint32_t over, std::uint32_t coverage)
{
    // Stretches 0 to 255 to 0 to 256, so that full coverage gives exactly the ink and none leaves
    // the pixel's colour unchanged.
    std::uint32_t const share = coverage + (coverage >> 7); // of 256
    auto const mix = [&](std::uint32_t mask) {
        return ((under & mask) * (256 - share) + (over & mask) * share) >> 8 & mask;
    };
    // Red and blue are mixed in one go: each has eight free bits above it, and as the shares add
    // up to 256 neither runs into the other. Green goes separately because it lies in those bits.
    return 0xFF000000 | mix(0xFF00FF) | mix(0x00FF00);
}

static void DrawGlyph(DeviceContext& context, Point at, Glyph const& glyph)
{
    std::uint32_t const ink = PixelOf(context.textColour);
    Rect const place = glyph.place.Offset(at);
    // The parts to draw are in pixels of the buffer, so the corner needs the origin added before
    // coverage can be looked up from it.
    Point const corner = place.TopLeft() + context.origin;
    context.ForEachVisible(place, [&](Rect part) {
        for (int y = part.top; y < part.bottom; ++y) {
            std::uint32_t* const row = context.buffer.Row(y);
            std::ptrdiff_t const glyphRow = y - corner.y;
            std::uint8_t const* const coverage = glyph.coverage.data() + glyphRow * place.Width();
            for (int x = part.left; x < part.right; ++x)
                row[x] = Blend(row[x], ink, coverage[x - corner.x]);
        }
    });
}

void TextOut(DeviceContext& context, Point at, std::string_view text, int tabWidth)
{
    TextMetrics const metrics = GetTextMetrics(context);
    Size const size = GetTextExtentPoint(context, text, tabWidth);
    // The background of the whole line comes before the first glyph. Laid character by character,
    // it would wipe out what a glyph reaches over its neighbour.
    if (context.backMode == OPAQUE)
        Ink(context.backColour, R2_COPYPEN).Cover(context, RectAt(at, size));

    Point const base = at + Point { 0, metrics.ascent };
    Walk(context.font, text, tabWidth, [&](std::size_t, int x, int, Glyph const& glyph) {
        DrawGlyph(context, base + Point { x, 0 }, glyph);
        return true;
    });

    LogFont const font = GetLogFont(context.font);
    // At least one pixel, or small fonts would lose their lines.
    Size const line { size.width, std::max(size.height / 16, 1) };
    if (font.underline)
        Ink(context.textColour, R2_COPYPEN).Cover(context, RectAt(base + Point { 0, 1 }, line));
    if (font.strikeOut)
        Ink(context.textColour, R2_COPYPEN)
            .Cover(context, RectAt(base - Point { 0, metrics.ascent / 3 }, line));
}
