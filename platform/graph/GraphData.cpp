/*
 * Prepares the data of a graph for drawing and turns values into the texts shown for them. Dates
 * and times become counts of days, so that the rest of the graph can scale them like other
 * numbers. Arranged first makes the series fit the categories and replaces unusable values, then
 * sorts, and last converts to sums or percentages; the later steps rely on the earlier ones.
 */
#include "platform/graph/GraphData.h"

#include "platform/database/SqlExpression.h"
#include "platform/graph/Graph.h"
#include "platform/graph/GraphTypes.h"
#include "platform/values/Formats.h"

#include <chrono>
#include <cmath>
#include <numeric>

double DaysOf(DateTime const& when)
{
    using namespace std::chrono;
    // A time alone counts from day 0, so 06:00 becomes 0.25, and 2 January 1970 at noon becomes
    // 1.5.
    CalendarDate const date = when.date.value_or(CalendarDate { 1970, 1, 1 });
    sys_days const days
        = year(date.year) / month(static_cast<unsigned>(date.month)) / day(static_cast<unsigned>(date.day));
    TimeOfDay const time = when.time.value_or(TimeOfDay {});
    double const seconds = time.hour * 3600.0 + time.minute * 60.0 + time.second + time.microsecond / 1e6;
    return days.time_since_epoch().count() + seconds / 86400;
}

