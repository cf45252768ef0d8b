#pragma once

#include "platform/catalogue/TypeCodes.h"
#include "platform/drawing/Fonts.h"
#include "platform/values/Colours.h"

#include <array>
#include <cstddef>
#include <span>
#include <string>
#include <string_view>
#include <vector>

// The variables that every application has, in the order of its text. The developer may give them a type of
// his own that descends from `base`.
struct SystemVariable {
    enum Place { sqlca, sqlda, sqlsa, error, message };

    std::string_view name, usualType;
    TypeCode base;
};
inline constexpr SystemVariable systemVariables[] = {
    { "sqlca", "transaction", SystemType::Transaction },
    { "sqlda", "dynamicdescriptionarea", SystemType::DynamicDescriptionArea },
    { "sqlsa", "dynamicstagingarea", SystemType::DynamicStagingArea },
    { "error", "error", SystemType::Error },
    { "message", "message", SystemType::Message },
};

// What an application gives the objects that are drawn for it. The first values are those of the system
// classes, so that new objects have nothing to write that says the same.
struct ApplicationRecord {
    ApplicationRecord();

    std::string name, path; // of its library
    std::string icon; // a file
    enum FontUse { text, column, header, label };
    std::array<LogFont, 4> fonts;
    Colour textColor = WindowTextColour, backColor = WindowBackgroundColour;
    std::array<std::string, std::size(systemVariables)> types; // by SystemVariable::Place

    friend bool operator==(ApplicationRecord const&, ApplicationRecord const&) = default;
};

// As it lies in the library, beside the application's text.
std::vector<std::byte> WriteApplicationRecord(ApplicationRecord const&);
bool ReadApplicationRecord(std::string_view stored, ApplicationRecord&); // false: it is none, nothing is read
