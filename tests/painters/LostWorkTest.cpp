/*
 * Checks that work is not lost when window painters save, delete or are ended with the desktop,
 * even if another program has changed or blocked the library meanwhile. A test writes source texts
 * into a temporary library, opens a painter on one, changes it, and reads back what is stored.
 * Answers to messages and dialogs have to be given to the bench before the step that asks, and the
 * texts that were shown can be read afterwards. Work that cannot go to its own entry is looked for
 * under a name with "unsaved", in the same library, another one of the list or one beside the
 * settings.
 */
#include "controls/OleControlObject.h"
#include "painters/PaintedKinds.h"
#include "platform/catalogue/PropertyWords.h"
#include "platform/development/CommandIds.h"
#include "platform/source/ReservedWords.h"
#include "platform/system/ShellResources.h"
#include "platform/system/libraries/KeptWork.h"
#include "platform/system/libraries/LibraryDialogResources.h"
#include "platform/system/libraries/LibraryDialogs.h"
#include "platform/system/libraries/LibraryList.h"
#include "platform/values/Formats.h"
#include "platform/windows/desktop/Front.h"
#include "platform/windows/dialogs/Dialogs.h"
#include "resources/TextIds.h"
#include "surface/opening/PaintedObject.h"
#include "tests/painters/ObjectInPainter.h"

#include <sqlite3.h>

using namespace std::string_literals;

namespace {

// Ways to lose work by ordinary use.
class LostWork : public ObjectInPainter {
protected:
    void Retitle(std::string const& title)
    {
        painter->record.mainObject->SetPropertyText(Property::Title, title);
    }
    // Goes past the painter, as another program would. A failed assertion leaves only this helper,
    // and the test goes on behind the call.
    void WriteBytes(std::string const& entry, std::string const& bytes)
    {
        ASSERT_TRUE(vmLibWriteEntry(*vmOpenLibrary(library.path, LibraryAccess::Write), entry, bytes));
    }

    static constexpr auto edit = PainterOpenRequest::edit;
};

// Both controls draw on one entry of documents: ole_1 has no BinaryIndex and gets the first
// document, ole_2 gets the second one by its index 1.
constexpr auto withDocuments = R"(global type w_a from window
end type
type ole_1 from olecontrol within w_a
string BinaryKey = "w_a.win"
end type
type ole_2 from olecontrol within w_a
string BinaryKey = "w_a.win"
long BinaryIndex = 1
end type
)";

TEST_F(LostWork, DocumentsThatAnotherProgramHasChangedStay)
{
    // A document is stored as four bytes of length, the lowest first, and then its data, so
    // "\1\0\0\0a" is one that holds "a". The suffix s is needed: without it the string would end
    // at the first zero byte.
    auto const first = "\1\0\0\0a\1\0\0\0b"s, theirs = "\1\0\0\0a\1\0\0\0c"s;
    library.Write("w_a.srw", withDocuments);
    WriteBytes("w_a.bin", first);
    Open(edit, "w_a");
    WriteBytes("w_a.bin", theirs);
    Retitle("Changed");
    // Only the title differs, so the documents are not written, the other program's bytes stay,
    // and no question comes up.
    ASSERT_TRUE(Save("w_a"));
    EXPECT_EQ(library.Read("w_a.bin"), theirs);
    // Now the painter has changed documents of its own, and storing them would replace newer ones.
    // Hence the question, and No must leave the entry alone.
    AsOleControl(&Find("ole_1"))->SetDocument(nullptr);
    bench.AnswerMessage(LibraryDialog::replaceNewer, IDNO);
    EXPECT_FALSE(Save("w_a"));
    EXPECT_EQ(library.Read("w_a.bin"), theirs);
    bench.AnswerMessage(LibraryDialog::replaceNewer, IDYES);
    EXPECT_TRUE(Save("w_a"));
    // The painter's own documents are stored, not the "c" of the other program. As ole_1 has none
    // any more, "b" moves to the first place.
    EXPECT_EQ(library.Read("w_a.bin"), "\1\0\0\0b"s);
    // No answer is prepared: after the replacement the stored state counts as known, and a further
    // save asks nothing.
    EXPECT_TRUE(Save("w_a"));
}

