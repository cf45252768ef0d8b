/*
 * Checks the life of an entry while painters edit it: it is made in memory or loaded, changed
 * through its source texts, compiled, saved, copied or dropped, and read again. Changes stay in
 * the runtime until vmSaveObject writes them, so the tests compare three things: the classes in
 * memory, the text in the library and what a load gives after a restart or a drop. The later tests
 * add claims, by which painters keep each other from changing what they use, and files that change
 * from outside.
 */
#include "platform/compiler/Compiler.h"
#include "platform/runtime/PainterClaims.h"
#include "platform/runtime/Scripts.h"
#include "tests/runtime/TestLibrary.h"

namespace {

// The title belongs to windows and the text to buttons; each number holds only within its own
// system class.
constexpr int titleField = 10, textField = 22;

class Entries : public testing::Test {
protected:
    // Asks library for the runtime at each call, so no test carries a reference to it across
    // library.Restart().
    Runtime& runtime() { return *library.runtime; }
    std::string Text(ClassRef ref, int field)
    {
        return vmGetValue(*vmCreateDefaultInstance(runtime(), ref), field).Text();
    }
    // A window in memory with a button, as a painter makes it.
    EntryId Create(std::string_view name)
    {
        // The entry gets no library here, and w_a.srw is missing from the library until a save.
        // The main class has to bear the name of the entry, since the tests look it up by that
        // name.
        auto const entry = vmCreateClassEntry(runtime(), {}, name, SystemType::Window);
        EXPECT_TRUE(vmCreateNestedClass(runtime(), entry, name, systemClass(SystemType::Window)));
        EXPECT_TRUE(vmCreateNestedClass(runtime(), entry, "cb_1", systemClass(SystemType::CommandButton)));
        return entry;
    }
    // Gives both classes a source, as the button's text names the window it lies within and has to
    // change along with the window's name. The texts are only stored here; values change when the
    // entry is compiled, or saved and loaded again.
    void Declare(EntryId entry, std::string const& name, std::string const& title)
    {
        EXPECT_TRUE(vmSetObjectSource(runtime(), vmFindObject(runtime(), entry, name),
            "global type " + name + " from window\r\nstring Title = \"" + title + "\"\r\nend type\r\n"));
        EXPECT_TRUE(vmSetObjectSource(runtime(), vmFindObject(runtime(), entry, "cb_1"),
            "type cb_1 from commandbutton within " + name + "\r\nend type\r\n"));
    }

    TestLibrary library;
};

}

TEST_F(Entries, AreTheSameAfterSaveAndReopen)
{
    auto entry = Create("w_a");
    auto const button = vmFindObject(runtime(), entry, "cb_1");
    // The list already has w_a, although nothing has been saved yet.
    EXPECT_EQ(vmListLibraryEntries(runtime(), SystemType::Window, library.path),
        std::vector<std::string> { "w_a" });
    vmSetScriptSource(runtime(), button, 50, "event clicked;Beep(1)\r\nend event\r\n");
    // Returns the number of the new event. The same number must lead to ue_go after the restart,
    // or scripts would hang on the wrong event.
    auto const own
        = vmCreateEvent(runtime(), button, { .name = "ue_go" }, "event ue_go;Beep(2)\r\nend event");
    vmSetVariablesText(runtime(), vmFindObject(runtime(), entry, "w_a"), VariableScope::instance,
        "type variables\r\ninteger ii_a[10]\r\nend variables");
    ASSERT_TRUE(vmSaveObject(runtime(), entry, {}, "first one"));
    auto const text = library.Read("w_a.srw");

    library.Restart();
    // The entry and its classes are looked up anew after the restart instead of using the old
    // references.
    entry = library.Load("w_a");
    auto const again = vmFindObject(runtime(), entry, "cb_1");
    EXPECT_EQ(vmGetClassName(runtime(), vmGetEnclosingClass(runtime(), again)), "w_a");
    EXPECT_EQ(vmGetScriptText(runtime(), again, 50), "event clicked;Beep(1)\r\nend event\r\n");
    EXPECT_EQ(vmGetScriptName(runtime(), again, own), "ue_go");
    // Variables are found whatever the case: the text declares ii_a.
    EXPECT_EQ(vmFindVariable(runtime(), entry, "II_A"), VariableScope::instance);
    // An empty comment argument of {} leaves the stored comment alone, so "first one" is still
    // there afterwards. The second save must also give the same text, byte for byte.
    ASSERT_TRUE(vmSaveObject(runtime(), entry, {}, {}));
    auto const stored = vmOpenLibrary(library.path, LibraryAccess::Read);
    EXPECT_EQ(vmLibGetEntryInfo(*stored, "w_a.srw")->comment, "first one");
    EXPECT_EQ(library.Read("w_a.srw"), text);
}

