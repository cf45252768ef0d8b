/*
 * Turns numbers and texts into display text by a format, reads numbers from the beginning of a
 * text, and fills placeholders in messages. A number format is split into sections, one is chosen
 * by the sign of the value, and NumberPattern works out what it asks for before Digits writes the
 * number. Parsing goes through one template for integers and reals, which stops at the limits of
 * the type instead of failing. Both directions use to_chars and from_chars, which do not depend on
 * the locale.
 */
#include "platform/values/Formats.h"

#include "platform/CodePage.h"
#include "platform/values/Decimal.h"

#include <algorithm>
#include <array>
#include <charconv>
#include <cmath>
#include <cstdio>
#include <limits>
#include <vector>

namespace {
constexpr std::string_view digitPlaces = "0#";

bool IsGeneral(std::string_view format) { return format.empty() || SameName(format, "[GENERAL]"); }

std::string Shortest(double value)
{
    if (std::isnan(value))
        return "0";
    constexpr auto largest = std::numeric_limits<double>::max();
    value = std::clamp(value, -largest, largest) + 0.0; // no infinity, and no "-0"
    auto const size = std::abs(value);
    // Plain notation is kept to sizes that fit the buffer: 1e300 written out would need 301
    // digits.
    auto const notation = size == 0 || (size >= 1e-5 && size < 1e15) ? std::chars_format::fixed
                                                                     : std::chars_format::scientific;
    std::array<char, 64> text;
    return { text.begin(), std::to_chars(text.begin(), text.end(), value, notation).ptr };
}

// Gives at least one section, even for an empty format, so front() may be used. "0;;-" gives
// three, the second of them empty.
std::vector<std::string_view> Sections(std::string_view format)
{
    std::vector<std::string_view> sections;
    while (true) {
        auto const end = std::min(format.find(';'), format.size());
        sections.push_back(format.substr(0, end));
        if (end == format.size())
            return sections;
        format.remove_prefix(end + 1);
    }
}

std::string WithoutBrackets(std::string_view format) // colours such as "[red]" are for whoever draws
{
    std::string result;
    // Goes by whole characters rather than bytes. A bracket that is not closed takes the rest of
    // the format with it.
    for (bool inside = false; auto const c : CharactersOf(format)) {
        inside = inside || c == "[";
        if (!inside)
            result += c;
        inside = inside && c != "]";
    }
    return result;
}

std::string Grouped(std::string digits)
{
    // Counts from the right: "1234567" becomes "1234,567" and then "1,234,567". Stopping at 0
    // keeps a comma from the front of "123".
    for (auto at = static_cast<std::ptrdiff_t>(digits.size()) - 3; at > 0; at -= 3)
        digits.insert(static_cast<std::size_t>(at), 1, ',');
    return digits;
}

// What one section of a number format asks for: text, digits, text.
struct NumberPattern {
    // Everything from the first to the last of "0", "#" and "." is the number; the rest is text
    // around it. "(#,##0.00)" gives "(" and ")", grouping, at least one whole digit and two
    // decimals.
    explicit NumberPattern(std::string_view section)
    {
        auto const places = WithoutBrackets(section);
        auto const first = std::min(places.find_first_of("0#."), places.size());
        // When nothing is found, npos + 1 is 0 and `first` is the length: the whole section lands
        // in `before`, and `after` is empty.
        auto const end = places.find_last_of("0#.") + 1;
        before = places.substr(0, first);
        after = places.substr(std::max(first, end));
        percent = after.find('%') != std::string::npos;
        auto const digits = places.substr(first, std::max(first, end) - first);
        auto const point = std::min(digits.find('.'), digits.size());
        // Only a comma before the point asks for grouping; with no comma, npos is not below
        // `point`.
        grouped = digits.find(',') < point;
        fewestWhole = std::count(digits.begin(), digits.begin() + static_cast<std::ptrdiff_t>(point), '0');
        auto const fraction = digits.substr(std::min(point + 1, digits.size()));
        // The cap keeps the largest double, with its 309 digits, within the buffer in Digits, even
        // when multiplied by 100.
        decimals = static_cast<int>(std::min<std::size_t>(fraction.size(), 30));
        // Decimals up to the last "0" must be shown, later ones only if they are not zero: "0.0##"
        // asks for one and allows three.
        fewestDecimals = fraction.find_last_of('0') + 1;
        hasDigits = digits.find_first_of(digitPlaces) != std::string::npos;
    }

