#pragma once

#include "platform/editor/ScriptPlace.h"

#include <optional>
#include <string>

// The text of a file that the developer chooses. None: there is nothing to be pasted, and the developer knows
// why.
std::optional<std::string> AskForScriptFile(Window owner, CodeKind);
