/*
 * Draws graphs into memory and judges them by their pixels: types must differ, an attribute must
 * have a visible effect, and nothing may be painted outside the given rectangle. Most drawings use
 * sample data derived from the record itself, so two pictures differ only if their records do or
 * if state leaks between drawings. One test feeds extreme numbers and broken data just to see that
 * drawing returns. The last ones leave pixels aside and check the ticks, ranges and texts of the
 * axes by value.
 */
#include "platform/graph/Graph.h"

#include "platform/graph/AxisScale.h"
#include "platform/graph/GraphTypes.h"

#include <gtest/gtest.h>

#include <cmath>
#include <limits>

static constexpr Colour white = RGB(255, 255, 255);

// A white picture with a context that paints into it. The pixels are declared first because the
// context is built on them and must be destroyed before them.
struct Sheet {
    explicit Sheet(Size size)
        : pixels(size, white)
        , context(pixels, {}, Rect { 0, 0, size.width, size.height })
    {
    }

    PixelBuffer pixels;
    DeviceContext context;
};

static GraphRecord RecordOf(int type, std::string title = "Sales")
{
    GraphRecord record;
    record.graphType = type;
    record.title = std::move(title);
    // Asks for grid lines on the value axis, so the tests about grids and areas have something to
    // see.
    record.Axis(GraphAxis::values).majorGridLine = 2;
    return record;
}

static void Draw(Sheet& sheet, Rect area, GraphRecord const& record)
{
    gsDrawGraph(sheet.context, area, record, gsSampleData(record));
}

// Set KORVANE_PICTURES to a folder to look at them.
TEST(Graph, EveryTypeLooksDifferent)
{
    constexpr int columns = 5;
    constexpr Size each { 260, 200 };
    // Five columns and four rows have room for the 17 types. Type 7 goes to column 2 of row 1, at
    // 520, 200.
    Sheet all({ columns * each.width, 4 * each.height });
    std::vector<PixelBuffer> pictures;
    for (int type = 0; type <= 16; ++type) {
        Sheet one(each);
        GraphRecord record = RecordOf(type, "Type " + std::to_string(type));
        record.Axis(GraphAxis::values).label = "Thousands";
        record.Axis(GraphAxis::category).label = "Quarter";
        Draw(one, { 0, 0, each.width, each.height }, record);
        record.title.clear();
        Draw(all, RectAt({ type % columns * each.width, type / columns * each.height }, each),
            RecordOf(type, "Type " + std::to_string(type)));
        // Compares with each earlier picture, so every pair of types is checked once.
        for (PixelBuffer const& other : pictures)
            EXPECT_NE(one.pixels, other) << type;
        pictures.push_back(one.pixels);
    }
    if (char const* const folder = std::getenv("KORVANE_PICTURES")) {
        EXPECT_TRUE(all.pixels.SavePng(folder + std::string("/graphs.png")));
        Sheet large({ 165, 146 });
        Draw(large, { 0, 0, 165, 146 }, RecordOf(6, ""));
        EXPECT_TRUE(large.pixels.SavePng(folder + std::string("/new-graph.png")));
    }
}

TEST(Graph, UprightLabelsAndLevelTextsDoNotDisturbEachOther)
{
    constexpr Size size { 300, 220 };
    GraphRecord record = RecordOf(6, "");
    record.backColor = TransparentColour;
    // Changes the label in the shared record but paints on a new sheet each time, so a difference
    // between equal labels can only come from state kept outside the sheet.
    auto const drawn = [&](std::string label) {
        Sheet sheet(size);
        record.Axis(GraphAxis::values).label = std::move(label);
        Draw(sheet, { 0, 0, size.width, size.height }, record);
        return sheet.pixels;
    };
    auto const first = drawn("Turnover");
    drawn("Ground zinc, 123"); // new letters in between
    EXPECT_EQ(drawn("Turnover"), first);

    if (char const* const folder = std::getenv("KORVANE_PICTURES")) {
        Sheet all({ 4 * size.width, 3 * size.height });
        // Each row has one type, 7, 2 or 15, and each column one rotation: 20, 110, 200 and 290.
        // Picture 6 is type 2 turned by 200, at 600, 220.
        for (int i = 0; i < 12; ++i) {
            record = RecordOf(i / 4 == 0 ? 7
                    : i / 4 == 1         ? 2
                                         : 15,
                "Turned by " + std::to_string(i % 4 * 90 + 20));
            record.rotation = i % 4 * 90 + 20;
            record.Axis(GraphAxis::values).label = "Turnover";
            Draw(all, RectAt({ i % 4 * size.width, i / 4 * size.height }, size), record);
        }
        EXPECT_TRUE(all.pixels.SavePng(folder + std::string("/turned-graphs.png")));
    }
}

