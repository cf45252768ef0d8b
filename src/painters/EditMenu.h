#pragma once

#include "platform/windows/menus/Menus.h"

class UndoManager;

// Undo and Redo name what they will do, Paste what it will put in.
void ShowEditTexts(Menu, UndoManager const&);
