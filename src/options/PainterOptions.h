#pragma once

#include "platform/drawing/Handles.h"

class PainterRecord;

// The developer's settings for his painters, on one page for each subject.
void ShowPainterOptions(PainterRecord&);

// Says that what the field holds cannot begin a name, and goes there. Always false.
bool RefuseName(PainterRecord const&, Window page, int field);

// The page about the names of menu items, in place of the one about the grid.
std::intptr_t MenuPageProcedure(Window page, unsigned message, WPARAM, LPARAM);

// The page about the completion of names.
std::intptr_t CompletionPageProcedure(Window page, unsigned message, WPARAM, LPARAM);

namespace OptionsDialog {
constexpr int menuPrefix = 7379;
constexpr int default3D = 7209, showGrid = 7307, snapToGrid = 7315, gridX = 7347, gridY = 7348;
}

namespace ToolBarPage {
constexpr int visible = 7342, x = 7347, y = 7348, width = 7344, height = 7235;
constexpr int top = 7181, left = 7179, right = 7180, bottom = 7177, floating = 7178;
}
