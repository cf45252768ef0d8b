/*
 * Reads dates and numbers as people type them and words the refusals. OrderOf takes from a format
 * the order of day, month and year and the sign between them. PartsOf splits a text into numbers
 * and names, and ReadInOrder hands the numbers out through TypedNumbers, where one fault makes the
 * whole result none. ReadTypedNumber checks how digits are grouped and returns the number as text.
 * Where a text may be meant in two ways, such as "3.4.1999" or "12,5", the readers can return none
 * instead of guessing.
 */
#include "platform/values/TypingFormats.h"

#include "platform/CodePage.h"
#include "platform/values/Formats.h"

#include <algorithm>
#include <cctype>
#include <vector>

namespace {

constexpr std::string_view monthFirst = "mdy";

struct DateOrder {
    std::string parts; // "dmy"
    char sign = '/'; // between them
};

DateOrder OrderOf(std::string_view shown)
{
    // "dddd, dd.mm.yyyy hh:mm" gives "dmy" and '.': the weekday is passed over, and the second
    // "mm" stands for minutes because an "h" came before it.
    auto const format = LowerName(shown);
    DateOrder order;
    char former = 0;
    bool isNamed = false; // "[date]"
    for (std::size_t begin = 0, end = 0; begin < format.size(); begin = end) {
        char const letter = format[begin];
        end = EndOfFormatPart(format, begin);
        // Stays set from "[" up to "]", so that letters of the name are not taken for parts of a
        // date.
        isNamed = letter == '[' || (isNamed && letter != ']');
        if (isNamed || std::string_view("ymdjhsf").find(letter) == std::string_view::npos)
            continue;
        bool const isWeekday = letter == 'd' && end - begin > 2, isMinute = letter == 'm' && former == 'h';
        former = letter;
        if (isWeekday || isMinute || monthFirst.find(letter) == std::string_view::npos
            || order.parts.find(letter) != std::string::npos)
            continue;
        // The sign is the one behind the first part. Another character there, such as a space,
        // leaves '/'.
        if (order.parts.empty() && end < format.size() && std::string_view(".-/").find(format[end]) < 3)
            order.sign = format[end];
        order.parts += letter;
    }
    // A format that lacks one of the three, such as "mmmm yyyy", falls back to "mdy" with '/'.
    return order.parts.size() == monthFirst.size() ? order : DateOrder { std::string(monthFirst) };
}

// Runs of digits and of letters.
std::vector<std::string> WordsOf(std::string_view text)
{
    std::vector<std::string> words;
    int former = 0;
    for (unsigned char const each : text) {
        int const kind = std::isdigit(each) ? 1 : std::isalpha(each) ? 2 : 0;
        // A change between digits and letters begins a word even without a sign: "31Jan2002" gives
        // "31", "jan" and "2002".
        if (kind && kind != former)
            words.emplace_back();
        if (kind)
            words.back() += static_cast<char>(std::tolower(each));
        former = kind;
    }
    return words;
}

// "-9:30" is no time of day.
bool HasOddSigns(std::string_view text)
{
    return Trimmed(text).starts_with('-') || std::ranges::any_of(text, [](unsigned char each) {
        return !std::isalnum(each)
            && std::string_view(" ./-:,").find(static_cast<char>(each)) == std::string_view::npos;
    });
}

struct TypedParts {
    std::vector<std::string> numbers;
    int month = 0; // by its name
    std::string half; // "am", "pm"
};

std::optional<TypedParts> PartsOf(std::string_view text)
{
    if (HasOddSigns(text))
        return {};
    TypedParts parts;
    // One word that has no meaning here refuses the whole text, and so does a second month name.
    for (auto& word : WordsOf(text)) {
        if (std::isdigit(static_cast<unsigned char>(word.front())))
            parts.numbers.push_back(std::move(word));
        else if ((word == "am" || word == "pm") && parts.half.empty())
            parts.half = word;
        else if (int const named = MonthNamed(word); named && !parts.month)
            parts.month = named;
        else if (!IsWeekday(word) && word != "t") // which stands between the date and the time
            return {};
    }
    return parts;
}

// "3.4.1999", and not "3/4/1999".
bool HasPoints(std::string_view date)
{
    // Looks at the first sign behind the first number, so a point before thousandths of a second
    // does not count.
    auto const digits = std::min(date.find_first_of("0123456789"), date.size());
    auto const sign = std::min(date.find_first_not_of("0123456789 ", digits), date.size());
    return date.substr(sign).starts_with('.');
}

// "20020131": a date without signs between its parts.
void SplitDigits(std::vector<std::string>& numbers, std::string_view order)
{
    // Six digits hold a year of two, eight a year of four. Other lengths stay as they are.
    if (numbers.empty() || (numbers[0].size() != 6 && numbers[0].size() != 8))
        return;
    auto const digits = numbers[0];
    numbers.erase(numbers.begin());
    std::size_t end = digits.size();
    // Cuts from the back and inserts at the front, which leaves the parts in their order: "310102"
    // in "dmy" gives "31", "01", "02".
    for (auto part = order.rbegin(); part != order.rend(); ++part) {
        std::size_t const width = *part == 'y' ? digits.size() - 4 : 2;
        numbers.insert(numbers.begin(), digits.substr(end -= width, width));
    }
}

// Takes the numbers in turn. After the first fault there are only zeros.
class TypedNumbers {
public:
    explicit TypedNumbers(std::vector<std::string> typed)
        : numbers(std::move(typed))
    {
    }