// Of those that the property list offers.
TEST(Graph, EachAttributeOfAnAxisIsSeen)
{
    constexpr int columnsInSpace = 7, bars = 1, lines = 11, scatter = 13, linesInSpace = 16;
    using Change = void (*)(GraphAxisBlock&);
    // One attribute of one axis in a graph type where it shows. The change is a plain function
    // pointer, so the lambdas in the table cannot capture anything.
    struct Case {
        char const* name;
        int type;
        GraphAxis axis;
        Change change;
    };
    using enum GraphAxis;
    auto const drawn = [](GraphRecord const& record) {
        Sheet sheet({ 400, 300 });
        Draw(sheet, { 0, 0, 400, 300 }, record);
        return sheet.pixels;
    };
    for (Case const& c : std::initializer_list<Case> {
             { "tics", columnsInSpace, series, [](GraphAxisBlock& axis) { axis.majorTic = 0; } },
             { "grid", columnsInSpace, series, [](GraphAxisBlock& axis) { axis.majorGridLine = 0; } },
             { "line", columnsInSpace, series, [](GraphAxisBlock& axis) { axis.primaryLine = 5; } },
             { "texts", columnsInSpace, series, [](GraphAxisBlock& axis) { axis.everyNLabels = 3; } },
             { "other line", columnsInSpace, values, [](GraphAxisBlock& axis) { axis.secondaryLine = 0; } },
             { "other line", columnsInSpace, category, [](GraphAxisBlock& axis) { axis.secondaryLine = 0; } },
             { "other line", bars, values, [](GraphAxisBlock& axis) { axis.secondaryLine = 0; } },
             { "minor tics", scatter, category, [](GraphAxisBlock& axis) { axis.minorTic = 2; } },
             { "minor tics", lines, values, [](GraphAxisBlock& axis) { axis.minorTic = 2; } },
             { "drop lines", lines, values, [](GraphAxisBlock& axis) { axis.dropLines = 0; } },
             { "drop lines", linesInSpace, category, [](GraphAxisBlock& axis) { axis.dropLines = 0; } },
             { "place of the label", lines, values,
                 [](GraphAxisBlock& axis) { axis.labelText.alignment = 2; } },
             { "underlined label", lines, values,
                 [](GraphAxisBlock& axis) { axis.labelText.font.underline = true; } },
             { "format of names", lines, category, [](GraphAxisBlock& axis) { axis.texts.format = "@-@"; } },
         }) {
        // Starts anew for each case, so the two pictures differ by a single change. The label is
        // needed by the cases that move or underline it.
        GraphRecord record = RecordOf(c.type);
        record.Axis(c.axis).label = "Label";
        auto const before = drawn(record);
        c.change(record.Axis(c.axis));
        EXPECT_NE(drawn(record), before) << c.name << " of " << static_cast<int>(c.axis);
    }
    GraphRecord record = RecordOf(linesInSpace);
    auto const before = drawn(record);
    record.spacing = 0;
    EXPECT_NE(drawn(record), before) << "room between the series";
}

