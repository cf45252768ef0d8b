#pragma once

#include "platform/runtime/Runtime.h"
#include "platform/source/SourceSections.h"

// Puts the global variables or the external functions of an entry's main class into its library, and leaves
// all else there as it is. The answer is why that was not possible; mostly it is empty. What another program
// has stored for them since, and nobody here has seen, is not replaced.
[[nodiscard]] std::string vmSaveDeclarations(Runtime&, EntryId, PieceKind);

// Takes over what another program has stored for them, unless they are changed here and not saved yet. For an
// entry that is painted, and so cannot be read again as a whole.
void vmFollowDeclarations(Runtime&, EntryId, PieceKind);
