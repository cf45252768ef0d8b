#pragma once

#include "platform/runtime/controls/GraphRecord.h"

enum class Mark { bar, line, area, pie, scatter };
enum class Together { beside, stacked, behind }; // the series of one category
enum class Look { flat, solid, space };

struct GraphType {
    Mark mark = Mark::bar;
    bool lying = false;
    Together together = Together::beside;
    Look look = Look::flat;
};
GraphType const& TypeOf(GraphRecord const&); // columns for a number that is no type

enum GraphDataType { adtDefault, adtText, adtDouble, adtDateTime, adtDate, adtTime };
bool HasPlaces(GraphRecord const&); // categories stand at their numbers or dates, not side by side
