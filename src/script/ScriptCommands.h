#pragma once

#include "platform/development/Notifications.h"

class ScriptView;

// What may speak against a command.
enum ScriptObstacle : unsigned {
    nothingShown = 1, // no script is open
    isReadOnly = 2,
    hasNoText = 4,
    hasNoSelection = 8,
    nothingToPaste = 16,
    nothingSought = 32,
};

// Those of the first group belong to whatever pane has the keyboard, the others to scripts.
enum class ScriptCommandGroup { edit, script };

void AddScriptStates(ScriptCommandGroup, unsigned obstacles, CommandStateTable&);
// False: it is no command of the group. One that is off does nothing.
bool RunScriptCommand(ScriptCommandGroup, int command, unsigned obstacles, ScriptView&);
