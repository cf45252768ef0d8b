#pragma once

#include "platform/values/Names.h"

#include <vector>

struct PlacedName {
    std::string_view name;
    std::size_t place = 0;
};

// The names that one text declares and uses.
struct ScriptNames {
    struct Variable {
        PlacedName type, variable;
    };

    std::vector<Variable> variables;
    // Where each one that nothing qualifies stands first.
    std::unordered_map<std::string_view, std::size_t, NameHash, NameEqual> used;
    std::vector<PlacedName> usedInSql, tablesInSql, created;
};
