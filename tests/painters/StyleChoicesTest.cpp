/*
 * Checks that the style bar and the selected controls agree in both directions: the bar shows what
 * the selection has in common, and a choice or typed text goes to the controls and can be undone.
 * The fixture turns the bar into one line of text and the changed properties of a control into
 * another, so a whole state is compared at once. Tests select controls, act through keys, mouse or
 * commands, and then compare. The later tests are about typed text: which control gets it, whether
 * it replaces or continues the old text, and where one undo step ends.
 */
#include "painted/SelectionChange.h"
#include "platform/catalogue/PropertyWords.h"
#include "platform/development/CommandIds.h"
#include "platform/development/ServiceRegistry.h"
#include "platform/development/UndoManager.h"
#include "platform/development/properties/ValueEditor.h"
#include "platform/runtime/controls/AttributeBlock.h"
#include "platform/system/OwnColourDialog.h"
#include "platform/system/frame/PainterFrame.h"
#include "platform/system/frame/StyleBar.h"
#include "platform/windows/Input.h"
#include "platform/windows/dialogs/Dialogs.h"
#include "resources/TextIds.h"
#include "tests/painters/PaintedWindow.h"

#include <functional>
#include <map>
#include <set>
#include <sstream>

namespace {

class StyleChoices : public PaintedWindow {
protected:
    // What the style bar shows: text, face, size, buttons that are pressed, colours and border.
    std::string Shown()
    {
        // The bar is read only after pending work is done, as it could otherwise still show the
        // selection before.
        bench.Run();
        auto const frame = PainterFrame::Around(record.painterWindow);
        auto const& style = frame->style;
        std::ostringstream shown;
        // The height is kept negative in the font, so the sign is turned to give 11 and not -11.
        shown << style.text << '|' << style.font.face << '|' << -style.font.height << '|';
        for (auto const& [command, letter] : buttons)
            if (frame->commands.GetState(command) == ButtonState::pressed)
                shown << letter;
        // Colours are written in hexadecimal, and std::dec sets the stream back afterwards. A
        // border command that is not in the map makes at() throw, which fails the test.
        shown << '|' << std::hex << style.background << '|' << style.textColour << '|' << std::dec
              << borders.at(style.border);
        return shown.str();
    }

    void Select(std::initializer_list<ControlObject*> controls)
    {
        SelectionChange change(record);
        // What was selected before goes first, so an empty list leaves nothing selected.
        change.Clear();
        for (auto* const control : controls)
            change.Add(*control);
    }

    // What would be saved of its looks.
    static std::string Looks(ControlObject& control)
    {
        // Place, order and text are left out, since they differ between controls that look the
        // same. That allows a newly placed label to be compared with an older one.
        static std::set<std::string_view> const others { "X", "Y", "Width", "Height", "BeginX", "BeginY",
            "EndX", "EndY", "TabOrder", "Text" };
        std::string text;
        for (auto const& [property, value] : control.GetSymbol().GetChangedValues())
            if (!others.contains(property->name))
                text.append(property->name).append("=").append(value).append(" ");
        return text;
    }

    // The choices of a palette that are not grey are counted from 1.
    void DropByKeys(int button, int choice)
    {
        SendMessage(bench.environment.mainWindow, WM_COMMAND, button);
        for (int i = 0; i < choice; ++i)
            bench.Key(VK_DOWN);
        bench.Key(VK_RETURN);
    }
    void DropByMouse(int button, Point choice)
    {
        // The command has to open the palette before it returns, because its window is looked up
        // at once. The choice is a distance from the palette's top left corner.
        SendMessage(bench.environment.mainWindow, WM_COMMAND, button);
        bench.Click(GetWindowRect(FindWindow("KorvanePalette")).TopLeft() + choice);
    }

