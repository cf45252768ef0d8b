#pragma once

#include "platform/runtime/controls/GraphRecord.h"

struct AxisRange {
    double from = 0, to = 0;
};

struct Tick {
    double place = 0; // between 0 and 1
    std::string text; // empty for a minor one
};

// Leads from values to places on an axis, and knows where round ones lie.
class AxisScale {
public:
    // `most` ticks have room; the axis reaches at least from `least` to `greatest`.
    AxisScale(GraphAxisBlock const&, double least, double greatest, int most);

    double PlaceOf(double value) const; // between 0 and 1, also for what lies outside
    double Origin() const; // where bars begin
    AxisRange GetRange() const { return { low, high }; }
    std::vector<Tick> major, minor;

private:
    void Divide(GraphAxisBlock const&, int parts); // as given, whatever numbers come of it
    void FitNumbers(GraphAxisBlock const&, int most);
    void FitPowers(GraphAxisBlock const&, int most);
    void FitDates(GraphAxisBlock const&, int most);
    void FitDays(GraphAxisBlock const&, double step);
    void FitMonths(GraphAxisBlock const&, int step);
    void AddTick(GraphAxisBlock const&, double value);
    void AddMinorTicks(int divisions);
    double Straight(double value) const; // logarithms for a logarithmic axis

    double low = 0, high = 1;
    bool isLogarithmic = false, isDate = false;
};

// A number or date as the texts of the axis show it.
std::string AxisText(GraphAxisBlock const&, double value);
