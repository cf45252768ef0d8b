#pragma once

#include "platform/graph/Canvas.h"

// Title, legend, axes with their texts, and between them what the type of the graph shows.
void DrawAll(Canvas&, Rect, GraphRecord const&, GraphData const&);