TEST_F(Entries, KeepTextsBetweenTheDeclarationsAndCodeOfAnyForm)
{
    // Holds what a simple reader would trip over: keywords in mixed case, a value carried over by
    // &, "end on" inside a comment and the start of a comment inside a string. Saving an unchanged
    // entry must give all of it back.
    auto const text = TestLibrary::Stored(
        "// made by hand\n\nFORWARD\nend forward\n/* main */ Global Type w_a From Window // it\n"
        "\tinteger X=&\n 5\nEnd Type\nglobal w_a w_a\n\n\n"
        "on open;\n/* end on */\nstring s = \"/*\"\nend on\n// the end\n");
    // Write puts an entry there first; the library call then replaces it with exactly the text
    // above.
    library.Write("w_a.srw", "x");
    ASSERT_TRUE(vmLibWriteEntry(*vmOpenLibrary(library.path, LibraryAccess::Write), "w_a.srw", text));
    auto const entry = library.Load("w_a");
    auto const main = vmFindObject(runtime(), entry, "w_a");
    EXPECT_EQ(library.Number(main, 4), 5);
    EXPECT_TRUE(vmScriptExists(runtime(), main, 54));
    ASSERT_TRUE(vmSaveObject(runtime(), entry, {}, ""));
    EXPECT_EQ(library.Read("w_a.srw"), text);
}

TEST_F(Entries, GiveTheirTextsInPieces)
{
    std::string const ticking = "type prototypes\nfunction long Tick() library \"x\"\nend prototypes\n",
                      text
        = "forward\nend forward\nglobal type w_a from window\nend type\nglobal w_a w_a\n"
          "global variables\nlong gl_a\nend variables\ntype variables\nlong il_a\nend variables\n"
        + ticking
        + "public function long of_a ();return 1\nend function\n"
          "public subroutine of_b ();return\nend subroutine\nevent open;Beep(1)\nend event\n";
    library.Write("w_a.srw", text);
    auto const entry = library.Load("w_a");
    auto const main = vmFindObject(runtime(), entry, "w_a");
    EXPECT_EQ(vmGetVariablesText(runtime(), main, VariableScope::global),
        "global variables\r\nlong gl_a\r\nend variables\r\n");
    // A section the source does not have reads as an empty text, not as an empty block with its
    // head and end.
    EXPECT_EQ(vmGetVariablesText(runtime(), main, VariableScope::shared), "");
    EXPECT_EQ(vmGetPrototypesText(runtime(), main), TestLibrary::Stored(ticking));
    // Setting an empty text takes the whole section out of the saved source, with its head and end
    // lines.
    vmSetPrototypesText(runtime(), main, "");
    ASSERT_TRUE(vmSaveObject(runtime(), entry, {}, ""));
    EXPECT_EQ(library.Read("w_a.srw").find("Tick"), std::string::npos);

    using enum SectionKind;
    std::vector<SectionKind> kinds;
    std::string joined;
    // Each section comes without its last line break, which is put back here. That the joined text
    // equals the source shows that nothing falls between sections: the line "global w_a w_a" has
    // no kind of its own and so must lie in a neighbour.
    for (auto const& section : vmParseSource(text)) {
        kinds.push_back(section.kind);
        joined += section.text + "\n";
    }
    EXPECT_EQ(kinds,
        (std::vector {
            forward, type, variables, instanceVariables, prototypes, function, subroutine, event }));
    EXPECT_EQ(joined, text);
}