    std::size_t Digits() const { return IsAtEnd() ? 0 : numbers[at].size(); } // of the next one
    int Take(std::size_t mostDigits)
    {
        // Callers ask for 6 digits at most, which an int can hold.
        Require(!IsAtEnd() && Digits() <= mostDigits);
        return isSound ? static_cast<int>(ParseInteger(numbers[at++]).value) : 0;
    }
    // A later condition cannot undo a fault, so it is enough to ask IsSound once, at the end.
    void Require(bool condition) { isSound &= condition; }
    bool IsAtEnd() const { return at == numbers.size(); }
    bool IsSound() const { return isSound; }

private:
    std::vector<std::string> const numbers;
    std::size_t at = 0;
    bool isSound = true;
};

CalendarDate ReadDate(TypedNumbers& numbers, std::string_view order, int namedMonth)
{
    CalendarDate date;
    // A first number of more than two digits is taken for the year, so "2002-01-31" is read
    // whatever the order.
    for (char const part : numbers.Digits() > 2 ? "ymd" : order) {
        if (part == 'y') {
            auto const digits = numbers.Digits();
            numbers.Require(digits == 2 || digits == 4);
            date.year = FullYear(numbers.Take(4), digits);
        } else if (part == 'd') {
            date.day = numbers.Take(2);
        } else {
            // A named month uses up no number, so "Jan 31 2002" is read in "dmy" as well.
            date.month = namedMonth ? namedMonth : numbers.Take(2);
        }
    }
    numbers.Require(date.year > 0 && IsValid(date));
    return date;
}

TimeOfDay ReadTime(TypedNumbers& numbers, std::string_view half)
{
    TimeOfDay time;
    time.hour = numbers.Take(2);
    time.minute = numbers.IsAtEnd() && !half.empty() ? 0 : numbers.Take(2); // "9 pm"
    time.second = numbers.IsAtEnd() ? 0 : numbers.Take(2);
    // Fills the fraction up to six digits: "5" becomes 500000 and "123" becomes 123000.
    if (auto digits = numbers.Digits(); digits > 0)
        for (time.microsecond = numbers.Take(6); digits < 6; ++digits)
            time.microsecond *= 10;
    if (!half.empty()) {
        // 12 am becomes 0, 12 pm stays 12 and 9 pm becomes 21. An hour such as 18 is refused
        // beside "pm".
        numbers.Require(time.hour >= 1 && time.hour <= 12);
        time.hour = time.hour % 12 + (half == "pm" ? 12 : 0);
    }
    numbers.Require(IsValid(time));
    return time;
}

std::optional<DateTime> ReadInOrder(TypedParts parts, DateTimeKind kind, std::string_view order)
{
    // Must come before TypedNumbers takes the numbers over, since it cannot change them
    // afterwards.
    if (kind != DateTimeKind::Time)
        SplitDigits(parts.numbers, order);
    TypedNumbers numbers(std::move(parts.numbers));
    DateTime value;
    if (kind != DateTimeKind::Time)
        value.date = ReadDate(numbers, order, parts.month);
    // Behind a day the time may be missing, but where just a time is asked for it must be there.
    if (kind == DateTimeKind::Time || (kind == DateTimeKind::DateAndTime && !numbers.IsAtEnd()))
        value.time = ReadTime(numbers, parts.half);
    // Numbers left over refuse the text, such as a time behind the day where just a date is asked
    // for. So does "pm" without a time.
    numbers.Require(numbers.IsAtEnd() && (value.time || parts.half.empty()));
    return numbers.IsSound() ? std::optional(value) : std::nullopt;
}

}