TEST_F(LostWork, ATextAndItsDocumentsAreReplacedAfterOneQuestion)
{
    auto const first = "\1\0\0\0a\1\0\0\0b"s;
    library.Write("w_a.srw", withDocuments);
    WriteBytes("w_a.bin", first);
    Open(edit, "w_a");
    // Another program changes both entries, and leaves three documents where the painter has read
    // two.
    library.Write("w_a.srw", "global type w_a from window\nend type\n");
    WriteBytes("w_a.bin", "\1\0\0\0c\1\0\0\0a\1\0\0\0b"s);
    Retitle("Changed");
    // One answer serves for the text and the documents together. A second question would find none
    // prepared.
    bench.AnswerMessage(LibraryDialog::replaceNewer, IDYES);
    EXPECT_TRUE(Save("w_a"));
    EXPECT_EQ(library.Read("w_a.bin"), first);
}

TEST_F(LostWork, DamagedDocumentsAreToldAndKept)
{
    // The second length says 0x7F, which is 127 bytes, but only the four of "half" follow.
    auto const damaged = "\1\0\0\0a\x7F\0\0\0half"s;
    library.Write("w_a.srw", withDocuments);
    WriteBytes("w_a.bin", damaged);
    bench.AnswerMessage(TextId::BesideEntryDamaged, IDOK);
    Open(edit, "w_a");
    // What cannot be divided further becomes the document of ole_2 as a whole, with its four bytes
    // of length, so that nothing is dropped.
    EXPECT_EQ(AsOleControl(&Find("ole_2"))->GetDocument()->data, "\x7F\0\0\0half"s);
    Retitle("Changed");
    ASSERT_TRUE(Save("w_a"));
    EXPECT_EQ(library.Read("w_a.bin"), damaged);
    // Under a new name the documents are written afresh. The damaged rest now counts as a document
    // of 8 bytes, four of length and four of "half", and gets a length of its own in front.
    ASSERT_TRUE(Save("w_b"));
    EXPECT_EQ(library.Read("w_b.bin"), "\1\0\0\0a\x08\0\0\0\x7F\0\0\0half"s);
}

TEST_F(LostWork, ANameOfAnotherKindIsRefused)
{
    library.Write("w_a.srw", "global type w_a from window\nend type\n");
    Open(PainterOpenRequest::create, {}, userObjectKind);
    bench.AnswerMessage(TextId::NameOfOtherClass, IDOK);
    // The name belongs to a window in the same library, so a user object cannot have it. The
    // dialog stays open after the message and still holds what was typed.
    bench.AnswerDialog(LibraryDialog::save, [&](Window dialog) {
        bench.Type("w_a\n");
        EXPECT_NE(bench.shown.back().text.find("w_a.srw in " + library.path), std::string::npos);
        EXPECT_EQ(GetDlgItemText(dialog, LibraryDialog::name), "w_a");
        // Home and Delete take off the "w", and "u" in its place makes "u_a".
        bench.Key(VK_HOME);
        bench.Key(VK_DELETE);
        bench.Type("u\n"); // it can be mended
    });
    EXPECT_TRUE(KVWS_GroupSave(painter->record, SaveUnder::sameName, SaveFor::good));
    EXPECT_FALSE(library.Read("u_a.sru").empty());
}

