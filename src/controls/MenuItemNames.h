#pragma once

#include "platform/values/ClassIds.h"

#include <optional>
#include <string>

struct Environment;

// With which they begin: "m_", unless the developer has chosen another one.
std::string MenuItemPrefix(Environment&);
bool IsMenuItemPrefix(std::string_view);
constexpr int longestItemPrefix = 17;

// The names of a menu's items. They follow the labels, and are free and such that source text can hold them.
class MenuItemNames {
public:
    MenuItemNames(Environment&, EntryId menu);

    std::string OfNewItem() const; // "m_1"
    std::string FromLabel(std::string_view label) const; // "m_saveas" for "Save &As..."

    // The wanted name or the one that comes nearest to it.
    std::string FindFree(std::string_view wanted, ClassRef item = {}) const;
    // The same, but the developer decides when it is not the wanted one. None: nothing was wanted.
    std::optional<std::string> Ask(std::string_view wanted, ClassRef item, std::string const& label) const;

    enum class Fault { none, invalidCharacter, duplicate, reservedWord };

private:
    struct Suggestion {
        std::string name;
        Fault fault = Fault::none; // of what was wanted
    };
    Suggestion Suggest(std::string_view wanted, ClassRef item) const;
    std::string Number(std::string_view base, int first, ClassRef item) const;
    bool IsFree(std::string_view name, ClassRef item) const;

    Environment& environment;
    EntryId const menu;
    std::string const prefix;
};
