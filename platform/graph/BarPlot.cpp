/*
 * Turns each value into a box between places 0 and 1 and fills its sides. DrawBars collects all
 * boxes before it draws any, because with depth a later one covers an earlier one and they must go
 * from far to near. Flat bars keep the order of categories and series.
 */
#include "platform/graph/Plot.h"

#include <cmath>

namespace {

struct Bar {
    Space::Place from, to;
    Colour colour = 0;
};

void DrawBox(Plot const& plot, Bar const& bar)
{
    Space const& space = plot.space;
    if (space.type.look != Look::flat) {
        // A bar below the origin has `from` above `to`, so the end that is seen is picked by size.
        auto const end = [&](Space::Axis axis, double from, double to) {
            return space.SeenEnd(axis) > 0.5 ? std::max(from, to) : std::min(from, to);
        };
        plot.canvas.Fill(
            space.Side(Space::categories, end(Space::categories, bar.from.x, bar.to.x), bar.from, bar.to),
            Shaded(bar.colour, 0.7));
        plot.canvas.Fill(
            space.Side(Space::values, end(Space::values, bar.from.y, bar.to.y), bar.from, bar.to),
            Shaded(bar.colour, 1.3));
    }
    double const front = space.SeenEnd(Space::series) > 0.5 ? bar.to.z : bar.from.z;
    auto const corners = space.Side(Space::series, front, bar.from, bar.to);
    plot.canvas.Fill(corners, bar.colour);
}

// Where the bars of a category stand beside each other, and how wide they are.
struct Row {
    double width, step;
};
Row RowOf(Plot const& plot, std::size_t count)
{
    double const bars = plot.space.type.together == Together::beside ? static_cast<double>(count) : 1;
    double const step = 1 - std::clamp(plot.record.overlapPercent, -100, 100) / 100.0;
    double const spacing = std::clamp(plot.record.spacing, 0, 1000) / 100.0;
    // The room of a category is shared by the bars and the spacing, counted in bar widths. Three
    // bars without overlap and with 100 percent spacing take a quarter of it each; full overlap
    // makes the step 0 and puts them in one place.
    double const width = 2 * plot.HalfRoom() / ((bars - 1) * step + 1 + spacing);
    return { width, width * step };
}

}

void DrawBars(Plot const& plot)
{
    auto const& all = plot.data.series;
    GraphType const& type = plot.space.type;
    Row const row = RowOf(plot, all.size());
    double const origin = plot.scale.Origin();
    std::vector<Bar> bars;
    for (std::size_t category = 0; category < plot.data.categories.size(); ++category) {
        double above = 0, below = 0; // sums of a pile
        double const middle = plot.Middle(category);
        for (std::size_t i = 0; i < all.size(); ++i) {
            auto const value = all[i].values[category];
            if (!value)
                continue;
            // Centres the row: three series are shifted by -1, 0 and 1 steps.
            double const shift = type.together == Together::beside
                ? (static_cast<double>(i) - static_cast<double>(all.size() - 1) / 2) * row.step
                : 0;
            double from = origin, to = plot.scale.PlaceOf(*value);
            if (type.together == Together::stacked) {
                // Negative values pile up apart from the others: 3, -2 and 4 give 0 to 3, 0 to -2
                // and 3 to 7.
                double& sum = *value < 0 ? below : above;
                from = plot.scale.PlaceOf(sum);
                to = plot.scale.PlaceOf(sum += *value);
            }
            auto const [front, back] = plot.Depth(i);
            double const left = middle + shift - row.width / 2;
            bars.push_back({ { left, from, front }, { left + row.width, to, back }, SeriesColour(i) });
        }
    }
    if (type.look != Look::flat) {
        // What is nearer hides what lies behind.
        auto const distance = [&](Bar const& bar) {
            // Bars that are not stacked are compared at half height, so that their values do not
            // affect the order.
            return plot.space.Distance({ (bar.from.x + bar.to.x) / 2,
                type.together == Together::stacked ? (bar.from.y + bar.to.y) / 2 : 0.5,
                (bar.from.z + bar.to.z) / 2 });
        };
        std::vector<std::pair<double, std::size_t>> order;
        // The negative distance sorts the farthest first, and equal ones stay in the order they
        // were added.
        for (std::size_t i = 0; i < bars.size(); ++i)
            order.emplace_back(-distance(bars[i]), i);
        std::stable_sort(
            order.begin(), order.end(), [](auto const& a, auto const& b) { return a.first < b.first; });
        for (auto const& [near, i] : order)
            DrawBox(plot, bars[i]);
        return;
    }
    for (Bar const& bar : bars)
        DrawBox(plot, bar);
}
