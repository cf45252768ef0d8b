#pragma once

#include "platform/catalogue/Catalogue.h"
#include "platform/source/GridsheetAccess.h"

#include <string_view>
#include <vector>

class ControlObject;

// In a Gridsheet that is a grid, columns stand side by side in the detail band, each under the text that is
// its heading. They look alike, and so do the headings.

ControlObject* FindBand(ControlObject const& gridsheet, std::string_view name); // null: it has none

bool IsGrid(ControlObject const& gridsheet);
bool IsInGrid(ControlObject const&); // it lies in a band of one
bool LiesInRow(ControlObject const&); // columns of a grid lie side by side, and are moved no other way
bool IsHeading(ControlObject const&); // of a column in a grid

void AddHeadings(std::vector<ControlObject*>&); // of the columns among them that have one

struct GridColumn {
    ControlObject* column;
    ControlObject* heading; // null: it has none
    int place;
};

// Round a change of place or width: the columns stand side by side afterwards, in the order of their places,
// and their headings above them. The Tab key still goes from left to right if it did so before.
class GridRow {
public:
    explicit GridRow(ControlObject const& changed); // before it has changed; any object may
    void Arrange();

private:
    ControlObject const* const changed;
    std::vector<GridColumn> columns;
};
void ArrangeColumns(ControlObject& band); // after some have come or gone
void CloseRow(ControlObject const& column); // after it was shown or hidden, which its heading follows
int StepInRow(ControlObject const& column, int direction); // pixels to the place of the next one; 0: the last

void JoinGrid(ControlObject& added); // it looks like the others
// After one of them has changed: the others, the band and the Gridsheet follow.
void FollowInGrid(ControlObject& changed, PropertyWord);
