#pragma once

#include "platform/windows/core/WindowTree.h"

void Show(WindowRecord&);
void Hide(WindowRecord&);
// A top-level window becomes the active one, an MDI child that of its client.
void ActivateShown(Window);
