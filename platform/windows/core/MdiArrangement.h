#pragma once

#include "platform/windows/Windows.h"

#include <span>

// Give windows new places in a client area. The first one will lie lowest.
void Cascade(std::span<Window const>, Size room);
void Tile(std::span<Window const>, Size room, bool belowEachOther);
