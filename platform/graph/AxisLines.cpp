/*
 * Draws what surrounds the data of a graph: walls, grid, drop lines, axis lines and tics.
 * Positions are places between 0 and 1 on three axes, which the space of the plot turns into
 * points for the canvas. DrawWalls fills whole sides, so it has to come before the grid and axis
 * lines that lie over them. The caller passes the ticks of the categories as `names`, while those
 * of the values come from the scale in the plot.
 */
#include "platform/graph/Plot.h"

namespace {

constexpr Colour grey = RGB(128, 128, 128);

double FarEnd(Space const& space, Space::Axis axis) // where the walls stand
{
    // The wall is at the end away from the seen one: if that is 1, the wall stands at 0.
    return space.type.look == Look::space ? 1 - space.SeenEnd(axis) : 0;
}

// Over the walls, at one place of an axis.
void Across(Plot const& plot, Space::Axis axis, double place, int look, Colour colour = grey)
{
    for (auto const wall : { Space::series, Space::categories, Space::values }) {
        // An axis has no fixed place on its own wall, so that one is left out. Without depth only
        // the series wall remains, which gives a single line.
        if (wall == axis || (wall != Space::series && plot.space.type.look != Look::space))
            continue;
        auto const at = [&](double along) {
            // All three coordinates start as `along`, then two are fixed; the one left over runs
            // from 0 to 1 and makes the line.
            std::array<double, 3> spot { along, along, along };
            spot[axis] = place;
            spot[wall] = FarEnd(plot.space, wall);
            return plot.space.At({ spot[Space::categories], spot[Space::values], spot[Space::series] });
        };
        plot.canvas.Line(std::array { at(0), at(1) }, colour, look);
    }
}

// From each value to the categories, and to the axis of the values.
void DrawDropLines(Plot const& plot)
{
    // The setting of the category axis styles the lines down to it, that of the values the lines
    // sideways.
    int const down = plot.record.Axis(GraphAxis::category).dropLines,
              beside = plot.record.Axis(GraphAxis::values).dropLines;
    constexpr std::size_t tooMany = 1000;
    if (plot.space.type.mark == Mark::bar || plot.data.categories.size() > tooMany)
        return;
    for (std::size_t series = 0; series < plot.data.series.size(); ++series) {
        double const z = plot.Depth(series).first;
        for (std::size_t i = 0; i < plot.data.categories.size(); ++i) {
            auto const value = plot.data.series[series].values[i];
            if (!value)
                continue;
            double const x = plot.Middle(i), y = plot.scale.PlaceOf(*value);
            Spot const from = plot.space.At({ x, y, z });
            // The line ends at place 0, not at the value 0: on a scale from -10 to 10, the value 5
            // stands at 0.75 and its line runs on down to -10.
            plot.canvas.Line(std::array { from, plot.space.At({ x, 0, z }) }, grey, down);
            plot.canvas.Line(std::array { from, plot.space.At({ 0, y, z }) }, grey, beside);
        }
    }
}

void DrawTics(Plot const& plot, Space::Axis axis, std::vector<Tick> const& ticks, int tic, double length)
{
    // The order matters, as `tic` is compared with these numbers: 0 is none and 3 is straddle.
    // Straddling applies the length both ways, so such a tic is twice as long.
    enum { none, inside, outside, straddle };
    if (tic == none)
        return;
    double const out = tic == outside || tic == straddle ? length : 0,
                 in = tic == inside || tic == straddle ? length : 0;
    Spot const way = plot.space.Outward(axis);
    for (Tick const& tick : ticks) {
        Spot const at = plot.space.At(plot.space.OnEdge(axis, tick.place));
        plot.canvas.Line(std::array { Spot { at.x - in * way.x, at.y - in * way.y },
                             Spot { at.x + out * way.x, at.y + out * way.y } },
            vmColorToRGB(plot.record.textColor));
    }
}

std::vector<Tick> SeriesTicks(Plot const& plot)
{
    std::vector<Tick> ticks;
    // A flat graph gets no ticks here, so the grid lines and tics of the series vanish without a
    // further check.
    auto const count = plot.space.type.look == Look::space ? plot.data.series.size() : 0;
    for (std::size_t i = 0; i < count; ++i)
        ticks.push_back({ MiddleOf(i, count), {} });
    return ticks;
}

}

