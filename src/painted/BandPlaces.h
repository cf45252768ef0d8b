#pragma once

#include "platform/drawing/Handles.h"

class ControlObject;
class PainterRecord;

// The bands of a Gridsheet lie one below the other and are as wide as what shows them. They hold texts,
// fields and shapes, are never selected, and have no window. In the painter of the Gridsheet each ends in a
// bar with its name, by which its height is dragged.

bool IsBand(ControlObject const&);
bool IsInnerGridsheet(ControlObject const&); // within the control of a form that shows it
inline bool IsNeverSelected(ControlObject const& object)
{
    return IsBand(object) || IsInnerGridsheet(object);
}
bool IsPaintedGridsheet(ControlObject const* mainObject);

// In its Gridsheet. A grid shows more rows than the one that is painted.
Rect PlaceOfBand(ControlObject const&);
int RowsOfBand(ControlObject const&);
Rect AreaOfRows(ControlObject const& band);
Rect BarOfBand(ControlObject const&);
Rect BelowBands(PainterRecord const&); // where nothing can lie

ControlObject* BandOfBarAt(PainterRecord const&, Point surface); // null: no bar lies there

// As wide as its container shows, and as all that lies in the bands.
Size SizeOfGridsheet(PainterRecord const&);
void FitGridsheet(PainterRecord const&); // the surface follows the bands

Rect PlaceOfInnerGridsheet();

// Where new controls lie and tab numbers count: the painted object itself, or the rows of a Gridsheet.
ControlObject& MainContainer(PainterRecord const&);
