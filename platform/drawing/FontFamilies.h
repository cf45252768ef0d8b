#pragma once

#include "platform/drawing/Fonts.h"

std::vector<LogFont> ListFonts(); // one of each family that there is; others are shown as the most alike
