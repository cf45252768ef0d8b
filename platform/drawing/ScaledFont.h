#pragma once

#include "platform/drawing/Handles.h"

#include <array>
#include <cstdint>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

struct FT_FaceRec_;

// A character ready for drawing.
struct Glyph {
    int advance = 0; // to the next character
    Rect place; // of the picture, from the character's point on the base line
    std::vector<std::uint8_t> coverage; // of each pixel of the picture, row by row
};

// A font file at one size. Characters are made when they are first asked for.
class ScaledFont {
public:
    ScaledFont(std::string_view file, int height);

    int Height() const { return height; } // of the letters; lines are higher
    FT_FaceRec_* FaceForCairo() const; // the font file, null without one
    Glyph const& GlyphOf(std::string_view character); // one or two bytes in the code page

private:
    Glyph MakeGlyph(std::string_view character) const;

    std::string file;
    FT_FaceRec_* face;
    int height;
    std::unordered_map<std::uint32_t, Glyph> glyphs; // by code page and code
    std::array<Glyph const*, 256> singleBytes {}; // the same, at hand for nearly all text
    int codePage = 0; // of those
};
