#pragma once

#include "platform/windows/core/WindowTree.h"

// What a context draws over beside its own window.
enum class Over { nothing, children };

// The part of `area` in which the window may draw: not under windows above it and not outside its parents.
// Both count in pixels of the screen.
Region VisiblePart(WindowRecord const&, Rect area, Over);
bool IsCovered(WindowRecord const&, Rect area); // surely nothing there can be seen

bool IsDrawn(WindowRecord const&); // visible itself, and drawing is not switched off
bool IsSeeThrough(WindowRecord const&); // what lies below shows through, like the inside of a group box

void SetLockedWindow(Window);
Window LockedWindow();
