/*
 * Drives the mode in which tab numbers are shown on the controls and changed by mouse and
 * keyboard. Tests place controls, enter the mode with Toggle, send clicks and keys through the
 * bench and compare the text from Numbers. Typed numbers stand as they are while the mode lasts;
 * leaving it renumbers them in steps of 10 and makes the whole session one undo step.
 */
#include "surface/arranging/TabOrderMode.h"

#include "SurfaceBench.h"
#include "platform/runtime/controls/AttributeBlock.h"

namespace {

class TabOrderModeTest
    : public testing::Test
    , protected SurfaceBench {
protected:
    // Enters the mode or leaves it. A test that wants the numbers put in order therefore calls it
    // twice.
    void Toggle()
    {
        ToggleTabOrderMode(painter, *painter.mainObject);
        bench.Run();
    }

    // Goes through the list of controls, in which the newest comes first, and not by tab number.
    // That is why cb_3 leads and cb_1 ends the expected texts.
    std::string Numbers() const
    {
        std::string numbers;
        for (auto const& object : painter.controlList)
            if (!object.IsMainObject())
                numbers += object.GetName() + ' ' + std::to_string(object.GetAttributes().tabOrder) + "; ";
        return numbers;
    }
};

}

TEST_F(TabOrderModeTest, NumbersAreClickedAndTyped)
{
    Place(SystemType::CommandButton, { 20, 30 });
    Place(SystemType::CommandButton, { 120, 30 });
    Place(SystemType::StaticText, { 20, 80 });
    Place(SystemType::CommandButton, { 20, 130 });
    auto const beginning = Numbers();
    EXPECT_EQ(beginning, "cb_3 30; st_1 0; cb_2 20; cb_1 10; ");
    // Taken before the mode begins, with nothing selected, so that it can be compared once the
    // mode has ended.
    auto const picture = [&] {
        Select("");
        bench.Run();
        return bench.Screen();
    }();

    Toggle();
    EXPECT_NE(bench.Screen(), picture);
    // The steps share one session. The first digit after a click or Tab replaces the old number
    // and further ones are appended: typing 12 on cb_3 turns 30 into 12, while 234 after a 1 gives
    // 123 and drops the 4. The click at y 26 is above cb_2, which begins at 30, and hits its
    // number. At the last Tab, cb_3 has 0 and is passed over, so cb_1 with 25 follows st_1 with 3.
    struct {
        char const* what;
        std::function<void()> input;
        char const* numbers;
    } const steps[] = {
        { "nothing is chosen", [&] { bench.Type("5"); }, "cb_3 30; st_1 0; cb_2 20; cb_1 10; " },
        { "click a control and type",
            [&] {
                bench.Click(At(30, 140));
                bench.Type("12");
            },
            "cb_3 12; st_1 0; cb_2 20; cb_1 10; " },
        { "the number reaches out of its control",
            [&] {
                bench.Click(At(190, 26));
                bench.Type("1");
            },
            "cb_3 12; st_1 0; cb_2 1; cb_1 10; " },
        { "three digits are enough", [&] { bench.Type("234"); }, "cb_3 12; st_1 0; cb_2 123; cb_1 10; " },
        { "Tab goes round",
            [&] {
                bench.Key(VK_TAB);
                bench.Type("25");
            },
            "cb_3 12; st_1 0; cb_2 123; cb_1 25; " },
        { "Delete cuts what is there",
            [&] {
                bench.Click(At(30, 140));
                bench.Key(VK_DELETE);
            },
            "cb_3 1; st_1 0; cb_2 123; cb_1 25; " },
        { "so does Backspace", [&] { bench.Key(VK_BACK); }, "cb_3 0; st_1 0; cb_2 123; cb_1 25; " },
        { "0 stays 0", [&] { bench.Type("00"); }, "cb_3 0; st_1 0; cb_2 123; cb_1 25; " },
        { "a text can have a number",
            [&] {
                bench.Click(At(30, 85));
                bench.Type("3");
            },
            "cb_3 0; st_1 3; cb_2 123; cb_1 25; " },
        { "Tab goes on behind it",
            [&] {
                bench.Key(VK_TAB);
                bench.Type("7");
            },
            "cb_3 0; st_1 3; cb_2 123; cb_1 7; " },
    };
    for (auto const& step : steps) {
        step.input();
        EXPECT_EQ(Numbers(), step.numbers) << step.what;
        EXPECT_TRUE(ShowsWhatItWouldPaintAnew()) << step.what;
    }
    // Counted over all the steps together.
    EXPECT_EQ(bench.beeps, 1);

    Toggle();
    // Sorted by what was typed, 3, 7 and 123 become 10, 20 and 30, while 0 stays 0.
    EXPECT_EQ(Numbers(), "cb_3 0; st_1 10; cb_2 30; cb_1 20; ");
    EXPECT_EQ(bench.Screen(), picture);
    Undo().Undo();
    EXPECT_EQ(Numbers(), beginning);
}

