/*
 * Checks the conversions between values and their texts: doubles, integers, decimals, display
 * formats, dates, placeholders, units and colours. The tests are tables of cases or loops over a
 * range, call the functions directly and share no state. Where a conversion has a counterpart, the
 * result is sent back through it, so that writing and reading must agree with each other and not
 * just with the expected text.
 */
#include "platform/values/Formats.h"

#include "platform/values/Colours.h"
#include "platform/values/Decimal.h"
#include "platform/values/Units.h"

#include <gtest/gtest.h>

#include <limits>

TEST(Formats, ADoubleIsWrittenShortAndReadsBackToTheSameValue)
{
    struct {
        double value;
        char const* text;
    } const cases[] = { { 0, "0" }, { -0.0, "0" }, { 1.1, "1.1" }, { -2500, "-2500" }, { 1e6, "1000000" },
        { 0.1 + 0.2, "0.30000000000000004" }, { 1.0 / 3, "0.3333333333333333" }, { 1e21, "1e+21" },
        { 5e-324, "5e-324" }, { std::numeric_limits<double>::max(), "1.7976931348623157e+308" } };
    // The text has as few digits as still identify the value: 1.1 stays "1.1", but 0.1 + 0.2 needs
    // 17 digits to differ from 0.3. Minus zero is written as "0" and still passes the way back,
    // because -0.0 == 0.0 holds.
    for (auto const& c : cases) {
        EXPECT_EQ(vmFormatNumber(c.value, "[GENERAL]"), c.text);
        EXPECT_EQ(ParseDouble(c.text).value, c.value) << c.text;
        EXPECT_TRUE(ParseDouble(c.text).whole) << c.text;
    }
}

TEST(Formats, ANumberIsReadAsFarAsItGoes)
{
    struct {
        char const* text;
        std::int64_t value;
        bool whole;
    } const cases[] = { { "42", 42, true }, { " +42", 42, true }, { "-7", -7, true }, { "42x", 42, false },
        { "", 0, true }, { "x", 0, false }, { "-", 0, false }, { "+-1", 0, false },
        { "4294967295", 4294967295, true },
        { "99999999999999999999", std::numeric_limits<std::int64_t>::max(), true },
        { "-99999999999999999999", std::numeric_limits<std::int64_t>::min(), true } };
    // An empty text counts as wholly read with value 0, while "x" also gives 0 but is not whole.
    // One sign is accepted, so "+-1" stops before its digit. Numbers with too many digits end at
    // the limit of std::int64_t and still count as whole.
    for (auto const& c : cases) {
        EXPECT_EQ(ParseInteger(c.text).value, c.value) << c.text;
        EXPECT_EQ(ParseInteger(c.text).whole, c.whole) << c.text;
    }
    // Doubles stop at their limits as well: the largest finite value stands in for infinity, and
    // what is too small becomes 0.
    EXPECT_EQ(ParseDouble("1e999").value, std::numeric_limits<double>::max());
    EXPECT_EQ(ParseDouble("1e-999").value, 0);
    EXPECT_FALSE(ParseDouble("nan").whole);
}

TEST(Formats, ADecimalKeepsItsDigitsAndHasOneTextForEachNumber)
{
    struct {
        char const* text;
        char const* decimal;
    } const cases[]
        = { { "1.50", "1.5" }, { "007", "7" }, { "-0.0", "0" }, { ".5", "0.5" }, { "-12.30x", "-12.3" },
              { "", "0" }, { "x", "0" }, { "12e3", "12000" }, { "12e-3", "0.012" }, { "100", "100" },
              { "1e+", "1" }, { "12345678901234567890.0123456789", "12345678901234567890.0123456789" } };
    // Zeros without meaning and the sign of zero are dropped, so equal numbers get equal texts.
    // Exponents are written out, as 12e-3 becomes "0.012", and an exponent without digits, as in
    // "1e+", is passed over.
    for (auto const& c : cases)
        EXPECT_EQ(Decimal(c.text).Text(), c.decimal) << c.text;
    // Writing this exponent out would take two thousand million zeros, so the length has to be
    // bounded.
    EXPECT_LT(Decimal("1e2000000000").Text().size(), 1000U);

    // The list includes the largest magnitude a float can have and its smallest step above zero,
    // where a loss of digits would show first.
    for (auto const real : { 1.1F, 0.1F, -3.4028235e38F, 1e-45F, 16777216.0F, 0.0F })
        EXPECT_EQ(Decimal::FromReal(real).Real(), real);
    // The float is not widened to a double on the way, which would give 1.10000002384 and so on.
    EXPECT_EQ(Decimal::FromReal(1.1F).Text(), "1.1");
}