    std::string before, after;
    bool hasDigits = false, grouped = false, percent = false;
    std::ptrdiff_t fewestWhole = 0;
    std::size_t fewestDecimals = 0;
    int decimals = 0;
};

// Expects a value without its sign; FormatWide puts that back.
std::string Digits(long double value, NumberPattern const& pattern)
{
    std::array<char, 400> buffer;
    auto const end = std::to_chars(buffer.begin(), buffer.end(), pattern.percent ? value * 100 : value,
        std::chars_format::fixed, pattern.decimals)
                         .ptr;
    std::string const text(buffer.begin(), end);
    auto const point = std::min(text.find('.'), text.size());
    auto whole = text.substr(0, point);
    auto fraction = text.substr(std::min(point + 1, text.size()));
    // Rounding has written all the decimals allowed; zeros beyond the required ones go again, so
    // 1.5 under "0.0##" is "1.5", not "1.500".
    while (fraction.size() > pattern.fewestDecimals && fraction.ends_with('0'))
        fraction.pop_back();
    // A lone zero counts as no digit, so 0.5 is ".5" under "#.##"; the padding below brings it
    // back for "0.00".
    if (whole == "0")
        whole.clear();
    auto const missing = pattern.fewestWhole - static_cast<std::ptrdiff_t>(whole.size());
    whole.insert(0, static_cast<std::size_t>(std::max<std::ptrdiff_t>(missing, 0)), '0');
    return (pattern.grouped ? Grouped(whole) : whole) + (fraction.empty() ? "" : "." + fraction);
}

// Wide enough for every double and every 64-bit integer.
std::string FormatWide(long double value, std::string_view format)
{
    auto const sections = Sections(format);
    auto section = sections.front();
    bool sign = value < 0;
    // A section of its own shows negative numbers in its own way, so no minus is added: -5 under
    // "0;(0)" is "(5)". If that section is empty, the first one is used with a minus.
    if (sign && sections.size() > 1 && !sections[1].empty()) {
        section = sections[1];
        sign = false;
    } else if (value == 0 && sections.size() > 2 && !sections[2].empty()) {
        section = sections[2];
    }
    NumberPattern const pattern(section);
    // A section without digit places is plain text that stands for the number.
    if (!pattern.hasDigits)
        return pattern.before + pattern.after;
    auto const digits = Digits(std::abs(value), pattern);
    // What rounds to zero loses its minus: -0.001 under "0.00" is "0.00".
    sign = sign && digits.find_first_of("123456789") != std::string::npos;
    return (sign ? "-" : "") + pattern.before + digits + pattern.after;
}

std::string_view WithoutBlanks(std::string_view text)
{
    text.remove_prefix(std::min(text.find_first_not_of(" \t\r\n\v\f"), text.size()));
    return text;
}

// Called when from_chars reports a number out of range. For reals, Decimal tells too small from
// too large; an integer can only be too large in size.
template<class Number>
Number Nearest(std::string_view outOfRange)
{
    if constexpr (std::is_floating_point_v<Number>)
        return Decimal(outOfRange).Double();
    using Limits = std::numeric_limits<Number>;
    return outOfRange.starts_with('-') ? Limits::min() : Limits::max();
}

// Reads as much as is a number. "12 " gives 12 but is not whole, and so does "1.5" give 1 when
// read as an integer. Blanks alone are 0 and not whole, unlike an empty text.
template<class Number>
ParsedNumber<Number> Parse(std::string_view source)
{
    if (source.empty())
        return { 0, true };
    auto text = WithoutBlanks(source);
    // from_chars takes no plus sign. In "+-5" it is left standing, so that the check below refuses
    // the text.
    if (text.starts_with('+') && !text.substr(1).starts_with('-'))
        text.remove_prefix(1);
    bool const negative = text.starts_with('-');
    auto const first = text.substr(negative ? 1 : 0, 1);
    if (first.empty() || std::string_view("0123456789.").find(first) == std::string_view::npos)
        return {}; // a word such as "nan" is no number here
    ParsedNumber<Number> parsed;
    auto const end = text.data() + text.size();
    auto const [rest, error] = std::from_chars(text.data(), end, parsed.value);
    if (error == std::errc::result_out_of_range)
        parsed.value = Nearest<Number>(text);
    parsed.whole = rest == end && error != std::errc::invalid_argument;
    return parsed;
}

// One "%…" of a format: takes it off the front and gives what stands for it.
class Placeholder {
public:
    // The caller's view must start with "%"; it is moved behind the placeholder. A width is read
    // only after a "0", so "%05d" gives 5. A "%" at the very end stands for itself.
    explicit Placeholder(std::string_view& format)
    {
        format.remove_prefix(1);
        if (format.starts_with('0')) {
            auto const rest = std::from_chars(format.data(), format.data() + format.size(), width).ptr;
            format.remove_prefix(static_cast<std::size_t>(rest - format.data()));
        }
        if (format.starts_with('l'))
            format.remove_prefix(1);
        kind = format.empty() ? '%' : format.front();
        format.remove_prefix(std::min<std::size_t>(1, format.size()));
    }

