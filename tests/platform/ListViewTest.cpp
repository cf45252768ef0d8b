/*
 * Selects items in list views by keys and mouse, in the report, icon, small icon and list styles,
 * and compares the outcome as one short string. Lister sets up a list with three columns and five
 * items, gives it the focus and forgets the notices from doing so. Selected then asks the control
 * itself for the state of each item, so the strings show what the list holds, not what it has
 * drawn.
 */
#include <gtest/gtest.h>

#include "platform/windows/ListView.h"
#include "tests/platform/ControlBench.h"
#include "tests/platform/NotifiedParent.h"

namespace {

constexpr Rect place { 20, 20, 320, 160 };

struct Lister {
    explicit Lister(
        Style style, std::vector<std::string> const& texts = { "one", "two", "three", "four", "five" })
        : list(bench.Make("KVListView32_90", style, place))
    {
        for (auto const* const caption : { "Name", "Size", "Kind" }) {
            ListViewColumn const column { .text = caption, .width = 90 };
            // An index past the last column appends, so the captions keep their order.
            SendMessage(list, LVM_INSERTCOLUMN, 9, &column);
        }
        for (auto const& text : texts)
            Add(text, ++lastData);
        // The focus and the messages it brings are dealt with before the notes are cleared, so a
        // test sees only what it causes.
        SetFocus(list);
        bench.Run();
        parent.notes.clear();
    }

    // The default place is far beyond the end, which appends the item.
    int Add(std::string_view text, std::uintptr_t data = 0, int at = 1000000)
    {
        ListViewItem const item { .item = at, .text = text, .data = data };
        return static_cast<int>(SendMessage(list, LVM_INSERTITEM, 0, &item));
    }
    int Count() const { return static_cast<int>(SendMessage(list, LVM_GETITEMCOUNT)); }
    std::string Texts() const
    {
        std::string all;
        for (int i = 0; i < Count(); ++i)
            all += (i ? " " : "") + GetListViewText(list, i);
        return all;
    }
    std::string Selected() const // "x" selected, "." with the focus, "X" both
    {
        std::string all;
        // Selected adds 1 and focus adds 2 to the index: an item with both takes place 3, the
        // capital X.
        for (int i = 0; i < Count(); ++i)
            all += "-x.X"[(SendMessage(list, LVM_GETITEMSTATE, i, LVIS_SELECTED) ? 1 : 0)
                + (SendMessage(list, LVM_GETITEMSTATE, i, LVIS_FOCUSED) ? 2 : 0)];
        return all;
    }
    Point Item(int index, int part = LVIR_LABEL) const
    {
        // On the way in, left says which part of the item is wanted; the answer then overwrites
        // the rectangle.
        Rect rect { .left = part };
        SendMessage(list, LVM_GETITEMRECT, index, &rect);
        return ClientToScreen(list, rect.Centre());
    }

    // These are made in the order they stand in: bench refers into parent, and list is made with
    // bench.
    NotifiedParent parent;
    ControlBench& bench = parent.bench;
    Window list;
    std::uintptr_t lastData = 0;
};

TEST(ListView, KeysAndMouseSelectInEveryView)
{
    struct Case {
        char const* what;
        Style style;
        std::function<void(Lister&)> work;
        std::string selected;
    };
    // The first arrow key only takes item 0, so two of them end on item 1. With shift the
    // selection then grows from there to 3, while control moves the focus alone.
    Case const cases[] = {
        { "arrows", LVS_REPORT, [](Lister& l) { l.bench.Work("{down}{down}"); }, "-X---" },
        { "shift", LVS_REPORT, [](Lister& l) { l.bench.Work("{down}{down}{shift down}{shift down}"); },
            "-xxX-" },
        { "control and space", LVS_REPORT,
            [](Lister& l) { l.bench.Work("{down}{control down}{control down}{control  }"); }, "x-X--" },
        { "first letters", LVS_REPORT, [](Lister& l) { l.bench.Type("th"); }, "--X--" },
        { "click", LVS_REPORT, [](Lister& l) { l.bench.Click(l.Item(2)); }, "--X--" },
        { "click with shift", LVS_REPORT,
            [](Lister& l) {
                l.bench.Click(l.Item(3));
                // The earlier click on 3 is the fixed end, so 1 to 3 are selected and the focus
                // goes to 1.
                l.bench.Click(l.Item(1), Bench::shift);
            },
            "-Xxx-" },
        { "single", LVS_REPORT | LVS_SINGLESEL,
            [](Lister& l) {
                l.bench.Click(l.Item(3));
                // With a single selection shift has nothing to extend, and item 1 replaces item 3.
                l.bench.Click(l.Item(1), Bench::shift);
            },
            "-X---" },
        { "click beside", LVS_REPORT,
            [](Lister& l) {
                l.bench.Click(l.Item(3));
                // Three columns of 90 end at 270, so 280 is beside every item. The selection goes,
                // but the focus stays on item 3.
                l.bench.Click(ClientToScreen(l.list, { 280, 130 }));
            },
            "---.-" },
        { "icons across", LVS_ICON, [](Lister& l) { l.bench.Work("{right}{right}{down}{up}"); }, "-X---" },
        { "icons down", LVS_ICON, [](Lister& l) { l.bench.Work("{right}{down}"); }, "----X" },
        { "small icons", LVS_SMALLICON, [](Lister& l) { l.bench.Click(l.Item(4)); }, "----X" },
        { "list", LVS_LIST, [](Lister& l) { l.bench.Work("{down}{down}{down}"); }, "--X--" },
    };
    for (auto const& c : cases) {
        // A new list for each case, so no selection or focus is carried over.
        Lister lister(c.style);
        c.work(lister);
        EXPECT_EQ(lister.Selected(), c.selected) << c.what;
    }
}

}
