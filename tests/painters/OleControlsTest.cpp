/*
 * Tests what becomes of the documents in OLE controls when their window is saved, opened again,
 * inherited, copied, undone or previewed, and when another program writes their files. Insert puts
 * a control in; Documents then shows what the controls hold in memory, while library.Read and
 * KeysIn show what was stored. Answers to dialogs and messages are given to the bench before the
 * command that brings them up. The steps of a test share one record, undo list and library, so
 * their order counts.
 */
#include "controls/OleControlObject.h"
#include "painted/SelectionChange.h"
#include "painters/StandardTypes.h"
#include "platform/catalogue/PropertyWords.h"
#include "platform/development/CommandIds.h"
#include "platform/dialogs/FileDialog.h"
#include "platform/windows/Controls.h"
#include "platform/windows/Input.h"
#include "platform/windows/dialogs/Dialogs.h"
#include "resources/TextIds.h"
#include "surface/adding/AddControl.h"
#include "surface/adding/ControlAddDeleteUnit.h"
#include "surface/documents/PaintedDocuments.h"
#include "surface/opening/PaintedObject.h"
#include "surface/saving/Saving.h"
#include "tests/painters/PaintedWindow.h"

#include <fstream>

namespace {

class OleControls : public PaintedWindow {
protected:
    // As it is done by hand: the tool asks for the document, and a click places it.
    OleControlObject& Insert(std::string const& file, Point at)
    {
        // The answers refer to file, so they must be used up before this method returns. Place,
        // below, is what brings up the dialogs.
        bench.AnswerDialog(openFileDialog, [&](Window) {
            if (file.empty())
                bench.Key(VK_ESCAPE);
            else
                bench.Type(file + "\n");
        });
        if (file.empty()) // an empty control asks once more
            bench.AnswerDialog(openFileDialog, [&](Window) { bench.Key(VK_ESCAPE); });
        return *AsOleControl(&Place(SystemType::OleControl, at));
    }
    std::string File(std::string const& name, std::string const& text)
    {
        auto const path = std::filesystem::path(library.path).replace_filename(name).string();
        // The stream is a temporary that closes at the end of this statement, so the file is
        // complete when its path is returned.
        std::ofstream(path, std::ios::binary) << text;
        return path;
    }
    void Open(int action, std::string const& entry = {})
    {
        // A failed ASSERT leaves only this method, and the test that called it goes on.
        ASSERT_TRUE(OpenPaintedObject(record, { .entry = entry, .library = library.path, .action = action }));
        bench.Run();
    }
    bool Save(std::string const& name) { return SaveObject(record, { name, library.path, "" }); }
    // Gives name=data and a space for each OLE control, in the order of the control list, and "- "
    // for one without a document. Other controls are left out. An empty document still shows its
    // name, as in "b.dat= ".
    std::string Documents() const
    {
        std::string found;
        for (auto& control : record.controlList)
            if (auto const* const ole = AsOleControl(&control))
                found += ole->GetDocument() ? ole->GetDocument()->name + "=" + ole->GetDocument()->data + " "
                                            : "- ";
        return found;
    }
    // Joins the parts of the source lines from "Binary" up to the carriage return, which getline
    // leaves at the end of a line. Indentation and type before the word are dropped.
    std::string KeysIn(std::string const& entry) const
    {
        std::istringstream text(library.Read(entry));
        std::string keys;
        for (std::string line; std::getline(text, line);)
            if (line.find("Binary") != line.npos)
                keys += line.substr(line.find("Binary"), line.find('\r') - line.find("Binary")) + "; ";
        return keys;
    }
};

// The bytes expected for one document in a .bin entry: a length of four bytes, lowest first, then
// "document", name and text with a zero byte between them. For a.dat with "one" the length is 9 +
// 5 + 1 + 3 = 18. Only the lowest byte is filled in, so a record here may have 255 bytes at most.
// The s suffix keeps the zero bytes in the literals.
std::string Record(std::string const& name, std::string const& text)
{
    using namespace std::string_literals;
    auto const record = "document\0"s + name + "\0"s + text;
    return std::string(1, static_cast<char>(record.size())) + "\0\0\0"s + record;
}

}

