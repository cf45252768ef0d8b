/*
 * Writes numbers in the form of a mask and reads typed ones back. Reading goes through ValueOf,
 * which drops the commas that part digits, and then ReadTypedNumber. Writing ends in InForm, with
 * the form as it is for Rounded and with room for more decimals for Whole. Typing may leave a text
 * that does not fit, which Finished then keeps and Refusal explains.
 */
#include "platform/values/NumberMask.h"

#include "platform/values/Decimal.h"
#include "platform/values/Formats.h"
#include "platform/values/TypingFormats.h"

#include <algorithm>
#include <cctype>

namespace {

// With room for all decimals of the number.
std::string WithDecimalsOf(double number, std::string form)
{
    // Counts the decimals that the number needs and adds a "#" for those that the form lacks.
    // 1.234 needs 4 characters with its point and "##0.0" has 2, which gives "##0.0##"; "##0" gets
    // a point too, as "##0.###". Under "%" the hundredfold counts, since 0.125 is seen as 12.5. An
    // empty form stays empty.
    constexpr std::string_view places = "#0,.";
    auto const text = vmFormatNumber(WithoutNoise(ShowsHundredths(form) ? number * 100 : number), {});
    auto const needed = text.size() - std::min(text.find('.'), text.size()); // with the point
    auto const first = std::min(form.find_first_of(places), form.size());
    auto const end = std::min(form.find_first_not_of(places, first), form.size());
    auto const point = std::min(form.find('.', first), end);
    if (!form.empty() && needed > end - point)
        form.insert(end,
            (point == end ? "." : "") + std::string(needed - std::max<std::size_t>(end - point, 1), '#'));
    return form;
}

Decimal InRange(std::string_view range, Decimal number)
{
    // An empty end is open. The lower end is applied last, so it wins should the two contradict
    // each other.
    auto const [least, most] = EndsOfRange(range);
    number = most.empty() ? number : std::min(number, Decimal(most));
    return least.empty() ? number : std::max(number, Decimal(least));
}

}

NumberMask::NumberMask(InputMask const& mask)
    : form(FullForm(mask))
    , range(mask.range)
    , increment(mask.increment)
{
}

std::string NumberMask::Shown(std::string_view value) const
{
    // What is no plain number is tried as if it had been typed.
    return !value.empty() && ParseDouble(value).whole ? Whole(std::string(value)) : Finished(value);
}

std::string NumberMask::Finished(std::string_view text) const
{
    auto const number = ReadTypedNumber(ValueOf(text), form);
    auto const whole = number ? Whole(*number) : std::string();
    // Reads back what the form made of the number; if the value has changed, the text stays as
    // typed. Without a number, whole is empty and written is none, so that *number is not reached.
    auto const written = ReadTypedNumber(ValueOf(whole), form); // with fewer digits than it has, perhaps
    return written && Decimal(*written) == Decimal(*number) ? whole : std::string(text);
}

std::string NumberMask::Rounded(std::string_view value) const
{
    // Unlike Whole, this adds no decimals to the form, so surplus ones are rounded away.
    return !value.empty() && ParseDouble(value).whole ? InForm(std::string(value), form) : std::string(value);
}

std::string NumberMask::Whole(std::string const& number) const
{
    return InForm(number, WithDecimalsOf(ParseDouble(number).value, form));
}

std::string NumberMask::InForm(std::string const& number, std::string form)
{
    auto const whole = ParseInteger(number); // it may have more digits than a double
    // An integer goes through vmFormatLongLong, since a double cannot hold 9007199254740993.
    // Fractions do not equal their integer's text and go through the double.
    bool const isExact = whole.whole && std::to_string(whole.value) == Decimal(number).Text();
    auto const write = [&] {
        return isExact ? vmFormatLongLong(whole.value, form)
                       : vmFormatNumber(ParseDouble(number).value, form);
    };
    auto const text = write();
    auto const last = form.find_last_of('#', form.find('.'));
    if (last == form.npos || text.find_first_of("0123456789") != text.npos)
        return text;
    // write refers to this same form and sees the change: "$###" becomes "$##0" for a 0 that left
    // no digit.
    form[last] = '0'; // or nobody could tell 0 from nothing
    return write();
}

