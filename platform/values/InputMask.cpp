#include "platform/values/InputMask.h"

#include "platform/CodePage.h"
#include "platform/values/CodeTable.h"
#include "platform/values/DateFormats.h"
#include "platform/values/Formats.h"
#include "platform/values/NumberMask.h"
#include "platform/values/TypingFormats.h"

#include <algorithm>
#include <cctype>
#include <cmath>
#include <limits>
#include <map>
#include <vector>

namespace {

enum class Takes : std::uint8_t { nothing, digit, alphanumeric, upper, lower, any };

struct MaskCharacter {
    Takes takes = Takes::nothing;
    char blank = ' '; // or the character that always stands here
    char part = 0; // of a date: its letter, and 'n' for minutes
};
using MaskCharacters = std::vector<MaskCharacter>;

bool IsNumber(InputMask const& mask)
{
    return mask.type == MaskType::numeric || mask.type == MaskType::decimal;
}

bool IsDate(InputMask const& mask) { return !IsNumber(mask) && mask.type != MaskType::string; }

// With the forms that the mask names in brackets, and two places for a day or month: "d/m/yyyy".
std::string FullMask(InputMask const& mask)
{
    constexpr std::pair<std::string_view, std::string_view> named[] = { { "[date][time]", "[date] [time]" },
        { "[date]", "mm/dd/yyyy" }, { "[time]", "hh:mm:ss" }, { "[currency(7)]", "###,###,##0.00" } };
    auto full = mask.mask;
    for (auto const& [name, form] : named)
        if (auto const at = full.find(name); at != full.npos)
            full.replace(at, name.size(), form);
    auto const isLetter = [&](std::size_t at) {
        return at < full.size() && std::isalpha(static_cast<unsigned char>(full[at]));
    };
    for (std::size_t i = 0; IsDate(mask) && i < full.size(); ++i)
        if (isLetter(i) && !isLetter(i + 1) && !isLetter(i - 1)) {
            full.insert(i, 1, full[i]);
            ++i;
        }
    return full;
}

MaskCharacter CharacterOfText(char mark)
{
    constexpr std::pair<char, Takes> marks[] = { { '#', Takes::digit }, { 'a', Takes::alphanumeric },
        { '!', Takes::upper }, { '^', Takes::lower }, { 'x', Takes::any }, { 'X', Takes::any } };
    auto const found = std::ranges::find(marks, mark, &std::pair<char, Takes>::first);
    return found == std::end(marks) ? MaskCharacter { Takes::nothing, mark }
                                    : MaskCharacter { found->second };
}

MaskCharacters CharactersOfDate(MaskType type, std::string const& mask)
{
    MaskCharacters places;
    char former = type == MaskType::time ? 'h' : 0; // minutes follow hours
    for (std::size_t begin = 0, end = 0; begin < mask.size(); begin = end) {
        end = std::min(mask.find_first_not_of(mask[begin], begin), mask.size());
        if (constexpr std::string_view half = "am/pm"; sameName(mask.substr(begin, half.size()), half)) {
            places.insert(places.end(), 2, { Takes::upper, ' ', 'a' });
            end = begin + half.size();
            continue;
        }
        char part = static_cast<char>(std::tolower(static_cast<unsigned char>(mask[begin])));
        if (std::string_view("dmyjhsf").find(part) == std::string_view::npos) {
            places.insert(places.end(), end - begin, { Takes::nothing, mask[begin] });
            continue;
        }
        bool const isName = part == 'm' && end - begin > 2;
        part = part == 'm' && former == 'h' ? 'n' : part;
        places.insert(places.end(), end - begin,
            isName ? MaskCharacter { Takes::alphanumeric, ' ', 'M' }
                   : MaskCharacter { Takes::digit, ' ', part });
        former = part;
    }
    return places;
}

MaskCharacters CharactersOf(InputMask const& mask)
{
    MaskCharacters places;
    if (IsNumber(mask) || mask.useCodeTable)
        return places;
    if (mask.type != MaskType::string)
        return CharactersOfDate(mask.type, FullMask(mask));
    std::ranges::transform(mask.mask, std::back_inserter(places), CharacterOfText);
    return places;
}

// The character as the place keeps it; none when it does not belong there.
std::optional<char> Taken(MaskCharacter const& place, char typed)
{
    auto const code = static_cast<unsigned char>(typed);
    switch (place.takes) {
    case Takes::digit:
        return std::isdigit(code) ? std::optional(typed) : std::nullopt;
    case Takes::alphanumeric:
        return std::isalnum(code) || code >= 0x80 ? std::optional(typed) : std::nullopt;
    case Takes::upper:
        return upperText({ &typed, 1 }).front();
    case Takes::lower:
        return lowerText({ &typed, 1 }).front();
    case Takes::any:
        return typed;
    default:
        return std::nullopt;
    }
}

// Whether the text has a character for each place, as a mask shows it.
bool HasShape(MaskCharacters const& places, std::string_view text)
{
    return std::ranges::equal(places, text, [](MaskCharacter const& place, char shown) {
        return shown == place.blank || Taken(place, shown) == shown;
    });
}

std::size_t NextOpen(MaskCharacters const& places, std::size_t from)
{
    while (from < places.size() && places[from].takes == Takes::nothing)
        ++from;
    return from;
}

// Behind "1" of a month a sign leads to the day. What stood there goes.
std::optional<MaskedText> EndPart(MaskCharacters const& places, MaskedText now, char typed)
{
    char const part = now.caret < places.size() ? places[now.caret].part : '\0';
    if (!part || now.caret == 0 || places[now.caret - 1].part != part
        || std::isalnum(static_cast<unsigned char>(typed)))
        return {};
    for (; now.caret < places.size() && places[now.caret].part == part; ++now.caret)
        now.text[now.caret] = ' ';
    now.caret = NextOpen(places, now.caret);
    return now;
}

std::optional<MaskedText> TypeInto(MaskCharacters const& places, MaskedText now, char typed)
{
    if (now.caret < places.size() && places[now.caret].takes == Takes::nothing
        && places[now.caret].blank == typed)
        return MaskedText { now.text, now.caret + 1 };
    if (auto const next = EndPart(places, now, typed))
        return next;
    auto const at = NextOpen(places, now.caret);
    auto const taken = at < places.size() ? Taken(places[at], typed) : std::nullopt;
    if (!taken)
        return {};
    now.text[at] = *taken;
    return MaskedText { now.text, at + 1 }; // before a sign, so that Backspace takes back what was typed
}

std::string Blank(MaskCharacters const& places)
{
    std::string text;
    std::ranges::transform(places, std::back_inserter(text), &MaskCharacter::blank);
    return text;
}

// Numbers

double TypedNumber(InputMask const& mask, std::string_view text)
{
    return NumberInForm(FullMask(mask), text);
}

std::string NumberText(InputMask const& mask, double number)
{
    return vmFormatNumber(
        number, mask.takesAllDigits ? WithDecimalsOf(number, FullMask(mask)) : FullMask(mask));
}

double InRange(InputMask const& mask, double number)
{
    auto const parting = std::min(FindAtCharacter(mask.range, "~"), mask.range.size());
    auto const least = mask.range.substr(0, parting);
    auto const most = mask.range.substr(std::min(parting + 1, mask.range.size()));
    number = most.empty() ? number : std::min(number, ParseDouble(most).value);
    return least.empty() ? number : std::max(number, ParseDouble(least).value);
}

// Choices

MaskedText SpinChoice(InputMask const& mask, MaskedText const& now, int steps)
{
    auto const choices = ReadCodeTable(mask.codeTable);
    if (choices.empty())
        return now;
    auto const found = std::ranges::find(choices, now.text, &CodeEntry::text) - choices.begin();
    auto const count = static_cast<std::ptrdiff_t>(choices.size());
    auto const next = found == count ? 0 : std::clamp<std::ptrdiff_t>(found + steps, 0, count - 1);
    return { choices[static_cast<std::size_t>(next)].text };
}

// Dates

MaskedText SpinPart(MaskCharacters const& places, MaskedText now, int steps)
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

using DateParts = std::map<char, std::string>; // by their letters in the mask

DateParts PartsIn(MaskCharacters const& places, std::string_view text)
{
    DateParts parts;
    for (std::size_t i = 0; i < places.size(); ++i)
        if (places[i].takes != Takes::nothing) // "  5" are thousandths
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

int YearOrDay(std::string const& digits) // 0: it is neither
{
    auto const number = ParseInteger(digits.substr(0, 4));
    return number.whole ? static_cast<int>(number.value) : 0;
}

// What they lack is taken from the former date. A day of the year gets its month.
void CompleteDay(DateParts& parts, DateTime const& former)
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

// What the places lack is taken from `former`. None: nothing was typed, or no such day exists.
std::optional<DateTime> DateInPlaces(
    MaskCharacters const& places, std::string_view text, DateTime const& former)
{
    if (!HasShape(places, text))
        return {};
    auto parts = PartsIn(places, text);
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

bool AreSame(DateTime const& a, DateTime const& b) // midnight is no time
{
    return a.date == b.date && a.time.value_or(TimeOfDay {}) == b.time.value_or(TimeOfDay {});
}

}

DateTimeKind KindOfDate(MaskType type)
{
    return type == MaskType::date ? DateTimeKind::Date
        : type == MaskType::time  ? DateTimeKind::Time
                                  : DateTimeKind::DateAndTime;
}

InputMask ForStoredValues(InputMask mask)
{
    mask.mask = FullMask(mask);
    auto const form = lowerName(mask.mask);
    if (auto const year = form.find("yy"); IsDate(mask) && year != form.npos && form.find("yyy") == form.npos)
        mask.mask.insert(year, "yy");
    mask.takesAllDigits = true;
    return mask;
}

std::string ValueOfText(InputMask const& mask, std::string_view text)
{
    std::string value;
    if (mask.useCodeTable) {
        auto const choices = ReadCodeTable(mask.codeTable);
        auto const found = std::ranges::find(choices, text, &CodeEntry::text);
        return found == choices.end() ? std::string(text) : found->value;
    }
    if (IsNumber(mask) || !HasMask(mask)) {
        bool const isGrouped = IsNumber(mask) && !HasDecimalComma(FullMask(mask), text);
        std::ranges::copy_if(
            text, std::back_inserter(value), [&](char each) { return !isGrouped || each != ','; });
        return value;
    }
    auto const places = CharactersOf(mask);
    for (std::size_t i = 0; i < std::min(places.size(), text.size()); ++i)
        if (places[i].takes != Takes::nothing)
            value += text[i];
    return value.substr(0, value.find_last_not_of(' ') + 1);
}

std::string TextOfDate(InputMask const& mask, DateTime const& date)
{
    return vmFormatDateTime(date, FullMask(mask));
}

std::optional<DateTime> DateOfText(InputMask const& mask, std::string_view text, DateTime const& former)
{
    return DateInPlaces(CharactersOf(mask), text, former);
}

bool HasMask(InputMask const& mask) { return IsNumber(mask) || mask.useCodeTable || !mask.mask.empty(); }

std::string FitToMask(InputMask const& mask, std::string_view value)
{
    if (!HasMask(mask))
        return std::string(value);
    if (mask.useCodeTable) {
        auto const choices = ReadCodeTable(mask.codeTable);
        auto const found = std::ranges::find(choices, value, &CodeEntry::value);
        return found == choices.end() ? std::string(value) : found->text;
    }
    if (IsNumber(mask)) {
        auto const number = ParseDouble(value);
        return number.whole && !value.empty() ? NumberText(mask, number.value) : FitTyped(mask, value);
    }
    auto const places = CharactersOf(mask);
    auto const blank = Blank(places);
    MaskedText fitted { blank };
    if (HasShape(places, value))
        fitted.text = value;
    else
        for (char const each : value)
            fitted = TypeInto(places, fitted, each).value_or(fitted);
    auto const date
        = IsDate(mask) && fitted.text != blank ? DateInPlaces(places, fitted.text, {}) : std::nullopt;
    auto const whole = date ? TextOfDate(mask, *date) : std::string();
    return date && HasShape(places, whole) ? whole : fitted.text;
}

std::string FitTyped(InputMask const& mask, std::string_view text)
{
    if (!IsNumber(mask) || mask.useCodeTable)
        return FitToMask(mask, text);
    return text.empty() || HasDecimalComma(FullMask(mask), text) ? std::string(text)
                                                                 : NumberText(mask, TypedNumber(mask, text));
}

std::optional<MaskedText> TypeInMask(InputMask const& mask, MaskedText now, char typed)
{
    if (mask.useCodeTable) {
        for (auto const& choice : ReadCodeTable(mask.codeTable))
            if (!choice.text.empty() && upperLetter(choice.text[0]) == upperLetter(typed))
                return MaskedText { choice.text };
        return {};
    }
    if (!IsNumber(mask))
        return TypeInto(CharactersOf(mask), now, typed);
    auto const at = std::min(now.caret, now.text.size()), point = now.text.find('.');
    if (typed == '.' && at == point) // the one that is there is meant
        return MaskedText { now.text, at + 1 };
    now.text.insert(at, 1, typed);
    auto const form = FullMask(mask);
    bool const isBeforeDecimal
        = point < at && std::isdigit(static_cast<unsigned char>(now.text.c_str()[at + 1]));
    if (isBeforeDecimal && !IsNumberBegun(form, std::string_view(now.text).substr(point), false))
        now.text.erase(at + 1, 1); // all are there already, and are typed over
    return IsNumberBegun(form, now.text, mask.takesAllDigits) ? std::optional(MaskedText { now.text, at + 1 })
                                                              : std::nullopt;
}

std::optional<MaskedText> PasteInMask(InputMask const& mask, MaskedText now, std::string_view pasted)
{
    auto const date = IsDate(mask) && !mask.mask.empty()
        ? ReadTypedDate(pasted, KindOfDate(mask.type), FullMask(mask))
        : std::nullopt;
    if (auto const whole = date ? TextOfDate(mask, *date) : std::string();
        date && AreSame(DateOfText(mask, whole).value_or(DateTime {}), *date))
        return MaskedText { whole, whole.size() };
    bool fits = false;
    for (char const each : pasted)
        if (auto next = TypeInMask(mask, now, each)) {
            now = std::move(*next);
            fits = true;
        } else if (std::isalnum(static_cast<unsigned char>(each)))
            return {};
    return fits ? std::optional(now) : std::nullopt;
}

MaskedText ClearInMask(InputMask const& mask, MaskedText now, std::size_t end)
{
    end = std::min(end, now.text.size());
    if (mask.useCodeTable || end <= now.caret)
        return now;
    if (IsNumber(mask))
        now.text.erase(now.caret, end - now.caret);
    else
        now.text.replace(now.caret, end - now.caret, Blank(CharactersOf(mask)), now.caret, end - now.caret);
    return now;
}

MaskedText BackInMask(InputMask const& mask, MaskedText now)
{
    auto const places = CharactersOf(mask);
    auto const end = now.caret;
    auto const isBehindSign = [&] {
        return now.caret > 0 && now.caret <= places.size() && places[now.caret - 1].takes == Takes::nothing;
    };
    if (mask.typesSigns && isBehindSign()) // "1 /" goes on behind the "1"
        return { now.text, now.text.substr(0, now.caret - 1).find_last_not_of(' ') + 1 };
    while (isBehindSign())
        --now.caret;
    now.caret -= now.caret > 0;
    return ClearInMask(mask, std::move(now), end);
}

MaskedText SpinInMask(InputMask const& mask, MaskedText now, int steps)
{
    if (mask.useCodeTable)
        return SpinChoice(mask, now, steps);
    if (IsNumber(mask))
        return { NumberText(mask, InRange(mask, TypedNumber(mask, now.text) + steps * mask.increment)) };
    auto const increment = static_cast<int>(std::fmin(std::fmax(mask.increment, 1), 1000));
    now.text = FitToMask(mask, now.text);
    auto const places = CharactersOf(mask);
    auto const isDay = [&](std::string const& text) { return DateInPlaces(places, text, {}).has_value(); };
    bool const wasDay = isDay(now.text);
    auto spun = SpinPart(places, std::move(now), steps * increment);
    auto const day
        = static_cast<std::size_t>(std::ranges::find(places, 'd', &MaskCharacter::part) - places.begin());
    for (int tooLong = 0; wasDay && tooLong < 3 && !isDay(spun.text); ++tooLong) // a shorter month
        spun.text = SpinPart(places, { spun.text, day }, -1).text;
    return spun;
}

bool IsFilled(InputMask const& mask, MaskedText const& now)
{
    auto const places = CharactersOf(mask);
    return !places.empty() && NextOpen(places, now.caret) >= places.size();
}
