/*
 * Places categories and series within the unit space of a plot and gives series their colours.
 */
#include "platform/graph/Plot.h"

double Plot::Middle(std::size_t category) const
{
    // Of four categories side by side, the second lies at 0.125 * 3 = 0.375.
    return categoryScale ? categoryScale->PlaceOf(data.categories[category].place)
                         : HalfRoom() * static_cast<double>(2 * category + 1);
}

std::pair<double, double> Plot::Depth(std::size_t series) const
{
    if (space.type.look != Look::space)
        return { 0, 1 };
    double const room = 1 / static_cast<double>(std::max<std::size_t>(data.series.size(), 1));
    double const middle = room * (static_cast<double>(series) + 0.5);
    // More spacing makes a series thinner around the same middle; with 0 it fills its room.
    double const thick = room / (1 + std::clamp(record.spacing, 0, 1000) / 230.0);
    return { middle - thick / 2, middle + thick / 2 };
}

Colour SeriesColour(std::size_t series)
{
    static constexpr Colour colours[] = { RGB(43, 92, 138), RGB(242, 180, 65), RGB(72, 150, 120),
        RGB(140, 42, 56), RGB(168, 205, 228), RGB(214, 102, 58), RGB(94, 75, 139), RGB(171, 193, 120) };
    // The ninth series has the colour of the first again.
    return colours[series % std::size(colours)];
}
