/*
 * Checks the conversion between typed values and their text, in both directions. Every test walks
 * a table of cases. The first writes a value and reads the text back, expecting an equal value;
 * the second reads text that is malformed, out of range or of a type that cannot take it; the
 * third writes lists, which are not read back. An empty optional stands for a conversion that
 * yields nothing.
 */
#include "symbols/ValueTexts.h"

#include "platform/catalogue/TypeCodes.h"

#include <gtest/gtest.h>

using namespace std::string_literals;

// Widens the literal to 64 bits first, so that 0, 1 and -17 all become the same kind of Value.
static Value Number(std::int64_t number) { return number; }

TEST(ValueTexts, ReadBackAsTheSameValue)
{
    // One has no time and the other no date, so a Date or Time row shows that only its own half is
    // written.
    DateTime const day { CalendarDate { 1999, 12, 31 }, {} };
    DateTime const noon { {}, TimeOfDay { 12, 0, 5, 250000 } };
    DateTime const both { day.date, noon.time };
    struct Case {
        TypeCode type;
        Value value;
        std::string text;
    } const cases[] = {
        { SimpleType::Integer, Number(-17), "-17" },
        { SimpleType::UnsignedLong, Number(4294967295), "4294967295" },
        { SimpleType::LongLong, Number(-9000000000000000000), "-9000000000000000000" },
        { SimpleType::Boolean, Number(0), "false" },
        { SimpleType::Boolean, Number(1), "true" },
        { SimpleType::String, "O'Neil ~ \"x\""s, "O'Neil ~ \"x\"" },
        { SimpleType::Character, "a"s, "a" },
        { SimpleType::Real, double { 1.1F }, "1.1" },
        { SimpleType::Double, 0.1, "0.1" },
        { SimpleType::Double, 1e300, "1e+300" },
        { SimpleType::Decimal, Decimal("12345678901234567890.5"), "12345678901234567890.5" },
        { SimpleType::Date, day, "1999-12-31" },
        { SimpleType::Time, noon, "12:00:05.250000" },
        { SimpleType::DateTime, both, "1999-12-31 12:00:05.250000" },
        { EnumeratedType::Alignment, Number(0), "Left!" },
    };
    for (auto const& c : cases) {
        EXPECT_EQ(ValueToText(c.type, c.value), c.text);
        auto const read = TextToValue(c.type, c.text);
        ASSERT_TRUE(read) << c.text;
        // For Real the value is 1.1F widened to double, about 1.1000000238. Its text "1.1" must
        // therefore be rounded to float on reading, or this comparison would fail.
        EXPECT_EQ(read->value, c.value) << c.text;
        EXPECT_TRUE(read->whole) << c.text;
    }
}

TEST(ValueTexts, WhatIsNoValue)
{
    struct Case {
        TypeCode type;
        char const* text;
        // Empty when reading gives no value at all. Long is held to 32 bits in two ways:
        // 99999999999 stops at 2147483647, but 4294967295 turns into -1.
        std::optional<std::int64_t> number;
        // False when text is left over, as the "x" of "42x" is. It is compared only when there is
        // a value, so it means nothing in rows without a number.
        bool whole;
    } const cases[] = {
        { SimpleType::Long, "42x", 42, false },
        { SimpleType::Long, "", 0, true },
        { SimpleType::Long, "99999999999", 2147483647, true },
        { SimpleType::Long, "4294967295", -1, true },
        { SimpleType::Boolean, "TRUE", 1, true },
        { SimpleType::Boolean, "yes", 0, true },
        { EnumeratedType::Alignment, "left", {}, false },
        { EnumeratedType::Alignment, "LEFT!", 0, true },
        { EnumeratedType::Alignment, "middle!", {}, false },
        { SimpleType::Void, "1", {}, false },
    };
    for (auto const& c : cases) {
        auto const read = TextToValue(c.type, c.text);
        ASSERT_EQ(read.has_value(), c.number.has_value()) << c.text;
        if (read) {
            EXPECT_EQ(read->value.Integer(), *c.number) << c.text;
            EXPECT_EQ(read->whole, c.whole) << c.text;
        }
    }
    // A number without a name in the enumeration has no text, and neither has a null date; a null
    // number or string is written as "0" or as nothing.
    EXPECT_FALSE(ValueToText(EnumeratedType::Alignment, Number(77)));
    EXPECT_FALSE(ValueToText(SimpleType::Date, Value()));
    EXPECT_EQ(ValueToText(SimpleType::Double, Value()), "0");
    EXPECT_EQ(ValueToText(SimpleType::String, Value()), "");
}

TEST(ValueTexts, Lists)
{
    using List = std::vector<Value>;
    struct Case {
        TypeCode type;
        List items;
        // Strings are quoted and a tilde goes before quotes, tildes and the t of a tab; a null
        // item looks like an empty string. Lists of dates and reals have no text, hence the empty
        // optionals.
        std::optional<std::string> text;
    } const cases[] = {
        { SimpleType::Integer, { Number(1), Number(2), Number(3) }, "{1,2,3}" },
        { SimpleType::String, { "O'Neil"s, ""s, "a\tb\"~"s, Value() }, R"({"O~'Neil","","a~tb~"~~",""})" },
        { SimpleType::Boolean, { Number(1) }, "{true}" },
        { SimpleType::String, {}, "{}" },
        { SimpleType::Date, { DateTime {} }, {} },
        { SimpleType::Real, { 1.5 }, {} },
    };
    for (auto const& c : cases)
        EXPECT_EQ(ValueToText(c.type, c.items), c.text);
}
