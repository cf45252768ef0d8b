#pragma once

#include "platform/runtime/Runtime.h"
#include "platform/source/SourceSections.h"

// Puts the variables or the external functions of an entry's main class into its library, and leaves all else
// there as it is. The answer is why that was not possible; mostly it is empty. `former`: what was known to be
// stored. Another program can have changed it while the entry is painted here, and so not read again.
[[nodiscard]] std::string vmSaveDeclarations(Runtime&, EntryId, PieceKind, std::string_view former);
