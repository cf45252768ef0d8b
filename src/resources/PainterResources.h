#pragma once

#include "platform/windows/Resources.h"

// What the library shows and understands, by number: one file for each kind, one row for each entry, sorted.
// Start-up hands them over with AddResources.
extern ResourceTables const painterResources;

extern std::span<TextResource const> const painterTexts;
extern std::span<MenuResource const> const painterMenus;
extern std::span<AcceleratorTableResource const> const painterAccelerators;
