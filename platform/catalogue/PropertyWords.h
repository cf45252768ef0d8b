#pragma once

#include <cstdint>
#include <string_view>

// The properties by name. They are the first words of the catalogue, so each of them is a PropertyWord.
namespace Property {
enum Word : std::uint16_t {
#define PROPERTY(word, ...) word,
#include "platform/catalogue/Properties.inc"
#undef PROPERTY
};
}

std::string_view PropertyName(Property::Word);
