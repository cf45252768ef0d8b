#pragma once

#include <optional>
#include <string>
#include <string_view>

class PainterRecord;

struct ClipNameRequest {
    PainterRecord& painter;
    std::string name; // that is taken, and then the one that was chosen
    std::string typeName; // of what is pasted: no name for it either
};

// Asks for another name when that of a pasted field is taken. None: it is left out.
std::optional<std::string> AskForPastedName(PainterRecord&, std::string_view name, std::string_view typeName);

// False: refused, and said why.
bool VerifyNewName(PainterRecord const&, std::string_view name, std::string_view typeName);
