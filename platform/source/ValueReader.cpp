/*
 * Reads one value, or a list of them in braces, as a declaration writes it. ReadValue takes care
 * of the braces and commas, and ReadItem picks the function for the type. On success each function
 * leaves the reader behind what it has read. On failure it returns false, and the reader keeps the
 * reason and the place. The value may be changed by then, so callers have to look at the result
 * first.
 */
#include "platform/source/ValueReader.h"

#include "platform/catalogue/Catalogue.h"
#include "platform/values/Formats.h"

#include <charconv>
#include <limits>

namespace {

bool Expected(TokenReader& reader, std::string_view what)
{
    return reader.Fail(FormatText("Here stands no %s.", what));
}

template<class Number>
bool ReadDigits(TokenReader const& reader, Number& number)
{
    // std::from_chars accepts a "-" but no "+", so the plus is removed.
    auto token = reader.Token();
    if (token.starts_with('+'))
        token.remove_prefix(1);
    auto const [end, error] = std::from_chars(token.data(), token.data() + token.size(), number);
    // The whole token must be used up. An integer read from "1.5" or from the date 2002-01-31
    // would stop early, and it is refused for that.
    return reader.Kind() == TokenKind::number && error == std::errc() && end == token.data() + token.size();
}

bool ReadInteger(TokenReader& reader, TypeCode type, Value& value)
{
    std::int64_t number = 0;
    auto const range = RangeOf(type);
    // For an unsigned type -1 is read without trouble and then fails at the range.
    if (!ReadDigits(reader, number) || number < range.lowest || number > range.highest)
        return reader.Fail(FormatText("\"%s\" is no %s.", reader.Token(), SystemTypeName(type)));
    value = number;
    reader.Next();
    return true;
}

bool ReadReal(TokenReader& reader, TypeCode type, Value& value)
{
    double number = 0;
    if (!ReadDigits(reader, number))
        return reader.Fail(FormatText("\"%s\" is no number.", reader.Token()));
    // A decimal is made from the written digits, as the way through a double could round them. The
    // double read above serves as a check, so numbers beyond its range are refused here too.
    if (type == SimpleType::Decimal)
        value = Decimal(reader.Token());
    else
        value = number;
    reader.Next();
    return true;
}

bool ReadString(TokenReader& reader, Value& value)
{
    if (reader.Kind() != TokenKind::text)
        return Expected(reader, "text in quotes");
    value = reader.TakeText();
    return true;
}

bool ReadBoolean(TokenReader& reader, Value& value)
{
    bool const isTrue = reader.IsName("true");
    if (!isTrue && !reader.IsName("false"))
        return Expected(reader, "true or false");
    // Stored as the number 1 or 0.
    value = std::int64_t { isTrue };
    reader.Next();
    return true;
}

bool ReadWord(TokenReader& reader, TypeCode type, Value& value)
{
    // The scanner leaves the "!" on the name, so the word is looked up with it.
    auto const* word = reader.Kind() == TokenKind::name ? FindEnumeratedWord(type, reader.Token()) : nullptr;
    if (!word)
        return reader.Fail(FormatText("\"%s\" is no value of %s.", reader.Token(), SystemTypeName(type)));
    value = std::int64_t { word->number };
    reader.Next();
    return true;
}

// One part in brackets, in quotes or bare; an empty one is a missing part.
template<class Part>
bool ReadPart(TokenReader& reader, DateTimeKind kind, std::optional<Part> DateTime::*part, DateTime& value)
{
    // Without quotes, 2002-01-31 or 12:30:15 arrives as a number token.
    if (reader.Kind() != TokenKind::text && reader.Kind() != TokenKind::number)
        return Expected(reader, "date or time");
    // Empty quotes succeed and leave the part unset.
    if (!reader.Token().empty()) {
        auto const read = vmParseDateTime(reader.Token(), kind);
        // The parser may succeed and still not deliver the part wanted here, so both are checked.
        if (!read || !((*read).*part))
            return reader.Fail(FormatText("\"%s\" is no date or time.", reader.Token()));
        value.*part = (*read).*part;
    }
    reader.Next();
    return true;
}

template<class Part>
bool ReadWrappedPart(TokenReader& reader, std::string_view name, DateTimeKind kind,
    std::optional<Part> DateTime::*part, DateTime& value)
{
    if (!reader.TakeName(name))
        return ReadPart(reader, kind, part, value);
    // When ReadPart has failed already, Expected changes nothing, because the reader keeps its
    // first fault with the more exact reason.
    return (reader.Take('(') && ReadPart(reader, kind, part, value) && reader.Take(')'))
        || Expected(reader, "date or time in brackets");
}

bool ReadDateTime(TokenReader& reader, TypeCode type, Value& value)
{
    DateTime read;
    bool isRead = false;
    if (type == SimpleType::Date)
        isRead = ReadWrappedPart(reader, "date", DateTimeKind::Date, &DateTime::date, read);
    else if (type == SimpleType::Time)
        isRead = ReadWrappedPart(reader, "time", DateTimeKind::Time, &DateTime::time, read);
    else
        isRead = (reader.TakeName("datetime") && reader.Take('(')
                     && ReadWrappedPart(reader, "date", DateTimeKind::Date, &DateTime::date, read)
                     && reader.Take(',')
                     && ReadWrappedPart(reader, "time", DateTimeKind::Time, &DateTime::time, read)
                     && reader.Take(')'))
            || Expected(reader, "date with time");
    // Assigned on failure as well, perhaps with one part only.
    value = read;
    return isRead;
}

bool ReadItem(TokenReader& reader, TypeCode type, Value& value)
{
    switch (type) {
    case SimpleType::Integer:
    case SimpleType::Long:
    case SimpleType::UnsignedInteger:
    case SimpleType::UnsignedLong:
    case SimpleType::LongLong:
        return ReadInteger(reader, type, value);
    case SimpleType::Real:
    case SimpleType::Double:
    case SimpleType::Decimal:
        return ReadReal(reader, type, value);
    case SimpleType::String:
    case SimpleType::Character:
        return ReadString(reader, value);
    case SimpleType::Boolean:
        return ReadBoolean(reader, value);
    case SimpleType::Date:
    case SimpleType::Time:
    case SimpleType::DateTime:
        return ReadDateTime(reader, type, value);
    // Types not named above are taken for enumerated ones; a type without such words ends in a
    // fault.
    default:
        return ReadWord(reader, type, value);
    }
}

}

