#pragma once

#include "platform/drawing/Handles.h"

// A page of the options: border and colour of new columns and texts. The PainterRecord is its value.
std::intptr_t GenerationPageProcedure(Window page, unsigned message, WPARAM, LPARAM);

namespace GenerationPage {
constexpr int columnBorder = 7421, columnColour = 7422, textBorder = 7423, textColour = 7424;
}
