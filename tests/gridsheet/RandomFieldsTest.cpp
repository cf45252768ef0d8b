/*
 * Types random, nearly right input into edit controls and checks that what a field shows after it
 * is left stands for the value that was read. Each step draws a column description, builds a
 * FieldContent and a window from it, and plays three turns of typing there. A turn reads the typed
 * text, moves the focus away and reads the text again; TextOf turns both readings into text to
 * compare. A changed value that was accepted can become the start of the next turn. The random
 * numbers come from the seed of the test, so a failing run can be repeated.
 */
#include "platform/catalogue/PropertyWords.h"
#include "platform/gridsheet/FieldContent.h"
#include "platform/runtime/controls/ControlKinds.h"
#include "platform/runtime/controls/ControlWindows.h"
#include "platform/values/Formats.h"
#include "tests/Seeds.h"
#include "tests/windows/ControlBench.h"

#include <gtest/gtest.h>

#include <cmath>
#include <random>

namespace {

struct Kind {
    MaskType type;
    // Without a mask the test takes the plain edit style, and a failure names the field by its
    // format instead.
    char const *declared, *format, *mask; // null: it has none
    char const *dateForm = "", *typical = "";
};
constexpr auto text = MaskType::string, number = MaskType::numeric, date = MaskType::date,
               moment = MaskType::dateTime, hour = MaskType::time;
constexpr Kind kinds[] = {
    { text, "char(20)", "", "(###) ###-####", "", "(555) 123-4567" },
    { text, "char(20)", "", "##-##" },
    { text, "char(20)", "", "!^ax" },
    { text, "decimal(2)", "", nullptr },
    { number, "long", "", "#####" },
    { number, "number", "0.0#%", nullptr },
    { number, "decimal(2)", "", "[currency(7)]" },
    { number, "number", "", "##0%" },
    { number, "decimal(2)", "$#,##0.00;($#,##0.00)", nullptr },
    { date, "date", "", nullptr },
    { date, "date", "", "[date]", "dd.mm.yyyy", "31.01.2002" },
    { date, "date", "", "mm/dd/yy" },
    { date, "date", "", "dd/mmm/yy", "mm/dd/yyyy", "01/31/2002 5:30 PM" },
    { date, "date", "", "jjj/yyyy" },
    { moment, "datetime", "", "[date][time]", "dd/mm/yyyy", "31/01/2002" },
    { moment, "datetime", "", "dd/mm/yyyy", "", "2002-01-31T10:00:00Z" },
    { moment, "datetime", "d.m.yy h:mm", nullptr, "", "2002-01-31 10:00:00.000" },
    { hour, "time", "", "hh:mm", "", "10:30" },
    { hour, "time", "", "h:mm am/pm" },
};

// Somebody who types what is nearly right, changes his mind, and goes to the next field.
class RandomFields
    : public ControlBench
    , public testing::TestWithParam<unsigned> {
protected:
    std::string Keys()
    {
        constexpr char const* whole[] = { "3.4.1999", "31.12.2002", "12/31/2002 6:30 pm", "2002-01-31",
            "Dec 3 1999", "1/2/45", "9:30pm", "0930", "12.5", "12,5", "1,250.50", "5-", "(5)", "5%", "0",
            "555 123 4567", "13.75.5" };
        constexpr std::string_view single = "01234567890123456789/:.,- %apDx\b\b";
        // Half of the inputs start from a whole text and get at most one stray character; the
        // others are zero to eight single characters.
        std::string keys = Below(2) ? whole[Below(std::size(whole))] : "";
        for (auto count = Below(keys.empty() ? 9 : 2); count > 0; --count)
            keys.insert(Below(keys.size() + 1), 1, single[Below(single.size())]);
        constexpr char const* strokes[] = { "{delete}", "{left}", "{home}", "{end}", "{up}", "{down}",
            "{shift left}", "{control Z}", "{control X}", "{control V}" };
        // The first factor is 0 half of the time, so more than half of the inputs get nothing
        // here. The others get one to five further keys, about two in three of them strokes.
        for (auto count = Below(2) * Below(6); count > 0; --count)
            keys += Below(3) ? strokes[Below(std::size(strokes))]
                             : std::string(1, single[Below(single.size())]);
        return keys;
    }
    // The end must be above zero. For a place in a text, callers pass its size plus one, so the
    // place behind the last character counts and an empty text still works.
    std::size_t Below(std::size_t end) { return random() % end; }

    std::mt19937 random { GetParam() };
    Window const next = Make("Edit", 0, { 20, 60, 220, 80 });
};

std::string TextOf(FieldContent const& content, FieldContent::Reading const& reading, Value const& former)
{
    if (!reading.value)
        return "refused";
    auto const stored = content.Stored(*reading.value, former);
    auto const* const real = std::get_if<double>(&stored);
    return real ? vmFormatNumber(WithoutNoise(*real), {}) : PlainText(stored);
}

}

