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

bool BeginsWithYear(std::string_view text)
{
    constexpr std::string_view digits = "0123456789", signs = "-/.";
    constexpr std::size_t digitsOfYear = 4;
    auto const isSign
        = [&](std::size_t at) { return at < text.size() && signs.find(text[at]) < signs.size(); };
    auto const year = text.find_first_not_of(digits);
    return year == digitsOfYear && isSign(year) && isSign(text.find_first_not_of(digits, year + 1));
}

// "1230" for "12:30".
bool IsBare(std::string_view text) { return text.find_first_not_of("0123456789") == text.npos; }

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
        end = EndOfFormatPart(mask, begin);
        if (constexpr std::string_view half = "am/pm"; SameName(mask.substr(begin, half.size()), half)) {
            found.insert(found.end(), 2, { Takes::upper, " ", 'a' });
            end = begin + half.size();
            continue;
        }
        char part = static_cast<char>(std::tolower(static_cast<unsigned char>(mask[begin])));
        if (std::string_view("dmyjhsf").find(part) == std::string_view::npos) {
            for (auto const sign : CharactersOf(mask.substr(begin, end - begin)))
                found.push_back({ Takes::nothing, std::string(sign) });
            continue;
        }
        bool const isName = part == 'm' && end - begin > 2;
        part = part == 'm' && former == 'h' ? 'n' : part;
        found.insert(found.end(), end - begin,
            isName ? Place { Takes::alphanumeric, " ", 'M' } : Place { Takes::digit, " ", part });
        former = part;
    }
    return found;
}

std::string DateMask::Shown(std::string_view value) const
{
    auto const date = Read(value);
    auto const whole = date ? TextOf(*date) : std::string();
    if (date && HasShape(whole))
        return whole;
    bool const isPart = IsBare(value) && Refusal(value).empty(); // or nothing
    return isPart ? TextMask::Shown(value) : std::string(value);
}

std::string DateMask::Refusal(std::string_view text) const
{
    DateTime const anyDay { CalendarDate { 2000, 1, 1 }, {} }; // it may show a part only
    return ValueOf(text).empty() || Read(text, anyDay) ? std::string() : RefusalOfDate(text, kind, form);
}

std::optional<DateTime> DateMask::Read(std::string_view text, DateTime const& former) const
{
    if (ValueOf(text).empty())
        return {};
    auto date = DateIn(text, former);
    if (!date)
        date = ReadInOrder(text, former);
    return date || !IsBare(text) ? date : DateIn(TextMask::Shown(text), former);
}

std::optional<DateTime> DateMask::ReadInOrder(std::string_view text, DateTime const& former) const
{
    auto const date = ReadTypedDate(text, kind, form);
    auto const seen = date ? DateIn(TextOf(*date), former) : std::nullopt;
    bool const isWhole = seen && AreSame({ date->date, date->time ? date->time : seen->time }, *seen);
    return isWhole ? seen : std::nullopt;
}

std::string DateMask::TextOf(DateTime const& date) const { return vmFormatDateTime(date, form); }

