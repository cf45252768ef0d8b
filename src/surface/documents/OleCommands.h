#pragma once

struct CommandStateTable;
class PainterRecord;

// Insert, Open and Delete Object, on the control of the context menu or else the selected one.
void AddOleStates(PainterRecord const&, CommandStateTable&);
bool RunOleCommand(PainterRecord&, int command); // false: it is none of them