TEST_F(OleControls, TheirDocumentsAreSavedCopiedAndInherited)
{
    Insert(File("b.dat", "two"), { 10, 230 }); // a new control comes before the others
    Insert({}, { 10, 120 });
    Insert(File("a.dat", "one"), { 10, 10 });
    EXPECT_EQ(Documents(), "a.dat=one - b.dat=two ");
    ASSERT_TRUE(Save("w_x"));
    auto const both = Record("a.dat", "one") + Record("b.dat", "two");
    EXPECT_EQ(library.Read("w_x.bin"), both);
    // Two keys for three controls, as the empty one writes none. A control without a BinaryIndex
    // has the first record, number 0.
    EXPECT_EQ(KeysIn("w_x.srw"), "BinaryKey = \"w_x.win\"; BinaryIndex = 1; BinaryKey = \"w_x.win\"; ");
    Open(PainterOpenRequest::edit, "w_x");
    EXPECT_EQ(Documents(), "a.dat=one - b.dat=two ");

    // The child shows the documents of its ancestor but stores none: neither keys nor a .bin entry
    // of its own.
    Open(PainterOpenRequest::inherit, "w_x");
    EXPECT_EQ(Documents(), "a.dat=one - b.dat=two ");
    ASSERT_TRUE(Save("w_child"));
    EXPECT_EQ(KeysIn("w_child.srw"), "");
    EXPECT_EQ(library.Read("w_child.bin"), "(missing)");

    Open(PainterOpenRequest::edit, "w_x");
    // This point is inside the control placed at 10, 230, so b.dat is what gets copied.
    bench.Click(OnScreen({ 20, 240 }));
    bench.Key('C', Bench::control);
    Open(PainterOpenRequest::create);
    // With the entry gone before the paste, the document can only come from what was copied, not
    // from the library.
    ASSERT_TRUE(vmLibDeleteEntry(*vmOpenLibrary(library.path, LibraryAccess::Write), "w_x.bin"));
    bench.Key('V', Bench::control);
    ASSERT_TRUE(Save("w_y"));
    EXPECT_EQ(library.Read("w_y.bin"), Record("b.dat", "two"));
    EXPECT_EQ(KeysIn("w_y.srw"), "BinaryKey = \"w_y.win\"; ");
    // The last document goes with its control, and saving then has to remove the whole .bin entry,
    // not leave the old one.
    DeleteControls(record, { record.selectionList.First() });
    ASSERT_TRUE(Save("w_y"));
    EXPECT_EQ(library.Read("w_y.bin"), "(missing)");
    // The entry was deleted by the save before, so the control must bring its document back from
    // the undo step.
    painter->undo.Undo();
    ASSERT_TRUE(Save("w_y"));
    EXPECT_EQ(library.Read("w_y.bin"), Record("b.dat", "two"));
}

// Its entry in the library stays the same, but another control needs it now.
TEST_F(OleControls, ADocumentGoesToAnotherControl)
{
    auto const file = File("a.dat", "one");
    Insert(file, { 10, 10 });
    ASSERT_TRUE(Save("w_x"));
    Choose(CommandId::EditDelete);
    Insert(file, { 10, 120 });
    // The same file gives the same record as in the first save, so a comparison of the .bin entry
    // alone would find nothing to do. Opening the window again shows whether the new control is
    // tied to it.
    ASSERT_TRUE(Save("w_x"));
    Open(PainterOpenRequest::edit, "w_x");
    EXPECT_EQ(Documents(), "a.dat=one ");
}

// A user object of this type asks for its document, and brings it wherever it is placed.
TEST_F(OleControls, AUserObjectHasADocumentOfItsOwn)
{
    // Both answers must be waiting before KVWS_Create, since a new user object asks for its type
    // and its document while it is being made.
    bench.AnswerDialog(StandardTypesDialog::dialog, [](Window dialog) {
        ListBox const types(GetDlgItem(dialog, StandardTypesDialog::types));
        types.Select(types.Find("olecontrol"));
        SendMessage(dialog, WM_COMMAND, IDOK);
    });
    bench.AnswerDialog(
        openFileDialog, [file = File("a.dat", "one"), this](Window) { bench.Type(file + "\n"); });
    PainterOpenRequest const request {
        .library = library.path, .action = PainterOpenRequest::create, .attached = { { "udotype", "sv" } }
    };
    Window const frame = KVWS_Create(0, PainterKind::UserObject, 0, &request, bench.environment);
    bench.Run();
    // The user object has a painter of its own, beside the one of the fixture. Its record is found
    // through the first child window of the frame.
    auto& userObject
        = *static_cast<PainterRecord*>(sysGetWindowValue(bench.environment, GetWindow(frame, GW_CHILD)));
    ASSERT_TRUE(SaveObject(userObject, { "u_x", library.path, "" }));
    EXPECT_EQ(library.Read("u_x.bin"), Record("a.dat", "one"));
    SendMessage(frame, WM_CLOSE);
    bench.Run();

    AddControl(record,
        { vmLoadEntryClass(bench.runtime, {}, "u_x", SystemType::UserObject), *record.mainObject, Point {} });
    Choose(CommandId::OleDelete); // it belongs to the user object
    ASSERT_TRUE(Save("w_x"));
    // Nothing is stored with the window: no .bin entry, and no keys after it in the joined string.
    EXPECT_EQ(library.Read("w_x.bin") + KeysIn("w_x.srw"), "(missing)");
    Open(PainterOpenRequest::edit, "w_x");
    EXPECT_EQ(Documents(), "a.dat=one ");
}

