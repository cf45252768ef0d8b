#pragma once

#include "platform/drawing/Fonts.h"
#include "platform/values/Colours.h"
#include "platform/values/DateTime.h"

#include <string>
#include <utility>
#include <vector>

// All that the properties of a graph say. Enumerated values are their numbers.

struct GraphTextBlock {
    Colour textColor = WindowTextColour, backColor = TransparentColour;
    int fillPattern = 0;
    bool autoSize = true;
    int alignment = 0; // 0 left, 1 center, 2 right
    LogFont font { .height = -11, // in pixels
        .charSet = 1,
        .pitchAndFamily = VARIABLE_PITCH | FF_SWISS,
        .face = "Liberation Sans" };
    std::string format, displayExpression;

    friend bool operator==(GraphTextBlock const&, GraphTextBlock const&) = default;
};

struct GraphAxisBlock {
    std::string label;
    bool autoScale = true;
    double minimum = 0, maximum = 0;
    DateTime minimumDate, maximumDate; // the same on an axis of dates
    double roundTo = 0;
    int roundToUnit = 0;
    int majorDivisions = 0, minorDivisions = 0; // 0: as many as look good
    int scaleValue = 0, scaleType = 0;
    int frame = 0, primaryLine = 0, secondaryLine = 5, majorGridLine = 5, minorGridLine = 5, dropLines = 5,
        originLine = 0;
    int majorTic = 2, minorTic = 0;
    bool shadeBackEdge = false;
    int dataType = 0;
    int everyNLabels = 0; // 0: as many as fit
    GraphTextBlock texts, labelText { .alignment = 1 };

    friend bool operator==(GraphAxisBlock const&, GraphAxisBlock const&) = default;
};

enum class GraphAxis { series, category, values };
enum class GraphText {
    title = 1,
    seriesLabel,
    categoryLabel,
    valuesLabel,
    seriesTexts,
    categoryTexts,
    valuesTexts,
    legend,
    pie
};

struct GraphRecord {
    int graphType = 6;
    std::string title;
    Colour textColor = WindowTextColour, backColor = WindowBackgroundColour, shadeColor = 8421504;
    int overlapPercent = 0, spacing = 100; // in percent of a bar
    int elevation = 15, rotation = 15, perspective = 0, depth = 100;
    int legend = 4; // 0 none, 1 left, 2 right, 3 top, 4 bottom
    int seriesSort = 1, categorySort = 1; // 0 unsorted, 1 ascending, 2 descending, 3 as the developer sorts
    bool focusRectangle = false;
    std::vector<GraphAxisBlock> axes { 3 };
    std::vector<GraphTextBlock> texts { 3 }; // title, legend and labels of a pie

    GraphAxisBlock& Axis(GraphAxis axis) { return axes[static_cast<std::size_t>(axis)]; }
    GraphAxisBlock const& Axis(GraphAxis axis) const { return axes[static_cast<std::size_t>(axis)]; }
    GraphTextBlock const& Text(GraphText text) const
    {
        using enum GraphText;
        int const number = static_cast<int>(text);
        if (text == title || text == legend || text == pie)
            return texts[text == title ? 0 : text == legend ? 1 : 2];
        bool const isLabel = number < static_cast<int>(seriesTexts);
        auto const& axis
            = axes[static_cast<std::size_t>(number - static_cast<int>(isLabel ? seriesLabel : seriesTexts))];
        return isLabel ? axis.labelText : axis.texts;
    }
    GraphTextBlock& Text(GraphText text)
    {
        return const_cast<GraphTextBlock&>(std::as_const(*this).Text(text));
    }

    friend bool operator==(GraphRecord const&, GraphRecord const&) = default;
};
