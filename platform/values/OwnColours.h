#pragma once

#include "platform/values/Colours.h"

#include <vector>

// The colours that the developer has mixed: one list for the whole program, like the colours of the system.
void SetOwnColours(std::vector<Colour> const&);

// What colour boxes offer: the named colours, then the developer's own. Valid until others are set.
std::span<NamedColour const> OfferedColours();
