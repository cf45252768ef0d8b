#pragma once

#include "platform/runtime/DateTime.h"

#include <concepts>
#include <cstdint>
#include <initializer_list>
#include <string>
#include <string_view>
#include <variant>

// Display formats: "[GENERAL]", "#,##0.00", "yyyy-mm-dd hh:mm:ss.ffffff", "@@@-@@". None depends on the
// locale.
std::string vmFormatNumber(double, std::string_view format);
std::string vmFormatLongLong(std::int64_t, std::string_view format);
std::string vmFormatString(std::string_view, std::string_view format);
std::string vmFormatDateTime(DateTime const&, std::string_view format);

enum class DateTimeKind { DateAndTime = 1, Date = 2, Time = 3 };
[[nodiscard]] std::optional<DateTime> vmParseDateTime(std::string_view, DateTimeKind);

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
std::string formatText(std::string_view format, auto const&... arguments)
{
    return FormatArguments(format, { FormatArgument(arguments)... });
}