TEST_F(OleControls, ADocumentIsReplacedAndDeletedInOneStepEach)
{
    Insert(File("a.dat", "one"), { 10, 10 });
    // Forgets the insertion, so that CanUndo below counts just the replacement and the deletion.
    painter->undo.Clear();
    auto const run = [&](int command) {
        SendMessage(record.painterWindow, WM_COMMAND, command);
        bench.Run();
        return Documents();
    };
    // An empty file is still a document: "b.dat= " has to stay different from "- ", which is no
    // document at all.
    auto const other = File("b.dat", "");
    bench.AnswerDialog(openFileDialog, [&](Window) { bench.Type(other + "\n"); });
    EXPECT_EQ(run(CommandId::OleInsert), "b.dat= ");
    EXPECT_EQ(run(CommandId::OleDelete), "- ");
    EXPECT_EQ(run(CommandId::EditUndo), "b.dat= ");
    EXPECT_EQ(run(CommandId::EditUndo), "a.dat=one ");
    EXPECT_FALSE(painter->undo.CanUndo());
    EXPECT_EQ(run(CommandId::EditRedo), "b.dat= ");
}

// Each time that a large document is replaced leaves another state to go back to.
TEST_F(OleControls, LargeDocumentsAreNotKeptInMemoryForUndo)
{
    auto& control = Insert({}, { 10, 10 });
    painter->undo.Clear();
    // Weak pointers do not keep the documents alive. The shared pointer in the loop ends with each
    // round, so after that only the control or the undo steps could hold one.
    std::vector<std::weak_ptr<OleObject const>> states;
    for (char const letter : { 'a', 'b', 'c' }) {
        auto const document
            = std::make_shared<OleObject const>("a.dat", std::string(std::size_t { 2 } << 20, letter));
        states.push_back(document);
        control.SetDocument(document);
    }
    auto const present
        = [&] { return control.GetDocument() ? control.GetDocument()->data : std::string("-"); };
    // The third is left out because the control still holds it.
    EXPECT_TRUE(states[0].expired() && states[1].expired());
    // The second round shows that going back and forth uses up none of the stored states.
    for (int time = 0; time < 2; ++time) {
        for (auto const* const letters : { "b", "a", "-" }) {
            EXPECT_TRUE(painter->undo.Undo());
            // Each document has 2 << 20, or 2097152, bytes of one letter, so the size and the last
            // byte are enough to tell which one is back. The "-" for no document has size 1.
            EXPECT_EQ(present().size(), *letters == '-' ? 1u : std::size_t { 2 } << 20);
            EXPECT_EQ(present().back(), *letters);
        }
        for (char const letter : { 'a', 'b', 'c' }) {
            EXPECT_TRUE(painter->undo.Redo());
            EXPECT_EQ(present().back(), letter);
        }
    }
}

