/*
 * Checks that input which is unfinished or wrong is neither lost nor stored, whatever happens
 * next. The fixture saves a window w_a with one function of_a, beside an application for the
 * global declarations, so each test begins with nothing unsaved. A test then types something that
 * cannot be stored yet, such as a field of a prototype, a script, a structure or a property, and
 * closes, saves, cuts, undoes or lets others change the library. Afterwards the text must still be
 * there, and a save must be refused and lead to it. Global variables get tests of their own, since
 * they belong to the application, which other painters and programs change as well.
 */
#include "platform/catalogue/PropertyWords.h"
#include "platform/development/ViewCodes.h"
#include "platform/runtime/PainterClaims.h"
#include "platform/system/frame/PainterMessages.h"
#include "platform/system/libraries/LibraryDialogResources.h"
#include "platform/windows/ListView.h"
#include "platform/windows/MessageLoop.h"
#include "surface/saving/Saving.h"
#include "symbols/ScriptChanges.h"
#include "symbols/StructureChanges.h"
#include "tests/painters/PaintedMenu.h"
#include "tests/script/ScriptBench.h"

namespace {

// Everything that can be half typed, with every way out: a question comes each time, and nothing is lost.
class HalfTyped : public ScriptBench {
protected:
    HalfTyped()
    {
        auto& runtime = bench.runtime;
        auto const entry = vmCreateClassEntry(runtime, library.path, "app", SystemType::Application);
        bench.environment.applicationObject
            = vmCreateDerivedClass(runtime, entry, "app", vmFindSystemClass(runtime, "application"));
        EXPECT_TRUE(vmSaveObject(runtime, entry, {}, {}));
        Open(button);
        Choose(CommandId::NewFunction);
        Type("{tab}long{tab}of_a{return}");
        EXPECT_TRUE(Save());
        EXPECT_FALSE(record.HasUnsaved());
    }
    // Gives false when something half typed stands in the way, so the tests also use it to ask
    // whether a mistake is still waiting.
    bool Save() { return SaveObject(record, { "w_a", library.path, {} }); }
    std::string StatusText() { return bench.mainWindow.GetStatusLine().GetText(); }

