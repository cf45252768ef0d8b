#pragma once

#include "platform/values/ClassIds.h"

#include <optional>
#include <string>
#include <string_view>

class PainterRecord;

// Asks for another name when that of a pasted field is taken. None: it is left out.
std::optional<std::string> AskForPastedName(
    PainterRecord&, EntryId, std::string_view name, std::string_view typeName);
