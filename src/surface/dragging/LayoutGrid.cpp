/*
 * Snaps rectangles to a grid of dots and keeps the grid's settings. Snap treats the two directions
 * separately through SnapSpan, and what to do with the far edge depends on whether something is
 * placed, moved or sized.
 */
#include "surface/dragging/LayoutGrid.h"

#include "platform/development/Environment.h"
#include "platform/system/Settings.h"

namespace {

// One direction. Gives how far it is beyond the dot.
int SnapSpan(int& from, int& to, int step, LayoutGrid::Change change, bool isLine)
{
    // With step 8, an edge at 21 is 5 beyond its dot and goes to 16. A remainder keeps the sign of
    // its number, so -3 goes to 0, not to -8.
    int const length = to - from, beyond = from % step;
    from -= beyond;
    if (change == LayoutGrid::Change::move) {
        to = from + length;
        return beyond;
    }
    // A near edge off its dot is taken as the one being dragged. If it is on a dot already, the
    // far edge is snapped below: 16 to 37 becomes 16 to 32.
    if (change == LayoutGrid::Change::size && beyond)
        return beyond; // the other edge stays
    int const rest = length % step;
    to = from + length - rest;
    // Anything shorter than a step would vanish, so it gets one full step. A line may be flat in
    // one direction.
    if (to == from && !isLine)
        to += step;
    return beyond ? beyond : rest;
}

}

void LayoutGrid::Read(Environment& environment)
{
    auto const read = [&](char const* key, int otherwise) {
        return sysGetSettingInt(environment, "Window", key, otherwise);
    };
    on = read("GridOn", 1);
    constexpr unsigned restrictedModes = 0x0E;
    // Any of these flags hides the dots whatever the setting says; snapping itself is not
    // affected.
    show = !(environment.flags & restrictedModes) && read("GridShow", 0);
    x = read("GridX", spacing);
    y = read("GridY", spacing);
    for (int* const step : { &x, &y })
        if (*step < 1) // everything would lie on one dot
            *step = spacing;
}

void LayoutGrid::Write(Environment& environment) const
{
    auto const write = [&](char const* key, int value) {
        sysSetSetting(environment, "Window", key, std::to_string(value));
    };
    write("GridOn", on);
    write("GridShow", show);
    write("GridX", x);
    write("GridY", y);
}

LayoutGrid::Snapped LayoutGrid::Snap(Rect place, Change change, bool isLine) const
{
    if (!on)
        return { place, {} };
    int const across = SnapSpan(place.left, place.right, x, change, isLine);
    int const down = SnapSpan(place.top, place.bottom, y, change, isLine);
    // The anchor goes back by as much as the edge did, 5 pixels in the case of 21 and 16.
    return { place, change == Change::place ? Point {} : Point { -across, -down } };
}
