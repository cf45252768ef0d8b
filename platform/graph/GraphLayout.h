#pragma once

#include "platform/graph/AxisScale.h"
#include "platform/graph/Canvas.h"

struct SeenRanges { // none of an axis that has names, or no room
    std::optional<AxisRange> categories, values;
};

// Title, legend, axes with their texts, and between them what the type of the graph shows.
SeenRanges DrawAll(Canvas&, Rect, GraphRecord const&, GraphData const&);
