#pragma once

#include "platform/development/Notifications.h"

class ScriptView;

// What the states of commands depend on.
enum ScriptFact : unsigned {
    nothingShown = 1, // no script is open
    isReadOnly = 2,
    hasNoText = 4,
    hasNoSelection = 8,
    nothingToPaste = 16,
    nothingSought = 32,
    isDeclaration = 64,
    isFunctionObject = 128, // it has no declarations of its own
    hasNoApplication = 256, // and so no global ones
    hasNoAncestorScript = 512,
    showsNoAncestor = 1024,
    cannotExtend = 2048, // no ancestor's script can come first
    extendsAncestor = 4096,
    cannotStop = 8192, // no breakpoint can be in the line
    hasNoBreakpoint = 16384,
    breakpointIsOff = 32768,
    hasOnlyDeclarations = 65536, // the view
    hasNoPrototype = 1 << 17,
    isNotOwn = 1 << 18, // an ancestor declares it, or nobody yet
    hasFixedArguments = 1 << 19,
    isOutsideArguments = 1 << 20, // the keyboard is not at one of them
};

// Those of the first group belong to whatever pane has the keyboard, the others to scripts.
enum class ScriptCommandGroup { edit, script };

void AddScriptStates(ScriptCommandGroup, unsigned facts, CommandStateTable&);
// False: it is no command of the group. One that is off does nothing.
bool RunScriptCommand(ScriptCommandGroup, int command, unsigned facts, ScriptView&);
