/*
 * Checks what a runtime does when its library list has several entries: which library a class is
 * taken from, and which objects would suffer if one were removed. The fixture appends two empty
 * libraries to the one of TestLibrary, and the tests fill them by place. One test has another
 * program lock the first library while classes are loaded. The other turns the answer of
 * vmFindLosses into one line of text and compares it before and after a second copy of the object
 * exists.
 */
#include "platform/runtime/Dependents.h"
#include "tests/OtherProgram.h"
#include "tests/runtime/TestLibrary.h"

#include <sqlite3.h>

#include <thread>

namespace {

// Three libraries on the list, of which two can have a class of the same name.
class OtherLibraries : public testing::Test {
protected:
    // TestLibrary has put its own library at place 0, so these two take places 1 and 2. A Restart
    // of the library would drop them from the list again.
    OtherLibraries()
    {
        for (auto const* const name : { "second.kvl", "third.kvl" }) {
            auto const path = (library.folder / name).string();
            EXPECT_TRUE(vmCreateLibrary(path));
            library.runtime->libraryList.push_back(path);
        }
    }

    std::string const& Path(std::size_t place) const { return library.runtime->libraryList[place]; }
    void Write(std::size_t place, std::string const& entry, std::string const& text) const
    {
        auto const file = vmOpenLibrary(Path(place), LibraryAccess::Write);
        EXPECT_TRUE(vmLibWriteEntry(*file, entry, TestLibrary::Stored(text)));
    }

    TestLibrary library;
};

std::string Declare(std::string const& head) { return "global type " + head + "\nend type\n"; }

}

// Place 1 has a w_base as well. Taking that one while place 0 is locked would build w_heir on the
// wrong ancestor without a word, so the load has to fail instead.
TEST_F(OtherLibraries, AreNotSearchedInThePlaceOfALockedOne)
{
    Write(0, "w_base.srw", Declare("w_base from window"));
    Write(1, "w_base.srw", Declare("w_base from window"));
    Write(2, "w_heir.srw", Declare("w_heir from w_base"));
    auto& runtime = *library.runtime;
    auto const load = [&] { return vmLoadClass(runtime, Path(2), "w_heir", SystemType::Window); };
    {
        // Tell comes after BEGIN EXCLUSIVE, so the lock is already held when the word is given.
        // The transaction is not ended by the function, which stays in pause(); the lock goes with
        // the end of this block.
        OtherProgram const save([&](int ready) {
            sqlite3* file = nullptr;
            sqlite3_open(Path(0).c_str(), &file);
            sqlite3_exec(file, "BEGIN EXCLUSIVE", nullptr, nullptr, nullptr);
            Tell(ready);
            pause();
        });
        EXPECT_FALSE(load());
        EXPECT_NE(vmGetSourceFailure(runtime).reason.find("in use by another program"), std::string::npos)
            << vmGetSourceFailure(runtime).reason;
        // The clock starts after the first refused load, which may have waited for the lock. The
        // five that follow must stay below 900 ms together.
        auto const begin = std::chrono::steady_clock::now();
        for (int time = 0; time < 5; ++time)
            EXPECT_FALSE(load());
        EXPECT_LT(std::chrono::steady_clock::now() - begin, std::chrono::milliseconds(900))
            << "one wait is enough";
    }
    // The same runtime has to recover from the refusal by itself: there is no Restart before the
    // next load.
    std::this_thread::sleep_for(std::chrono::seconds(2));
    auto const heir = load();
    ASSERT_TRUE(heir);
    // w_heir lies at place 2, so a first part from place 0 belongs to its ancestor, and to the
    // right one of the two copies.
    EXPECT_EQ(vmGetClassLibrary(runtime, vmGetParts(runtime, heir).at(0)), Path(0));
}

TEST_F(OtherLibraries, TellWhatBecomesOfThoseWhoNeedAnObject)
{
    Write(0, "u_a.sru", Declare("u_a from userobject"));
    // The other case is on purpose: names are compared without regard to it, here and in w_calls.
    Write(0, "u_heir.sru", Declare("u_heir from U_A"));
    Write(0, "w_form.srw", Declare("w_form from window") + "type u_1 from u_a within w_form\nend type\n");
    // A name in a comment is no use of the object, so w_comment is absent from both expected
    // lists.
    Write(0, "w_comment.srw", Declare("w_comment from window") + "// u_a\n");
    Write(0, "w_form2.srw",
        "global type w_form2 from window\nstring MenuName = \"u_a\"\nend type\n"
        "event open;dw_1.DataObject = \"u_a@2\"\nend event\n");
    // Only d_list gets a line of its own below. The two named after w_form do not, and w_form is
    // listed once, with the 1 of its control and not the 2 that d_list has.
    for (auto const* const gridsheet : { "d_list", "w_form@1", "w_form@2" }) // with a drop-down list
        Write(0, std::string(gridsheet) + ".srd",
            "global type x from gridsheetobject\nend type\n"
            "type a from gridsheetcolumn within detail\nstring DataObject = \"u_a\"\nend type\n");
    Write(0, "w_calls.srw", Declare("w_calls from window") + "event open;U_A lu_a\nend event\n");
    Write(0, "w_opens.srw",
        Declare("w_opens from window") + "event open;Open(iw_any, \"u_a\") // by its name\nend event\n");
    Write(2, "w_far.srw", Declare("w_far from u_a"));
    // A library that cannot be read is reported by its path, since it might hold further users of
    // the object.
    library.runtime->libraryList.push_back("/gone.kvl");
    auto const describe = [&] {
        std::vector<std::string> const names { "u_a", "u_a@2" };
        auto const found = vmFindLosses(*library.runtime, Path(0), names);
        std::string text;
        // The digit is the kind of loss. In the expected text 0 stands with heirs, 1 with a window
        // that holds such a control, 2 with names in properties, and 3 with scripts.
        for (auto const& each : found.objects)
            text += each.name + " " + std::to_string(static_cast<int>(each.loss))
                + (each.otherLibrary.empty() ? ", " : " other, ");
        for (auto const& path : found.unread)
            text += path;
        return text;
    };
    EXPECT_EQ(
        describe(), "d_list 2, u_heir 0, w_calls 3, w_form 1, w_form2 2, w_opens 3, w_far 0, /gone.kvl");
    Write(2, "u_a.sru", Declare("u_a from userobject")); // the one beside it comes first
    // The others now fall back on the copy at place 2, hence "other". w_far has that copy beside
    // it, loses nothing and leaves the list.
    EXPECT_EQ(describe(),
        "d_list 2 other, u_heir 0 other, w_calls 3 other, w_form 1 other, w_form2 2 other, w_opens 3 other, "
        "/gone.kvl");
}
