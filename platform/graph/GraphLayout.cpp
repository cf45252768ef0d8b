/*
 * Shares out the rectangle of a graph and draws its parts. Title, legend, axis labels and axis
 * texts each cut a strip off the room that is left, and the plot or pie gets the remainder. That
 * room is shared state which only shrinks, so the order of the calls decides who is served first;
 * a part that would leave too little is skipped. The scales are chosen between the labels and the
 * axis texts, as they need the room and supply the texts. The ranges they reach are returned.
 */
#include "platform/graph/GraphLayout.h"

#include "platform/graph/Plot.h"
#include "platform/values/Formats.h"

#include <algorithm>
#include <cmath>
#include <numeric>

namespace {

constexpr int gap = 4;

// Takes a strip off one edge of a rectangle.
enum class Edge { left, top, right, bottom };
// Moves one edge of the rectangle inwards and returns what was cut off: 20 from the left of 0 to
// 100 leaves 20 to 100 and returns 0 to 20. The size is not checked, so callers ask for room
// first.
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

// Meant for a single Draw, which uses up the room. It holds references to the canvas, the record
// and the data, so these have to outlive it.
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

    SeenRanges Draw()
    {
        DrawTitle();
        DrawLegend();
        // A pie has no axes, so the ranges stay empty.
        if (type.mark == Mark::pie)
            DrawPie(canvas, left, record, data);
        else if (!left.IsEmpty())
            DrawAxesAndMarks();
        return ranges;
    }

private:
    // What is shown keeps at least the larger part of the room.
    bool HasRoom(Size size) const
    {
        // Measured against the whole rectangle, not against what is left: of 500 by 300 at least
        // 200 by 120 must remain. Both directions count, even when a part takes room in one of
        // them.
        return left.Width() - size.width >= whole.Width() * 2 / 5
            && left.Height() - size.height >= whole.Height() * 2 / 5;
    }

    std::string Expressed(GraphText which, std::string const& usual) const
    {
        GraphTextBlock const& text = record.Text(which);
        // The expression gets the plain text, while the fallback is the same text already
        // formatted.
        return ExpressedText(text, KnownName(record, which), usual, vmFormatString(usual, text.format));
    }

    static double Along(GraphTextBlock const& text) // 0 left, 1 right
    {
        return text.alignment == 1 ? 0.5 : text.alignment == 2 ? 1 : 0;
    }

    void DrawTitle()
    {
        constexpr int smallest = 8;
        GraphTextBlock text = record.Text(GraphText::title);
        std::string const title = Expressed(GraphText::title, record.title);
        // Heights are negative, so adding 1 makes the font smaller. It stops at -8 even if the
        // title is still too wide; a title without AutoSize keeps its size.
        while (text.autoSize && text.font.height < -smallest && TextSize(text, title).width > left.Width())
            ++text.font.height;
        Size const size = TextSize(text, title);
        if (title.empty() || !HasRoom({ 0, size.height + gap }))
            return;
        Rect const strip = Take(left, Edge::top, size.height + gap);
        double const along = size.width > strip.Width() ? 0 : Along(text); // its beginning is seen
        // The same share serves as spot and as anchor: 0.5 puts the middle of the text on the
        // middle of the strip, 1 its right end on the right edge.
        canvas.Text({ strip.left + along * strip.Width(), double(strip.top) }, { along, 0 }, text, title);
    }

