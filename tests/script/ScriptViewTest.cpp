/*
 * Exercises the script view as a developer uses it: typing, switching between scripts, undo,
 * saving, menus, pasting and the status line. Typed text stays in the editor until the script is
 * left or saved, and only then does it reach the runtime. A script with a mistake holds the view
 * and refuses a save, and many tests check how that works together with other views, deleted
 * controls and the history. Typing and drawing share one history, so an undo can lead to another
 * script. Answers to dialogs, messages and menus are prepared before the action that brings them
 * up.
 */
#include "platform/dialogs/FileDialog.h"
#include "platform/editor/SearchDialog.h"
#include "platform/system/frame/PainterMessages.h"
#include "platform/windows/desktop/Front.h"
#include "surface/opening/PaintedObject.h"
#include "surface/saving/Saving.h"
#include "tests/script/ScriptBench.h"

#include <fstream>

namespace {

using ScriptViewTest = ScriptBench;

TEST_F(ScriptViewTest, DoubleClickOpensTheScriptAndWhatIsTypedStays)
{
    bench.DoubleClick(OnScreen({ 110, 110 }));
    bench.Type("Beep(1)");
    // Nothing is stored while the script is still open. Opening another one stores it, with its
    // first and last line.
    EXPECT_EQ(Stored(button, "clicked"), "");
    Open(button, "getfocus");
    EXPECT_EQ(Text().GetText(), "");
    EXPECT_EQ(Stored(button, "clicked"), "event clicked;Beep(1)\r\nend event\r\n");
    Open(button);
    EXPECT_EQ(Text().GetText(), "Beep(1)");
}

TEST_F(ScriptViewTest, WhoComesBackToAScriptIsWhereHeWas)
{
    Open(button);
    Type("a = 1{return}b = 2{return}c = 3");
    // The first line takes seven characters with its line end, so 9 lies in the second line, two
    // characters in. The other script must open at its own start, not there.
    Text().SetSelection({ 9, 9 });
    Open(button, "getfocus");
    EXPECT_EQ(Text().GetCaretLine().line, 0u);
    Open(button);
    EXPECT_EQ(Text().GetSelection(), (TextRange { 9, 9 }));
}

TEST_F(ScriptViewTest, UndoAndRedoSelectWhatWasSelected)
{
    constexpr std::string_view written = "a = 1\r\nb = 2\r\nc = 3";
    struct Case {
        TextRange selected;
        char const* keys; // none: it becomes a comment
        char const* changed;
        TextRange selectedThen;
    };
    // The first selection reaches into two lines. Both get "//", so its end goes from 12 to 16.
    // The second takes away "1", the line end and "b = ", and the caret stands behind the x at 5.
    // The last two remove the same letter, but undo must put the caret back to 7 after {delete}
    // and to 8 after {back}.
    constexpr Case cases[] = {
        { { 0, 12 }, nullptr, "//a = 1\r\n//b = 2\r\nc = 3", { 0, 16 } },
        { { 4, 11 }, "x", "a = x2\r\nc = 3", { 5, 5 } },
        { { 7, 7 }, "{delete}", "a = 1\r\n = 2\r\nc = 3", { 7, 7 } },
        { { 8, 8 }, "{back}", "a = 1\r\n = 2\r\nc = 3", { 7, 7 } },
    };
    Open(button);
    for (auto const& [selected, keys, changed, selectedThen] : cases) {
        Text().Replace({ 0, Text().GetText().size() }, written);
        Text().SetSelection(selected);
        if (keys)
            Type(keys);
        else
            Choose(CommandId::ScriptComment);
        // The second pass checks what the redo at the end of the first one has brought back.
        for (int times = 0; times < 2; ++times) {
            EXPECT_EQ(Text().GetText(), changed);
            EXPECT_EQ(Text().GetSelection(), selectedThen) << changed;
            Choose(CommandId::EditUndo);
            EXPECT_EQ(Text().GetText(), written);
            EXPECT_EQ(Text().GetSelection(), selected) << changed;
            Choose(CommandId::EditRedo);
        }
    }
}

TEST_F(ScriptViewTest, UndoTakesBackTypingAndDrawingInOneHistory)
{
    Open(button);
    bench.Type("a = 1");
    bench.Key(VK_RETURN);
    bench.Type("b");
    Open(button, "getfocus");
    bench.Type("c = 3");
    ShowLayout();
    auto& second = Place(SystemType::CommandButton, { 100, 200 });
    Open(second);
    bench.Type("d");

    auto& undo = painter->undo;
    std::vector<std::string> texts;
    auto const note = [&] { texts.push_back(Text().GetText()); };
    note();
    while (undo.CanUndo()) {
        Choose(CommandId::EditUndo);
        note();
    }
    // Seven undos follow the first note: the d, the second button, c = 3, the b, the line end, a =
    // 1 and the first button. Texts repeat where a step concerns a control, or where the script it
    // leads to is empty.
    EXPECT_EQ(texts, (std::vector<std::string> { "d", "", "", "", "a = 1\r\n", "a = 1", "", "" }));
    texts.clear();
    while (undo.CanRedo()) {
        Choose(CommandId::EditRedo);
        note();
    }
    EXPECT_EQ(
        texts, (std::vector<std::string> { "", "a = 1", "a = 1\r\n", "a = 1\r\nb", "c = 3", "c = 3", "d" }));
}

// The view stays on a wrong script, which stands below with its reason.
TEST_F(ScriptViewTest, AWrongScriptIsNotLeft)
{
    Open(button);
    bench.Type("a = 1");
    bench.Key(VK_RETURN);
    bench.Type("/* b");
    Open(button, "getfocus");
    EXPECT_EQ(Text().GetText(), "a = 1\r\n/* b");
    // The caret is led to the second line, where the comment begins that is never closed.
    EXPECT_EQ(Text().GetCaretLine().line, 1u);
    EXPECT_EQ(Stored(button, "clicked"), "");

    ShowLayout(); // without a word
    EXPECT_TRUE(IsWindowVisible(record.surfaceWindow));
    // The refused save brings the script forward, so the layout is no longer visible afterwards.
    EXPECT_FALSE(KVWS_GroupSave(record, SaveUnder::sameName, SaveFor::preview));
    EXPECT_FALSE(IsWindowVisible(record.surfaceWindow));
    EXPECT_FALSE(painter->services.GetService<LayoutManager>()->ApplyLayout("WSL{0 }"));

    bench.AnswerMessage(TextId::DiscardScript, IDNO);
    EXPECT_FALSE(View().QueryCloseView());
    Text().SetSelection({ 7, 9 });
    bench.Key(VK_DELETE);
    EXPECT_TRUE(KVWS_GroupSave(record, SaveUnder::sameName, SaveFor::preview));
    EXPECT_EQ(Stored(button, "clicked"), "event clicked;a = 1\r\n b\r\nend event\r\n");
}

TEST_F(ScriptViewTest, AWrongScriptGetsNothingThatIsTypedForAnotherOne)
{
    Place(SystemType::CommandButton, { 100, 200 });
    // Two ways to ask for another script, by the mouse in the layout and by a command. Both are
    // refused while this one is wrong.
    std::function<void()> const requests[] = {
        [&] {
            ShowLayout();
            bench.DoubleClick(OnScreen({ 110, 210 }));
        },
        [&] { Choose(CommandId::NewFunction); },
    };
    Open(button);
    Type("/*{control A}{control C}{end}");
    for (auto const& askForOther : requests) {
        askForOther();
        Type("Beep(1){return}{return}Beep(2){control V}{return}");
        EXPECT_EQ(Text().GetText(), "/*");
    }
    bench.Advance(1000);
    Type("{return}*/");
    EXPECT_EQ(Text().GetText(), "/**/") << "nobody types on, and is led to the mistake";
}

TEST_F(ScriptViewTest, AWrongScriptIsMendedByWhoeverLooksAtIt)
{
    Place(SystemType::CommandButton, { 100, 200 });
    Open(button);
    Type("Beep(1) (");
    ShowLayout();
    bench.DoubleClick(OnScreen({ 110, 210 }));
    Type("x{back}{back}"); // still for the other one
    EXPECT_EQ(Text().GetText(), "Beep(1) (");
    bench.Advance(1000);
    // Of the three keys only two delete, and they take away the "(" and the space before it.
    Type("{back}{back}{back}"); // the first one leads there
    EXPECT_EQ(Text().GetText(), "Beep(1)");
}

TEST_F(ScriptViewTest, UndoLeavesATextThatItDoesNotKnow)
{
    Open(button, "getfocus");
    bench.Type("a");
    Open(button);
    bench.Type("b");
    // SetText changes the text behind the back of the history. The undo must then leave the text
    // alone and not apply a step made for another one.
    Text().SetText("/*"); // not in the history
    Text().SetModified(true);
    Choose(CommandId::EditUndo);
    EXPECT_EQ(Text().GetText(), "/*");
}

// Its text waits until it is opened again, and nothing is saved before it is right.
TEST_F(ScriptViewTest, UndoPassesAWrongScript)
{
    Open(button);
    bench.Type("/*");
    ShowLayout();
    bench.Click(OnScreen({ 110, 110 }));
    bench.Key(VK_DELETE);
    // This is possible although the button's script is wrong, because the button has just been
    // deleted.
    Open(*record.mainObject);
    Choose(CommandId::EditUndo); // the button is back
    Open(*record.mainObject);
    bench.Type("a");
    Open(button);
    bench.Key(VK_END);
    bench.Type("*/");
    Choose(CommandId::EditUndo);
    EXPECT_EQ(Text().GetText(), "/*");
    Choose(CommandId::EditUndo);
    EXPECT_EQ(Text().GetText(), "") << View().GetTitle();
    // The text left behind still counts: the save is refused and the view returns to it. Only when
    // the next undo has removed it can the object be saved.
    EXPECT_FALSE(KVWS_GroupSave(record, SaveUnder::sameName, SaveFor::preview));
    EXPECT_EQ(Text().GetText(), "/*");
    Choose(CommandId::EditUndo);
    EXPECT_TRUE(KVWS_GroupSave(record, SaveUnder::sameName, SaveFor::preview));
}

TEST_F(ScriptViewTest, ADeletedControlComesBackWithWhatWasTyped)
{
    Open(button);
    bench.Type("/* not yet right");
    ShowLayout();
    bench.Click(OnScreen({ 110, 110 }));
    bench.Key(VK_DELETE);
    // With the control gone its unfinished text is gone from the editor. The first undo brings
    // back both, and the second takes back the typing.
    EXPECT_EQ(Text().GetText(), "");
    Choose(CommandId::EditUndo);
    EXPECT_EQ(Text().GetText(), "/* not yet right");
    Choose(CommandId::EditUndo);
    EXPECT_EQ(Text().GetText(), "");
}

TEST_F(ScriptViewTest, AnEmptyScriptIsNone)
{
    Open(button);
    bench.Type("a");
    Open(button, "getfocus");
    Open(button, "clicked");
    bench.Key(VK_BACK);
    // Only a line end is left in the editor, which counts as an empty script, so none is stored.
    bench.Key(VK_RETURN);
    Open(button, "getfocus");
    EXPECT_EQ(Stored(button, "clicked"), "");
    EXPECT_FALSE(vmClassHasScripts(bench.runtime, button.GetClassRef()));
    Choose(CommandId::EditUndo); // of the line end, which was not kept
    Choose(CommandId::EditUndo);
    EXPECT_EQ(Text().GetText(), "a");
}

TEST_F(ScriptViewTest, AnEmptiedScriptComesBackToItsPlace)
{
    for (char const* const event : { "clicked", "getfocus", "losefocus" }) {
        Open(button, event);
        bench.Type("a");
    }
    Open(button, "clicked");
    // Compared as a whole at the end, so the script has to return just as it was listed, not
    // merely be there again.
    auto const before = vmGetOwnScripts(bench.runtime, button.GetClassRef());
    bench.Key(VK_BACK);
    ASSERT_TRUE(KVWS_GroupSave(record, SaveUnder::sameName, SaveFor::preview));
    ASSERT_EQ(vmGetOwnScripts(bench.runtime, button.GetClassRef()).size(), 2);
    Choose(CommandId::EditUndo);
    ASSERT_TRUE(KVWS_GroupSave(record, SaveUnder::sameName, SaveFor::preview));
    EXPECT_EQ(vmGetOwnScripts(bench.runtime, button.GetClassRef()), before);
}

TEST_F(ScriptViewTest, StatementsArePastedAndFilledIn)
{
    Open(button);
    Choose(CommandId::TemplateIfThen);
    // The template leaves its first marker selected, so typing replaces it. NextMarker then goes
    // on to the action.
    bench.Type("true");
    Choose(CommandId::NextMarker);
    bench.Type("Beep(1)");
    EXPECT_EQ(Text().GetText(), "if true then\r\n\tBeep(1)\r\nend if\r\n");
    // Nothing has been stored yet, so reverting gives an empty text. It is a step of the history
    // like any other.
    Choose(CommandId::ScriptRevert);
    EXPECT_EQ(Text().GetText(), "");
    EXPECT_FALSE(Text().IsModified());
    Choose(CommandId::EditUndo);
    EXPECT_EQ(Text().GetText(), "if true then\r\n\tBeep(1)\r\nend if\r\n");
    // The tab before the caret is carried over to the lines that follow, so the action gets two
    // tabs: this one and its own.
    Text().SetText("\t");
    Text().SetSelection({ 1, 1 });
    Choose(CommandId::TemplateIfThen);
    EXPECT_EQ(Text().GetText(), "\tif /*condition*/ then\r\n\t\t/*action*/\r\n\tend if\r\n");
}

TEST_F(ScriptViewTest, FilesArePasted)
{
    auto const paste = [&](std::string_view content, std::string_view keys = "{return}") {
        auto const file = library.folder / "a.scr";
        // Binary, so that the line ends and bytes reach the file as they are written here. The
        // stream is closed at the end of the statement, before the dialog reads the name.
        std::ofstream(file, std::ios::binary) << content;
        bench.AnswerDialog(openFileDialog, [&](Window) { bench.Type(file.string()), Work(bench, keys); });
        Choose(CommandId::PasteFromFile);
    };
    Open(button);
    bench.Type("xy");
    Text().SetSelection({ 0, 1 });
    // The literal is split because the "e" after \x9F would be read as one more hexadecimal digit.
    // The file is UTF-8: the arrow has no place in the code page and becomes "?", while the other
    // two letters become one byte each. The y is what was not selected.
    paste("// \xE2\x86\x92 gr\xC3\xB6\xC3\x9F"
          "er");
    EXPECT_EQ(Text().GetText(),
        "// ? gr\xF6\xDF"
        "ery");
    bench.Run();
    EXPECT_NE(bench.mainWindow.GetStatusLine().GetText().find("code page"), std::string::npos);
    Choose(CommandId::EditUndo);
    Text().SetSelection({ 0, 1 });
    paste("a = 1\ns = 'f\xC3\xBCr'\r\n");
    // The first line of the file ends with a bare \n, which comes in as \r\n.
    EXPECT_EQ(Text().GetText(), "a = 1\r\ns = 'f\xFCr'\r\ny");
    bench.AnswerMessage({}, IDOK);
    // The length is given because the content begins with a zero byte, which would otherwise end
    // it. The file is refused with a message, and {escape} then leaves the dialog that is still
    // open.
    paste({ "\0\1", 2 }, "{return}{escape}"); // another could be chosen
    // This takes back the paste before, as the refused file has left no step.
    Choose(CommandId::EditUndo);
    EXPECT_EQ(Text().GetText(), "xy");
}

TEST_F(ScriptViewTest, ACommandThatFindsNothingSaysSo)
{
    Open(button);
    // The caret stands at the end, so the marker at the start does not follow it.
    Type("/*first*/ = xyz");
    for (auto const& [command, answer] : { std::pair { CommandId::NextMarker, "No marker follows." },
             std::pair { CommandId::ActivateRevoRarade, "There is nothing to offer here." } }) {
        Choose(command);
        EXPECT_EQ(bench.mainWindow.GetStatusLine().GetText(), answer);
    }
}

// Hosts that show a script view by themselves speak to its window.
TEST_F(ScriptViewTest, HostsAskTheWindow)
{
    Open(button);
    bench.Type("a");
    Window const view = View().GetViewWindow();
    // The window fills the vector behind the pointer and returns the number of commands, which has
    // to agree with its size.
    auto const list = [&](int which) {
        std::vector<int> commands;
        auto const count = SendMessage(view, PainterMessage::GetCommandList, which, &commands);
        EXPECT_EQ(count, std::ssize(commands));
        return commands;
    };
    EXPECT_EQ(list(CommandList::ToolBar).front(), CommandId::EditUndoText);
    EXPECT_EQ(list(CommandList::ToolBar).back(), CommandId::Return);
    EXPECT_EQ(list(CommandList::Return), std::vector<int> { CommandId::ReturnToWindow });
    EXPECT_EQ(SendMessage(view, PainterMessage::GetCommandList, CommandList::StandardCommand,
                  CommandId::EditUndoText),
        CommandId::EditUndo);
    SendMessage(view, WM_COMMAND, CommandId::EditUndoText);
    bench.Run();
    EXPECT_EQ(Text().GetText(), "");
    bench.Type("a");
    // Here 0 means that the view may close, although Windows itself takes 0 as a refusal of this
    // message.
    auto const closes = [&](int answer) {
        bench.AnswerMessage(TextId::SaveScriptChanges, answer);
        return SendMessage(view, WM_QUERYENDSESSION) == 0;
    };
    // Cancel keeps both the view and the text. Yes stores the text, and No goes back to what was
    // stored last, so the c is lost.
    EXPECT_FALSE(closes(IDCANCEL));
    bench.Type("b");
    EXPECT_TRUE(closes(IDYES));
    EXPECT_EQ(Text().GetText(), "ab");
    bench.Type("c");
    EXPECT_TRUE(closes(IDNO));
    EXPECT_EQ(Text().GetText(), "ab");
    EXPECT_EQ(Stored(button, "clicked").find("abc"), std::string::npos);
    // Nothing has changed since, so no answer is prepared and none is needed.
    EXPECT_EQ(SendMessage(view, WM_QUERYENDSESSION), 0);
    EXPECT_EQ(SendMessage(view, PainterMessage::ScriptMayAct), 1);
    bench.Type(" = /*");
    bench.AnswerMessage(TextId::DiscardScript, IDNO);
    SendMessage(view, WM_COMMAND, CommandId::ReturnToWindow);
    bench.Run();
    EXPECT_TRUE(IsWindow(view));
}

TEST_F(ScriptViewTest, MouseAndKeysOpenItsMenu)
{
    Open(button);
    bench.Type("a");
    bench.AnswerMenu(CommandId::EditSelectAll);
    bench.RightClick(GetWindowRect(Text().GetWindow()).Centre());
    // Cutting empties the text only if the selection made by the first menu outlasts this second
    // right click.
    bench.AnswerMenu(CommandId::EditCutText);
    bench.RightClick(GetWindowRect(Text().GetWindow()).TopLeft() + Point { 46, 8 });
    EXPECT_EQ(Text().GetText(), "");
    bench.Type("b");
    bench.AnswerMenu(CommandId::EditSelectAll);
    // Shift+F10 is the usual key in Windows for the context menu, so no mouse is needed.
    bench.Key(VK_F10, Bench::shift);
    EXPECT_TRUE(Text().HasSelection());
}

}

