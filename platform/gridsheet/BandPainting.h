#pragma once

#include "platform/gridsheet/Bands.h"

#include <limits>

class DeviceContext;

// What the row is while it is drawn.
struct RowState {
    bool isSelected = false;
    int focusColumn = 0; // of the current cell, when it has no field of its own
};

// Draws a band and what lies in it for one row.
void DrawBand(DeviceContext&, Band const&, Rect place, RowSource const&, int row, RowState = {});

// One object at its place in the band.
void DrawBandObject(
    DeviceContext&, AttributeBlock const&, FieldContent const*, Value const&, bool isSelected);

// How much lower the parts of a row lie than those of its band, because texts above them are as high as they
// need.
class RowGrowth {
public:
    RowGrowth() = default; // none
    RowGrowth(Band const&, RowSource const&, int row);

    int At(int y) const; // of the band
    int Whole() const { return At(std::numeric_limits<int>::max()); }
    Rect PlaceOf(BandObject const&) const; // from the corner of the row

private:
    std::vector<std::pair<int, int>> grown; // where texts end in the band, and how much lower they do here
};

// The place of a field's contents, and of what is typed in their stead, from the corner of the band.
Rect WithinBorder(AttributeBlock const& field);

// The places of the radio buttons or the check box of a column, from the corner of the band.
Rect ButtonPlace(AttributeBlock const& column, int count, int index);
