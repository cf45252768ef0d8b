#pragma once

#include "platform/development/panes/PaneParts.h"
#include "platform/windows/InputGrab.h"

class PaneLayout;

// From a press until the button goes up a pane is on its way to another place. With Control, or over the
// border of the painter's window, it floats. Escape takes it back.
std::unique_ptr<InputGrab> DragPane(PaneLayout&, Pane&);

// For a docked pane that begins to float, in the painter's window.
Rect FloatingPlace(PaneLayout const&, Pane const&, Point topCentre);
