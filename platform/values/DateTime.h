#pragma once

#include <compare>
#include <optional>

struct CalendarDate {
    int year = 1900, month = 1, day = 1;
    friend auto operator<=>(CalendarDate const&, CalendarDate const&) = default;
};

struct TimeOfDay {
    int hour = 0, minute = 0, second = 0, microsecond = 0;
    friend auto operator<=>(TimeOfDay const&, TimeOfDay const&) = default;
};

// A date, a time or both.
struct DateTime {
    std::optional<CalendarDate> date;
    std::optional<TimeOfDay> time;
    friend bool operator==(DateTime const&, DateTime const&) = default;
};

bool IsValid(CalendarDate);
bool IsValid(TimeOfDay);

DateTime vmGetDateTimeText(); // now
void SetClock(DateTime (*)()); // for tests; null: the machine's clock again
