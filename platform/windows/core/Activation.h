#pragma once

#include "platform/windows/core/WindowTree.h"

// The window is hidden, disabled or destroyed: focus, mouse and activation go elsewhere.
void LeaveInput(Window);
// The window is minimised, or no longer: meanwhile nothing in it gets keys, for nobody would see where.
void PassFocus(WindowRecord const&);

// `how` is WA_ACTIVE or WA_CLICKACTIVE; the null window leaves none active.
void Activate(Window topLevel, int how);