    std::map<int, std::string_view> const borders { { CommandId::BorderNone, "none" },
        { CommandId::BorderLowered, "lowered" }, { CommandId::BorderResize, "resize" },
        { CommandId::StyleBorderList, "any" } };
    // Pressed buttons are written in this order, so bold and centred text gives bC.
    static constexpr std::pair<int, char> buttons[]
        = { { CommandId::StyleBold, 'b' }, { CommandId::StyleItalic, 'i' },
              { CommandId::StyleUnderline, 'u' }, { CommandId::AlignTextLeft, 'L' },
              { CommandId::AlignTextCenter, 'C' }, { CommandId::AlignTextRight, 'R' } };
};

TEST_F(StyleChoices, ShowWhatIsSelected)
{
    auto& label = Place(SystemType::StaticText, { 20, 20 });
    auto& entry = Place(SystemType::SingleLineEdit, { 20, 60 });
    auto& button = Place(SystemType::CommandButton, { 20, 100 });
    auto& line = Place(SystemType::Line, { 20, 140 });
    label.SetPropertyLong(Property::Alignment, 1);
    label.SetPropertyLong(Property::Weight, 700);
    label.SetPropertyText(Property::Text, "Name:");
    // A size of -12 is shown as 16, which is 12 points at 96 pixels to the inch.
    entry.SetPropertyLong(Property::TextSize, -12);
    struct {
        std::initializer_list<ControlObject*> selected;
        char const* shown;
    } const cases[] = {
        { {}, "|Liberation Sans|11|L|4000000|20000000|resize" },
        { { &label }, "Name:|Liberation Sans|11|bC|4000000|2000000|none" },
        { { &entry }, "none|Liberation Sans|16|C|40000000|2000000|lowered" },
        { { &button }, "none|Liberation Sans|11|C|20000000|20000000|any" },
        { { &line }, "|Liberation Sans|11|C|20000000|2000000|any" },
        { { &label, &entry }, "|Liberation Sans|0|C|20000000|2000000|any" },
        { { &button, &line }, "|Liberation Sans|11|C|20000000|2000000|any" },
    };
    for (auto const& c : cases) {
        Select(c.selected);
        EXPECT_EQ(Shown(), c.shown);
    }
    // While the tab order is edited no button is pressed, not even for alignment.
    bench.Choose(CommandId::TabOrder);
    EXPECT_EQ(Shown(), "|Liberation Sans|11||20000000|20000000|any");
}

// The second change of a property is no step of its own.
TEST_F(StyleChoices, ShowAPropertyThatIsChangedAgain)
{
    auto& label = Place(SystemType::StaticText, { 20, 20 });
    Select({ &label });
    auto const before = Shown();
    label.SetPropertyLong(Property::Weight, 700);
    EXPECT_NE(Shown(), before);
    // Back at 400 the bar must read exactly as at the start, which fails if it follows the first
    // change alone.
    label.SetPropertyLong(Property::Weight, 400);
    EXPECT_EQ(Shown(), before);
}

// Each choice is one step to undo, and the next control takes it.
TEST_F(StyleChoices, GoToAllThatAreSelected)
{
    auto& label = Place(SystemType::StaticText, { 20, 20 });
    auto& entry = Place(SystemType::SingleLineEdit, { 20, 60 });
    auto& box = Place(SystemType::CheckBox, { 20, 100 });
    auto& oval = Place(SystemType::Oval, { 20, 140 });
    struct {
        std::function<void()> choose;
        // What Looks gives for each control after the choice; an empty text means that the choice
        // does not concern it. As the ones before were undone, just one property is listed.
        char const *label, *entry, *box, *oval;
    } const cases[] = {
        { [&] {
             DropByMouse(CommandId::StyleTextColor, { 37, 212 });
         },
            "TextColor=255 ", "TextColor=255 ", "TextColor=255 ", "LineColor=255 " },
        { [&] { DropByKeys(CommandId::StyleBackColor, 12); }, "BackColor=65535 ", "BackColor=65535 ",
            "BackColor=65535 ", "FillColor=65535 " },
        { [&] { DropByKeys(CommandId::StyleBorder, 2); }, "Border=true ", "BorderStyle=Box! ", "", "" },
        { [&] { SendMessage(bench.environment.mainWindow, WM_COMMAND, CommandId::AlignTextRight); },
            "Alignment=Right! ", "", "", "" },
        { [&] { bench.Key('B', Bench::control); }, "Weight=700 ", "Weight=700 ", "Weight=700 ", "" },
    };
    for (auto const& c : cases) {
        // Selected anew in each round, whatever placing and undoing have left selected.
        Select({ &label, &entry, &box, &oval });
        bench.Run();
        std::string const before = Looks(label) + Looks(entry) + Looks(box) + Looks(oval);
        c.choose();
        EXPECT_EQ(Looks(label), c.label);
        EXPECT_EQ(Looks(entry), c.entry);
        EXPECT_EQ(Looks(box), c.box);
        EXPECT_EQ(Looks(oval), c.oval);
        EXPECT_EQ(Looks(Place(SystemType::StaticText, { 150, 20 })), Looks(label));
        // The first undo removes the label just placed, the second takes the choice back from all
        // four controls.
        bench.Choose(CommandId::EditUndo);
        bench.Choose(CommandId::EditUndo);
        EXPECT_EQ(Looks(label) + Looks(entry) + Looks(box) + Looks(oval), before);
    }
}

TEST_F(StyleChoices, AreTakenBackOneByOne)
{
    auto& label = Place(SystemType::StaticText, { 20, 20 });
    Select({ &label });
    bench.Run();
    DropByKeys(CommandId::StyleBackColor, 12);
    auto const first = Looks(label);
    // The same property changes twice in a row, yet these must stay two steps: one undo leads to
    // the first colour and not to none.
    DropByKeys(CommandId::StyleBackColor, 10);
    EXPECT_NE(Looks(label), first);
    bench.Choose(CommandId::EditUndo);
    EXPECT_EQ(Looks(label), first);
}

// The developer's own colours come after the named ones, also in the property list.
TEST_F(StyleChoices, OfferOwnColours)
{
    auto& label = Place(SystemType::StaticText, { 20, 20 });
    auto const mix = [&](std::string const& typed) {
        // The handler holds its own copy of the keys, so it does not depend on how long the
        // argument of mix lives.
        bench.AnswerDialog(OwnColours::dialog, [&, typed](Window) { bench.Type(typed); });
        SendMessage(record.painterWindow, WM_COMMAND, CommandId::CustomColors);
        bench.Run();
    };
    auto const offered = [] { return MakeEditor(EntryDescriptor("Style=Color"))->choices; };
    auto const named = offered().size();
    bench.AnswerMessage(TextId(OwnColours::dialog), IDOK);
    // The second field first gets 256, which is above the highest value of 255. The message about
    // it is answered with OK, then 1, 2, 3 is typed in its place. So two colours are added and not
    // three.
    mix("255, 128, 0\t256, 0, 0\n1, 2, 3\n");
    ASSERT_EQ(offered().size(), named + 2);
    EXPECT_EQ(offered().back().text, "1, 2, 3");
    Select({ &label });
    bench.Run();
    // The first own colour follows directly after the named ones, and choices count from 1.
    DropByKeys(CommandId::StyleBackColor, static_cast<int>(named) + 1);
    EXPECT_EQ(label.GetPropertyLong(Property::BackColor), 255 + 128 * 256);
    // A backspace empties each of the two fields, and empty fields take their colours off the
    // list.
    mix("\b\t\b\n");
    EXPECT_EQ(offered().size(), named);
}

TEST_F(StyleChoices, TypingGoesIntoTheText)
{
    auto& label = Place(SystemType::StaticText, { 20, 20 });
    auto& entry = Place(SystemType::SingleLineEdit, { 20, 60 });
    bench.Click(OnScreen({ 30, 25 }));
    bench.Type("Name & first name of the customer");
    EXPECT_EQ(label.GetAttributes().text, "Name & first name of the customer");
    bench.Key('T', Bench::control); // a duplicate, which gets what is typed now
    bench.Type("Town");
    auto const& copy = *record.selectionList.First();
    EXPECT_EQ(label.GetAttributes().text + ", " + copy.GetAttributes().text,
        "Name & first name of the customer, Town");
    bench.Key(VK_TAB); // to the next one
    EXPECT_EQ(record.selectionList.First(), &entry);
    bench.Key(VK_TAB, Bench::shift);
    bench.Key('C', Bench::control);
    bench.Key('V', Bench::control);
    EXPECT_NE(record.selectionList.First(), &copy);
    EXPECT_EQ(record.selectionList.First()->GetAttributes().text, "Town");
    // Four steps are undone: the paste, Town, the duplicate and the first typing. Copying and
    // moving with tab are no steps. The reference to the duplicate must not be used after this.
    for (int i = 0; i < 4; ++i)
        bench.Choose(CommandId::EditUndo);
    EXPECT_EQ(label.GetAttributes().text, "none");
    bench.Click(OnScreen({ 30, 25 }));
    // With control and alt held down a key would otherwise count as a command, but here it has to
    // arrive as a character.
    for (int const key : { VK_CONTROL, VK_MENU }) // what AltGr does
        InputKey(key, true);
    bench.Type("@");
    for (int const key : { VK_MENU, VK_CONTROL })
        InputKey(key, false);
    bench.Run();
    EXPECT_EQ(label.GetAttributes().text, "@");
    bench.Choose(CommandId::EditUndo);
    // With two controls selected there is no single text to type into, so both keep theirs.
    Select({ &label, &entry });
    bench.Run();
    SetFocus(record.surfaceWindow);
    bench.Type("x");
    EXPECT_EQ(label.GetAttributes().text + entry.GetAttributes().text, "nonenone");
}

TEST_F(StyleChoices, WhatIsTypedAfterUndoTakesThePlaceOfTheText)
{
    auto& label = Place(SystemType::StaticText, { 20, 20 });
    bench.Click(OnScreen({ 30, 25 }));
    bench.Type("Nmae");
    bench.Choose(CommandId::EditUndo);
    // Undo has brought none back, and the new typing replaces it whole instead of adding to it.
    bench.Type("Name");
    EXPECT_EQ(label.GetAttributes().text, "Name");
    record.services.GetService<UndoManager>()->EndStep(); // a save
    bench.Click(OnScreen({ 30, 25 }));
    bench.Type("Names"); // begins like the text that it replaces
    // After four letters the text was the same as the old Name. It still counts as replaced, so
    // the result is &Name and not Name&Name.
    bench.Choose(CommandId::EditUndo);
    bench.Type("&Name");
    EXPECT_EQ(label.GetAttributes().text, "&Name");
}

TEST_F(StyleChoices, WhatIsTypedAfterUndoOfAnAddedWordLeavesTheOthers)
{
    auto& label = Place(SystemType::StaticText, { 20, 20 });
    label.SetPropertyText(Property::Text, "Name of ship");
    bench.Click(OnScreen({ 30, 25 }));
    // In the text box of the style bar the caret decides. Undo takes only the s away, and the next
    // character goes to the end instead of replacing everything.
    bench.Click(bench.mainWindow.GetStyleTextBox());
    bench.Key(VK_END);
    bench.Type("s");
    bench.Choose(CommandId::EditUndo);
    bench.Type("!");
    EXPECT_EQ(label.GetAttributes().text, "Name of ship!");
}

TEST_F(StyleChoices, ATypedLabelGoesOnAfterRedoAndForWhoComesBack)
{
    auto& label = Place(SystemType::StaticText, { 20, 20 });
    // Each way interrupts the typing between Order and s, which must still give Orders. Every
    // round starts with the Orders of the last one, and giving the surface the focus makes Order
    // replace it.
    std::pair<char const*, std::function<void()>> const ways[] = {
        { "redo",
            [&] {
                bench.Key('Z', Bench::control);
                bench.Key('Y', Bench::control);
            } },
        { "libraries",
            [&] {
                bench.Choose(CommandId::ShowLibraries);
                bench.Choose(CommandId::ShowLibraries);
            } },
        { "another painter, with another label",
            [&] {
                bench.mainWindow.Open({ .library = library.path,
                    .action = PainterOpenRequest::create,
                    .objectKind = ObjectKind::Window });
                bench.Run();
                Window const other = bench.mainWindow.GetPainterInFront()->GetPainterWindow();
                // The other painter gets a text of its own, which must not be continued in this
                // label.
                sysSetStyleText(bench.environment, other, "Name", true);
                SendMessage(bench.environment.mdiClient, WM_MDIACTIVATE, record.frameWindow);
            } },
        { "a close that was given up",
            [&] {
                bench.AnswerMessage(TextId::SaveChanges, IDCANCEL);
                SendMessage(record.frameWindow, WM_CLOSE);
            } },
    };
    for (auto const& [way, go] : ways) {
        SetFocus(record.surfaceWindow);
        bench.Type("Order");
        go();
        bench.Run();
        bench.Type("s");
        EXPECT_EQ(label.GetAttributes().text, "Orders") << way;
    }
}

// One step too many leads to another object.
TEST_F(StyleChoices, WhatIsTypedAfterUndoChangesNoObjectThatUndoHasSelected)
{
    auto& first = Place(SystemType::StaticText, { 20, 20 });
    auto& second = Place(SystemType::StaticText, { 20, 60 });
    auto const name = first.GetName();
    std::pair<char const*, std::function<void()>> const places[] = {
        { "style bar", [] {} },
        { "property", [&] { bench.Key(VK_RETURN); } },
        { "script", [&] { Choose(CommandId::ScriptEdit); } },
    };
    for (auto const& [place, go] : places) {
        SelectOnly(record, first);
        SetFocus(record.surfaceWindow);
        bench.Type("Name");
        SelectOnly(record, second);
        SetFocus(record.surfaceWindow);
        bench.Run();
        go();
        bench.Type("x");
        // The first undo takes back the x and the second the Name of the other label, which
        // selects that label while the hands are still typing.
        for (int i = 0; i < 2; ++i)
            bench.Key('Z', Bench::control);
        ASSERT_EQ(record.selectionList.First(), &first) << place;
        bench.Type("y");
        // Neither the y nor the delete may reach the label: its name and text must be unchanged,
        // and it must still exist to be asked for them.
        bench.Key(VK_DELETE);
        bench.Run();
        EXPECT_EQ(first.GetName() + " " + first.GetAttributes().text, name + " none") << place;
        bench.Advance(1000); // he looks up
    }
}

TEST_F(StyleChoices, WhatIsTypedAfterACommandFromAPropertyDoesNotReplaceTheText)
{
    auto& label = Place(SystemType::StaticText, { 20, 20 });
    for (bool const isTyped : { true, false }) {
        bench.Advance(1000); // he looks up
        bench.Key(VK_RETURN);
        // Goes down the properties until the focus is in an edit field, or in the second round in
        // something else. The list needs a row of both sorts, or this never ends.
        while ((GetClassName(GetFocus()) == "Edit") != isTyped)
            bench.Key(VK_DOWN);
        Choose(CommandId::BringToFront);
        bench.Type("5");
        EXPECT_EQ(label.GetAttributes().text, "none");
    }
    // Right after the command the 5 went nowhere in the label. After a pause the 6 is meant as
    // text, and it goes to the pasted copy.
    bench.Key('C', Bench::control);
    bench.Key('V', Bench::control);
    bench.Advance(1000);
    bench.Type("6");
    EXPECT_EQ(label.GetAttributes().text, "none");
    EXPECT_EQ(record.selectionList.First()->GetAttributes().text, "6"); // the copy
}

TEST_F(StyleChoices, UndoOfAKeyPressedByMistakeBringsTheTypedTextBack)
{
    auto& label = Place(SystemType::StaticText, { 20, 20 });
    bench.Click(OnScreen({ 30, 25 }));
    bench.Type("Customer");
    // Clicking elsewhere and coming back ends the typing, so x replaces Customer as a step of its
    // own and each undo takes back one of them.
    bench.Click(OnScreen({ 200, 100 }));
    bench.Click(OnScreen({ 30, 25 }));
    bench.Type("x");
    EXPECT_EQ(label.GetAttributes().text, "x");
    bench.Choose(CommandId::EditUndo);
    EXPECT_EQ(label.GetAttributes().text, "Customer");
    bench.Choose(CommandId::EditUndo);
    EXPECT_EQ(label.GetAttributes().text, "none");
}

// A longer text widens the button, and its picture no longer has its own size.
TEST_F(StyleChoices, UndoOfTypingGivesAPictureItsSizeBack)
{
    auto& button = Place(SystemType::PictureButton, { 20, 20 });
    button.SetPropertyText(Property::PictureName, "Question!");
    int const width = button.GetPropertyLong(Property::Width);
    SetFocus(record.surfaceWindow);
    bench.Type("What the guests ask");
    ASSERT_FALSE(button.GetPropertyLong(Property::OriginalSize));
    // One undo must restore the width together with the text, and the mark of the original size
    // with it.
    bench.Choose(CommandId::EditUndo);
    EXPECT_EQ(button.GetPropertyLong(Property::Width), width);
    EXPECT_TRUE(button.GetPropertyLong(Property::OriginalSize));
}

}
