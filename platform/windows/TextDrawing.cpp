/*
 * Measures text and draws it into a device context, one character after the other. Walk is the
 * heart of it: widths, caret places, word wrap, shortening and drawing all step through the glyphs
 * of the ScaledFont with it, so they agree on where a character stands. DrawText removes the "&"
 * marks, splits the text into lines, measures and places them and gives each to DrawLine, which
 * TextOut and ExtTextOut use as well.
 */
#include "platform/windows/TextDrawing.h"

#include <algorithm>
#include <optional>
#include <vector>

#include "platform/windows/CodePage.h"
#include "platform/windows/Ink.h"
#include "platform/windows/ScaledFont.h"

// Calls `visit` with the place and the picture of each character until it gives false. Gives the width up to
// there. A tab goes on to the next multiple of `tabWidth`, if there is one.
template<class Visit>
static int Walk(Font font, std::string_view text, int tabWidth, Visit visit)
{
    ScaledFont& scaled = ScaledFontOf(font);
    int x = 0;
    for (std::size_t at = 0, length = 0; at < text.size(); at += length) {
        length = CharacterLength(text, at);
        Glyph const& glyph = scaled.GlyphOf(text.substr(at, length));
        // With a tab width of 40, a tab at 45 is 35 wide and one at 40 takes the full 40.
        int const advance = text[at] == '\t' && tabWidth > 0 ? tabWidth - x % tabWidth : glyph.advance;
        // Leaves before the advance is added, so the character that was refused is not part of the
        // width.
        if (!visit(at, x, advance, glyph))
            break;
        x += advance;
    }
    return x;
}

static int WidthOf(Font font, std::string_view text, int tabWidth = 0)
{
    return Walk(font, text, tabWidth, [](auto...) { return true; });
}

TextMetrics GetTextMetrics(Font font)
{
    ScaledFont& scaled = ScaledFontOf(font);
    // Whole numbers only: a font height of 16 gives a height of 19, a descent of 4 and so an
    // ascent of 15.
    int const h = scaled.Height(), height = (12 * h + 5) / 10, descent = (h + 2) / 4;
    // Equal widths of "i" and "W" mean a font of fixed width, whose average is that width. For
    // others it follows from the font height: 16 gives 7.
    int const narrow = scaled.GlyphOf("i").advance, wide = scaled.GlyphOf("W").advance;
    return { height, height - descent, descent, narrow == wide ? wide : (10 * h + 11) / 22 };
}
TextMetrics GetTextMetrics(DeviceContext const& context) { return GetTextMetrics(context.font); }

Size GetTextExtentPoint(Font font, std::string_view text)
{
    return { WidthOf(font, text), GetTextMetrics(font).height };
}
Size GetTextExtentPoint(DeviceContext const& context, std::string_view text)
{
    return GetTextExtentPoint(context.font, text);
}

int GetTextOffset(Font font, std::string_view text, std::size_t bytes)
{
    return WidthOf(font, CutAtCharacter(text, bytes));
}

std::size_t GetTextIndex(Font font, std::string_view text, int wanted)
{
    std::size_t index = text.size();
    Walk(font, text, 0, [&](std::size_t at, int x, int advance, Glyph const&) {
        // Compares with the middle of the character, doubled to avoid halves. One that is 7 wide
        // and starts at 10 gives its own index up to 13; from 14 on the search continues. Past the
        // last middle the result is the size of the text.
        if (2 * wanted >= 2 * x + advance)
            return true;
        index = at;
        return false;
    });
    return index;
}

static std::uint32_t Blend(std::uint32_t under, std::uint32_t over, std::uint32_t coverage)
{
    // Stretches 255 to 256, so that full coverage gives exactly the ink and none leaves the colour
    // as it was.
    std::uint32_t const share = coverage + (coverage >> 7); // of 256
    // Red and blue are mixed in one go: the eight free bits above each take up the product, so
    // they cannot run into each other.
    auto const mix = [&](std::uint32_t mask) {
        return ((under & mask) * (256 - share) + (over & mask) * share) >> 8 & mask;
    };
    return 0xFF000000 | mix(0xFF00FF) | mix(0x00FF00);
}

