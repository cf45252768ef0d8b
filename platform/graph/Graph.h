#pragma once

#include "platform/drawing/DeviceContext.h"
#include "platform/graph/AxisScale.h"
#include "platform/graph/GraphData.h"
#include "platform/runtime/controls/GraphRecord.h"

// Draws nothing outside the rectangle. Any record and any data give a picture; what has no room is left out.
void gsDrawGraph(DeviceContext&, Rect, GraphRecord const&, GraphData const&);

// What painters show: scripts bring the data of the finished application.
GraphData gsSampleData(GraphRecord const&);

// Height of the font, below 0, of a text that has AutoSize, in a graph of that size.
int gsGraphAutoTextSize(GraphRecord const&, Size, GraphText);

int gsGraphTitleWidth(GraphRecord const&, Size); // of a graph that shows its whole title as it is set

// From where to where an axis reaches in a graph of that size; none when it has names or no room.
std::optional<AxisRange> gsGraphSeenRange(GraphRecord const&, Size, GraphAxis);

bool gsGraphIs3D(int graphType); // has series in depth, or is a pie in depth
