/*
 * Checks what saving, deleting and opening do when the library changes behind the painter's back.
 * The test plays the other program by writing into the library or deleting from it directly, while
 * the developer's side goes through the painter and the library dialogs. A Yes holds only for the
 * state that was asked about: if the entry changes while the question is open, another question
 * follows. Changes to the classes an object is built on raise no question but appear as remarks in
 * the painter's frame.
 */
#include "platform/catalogue/PropertyWords.h"
#include "platform/runtime/PainterClaims.h"
#include "platform/system/frame/PainterFrame.h"
#include "platform/system/libraries/LibraryDialogResources.h"
#include "platform/system/libraries/LibraryDialogs.h"
#include "platform/windows/MessageLoop.h"
#include "platform/windows/dialogs/Dialogs.h"
#include "tests/painters/ObjectInPainter.h"

namespace {

// Another program works with the same library while the developer is asked something.
class OtherPrograms : public ObjectInPainter {
protected:
    // The title tells the versions apart, so that a test can see whose text is stored.
    static std::string Text(std::string const& name, std::string const& title)
    {
        return "global type " + name + " from window\nstring Title = \"" + title + "\"\nend type\n";
    }
    void SaveThere(std::string const& name, std::string const& title)
    {
        library.Write(name + ".srw", Text(name, title));
    }
    bool Holds(std::string const& name, std::string const& title) const
    {
        // The whole entry is compared, in the form in which the library stores it, so a save by
        // the painter does not pass for the other program's text.
        return library.Read(name + ".srw") == TestLibrary::Stored(Text(name, title));
    }
    // The other program works while the question is open. Then Yes is pressed, and the next question
    // answered.
    void SayYesAfter(
        TextId question, std::function<void()> const& work, std::pair<TextId, int> const& nextAnswer)
    {
        hasWorked = false;
        // Captured by copy, since the function is called long after the references passed in may
        // have ended.
        bench.answerOthers = [=, this](ModalWait const& wait) {
            // Another question does not touch the flag, because the comparison comes first. The
            // same question is taken over only once: when it comes again, hasWorked is already
            // true and the planned answer applies.
            if (TextId { wait.id } != question || std::exchange(hasWorked, true))
                return false;
            work();
            // The next answer is planned before the click, because Yes may bring up the next
            // question at once.
            bench.AnswerMessage(nextAnswer.first, nextAnswer.second);
            bench.Click(GetDlgItem(wait.window, IDYES));
            return true;
        };
    }
    bool Delete(std::string const& name)
    {
        // This is the developer's way to delete, which asks first. The tests use vmLibDeleteEntry
        // where the other program deletes.
        return libDeleteEntries(bench.environment, EntryKind::window, {}, library.path, name);
    }

    std::string Remarks() const
    {
        std::string text;
        for (auto const& message : PainterFrame::Around(painter->record.frameWindow)->messages)
            text += message.text;
        return text;
    }

    static constexpr auto edit = PainterOpenRequest::edit;
    bool hasWorked = false;
};

}

TEST_F(OtherPrograms, TakeANameThatWasFree)
{
    SaveThere("w_a", "mine");
    Open(edit, "w_a");
    // The choice is made while w_new does not exist yet, so nobody has agreed to replace anything.
    SaveChoice const free { "w_new", library.path, "" };
    SaveThere("w_new", "theirs");
    bench.AnswerMessage(LibraryDialog::replace, IDNO);
    EXPECT_FALSE(SaveObject(painter->record, free));
    EXPECT_TRUE(Holds("w_new", "theirs"));
    // Yes was meant for "theirs", but by then "newer" is stored. The question comes a second time,
    // and No leaves the newer text alone.
    SayYesAfter(
        LibraryDialog::replace, [&] { SaveThere("w_new", "newer"); }, { LibraryDialog::replace, IDNO });
    EXPECT_FALSE(SaveObject(painter->record, free));
    EXPECT_TRUE(Holds("w_new", "newer"));
    bench.AnswerMessage(LibraryDialog::replace, IDYES);
    EXPECT_TRUE(SaveObject(painter->record, free));
    EXPECT_FALSE(Holds("w_new", "newer"));
}

TEST_F(OtherPrograms, SaveOnceMoreBeforeTheAnswer)
{
    SaveThere("w_a", "mine");
    Open(edit, "w_a");
    SaveThere("w_a", "theirs");
    // The painter read "mine", so "theirs" already causes a question. "newer" arrives while it is
    // open and causes it again.
    SayYesAfter(LibraryDialog::replaceNewer, [&] { SaveThere("w_a", "newer"); },
        { LibraryDialog::replaceNewer, IDNO });
    EXPECT_FALSE(Save("w_a"));
    EXPECT_TRUE(Holds("w_a", "newer"));
}

TEST_F(OtherPrograms, SaveWhatIsAboutToBeDeleted)
{
    SaveThere("w_a", "old");
    SayYesAfter(LibraryDialog::deleteObject, [&] { SaveThere("w_a", "newer"); },
        { LibraryDialog::deleteNewer, IDNO });
    EXPECT_FALSE(Delete("w_a"));
    EXPECT_TRUE(Holds("w_a", "newer"));
    // The second question can also be answered with Yes, and then even the newest text is deleted.
    SayYesAfter(LibraryDialog::deleteObject, [&] { SaveThere("w_a", "newest"); },
        { LibraryDialog::deleteNewer, IDYES });
    EXPECT_TRUE(Delete("w_a"));
    EXPECT_EQ(library.Read("w_a.srw"), "(missing)");
}

