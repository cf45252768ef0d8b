/*
 * Works list views in their different views with messages, keys and the mouse, and checks
 * selection, order, labels, columns and pictures. A Lister makes the parent, the list with three
 * columns and its items, then forgets the notifications sent so far. Tests that need to hear or
 * answer the parent's notifications put a function into its answer, whose result goes back to the
 * list. Items get the data 1, 2, 3 and so on in the order in which they are given, which is how
 * later checks recognise them after sorting or deleting.
 */
#include "platform/windows/ListView.h"

#include "platform/windows/Painting.h"
#include "tests/windows/ControlBench.h"
#include "tests/windows/NotifiedParent.h"

#include <gtest/gtest.h>

namespace {

constexpr Rect place { 20, 20, 320, 160 };

struct Lister {
    explicit Lister(
        Style style, std::vector<std::string> const& texts = { "one", "two", "three", "four", "five" })
        : list(bench.Make(listViewClass, style, place))
    {
        // The place 9 is beyond the last column, so each one is added at the end. Their borders
        // are at 90, 180 and 270.
        for (auto const* const caption : { "Name", "Size", "Kind" }) {
            ListViewColumn const column { .text = caption, .width = 90 };
            SendMessage(list, LVM_INSERTCOLUMN, 9, &column);
        }
        for (auto const& text : texts)
            Add(text, ++lastData);
        SetFocus(list);
        bench.Run();
        // Later checks should find only what the test itself has caused.
        parent.notes.clear();
    }

    // The default place is beyond any list used here, which puts the item at the end. It returns
    // the place the list reports.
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
            all += (i ? " " : "") + ListView(list).TextOf(i);
        return all;
    }
    std::string Selected() const // "x" selected, "." with the focus, "X" both
    {
        std::string all;
        // The two states make a number from 0 to 3 that picks the sign: selected and focused is 1
        // + 2, an "X".
        for (int i = 0; i < Count(); ++i)
            all += "-x.X"[(SendMessage(list, LVM_GETITEMSTATE, i, LVIS_SELECTED) ? 1 : 0)
                + (SendMessage(list, LVM_GETITEMSTATE, i, LVIS_FOCUSED) ? 2 : 0)];
        return all;
    }
    Point Item(int index, int part = LVIR_LABEL) const
    {
        // The message reads in left which part is wanted and then overwrites the whole rectangle
        // with the answer.
        Rect rect { .left = part };
        SendMessage(list, LVM_GETITEMRECT, index, &rect);
        return ClientToScreen(list, rect.Centre());
    }

    // The order matters: bench refers into parent, and the list is made on that bench.
    NotifiedParent parent;
    ControlBench& bench = parent.bench;
    Window list;
    std::uintptr_t lastData = 0;
};

TEST(ListView, TheMenuOfAnItemOpensBelowIt)
{
    Lister lister(LVS_REPORT, std::vector<std::string>(40, "row"));
    Point asked;
    lister.parent.answer = [&](NotifyHeader& header) {
        if (header.code == NM_RCLICK)
            asked = reinterpret_cast<ListViewNotify&>(header).at;
        return 0;
    };
    for (auto const& [keys, item] : { std::pair("{down}{down}", 1), std::pair("{end}", 39) }) {
        lister.bench.Work(keys);
        // The key has to bring the item back into sight before it asks for the menu.
        SendMessage(lister.list, WM_VSCROLL, SB_TOP); // the last one is out of sight
        lister.bench.Key(VK_APPS);
        // Read after the key, since scrolling has moved the label. The place asked for is its
        // lower left corner within the list.
        Rect const text = ListView(lister.list).LabelRect(item);
        EXPECT_EQ(asked, (Point { text.left, text.bottom }));
        EXPECT_TRUE(GetClientRect(lister.list).Contains(text.Centre()));
    }
}

