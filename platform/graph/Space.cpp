/*
 * Maps places in a unit cube of categories, values and series to spots on the canvas. See turns,
 * tilts and projects a place, and At stretches the result to the plot area. The constructor first
 * sets the angles, then measures the projected cube, so At is usable only after that. The other
 * methods choose which faces and edges of the cube carry walls, axes and texts.
 */
#include "platform/graph/Space.h"

#include <cmath>
#include <numbers>

Space::Space(GraphRecord const& record, Rect area)
    : plot(area)
    , type(TypeOf(record))
{
    if (type.look == Look::flat)
        return;
    auto const radians = [](int degrees) { return degrees % 360 * std::numbers::pi / 180; };
    rotation = radians(record.rotation);
    elevation = radians(record.elevation);
    perspective = std::clamp(record.perspective, 0, 100) / 150.0;
    depth = std::clamp(record.depth, 1, 1000) / 100.0;

    // See already uses the angles, perspective and depth set above, but not the corner and size
    // found here.
    Seen low { 1e9, 1e9, 0 }, high { -1e9, -1e9, 0 };
    for (int i = 0; i < 8; ++i) {
        // The bits of i are the three coordinates: 5 is the corner 1, 0, 1.
        Seen const seen = See({ double(i & 1), double(i >> 1 & 1), double(i >> 2) });
        low = { std::min(low.x, seen.x), std::min(low.y, seen.y), 0 };
        high = { std::max(high.x, seen.x), std::max(high.y, seen.y), 0 };
    }
    corner = low;
    // At divides by both, so neither may be 0.
    width = std::max(high.x - low.x, 1e-3);
    height = std::max(high.y - low.y, 1e-3);
    // For each axis, whether its end at 1 is nearer to the viewer than its end at 0.
    seenEnds = { Distance({ 1, 0, 0 }) < Distance({}) ? 1.0 : 0.0,
        Distance({ 0, 1, 0 }) < Distance({}) ? 1.0 : 0.0, Distance({ 0, 0, 1 }) < Distance({}) ? 1.0 : 0.0 };
}

Space::Seen Space::See(Place place) const
{
    // Bars that lie grow to the right, the first category at the top.
    auto const [across, up] = type.lying ? std::pair(place.y, 1 - place.x) : std::pair(place.x, place.y);
    if (type.look == Look::flat)
        return { across, 1 - up, 0 };
    if (type.look == Look::solid) { // a little depth behind upright bars
        constexpr double back = 0.04;
        // The back is shifted right and up. The distance makes the right, the top and the front
        // the seen ends.
        return { across + back * place.z, 1 - up - back * place.z, place.z - across - up };
    }
    double const x = across - 0.5, y = up - 0.5, z = (place.z - 0.5) * depth;
    double const turnedX = x * std::cos(rotation) + z * std::sin(rotation);
    double const turnedZ = z * std::cos(rotation) - x * std::sin(rotation);
    double const raisedY = y * std::cos(elevation) + turnedZ * std::sin(elevation);
    double const distance = turnedZ * std::cos(elevation) - y * std::sin(elevation);
    // At distance -0.5 the size stays as it is, and it shrinks further back; perspective 0 leaves
    // all sizes alike.
    double const smaller = 1 / (1 + perspective * (distance + 0.5));
    return { turnedX * smaller, -raisedY * smaller, distance };
}

Spot Space::At(Place place) const
{
    Seen const seen = See(place);
    return { plot.left + (seen.x - corner.x) / width * plot.Width(),
        plot.top + (seen.y - corner.y) / height * plot.Height() };
}

double Space::Distance(Place place) const { return See(place).distance; }

std::array<Spot, 4> Space::Side(Axis axis, double end, Place from, Place to) const
{
    std::array<Spot, 4> corners;
    // Neighbouring corners differ in one direction only, so the four go round the face.
    static constexpr bool way[][2] = { { false, false }, { true, false }, { true, true }, { false, true } };
    for (std::size_t i = 0; i < 4; ++i) {
        auto const [a, b] = way[i];
        Place place { a ? to.x : from.x, b ? to.y : from.y, b ? to.z : from.z };
        if (axis == categories)
            place = { end, a ? to.y : from.y, place.z };
        else if (axis == values)
            place.y = end;
        else
            place.z = end;
        corners[i] = At(place);
    }
    return corners;
}

Space::Place Space::OnEdge(Axis axis, double place) const
{
    // Both edges are compared at the middle of their depth, so the choice is the same for each
    // place on the axis.
    if (axis == series) { // the lower one of those on the floor
        auto const edge = [&](double side, double z) {
            return type.lying ? Place { 1, 1 - side, z } : Place { 1 - side, 0, z };
        };
        return edge(At(edge(1, 0.5)).y > At(edge(0, 0.5)).y, place);
    }
    bool const isCategory = axis == categories;
    auto const edge = [&](double side, double depth) {
        return isCategory ? Place { place, side, depth } : Place { side, place, depth };
    };
    double const usual = !isCategory && type.lying ? 1 : 0; // below the last category, or left of the first
    if (type.look != Look::space)
        return edge(usual, 0);
    bool const isDown = isCategory != type.lying;
    // Measures how far down, or how far left, an edge lies on the canvas. The fixed 0.5 keeps all
    // ticks of an axis on one edge.
    auto const distance = [&](Place end) { // of the whole edge, whichever place is meant
        (isCategory ? end.x : end.y) = 0.5;
        Spot const middle = At(end);
        return isDown ? middle.y : -middle.x;
    };
    double const front = SeenEnd(series);
    Place best = edge(usual, front);
    for (auto const& other : { edge(usual, 1 - front), edge(1 - usual, front), edge(1 - usual, 1 - front) }) {
        // Half a pixel must be gained, so that rounding does not move the axis away from its usual
        // edge.
        if (distance(other) > distance(best) + 0.5)
            best = other;
    }
    return best;
}

Space::Place Space::Opposite(Axis axis, double place) const
{
    // Mirrors the two coordinates that the axis does not run along. Only in space does the depth
    // change sides too: the edge at value 0 and depth 0 becomes value 1 and depth 1.
    Place const edge = OnEdge(axis, place);
    return { axis == categories ? place : 1 - edge.x, axis == values ? place : 1 - edge.y,
        axis == series                 ? place
            : type.look == Look::space ? 1 - edge.z
                                       : edge.z };
}

Spot Space::Outward(Axis axis) const
{
    // Down from an axis that runs across, left from one that runs up.
    if (axis != series)
        return (axis == categories) != type.lying ? Spot { 0, 1 } : Spot { -1, 0 };
    Spot const first = At(OnEdge(series, 0)), last = At(OnEdge(series, 1));
    // A series axis that is more than three times as wide as high counts as running across.
    if (std::abs(last.x - first.x) > 3 * std::abs(last.y - first.y))
        return { 0, 1 };
    // Otherwise the way leads off the side of the graph's middle on which the edge lies; both
    // sides of the comparison are doubled to spare a division.
    return { first.x + last.x < 2 * At({ 0.5, type.lying ? 0.5 : 0, 0.5 }).x ? -1.0 : 1.0, 0 };
}
