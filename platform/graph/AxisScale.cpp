/*
 * Chooses the range of an axis and the round values on it, then leads from values to places
 * between 0 and 1. The constructor takes the range from the settings or the data and hands it to
 * one fitting method, which adds major ticks and may widen `low` and `high`. Until the range is
 * final these ticks hold values; only then does the constructor turn them into places and divide
 * the gaps between them for the minor ones.
 */
#include "platform/graph/AxisScale.h"

#include "platform/graph/GraphData.h"
#include "platform/graph/GraphTypes.h"
#include "platform/values/DateFormats.h"
#include "platform/values/Formats.h"

#include <array>
#include <charconv>
#include <cmath>
#include <span>

static bool IsDate(GraphAxisBlock const& axis)
{
    return axis.dataType >= adtDateTime && axis.dataType <= adtTime;
}

static std::string UsualText(GraphAxisBlock const& axis, double value)
{
    std::string const& format = axis.texts.format;
    if (IsDate(axis)) {
        std::string_view const usual = axis.dataType == adtTime ? "hh:mm" : "[SHORTDATE]";
        return vmFormatDateTime(DateOfDays(value), format.empty() ? usual : std::string_view(format));
    }
    if (!format.empty())
        return vmFormatNumber(value, format);
    std::array<char, 32> text; // twelve digits: sums of steps are not quite exact
    auto const end
        = std::to_chars(text.data(), text.data() + text.size(), value, std::chars_format::general, 12).ptr;
    return { text.data(), end };
}

std::string AxisText(GraphAxisBlock const& axis, double value)
{
    Value const known = IsDate(axis) ? Value(DateOfDays(value)) : Value(value);
    return ExpressedText(axis.texts, "value", known, UsualText(axis, value));
}

AxisScale::AxisScale(GraphAxisBlock const& axis, double least, double greatest, int most)
    : low(least)
    , high(greatest)
    , isLogarithmic(axis.scaleType != 0 && !IsDate(axis) && greatest > 0)
    , isDate(IsDate(axis))
{
    double const from = isDate ? DaysOf(axis.minimumDate) : axis.minimum;
    double const to = isDate ? DaysOf(axis.maximumDate) : axis.maximum;
    // A given range counts only if it is in order, finite and, for logarithms, above 0; otherwise
    // the range of the data is used.
    bool const isGiven
        = !axis.autoScale && from < to && std::isfinite(to - from) && (!isLogarithmic || from > 0);
    if (isGiven) {
        low = from;
        high = to;
    } else if (isLogarithmic && low <= 0) {
        low = high / 1000; // what lies below stands on the edge
    }
    if (!(low < high)) {
        // A single value needs some room around it: 50 alone gives 45 to 55. A logarithmic axis
        // grows only upwards, as its low end must stay above 0.
        double const room = std::max(std::abs(low) * 0.1, isDate ? 1.0 : 0.5);
        low -= isLogarithmic || low == 0 ? 0 : room; // without data the axis begins at 0
        high += room;
    }
    most = std::clamp(axis.majorDivisions > 0 ? axis.majorDivisions : most, 1, 50);
    bool const keepsRange = isGiven;
    double const givenLow = low, givenHigh = high;
    // Holds only if the developer gave 1 to 50 divisions. The range is then cut evenly: 0 to 7 in
    // four parts has steps of 1.75.
    if (isGiven && !isDate && !isLogarithmic && most == axis.majorDivisions)
        Divide(axis, most);
    else if (isDate)
        FitDates(axis, most);
    else if (isLogarithmic)
        FitPowers(axis, most);
    else
        FitNumbers(axis, most);
    // The fitting may have widened a given range, so it is put back and the ticks outside it go.
    // For 3 to 17 with steps of 5, the ticks 0 and 20 are dropped and 5, 10 and 15 stay.
    if (keepsRange) {
        low = givenLow;
        high = givenHigh;
    }
    std::vector<Tick> const values = std::exchange(major, {});
    for (Tick const& tick : values) {
        if (tick.place >= low - (high - low) * 1e-9 && tick.place <= high + (high - low) * 1e-9)
            major.push_back({ PlaceOf(tick.place), tick.text });
    }
    constexpr int usual = 5;
    AddMinorTicks(axis.minorDivisions > 0 ? std::min(axis.minorDivisions, 100) : usual);
}

