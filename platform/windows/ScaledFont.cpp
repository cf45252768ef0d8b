#include "platform/windows/ScaledFont.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <string>

#include <ft2build.h>
#include FT_FREETYPE_H

#include "platform/Log.h"
#include "platform/windows/CodePage.h"

// Null when the file cannot be read. Files stay open: fonts are few and live as long as the program.
static FT_Face OpenFace(std::string_view file)
{
    static FT_Library const library = [] {
        FT_Library created = nullptr;
        FT_Init_FreeType(&created);
        return created;
    }();
    static std::map<std::string, FT_Face, std::less<>> faces;
    if (auto const open = faces.find(file); open != faces.end())
        return open->second;
    std::string const path = FONT_FOLDER "/" + std::string(file) + ".ttf";
    FT_Face face = nullptr;
    if (FT_New_Face(library, path.c_str(), 0, &face) != 0)
        LogLine("Font file cannot be read: " + path);
    return faces.emplace(file, face).first->second;
}

ScaledFont::ScaledFont(std::string_view file, int wanted)
    : face(OpenFace(file))
    , height(wanted)
{
}

Glyph const& ScaledFont::GlyphOf(std::string_view character)
{
    auto key = static_cast<std::uint32_t>(GetACP());
    for (char const byte : character)
        key = key << 8 | static_cast<unsigned char>(byte);
    auto const [glyph, isNew] = glyphs.try_emplace(key);
    if (isNew)
        glyph->second = MakeGlyph(character);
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

Glyph ScaledFont::MakeGlyph(std::string_view character) const
{
    FT_UInt const index = face ? FT_Get_Char_Index(face, ToUnicode(character).front()) : 0;
    if (index == 0)
        return MissingGlyph(character, height);

    // The width comes from the file alone: hinting would change it from one version to the next.
    FT_Load_Glyph(face, index, FT_LOAD_NO_SCALE);
    Glyph glyph;
    glyph.advance = static_cast<int>(
        std::lround(static_cast<double>(face->glyph->metrics.horiAdvance) * height / face->units_per_EM));

    FT_Set_Pixel_Sizes(face, 0, static_cast<FT_UInt>(height));
    if (FT_Load_Glyph(face, index, FT_LOAD_RENDER) != 0)
        return glyph;
    FT_Bitmap const& picture = face->glyph->bitmap;
    glyph.place = RectAt({ face->glyph->bitmap_left, -face->glyph->bitmap_top },
        { static_cast<int>(picture.width), static_cast<int>(picture.rows) });
    for (unsigned y = 0; y < picture.rows; ++y) {
        std::uint8_t const* const row = picture.buffer + static_cast<std::ptrdiff_t>(y) * picture.pitch;
        std::transform(row, row + picture.width, std::back_inserter(glyph.coverage), Darkened);
    }
    return glyph;
}
