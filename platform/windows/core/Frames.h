#pragma once

#include "platform/windows/core/WindowTree.h"

// What surrounds the client area: border, caption with its buttons, menu bar, scroll bars.
void DrawFrame(WindowRecord const&);
int HitFrame(WindowRecord const&, Point screen);
Cursor FrameCursor(int hit);

// The buttons of a caption stand for SC_CLOSE, SC_MAXIMIZE, SC_MINIMIZE and SC_RESTORE.
int CaptionCommand(WindowRecord const&, int hit); // 0 when `hit` is none of its buttons
Rect CaptionButtonRect(WindowRecord const&, int hit); // from the window's corner; empty when it has none
