/*
 * Judges from samples how a column writes its dates, and reads and writes dates that way.
 * FormOfStoredDates yields a form that ReadStoredDate and StoredDate can be given. A new date also
 * follows the text it replaces, in the sign before its time, its seconds, decimals and "Z".
 */
#include "platform/values/StoredDates.h"

#include "platform/values/TypingFormats.h"

#include <algorithm>
#include <cctype>
#include <map>

namespace {

constexpr std::size_t lengthOfDay = 10; // "2002-01-31"

bool HasYearFirst(std::string_view text) { return text.find('-') == 4; }

bool IsWritten(std::string_view text, std::string_view form)
{
    if (form.empty())
        return HasYearFirst(text);
    auto const sign = form.find_first_of("/.-"); // behind as many digits, or fewer
    // The sign may come earlier, as in "1/31/2002", but not later, so "2002-01-31" is not
    // "dd-mm-yyyy". Reading the date then tells days from months: "12/31/2002" has no month 31.
    return text.find(form[sign]) <= sign && ReadTypedDate(text, DateTimeKind::DateAndTime, form);
}

// "T12:30:15Z" of a day with a time, or a time alone. Empty: there is none.
std::string_view TimeIn(std::string_view text)
{
    auto const hour = std::min(text.find(':'), text.size());
    // The last character before the hour that is no digit begins the result. "12:30" alone has
    // none and is returned whole.
    auto const sign = text.substr(0, hour).find_last_not_of("0123456789");
    return hour == text.size() ? std::string_view() : text.substr(sign == text.npos ? 0 : sign);
}

// With the sign before it, seconds, thousandths and what follows as they stand there.
std::string TimeLike(std::string_view like, TimeOfDay time)
{
    auto const decimalsOf = [](std::string_view text) {
        auto const point = std::min(text.find('.'), text.size());
        return std::min(text.find_first_not_of("0123456789", point + 1), text.size()) - point;
    };
    // The longer fraction counts, so that the new time loses nothing. After "T12:30:15Z", 18:05
    // becomes "T18:05:00Z"; after " 09:30", 18:05:07 becomes " 18:05:07".
    auto const decimals = std::max(decimalsOf(like), decimalsOf(PlainText({ {}, time }))); // and the point
    bool const hasSeconds = decimals > 0 || time.second > 0 || std::ranges::count(like, ':') > 1;
    bool const hasHalf = like.find_first_of("mM") != like.npos;
    auto const format = std::string("hh:mm") + (hasSeconds ? ":ss" : "")
        + (decimals > 0 ? '.' + std::string(decimals - 1, 'f') : "") + (hasHalf ? " am/pm" : "");
    return std::string(like.substr(0, like.find_first_of("0123456789")))
        + vmFormatDateTime({ {}, time }, format) + (like.ends_with('Z') ? "Z" : "");
}

// "(0) 0-0" for "(555) 123-4567", and "0-0-0a0:0:0a" for "2002-01-31T12:30:15Z".
std::string SignsOf(std::string_view text)
{
    std::string signs;
    for (unsigned char const each : text) {
        char const kind = std::isdigit(each) ? '0' : std::isalpha(each) ? 'a' : static_cast<char>(each);
        if (!signs.ends_with(kind) || !std::isalnum(each))
            signs += kind;
    }
    return signs;
}

std::optional<DateTime> ReadWithYearFirst(std::string_view text, DateTimeKind kind)
{
    // What fails here is tried again without "T" and "Z", and with a time even where just a date
    // was asked for.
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
    // The first of equals wins: "" when nothing matches, and month first for "01/02/2002" alone.
    // One "31/01/2002" beside it tips the choice to "dd/mm/yyyy".
    auto const most = std::ranges::max(forms, {}, [&](std::string_view form) {
        return std::ranges::count_if(texts, [&](std::string_view text) { return IsWritten(text, form); });
    });
    return std::string(most);
}

std::string TypicalText(std::span<std::string const> texts)
{
    std::map<std::string, int> forms;
    std::string typical;
    int most = 0;
    // Among forms with equal counts the later text wins. Without texts the result is empty.
    for (auto const& text : texts)
        if (int const count = ++forms[SignsOf(text)]; count >= most) {
            most = count;
            typical = text;
        }
    return typical;
}

std::optional<DateTime> ReadStoredDate(std::string_view text, DateTimeKind kind, std::string_view form)
{
    // A text with its year first is read as such even in a column of another form.
    auto value = form.empty() || kind == DateTimeKind::Time || HasYearFirst(text)
        ? ReadWithYearFirst(text, kind)
        : ReadTypedDate(text, DateTimeKind::DateAndTime, form);
    // Midnight is dropped from a mere date, but another time stays for the caller to see.
    if (value && kind == DateTimeKind::Date && value->time == TimeOfDay {})
        value->time.reset();
    return value;
}

std::string StoredDate(DateTime const& date, std::string_view former, std::string_view form)
{
    auto const kind = date.date ? DateTimeKind::DateAndTime : DateTimeKind::Time;
    // A former text that cannot be read is no model for the new one.
    auto const like = ReadStoredDate(former, kind, form) ? former : std::string_view();
    auto const time = date.time.value_or(TimeOfDay {});
    auto text = !date.date                   ? std::string()
        : form.empty() || HasYearFirst(like) ? PlainText({ date.date, {} })
                                             : vmFormatDateTime(date, form);
    // If the former text had a time, the new one gets a time even at midnight.
    if (auto const written = TimeIn(like); !written.empty())
        text += TimeLike(written, time);
    else if (!date.date || time != TimeOfDay {}) // midnight is no time
        text += TimeLike(date.date ? " 00:00:00" : "00:00:00", time);
    return text;
}
