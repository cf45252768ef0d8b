#pragma once

#include "platform/editor/ScriptPlace.h"

#include <string>

struct Environment;

// What tells the kinds of texts apart. A further kind is a row.
struct ScriptKind {
    std::string (*read)(Runtime&, ClassRef owner, ScriptId); // whole, as it is stored; empty: there is none
    void (*write)(Runtime&, ClassRef owner, ScriptId, std::string_view); // the same
    char const* list = nullptr; // the view that shows which scripts there are
    std::string_view firstLine = {}, lastLine = {}; // of declarations; a script tells its prototype
    TextId title {}; // of declarations, too
};
ScriptKind const& KindOf(ScriptPlace const&);
// As an event that its ancestor has lost, once a save finds no text of it.
bool HasGone(Runtime&, ScriptPlace const&);

std::string WrapScript(Environment&, ScriptPlace const&, std::string_view body); // as it is stored
// Empty: the developer left nothing of it. The answer is why it could not be kept; mostly it is empty, too.
[[nodiscard]] std::string StoreScript(Environment&, ScriptPlace const&, std::string_view text);
