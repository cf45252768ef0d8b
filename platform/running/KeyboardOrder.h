#pragma once

#include "platform/runtime/controls/AttributeBlock.h"

// The controls of a container in the order of the Tab key. Their styles tell from then on where it stops, and
// which of them the arrow keys join.
std::vector<AttributeBlock*> OrderForKeyboard(AttributeBlock& container);

// The group box round a control, of several the smallest, while they are in that order; there may be none. Of
// the radio buttons in one, only one is checked.
AttributeBlock const* GroupBoxOf(AttributeBlock const& control, std::vector<AttributeBlock*> const& order);

// The letter of a label leads to what stands behind it: that shall be its field, wherever the label lies in
// the list. The controls have their windows.
void PutLabelsBeforeFields(std::vector<AttributeBlock*>& order);
