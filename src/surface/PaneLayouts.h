#pragma once

#include "surface/PainterRecord.h"

class LayoutManager;

// The panes of a painter. Each kind keeps its own layout from one painter to the next.
struct KeptLayout {
    char const* name;
    char const* atFirst;
};
KeptLayout const& LayoutOf(PainterRecord const&);

void ApplyStoredLayout(Environment&, LayoutManager&, KeptLayout const&);
void StoreLayout(Environment&, LayoutManager const&, KeptLayout const&); // nothing when none was applied