std::string TypingFormat(std::string_view shown, DateTimeKind kind)
{
    auto const order = OrderOf(shown);
    std::string format;
    // Years get four digits and the others two, so "d.m.yy" becomes "dd.mm.yyyy".
    for (char const part : kind == DateTimeKind::Time ? std::string() : order.parts)
        format += (format.empty() ? "" : std::string(1, order.sign)) + std::string(part == 'y' ? 4 : 2, part);
    if (kind != DateTimeKind::Date)
        format += format.empty() ? "hh:mm:ss" : " hh:mm:ss";
    return format;
}

std::optional<DateTime> ReadTypedDate(std::string_view text, DateTimeKind kind, std::string_view format)
{
    auto const parts = PartsOf(text);
    if (!parts)
        return {};
    auto const [order, sign] = OrderOf(format);
    auto const read = ReadInOrder(*parts, kind, order);
    if (kind == DateTimeKind::Time || sign == '.' || !HasPoints(text))
        return read;
    auto const dayFirst = ReadInOrder(*parts, kind, "dmy"); // as points usually mean
    // Under "mm/dd/yyyy", "3.4.1999" could be two days and gives none. "31.12.2002" has no month
    // 31 and is read with the day first, "12.31.2002" with the month first, and "4.4.1999" is the
    // same day both ways.
    return !read ? dayFirst : !dayFirst || dayFirst == read ? read : std::nullopt;
}

std::string RefusalOfDate(std::string_view text, DateTimeKind kind, std::string_view format)
{
    // 31 can be nothing but the day, so the example shows the order of the parts.
    constexpr DateTime example { CalendarDate { 2002, 12, 31 }, TimeOfDay { 18, 30 } };
    // Meant for a text that ReadTypedDate has refused: if it can be read with "/" for its points,
    // the points alone made it ambiguous.
    std::string withoutPoints(text);
    std::ranges::replace(withoutPoints, '.', '/');
    bool const isAmbiguous
        = withoutPoints != text && kind != DateTimeKind::Time && ReadTypedDate(withoutPoints, kind, format);
    return FormatText(isAmbiguous        ? "\"%s\" may be two days. Write it like %s."
            : kind == DateTimeKind::Date ? "\"%s\" is not a date. Write it like %s."
            : kind == DateTimeKind::Time ? "\"%s\" is not a time. Write it like %s."
                                         : "\"%s\" is not a date and time. Write it like %s.",
        text, vmFormatDateTime(example, format));
}

bool IsDateBegun(std::string_view text)
{
    // The first number may be a whole date without signs, such as "20020131", and so may have more
    // digits than later ones.
    constexpr std::size_t digitsOfYear = 4, digitsOfDay = 8;
    auto const words = WordsOf(text);
    return !words.empty() && !HasOddSigns(text) && std::ranges::all_of(words, [&](std::string const& word) {
        return std::isdigit(static_cast<unsigned char>(word.front()))
            ? word.size() <= (&word == words.data() ? digitsOfDay : digitsOfYear)
            : IsNameBegun(word) || word == "am" || word == "p" || word == "pm";
    });
}

bool ShowsHundredths(std::string_view format) { return format.find('%') != format.npos; }

std::string TypingNumberFormat(std::string_view shown)
{
    // A percent format is reduced to its digits and "%", with room for many decimals, so that
    // editing does not round to what was shown. An empty form takes plain numbers.
    return ShowsHundredths(shown) ? "0.#############%" : "";
}

