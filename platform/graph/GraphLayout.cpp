#include "platform/graph/GraphLayout.h"

#include "platform/graph/Plot.h"

#include <algorithm>
#include <cmath>
#include <numeric>

namespace {

constexpr int gap = 4;

// Takes a strip off one edge of a rectangle.
enum class Edge { left, top, right, bottom };
Rect Take(Rect& from, Edge edge, int size)
{
    Rect taken = from;
    switch (edge) {
    case Edge::left:
        taken.right = from.left += size;
        break;
    case Edge::top:
        taken.bottom = from.top += size;
        break;
    case Edge::right:
        taken.left = from.right -= size;
        break;
    case Edge::bottom:
        taken.top = from.bottom -= size;
        break;
    }
    return taken;
}

class Layout {
public:
    Layout(Canvas& target, Rect area, GraphRecord const& given, GraphData const& givenData)
        : canvas(target)
        , whole(area)
        , left(area.Inflated(-2 * gap, -2 * gap))
        , record(given)
        , data(givenData)
        , type(TypeOf(given))
    {
    }

    void Draw()
    {
        DrawTitle();
        DrawLegend();
        if (type.mark == Mark::pie)
            DrawPie(canvas, left, record, data);
        else if (!left.IsEmpty())
            DrawAxesAndMarks();
    }

private:
    // What is shown keeps at least the larger part of the room.
    bool HasRoom(Size size) const
    {
        return left.Width() - size.width >= whole.Width() * 2 / 5
            && left.Height() - size.height >= whole.Height() * 2 / 5;
    }

    std::string Expressed(GraphText which, std::string const& usual) const
    {
        return ExpressedText(record.Text(which), KnownName(record, which), usual, usual);
    }

    void DrawTitle()
    {
        GraphTextBlock const& text = record.Text(GraphText::title);
        std::string const title = Expressed(GraphText::title, record.title);
        Size const size = TextSize(text, title);
        if (title.empty() || size.width > left.Width() || !HasRoom({ 0, size.height + gap }))
            return;
        Rect const strip = Take(left, Edge::top, size.height + gap);
        double const along = text.alignment == 1 ? 0.5 : text.alignment == 2 ? 1 : 0;
        canvas.Text({ strip.left + along * strip.Width(), double(strip.top) }, { along, 0 }, text, title);
    }

    std::vector<std::string> LegendNames() const
    {
        std::vector<std::string> names;
        if (type.mark == Mark::pie)
            for (GraphCategory const& category : data.categories)
                names.push_back(Expressed(GraphText::legend, CategoryText(category)));
        else
            for (GraphSeries const& series : data.series)
                names.push_back(Expressed(GraphText::legend, series.name));
        return names;
    }

    // A list at one side, or rows above or below: in columns when there are several.
    void DrawLegend()
    {
        GraphTextBlock const& text = record.Text(GraphText::legend);
        auto const names = LegendNames();
        if (record.legend < 1 || record.legend > 4 || names.empty() || names.size() > 100)
            return;
        int const line = TextSize(text, "X").height, mark = line * 2 / 3;
        std::vector<int> widths; // with the marks and the gaps between them
        for (std::string const& name : names)
            widths.push_back(mark + 4 * gap + TextSize(text, name).width);
        int const widest = std::ranges::max(widths), all = std::accumulate(widths.begin(), widths.end(), 0);
        static constexpr Edge edges[] = { Edge::left, Edge::right, Edge::top, Edge::bottom };
        Edge const edge = edges[record.legend - 1];
        bool const isList = edge == Edge::left || edge == Edge::right;
        int const count = static_cast<int>(names.size());
        int const perRow = isList ? 1 : std::max(1, all <= left.Width() ? count : left.Width() / widest);
        int const lines = (count + perRow - 1) / perRow;
        Size const taken { isList ? widest : 0, isList ? 0 : lines * line + gap };
        if (!HasRoom(taken) || lines * line > left.Height() || widest - 3 * gap > left.Width())
            return;
        Rect const strip = Take(left, edge, isList ? taken.width : taken.height);
        double const width = perRow == count ? all : widest * perRow;
        double const firstX = isList ? strip.left + (edge == Edge::right ? 2 * gap : 0)
                                     : strip.left + std::max(0.0, (strip.Width() - width + 3 * gap) / 2);
        Spot at { firstX,
            double(isList                  ? strip.top + (strip.Height() - lines * line) / 2
                    : edge == Edge::bottom ? strip.top + gap
                                           : strip.top) };
        for (int i = 0; i < count; ++i) {
            if (i > 0 && i % perRow == 0)
                at = { firstX, at.y + line };
            auto const place = static_cast<std::size_t>(i);
            double const top = at.y + (line - mark) / 2;
            canvas.Fill(std::array { Spot { at.x, top }, Spot { at.x + mark, top },
                            Spot { at.x + mark, top + mark }, Spot { at.x, top + mark } },
                SeriesColour(place));
            canvas.Text({ at.x + mark + gap, at.y }, {}, text, names[place]);
            at.x += perRow == count ? widths[place] : widest;
        }
    }