std::string NumberMask::ValueOf(std::string_view text) const
{
    std::string value(text);
    // The comma in "1,234.50" goes. The one in "12,5" stays, and ReadTypedNumber then refuses the
    // text instead of taking it for 125.
    if (!HasDecimalComma(text))
        std::erase(value, ',');
    return value;
}

std::optional<double> NumberMask::NumberIn(std::string_view text) const
{
    auto const number = ReadTypedNumber(ValueOf(text), form);
    return number ? std::optional(ParseDouble(*number).value) : std::nullopt;
}

// "12,5" is meant in another way than it would be read. Where digits are parted, one may have been taken out:
// "1,34.50" is not, and without decimals "12,50" is not either.
bool NumberMask::HasDecimalComma(std::string_view text) const
{
    constexpr int parted = 3;
    auto const comma = text.rfind(',');
    if (comma == text.npos)
        return false;
    auto const point = text.find('.');
    // Three digits behind the last comma are a group, as in "1,234", unless nothing but zeros
    // stands before it, as in "0,125". Beside a point, the later sign decides: "1.234,50" has a
    // decimal comma.
    auto const behind = std::ranges::count_if(
        text.substr(comma), [](unsigned char each) { return std::isdigit(each) != 0; });
    return (form.find('.') != form.npos || form.find(',') == form.npos)
        && (point == text.npos ? behind != parted || HasCommaBehindZero(text) : comma > point);
}

std::string NumberMask::Refusal(std::string_view text) const
{
    if (!text.empty() && !NumberIn(text))
        return RefusalOfNumber(text, form, [this](auto const& example) { return HasRoomFor(example); });
    return HasRoomFor(text) ? std::string() : FormatText("\"%s\" does not fit here.", text);
}

bool NumberMask::HasRoomFor(std::string_view number) const
{
    auto const digits = [](std::string_view part) {
        return std::ranges::count_if(
            part, [](unsigned char each) { return std::isdigit(each) || each == '#'; });
    };
    std::string_view const places = form;
    // Places before and behind the point are compared apart: "1234.5" does not fit "##0.00", which
    // has three before it.
    auto const point = std::min(number.find('.'), number.size()),
               formPoint = std::min(places.find('.'), places.size());
    return form.empty()
        || (digits(number.substr(0, point)) <= digits(places.substr(0, formPoint))
            && digits(number.substr(point)) <= digits(places.substr(formPoint)));
}

std::optional<MaskedText> NumberMask::Type(MaskedText now, std::string_view typed) const
{
    auto const isDigit = [](char each) { return std::isdigit(static_cast<unsigned char>(each)) != 0; };
    // "12|34.00", with the caret at the bar, becomes "12.|00".
    auto const at = std::min(now.caret, now.text.size()), point = now.text.find('.');
    if (typed == "." && point != std::string::npos && at <= point) { // the one that is there is meant
        now.text.erase(at, point - at);
        return MaskedText { now.text, at + 1 };
    }
    // typed must not be empty, as its first byte is looked at.
    bool const isBeforeDecimal = isDigit(typed[0]) && point < at && isDigit(now.text.c_str()[at]);
    now.text.insert(at, typed);
    // With two decimals in the form, 7 typed at "1.|50" gives "1.750" and then "1.70".
    if (isBeforeDecimal && !HasRoomFor(std::string_view(now.text).substr(point)))
        now.text.erase(at + 1, 1); // all are there already, and are typed over
    return MaskedText { now.text, at + typed.size() };
}

MaskedText NumberMask::Clear(MaskedText now, std::size_t end) const
{
    if (now.caret < std::min(end, now.text.size()))
        now.text.erase(now.caret, end - now.caret);
    return now;
}

MaskedText NumberMask::Spin(MaskedText now, int steps) const
{
    auto const number = ReadTypedNumber(ValueOf(now.text), form);
    // A text that is no number stays as it is, while an empty one counts from 0.
    if (!number && !now.text.empty())
        return now;
    // The step becomes a Decimal by way of its text, so that repeated steps of 0.1 gather no
    // binary remainders.
    Decimal const step(vmFormatNumber(WithoutNoise(steps * increment), {}));
    auto const next = Whole(InRange(range, Decimal(number.value_or("0")) + step).Text());
    // Under "##0", a step of 1 up from 999 leaves 999. A text that has no room already may still
    // change, or it could not be spun back into the form.
    return HasRoomFor(next) || !HasRoomFor(now.text) ? MaskedText { next } : now;
}
