/*
 * Types into the property list of a window painter by simulated keys and checks what becomes of a
 * value that has not been confirmed yet. The fixture stores w_order with the title "Old" and opens
 * it; its helpers find a line by the text it shows, type over it and leave it unconfirmed. The
 * tests then save, undo, open a dialog, click elsewhere or close, and compare the stored entry,
 * the object and the focus with what is expected.
 */
#include "platform/catalogue/PropertyWords.h"
#include "platform/development/CommandIds.h"
#include "platform/system/frame/FrameCommands.h"
#include "platform/system/libraries/LibraryDialogResources.h"
#include "platform/windows/Input.h"
#include "platform/windows/dialogs/Dialogs.h"
#include "resources/TextIds.h"
#include "tests/painters/PaintedWindow.h"
#include "tests/windows/KeyScript.h"

namespace {

// What is being typed in the property list counts as soon as the developer does something else.
class TypedValues : public PaintedWindow {
protected:
    TypedValues()
    {
        library.Write("w_order.srw", "global type w_order from window\nstring Title = \"Old\"\nend type\n");
        EXPECT_TRUE(KVWS_CreatePaintSurface(record, { .entry = "w_order", .library = library.path }));
        bench.Run();
    }

    // Tabs through the list until the focused line shows value, at most 100 times, and then types
    // over all of it. The first line with that text is taken, so value should occur once. Without
    // a line break in text the typing stays unconfirmed, which is what these tests are about.
    void TypeInto(std::string const& value, std::string_view text)
    {
        SendMessage(record.painterWindow, WM_COMMAND, CommandId::ShowProperties);
        for (int tries = 0; GetWindowText(GetFocus()) != value && tries < 100; ++tries)
            bench.Key(VK_TAB);
        bench.Key('A', Bench::control);
        bench.Type(text);
    }
    void TypeTitle(std::string_view text)
    {
        // The line is found by the title the object has now, so an earlier typed title must
        // already have reached the object.
        TypeInto(record.mainObject->GetPropertyText(Property::Title), text);
    }
    std::string StoredTitle() const
    {
        auto const text = library.Read("w_order.srw");
        auto const at = text.find("Title = ");
        // Skips the 8 characters of "Title = " and stops before the line end. The quotes stay in
        // the result: string Title = "a" gives "a" with its quotes.
        return text.substr(at + 8, text.find('\r', at) - at - 8);
    }
    bool CanSave()
    {
        // Pending messages are worked off first, so that the button state reflects the last key.
        bench.Run();
        return sysGetButtonState(bench.environment, record.painterWindow, CommandId::FileSave)
            != ButtonState::disabled;
    }
};

TEST_F(TypedValues, CountForEveryCommand)
{
    EXPECT_FALSE(CanSave());
    TypeTitle("a");
    EXPECT_TRUE(CanSave());
    bench.Key('S', Bench::control);
    EXPECT_EQ(StoredTitle(), "\"a\"");
    EXPECT_FALSE(CanSave());

    TypeTitle("b");
    SendMessage(bench.environment.mainWindow, WM_COMMAND, CommandId::FileSaveAll);
    EXPECT_EQ(StoredTitle(), "\"b\"");

    TypeTitle("c");
    bench.Choose(CommandId::FileSave);
    EXPECT_EQ(StoredTitle(), "\"c\"");

    // The typed value counts as one change: undo leads from "d" back to the stored "c", and redo
    // brings "d" again.
    TypeTitle("d");
    bench.Key('Z', Bench::control);
    EXPECT_EQ(record.mainObject->GetPropertyText(Property::Title), "c");
    bench.Key('Y', Bench::control);
    EXPECT_EQ(record.mainObject->GetPropertyText(Property::Title), "d");
}

TEST_F(TypedValues, GoOnWhereTheyWereAfterADialog)
{
    TypeTitle("Order");
    bench.AnswerDialog(LibraryDialog::save, [&](Window) { bench.Key(VK_ESCAPE); });
    bench.Choose(CommandId::FileSaveAs);
    // The cancelled dialog must leave the caret behind "Order", so that this one letter makes
    // "Orders" and does not replace the title.
    bench.Type("s");
    bench.Key('S', Bench::control);
    EXPECT_EQ(StoredTitle(), "\"Orders\"");

    bench.Choose(CommandId::ShowLibraries);
    bench.Click(OnScreen({ 100, 100 }));
    bench.Key(VK_RETURN); // begins anew
    bench.Type("Bill");
    bench.Key('S', Bench::control);
    EXPECT_EQ(StoredTitle(), "\"Bill\"");

    // This time the focus is on a check box when the dialog opens. Coming back by the arrow key
    // selects the title as a whole, so "Note" replaces "Bills" and is not added to it.
    bench.Type("s");
    bench.Key(VK_DOWN); // to a check box
    bench.AnswerDialog(LibraryDialog::save, [&](Window) { bench.Key(VK_ESCAPE); });
    bench.Choose(CommandId::FileSaveAs);
    bench.Key(VK_UP); // as from any other line
    bench.Type("Note");
    bench.Key('S', Bench::control);
    EXPECT_EQ(StoredTitle(), "\"Note\"");
}

TEST_F(TypedValues, GoOnWhereTheyWereAfterUndoAndRedo)
{
    // Each row holds the title before, the keys and the title after. Undo restores the caret or
    // the selection with the text: in the first row it stands behind "Order" again and s makes
    // "Orders", while in the second "Customer" is selected as a whole again and s replaces it. In
    // the fourth, redo puts the caret behind "Order".
    constexpr char const* cases[][3] = {
        { "Order", "{end}r{control Z}s", "Orders" },
        { "Customer", "Order{control Z}s", "s" },
        { "77", "{end}{back}5{return}{control Z}30", "30" },
        { "Customer", "Order{control Z}{control Y}s", "Orders" },
        { "Name", "Names{control Z}&Name", "&Name" },
    };
    for (auto const& [before, keys, after] : cases) {
        record.mainObject->SetPropertyText(Property::Title, before);
        SendMessage(record.painterWindow, WM_COMMAND, CommandId::ShowProperties);
        bench.Run();
        // The keys go wherever the focus is, so a row makes sense only if the list opens on the
        // title.
        ASSERT_EQ(GetWindowText(GetFocus()), before);
        Work(bench, keys);
        bench.Key(VK_RETURN);
        EXPECT_EQ(record.mainObject->GetPropertyText(Property::Title), after);
    }
}

// The click on another control has come too early.
TEST_F(TypedValues, ARefusedNameIsTypedAnewForTheSameControl)
{
    for (auto const side : { Property::Width, Property::Height })
        record.mainObject->SetPropertyLong(side, 1600);
    Place(SystemType::CommandButton, { 20, 20 });
    Place(SystemType::CommandButton, { 20, 80 });
    bench.Click(OnScreen({ 30, 30 }));
    // The second button already has this name, so the click that follows cannot confirm it.
    TypeInto("cb_1", "cb_2");
    bench.AnswerMessage(TextId::DuplicateName, IDOK);
    bench.Click(OnScreen({ 30, 90 }));
    EXPECT_EQ(GetWindowText(GetFocus()), "cb_2") << "it can be mended";
    bench.Key('A', Bench::control);
    bench.Type("cb_first\n");
    std::string names;
    for (auto const& control : record.mainObject->GetChildren())
        names += control->GetName() + (record.selectionList.Contains(*control) ? "* " : " ");
    // The new name went to the first button, which is still the selected one, and not to the one
    // that was clicked. The button placed later comes first among the children.
    EXPECT_EQ(names, "cb_2 cb_first* ");
}

TEST_F(TypedValues, ARefusedNameKeepsThePainterOpen)
{
    for (auto const side : { Property::Width, Property::Height })
        record.mainObject->SetPropertyLong(side, 1600);
    Place(SystemType::CommandButton, { 20, 20 });
    Place(SystemType::CommandButton, { 20, 80 });
    TypeInto("cb_2", "cb_1");
    // The close button of a maximized painter lies in the menu bar of the main window, where the
    // click below aims.
    ShowWindow(record.frameWindow, SW_MAXIMIZE);
    bench.AnswerMessage(TextId::DuplicateName, IDOK);
    auto const corner = GetWindowRect(bench.environment.mainWindow);
    bench.Click({ corner.right - 9, corner.top + 10 }); // the last button in the menu bar
    EXPECT_TRUE(IsWindow(record.frameWindow));
    // The refusal is the one message shown; no question about saving came after it.
    EXPECT_EQ(bench.shown.size(), 1U);
}

TEST_F(TypedValues, ASaveWaitsForARefusedOne)
{
    record.mainObject->SetPropertyText(Property::Title, "New");
    TypeInto(record.mainObject->GetPropertyText(Property::Width), "wide");
    bench.Key('S', Bench::control);
    // The title was already changed in the object, but a refused width holds back the whole save,
    // not just its own line.
    EXPECT_EQ(StoredTitle(), "\"Old\"");
    bench.Key('A', Bench::control);
    bench.Type("1600");
    bench.Key('S', Bench::control);
    EXPECT_EQ(StoredTitle(), "\"New\"");
    EXPECT_EQ(record.mainObject->GetPropertyText(Property::Width), "1600");
}

TEST_F(TypedValues, AltF4EndsTheProgramFromWithinAList)
{
    // Types nothing; it only takes the focus into the line that shows Arrow!.
    TypeInto("Arrow!", "");
    bench.Key(VK_F4, Bench::alt);
    EXPECT_FALSE(IsWindow(bench.environment.mainWindow));
}

TEST_F(TypedValues, EscapeTakesThemBack)
{
    TypeTitle("a");
    bench.Key(VK_ESCAPE);
    EXPECT_FALSE(CanSave());
    EXPECT_EQ(record.mainObject->GetPropertyText(Property::Title), "Old");
}

}
