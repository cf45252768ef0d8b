#include "platform/windows/Controls.h"
#include "platform/windows/Input.h"
#include "platform/windows/MessageLoop.h"
#include "platform/windows/Resources.h"
#include "platform/windows/desktop/Bench.h"
#include "platform/windows/dialogs/DialogWindow.h"
#include "platform/windows/dialogs/Dialogs.h"
#include "tests/windows/KeyScript.h"

#include <gtest/gtest.h>

namespace {

constexpr Style field = WS_TABSTOP | WS_BORDER | ES_AUTOHSCROLL;
constexpr DialogItemResource items[] = {
    { "Static", "&Name:", -1, 7, 9, 30, 8, SS_LEFT },
    { "Edit", "", 10, 40, 7, 100, 12, field },
    { "Static", "&Length:", -1, 7, 25, 30, 8, SS_LEFT },
    { "Edit", "", 11, 40, 23, 100, 12, field },
    { "Button", "&Left", 20, 40, 42, 40, 10, BS_AUTORADIOBUTTON | WS_GROUP | WS_TABSTOP },
    { "Button", "&Right", 21, 85, 42, 40, 10, BS_AUTORADIOBUTTON },
    { "Button", "&Bold", 30, 40, 56, 40, 10, BS_AUTOCHECKBOX | WS_GROUP | WS_TABSTOP },
    { "Button", "OK", IDOK, 150, 7, 50, 14, BS_DEFPUSHBUTTON | WS_TABSTOP },
    { "Button", "Cancel", IDCANCEL, 150, 24, 50, 14, BS_PUSHBUTTON | WS_TABSTOP },
    { "Button", "&Help", 40, 150, 41, 50, 14, BS_PUSHBUTTON | WS_TABSTOP },
};
constexpr DialogResource dialogs[]
    = { { 5, "Column", 0, 0, 207, 75, WS_POPUP | WS_CAPTION | WS_SYSMENU, items } };
ResourceTables const tables { .dialogs = dialogs };

std::string heard;

void Hear(std::string const& what) { heard += (heard.empty() ? "" : ", ") + what; }

std::intptr_t DialogProcedure(Window dialog, unsigned message, WPARAM wParam, LPARAM lParam)
{
    switch (message) {
    case WM_SETFONT:
        Hear("font");
        break;
    case WM_INITDIALOG:
        Hear("init " + std::to_string(lParam));
        CheckRadioButton(dialog, 20, 21, 20);
        return 1;
    case WM_COMMAND:
        if (HIWORD(wParam) != BN_CLICKED)
            break;
        Hear("command " + std::to_string(LOWORD(wParam)));
        if (LOWORD(wParam) == IDOK || LOWORD(wParam) == IDCANCEL)
            EndDialog(dialog, LOWORD(wParam));
        return 1;
    }
    return 0;
}

class DialogTest : public testing::Test {
protected:
    DialogTest()
    {
        AddResources(tables);
        RegisterClass({ .name = "plain", .procedure = DefWindowProc });
        owner = CreateWindowEx(0, "plain", "Owner", WS_OVERLAPPEDWINDOW | WS_VISIBLE, 200, 100, 600, 500, {});
        SetFocus(owner);
        heard.clear();
    }
    ~DialogTest() override
    {
        DestroyWindow(owner);
        UnregisterClass("plain");
        RemoveResources(tables);
    }

