/*
 * Keeps numbers as decimal text and calculates on the digits, so that nothing is lost to binary
 * rounding. The constructor brings every notation into one normal form, which lets equality simply
 * compare texts. Negation, addition and conversion from a float pass their raw result through that
 * constructor, so they may leave padding zeros or a "-0" for it to tidy. Ordering is built on
 * addition: it looks at the sign of a difference.
 */
#include "platform/values/Decimal.h"

#include <algorithm>
#include <array>
#include <charconv>
#include <limits>

namespace {
constexpr int largestExponent = 400; // more than a double knows, little enough to write out the zeros

std::string_view TakeDigits(std::string_view& text)
{
    auto const digits = text.substr(0, std::min(text.find_first_not_of("0123456789"), text.size()));
    text.remove_prefix(digits.size());
    return digits;
}

// Gives 0 where no exponent follows. The limit keeps "1e999999999" from asking for that many
// zeros.
int ExponentOf(std::string_view text)
{
    if (!text.starts_with('e') && !text.starts_with('E'))
        return 0;
    // from_chars reads a minus sign but no plus sign, so the plus goes together with the "e".
    text.remove_prefix(text.substr(1).starts_with('+') ? 2 : 1);
    int exponent = 0;
    // On overflow from_chars leaves the variable as it was, so the sign in the text decides which
    // limit applies.
    if (std::from_chars(text.data(), text.data() + text.size(), exponent).ec
        == std::errc::result_out_of_range)
        exponent = text.starts_with('-') ? -largestExponent : largestExponent;
    return std::clamp(exponent, -largestExponent, largestExponent);
}

// A number beyond the range of the type becomes its largest or lowest finite value, not infinity.
template<class Number>
Number Nearest(std::string const& text)
{
    Number number = 0;
    if (std::from_chars(text.data(), text.data() + text.size(), number).ec == std::errc())
        return number;
    // True when only zeros stand before the point, as in "-0.000…1"; a large number has another
    // digit there first.
    if (text.find_first_not_of("-0") == text.find('.')) // too small rather than too large
        return 0;
    return text.starts_with('-') ? std::numeric_limits<Number>::lowest() : std::numeric_limits<Number>::max();
}

bool IsNegative(Decimal const& number) { return number.Text().starts_with('-'); }

// The digits of a number, without its point, with so many before and behind it.
struct Digits {
    // The sign, if there is one, is skipped by using the bool as a start position. Without a
    // point, `whole` is the full length and the erase does nothing.
    explicit Digits(Decimal const& number)
        : text(number.Text(), IsNegative(number))
        , whole(std::min(text.find('.'), text.size()))
    {
        text.erase(whole, 1);
    }
    std::size_t Decimals() const { return text.size() - whole; }
    // Neither count may be smaller than what is there already, or the unsigned subtraction wraps.
    // "12.5" filled to 4 and 2 becomes "001250" with `whole` at 4.
    void Fill(std::size_t before, std::size_t behind)
    {
        text.append(behind - Decimals(), '0').insert(0, before - whole, '0');
        whole = before;
    }

    // Must stay declared before `whole`, whose initial value is searched for in it.
    std::string text;
    std::size_t whole;
};
}

// Collects the digits without their point and moves the point by the exponent. "-012.50e1" gives
// the digits "01250" with the point at 3, then at 4, and so "-125".
Decimal::Decimal(std::string_view source)
{
    source.remove_prefix(std::min(source.find_first_not_of(" \t\r\n"), source.size()));
    bool const negative = source.starts_with('-');
    if (negative || source.starts_with('+'))
        source.remove_prefix(1);

    std::string digits(TakeDigits(source));
    auto point = static_cast<std::ptrdiff_t>(digits.size());
    if (source.starts_with('.')) {
        source.remove_prefix(1);
        digits += TakeDigits(source);
    }
    if (digits.empty())
        return;
    point += ExponentOf(source);
    // ".5e-3" has its point at -3: three zeros in front make "0005", read as 0.0005.
    if (point < 0)
        digits.insert(0, static_cast<std::size_t>(-point), '0');
    point = std::max<std::ptrdiff_t>(point, 0);
    // "5e3" has its point at 4, behind the only digit, so zeros fill it up to "5000".
    digits.resize(std::max(digits.size(), static_cast<std::size_t>(point)), '0');

    auto const whole = std::string_view(digits).substr(0, static_cast<std::size_t>(point));
    auto const fraction = std::string_view(digits).substr(whole.size());
    auto const firstDigit = std::min(whole.find_first_not_of('0'), whole.size());
    auto const lastDigit = fraction.find_last_not_of('0');
    auto const isWhole = lastDigit == std::string_view::npos;
    // Zero keeps the default text, without a sign; IsNegative and equality rely on there being no
    // "-0".
    if (isWhole && firstDigit == whole.size())
        return;
    text.assign(negative ? 1 : 0, '-');
    text.append(firstDigit == whole.size() ? "0" : whole.substr(firstDigit));
    if (!isWhole)
        text.append(".").append(fraction.substr(0, lastDigit + 1));
}

Decimal Decimal::FromReal(float real)
{
    std::array<char, 32> digits;
    auto const end = std::to_chars(digits.begin(), digits.end(), real, std::chars_format::scientific).ptr;
    return Decimal(std::string_view(digits.begin(), end));
}

float Decimal::Real() const { return Nearest<float>(text); }
double Decimal::Double() const { return Nearest<double>(text); }

Decimal operator-(Decimal const& number)
{
    return Decimal(IsNegative(number) ? number.text.substr(1) : "-" + number.text);
}

// Adds digit by digit from the right. With unlike signs it subtracts the smaller size from the
// larger, and the result takes the sign of the larger.
Decimal operator+(Decimal const& a, Decimal const& b)
{
    Digits larger(a), smaller(b);
    auto const before = std::max(larger.whole, smaller.whole) + 1; // one to carry into
    auto const behind = std::max(larger.Decimals(), smaller.Decimals());
    larger.Fill(before, behind);
    smaller.Fill(before, behind);
    bool isNegative = IsNegative(a);
    bool const isDifference = isNegative != IsNegative(b);
    // Both texts have the same length here, so comparing them as texts compares them as numbers.
    if (isDifference && larger.text < smaller.text) {
        std::swap(larger, smaller);
        isNegative = !isNegative;
    }
    for (auto at = larger.text.size(), carried = std::size_t { 0 }; at-- > 0;) {
        auto& digit = larger.text[at];
        auto const taken = static_cast<std::size_t>(smaller.text[at] - '0') + carried;
        // A difference borrows 10 in advance: 5 - 7 gives 8, below 10, so the borrow is carried
        // on; 8 - 3 gives 15, which leaves 5 and carries nothing.
        auto const sum = static_cast<std::size_t>(digit - '0') + (isDifference ? 10 - taken : taken);
        carried = isDifference ? sum < 10 : sum >= 10;
        digit = static_cast<char>('0' + sum % 10);
    }
    return Decimal((isNegative ? "-" : "") + larger.text.insert(before, "."));
}

std::strong_ordering operator<=>(Decimal const& a, Decimal const& b)
{
    auto const difference = a + -b;
    return IsNegative(difference) ? std::strong_ordering::less
        : difference == Decimal() ? std::strong_ordering::equal
                                  : std::strong_ordering::greater;
}