TEST(ListView, KeysAndMouseSelectInEveryView)
{
    struct Case {
        char const* what;
        Style style;
        std::function<void(Lister&)> work;
        std::string selected;
    };
    // The first arrow only reaches item 0, so two of them end at 1. With control the focus moves
    // alone: from 0 it goes to 2, where the space bar adds that item and gives "x-X--".
    Case const cases[] = {
        { "arrows", LVS_REPORT, [](Lister& l) { l.bench.Work("{down}{down}"); }, "-X---" },
        { "shift", LVS_REPORT, [](Lister& l) { l.bench.Work("{down}{down}{shift down}{shift down}"); },
            "-xxX-" },
        { "control and space", LVS_REPORT,
            [](Lister& l) { l.bench.Work("{down}{control down}{control down}{control  }"); }, "x-X--" },
        { "first letters", LVS_REPORT, [](Lister& l) { l.bench.Type("th"); }, "--X--" },
        { "a whole text comes first", LVS_REPORT,
            [](Lister& l) {
                l.Add("th");
                // "three" comes earlier and begins with the same letters, but the item whose whole
                // text is "th" wins.
                l.bench.Type("th");
            },
            "-----X" },
        { "click", LVS_REPORT, [](Lister& l) { l.bench.Click(l.Item(2)); }, "--X--" },
        { "click with shift", LVS_REPORT,
            [](Lister& l) {
                l.bench.Click(l.Item(3));
                // Selects from 3, where the plain click was, up to 1, and the focus goes along.
                l.bench.Click(l.Item(1), Bench::shift);
            },
            "-Xxx-" },
        { "single", LVS_REPORT | LVS_SINGLESEL,
            [](Lister& l) {
                l.bench.Click(l.Item(3));
                // With LVS_SINGLESEL shift has no effect and the selection just moves.
                l.bench.Click(l.Item(1), Bench::shift);
            },
            "-X---" },
        { "click beside", LVS_REPORT,
            [](Lister& l) {
                l.bench.Click(l.Item(3));
                // Right of the last column and below the five rows. The selection goes, while the
                // focus stays on item 3.
                l.bench.Click(ClientToScreen(l.list, { 280, 130 }));
            },
            "---.-" },
        { "icons across", LVS_ICON, [](Lister& l) { l.bench.Work("{right}{right}{down}{up}"); }, "-X---" },
        { "icons down", LVS_ICON, [](Lister& l) { l.bench.Work("{right}{down}"); }, "----X" },
        { "small icons", LVS_SMALLICON, [](Lister& l) { l.bench.Click(l.Item(4)); }, "----X" },
        { "list", LVS_LIST, [](Lister& l) { l.bench.Work("{down}{down}{down}"); }, "--X--" },
    };
    for (auto const& c : cases) {
        Lister lister(c.style);
        c.work(lister);
        EXPECT_EQ(lister.Selected(), c.selected) << c.what;
    }
}

TEST(ListView, TakesADoubleClickOnACutItem)
{
    Lister lister(LVS_REPORT);
    Point const at = lister.Item(2);
    // The lower edge is now 3 pixels below the centre of item 2, which is thus cut. The place
    // stays valid for both clicks only if the first one does not scroll.
    MoveWindow(lister.list, 20, 20, 320, at.y + 3 - GetWindowRect(lister.list).top);
    lister.bench.DoubleClick(at);
    EXPECT_EQ(lister.Selected(), "--X--");
}

TEST(ListView, SortsFindsAndKeepsData)
{
    Lister lister(LVS_REPORT, { "pear", "Apple", "fig" });
    lister.bench.Click(lister.Item(1));
    // The list hands the sort parameter through as the third argument. With -1 the greater data
    // come first: 3, 2, 1 is "fig Apple pear".
    auto const byData = [](std::uintptr_t a, std::uintptr_t b, LPARAM sign) {
        return static_cast<int>((static_cast<LPARAM>(a) - static_cast<LPARAM>(b)) * sign);
    };
    // The plus turns the lambda into a plain function pointer, which is possible because it
    // captures nothing.
    SendMessage(lister.list, LVM_SORTITEMS, -1, reinterpret_cast<LPARAM>(+byData));
    EXPECT_EQ(lister.Texts(), "fig Apple pear");
    EXPECT_EQ(lister.Selected(), "-X-");
    // The first looks for the beginning of a text in any case. The second gives no text and looks
    // for the data 1, which "pear" got as the first item and has kept at place 2.
    ListViewFind const byText { .text = "APP", .partial = true }, byNumber { .data = 1 };
    EXPECT_EQ(SendMessage(lister.list, LVM_FINDITEM, -1, &byText), 1);
    EXPECT_EQ(SendMessage(lister.list, LVM_FINDITEM, -1, &byNumber), 2);
}