static void DrawGlyph(DeviceContext& context, Point at, Glyph const& glyph)
{
    std::uint32_t const ink = PixelOf(context.textColour);
    Rect const place = glyph.place.Offset(at);
    // The parts to draw are in pixels of the buffer, so the origin is added here. The corner then
    // leads from a buffer pixel back to its place in the coverage, which has no padding between
    // rows.
    Point const corner = place.TopLeft() + context.origin;
    context.ForEachVisible(place, [&](Rect part) {
        for (int y = part.top; y < part.bottom; ++y) {
            std::uint32_t* const row = context.buffer.Row(y);
            std::uint8_t const* const coverage = glyph.coverage.data() + (y - corner.y) * place.Width();
            for (int x = part.left; x < part.right; ++x)
                row[x] = Blend(row[x], ink, coverage[x - corner.x]);
        }
    });
}

static void DrawLine(DeviceContext& context, Point at, std::string_view text, int tabWidth)
{
    TextMetrics const metrics = GetTextMetrics(context);
    // The background has to come first, because the glyphs are blended with what lies under them.
    if (context.backMode == OPAQUE)
        Ink(context.backColour, R2_COPYPEN)
            .Cover(context, RectAt(at, { WidthOf(context.font, text, tabWidth), metrics.height }));
    Point const base = at + Point { 0, metrics.ascent };
    int const width = Walk(context.font, text, tabWidth, [&](std::size_t, int x, int, Glyph const& glyph) {
        DrawGlyph(context, base + Point { x, 0 }, glyph);
        return true;
    });
    LogFont const font = GetLogFont(context.font);
    Ink const ink(context.textColour, R2_COPYPEN);
    // One pixel up to a line height of 31, two from 32 on.
    int const thickness = std::max(metrics.height / 16, 1);
    if (font.underline)
        ink.Cover(context, RectAt(base + Point { 0, 1 }, { width, thickness }));
    if (font.strikeOut)
        ink.Cover(context, RectAt(base - Point { 0, metrics.ascent / 3 }, { width, thickness }));
}

void TextOut(DeviceContext& context, Point at, std::string_view text) { DrawLine(context, at, text, 0); }

void ExtTextOut(DeviceContext& context, Point at, unsigned options, Rect const& rect, std::string_view text)
{
    if (options & ETO_OPAQUE)
        Ink(context.backColour, R2_COPYPEN).Cover(context, rect);
    // Declared outside the condition so that it lives until the text is drawn. It is made before
    // the clipping is narrowed.
    std::optional<SavedContext> saved;
    if (options & ETO_CLIPPED) {
        saved.emplace(context);
        IntersectClipRect(context, rect);
    }
    TextOut(context, at, text);
}

// A text without the "&" that marks the character to underline. "&&" stands for one "&".
struct Label {
    std::string text;
    // Byte index into `text`, which no longer has the marks; npos when nothing is underlined.
    std::size_t underlined = std::string::npos;
};

static Label WithoutPrefix(std::string_view text)
{
    Label label;
    for (std::size_t i = 0; i < text.size(); ++i) {
        // Steps over the mark, so the character after it is added below: "Save &As" becomes "Save
        // As" with 5 underlined. Of several marks the last one counts, and a single "&" at the end
        // is dropped.
        if (text[i] == '&' && ++i < text.size() && text[i] != '&')
            label.underlined = label.text.size();
        if (i < text.size())
            label.text += text[i];
    }
    return label;
}

// As many words as fit into the width, at least one.
static std::string_view FirstWords(Font font, std::string_view text, int tabWidth, int width)
{
    // 0 stands for no space yet, so a space at the very start is no place to break.
    std::size_t end = text.size(), lastSpace = 0;
    Walk(font, text, tabWidth, [&](std::size_t at, int x, int advance, Glyph const&) {
        // A space may stick out beyond the width; only a visible character after it forces the
        // break. A first word that is too long stays whole.
        if (text[at] == ' ')
            lastSpace = at;
        else if (x + advance > width && lastSpace > 0) {
            end = lastSpace;
            return false;
        }
        return true;
    });
    return text.substr(0, end);
}

