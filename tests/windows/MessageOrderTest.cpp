/*
 * Writes down which window gets which message, and in what order, while windows are created,
 * focused, clicked, hidden, activated and destroyed, with plain children and with MDI children.
 * Listen appends a line to the global string heard, asks answers whether the test wants to step
 * in, and passes the rest to Default. The steps of a table build on the windows and the focus left
 * by those before, so they cannot be reordered or run alone.
 */
#include "platform/windows/Input.h"
#include "platform/windows/MessageLoop.h"
#include "platform/windows/Windows.h"
#include "platform/windows/desktop/Bench.h"
#include "platform/windows/menus/Menus.h"

#include <gtest/gtest.h>

#include <functional>
#include <map>

namespace {

// Messages that are not in here go unrecorded. A new entry would show up in the expected text of
// each step that causes it.
std::map<unsigned, char const*> const told {
    { WM_NCCREATE, "nccreate" },
    { WM_CREATE, "create" },
    { WM_SIZE, "size" },
    { WM_MOVE, "move" },
    { WM_SHOWWINDOW, "show" },
    { WM_DESTROY, "destroy" },
    { WM_NCDESTROY, "ncdestroy" },
    { WM_SETFOCUS, "setfocus" },
    { WM_KILLFOCUS, "killfocus" },
    { WM_ENABLE, "enable" },
    { WM_CANCELMODE, "cancelmode" },
    { WM_CAPTURECHANGED, "capturechanged" },
    { WM_NCACTIVATE, "ncactivate" },
    { WM_ACTIVATE, "activate" },
    { WM_MDIACTIVATE, "mdiactivate" },
    { WM_MOUSEACTIVATE, "mouseactivate" },
    { WM_LBUTTONDOWN, "press" },
    { WM_LBUTTONUP, "release" },
    { WM_LBUTTONDBLCLK, "doubleclick" },
    { WM_KEYDOWN, "keydown" },
    { WM_CHAR, "char" },
    { WM_KEYUP, "keyup" },
};

// Default looks for the MDI client by this number. WhatHappens has none, so DefFrameProc gets an
// empty client there.
constexpr int mdiClientId = 99;

std::string heard;
// The key is the whole recorded line, such as "no create". A returned value becomes the result of
// the message and keeps Default out; an empty one lets it go on.
std::map<std::string, std::function<std::optional<LRESULT>()>> answers; // "name message"

LRESULT Default(Window window, unsigned message, WPARAM wParam, LPARAM lParam)
{
    // An answer may just have destroyed the window, as in DestroyedInsideMessages, and then there
    // is nothing left to handle.
    if (!IsWindow(window))
        return 0;
    if (GetWindowLong(window, GWL_EXSTYLE) & WS_EX_MDICHILD)
        return DefMDIChildProc(window, message, wParam, lParam);
    return DefFrameProc(window, GetDlgItem(window, mdiClientId), message, wParam, lParam);
}

LRESULT Listen(Window window, unsigned message, WPARAM wParam, LPARAM lParam)
{
    auto const name = told.find(message);
    if (name == told.end())
        return Default(window, message, wParam, lParam);
    char text[20] = {};
    // Asks the default procedure directly, so Listen is not entered again for the title. The
    // buffer holds 19 characters and the closing zero.
    DefWindowProc(window, WM_GETTEXT, sizeof text, reinterpret_cast<LPARAM>(text));
    std::string const line = std::string(text) + ' ' + name->second;
    heard += line + ", ";
    if (auto const answer = answers.find(line); answer != answers.end()) {
        if (auto const result = answer->second())
            return *result;
    }
    return Default(window, message, wParam, lParam);
}

// A top-level window "top" with the children "a" and "b", and "inner" inside "a".
class MessageOrder : public testing::Test {
protected:
    MessageOrder()
    {
        RegisterClass({ .name = "listener", .procedure = Listen, .style = CS_DBLCLKS });
        top = Make("top", WS_POPUP | WS_VISIBLE, { 0, 0, 400, 300 }, {});
        a = Make("a", WS_CHILD | WS_VISIBLE, { 0, 0, 100, 100 }, top);
        b = Make("b", WS_CHILD | WS_VISIBLE, { 100, 0, 200, 100 }, top);
        inner = Make("inner", WS_CHILD | WS_VISIBLE, { 10, 10, 50, 50 }, a);
        SetFocus(a);
        bench.Run();
        heard.clear();
    }
    ~MessageOrder() override
    {
        // Destroying the windows sends messages to Listen again, and the answers may refer to
        // variables of a test that has ended.
        answers.clear();
        while (Window const window = FindWindow("listener"))
            DestroyWindow(window);
        UnregisterClass("listener");
    }

    static Window Make(char const* name, Style style, Rect place, Window parent)
    {
        return CreateWindowEx(
            0, "listener", name, style, place.left, place.top, place.Width(), place.Height(), parent);
    }