TEST_F(Entries, KnowWhichNamesAreTaken)
{
    auto const entry = Create("w_a");
    auto const isType = [&](std::string_view name) { return vmIsTypeDefined(runtime(), entry, name); };
    EXPECT_TRUE(isType("Long") && isType("Alignment") && isType("commandButton") && isType("W_A"));
    // A nested class such as cb_1 is an object of the window and takes no type name. Nor does w_b,
    // which is written only further down.
    EXPECT_FALSE(isType("cb_1") || isType("w_b") || isType(""));
    auto const button = vmFindObject(runtime(), entry, "CB_1");
    EXPECT_TRUE(button && button != vmFindObject(runtime(), entry, "w_a"));
    library.Write("w_b.srw", "global type w_b from window\nend type\n");
    // Names of entries in memory and of those in the library come in one list.
    EXPECT_EQ(vmListClassNames(runtime(), SystemType::Window), (std::vector<std::string> { "w_a", "w_b" }));
}

TEST_F(Entries, CompileAllOrNothing)
{
    auto const entry = Create("w_a");
    auto const main = vmFindObject(runtime(), entry, "w_a"), button = vmFindObject(runtime(), entry, "cb_1");
    Compiler compiler(runtime());
    Declare(entry, "w_a", "first");
    ASSERT_TRUE(cmpCompileEntry(compiler, entry));
    cmpEndCompile(compiler);

    Declare(entry, "w_a", "second");
    EXPECT_TRUE(vmSetObjectSource(
        runtime(), button, "type cb_1 from commandbutton within w_a\r\nboolean Cancel = maybe\r\nend type"));
    EXPECT_FALSE(cmpCompileEntry(compiler, entry));
    ASSERT_EQ(compiler.Messages().size(), 1u);
    EXPECT_EQ(compiler.Messages().front().line, 5);
    // The window's own text was good, but one failure in the entry keeps all values as they were
    // after the last good compile.
    EXPECT_EQ(Text(main, titleField), "first");
    // A source that does not compile cannot be saved either, so the library still has no w_a.srw.
    EXPECT_FALSE(vmSaveObject(runtime(), entry, {}, ""));
    EXPECT_EQ(library.Read("w_a.srw"), "(missing)");
    cmpEndCompile(compiler);

    // The declaration also gives the class its name, and the reference stays.
    EXPECT_TRUE(vmSetObjectSource(
        runtime(), button, "type cb_ok from commandbutton within w_a\r\nstring Text = \"OK\"\r\nend type"));
    ASSERT_TRUE(cmpCompileEntry(compiler, entry));
    EXPECT_EQ(vmFindObject(runtime(), entry, "cb_ok"), button);
    EXPECT_EQ(Text(button, textField), "OK");
    // The window's text was set before the failed compile and has waited since; it takes effect
    // now that the button is right as well.
    EXPECT_EQ(Text(main, titleField), "second");
}

TEST_F(Entries, LeaveDeletedClassesOutOfTheLibrary)
{
    auto const entry = Create("w_a");
    auto const button = vmFindObject(runtime(), entry, "cb_1");
    // A painter deletes by renaming, which keeps the class and its reference for an undo. The name
    // cb_1 is then free for another object.
    ASSERT_TRUE(vmRenameClass(runtime(), button, "\7deleted00000001"));
    auto const next = vmCreateNestedClass(runtime(), entry, "cb_1", systemClass(SystemType::CheckBox));
    // Undo has to wait while the checkbox bears the name; it works once that one is deleted.
    EXPECT_FALSE(vmRenameClass(runtime(), button, "cb_1"));
    ASSERT_TRUE(vmSaveObject(runtime(), entry, {}, ""));
    // The new cb_1 is a checkbox, so this word could only come from the deleted button.
    EXPECT_EQ(library.Read("w_a.srw").find("commandbutton"), std::string::npos);
    vmDeleteClass(runtime(), next);
    EXPECT_TRUE(vmRenameClass(runtime(), button, "cb_1"));
}

