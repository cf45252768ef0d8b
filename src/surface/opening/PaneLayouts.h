#pragma once

class PainterRecord;

// The panes of a painter stand as they did when the last one of its kind was closed.
void ApplyStoredLayout(PainterRecord const&);
void StoreLayout(PainterRecord const&); // nothing when none was applied
