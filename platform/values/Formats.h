#pragma once

#include "platform/values/DateFormats.h"

#include <concepts>
#include <cstdint>
#include <initializer_list>
#include <string>
#include <string_view>
#include <variant>

// Display formats: "[GENERAL]", "#,##0.00;(#,##0.00)" for numbers, "@@@-@@" for texts; the same in every
// locale. A number in "[GENERAL]" is the shortest text that reads back to the same value.
std::string vmFormatNumber(double, std::string_view format);
double WithoutNoise(double); // 0.3 for 0.1 + 0.2, which has further digits that mean nothing
std::string vmFormatLongLong(std::int64_t, std::string_view format);
std::string vmFormatString(std::string_view, std::string_view format);

// What the beginning of a text says as a number; whole: nothing else stood there. An empty text is 0 and
// whole.
template<class Number>
struct ParsedNumber {
    Number value = 0;
    bool whole = false;
};
ParsedNumber<std::int64_t> ParseInteger(std::string_view); // stops at the limits of 64 bits
ParsedNumber<double> ParseDouble(std::string_view);

struct FormatArgument : std::variant<std::int64_t, std::string_view> {
    FormatArgument(std::integral auto number)
        : variant(static_cast<std::int64_t>(number))
    {
    }
    FormatArgument(std::string_view text)
        : variant(text)
    {
    }
    FormatArgument(std::string const& text)
        : variant(std::string_view(text))
    {
    }
    FormatArgument(char const* text)
        : variant(std::string_view(text))
    {
    }
};
std::string FormatArguments(std::string_view format, std::initializer_list<FormatArgument>);

// Fills in %s %c %i %d %u %ld %lu %0Nd; "%%" is a percent sign, a missing argument is empty.
std::string FormatText(std::string_view format, auto const&... arguments)
{
    return FormatArguments(format, { FormatArgument(arguments)... });
}
