#pragma once

#include "platform/windows/menus/Menus.h"

class ControlObject;
class PainterRecord;

// A menu whose only popup is for a control, or without one for the painted object. It shows which commands
// can be used now, and they are about that control from here on. Null: there is none. The caller destroys it.
Menu LoadContextMenu(PainterRecord&, ControlObject*);

// What can be done is known to the painter: its own menu and its tool buttons show the same.
void GreyContextMenu(PainterRecord const&, Menu popup);
