#pragma once

#include "painted/PaintedKind.h"

extern KindBars const functionBars, windowBars, visualObjectBars, formBars, gridsheetBars, menuBars,
    structureBars;
extern KindBars const scriptObjectBars; // of what has scripts and no layout