void DrawWalls(Plot const& plot)
{
    if (plot.space.type.look != Look::space)
        return;
    // Must keep the order of Space::Axis, since `i` both picks from this array and is cast to the
    // axis.
    static constexpr GraphAxis axes[] = { GraphAxis::series, GraphAxis::category, GraphAxis::values };
    GraphRecord const& record = plot.record;
    // A transparent background has no colour to shade, so the one of the window stands in.
    Colour const usual
        = vmColorToRGB(record.backColor == TransparentColour ? WindowBackgroundColour : record.backColor);
    for (int i = 0; i < 3; ++i) {
        auto const across = static_cast<Space::Axis>(i);
        auto const wall = plot.space.Side(across, FarEnd(plot.space, across), {}, { 1, 1, 1 });
        GraphAxisBlock const& axis = record.Axis(axes[i]);
        plot.canvas.Fill(wall,
            axis.shadeBackEdge ? vmColorToRGB(record.shadeColor)
                               : Shaded(usual, across == Space::series ? 0.97 : 0.93));
        // The first corner comes again at the end to close the outline.
        plot.canvas.Line(std::array { wall[0], wall[1], wall[2], wall[3], wall[0] }, grey, axis.frame);
    }
}

void DrawGrid(Plot const& plot, std::vector<Tick> const& names)
{
    constexpr std::size_t tooMany = 500;
    auto const lines = [&](Space::Axis axis, std::vector<Tick> const& ticks, int look) {
        // Above the limit the whole set is dropped, not cut short: 500 ticks are all drawn, 501
        // not at all.
        for (std::size_t i = 0; i < ticks.size() && ticks.size() <= tooMany; ++i)
            Across(plot, axis, ticks[i].place, look);
    };
    GraphAxisBlock const &values = plot.record.Axis(GraphAxis::values),
                         &categories = plot.record.Axis(GraphAxis::category);
    lines(Space::values, plot.scale.minor, values.minorGridLine);
    lines(Space::values, plot.scale.major, values.majorGridLine);
    if (plot.categoryScale)
        lines(Space::categories, plot.categoryScale->minor, categories.minorGridLine);
    lines(Space::categories, names, categories.majorGridLine);
    lines(Space::series, SeriesTicks(plot), plot.record.Axis(GraphAxis::series).majorGridLine);
    DrawDropLines(plot);
}

void DrawAxisLines(Plot const& plot, std::vector<Tick> const& names)
{
    constexpr double tic = 4;
    Space const& space = plot.space;
    Colour const colour = vmColorToRGB(plot.record.textColor);
    auto const draw = [&](Space::Axis along, GraphAxisBlock const& axis, AxisScale const* scale) {
        auto const edge = [&](auto at) { return std::array { space.At(at(0)), space.At(at(1)) }; };
        plot.canvas.Line(
            edge([&](double place) { return space.OnEdge(along, place); }), colour, axis.primaryLine);
        plot.canvas.Line(
            edge([&](double place) { return space.Opposite(along, place); }), colour, axis.secondaryLine);
        // At 0 or 1 the origin would fall on the edge: a scale from -10 to 30 puts it at 0.25 and
        // gets the line, one from 0 to 40 does not.
        if (scale && scale->Origin() > 0 && scale->Origin() < 1)
            Across(plot, along, scale->Origin(), axis.originLine, colour);
        if (scale)
            DrawTics(plot, along, scale->minor, axis.minorTic, tic / 2);
    };
    GraphAxisBlock const &values = plot.record.Axis(GraphAxis::values),
                         &categories = plot.record.Axis(GraphAxis::category),
                         &series = plot.record.Axis(GraphAxis::series);
    draw(Space::categories, categories, plot.categoryScale);
    draw(Space::values, values, &plot.scale);
    DrawTics(plot, Space::values, plot.scale.major, values.majorTic, tic);
    // Each name needs four units of width, or the tics would run together: a width of 400 takes
    // 100 names, and with 101 none gets a tic.
    if (names.size() <= static_cast<std::size_t>(space.plot.Width()) / 4)
        DrawTics(plot, Space::categories, names, categories.majorTic, tic);
    if (space.type.look == Look::space) {
        // The series have no scale, so null leaves out the origin line and the minor tics.
        draw(Space::series, series, nullptr);
        DrawTics(plot, Space::series, SeriesTicks(plot), series.majorTic, tic);
    }
}
