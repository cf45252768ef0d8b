/*
 * Reads and stores the border and text colour with which new fields of a grid begin. The settings
 * hold the border as a word from borderWords and the colour as a decimal number, under the keys
 * that looks gives for the type. Pictures have a fixed box, and other types without a row get the
 * defaults of the struct.
 */
#include "controls/FieldLook.h"

#include "platform/CodePage.h"
#include "platform/system/Settings.h"
#include "platform/values/Formats.h"

#include <algorithm>

namespace {

constexpr char section[] = "grid sheet";

struct LookRow {
    TypeCode type;
    char const *borderKey, *colourKey, *usualBorder;
};
// Columns and computed fields share their keys, so what is stored for one holds for the other.
constexpr LookRow looks[] = {
    { SystemType::GridsheetText, "new_form_text_border", "new_form_text_color", "None" },
    { SystemType::GridsheetColumn, "new_form_column_border", "new_form_column_color", "3D Lowered" },
    { SystemType::GridsheetCompute, "new_form_column_border", "new_form_column_color", "3D Lowered" },
};

constexpr std::pair<std::string_view, Border> borderWords[] = {
    { "None", Border::none },
    { "Shadow Box", Border::shadowBox },
    { "Box", Border::box },
    { "Underline", Border::underline },
    { "3D Lowered", Border::lowered },
    { "3D Raised", Border::raised },
};

}

FieldLook FieldLook::OfNew(Environment& environment, TypeCode type)
{
    if (type == SystemType::GridsheetPicture)
        return { .border = Border::box };
    auto const row = std::ranges::find(looks, type, &LookRow::type);
    if (row == std::end(looks))
        return {};
    FieldLook look;
    // A word that matches no row leaves Border::none, even for a column, whose usual border is "3D
    // Lowered".
    auto const border = sysGetSettingString(environment, section, row->borderKey, row->usualBorder);
    for (auto const& [word, value] : borderWords)
        if (SameName(word, border))
            look.border = value;
    auto const colour
        = sysGetSettingString(environment, section, row->colourKey, std::to_string(look.colour));
    // Empty or partly numeric text keeps the default colour.
    if (auto const number = ParseInteger(colour); !colour.empty() && number.whole)
        look.colour = static_cast<Colour>(number.value);
    return look;
}

void FieldLook::Store(Environment& environment, TypeCode type, std::string_view border, Colour colour)
{
    // The type must have a row in looks, which a picture has not.
    auto const& row = *std::ranges::find(looks, type, &LookRow::type);
    sysSetSetting(environment, section, row.borderKey, border);
    sysSetSetting(environment, section, row.colourKey, std::to_string(colour));
}

std::vector<std::string_view> FieldLook::BorderNames()
{
    std::vector<std::string_view> names;
    for (auto const& [word, border] : borderWords)
        names.push_back(word);
    return names;
}

std::string_view FieldLook::NameOf(Border border)
{
    return std::ranges::find(borderWords, border, &std::pair<std::string_view, Border>::second)->first;
}