static std::vector<std::string_view> LinesOf(
    Font font, std::string_view text, int tabWidth, std::optional<int> width)
{
    // The lines are views into `text`, not copies. DrawText needs this to find out where a line
    // starts.
    std::vector<std::string_view> lines;
    // Runs at least once: an empty text gives one empty line, and so does a line break at the end.
    for (bool more = true; more;) {
        std::size_t const end = std::min(text.find('\n'), text.size());
        std::string_view paragraph = text.substr(0, end);
        more = end < text.size();
        text.remove_prefix(more ? end + 1 : end);
        if (paragraph.ends_with('\r'))
            paragraph.remove_suffix(1);
        while (width) {
            std::string_view const line = FirstWords(font, paragraph, tabWidth, *width);
            if (line.size() == paragraph.size())
                break;
            lines.push_back(line);
            // Also drops the space at which the line was broken. There is one, as FirstWords
            // shortens only at a space.
            paragraph.remove_prefix(line.size() + 1);
        }
        lines.push_back(paragraph);
    }
    return lines;
}

static std::string WithEllipsis(Font font, std::string_view text, int width)
{
    static constexpr std::string_view dots = "...";
    // May be negative when not even the dots fit; then they are all that is left.
    int const room = width - WidthOf(font, dots);
    std::size_t end = 0;
    // Keeps the characters that end within the room. It expects a text that is too wide: of one
    // that fits, the last character would be lost.
    Walk(font, text, 0, [&](std::size_t at, int x, int, Glyph const&) {
        if (x <= room)
            end = at;
        return x <= room;
    });
    return std::string(text.substr(0, end)) + std::string(dots);
}

static void UnderlineCharacter(DeviceContext& context, Point at, std::string_view line, std::size_t index)
{
    int const left = at.x + WidthOf(context.font, line.substr(0, index));
    int const width = WidthOf(context.font, line.substr(index, CharacterLength(line, index)));
    int const y = at.y + GetTextMetrics(context).ascent + 1;
    Ink(context.textColour, R2_COPYPEN).Cover(context, { left, y, left + width, y + 1 });
}

int DrawText(DeviceContext& context, std::string_view text, Rect& rect, unsigned format)
{
    Font const font = context.font;
    TextMetrics const metrics = GetTextMetrics(font);
    int const tabWidth = format & DT_EXPANDTABS ? 8 * metrics.averageWidth : 0;
    Label const label = format & DT_NOPREFIX ? Label { std::string(text) } : WithoutPrefix(text);
    // These views point into `label`, which must therefore outlive them and stay unchanged.
    std::vector<std::string_view> lines { label.text };
    if (!(format & DT_SINGLELINE))
        lines = LinesOf(
            font, label.text, tabWidth, format & DT_WORDBREAK ? std::optional(rect.Width()) : std::nullopt);

    int width = 0;
    for (std::string_view const line : lines)
        width = std::max(width, WidthOf(font, line, tabWidth));
    int const height = static_cast<int>(lines.size()) * metrics.height;
    // Measuring ends here, before anything is drawn. The corner stays, and the old width has
    // already served for wrapping.
    if (format & DT_CALCRECT) {
        rect = RectAt(rect.TopLeft(), { width, height });
        return height;
    }

    std::optional<SavedContext> saved;
    // Clips only when the text is larger than the rectangle.
    if (!(format & DT_NOCLIP) && (width > rect.Width() || height > rect.Height())) {
        saved.emplace(context);
        IntersectClipRect(context, rect);
    }
    // Negative when the text is too high: centred or at the bottom, it then begins above the
    // rectangle.
    int const spare = rect.Height() - height;
    int y = rect.top + (format & DT_VCENTER ? spare / 2 : format & DT_BOTTOM ? spare : 0);
    for (std::string_view const line : lines) {
        bool const shortened = format & DT_END_ELLIPSIS && WidthOf(font, line, tabWidth) > rect.Width();
        std::string const shown = shortened ? WithEllipsis(font, line, rect.Width()) : std::string(line);
        // Measured after shortening, so that the dots are aligned with the rest.
        int const left = rect.Width() - WidthOf(font, shown, tabWidth);
        int const x = rect.left + (format & DT_CENTER ? left / 2 : format & DT_RIGHT ? left : 0);
        DrawLine(context, { x, y }, shown, tabWidth);
        auto const start = static_cast<std::size_t>(line.data() - label.text.data());
        // The difference is unsigned. A mark in an earlier line, or npos, turns into a huge
        // number, so this one comparison rules out both.
        if (label.underlined - start < shown.size())
            UnderlineCharacter(context, { x, y }, shown, label.underlined - start);
        y += metrics.height;
    }
    return height;
}