DateTime DateOfDays(double all)
{
    using namespace std::chrono;
    constexpr double firstDay = -719162, lastDay = 2932896; // years 1 to 9999
    all = std::clamp(all, firstDay, lastDay);
    // Rounding down keeps the time of day positive before 1970: -0.25 is day -1 plus 0.75, that is
    // 18:00 on 31 December 1969.
    auto whole = static_cast<int>(std::floor(all));
    auto micros = std::llround((all - whole) * 86400e6);
    // A fraction just below 1 can round up to 24 hours, which is no time of day; it becomes
    // midnight of the next day.
    if (micros >= 86'400'000'000) {
        ++whole;
        micros = 0;
    }
    year_month_day const date(sys_days { days(whole) });
    // 06:30 is 23,400,000,000 microseconds: divided by an hour that is 6, divided by a minute 390,
    // whose remainder by 60 is 30.
    auto const part = [&](long long unit, long long most) { return static_cast<int>(micros / unit % most); };
    return {
        CalendarDate { static_cast<int>(date.year()), static_cast<int>(static_cast<unsigned>(date.month())),
            static_cast<int>(static_cast<unsigned>(date.day())) },
        TimeOfDay { part(3'600'000'000, 24), part(60'000'000, 60), part(1'000'000, 60), part(1, 1'000'000) }
    };
}

std::string_view KnownName(GraphRecord const& record, GraphText text)
{
    switch (text) {
    case GraphText::seriesTexts:
        return "series";
    case GraphText::categoryTexts:
        return HasPlaces(record) ? "value" : "category";
    case GraphText::valuesTexts:
    case GraphText::pie:
        return "value";
    case GraphText::legend:
        return TypeOf(record).mark == Mark::pie ? "category" : "series";
    default:
        return "title"; // of the graph, or of an axis
    }
}

// The usual text comes back unchanged, so the caller has to format it beforehand. A result of the
// expression gets the format of its own type, which may differ from that of the value put in.
std::string ExpressedText(
    GraphTextBlock const& text, std::string_view known, Value const& value, std::string const& usual)
{
    if (text.displayExpression.empty())
        return usual;
    std::string reason;
    auto const shown = EvaluateExpression(text.displayExpression, { { std::string(known), value } }, reason);
    if (!shown)
        return usual;
    std::string const& format = text.format;
    if (auto const* const date = std::get_if<DateTime>(&*shown))
        return vmFormatDateTime(*date, format.empty() ? "[SHORTDATE]" : std::string_view(format));
    bool const isNumber
        = std::holds_alternative<std::int64_t>(*shown) || std::holds_alternative<double>(*shown);
    return isNumber ? vmFormatNumber(shown->Double(), format.empty() ? "[GENERAL]" : std::string_view(format))
                    : vmFormatString(shown->Text(), format);
}

// Leads from the new place of each item to its old one.
template<class Less>
static std::vector<std::size_t> Order(std::size_t count, int sort, Less less)
{
    // Sorting the places "Q3", "Q1", "Q4", "Q2" upwards gives 1, 3, 0, 2. A sort other than 1 or 2
    // keeps the given order.
    std::vector<std::size_t> order(count);
    std::iota(order.begin(), order.end(), std::size_t { 0 });
    if (sort == 1)
        std::stable_sort(order.begin(), order.end(), less);
    else if (sort == 2)
        std::stable_sort(
            order.begin(), order.end(), [&](std::size_t a, std::size_t b) { return less(b, a); });
    return order;
}

static void SortCategories(GraphData& data, GraphRecord const& record)
{
    bool const byPlace = HasPlaces(record);
    auto const& old = data.categories;
    // Places are sorted upwards whatever the record asks for, because the layout takes the first
    // and the last category as the ends of the axis.
    auto const order
        = Order(old.size(), byPlace ? 1 : record.categorySort, [&](std::size_t a, std::size_t b) {
              return byPlace ? old[a].place < old[b].place : old[a].name < old[b].name;
          });
    auto const sorted = [&](auto const& from) {
        auto to = from;
        // Values move along with their categories, which needs one entry in the series for each
        // category; Arranged has seen to that by resizing.
        for (std::size_t i = 0; i < order.size(); ++i)
            to[i] = from[order[i]];
        return to;
    };
    for (GraphSeries& series : data.series)
        series.values = sorted(series.values);
    data.categories = sorted(old);
}

static void SortSeries(GraphData& data, int sort)
{
    // The order is complete before a series is moved out, since the comparison reads the names in
    // place.
    auto const order = Order(data.series.size(), sort,
        [&](std::size_t a, std::size_t b) { return data.series[a].name < data.series[b].name; });
    std::vector<GraphSeries> sorted;
    for (std::size_t const from : order)
        sorted.push_back(std::move(data.series[from]));
    data.series = std::move(sorted);
}

static void Convert(GraphSeries& series, int scaleValue)
{
    enum { cumulative = 1, percentage = 2, cumulativePercent = 3 };
    // Shares are taken of the sum of absolute values: 10 and -30 become 25 and -75. When the sum
    // is 0 the values stay as they are.
    if (scaleValue == percentage || scaleValue == cumulativePercent) {
        double sum = 0;
        for (auto const& value : series.values)
            sum += std::abs(value.value_or(0));
        for (auto& value : series.values)
            if (value && sum > 0)
                *value *= 100 / sum;
    }
    // Scale value 3 passes through both steps: 10 and 30 become 25 and 75, then 25 and 100. A
    // missing value stays missing and adds nothing.
    if (scaleValue == cumulative || scaleValue == cumulativePercent) {
        double sum = 0;
        for (auto& value : series.values)
            if (value)
                *value = sum += *value;
    }
}

GraphData Arranged(GraphData data, GraphRecord const& record)
{
    constexpr double largest = 1e300; // differences stay numbers
    for (GraphSeries& series : data.series) {
        // Short series are filled up with missing values and long ones cut.
        series.values.resize(data.categories.size());
        for (auto& value : series.values) {
            if (value && std::isnan(*value))
                value.reset();
            else if (value)
                *value = std::clamp(*value, -largest, largest);
        }
    }
    SortCategories(data, record);
    SortSeries(data, record.seriesSort);
    // Conversion follows the sorting, because running sums have to add up in the order in which
    // the categories are shown.
    for (GraphSeries& series : data.series)
        Convert(series, record.Axis(GraphAxis::values).scaleValue);
    return data;
}

GraphData gsSampleData(GraphRecord const& record)
{
    // Out of order, so that sorting is seen.
    static constexpr char const* names[] = { "Q3", "Q1", "Q4", "Q2" };
    static constexpr double quarters[] = { 3, 1, 4, 2 };
    GraphData data;
    int const type = record.Axis(GraphAxis::category).dataType;
    bool const hasDates = type >= adtDateTime && type <= adtTime;
    double const first = type == adtTime ? 0 : DaysOf({ CalendarDate { 2026, 1, 1 }, {} });
    // Times lie six hours apart from midnight on, dates about a quarter of a year.
    double const step = type == adtTime ? 0.25 : 91.3;
    for (int i = 0; i < 4; ++i)
        data.categories.push_back({ names[i], hasDates ? first + step * (quarters[i] - 1) : quarters[i] });

    int const valueType = record.Axis(GraphAxis::values).dataType;
    // Brings the sample numbers into the range of the axis type: 38 becomes 0.38 of a day, shortly
    // after 09:07, or a date 114 days after 1 January 2026.
    auto const shown = [&](double value) -> std::optional<double> {
        return valueType == adtTime ? value / 100
            : valueType == adtDate || valueType == adtDateTime
            ? DaysOf({ CalendarDate { 2026, 1, 1 }, {} }) + value * 3
            : value;
    };
    data.series = { { "South", { shown(38), shown(22), shown(47), shown(31) } },
        { "East", { shown(52), shown(35), shown(44), shown(48) } },
        { "North", { shown(30), shown(18), shown(26), shown(41) } } };
    return data;
}
