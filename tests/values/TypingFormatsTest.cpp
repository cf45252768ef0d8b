/*
 * Checks how typed dates and numbers are understood with the help of the format in which their
 * field is displayed. The format settles the order of day and month and tells which signs and
 * words may surround a number. Input that stays ambiguous or contradicts itself gives no value,
 * shown as "-" in the tables, rather than a guess.
 */
#include "platform/values/TypingFormats.h"

#include <gtest/gtest.h>

TEST(TypingFormats, DatesAreReadInTheOrderInWhichTheyAreShown)
{
    constexpr auto date = DateTimeKind::Date, time = DateTimeKind::Time, both = DateTimeKind::DateAndTime;
    struct {
        DateTimeKind kind;
        char const *format, *typed, *expected; // "-": it is none
    } constexpr cases[] = {
        { date, "dd/mm/yyyy", "5/6/2012", "2012-06-05" },
        { date, "", "5/6/2012", "2012-05-06" },
        { date, "[date]", "5/6/2012", "2012-05-06" },
        { date, "d. mmmm yyyy", "5. June 2012", "2012-06-05" },
        { date, "dddd, mmm d, yy", "Tuesday, Jun 5, 12", "2012-06-05" },
        { date, "dd.mm.yy", "05062012", "2012-06-05" },
        { date, "yyyy-mm-dd", "49-6-5", "2049-06-05" },
        { date, "dd/mm/yyyy", "2012-06-05", "2012-06-05" },
        { date, "", "3.4.1999", "-" },
        { date, "", "4.4.1999", "1999-04-04" },
        { date, "", "31.12.2002", "2002-12-31" },
        { date, "dd/mm/yyyy", "3.4.1999", "1999-04-03" },
        { date, "yyyy/mm/dd", "3. 4. 99", "1999-04-03" },
        { date, "mm.dd.yyyy", "3.4.1999", "1999-03-04" },
        { date, "", "12.31.2002", "2002-12-31" },
        { date, "", "3-4-1999", "1999-03-04" },
        { date, "", "5/6/2012 pm", "-" },
        { date, "dd/mm/yyyy", "29/2/2011", "-" },
        { date, "dd/mm/yyyy", "5/6", "-" },
        { date, "dd/mm/yyyy", "5/6/2012 7", "-" },
        { date, "dd/mm/yyyy", "5/6/012", "-" },
        { date, "dd/mm/yyyy", "tomorrow", "-" },
        { both, "hh:mm dd/mm/yyyy", "5/6/2012 7:30", "2012-06-05 07:30:00" },
        { both, "dd/mm/yyyy", "5/6/2012", "2012-06-05" },
        { both, "", "2012-06-05T12:05:06 AM", "2012-06-05 00:05:06" },
        { time, "h:mm am/pm", "12:30 pm", "12:30:00" },
        { time, "hh:mm", "9:30pm", "21:30:00" },
        { time, "", "9 pm", "21:00:00" },
        { time, "", "21:30 pm", "-" },
        { time, "", "-9:30", "-" },
        { time, "", "24:00", "-" },
        { time, "", "", "-" },
    };
    // Without a format, slashes and hyphens mean month first. Dots leave the order open, so
    // "3.4.1999" is refused, while "4.4.1999" is the same either way and "31.12.2002" fits just
    // one order. A year typed first with four digits overrides the format. Two digits become 2049
    // for 49 but 1999 for 99.
    for (auto const& [kind, format, typed, expected] : cases) {
        auto const read = ReadTypedDate(typed, kind, format);
        EXPECT_EQ(read ? PlainText(*read) : "-", expected) << typed << " as " << format;
        // A date shown in its typing format must be read as the same date again, or leaving a
        // field untouched could change it.
        if (read && read->date)
            EXPECT_EQ(ReadTypedDate(vmFormatDateTime(*read, TypingFormat(format, kind)), kind, format)->date,
                read->date);
    }
}

TEST(TypingFormats, NumbersAreReadAsTheyAreShown)
{
    constexpr char const* cases[][3] = { { "1,065.50", "#,##0.00", "1065.50" },
        { "-1,065,000", "#,##0", "-1065000" }, { "($5.25)", "$0.00;($0.00)", "-5.25" }, { "5-", "0", "-5" },
        { "1,000 -", "0", "-1000" }, { "-5-", "0", "-" }, { "5-3", "0", "-" }, { "13.75.5", "0.00", "-" },
        { "12.5%", "0.0%", "0.125" }, { "12.3", "0%", "0.123" }, { "1,200", "#,##0%", "12" },
        { "5 %", "0", "-" }, { "1 000", "0", "1000" }, { "3 1", "0", "-" }, { "7 EUR", "0 EUR", "7" },
        { "12,5", "#,##0.00", "-" }, { "1065,500", "#,##0", "-" }, { "1.065,50", "#,##0.00", "-" },
        { "0,125", "", "-" }, { "0,125", "0,000", "0125" }, { "7 EUR", "0", "-" }, { "", "0", "-" },
        { "-", "0", "-" }, { "1e3", "", "1e3" } };
    // The result is a text, so "1,065.50" keeps its last zero. Commas must part groups of three
    // digits: "1,200" passes, "12,5" does not. One minus may stand before or after, or parentheses
    // replace it. A percent format divides by 100 even if no sign was typed, so "12.3" becomes
    // 0.123, but a percent sign without such a format is refused.
    for (auto const& [typed, format, expected] : cases)
        EXPECT_EQ(ReadTypedNumber(typed, format).value_or("-"), expected) << typed;
}
