#include "platform/windows/ListView.h"
#include "tests/painters/PaintedWindow.h"

namespace {

class ControlListTest : public PaintedWindow {
protected:
    ControlListTest()
    {
        Place(SystemType::StaticText, { 20, 20 });
        Place(SystemType::CommandButton, { 20, 60 });
        Place(SystemType::CommandButton, { 20, 100 });
        bench.Choose(CommandId::ShowControlList);
        bench.Run();
        list = FindList(bench.environment.mainWindow);
    }

    static Window FindList(Window parent)
    {
        for (Window child = GetWindow(parent, GW_CHILD); child; child = GetWindow(child, GW_HWNDNEXT)) {
            if (GetClassName(child) == "KVListView32_90" && GetListViewText(child, 0) != "")
                return child;
            if (Window const inner = FindList(child))
                return inner;
        }
        return {};
    }

    // The rows in their order, with an asterisk for those that are selected.
    std::string Rows()
    {
        bench.Run();
        std::string rows;
        for (int i = 0; i < static_cast<int>(SendMessage(list, LVM_GETITEMCOUNT)); ++i)
            rows += GetListViewText(list, i)
                + (SendMessage(list, LVM_GETITEMSTATE, i, LVIS_SELECTED) ? "* " : " ");
        return rows;
    }
    void ClickRow(int row, unsigned keys = Bench::none)
    {
        Rect place { .left = LVIR_LABEL };
        SendMessage(list, LVM_GETITEMRECT, row, &place);
        bench.Click(ClientToScreen(list, place.Centre()), keys);
    }

    Window list;
};

TEST_F(ControlListTest, FollowsTheSurfaceAndLeadsIt)
{
    ASSERT_TRUE(list);
    EXPECT_EQ(Rows(), "cb_2* cb_1 st_1 (Untitled) ");
    bench.Click(OnScreen({ 25, 25 }));
    EXPECT_EQ(Rows(), "cb_2 cb_1 st_1* (Untitled) ");

    ClickRow(0);
    ClickRow(1, Bench::control);
    EXPECT_EQ(record.selectionList.Count(), 2u);
    EXPECT_EQ(Rows(), "cb_2* cb_1* st_1 (Untitled) ");
    ClickRow(3);
    EXPECT_TRUE(record.selectionList.IsEmpty());
    EXPECT_EQ(Rows(), "cb_2 cb_1 st_1 (Untitled)* ");

    ClickRow(0);
    bench.Choose(CommandId::EditDelete);
    EXPECT_EQ(Rows(), "cb_1 st_1 (Untitled)* ");
    bench.Choose(CommandId::EditUndo);
    EXPECT_EQ(Rows(), "cb_2* cb_1 st_1 (Untitled) ");
}

}
