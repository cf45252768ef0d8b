#pragma once

#include "platform/runtime/Types.h"
#include "platform/windows/Types.h"

#include <span>
#include <string>
#include <unordered_map>

class PainterRecord;

// How the names of one kind of control begin, unless the developer has chosen something else.
struct NamePrefix {
    static constexpr TypeCode tabPage = 0;

    TypeCode type;
    TextId standard; // its number is also the id of the edit control in which it is changed

    std::string Key() const; // of the developer's choice in the settings
};
extern std::span<NamePrefix const> const namePrefixes;

// Free names for new controls: the developer's prefix for the kind, and a number. Keep one as long as
// controls are only added: it does not try numbers again that are taken.
class DefaultNames {
public:
    explicit DefaultNames(PainterRecord const& record)
        : painter(record)
    {
    }

    std::string OfControl(TypeCode, EntryId); // that declares it
    std::string OfTabPage(EntryId);

private:
    std::string Make(std::string const& key, std::string const& standardPrefix, EntryId);

    PainterRecord const& painter;
    std::unordered_map<std::string, int> lastNumbers; // by prefix
};
