#pragma once

#include "platform/catalogue/Catalogue.h"

#include <vector>

class ControlObject;

// In a Gridsheet that is a grid, columns stand side by side in the detail band, each under the text that is
// its heading. They look alike, and so do the headings.

bool IsGrid(ControlObject const& gridsheet);
bool IsInGrid(ControlObject const&); // it lies in a band of one
bool LiesInRow(ControlObject const&); // columns of a grid lie side by side, and are moved no other way
ControlObject* HeadingOf(ControlObject const& column); // null when there is none

void AddHeadings(std::vector<ControlObject*>&); // of the columns among them that have one

// After one of them has changed: the others, the band and the Gridsheet follow.
void FollowInGrid(ControlObject& changed, PropertyWord);
