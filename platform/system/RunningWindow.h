#pragma once

#include "platform/development/Environment.h"

// Shows a window with its controls as in the finished application; scripts do not run. Escape closes it, too.
// Until then it is alone on the screen.
void vmRunClass(Environment&, ClassRef);

constexpr int runningWindow = 203; // the dialog's number for tests
