/*
 * Fills list boxes on a test bench, works them with messages, keys and the mouse, and checks
 * order, selection and the codes the parent receives. Most tests go through a Lister, which owns
 * bench and list and throws away the codes of its own preparation, so that later ones stem from
 * the test. Its methods turn the state of the list into short strings and items into places for
 * the mouse. The last test answers the messages of an owner drawn list itself.
 */
#include "platform/CodePage.h"
#include "tests/windows/ControlBench.h"

#include <gtest/gtest.h>

namespace {

// Room for six items of 13 pixels; the scrolling test relies on it.
constexpr Rect place { 20, 20, 140, 20 + 6 * 13 };

struct Lister {
    explicit Lister(Style style, std::vector<std::string> const& texts)
        : list(bench.Make("ListBox", style | LBS_NOTIFY | WS_VSCROLL, place))
    {
        for (auto const& text : texts)
            SendMessage(list, LB_ADDSTRING, 0, text.c_str());
        // The keys need the focus. Filling and focusing may send codes as well, so they are taken
        // away at the end.
        SetFocus(list);
        bench.Run();
        bench.TakeCodes();
    }

    std::string Texts() const
    {
        std::string all;
        for (int i = 0; i < SendMessage(list, LB_GETCOUNT); ++i)
            all += (i ? " " : "") + ListBox(list).TextOf(i);
        return all;
    }
    // One sign for each item, so "-x---" means that the second of five is selected.
    std::string Selected() const
    {
        std::string all;
        for (int i = 0; i < SendMessage(list, LB_GETCOUNT); ++i)
            all += SendMessage(list, LB_GETSEL, i) ? 'x' : '-';
        return all;
    }
    // The list tells the rectangle in its own coordinates, while the mouse needs those of the
    // screen.
    Point Item(int index) const
    {
        Rect rect;
        SendMessage(list, LB_GETITEMRECT, index, &rect);
        return ClientToScreen(list, rect.Centre());
    }