TEST_F(ScriptViewTest, AWrongScriptDoesNotKeepAnotherObjectAway)
{
    Open(button);
    bench.Type("if then");
    // Opening another script would be refused here, but a new object takes the place of this one
    // together with its wrong script.
    EXPECT_TRUE(OpenPaintedObject(record, { .action = PainterOpenRequest::create }));
    EXPECT_FALSE(record.HasUnsaved());
}

TEST_F(ScriptViewTest, WhatWasTypedBeforeTheFirstSaveCanBeUndone)
{
    Open(button, "clicked");
    Text().Replace({}, "Beep(1)");
    // The first save gives the object its name. The steps made before it must still work, and must
    // reach the saved object: after the last undo, a save leaves no script for the event.
    ASSERT_TRUE(SaveObject(record, { "w_first", library.path, "" }));
    Choose(CommandId::EditUndo);
    Choose(CommandId::EditRedo);
    EXPECT_EQ(Text().GetText(), "Beep(1)");
    Choose(CommandId::EditUndo);
    EXPECT_TRUE(KVWS_GroupSave(record, SaveUnder::sameName, SaveFor::preview));
    EXPECT_EQ(Stored(button, "clicked"), "");
}

// It is seen why, and where: painter and pane come forward, and the caret stays in its line.
TEST_F(ScriptViewTest, ARefusedSaveTellsThePlace)
{
    Open(button, "clicked");
    Type("if {return}{return}beep(1)");
    // The second painter takes the front, so it can be seen that the refused save brings the first
    // one back.
    auto const other = std::make_shared<TestPainter>(bench.environment);
    PainterFrameBase::Open(other);
    ASSERT_TRUE(
        OpenPaintedObject(other->record, { .library = library.path, .action = PainterOpenRequest::create }));
    bench.Run();
    EXPECT_FALSE(sysIsFrameActive(bench.environment, record.frameWindow));
    SendMessage(bench.environment.mainWindow, WM_COMMAND, CommandId::FileSaveAll); // no name is asked for
    bench.Run();
    EXPECT_TRUE(sysIsFrameActive(bench.environment, record.frameWindow));
    EXPECT_EQ(GetFocus(), Text().GetWindow());
    // The caret stays in the third line, where the typing ended, while the message names the first
    // line as the place of the mistake.
    EXPECT_EQ(Text().GetCaretLine().line, 2u);
    auto const told = bench.mainWindow.GetStatusLine().GetText();
    EXPECT_TRUE(told.starts_with("Not saved. clicked, line 1: ")) << told;
    SendMessage(other->record.frameWindow, WM_CLOSE, true);
}

