#pragma once

#include "platform/windows/Types.h"

#include <string>
#include <string_view>

// One attribute in source text, such as "Series.DispAttr.TextColor=255". Graphs and the client area of an MDI
// frame write theirs with these; a default value writes nothing unless `always` is set.
struct AttributeLine {
    std::string& text; // takes the line
    std::string_view name; // with its type where the line declares it: "long BackColor"
    std::string_view prefix = {};
    bool always = false;
};

void FormatColorAttribute(AttributeLine const&, Colour);
void FormatFillPattern(AttributeLine const&, int pattern);
void FormatBoolean(AttributeLine const&, bool value, bool defaultValue);
void FormatCharSet(AttributeLine const&, int charSet);
void FormatFontFamily(AttributeLine const&, int pitchAndFamily);
void FormatPitch(AttributeLine const&, int pitchAndFamily);
void FormatInteger(AttributeLine const&, int);
void FormatQuotedString(AttributeLine const&, std::string_view);
void FormatAlignment(AttributeLine const&, int alignment, int defaultAlignment = 0); // left, centre, right
