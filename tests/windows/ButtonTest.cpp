#include "platform/windows/Painting.h"
#include "tests/windows/ControlBench.h"

#include <gtest/gtest.h>

namespace {

constexpr Rect place { 20, 20, 100, 44 };

TEST(Button, ClicksAndKeys)
{
    struct Case {
        char const* what;
        Style style;
        std::function<void(Bench&, Window)> work;
        int check;
        std::vector<int> codes;
    };
    auto const click = [](Bench& bench, Window button) { bench.Click(button); };
    auto const space = [](Bench& bench, Window button) {
        SetFocus(button);
        bench.Key(VK_SPACE);
    };
    auto const leave = [](Bench& bench, Window button) {
        bench.Press(GetWindowRect(button).Centre());
        bench.Move({ 300, 300 });
        EXPECT_FALSE(SendMessage(button, BM_GETSTATE) & BST_PUSHED);
        bench.Release({ 300, 300 });
    };
    auto const twice = [&](Bench& bench, Window button) {
        click(bench, button);
        space(bench, button);
    };
    Case const cases[] = {
        { "push button", BS_PUSHBUTTON, click, BST_UNCHECKED, { BN_CLICKED } },
        { "push button by key", BS_PUSHBUTTON, space, BST_UNCHECKED, { BN_CLICKED } },
        { "left before the release", BS_PUSHBUTTON, leave, BST_UNCHECKED, {} },
        { "disabled", BS_PUSHBUTTON | WS_DISABLED, click, BST_UNCHECKED, {} },
        { "check box set by its parent", BS_CHECKBOX, click, BST_UNCHECKED, { BN_CLICKED } },
        { "automatic check box", BS_AUTOCHECKBOX, click, BST_CHECKED, { BN_CLICKED } },
        { "double click", BS_AUTOCHECKBOX,
            [](Bench& bench, Window box) { bench.DoubleClick(GetWindowRect(box).Centre()); }, BST_CHECKED,
            { BN_CLICKED } },
        { "and back", BS_AUTOCHECKBOX, twice, BST_UNCHECKED, { BN_CLICKED, BN_CLICKED } },
        { "third state", BS_AUTO3STATE, twice, BST_INDETERMINATE, { BN_CLICKED, BN_CLICKED } },
        { "radio button stays on", BS_AUTORADIOBUTTON, twice, BST_CHECKED, { BN_CLICKED, BN_CLICKED } },
        { "tells of its focus if asked to", BS_NOTIFY, click, BST_UNCHECKED, { BN_SETFOCUS, BN_CLICKED } },
        { "group box lets the mouse through", BS_GROUPBOX, click, BST_UNCHECKED, {} },
    };
    for (auto const& c : cases) {
        ControlBench bench;
        Window const button = bench.Make("Button", c.style, place, "text");
        c.work(bench, button);
        EXPECT_EQ(SendMessage(button, BM_GETCHECK), c.check) << c.what;
        EXPECT_EQ(bench.TakeCodes(), c.codes) << c.what;
    }
}

TEST(Button, ARadioButtonClearsItsGroupOnly)
{
    ControlBench bench;
    std::vector<Window> buttons;
    for (int i = 0; i < 6; ++i)
        buttons.push_back(bench.Make(
            "Button", BS_AUTORADIOBUTTON | (i % 3 ? 0u : Style { WS_GROUP }), place.Offset({ 0, i * 30 })));
    for (int const chosen : { 0, 5, 2 })
        bench.Click(buttons[static_cast<std::size_t>(chosen)]);
    std::string checks;
    for (Window const button : buttons)
        checks += SendMessage(button, BM_GETCHECK) ? 'x' : '-';
    EXPECT_EQ(checks, "--x--x");
}

TEST(Button, ChangedBeforeItsParentHearsAndMayBeDestroyedThen)
{
    ControlBench bench;
    Window const button = bench.Make("Button", BS_AUTOCHECKBOX, place);
    bench.onMessage = [&](unsigned message, WPARAM, LPARAM) -> LRESULT {
        if (message == WM_COMMAND) {
            EXPECT_EQ(SendMessage(button, BM_GETCHECK), BST_CHECKED);
            DestroyWindow(button);
        }
        return 0;
    };
    bench.Click(button);
    EXPECT_FALSE(IsWindow(button));
}

TEST(Button, ParentDrawsAndColours)
{
    ControlBench bench;
    Brush const red = CreateSolidBrush(RGB(255, 0, 0));
    unsigned drawnState = 0;
    bench.onMessage = [&](unsigned message, WPARAM, LPARAM lParam) -> LRESULT {
        if (message == WM_CTLCOLORSTATIC)
            return static_cast<LRESULT>(red.value);
        if (message != WM_DRAWITEM)
            return 0;
        auto const& item = *RecordAt<DrawItemStruct>(lParam);
        drawnState = item.itemState;
        FillRect(*item.context, item.rect, red);
        return 1;
    };
    Window const drawn = bench.Make("Button", BS_OWNERDRAW, place);
    Window const check = bench.Make("Button", BS_CHECKBOX, place.Offset({ 0, 40 }));
    EXPECT_EQ(bench.Pixel(GetWindowRect(drawn).Centre()), RGB(255, 0, 0));
    EXPECT_EQ(bench.Pixel(GetWindowRect(check).Centre()), RGB(255, 0, 0));
    bench.Press(GetWindowRect(drawn).Centre());
    EXPECT_EQ(drawnState, unsigned { ODS_SELECTED | ODS_FOCUS });
    bench.Release({});
    DeleteObject(red);
}

}
