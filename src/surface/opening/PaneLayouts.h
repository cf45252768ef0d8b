#pragma once

class PainterRecord;

// The panes of a painter stand as somebody has arranged them last in one of its kind.
void ApplyStoredLayout(PainterRecord const&);
void StoreLayout(PainterRecord const&); // nothing when nobody has arranged them here