    std::string CategoryText(GraphCategory const& category) const
    {
        return HasPlaces(record) ? AxisText(record.Axis(GraphAxis::category), category.place) : category.name;
    }

    std::pair<double, double> Range() const // of the values
    {
        double least = type.mark == Mark::scatter || type.mark == Mark::line ? 1e300 : 0;
        double greatest = least == 0 ? 0 : -1e300;
        bool const isDate = record.Axis(GraphAxis::values).dataType >= adtDateTime;
        if (isDate) {
            least = 1e300;
            greatest = -1e300;
        }
        std::vector<double> above(data.categories.size()), below(data.categories.size());
        for (GraphSeries const& series : data.series) {
            for (std::size_t i = 0; i < series.values.size(); ++i) {
                if (!series.values[i])
                    continue;
                double value = *series.values[i];
                if (type.together == Together::stacked)
                    value = (value < 0 ? below : above)[i] += value;
                least = std::min(least, value);
                greatest = std::max(greatest, value);
            }
        }
        if (least > greatest)
            return { 0, 1 };
        // A line whose values lie far from 0 need not begin there.
        if (!isDate && least > 0 && least < greatest / 2)
            least = 0;
        return { least, greatest };
    }

    // The texts along one axis.
    struct AxisTexts {
        std::vector<Tick> const& ticks;
        GraphAxisBlock const& axis;
        bool isCategory;
        Size widest = {};
        bool hasRoom = false;
    };

    void DrawAxesAndMarks()
    {
        GraphAxisBlock const &values = record.Axis(GraphAxis::values),
                             &categories = record.Axis(GraphAxis::category);
        bool const lying = type.lying;
        DrawLabel(values, GraphText::valuesLabel, lying ? Edge::bottom : Edge::left);
        auto names = HasPlaces(record) ? std::vector<Tick>() : CategoryNames();
        DrawLabel(categories, GraphText::categoryLabel, lying ? Edge::left : Edge::bottom,
            Widest(names, categories.texts));
        if (type.look == Look::space)
            DrawLabel(record.Axis(GraphAxis::series), GraphText::seriesLabel, Edge::right);

        auto const [least, greatest] = Range();
        int const line = TextSize(values.texts, "0").height;
        int const valueRoom = lying ? left.Width() / (3 * line) : left.Height() / (2 * line);
        AxisScale const scale(values, least, greatest, std::max(2, valueRoom));
        std::optional<AxisScale> places;
        if (HasPlaces(record) && !data.categories.empty())
            places.emplace(categories, data.categories.front().place, data.categories.back().place,
                std::max(2, left.Width() / (6 * line)));
        if (places)
            names = places->major;

        AxisTexts const ofValues { scale.major, values, false }, ofCategories { names, categories, true };
        AxisTexts below = lying ? ofValues : ofCategories, beside = lying ? ofCategories : ofValues;
        TakeRoomFor(below, beside);
        bool const hasSeriesTexts = type.look == Look::space && TakeRoomForSeries();
        if (left.Width() < 2 || left.Height() < 2)
            return;

        Space const space(record, left);
        DrawWalls(space);
        DrawGrid(space, scale, places ? &*places : nullptr, names);
        Plot const plot { canvas, space, record, data, scale, places ? &*places : nullptr };
        if (type.mark == Mark::bar)
            DrawBars(plot);
        else
            DrawLines(plot);
        DrawAxisLines(space, scale, names);
        DrawTexts(space, below);
        DrawTexts(space, beside);
        if (hasSeriesTexts)
            DrawSeriesTexts(space);
    }

    std::vector<Tick> CategoryNames() const
    {
        std::vector<Tick> names;
        double const count = static_cast<double>(data.categories.size());
        for (std::size_t i = 0; i < data.categories.size(); ++i)
            names.push_back({ (static_cast<double>(i) + 0.5) / count,
                Expressed(GraphText::categoryTexts, data.categories[i].name) });
        return names;
    }

