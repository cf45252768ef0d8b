#pragma once

#include "platform/development/Environment.h"
#include "platform/development/Notifications.h"

// Those that do nothing yet, which nobody else speaks for.
void AddUnbuiltCommands(CommandStateTable&);

// Shows the states where the developer sees them: in the painter's menu and on its tool buttons.
void ShowCommandStates(Environment&, Window painter, CommandStateTable const&);