TEST(ListView, SortsWhileItIsFilled)
{
    // Add asks for the end each time, but the style decides the place.
    Lister sorted(LVS_REPORT | LVS_SORTASCENDING, { "pear", "Apple", "fig", "apricot" });
    EXPECT_EQ(sorted.Texts(), "Apple apricot fig pear");
}

TEST(ListView, EveryDeletedItemIsTold)
{
    Lister lister(LVS_REPORT);
    std::string deleted;
    lister.parent.answer = [&](NotifyHeader& header) {
        if (header.code == LVN_DELETEITEM)
            deleted += std::to_string(reinterpret_cast<ListViewNotify&>(header).data);
        return 0;
    };
    SendMessage(lister.list, LVM_DELETEITEM, 1);
    DestroyWindow(lister.list);
    // Item 1 has the data 2. The rest are told from the last to the first when the list is
    // destroyed.
    EXPECT_EQ(deleted, "25431");
}

TEST(ListView, LabelsAreEdited)
{
    struct Case {
        char const* what;
        std::function<void(Lister&)> work;
        std::string texts;
    };
    for (auto const& [what, work, texts] :
        {
            // Naming the type once is needed, since the loop could not deduce it from bare braces.
            Case {
                "key", [](Lister& l) { l.bench.Work("{down}{f2}uno{return}"); }, "uno two three four five" },
            { "escape", [](Lister& l) { l.bench.Work("{down}{f2}uno{escape}"); }, "one two three four five" },
            { "second click",
                [](Lister& l) {
                    l.bench.Click(l.Item(2));
                    // Long enough that the next click is not taken for the second half of a double
                    // click.
                    l.bench.Advance(1000);
                    l.bench.Click(l.Item(2));
                    // Editing begins only when the time for a double click is over, so the letters
                    // must wait for it.
                    l.bench.Advance(1000);
                    l.bench.Type("tres");
                    // A click elsewhere ends the editing and keeps the text, as Return does.
                    l.bench.Click(l.Item(0));
                },
                "one two tres four five" },
            { "double click",
                [](Lister& l) {
                    l.bench.DoubleClick(l.Item(2));
                    // After a double click the same wait must not open the label, so the x leaves
                    // it alone.
                    l.bench.Advance(1000);
                    l.bench.Type("x");
                },
                "one two three four five" },
            { "refused",
                [](Lister& l) {
                    // Replaces the answer set by the loop. True to LVN_BEGINLABELEDIT forbids the
                    // editing.
                    l.parent.answer = [](NotifyHeader& header) { return header.code == LVN_BEGINLABELEDIT; };
                    l.bench.Work("{down}{f2}uno{return}");
                },
                "one two three four five" },
        }) {
        Lister lister(LVS_REPORT | LVS_EDITLABELS);
        // True to LVN_ENDLABELEDIT accepts the new text. This must be set before work, which may
        // put in another answer.
        lister.parent.answer = [](NotifyHeader& header) { return header.code == LVN_ENDLABELEDIT; };
        work(lister);
        EXPECT_EQ(lister.Texts(), texts) << what;
    }
}

TEST(ListView, ColumnsAreClickedAndPulled)
{
    Lister lister(LVS_REPORT);
    // A height of 8 is within the header.
    auto const at = [&](int x) { return ClientToScreen(lister.list, { x, 8 }); };
    int clicked = -1;
    lister.parent.answer = [&](NotifyHeader& header) {
        if (header.code == LVN_COLUMNCLICK)
            clicked = reinterpret_cast<ListViewNotify&>(header).column;
        return 0;
    };
    lister.bench.Click(at(120));
    EXPECT_EQ(clicked, 1);
    // Pulls the border between the first two columns. The first now reaches to 130, so the same
    // click at 120 meets column 0 instead of 1.
    lister.bench.Drag(at(90), at(130));
    EXPECT_EQ(SendMessage(lister.list, LVM_GETCOLUMNWIDTH, 0), 130);
    lister.bench.Click(at(120));
    EXPECT_EQ(clicked, 0);
    SendMessage(lister.list, LVM_SETEXTENDEDLISTVIEWSTYLE, 0, LVS_EX_HEADERDRAGDROP);
    // Column 1 now lies from 130 to 220, so the first one is dropped on it and the two change
    // places. The number told by a click belongs to the column, not to where it stands.
    lister.bench.Drag(at(60), at(200));
    lister.bench.Click(at(30));
    EXPECT_EQ(clicked, 1) << "the second column has come first";
}

