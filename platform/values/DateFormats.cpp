#include "platform/values/DateFormats.h"

#include "platform/CodePage.h"
#include "platform/values/Formats.h"

#include <algorithm>
#include <array>
#include <charconv>
#include <chrono>
#include <span>
#include <utility>

namespace {
constexpr std::array<std::string_view, 12> months { "January", "February", "March", "April", "May", "June",
    "July", "August", "September", "October", "November", "December" };
constexpr std::array<std::string_view, 7> weekdays { "Sunday", "Monday", "Tuesday", "Wednesday", "Thursday",
    "Friday", "Saturday" };

std::chrono::sys_days DaysOf(CalendarDate date)
{
    return std::chrono::year(date.year) / date.month / date.day;
}

int DayOfYear(CalendarDate date)
{
    return static_cast<int>((DaysOf(date) - DaysOf({ date.year, 1, 1 })).count()) + 1;
}

std::string Padded(int number, std::size_t width)
{
    auto const digits = std::to_string(number);
    return std::string(width - std::min(width, digits.size()), '0') + digits;
}

// The place of the name that begins so.
std::optional<std::size_t> FindName(
    std::span<std::string_view const> names, std::string_view beginning, std::size_t fewest = 3)
{
    auto const found = std::ranges::find_if(
        names, [&](std::string_view name) { return SameName(name.substr(0, beginning.size()), beginning); });
    return beginning.size() < fewest || found == names.end()
        ? std::nullopt
        : std::optional(static_cast<std::size_t>(found - names.begin()));
}

std::string NumberOrName(int number, std::size_t width, std::string_view name)
{
    if (width <= 2)
        return Padded(number, width);
    return std::string(width == 3 ? name.substr(0, 3) : name);
}

// Writes one value after a format, letter by letter.
class DateWriter {
public:
    DateWriter(DateTime const& value, std::string_view displayFormat)
        : date(value.date.value_or(CalendarDate {}))
        , time(value.time.value_or(TimeOfDay {}))
        , format(LowerName(displayFormat))
        , twelveHours(format.find("am/pm") != std::string::npos)
    {
    }

    std::string Write()
    {
        while (at < format.size())
            result += Next();
        return result;
    }

private:
    std::string Next()
    {
        auto const letter = format[at];
        if (letter == '[')
            return Named();
        if (format.compare(at, 5, "am/pm") == 0) {
            at += 5;
            return time.hour < 12 ? "AM" : "PM";
        }
        auto const part = format.substr(at, EndOfFormatPart(format, at) - at);
        at += part.size();
        return Field(part);
    }

    std::string Named()
    {
        auto const end = std::min(format.find(']', at), format.size());
        auto const name = format.substr(at + 1, end - at - 1);
        at = std::min(end + 1, format.size());
        if (name == "general" || name == "shortdate" || name == "date")
            return vmFormatDateTime({ date, time }, shortDate);
        return name == "time" ? vmFormatDateTime({ date, time }, shortTime) : "";
    }

    std::string Field(std::string const& part)
    {
        auto const letter = part.front();
        auto const width = part.size();
        bool const isField = std::string_view("ymdjhsf").find(letter) != std::string_view::npos;
        auto const before = std::exchange(lastField, isField ? letter : lastField);
        switch (letter) {
        case 'y':
            return width > 2 ? Padded(date.year, 4) : Padded(date.year % 100, 2);
        case 'm':
            if (before == 'h' || format.substr(at, 2) == ":s")
                return Padded(time.minute, width);
            return NumberOrName(date.month, width, months.at(static_cast<std::size_t>(date.month - 1)));
        case 'd':
            return NumberOrName(
                date.day, width, weekdays.at(std::chrono::weekday(DaysOf(date)).c_encoding()));
        case 'j':
            return Padded(DayOfYear(date), width);
        case 'h':
            return Padded(twelveHours ? (time.hour + 11) % 12 + 1 : time.hour, width);
        case 's':
            return Padded(time.second, width);
        case 'f':
            return Padded(time.microsecond, 6).substr(0, width);
        default:
            return part;
        }
    }

    CalendarDate date;
    TimeOfDay time;
    std::string format;
    bool twelveHours;
    char lastField = 0;
    std::size_t at = 0;
    std::string result;
};

// Reads numbers with single separators between them.
class NumberReader {
public:
    explicit NumberReader(std::string_view source)
        : text(source)
    {
    }

