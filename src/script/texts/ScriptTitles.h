#pragma once

#include "platform/editor/ScriptPlace.h"

#include <string>

// "Script - clicked for cb_1 returns long", "Script - of_go (long row) returns (none)", "Declare Instance
// Variables". Objects that were never saved have no name yet.
std::string GetScriptTitle(Runtime&, ScriptPlace const&);
std::string GetScriptName(Runtime&, ScriptPlace const&); // "clicked", "Instance Variables"
std::string GetShownName(Runtime&, ClassRef); // of an object; "(Untitled)"
bool IsDefaultObjectName(Runtime&, ClassRef, std::string_view name); // "w12"
