#pragma once

#include "platform/development/Notifications.h"

class PainterRecord;

// The commands on the painted object and the controls that are selected on it: what can be done now, and
// doing it.
void AddObjectEditStates(PainterRecord const&, CommandStateTable&);
void AddObjectMenuStates(PainterRecord const&, CommandStateTable&);
bool RunObjectEditCommand(PainterRecord&, int command); // false: it is none of them
bool RunObjectMenuCommand(PainterRecord&, int command); // false: others shall hear of it, too

// What the ancestor declares cannot go: before a command that would delete it, it leaves the selection, and
// the status line says why.
void SpareInherited(PainterRecord&, int command);
