#pragma once

#include "platform/values/DateFormats.h"

#include <functional>

// Dates and numbers as people type them into fields that show them in a format.

// What is typed where a format is shown: numbers only, in the same order, with whole years and seconds.
std::string TypingFormat(std::string_view shown, DateTimeKind);
// In the order of the format, with any signs between the parts, and months by number or name. A year of four
// digits may always come first. None for "3.4.1999" where no points are shown: it may be in March or in
// April.
std::optional<DateTime> ReadTypedDate(std::string_view, DateTimeKind, std::string_view format);
// Why it is none: a sentence.
std::string RefusalOfDate(std::string_view, DateTimeKind, std::string_view format);
// Whether it may become a date or a time when somebody types on.
bool IsDateBegun(std::string_view);

bool ShowsHundredths(std::string_view format); // "12%" for 0.12
// Numbers are typed without a format, but hundredths where it shows them.
std::string TypingNumberFormat(std::string_view shown);
bool HasCommaBehindZero(std::string_view number); // as in "0,125", where nobody parts thousands
// "1065.5" for "1,065.50", "-5" for "(5)" and "5-", and "0.05" for "5 %" or "5" where the format has that
// sign. None when it is no number.
std::optional<std::string> ReadTypedNumber(std::string_view, std::string_view format);
// Why it is none: a sentence, with an example that is taken.
std::string RefusalOfNumber(
    std::string_view, std::string_view format, std::function<bool(std::string const&)> const& isTaken);