// The old text goes on working, and nothing that was typed is lost.
TEST_F(ScriptViewTest, AWrongScriptIsKeptAsRemarksWhenNobodyCanMendIt)
{
    Open(button, "clicked");
    Type("beep(1)");
    // Stores the right first line, so there is an old text to keep when the rest goes wrong.
    ASSERT_TRUE(AskViewsToSave(record));
    Type("{return}if a then &");
    bench.EndDesktop();
    // The stored line stays as code, and the whole text of the editor follows as remarks. This is
    // why beep(1) is there twice.
    EXPECT_EQ(
        Stored(button, "clicked"), "event clicked;beep(1)\r\n//beep(1)\r\n//if a then &\r\nend event\r\n");
    ASSERT_TRUE(SaveObject(record, { "w_a", library.path, "" }));
    // Loading after a restart shows that the source with the remarks is still a right one.
    library.Restart();
    EXPECT_TRUE(library.Load("w_a"));
}

// It can have come so from elsewhere.
TEST_F(ScriptViewTest, AWrongScriptIsKeptBelowAStoredOneThatIsWrong)
{
    auto const object = button.GetClassRef();
    auto const event = FindEvent(bench.runtime, object, "clicked");
    // Set directly in the runtime, as the editor would not store a wrong script.
    vmSetScriptSource(bench.runtime, object, event, "event clicked;if\r\nend event\r\n");
    Open(button, "clicked");
    Text().Replace({ 2, 2 }, "\r\nx = (");
    bench.EndDesktop();
    EXPECT_EQ(Stored(button, "clicked"), "event clicked;if\r\n//if\r\n//x = (\r\nend event\r\n");
}