// What another program has written is kept to the byte, also what is damaged.
TEST_F(OleControls, DataFromElsewhereIsKept)
{
    using namespace std::string_literals;
    library.Write("w_old.srw", R"(global type w_old from window
end type
type ole_1 from olecontrol within w_old
string BinaryKey = "w_old.win"
end type
type ole_2 from olecustomcontrol within w_old
string BinaryKey = "w_old.win"
long BinaryIndex = 1
end type
type ole_3 from olecontrol within w_old
string BinaryKey = "w_old.win"
long BinaryIndex = 7
end type
)");
    // The first record has length 3 and holds a zero byte, FF and z. The next length, 7FFFFFFF,
    // goes far beyond the end, so everything from that length on is taken as the data of the
    // second document. Neither has a name.
    auto const stored = "\3\0\0\0\0\xFFz\xFF\xFF\xFF\x7F half"s;
    ASSERT_TRUE(vmLibWriteEntry(*vmOpenLibrary(library.path, LibraryAccess::Write), "w_old.bin", stored));
    bench.AnswerMessage(TextId::BesideEntryDamaged, IDOK);
    Open(PainterOpenRequest::edit, "w_old");
    EXPECT_EQ(Documents(), "=\0\xFFz =\xFF\xFF\xFF\x7F half - "s);
    ASSERT_TRUE(Save("w_old"));
    EXPECT_EQ(library.Read("w_old.bin"), stored);
    // Index 7 points to no record, so this control shows "-", yet its key and index are written
    // back as they were.
    EXPECT_TRUE(KeysIn("w_old.srw").ends_with("BinaryIndex = 7; "));
}

TEST_F(OleControls, ProgramsTellAndAskByNumber)
{
    auto& control = Insert(File("a.dat", "one"), { 8, 16 });
    // Saved and cleared first, so that the checks of HasUnsaved and CanUndo see only what the
    // notification does.
    ASSERT_TRUE(Save("w_x"));
    painter->undo.Clear();
    // Takes a copy of the notification, lets the call write its answer into the words and returns
    // all four.
    auto const tell = [&](OleNotification told) {
        KVWS_SubOLENotify(told, control.GetAttributes());
        return std::vector(told.words, told.words + 4);
    };
    // The rectangle from 5, 5 to 105, 65 is 100 wide and 60 high. Only this size is taken: the
    // control stays at 8, 16, so its right and bottom edges become 108 and 76. The property counts
    // the width of 100 as 400.
    tell({ 31, { 5, 5, 105, 65 } });
    EXPECT_EQ(tell({ 53, {} }), (std::vector<std::intptr_t> { 8, 16, 108, 76 }));
    EXPECT_EQ(control.GetPropertyLong(Property::Width), 400);
    EXPECT_TRUE(record.HasUnsaved());
    EXPECT_FALSE(painter->undo.CanUndo());
    EXPECT_EQ(tell({ 30, {} })[0], 1);
    EXPECT_EQ(Window(tell({ 50, {} })[0]), control.GetAttributes().window);
    EXPECT_EQ(
        reinterpret_cast<LogFont const*>(tell({ 62, {} })[0])->height, control.GetAttributes().font.height);
    // Numbers that are not known, also negative and very large ones, must leave the words as they
    // came.
    for (int const unknown : { -1, 1, 64, 1 << 30 })
        EXPECT_EQ(tell({ unknown, { 9, 8, 7, 6 } }), (std::vector<std::intptr_t> { 9, 8, 7, 6 }));

    // Here the attributes belong to no control. The call just has to return.
    OleNotification nowhere { 31, { 0, 0, 9, 9 } };
    KVWS_SubOLENotify(nowhere, {});
}

TEST_F(OleControls, APreviewHasWhatIsNotSavedYet)
{
    Insert(File("a.dat", "one"), { 8, 16 });
    ASSERT_TRUE(KVWS_GroupSave(record, SaveUnder::sameName, SaveFor::preview));
    auto const documentSeen = [&] {
        // Makes a new instance each time, so it shows what a program started at that moment would
        // get.
        auto const window = vmFillAttributes(
            bench.runtime, vmCreateDefaultInstance(bench.runtime, record.mainObject->GetClassRef()));
        return window.children.front().As<OleExtension>().document.value;
    };
    {
        // The unsaved documents can be seen for as long as this object lives. After the block an
        // instance finds none.
        PaintedDocuments const documents(record);
        ASSERT_TRUE(documentSeen());
        EXPECT_EQ(documentSeen()->data, "one");
    }
    EXPECT_EQ(documentSeen(), nullptr);
}

