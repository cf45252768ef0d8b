#pragma once

#include "platform/values/Names.h"

#include <limits>
#include <unordered_set>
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

    // A name in "a.b[i].c". What stands behind a call is none: the system's functions are not all known.
    struct Step {
        static constexpr std::size_t none = std::numeric_limits<std::size_t>::max();
        PlacedName name;
        std::size_t owner = none; // the step before the point
        bool hasMembers = false;
    };

    std::vector<Variable> variables;
    std::unordered_set<std::size_t> caught; // places of those that a "catch" declares, as often as wanted
    std::vector<Step> steps; // owners first
    // Where each one that nothing qualifies stands first.
    std::unordered_map<std::string_view, std::size_t, NameHash, NameEqual> used;
    std::vector<PlacedName> usedInSql, tablesInSql, created, changed;
};
