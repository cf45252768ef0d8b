#pragma once

#include "platform/runtime/Types.h"

#include <string>
#include <unordered_map>

class PainterRecord;

// Free names for new controls: the developer's prefix for the kind, and a number. Keep one as long as
// controls are only added: it does not try numbers again that are taken.
class DefaultNames {
public:
    explicit DefaultNames(PainterRecord const& record)
        : painter(record)
    {
    }

    std::string OfControl(TypeCode);
    std::string OfTabPage();

private:
    std::string Make(std::string const& key, std::string const& standardPrefix);

    PainterRecord const& painter;
    std::unordered_map<std::string, int> lastNumbers; // by prefix
};