TEST_F(LostWork, APageWithoutItsClassStays)
{
    // No library has u_gone, so neither page_1 nor u_1 has a class to load. The text already has
    // the form in which a save writes it, since it is compared whole afterwards.
    auto const text = TestLibrary::Stored(R"(forward
global type w_a from window
end type
type tab_1 from tab within w_a
end type
type page_1 from u_gone within tab_1
end type
type page_1 from u_gone within tab_1
end type
type tab_1 from tab within w_a
page_1 page_1
end type
type u_1 from u_gone within w_a
end type
end forward
global type w_a from window
tab_1 tab_1
u_1 u_1
end type
global w_a w_a
on w_a.create
this.tab_1=create tab_1
this.u_1=create u_1
this.Control[]={this.tab_1,&
this.u_1}
end on
on w_a.destroy
destroy(this.tab_1)
destroy(this.u_1)
end on
type tab_1 from tab within w_a
page_1 page_1
end type
on tab_1.create
this.page_1=create page_1
this.Control[]={this.page_1}
end on
on tab_1.destroy
destroy(this.page_1)
end on
type page_1 from u_gone within tab_1
string Text = "First"
end type
type u_1 from u_gone within w_a
integer X = 40
end type
)");
    WriteBytes("w_a.srw", text);
    Open(edit, "w_a");
    ASSERT_TRUE(Save("w_a"));
    EXPECT_EQ(library.Read("w_a.srw"), text);
    // A box with a message takes the place of the lost control. The text gives u_1 only an X, so
    // the painter has to supply a width and height in which the message can be read.
    auto const& box = Find("u_1").GetAttributes();
    EXPECT_EQ(box.text, "u_1: u_gone is missing");
    EXPECT_GT(box.width, 50);
    EXPECT_GT(box.height, 10);
}

TEST_F(LostWork, AnHeirIsNotDeletedWhileItsAncestorIsOpen)
{
    library.Write("w_base.srw", "global type w_base from window\nend type\n");
    library.Write("w_a.srw", "global type w_a from w_base\nend type\n");
    Open(edit, "w_base");
    bench.AnswerMessage(LibraryDialog::isInUse, IDOK);
    // No painter has w_a itself. That its ancestor w_base is open is enough to refuse the
    // deletion, and the message names the painter to close.
    EXPECT_FALSE(libDeleteEntries(bench.environment, EntryKind::window, {}, library.path, "w_a"));
    EXPECT_EQ(bench.shown.back().text, "\"w_a\" cannot be deleted. Close these painters first: w_base.");
}

TEST_F(LostWork, AKeptObjectGetsNoNameThatItsAncestorStillHasHere)
{
    library.Write("unsaved.srw", "global type unsaved from window\nend type\n");
    Open(PainterOpenRequest::inherit, "unsaved");
    Retitle("mine");
    // The name is free in the library now, but the open object still descends from one called
    // "unsaved". Kept under that name it would be its own ancestor, so it has to get the next one,
    // "unsaved2".
    ASSERT_TRUE(vmLibDeleteEntry(*vmOpenLibrary(library.path, LibraryAccess::Write), "unsaved.srw"));
    bench.EndDesktop();
    EXPECT_NE(library.Read("unsaved2.srw").find("mine"), std::string::npos);
}