// What is shown when a field is left is what is stored, and means the same when it is read again.
TEST_P(RandomFields, ShowWhatTheyStore)
{
    int stored = 0;
    for (int step = 0; step < 400; ++step) {
        auto const& kind = kinds[Below(std::size(kinds))];
        auto block = KindOf(SystemType::GridsheetColumn).defaults;
        auto const style = kind.mask ? EditStyle::editMask : EditStyle::edit;
        ApplyProperty(block, Property::EditStyle, std::int64_t { static_cast<int>(style) });
        ApplyProperty(block, Property::MaskDataType, std::int64_t { static_cast<int>(kind.type) });
        ApplyProperty(block, Property::Format, std::string(kind.format));
        if (kind.mask)
            ApplyProperty(block, Property::Mask, std::string(kind.mask));
        FieldContent const content(block,
            { .name = "x", .type = kind.declared, .dateForm = kind.dateForm, .typicalText = kind.typical });
        auto const field = content.GetField();
        Window const edit = Make(field.className, field.style, { 20, 20, 220, 40 });
        content.Prepare(edit);
        Value former;
        for (int turn = 0; turn < 3; ++turn) {
            auto const before = content.Typed(former);
            SetWindowText(edit, before);
            SetFocus(edit);
            // One half sets the caret at a random place, the other selects the whole text, so that
            // the first character typed replaces it.
            if (auto const caret = Below(before.size() + 1); Below(2))
                SendMessage(edit, EM_SETSEL, caret, caret);
            else
                SendMessage(edit, EM_SETSEL, 0, -1);
            auto const keys = Keys();
            Work(keys);
            auto const typed = GetWindowText(edit);
            // This has to be read before the focus moves: leaving the field may rewrite its text,
            // and then both sides of the comparison would come from the same text.
            auto const reading = content.Read(typed, former);
            SetFocus(next);
            auto const value = TextOf(content, reading, former);
            std::string const what = std::string(kind.declared) + " \""
                + (kind.mask ? kind.mask : kind.format) + "\": \"" + keys + "\" in \"" + before + "\" is \""
                + typed + "\"";
            EXPECT_EQ(TextOf(content, content.Read(GetWindowText(edit), former), former), value) << what;
            auto const* const real = reading.value ? std::get_if<double>(&*reading.value) : nullptr;
            bool const lacksCents = real && std::abs(*real) > 1e13; // and shows others in their place
            if (!reading.value || typed == before || lacksCents)
                continue;
            // Here the value is new and was accepted. It becomes the former one, and the text made
            // from it must lead to the same value again.
            ++stored;
            former = content.Stored(*reading.value, former);
            EXPECT_EQ(TextOf(content, content.Read(content.Typed(former), former), former), value) << what;
            EXPECT_TRUE(content.ShowsWhole(former)) << what;
        }
        DestroyWindow(edit);
    }
    // Guards against a run in which nearly all input is refused and the later checks are skipped:
    // of 1200 turns, more than 100 must store something.
    EXPECT_GT(stored, 100);
}

INSTANTIATE_TEST_SUITE_P(Clerks, RandomFields, testing::ValuesIn(Seeds({ 1, 2, 3 })));
