#include "platform/values/DateMask.h"

#include "platform/CodePage.h"
#include "platform/values/Formats.h"
#include "platform/values/TypingFormats.h"

#include <algorithm>
#include <cctype>
#include <cmath>
#include <limits>

namespace {

int YearOrDay(std::string const& digits) // 0: it is neither
{
    auto const number = ParseInteger(digits.substr(0, 4));
    return number.whole ? static_cast<int>(number.value) : 0;
}

bool AreSame(DateTime const& a, DateTime const& b) // midnight is no time
{
    return a.date == b.date && a.time.value_or(TimeOfDay {}) == b.time.value_or(TimeOfDay {});
}

}

DateMask::DateMask(InputMask const& mask)
    : TextMask(PlacesIn(mask.type, FullForm(mask)))
    , kind(KindOfDate(mask.type))
    , form(FullForm(mask))
    , range(mask.range)
    , increment(static_cast<int>(std::fmin(std::fmax(mask.increment, 1), 1000)))
{
}

std::vector<TextMask::Place> DateMask::PlacesIn(MaskType type, std::string_view mask)
{
    std::vector<Place> found;
    char former = type == MaskType::time ? 'h' : 0; // minutes follow hours
    for (std::size_t begin = 0, end = 0; begin < mask.size(); begin = end) {
        end = std::min(mask.find_first_not_of(mask[begin], begin), mask.size());
        if (constexpr std::string_view half = "am/pm"; sameName(mask.substr(begin, half.size()), half)) {
            found.insert(found.end(), 2, { Takes::upper, ' ', 'a' });
            end = begin + half.size();
            continue;
        }
        char part = static_cast<char>(std::tolower(static_cast<unsigned char>(mask[begin])));
        if (std::string_view("dmyjhsf").find(part) == std::string_view::npos) {
            found.insert(found.end(), end - begin, { Takes::nothing, mask[begin] });
            continue;
        }
        bool const isName = part == 'm' && end - begin > 2;
        part = part == 'm' && former == 'h' ? 'n' : part;
        found.insert(found.end(), end - begin,
            isName ? Place { Takes::alphanumeric, ' ', 'M' } : Place { Takes::digit, ' ', part });
        former = part;
    }
    return found;
}

// "3.4.1999" may be meant the other way round where the month comes first.
bool DateMask::KeepsPoint(std::size_t at) const
{
    auto const month
        = std::ranges::find_if(places, [](Place const& place) { return std::tolower(place.part) == 'm'; });
    auto const day = std::ranges::find(places, 'd', &Place::part);
    return day != places.end() && month < day && at > 0 && at < places.size() && places[at].IsSign()
        && std::string_view("mMd").find(places[at - 1].part) != std::string_view::npos;
}

bool DateMask::HasPoints(std::string_view text) const
{
    std::string withOwnSigns(text);
    for (std::size_t i = 0; i < text.size(); ++i)
        if (text[i] == '.' && KeepsPoint(i))
            withOwnSigns[i] = places[i].blank;
    return withOwnSigns != text && HasShape(withOwnSigns);
}

std::string DateMask::Shown(std::string_view value) const
{
    auto const fitted = HasPoints(value) ? std::string(value) : TextMask::Shown(value);
    auto const date = fitted == Blank() ? std::nullopt : DateIn(fitted);
    auto const whole = date ? TextOf(*date) : std::string();
    return date && HasShape(whole) ? whole : fitted;
}

std::string DateMask::TextOf(DateTime const& date) const { return vmFormatDateTime(date, form); }

DateMask::Parts DateMask::PartsIn(std::string_view text) const
{
    Parts parts;
    for (std::size_t i = 0; i < places.size(); ++i)
        if (!places[i].IsSign()) // "  5" are thousandths
            parts[places[i].part] += places[i].part == 'f' && text[i] == ' ' ? '0' : text[i];
    for (auto& [letter, part] : parts) // a blank between two digits stays, and makes no number of them
        part = std::string(Trimmed(part));
    if (auto const name = parts.find('M'); name != parts.end()) {
        int const named = MonthNamed(name->second.substr(0, 3));
        parts['m'] = named ? std::to_string(named) : name->second; // it may have been typed as a number
    }
    if (auto const half = parts.find('a'); half != parts.end() && half->second.size() == 1)
        half->second += 'M';
    return parts;
}

