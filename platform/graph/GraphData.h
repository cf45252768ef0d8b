#pragma once

#include "platform/values/DateTime.h"
#include "platform/values/Value.h"

#include <optional>
#include <string>
#include <vector>

struct GraphRecord;

// Dates and times are days since 1970, so that they can be measured like numbers.
double DaysOf(DateTime const&);
DateTime DateOfDays(double);

struct GraphCategory {
    std::string name;
    double place = 0; // instead of the name, on an axis of numbers or dates
};

struct GraphSeries {
    std::string name;
    std::vector<std::optional<double>> values; // one for each category
};

struct GraphData {
    std::vector<GraphCategory> categories;
    std::vector<GraphSeries> series;
};

// The one name in the "DisplayExpression" of a text: what it stands for there.
enum class GraphText;
std::string_view KnownName(GraphRecord const&, GraphText);

// What a text shows by its "DisplayExpression", in which the value has the name `known`. Without one, and
// when it cannot be worked out, the usual text.
struct GraphTextBlock;
std::string ExpressedText(
    GraphTextBlock const&, std::string_view known, Value const&, std::string const& usual);

// As the graph shows them: sorted, summed up or in percent, without what is no number.
GraphData Arranged(GraphData, GraphRecord const&);