    // Must stay before the list, which is made with it: members are initialised in the order of
    // their declaration.
    ControlBench bench;
    Window list;
};

TEST(ListBox, SortsFindsAndKeepsData)
{
    Lister sorted(LBS_SORT, { "pear", "Apple", "fig", "apricot" });
    EXPECT_EQ(sorted.Texts(), "Apple apricot fig pear");
    // The number belongs to "fig". The insertion moves it to 3 and the deletion back to 2, where
    // the data must still be found. LB_INSERTSTRING takes the given place even in a sorted list,
    // so "zero" stands first.
    SendMessage(sorted.list, LB_SETITEMDATA, 2, 77);
    SendMessage(sorted.list, LB_INSERTSTRING, 0, "zero");
    SendMessage(sorted.list, LB_DELETESTRING, 1);
    EXPECT_EQ(sorted.Texts(), "zero apricot fig pear");
    EXPECT_EQ(SendMessage(sorted.list, LB_GETITEMDATA, 2), 77);

    struct Case {
        unsigned message;
        int after;
        char const* text;
        int expected;
    };
    // The search begins behind the given item and goes round: after 1, "ap" finds 1 again, and
    // after 3, "f" finds 2. Case does not count. The exact search wants the whole text, so "fi"
    // finds nothing.
    for (auto const& [message, after, text, expected] : { Case { LB_FINDSTRING, -1, "AP", 1 },
             { LB_FINDSTRING, 1, "ap", 1 }, { LB_FINDSTRING, 3, "f", 2 }, { LB_FINDSTRING, -1, "x", LB_ERR },
             { LB_FINDSTRINGEXACT, -1, "fi", LB_ERR }, { LB_FINDSTRINGEXACT, -1, "FIG", 2 } })
        EXPECT_EQ(SendMessage(sorted.list, message, after, text), expected) << text << " after " << after;
    std::string const long_(100000, 'x');
    // At -1 the text goes to the end, behind the four others, and must come back in full length.
    SendMessage(sorted.list, LB_INSERTSTRING, -1, long_.c_str());
    EXPECT_EQ(ListBox(sorted.list).TextOf(4), long_);
}

TEST(ListBox, UmlautsStandInTheAlphabetAndAreFoundInAnyCase)
{
    // Sorted by bytes, the umlauts would come behind Z. Here they stand with their plain letters,
    // so "\xD6l" is between "Obst" and "Otto".
    Lister sorted(LBS_SORT, { "Zoo", "\xD6l", "Otto", "Obst", "\xD6lig", "\xC4rmel", "Arm" });
    EXPECT_EQ(sorted.Texts(), "Arm \xC4rmel Obst \xD6l \xD6lig Otto Zoo");
    SetFocus(sorted.list);
    sorted.bench.Type("\xF6li");
    EXPECT_EQ(sorted.Selected(), "----x--");

    // The list has to be filled, searched and read back under the same code page, so 1252 returns
    // only at the end.
    SetCodePage(932);
    Lister cyrillic(LBS_SORT, { FromUtf8("план"), FromUtf8("Пионы"), FromUtf8("Ъ"), FromUtf8("нота") });
    EXPECT_EQ(ToUtf8(cyrillic.Texts()), "нота Пионы план Ъ");
    SetFocus(cyrillic.list);
    cyrillic.bench.Type(FromUtf8("ПЛ"));
    EXPECT_EQ(cyrillic.Selected(), "--x-");
    SetCodePage(1252);
}

// A tip below the pointer shows what the list has no room for.
TEST(ListBox, TellsWholeTextsToWhoeverRestsOnThem)
{
    Lister lister(0, { "short", std::string(40, 'w') });
    // The long text comes first, so that its tip must also be gone when the pointer rests on the
    // short one.
    for (int const item : { 1, 0 }) {
        auto const at = lister.Item(item);
        lister.bench.Move(at);
        lister.bench.Advance(1000);
        // The point is a little below the pointer, where the tip would be; its background colour
        // gives it away.
        bool const isTold = lister.bench.Screen().At(at + Point { 2, 23 }) == GetSysColor(COLOR_INFOBK);
        EXPECT_EQ(isTold, item == 1);
    }
}

TEST(ListBox, KeysAndMouseSelect)
{
    struct Case {
        char const* what;
        Style style;
        std::function<void(Lister&)> work;
        std::string selected;
        std::vector<int> codes;
    };
    // The codes tell how often the parent hears of a change. Typing "two" sends one, since the
    // further letters stay on the same item, and a drag sends one however many items it passes. In
    // the single list the first Down selects item 0, so three and one Up end at 1. In a multiple
    // selection letters move without selecting, and the space bar turns the item.
    Case const cases[] = {
        { "arrows", 0, [](Lister& l) { l.bench.Work("{down}{down}{down}{up}"); }, "-x---",
            { LBN_SELCHANGE, LBN_SELCHANGE, LBN_SELCHANGE, LBN_SELCHANGE } },
        { "first letters", 0, [](Lister& l) { l.bench.Type("two"); }, "-x---", { LBN_SELCHANGE } },
        { "the same letter goes on", 0, [](Lister& l) { l.bench.Type("tt"); }, "--x--",
            { LBN_SELCHANGE, LBN_SELCHANGE } },
        { "letters of no item, though one begins with the second", 0, [](Lister& l) { l.bench.Type("xt"); },
            "-----", {} },
        { "a letter taken back", 0, [](Lister& l) { l.bench.Work("tx{back}h"); }, "--x--",
            { LBN_SELCHANGE, LBN_SELCHANGE } },
        { "another word behind Return", 0, [](Lister& l) { l.bench.Type("x\nt"); }, "-x---",
            { LBN_SELCHANGE } },
        { "click", 0, [](Lister& l) { l.bench.Click(l.Item(3)); }, "---x-", { LBN_SELCHANGE } },
        { "drag", 0, [](Lister& l) { l.bench.Drag(l.Item(3), l.Item(1)); }, "-x---", { LBN_SELCHANGE } },
        { "double click", 0, [](Lister& l) { l.bench.DoubleClick(l.Item(2)); }, "--x--",
            { LBN_SELCHANGE, LBN_DBLCLK } },
        { "several by clicks", LBS_MULTIPLESEL,
            [](Lister& l) {
                // Each click turns its item, so the second one on 2 takes it out again.
                for (int const item : { 0, 2, 4, 2 })
                    l.bench.Click(l.Item(item));
            },
            "x---x", { LBN_SELCHANGE, LBN_SELCHANGE, LBN_SELCHANGE, LBN_SELCHANGE } },
        { "several by double clicks", LBS_MULTIPLESEL,
            [](Lister& l) {
                l.bench.Click(l.Item(0));
                // The second click reports LBN_DBLCLK and does not turn the item back.
                l.bench.DoubleClick(l.Item(2));
            },
            "x-x--", { LBN_SELCHANGE, LBN_SELCHANGE, LBN_DBLCLK } },
        { "several by space", LBS_MULTIPLESEL, [](Lister& l) { l.bench.Work(" {down} "); }, "xx---",
            { LBN_SELCHANGE, LBN_SELCHANGE } },
        { "several by their first letters", LBS_MULTIPLESEL, [](Lister& l) { l.bench.Work("tw f "); },
            "-x-x-", { LBN_SELCHANGE, LBN_SELCHANGE } },
        { "a capital letter", LBS_MULTIPLESEL, [](Lister& l) { l.bench.Work("{shift F} "); }, "---x-",
            { LBN_SELCHANGE } },
        { "several by shift", LBS_MULTIPLESEL,
            [](Lister& l) {
                l.bench.Click(l.Item(0));
                l.bench.Click(l.Item(2));
                // Selects from the last clicked item, 2, to 3 and leaves 0 as it was.
                l.bench.Click(l.Item(3), Bench::shift);
            },
            "x-xx-", { LBN_SELCHANGE, LBN_SELCHANGE, LBN_SELCHANGE } },
        { "several up to the end", LBS_MULTIPLESEL,
            [](Lister& l) { l.bench.Work("{down}{down}{shift end}"); }, "--xxx", { LBN_SELCHANGE } },
        { "all", LBS_MULTIPLESEL, [](Lister& l) { l.bench.Work("{control A}"); }, "xxxxx",
            { LBN_SELCHANGE } },
        { "extended by shift", LBS_EXTENDEDSEL,
            [](Lister& l) {
                l.bench.Click(l.Item(1));
                l.bench.Click(l.Item(3), Bench::shift);
                // The selection still starts at 1, the item clicked without shift, and now ends at
                // 2 instead of 3.
                l.bench.Work("{shift up}");
            },
            "-xx--", { LBN_SELCHANGE, LBN_SELCHANGE, LBN_SELCHANGE } },
        { "extended by control", LBS_EXTENDEDSEL,
            [](Lister& l) {
                l.bench.Click(l.Item(1));
                l.bench.Click(l.Item(3), Bench::control);
            },
            "-x-x-", { LBN_SELCHANGE, LBN_SELCHANGE } },
        { "extended by dragging", LBS_EXTENDEDSEL, [](Lister& l) { l.bench.Drag(l.Item(1), l.Item(4)); },
            "-xxxx", { LBN_SELCHANGE } },
    };
    for (auto const& c : cases) {
        Lister lister(c.style, { "one", "two", "three", "four", "five" });
        c.work(lister);
        EXPECT_EQ(lister.Selected(), c.selected) << c.what;
        // Taking the codes empties them, but each case has a new Lister anyway.
        EXPECT_EQ(lister.bench.TakeCodes(), c.codes) << c.what;
    }
}

TEST(ListBox, ScrollsWithSelectionAndMouse)
{
    Lister lister(0, {});
    // The style was given at creation; the list itself takes it away while all items fit.
    EXPECT_FALSE(GetWindowLong(lister.list, GWL_STYLE) & WS_VSCROLL) << "nothing to scroll, no bar";
    for (int i = 0; i < 100; ++i)
        SendMessage(lister.list, LB_ADDSTRING, 0, std::to_string(i).c_str());
    EXPECT_TRUE(GetWindowLong(lister.list, GWL_STYLE) & WS_VSCROLL);
    lister.bench.Work("{end}");
    // Six of the hundred items fit, so the last page begins at 94. Page Up goes to the top of that
    // page first.
    EXPECT_EQ(SendMessage(lister.list, LB_GETTOPINDEX), 94);
    lister.bench.Work("{pageup}");
    EXPECT_EQ(SendMessage(lister.list, LB_GETCURSEL), 94);
    lister.bench.Press(lister.Item(94));
    // Above the list, with the button held, it goes on scrolling as time passes.
    lister.bench.Move(ClientToScreen(lister.list, { 10, -30 }));
    lister.bench.Advance(500);
    EXPECT_LT(SendMessage(lister.list, LB_GETTOPINDEX), 90);
    lister.bench.Release({});
}

TEST(ListBox, TakesADoubleClickOnACutItem)
{
    Lister lister(LBS_NOINTEGRALHEIGHT, std::vector<std::string>(30, "same"));
    // Six whole items and 9 of the 13 pixels of the next one, so the centre of item 6 can still be
    // hit. If the first click scrolled it into full view, the second would meet another item.
    // Without LBS_NOINTEGRALHEIGHT the height could be rounded to whole items.
    MoveWindow(lister.list, 20, 20, 140, 6 * 13 + 9);
    lister.bench.DoubleClick(lister.Item(6));
    EXPECT_EQ(SendMessage(lister.list, LB_GETCURSEL), 6);
}

TEST(ListBox, ParentMeasuresComparesDrawsAndFrees)
{
    ControlBench bench;
    std::vector<std::uintptr_t> drawn, freed;
    // Has to be set before the list is made, as the item height is asked for during creation. A
    // negative answer to WM_COMPAREITEM puts the first item in front: for 3 and 2 it is 2 - 3. The
    // data are unsigned, so they are cast before the subtraction.
    bench.onMessage = [&](unsigned message, WPARAM, LPARAM lParam) -> LRESULT {
        if (message == WM_MEASUREITEM)
            RecordAt<MeasureItemStruct>(lParam)->itemHeight = 20;
        else if (message == WM_DRAWITEM)
            drawn.push_back(RecordAt<DrawItemStruct>(lParam)->itemData);
        else if (message == WM_DELETEITEM)
            freed.push_back(RecordAt<DeleteItemStruct>(lParam)->itemData);
        else if (message == WM_COMPAREITEM) // greater ones first
            return static_cast<LRESULT>(RecordAt<CompareItemStruct>(lParam)->itemData2)
                - static_cast<LRESULT>(RecordAt<CompareItemStruct>(lParam)->itemData1);
        return 0;
    };
    Window const list = bench.Make("ListBox", LBS_OWNERDRAWFIXED | LBS_SORT, place);
    // Without LBS_HASSTRINGS the list keeps this value as the item's data instead of a text.
    for (int const data : { 2, 3, 1 })
        SendMessage(list, LB_ADDSTRING, 0, data);
    EXPECT_EQ(SendMessage(list, LB_GETITEMHEIGHT), 20);
    bench.Run();
    EXPECT_EQ(drawn, (std::vector<std::uintptr_t> { 3, 2, 1 }));
    SendMessage(list, LB_DELETESTRING, 1);
    DestroyWindow(list);
    // The deleted item, 2, comes first; destroying the list then frees the others from the last to
    // the first.
    EXPECT_EQ(freed, (std::vector<std::uintptr_t> { 2, 1, 3 }));
}

}
