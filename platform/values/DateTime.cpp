/*
 * Checks dates and times against their ranges and gives the current local time, unless a clock for
 * tests has been set in its place.
 */
#include "platform/values/DateTime.h"

#include <chrono>
#include <ctime>

namespace {
DateTime (*clockOfTests)() = nullptr;
}

bool IsValid(CalendarDate date)
{
    using namespace std::chrono;
    // The calendar check knows the length of each month: 29 February passes in 2024 and fails in
    // 2023.
    return date.year >= 1 && date.year <= 9999 && date.month >= 1 && date.month <= 12 && date.day >= 1
        && year_month_day { year(date.year), month(unsigned(date.month)), day(unsigned(date.day)) }.ok();
}

bool IsValid(TimeOfDay time)
{
    auto const below = [](int number, int limit) { return number >= 0 && number < limit; };
    return below(time.hour, 24) && below(time.minute, 60) && below(time.second, 60)
        && below(time.microsecond, 1'000'000);
}

DateTime vmGetDateTimeText()
{
    if (clockOfTests)
        return clockOfTests();
    std::timespec now {};
    std::timespec_get(&now, TIME_UTC);
    std::tm local {};
    tzset(); // or it stays the time zone of the start
    localtime_r(&now.tv_sec, &local);
    // tm counts years from 1900 and months from 0; nanoseconds are cut to microseconds, so 1999
    // becomes 1.
    return { CalendarDate { local.tm_year + 1900, local.tm_mon + 1, local.tm_mday },
        TimeOfDay { local.tm_hour, local.tm_min, local.tm_sec, static_cast<int>(now.tv_nsec / 1000) } };
}

void SetClock(DateTime (*clock)()) { clockOfTests = clock; }
