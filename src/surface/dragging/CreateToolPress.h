#pragma once

#include "platform/drawing/Handles.h"

class PainterRecord;

// The armed create tool places its control where the developer presses.
void CreateToolPress(PainterRecord&, Point surface);
