#pragma once

#include "platform/development/Notifications.h"

class ScriptView;

// What the states of commands depend on.
enum ScriptFact : unsigned {
    nothingShown = 1 << 0, // no script is open
    isReadOnly = 1 << 1,
    hasNoText = 1 << 2,
    hasNoSelection = 1 << 3,
    nothingToPaste = 1 << 4,
    nothingSought = 1 << 5,
    isDeclaration = 1 << 6,
    isFunctionObject = 1 << 7, // it has no declarations of its own
    hasNoApplication = 1 << 8, // and so no global ones
    hasNoAncestorScript = 1 << 9,
    showsNoAncestor = 1 << 10,
    cannotExtend = 1 << 11, // no ancestor's script can come first
    extendsAncestor = 1 << 12,
    cannotStop = 1 << 13, // no breakpoint can be in the line
    hasNoBreakpoint = 1 << 14,
    breakpointIsOff = 1 << 15,
    hasOnlyDeclarations = 1 << 16, // the view
    hasNoPrototype = 1 << 17,
    isNotOwn = 1 << 18, // an ancestor declares it, or nobody yet
    hasFixedArguments = 1 << 19,
    isOutsideArguments = 1 << 20, // the keyboard is not at one of them
    declaresFunctions = 1 << 21, // of other libraries
    isUndeclared = 1 << 22, // what it belongs to has no name yet
};

// Those of the first group belong to whatever pane has the keyboard, the others to scripts.
enum class ScriptCommandGroup { edit, script };

void AddScriptStates(ScriptCommandGroup, unsigned facts, CommandStateTable&);
// False: it is no command of the group. One that is off does nothing.
bool RunScriptCommand(ScriptCommandGroup, int command, unsigned facts, ScriptView&);