TEST_F(OtherPrograms, DeleteWhatIsOpenHere)
{
    SaveThere("w_a", "mine");
    Open(edit, "w_a");
    ASSERT_TRUE(vmLibDeleteEntry(*vmOpenLibrary(library.path, LibraryAccess::Write), "w_a.srw"));
    bench.AnswerMessage(LibraryDialog::saveDeleted, IDNO);
    EXPECT_FALSE(Save("w_a"));
    EXPECT_EQ(library.Read("w_a.srw"), "(missing)");
    bench.AnswerMessage(LibraryDialog::saveDeleted, IDYES);
    EXPECT_TRUE(Save("w_a"));
    // The entry exists again and is the painter's own, so the second save needs no answer.
    EXPECT_TRUE(Save("w_a"));
    EXPECT_NE(library.Read("w_a.srw").find("mine"), std::string::npos);
}

TEST_F(OtherPrograms, ChangeAnAncestorThatAnotherPainterNeeds)
{
    SaveThere("w_base", "old");
    library.Write("w_open.srw", "global type w_open from w_base\nend type\n");
    library.Write("w_a.srw", "global type w_a from w_base\nend type\n");
    auto const opened = vmLoadClass(bench.runtime, library.path, "w_open", SystemType::Window);
    ClaimHolder other(bench.runtime);
    // This claim keeps w_open, and with it the old w_base, loaded in the runtime.
    ASSERT_TRUE(vmLockObject(bench.runtime, other, opened, Claim::use));
    Open(edit, "w_a");
    EXPECT_EQ(Remarks(), "");
    SaveThere("w_base", "new");
    ASSERT_TRUE(Save("w_a"));
    EXPECT_TRUE(Remarks().ends_with("close these painters first: w_a, w_open.")) << Remarks();
    Open(edit, "w_a");
    // Opening w_a again is not enough while w_open still uses the old w_base: the title stays
    // "old" and the remark comes back. Only after the claim is given up does the next opening read
    // "new".
    EXPECT_EQ(painter->record.mainObject->GetPropertyText(Property::Title), "old");
    EXPECT_NE(Remarks(), "");
    vmUnlockObject(bench.runtime, other, opened);
    Open(edit, "w_a");
    EXPECT_EQ(painter->record.mainObject->GetPropertyText(Property::Title), "new");
    EXPECT_EQ(Remarks(), "");
}

TEST_F(OtherPrograms, ChangeAUserObjectThatLiesOnAWindow)
{
    library.Write("u_a.sru", "global type u_a from userobject\nend type\n");
    library.Write("w_a.srw",
        "global type w_a from window\nuo_1 uo_1\nend type\n"
        "on w_a.create\nthis.uo_1=create uo_1\nthis.Control[]={this.uo_1}\nend on\n"
        "type uo_1 from u_a within w_a\nend type\n");
    Open(edit, "w_a");
    library.Write("u_a.sru", "global type u_a from userobject\ninteger Width = 400\nend type\n");
    ASSERT_TRUE(Save("w_a"));
    // u_a is not an ancestor of w_a but the class of a control on it, and its change is noticed
    // just the same.
    EXPECT_TRUE(Remarks().ends_with("close these painters first: w_a.")) << Remarks();
}

// Whoever closes the descendant now cannot open it again.
TEST_F(OtherPrograms, DeleteAnAncestor)
{
    SaveThere("w_base", "old");
    library.Write("w_a.srw", "global type w_a from w_base\nend type\n");
    Open(edit, "w_a");
    ASSERT_TRUE(vmLibDeleteEntry(*vmOpenLibrary(library.path, LibraryAccess::Write), "w_base.srw"));
    ASSERT_TRUE(Save("w_a"));
    EXPECT_TRUE(Remarks().starts_with("Another program has deleted w_base.")) << Remarks();
}

TEST_F(OtherPrograms, AClassFromAnotherLibraryThanLastTimeIsTold)
{
    auto const first = library.folder / "first.kvl", second = library.folder / "second.kvl";
    for (auto const& path : { first, second }) {
        ASSERT_TRUE(vmCreateLibrary(path.string()));
        TestLibrary::WriteInto(path.string(), "w_base.srw", "global type w_base from window\nend type\n");
    }
    library.Write("w_a.srw", "global type w_a from w_base\nend type\n");
    auto& list = bench.runtime.libraryList;
    // Both libraries have a w_base, and the first in the list wins.
    list = { library.path, first.string(), second.string() };
    Open(edit, "w_a");
    EXPECT_EQ(Remarks(), "");
    Close();
    // Position 0 is the library with w_a, so this takes out first.kvl and w_base is found in
    // second.kvl.
    list.erase(list.begin() + 1);
    Open(edit, "w_a");
    EXPECT_TRUE(Remarks().starts_with("w_base comes from " + second.string() + " now.")) << Remarks();
    // The library is the same as at the last opening, so there is nothing to tell.
    Open(edit, "w_a");
    EXPECT_EQ(Remarks(), "");
}
