/*
 * Turns the type number of a graph record into a row that says how to draw it: which mark, upright
 * or lying, how series share a category, and with what depth. The drawing code asks for these
 * traits instead of comparing type numbers.
 */
#include "platform/graph/GraphTypes.h"

#include "platform/graph/Graph.h"

#include <iterator>

using enum Together;
using enum Look;

// The position of a row is its type number, so a row put in between would change the type of
// existing records.
static constexpr GraphType types[] = {
    { Mark::area, false, behind, flat }, // AreaGraph
    { Mark::bar, true, beside, flat }, // BarGraph
    { Mark::bar, true, behind, space }, // Bar3DGraph
    { Mark::bar, true, beside, solid }, // Bar3DObjGraph
    { Mark::bar, true, stacked, flat }, // BarStackGraph
    { Mark::bar, true, stacked, solid }, // BarStack3DObjGraph
    { Mark::bar, false, beside, flat }, // ColGraph
    { Mark::bar, false, behind, space }, // Col3DGraph
    { Mark::bar, false, beside, solid }, // Col3DObjGraph
    { Mark::bar, false, stacked, flat }, // ColStackGraph
    { Mark::bar, false, stacked, solid }, // ColStack3DObjGraph
    { Mark::line, false, behind, flat }, // LineGraph
    { Mark::pie, false, behind, flat }, // PieGraph
    { Mark::scatter, false, behind, flat }, // ScatterGraph
    { Mark::pie, false, behind, space }, // Pie3D
    { Mark::area, false, behind, space }, // Area3D
    { Mark::line, false, behind, space }, // Line3D
};

static GraphType const& TypeOf(int number)
{
    // Row 6, ColGraph, also serves negative numbers and those past the end.
    constexpr int columns = 6;
    return types[number >= 0 && number < static_cast<int>(std::size(types)) ? number : columns];
}

GraphType const& TypeOf(GraphRecord const& record) { return TypeOf(record.graphType); }

// True for the rotatable look only: 2 (Bar3DGraph) gives true, 3 (Bar3DObjGraph) is solid and
// gives false.
bool gsGraphIs3D(int graphType) { return TypeOf(graphType).look == space; }

bool HasPlaces(GraphRecord const& record)
{
    return TypeOf(record).mark == Mark::scatter || record.Axis(GraphAxis::category).dataType >= adtDouble;
}
