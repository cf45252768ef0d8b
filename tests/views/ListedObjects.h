#pragma once

#include "platform/windows/ListView.h"
#include "tests/painters/PaintedWindow.h"

// A painter with one of its lists of objects in front.
class ListedObjects : public PaintedWindow {
protected:
    void ShowList(int command)
    {
        bench.Choose(command);
        bench.Run();
        list = FindList(bench.environment.mainWindow);
        ASSERT_TRUE(list);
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
    Point PlaceOfRow(int row) const
    {
        Rect place { .left = LVIR_LABEL };
        SendMessage(list, LVM_GETITEMRECT, row, &place);
        return ClientToScreen(list, place.Centre());
    }
    void ClickRow(int row, unsigned keys = Bench::none) { bench.Click(PlaceOfRow(row), keys); }

    Window list;

private:
    static Window FindList(Window parent)
    {
        for (Window child = GetWindow(parent, GW_CHILD); child; child = GetWindow(child, GW_HWNDNEXT)) {
            if (GetClassName(child) == listViewClass && IsWindowVisible(child))
                return child;
            if (Window const inner = FindList(child))
                return inner;
        }
        return {};
    }
};
