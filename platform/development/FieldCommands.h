#pragma once

#include "platform/development/Notifications.h"

// What the edit commands mean while a value is typed in a field. Without an edit window all are off.
void AddFieldStates(Window edit, CommandStateTable&);
bool RunFieldCommand(Window edit, int command); // false: it is none of them
