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
        list = ListView(FindList(bench.environment.mainWindow));
        ASSERT_TRUE(list);
    }

    // The rows in their order, with an asterisk for those that are selected.
    std::string Rows()
    {
        bench.Run();
        std::string rows;
        for (int i = 0; i < list.Count(); ++i)
            rows += list.TextOf(i) + (list.StateOf(i, LVIS_SELECTED) ? "* " : " ");
        return rows;
    }
    Point PlaceOfRow(int row) const { return ClientToScreen(list, list.LabelRect(row).Centre()); }
    void ClickRow(int row, unsigned keys = Bench::none) { bench.Click(PlaceOfRow(row), keys); }

    ListView list;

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
