#pragma once

#include "platform/runtime/Scripts.h"

// "name (ref long al_a, readonly string as_b) returns integer", "name ( )". Lists show it, and scripts are
// found again by it.
std::string libFormatPrototype(ScriptPrototype const&);
// Tells also that nothing comes back: "name ( ) returns (none)".
std::string FormatWholePrototype(ScriptPrototype const&);

std::string FormatArguments(std::vector<Argument> const&); // "ref long al_a, readonly string as_b"
