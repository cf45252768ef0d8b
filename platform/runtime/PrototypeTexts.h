#pragma once

#include "platform/runtime/Scripts.h"

// "name (ref long al_a, readonly string as_b) returns integer", "name ( )". Lists show it, and scripts are
// found again by it.
std::string libFormatPrototype(ScriptPrototype const&);
// Tells also that nothing comes back: "name ( ) returns (none)".
std::string FormatWholePrototype(ScriptPrototype const&);
inline constexpr std::string_view returnsNothing = " returns (none)";

std::string FormatArguments(std::vector<Argument> const&); // "ref long al_a, readonly string as_b"
