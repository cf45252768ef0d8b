#pragma once

#include "platform/development/Environment.h"

// Shows a window with its controls as in the finished application. Of its scripts run those that need no more
// than calls, local variables and "if"; the others are told of. Escape closes it, too. Until then it is alone
// on the screen.
std::vector<CompilerMessage> vmRunClass(Environment&, ClassRef);

// For tests: the dialog's number, and the question before a script stores rows.
constexpr int runningWindow = 203;
constexpr TextId rowsToStore { 204 };
