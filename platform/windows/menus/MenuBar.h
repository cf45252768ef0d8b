#pragma once

#include "platform/drawing/Drawing.h"
#include "platform/windows/Windows.h"

#include <optional>

// The menu bar of a frame, for the code that lays out, draws and presses frames. The menu of a top-level
// window is its GWL_ID; whoever changes it calls SetWindowPos with SWP_FRAMECHANGED.
Rect MenuBarRect(Window); // on the screen; empty without a menu

void PaintMenuBar(DeviceContext&, Window, Rect place); // `place` as the context counts
// The left button went down on it, for the second time soon after the first or not. Returns at once: menus
// grab the input.
void PressMenuBar(Window, Point screen, bool twice);
bool OpenMenuByKey(Window, int character); // 0 for Alt and F10, " " for the system menu; false: no such menu
void OpenSystemMenu(Window); // the caption's icon was pressed
Menu MakeSystemMenu(Window); // with what the window can do at the moment

// While an MDI child is maximised, its frame's menu begins with a popup that has MF_SYSMENU and is drawn as
// the child's icon, and ends with the items SC_MINIMIZE, SC_RESTORE and SC_CLOSE that have MF_SYSMENU and are
// drawn as caption buttons at the right end. They send WM_COMMAND like the others.

// What to click next on the way to a command, in the open menus or else in the bar. None: no way leads there.
std::optional<Rect> NextStepTo(Window, int command);
