#pragma once

#include "platform/drawing/Handles.h"

#include <vector>

// The window of an open menu. It only shows; MenuMode has the input.

// Where a popup goes: to the far side of `from`, or to the near one when the screen ends too soon.
enum class PopupSide { right, below, belowPoint };
Window OpenMenuPopup(Menu, Window owner, Rect from, PopupSide);
void MarkPopupItem(Window popup, int item); // -1: none
std::vector<Rect> PopupItemPlaces(Window popup); // on the screen
