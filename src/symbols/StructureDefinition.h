#pragma once

#include "platform/values/ClassIds.h"

#include <string>
#include <string_view>
#include <vector>

struct StructureVariable {
    std::string type, name; // as they are typed: "decimal{2}", "totals[10]"

    friend bool operator==(StructureVariable const&, StructureVariable const&) = default;
};

// A structure as a value.
struct StructureDefinition {
    std::string name; // empty for a library entry, which has its own
    std::vector<StructureVariable> variables;

    friend bool operator==(StructureDefinition const&, StructureDefinition const&) = default;
};

enum class StructureScope : std::uint8_t { object, global }; // declared within an object, or for all of them

// The text as it is stored, and back.
std::string WriteStructure(StructureDefinition const&, StructureScope);
StructureDefinition ReadStructure(std::string_view text);
std::string WithStructureName(std::string text, std::string_view name);

// Variables as text, a line for each, and back. Other lines are left out.
std::string WriteVariables(std::vector<StructureVariable> const&);
std::vector<StructureVariable> ReadVariableLines(std::string_view);

// Writes short types out, and cuts off blanks.
void CompleteVariable(StructureVariable&);