    void TakeRoomFor(AxisTexts& below, AxisTexts& beside)
    {
        below.widest = Widest(below.ticks, below.axis.texts);
        beside.widest = Widest(beside.ticks, beside.axis.texts);
        below.hasRoom = HasRoom({ 0, below.widest.height + 2 * gap });
        if (below.hasRoom)
            Take(left, Edge::bottom, below.widest.height + 2 * gap);
        beside.hasRoom = HasRoom({ beside.widest.width + 2 * gap, 0 });
        if (beside.hasRoom)
            Take(left, Edge::left, beside.widest.width + 2 * gap);
        if (below.hasRoom && type.look != Look::space) // the last text reaches over the end of its axis
            Take(left, Edge::right, std::min(below.widest.width / 2, left.Width() / 10));
        if (beside.hasRoom)
            Take(left, Edge::top, std::min(beside.widest.height / 2, left.Height() / 10));
    }

    bool TakeRoomForSeries() // false: they have no texts, or these no room
    {
        GraphTextBlock const& text = record.Axis(GraphAxis::series).texts;
        int width = 0;
        for (GraphSeries const& series : data.series)
            width = std::max(width, TextSize(text, Expressed(GraphText::seriesTexts, series.name)).width);
        if (width == 0 || !HasRoom({ width + 2 * gap, 0 }))
            return false;
        Take(left, Edge::right, width + 2 * gap);
        return true;
    }

    // It leaves room for the texts along its axis.
    void DrawLabel(GraphAxisBlock const& axis, GraphText which, Edge edge, Size texts = {})
    {
        GraphTextBlock text = record.Text(which);
        bool const isBeside = edge == Edge::left || edge == Edge::right;
        if (isBeside && text.font.escapement == 0)
            text.font.escapement = 900; // else it would take the room of the graph
        std::string const label = Expressed(which, axis.label);
        Size const size = TextSize(text, label);
        Size const taken { isBeside ? size.width + gap : 0, isBeside ? 0 : size.height + gap };
        Size const needed { isBeside ? taken.width + texts.width + 2 * gap : 0,
            isBeside ? 0 : taken.height + texts.height + 2 * gap };
        if (label.empty() || !HasRoom(needed) || size.width > left.Width() || size.height > left.Height())
            return;
        Rect const strip = Take(left, edge, isBeside ? taken.width : taken.height);
        Spot const middle { strip.left + strip.Width() / 2.0, strip.top + strip.Height() / 2.0 };
        canvas.Text(middle, { 0.5, 0.5 }, text, label);
    }

    static Size Widest(std::vector<Tick> const& ticks, GraphTextBlock const& text)
    {
        Size widest;
        for (std::size_t i = 0; i < std::min<std::size_t>(ticks.size(), 500); ++i) {
            Size const size = TextSize(text, ticks[i].text);
            widest = { std::max(widest.width, size.width), std::max(widest.height, size.height) };
        }
        return widest;
    }

    void DrawWalls(Space const& space)
    {
        if (type.look != Look::space)
            return;
        static constexpr GraphAxis axes[] = { GraphAxis::series, GraphAxis::category, GraphAxis::values };
        for (int i = 0; i < 3; ++i) {
            auto const across = static_cast<Space::Axis>(i);
            auto const wall = space.Side(across, 1 - space.SeenEnd(across), {}, { 1, 1, 1 });
            GraphAxisBlock const& axis = record.Axis(axes[i]);
            Colour const usual = vmColorToRGB(
                record.backColor == TransparentColour ? WindowBackgroundColour : record.backColor);
            canvas.Fill(wall,
                axis.shadeBackEdge ? vmColorToRGB(record.shadeColor)
                                   : Shaded(usual, across == Space::series ? 0.97 : 0.93));
            canvas.Line(std::array { wall[0], wall[1], wall[2], wall[3], wall[0] }, Grey(), axis.frame);
        }
    }

    static Colour Grey() { return RGB(128, 128, 128); }

    // A line over the walls, at one place of an axis.
    void Across(Space const& space, bool isValue, double place, int look)
    {
        bool const flat = type.look != Look::space;
        double const back = flat ? 0 : 1 - space.SeenEnd(Space::series);
        auto const at = [&](double along, double z) {
            return space.At(isValue ? Space::Place { along, place, z } : Space::Place { place, along, z });
        };
        double const side = flat ? 0 : 1 - space.SeenEnd(isValue ? Space::categories : Space::values);
        canvas.Line(std::array { at(0, back), at(1, back) }, Grey(), look);
        if (!flat)
            canvas.Line(std::array { at(side, 0), at(side, 1) }, Grey(), look);
    }

