#pragma once

#include "platform/windows/menus/Menus.h"

// In a menu, whether a command is checked. Some commands tell it by their text: what they will do next.
void ShowMark(Menu, int command, bool checked);
