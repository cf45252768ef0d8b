#pragma once

#include "surface/gridsheets/FieldLayout.h"

#include <optional>

struct GridsheetStart {
    std::string select;
    FieldLayout layout = FieldLayout::free;
};

// What a new Gridsheet shows, and how. None: the developer has changed his mind, or there is no database.
std::optional<GridsheetStart> AskForGridsheet(PainterRecord&);
