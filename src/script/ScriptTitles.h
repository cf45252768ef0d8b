#pragma once

#include "platform/editor/SelectionBar.h"

#include <string>

// "Script - clicked for cb_1 returns long". Objects that were never saved have no name yet.
std::string GetScriptTitle(Runtime&, ScriptPlace const&);
bool IsDefaultObjectName(Runtime&, ClassRef, std::string_view name); // "w12"