// Whoever logs out does not see the questions any more.
TEST_F(LostWork, IsStoredWhenTheDesktopHasEnded)
{
    // Refuses each save, like a text that is not finished. At the end of the desktop the work must
    // be stored all the same.
    struct : NotificationReceiver {
        Answer OnNotify(NotifyCode code, Notice) override
        {
            return code == NotifyCode::BeforeSave ? Answer::refused : Answer::none;
        }
    } unfinishedText;
    auto const theirs = "global type w_a from window\r\nstring Title = \"theirs\"\r\nend type\r\n";
    // Changes the open object, lets another program write w_a, ends the desktop, and expects the
    // change under the given entry name.
    auto const save = [&](std::string const& entry) {
        Retitle("Mine");
        WriteBytes("w_a.srw", theirs);
        auto& hub = *painter->record.services.GetService<NotificationHub>();
        hub.Advise(unfinishedText);
        bench.EndDesktop();
        hub.Unadvise(unfinishedText);
        EXPECT_NE(library.Read(entry).find("\"Mine\""), std::string::npos) << entry;
    };
    // The first new object takes the name "unsaved". The second finds it in use and gets
    // "unsaved2".
    for (auto const* const entry : { "unsaved.srw", "unsaved2.srw" }) {
        Open(PainterOpenRequest::create);
        painter->record.mainObject->SetPropertyText(
            Property::WindowType, "mdiframe!"); // which lacks its menu
        save(entry);
    }
    library.Write("w_a.srw", "global type w_a from window\nend type\n");
    Open(edit, "w_a");
    // Another program has written w_a since it was opened. Nobody can be asked now, so the work
    // goes beside it and theirs stays as it is.
    save("w_a_unsaved.srw");
    EXPECT_EQ(library.Read("w_a.srw"), theirs);

    auto const other = library.path + "2";
    ASSERT_TRUE(vmCreateLibrary(other));
    bench.runtime.libraryList.push_back(other);
    // A name of full length leaves no room for "_unsaved". Its first eight characters are given up
    // for the eight of the ending, so the name looked for below is as long as before.
    std::string const longName(longestName, 'w');
    library.Write(longName + ".srw", "global type " + longName + " from window\nend type\n");
    Open(edit, longName);
    Retitle("Later");
    // The first library can be read but not written from here on, so the work has to go to the
    // other one in the list.
    std::filesystem::permissions(library.path, std::filesystem::perms::owner_read);
    bench.EndDesktop();
    auto const stored = vmOpenLibrary(other, LibraryAccess::Read);
    EXPECT_TRUE(vmFindLibraryEntry(*stored, longName.substr(8) + "_unsaved.srw"));

    std::filesystem::permissions(library.path, std::filesystem::perms::owner_all);
    Open(edit, "w_a");
    Retitle("Later");
    sqlite3* otherProgram = nullptr;
    sqlite3_open(library.path.c_str(), &otherProgram);
    // Holds the write lock of the database: others can still read the library but not write to it.
    EXPECT_EQ(sqlite3_exec(otherProgram, "BEGIN IMMEDIATE", nullptr, nullptr, nullptr), SQLITE_OK);
    bench.EndDesktop();
    // Closing the connection gives up the open transaction and its lock.
    sqlite3_close(otherProgram);
    // The work is in the other library, yet it gets a 2, because the first one has had a
    // w_a_unsaved since the earlier step.
    EXPECT_TRUE(vmFindLibraryEntry(*stored, "w_a_unsaved2.srw"));
}

