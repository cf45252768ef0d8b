#pragma once

#include "platform/runtime/controls/AttributeBlock.h"

// The controls of a container in the order of the Tab key. Their styles tell from then on where it stops.
std::vector<AttributeBlock*> OrderForKeyboard(AttributeBlock& container);

// Once they have their windows: Tab follows that order, the letter of a label leads to its field, and arrows
// stay inside a group box, where only one radio button is checked.
void SetKeyboardOrder(std::vector<AttributeBlock*> order, Window container);
