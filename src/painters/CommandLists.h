#pragma once

#include "surface/PainterRecord.h"

#include <span>

// What a painter with a layout has on its tool bars, and what can be put there, by the numbers of
// platform/system/PainterMessages.h. Empty: it has no such list.
std::span<int const> CommandsOf(PainterRecord const&, int list);

int StandardCommand(int command); // 0: it stands for no other one
