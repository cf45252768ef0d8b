#pragma once

#include "platform/drawing/Handles.h"

class PainterRecord;

// The armed create tool places its control where the developer presses.
void CreateToolPress(PainterRecord&, Point surface);
// The same by key: below the selected control or beside it, else where the left side is free.
void CreateToolKey(PainterRecord&);