TEST(ListView, CheckBoxesTurn)
{
    Lister lister(LVS_REPORT);
    SendMessage(lister.list, LVM_SETEXTENDEDLISTVIEWSTYLE, 0, LVS_EX_CHECKBOXES);
    auto const isChecked = [&](int item) {
        // Of the two state pictures the first is the empty box and the second the checked one.
        return SendMessage(lister.list, LVM_GETITEMSTATE, item, LVIS_STATEIMAGEMASK)
            == INDEXTOSTATEIMAGEMASK(2);
    };
    Rect label { .left = LVIR_LABEL };
    SendMessage(lister.list, LVM_GETITEMRECT, 1, &label);
    // The box is just left of the label. Clicking it does not move the focus, so the first Down
    // afterwards goes to item 0 and the space bar checks that one.
    lister.bench.Click(ClientToScreen(lister.list, { label.left - 8, label.Centre().y }));
    lister.bench.Work("{down} ");
    EXPECT_TRUE(isChecked(0) && isChecked(1) && !isChecked(2));
}

TEST(ListView, SeveralSelectedItemsAreDraggedTogether)
{
    Lister lister(LVS_REPORT);
    lister.bench.Click(lister.Item(1));
    lister.bench.Click(lister.Item(3), Bench::shift);
    lister.parent.notes.clear();
    // Pressing on one of several selected items moves the focus to it but keeps the others,
    // because a drag may follow. No click is told for a drag.
    lister.bench.Drag(lister.Item(2), lister.Item(4));
    EXPECT_EQ(lister.Selected(), "-xXx-");
    EXPECT_EQ(lister.parent.Notes({ LVN_BEGINDRAG, NM_CLICK }), std::vector<int> { LVN_BEGINDRAG });
    // Without a drag the same press ends as a click, and the item is then selected alone.
    lister.bench.Click(lister.Item(2));
    EXPECT_EQ(lister.Selected(), "--X--");
}

TEST(ListView, PicturesOfEverySize)
{
    // Where the red picture of the first item is found, in a list of pictures of that size.
    for (auto const& [view, size] :
        std::initializer_list<std::pair<Style, Size>> { { LVS_REPORT, { 16, 16 } }, { LVS_LIST, { 20, 12 } },
            { LVS_ICON, { 32, 32 } }, { LVS_ICON, { 0, 0 } }, { LVS_SMALLICON, { 30000, 30000 } } }) {
        Lister lister(view);
        ImageList const images = CreateImageList(size);
        AddImage(images, PixelBuffer({ 4, 4 }, RGB(255, 0, 0)));
        // The view with large icons has an image list of its own; the other views used here take
        // the small one.
        SendMessage(lister.list, LVM_SETIMAGELIST, view == LVS_ICON ? LVSIL_NORMAL : LVSIL_SMALL, images);
        // The mask restricts the change to the picture, so the text of item 0 remains.
        ListViewItem const first { .mask = LVIF_IMAGE, .image = 0 };
        SendMessage(lister.list, LVM_SETITEM, 0, &first);
        lister.bench.Run();
        Rect icon { .left = LVIR_ICON };
        SendMessage(lister.list, LVM_GETITEMRECT, 0, &icon);
        // Sizes beyond largestImage are cut to it: 30000 must not make an item of that width. A
        // size of 0 leaves no room and so no red pixel.
        EXPECT_EQ(icon.Width(), std::min(size.width, largestImage));
        auto const inside = ClientToScreen(lister.list, icon.TopLeft());
        EXPECT_EQ(lister.bench.Pixel(inside + Point { 1, 1 }) == RGB(255, 0, 0), size.width > 0);
        // The list still has the handle. It has to notice at the next drawing that the images are
        // gone.
        DeleteObject(images);
        InvalidateRect(lister.list);
        lister.bench.Run();
        EXPECT_NE(lister.bench.Pixel(inside + Point { 1, 1 }), RGB(255, 0, 0))
            << "a list that is gone draws nothing";
    }
}

}
