#pragma once

#include "surface/PainterRecord.h"

class LayoutManager;

// The panes of a painter. Each kind keeps its own layout from one painter to the next.
struct PaneLayout {
    char const* name;
    char const* atFirst;
};
PaneLayout const& LayoutOf(PainterRecord const&);

void ApplyStoredLayout(Environment&, LayoutManager&, PaneLayout const&);
void StoreLayout(Environment&, LayoutManager const&, PaneLayout const&); // nothing when none was applied
