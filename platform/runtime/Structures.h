#pragma once

#include "platform/runtime/Runtime.h"

#include <string_view>

// Declares a structure, or puts it in the place of a former one, which may be deleted, or a library entry of
// its own. The text tells its name, and its members are there at once. None: the name is in use, or the text
// declares no structure.
[[nodiscard]] ClassRef vmSetStructure(Runtime&, EntryId, ClassRef former, std::string_view text);