// Each control has a file of its own, for as long as it can come back.
TEST_F(OleControls, ThePainterTakesWhatTheDesktopSaves)
{
    Insert(File("a.txt", "one"), { 10, 10 });
    ASSERT_TRUE(Save("w_x"));
    Choose(CommandId::EditDuplicate);
    ASSERT_EQ(Documents(), "a.txt=one a.txt=one ");
    auto* const copy = AsOleControl(record.selectionList.First());
    record.currentObject = copy; // as in its context menu
    Choose(CommandId::OleOpen);
    // Insert has opened the first file and OleOpen the second. They differ although both controls
    // have the same document.
    ASSERT_EQ(bench.openedFiles.size(), 2U);
    ASSERT_NE(bench.openedFiles[0], bench.openedFiles[1]);
    int second = 0;
    auto const saveOnDesktop = [&](std::string const& text) {
        std::filesystem::path const file = bench.openedFiles[1];
        std::ofstream(file) << text;
        // Adds 1, 2 and then 3 seconds to the time of the file, so that writes in quick succession
        // still have different times.
        last_write_time(file, last_write_time(file) + std::chrono::seconds(++second));
    };
    saveOnDesktop("two");
    bench.Advance(1000);
    EXPECT_EQ(copy->GetDocument()->data, "two");
    // The first and the last "two" are the same one, so the control that was copied has not
    // changed.
    EXPECT_EQ(Documents().find("two"), Documents().rfind("two"));

    Choose(CommandId::EditDelete);
    // Written while the control is deleted. The text must not show up in the other control, but
    // has to be there once undo brings this one back.
    saveOnDesktop("three");
    bench.Advance(1000);
    EXPECT_EQ(Documents(), "a.txt=one ");
    Choose(CommandId::EditUndo);
    EXPECT_EQ(copy->GetDocument()->data, "three");
    ASSERT_TRUE(Save("w_x"));
    saveOnDesktop("four");
    // The bench clock does not advance here, so this notice alone has to fetch the text.
    record.TellViews(NotifyCode::CommitEdits); // before the painter closes, and asks whether to save
    EXPECT_EQ(copy->GetDocument()->data, "four");
    EXPECT_TRUE(record.HasUnsaved());
    Open(PainterOpenRequest::create);
    // Once another object is open the control cannot come back, and its file is now read-only, so
    // a program cannot save to it unnoticed.
    EXPECT_EQ(
        std::filesystem::status(bench.openedFiles[1]).permissions() & std::filesystem::perms::owner_write,
        std::filesystem::perms::none);
}

// Else what is written there, often for hours, is stored in no library.
TEST_F(OleControls, AProgramGoesOnWithAControlThatIsCutAndPasted)
{
    Insert(File("a.txt", "one"), { 10, 10 });
    std::filesystem::path const file = bench.openedFiles.back();
    auto const saveOnDesktop = [&](std::string const& text) {
        std::ofstream(file) << text;
        bench.Advance(1000);
    };
    Choose(CommandId::EditCut);
    Choose(CommandId::EditPaste);
    saveOnDesktop("three");
    EXPECT_EQ(Documents(), "a.txt=three ");
    Choose(CommandId::EditPaste); // has a file of its own
    saveOnDesktop("four");
    // The second paste comes first in the list and has the text from the time of the cut. The file
    // still belongs to the first paste.
    EXPECT_EQ(Documents(), "a.txt=one a.txt=four ");
    // Takes back the two pastes and then the cut.
    for (int step = 0; step < 3; ++step) // until it is back where it was
        Choose(CommandId::EditUndo);
    bench.Advance(1000);
    // The original control was cut with "one", but it has the file again and with it the latest
    // text.
    EXPECT_EQ(Documents(), "a.txt=four ");
    saveOnDesktop("fifth");
    EXPECT_EQ(Documents(), "a.txt=fifth ");
}

// The control looks the same then, and somebody who undoes what was drawn before would not notice.
TEST_F(OleControls, UndoTakesBackNothingThatAProgramHasSaved)
{
    Insert(File("a.txt", "one"), { 10, 10 });
    auto const other = File("b.txt", "two");
    bench.AnswerDialog(openFileDialog, [&](Window) { bench.Type(other + "\n"); });
    Choose(CommandId::OleInsert);
    Choose(CommandId::OleOpen);
    std::ofstream(bench.openedFiles.back()) << "three";
    bench.Advance(1000);
    EXPECT_EQ(Documents(), "b.txt=three ");
    // One step leads back to a.txt, so the save by the program is no undo step of its own.
    Choose(CommandId::EditUndo);
    EXPECT_EQ(Documents(), "a.txt=one ");
    // Redo must bring "three", which the program saved, and not the "two" that was inserted.
    Choose(CommandId::EditRedo);
    EXPECT_EQ(Documents(), "b.txt=three ");
}