TEST_F(LostWork, GoesBesideTheSettingsWhenItsLibraryTakesNothing)
{
    // With settings in a new folder of their own, the library beside them does not exist before
    // the first desktop ends.
    std::filesystem::create_directory(library.folder / "own");
    Settings settings((library.folder / "own/settings").string());
    bench.environment.services.Revoke<Settings>();
    bench.environment.services.RegisterService<Settings>(settings);
    sqlite3* otherProgram = nullptr;
    struct {
        char const* name;
        // The ways to refuse build on each other and must keep their order: the second closes the
        // connection that the first left with its lock, and the third renames the file that the
        // second made read-only.
        std::function<void()> refuse;
    } const cases[] = {
        { "locked",
            [&] {
                sqlite3_open(library.path.c_str(), &otherProgram);
                EXPECT_EQ(
                    sqlite3_exec(otherProgram, "BEGIN EXCLUSIVE", nullptr, nullptr, nullptr), SQLITE_OK);
            } },
        { "read_only",
            [&] {
                sqlite3_close(otherProgram);
                std::filesystem::permissions(library.path, std::filesystem::perms::owner_read);
            } },
        { "gone", [&] { std::filesystem::rename(library.path, library.path + ".away"); } },
    };
    constexpr int count = 4;
    auto const nameOf = [](char const* name, int number) { return name + ("_" + std::to_string(number)); };
    // All twelve painters, four for each case, are opened while the library still works. Later
    // their entries could not be read.
    std::vector<PainterRecord*> painters;
    for (auto const& each : cases)
        for (int number = 0; number < count; ++number) {
            auto const name = nameOf(each.name, number);
            library.Write(name + ".srw", "global type " + name + " from window\nend type\n");
            PainterOpenRequest const request { .entry = name, .library = library.path };
            auto const frame = KVWS_Create(0, PainterKind::Window, 0, &request, bench.environment);
            bench.Run();
            painters.push_back(static_cast<PainterRecord*>(sysGetWindowValue(bench.environment, frame)));
        }
    // Runs on over all the cases, so that each one changes the next four painters.
    auto next = painters.begin();
    for (auto const& each : cases) {
        SCOPED_TRACE(each.name);
        for (int number = 0; number < count; ++number)
            (*next++)->mainObject->SetPropertyText(Property::Title, "Mine");
        each.refuse();
        auto const begin = std::chrono::steady_clock::now();
        bench.EndDesktop();
        // The limit is for four objects together. If each of them waited for the lock by itself,
        // the waits would add up.
        EXPECT_LT(std::chrono::steady_clock::now() - begin, std::chrono::seconds(15)) << "one wait for all";
        auto const kept = vmOpenLibrary(settings.FileBeside("unsaved.kvl"), LibraryAccess::Read);
        ASSERT_TRUE(kept) << LibraryFailure();
        for (int number = 0; number < count; ++number) {
            auto const text = vmLibReadEntry(*kept, nameOf(each.name, number) + "_unsaved.srw");
            EXPECT_NE(text.value_or("").find("\"Mine\""), std::string::npos) << number;
        }
    }
    // The library beside the settings is for kept work only and must not become the place for new
    // objects.
    EXPECT_EQ(LibraryForNew(bench.environment), library.path) << "new objects go where they went";
    // Two starts get one answer. The count of one below also shows that none of the three ends of
    // the desktop brought up a message.
    bench.AnswerMessage(keptWorkText, IDOK);
    for (int start = 0; start < 2; ++start)
        TellOfKeptWork(bench.environment);
    ASSERT_EQ(bench.shown.size(), 1u) << "once is enough";
    for (auto const& each : cases)
        EXPECT_NE(bench.shown.back().text.find(
                      nameOf(each.name, 0) + "_unsaved in " + settings.FileBeside("unsaved.kvl")),
            std::string::npos);
    // These painters were created without Open, so the test closes them itself, while the settings
    // that they can reach still exist.
    for (auto* const each : painters)
        SendMessage(each->frameWindow, WM_CLOSE, true);
}

// The ancestor's ancestor has got a control whose name was taken further down.
TEST_F(LostWork, AnObjectWithTwoInheritedControlsOfOneNameOpensAgain)
{
    auto const button = "type cb_1 from commandbutton within "s;
    library.Write("w_first.srw", "global type w_first from window\nend type\n");
    library.Write("w_second.srw",
        "global type w_second from w_first\nend type\n" + button
            + "w_second\nstring Text = \"second\"\nend type\n");
    library.Write("w_third.srw",
        "global type w_third from w_second\nend type\ntype cb_1 from w_second`cb_1 within w_third\n"
        "integer X = 400\nend type\n");
    // Only now does w_first get a cb_1 as well. So w_second has one that it inherits and one of
    // its own, and w_third inherits both.
    library.Write("w_first.srw",
        "global type w_first from window\nend type\n" + button
            + "w_first\nstring Text = \"first\"\nend type\n");
    // Gives text and X of each control but the window, as in "second 400, ", so that a control
    // that is merged, lost or mixed up changes the string.
    auto const describe = [&] {
        std::string found;
        for (auto const& control : painter->record.controlList)
            if (!control.IsMainObject())
                found += control.GetPropertyText(Property::Text) + " "
                    + std::to_string(control.GetPropertyLong(Property::X)) + ", ";
        return found;
    };
    std::string before;
    for (int time = 0; time < 3; ++time) {
        bench.AnswerMessage(TextId::AncestorHasNameTwice, IDOK);
        Open(edit, "w_third");
        // The first round sets the measure. Later rounds open what the round before has saved and
        // must show the same controls.
        before = time ? before : describe();
        EXPECT_NE(before.find("second 400, "), std::string::npos) << before;
        EXPECT_EQ(describe(), before);
        Retitle(std::to_string(time));
        ASSERT_TRUE(Save("w_third"));
    }
    // It is w_second in which the two controls meet, so the message names it and not w_third,
    // which was opened.
    EXPECT_TRUE(bench.shown.back().text.starts_with("w_second,")) << bench.shown.back().text;
}