TEST(Graph, StaysInItsRectangle)
{
    for (int type = 0; type <= 16; ++type) {
        // An ordinary area, a single pixel, a strip only 4 high, and one that begins far outside
        // the sheet to the left and above.
        for (Rect const area : { Rect { 40, 30, 260, 200 }, Rect { 60, 60, 61, 61 }, Rect { 50, 50, 90, 54 },
                 Rect { -500, -400, 290, 220 } }) {
            Sheet sheet({ 300, 240 });
            GraphRecord record = RecordOf(type);
            record.perspective = 100;
            Draw(sheet, area, record);
            for (int at = 0; at < 300 * 240; ++at) {
                // Turns the running number into a place, row by row: 605 is column 5 of row 2.
                Point const point { at % 300, at / 300 };
                // Outside the area a pixel must still have the white that the sheet started with.
                ASSERT_TRUE(area.Contains(point) || sheet.pixels.At(point) == white)
                    << type << " at " << point.x << ", " << point.y;
            }
        }
    }
}

TEST(Graph, BadDataAndPropertiesGiveAPicture)
{
    double const nan = std::nan(""), infinite = std::numeric_limits<double>::infinity();
    using Values = std::vector<std::optional<double>>;
    // No data at all, a category without a series, a single value, equal values beside a series
    // without any, and a mixture of missing, infinite, undefined and huge numbers.
    std::vector<GraphData> const data { {}, { { { "one" } }, {} }, { { { "one" } }, { { "a", { 5 } } } },
        { { { "one" }, { "two" } }, { { "a", { 3, 3 } }, { "b", {} } } },
        { { { "x", nan }, { "y", infinite }, { "z", 3 } },
            { { "a", Values { nan, std::nullopt, 1e300 } }, { "b", Values { -infinite, -1e300, 0 } } } } };
    // Goes one beyond the valid types at both ends. There is no expectation inside: the test
    // passes if every call returns.
    for (int type = -1; type <= 17; ++type) {
        // The smallest int is written as a difference because 2147483648 does not fit an int, and
        // the list needs one type throughout.
        for (int const number : { -2147483647 - 1, -1, 0, 1, 32767, 2147483647 }) {
            GraphRecord record = RecordOf(type);
            record.spacing = record.overlapPercent = record.depth = record.perspective = record.rotation
                = record.elevation = number;
            record.legend = number;
            for (GraphAxisBlock& axis : record.axes) {
                axis.majorDivisions = axis.minorDivisions = axis.everyNLabels = axis.scaleType = axis.dataType
                    = number;
                axis.majorTic = axis.frame = axis.scaleValue = number;
                axis.majorGridLine = axis.dropLines = 0;
                axis.roundTo = number;
                // Odd numbers switch to the range given below. With -1 that range runs from 0.5 to
                // -1 and is therefore reversed.
                axis.autoScale = number % 2 == 0;
                axis.minimum = -number / 2.0;
                axis.maximum = number;
                axis.texts.font.escapement = number;
            }
            for (GraphData const& shown : data) {
                Sheet sheet({ 200, 150 });
                gsDrawGraph(sheet.context, { 0, 0, 200, 150 }, record, shown);
            }
        }
    }
}

TEST(Graph, AxesHaveRoundTicks)
{
    struct Case {
        int dataType;
        double least, greatest;
        // Limits the parts between ticks, not the ticks: 0 to 52 with at most 6 parts gives steps
        // of 10 and seven texts.
        int most;
        std::vector<std::string> texts;
    };
    // January 10; 80 days later is March 31, so whole months run from January 1 to April 1.
    double const january = DaysOf({ CalendarDate { 2026, 1, 10 }, {} });
    for (Case const& c :
        std::vector<Case> {
            { adtDouble, 0, 52, 6, { "0", "10", "20", "30", "40", "50", "60" } },
            { adtDouble, -3, 9, 3, { "-5", "0", "5", "10" } },
            { adtDouble, 0, 0.0007, 4, { "0", "0.0002", "0.0004", "0.0006", "0.0008" } },
            { adtDate, january, january + 80, 4, { "01/01/2026", "02/01/2026", "03/01/2026", "04/01/2026" } },
        }) {
        GraphAxisBlock axis;
        axis.dataType = c.dataType;
        std::vector<std::string> texts;
        for (Tick const& tick : AxisScale(axis, c.least, c.greatest, c.most).major)
            texts.push_back(tick.text);
        EXPECT_EQ(texts, c.texts);
    }
}