// A shape has none, and begins with a new one.
TEST_F(ScriptViewTest, EveryObjectHasAnEventToBeginWith)
{
    for (auto const type :
        { SystemType::ListView, SystemType::HProgressBar, SystemType::CommandButton, SystemType::TreeView }) {
        ShowLayout();
        Open(Place(type, { 300, 300 }));
        bench.Run();
        EXPECT_TRUE(IsWindowEnabled(Text().GetWindow()));
        Text().SetText("");
        bench.Type("x");
        EXPECT_EQ(Text().GetText(), "x") << type;
        // Emptied again, so that nothing typed here stands in the way of the next object.
        Text().Replace({ 0, 1 }, "");
    }
    ShowLayout();
    Open(Place(SystemType::Line, { 300, 300 }));
    // The keys go to the fields of a new event, as there is none to show. Its name then appears in
    // the title.
    Type("{tab}ue_go{return}");
    EXPECT_TRUE(View().GetTitle().starts_with("Script - ue_go for ln_1")) << View().GetTitle();
}

// What a new function needs does not stay in the way of other scripts.
TEST_F(ScriptViewTest, ThePrototypeGoesWithTheNewFunction)
{
    auto const isShown = [&] { return IsWindowVisible(View().Desk().prototype->GetHandle()); };
    Open(button);
    EXPECT_FALSE(isShown());
    Choose(CommandId::NewFunction);
    Type("{tab}{tab}of_go{return}");
    EXPECT_TRUE(isShown());
    Open(button);
    EXPECT_FALSE(isShown());
    // Now the prototype is asked for by its own command, so leaving the new function must not hide
    // it.
    Choose(CommandId::ShowPrototype);
    Choose(CommandId::NewFunction);
    Open(button);
    EXPECT_TRUE(isShown()) << "the developer wants it";
}

