#pragma once

#include "platform/development/panes/PaneParts.h"
#include "platform/windows/InputGrab.h"

class PaneLayout;

// What the mouse does to the panes from a press until the button goes up. Escape takes it back.
std::unique_ptr<InputGrab> PullDivider(PaneLayout&, Pane& before);
std::unique_ptr<InputGrab> PressCloseButton(PanePart const&);
// A pane goes to another place. With Control, or over the border of the painter's window, it floats.
std::unique_ptr<InputGrab> DragPane(PaneLayout&, Pane&);

// For a docked pane that begins to float, in the painter's window.
Rect FloatingPlace(PaneLayout const&, Pane const&, Point topCentre);
