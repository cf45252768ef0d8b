/*
 * Offers a constant table in which each style joins a name and a data type to the property texts
 * that make it up, and lends it out as a span over static data.
 */
#include "platform/runtime/controls/UsualEditStyles.h"

#include "platform/catalogue/PropertyWords.h"

namespace {

using Values = NamedEditStyle::PropertyText;

// The rows follow the order of checkBoxValues, on before off, so Y belongs to the checked box.
constexpr Values letterSwitch[] = { { Property::EditStyle, "CheckBox!" }, { Property::Border, "None!" },
    { Property::DisplayData, "\tY/\tN" } };
constexpr Values numberSwitch[] = { { Property::EditStyle, "CheckBox!" }, { Property::Border, "None!" },
    { Property::DisplayData, "\t1/\t0" } };
constexpr Values capitals[] = { { Property::EditStyle, "Edit!" }, { Property::TextCase, "UpperCase!" } };
constexpr Values money[] = { { Property::EditStyle, "EditMask!" }, { Property::Mask, "###,###.00" },
    { Property::Format, "#,##0.00" }, { Property::Alignment, "Right!" } };
constexpr Values day[] = { { Property::EditStyle, "EditMask!" }, { Property::Mask, "[date]" },
    { Property::Format, "[SHORTDATE]" } };
constexpr Values hour[]
    = { { Property::EditStyle, "EditMask!" }, { Property::Mask, "hh:mm" }, { Property::Format, "hh:mm" } };

// A name alone does not identify a style: "Yes or No" has Y and N for strings but 1 and 0 for
// numbers.
constexpr NamedEditStyle styles[] = {
    { "Yes or No", MaskType::string, letterSwitch },
    { "Capital Letters", MaskType::string, capitals },
    { "Yes or No", MaskType::numeric, numberSwitch },
    { "Money", MaskType::numeric, money },
    { "Money", MaskType::decimal, money },
    { "Date", MaskType::date, day },
    { "Time", MaskType::time, hour },
};

}

std::span<NamedEditStyle const> gspGetEditStyles() { return styles; }
