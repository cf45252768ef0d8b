#pragma once

#include "platform/development/Environment.h"
#include "platform/windows/menus/Menus.h"

// A command has one state for its menu item, its key and its tool button, in each painter one of its own.
// Whoever knows it says so with EnableMenuItem, CheckMenuItem and ModifyMenu on the painter's menu, or with
// sysSetButtonState; the others follow. `painter` is a frame, a painter window or any window within.

enum class ButtonState { normal = 0, disabled = 2, pressed = 4 };

// File, Edit, Insert, View, Format, Design: the same menu as long as the painter lives, also while another
// one is in front. While the painter is maximised its system menu stands before File.
Menu sysGetFrameMenu(Environment&, Window painter);

// Something has changed what can be done. The painter is asked before the screen is drawn again, once for any
// number of calls.
void sysUpdateCommandStates(Environment&, Window painter);

void sysSetButtonState(Environment&, Window painter, int command, ButtonState);
ButtonState sysGetButtonState(Environment&, Window painter, int command);

// Menu item and tool button of one command stand for another one from now on.
void sysRemapCommand(Environment&, Window painter, int former, int command);