    bool TakesArgument() const { return kind != '%'; }
    void Fill(FormatArgument const& argument, std::string& result) const
    {
        // A text is inserted whole whatever the letter says; the letter and width matter for
        // numbers only.
        if (auto const* text = std::get_if<std::string_view>(&argument)) {
            result += *text;
            return;
        }
        auto const number = std::get<std::int64_t>(argument);
        if (kind == 'c') {
            result += static_cast<char>(number);
            return;
        }
        // A negative number under "%u" is shown as its 32-bit pattern: -1 is 4294967295.
        auto const digits
            = std::to_string(kind == 'u' && number < 0 ? static_cast<std::uint32_t>(number) : number);
        result.append(width - std::min(width, digits.size()), '0').append(digits);
    }

private:
    std::size_t width = 0;
    char kind = '%';
};
}

std::string vmFormatNumber(double value, std::string_view format)
{
    return IsGeneral(format) ? Shortest(value) : FormatWide(value, format);
}

// Writes 15 significant digits and reads them back: 0.30000000000000004 becomes "0.3" and then
// 0.3.
double WithoutNoise(double value)
{
    std::array<char, 32> digits;
    std::snprintf(digits.data(), digits.size(), "%.15g", value);
    return ParseDouble(digits.data()).value;
}

std::string vmFormatLongLong(std::int64_t value, std::string_view format)
{
    return IsGeneral(format) ? std::to_string(value) : FormatWide(static_cast<long double>(value), format);
}

// Each "@" takes one character of the text: "12345" under "@@@-@@" is "123-45". Too short a text
// leaves its places empty, so "12" gives "12-"; what is too long follows at the end. A format
// without "@" leaves the text as it is.
std::string vmFormatString(std::string_view text, std::string_view format)
{
    auto place = FindAtCharacter(format, "@");
    if (place == format.npos)
        return std::string(text);
    std::string result;
    for (; place != format.npos; place = FindAtCharacter(format, "@")) {
        auto const length = text.empty() ? 0 : CharacterLength(text, 0);
        result.append(format.substr(0, place)).append(text.substr(0, length));
        format.remove_prefix(place + 1);
        text.remove_prefix(length);
    }
    return result.append(format).append(text);
}

ParsedNumber<std::int64_t> ParseInteger(std::string_view text) { return Parse<std::int64_t>(text); }
ParsedNumber<double> ParseDouble(std::string_view text) { return Parse<double>(text); }

// Arguments are used up in order, and surplus ones are ignored. A placeholder takes at least its
// "%" off the format, so the loop ends.
std::string FormatArguments(std::string_view format, std::initializer_list<FormatArgument> arguments)
{
    std::string result;
    auto argument = arguments.begin();
    while (!format.empty()) {
        auto const plain = std::min(format.find('%'), format.size());
        result += format.substr(0, plain);
        format.remove_prefix(plain);
        if (format.empty())
            break;
        Placeholder const placeholder(format);
        if (!placeholder.TakesArgument())
            result += '%';
        else if (argument != arguments.end())
            placeholder.Fill(*argument++, result);
    }
    return result;
}