TEST_F(LostWork, ALibraryWithAnotherAncestorIsAskedAbout)
{
    library.Write("w_base.srw",
        "global type w_base from window\nend type\ntype cb_1 from commandbutton within "
        "w_base\nend type\n");
    library.Write("w_a.srw",
        "global type w_a from w_base\nstring MenuName = \"m_a\"\nend type\ntype cb_1 from w_base`cb_1 within "
        "w_a\nend type\nevent clicked;Beep(1)\nend event\n");
    constexpr char menu[] = "global type m_a from menu\r\nend type\r\n";
    library.Write("m_a.srm", menu);
    auto const other = library.path + "2";
    ASSERT_TRUE(vmCreateLibrary(other));
    // This w_base has no cb_1, on which w_a builds. Saved beside it, w_a would get another
    // ancestor than the one it was painted with.
    TestLibrary::WriteInto(other, "w_base.srw", "global type w_base from window\nend type\n");
    Open(edit, "w_a");
    bench.AnswerMessage(TextId::OtherClassAnswers, IDNO);
    EXPECT_FALSE(SaveObject(painter->record, { "w_a", other, "" }));
    EXPECT_FALSE(vmFindLibraryEntry(*vmOpenLibrary(other, LibraryAccess::Read), "w_a.srw"));
    // An empty library gets what the list has first.
    auto const empty = library.path + "3";
    ASSERT_TRUE(vmCreateLibrary(empty));
    auto& list = bench.runtime.libraryList;
    // With the other library in front, its w_base is the one that an object in a library without a
    // w_base would get.
    list.insert(list.begin(), other);
    bench.AnswerMessage(TextId::OtherClassAnswers, IDNO);
    EXPECT_FALSE(SaveObject(painter->record, { "w_a", empty, "" }));
    EXPECT_NE(bench.shown.back().text.find("the one in " + other), std::string::npos);
    list.erase(list.begin());
    // The ancestor is out of the way, but w_a names m_a as its menu. One of that name in the
    // target library is a reason to ask, even with the same text.
    ASSERT_TRUE(vmLibDeleteEntry(*vmOpenLibrary(other, LibraryAccess::Write), "w_base.srw"));
    ASSERT_TRUE(vmLibWriteEntry(*vmOpenLibrary(other, LibraryAccess::Write), "m_a.srm", menu));
    bench.AnswerMessage(TextId::OtherClassAnswers, IDNO);
    EXPECT_FALSE(SaveObject(painter->record, { "w_a", other, "" }));
    ASSERT_TRUE(vmLibDeleteEntry(*vmOpenLibrary(other, LibraryAccess::Write), "m_a.srm"));
    // The other library has neither the ancestor nor the menu now, so the save goes through
    // without a question.
    EXPECT_TRUE(SaveObject(painter->record, { "w_a", other, "" }));
}

