#pragma once

#include "platform/graph/AxisScale.h"
#include "platform/graph/Space.h"

// What a graph shows between its axes.
struct Plot {
    Canvas& canvas;
    Space const& space;
    GraphRecord const& record;
    GraphData const& data;
    AxisScale const& scale; // of the values
    AxisScale const* categoryScale; // null: side by side

    // Where a category lies: the middle and half the room that it has.
    double Middle(std::size_t category) const;
    double HalfRoom() const { return 0.5 / std::max<double>(1, static_cast<double>(data.categories.size())); }
    // From the front to the back of a series; all lie in one plane unless they stand behind each other.
    std::pair<double, double> Depth(std::size_t series) const;
};

Colour SeriesColour(std::size_t series); // also without colours their greys differ

inline double MiddleOf(std::size_t place, std::size_t count) // on an axis of names
{
    return (static_cast<double>(place) + 0.5) / static_cast<double>(count);
}

// `names`: the texts along the categories
void DrawWalls(Plot const&);
void DrawGrid(Plot const&, std::vector<Tick> const& names);
void DrawAxisLines(Plot const&, std::vector<Tick> const& names);

void DrawBars(Plot const&);
void DrawLines(Plot const&); // lines, areas and scattered points
void DrawPie(Canvas&, Rect, GraphRecord const&, GraphData const&);
