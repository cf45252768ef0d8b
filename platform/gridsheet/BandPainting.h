#pragma once

#include "platform/gridsheet/Bands.h"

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

// Of the band in this row, where some fields are as high as their text needs.
int HeightInRow(Band const&, RowSource const&, int row);

// The place of a field's contents, and of what is typed in their stead, from the corner of the band.
Rect WithinBorder(AttributeBlock const& field);

// The places of the radio buttons or the check box of a column, from the corner of the band.
Rect ButtonPlace(AttributeBlock const& column, int count, int index);
