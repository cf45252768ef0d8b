/*
 * Checks that dates kept as text are read and written in the form their column already uses.
 * FormOfStoredDates derives the form from the texts of a column, ReadStoredDate reads a text by
 * it, and StoredDate writes a value after the model of the former text. For a new entry
 * TypicalText supplies the model instead.
 */
#include "platform/values/StoredDates.h"

#include <gtest/gtest.h>

TEST(StoredDates, AColumnKeepsItsForm)
{
    struct {
        std::vector<std::string> texts;
        char const *read, *written; // the last text, and 5 February 2001 in its place
    } const cases[] = {
        { {}, "-", "2001-02-05" },
        { { "2002-01-31" }, "2002-01-31", "2001-02-05" },
        { { "2002-01-31T12:30:15Z" }, "2002-01-31 12:30:15", "2001-02-05T00:00:00Z" },
        { { "31.01.2002", "2.1.2002" }, "2002-01-02", "05.02.2001" },
        { { "31.01.2002 12:30" }, "2002-01-31 12:30:00", "05.02.2001 00:00" },
        { { "2002-01-31 12:30:15.000" }, "2002-01-31 12:30:15", "2001-02-05 00:00:00.000" },
        { { "1/31/2002 5:30 PM" }, "2002-01-31 17:30:00", "02/05/2001 12:00 AM" },
        { { "31.01.2002", "3.1.2002", "2002-01-31" }, "2002-01-31", "2001-02-05" },
        { { "3/1/2002" }, "2002-03-01", "02/05/2001" },
        { { "31/1/2002", "3/1/2002" }, "2002-01-03", "05/02/2001" },
        { { "2002/01/31", "2002/1/3" }, "2002-01-03", "2001/02/05" },
        { { "unknown as of now" }, "-", "2001-02-05" },
    };
    // The other texts can change what one means: "3/1/2002" alone is 1 March, but beside
    // "31/1/2002" it is 3 January, and writing follows the same order.
    for (auto const& [texts, read, written] : cases) {
        auto const form = FormOfStoredDates(texts);
        auto const last = texts.empty() ? std::string() : texts.back();
        auto const date = ReadStoredDate(last, DateTimeKind::DateAndTime, form);
        EXPECT_EQ(date ? PlainText(*date) : "-", read) << last;
        // The value has no time, so midnight fills the place where the former text had one.
        EXPECT_EQ(StoredDate({ CalendarDate { 2001, 2, 5 }, {} }, last, form), written) << last;
    }
}

TEST(StoredDates, TimesKeepTheirForm)
{
    DateTime const noon { {}, TimeOfDay { 12 } }, late { {}, TimeOfDay { 23, 59, 58, 500000 } };
    EXPECT_EQ(StoredDate(noon, "", ""), "12:00:00");
    EXPECT_EQ(StoredDate(noon, "9:30", ""), "12:00");
    // The model has no seconds, but 58.5 seconds would vanish in it, so the longer form wins.
    EXPECT_EQ(StoredDate(late, "09:30", ""), "23:59:58.5") << "nothing is lost";
}

TEST(StoredDates, NewOnesAreWrittenAsMostAre)
{
    std::vector<std::string> const texts { "2002-01-31", "2002-01-31 10:00:00.000", "2002-01-31T10:00:00Z",
        "2002-02-01 11:30:00.000", "unknown" };
    // Two of the five texts have milliseconds and no other form occurs twice.
    EXPECT_EQ(
        StoredDate({ CalendarDate { 2001, 2, 5 }, {} }, TypicalText(texts), ""), "2001-02-05 00:00:00.000");
    EXPECT_EQ(
        StoredDate({ {}, TimeOfDay { 7 } }, TypicalText(std::vector<std::string> { "9:30" }), ""), "07:00");
}
