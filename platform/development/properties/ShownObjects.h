#pragma once

#include "platform/development/Symbols.h"

class Runtime;

// The objects whose properties are listed, seen as one.
struct ShownObjects {
    std::vector<Ref<ITypeSymbol>> symbols;

    std::vector<PropertyRow const*> CommonProperties(Runtime&) const;
    std::optional<std::string> GetValue(PropertyWord) const; // none when they differ in it
    void SetValue(std::string_view property, std::string_view value) const;
};