// Else what is changed later is compared with the former ancestor, and lost where it has the same.
TEST_F(LostWork, AnObjectFollowsTheAncestorsOfTheLibraryThatItIsSavedIn)
{
    auto const other = (library.folder / "other.kvl").string();
    ASSERT_TRUE(vmCreateLibrary(other));
    bench.runtime.libraryList.push_back(other);
    // The two ancestors differ in nothing but the text of their button, which shows later which of
    // them the object follows.
    for (auto const& [path, text] : { std::pair(library.path, "Okay"), std::pair(other, "OK") })
        TestLibrary::WriteInto(path, "w_base.srw",
            FormatText("global type w_base from window\nend type\n"
                       "type cb_1 from commandbutton within w_base\nstring Text = \"%s\"\nend type\n",
                text));
    library.Write("w_a.srw", "global type w_a from w_base\nend type\n");
    Open(edit, "w_a");
    bench.AnswerDialog(LibraryDialog::save, [&](Window) {
        bench.Key('L', Bench::alt);
        bench.Type("other\n");
    });
    bench.AnswerMessage(TextId::OtherClassAnswers, IDYES);
    bench.Choose(CommandId::FileSaveAs);
    // The open object has changed over to the ancestor beside its new place, without being opened
    // again.
    EXPECT_EQ(Find("cb_1").GetPropertyText(Property::Text), "OK");
    // This is the text of the first library and differs from the present "OK", so it has to be
    // written.
    Find("cb_1").SetPropertyText(Property::Text, "Okay");
    bench.Choose(CommandId::FileSave);
    auto const saved = vmLibReadEntry(*vmOpenLibrary(other, LibraryAccess::Read), "w_a.srw").value_or("");
    EXPECT_NE(saved.find("Okay"), std::string::npos) << saved;
}

TEST_F(LostWork, AnObjectKeepsItsAncestorWhileAnotherApplicationIsOpened)
{
    auto const first = (library.folder / "first.kvl").string(),
               second = (library.folder / "second.kvl").string();
    // Both libraries have a w_base, but only the one in the first has the cb_1 that w_a changes.
    for (auto const& [path, button] : { std::pair(first, "cb_1"), std::pair(second, "cb_2") }) {
        ASSERT_TRUE(vmCreateLibrary(path));
        TestLibrary::WriteInto(path, "w_base.srw",
            FormatText("global type w_base from window\nend type\n"
                       "type %s from commandbutton within w_base\nend type\n",
                button));
    }
    library.Write("w_a.srw",
        "global type w_a from w_base\nend type\n"
        "type cb_1 from w_base`cb_1 within w_a\nstring Text = \"1\"\nend type\n");
    bench.runtime.libraryList = { library.path, first, second };
    Open(edit, "w_a");
    // Looked up by this list, w_base would be the one with cb_2. The saves below must keep to the
    // one with which w_a was opened.
    bench.runtime.libraryList = { second, library.path, first };
    // The second round shows that the first save has not moved the object to the other ancestor.
    for (auto const* const text : { "2", "3" }) {
        Find("cb_1").SetPropertyText(Property::Text, text);
        ASSERT_TRUE(Save("w_a")) << bench.shown.back().text;
        EXPECT_NE(library.Read("w_a.srw").find(FormatText("\"%s\"", text)), std::string::npos);
    }
}

TEST_F(LostWork, ASaveKeepsObjectsWithoutMarks)
{
    // The text has no event that creates n_1, and a remark stands behind a value. The save has to
    // add the creating line and keep the remark.
    library.Write("w_a.srw", R"(global type w_a from window
n_1 n_1
end type
type n_1 from datastore within w_a
string DataObject = "d_a" // the orders
end type
)");
    Open(edit, "w_a");
    Retitle("Changed");
    EXPECT_TRUE(Save("w_a"));
    auto const saved = library.Read("w_a.srw");
    EXPECT_NE(saved.find("string DataObject = \"d_a\" // the orders\r\n"), std::string::npos) << saved;
    EXPECT_NE(saved.find("this.n_1=create n_1"), std::string::npos) << saved;
}

}
