#pragma once

#include "platform/development/panes/PaneParts.h"
#include "platform/windows/InputGrab.h"

class PaneLayout;

// What the mouse does between panes from a press until the button goes up. Escape takes it back.
std::unique_ptr<InputGrab> PullDivider(PaneLayout&, Pane& before);
std::unique_ptr<InputGrab> PressCloseButton(PanePart const&);