// It is the same before and after the list was open.
TEST_F(ScriptViewTest, FunctionsStandOutWhenThereAreSome)
{
    Choose(CommandId::NewFunction);
    Window const bar = FindWindowOfClass(View().GetViewWindow(), "KVScriptBar");
    Rect const field = GetWindowRect(GetWindow(bar, GW_CHILD));
    // Counts the pixels in the left half of the field that differ from the window colour, four
    // pixels in from the border. The focus goes to the text first, so that a focused field does
    // not add to the count.
    auto const countInk = [&] {
        SetFocus(Text().GetWindow());
        bench.Run();
        int ink = 0;
        for (int y = field.top + 4; y < field.bottom - 4; ++y)
            for (int x = field.left + 4; x < field.Centre().x; ++x)
                ink += bench.Pixel({ x, y }) != GetSysColor(COLOR_WINDOW);
        return ink;
    };
    int const without = countInk();
    Choose(CommandId::FocusPrototype);
    Type("{tab}{tab}of_go{return}");
    int const with = countInk();
    EXPECT_GT(with, without);
    Choose(CommandId::NewFunction);
    EXPECT_EQ(countInk(), with) << "another one begins";
    Choose(CommandId::DropControlList);
    Type("{escape}");
    EXPECT_EQ(countInk(), with) << "the list was open";
}

