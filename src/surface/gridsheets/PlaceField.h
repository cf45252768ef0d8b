#pragma once

#include "platform/drawing/Handles.h"

class ControlObject;
class PainterRecord;
struct CreateCommand;

// The press of a create tool on a painted Gridsheet. A column is first chosen from a list.
void PlaceField(PainterRecord&, ControlObject& gridsheet, CreateCommand const&, Point surface);