DateMask::Parts DateMask::PartsIn(std::string_view text) const
{
    Parts parts;
    auto const characters = CharactersOf(text);
    for (std::size_t i = 0; i < places.size(); ++i)
        if (!places[i].IsSign()) // "  5" are thousandths
            parts[places[i].part] += places[i].part == 'f' && characters[i] == " " ? "0" : characters[i];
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

// As "  :30", which has lost its hour.
static bool HasGap(std::map<char, std::string> const& parts)
{
    bool isEnded = false;
    for (char const part : { 'h', 'n', 's' }) {
        auto const found = parts.find(part);
        if (found != parts.end() && isEnded && !found->second.empty())
            return true;
        isEnded |= found != parts.end() && found->second.empty();
    }
    return false;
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
    if (!HasShape(text))
        return {};
    auto parts = PartsIn(text);
    if (auto const& half = parts['a']; !half.empty() && half != "AM" && half != "PM")
        return {};
    auto const hasAny = [&](std::string_view letters) {
        return std::ranges::any_of(letters, [&](char letter) { return parts.contains(letter); });
    };
    bool const hasDate = hasAny("dmyj"), hasTime = hasAny("hnsf");
    if (HasGap(parts))
        return {};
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

// Behind "1" of a month any sign leads to the day.
std::optional<MaskedText> DateMask::TypeInPlace(MaskedText const& now, std::string_view typed) const
{
    auto const place = PlaceOfCaret(now);
    bool const isBehindPart = place > 0 && place < places.size() && places[place - 1].part;
    if (isBehindPart && !std::isalnum(static_cast<unsigned char>(typed[0])))
        return EndPart(now);
    auto const taken = TypeWhereItFits(now, typed);
    bool const isHalf = taken && taken->caret > now.caret && places[PlaceOfCaret(*taken) - 1].part == 'a';
    return isHalf && std::string_view("AMP").find(taken->text[taken->caret - 1]) == std::string_view::npos
        ? std::nullopt
        : taken;
}

// Than its digits in the places of the mask: "3.4.1999" may be two days, and "2027-1-" begins with the year.
bool DateMask::MayMeanOther(std::string_view text) const
{
    return (text.find('.') != text.npos && form.find('.') == form.npos)
        || (BeginsWithYear(text) && places.front().part != 'y');
}

// Where the mask has no place for it.
static MaskedText TypeFreely(MaskedText now, std::string_view typed)
{
    bool const goesOn = now.typed == now.text && now.caret == now.text.size();
    now.text.insert(now.caret, typed);
    now.caret += typed.size();
    now.typed = goesOn ? std::optional(now.text) : std::nullopt;
    return now;
}

// No digit is dropped: the rest would be another day.
std::optional<MaskedText> DateMask::Type(MaskedText now, std::string_view typed) const
{
    if (!HasShape(now.text))
        return TypeFreely(std::move(now), typed);
    auto const all = now.typed ? std::optional(std::string(*now.typed).append(typed)) : std::nullopt;
    if (auto next = all && MayMeanOther(*all) ? std::nullopt : TypeInPlace(now, typed)) {
        bool const isAnother = all && all->find_first_not_of("0123456789") != all->npos;
        if (isAnother) // "27" over the beginning of "2019" is 2027, and not 2719
            next = Clear(*next, CaretAt(next->text, EndOfPart(PlaceOfCaret(*next))));
        next->typed = all;
        return next;
    }
    if (!std::isdigit(static_cast<unsigned char>(typed[0])) && !(all && IsDateBegun(*all)))
        return {};
    if (all)
        now = { .text = *now.typed, .caret = now.typed->size(), .typed = now.typed };
    return TypeFreely(std::move(now), typed);
}

std::optional<MaskedText> DateMask::Paste(MaskedText now, std::string_view copied) const
{
    auto const pasted = Trimmed(copied, " \t\r\n"); // a cell of a spreadsheet ends its line
    if (auto const date = ReadInOrder(pasted, {})) {
        auto const whole = TextOf(*date);
        return MaskedText { whole, whole.size() };
    }
    if (MayMeanOther(pasted))
        return {};
    now.typed.reset();
    return TextMask::Paste(std::move(now), pasted);
}

MaskedText DateMask::Back(MaskedText now) const
{
    if (now.typed && !now.typed->empty())
        now.typed->erase(CharacterBefore(*now.typed, now.typed->size()));
    return TextMask::Back(std::move(now));
}

MaskedText DateMask::SpinPart(MaskedText now, int steps) const
{
    constexpr struct {
        char part;
        int least, most;
    } parts[]
        = { { 'd', 1, 31 }, { 'm', 1, 12 }, { 'j', 1, 366 }, { 'h', 0, 23 }, { 'n', 0, 59 }, { 's', 0, 59 } };
    auto begin = std::min(PlaceOfCaret(now), places.size());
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
    auto const caret = CaretAt(now.text, begin); // its digits have one byte each
    auto typed = now.text.substr(caret, end - begin);
    std::erase(typed, ' ');
    auto const shown = std::min<std::int64_t>(ParseInteger(typed).value, most);
    auto const digits = std::to_string(std::clamp<std::int64_t>(shown + steps, least, most));
    if (digits.size() <= end - begin)
        now.text.replace(caret, end - begin, std::string(end - begin - digits.size(), '0') + digits);
    return { now.text, caret };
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
    if (!HasShape(now.text))
        return now;
    bool const wasDay = DateIn(now.text).has_value();
    auto spun = SpinPart(std::move(now), steps * increment);
    auto const day = static_cast<std::size_t>(std::ranges::find_if(places, [](Place const& place) {
        return place.part == 'd' || place.part == 'j';
    }) - places.begin());
    for (int tooLong = 0; wasDay && tooLong < 3 && !DateIn(spun.text); ++tooLong) // a shorter month or year
        spun.text = SpinPart({ spun.text, CaretAt(spun.text, day) }, -1).text;
    spun.text = InRange(spun.text);
    return spun;
}