    Bench bench;
    Window owner;
};

TEST_F(DialogTest, KeysReachEveryControl)
{
    struct Step {
        int key;
        unsigned keys;
        int focus; // control id afterwards
        int defaultButton = IDOK;
    } const steps[] = {
        { VK_TAB, Bench::none, 11 },
        { VK_TAB, Bench::none, 20 },
        { VK_RIGHT, Bench::none, 21 },
        { VK_TAB, Bench::none, 30 },
        { VK_TAB, Bench::shift, 21 },
        { 'N', Bench::alt, 10 },
        { VK_TAB, Bench::shift, 40, 40 },
        { VK_UP, Bench::none, IDCANCEL, IDCANCEL },
        { 'B', Bench::none, 30 },
    };
    bench.AnswerDialog(5, [&](Window dialog) {
        EXPECT_FALSE(IsWindowEnabled(owner));
        EXPECT_EQ(GetDlgCtrlID(GetFocus()), 10);
        for (Step const& step : steps) {
            bench.Key(step.key, step.keys);
            EXPECT_EQ(GetDlgCtrlID(GetFocus()), step.focus) << step.key;
            for (int const id : { int(IDOK), int(IDCANCEL), 40 }) {
                bool const isDefault = SendDlgItemMessage(dialog, id, WM_GETDLGCODE) & DLGC_DEFPUSHBUTTON;
                EXPECT_EQ(isDefault, id == step.defaultButton) << id << " after " << step.key;
            }
        }
        EXPECT_EQ(IsDlgButtonChecked(dialog, 21), BST_CHECKED);
        EXPECT_EQ(IsDlgButtonChecked(dialog, 20), BST_UNCHECKED);
        EXPECT_EQ(IsDlgButtonChecked(dialog, 30), BST_CHECKED);
        bench.Key('N', Bench::alt);
        bench.Type("amount");
        EXPECT_EQ(GetDlgItemText(dialog, 10), "amount");
        bench.Key(VK_RETURN);
    });
    EXPECT_EQ(DialogBoxParam(5, owner, DialogProcedure, 7), IDOK);
    EXPECT_EQ(heard, "font, init 7, command 21, command 30, command 1");
    EXPECT_TRUE(IsWindowEnabled(owner));
    EXPECT_EQ(GetFocus(), owner);
}

TEST_F(DialogTest, KeysOfAnotherAlphabetReachTheLettersOfLabels)
{
    bench.AnswerDialog(5, [&](Window) {
        InputKey(VK_MENU, true);
        InputKey('L', true);
        InputText("\xE4");
        bench.Run();
        InputKey('L', false);
        InputKey(VK_MENU, false);
        EXPECT_EQ(GetDlgCtrlID(GetFocus()), 11);
        bench.Key(VK_ESCAPE);
    });
    EXPECT_EQ(DialogBoxParam(5, owner, DialogProcedure, 7), IDCANCEL);
}

TEST_F(DialogTest, StandsInTheMiddleOfItsOwnerAndLeavesByEscape)
{
    bench.AnswerDialog(5, [&](Window dialog) {
        Rect const client = GetClientRect(dialog), window = GetWindowRect(dialog);
        EXPECT_EQ(client, (Rect { 0, 0, 311, 122 }));
        EXPECT_NEAR(window.Centre().x, 500, 1);
        EXPECT_NEAR(window.Centre().y, 350, 1);
        bench.Key(VK_ESCAPE);
    });
    EXPECT_EQ(DialogBoxParam(5, owner, DialogProcedure, 0), IDCANCEL);
}

TEST_F(DialogTest, StaysWholeWhenTheScreenShrinks)
{
    bench.AnswerDialog(5, [&](Window dialog) {
        Rect const small { 0, 0, 400, 300 };
        InputScreenSize(small.GetSize());
        EXPECT_EQ(GetWindowRect(dialog).Intersected(small), GetWindowRect(dialog));
        InputScreenSize({ 1024, 768 });
        bench.Key(VK_ESCAPE);
    });
    EXPECT_EQ(DialogBoxParam(5, owner, DialogProcedure, 0), IDCANCEL);
}

TEST_F(DialogTest, NumbersAreReadWholeOrNotAtAll)
{
    Window const dialog = CreateDialogParam(5, owner, DialogProcedure, 0);
    struct {
        char const* text;
        std::optional<int> number;
    } const cases[] = { { " 12 ", 12 }, { "-3", -3 }, { "12x", {} }, { "", {} }, { "99999999999", {} } };
    for (auto const& c : cases) {
        SetDlgItemText(dialog, 11, c.text);
        EXPECT_EQ(GetDlgItemInt(dialog, 11), c.number) << c.text;
    }
    DestroyWindow(dialog);
}

TEST_F(DialogTest, AnUnansweredOneFailsTheTestAndCloses)
{
    std::vector<std::string> failures;
    auto const former
        = std::exchange(Bench::onFailure, [&](std::string const& what) { failures.push_back(what); });
    EXPECT_EQ(DialogBoxParam(5, owner, DialogProcedure, 0), -1);
    EXPECT_EQ(MessageBox(owner, "Save changes?", "Window", MB_YESNOCANCEL, TextId { 1 }), IDCANCEL);
    EXPECT_EQ(DialogBoxParam(6, owner, DialogProcedure, 0), -1); // does not exist
    Bench::onFailure = former;
    EXPECT_EQ(failures.size(), 2u);
    EXPECT_TRUE(IsWindowEnabled(owner));
}

TEST_F(DialogTest, MessageBoxesGiveTheChosenButton)
{
    bench.AnswerMessage(TextId { 1 }, IDNO);
    EXPECT_EQ(
        MessageBox(owner, "Save changes?", "Window", MB_YESNOCANCEL | MB_ICONQUESTION, TextId { 1 }), IDNO);
    ASSERT_EQ(bench.shown.size(), 1u);
    EXPECT_EQ(bench.shown[0].text, "Save changes?");
    EXPECT_EQ(bench.shown[0].caption, "Window");
}

// Strokes are parted by "|", and the pause lies before each of them.
TEST_F(DialogTest, MessageBoxesAreAnsweredByWhoeverSeesThem)
{
    Window const behind = CreateDialogParam(5, owner, DialogProcedure, 0);
    struct {
        char const* who;
        char const* strokes;
        std::vector<unsigned> pauses;
        int answer; // 0: none
    } const cases[] = {
        { "has read it", "{return}", { 500, 5000 }, IDYES },
        { "wants to stay", "{escape}", { 500, 5000 }, IDCANCEL },
        { "uses the letter that is free", "{alt O}", { 3, 499, 5000 }, IDNO },
        { "chooses a button", "{right}|{return}", { 500, 5000 }, IDNO },
        { "goes to it", "{tab}|{tab}|{return}", { 500, 5000 }, IDCANCEL },
        { "has tried the letter alone", "n|{alt O}", { 500, 5000 }, IDNO },
        { "ticks the next box", "{tab}| |{tab}| ", { 3, 150, 700, 5000 }, 0 },
        { "knows that it comes", "{return}", { 3, 499 }, 0 },
        { "presses until it is gone", "{return}|{return}|{return}|{return}", { 150, 499 }, IDYES },
        { "wants the record after the next", "{alt N}|{alt N}|{alt N}", { 3, 150, 700, 1500 }, 0 },
        { "goes on with it behind a field", "{alt N}|{return}|7|{return}", { 3, 150, 700, 5000 }, 0 },
        { "writes", "n|o|{tab}| |{tab}|1|{return}|N|y|{return}|{back}|{escape}", { 3, 150, 700, 5000 }, 0 },
        { "goes through fields", "{tab}|7|{tab}|{tab}| |{tab}|{return}", { 3, 150, 700, 5000 }, 0 },
        { "goes through a grid", "{right}|7|{right}|{right}|{return}|{down}", { 3, 150, 700, 5000 }, 0 },
    };
    for (auto const& c : cases)
        for (unsigned const pause : c.pauses) {
            bool isAsked = false;
            bench.answerOthers = [&](ModalWait const& box) {
                isAsked = true;
                auto const& end = *FindDialogState(box.window)->end;
                std::string_view left = c.strokes;
                while (!left.empty() && !end.isOver) {
                    auto const stroke = left.substr(0, left.find('|'));
                    left.remove_prefix(std::min(stroke.size() + 1, left.size()));
                    bench.Advance(pause);
                    Work(bench, stroke);
                }
                if (!end.isOver)
                    EndDialog(box.window, 0);
                return true;
            };
            EXPECT_EQ(MessageBox(behind, "Save changes?", "Window", MB_YESNOCANCEL), c.answer)
                << c.who << ", a key in " << pause << " ms";
            EXPECT_TRUE(isAsked);
        }
    DestroyWindow(behind);
}

TEST_F(DialogTest, AHeldKeyAnswersNoMessageBox)
{
    bench.answerOthers = [&](ModalWait const& box) {
        for (int times = 0; times < 20; ++times) {
            bench.Advance(100);
            InputKey(VK_RETURN, true);
            bench.Run();
        }
        EXPECT_FALSE(FindDialogState(box.window)->end->isOver);
        EndDialog(box.window, 0);
        return true;
    };
    InputKey(VK_RETURN, true);
    bench.Run();
    EXPECT_EQ(MessageBox(owner, "Save changes?", "Window", MB_YESNO), 0);
}

// The program hangs just when the box comes, and hears late of keys that were typed ahead.
TEST_F(DialogTest, AKeyRightBehindTheOneThatAsksAnswersNoMessageBox)
{
    auto const press = [&](int key, unsigned time) {
        InputTime(time);
        InputKey(key, true);
        InputKey(key, false);
        InputTime({});
        bench.Run();
    };
    bench.answerOthers = [&](ModalWait const& box) {
        bench.Advance(1000);
        press(VK_RETURN, 300);
        EXPECT_FALSE(FindDialogState(box.window)->end->isOver);
        press(VK_RETURN, 2000);
        return true;
    };
    press(VK_DELETE, 0);
    EXPECT_EQ(MessageBox(owner, "Delete it?", "Window", MB_YESNO), IDYES);
}

TEST_F(DialogTest, ClicksFromBeforeItCameAnswerNoMessageBox)
{
    Point yes;
    bool isClickedTwice = false;
    bench.answerOthers = [&](ModalWait const& box) {
        yes = GetWindowRect(GetDlgItem(box.window, IDYES)).Centre();
        for (bool const down : { true, false })
            if (isClickedTwice)
                InputMouseButton(MouseButton::left, down);
        bench.Run();
        if (!FindDialogState(box.window)->end->isOver)
            EndDialog(box.window, 0);
        return true;
    };
    auto const ask = [&] { return MessageBox(owner, "Save changes?", "Window", MB_YESNO); };
    ask();
    InputMouseMove(yes);
    for (bool const down : { true, false })
        InputMouseButton(MouseButton::left, down);
    EXPECT_EQ(ask(), 0);

    bench.Click(yes); // on what asks
    isClickedTwice = true;
    EXPECT_EQ(ask(), 0);
    bench.Advance(1000);
    EXPECT_EQ(ask(), IDYES);
}

TEST_F(DialogTest, MessageBoxesOfAnyLengthKeepTheirButtonsOnTheScreen)
{
    constexpr int times = 20000;
    for (std::string_view const part : { "x", "many words ", "line\r\n" }) {
        std::string text;
        for (int i = 0; i < times; ++i)
            text += part;
        bench.AnswerMessage(TextId { 1 }, IDNO); // by a click
        EXPECT_EQ(MessageBox(owner, text, text, MB_YESNOCANCEL, TextId { 1 }), IDNO) << part;
    }
}

}