TEST_F(Entries, AreOnlySavedWhenTheyCanBeReadAgain)
{
    auto const entry = Create("w_a");
    ASSERT_TRUE(vmSaveObject(runtime(), entry, {}, ""));
    auto const text = library.Read("w_a.srw");
    // The runtime takes a name that the source syntax does not allow. The save has to notice this
    // before it writes, as the good text in the library would be lost otherwise.
    ASSERT_TRUE(vmCreateNestedClass(runtime(), entry, "9 lives", systemClass(SystemType::CommandButton)));
    EXPECT_FALSE(vmSaveObject(runtime(), entry, {}, ""));
    EXPECT_EQ(vmGetSourceFailure(runtime()).reason, "Here stands no name.");
    EXPECT_EQ(library.Read("w_a.srw"), text);
}

TEST_F(Entries, GoBackToTheLibraryWhenTheyAreDropped)
{
    auto entry = Create("w_a");
    ASSERT_TRUE(vmSaveObject(runtime(), entry, {}, ""));
    auto const button = vmFindObject(runtime(), entry, "cb_1");
    ASSERT_TRUE(vmCreateNestedClass(runtime(), entry, "cb_2", systemClass(SystemType::CommandButton)));
    ASSERT_TRUE(vmRenameClass(runtime(), button, "cb_other"));
    // Throws away what was done since the save: cb_2 disappears and cb_other is cb_1 again, under
    // the same reference.
    vmDropEntryClass(runtime(), entry);
    EXPECT_EQ(vmGetClassName(runtime(), button), "cb_1") << "the reference stays good";
    EXPECT_FALSE(vmFindObject(runtime(), entry, "cb_2"));

    entry = Create("w_untitled");
    vmDropEntryClass(runtime(), entry);
    // There is no saved text to go back to, so nothing is left of the entry and its name can be
    // used again.
    EXPECT_FALSE(vmLoadClass(runtime(), {}, "w_untitled", SystemType::Window));
    EXPECT_TRUE(Create("w_untitled"));
}

TEST_F(Entries, AreSavedUnderAnotherName)
{
    auto const entry = Create("w_a"), other = Create("w_b");
    Declare(entry, "w_a", "a");
    Declare(other, "w_b", "b");
    ASSERT_TRUE(vmSaveObject(runtime(), entry, {}, ""));
    ASSERT_TRUE(vmSaveObject(runtime(), other, {}, ""));
    auto const button = vmFindObject(runtime(), entry, "cb_1");

    // The painter writes the text with the new name, copies the entry and renames the copy's main class.
    Declare(entry, "w_a", "changed");
    auto const copy = vmCopyEntry(runtime(), entry, library.path, "w_b");
    // The copy takes the place of w_b in memory at once, while the library keeps the old w_b until
    // a save.
    EXPECT_EQ(vmLoadClass(runtime(), {}, "w_b", SystemType::Window), copy);
    auto const main = vmFindObject(runtime(), copy, "w_a");
    // Classes have the same numbers in the copy, so a painter only has to exchange the entry in
    // its references. This is also why main.cls, taken from the first copy, fits the second one
    // below.
    EXPECT_EQ(vmFindObject(runtime(), copy, "cb_1").cls, button.cls);
    vmDropEntryClass(runtime(), copy); // the save failed
    EXPECT_EQ(Text(vmLoadEntryClass(runtime(), {}, "w_b", SystemType::Window), titleField), "b");

    auto const second = vmCopyEntry(runtime(), entry, library.path, "w_b");
    ASSERT_TRUE(vmRenameClass(runtime(), { second, main.cls }, "w_b"));
    Declare(second, "w_b", "changed");
    ASSERT_TRUE(vmSaveObject(runtime(), second, library.path, ""));
    vmDropEntryClass(runtime(), entry);
    // The text "changed" was never saved as w_a, so dropping the entry brings back "a".
    EXPECT_EQ(Text(vmLoadEntryClass(runtime(), {}, "w_a", SystemType::Window), titleField), "a");
    library.Restart();
    EXPECT_EQ(Text(vmLoadEntryClass(runtime(), {}, "w_b", SystemType::Window), titleField), "changed");
}