TEST(Formats, DecimalsAddUpDigitByDigit)
{
    struct {
        char const *a, *b, *sum;
    } const cases[] = { { "0.1", "0.2", "0.3" }, { "-1", "0.999", "-0.001" }, { "1000", "-0.01", "999.99" },
        { "-999.99", "-0.01", "-1000" }, { "1.5", "-1.5", "0" }, { "99999999999999999999", "1", "1e20" } };
    // The last sum carries through twenty digits, more than a double can hold exactly.
    for (auto const& [a, b, sum] : cases) {
        EXPECT_EQ((Decimal(a) + Decimal(b)).Text(), Decimal(sum).Text()) << a << " + " << b;
        // The same cases test the comparison: a is less than a + b exactly when b is above zero.
        // For 1.5 and -1.5 both sides are false.
        EXPECT_EQ(Decimal(a) < Decimal(sum), Decimal(b) > Decimal()) << a << " + " << b;
    }
}

TEST(Formats, NumbersAndTextsFollowTheirDisplayFormat)
{
    struct {
        double value;
        char const* format;
        char const* text;
    } const cases[] = { { 1234.5678, "#,##0.00", "1,234.57" }, { 1234.5678, "###,###.00", "1,234.57" },
        { 1234567, "#,##0", "1,234,567" }, { 0.5, "#.##", ".5" }, { 7, "000", "007" },
        { 0.125, "0.0#%", "12.5%" }, { -3, "0;(0)", "(3)" }, { -3, "[red]$0.00", "-$3.00" },
        { 0, "0;;none", "none" }, { -0.001, "0.00", "0.00" } };
    // Sections are separated by semicolons: the second is for negative numbers and brings its own
    // sign, so -3 becomes "(3)", and the third is for zero. With a single section the minus goes
    // before the dollar sign. The value -0.001 rounds to zero and loses its minus.
    for (auto const& c : cases)
        EXPECT_EQ(vmFormatNumber(c.value, c.format), c.text) << c.format;
    // This is 2 to the power of 53, plus 1, which a double cannot hold; a detour through one would
    // end in 2.
    EXPECT_EQ(vmFormatLongLong(9007199254740993, "0"), "9007199254740993");
    // Characters left over after the last placeholder are appended, here "DE".
    EXPECT_EQ(vmFormatString("ABCDE", "@@-@"), "AB-CDE");
}

TEST(Formats, DatesAndTimesReadBackWhatWasWritten)
{
    struct {
        DateTimeKind kind;
        char const* text;
        char const* format;
        char const* written;
    } const cases[] = { { DateTimeKind::Date, "1/2/34", "yyyy-mm-dd", "2034-01-02" },
        { DateTimeKind::Date, "1999-12-31", "[GENERAL]", "12/31/1999" },
        { DateTimeKind::Time, "1:2:34", "hh:mm:ss", "01:02:34" },
        { DateTimeKind::Time, "23:59:59.5", "hh:mm:ss.ffffff", "23:59:59.500000" },
        { DateTimeKind::DateAndTime, "1/2/34 5:6:7", "yyyy-mm-dd hh:mm:ss.ffffff",
            "2034-01-02 05:06:07.000000" },
        { DateTimeKind::DateAndTime, "2024-02-29 13:05:00", "[SHORTDATE] [TIME]", "02/29/2024 13:05:00" } };
    // The written text has to parse into the same value as the first one, so no format in the
    // table may drop a part that its text contains.
    for (auto const& c : cases) {
        auto const value = vmParseDateTime(c.text, c.kind);
        ASSERT_TRUE(value) << c.text;
        EXPECT_EQ(vmFormatDateTime(*value, c.format), c.written) << c.text;
        EXPECT_EQ(vmParseDateTime(c.written, c.kind), value) << c.written;
    }
    // In turn: nothing, 29 February outside a leap year, a thirteenth month, a part too few, a
    // part too many, a number too long and a character left over.
    for (auto const* text :
        { "", "2023-02-29", "13/1/2000", "1/2", "1/2/3/4", "12345678901/1/1", "2000-01-01x" })
        EXPECT_FALSE(vmParseDateTime(text, DateTimeKind::Date)) << text;

    DateTime const value { CalendarDate { 2024, 3, 5 }, TimeOfDay { 15, 7, 9, 0 } };
    // In the leap year 2024 the fifth of March is day 31 + 29 + 5 = 65, written with three digits.
    EXPECT_EQ(vmFormatDateTime(value, "d/mmm/yy, dddd jjj"), "5/Mar/24, Tuesday 065");
    // The letter m means the month in "m/d" but the minutes after "h:", hence 3 and 07.
    EXPECT_EQ(vmFormatDateTime(value, "m/d h:mm am/pm"), "3/5 3:07 PM");
    EXPECT_EQ(vmFormatDateTime({}, "yyyy-mm-dd hh:mm:ss"), "1900-01-01 00:00:00");
}

