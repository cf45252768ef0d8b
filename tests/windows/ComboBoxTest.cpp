#include "platform/windows/Painting.h"
#include "tests/windows/ControlBench.h"

#include <gtest/gtest.h>

namespace {

struct Chooser {
    explicit Chooser(Style style)
        : combo(bench.Make("ComboBox", style | WS_VSCROLL, { 20, 20, 140, 120 }))
    {
        for (auto const* text : { "one", "two", "three", "four" })
            SendMessage(combo, CB_ADDSTRING, 0, text);
        SendMessage(combo, CB_SETCURSEL, 0);
        SetFocus(combo);
        bench.Run();
        bench.TakeCodes();
    }
    void ClickArrow() { bench.Click(ClientToScreen(combo, { 110, 10 })); }
    Point Item(int index) const { return ClientToScreen(combo, { 20, 21 + 1 + 13 * index + 6 }); }
    bool IsOpen() const { return SendMessage(combo, CB_GETDROPPEDSTATE) != 0; }

    ControlBench bench;
    Window combo;
};

TEST(ComboBox, ChoosingTellsTheParentInOrder)
{
    struct Case {
        char const* what;
        Style style;
        std::function<void(Chooser&)> work;
        char const* text;
        std::vector<int> codes;
    };
    auto const choose = [](Chooser& c) {
        c.ClickArrow();
        c.bench.Click(c.Item(2));
    };
    std::vector<int> const chosen { CBN_DROPDOWN, CBN_SELENDOK, CBN_CLOSEUP, CBN_SELCHANGE };
    std::vector<int> const left { CBN_DROPDOWN, CBN_SELENDCANCEL, CBN_CLOSEUP };
    Case const cases[] = {
        { "click in a list", CBS_DROPDOWNLIST, choose, "three", chosen },
        { "click below an edit", CBS_DROPDOWN, choose, "three", chosen },
        { "pulled from the arrow", CBS_DROPDOWNLIST,
            [](Chooser& c) {
                c.bench.Drag(ClientToScreen(c.combo, { 110, 10 }), c.Item(2));
            },
            "three", chosen },
        { "click outside", CBS_DROPDOWNLIST,
            [](Chooser& c) {
                c.ClickArrow();
                c.bench.Move(c.Item(2));
                c.bench.Click(Point { 400, 300 });
            },
            "one", left },
        { "click outside after a key", CBS_DROPDOWNLIST,
            [](Chooser& c) {
                c.ClickArrow();
                c.bench.Work("{down}");
                c.bench.Move(c.Item(2));
                c.bench.Click(Point { 400, 300 });
            },
            "two", { CBN_DROPDOWN, CBN_SELCHANGE, CBN_SELENDOK, CBN_CLOSEUP } },
        { "tab while the mouse lies over the list", CBS_DROPDOWNLIST,
            [](Chooser& c) {
                c.ClickArrow();
                c.bench.Work("{down}");
                c.bench.Move(c.Item(2));
                EXPECT_EQ(GetWindowText(c.combo), "two") << "a shortcut would store it";
                c.bench.Work("{tab}");
            },
            "two", { CBN_DROPDOWN, CBN_SELCHANGE, CBN_SELENDOK, CBN_CLOSEUP } },
        { "a shortcut while the mouse lies over the list", CBS_DROPDOWN,
            [](Chooser& c) {
                c.ClickArrow();
                c.bench.Move(c.Item(2));
                c.bench.Work("{alt S}");
            },
            "one", { CBN_DROPDOWN, CBN_SELENDOK, CBN_CLOSEUP } },
        { "closed by its key while the mouse lies over the list", CBS_DROPDOWNLIST,
            [](Chooser& c) {
                c.ClickArrow();
                c.bench.Move(c.Item(2));
                c.bench.Work("{f4}");
            },
            "one", { CBN_DROPDOWN, CBN_SELENDOK, CBN_CLOSEUP } },
        { "second click on the arrow", CBS_DROPDOWNLIST,
            [](Chooser& c) {
                c.ClickArrow();
                c.ClickArrow();
            },
            "one", left },
        { "arrow key while closed", CBS_DROPDOWNLIST, [](Chooser& c) { c.bench.Work("{down}"); }, "two",
            { CBN_SELENDOK, CBN_SELCHANGE } },
        { "first letter while closed", CBS_DROPDOWNLIST, [](Chooser& c) { c.bench.Type("f"); }, "four",
            { CBN_SELENDOK, CBN_SELCHANGE } },
        { "keys in the open list", CBS_DROPDOWN, [](Chooser& c) { c.bench.Work("{f4}{down}{return}"); },
            "two", { CBN_DROPDOWN, CBN_SELCHANGE, CBN_SELENDOK, CBN_CLOSEUP } },
        { "escape takes keys back", CBS_DROPDOWN,
            [](Chooser& c) { c.bench.Work("{alt down}{down}{escape}"); }, "one",
            { CBN_DROPDOWN, CBN_SELCHANGE, CBN_SELENDCANCEL, CBN_CLOSEUP, CBN_SELCHANGE } },
        { "typed text", CBS_DROPDOWN, [](Chooser& c) { c.bench.Type("x"); }, "x",
            { CBN_EDITUPDATE, CBN_EDITCHANGE } },
        { "typed text leads to its entry", CBS_DROPDOWN, [](Chooser& c) { c.bench.Work("th{down}"); },
            "three",
            { CBN_EDITUPDATE, CBN_EDITCHANGE, CBN_EDITUPDATE, CBN_EDITCHANGE, CBN_SELENDOK, CBN_SELCHANGE } },
        { "open list", CBS_SIMPLE, [](Chooser& c) { c.bench.Click(c.Item(1)); }, "two",
            { CBN_SELENDOK, CBN_SELCHANGE } },
    };
    for (auto const& c : cases) {
        Chooser chooser(c.style);
        c.work(chooser);
        EXPECT_EQ(GetWindowText(chooser.combo), c.text) << c.what;
        EXPECT_EQ(chooser.bench.TakeCodes(), c.codes) << c.what;
        EXPECT_EQ(chooser.IsOpen(), c.style == CBS_SIMPLE) << c.what;
    }
}

TEST(ComboBox, KeysGoOnFromTheTypedText)
{
    constexpr std::pair<char const*, char const*> cases[] = { { "tw{down}", "two" }, { "two{down}", "three" },
        { "tw{up}", "one" }, { "o{down}", "one" }, { "x{down}", "one" } };
    for (auto const& [keys, text] : cases) {
        Chooser chooser(CBS_DROPDOWN);
        chooser.bench.Work(keys);
        EXPECT_EQ(GetWindowText(chooser.combo), text) << keys;
    }
}

TEST(ComboBox, UndoBringsBackTheTextFromBeforeTheChoices)
{
    std::function<void(Chooser&)> const choices[] = {
        [](Chooser& c) { c.bench.Work("{down}{down}"); },
        [](Chooser& c) { c.bench.Work("{f4}{down}{down}{return}"); },
        [](Chooser& c) {
            c.ClickArrow();
            c.bench.Click(c.Item(3));
        },
    };
    for (auto const& choose : choices) {
        Chooser chooser(CBS_DROPDOWN);
        chooser.bench.Work("mine");
        choose(chooser);
        EXPECT_NE(GetWindowText(chooser.combo), "mine");
        chooser.bench.Work("{control Z}");
        EXPECT_EQ(GetWindowText(chooser.combo), "mine");
    }
    Chooser chooser(CBS_DROPDOWN);
    chooser.bench.Work("mine");
    SendMessage(chooser.combo, CB_SETCURSEL, 1);
    chooser.bench.Work("{control Z}");
    EXPECT_EQ(GetWindowText(chooser.combo), "two") << "the program has chosen it";
}

TEST(ComboBox, EndOfSelectionStillShowsTheFormerText)
{
    Chooser chooser(CBS_DROPDOWN);
    ComboBox const combo(chooser.combo);
    std::string shown;
    chooser.bench.onMessage = [&](unsigned message, WPARAM wParam, LPARAM) -> LRESULT {
        if (message == WM_COMMAND && HIWORD(wParam) == CBN_SELENDOK)
            shown = GetWindowText(chooser.combo) + " before " + combo.TextOf(combo.Selected());
        return 0;
    };
    chooser.ClickArrow();
    chooser.bench.Click(chooser.Item(1));
    EXPECT_EQ(shown, "one before two");
}

TEST(ComboBox, TheFieldDoesNotFollowTheMouseInTheOpenList)
{
    Chooser chooser(CBS_DROPDOWNLIST);
    chooser.ClickArrow();
    chooser.bench.Move(chooser.Item(2));
    auto const drawn = chooser.bench.Screen();
    InvalidateRect(chooser.combo);
    chooser.bench.Run();
    EXPECT_TRUE(chooser.bench.Screen() == drawn);
}

TEST(ComboBox, KeepsItsClosedHeight)
{
    Chooser chooser(CBS_DROPDOWN);
    auto const height = [&] { return GetWindowRect(chooser.combo).Height(); };
    int const closed = height();
    EXPECT_EQ(closed, 21);
    MoveWindow(chooser.combo, 20, 20, 200, 300);
    EXPECT_EQ(height(), closed);
    Font const large = CreateFontIndirect({ .height = 20 });
    SendMessage(chooser.combo, WM_SETFONT, large);
    EXPECT_EQ(height(), closed + 24 - 13);
    SendMessage(chooser.combo, WM_SETFONT, GetStockFont(DEFAULT_GUI_FONT));
    EXPECT_EQ(height(), closed);
    Rect dropped;
    SendMessage(chooser.combo, CB_GETDROPPEDCONTROLRECT, 0, &dropped);
    EXPECT_EQ(dropped.Height(), 4 * 13 + 2) << "as high as its entries";
    DeleteObject(large);
}

TEST(ComboBox, ScrollBarOfTheOpenListKeepsItOpen)
{
    Chooser chooser(CBS_DROPDOWNLIST);
    for (int i = 0; i < 50; ++i)
        SendMessage(chooser.combo, CB_ADDSTRING, 0, std::to_string(i).c_str());
    chooser.ClickArrow();
    Rect dropped;
    SendMessage(chooser.combo, CB_GETDROPPEDCONTROLRECT, 0, &dropped);
    chooser.bench.Click(Point { dropped.right - 8, dropped.bottom - 8 });
    EXPECT_TRUE(chooser.IsOpen());
    chooser.bench.Wheel(-1);
    chooser.bench.Click(chooser.Item(0));
    EXPECT_EQ(GetWindowText(chooser.combo), "0") << "one line and three lines further down";
}

}