void AxisScale::AddTick(GraphAxisBlock const& axis, double value)
{
    major.push_back({ value, AxisText(axis, value) });
}

void AxisScale::Divide(GraphAxisBlock const& axis, int parts)
{
    for (int i = 0; i <= parts; ++i)
        AddTick(axis, low + (high - low) * i / parts);
}

// One of the factors times a power of ten, at least `step`.
static double RoundStep(double step, std::span<double const> factors)
{
    // The power of ten is the largest not above the step: 30 gives 10, and of 10, 20 and 50 the
    // last is the first to suffice. For 70 none does, so it becomes 100.
    double const power = std::pow(10, std::floor(std::log10(step)));
    for (double const factor : factors) {
        if (factor * power >= step * 0.999)
            return factor * power;
    }
    return 10 * power;
}

static constexpr double usualFactors[] = { 1, 2, 5 };

// How many times what the developer rounds to is one step.
static double Times(double unit, double wanted)
{
    // For a unit of 25 and a wanted step of 60, the ratio 2.4 becomes 5, so the step is 125. It
    // never falls below one unit.
    return RoundStep(std::max(wanted / unit, 1.0), usualFactors);
}

void AxisScale::FitPowers(GraphAxisBlock const& axis, int most)
{
    double const base = axis.scaleType == 1 ? 10 : std::exp(1);
    // The small tolerance matters because the logarithm of an exact power may come out just beside
    // a whole number. With base 10, 3 to 500 becomes 1 to 1000.
    double const first = std::floor(std::log(low) / std::log(base) + 1e-9);
    double const last = std::ceil(std::log(high) / std::log(base) - 1e-9);
    low = std::pow(base, first);
    high = std::pow(base, last);
    double const step = std::max(1.0, std::ceil((last - first) / most));
    for (double power = first; power <= last; power += step)
        AddTick(axis, std::pow(base, power));
}

void AxisScale::FitNumbers(GraphAxisBlock const& axis, int most)
{
    static constexpr double fineFactors[] = { 1, 1.2, 1.5, 2, 2.5, 3, 4, 5, 6, 8 };
    bool const isCounted = axis.autoScale && axis.majorDivisions > 0; // else fewer may do
    double const unit = axis.autoScale && axis.roundTo > 0 ? axis.roundTo : 0;
    auto const stepFor = [&](double wanted) {
        if (unit > 0)
            return unit * Times(unit, wanted);
        return RoundStep(wanted, isCounted ? std::span<double const>(fineFactors) : usualFactors);
    };
    // From 3 to 47 with room for five, 8.8 becomes 10 and the axis runs from 0 to 50. With four
    // divisions asked for, 11 becomes 12 and it ends at 48.
    double step = stepFor((high - low) / most);
    auto const begin = [&] { return std::floor(low / step + 1e-9) * step; };
    auto const reachesEnd = [&] { return begin() + most * step >= high - step * 1e-9; };
    // Rounding the start down can leave the end out of reach, so the step grows to the next
    // factor. For 9 to 49 in four parts, 10 reaches 40, 12 reaches 48 and 15 reaches 60.
    for (int i = 0; i < 5 && isCounted && !reachesEnd(); ++i)
        step = stepFor(step * 1.01);
    if (!(step > 0) || !std::isfinite(step))
        return;
    bool const fits = isCounted && reachesEnd(); // one division cannot reach from below 0 to above it
    low = begin();
    high = fits ? low + most * step : std::ceil(high / step - 1e-9) * step;
    for (int i = 0; i <= 2 * most + 1 && low + i * step <= high + step / 2; ++i) {
        double const value = low + i * step;
        // A sum that should be 0 can leave a tiny remainder, which would show in the text.
        AddTick(axis, std::abs(value) < step / 1e6 ? 0 : value);
    }
}

