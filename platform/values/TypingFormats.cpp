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
    auto const format = lowerName(shown);
    DateOrder order;
    char former = 0;
    bool isNamed = false; // "[date]"
    for (std::size_t begin = 0, end = 0; begin < format.size(); begin = end) {
        char const letter = format[begin];
        end = std::min(format.find_first_not_of(letter, begin), format.size());
        isNamed = letter == '[' || (isNamed && letter != ']');
        if (isNamed || std::string_view("ymdjhsf").find(letter) == std::string_view::npos)
            continue;
        bool const isWeekday = letter == 'd' && end - begin > 2, isMinute = letter == 'm' && former == 'h';
        former = letter;
        if (isWeekday || isMinute || monthFirst.find(letter) == std::string_view::npos
            || order.parts.find(letter) != std::string::npos)
            continue;
        if (order.parts.empty() && end < format.size() && std::string_view(".-/").find(format[end]) < 3)
            order.sign = format[end];
        order.parts += letter;
    }
    return order.parts.size() == monthFirst.size() ? order : DateOrder { std::string(monthFirst) };
}

// Runs of digits and of letters.
std::vector<std::string> WordsOf(std::string_view text)
{
    std::vector<std::string> words;
    int former = 0;
    for (unsigned char const each : text) {
        int const kind = std::isdigit(each) ? 1 : std::isalpha(each) ? 2 : 0;
        if (kind && kind != former)
            words.emplace_back();
        if (kind)
            words.back() += static_cast<char>(std::tolower(each));
        former = kind;
    }
    return words;
}

bool IsWeekday(std::string_view word)
{
    for (int day = 1; day <= 7 && word.size() >= 3; ++day)
        if (lowerName(vmFormatDateTime({ CalendarDate { 2000, 1, day }, {} }, "dddd")).starts_with(word))
            return true;
    return false;
}

}

int MonthNamed(std::string_view word)
{
    for (int month = 1; month <= 12 && word.size() >= 3; ++month)
        if (lowerName(vmFormatDateTime({ CalendarDate { 2000, month, 1 }, {} }, "mmmm"))
                .starts_with(lowerName(word)))
            return month;
    return 0;
}

std::string TypingFormat(std::string_view shown, DateTimeKind kind)
{
    auto const order = OrderOf(shown);
    std::string format;
    for (char const part : kind == DateTimeKind::Time ? std::string() : order.parts)
        format += (format.empty() ? "" : std::string(1, order.sign)) + std::string(part == 'y' ? 4 : 2, part);
    if (kind != DateTimeKind::Date)
        format += format.empty() ? "hh:mm:ss" : " hh:mm:ss";
    return format;
}

std::optional<DateTime> ReadTypedDate(std::string_view text, DateTimeKind kind, std::string_view format)
{
    std::vector<std::string> numbers;
    int month = 0;
    std::string half; // "am", "pm"
    for (auto& word : WordsOf(text)) {
        if (std::isdigit(static_cast<unsigned char>(word.front())))
            numbers.push_back(std::move(word));
        else if (word == "am" || word == "pm")
            half = word;
        else if (int const named = MonthNamed(word); named && !month)
            month = named;
        else if (!IsWeekday(word) && word != "t") // which stands between the date and the time
            return {};
    }
    auto const order = OrderOf(format).parts;
    if (kind != DateTimeKind::Time && !numbers.empty()
        && (numbers[0].size() == 6 || numbers[0].size() == 8)) {
        auto const digits = numbers[0]; // without signs between them
        numbers.erase(numbers.begin());
        std::size_t end = digits.size();
        for (auto part = order.rbegin(); part != order.rend(); ++part) {
            std::size_t const width = *part == 'y' ? digits.size() - 4 : 2;
            numbers.insert(numbers.begin(), digits.substr(end -= width, width));
        }
    }
    auto next = numbers.begin();
    bool isSound = true;
    auto const take = [&](std::size_t mostDigits) {
        isSound &= next != numbers.end() && next->size() <= mostDigits;
        return isSound ? static_cast<int>(ParseInteger(*next++).value) : 0;
    };
    DateTime value;
    if (kind != DateTimeKind::Time) {
        auto& date = value.date.emplace();
        bool const yearFirst = !numbers.empty() && numbers.front().size() > 2;
        for (char const part : yearFirst ? std::string("ymd") : order) {
            if (part == 'y') {
                isSound &= next != numbers.end() && (next->size() == 2 || next->size() == 4);
                date.year = take(4);
                if (isSound && std::prev(next)->size() == 2)
                    date.year += date.year < 50 ? 2000 : 1900;
            } else if (part == 'd') {
                date.day = take(2);
            } else {
                date.month = month ? month : take(2);
            }
        }
        isSound &= date.year > 0 && IsValid(date);
    }
    if (isSound && kind != DateTimeKind::Date && (next != numbers.end() || kind == DateTimeKind::Time)) {
        auto& time = value.time.emplace();
        time.hour = take(2);
        time.minute = take(2);
        time.second = next == numbers.end() ? 0 : take(2);
        if (isSound && next != numbers.end()) {
            next->resize(std::max<std::size_t>(next->size(), 6), '0');
            time.microsecond = take(6);
        }
        if (!half.empty()) {
            isSound &= time.hour >= 1 && time.hour <= 12;
            time.hour = time.hour % 12 + (half == "pm" ? 12 : 0);
        }
        isSound &= IsValid(time);
    }
    return isSound && next == numbers.end() ? std::optional(value) : std::nullopt;
}

std::optional<std::string> ReadTypedNumber(std::string_view typed, std::string_view format)
{
    if (!typed.empty() && ParseDouble(typed).whole)
        return std::string(typed);
    std::string number;
    bool isNegative = false, isPercent = false;
    for (char const each : typed) {
        isNegative |= each == '(';
        isPercent |= each == '%';
        if (std::string_view("0123456789.,-").find(each) != std::string_view::npos)
            number += each;
        else if (each != ' ' && format.find(each) == std::string_view::npos)
            return {};
    }
    // "12,5" is meant in another way than it would be read.
    auto const point = std::min(number.find('.'), number.size());
    for (auto comma = number.find(','); comma != std::string::npos; comma = number.find(',', comma + 1))
        if (comma == 0 || comma > point || (point - comma) % 4 != 0
            || number.find(',') > 3U + number.starts_with('-'))
            return {};
    std::erase(number, ',');
    if (isNegative)
        number.insert(0, 1, '-');
    auto const value = ParseDouble(number);
    if (number.empty() || !value.whole)
        return {};
    return isPercent ? vmFormatNumber(value.value / 100, {}) : number;
}
