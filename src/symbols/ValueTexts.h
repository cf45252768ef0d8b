#pragma once

#include "platform/catalogue/Catalogue.h"
#include "platform/values/Value.h"

#include <optional>
#include <string>
#include <string_view>

// Values as variables show them: 12, true, left!, 1999-12-31, {1,2}, a text without quotes. What is saved is
// compared and written in this form, so a value has one text, whatever the locale.

// None when the type has no text form, or when the value is missing.
std::optional<std::string> ValueToText(TypeCode, Value const&);

struct TextValue {
    Value value;
    bool whole = false; // nothing else stood in the text
};
// None when the text is no value of the type. Of a number the beginning counts; an empty text is 0.
std::optional<TextValue> TextToValue(TypeCode, std::string_view);
Value PropertyValue(PropertyRow const&, std::string_view text); // lists too; missing when the text is none