    void DrawGrid(
        Space const& space, AxisScale const& scale, AxisScale const* places, std::vector<Tick> const& names)
    {
        GraphAxisBlock const &values = record.Axis(GraphAxis::values),
                             &categories = record.Axis(GraphAxis::category);
        for (Tick const& tick : scale.minor)
            Across(space, true, tick.place, values.minorGridLine);
        for (Tick const& tick : scale.major)
            Across(space, true, tick.place, values.majorGridLine);
        if (places)
            for (Tick const& tick : places->minor)
                Across(space, false, tick.place, categories.minorGridLine);
        if (names.size() <= 500)
            for (Tick const& tick : names)
                Across(space, false, tick.place, categories.majorGridLine);
        DrawDropLines(space, scale, places);
    }

    void DrawDropLines(Space const& space, AxisScale const& scale, AxisScale const* places)
    {
        int const look = record.Axis(GraphAxis::category).dropLines;
        constexpr std::size_t tooMany = 1000;
        if (type.mark == Mark::bar || look >= 5 || data.categories.size() > tooMany)
            return;
        Plot const plot { canvas, space, record, data, scale, places };
        for (std::size_t series = 0; series < data.series.size(); ++series) {
            double const z = plot.Depth(series).first;
            for (std::size_t i = 0; i < data.categories.size(); ++i) {
                if (auto const value = data.series[series].values[i])
                    canvas.Line(std::array { space.At({ plot.Middle(i), scale.PlaceOf(*value), z }),
                                    space.At({ plot.Middle(i), 0, z }) },
                        Grey(), look);
            }
        }
    }

    // The edge of the room along which the texts of an axis stand. However the room is turned, it is the
    // lowest of those that run across, and of the upright ones the leftmost.
    Space::Place OnEdge(Space const& space, bool isCategory, double place) const
    {
        auto const edge = [&](double side, double depth) {
            return isCategory ? Space::Place { place, side, depth } : Space::Place { side, place, depth };
        };
        double const usual
            = !isCategory && type.lying ? 1 : 0; // below the last category, or left of the first
        if (type.look != Look::space)
            return edge(usual, 0);
        bool const isDown = isCategory != type.lying;
        auto const distance = [&](Space::Place end) { // of the whole edge, whichever place is meant
            (isCategory ? end.x : end.y) = 0.5;
            Spot const middle = space.At(end);
            return isDown ? middle.y : -middle.x;
        };
        double const front = space.SeenEnd(Space::series);
        Space::Place best = edge(usual, front);
        for (auto const& other :
            { edge(usual, 1 - front), edge(1 - usual, front), edge(1 - usual, 1 - front) }) {
            if (distance(other) > distance(best) + 0.5)
                best = other;
        }
        return best;
    }

    void DrawAxisLines(Space const& space, AxisScale const& scale, std::vector<Tick> const& names)
    {
        GraphAxisBlock const &values = record.Axis(GraphAxis::values),
                             &categories = record.Axis(GraphAxis::category);
        Colour const colour = vmColorToRGB(record.textColor);
        auto const along = [&](bool isCategory, GraphAxisBlock const& axis) {
            canvas.Line(
                std::array { space.At(OnEdge(space, isCategory, 0)), space.At(OnEdge(space, isCategory, 1)) },
                colour, axis.primaryLine);
        };
        along(true, categories);
        along(false, values);
        if (type.look != Look::space) {
            canvas.Line(std::array { space.At({ 0, 1, 0 }), space.At({ 1, 1, 0 }) }, colour,
                categories.secondaryLine);
            canvas.Line(
                std::array { space.At({ 1, 0, 0 }), space.At({ 1, 1, 0 }) }, colour, values.secondaryLine);
            if (scale.Origin() > 0 && scale.Origin() < 1)
                canvas.Line(
                    std::array { space.At({ 0, scale.Origin(), 0 }), space.At({ 1, scale.Origin(), 0 }) },
                    colour, values.originLine);
        }
        DrawTics(space, scale.major, values.majorTic, false, gap);
        DrawTics(space, scale.minor, values.minorTic, false, gap / 2);
        if (names.size() <= static_cast<std::size_t>(left.Width()) / 4)
            DrawTics(space, names, categories.majorTic, true, gap);
    }

