/*
 * Maps font descriptions to the scaled fonts that supply their characters. The face name, or
 * failing that the pitch and family bits, chooses one of three families; weight and slant complete
 * the file name, and file and height together select a shared ScaledFont. Font numbers lead to
 * records that keep the description as it was given, so GetLogFont returns it unchanged even where
 * another face is shown.
 */
#include "platform/drawing/Fonts.h"

#include "platform/CodePage.h"
#include "platform/drawing/ObjectTable.h"
#include "platform/drawing/ScaledFont.h"

#include <algorithm>
#include <cstdlib>
#include <map>
#include <string_view>

struct FontRecord {
    LogFont description;
    // This refers to an entry of the map in RecordOf, which owns it; several records may share
    // one.
    ScaledFont& scaled;
};

// The values are indexes into the family names in FileOf, so both must keep the same order.
enum class Family { sans, serif, mono };

// Parts of names that tell what a face looks like; the first that fits counts.
static constexpr std::pair<std::string_view, Family> familyWords[] = {
    { "mono", Family::mono },
    { "courier", Family::mono },
    { "fixed", Family::mono },
    { "terminal", Family::mono },
    { "console", Family::mono },
    { "sans", Family::sans },
    { "arial", Family::sans },
    { "helv", Family::sans },
    { "system", Family::sans },
    { "serif", Family::serif },
    { "times", Family::serif },
    { "roman", Family::serif },
};

static Family FamilyOf(LogFont const& font)
{
    std::string const face = LowerName(font.face);
    // The order of the words matters: "MS Sans Serif" holds both "sans" and "serif" and must be
    // found as sans.
    for (auto const& [word, family] : familyWords) {
        if (face.find(word) != std::string::npos)
            return family;
    }
    // The low two bits hold the pitch and the high four the family. Fixed pitch wins, so
    // FIXED_PITCH | FF_ROMAN is mono, while VARIABLE_PITCH | FF_ROMAN (0x12) is serif and 0 is
    // sans.
    int const kind = font.pitchAndFamily & 0xF0;
    if ((font.pitchAndFamily & 3) == FIXED_PITCH || kind == FF_MODERN)
        return Family::mono;
    return kind == FF_ROMAN ? Family::serif : Family::sans;
}

static std::string FileOf(LogFont const& font)
{
    static constexpr std::string_view families[] = { "Sans", "Serif", "Mono" };
    bool const bold = font.weight >= 600;
    std::string const style = bold && font.italic ? "BoldItalic"
        : bold                                    ? "Bold"
        : font.italic                             ? "Italic"
                                                  : "Regular";
    // Arial with weight 700 and italic gives "LiberationSans-BoldItalic".
    return "Liberation" + std::string(families[static_cast<std::size_t>(FamilyOf(font))]) + "-" + style;
}

static int HeightOf(LogFont const& font)
{
    constexpr int usual = 11, largest = 2000; // 8 points; larger letters would only cost memory
    // The number is widened before std::abs, as the smallest int has no positive counterpart. -13
    // gives 13, and 5000 gives 2000.
    return font.height == 0
        ? usual
        : static_cast<int>(std::min(std::abs(std::int64_t { font.height }), std::int64_t { largest }));
}

// Fonts that look the same share their characters.
static FontRecord RecordOf(LogFont const& font)
{
    // Entries are never erased, and a std::map does not move them when it grows, so the references
    // in the records stay valid, even after DeleteObject has removed a font. Arial at -13 and
    // Helvetica at 13 share one entry.
    static std::map<std::pair<std::string, int>, ScaledFont> scaledFonts;
    std::string const file = FileOf(font);
    int const height = HeightOf(font);
    return { font, scaledFonts.try_emplace({ file, height }, file, height).first->second };
}

static ObjectTable<Font, FontRecord>& Fonts()
{
    static ObjectTable<Font, FontRecord> fonts { {
        { GetStockFont(ANSI_FIXED_FONT), RecordOf({ .pitchAndFamily = FIXED_PITCH | FF_MODERN }) },
        { GetStockFont(ANSI_VAR_FONT), RecordOf({}) },
        { GetStockFont(SYSTEM_FONT), RecordOf({ .face = "System" }) },
        { GetStockFont(DEFAULT_GUI_FONT), RecordOf({}) },
    } };
    return fonts;
}

static FontRecord const& Find(Font font)
{
    // Stock numbers without a record of their own also end here.
    static FontRecord const usual = RecordOf({});
    FontRecord const* const found = Fonts().Find(font);
    return found ? *found : usual;
}

Font CreateFontIndirect(LogFont const& font) { return Fonts().Add(RecordOf(font)); }
Font GetStockFont(int index) { return Font { index }; }
bool DeleteObject(Font font) { return Fonts().Remove(font); }
LogFont GetLogFont(Font font) { return Find(font).description; }
ScaledFont& ScaledFontOf(Font font) { return Find(font).scaled; }
