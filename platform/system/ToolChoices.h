#pragma once

#include "platform/system/Commands.h"
#include "platform/system/Palette.h"

// Some tool buttons stand for several commands, or for colours. They drop down what can be chosen.
bool DropsDown(int command);
bool ChoosesColour(int command);
std::vector<PaletteChoice> ChoicesOf(int command, Commands const&); // their ids are commands, or colours