void AxisScale::FitDates(GraphAxisBlock const& axis, int most)
{
    constexpr double second = 1.0 / 86400, minute = 60 * second, hour = 60 * minute, month = 30.4;
    double const wanted = (high - low) / most;
    if (axis.autoScale && axis.roundTo > 0) {
        // By their number: years and months, then days to microseconds.
        static constexpr double units[] = { 0, 12 * month, month, 1, hour, minute, second, second / 1e6 };
        bool const isKnown = axis.roundToUnit > 0 && axis.roundToUnit < static_cast<int>(std::size(units));
        double const unit = isKnown ? units[axis.roundToUnit] : axis.dataType == adtTime ? hour : 1;
        double const step = axis.roundTo * unit * Times(axis.roundTo * unit, wanted);
        constexpr double longest = 24000 * month;
        // Days and shorter units have a fixed length; months do not, so their step is rounded to a
        // whole count of them.
        return unit >= month ? FitMonths(axis, static_cast<int>(std::min(step, longest) / month + 0.5))
                             : FitDays(axis, std::min(step, longest));
    }
    static constexpr double steps[] = { second, 5 * second, 15 * second, minute, 5 * minute, 15 * minute,
        hour, 3 * hour, 6 * hour, 12 * hour, 1, 2, 7, 14 };
    for (double const step : steps) {
        if (step >= wanted)
            return FitDays(axis, step);
    }
    static constexpr int months[] = { 1, 2, 3, 6, 12, 24, 60, 120, 240, 600, 1200, 6000, 24000 };
    // The search stops before the last entry, so it yields that one when nothing is long enough.
    // 100 days with room for five want 20, more than 14, and get one month.
    FitMonths(axis, *std::find_if(std::begin(months), std::end(months) - 1, [&](int count) {
        return count * month >= wanted;
    }));
}

void AxisScale::FitDays(GraphAxisBlock const& axis, double step)
{
    low = std::floor(low / step + 1e-6) * step;
    high = std::ceil(high / step - 1e-6) * step;
    int const count = static_cast<int>(std::min((high - low) / step + 0.5, 1000.0));
    for (int i = 0; i <= count; ++i)
        AddTick(axis, low + i * step);
}

// They differ in length.
void AxisScale::FitMonths(GraphAxisBlock const& axis, int step)
{
    step = std::max(step, 1);
    auto const monthOf = [](double days) {
        CalendarDate const date = *DateOfDays(days).date;
        return date.year * 12 + date.month - 1;
    };
    auto const dayOf = [](int month) {
        return DaysOf({ CalendarDate { month / 12, month % 12 + 1, 1 }, {} });
    };
    // Rounding down to a multiple of the step starts quarters in January, April, July or October:
    // May 2024 with a step of 3 begins in April. The lower bound 12 is January of year 1.
    int const first = std::max(monthOf(low) / step * step, 12);
    double const end = high;
    low = dayOf(first);
    for (int month = first; month <= 9999 * 12; month += step) {
        AddTick(axis, high = dayOf(month));
        if (high >= end)
            return;
    }
}

void AxisScale::AddMinorTicks(int divisions)
{
    for (std::size_t i = 1; i < major.size(); ++i) {
        double const from = major[i - 1].place, to = major[i].place;
        // Five divisions put four ticks between two major ones. They are even in place, so on a
        // logarithmic axis not in value.
        for (int part = 1; part < divisions; ++part)
            minor.push_back({ from + (to - from) * part / divisions, {} });
    }
}

double AxisScale::Straight(double value) const
{
    // Raising the value to `low` keeps zero and negative numbers away from the logarithm and puts
    // them on the edge.
    return isLogarithmic ? std::log(std::max(value, low)) : value;
}

double AxisScale::PlaceOf(double value) const
{
    double const from = Straight(low), to = Straight(high);
    return std::clamp((Straight(value) - from) / (to - from), 0.0, 1.0);
}

// The clamping in PlaceOf puts the origin at 0 if all is positive and at 1 if all is negative, so
// that bars then hang from the top.
double AxisScale::Origin() const { return isLogarithmic || isDate ? 0 : PlaceOf(0); }
