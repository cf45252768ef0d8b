/*
 * Works the structure pane as a developer does, with keys, mouse and menus, and compares the rows
 * in the pane with the structures stored in the object. The two may differ: a wrong row stays in
 * the pane and keeps the structure from being stored until it is mended or given up. Typing, row
 * commands and replacements share the painter's undo history, so many tests check both what a step
 * takes back and which cell gets the next key. A cell is a row and a column, with variables from
 * row 1 on, types in column 1 and names in column 2.
 */
#include "platform/windows/Clipboard.h"
#include "platform/windows/desktop/Front.h"
#include "surface/saving/Saving.h"
#include "tests/script/StructureBench.h"

namespace {

using StructureViewTest = StructureBench;

TEST_F(StructureViewTest, IsTypedByKeysAlone)
{
    // Tab goes from the name to the type and on to the variable. Return after a variable goes to
    // the name cell of the next row, which has its type already, so town becomes a string. The
    // typed int is stored as integer.
    Type("s_address{tab}{tab}street{return}town{tab}int{tab}zip{return}");
    EXPECT_EQ(Stored(), "s_address: string street, string town, integer zip");
    Open(button, "clicked");
    // Compiles only if the new structure is known as a type and zip as one of its variables.
    Text().Replace({}, "s_address home\r\nhome.zip = 5");
    Choose(CommandId::ScriptCompile);
    EXPECT_NE(ScriptBench::Stored(button, "clicked"), "") << "only a right script is stored";
    Begin();
    Type("s_order{return}s_address{tab}to{return}");
    EXPECT_EQ(Stored(), "s_address: string street, string town, integer zip; s_order: s_address to");
    OpenStructure("s_address");
    EXPECT_EQ(Shown(), "s_address: string street, string town, integer zip");
    Point const below = ClientToScreen(Grid(), { 50, 300 });
    bench.Press(below);
    // Dropping a structure on the grid opens it there: s_order takes the place of s_address and no
    // row is added.
    painter->services.GetService<DragService>()->StartDrag(DraggedStructure { Find("s_order") }, DropLink);
    bench.Release(below);
    EXPECT_EQ(Shown(), "s_order: s_address to");

    // Puts a save in the middle of the history. The loops below have to undo and redo across it,
    // back to no structure at all and forth to both.
    ASSERT_TRUE(SaveObject(record, { "w_first", library.path, "" }));
    Type("from{return}");
    auto const all
        = "s_address: string street, string town, integer zip; s_order: s_address to, s_address from";
    EXPECT_EQ(Stored(), all);
    while (painter->undo.CanUndo())
        Choose(CommandId::EditUndo);
    EXPECT_EQ(Stored(), "");
    while (painter->undo.CanRedo())
        Choose(CommandId::EditRedo);
    EXPECT_EQ(Stored(), all);
}

TEST_F(StructureViewTest, TypingGoesOnInAPaneOfAnotherSize)
{
    Type("s_a{return}{tab}on");
    auto const right = GetClientRect(Pane()).right;
    // Two pixels beyond the right edge is the splitter. Moving it 100 to the left changes the
    // width of the pane while "on" is still being typed, and the "e" must complete that word
    // instead of replacing it.
    Point const splitter = ClientToScreen(Pane(), { right + 2, 100 });
    bench.Drag(splitter, { splitter.x - 100, splitter.y });
    EXPECT_EQ(GetClientRect(Pane()).right, right - 100);
    Type("e{return}two{return}");
    EXPECT_EQ(Stored(), "s_a: string one, string two");
}

TEST_F(StructureViewTest, WrongRowsAreKeptAsTextsWhenNobodyWillMendThem)
{
    Type("s_a{return}{tab}a{return}");
    // Row 2 repeats the name a, row 3 is right, and row 4 has 7, which is no name. The wrong rows
    // hold back the right one too, so the object still has only the first variable.
    Type("{shift tab}long{tab}a{return}b{return}7");
    EXPECT_EQ(Stored(), "s_a: string a");
    // At the end each wrong row becomes a string named after its number and its words: row 2 with
    // long and a gives unsaved2_long_a. Row 3 is right and stays long b.
    bench.EndDesktop();
    EXPECT_EQ(Stored(), "s_a: string a, string unsaved2_long_a, long b, string unsaved4_long_7");
}

// Both get a name then.
TEST_F(StructureViewTest, OneWithoutANameIsKeptWithItsNewWindow)
{
    // The two tabs pass over the name and the type, so there is a variable in a structure without
    // a name.
    Type("{tab}{tab}street{return}");
    bench.EndDesktop();
    EXPECT_NE(library.Read("unsaved.srw").find("street"), std::string::npos);
}

TEST_F(StructureViewTest, WrongRowsStayAndHoldUpWhatNeedsThem)
{
    Type("s_a{return}{tab}a{return}");
    Type("{shift tab}long{tab}a{return}"); // the same name again
    EXPECT_EQ(Stored(), "s_a: string a");
    EXPECT_EQ(Shown(), "s_a: string a, long a");
    EXPECT_EQ(bench.mainWindow.GetStatusLine().GetText(), "Duplicate variable name.");

    // Refused as long as the pane has a wrong row. The same call goes through after the undo below
    // and is refused again after the redo, so it depends on the rows as they are now.
    EXPECT_FALSE(KVWS_GroupSave(record, SaveUnder::sameName, SaveFor::preview));
    Begin();
    Type("s_b{return}");
    EXPECT_EQ(Shown(), "s_a: string a, long a") << "what is typed for another one does not go here";
    // The pane stays with s_a, and its current cell is the repeated name in row 2, where it can be
    // mended.
    EXPECT_EQ(gsGetCurrentCell(Grid()), (Cell { 2, 2 }));

    Choose(CommandId::EditUndo);
    EXPECT_EQ(Shown(), "s_a: string a");
    EXPECT_TRUE(KVWS_GroupSave(record, SaveUnder::sameName, SaveFor::preview));
    Choose(CommandId::EditRedo);
    EXPECT_EQ(Shown(), "s_a: string a, long a");
    EXPECT_FALSE(KVWS_GroupSave(record, SaveUnder::sameName, SaveFor::preview));

    // Yes gives the wrong row up, which lets the save through. That is a step of its own: the
    // first undo brings the row back, and the second takes back its typing.
    bench.AnswerMessage(TextId::DiscardScript, IDYES);
    ClosePane();
    EXPECT_TRUE(KVWS_GroupSave(record, SaveUnder::sameName, SaveFor::preview));
    EXPECT_EQ(Stored(), "s_a: string a");
    Choose(CommandId::EditUndo);
    EXPECT_EQ(Shown(), "s_a: string a, long a");
    Choose(CommandId::EditUndo);
    EXPECT_EQ(Shown(), "s_a: string a");
}

TEST_F(StructureViewTest, WhatWasGivenUpHoldsUpNothing)
{
    Type("{tab}{tab}street{return}");
    // This is the only variable of a structure without a name. Once its row is deleted, nothing is
    // left to keep, so the save goes through and another structure can be begun.
    gsSetCurrentCell(Grid(), { 1, 2 });
    Choose(CommandId::DeleteRow);
    EXPECT_TRUE(KVWS_GroupSave(record, SaveUnder::sameName, SaveFor::preview));
    Begin();
    Type("s_a{return}{tab}a{return}");
    EXPECT_EQ(Stored(), "s_a: string a");
}

TEST_F(StructureViewTest, ANewRowHasTheTypeAboveUnlessThatIsWrong)
{
    // b takes long from a. Above d stands lnog, which is no type, so d gets long, the last right
    // one.
    Type("s_a{tab}long{tab}a{return}b{tab}lnog{tab}c{return}d{return}");
    EXPECT_EQ(Shown(), "s_a: long a, long b, lnog c, long d");
}

TEST_F(StructureViewTest, TheNameIsMissedUntilItIsThere)
{
    auto const status = [&] { return bench.mainWindow.GetStatusLine().GetText(); };
    constexpr std::string_view missing = "The structure requires a name.";
    Type("{return}{tab}one{return}");
    EXPECT_EQ(status(), missing);
    // From the first type cell, shift and tab lead back to the name.
    gsSetCurrentCell(Grid(), { 1, 1 });
    Type("{shift tab}s_a{return}");
    EXPECT_EQ(Stored(), "s_a: string one");
    EXPECT_NE(status(), missing);
    // The copy begins without a name, so the message is back, and the copy is stored only when s_b
    // is typed.
    painter->hub.Notify(NotifyCode::StartDuplicate, std::string(ViewCode::structure));
    EXPECT_EQ(status(), missing);
    Type("s_b{return}");
    EXPECT_EQ(Stored(), "s_a: string one; s_b: string one");
    EXPECT_NE(status(), missing);
}

TEST_F(StructureViewTest, VariablesAreMissedWhenItIsLeft)
{
    constexpr std::string_view missing = "All structures require at least one variable.";
    Type("s_a{tab}");
    EXPECT_NE(bench.mainWindow.GetStatusLine().GetText(), missing) << "they are about to come";
    // Beginning another structure leaves this one, and only then is the lack of variables
    // reported.
    Begin();
    EXPECT_EQ(bench.mainWindow.GetStatusLine().GetText(), missing);
}

// What Cut, Copy, Paste and Delete are about: the selected rows, or the text where the keyboard is.
TEST_F(StructureViewTest, CommandsAreAboutRowsOrText)
{
    enum Place { name, cell, rows };
    struct Case {
        Place place;
        int command;
        std::string_view shown, clip; // afterwards
    };
    constexpr std::string_view all = "s_a: string one, string two, string three";
    constexpr std::string_view lines = "\tstring\t\tone\r\n\tstring\t\tthree\r\n";
    // Each case starts with all three variables and "old" on the clipboard. With rows, the first
    // and third are selected; otherwise the text is the name or the second variable. Cutting "two"
    // from its cell takes that variable out of the definition, and EditDelete and DeleteRow leave
    // "old" on the clipboard.
    constexpr Case cases[] = {
        { name, CommandId::EditCopy, all, "s_a" },
        { cell, CommandId::EditCopy, all, "two" },
        { rows, CommandId::EditCopy, all, lines },
        { name, CommandId::EditPaste, "old: string one, string two, string three", "old" },
        { cell, CommandId::EditPaste, "s_a: string one, string old, string three", "old" },
        { cell, CommandId::EditCut, "s_a: string one, string three", "two" },
        { rows, CommandId::EditCut, "s_a: string two", lines },
        { rows, CommandId::EditDelete, "s_a: string two", "old" },
        { cell, CommandId::DeleteRow, "s_a: string one, string three", "old" },
    };
    Type("s_a{return}{tab}one{return}two{return}three{return}");
    EXPECT_EQ(Shown(), all);
    for (auto const& [place, command, shown, clip] : cases) {
        OpenClipboard({});
        EmptyClipboard();
        SetClipboardData(CF_TEXT, "old");
        CloseClipboard();
        // The case before may have left the keyboard in the name.
        SetFocus(Grid());
        if (place == name) {
            gsSetCurrentCell(Grid(), { 1, 1 });
            Type("{shift tab}"); // which selects the name
        } else {
            gsSetCurrentCell(Grid(), { 2, 2 });
        }
        if (place == rows)
            for (int const row : { 1, 3 })
                gsSelectRow(Grid(), row);
        Choose(command);
        // Ends the typing, so that a text pasted or cut in a cell or in the name counts before the
        // pane is read.
        painter->hub.Notify(NotifyCode::EndTyping);
        EXPECT_EQ(Shown(), shown) << place << " " << command;
        OpenClipboard({});
        EXPECT_EQ(GetClipboardData(CF_TEXT), clip) << place << " " << command;
        CloseClipboard();
        // A copy makes no step, so an undo after it would take back the typing of the rows that
        // the next cases need.
        if (shown != all)
            Choose(CommandId::EditUndo);
        EXPECT_EQ(Shown(), all) << place << " " << command;
    }
}

// Else it would take back a variable that may not even be in sight.
TEST_F(StructureViewTest, UndoTakesBackAnInsertedRow)
{
    constexpr std::string_view two = "s_a: string one, string two";
    Type("s_a{return}{tab}one{return}two{return}");
    gsSetCurrentCell(Grid(), { 1, 2 });
    Choose(CommandId::InsertRow);
    EXPECT_EQ(gsGetCurrentCell(Grid()), (Cell { 1, 2 }));
    Choose(CommandId::EditUndo);
    EXPECT_EQ(Shown(), two);
    // The current cell is now in row 3, the empty row for the next variable, and not where the
    // insertion was.
    EXPECT_EQ(gsGetCurrentCell(Grid()), (Cell { 3, 2 }));

    gsSetCurrentCell(Grid(), { 1, 2 });
    Choose(CommandId::InsertRow);
    Type("zero{return}");
    EXPECT_EQ(Shown(), "s_a: string zero, string one, string two");
    // One undo takes back the word zero together with its inserted row. Only the next one reaches
    // the variable two.
    Choose(CommandId::EditUndo);
    EXPECT_EQ(Shown(), two);
    Choose(CommandId::EditUndo);
    EXPECT_EQ(Shown(), "s_a: string one");
}

TEST_F(StructureViewTest, UndoTakesBackAMistypedTypeAndNotTheStepBefore)
{
    // The undo takes back the word lnog alone and stays in the type cell, so long goes there and
    // the name s_a is kept.
    Type("s_a{tab}lnog{control Z}long{tab}one{return}");
    EXPECT_EQ(Stored(), "s_a: long one");
    Type("{shift tab}dtae{control Z}date{tab}two{return}");
    EXPECT_EQ(Stored(), "s_a: long one, date two");
    gsSetCurrentCell(Grid(), { 1, 1 });
    Type("itneger{control Z}integer{return}");
    EXPECT_EQ(Stored(), "s_a: integer one, date two");
    gsSetCurrentCell(Grid(), { 1, 1 });
    // Here the tab has already left the type. The undo must return to that cell, or time would
    // become the name of the variable.
    Type("tiem{tab}{control Z}time{return}");
    EXPECT_EQ(Stored(), "s_a: time one, date two");
}

TEST_F(StructureViewTest, WhatIsTypedAfterUndoOfAVariableRenamesNoOther)
{
    Type("s_a{return}date{tab}won{control Z}one{return}");
    EXPECT_EQ(Stored(), "s_a: date one");
    // The variable goes and comes back. The keys that follow must reach the row below it, or long
    // and two would change date one.
    Choose(CommandId::EditUndo);
    Choose(CommandId::EditRedo);
    Type("{shift tab}long{tab}too{control Z}two{return}");
    EXPECT_EQ(Stored(), "s_a: date one, long two");
    gsSetCurrentCell(Grid(), { 2, 2 });
    Choose(CommandId::InsertRow);
    // The inserted row has date from the row above. After the undo of haf, half must still go into
    // this row and not rename the variable two.
    Type("haf{control Z}half{return}");
    EXPECT_EQ(Stored(), "s_a: date one, date half, long two");
}

TEST_F(StructureViewTest, WhatIsTypedAfterUndoOrElsewhereGoesOnInItsCell)
{
    Type("s_a{return}date{tab}one{return}");
    // The cursor stands behind "one" when x is typed. The undo must leave it there, because s has
    // to be added to the word and not replace it.
    Type("{up}{end}x{control Z}s{return}");
    EXPECT_EQ(Stored(), "s_a: date ones");
    Type("{up}{end}_");
    // The name is left unfinished as ones_ while commands go to the bench. The "a" typed
    // afterwards must continue it.
    bench.Choose(CommandId::ShowLibraries);
    bench.Choose(CommandId::ShowLibraries);
    Type("a{return}");
    EXPECT_EQ(Stored(), "s_a: date ones_a");
}

TEST_F(StructureViewTest, AnotherOneIsReplacedWhenTheDeveloperAgrees)
{
    Type("s_a{return}{tab}a{return}");
    Begin();
    Type("s_a");
    bench.AnswerMessage(TextId::ReplaceStructure, IDNO);
    // Leaving the pane ends the typing of s_a, which is in use, so the question comes. No keeps
    // the old structure and leaves this one without a valid name.
    ShowLayout();
    EXPECT_EQ(bench.mainWindow.GetStatusLine().GetText(), "Structure name is not a valid name.");
    bench.AnswerMessage(TextId::ReplaceStructure, IDNO);
    Choose(CommandId::FileSave);
    EXPECT_EQ(bench.shown.size(), 2u) << "a save asks once more";
    Choose(CommandId::EditUndo);
    // A lone colon is a structure with neither name nor variables.
    EXPECT_EQ(Shown(), ":");

    Begin();
    Type("s_a");
    bench.AnswerMessage(TextId::ReplaceStructure, IDYES);
    Type("{return}{tab}b{return}");
    EXPECT_EQ(Stored(), "s_a: string b");
    // The two undos go back over the variable b and the replacement, so the first s_a is there
    // again with its own variable.
    Choose(CommandId::EditUndo);
    Choose(CommandId::EditUndo);
    EXPECT_EQ(Stored(), "s_a: string a");
}

TEST_F(StructureViewTest, RowsAreMovedByTheirMarkers)
{
    Type("s_a{return}{tab}one{return}two{return}three{return}four{return}");
    // Selects one and three. Dropped before row 5, they stand behind two and four and keep their
    // order.
    bench.Click(MarkOf(1));
    bench.Click(MarkOf(3), Bench::control);
    bench.Drag(MarkOf(1), MarkOf(5)); // before the row for the next variable
    EXPECT_EQ(Stored(), "s_a: string two, string four, string one, string three");
    EXPECT_EQ(painter->undo.UndoDescription(), "Data Drag");
    // The moved rows are still selected, so this deletes one and three at their new place. The
    // delete and the drag take one undo each.
    Type("{delete}");
    EXPECT_EQ(Stored(), "s_a: string two, string four");
    Choose(CommandId::EditUndo);
    Choose(CommandId::EditUndo);
    EXPECT_EQ(Stored(), "s_a: string one, string two, string three, string four");
}

TEST_F(StructureViewTest, RowsGoThroughAScriptAndComeBack)
{
    Type("s_a{return}{tab}one{return}two{return}");
    gsSelectRow(Grid(), 2);
    Choose(CommandId::EditCopy);
    Open(button, "clicked");
    Choose(CommandId::EditPaste);
    EXPECT_EQ(Text().GetText(), "\tstring\t\ttwo\r\n");
    // Neither the remark nor the blank line becomes a variable, and the type is stored as decimal
    // { 2 }. Pasted at row 2, the two declarations go in before it, so two moves to the end.
    Text().Replace(
        { 0, Text().GetText().size() }, "// for the invoice\r\n\r\ndecimal {2} total\r\nlong count[3]");
    Text().SelectAll();
    Choose(CommandId::EditCopy);
    Text().Replace({ 0, Text().GetText().size() }, "");

    OpenStructure("s_a");
    gsSetCurrentCell(Grid(), { 2, 2 });
    Choose(CommandId::EditPaste);
    EXPECT_EQ(Stored(), "s_a: string one, decimal { 2 } total, long count[3], string two");

    OpenClipboard({});
    EmptyClipboard();
    // This is no declaration, so it goes into the current cell as plain text without its line end,
    // and replaces one.
    SetClipboardData(CF_TEXT, "cell\n"); // as a spreadsheet has it
    CloseClipboard();
    gsSetCurrentCell(Grid(), { 1, 2 });
    Choose(CommandId::EditPaste);
    Type("{return}");
    EXPECT_EQ(Stored(), "s_a: string cell, decimal { 2 } total, long count[3], string two");
}

// The menu acts on the row that was clicked, wherever the keyboard is.
TEST_F(StructureViewTest, MouseAndKeysMeanTheSameCell)
{
    Type("s_a{return}{tab}one{return}two{return}three{return}four{return}");
    // Starts from the marker at x = 8, so column 1 is clicked at 48 and column 2 at 208.
    auto const cell = [&](int row, int column) { return MarkOf(row) + Point { column == 1 ? 40 : 200, 0 }; };
    // The current cell is in row 1 while the menu opens over row 3, and it is row 3 that goes.
    gsSetCurrentCell(Grid(), { 1, 2 });
    bench.AnswerMenu(CommandId::DeleteRow);
    bench.RightClick(cell(3, 2));
    EXPECT_EQ(Stored(), "s_a: string one, string two, string four");
    bench.AnswerMenu(CommandId::InsertRow);
    bench.RightClick(cell(1, 2));
    Type("zero{return}");
    EXPECT_EQ(Stored(), "s_a: string zero, string one, string two, string four");
    // After zero was typed the empty row is row 2, so one, two and four stand in rows 3, 4 and 5.
    // The clicks select one and four, and the menu over row 5 deletes both.
    bench.Click(MarkOf(3)); // below the row for the next variable
    bench.Click(MarkOf(5), Bench::control);
    bench.AnswerMenu(CommandId::DeleteRow);
    bench.RightClick(cell(5, 2));
    EXPECT_EQ(Stored(), "s_a: string zero, string two");

    // The empty row is still above it, so two is in row 3 although it is the second variable.
    bench.DoubleClick(cell(3, 2));
    Type("second{return}");
    EXPECT_EQ(Stored(), "s_a: string zero, string second");
    bench.Click(cell(1, 1));
    // Two letters in the opened list are enough to choose long.
    Type("{end}{f4}lo");
    Save("types");
    Type("{return}{tab}");
    EXPECT_EQ(Stored(), "s_a: long zero, string second");

    gsSetCurrentCell(Grid(), { 1, 2 });
    bench.AnswerMenu(CommandId::DeleteRow);
    // Opened by key, the menu has no place under the mouse and acts on the current cell, in row 1.
    bench.Key(VK_F10, Bench::shift);
    EXPECT_EQ(Stored(), "s_a: string second");
}

}