TEST(Formats, PlaceholdersTakeTheirArguments)
{
    // Far longer than the format itself, so the result has to grow with its arguments.
    std::string const longText(5000, 'x');
    EXPECT_EQ(FormatText("%s=%i\r\n", "Width", 40), "Width=40\r\n");
    EXPECT_EQ(FormatText("deleted%08d %lu%% %c", 12, 0xFFFFFFFFU, 'x'), "deleted00000012 4294967295% x");
    // The negative argument is taken as 32 unsigned bits.
    EXPECT_EQ(FormatText("%u", -1), "4294967295");
    EXPECT_EQ(FormatText("<%s>%s", longText), "<" + longText + ">");
    // A percent sign at the end starts no placeholder, so it stays and the argument goes unused.
    EXPECT_EQ(FormatText("100%", 1), "100%");
}

TEST(Units, PixelsAndMeasuresComeBackUnchanged)
{
    // Pixels go to units across and come back from units down, so both directions must use the
    // same scale. The units must also fit into 16 bits at both ends of the range.
    for (int pixels = -8192; pixels <= 8191; ++pixels) {
        auto const units = vmConvertUnits(pixels, UnitCode::PixelsToUnitsAcross);
        ASSERT_EQ(vmConvertUnits(units, UnitCode::UnitsToPixelsDown), pixels);
        ASSERT_EQ(units, static_cast<std::int16_t>(units));
    }
    // 32764 is 4 * 8191, so larger counts end at the last pixel of the loop above.
    EXPECT_EQ(vmConvertUnits(100000, UnitCode::PixelsToUnitsDown), 32764);
    // 10 points at 96 pixels to 72 points are 13.33 pixels. The negative size mirrors this, where
    // rounding down would give -14.
    EXPECT_EQ(vmPointsToPixels(10), 13);
    EXPECT_EQ(vmPointsToPixels(-10), -13);

    EXPECT_EQ(vmConvertMeasure("96", Measure::UnitsToInches), "0.25");
    // The text in inches or centimetres needs enough decimal places to lead back to the same whole
    // unit.
    for (int units = 0; units < 500; ++units) {
        auto const text = std::to_string(units);
        ASSERT_EQ(
            vmConvertMeasure(vmConvertMeasure(text, Measure::UnitsToInches), Measure::InchesToUnits), text);
        ASSERT_EQ(vmConvertMeasure(
                      vmConvertMeasure(text, Measure::UnitsToCentimetres), Measure::CentimetresToUnits),
            text);
    }
}

// Reports and saved pictures depend on them.
TEST(Colours, NamedOnesAreFixed)
{
    struct {
        Colour colour, rgb;
    } const cases[]
        = { { 0x40000000, 0xFFFFFF }, { 0x2000000, 0 }, { 0x4000000, 0xC0C0C0 }, { 0x10000000, 0x808080 },
              { 0x8000080, 0xFF0000 }, { 0x20000000, 0x20000000 }, { 0x123456, 0x123456 } };
    for (auto const& c : cases)
        EXPECT_EQ(vmColorToRGB(c.colour), c.rgb) << std::hex << c.colour;
}