// What they lack is taken from the former date. A day of the year gets its month.
static void CompleteDay(std::map<char, std::string>& parts, DateTime const& former)
{
    if (former.date)
        parts.try_emplace('y', vmFormatDateTime(former, "yyyy"));
    if (parts.contains('j')) {
        int const year = FullYear(YearOrDay(parts['y']), parts['y'].size());
        auto const day = DateOnDay(year, YearOrDay(parts['j'])).value_or(CalendarDate { 0, 0, 0 });
        parts['m'] = std::to_string(day.month);
        parts['d'] = std::to_string(day.day);
    } else if (former.date) {
        parts.try_emplace('m', std::to_string(former.date->month));
        parts.try_emplace('d', std::to_string(former.date->day));
    }
}

std::optional<DateTime> DateMask::DateIn(std::string_view text, DateTime const& former) const
{
    if (HasPoints(text)) {
        auto read = ReadTypedDate(text, kind, form);
        if (read && !read->time)
            read->time = former.time;
        return read;
    }
    if (!HasShape(text))
        return {};
    auto parts = PartsIn(text);
    if (auto const& half = parts['a']; !half.empty() && half != "AM" && half != "PM")
        return {};
    auto const hasAny = [&](std::string_view letters) {
        return std::ranges::any_of(letters, [&](char letter) { return parts.contains(letter); });
    };
    bool const hasDate = hasAny("dmyj"), hasTime = hasAny("hnsf");
    if (hasDate)
        CompleteDay(parts, former);
    auto const number = [&](char part) { return parts[part].empty() ? std::string("0") : parts[part]; };
    std::string const date = number('m') + '/' + number('d') + '/' + number('y');
    std::string const time
        = number('h') + ':' + number('n') + ':' + number('s') + '.' + number('f') + parts['a'];
    auto read = hasDate && hasTime ? ReadTypedDate(date + ' ' + time, DateTimeKind::DateAndTime, "mm/dd/yyyy")
        : hasDate                  ? ReadTypedDate(date, DateTimeKind::Date, "mm/dd/yyyy")
                                   : ReadTypedDate(time, DateTimeKind::Time, {});
    if (read && !hasDate)
        read->date = former.date;
    else if (read && !hasTime)
        read->time = former.time;
    return read;
}

// Behind "1" of a month a sign leads to the day. What stood there goes.
std::optional<MaskedText> DateMask::PassSign(MaskedText now, char typed) const
{
    char const part = now.caret > 0 && now.caret < places.size() ? places[now.caret - 1].part : '\0';
    if (!part || std::isalnum(static_cast<unsigned char>(typed)))
        return {};
    for (; now.caret < places.size() && places[now.caret].part == part; ++now.caret)
        now.text[now.caret] = ' ';
    if (now.caret < places.size())
        now.text[now.caret] = typed == '.' && KeepsPoint(now.caret) ? typed : places[now.caret].blank;
    return MaskedText { now.text, NextOpen(now.caret), true };
}

// "9:30 pm" where the mask has hours up to 23.
std::optional<MaskedText> DateMask::TypeHalf(MaskedText now, char typed) const
{
    constexpr std::size_t digits = 2;
    auto const hour = static_cast<std::size_t>(std::ranges::find(places, 'h', &Place::part) - places.begin());
    char const letter = static_cast<char>(std::tolower(static_cast<unsigned char>(typed)));
    if (now.caret <= hour || std::ranges::count(places, 'a', &Place::part) > 0)
        return {};
    if (letter == ' ' || letter == 'm')
        return now;
    auto const read = ParseInteger(Trimmed(now.text.substr(hour, digits)));
    if ((letter != 'a' && letter != 'p') || !read.whole || read.value < 1 || read.value > 12)
        return {};
    DateTime const time { {}, TimeOfDay { static_cast<int>(read.value) % 12 + (letter == 'p' ? 12 : 0) } };
    now.text.replace(hour, digits, vmFormatDateTime(time, "hh"));
    now.caret = std::max(now.caret, hour + digits);
    return now;
}

