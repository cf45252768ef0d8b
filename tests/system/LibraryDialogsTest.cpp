/*
 * Works the dialogs for choosing and saving library entries by keys alone, on two real library
 * files in a temporary folder. A dialog blocks its caller, so each test first gives the Bench a
 * handler or an answer and then makes the call that opens the dialog; the handler types while it
 * is open. The libraries on offer come from runtime.libraryList, and the settings carry the last
 * choice and the list to the next start. What the dialogs return or store is then compared.
 */
#include "platform/system/libraries/LibraryDialogs.h"

#include "platform/libraries/Libraries.h"
#include "platform/runtime/Runtime.h"
#include "platform/system/Settings.h"
#include "platform/system/frame/MainWindow.h"
#include "platform/system/frame/PainterMessages.h"
#include "platform/system/libraries/LibraryDialogResources.h"
#include "platform/system/libraries/LibraryList.h"
#include "platform/values/Formats.h"
#include "platform/windows/Input.h"
#include "platform/windows/desktop/Bench.h"
#include "platform/windows/dialogs/Dialogs.h"
#include "tests/StartedPainters.h"

#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>

namespace fs = std::filesystem;

namespace {

// The shell with two libraries, worked by keys alone.
class LibraryDialogsTest : public testing::Test {
protected:
    // The libraries and the settings service are there before the main window is built.
    LibraryDialogsTest()
    {
        fs::create_directories(folder);
        runtime.libraryList
            = { Make("first.kvl",
                    { "w_dialog.srw", "w_order.srw", "w_order_list.srw", "w_zoo.srw", "m_order.srm" }),
                  Make("second.kvl", { "w_other.srw", "w_z.srw" }) };
        environment.services.RegisterService<Settings>(settings);
        mainWindow.emplace(environment);
        bench.Run();
    }
    ~LibraryDialogsTest() override { fs::remove_all(folder); }

    // Creates a library whose entries all have the comment "About " and their full name, which a
    // later test expects to find in the dialog.
    std::string Make(std::string const& name, std::vector<std::string> const& entries) const
    {
        std::string const path = (folder / name).string();
        EXPECT_TRUE(vmCreateLibrary(path)) << LibraryFailure();
        auto const library = vmOpenLibrary(path, LibraryAccess::Write);
        for (std::string const& entry : entries)
            EXPECT_TRUE(vmLibWriteEntry(*library, entry, "text", "About " + entry));
        return path;
    }

    // Runs the save dialog, with a callback that accepts the choice and keeps a copy. The result
    // of the dialog must agree with whether the callback ran; leaving the dialog gives an empty
    // optional.
    std::optional<SaveChoice> ChooseName(EntryKind kind, std::string const& name, std::string const& library,
        AskForName ask = AskForName::always)
    {
        std::optional<SaveChoice> choice;
        bool const isSaved
            = libSaveAsDialog(environment, kind, {}, name, library, ask, [&](auto const& each) {
                  choice = each;
                  return true;
              });
        EXPECT_EQ(isSaved, choice.has_value());
        return choice;
    }