    Bench bench;
    Window top, a, b, inner;
};

// In the last step destroy goes from the outside in, while the windows inside still exist, and
// ncdestroy from the inside out.
TEST_F(MessageOrder, WhatHappens)
{
    struct Case {
        char const* what;
        std::function<void()> act;
        std::string expected;
        std::map<std::string, std::function<std::optional<LRESULT>()>> answered = {};
    };
    Style const child = WS_CHILD | WS_VISIBLE;
    Window made;
    Case const cases[] = {
        { "create",
            [&] {
                // This child stays inside b, so it turns up again when top is destroyed in the
                // last step.
                made = Make("new", child, { 0, 0, 9, 9 }, b);
            },
            "new nccreate, new create, new size, new move, new show, " },
        { "refused before it exists",
            [&] {
                // A zero from nccreate stops the window before create, so it is taken back with
                // ncdestroy alone.
                EXPECT_FALSE(Make("no", child, { 0, 0, 9, 9 }, b));
            },
            "no nccreate, no ncdestroy, ", { { "no nccreate", [] { return 0; } } } },
        { "refused while it is made",
            [&] {
                // With -1 from create the window has got further, and destroy comes as well.
                EXPECT_FALSE(Make("no", child, { 0, 0, 9, 9 }, b));
            },
            "no nccreate, no create, no destroy, no ncdestroy, ", { { "no create", [] { return -1; } } } },
        { "focus change", [&] { SetFocus(b); }, "a killfocus, b setfocus, " },
        { "size", [&] { MoveWindow(inner, 10, 10, 30, 30); }, "inner size, " },
        { "key", [&] { bench.Type("x"); }, "b keydown, b char, b keyup, " },
        { "click", [&] { bench.Click(inner); },
            "inner mouseactivate, a mouseactivate, top mouseactivate, inner press, inner release, " },
        { "double click",
            [&] {
                bench.DoubleClick({ 150, 50 });
            },
            "b mouseactivate, top mouseactivate, b press, b release, "
            "b mouseactivate, top mouseactivate, b doubleclick, b release, " },
        { "lost capture",
            [&] {
                // It is the window losing the capture that is told, so a hears of it when b takes
                // over.
                SetCapture(a);
                SetCapture(b);
                ReleaseCapture();
            },
            "a capturechanged, b capturechanged, " },
        { "press that opens a dialog, which gets the release",
            [&] {
                bench.Press({ 150, 50 });
            },
            "b mouseactivate, top mouseactivate, b press, b release, b capturechanged, ",
            { { "b press",
                [&] {
                    // The release comes while the press is still being handled, and the capture is
                    // taken after it. Nothing in this step calls ReleaseCapture, yet b loses the
                    // capture at the end, so it does not outlast the button.
                    bench.Release({ 150, 50 });
                    SetCapture(b);
                    return 0;
                } } } },
        { "disabled with the focus", [&] { EnableWindow(b, false); },
            "b cancelmode, b killfocus, top setfocus, b enable, " },
        { "a disabled window leaves the mouse to its parent", [&] { bench.Click(b); },
            "top mouseactivate, top press, top release, " },
        { "hidden with the focus inside",
            [&] {
                // The focus cannot stay in a hidden window and goes to top, the nearest parent
                // still shown. Only a gets show, as inner itself was not hidden.
                SetFocus(inner);
                ShowWindow(a, SW_HIDE);
            },
            "top killfocus, inner setfocus, a show, inner killfocus, top setfocus, " },
        { "another top-level window",
            [&] {
                made = Make("second", WS_POPUP | WS_VISIBLE, { 300, 0, 350, 50 }, top);
            },
            "second nccreate, second create, second size, second move, second show, top ncactivate, top "
            "activate, "
            "second ncactivate, second activate, top killfocus, second setfocus, " },
        { "destroyed while it is active", [&] { DestroyWindow(made); },
            "second killfocus, second ncactivate, second activate, top ncactivate, top activate, top "
            "setfocus, "
            "second destroy, second ncdestroy, " },
        { "destroyed with everything inside", [&] { DestroyWindow(top); },
            "top killfocus, top ncactivate, top activate, "
            "top destroy, a destroy, inner destroy, b destroy, new destroy, "
            "inner ncdestroy, a ncdestroy, new ncdestroy, b ncdestroy, top ncdestroy, " },
    };
    for (Case const& step : cases) {
        heard.clear();
        answers = step.answered;
        step.act();
        bench.Run();
        EXPECT_EQ(heard, step.expected) << step.what;
    }
}

TEST_F(MessageOrder, MdiChildren)
{
    Window const client
        = CreateWindowEx(0, "MDICLIENT", "", WS_CHILD | WS_VISIBLE, 0, 100, 400, 200, top, mdiClientId);
    auto const make = [&](char const* title) {
        // Made by the client and not by Make, so the window gets the MDI child style by which
        // Default tells it from a frame.
        MdiCreateStruct const create { .className = "listener", .title = title };
        return Window { SendMessage(client, WM_MDICREATE, {}, &create) };
    };
    Menu const bar = CreateMenu();
    AppendMenu(bar, MF_STRING, 1, "Own item");
    SetMenu(top, bar);
    heard.clear();
    Window first, second;
    auto const names = [&](Window window) { return window ? GetWindowText(window) : "none"; };
    struct Case {
        char const* what;
        std::function<void()> act;
        std::string expected, active, title;
    };
    Case const cases[] = {
        { "the first one", [&] { first = make("1"); },
            "1 nccreate, 1 create, 1 size, 1 move, 1 show, 1 ncactivate, 1 mdiactivate, a killfocus, 1 "
            "setfocus, ",
            "1", "top" },
        { "a new one is active at once", [&] { second = make("2"); },
            "2 nccreate, 2 create, 2 size, 2 move, 2 show, 1 ncactivate, 1 mdiactivate, 2 ncactivate, 2 "
            "mdiactivate, "
            "1 killfocus, 2 setfocus, ",
            "2", "top" },
        { "the next one by keys", [&] { bench.Key(VK_F6, Bench::control); },
            "2 keydown, 2 ncactivate, 2 mdiactivate, 1 ncactivate, 1 mdiactivate, 2 killfocus, 1 setfocus, 1 "
            "keyup, 1 keyup, ",
            "1", "top" },
        { "maximised", [&] { ShowWindow(first, SW_MAXIMIZE); }, "1 move, 1 size, ", "1", "top - [1]" },
        { "the next one is maximised too", [&] { SendMessage(client, WM_MDIACTIVATE, second); },
            "1 ncactivate, 1 mdiactivate, 2 move, 2 size, 1 move, 1 size, 2 ncactivate, 2 mdiactivate, 1 "
            "killfocus, "
            "2 setfocus, ",
            "2", "top - [2]" },
        { "closed by keys", [&] { bench.Key(VK_F4, Bench::control); },
            "2 keydown, 2 ncactivate, 2 mdiactivate, 1 move, 1 size, 1 ncactivate, 1 mdiactivate, 2 "
            "killfocus, 1 "
            "setfocus, "
            "2 destroy, 2 ncdestroy, 1 keyup, 1 keyup, ",
            "1", "top - [1]" },
        { "the last one closed", [&] { SendMessage(first, WM_CLOSE); },
            "1 ncactivate, 1 mdiactivate, 1 killfocus, 1 destroy, 1 ncdestroy, ", "none", "top" },
    };
    // A key that is taken as an MDI shortcut does not reach the window. Ctrl+F6 therefore gives
    // one keydown, that of Ctrl, for window 2, and both keyups go to window 1, which has the focus
    // by then.
    SetMessageFilter([&](Message const& message) { return TranslateMDISysAccel(client, message); });
    for (Case const& step : cases) {
        heard.clear();
        step.act();
        bench.Run();
        EXPECT_EQ(heard, step.expected) << step.what;
        EXPECT_EQ(names(Window { SendMessage(client, WM_MDIGETACTIVE) }), step.active) << step.what;
        EXPECT_EQ(GetWindowText(top), step.title) << step.what;
        // The system menu of a maximised child comes first, its three buttons last.
        bool const maximised = step.title != "top";
        // One item of its own, one system menu and three buttons make 5, and the own item moves
        // from position 0 to 1.
        EXPECT_EQ(GetMenuItemCount(bar), maximised ? 5 : 1) << step.what;
        EXPECT_EQ(GetMenuItemID(bar, maximised ? 1 : 0), 1) << step.what;
    }
    // The filter refers to client and must not outlive this test.
    SetMessageFilter({});
}

TEST_F(MessageOrder, DestroyedInsideMessages)
{
    auto const destroy = [](Window const& window) {
        // Keeps a reference, so the window passed in has to outlive the answer; here it is a
        // member of the fixture. The empty result lets Listen go on to Default.
        return [&window] {
            DestroyWindow(window);
            return std::optional<LRESULT>();
        };
    };
    answers
        = { { "inner press", destroy(inner) }, { "a destroy", destroy(top) }, { "top destroy", destroy(b) } };
    bench.Click(inner);
    EXPECT_FALSE(IsWindow(inner));
    heard.clear();
    // The answer for top destroys b first, so b is finished before a begins. The answer for a
    // calls DestroyWindow on top once more, which adds nothing, as top is already on its way out.
    DestroyWindow(top);
    EXPECT_EQ(heard,
        "a killfocus, top ncactivate, top activate, top destroy, b destroy, b ncdestroy, a destroy, "
        "a ncdestroy, top ncdestroy, ");
    EXPECT_FALSE(IsWindow(top));
}

}