    std::vector<std::string> LegendNames() const
    {
        std::vector<std::string> names;
        // The names have to follow the order of what is coloured, since the legend finds the
        // colour by the index of the name.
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
        // The mark is a square of two thirds of a line: 10 pixels for a line of 15.
        int const line = TextSize(text, "X").height, mark = line * 2 / 3;
        std::vector<int> widths; // with the marks and the gaps between them
        for (std::string const& name : names)
            widths.push_back(mark + 4 * gap + TextSize(text, name).width);
        // Each width holds one gap between mark and text and three behind the text, which is why 3
        // * gap is given back below for the last entry of a row.
        int const widest = std::ranges::max(widths), all = std::accumulate(widths.begin(), widths.end(), 0);
        static constexpr Edge edges[] = { Edge::left, Edge::right, Edge::top, Edge::bottom };
        Edge const edge = edges[record.legend - 1];
        bool const isList = edge == Edge::left || edge == Edge::right;
        int const count = static_cast<int>(names.size());
        // One row if everything fits, otherwise columns as wide as the widest name. With 400
        // pixels, ten names of 800 in all and a widest of 90, that makes 4 in a row and 3 lines.
        // The maximum guards against 0 columns when a name is wider than the room.
        int const perRow = isList ? 1 : std::max(1, all <= left.Width() ? count : left.Width() / widest);
        int const lines = (count + perRow - 1) / perRow;
        Size const taken { isList ? widest : 0, isList ? 0 : lines * line + gap };
        if (!HasRoom(taken) || lines * line > left.Height() || widest - 3 * gap > left.Width())
            return;
        Rect const strip = Take(left, edge, isList ? taken.width : taken.height);
        double const width = perRow == count ? all : widest * perRow;
        // Centres the row without the empty space behind its last entry: in a strip of 400, a
        // width of 372 starts 20 from the left.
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
            // A single row moves on by the width of the entry itself; several rows use one common
            // width so that their columns line up.
            at.x += perRow == count ? widths[place] : widest;
        }
    }

    std::string CategoryText(GraphCategory const& category) const
    {
        return HasPlaces(record) ? AxisText(record.Axis(GraphAxis::category), category.place) : category.name;
    }

    std::pair<double, double> Range() const // of the values
    {
        // Marks other than points and lines start from 0, so 0 is part of their range from the
        // outset. For the others 1e300 and -1e300 stand for nothing seen yet.
        double least = type.mark == Mark::scatter || type.mark == Mark::line ? 1e300 : 0;
        double greatest = least == 0 ? 0 : -1e300;
        bool const isDate = record.Axis(GraphAxis::values).dataType >= adtDateTime;
        // For dates 0 would mean 1970 and stretch the axis back to it, so they too start from
        // nothing.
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
                // Positive and negative values pile up separately: 30, -10 and 20 reach up to 50
                // and down to -10. Each intermediate height is counted as well.
                if (type.together == Together::stacked)
                    value = (value < 0 ? below : above)[i] += value;
                least = std::min(least, value);
                greatest = std::max(greatest, value);
            }
        }
        // No value was found, and the scale still needs a range that is not empty.
        if (least > greatest)
            return { 0, 1 };
        // A line whose values lie far from 0 need not begin there.
        if (!isDate && least > 0 && least < greatest / 2)
            least = 0;
        return { least, greatest };
    }

    // The texts along one axis.
    struct AxisTexts {
        // A reference, so the ticks must live, unchanged, until the texts are drawn.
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
        // The labels come before the scales, because the room they leave decides how many
        // divisions fit. In a lying graph the two axes change sides.
        DrawLabel(values, GraphText::valuesLabel, lying ? Edge::bottom : Edge::left);
        auto names = HasPlaces(record) ? std::vector<Tick>() : CategoryNames();
        // Names are already known here and their size is passed on. On an axis with places the
        // texts come from a scale that does not exist yet, so the size is 0.
        DrawLabel(categories, GraphText::categoryLabel, lying ? Edge::left : Edge::bottom,
            Widest(names, categories.texts));
        if (type.look == Look::space)
            DrawLabel(record.Axis(GraphAxis::series), GraphText::seriesLabel, Edge::right);

        auto const [least, greatest] = Range();
        int const line = TextSize(values.texts, "0").height;
        // Room for a value every two lines, or every three line heights across: 200 pixels with
        // lines of 15 give 6.
        int const valueRoom = lying ? left.Width() / (3 * line) : left.Height() / (2 * line);
        AxisScale const scale(values, least, greatest, std::max(2, valueRoom));
        std::optional<AxisScale> places;
        // First and last serve as least and greatest, which holds because the data was sorted by
        // place.
        if (HasPlaces(record) && !data.categories.empty())
            places.emplace(categories, data.categories.front().place, data.categories.back().place,
                std::max(2, left.Width() / (6 * line)));
        // Kept before the check for a plot too small to draw, so the ranges are known even then.
        ranges.values = scale.GetRange();
        if (places) {
            ranges.categories = places->GetRange();
            names = places->major;
        }

        AxisTexts const ofValues { scale.major, values, false }, ofCategories { names, categories, true };
        AxisTexts below = lying ? ofValues : ofCategories, beside = lying ? ofCategories : ofValues;
        // This still changes the room, so it has to happen before the space is built from it.
        TakeRoomFor(below, beside);
        bool const hasSeriesTexts = type.look == Look::space && TakeRoomForSeries();
        if (left.Width() < 2 || left.Height() < 2)
            return;

        Space const space(record, left);
        Plot const plot { canvas, space, record, data, scale, places ? &*places : nullptr };
        // What is drawn later covers what came before: the marks lie over walls and grid, the axis
        // lines and texts over the marks.
        DrawWalls(plot);
        DrawGrid(plot, names);
        if (type.mark == Mark::bar)
            DrawBars(plot);
        else
            DrawLines(plot);
        DrawAxisLines(plot, names);
        DrawTexts(space, below);
        DrawTexts(space, beside);
        if (hasSeriesTexts)
            DrawSeriesTexts(space);
    }

    std::vector<Tick> CategoryNames() const
    {
        std::vector<Tick> names;
        for (std::size_t i = 0; i < data.categories.size(); ++i)
            names.push_back({ MiddleOf(i, data.categories.size()),
                Expressed(GraphText::categoryTexts, data.categories[i].name) });
        return names;
    }

    void TakeRoomFor(AxisTexts& below, AxisTexts& beside)
    {
        below.widest = Widest(below.ticks, below.axis.texts);
        beside.widest = Widest(beside.ticks, beside.axis.texts);
        // The answer is remembered for DrawTexts, which must not write where no strip was taken.
        below.hasRoom = HasRoom({ 0, below.widest.height + 2 * gap });
        if (below.hasRoom)
            Take(left, Edge::bottom, below.widest.height + 2 * gap);
        beside.hasRoom = HasRoom({ beside.widest.width + 2 * gap, 0 });
        if (beside.hasRoom)
            Take(left, Edge::left, beside.widest.width + 2 * gap);
        // A text centred on the end of the axis sticks out by half its width. At most a tenth of
        // the room is given up for that.
        if (below.hasRoom && type.look != Look::space) // the last text reaches over the end of its axis
            Take(left, Edge::right, std::min(below.widest.width / 2, left.Width() / 10));
        // The uppermost text beside the graph likewise sticks out by half its height.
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
        // The room for the axis texts is only tested, not taken: a label is dropped if it would
        // leave no place for them.
        Size const needed { isBeside ? taken.width + texts.width + 2 * gap : 0,
            isBeside ? 0 : taken.height + texts.height + 2 * gap };
        if (label.empty() || !HasRoom(needed) || size.width > left.Width() || size.height > left.Height())
            return;
        Rect const strip = Take(left, edge, isBeside ? taken.width : taken.height);
        // Beside the graph it begins below, unless it reads downwards.
        double const along = Along(text);
        // Brings the angle into 0 to 3599 first: -900 becomes 2700 and reads downwards, 900 reads
        // upwards.
        bool const isDownwards = (text.font.escapement % 3600 + 3600) % 3600 > 1800;
        Spot const at = isBeside ? Spot { 0.5, isDownwards ? along : 1 - along } : Spot { along, 0.5 };
        canvas.Text(
            { strip.left + at.x * strip.Width(), strip.top + at.y * strip.Height() }, at, text, label);
    }

    static Size Widest(std::vector<Tick> const& ticks, GraphTextBlock const& text)
    {
        Size widest;
        // Measuring stops after 500 texts, which bounds the work when there are very many
        // categories.
        for (std::size_t i = 0; i < std::min<std::size_t>(ticks.size(), 500); ++i) {
            Size const size = TextSize(text, ticks[i].text);
            widest = { std::max(widest.width, size.width), std::max(widest.height, size.height) };
        }
        return widest;
    }

    // Texts that would run into each other are left out, every second, third ... one stays.
    void DrawTexts(Space const& space, AxisTexts const& texts)
    {
        auto const& [ticks, axis, isCategory, widest, hasRoom] = texts;
        if (ticks.empty() || !hasRoom)
            return;
        GraphTextBlock const& text = axis.texts;
        // True for the axis below the graph: the categories of an upright graph, or the values of
        // a lying one.
        bool const isDown = isCategory != type.lying;
        auto const along = isCategory ? Space::categories : Space::values;
        Spot const first = space.At(space.OnEdge(along, 0)), last = space.At(space.OnEdge(along, 1));
        double const length = isDown ? std::abs(last.x - first.x) : std::abs(last.y - first.y);
        bool const isTurned = text.font.escapement % 3600 != 0; // else its height has room between lines
        double const needed = isDown ? widest.width + gap : widest.height + (isTurned ? gap : 0);
        // The first two ticks stand for all distances. Ten ticks 0.1 apart on 400 pixels lie 40
        // apart, so texts that need 90 are shown at every third tick.
        double const distance = length * (ticks.size() > 1 ? std::abs(ticks[1].place - ticks[0].place) : 1);
        // The limits keep a distance of 0 from dividing by zero and the result within what the
        // cast can hold.
        auto every
            = static_cast<std::size_t>(std::clamp(std::ceil(needed / std::max(distance, 1e-6)), 1.0, 1e9));
        // The setting can thin the texts out further but not force them closer; 0 or less counts
        // as 1.
        every = std::max(every, static_cast<std::size_t>(std::max(axis.everyNLabels, 1)));
        for (std::size_t i = 0; i < ticks.size(); i += every) {
            Spot at = space.At(space.OnEdge(along, ticks[i].place));
            // Below the graph a text hangs from the middle of its upper edge, beside it it ends at
            // the middle of its right edge. The shift that follows keeps it clear of the axis.
            Spot const anchor = isDown ? Spot { 0.5, 0 } : Spot { 1, 0.5 };
            (isDown ? at.y : at.x) += isDown ? gap + 1 : -gap - 2;
            canvas.Text(at, anchor, text, ticks[i].text);
        }
    }

    void DrawSeriesTexts(Space const& space)
    {
        GraphAxisBlock const& axis = record.Axis(GraphAxis::series);
        Spot const outward = space.Outward(Space::series);
        bool const isAcross = outward.y > 0;
        std::size_t const every = static_cast<std::size_t>(std::max(axis.everyNLabels, 1));
        // Far outside the picture, so that the first text finds nothing in its way.
        Spot former { -1e9, -1e9 };
        for (std::size_t i = 0; i < data.series.size(); i += every) {
            Spot const place = space.At(space.OnEdge(Space::series, MiddleOf(i, data.series.size())));
            std::string const name = Expressed(GraphText::seriesTexts, data.series[i].name);
            Size const size = TextSize(axis.texts, name);
            // Compared with the last text actually drawn, so a skipped one does not block its
            // successor. Stacked texts may overlap by a fifth of their height.
            if (isAcross ? std::abs(place.x - former.x) < size.width + gap
                         : std::abs(place.y - former.y) < size.height * 0.8)
                continue;
            // The anchor makes the text grow away from the graph: for an outward x of 1 it is 0
            // and the text starts at the spot, for -1 it is 1 and the text ends there.
            canvas.Text({ place.x + outward.x * (gap + 4), place.y + outward.y * (gap + 1) },
                { (1 - outward.x) / 2, (1 - outward.y) / 2 }, axis.texts, name);
            former = place;
        }
    }

    Canvas& canvas;
    Rect whole, left; // what is not taken yet
    GraphRecord const& record;
    GraphData const& data;
    GraphType const& type;
    SeenRanges ranges;
};

}

SeenRanges DrawAll(Canvas& canvas, Rect area, GraphRecord const& record, GraphData const& data)
{
    // The temporary lasts until Draw has returned its ranges by value.
    return Layout(canvas, area, record, data).Draw();
}
