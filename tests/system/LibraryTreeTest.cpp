/*
 * Drives the library tree of the main window through simulated mouse, keys, menus and dialogs, and
 * compares its rows with an expected text. The fixture writes real entries into a temporary
 * library, puts that library and the path of one without a file into the list, and lets the main
 * window build the tree from it. Test bodies then change either the stored entries or the list,
 * send the message or call that makes the tree look again, and read the rows back. Requests to
 * open an object end in a string, unless a test replaces the callback with one that creates a
 * painter.
 */
#include "platform/system/libraries/LibraryTree.h"

#include "platform/development/CommandIds.h"
#include "platform/dialogs/FileDialog.h"
#include "platform/libraries/Libraries.h"
#include "platform/system/ReportSettings.h"
#include "platform/system/frame/PainterMessages.h"
#include "platform/system/libraries/LibraryDialogResources.h"
#include "platform/system/libraries/LibraryList.h"
#include "platform/values/Formats.h"
#include "platform/windows/Input.h"
#include "platform/windows/dialogs/Dialogs.h"
#include "tests/painters/PainterBench.h"
#include "tests/runtime/TestLibrary.h"
#include "tests/system/ShownLibraries.h"

#include <algorithm>
#include <filesystem>
#include <fstream>

namespace {

class LibraryTreeTest : public testing::Test {
protected:
    LibraryTreeTest()
    {
        for (char const* const entry : { "w_b.srw", "w_a.srw", "u_list.sru", "q_all.srq", "w_form@1.srd" })
            library.Write(entry, "text");
        // Nothing creates gone.kvl, so the tests have a listed library without a file beside a
        // readable one.
        vmLibraryList(bench.environment) = { library.path, (library.folder / "gone.kvl").string() };
        // Adds the kind and the name with a trailing space, so opening w_a yields "1002 w_a " and
        // one comparison can check several openings and their order.
        bench.mainWindow.openPainter = [this](PainterOpenRequest const& request) {
            opened += FormatText("%i %s ", request.objectKind, request.entry);
        };
        bench.mainWindow.RestoreLibraries();
        bench.Run();
    }