bool HasCommaBehindZero(std::string_view number)
{
    // In "0,125" the first digit above 0 comes behind the comma, in "1,234" before it. For "0,0"
    // there is no such digit, and npos is greater than the comma's position too.
    auto const comma = number.find(',');
    return comma != number.npos && number.find_first_of("123456789") > comma;
}

std::optional<std::string> ReadTypedNumber(std::string_view typed, std::string_view format)
{
    bool const areHundredths = ShowsHundredths(format);
    // A plain number comes back character for character. Under "%" it cannot, since 12.5 stands
    // for 0.125 there.
    if (!typed.empty() && !areHundredths && ParseDouble(typed).whole)
        return std::string(typed);
    std::string number;
    bool isNegative = false;
    // For the first character, i - 1 wraps round to a huge index, which the comparison with the
    // size turns into no digit.
    auto const isDigit = [&](std::size_t at) {
        return at < typed.size() && std::isdigit(static_cast<unsigned char>(typed[at]));
    };
    for (std::size_t i = 0; i < typed.size(); ++i) {
        char const each = typed[i];
        // The parenthesis makes the number negative, but it gets past the checks below just where
        // the format contains one.
        isNegative |= each == '(';
        if (each == '+' && number.empty())
            continue;
        if (std::string_view("0123456789.,-").find(each) != std::string_view::npos)
            number += each;
        else if (each == ' ' && isDigit(i - 1) && isDigit(i + 1))
            number += ','; // "1 000" is meant so, and "3 1" is no number
        else if (each != ' ' && format.find(each) == std::string_view::npos)
            return {};
    }
    if (number.size() > 1 && number.ends_with('-')) { // as accountants write it
        number.pop_back();
        isNegative = true;
    }
    // "12,5" and "0,125" are meant in another way than they would be read.
    if (HasCommaBehindZero(number) && format.find("0,") == format.npos)
        return {};
    auto const point = std::min(number.find('.'), number.size());
    // A comma must stand a multiple of four before the point or the end: in "1,234,567" these are
    // 8 and 4. "1234,567" fails because its first comma has more than three digits before it; a
    // minus in front allows one character more.
    for (auto comma = number.find(','); comma != std::string::npos; comma = number.find(',', comma + 1))
        if (comma == 0 || comma > point || (point - comma) % 4 != 0
            || number.find(',') > 3U + number.starts_with('-'))
            return {};
    std::erase(number, ',');
    // A number that is negative twice, such as "-5-", becomes "--5" here and is refused as no
    // number.
    if (isNegative)
        number.insert(0, 1, '-');
    auto const value = ParseDouble(number);
    if (number.empty() || !value.whole)
        return {};
    // The exponent moves the point within the text, so that 12.5 is read as 0.125 at once, without
    // the rounding of a division.
    return areHundredths ? vmFormatNumber(ParseDouble(number + "e-2").value, {}) : number;
}

// "1234.50" for "1.234,50". None: it is no such number.
static std::optional<std::string> WithPoint(std::string text, std::string_view format)
{
    // With its points and commas exchanged, the text must read as a number; the commas that part
    // its digits are then dropped.
    std::ranges::transform(text, text.begin(), [](char each) {
        return each == '.' ? ',' : each == ',' ? '.' : each;
    });
    if (!ReadTypedNumber(text, format))
        return {};
    std::erase(text, ',');
    return text;
}

std::string RefusalOfNumber(
    std::string_view text, std::string_view format, std::function<bool(std::string const&)> const& isTaken)
{
    auto const refusal = FormatText("\"%s\" is not a number.", text);
    // Longer examples come first, and before them the number that was probably meant. The first
    // that isTaken accepts is shown: for "12,50" under "##0" that is 12, as the ones with decimals
    // have no room.
    std::vector<std::string> examples { "12.50", "12.5", "12", "1.5", "1", "100" };
    if (auto const meant = WithPoint(std::string(text), format))
        examples.insert(examples.begin(), *meant);
    // A text without digits was hardly meant as a number, so it gets the refusal without an
    // example.
    bool const hasDigits = text.find_first_of("0123456789") != text.npos;
    auto const taken = std::ranges::find_if(examples, isTaken);
    return hasDigits && taken != examples.end() ? refusal + " Write it like " + *taken + '.' : refusal;
}