TEST_F(Entries, HaveOneEditor)
{
    library.Write("w_a.srw", "global type w_a from window\nend type\n");
    library.Write("w_b.srw", "global type w_b from w_a\nend type\n");
    auto const ancestor = library.Load("w_a"), descendant = library.Load("w_b");
    ClaimHolder painter(runtime()), other(runtime());
    // Editing a descendant also uses its ancestors: others may still use w_a but not edit it, and
    // may not even use w_b.
    ASSERT_TRUE(vmLockObject(runtime(), painter, descendant, Claim::edit));
    EXPECT_FALSE(vmLockObject(runtime(), other, descendant, Claim::use));
    EXPECT_FALSE(vmLockObject(runtime(), other, ancestor, Claim::edit));
    EXPECT_TRUE(vmLockObject(runtime(), other, ancestor, Claim::use));
    EXPECT_TRUE(vmIsOpen(runtime(), other, ancestor, Claim::use));
    // Only claims of other holders count, so the painter does not find its own entry open.
    EXPECT_FALSE(vmIsOpen(runtime(), painter, descendant, Claim::use));

    // A second claim by the same holder replaces its first, here edit by use, and lets others in.
    EXPECT_TRUE(vmLockObject(runtime(), painter, descendant, Claim::use)); // no longer the editor
    EXPECT_TRUE(vmLockObject(runtime(), other, descendant, Claim::use));
    // Objects are counted, not claims: w_b is used by two holders and w_a by one, which gives 2.
    EXPECT_EQ(vmCountOpenObjects(runtime()), 2);
    vmUnlockObject(runtime(), painter, descendant);
    {
        ClaimHolder third(runtime());
        EXPECT_FALSE(vmLockObject(runtime(), third, descendant, Claim::edit));
        vmUnlockObject(runtime(), other, descendant);
        EXPECT_TRUE(vmLockObject(runtime(), third, descendant, Claim::edit));
    }
    // The holder called third ended with its block and gave up its claim, otherwise this would
    // fail.
    EXPECT_TRUE(vmLockObject(runtime(), other, descendant, Claim::edit));
}

TEST_F(Entries, AreUsedByAllThatIsBuiltFromThem)
{
    library.Write("u_in.sru", "global type u_in from userobject\nend type\n");
    library.Write("u_out.sru",
        "global type u_out from userobject\nend type\ntype u_1 from u_in within u_out\nend type\n");
    library.Write(
        "w_a.srw", "global type w_a from window\nend type\ntype u_2 from u_out within w_a\nend type\n");
    library.Write("w_b.srw", "global type w_b from w_a\nend type\n");
    // The way from w_b to u_in has three steps, over its ancestor w_a and the u_out placed there,
    // so a claim must follow both inheritance and placed objects.
    auto const inner = library.Load("u_in", SystemType::UserObject),
               outer = library.Load("u_out", SystemType::UserObject), heir = library.Load("w_b");
    ClaimHolder painter(runtime()), other(runtime());
    {
        // Holds the claim for as long as the object lives, which is to the end of this block.
        auto const edited = EntryClaim::Make(runtime(), painter, inner, Claim::edit);
        for (auto const claim : { Claim::use, Claim::edit })
            EXPECT_FALSE(vmLockObject(runtime(), other, heir, claim));
        EXPECT_TRUE(vmIsOpen(runtime(), other, outer, Claim::edit)) << "it cannot be placed now";
    }
    ASSERT_TRUE(vmLockObject(runtime(), painter, heir, Claim::edit));
    // It works in the other direction too: editing w_b counts as a use of u_in, which therefore
    // cannot be edited, while use by others goes on.
    EXPECT_FALSE(vmLockObject(runtime(), other, inner, Claim::edit));
    EXPECT_TRUE(vmIsOpen(runtime(), other, inner, Claim::use));
    EXPECT_TRUE(vmLockObject(runtime(), other, outer, Claim::use));
}

