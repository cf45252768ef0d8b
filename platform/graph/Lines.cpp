/*
 * Draws the series of line, area and scatter graphs. DrawLines sorts the series so that later ones
 * may cover earlier ones, and DrawSeries cuts each into runs without gaps. A run holds places on
 * the axes, which the space of the plot turns into spots on the canvas. Long runs are then reduced
 * to a few spots for each column of pixels before they are drawn.
 */
#include "platform/graph/Plot.h"

#include <cmath>

namespace {

constexpr std::size_t few = 2000; // points of a line that is drawn as it is

// A line of very many points draws each column of pixels once: where it comes in, its ends, where it leaves.
std::vector<Spot> Thinned(std::vector<Spot> const& all)
{
    if (all.size() < few)
        return all;
    std::vector<Spot> kept;
    for (std::size_t begin = 0; begin < all.size();) {
        std::size_t end = begin + 1;
        // Only neighbours are gathered, so a line that comes back to a column later starts a new
        // group there.
        while (end < all.size() && std::floor(all[end].x) == std::floor(all[begin].x))
            ++end;
        auto const [low, high] = std::minmax_element(all.begin() + static_cast<std::ptrdiff_t>(begin),
            all.begin() + static_cast<std::ptrdiff_t>(end), [](Spot a, Spot b) { return a.y < b.y; });
        // The earlier of the two extremes goes first, which keeps the order of the line: heights
        // 5, 9, 2, 6 in one column stay 5, 9, 2, 6. Each group adds four spots, with repeats if it
        // has fewer.
        for (Spot const spot : { all[begin], *std::min(low, high), *std::max(low, high), all[end - 1] })
            kept.push_back(spot);
        begin = end;
    }
    return kept;
}

// As one upright bar for each column of pixels: strokes that cross each other take ten times as long.
void DrawDense(Canvas& canvas, std::vector<Spot> const& spots, Colour colour)
{
    std::vector<Spot> ends; // upper and lower one of each bar
    double before = spots.front().y;
    for (std::size_t begin = 0; begin < spots.size();) {
        // Each bar starts from the last height of the column before, so that neighbouring bars
        // meet. Heights 10, 12 and then 30, 25 give bars from 10 to 12 and from 12 to 30.
        Spot upper { std::floor(spots[begin].x), before }, lower = upper;
        for (; begin < spots.size() && std::floor(spots[begin].x) == upper.x; ++begin) {
            before = spots[begin].y;
            upper.y = std::min(upper.y, before);
            lower.y = std::max(lower.y, before);
        }
        ends.insert(ends.end(), { upper, lower });
    }
    canvas.Bars(ends, colour);
}

struct AxisPlace {
    double x, y;
};

// The values without a gap between them.
std::vector<std::vector<AxisPlace>> Runs(Plot const& plot, GraphSeries const& series)
{
    std::vector<std::vector<AxisPlace>> runs;
    bool isGap = true;
    for (std::size_t i = 0; i < series.values.size(); ++i) {
        if (!series.values[i]) {
            isGap = true;
            continue;
        }
        // A run is opened only when a value follows a gap, so none is empty, and DrawArea can rely
        // on a first and a last point. The values 3, none, none, 5, 6 give the runs 3 and 5, 6.
        if (std::exchange(isGap, false))
            runs.emplace_back();
        runs.back().push_back({ plot.Middle(i), plot.scale.PlaceOf(*series.values[i]) });
    }
    return runs;
}

std::vector<Spot> SpotsOf(Plot const& plot, std::vector<AxisPlace> const& run, double z)
{
    std::vector<Spot> spots;
    for (AxisPlace const point : run)
        spots.push_back(plot.space.At({ point.x, point.y, z }));
    return spots;
}

void DrawArea(Plot const& plot, std::vector<AxisPlace> const& run, double z, Colour colour)
{
    std::vector<Spot> outline = Thinned(SpotsOf(plot, run, z));
    double const origin = plot.scale.Origin();
    // Down to the origin under the last point, then back under the first; the other way round the
    // outline would cross itself.
    outline.push_back(plot.space.At({ run.back().x, origin, z }));
    outline.push_back(plot.space.At({ run.front().x, origin, z }));
    plot.canvas.Fill(outline, colour);
}

// The band between the front and the back of a line in space.
void DrawBand(
    Plot const& plot, std::vector<AxisPlace> const& run, std::pair<double, double> depth, Colour colour)
{
    std::vector<Spot> const front = Thinned(SpotsOf(plot, run, depth.first)),
                            back = Thinned(SpotsOf(plot, run, depth.second));
    // Front and back are thinned separately, and perspective can spread them over different
    // numbers of columns, so the shorter one sets the end.
    for (std::size_t i = 1; i < std::min(front.size(), back.size()); ++i) {
        // Heights on the canvas grow downward, so a smaller one means that the line rises.
        bool const rises = front[i].y < front[i - 1].y;
        Spot const piece[] = { front[i - 1], front[i], back[i], back[i - 1] };
        plot.canvas.Fill(piece, Shaded(colour, rises ? 1.25 : 0.85));
    }
}

void DrawSeries(Plot const& plot, std::size_t number)
{
    GraphSeries const& series = plot.data.series[number];
    Colour const colour = SeriesColour(number);
    GraphType const& type = plot.space.type;
    auto const depth = plot.Depth(number);
    // Counts the whole series with its gaps, not the run, so all runs of a series get the same
    // stroke and dots.
    bool const fewPoints = series.values.size() <= 100;
    for (auto const& run : Runs(plot, series)) {
        if (type.look == Look::space)
            DrawBand(plot, run, depth, colour);
        if (type.mark == Mark::area) {
            // The face goes on the side turned to the viewer and after the band, which it may
            // partly cover.
            DrawArea(plot, run, plot.space.SeenEnd(Space::series) > 0.5 ? depth.second : depth.first, colour);
            continue;
        }
        auto const spots = SpotsOf(plot, run, depth.first);
        if (type.mark == Mark::line && type.look == Look::flat && spots.size() >= few)
            DrawDense(plot.canvas, spots, colour);
        else if (type.mark == Mark::line)
            plot.canvas.Line(Thinned(spots), type.look == Look::space ? Shaded(colour, 0.7) : colour, 0,
                type.look == Look::space || !fewPoints ? 1 : 2);
        // A value between two gaps makes a run of one point; in a short flat line its dot marks
        // it.
        if (type.look == Look::flat && (fewPoints || type.mark == Mark::scatter)) {
            for (Spot const spot : Thinned(spots))
                plot.canvas.Dot(spot, fewPoints ? 3 : 1, colour, number);
        }
    }
}

}

void DrawLines(Plot const& plot)
{
    auto const count = plot.data.series.size();
    // Behind the others, the first to be drawn; flat areas begin with the largest.
    std::vector<std::size_t> order(count);
    for (std::size_t i = 0; i < count; ++i)
        order[i] = i;
    // What ranks higher is drawn earlier. Flat areas with places 0.2, 0.3 and 0.6, 0.7 rank 0.5
    // and 1.3, so the second is drawn first and the smaller stays visible in front. Flat lines and
    // scattered points all rank 0, and the stable sort leaves them in the order of the data.
    auto const rank = [&](std::size_t i) {
        if (plot.space.type.look == Look::space)
            return plot.space.Distance({ 0.5, 0.5, plot.Depth(i).first });
        double sum = 0;
        for (auto const& value : plot.data.series[i].values)
            sum += value ? plot.scale.PlaceOf(*value) : 0;
        return plot.space.type.mark == Mark::area ? sum : 0.0;
    };
    std::stable_sort(
        order.begin(), order.end(), [&](std::size_t a, std::size_t b) { return rank(a) > rank(b); });
    for (std::size_t const i : order)
        DrawSeries(plot, i);
}