// The status line tells of the caret as long as somebody writes.
TEST_F(ScriptViewTest, TheStatusLineFollowsTheKeyboard)
{
    Open(button);
    bench.Type("x = 1");
    auto const& status = bench.mainWindow.GetStatusLine();
    // Five characters are typed, so the caret stands before column 6: both numbers count from 1.
    EXPECT_EQ(status.GetText(), "Line 1, column 6");
    bench.Type(" +");
    Choose(CommandId::ScriptCompile);
    EXPECT_EQ(status.GetText(), "clicked, line 1: Here stands no value.");
    // Takes back the " +", so that no mistake holds the view when the focus goes to the layout.
    Choose(CommandId::EditUndo);
    ShowLayout();
    SetFocus(painter->services.GetService<LayoutManager>()->ShowView(ViewCode::layout)->GetViewWindow());
    bench.Run();
    EXPECT_EQ(status.GetText(), "Ready");
}

// Also from the layout: the dialog would lie over that.
TEST_F(ScriptViewTest, WhatIsFoundIsSeen)
{
    Open(button);
    bench.Type("Beep(1)");
    ShowLayout();
    bench.AnswerDialog(findDialog, [&](Window dialog) {
        // Checked while the dialog is open: the script view must have come forward before it, not
        // after.
        EXPECT_FALSE(IsWindowVisible(record.surfaceWindow));
        SendMessage(dialog, WM_COMMAND, IDCANCEL);
    });
    Choose(CommandId::ScriptFind);
}

