#pragma once

#include "symbols/StructureDefinition.h"

#include <optional>

struct Environment;

struct StructureMistake {
    std::string text; // a sentence for the developer
    std::optional<std::size_t> variable; // none: the name is wrong, or the whole
    bool isInType = false; // of the variable, not in its name
};

// Why a structure cannot stand in the object in the place of a former one, or of none: the first reason. The
// object is the one within which it is declared, or the structure itself when that is a library entry.
std::optional<StructureMistake> FindMistake(
    Environment&, ClassRef object, ClassRef former, StructureDefinition const&);
