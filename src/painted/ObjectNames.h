#pragma once

#include "platform/values/ClassIds.h"

#include <string_view>

class PainterRecord;

// Whether a new object can have the name in an entry. False: refused, and said why.
bool VerifyNewName(PainterRecord const&, EntryId, std::string_view name, std::string_view typeName);
