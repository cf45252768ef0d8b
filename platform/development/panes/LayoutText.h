#pragma once

#include "platform/development/panes/Pane.h"

#include <optional>
#include <string_view>

// The tree as a text; LayoutManager.h tells its form. None: it is cut off, or its sizes make no sense.
std::optional<PaneAreas> ReadLayout(std::string_view);
enum class Written { all, withoutFronts }; // of tabs
std::string WriteLayout(PaneAreas const&, Written = Written::all);
