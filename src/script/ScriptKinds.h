#pragma once

#include "platform/editor/SelectionBar.h"

#include <optional>
#include <string>

// What tells the kinds of scripts apart. A further kind is a row.
struct ScriptKind {
    std::optional<std::string> (*read)(Runtime&, ScriptPlace const&); // as it is stored
    void (*store)(Runtime&, ScriptPlace const&, std::string_view);
    void (*remove)(Runtime&, ScriptPlace const&);
    std::string (*header)(Runtime&, ScriptPlace const&, bool extendsAncestor);
    std::string_view lastLine;
};
ScriptKind const& KindOf(ScriptPlace const&);