std::optional<MaskedText> DateMask::Type(MaskedText now, char typed) const
{
    if (auto const passed = PassSign(now, typed))
        return passed;
    auto const taken = TextMask::Type(now, typed);
    return taken ? taken : TypeHalf(std::move(now), typed);
}

std::optional<MaskedText> DateMask::Paste(MaskedText now, std::string_view pasted) const
{
    auto const date = ReadTypedDate(pasted, kind, form);
    if (auto const whole = date ? TextOf(*date) : std::string();
        date && AreSame(DateIn(whole).value_or(DateTime {}), *date))
        return MaskedText { whole, whole.size() };
    return TextMask::Paste(std::move(now), pasted);
}

MaskedText DateMask::SpinPart(MaskedText now, int steps) const
{
    constexpr struct {
        char part;
        int least, most;
    } parts[]
        = { { 'd', 1, 31 }, { 'm', 1, 12 }, { 'j', 1, 366 }, { 'h', 0, 23 }, { 'n', 0, 59 }, { 's', 0, 59 } };
    auto begin = std::min(now.caret, places.size());
    if (begin > 0 && (begin == places.size() || !places[begin].part))
        --begin; // right behind it counts
    char const part = begin < places.size() ? places[begin].part : '\0';
    if (!part || places[begin].takes != Takes::digit)
        return now;
    while (begin > 0 && places[begin - 1].part == part)
        --begin;
    auto end = begin;
    while (end < places.size() && places[end].part == part)
        ++end;
    auto const* const known = std::ranges::find(parts, part, [](auto const& row) { return row.part; });
    int const most = known == std::end(parts) ? std::numeric_limits<int>::max() : known->most;
    int const least = known == std::end(parts) ? 0 : known->least;
    auto typed = now.text.substr(begin, end - begin);
    std::erase(typed, ' ');
    auto const shown = std::min<std::int64_t>(ParseInteger(typed).value, most);
    auto const digits = std::to_string(std::clamp<std::int64_t>(shown + steps, least, most));
    if (digits.size() <= end - begin)
        now.text.replace(begin, end - begin, std::string(end - begin - digits.size(), '0') + digits);
    return { now.text, begin };
}

// A limit may be a day alone, or, as the mask, only a part of one.
std::string DateMask::InRange(std::string const& text) const
{
    DateTime const first { CalendarDate {}, {} };
    auto const date = DateIn(text, first);
    auto const [least, most] = EndsOfRange(range);
    for (auto const& [end, isMost] : { std::pair(least, false), std::pair(most, true) }) {
        auto limit = ReadTypedDate(end, kind, form);
        if (!limit && !end.empty())
            limit = DateIn(TextMask::Shown(end), first);
        if (!date || !limit)
            continue;
        std::pair const now(limit->date ? date->date : std::nullopt, limit->time ? date->time : std::nullopt);
        std::pair const last(limit->date, limit->time);
        if (isMost ? now > last : now < last)
            return TextOf({ limit->date, limit->time ? limit->time : date->time });
    }
    return text;
}

MaskedText DateMask::Spin(MaskedText now, int steps) const
{
    now.text = Shown(now.text);
    bool const wasDay = DateIn(now.text).has_value();
    auto spun = SpinPart(std::move(now), steps * increment);
    auto const day = static_cast<std::size_t>(std::ranges::find_if(places, [](Place const& place) {
        return place.part == 'd' || place.part == 'j';
    }) - places.begin());
    for (int tooLong = 0; wasDay && tooLong < 3 && !DateIn(spun.text); ++tooLong) // a shorter month or year
        spun.text = SpinPart({ spun.text, day }, -1).text;
    spun.text = InRange(spun.text);
    return spun;
}