    void TypeScript(int command, std::string_view keys)
    {
        Choose(command);
        // A command need not leave the focus in the editor: NewEvent, for one, goes to the
        // prototype, and the keys would end up in its fields.
        SetFocus(Text().GetWindow());
        Type(keys);
    }
    void CutAndPaste(char const* code) // the first of a list
    {
        auto& panes = *painter->services.GetService<LayoutManager>();
        // The list has to be the first child window of the pane, as that is what GW_CHILD gives.
        ListView const list(GetWindow(panes.ShowView(code)->GetViewWindow(), GW_CHILD));
        SetFocus(GetParent(list)); // as a click on its tab does
        bench.Run();
        list.SetState(0, LVIS_SELECTED, LVIS_SELECTED);
        Choose(CommandId::EditCut);
        // Holds only if the list had a single entry, which is of_a or the one structure that the
        // test has made.
        EXPECT_EQ(list.Count(), 0);
        Choose(CommandId::EditPaste);
    }
    void GoToMistake() // which is shown, but gets nothing that is typed on
    {
        // The first Enter may still count as typed on after the save. When 1000 has passed without
        // a key, the second one leads to the mistake.
        Type("{return}");
        bench.Advance(1000);
        Type("{return}");
    }
    void TypeField(std::string_view keys)
    {
        // For a function the return type is the second field and the name the third, so "{tab}lng"
        // writes a wrong type and "{tab}{tab}of_b" a new name.
        Choose(CommandId::FocusPrototype);
        Type(keys);
    }
};

TEST_F(HalfTyped, IsAskedAboutOnEveryWayOut)
{
    struct {
        char const* what;
        std::function<void()> type;
    } const typed[] = {
        { "property",
            [&] {
                ShowLayout();
                // The value serves to find the field again by what it shows. It is saved at once,
                // so that the "x" typed later is the only unsaved change.
                button.SetPropertyText(Property::Text, "Old");
                EXPECT_TRUE(Save());
                Choose(CommandId::ShowProperties);
                // Goes from field to field until the one with "Old" has the focus. The limit ends
                // the loop if no field shows it.
                for (int tries = 0; GetWindowText(GetFocus()) != "Old" && tries < 100; ++tries)
                    bench.Key(VK_TAB);
                Type("x");
            } },
        { "script", [&] { TypeScript(CommandId::NewEvent, "/* a"); } },
        { "shared variables", [&] { TypeScript(CommandId::GoToSharedVariables, "lng a"); } },
        { "global variables", [&] { TypeScript(CommandId::GoToGlobalVariables, "lng a"); } },
        { "global functions", [&] { TypeScript(CommandId::GoToGlobalExternals, "subrotine a"); } },
        { "return type", [&] { TypeField("{tab}lng"); } },
        { "structure",
            [&] {
                Choose(CommandId::StructureNew);
                // "if" is a word of the language and cannot name a structure.
                Type("if{return}string");
            } },
    };
    struct {
        char const* name;
        std::function<void()> leave;
    } const ways[] = {
        { "close", [&] { SendMessage(record.frameWindow, WM_CLOSE); } },
        { "exit", [&] { SendMessage(bench.environment.mainWindow, WM_CLOSE); } },
        { "logout",
            [&] {
                // The answer comes through the callback. The question gets a Cancel, so the
                // session must not end.
                InputEnd([](bool mayEnd) { EXPECT_FALSE(mayEnd); });
                bench.Advance(1000);
            } },
        { "new", [&] { Choose(CommandId::FileNew); } },
        { "open", [&] { Choose(CommandId::FileOpen); } },
    };
    // Each thing is typed once and then left in all five ways, so every way after the first also
    // shows that the Cancel before it has kept the input. Seven things make 35 questions.
    for (auto const& each : typed) {
        each.type();
        for (auto const& way : ways) {
            SCOPED_TRACE(std::string(each.what) + ", " + way.name);
            bench.shown.clear();
            bench.AnswerMessage(TextId::SaveChanges, IDCANCEL);
            way.leave();
            bench.Run();
            // One question, no more and no less: none would mean that the input is dropped
            // silently, and two that it is asked about twice.
            EXPECT_EQ(bench.shown.size(), 1u);
            // This has to end the test, as the ways that follow would send their messages to a
            // window that is gone.
            ASSERT_TRUE(IsWindow(record.frameWindow) && record.HasUnsaved());
        }
        // The things typed take different numbers of steps, so undo goes on until a save succeeds.
        // The limit of 20 keeps a mistake that will not go away from holding the loop forever.
        Choose(CommandId::EditUndo);
        for (int step = 0; step < 20 && !Save(); ++step)
            Choose(CommandId::EditUndo);
        EXPECT_TRUE(Save()) << each.what;
    }
}

TEST_F(HalfTyped, ASaveLeadsToTheWrongField)
{
    TypeField("{tab}lng");
    Choose(CommandId::FileSave);
    EXPECT_EQ(StatusText(), "Return type is not defined.");
    EXPECT_EQ(GetWindowText(GetFocus()), "lng");
}

// The developer writes on in the script that he has saved amid his typing.
TEST_F(HalfTyped, ASaveGivesAWrongFieldNothingThatIsTypedElsewhere)
{
    TypeField("{tab}lng");
    TypeScript(CommandId::FocusScript, "//");
    Choose(CommandId::FileSave);
    // If the save had moved the focus, "int" would replace "lng" in the return type. That is a
    // valid type, and the mistake would vanish without the developer having seen it.
    Type("int");
    EXPECT_EQ(StatusText(), "Return type is not defined.");
    GoToMistake();
    EXPECT_EQ(GetWindowText(GetFocus()), "lng");
}

TEST_F(HalfTyped, ASaveGivesAWrongStructureNothingThatIsTypedElsewhere)
{
    Choose(CommandId::StructureNew);
    Type("s_a{return}lng{tab}a");
    TypeScript(CommandId::FocusScript, "//");
    Choose(CommandId::FileSave);
    Type("int");
    auto const* const view = painter->services.GetService<StructureWriter>();
    // Still "lng": the "int" has not gone into the structure, although the save was refused
    // because of it.
    EXPECT_EQ(view->Shown()->Definition().variables.front().type, "lng");
    GoToMistake();
    // The wrong type is ready to be written over, so "long" replaces it and does not join it to
    // "lnglong". The save that was refused before then succeeds.
    Type("long{return}");
    EXPECT_TRUE(Save());
}

TEST_F(HalfTyped, AWrongFieldGetsNothingThatIsTypedForAnotherScript)
{
    TypeField("{tab}lng");
    Open(button);
    Type("Beep(1)");
    // The wrong field keeps the button's script from taking the keys. They must not land in the
    // script that is shown, either, nor in the field, which still holds "lng" below.
    EXPECT_EQ(Text().GetText(), "");
    GoToMistake();
    EXPECT_EQ(GetWindowText(GetFocus()), "lng");
}

// The developer is busy elsewhere, and takes that back.
TEST_F(HalfTyped, AFieldInAHiddenPaneStaysWhenAnotherStepIsUndone)
{
    TypeField("{tab}lng");
    ShowLayout();
    bench.Click(OnScreen({ 110, 110 }));
    bench.Key(VK_DELETE);
    // Takes back the deletion, which is the latest step, and leaves the typing in the field alone.
    // So the button is there again, and a save is still refused.
    Choose(CommandId::EditUndo);
    EXPECT_TRUE(record.controlList.Find(button.GetClassRef()));
    EXPECT_FALSE(Save());
    GoToMistake();
    EXPECT_EQ(GetWindowText(GetFocus()), "lng");
}

TEST_F(HalfTyped, AWrongScriptGoesAlongWithItsControl)
{
    Open(button, "clicked");
    bench.Type("Beep(1)");
    EXPECT_TRUE(Save());
    bench.Type("/*");
    ShowLayout();
    bench.Click(OnScreen({ 110, 110 }));
    for (int const command : { CommandId::EditCut, CommandId::EditPaste })
        Choose(command);
    EXPECT_FALSE(Save());
    EXPECT_EQ(Text().GetText(), "Beep(1)/*");
    bench.Key(VK_END, Bench::control);
    bench.Type("*/");
    EXPECT_TRUE(Save());
    EXPECT_NE(library.Read("w_a.srw").find("Beep(1)/**/"), std::string::npos);
}

// What is cut from a list takes its mistake along, and a save leads to it.
TEST_F(HalfTyped, AWrongScriptGoesAlongWithItsFunction)
{
    TypeScript(CommandId::FocusScript, "/* a");
    CutAndPaste(ViewCode::functionList);
    EXPECT_FALSE(Save());
    EXPECT_EQ(Text().GetText(), "/* a");
}

TEST_F(HalfTyped, AWrongFieldGoesAlongWithItsFunction)
{
    TypeField("{tab}lng");
    CutAndPaste(ViewCode::functionList);
    EXPECT_FALSE(Save());
    GoToMistake();
    EXPECT_EQ(GetWindowText(GetFocus()), "lng");
    // Goes back beyond the paste and the cut, so the function is where it was before. Its wrong
    // field has to return with it.
    for (int step = 0; step < 3; ++step)
        Choose(CommandId::EditUndo);
    EXPECT_FALSE(Save()) << "it waits where it was cut";
    GoToMistake();
    EXPECT_EQ(GetWindowText(GetFocus()), "lng");
}

TEST_F(HalfTyped, AMistakeGoesAlongWithItsStructure)
{
    Choose(CommandId::StructureNew);
    Type("s_a{return}{tab}/* a");
    CutAndPaste(ViewCode::structureList);
    EXPECT_FALSE(Save());
    auto const* const view = painter->services.GetService<StructureWriter>();
    EXPECT_EQ(view->Shown()->Definition().variables.front().name, "/* a");
}

TEST_F(HalfTyped, GlobalVariablesJoinWhatOthersHaveStored)
{
    // By another program, and while the application is open in its painter.
    library.Write("app.sra",
        "global type app from application\nend type\nglobal app app\nevent open;Beep(1)\nend event\n");
    TypeScript(CommandId::GoToGlobalVariables, "long gl_a");
    Choose(CommandId::FileSave);
    // Plays the painter of the application, which has claimed the entry for editing. That claim
    // must not keep another painter from storing global variables.
    ClaimHolder painterOfApplication(bench.runtime);
    auto const application = bench.environment.applicationObject.entry;
    ASSERT_TRUE(vmLockObject(bench.runtime, painterOfApplication, application, Claim::edit));
    // Selects all first, so the new line replaces gl_a. The file must then hold gl_b alone, put in
    // before the event that the other program has written.
    TypeScript(CommandId::GoToGlobalVariables, "{control A}long gl_b");
    Choose(CommandId::FileSave);
    EXPECT_EQ(library.Read("app.sra"),
        TestLibrary::Stored("global type app from application\nend type\nglobal app app\n"
                            "global variables\nlong gl_b\nend variables\nevent open;Beep(1)\nend event\n"));
    // A save of one's own must not make the entry look as if somebody else had stored a newer
    // text.
    EXPECT_FALSE(vmFindNewerText(bench.runtime, application));
}

// They are the application's, and its library has become read-only.
TEST_F(HalfTyped, GlobalVariablesGoWithTheObjectWhenTheDesktopEnds)
{
    auto const other = library.path + "2";
    ASSERT_TRUE(vmCreateLibrary(other));
    // The second library is the only one that can be written once the first is read-only, so the
    // copy of the window has to go there.
    bench.runtime.libraryList.push_back(other);
    TypeScript(CommandId::GoToGlobalVariables, "long gl_a");
    std::filesystem::permissions(library.path, std::filesystem::perms::owner_read);
    bench.EndDesktop();
    auto const kept = vmOpenLibrary(other, LibraryAccess::Read);
    auto const text = vmLibReadEntry(*kept, "w_a_unsaved.srw").value_or("");
    // The global text is not part of the window, so it is kept in the copy as a comment that does
    // not change what the object means.
    EXPECT_NE(text.find("//long gl_a\r\n"), std::string::npos) << text;
}

TEST_F(HalfTyped, GlobalVariablesAreKeptBelowStoredOnesThatAreWrong)
{
    vmSetVariablesText(bench.runtime, bench.environment.applicationObject, VariableScope::global,
        "global variables\r\nlng gl_a\r\nend variables\r\n");
    // The editor opens with the stored "lng gl_a", and the new line goes in above it. At the end
    // of the desktop the stored text stays as it is, and the whole of the editor's text, both
    // lines, is added below as comments.
    TypeScript(CommandId::GoToGlobalVariables, "long gl_b{return}");
    bench.EndDesktop();
    EXPECT_NE(library.Read("app.sra").find("lng gl_a\r\n//long gl_b\r\n//lng gl_a\r\n"), std::string::npos);
}

// Another program has changed the same text, or taken the application away.
TEST_F(HalfTyped, AGlobalTextThatCannotBeStoredStaysAndIsAskedAboutOnce)
{
    TypeScript(CommandId::GoToGlobalVariables, "long gl_a");
    // The order matters: the first round deletes the entry, and the second writes it anew with
    // another text. Both need the typed text to have outlasted the round before.
    for (bool const isGone : { true, false }) {
        if (isGone)
            ASSERT_TRUE(vmLibDeleteEntry(*vmOpenLibrary(library.path, LibraryAccess::Write), "app.sra"));
        else
            library.Write("app.sra",
                "global type app from application\nend type\nglobal app app\nglobal variables\nlong gl_b\n"
                "end variables\n");
        bench.shown.clear();
        bench.AnswerMessage(TextId::SaveChanges, IDYES);
        // The second message depends on the round. That the entry is gone can only be confirmed,
        // while a changed text is a question, and No keeps it from being replaced.
        bench.AnswerMessage(isGone ? TextId {} : TextId::ScriptReplaced, isGone ? IDOK : IDNO);
        SendMessage(record.frameWindow, WM_CLOSE);
        bench.Run();
        EXPECT_EQ(bench.shown.size(), 2u) << "whether to save, and what is in the way";
        ASSERT_TRUE(IsWindow(record.frameWindow));
        EXPECT_EQ(Text().GetText(), "long gl_a");
        EXPECT_TRUE(record.HasUnsaved());
    }
}

// Colleagues save the application, which is open in its painter here: once before, and once more during the
// question.
TEST_F(HalfTyped, IsAskedAboutEachTextThatOthersHaveStored)
{
    ClaimHolder painterOfApplication(bench.runtime);
    auto const application = bench.environment.applicationObject.entry;
    ASSERT_TRUE(vmLockObject(bench.runtime, painterOfApplication, application, Claim::edit));
    // Writes the whole entry as a colleague would, with the event unchanged, so that a save here
    // can be seen to replace the variables and nothing else.
    auto const save = [&](std::string const& variables) {
        library.Write("app.sra",
            "global type app from application\nend type\nglobal app app\nglobal variables\n" + variables
                + "\nend variables\nevent open;Beep(1)\nend event\n");
    };
    TypeScript(CommandId::GoToGlobalVariables, "long gl_a");
    save("long gl_b");
    int asked = 0;
    // The count runs on over both saves. During the first question gl_b becomes gl_c, so that Yes
    // was given for a text that is no longer there, and a second question has to come. The third
    // belongs to the next save and gets a No, which leaves gl_d in the library.
    bench.answerOthers = [&](ModalWait const& wait) {
        if (++asked == 1)
            save("long gl_c");
        bench.Click(GetDlgItem(wait.window, asked == 3 ? IDNO : IDYES));
        return true;
    };
    Choose(CommandId::FileSave);
    EXPECT_EQ(asked, 2);
    EXPECT_NE(library.Read("app.sra").find("variables\r\nlong gl_a\r\nend variables\r\nevent open;Beep(1)"),
        std::string::npos);
    // Changes the text after it was stored, so that the next save has something to write and meets
    // gl_d.
    Type("b");
    save("long gl_d");
    Choose(CommandId::FileSave);
    EXPECT_EQ(asked, 3);
    EXPECT_NE(library.Read("app.sra").find("gl_d"), std::string::npos);
    Choose(CommandId::ScriptRevert);
    EXPECT_EQ(Text().GetText(), "long gl_d");
}

TEST_F(HalfTyped, OtherPaintersShowTheGlobalVariablesAsTheyAreStored)
{
    auto const other = std::make_shared<TestPainter>(bench.environment);
    PainterFrameBase::Open(other);
    ASSERT_TRUE(KVWS_CreatePaintSurface(other->record, { .action = PainterOpenRequest::create }));
    // Sent to the other painter's own window, because Choose() works on the painter of the
    // fixture.
    SendMessage(other->record.painterWindow, WM_COMMAND, CommandId::GoToGlobalVariables);
    bench.Run();
    SendMessage(bench.environment.mdiClient, WM_MDIACTIVATE, record.frameWindow);
    TypeScript(CommandId::GoToGlobalVariables, "long gl_a");
    Choose(CommandId::FileSave);
    // Nothing was typed in the other painter, so its editor can take over the new text as it is.
    EXPECT_EQ(FindCurrentScriptView(other->services)->GetEditor().GetText(), "long gl_a");
}

// Also when a colleague's ones are replaced then.
TEST_F(HalfTyped, GlobalVariablesOfTwoPaintersComeTogether)
{
    TypeScript(CommandId::GoToGlobalVariables, "long gl_a{return}");
    Choose(CommandId::FileSave);
    // The wrong "lng" keeps these two lines from being stored when the other painter comes to the
    // front.
    Type("// mine{return}lng gl_b");
    auto const other = std::make_shared<TestPainter>(bench.environment);
    PainterFrameBase::Open(other);
    ASSERT_TRUE(KVWS_CreatePaintSurface(other->record, { .action = PainterOpenRequest::create }));
    SendMessage(other->record.painterWindow, WM_COMMAND, CommandId::GoToGlobalVariables);
    bench.Run();
    Type("{control A}long gl_c{return}// theirs");
    SendMessage(bench.environment.mdiClient, WM_MDIACTIVATE, record.frameWindow);
    bench.Run();
    // gl_a was stored, so it went when the other painter replaced it. The lines that were not
    // stored yet are added below what is stored now.
    EXPECT_EQ(Text().GetText(), "long gl_c\r\n// theirs\r\n// mine\r\nlng gl_b");
    library.Write("app.sra",
        "global type app from application\nend type\nglobal app app\nglobal variables\nlong gl_d\n"
        "end variables\n");
    // The last 8 characters are "lng gl_b". With a valid type the whole text can be stored, and
    // Yes lets it replace the gl_d written meanwhile.
    Text().Replace({ Text().GetText().size() - 8, Text().GetText().size() }, "long gl_b");
    bench.AnswerMessage(TextId::ScriptReplaced, IDYES);
    Choose(CommandId::FileSave);
    auto const stored = library.Read("app.sra");
    EXPECT_NE(
        stored.find("long gl_c\r\n// theirs\r\n// mine\r\nlong gl_b\r\nend variables"), std::string::npos)
        << stored;
}

TEST_F(HalfTyped, UndoTakesBackNothingOfAnotherPaintersGlobalVariables)
{
    TypeScript(CommandId::GoToGlobalVariables, "lng gl_a");
    for (std::string const theirs : { "long gl_b", "long gl_b\r\nlong gl_c" }) {
        vmSetVariablesText(bench.runtime, bench.environment.applicationObject, VariableScope::global,
            "global variables\r\n" + theirs + "\r\nend variables\r\n");
        // Puts the stored lines above the typed one without making a step of undo. Undo then
        // removes only "lng gl_a", and redo adds it to whatever is stored by then, in the second
        // round below two lines.
        View().Script().JoinStored();
        EXPECT_EQ(Text().GetText(), theirs + "\r\nlng gl_a");
        Type("{control Z}");
        EXPECT_EQ(Text().GetText(), theirs);
        Type("{control Y}");
        EXPECT_EQ(Text().GetText(), theirs + "\r\nlng gl_a");
    }
    Type("{control Z}");
    // With the only line of its own taken back, the editor shows just what is stored, and there is
    // nothing left to save.
    EXPECT_FALSE(View().Script().HoldsUnstored());
}

// A wrong text waits when Undo needs its editor, and another painter stores its own meanwhile.
TEST_F(HalfTyped, AGlobalTextThatWaitsIsJoinedToo)
{
    TypeScript(CommandId::GoToGlobalVariables, "lng gl_a");
    ScriptPlace const globals = View().Script().Shown().Place();
    // Puts the typed text aside, as an undo does that needs the editor. When the place is loaded
    // again, the text must be joined with what was stored in between; coming back alone, it would
    // hide gl_b.
    WaitingTexts::Of(painter->services).Keep(View().Script().Shown().Typed());
    View().Script().Load({ button.GetClassRef() });
    vmSetVariablesText(bench.runtime, bench.environment.applicationObject, VariableScope::global,
        "global variables\r\nlong gl_b\r\nend variables\r\n");
    View().Script().Load(globals);
    EXPECT_EQ(Text().GetText(), "long gl_b\r\nlng gl_a");
}

TEST_F(HalfTyped, ASaveShowsWhatItAsksAbout)
{
    Choose(CommandId::NewFunction);
    // The blank makes "of b" no valid name, and the focus then goes to the script, so the mistake
    // lies where nobody is looking.
    Type("{tab}long{tab}of b");
    TypeScript(CommandId::FocusScript, "return 1");
    ShowLayout();
    // Looks at the window while the question is open: by then the script must be in view and the
    // reason in the status line, or the developer could not tell what he is asked about.
    bench.answerOthers = [&](ModalWait const& wait) {
        EXPECT_FALSE(IsWindowVisible(record.surfaceWindow)) << "the layout lies over the script";
        EXPECT_EQ(StatusText(), "Function name is not a valid name.");
        bench.Click(GetDlgItem(wait.window, IDNO));
        return true;
    };
    Choose(CommandId::FileSave);
}

// And not what else is wrong.
TEST_F(HalfTyped, ASaveTellsWhyItIsRefused)
{
    Choose(CommandId::StructureNew);
    Type("s_a{tab}lng{tab}a{return}");
    // Two mistakes are waiting now, the type "lng" in the structure and the unfinished "if" in
    // of_a. The status line has to name the one in the script, with its line.
    TypeScript(CommandId::FocusScript, "if");
    ShowLayout();
    Choose(CommandId::FileSave);
    EXPECT_TRUE(StatusText().starts_with("Not saved. of_a, line 1: ")) << StatusText();
}

TEST_F(HalfTyped, WhatIsUndoneToTheStoredTextIsNoChange)
{
    TypeScript(CommandId::GoToGlobalVariables, "long gl_a");
    // The text is back to what was stored, so nothing of it is left to write. The save must leave
    // gl_b alone, which came from elsewhere, and not put the empty text over it.
    Choose(CommandId::EditUndo);
    auto const application = bench.environment.applicationObject;
    constexpr char others[] = "global variables\r\nlong gl_b\r\nend variables\r\n";
    vmSetVariablesText(bench.runtime, application, VariableScope::global, others);
    EXPECT_TRUE(Save());
    EXPECT_EQ(vmGetVariablesText(bench.runtime, application, VariableScope::global), others);
}

TEST_F(HalfTyped, ATextFollowsItsFunctionToItsFormerName)
{
    TypeScript(CommandId::FocusScript, "/* a");
    TypeField("{tab}{tab}of_b{return}");
    auto const object = record.mainObject->GetClassRef();
    // The call makes of_c without a step of undo, and only its deletion adds one on top of the new
    // name. The first undo therefore brings of_c back, and the second turns of_b into of_a again.
    auto const other
        = vmSetFunction(bench.runtime, object, noScript, "public subroutine of_c ();\r\nend subroutine\r\n");
    ASSERT_TRUE(DeleteScript(painter->services, object, other));
    Choose(CommandId::EditUndo);
    Choose(CommandId::EditUndo);
    EXPECT_FALSE(Save());
    EXPECT_EQ(Text().GetText(), "/* a");
    EXPECT_EQ(View().GetTitle(), "Script - of_a ( ) returns long");
    bench.Key(VK_END, Bench::control);
    bench.Type("*/");
    EXPECT_TRUE(Save());
}

TEST_F(HalfTyped, ARefusedNameHoldsThePainterOpen)
{
    ShowLayout();
    Choose(CommandId::ShowProperties);
    for (int tries = 0; GetWindowText(GetFocus()) != button.GetName() && tries < 100; ++tries)
        bench.Key(VK_TAB);
    // The word cannot be a name, so leaving the field brings a message. Closing has to stop there,
    // before the window is gone with the name unsettled.
    bench.Type("if");
    bench.AnswerMessage(TextId::InvalidName, IDOK);
    SendMessage(record.frameWindow, WM_CLOSE);
    EXPECT_TRUE(IsWindow(record.frameWindow));
}

TEST_F(HalfTyped, BlankLinesComeBackWhenWhatFollowsIsUndone)
{
    Open(button, "getfocus");
    bench.Type("\n\n");
    Choose(CommandId::NewFunction);
    // The first undo takes back the new function and the second the blank lines, which leaves an
    // empty script for getfocus. After all is redone they must be there again, although nothing
    // but line breaks was typed.
    Choose(CommandId::EditUndo);
    Choose(CommandId::EditUndo);
    EXPECT_EQ(Text().GetText(), "");
    // "Script - getfocus" is 17 long; the rest of the title does not matter here.
    EXPECT_EQ(View().GetTitle().substr(0, 17), "Script - getfocus");
    while (painter->undo.CanRedo())
        Choose(CommandId::EditRedo);
    EXPECT_EQ(Text().GetText(), "\r\n\r\n");
}

// The label of a menu's item, as the first change.
TEST_F(PaintedMenu, IsSavedWithTheLabelThatIsTyped)
{
    Open(Action::create);
    Run(CommandId::MenuItemInsertSub);
    bench.Type("&File\n");
    ASSERT_TRUE(Save("m_a"));
    Run(CommandId::MenuItemEditText);
    // Opening the label for typing changes nothing yet. So the question that comes on closing is
    // due to "&New" alone, which has not been ended with Enter.
    EXPECT_FALSE(painter->record.HasUnsaved());
    bench.Type("&New");
    bench.AnswerMessage(TextId::SaveChanges, IDCANCEL);
    SendMessage(painter->record.frameWindow, WM_CLOSE);
    Run(CommandId::MenuItemEditText);
    bench.Type("&Edit");
    // The label is still being typed when the save comes, so the save has to take it over first
    // for "&Edit" to reach the library.
    bench.Key('S', Bench::control);
    EXPECT_NE(library.Read("m_a.srm").find("\"&Edit\""), std::string::npos);
}

}
