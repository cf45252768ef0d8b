#pragma once

#include "platform/drawing/Handles.h"

#include <optional>

class ControlObject;
class PainterRecord;

bool CanPasteControls(PainterRecord const&);
// Whether the context menu of an object offers it.
bool CanPasteControlsAt(ControlObject const&);

// Makes the copied controls again, where they lay or with their left top corner at a point of the screen, and
// selects them: one step to undo. They go into the tab page that is selected or that the selected tab control
// shows, else onto the painted object.
void PasteControls(PainterRecord&, std::optional<Point> screen = {});
