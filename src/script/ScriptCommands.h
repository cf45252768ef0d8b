#pragma once

#include "platform/development/Notifications.h"

class ScriptView;

// Those of the first group belong to whatever pane has the keyboard, the others to scripts.
enum class ScriptCommandGroup { edit, script };

void AddScriptStates(ScriptCommandGroup, ScriptView const&, CommandStateTable&);
// False: it is no command of the group. One that is off does nothing.
bool RunScriptCommand(ScriptCommandGroup, int command, ScriptView&);
