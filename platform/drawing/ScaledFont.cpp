#include "platform/drawing/ScaledFont.h"

#include <ft2build.h>

#include <algorithm>
#include <cmath>
#include <functional>
#include <map>
#include <numeric>
#include <string>
#include <utility>
#include FT_FREETYPE_H
#include FT_GLYPH_H

#include "platform/CodePage.h"
#include "platform/Log.h"

enum class FaceUser { glyphs, cairo };

// Null when the file cannot be read. Files stay open: fonts are few and live as long as the program. Cairo
// keeps size and turn in the face that it draws with, so it has one of its own.
static FT_Face OpenFace(std::string_view file, FaceUser user)
{
    static FT_Library const library = [] {
        FT_Library created = nullptr;
        FT_Init_FreeType(&created);
        return created;
    }();
    static std::map<std::string, FT_Face, std::less<>> facesOf[2];
    auto& faces = facesOf[static_cast<int>(user)];
    if (auto const open = faces.find(file); open != faces.end())
        return open->second;
    std::string const path = FONT_FOLDER "/" + std::string(file) + ".ttf";
    FT_Face face = nullptr;
    if (FT_New_Face(library, path.c_str(), 0, &face) != 0)
        LogLine("Font file cannot be read: " + path);
    return faces.emplace(file, face).first->second;
}

ScaledFont::ScaledFont(std::string_view fontFile, int wanted)
    : file(fontFile)
    , face(OpenFace(file, FaceUser::glyphs))
    , height(wanted)
{
}

FT_FaceRec_* ScaledFont::FaceForCairo() const { return OpenFace(file, FaceUser::cairo); }

Glyph const& ScaledFont::GlyphOf(std::string_view character)
{
    if (std::exchange(codePage, GetACP()) != GetACP())
        singleBytes = {};
    Glyph const*& atHand = singleBytes[static_cast<unsigned char>(character[0])];
    if (character.size() == 1 && atHand)
        return *atHand;
    auto key = static_cast<std::uint32_t>(codePage);
    for (char const byte : character)
        key = key << 8 | static_cast<unsigned char>(byte);
    auto const [glyph, isNew] = glyphs.try_emplace(key);
    if (isNew)
        glyph->second = MakeGlyph(character);
    if (character.size() == 1)
        atHand = &glyph->second;
    return glyph->second;
}

// A hollow box for a character that the fonts lack, nothing for control characters.
static Glyph MissingGlyph(std::string_view character, int height)
{
    Glyph glyph;
    glyph.advance = character.size() == 2 ? height : (height + 1) / 2;
    if (static_cast<unsigned char>(character[0]) < ' ')
        return glyph;
    int const width = std::max(glyph.advance - 2, 1), rows = std::max(height * 3 / 4, 1);
    glyph.place = { 1, -rows, 1 + width, 0 };
    for (int y = 0; y < rows; ++y) {
        for (int x = 0; x < width; ++x)
            glyph.coverage.push_back(x == 0 || y == 0 || x == width - 1 || y == rows - 1 ? 0xFF : 0);
    }
    return glyph;
}

// Stems narrower than a pixel come out grey. This makes small text as dark as it is meant to be.
static std::uint8_t Darkened(std::uint8_t coverage)
{
    return static_cast<std::uint8_t>(std::lround(255 * std::pow(coverage / 255.0, 0.8)));
}

static Glyph Drawn(FT_Glyph outline, FT_Pos moved)
{
    FT_Vector origin { moved, 0 };
    FT_Glyph drawn = outline;
    if (FT_Glyph_To_Bitmap(&drawn, FT_RENDER_MODE_NORMAL, &origin, false) != 0)
        return {};
    auto const* const picture = reinterpret_cast<FT_BitmapGlyph>(drawn);
    FT_Bitmap const& bitmap = picture->bitmap;
    Glyph glyph;
    glyph.place = RectAt(
        { picture->left, -picture->top }, { static_cast<int>(bitmap.width), static_cast<int>(bitmap.rows) });
    for (unsigned y = 0; y < bitmap.rows; ++y) {
        std::uint8_t const* const row = bitmap.buffer + static_cast<std::ptrdiff_t>(y) * bitmap.pitch;
        std::transform(row, row + bitmap.width, std::back_inserter(glyph.coverage), Darkened);
    }
    FT_Done_Glyph(drawn);
    return glyph;
}

static double Sharpness(Glyph const& glyph)
{
    return std::transform_reduce(glyph.coverage.begin(), glyph.coverage.end(), 0.0, std::plus(),
        [](double coverage) { return coverage * coverage; });
}

// A stem that covers one pixel is easier to read than one that half covers two: up to a third of a pixel, the
// character moves to where it is sharpest.
static Glyph SharpestDrawn(FT_Glyph outline)
{
    constexpr int large = 64; // nobody sees the difference, and such pictures take long
    Glyph best = Drawn(outline, 0);
    if (best.place.Height() > large)
        return best;
    for (FT_Pos const moved : { -6, 6, -12, 12, -19, 19 }) { // of 64
        Glyph glyph = Drawn(outline, moved);
        if (Sharpness(glyph) > Sharpness(best))
            best = std::move(glyph);
    }
    return best;
}

Glyph ScaledFont::MakeGlyph(std::string_view character) const
{
    FT_UInt const index = face ? FT_Get_Char_Index(face, ToUnicode(character).front()) : 0;
    if (index == 0)
        return MissingGlyph(character, height);

    Glyph glyph;
    FT_Glyph outline = nullptr;
    FT_Set_Pixel_Sizes(face, 0, static_cast<FT_UInt>(height));
    if (FT_Load_Glyph(face, index, FT_LOAD_DEFAULT) == 0 && FT_Get_Glyph(face->glyph, &outline) == 0) {
        glyph = SharpestDrawn(outline);
        FT_Done_Glyph(outline);
    }
    // The width comes from the file alone: hinting would change it from one version to the next.
    FT_Load_Glyph(face, index, FT_LOAD_NO_SCALE);
    glyph.advance = static_cast<int>(
        std::lround(static_cast<double>(face->glyph->metrics.horiAdvance) * height / face->units_per_EM));
    return glyph;
}
