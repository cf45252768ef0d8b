#pragma once

#include "platform/catalogue/Catalogue.h"
#include "platform/runtime/controls/AttributeBlock.h"

#include <optional>
#include <span>

// What a window can have depends on its type, its border and its title bar.
struct WindowRule {
    using Types = unsigned; // a bit for each type of window
    enum class Part { none, border, titleBar };

    PropertyWord property;
    Types possible;
    Part needs = Part::none;
    Types fixed = 0; // the developer has no choice
    std::optional<Types> first = {}; // on when the type is chosen, off for the others

    bool IsPossible(AttributeBlock const&) const;
    bool IsChoice(AttributeBlock const&) const; // possible, and the developer's to say
    bool IsOnAtFirst(AttributeBlock const&) const;
};
extern std::span<WindowRule const> const windowRules;

bool IsMdiFrame(AttributeBlock const&);
