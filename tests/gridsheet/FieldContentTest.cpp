#include "platform/gridsheet/FieldContent.h"
#include "platform/catalogue/PropertyWords.h"
#include "platform/runtime/controls/ControlKinds.h"
#include "platform/runtime/controls/ControlWindows.h"

#include <gtest/gtest.h>

// Nobody tells of what type a computed value is.
TEST(FieldContent, AFormatForDatesShowsTextsThatAreDates)
{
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
    for (auto const& [height, kind] : { std::pair(18, CBS_DROPDOWN), std::pair(100, CBS_SIMPLE) }) {
        auto block = KindOf(SystemType::GridsheetColumn).defaults;
        ApplyProperty(block, Property::EditStyle, std::int64_t { static_cast<int>(EditStyle::dropDownList) });
        ApplyProperty(block, Property::AllowEdit, std::int64_t { 1 });
        ApplyProperty(block, Property::ShowList, std::int64_t { 1 });
        block.height = height;
        EXPECT_EQ(FieldContent(block).GetField().style & CBS_DROPDOWNLIST, Style { kind });
    }
}
