#pragma once

#include "platform/values/DateTime.h"

#include <string>
#include <string_view>

// What "[SHORTDATE]", "[DATE]" and "[GENERAL]" mean, and "[TIME]"
inline constexpr char shortDate[] = "mm/dd/yyyy", shortTime[] = "hh:mm:ss";

// "yyyy-mm-dd hh:mm:ss.ffffff", "dd/mmm/yy", "[SHORTDATE] [TIME]". A missing date shows as 1900-01-01, a
// missing time as midnight.
std::string vmFormatDateTime(DateTime const&, std::string_view format);

// "2002-01-31 12:30:15", or the part that there is: as data keep it.
std::string PlainText(DateTime const&);

enum class DateTimeKind { DateAndTime = 1, Date = 2, Time = 3 };
// Reads "2034-01-02", "1/2/34", "1:2:34.5", and a date and a time with a blank between them, or a date alone.
[[nodiscard]] std::optional<DateTime> vmParseDateTime(std::string_view, DateTimeKind);

// A format consists of letters that repeat, as "yyyy", and of signs between them.
std::size_t EndOfFormatPart(std::string_view format, std::size_t begin);
// None: it is a format for numbers or other texts.
std::optional<DateTimeKind> KindOfDateFormat(std::string_view format);

int MonthNamed(std::string_view); // "June" or "jun"; 0: there is none
bool IsWeekday(std::string_view); // "Monday" or "mon"
bool IsNameBegun(std::string_view); // of a month or weekday: "J"
std::optional<CalendarDate> DateOnDay(int year, int day); // the 32nd is 1 February
int FullYear(int year, std::size_t digits); // two digits mean 1950 to 2049
