/*
 * Translates values of properties into text and back, with the type code choosing the form.
 * ValueToText sends lists and single values separate ways, and gives nothing where a value has no
 * text. TextToValue also tells whether the text was read as a whole, so a caller can refuse a
 * number with something behind it. PropertyValue is the way in for a property row and does without
 * that answer.
 */
#include "symbols/ValueTexts.h"

#include "platform/CodePage.h"
#include "platform/values/DateFormats.h"
#include "platform/values/Formats.h"
#include "platform/values/Literals.h"

#include <algorithm>
#include <limits>

static std::optional<std::string> DateText(Value const& value, std::string_view format)
{
    auto const* date = std::get_if<DateTime>(&value);
    return date ? std::optional(vmFormatDateTime(*date, format)) : std::nullopt;
}

// A character may be held as text or as its number: 65 gives "A".
static std::string CharacterText(Value const& value)
{
    auto const* const text = std::get_if<std::string>(&value);
    return text ? *text : std::string(1, static_cast<char>(value.Integer()));
}

static std::optional<std::string> ScalarText(TypeCode type, Value const& value)
{
    switch (type) {
    case SimpleType::Integer:
    case SimpleType::Long:
    case SimpleType::UnsignedInteger:
    case SimpleType::UnsignedLong:
    case SimpleType::LongLong:
        return std::to_string(value.Integer());
    case SimpleType::Boolean:
        return value.Integer() ? "true" : "false";
    case SimpleType::String:
        return value.Text();
    case SimpleType::Character:
        return CharacterText(value);
    case SimpleType::Real:
        // Narrowed to float first, so that the digits are those of a real and not of the double
        // that carries it.
        return Decimal::FromReal(static_cast<float>(value.Double())).Text();
    case SimpleType::Double:
        return vmFormatNumber(value.Double(), "[GENERAL]");
    case SimpleType::Decimal:
        // A value that holds no Decimal has no text here, and is not converted.
        if (auto const* decimal = std::get_if<Decimal>(&value))
            return decimal->Text();
        return {};
    case SimpleType::Date:
        return DateText(value, "yyyy-mm-dd");
    case SimpleType::Time:
        return DateText(value, "hh:mm:ss.ffffff");
    case SimpleType::DateTime:
        return DateText(value, "yyyy-mm-dd hh:mm:ss.ffffff");
    default:
        // What is left are enumerated types, whose number is looked up; an unknown number has no
        // text.
        if (auto const* word = FindEnumeratedWord(type, static_cast<int>(value.Integer())))
            return std::string(word->word);
        return {};
    }
}

static bool HasListText(TypeCode type)
{
    switch (type) {
    case SimpleType::Integer:
    case SimpleType::Long:
    case SimpleType::String:
    case SimpleType::Boolean:
    case SimpleType::UnsignedInteger:
    case SimpleType::UnsignedLong:
    case SimpleType::Character:
    case SimpleType::LongLong:
        return true;
    default:
        return false;
    }
}

static std::optional<std::string> ListText(TypeCode type, std::vector<Value> const& items)
{
    if (!HasListText(type))
        return {};
    // The numbers 1 and 2 become {1,2}, the strings a and b become {"a","b"}, and an empty list
    // becomes {}.
    std::string text = "{";
    for (auto const& item : items) {
        // Compares addresses, not values, so an item equal to the first still gets its comma.
        if (&item != &items.front())
            text += ',';
        auto const itemText = ScalarText(type, item).value_or("");
        text += type == SimpleType::String ? '"' + EscapeStringObject(itemText) + '"' : itemText;
    }
    return text + '}';
}

std::optional<std::string> ValueToText(TypeCode type, Value const& value)
{
    // Lists are taken out before the test for a missing value, which is for single ones.
    if (auto const* items = std::get_if<std::vector<Value>>(&value))
        return ListText(type, *items);
    // These two types go on to ScalarText even when the value is missing; for the others a missing
    // value means no text.
    bool const canBeMissing = type == SimpleType::String || type == SimpleType::Double;
    if (value.IsMissing() && !canBeMissing)
        return {};
    return ScalarText(type, value);
}