    bool Number(int& number, std::size_t digits)
    {
        auto const length = std::min(text.find_first_not_of("0123456789"), text.size());
        if (length == 0 || length > digits)
            return false;
        std::from_chars(text.data(), text.data() + length, number);
        text.remove_prefix(length);
        return true;
    }
    bool Separator(std::string_view allowed)
    {
        if (text.empty() || allowed.find(text.front()) == std::string_view::npos)
            return false;
        text.remove_prefix(1);
        return true;
    }
    std::size_t Left() const { return text.size(); }

private:
    std::string_view text;
};

std::optional<CalendarDate> ParseDate(std::string_view text)
{
    CalendarDate date;
    NumberReader reader(text);
    bool const yearFirst = text.find('-') != std::string_view::npos;
    std::string_view const separator = yearFirst ? "-" : "/";
    auto const year = [&] {
        auto const left = reader.Left();
        auto const read = reader.Number(date.year, 4);
        date.year = FullYear(date.year, left - reader.Left());
        return read;
    };
    bool const read = (!yearFirst || (year() && reader.Separator(separator))) && reader.Number(date.month, 2)
        && reader.Separator(separator) && reader.Number(date.day, 2)
        && (yearFirst || (reader.Separator(separator) && year())) && reader.Left() == 0;
    return read && IsValid(date) ? std::optional(date) : std::nullopt;
}

std::optional<TimeOfDay> ParseTime(std::string_view text)
{
    TimeOfDay time;
    NumberReader reader(text);
    if (!reader.Number(time.hour, 2) || !reader.Separator(":") || !reader.Number(time.minute, 2))
        return {};
    if (reader.Left() > 0 && (!reader.Separator(":") || !reader.Number(time.second, 2)))
        return {};
    if (reader.Left() > 0) {
        if (!reader.Separator(".:"))
            return {};
        auto const digits = reader.Left();
        if (!reader.Number(time.microsecond, 6))
            return {};
        for (auto missing = digits; missing < 6; ++missing)
            time.microsecond *= 10;
    }
    return reader.Left() == 0 && IsValid(time) ? std::optional(time) : std::nullopt;
}

}

std::string vmFormatDateTime(DateTime const& value, std::string_view format)
{
    return DateWriter(value, format).Write();
}

std::string PlainText(DateTime const& value)
{
    auto text = vmFormatDateTime(value,
        !value.time       ? "yyyy-mm-dd"
            : !value.date ? "hh:mm:ss.ffffff"
                          : "yyyy-mm-dd hh:mm:ss.ffffff");
    if (value.time) // whole seconds have no point
        text.erase(text.find_last_not_of('0') + 1);
    if (text.ends_with('.'))
        text.pop_back();
    return text;
}

std::optional<DateTime> vmParseDateTime(std::string_view source, DateTimeKind kind)
{
    auto const text = Trimmed(source);
    DateTime value;
    if (kind == DateTimeKind::Time) {
        value.time = ParseTime(text);
        return value.time ? std::optional(value) : std::nullopt;
    }
    auto const blank = kind == DateTimeKind::Date ? std::string_view::npos : text.find(' ');
    value.date = ParseDate(text.substr(0, blank));
    if (blank != std::string_view::npos)
        value.time = ParseTime(Trimmed(text.substr(blank)));
    bool const whole = value.date && (value.time || blank == std::string_view::npos);
    return whole ? std::optional(value) : std::nullopt;
}

std::size_t EndOfFormatPart(std::string_view format, std::size_t begin)
{
    auto const length = CharacterLength(format, begin);
    return length > 1 ? begin + length
                      : std::min(format.find_first_not_of(format[begin], begin), format.size());
}

std::optional<DateTimeKind> KindOfDateFormat(std::string_view format)
{
    auto const written = LowerName(format);
    bool hasDate = false, hasTime = false;
    for (std::string_view rest = written; !rest.empty();) {
        std::size_t taken = 1;
        if (rest.front() == '[') {
            taken = std::min(rest.find(']'), rest.size() - 1) + 1;
            auto const name = rest.substr(0, taken);
            hasDate |= name == "[date]" || name == "[shortdate]";
            hasTime |= name == "[time]";
            if (name == "[general]")
                return {};
        } else if (rest.starts_with("am/pm")) {
            taken = 5;
        } else if (std::string_view("ymdjhsf /.-:,").find(rest.front()) == std::string_view::npos) {
            return {};
        }
        hasDate |= std::string_view("ydj").find(rest.front()) != std::string_view::npos;
        hasTime |= std::string_view("hs").find(rest.front()) != std::string_view::npos;
        rest.remove_prefix(taken);
    }
    return hasDate && hasTime ? std::optional(DateTimeKind::DateAndTime)
        : hasDate             ? std::optional(DateTimeKind::Date)
        : hasTime             ? std::optional(DateTimeKind::Time)
                              : std::nullopt;
}

int MonthNamed(std::string_view word)
{
    auto const month = FindName(months, word);
    return month ? static_cast<int>(*month) + 1 : 0;
}

bool IsWeekday(std::string_view word) { return FindName(weekdays, word).has_value(); }

bool IsNameBegun(std::string_view beginning)
{
    return FindName(months, beginning, 1) || FindName(weekdays, beginning, 1);
}

std::optional<CalendarDate> DateOnDay(int year, int day)
{
    if (!IsValid(CalendarDate { year, 1, 1 }) || day < 1)
        return {};
    std::chrono::year_month_day const date(DaysOf({ year, 1, 1 }) + std::chrono::days(day - 1));
    return int(date.year()) == year ? std::optional(CalendarDate {
               year, static_cast<int>(unsigned(date.month())), static_cast<int>(unsigned(date.day())) })
                                    : std::nullopt;
}

int FullYear(int year, std::size_t digits)
{
    if (digits > 2)
        return year;
    return year < 50 ? 2000 + year : 1900 + year;
}
