#pragma once

#include "platform/windows/Resources.h"

// What the library shows and understands, by number: one file for each kind, one row for each entry, sorted.
extern ResourceTables const libraryResources; // start-up hands it over with AddResources

extern std::span<TextResource const> const libraryTexts;
extern std::span<MenuResource const> const libraryMenus;
extern std::span<AcceleratorTableResource const> const libraryAccelerators;
extern std::span<DialogResource const> const painterDialogs;
