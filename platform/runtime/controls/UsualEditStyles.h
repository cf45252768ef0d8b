#pragma once

#include "platform/catalogue/Catalogue.h"
#include "platform/values/InputMask.h"

#include <span>

// Usual ways to type a kind of data, as the property list offers them for a column.
struct NamedEditStyle {
    struct PropertyText {
        PropertyWord property;
        std::string_view text; // as a variable shows it
    };

    std::string_view name;
    MaskType type; // of the data
    std::span<PropertyText const> values;
};
std::span<NamedEditStyle const> gspGetEditStyles();