TEST_F(ScriptViewTest, MessagesThatOpenDoNotCoverTheMistake)
{
    Open(button);
    // A hundred line ends put the mistake far below the first page. The messages then take room
    // from the editor, and the end of the text has to stay above its lower edge.
    Text().Insert(std::string(100, '\n') + "a =");
    Choose(CommandId::ScriptCompile);
    EXPECT_LT(Text().GetCaretRect(Text().GetText().size()).bottom, GetWindowRect(Text().GetWindow()).bottom);
}

TEST_F(ScriptViewTest, ALongEventIsReadWhole)
{
    Open(Place(SystemType::Gridsheet, { 10, 10 }), "itemchanged");
    Window const bar = FindWindowOfClass(View().GetViewWindow(), "KVScriptBar");
    // The bar's first child is the list of objects, and the events stand next to it.
    Window const events = GetWindow(GetWindow(bar, GW_CHILD), GW_HWNDNEXT);
    Rect const field = GetWindowRect(events);
    bench.Move(field.Centre());
    // The mouse has to rest on the field for a while before the tip with the whole name appears.
    bench.Advance(500);
    EXPECT_TRUE(IsWindowVisible(FindWindow("KorvaneToolTip"))) << GetWindowText(events);
    SendMessage(events, CB_SHOWDROPDOWN, true);
    Rect dropped;
    SendMessage(events, CB_GETDROPPEDCONTROLRECT, {}, &dropped);
    // The dropped list must be wider than its field, which is too narrow for the long names.
    EXPECT_GT(dropped.Width(), field.Width());
}
