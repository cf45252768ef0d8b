#pragma once

#include "platform/windows/Resources.h"

// The shell's own part of the menu bar while a painter is active: Edit, Insert, View, Format and Design. They
// follow the painter's File menu.
constexpr int designMenu = 100;
constexpr int fileMenu = 101; // what the shell adds to that; alone as long as no painter is open
constexpr int windowMenu = 102; // at the end of the bar

// The shell's own commands. Ranges belong to lists, counted from 0.
constexpr int newCommands = 111, openCommands = 121; // kinds of objects, in the order of the File menu
constexpr int cascadeCommand = 131, tileAcrossCommand = 132, tileDownCommand = 133;
constexpr int painterCommands = 141; // open painters, at the end of the Window menu
constexpr int exitCommand = 160;
constexpr int saveAllCommand = 167;

constexpr int openFailureText = 170;

extern ResourceTables const shellResources; // for AddResources
