#pragma once

#include "platform/drawing/Handles.h"

class ControlObject;
class PainterRecord;
struct CreateCommand;

// Whether the tool puts anything there. A grid has nothing but columns.
bool TakesField(ControlObject const& gridsheet, CreateCommand const&);

// The press of a create tool on a painted Gridsheet. A column is first chosen from a list.
void PlaceField(PainterRecord&, ControlObject& gridsheet, CreateCommand const&, Point surface);
