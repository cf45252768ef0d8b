#pragma once

#include "platform/compiler/CompilerMessage.h"
#include "platform/development/Environment.h"

// The classes that an object is built from are read once for all painters, and each is looked for in one
// library after the other. So the developer may work with others than he believes.
void libAddOutdatedParts(Environment&, EntryId, std::vector<CompilerMessage>&); // other programs changed them
// They come from another library than when the object was last opened.
void libAddMovedParts(Environment&, EntryId, std::vector<CompilerMessage>&);
