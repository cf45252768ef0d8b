#include "platform/values/StoredDates.h"

#include "platform/values/TypingFormats.h"

#include <algorithm>

namespace {

constexpr std::size_t lengthOfDay = 10; // "2002-01-31"

bool HasYearFirst(std::string_view text) { return text.find('-') == 4; }

bool IsWritten(std::string_view text, std::string_view form)
{
    if (form.empty())
        return HasYearFirst(text);
    auto const sign = form.find_first_of("/.-"); // behind as many digits, or fewer
    return text.find(form[sign]) <= sign && ReadTypedDate(text, DateTimeKind::DateAndTime, form);
}

std::optional<DateTime> ReadWithYearFirst(std::string_view text, DateTimeKind kind)
{
    if (auto const value = vmParseDateTime(text, kind); value || kind == DateTimeKind::Time)
        return value;
    std::string plain(text.substr(0, text.size() - text.ends_with('Z')));
    if (plain.size() > lengthOfDay && plain[lengthOfDay] == 'T')
        plain[lengthOfDay] = ' ';
    return vmParseDateTime(plain, DateTimeKind::DateAndTime);
}

}

std::string FormOfStoredDates(std::span<std::string const> texts)
{
    constexpr std::string_view forms[]
        = { "", "mm/dd/yyyy", "dd/mm/yyyy", "dd.mm.yyyy", "dd-mm-yyyy", "yyyy/mm/dd" };
    auto const most = std::ranges::max(forms, {}, [&](std::string_view form) {
        return std::ranges::count_if(texts, [&](std::string_view text) { return IsWritten(text, form); });
    });
    return std::string(most);
}

std::string TypicalStoredDate(std::span<std::string const> texts, std::string_view form)
{
    std::string day, moment;
    int more = 0; // with a time than without
    for (auto const& text : texts)
        if (auto const date = ReadStoredDate(text, DateTimeKind::DateAndTime, form)) {
            (date->time ? moment : day) = text;
            more += date->time ? 1 : -1;
        }
    return more > 0 ? moment : day;
}

std::optional<DateTime> ReadStoredDate(std::string_view text, DateTimeKind kind, std::string_view form)
{
    auto value = form.empty() || kind == DateTimeKind::Time || HasYearFirst(text)
        ? ReadWithYearFirst(text, kind)
        : ReadTypedDate(text, DateTimeKind::DateAndTime, form);
    if (value && kind == DateTimeKind::Date && value->time == TimeOfDay {})
        value->time.reset();
    return value;
}

std::string StoredDate(DateTime const& date, std::string_view former, std::string_view form)
{
    auto written = date;
    auto const before = ReadStoredDate(former, DateTimeKind::DateAndTime, form);
    if (date.date && before && date.time.value_or(TimeOfDay {}) == TimeOfDay {}) // midnight is no time
        written.time = before->time ? std::optional(TimeOfDay {}) : std::nullopt;
    if (date.date && !form.empty() && !HasYearFirst(former))
        return vmFormatDateTime(written, std::string(form) + (written.time ? " hh:mm:ss" : ""));
    auto text = PlainText(written);
    if (!date.date || !before || !before->time)
        return text;
    text[lengthOfDay] = former[lengthOfDay];
    return former.ends_with('Z') ? text + 'Z' : text;
}
