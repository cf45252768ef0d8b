#pragma once

#include "surface/menus/PaintedMenuItems.h"

// Menu items on the clipboard, with all that lies in them and with their scripts. What was cut keeps its
// names where they are free, a copy is named by its text.

enum class Taking { copy, cut };
void TakeMenuItems(PainterRecord&, std::vector<ControlObject*> const&, Taking);

bool CanPasteMenuItems();
void PasteMenuItems(PainterRecord&, MenuPlace); // the clipboard is empty afterwards

// The same without the clipboard.
void CopyMenuItems(PainterRecord&, std::vector<ControlObject*> const&, MenuPlace);