    // Declared before the bench and therefore destroyed after it, so the library outlives the
    // windows that show it.
    TestLibrary library;
    PainterBench bench;
    ShownLibraries const libraries {};
    std::string opened;
};

TEST_F(LibraryTreeTest, OpensObjectsByKeysAndMouse)
{
    // The text puts the rows below an open row in parentheses. Both libraries start open as far as
    // they have something to show, while the groups are still closed.
    EXPECT_EQ(libraries.Rows(), "test.kvl(Queries User Objects Windows) gone.kvl");
    bench.Click(libraries.At("test.kvl"));
    bench.Type("win\n"); // Return opens what has objects below it
    EXPECT_EQ(libraries.Rows(), "test.kvl(Queries User Objects Windows(w_a w_b)) gone.kvl");
    // Return has opened the group but left the selection on it, so one step down reaches w_a, and
    // the second Return opens that object.
    bench.Key(VK_DOWN);
    bench.Key(VK_RETURN);
    // Changes the source after the row was listed, without telling the tree. The expected number
    // still becomes 1030 instead of the 1002 of a plain window, so the kind has to come from what
    // is stored when the object is opened.
    library.Write("w_b.srw", "type gs_1 from w_style`gs_grid within w_b\nend type\n"); // a form
    bench.DoubleClick(libraries.At("w_b"));
    // The group must be open before u_list has a row that can be clicked.
    bench.DoubleClick(libraries.At("User Objects"));
    bench.DoubleClick(libraries.At("u_list"));
    EXPECT_EQ(opened, "1002 w_a 1030 w_b 1022 u_list ");

    bench.DoubleClick(libraries.At("gone.kvl"));
    EXPECT_NE(libraries.Rows().find("gone.kvl("), std::string::npos) << "tells why it is empty";
    bench.DoubleClick(libraries.At("Queries"));
    bench.DoubleClick(libraries.At("q_all"));
    EXPECT_EQ(opened, "1002 w_a 1030 w_b 1022 u_list ") << "nothing paints queries";
}

TEST_F(LibraryTreeTest, SharesTheKeysWithThePainter)
{
    // The placeholder text of the fixture does for a recorded request, but here a painter really
    // opens the object and needs a source.
    library.Write("w_a.srw", "global type w_a from window\nend type\n");
    bench.mainWindow.openPainter = [this](PainterOpenRequest const& request) {
        KVWS_Create(0, PainterKind::Window, 0, &request, bench.environment);
    };
    bench.DoubleClick(libraries.At("Windows"));
    bench.DoubleClick(libraries.At("w_a"));
    Window const painter = bench.mainWindow.GetPainterInFront()->GetHandle();
    EXPECT_TRUE(IsChild(painter, GetFocus()));
    // A single click selects and takes the focus away from the painter without opening anything.
    // Escape then hands the focus back.
    bench.Click(libraries.At("w_b"));
    EXPECT_FALSE(IsChild(painter, GetFocus()));
    bench.Key(VK_ESCAPE);
    EXPECT_TRUE(IsChild(painter, GetFocus()));
    // Once the painter is closed, the keys must reach the tree again. The selection is still on
    // w_b, so Up ends on w_a; if the focus were elsewhere, w_b would stay selected.
    SendMessage(painter, WM_CLOSE);
    bench.Key(VK_UP);
    EXPECT_EQ(libraries.Selected(), "w_a");
}

// What was open and selected stays so.
TEST_F(LibraryTreeTest, FollowsWhatIsStored)
{
    bench.DoubleClick(libraries.At("Windows"));
    bench.Click(libraries.At("w_b"));
    library.Write("w_ab.srw", "text");
    library.Write("m_new.srm", "text");
    // The opened library is a temporary of this statement and is gone before the message below
    // makes the tree read the file again.
    EXPECT_TRUE(vmLibDeleteEntry(*vmOpenLibrary(library.path, LibraryAccess::Write), "w_a.srw"));
    SendMessage(bench.environment.mainWindow, PainterMessage::ObjectSaved, 2);
    // m_new brings a new group, Menus, which starts closed. Windows was open and stays open
    // although one of its rows went and another came.
    EXPECT_EQ(libraries.Rows(), "test.kvl(Menus Queries User Objects Windows(w_ab w_b)) gone.kvl");
    EXPECT_EQ(libraries.Selected(), "w_b");
}

TEST_F(LibraryTreeTest, KeepsWhatIsOpenWhenAnotherApplicationComesFirst)
{
    bench.DoubleClick(libraries.At("Windows"));
    bench.Click(libraries.At("w_b"));
    // Changes just the order of the list, so the same two libraries must be recognised by
    // something other than their position.
    std::ranges::reverse(vmLibraryList(bench.environment));
    bench.mainWindow.ShowApplication();
    EXPECT_EQ(libraries.Rows(), "gone.kvl test.kvl(Queries User Objects Windows(w_a w_b))");
    EXPECT_EQ(libraries.Selected(), "w_b");
}

TEST_F(LibraryTreeTest, PrintsWhatItsContextMenuIsOpenedOn)
{
    std::string printed;
    // The path is added only if it differs from the fixture's library, so an expected text of bare
    // entry names also proves that the right library was passed.
    bench.mainWindow.print = [&](std::string const& path, std::vector<std::string> const& entries) {
        printed += path == library.path ? "" : path;
        for (auto const& entry : entries)
            printed += entry + ' ';
    };
    bench.mainWindow.printDirectory = [&](std::string const& path) { printed += path; };
    // A report that belongs to w_a by its name. It has no row, but printing the whole group has to
    // include it, between w_a and w_b.
    library.Write("w_a@1.srd", "global type w_a@1 from gridsheetobject\nend type\n");
    bench.DoubleClick(libraries.At("Windows"));
    // The menu answer has to be ready before the right click that opens the menu. Taking the text
    // out with exchange leaves it empty for the next choice.
    auto const choose = [&](char const* row, int command) {
        bench.AnswerMenu(command);
        bench.RightClick(libraries.At(row));
        return std::exchange(printed, {});
    };
    EXPECT_EQ(choose("w_b", LibraryMenu::print), "w_b.srw ");
    EXPECT_EQ(choose("Windows", LibraryMenu::printAll), "w_a.srw w_a@1.srd w_b.srw ");
    EXPECT_EQ(choose("test.kvl", LibraryMenu::printDirectory), library.path);
    // The same command switches the part off and on again, so the part counts as printed before
    // the first round.
    for (bool const isPrinted : { false, true }) {
        choose("w_b", LibraryMenu::reportPart + static_cast<int>(ReportPart::menuScripts));
        EXPECT_EQ(IsPrinted(bench.environment, ReportPart::menuScripts), isPrinted);
    }
}

TEST_F(LibraryTreeTest, DeletesAnObjectWithWhatLiesBesideIt)
{
    library.Write("w_form.srw", "type gs_1 from w_style`gs_grid within w_form\nend type\n"); // a form
    library.Write("w_form.bin", "documents");
    SendMessage(bench.environment.mainWindow, PainterMessage::ObjectSaved, 2);
    bench.DoubleClick(libraries.At("Windows"));
    // The refusal comes first because it must leave the row in place: the second round looks for
    // w_form again and would not find it otherwise.
    for (int const answer : { IDNO, IDYES }) {
        bench.AnswerMenu(LibraryMenu::deleteObject);
        bench.AnswerMessage(LibraryDialog::deleteObject, answer);
        bench.RightClick(libraries.At("w_form"));
    }
    EXPECT_NE(bench.shown.back().text.find("the form \"w_form\""), std::string::npos);
    EXPECT_TRUE(bench.shown.back().text.ends_with("/gone.kvl.")) << bench.shown.back().text;
    // Names its ancestor in capitals, so w_b has to be found as a descendant of w_a whatever the
    // case of the letters.
    library.Write(
        "w_b.srw", "global type w_b from W_A\nend type\ntype w_c from userobject within w_b\nend type\n");
    bench.Click(libraries.At("w_a"));
    // Asks once through the context menu, opened by Shift+F10, and once by the Delete key. Both
    // are answered with no, so w_a must still be there at the end.
    for (bool const byMenu : { true, false }) {
        bench.AnswerMessage(LibraryDialog::deleteObject, IDNO);
        if (byMenu)
            bench.AnswerMenu(LibraryMenu::deleteObject);
        bench.Key(byMenu ? VK_F10 : VK_DELETE, byMenu ? Bench::shift : Bench::none);
    }
    EXPECT_NE(bench.shown.back().text.find("opened any more: w_b."), std::string::npos)
        << bench.shown.back().text;
    EXPECT_EQ(libraries.Rows(), "test.kvl(Queries User Objects Windows(w_a w_b)) gone.kvl");
    // Five entries of the fixture and two written here make seven. Deleting the form removes
    // three, which leaves w_a, w_b, u_list and q_all.
    EXPECT_EQ(vmLibEnumEntries(*vmOpenLibrary(library.path, LibraryAccess::Read), ".*").size(), 4);
}

TEST_F(LibraryTreeTest, ShowsWhatOtherProgramsHaveSavedMeanwhile)
{
    bench.DoubleClick(libraries.At("Windows"));
    library.Write("w_c.srw", "global type w_c from window\nend type\n");
    EXPECT_EQ(libraries.Rows(), "test.kvl(Queries User Objects Windows(w_a w_b)) gone.kvl");
    // Writing alone changes no row. Coming back to the application is what makes the tree read the
    // libraries again.
    SendMessage(bench.environment.mainWindow, WM_ACTIVATEAPP, true);
    EXPECT_EQ(libraries.Rows(), "test.kvl(Queries User Objects Windows(w_a w_b w_c)) gone.kvl");
}

TEST_F(LibraryTreeTest, TellsThatALibraryIsDamaged)
{
    auto const damaged = (library.folder / "damaged.kvl").string();
    std::filesystem::copy_file(library.path, damaged);
    // Opening for reading and writing keeps the rest of the file, so 8192 bytes from offset 4096
    // are overwritten and the beginning stays intact. The stream is a temporary, so everything is
    // written before the tree opens the file.
    std::fstream(damaged, std::ios::in | std::ios::out | std::ios::binary).seekp(4096)
        << std::string(8192, 'x');
    vmLibraryList(bench.environment).push_back(damaged);
    bench.mainWindow.RestoreLibraries();
    bench.DoubleClick(libraries.At("damaged.kvl"));
    EXPECT_NE(libraries.Rows().find("is damaged"), std::string::npos) << libraries.Rows();
}

TEST_F(LibraryTreeTest, LibrariesComeAndGoAsTheDeveloperWants)
{
    // The file is captured by value because the answer runs later, when the dialog is there and
    // the argument has gone.
    auto const choose = [&](std::string const& file) {
        bench.AnswerDialog(openFileDialog, [&, file](Window) { bench.Type(file + '\n'); });
    };
    auto const other = library.folder / "other.kvl", noLibrary = library.folder / "notes.txt";
    ASSERT_TRUE(vmCreateLibrary(other.string()));
    // A library that can merely be read must still be accepted into the list.
    std::filesystem::permissions(other, std::filesystem::perms::owner_read);
    std::ofstream(noLibrary) << "some text";
    choose(other);
    bench.Choose(CommandId::ShellLibrary);
    EXPECT_EQ(libraries.Rows(), "test.kvl(Queries User Objects Windows) gone.kvl other.kvl(No objects yet)");
    EXPECT_EQ(libraries.Selected(), "other.kvl");

    // Removing takes a library out of the list, whether its file exists or not, and leaves the
    // file on the disk.
    for (char const* const row : { "gone.kvl", "other.kvl" }) {
        bench.AnswerMenu(LibraryMenu::removeLibrary);
        bench.RightClick(libraries.At(row));
    }
    EXPECT_EQ(libraries.Rows(), "test.kvl(Queries User Objects Windows)");
    EXPECT_TRUE(std::filesystem::exists(other));

    choose(noLibrary);
    bench.AnswerMessage(LibraryDialog::unusable, IDOK);
    bench.AnswerDialog(openFileDialog, [&](Window) { bench.Key(VK_ESCAPE); }); // it asks again
    bench.Choose(CommandId::ShellLibrary);
    ASSERT_FALSE(bench.shown.empty());
    EXPECT_EQ(libraries.Rows(), "test.kvl(Queries User Objects Windows)");
    EXPECT_EQ(bench.shown.back().text, "The file \"" + noLibrary.string() + "\" is no library.");
}

TEST_F(LibraryTreeTest, IsAsWideAsTheDeveloperPullsItAndStaysHidden)
{
    // The work area begins where the tree ends, so its left edge measures the width of the tree
    // and is 0 while the tree is hidden.
    auto const edge = [&] { return GetWindowRect(bench.environment.mdiClient).left; };
    int const before = edge();
    // Grips the border two pixels left of the work area and pulls it by 60, from before - 2 to
    // before + 58, so the edge moves by the same 60.
    bench.Drag({ before - 2, 300 }, { before + 58, 300 });
    EXPECT_EQ(edge(), before + 60);
    bench.Choose(CommandId::ShowLibraries);
    EXPECT_EQ(edge(), 0);
    // Restoring the libraries fills the tree but must not bring it back after the developer has
    // hidden it. The width pulled before returns with the next command, along with the focus.
    bench.mainWindow.RestoreLibraries();
    EXPECT_EQ(edge(), 0);
    bench.Choose(CommandId::ShowLibraries);
    EXPECT_EQ(edge(), before + 60);
    EXPECT_EQ(GetClassName(GetFocus()), treeViewClass);
}

}
