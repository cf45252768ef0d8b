#pragma once

#include "platform/development/Notifications.h"

class PainterRecord;

// What can be done now with the painted object and the controls that are selected on it.
void AddObjectEditStates(PainterRecord const&, CommandStateTable&);
void AddObjectMenuStates(PainterRecord const&, CommandStateTable&);
