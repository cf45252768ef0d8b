#pragma once

#include "platform/values/ClassIds.h"

#include <optional>
#include <string>
#include <string_view>

class PainterRecord;

struct ClipNameRequest {
    PainterRecord& painter;
    EntryId entry; // in which it is declared
    std::string name; // that is taken, and then the one that was chosen
    std::string typeName; // of what is pasted: no name for it either
};

// Asks for another name when that of a pasted field is taken. None: it is left out.
std::optional<std::string> AskForPastedName(
    PainterRecord&, EntryId, std::string_view name, std::string_view typeName);