// Other programs work with the same libraries, and a backup may take the place of one.
TEST_F(Entries, FollowWhatOtherProgramsSave)
{
    auto const text = [](std::string const& head, std::string const& title) {
        return "global type " + head + "\nstring Title = \"" + title + "\"\nend type\n";
    };
    library.Write("w_a.srw", text("w_a from window", "old"));
    library.Write("w_b.srw", text("w_b from w_a", "heir"));
    auto const backup = library.folder / "backup";
    // Taken while w_a still has the title "old", to be put back later.
    std::filesystem::copy_file(library.path, backup);
    auto const heir = library.Load("w_b");
    // Loads w_a at each call, as a load is the moment at which a changed library is noticed.
    auto const titleOf
        = [&] { return Text(vmFindObject(runtime(), library.Load("w_a"), "w_a"), titleField); };

    library.Write("w_a.srw", text("w_a from window", "new"));
    EXPECT_EQ(titleOf(), "new");
    {
        ClaimHolder painter(runtime());
        ASSERT_TRUE(vmLockObject(runtime(), painter, heir, Claim::edit));
        // The painter edits w_b, which is built from w_a, so w_a must not change beneath it. The
        // new text is taken at the first load after the claim has ended.
        library.Write("w_a.srw", text("w_a from window", "newer"));
        EXPECT_EQ(titleOf(), "new") << "a painter works with it";
    }
    EXPECT_EQ(titleOf(), "newer");
    std::filesystem::copy_file(backup, library.path, std::filesystem::copy_options::overwrite_existing);
    // Any different text counts, even an older one: the backup goes back behind both later writes.
    EXPECT_EQ(titleOf(), "old");

    auto const entry = library.Load("w_a");
    EXPECT_FALSE(vmFindNewerText(runtime(), entry));
    auto const theirs = text("w_a from window", "theirs");
    library.Write("w_a.srw", theirs);
    // Refused, because the library now holds a text this entry has not seen, and saving would wipe
    // out the work of the other program.
    EXPECT_FALSE(vmSaveObject(runtime(), entry, {}, {}));
    EXPECT_EQ(library.Read("w_a.srw"), TestLibrary::Stored(theirs));
    auto const newer = vmFindNewerText(runtime(), entry);
    ASSERT_TRUE(newer);
    // Accepting only marks their text as seen and does not load it. The next save goes through and
    // writes the entry's own text, with the title "old", over theirs.
    vmAcceptNewerText(runtime(), entry, *newer);
    EXPECT_TRUE(vmSaveObject(runtime(), entry, {}, {}));
    EXPECT_FALSE(vmFindNewerText(runtime(), entry));
    EXPECT_EQ(library.Read("w_a.srw"), TestLibrary::Stored(text("w_a from window", "old")));
}

TEST_F(Entries, TellWhyTheyCannotBeRead)
{
    library.Write("w_a.srw", "global type w_a from window\nend type\n");
    // The entry has not been loaded yet, so the load must go to the file, whose size no longer
    // fits its contents.
    std::filesystem::resize_file(library.path, 5000);
    EXPECT_FALSE(vmLoadClass(runtime(), {}, "w_a", SystemType::Window));
    EXPECT_NE(vmGetSourceFailure(runtime()).reason.find("is damaged"), std::string::npos)
        << vmGetSourceFailure(runtime()).reason;
    std::filesystem::remove(library.path);
    // A missing library has a reason of its own, different from that of a damaged one.
    EXPECT_FALSE(vmLoadClass(runtime(), {}, "w_a", SystemType::Window));
    EXPECT_NE(vmGetSourceFailure(runtime()).reason.find("There is no library"), std::string::npos)
        << vmGetSourceFailure(runtime()).reason;
}
