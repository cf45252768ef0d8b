#pragma once

#include "platform/source/GridsheetAccess.h"

#include <optional>

// How the attributes of the texts are written, and to which properties they lead.

std::string_view KindWord(GridsheetAccess::Object const&); // "text", "column"
TypeCode TypeOfKind(std::string_view word); // 0: no such kind

// Of an object of this type; null when it has no such attribute. "background.color" of a shape is its
// filling.
PropertyRow const* PropertyOfAttribute(TypeCode, std::string_view attribute);
std::string AttributeOfProperty(TypeCode, PropertyRow const&);

std::optional<Value> ReadAttribute(PropertyRow const&, std::string_view attribute, std::string_view text);
std::string WriteAttribute(PropertyRow const&, std::string_view attribute, Value const&);

// As it stands between single quotes.
std::string EscapeAttribute(std::string_view);

// Each has its value in the row of the code table where it stands here.
inline constexpr std::string_view checkBoxValues[] = { "checkbox.on", "checkbox.off", "checkbox.other" };

// Taken without effect, or only to be asked for.
bool HasNoEffect(std::string_view attribute);
