#pragma once

#include "platform/windows/Resources.h"

// The shell's own part of the menu bar while a painter is active: Edit, Insert, View, Format and Design. They
// follow the painter's File menu.
constexpr int designMenu = 100;

// The File menu as long as no painter brings its own.
constexpr int fileMenu = 101;
constexpr int exitCommand = 160;

extern ResourceTables const shellResources; // for AddResources
