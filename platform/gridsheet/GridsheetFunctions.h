#pragma once

#include "platform/runtime/controls/ScriptFunctions.h"

// What scripts can call of a Gridsheet control.
std::span<ScriptFunction const> GridsheetFunctions();
