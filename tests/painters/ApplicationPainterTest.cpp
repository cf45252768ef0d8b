/*
 * Drives the application painter through the shell as a user would, with clicks, keys, commands
 * and dialogs, and compares what ends up in the library with what was there before. The fixture
 * makes an application called "test" in a fresh library, makes it current and opens it, so each
 * test begins with its painter in front. Most checks go through SavedText, which saves and reads
 * the entry back. Answers to dialogs and messages are registered before the step that brings them
 * up. Commands go to whichever painter is in front, which matters once a test opens a second one.
 */
#include "painted/PainterRecord.h"
#include "platform/development/CommandIds.h"
#include "platform/system/Application.h"
#include "platform/system/ShellResources.h"
#include "platform/system/ValuePages.h"
#include "platform/system/libraries/LibraryDialogResources.h"
#include "platform/system/libraries/LibraryList.h"
#include "platform/windows/dialogs/Dialogs.h"
#include "resources/TextIds.h"
#include "tests/SheetPages.h"
#include "tests/painters/PainterBench.h"
#include "tests/runtime/TestLibrary.h"

namespace {

// The shell with an application of its own, open in its painter.
class ApplicationPainterTest : public testing::Test {
protected:
    ApplicationPainterTest()
    {
        // The library has to be known to the environment and the application current before the
        // painter opens. Expectations are used because a fatal assertion returns from its function
        // and cannot stand in a constructor.
        AddLibrary(bench.environment, library.path);
        auto const name = MakeApplication(library.path);
        EXPECT_TRUE(devMakeApplicationCurrent(bench.environment, name, library.path)) << LibraryFailure();
        EXPECT_TRUE(Open(name));
    }

    // Gives a null window when the painter refuses the request, which several tests expect. The
    // request is handed over by address and stays alive until the bench has run.
    Window Open(std::string const& entry, int action = PainterOpenRequest::edit)
    {
        PainterOpenRequest const request { entry, library.path, action };
        Window const frame = KVWS_Create(0, PainterKind::Application, 0, &request, bench.environment);
        bench.Run();
        return frame;
    }
    void Run(int command)
    {
        SendMessage(bench.mainWindow.GetPainterInFront()->GetPainterWindow(), WM_COMMAND, command);
        bench.Run();
    }
    // What the additional properties lead to; the sheet is left with Escape when it stays open.
    void EditSheet(std::function<void(Window sheet)> edit)
    {
        constexpr Point additionalProperties { 950, 111 };
        // The click below brings up the sheet, so its answer has to be ready first. The edit is
        // captured by copy. A sheet that accepts its values is gone after Return; one that refuses
        // them is still a window and gets Escape.
        bench.AnswerDialog(PropertySheetDialog::dialog, [=, this](Window sheet) {
            edit(sheet);
            bench.Key(VK_RETURN);
            if (IsWindow(sheet))
                bench.Key(VK_ESCAPE);
        });
        bench.Click(additionalProperties);
    }
    // Saves first, so the text shows the painter's present state and not the last one stored. Some
    // tests call it just to save.
    std::string SavedText()
    {
        Run(CommandId::UserObjectSave);
        return library.Read("test.sra");
    }

