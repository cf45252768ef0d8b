#pragma once

#include "surface/PaintedKind.h"

extern KindBars const windowBars, visualObjectBars, formBars, gridsheetBars, menuBars, structureBars;
extern KindBars const scriptObjectBars; // of what has scripts and no layout