// Whoever types one number after the other comes to each control, whatever he has typed before.
TEST_F(TabOrderModeTest, TabPassesOverNoNumber)
{
    for (int y : { 10, 50, 90, 130 })
        Place(SystemType::CommandButton, { 20, y });
    // The controls start with 10, 20, 30 and 40. In the first case cb_1 gets 35, yet the next Tab
    // goes to cb_2 and not to cb_4, so a round keeps the order it began with. The last case goes
    // once round, and its fifth Tab follows the new numbers: cb_2 with 20 is now the lowest and
    // gets the 1.
    struct {
        unsigned keys;
        std::vector<char const*> typed;
        char const* numbers;
    } const cases[] = {
        { 0, { "35", "", "5", "1" }, "cb_4 1; cb_3 5; cb_2 20; cb_1 35; " },
        { 0, { "30", "30", "30", "30" }, "cb_4 30; cb_3 30; cb_2 30; cb_1 30; " },
        { Bench::shift, { "15", "7", "1" }, "cb_4 15; cb_3 7; cb_2 1; cb_1 10; " },
        { 0, { "35", "", "", "", "1" }, "cb_4 40; cb_3 30; cb_2 1; cb_1 35; " }, // the next round
    };
    for (auto const& [keys, typed, numbers] : cases) {
        Toggle();
        for (auto const* const number : typed) {
            bench.Key(VK_TAB, keys);
            bench.Type(number);
        }
        // Compared before the mode is left, since leaving it would replace the typed numbers.
        EXPECT_EQ(Numbers(), numbers);
        Toggle();
        // Brings back 10 to 40 for the next case.
        Undo().Undo();
    }
}

TEST_F(TabOrderModeTest, TabScrollsToWhatItNumbers)
{
    painter.mainObject->SetPropertyLong(Property::Height, 8000);
    Place(SystemType::CommandButton, { 20, 30 });
    Place(SystemType::CommandButton, { 20, 80 });
    // At four units to a pixel this is 1750 pixels down, in a window made 2000 high.
    Object("cb_2").SetPropertyLong(Property::Y, 7000);
    Toggle();
    // The third Tab comes round to the first control, so the view has to scroll back as well.
    for (auto const* const name : { "cb_1", "cb_2", "cb_1" }) {
        bench.Key(VK_TAB);
        Rect const place = GetWindowRect(Object(name).GetAttributes().window);
        // The intersection equals the place only if the control lies wholly inside the view.
        EXPECT_EQ(place.Intersected(GetWindowRect(view->GetViewWindow())), place) << name;
        EXPECT_TRUE(ShowsWhatItWouldPaintAnew()) << name;
    }
}

TEST_F(TabOrderModeTest, TabReachesAllThatIsUsedByKey)
{
    int y = 0;
    for (auto const kind : { SystemType::CheckBox, SystemType::RadioButton, SystemType::HTrackBar,
             SystemType::ListBox, SystemType::StaticText, SystemType::HProgressBar })
        Place(kind, { 20, y += 40 });
    EXPECT_EQ(Numbers(), "hpb_1 0; st_1 0; lb_1 40; htb_1 30; rb_1 20; cbx_1 10; ");
}

// Side by side, with fields in two rows.
TEST_F(TabOrderModeTest, ABoxIsReadToItsEnd)
{
    // Reading row by row would go from cbx_1 to cbx_3, which is at the same height in the other
    // box. The radio button is placed late, but at y 45 it belongs between the check boxes at 30
    // and 60.
    for (int const left : { 10, 150 }) {
        Place(SystemType::GroupBox, { left, 10 });
        for (int const y : { 30, 60 })
            Place(SystemType::CheckBox, { left + 10, y });
    }
    Place(SystemType::CommandButton, { 290, 30 });
    Place(SystemType::RadioButton, { 20, 45 });
    Place(SystemType::ListBox, { 20, 150 });
    std::map<int, std::string> order;
    for (auto const& control : painter.mainObject->GetChildren())
        order[control->GetAttributes().tabOrder] += control->GetName() + ' ';
    std::string names;
    for (auto const& [number, name] : order)
        names += name;
    EXPECT_EQ(names, "gb_1 cbx_1 rb_1 cbx_2 gb_2 cbx_3 cbx_4 cb_1 lb_1 ");
    // Controls with equal numbers would share an entry and could still give the right text, so the
    // count proves that all nine numbers differ.
    EXPECT_EQ(order.size(), 9U);
}

TEST_F(TabOrderModeTest, EqualNumbersKeepTheirOrder)
{
    for (int y : { 130, 90, 50, 10 }) // the last one is the first in the list
        Place(SystemType::CommandButton, { 20, y });
    // One number for each control in the order of the list, beginning with cb_4. Both cb_3 and
    // cb_2 get 10; cb_3 is earlier in the list, so it becomes 10 and cb_2 becomes 20.
    int const given[] = { 30, 10, 10, 0 };
    for (int const* number = given; auto& object : painter.controlList)
        if (!object.IsMainObject())
            object.SetPropertyLong(Property::TabOrder, *number++);
    Toggle();
    Toggle();
    EXPECT_EQ(Numbers(), "cb_4 30; cb_3 10; cb_2 20; cb_1 0; ");
}

TEST_F(TabOrderModeTest, EndsWithTheSurface)
{
    Place(SystemType::CommandButton, { 20, 30 });
    Toggle();
    // The mode is still on when its window goes, and must end without a second Toggle.
    DestroyWindow(view->GetViewWindow());
    EXPECT_FALSE(painter.tabOrderMode);
}
