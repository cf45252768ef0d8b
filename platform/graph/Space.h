#pragma once

#include "platform/graph/Canvas.h"
#include "platform/graph/GraphTypes.h"

#include <array>

// Leads from places on the axes, each between 0 and 1, to pixels. `x` runs along the categories, `y` along
// the values, `z` from the first series to the last one behind it.
class Space {
public:
    Space(GraphRecord const&, Rect plot);

    struct Place {
        double x = 0, y = 0, z = 0;
    };
    Spot At(Place) const;
    double Distance(Place) const; // from whoever looks at it, to draw the nearest last

    // Of the two sides that lie across an axis, the one that is seen from outside. A room shows the others.
    enum Axis { categories, values, series };
    double SeenEnd(Axis axis) const { return seenEnds[axis]; }
    std::array<Spot, 4> Side(Axis, double end, Place from, Place to) const; // of the box between two places

    // The edge of the room along which the texts of an axis stand. However the room is turned, it is the
    // lowest of those that run across, and of the upright ones the leftmost.
    Place OnEdge(Axis, double place) const;
    Place Opposite(Axis, double place) const; // on the edge that lies farthest from it
    Spot Outward(Axis) const; // from that edge to the texts: down, to the left or to the right

    Rect const plot;
    GraphType const type;

private:
    struct Seen {
        double x = 0, y = 0, distance = 0;
    };
    Seen See(Place) const;

    double rotation = 0, elevation = 0, perspective = 0, depth = 0;
    Seen corner; // upper left of all that can be seen
    double width = 1, height = 1;
    std::array<double, 3> seenEnds { 1, 1, 0 };
};
