/*
 * Decides how script variables of each type behave: which kind of value they take, what an unset
 * one holds, whether a value fits, and how values are compared and added. The type table is the
 * base for this, and for numbers the order of its rows is the order of width. Arithmetic goes
 * through Decimal: ToDecimal turns a value into one, and ToNumber brings the result back to a
 * 64-bit integer where nothing gets lost. Dates and times stay texts and are read just to check or
 * compare them.
 */
#include "platform/running/ScriptTypes.h"

#include "platform/CodePage.h"
#include "platform/source/ValueReader.h"
#include "platform/values/Formats.h"
#include "platform/values/StoredDates.h"

#include <algorithm>
#include <charconv>

namespace {

constexpr struct TypeRow {
    TypeCode type;
    ValueKind kind;
    bool isWhole = false;
} types[] = {
    { SimpleType::Integer, ValueKind::number, true }, // numbers: a wider one follows
    { SimpleType::UnsignedInteger, ValueKind::number, true },
    { SimpleType::Long, ValueKind::number, true },
    { SimpleType::UnsignedLong, ValueKind::number, true },
    { SimpleType::LongLong, ValueKind::number, true },
    { SimpleType::Decimal, ValueKind::number },
    { SimpleType::Real, ValueKind::number },
    { SimpleType::Double, ValueKind::number },
    { SimpleType::String, ValueKind::text },
    { SimpleType::Character, ValueKind::text },
    { SimpleType::Boolean, ValueKind::truth },
    { SimpleType::Date, ValueKind::date },
    { SimpleType::Time, ValueKind::time },
    { SimpleType::DateTime, ValueKind::dateTime },
};

// A pointer into the table, so that two rows can also be compared by their place. Null for a type
// without a row, which KindOfType turns into none.
TypeRow const* RowOf(TypeCode type)
{
    auto const* const row = std::ranges::find(types, type, &TypeRow::type);
    return row == std::end(types) ? nullptr : row;
}

// The digits count that somebody wrote or reads, not their nearest binary number: 0.1 + 0.2 is 0.3.
Decimal ToDecimal(Value const& number)
{
    if (auto const* const decimal = std::get_if<Decimal>(&number))
        return *decimal;
    auto const* const real = std::get_if<double>(&number);
    return Decimal(real ? vmFormatNumber(*real, "[GENERAL]") : std::to_string(number.Integer()));
}

// Without the decimals. None: it has too many digits.
std::optional<std::int64_t> ToWholeNumber(Decimal const& number)
{
    // from_chars stops at the decimal point, which cuts towards zero: 12.7 gives 12 and -3.9 gives
    // -3.
    auto const& digits = number.Text();
    std::int64_t whole = 0;
    auto const error = std::from_chars(digits.data(), digits.data() + digits.size(), whole).ec;
    return error == std::errc() ? std::optional(whole) : std::nullopt;
}

Value ToNumber(Decimal number)
{
    // A number with a point, or with more digits than 64 bits can hold, stays a Decimal.
    auto const whole = number.Text().find('.') == std::string::npos ? ToWholeNumber(number) : std::nullopt;
    return whole ? Value(*whole) : Value(std::move(number));
}

std::optional<DateTime> ReadDate(Value const& text, ValueKind kind)
{
    return ReadStoredDate(text.Text(),
        kind == ValueKind::date       ? DateTimeKind::Date
            : kind == ValueKind::time ? DateTimeKind::Time
                                      : DateTimeKind::DateAndTime);
}

}

ValueKind KindOfType(TypeCode type)
{
    auto const* const row = RowOf(type);
    return row ? row->kind : ValueKind::none;
}

std::string_view NameOf(ValueKind kind)
{
    // In the order of ValueKind, whose value is the index: a new kind needs its name at the same
    // place.
    constexpr std::string_view names[]
        = { "an object", "a text", "a number", "true or false", "a date", "a time", "a date with a time" };
    return names[static_cast<std::size_t>(kind)];
}

TypeCode TypeOfSum(TypeCode a, TypeCode b)
{
    // The later row is the wider type: Integer and Long give Long. Apart from texts, both types
    // need a row, because the pointer is followed.
    return KindOfType(a) == ValueKind::text ? TypeCode { SimpleType::String }
                                            : std::max(RowOf(a), RowOf(b))->type;
}

TypeCode WidestType(TypeCode type)
{
    switch (KindOfType(type)) {
    case ValueKind::text:
        return SimpleType::String;
    case ValueKind::number:
        return SimpleType::Double;
    default:
        return type;
    }
}

// Dates and times are the texts that databases have.
Value FirstValue(TypeCode type)
{
    switch (KindOfType(type)) {
    case ValueKind::text:
        return std::string();
    case ValueKind::date:
        return PlainText(DateTime { CalendarDate(), {} });
    case ValueKind::time:
        return PlainText(DateTime { {}, TimeOfDay() });
    case ValueKind::dateTime:
        return PlainText(DateTime { CalendarDate(), TimeOfDay() });
    default:
        return std::int64_t { 0 };
    }
}

std::optional<Value> Convert(Value value, TypeCode type)
{
    auto const kind = KindOfType(type);
    bool const isText = std::holds_alternative<std::string>(value);
    bool const wantsText = kind != ValueKind::number && kind != ValueKind::truth;
    // Has to come before the test for text, so that a missing value passes whatever the type is.
    if (value.IsMissing())
        return value;
    if (isText != wantsText)
        return {};
    if (type == SimpleType::Character)
        return value.Text().substr(0, CharacterLength(value.Text(), 0));
    if (kind == ValueKind::number && RowOf(type)->isWhole) {
        // The decimals are cut before the range is tested: where the highest is 32767, 32767.9
        // fits as 32767 and 32768 does not.
        auto const whole = ToWholeNumber(ToDecimal(value));
        auto const range = RangeOf(type);
        if (!whole || *whole < range.lowest || *whole > range.highest)
            return {};
        return *whole;
    }
    if (kind == ValueKind::number)
        return ToNumber(ToDecimal(value));
    // The text must be readable as this kind, but it is handed back as it came.
    if (wantsText && kind != ValueKind::text && !ReadDate(value, kind))
        return {};
    return value;
}

std::strong_ordering Compare(Value const& a, Value const& b, ValueKind kind)
{
    if (kind == ValueKind::text)
        return a.Text() <=> b.Text();
    if (kind == ValueKind::number || kind == ValueKind::truth)
        return ToDecimal(a) <=> ToDecimal(b);
    // What cannot be read counts as a default DateTime.
    auto const first = ReadDate(a, kind).value_or(DateTime()),
               second = ReadDate(b, kind).value_or(DateTime());
    return std::tie(first.date, first.time) <=> std::tie(second.date, second.time);
}

Value Add(Value const& a, Value const& b, char sign)
{
    if (a.IsMissing() || b.IsMissing())
        return {};
    // Only the first value is asked, so the second must be a text as well. The sign plays no part
    // here.
    if (std::holds_alternative<std::string>(a))
        return a.Text() + b.Text();
    return ToNumber(ToDecimal(a) + (sign == '-' ? -ToDecimal(b) : ToDecimal(b)));
}
