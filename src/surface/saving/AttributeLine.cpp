#include "surface/saving/AttributeLine.h"

#include "platform/runtime/Colours.h"
#include "platform/runtime/Literals.h"

#include <algorithm>
#include <span>

namespace {
struct Word {
    int code;
    std::string_view word;
};

constexpr Word fillPatterns[] = { { 1, "horizontal" }, { 2, "vertical" }, { 3, "fdiagonal" },
    { 4, "bdiagonal" }, { 5, "square" }, { 6, "diamond" } };
constexpr Word charSets[] = { { 0, "Ansi" }, { 2, "Symbol" }, { 77, "MacCharSet" }, { 128, "ShiftJIS" },
    { 129, "Hangeul" }, { 130, "JohabCharSet" }, { 134, "GB2312CharSet" }, { 136, "ChineseBig5" },
    { 161, "GreekCharSet" }, { 162, "TurkishCharSet" }, { 163, "VietnameseCharSet" },
    { 177, "HebrewCharSet" }, { 178, "ArabicCharSet" }, { 186, "BalticCharSet" }, { 204, "RussianCharSet" },
    { 222, "ThaiCharSet" }, { 238, "EastEuropeCharSet" }, { 255, "Oem" } };
constexpr Word fontFamilies[]
    = { { 0x00, "AnyFont" }, { 0x10, "Roman" }, { 0x20, "Swiss" }, { 0x30, "Modern" }, { 0x40, "Script" } };
constexpr Word pitches[] = { { 0, "Default" }, { 1, "Fixed" } };
constexpr Word alignments[] = { { 0, "Left" }, { 1, "Center" } };

std::string WordOf(std::span<Word const> words, int code, std::string_view otherwise)
{
    auto const found = std::ranges::find(words, code, &Word::code);
    return std::string(found == words.end() ? otherwise : found->word) + '!';
}

void Append(AttributeLine const& line, bool isDefault, std::string_view value)
{
    if (!isDefault || line.always)
        line.text.append(line.prefix).append(line.name).append("=").append(value).append("\r\n");
}
}

void FormatColorAttribute(AttributeLine const& line, Colour colour)
{
    bool const isDefault
        = line.name.ends_with("BackColor") ? (colour & WindowBackgroundColour) != 0 : colour == 0;
    Append(line, isDefault, std::to_string(colour));
}

void FormatFillPattern(AttributeLine const& line, int pattern)
{
    Append(line, pattern < 1 || pattern > 6, WordOf(fillPatterns, pattern, "solid"));
}

void FormatBoolean(AttributeLine const& line, bool value, bool defaultValue)
{
    Append(line, value == defaultValue, value ? "true" : "false");
}

void FormatCharSet(AttributeLine const& line, int charSet)
{
    Append(line, (charSet & 0xFF) == 1, WordOf(charSets, charSet & 0xFF, "DefaultCharSet"));
}

void FormatFontFamily(AttributeLine const& line, int pitchAndFamily)
{
    auto const family = pitchAndFamily & 0xF0;
    Append(line, family == 0, WordOf(fontFamilies, family, "Decorative"));
}

void FormatPitch(AttributeLine const& line, int pitchAndFamily)
{
    auto const pitch = pitchAndFamily & 0x03;
    Append(line, pitch == 0, WordOf(pitches, pitch, "Variable"));
}

void FormatInteger(AttributeLine const& line, int value) { Append(line, value == 0, std::to_string(value)); }

void FormatQuotedString(AttributeLine const& line, std::string_view value)
{
    Append(line, value.empty(), '"' + EscapeSourceText(value) + '"');
}

void FormatAlignment(AttributeLine const& line, int alignment, int defaultAlignment)
{
    Append(line, alignment == defaultAlignment, WordOf(alignments, alignment, "Right"));
}