// A number out of range becomes the nearest limit and is not refused: -5 as UnsignedLong gives 0.
// Whether the text was read whole is passed on untouched.
static TextValue Number(std::string_view text, std::int64_t least, std::int64_t most)
{
    auto const number = ParseInteger(text);
    return { Value(std::clamp(number.value, least, most)), number.whole };
}

static std::optional<TextValue> DateValue(std::string_view text, DateTimeKind kind)
{
    auto const date = vmParseDateTime(text, kind);
    return date ? std::optional(TextValue { Value(*date), true }) : std::nullopt;
}

std::optional<TextValue> TextToValue(TypeCode type, std::string_view text)
{
    using Long = std::numeric_limits<std::int32_t>;
    using LongLong = std::numeric_limits<std::int64_t>;
    switch (type) {
    // Both are held to 32 bits with a sign, so 70000 and -1 stay as they are.
    case SimpleType::Integer:
    case SimpleType::UnsignedInteger:
        return Number(text, Long::min(), Long::max());
    case SimpleType::Long: { // 4294967295 is -1: colours are written without a sign, too
        auto const number = ParseInteger(text);
        // True from 0 to 4294967295. The cast leaves the lower half alone and turns 2147483648
        // into -2147483648. Negative and larger numbers are clamped instead: 4294967296 becomes
        // 2147483647.
        bool const isUnsigned = number.value == static_cast<std::uint32_t>(number.value);
        return isUnsigned
            ? TextValue { Value(std::int64_t { static_cast<std::int32_t>(number.value) }), number.whole }
            : Number(text, Long::min(), Long::max());
    }
    case SimpleType::UnsignedLong:
        return Number(text, 0, std::numeric_limits<std::uint32_t>::max());
    case SimpleType::LongLong:
        return Number(text, LongLong::min(), LongLong::max());
    case SimpleType::Boolean:
        // Any text but "true" means false; this case never fails.
        return TextValue { Value(std::int64_t { SameName(text, "true") }), true };
    case SimpleType::String:
    case SimpleType::Character:
        return TextValue { Value(std::string(text)), true };
    case SimpleType::Real:
        // Goes through single precision, as ScalarText does on the way back.
        return TextValue { Value(static_cast<double>(Decimal(text).Real())), true };
    case SimpleType::Double: {
        auto const number = ParseDouble(text);
        return TextValue { Value(number.value), number.whole };
    }
    case SimpleType::Decimal:
        return TextValue { Value(Decimal(text)), true };
    case SimpleType::Date:
        return DateValue(text, DateTimeKind::Date);
    case SimpleType::Time:
        return DateValue(text, DateTimeKind::Time);
    case SimpleType::DateTime:
        return DateValue(text, DateTimeKind::DateAndTime);
    default:
        // A word without the closing exclamation mark is refused before it is looked up.
        if (auto const* word = text.ends_with('!') ? FindEnumeratedWord(type, text) : nullptr)
            return TextValue { Value(std::int64_t { word->number }), true };
        return {};
    }
}

static Value ListValue(TypeCode type, std::string_view text)
{
    std::vector<Value> items;
    // Items stay text only for String; for other types the list is read as whole numbers.
    if (type == SimpleType::String)
        for (auto& item : ParseStringList(text))
            items.emplace_back(std::move(item));
    else
        for (auto const item : ParseIntegerList(text))
            items.emplace_back(std::int64_t { item });
    return items;
}

Value PropertyValue(PropertyRow const& property, std::string_view text)
{
    if (property.isList)
        return ListValue(property.type, text);
    // Text that cannot be read gives an empty Value. A number that was read only in part is still
    // taken, as its whole flag is not looked at.
    auto parsed = TextToValue(property.type, text);
    return parsed ? std::move(parsed->value) : Value();
}
