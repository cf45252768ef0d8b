/*
 * Works the list of controls with mouse and keys and checks that it shares one selection with the
 * painted surface. The state is compared as a line of text from Rows(), in which the control
 * placed last comes first and the window itself, "(Untitled)", comes last.
 */
#include "tests/views/ListedObjects.h"

namespace {

class ControlListTest : public ListedObjects {
protected:
    ControlListTest()
    {
        Place(SystemType::StaticText, { 20, 20 });
        Place(SystemType::CommandButton, { 20, 60 });
        Place(SystemType::CommandButton, { 20, 100 });
        ShowList(CommandId::ShowControlList);
    }
};

TEST_F(ControlListTest, FollowsTheSurfaceAndLeadsIt)
{
    EXPECT_EQ(Rows(), "cb_2* cb_1 st_1 (Untitled) ");
    // This point lies in the static text, which was placed at 20, 20.
    bench.Click(OnScreen({ 25, 25 }));
    EXPECT_EQ(Rows(), "cb_2 cb_1 st_1* (Untitled) ");

    ClickRow(0);
    ClickRow(1, Bench::control);
    EXPECT_EQ(record.selectionList.Count(), 2u);
    bench.Click({ GetWindowRect(list).right - 20, PlaceOfRow(2).y }); // beside a name
    EXPECT_EQ(record.selectionList.Count(), 2u);
    EXPECT_EQ(Rows(), "cb_2* cb_1* st_1 (Untitled) ");
    // The row of the window is marked although the selection list is empty, for that list holds
    // controls.
    ClickRow(3);
    EXPECT_TRUE(record.selectionList.IsEmpty());
    EXPECT_EQ(Rows(), "cb_2 cb_1 st_1 (Untitled)* ");

    ClickRow(1);
    // Moves from cb_1 up to cb_2, which is then what gets deleted.
    bench.Key(VK_UP);
    bench.Choose(CommandId::EditDelete);
    EXPECT_EQ(Rows(), "cb_1 st_1 (Untitled)* ") << "the keyboard selects, too";
    bench.Choose(CommandId::EditUndo);
    EXPECT_EQ(Rows(), "cb_2* cb_1 st_1 (Untitled) ");
}

TEST_F(ControlListTest, SelectsSeveralByKeys)
{
    // Each step starts where the one before ended. An arrow with Control moves the focus alone, so
    // two of them reach st_1 before Space adds it to the selection.
    struct {
        int key;
        unsigned with;
        char const* rows;
    } const steps[] = {
        { VK_DOWN, Bench::shift, "cb_2* cb_1* st_1 (Untitled) " },
        { VK_DOWN, Bench::shift, "cb_2* cb_1* st_1* (Untitled) " },
        { VK_HOME, Bench::none, "cb_2* cb_1 st_1 (Untitled) " },
        { VK_DOWN, Bench::control, "cb_2* cb_1 st_1 (Untitled) " },
        { VK_DOWN, Bench::control, "cb_2* cb_1 st_1 (Untitled) " },
        { VK_SPACE, Bench::control, "cb_2* cb_1 st_1* (Untitled) " },
        { VK_UP, Bench::control, "cb_2* cb_1 st_1* (Untitled) " },
        { VK_SPACE, Bench::control, "cb_2* cb_1* st_1* (Untitled) " },
    };
    ClickRow(0);
    for (auto const& step : steps) {
        bench.Key(step.key, step.with);
        EXPECT_EQ(Rows(), step.rows) << &step - steps;
    }
    EXPECT_EQ(record.selectionList.Count(), 3u);
}

}
