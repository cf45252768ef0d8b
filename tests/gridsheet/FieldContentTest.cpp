/*
 * Builds the attribute block of a field from its kind's defaults, applies a few properties, and
 * checks how a FieldContent made from it treats texts. Values go two ways: Shown turns a stored
 * value into what is seen, and Read turns typed text into a value or a refusal, guided by the
 * former value where one is given. GetField gives the window style, and ShowsWhole tells whether
 * the field would hide part of a value. Each case starts from fresh defaults, so no case depends
 * on the one before.
 */
#include "platform/gridsheet/FieldContent.h"

#include "platform/catalogue/PropertyWords.h"
#include "platform/runtime/controls/ControlKinds.h"
#include "platform/runtime/controls/ControlWindows.h"

#include <gtest/gtest.h>

// Nobody tells of what type a computed value is.
TEST(FieldContent, AFormatForDatesShowsTextsThatAreDates)
{
    // A text that is no date comes through unchanged, as "none" does, and [General] leaves a date
    // as it is stored. A midnight may be there or not: both forms give 14/03/1996.
    struct {
        char const *format, *value, *shown;
    } constexpr cases[] = {
        { "dd/mm/yyyy", "1996-03-14", "14/03/1996" },
        { "dd/mm/yyyy", "1996-03-14 00:00:00", "14/03/1996" },
        { "d.m.yy h:mm", "1996-03-14 18:05:00", "14.3.96 18:05" },
        { "hh:mm", "18:05:00", "18:05" },
        { "dd/mm/yyyy", "none", "none" },
        { "[General]", "1996-03-14", "1996-03-14" },
    };
    for (auto const& [format, value, shown] : cases) {
        auto block = KindOf(SystemType::GridsheetCompute).defaults;
        ApplyProperty(block, Property::Format, std::string(format));
        EXPECT_EQ(FieldContent(block).Shown(std::string(value)), shown) << format;
    }
}

TEST(FieldContent, AListWithoutRoomDropsDown)
{
    // ShowList is set in each case, so the height decides: 18 has no room for an open list and 100
    // has. AllowEdit then picks between the two kinds that drop down.
    struct {
        int height;
        bool isTyped;
        int kind;
    } constexpr cases[]
        = { { 18, true, CBS_DROPDOWN }, { 18, false, CBS_DROPDOWNLIST }, { 100, true, CBS_SIMPLE } };
    for (auto const& [height, isTyped, kind] : cases) {
        auto block = KindOf(SystemType::GridsheetColumn).defaults;
        ApplyProperty(block, Property::EditStyle, std::int64_t { static_cast<int>(EditStyle::dropDownList) });
        ApplyProperty(block, Property::AllowEdit, std::int64_t { isTyped });
        ApplyProperty(block, Property::ShowList, std::int64_t { 1 });
        block.height = height;
        // CBS_SIMPLE is 1, CBS_DROPDOWN 2 and CBS_DROPDOWNLIST 3, so the last of them serves as
        // the mask that cuts the kind of box out of the other style bits.
        EXPECT_EQ(FieldContent(block).GetField().style & CBS_DROPDOWNLIST, static_cast<Style>(kind));
    }
}

TEST(FieldContent, AListTakesOtherTextsOnlyWhenItIsToldSo)
{
    for (bool const isTyped : { false, true }) {
        auto block = KindOf(SystemType::GridsheetColumn).defaults;
        ApplyProperty(block, Property::EditStyle, std::int64_t { static_cast<int>(EditStyle::dropDownList) });
        // Each choice is its text, a tab and its code, closed by a slash: "Person" is seen and "P"
        // is stored.
        ApplyProperty(block, Property::DisplayData, std::string("Person\tP/Company\tC/"));
        ApplyProperty(block, Property::AllowEdit, std::int64_t { isTyped });
        ApplyProperty(block, Property::ShowList, std::int64_t { 1 });
        block.height = 100;
        FieldContent const content(block);
        EXPECT_EQ(content.Read("x").value.has_value(), isTyped);
        EXPECT_EQ(content.Read("person").value, Value("P"));
        // "com" begins "Company". A list that takes no other texts completes it to C, while one
        // that may be typed in keeps it as a text of its own. Case does not matter for a whole
        // match, as "person" shows.
        EXPECT_EQ(content.Read("com").value, Value(isTyped ? "com" : "C"));
    }
}

// The customer is known by his name, and nobody asked for a number.
TEST(FieldContent, AMisspeltNameIsToldAsOneAlsoWhereItsNumberIsKept)
{
    auto block = KindOf(SystemType::GridsheetColumn).defaults;
    ApplyProperty(block, Property::EditStyle, std::int64_t { static_cast<int>(EditStyle::dropDownList) });
    ApplyProperty(block, Property::MaskDataType, std::int64_t { static_cast<int>(MaskType::numeric) });
    ApplyProperty(block, Property::DisplayData, std::string("Ann\t1/Bob\t2/"));
    // With this set, "An" is not completed to "Ann". It has to be refused as no choice, although
    // the numeric mask type could also refuse it as no number.
    ApplyProperty(block, Property::AllowEdit, std::int64_t { 1 });
    EXPECT_EQ(FieldContent(block).Read("An").refusal, "\"An\" is not among the choices.");
}