    // The process number keeps test runs at the same time out of each other's folders.
    fs::path const folder = fs::temp_directory_path() / ("dialogs-" + std::to_string(getpid()));
    Bench bench;
    StartedPainters const painters;
    Runtime runtime;
    Settings settings { {} };
    Environment environment { runtime };
    // Built in the constructor body, when the services are registered, and as the last member
    // destroyed before everything it uses.
    std::optional<MainWindow> mainWindow;
};

using Keys = std::function<void(Bench&)>;

TEST_F(LibraryDialogsTest, AnObjectIsFoundByTypingAndOpenedByReturn)
{
    // Typing selects the first name that begins with the text, in any case. Without a match in the
    // current library the others are searched, so "w_ot" leads to second.kvl. A full match goes
    // first: "w_z" finds w_z in second.kvl although first.kvl has w_zoo, and "w_zo" leads back to
    // w_zoo.
    struct {
        char const* what;
        ChooseFor purpose;
        Keys keys;
        std::string expected; // action, library and name; empty: nothing is chosen
    } const cases[] = {
        { "first one", ChooseFor::opening, [](Bench& b) { b.Key(VK_RETURN); }, "0 first.kvl w_dialog" },
        { "typed", ChooseFor::opening, [](Bench& b) { b.Type("W_ORDER_\n"); }, "0 first.kvl w_order_list" },
        { "next one", ChooseFor::opening,
            [](Bench& b) {
                b.Type("w_o");
                // "w_o" selects w_order, and one step down is w_order_list.
                b.Key(VK_DOWN);
                b.Key(VK_RETURN);
            },
            "0 first.kvl w_order_list" },
        { "other library", ChooseFor::opening,
            [](Bench& b) {
                b.Key('L', Bench::alt);
                // The letter selects second.kvl in the list of libraries, and Return opens its
                // first window.
                b.Type("s\n");
            },
            "0 second.kvl w_other" },
        { "in another library", ChooseFor::opening, [](Bench& b) { b.Type("w_ot\n"); },
            "0 second.kvl w_other" },
        { "of just that name", ChooseFor::opening, [](Bench& b) { b.Type("w_z\n"); }, "0 second.kvl w_z" },
        { "and back again", ChooseFor::opening, [](Bench& b) { b.Type("w_zo\n"); }, "0 first.kvl w_zoo" },
        { "typed, then another library", ChooseFor::opening,
            [](Bench& b) {
                b.Type("w_ot");
                b.Key('L', Bench::alt);
                b.Type("s\n");
            },
            "0 second.kvl w_other" },
        { "typed, and not in the other library", ChooseFor::opening,
            [](Bench& b) {
                b.Type("w_order");
                b.Key('L', Bench::alt);
                // The second library has no w_order, so this Return opens nothing and the dialog
                // stays. The typed name is kept, and the Return in first.kvl finds it.
                b.Type("s\n");
                b.Type("f\n");
            },
            "0 first.kvl w_order" },
        { "typed, and only where nobody looks now", ChooseFor::opening,
            [](Bench& b) {
                b.Type("w_order");
                b.Key('L', Bench::alt);
                b.Type("s\n\n"); // shows where it lies, and opens it
            },
            "0 first.kvl w_order" },
        { "ancestor", ChooseFor::opening,
            [](Bench& b) {
                b.Type("w_order");
                b.Key('I', Bench::alt);
            },
            "6 first.kvl w_order" },
        { "ancestor only", ChooseFor::inheriting, [](Bench& b) { b.Key(VK_RETURN); },
            "6 first.kvl w_dialog" },
        { "new one", ChooseFor::opening, [](Bench& b) { b.Key('W', Bench::alt); }, "1 first.kvl " },
        { "left", ChooseFor::opening, [](Bench& b) { b.Key(VK_ESCAPE); }, "" },
        { "unknown", ChooseFor::opening,
            [](Bench& b) {
                b.Type("w_x\n");
                // The unknown name is still in the field after the message; new typing must
                // replace it, or the search would be for "w_xw_d".
                b.Type("w_d\n"); // in place of the former
            },
            "0 first.kvl w_dialog" },
    };
    // One answer is enough, since only the "unknown" case brings up this message.
    bench.AnswerMessage(LibraryDialog::notFound, IDOK);
    for (auto const& c : cases) {
        // The dialog begins with the last choice, so it is cleared; otherwise a case would depend
        // on the one before.
        settings.Set("Libraries", "Window", "");
        settings.Set("Libraries", "Window Library", "");
        bench.AnswerDialog(LibraryDialog::open, [&](Window) { c.keys(bench); });
        auto const request = libSelectObjectDialog(environment, EntryKind::window, {}, c.purpose);
        EXPECT_EQ(request ? FormatText("%i %s %s", request->action,
                      fs::path(request->library).filename().string(), request->entry)
                          : "",
            c.expected)
            << c.what;
    }
}

TEST_F(LibraryDialogsTest, FileOpenAsksAndBeginsWithTheLastChoice)
{
    std::string opened;
    // Takes the place of opening a painter, and only notes the request.
    mainWindow->openPainter = [&](PainterOpenRequest const& request) {
        opened += FormatText("%i %s ", request.objectKind, request.entry);
    };
    // The handler has to be set first, because the last of these keys opens the dialog.
    auto const open = [&](Keys const& keys) {
        bench.AnswerDialog(LibraryDialog::open, [&](Window) { keys(bench); });
        bench.Key('F', Bench::alt);
        bench.Type("ow");
    };
    open([](Bench& b) {
        b.Key('L', Bench::alt);
        b.Key(VK_DOWN);
        b.Key(VK_RETURN);
    });
    // Return alone repeats the choice made before, w_other of the second library. Escape then adds
    // nothing, so two entries are expected from three dialogs.
    open([](Bench& b) { b.Key(VK_RETURN); });
    open([](Bench& b) { b.Key(VK_ESCAPE); });
    EXPECT_EQ(opened, "1002 w_other 1002 w_other ");
}

TEST_F(LibraryDialogsTest, SaveAsTakesOnlyNamesThatCanBeSaved)
{
    // Answers in the order of the names typed below: "1st" and "window" are bad names, and
    // "W_Order" meets the stored w_order, as case makes no difference. The first question about
    // replacing gets No, the one after the comment Yes.
    bench.AnswerMessage(LibraryDialog::badName, IDOK);
    bench.AnswerMessage(LibraryDialog::badName, IDOK);
    bench.AnswerMessage(LibraryDialog::replace, IDNO);
    bench.AnswerMessage(LibraryDialog::replace, IDYES);
    bench.AnswerDialog(LibraryDialog::save, [&](Window dialog) {
        for (char const* const refused : { "1st\n", "window\n", "W_Order\n" }) {
            bench.Type(refused);
            // The focus lies in the edit field inside the name control, hence the parent. After a
            // refusal the user must be able to type another name at once.
            EXPECT_EQ(GetDlgCtrlID(GetParent(GetFocus())), LibraryDialog::name) << refused;
        }
        EXPECT_EQ(GetDlgItemText(dialog, LibraryDialog::name), "W_Order");
        bench.Key('C', Bench::alt);
        // This Return confirms the whole dialog again with W_Order still in place, and the name is
        // returned in the case it was typed in.
        bench.Type("Takes orders\n");
    });
    auto const choice = ChooseName(EntryKind::window, "w_dialog", runtime.libraryList[0]);
    ASSERT_TRUE(choice);
    EXPECT_NE(bench.shown.at(0).text.find("_ $ # % -"), std::string::npos) << bench.shown.at(0).text;
    EXPECT_EQ(choice->name, "W_Order");
    EXPECT_EQ(choice->library, runtime.libraryList[0]);
    EXPECT_EQ(choice->comment, "Takes orders");
}

TEST_F(LibraryDialogsTest, SaveAsksOnlyForWhatIsMissing)
{
    std::string const library = runtime.libraryList[1];
    // Name and library are both known, so no dialog appears and none is prepared. The comment
    // stays unset, which differs from an empty one.
    auto choice = ChooseName(EntryKind::window, "w_other", library, AskForName::whenMissing);
    ASSERT_TRUE(choice);
    EXPECT_EQ(choice->library, library);
    EXPECT_FALSE(choice->comment);

    // The first Return comes with an empty name and must leave the dialog open; the second one
    // saves.
    bench.AnswerDialog(LibraryDialog::save, [&](Window) { bench.Type("\nw_new\n"); }); // needs a name
    choice = ChooseName(EntryKind::window, "", "", AskForName::whenMissing);
    ASSERT_TRUE(choice);
    EXPECT_EQ(choice->name, "w_new");

    // Where it is stored already it replaces nothing but itself.
    bench.AnswerDialog(LibraryDialog::save, [&](Window) { bench.Key(VK_RETURN); });
    choice = ChooseName(EntryKind::window, "w_other", library);
    ASSERT_TRUE(choice);
    // The comment stored with the entry is offered, so saving with Return alone keeps it.
    EXPECT_EQ(choice->comment, "About w_other.srw");
}

TEST_F(LibraryDialogsTest, ANewObjectGoesWhereSomethingWasSavedLast)
{
    environment.lastObject = { .entry = "w_other", .library = runtime.libraryList[1] };
    // Reports lastObject as saved. The library is remembered from this, and a menu saved next is
    // offered the same one although a window was saved there.
    SendMessage(environment.mainWindow, PainterMessage::ObjectSaved, ObjectChange::saved);
    bench.AnswerDialog(LibraryDialog::save, [&](Window) { bench.Type("m_first\n"); });
    auto const choice = ChooseName(EntryKind::menu, "", "", AskForName::whenMissing);
    ASSERT_TRUE(choice);
    EXPECT_EQ(choice->library, runtime.libraryList[1]);
}

TEST_F(LibraryDialogsTest, SaveAsMakesTheLibraryWhosePathIsTyped)
{
    // Types a path in the library field, checks that the note below contains the given words, and
    // confirms. Returns the library chosen, or an empty string if the dialog was left.
    auto const saveIn = [&](std::string const& typed, std::string const& note) {
        bench.AnswerDialog(LibraryDialog::save, [&](Window dialog) {
            bench.Key('L', Bench::alt);
            bench.Type(typed);
            EXPECT_NE(GetDlgItemText(dialog, LibraryDialog::emptyNote).find(note), std::string::npos)
                << typed;
            bench.Key(VK_RETURN);
            // This path lies in a folder that does not exist. The library can't be made and the
            // dialog stays open after the message, so only Escape ends it.
            if (typed.find("nowhere") != typed.npos)
                bench.Key(VK_ESCAPE);
        });
        // Offers the last library of the list. Each new one is put at the end, so the folder used
        // for a bare name changes along the way.
        auto const choice = ChooseName(EntryKind::window, "w_new", runtime.libraryList.back());
        return choice ? choice->library : "";
    };
    auto const third = (folder / "third.kvl").string(), fourth = (folder / "fourth.kvl").string();
    EXPECT_EQ(saveIn(third, "is new"), third);
    // A bare name gets the extension and the folder of the offered library, here that of
    // third.kvl.
    EXPECT_EQ(saveIn("fourth", "is new"), fourth);
    // Found in the list whatever the case, so no second library is made; the note says that it is
    // empty instead.
    EXPECT_EQ(saveIn("FOURTH", "has no window yet"), fourth);
    // One of the list needs no folder. A new one comes into the folder of the one that is offered.
    fs::create_directory(folder / "below");
    auto const fifth = (folder / "below/fifth.kvl").string(), sixth = (folder / "below/sixth.kvl").string();
    EXPECT_EQ(saveIn(fifth, "is new"), fifth);
    // The library on offer is now in "below", yet the name is found in the list first. "sixth" is
    // not in it and is made in "below".
    EXPECT_EQ(saveIn("fourth", "has no window yet"), fourth);
    EXPECT_EQ(saveIn("sixth", "is new"), sixth);
    EXPECT_TRUE(vmOpenLibrary(third, LibraryAccess::Write) && vmOpenLibrary(fourth, LibraryAccess::Write));
    bench.AnswerMessage(LibraryDialog::unusable, IDOK);
    EXPECT_EQ(saveIn((folder / "nowhere" / "x.kvl").string(), "is new"), "");

    // They are there after the next start, too, also one that cannot be reached, until they are taken out.
    fs::remove(third);
    // The file is gone but its entry stays in the list, so the dialog can show it and only saving
    // there is barred.
    bench.AnswerDialog(LibraryDialog::save, [&](Window dialog) {
        EXPECT_FALSE(IsWindowEnabled(GetDlgItem(dialog, IDOK))); // it may come back
        bench.Key(VK_ESCAPE);
    });
    EXPECT_FALSE(ChooseName(EntryKind::window, "w_new", third));
    // Emptied so that the list can only come from the settings. The two libraries of the fixture
    // were put in directly and never stored, so they do not return.
    runtime.libraryList.clear();
    OpenLibraryList(environment);
    EXPECT_EQ(runtime.libraryList, (std::vector { third, fourth, fifth, sixth }));
    // Taking a library out must also change what is stored, or it would be back after
    // OpenLibraryList.
    RemoveLibrary(environment, third);
    OpenLibraryList(environment);
    EXPECT_EQ(runtime.libraryList, (std::vector { fourth, fifth, sixth }));
}

}
