#pragma once

#include "platform/windows/core/WindowTree.h"

Rect ClientAreaOf(WindowRecord const&); // from the window's corner: what the frame leaves
Rect NextCascadePlace(WindowRecord const& parent); // for CW_USEDEFAULT

void SendSize(Window);
void SendMove(Window);

// To WS_MAXIMIZE, WS_MINIMIZE or back to 0.
void ChangeState(Window, Style state);
void RefitChildren(WindowRecord const& parent); // after its client area has changed
Size RoomAboveMinimised(WindowRecord const& parent);
