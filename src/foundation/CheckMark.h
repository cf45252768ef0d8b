#pragma once

#include "platform/drawing/Handles.h"

// Room that the system's check mark takes; controls that are moved stay at least so far inside their
// container.
Size CheckMarkSize();
void MeasureCheckMark();
Size RoomForCheckMark(Size bitmap);
