/*
 * Opens dialogs from a small resource table and records what reaches the object behind them. A
 * bench presses the button of a modal dialog, so the message order, the owner and the result can
 * be checked without a user. Further tests cover a template that does not exist and the property
 * page procedure, which is called directly.
 */
#include "KVUDO90.h"
#include "platform/dialogs/DialogObjectBase.h"
#include "platform/windows/Controls.h"
#include "platform/windows/Resources.h"
#include "platform/windows/desktop/Bench.h"

#include <gtest/gtest.h>

namespace {

constexpr DialogItemResource items[] = {
    { "Button", "OK", IDOK, 10, 10, 50, 14, BS_DEFPUSHBUTTON | WS_TABSTOP },
};
constexpr DialogResource dialogs[] = {
    { 9001, "Test", 0, 0, 100, 50, WS_POPUP | WS_CAPTION, items },
};
constexpr ResourceTables tables { .dialogs = dialogs };

class TestDialog final : public DialogObjectBase {
public:
    using DialogObjectBase::DialogObjectBase;

    std::vector<unsigned> messages;
    // Read during WM_INITDIALOG, as the window is gone by the time DoModal returns.
    Window ownerSeen;

private:
    std::intptr_t DialogProc(unsigned message, WPARAM wParam, LPARAM) override
    {
        messages.push_back(message);
        if (message == WM_INITDIALOG)
            ownerSeen = GetWindow(window, GW_OWNER);
        // Zero leaves a message unhandled. A command ends the dialog with 40 plus its id, so OK
        // gives 41, which cannot be confused with the -1 of a failed opening.
        if (message != WM_COMMAND)
            return 0;
        EndDialog(window, 40 + LOWORD(wParam));
        return 1;
    }
};

class DialogObjectTest : public testing::Test {
protected:
    // Runs after the bench and both windows exist, and the destructor body removes the tables
    // before those go.
    DialogObjectTest() { AddResources(tables); }
    ~DialogObjectTest() override { RemoveResources(tables); }

    Bench bench;
    Window first = CreateWindowEx(0, "Static", "", WS_POPUP | WS_VISIBLE, 0, 0, 9, 9, {});
    Window second = CreateWindowEx(0, "Static", "", WS_POPUP | WS_VISIBLE, 0, 0, 9, 9, {});
};

TEST_F(DialogObjectTest, RunsInFrontOfThePreferredWindow)
{
    // The first window of the pair wins if present. With an empty first one the second becomes the
    // owner.
    struct {
        DialogOwner owner;
        Window expected;
    } const cases[] = { { { first, second }, first }, { { {}, second }, second } };
    for (auto const& c : cases) {
        TestDialog dialog(c.owner, 9001);
        // The answer must be arranged beforehand, because DoModal returns only when the dialog has
        // ended.
        bench.AnswerDialog(9001, [&](Window shown) { bench.Click(GetDlgItem(shown, IDOK)); });
        EXPECT_EQ(dialog.DoModal(), 40 + IDOK);
        EXPECT_EQ(dialog.messages.front(), unsigned { WM_INITDIALOG }); // earlier ones find no object
        EXPECT_EQ(dialog.ownerSeen, c.expected);
    }
}

TEST_F(DialogObjectTest, TellsWhenItCannotOpen)
{
    TestDialog missing({ first, {} }, 9999);
    EXPECT_FALSE(missing.DoModeless());
    EXPECT_EQ(missing.DoModal(), -1);

    TestDialog dialog({ first, {} }, 9001);
    EXPECT_TRUE(dialog.DoModeless());
}

TEST_F(DialogObjectTest, PageWithoutAnObjectAnswersNothing)
{
    PropertyPage page;
    EXPECT_EQ(KV_PropertyPageProc(first, WM_INITDIALOG, 0, reinterpret_cast<LPARAM>(&page)), 0);

    TestDialog object({ first, {} });
    page = object.Page();
    KV_PropertyPageProc(first, WM_INITDIALOG, 0, reinterpret_cast<LPARAM>(&page));
    // Carries no pointer to the page, so the object has to be found through the window, to which
    // WM_INITDIALOG tied it.
    KV_PropertyPageProc(first, WM_TIMER, 0, 0);
    EXPECT_EQ(object.messages, (std::vector<unsigned> { WM_INITDIALOG, WM_TIMER }));
}

}
