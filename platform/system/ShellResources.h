#pragma once

#include "platform/libraries/EntryKinds.h"
#include "platform/windows/Resources.h"

// The shell's own part of the menu bar while a painter is active: Edit, Insert, View, Format and Design. They
// follow the painter's File menu. Their keys have the same number.
constexpr int designMenu = 100;
constexpr int fileMenu = 101; // what the shell adds to that; alone as long as no painter is open
constexpr int windowMenu = 102; // at the end of the bar

constexpr TextId readyText { 150 }, openFailureText { 151 }, lostLettersText { 152 }, settingsText { 153 },
    keptWorkText { 154 }, lostRowsText { 155 };

extern std::span<EntryKind const> const
    fileMenuKinds; // that can be opened; all but the last can be created, too

extern ResourceTables const shellResources; // for AddResources