// A long also holds colours, which are written without a sign.
WholeNumbers RangeOf(TypeCode type)
{
    using Wide = std::numeric_limits<std::int64_t>;
    using Signed = std::numeric_limits<std::int32_t>;
    using Unsigned = std::numeric_limits<std::uint32_t>;
    switch (type) {
    case SimpleType::LongLong:
        return { Wide::min(), Wide::max() };
    case SimpleType::UnsignedInteger:
    case SimpleType::UnsignedLong:
        return { 0, Unsigned::max() };
    // Both -1 and 4294967295 are accepted, 4294967296 is not.
    case SimpleType::Long:
        return { Signed::min(), Unsigned::max() };
    // Integer comes here and gets the full signed range of 32 bits.
    default:
        return { Signed::min(), Signed::max() };
    }
}

bool ReadValue(TokenReader& reader, TypeCode type, bool isList, Value& value)
{
    if (!isList)
        return ReadItem(reader, type, value);
    std::vector<Value> items;
    if (!reader.Take('{'))
        return Expected(reader, "list in braces");
    // "{}" gives an empty list. In "{1,}" an item must follow the comma, so the brace is a fault.
    // At the end of the source neither comma nor item can be read, which ends the loop.
    while (!reader.IsSign('}')) {
        if (!items.empty() && !reader.Take(','))
            return Expected(reader, "comma or closing brace");
        if (!ReadItem(reader, type, items.emplace_back()))
            return false;
    }
    reader.Next();
    // The items reach the value only when the list is complete, so a fault inside it leaves the
    // value as it was.
    value = std::move(items);
    return true;
}