    // Members are destroyed in reverse order, so the bench goes before the library it works on.
    TestLibrary library;
    PainterBench bench;
};

TEST_F(ApplicationPainterTest, SavesWhatTheShellHasMade)
{
    // Read before any saving: a save without a change has to give back the same text, byte for
    // byte.
    auto const made = library.Read("test.sra");
    EXPECT_EQ(bench.title, "test - Korvane - [test (" + library.path + ") - Application]");
    EXPECT_EQ(SavedText(), made);
}

TEST_F(ApplicationPainterTest, KeepsWhatSomebodyHasWritten)
{
    auto text = library.Read("test.sra");
    // Inserts directly behind the first occurrence, which has to exist. The three places are a
    // declaration, a property's value and a script.
    auto const write = [&](std::string_view behind, std::string_view own) {
        text.insert(text.find(behind) + behind.size(), own);
    };
    write("global transaction sqlca", " // the orders");
    write("AppName = \"", "My ");
    write("sqlca=create transaction\r\n", "\tRandomize(0)\r\n");
    // The painter is closed before the entry is replaced, so that opening it again reads the new
    // text.
    Run(CommandId::FileClose);
    ASSERT_TRUE(vmLibWriteEntry(*vmOpenLibrary(library.path, LibraryAccess::Write), "test.sra", text));
    ASSERT_TRUE(Open("test"));
    EXPECT_EQ(SavedText(), text);
}

TEST_F(ApplicationPainterTest, MakesNoOtherApplication)
{
    auto const made = library.Read("test.sra");
    auto const title = bench.title;
    auto& record = *static_cast<PainterRecord*>(
        sysGetWindowValue(bench.environment, bench.mainWindow.GetPainterInFront()->GetPainterWindow()));
    // The address is compared, so even an equal object put in its place would be noticed.
    auto const* const object = record.mainObject;
    for (int const action : { PainterOpenRequest::create, PainterOpenRequest::inherit }) {
        EXPECT_FALSE(KVWS_CreatePaintSurface(record, { "test", library.path, action }));
        bench.Run();
        EXPECT_EQ(record.mainObject, object);
        EXPECT_EQ(bench.title, title);
    }
    EXPECT_EQ(SavedText(), made);
}

// The program starts so when none of its libraries can be read.
TEST_F(ApplicationPainterTest, WithoutACurrentOneItIsMadeCurrentOrTheReasonTold)
{
    // Takes away both the object and the record of the current application, after closing its
    // painter, to get the state of a start without one.
    Run(CommandId::FileClose);
    bench.environment.applicationObject = {};
    bench.environment.services.Revoke<ApplicationRecord>();
    // The ancestor "nowhere" is declared nowhere, so this entry cannot be opened and the message
    // has to appear.
    library.Write("broken.sra", "global type broken from nowhere\nend type\n");
    bench.AnswerMessage(openFailureText, IDOK);
    EXPECT_FALSE(Open("broken"));
    EXPECT_TRUE(Open("test"));
    EXPECT_TRUE(bench.environment.applicationObject);
}

TEST_F(ApplicationPainterTest, TakesTypesOfItsOwnForTheSystemVariables)
{
    library.Write("n_tr.sru", "global type n_tr from transaction\nend type\n");
    library.Write("n_else.sru", "global type n_else from nonvisualobject\nend type\n");
    auto const choose = [&](char const* sqlca, char const* message) {
        EditSheet([=](Window sheet) {
            Window const page = TurnTo(sheet, "Variable Types");
            SetDlgItemText(page, 7162, sqlca);
            SetDlgItemText(page, 7141, message);
        });
    };
    // The first pair fails because n_else does not descend from transaction, the second because
    // n_nowhere does not exist. In the second n_tr alone would be valid, yet it must not be saved
    // either: the sheet is taken as a whole or not at all.
    for (auto const& [sqlca, message] : { std::pair("n_else", "message"), std::pair("n_tr", "n_nowhere") }) {
        bench.AnswerMessage(TextId::IllegalVariableType, IDOK);
        choose(sqlca, message);
        EXPECT_EQ(SavedText().find("n_"), std::string::npos) << sqlca;
    }
    choose("n_tr", "message");
    auto const text = SavedText();
    // The type has to change in the declaration and in the statement that creates the object, and
    // in the current application's record as well.
    EXPECT_NE(text.find("\r\nglobal n_tr sqlca\r\n"), std::string::npos) << text;
    EXPECT_NE(text.find("\r\nsqlca=create n_tr\r\n"), std::string::npos) << text;
    EXPECT_EQ(CurrentApplication(bench.environment).types[SystemVariable::sqlca], "n_tr");
    // One undo has to take back the whole change.
    Run(CommandId::EditUndo);
    EXPECT_EQ(SavedText().find("n_tr"), std::string::npos);
}

TEST_F(ApplicationPainterTest, HoldsNonVisualObjects)
{
    auto const before = SavedText();
    Run(CommandId::ShowNonVisualList);
    bench.Choose(CommandId::NewTransaction);
    auto const text = SavedText();
    // The new object is created after the built-in ones and destroyed after them, each time as the
    // last line of its script.
    EXPECT_NE(text.find("\r\nerror=create error\r\nthis.transaction_1=create transaction_1\r\nend on"),
        std::string::npos)
        << text;
    EXPECT_NE(text.find("\r\ndestroy(message)\r\ndestroy(this.transaction_1)\r\nend on"), std::string::npos);
    // Closing and opening again shows that the object is read back from the text, since the second
    // save has to equal the first.
    SendMessage(GetParent(bench.mainWindow.GetPainterInFront()->GetPainterWindow()), WM_CLOSE);
    Open("test");
    Run(CommandId::ShowNonVisualList);
    EXPECT_EQ(SavedText(), text);
    bench.Choose(CommandId::EditSelectAll);
    bench.Key(VK_DELETE);
    // Deleting the object has to remove its create and destroy lines too, without a trace.
    EXPECT_EQ(SavedText(), before);
}

TEST_F(ApplicationPainterTest, GivesNewControlsItsFont)
{
    EditSheet([](Window sheet) {
        Window const page = TurnTo(sheet, "Text Font");
        SetDlgItemText(page, ValuePage::face, "Liberation Serif");
        SetDlgItemText(page, ValuePage::size, "12");
        CheckDlgButton(page, ValuePage::bold, true);
        SetDlgItemText(TurnTo(sheet, "Icon"), ValuePage::path, "/pictures/app.ico");
    });
    SavedText();
    auto const stored = *ReadApplication(bench.runtime, "test", library.path);
    auto const& font = stored.fonts[ApplicationRecord::text];
    EXPECT_EQ(font.face, "Liberation Serif");
    // The size of 12 is stored as a negative height, which in the Windows convention means the
    // height of the characters without internal leading. Bold becomes the weight 700.
    EXPECT_EQ(font.height, -12);
    EXPECT_EQ(font.weight, 700);
    // Only the text font was edited, so the one for labels still has its default.
    EXPECT_EQ(stored.fonts[ApplicationRecord::label], ApplicationRecord().fonts[ApplicationRecord::label]);
    EXPECT_EQ(stored.icon, "/pictures/app.ico");

    // The window's painter comes to the front here, so the save command below goes to it and not
    // to the application.
    bench.mainWindow.Open({ "", library.path, PainterOpenRequest::create, {}, ObjectKind::Window });
    bench.Run();
    bench.Choose(CommandId::ToolStaticText);
    bench.Click({ 200, 300 });
    bench.AnswerDialog(LibraryDialog::save, [&](Window) { bench.Type("w_new\n"); });
    Run(CommandId::FileSave);
    auto const text = library.Read("w_new.srw");
    EXPECT_NE(text.find("FaceName = \"Liberation Serif\""), std::string::npos) << text;
}

TEST_F(ApplicationPainterTest, TheIconThatAnotherProgramHasChosenStays)
{
    auto theirs = *ReadApplication(bench.runtime, "test", library.path);
    theirs.icon = "/pictures/theirs.ico";
    // Changes the record while the painter is open. The save that follows has another change to
    // store and must not put the former icon back.
    ASSERT_TRUE(vmLibWriteEntry(*vmOpenLibrary(library.path, LibraryAccess::Write), "test.rec",
        std::span<std::byte const>(WriteApplicationRecord(theirs))));
    Run(CommandId::ShowNonVisualList);
    bench.Choose(CommandId::NewTransaction);
    EXPECT_NE(SavedText().find("transaction_1"), std::string::npos);
    EXPECT_EQ(ReadApplication(bench.runtime, "test", library.path)->icon, theirs.icon);
}

TEST_F(ApplicationPainterTest, PrintsAndClosesByKey)
{
    // Set before printing, so that a cache file goes into the test's own folder and not into the
    // user's.
    setenv("XDG_CACHE_HOME", library.folder.c_str(), 1);
    bench.Key('P', Bench::control);
    // Fatal, because front() on an empty list is undefined.
    ASSERT_EQ(bench.openedFiles.size(), 1u);
    EXPECT_TRUE(bench.openedFiles.front().ends_with("Korvane Report test.pdf")) << bench.openedFiles.front();
    bench.Key('W', Bench::control);
    EXPECT_EQ(vmCountOpenObjects(bench.runtime), 0);
}

TEST_F(ApplicationPainterTest, IsTheOnlyOne)
{
    library.Write("other.sra",
        "forward\nglobal type other from application\nend type\nend forward\n"
        "global type other from application\nend type\nglobal other other\n");
    // Creating is refused even before another application comes into play; opening one brings a
    // message, and "test" stays current. Once its painter is closed, "other" opens.
    EXPECT_FALSE(Open("", PainterOpenRequest::create));
    bench.AnswerMessage(TextId::ApplicationNeedsOthersClosed, IDOK);
    EXPECT_FALSE(Open("other"));
    EXPECT_EQ(CurrentApplication(bench.environment).name, "test");

    SendMessage(GetParent(bench.mainWindow.GetPainterInFront()->GetPainterWindow()), WM_CLOSE);
    EXPECT_TRUE(Open("other"));
    EXPECT_EQ(bench.title, "other - Korvane - [other (" + library.path + ") - Application]");
}

TEST_F(ApplicationPainterTest, GlobalVariablesStayWithTheApplicationInWhichTheyWereBegun)
{
    SavedText();
    library.Write("other.sra", "global type other from application\nend type\n");
    SendMessage(GetParent(bench.mainWindow.GetPainterInFront()->GetPainterWindow()), WM_CLOSE);
    bench.mainWindow.Open({ "", library.path, PainterOpenRequest::create, {}, ObjectKind::Window });
    bench.Run();
    Run(CommandId::ScriptEdit);
    bench.Choose(CommandId::GoToGlobalVariables);
    // The misspelt type keeps the declaration from being accepted, and with it the change of
    // application. The text has eight characters, hence the eight backspaces below.
    bench.Type("lng gl_a");
    EXPECT_FALSE(Open("other")) << "a mistake has to be mended first";
    for (int letter = 0; letter < 8; ++letter)
        bench.Key(VK_BACK);
    bench.Type("long gl_a");
    EXPECT_TRUE(Open("other"));
    // The variable was begun while "test" was current, so it is stored there although "other" is
    // the one being opened.
    EXPECT_NE(library.Read("test.sra").find("long gl_a"), std::string::npos);
    EXPECT_EQ(library.Read("other.sra").find("long gl_a"), std::string::npos);
}

TEST_F(ApplicationPainterTest, IsThereAtTheNextStartThoughACopyWasKept)
{
    auto const other = library.path + "2";
    ASSERT_TRUE(vmCreateLibrary(other));
    AddLibrary(bench.environment, other);
    Run(CommandId::ScriptEdit);
    bench.Type("// mine");
    // Made read-only after the typing, so the script cannot be saved where it belongs when the
    // desktop ends. The copy goes to the second library as test_unsaved, and the next start still
    // has to find "test", not the copy.
    std::filesystem::permissions(library.path, std::filesystem::perms::owner_read);
    bench.EndDesktop();
    auto const copy = vmLibReadEntry(*vmOpenLibrary(other, LibraryAccess::Read), "test_unsaved.sra");
    EXPECT_NE(copy.value_or("").find("// mine"), std::string::npos);
    EXPECT_TRUE(OpenLastApplication(bench.environment));
    EXPECT_EQ(CurrentApplication(bench.environment).name, "test");
}

TEST_F(ApplicationPainterTest, SavesIntoALibraryOfOnesOwn)
{
    auto const own = (library.folder / "own.kvl").string();
    bench.AnswerDialog(LibraryDialog::save, [&](Window) {
        // Types the new name, moves to the library field with Alt+L and confirms with the line
        // feed.
        bench.Type("shop");
        bench.Key('L', Bench::alt);
        bench.Type(own + "\n");
    });
    Run(CommandId::UserObjectSaveAs);
    EXPECT_EQ(vmLibraryList(bench.environment).front(), own) << "new objects go there";
    EXPECT_EQ(bench.title, "shop - Korvane - [shop (" + own + ") - Application]");
    auto const text = vmLibReadEntry(*vmOpenLibrary(own, LibraryAccess::Read), "shop.sra").value_or("");
    // The old name must not survive anywhere in the text, neither in the type nor in references to
    // it.
    EXPECT_EQ(text.find("test"), std::string::npos) << text;
    EXPECT_TRUE(ReadApplication(bench.runtime, "test", library.path)) << "the former one stays";

    bench.mainWindow.Open({ "", own, PainterOpenRequest::create, {}, ObjectKind::Window });
    bench.Run();
    // A window's painter is now open as well. Only this message gets an answer here, none is
    // registered for the save dialog.
    bench.AnswerMessage(TextId::ApplicationNeedsOthersClosed, IDOK);
    bench.mainWindow.Open({ "shop", own, PainterOpenRequest::edit, {}, ObjectKind::Application });
    Run(CommandId::UserObjectSaveAs);
}

}
