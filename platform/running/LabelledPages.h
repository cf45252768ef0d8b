#pragma once

#include "platform/drawing/Handles.h"

#include <string>

struct AttributeBlock;

// What the labels of a running tab do besides being clicked.
std::string HintOfPage(AttributeBlock const& tab); // on whose label the mouse rests; empty: there is none
bool ShowPage(AttributeBlock const& tab, int letter); // the one whose label has it; false: there is none
void ShowPage(AttributeBlock const& tab, Window page);