    void DrawTics(Space const& space, std::vector<Tick> const& ticks, int tic, bool isCategory, int length)
    {
        enum { none, inside, outside, straddle };
        bool const isDown = isCategory != type.lying;
        double const out = tic == outside || tic == straddle ? length : 0,
                     in = tic == inside || tic == straddle ? length : 0;
        if (tic == none)
            return;
        for (Tick const& tick : ticks) {
            Spot const at = space.At(OnEdge(space, isCategory, tick.place));
            auto const line = isDown ? std::array { Spot { at.x, at.y - in }, Spot { at.x, at.y + out } }
                                     : std::array { Spot { at.x - out, at.y }, Spot { at.x + in, at.y } };
            canvas.Line(line, vmColorToRGB(record.textColor));
        }
    }

    // Texts that would run into each other are left out, every second, third ... one stays.
    void DrawTexts(Space const& space, AxisTexts const& texts)
    {
        auto const& [ticks, axis, isCategory, widest, hasRoom] = texts;
        if (ticks.empty() || !hasRoom)
            return;
        GraphTextBlock const& text = axis.texts;
        bool const isDown = isCategory != type.lying;
        Spot const first = space.At(OnEdge(space, isCategory, 0)),
                   last = space.At(OnEdge(space, isCategory, 1));
        double const length = isDown ? std::abs(last.x - first.x) : std::abs(last.y - first.y);
        bool const isTurned = text.font.escapement % 3600 != 0; // else its height has room between lines
        double const needed = isDown ? widest.width + gap : widest.height + (isTurned ? gap : 0);
        double const distance = length * (ticks.size() > 1 ? std::abs(ticks[1].place - ticks[0].place) : 1);
        auto every
            = static_cast<std::size_t>(std::clamp(std::ceil(needed / std::max(distance, 1e-6)), 1.0, 1e9));
        every = std::max(every, static_cast<std::size_t>(std::max(axis.everyNLabels, 1)));
        for (std::size_t i = 0; i < ticks.size(); i += every) {
            Spot at = space.At(OnEdge(space, isCategory, ticks[i].place));
            Spot const anchor = isDown ? Spot { 0.5, 0 } : Spot { 1, 0.5 };
            (isDown ? at.y : at.x) += isDown ? gap + 1 : -gap - 2;
            canvas.Text(at, anchor, text, ticks[i].text);
        }
    }

    // Outside of the lower edge along which the series stand, or below it when it runs across.
    void DrawSeriesTexts(Space const& space)
    {
        GraphTextBlock const& text = record.Axis(GraphAxis::series).texts;
        double const count = static_cast<double>(data.series.size());
        auto const at = [&](bool isOther, double z) {
            return space.At(type.lying ? Space::Place { 1, isOther ? 0.0 : 1.0, z }
                                       : Space::Place { isOther ? 0.0 : 1.0, 0, z });
        };
        bool const isOther = at(true, 0.5).y > at(false, 0.5).y;
        Spot const first = at(isOther, 0), last = at(isOther, 1);
        bool const isAcross = std::abs(last.x - first.x) > 3 * std::abs(last.y - first.y);
        bool const isLeft = first.x + last.x < 2 * space.At({ 0.5, type.lying ? 0.5 : 0, 0.5 }).x;
        Spot former { -1e9, -1e9 };
        for (std::size_t i = 0; i < data.series.size(); ++i) {
            Spot const place = at(isOther, (static_cast<double>(i) + 0.5) / count);
            std::string const name = Expressed(GraphText::seriesTexts, data.series[i].name);
            Size const size = TextSize(text, name);
            if (isAcross ? std::abs(place.x - former.x) < size.width + gap
                         : std::abs(place.y - former.y) < size.height * 0.8)
                continue;
            if (isAcross)
                canvas.Text({ place.x, place.y + gap }, { 0.5, 0 }, text, name);
            else
                canvas.Text(
                    { place.x + (isLeft ? -gap : gap), place.y }, { isLeft ? 1.0 : 0.0, 0.5 }, text, name);
            former = place;
        }
    }

    Canvas& canvas;
    Rect whole, left; // what is not taken yet
    GraphRecord const& record;
    GraphData const& data;
    GraphType const& type;
};

}

void DrawAll(Canvas& canvas, Rect area, GraphRecord const& record, GraphData const& data)
{
    Layout(canvas, area, record, data).Draw();
}
