#pragma once

#include "platform/values/ClassIds.h"

#include <string>
#include <unordered_map>
#include <vector>

class PainterRecord;
struct PlacedControl;

// Free names for new controls: the developer's prefix for the kind, and a number. Keep one as long as
// controls are only added: it does not try numbers again that are taken.
class DefaultNames {
public:
    explicit DefaultNames(PainterRecord const& record)
        : painter(record)
    {
    }

    static std::string KeyOf(PlacedControl const&); // under which the developer's choice is kept
    static bool CanBegin(std::string const& prefix); // a name

    std::string OfControl(TypeCode, EntryId); // that declares it
    std::string OfTabPage(EntryId);

private:
    std::string Make(std::string const& key, std::string_view standardPrefix, EntryId);

    PainterRecord const& painter;
    std::unordered_map<std::string, int> lastNumbers; // by prefix
};

// The places of originals by the numbers in their names: copies are made in that order, and named like them.
std::vector<std::size_t> InOrderOfNumbers(std::vector<std::string> const& names);
