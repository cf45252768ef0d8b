#pragma once

#include "platform/windows/Resources.h"

namespace DatabaseDialog {
constexpr int text = 234, quickSelect = 235;
// Of a text that names are put into
constexpr int edit = 241, refusal = 242, firstLabel = 243, firstList = 244, secondLabel = 245,
              secondList = 246;
// Of Quick Select
constexpr int tables = 251, columns = 252, order = 253, descending = 254, note = 255;
}

extern DialogResource const namesInTextDialog, quickSelectDialog; // beside the code that fills them
extern ResourceTables const databaseDialogs;
