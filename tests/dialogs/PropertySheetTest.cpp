/*
 * Runs a property sheet of three pages that share one procedure, and checks how pages are turned,
 * refused and applied. Run empties the log, registers the answer and stays in the sheet until that
 * answer closes it. Meanwhile the procedure logs the notifications it gets, so a test can read
 * afterwards, or halfway, which page was asked what.
 */
#include "platform/windows/Controls.h"
#include "platform/windows/Input.h"
#include "platform/windows/Resources.h"
#include "platform/windows/desktop/Bench.h"
#include "platform/windows/dialogs/Dialogs.h"
#include "tests/SheetPages.h"

#include <gtest/gtest.h>

namespace {

constexpr int field = 1, box = 2;
constexpr DialogItemResource items[] = {
    { "Edit", "", field, 5, 5, 60, 12, WS_TABSTOP },
    { "Button", "&Box", box, 5, 25, 60, 12, WS_TABSTOP | BS_AUTOCHECKBOX },
};
// The first page is the widest and the others are higher, so the sheet has to make room for both
// measures.
constexpr DialogResource dialogs[] = {
    { 901, "First", 0, 0, 150, 60, WS_CHILD, items },
    { 902, "Second", 0, 0, 100, 90, WS_CHILD, items },
    { 903, "Third", 0, 0, 100, 90, WS_CHILD, items },
};
constexpr ResourceTables tables { .dialogs = dialogs };

// What the pages are told; a page refuses to be left, and to apply, while its field is empty.
std::string told;

// A notification is logged as the first letter of the page's title and the code without its minus:
// PSN_KILLACTIVE, which is -201, on the page "First" gives "F201 ".
std::intptr_t Procedure(Window page, unsigned message, WPARAM, LPARAM lParam)
{
    if (message == WM_INITDIALOG) {
        SetDlgItemText(page, field, static_cast<char const*>(RecordAt<PropertyPage>(lParam)->value));
        return 1;
    }
    if (message != WM_NOTIFY)
        return 0;
    int const code = RecordAt<NotifyHeader>(lParam)->code;
    told += GetWindowText(page).substr(0, 1) + std::to_string(-code) + " ";
    bool const mayRefuse = code == PSN_KILLACTIVE || code == PSN_APPLY;
    // A dialog procedure hands its result over in DWL_MSGRESULT and returns 1 to say that it is
    // valid. Here 1 keeps the page from being left, or reports to PSN_APPLY that its contents are
    // invalid.
    SetWindowLong(page, DWL_MSGRESULT, mayRefuse && GetDlgItemText(page, field).empty());
    return 1;
}

class PropertySheetTest : public testing::Test {
protected:
    PropertySheetTest() { AddResources(tables); }
    ~PropertySheetTest() override { RemoveResources(tables); }

    void Run(std::function<void(Window)> answer)
    {
        told.clear();
        bench.AnswerDialog(PropertySheetDialog::dialog, std::move(answer));
        // The procedure only reads these texts, as the literals must not be written to. The pages
        // are locals, which is enough because the sheet is over when the call below returns.
        PropertyPage pages[] = { { 901, Procedure, const_cast<char*>("one") },
            { 902, Procedure, const_cast<char*>("two") }, { 903, Procedure, const_cast<char*>("three") } };
        PropertyPage* const all[] = { &pages[0], &pages[1], &pages[2] };
        vmRunPropertySheet({}, "Options", all);
    }
    // The page is taken from the label of the selected tab; value() throws if there is no such
    // label.
    static Window Shown(Window sheet)
    {
        TabView const tab(GetDlgItem(sheet, PropertySheetDialog::pages));
        return tab.Label(tab.Selected()).value().page;
    }

    Bench bench;
};

TEST_F(PropertySheetTest, KeysTurnPagesAndReachTheirFields)
{
    Run([&](Window sheet) {
        EXPECT_EQ(GetFocus(), GetDlgItem(Shown(sheet), field)) << "one begins to type at once";
        bench.Key(VK_TAB, Bench::control);
        EXPECT_EQ(GetWindowText(Shown(sheet)), "Second");
        EXPECT_EQ(GetFocus(), GetDlgItem(Shown(sheet), field));
        // From Second the first step back reaches First, and the next one goes round to Third.
        bench.Key(VK_TAB, Bench::control | Bench::shift);
        bench.Key(VK_TAB, Bench::control | Bench::shift);
        EXPECT_EQ(GetWindowText(Shown(sheet)), "Third") << "round the end";
        for (int i = 0; i < 3; ++i) {
            Window const control = GetDlgItem(Shown(sheet), box);
            EXPECT_TRUE(GetWindowRect(Shown(sheet)).Contains(GetWindowRect(control).Centre()));
            bench.Key(VK_TAB, Bench::control);
        }
        bench.Key(VK_ESCAPE);
    });
    // 202 stands for PSN_APPLY.
    EXPECT_EQ(told.find("202"), std::string::npos) << "Cancel applies nothing";
}

TEST_F(PropertySheetTest, APageThatRefusesStays)
{
    Run([&](Window sheet) {
        SetDlgItemText(Shown(sheet), field, "");
        bench.Key(VK_TAB, Bench::control);
        EXPECT_EQ(GetWindowText(Shown(sheet)), "First");
        bench.Key(VK_RETURN);
        ASSERT_TRUE(IsWindow(sheet));
        SetDlgItemText(Shown(sheet), field, "1");
        SetDlgItemText(TurnTo(sheet, "Third"), field, "");
        TurnTo(sheet, "Second");
        told.clear();
        bench.Click(GetDlgItem(sheet, IDOK));
        ASSERT_TRUE(IsWindow(sheet));
        // The pages are asked in their order whether they can be left. Third refuses, so no 202
        // follows, not even for the pages that agreed.
        EXPECT_EQ(told, "F201 S201 T201 ");
        EXPECT_EQ(GetWindowText(Shown(sheet)), "Third") << "the developer sees what is wrong";
        SetDlgItemText(Shown(sheet), field, "3");
        bench.Key(VK_RETURN);
    });
}

TEST_F(PropertySheetTest, ApplyIsOfferedWhenAFieldChanges)
{
    Run([&](Window sheet) {
        Window const apply = GetDlgItem(sheet, PropertySheetDialog::apply);
        EXPECT_FALSE(IsWindowEnabled(apply));
        bench.Click(GetDlgItem(Shown(sheet), box));
        EXPECT_TRUE(IsWindowEnabled(apply));
        bench.Click(apply);
        EXPECT_FALSE(IsWindowEnabled(apply));
        EXPECT_EQ(GetFocus(), GetDlgItem(sheet, IDOK));
        // The focus is on OK by now, so this letter reaches no field and Apply stays disabled.
        bench.Type("x");
        EXPECT_FALSE(IsWindowEnabled(apply));
        bench.Click(GetDlgItem(Shown(sheet), field));
        bench.Type("x");
        EXPECT_TRUE(IsWindowEnabled(apply));
        told.clear();
        bench.Click(GetDlgItem(sheet, PropertySheetDialog::help));
        // Only the page that is shown hears of Help.
        EXPECT_EQ(told, "F205 ");
        bench.Click(GetDlgItem(sheet, IDCANCEL));
    });
}

}
