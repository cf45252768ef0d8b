#pragma once

#include <string>

class ClassTypeSymbol;

// How source text gives an object the values in which it differs from its ancestor.
enum class AttributeLineForm {
    declaration, // integer Width = 100
    member, // this.Width = 100
};

void WriteAttributeValues(AttributeLineForm, ClassTypeSymbol&, std::string& text);