TEST(Graph, AxesFollowTheDeveloper)
{
    // Handed to the axis as numbers from 0 to 3, so the order of the names matters.
    enum Unit { usual, years, months, days };
    struct Case {
        int dataType, divisions;
        double roundTo;
        Unit unit;
        std::vector<std::string> texts;
    };
    // All cases span 0 to 52 with at most 6 parts. Eight divisions need 6.5 each, which is rounded
    // up to 8 and ends at 64. Rounding to 7 would take eight parts to reach 56, so the step
    // doubles to 14. For dates the numbers are days from 01/01/1970, so steps of 20 reach day 60,
    // 03/02/1970.
    for (Case const& c : std::vector<Case> {
             { adtDouble, 8, 0, usual, { "0", "8", "16", "24", "32", "40", "48", "56", "64" } },
             { adtDouble, 3, 0, usual, { "0", "20", "40", "60" } },
             { adtDouble, 0, 25, usual, { "0", "25", "50", "75" } },
             { adtDouble, 0, 7, usual, { "0", "14", "28", "42", "56" } },
             { adtDate, 0, 1, months, { "01/01/1970", "02/01/1970", "03/01/1970" } },
             { adtDate, 0, 20, days, { "01/01/1970", "01/21/1970", "02/10/1970", "03/02/1970" } },
         }) {
        GraphAxisBlock axis;
        axis.dataType = c.dataType;
        axis.majorDivisions = c.divisions;
        axis.roundTo = c.roundTo;
        axis.roundToUnit = c.unit;
        std::vector<std::string> texts;
        for (Tick const& tick : AxisScale(axis, 0, 52, 6).major)
            texts.push_back(tick.text);
        EXPECT_EQ(texts, c.texts);
    }
    // Rounding the step must not cost coverage: whatever the number of divisions, both ends of the
    // data stay inside the range.
    for (int divisions = 1; divisions <= 50; ++divisions) {
        GraphAxisBlock axis;
        axis.majorDivisions = divisions;
        auto const [from, to] = AxisScale(axis, -3, 97, 6).GetRange();
        EXPECT_TRUE(from <= -3 && to >= 97) << divisions << ": from " << from << " to " << to;
    }
}

TEST(Graph, RangeOfTheDeveloperHolds)
{
    GraphAxisBlock axis;
    axis.autoScale = false;
    axis.minimum = 10;
    axis.maximum = 20;
    AxisScale const given(axis, 0, 100, 5);
    // 15 is halfway from 10 to 20. The data reach 100, but a value beyond the given range is held
    // at its end, 1.
    EXPECT_DOUBLE_EQ(given.PlaceOf(15), 0.5);
    EXPECT_DOUBLE_EQ(given.PlaceOf(100), 1);
    axis.majorDivisions = 4;
    EXPECT_EQ(AxisScale(axis, 0, 100, 5).major.size(), 5u) << "four parts, each of 2.5";
    // Now 20 to 10, which is ignored: the axis spans the data from 0 to 100, and 50 lies in the
    // middle.
    std::swap(axis.minimum, axis.maximum);
    EXPECT_DOUBLE_EQ(AxisScale(axis, 0, 100, 5).PlaceOf(50), 0.5)
        << "exchanged ends count as an automatic axis";
}

TEST(Graph, TextsShowWhatTheirExpressionGives)
{
    GraphTextBlock text;
    EXPECT_EQ(ExpressedText(text, "series", std::string("East"), "East"), "East");
    text.displayExpression = "upper(series)";
    EXPECT_EQ(ExpressedText(text, "series", std::string("East"), "East"), "EAST");
    // An expression that cannot be read falls back to the plain text in the last argument.
    text.displayExpression = "upper(";
    EXPECT_EQ(ExpressedText(text, "series", std::string("East"), "East"), "East");
    GraphAxisBlock axis;
    axis.texts.displayExpression = "value * 2";
    EXPECT_EQ(AxisText(axis, 10), "20");
    // The format is applied to the result of the expression, 20, and not to the value 10.
    axis.texts.format = "0.00";
    EXPECT_EQ(AxisText(axis, 10), "20.00");
}