// Part of a telephone number would be another one.
TEST(FieldContent, AValueWithoutRoomInItsMaskIsSeenAsItIs)
{
    // The first number has eleven digits for ten places, so filling the mask would drop one. The
    // last case differs: the seconds of 09:30:15 are left out, and ShowsWhole is there to tell so.
    struct {
        MaskType type;
        char const *mask, *value, *shown;
    } constexpr cases[] = {
        { MaskType::string, "(###) ###-####", "+1 (403) 262-3443", "+1 (403) 262-3443" },
        { MaskType::string, "(###) ###-####", "403-262-3443", "(403) 262-3443" },
        { MaskType::date, "mm/dd/yyyy", "2001-02-31", "2001-02-31" },
        { MaskType::time, "hh:mm", "-9:30", "-9:30" },
        { MaskType::time, "hh:mm", "09:30:15", "09:30" },
    };
    for (auto const& [type, mask, value, shown] : cases) {
        auto block = KindOf(SystemType::GridsheetColumn).defaults;
        ApplyProperty(block, Property::EditStyle, std::int64_t { static_cast<int>(EditStyle::editMask) });
        ApplyProperty(block, Property::MaskDataType, std::int64_t { static_cast<int>(type) });
        ApplyProperty(block, Property::Mask, std::string(mask));
        EXPECT_EQ(FieldContent(block).Shown(std::string(value)), shown);
    }
}

// Whoever changes a part of it leaves the rest as it is.
TEST(FieldContent, MasksKeepHowAValueIsWritten)
{
    constexpr auto phone = "(###) ###-####";
    // Separators follow the former value: "5551234567" stays bare digits after an edit, and "(555)
    // 123-4567" keeps its brackets. A percent is stored as its fraction, 16% as 0.16.
    struct {
        MaskType type;
        char const *mask, *former, *typed, *stored; // null: it is not seen whole
    } constexpr cases[] = {
        { MaskType::string, phone, "(555) 123-4567", "(555) 123-4568", "(555) 123-4568" },
        { MaskType::string, phone, "(555) 123-4567", "(555) 123-456 ", "(555) 123-456" },
        { MaskType::string, phone, "(555) 123-456", "(555) 123-4567", "(555) 123-4567" },
        { MaskType::string, phone, "5551234567", "(555) 123-4568", "5551234568" },
        { MaskType::string, phone, "(555) 123-4567", "(   )    -    ", "" },
        { MaskType::string, "##-##", "12-345", "12-34", nullptr },
        { MaskType::string, "## kg", "12 kg", "5  kg", "5  kg" },
        { MaskType::numeric, "###", "0", "-5", "-5" },
        { MaskType::decimal, "##0.00", "12.50", "13.5", "13.5" },
        { MaskType::decimal, "", "1", "12345678901234567890", "" }, // no double has all of them
        { MaskType::decimal, "#,##0.00", "1", "12,345,678,901,234,567.00", "12345678901234567" },
        { MaskType::decimal, "##0%", "0.15", "16%", "0.16" },
        { MaskType::time, "hh:mm", "17:18:19", "17:30", nullptr },
        { MaskType::time, "hh:mm", "17:18:00", "  :30", "" }, // its hour is gone
        { MaskType::dateTime, "dd/mm/yyyy hh:mm", "2010-12-05 09:30:00", "2010-13-05", "" },
    };
    for (auto const& [type, mask, former, typed, stored] : cases) {
        auto block = KindOf(SystemType::GridsheetColumn).defaults;
        ApplyProperty(block, Property::EditStyle, std::int64_t { static_cast<int>(EditStyle::editMask) });
        ApplyProperty(block, Property::MaskDataType, std::int64_t { static_cast<int>(type) });
        ApplyProperty(block, Property::Mask, std::string(mask));
        FieldContent const content(block);
        // This is asked in each case, but a text is read only where the former value was seen
        // whole. Otherwise what the mask had hidden would be lost with the edit.
        EXPECT_EQ(content.ShowsWhole(std::string(former)), stored != nullptr) << former;
        // Read may give no value at all. An empty Value then takes its place, so "" in the table
        // does not tell a refusal from an emptied field.
        if (stored)
            EXPECT_EQ(PlainText(content.Read(typed, std::string(former)).value.value_or(Value())), stored);
    }

    auto block = KindOf(SystemType::GridsheetColumn).defaults;
    ApplyProperty(block, Property::EditStyle, std::int64_t { static_cast<int>(EditStyle::editMask) });
    ApplyProperty(block, Property::Mask, std::string(phone));
    for (auto const* const others : { "5551234567", "(555) 123-4567" }) {
        // Read gets no former value here, as in a new row, so typicalText alone decides whether
        // the brackets are stored.
        FieldContent const content(block, { .name = "phone", .type = "char(20)", .typicalText = others });
        EXPECT_EQ(content.Read("(555) 123-4567").value->Text(), others) << "a new one is like them";
    }
}
