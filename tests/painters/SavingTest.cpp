/*
 * Saves objects from their painters and compares what is then in the library, on the screen and in
 * the undo list. Most tests open or create an object through the fixture, change it with Place,
 * Find or a command, save it under a name and read the entry back. Some compare whole texts with
 * stored ones; others save again after undo and redo, under new names, or where a save has to be
 * refused. The last one lets one call after another fail during a save and uses Traces to show
 * that nothing was left behind.
 */
#include "surface/saving/Saving.h"

#include "controls/WindowObject.h"
#include "painted/SelectionChange.h"
#include "painters/PaintedKinds.h"
#include "platform/PlannedFailure.h"
#include "platform/catalogue/PropertyWords.h"
#include "platform/development/CommandIds.h"
#include "platform/development/UndoManager.h"
#include "platform/runtime/PainterClaims.h"
#include "platform/system/libraries/LibraryDialogResources.h"
#include "platform/system/libraries/LibraryDialogs.h"
#include "platform/windows/dialogs/Dialogs.h"
#include "resources/TextIds.h"
#include "surface/NonVisualObjects.h"
#include "surface/adding/AddControl.h"
#include "surface/adding/ControlAddDeleteUnit.h"
#include "surface/arranging/StackingOrder.h"
#include "surface/clipboard/DuplicateControls.h"
#include "surface/gridsheets/FormGridsheets.h"
#include "surface/opening/PaintedObject.h"
#include "tests/SourceFolder.h"
#include "tests/painters/ObjectInPainter.h"

#include <fstream>
#include <random>
#include <regex>

namespace {

using Action = PainterOpenRequest::Action;

constexpr auto storedEntries = "/tests/surface/stored";

class SavingTest : public ObjectInPainter {
protected:
    // Adds to the main object through AddControl, so the addition is a step that can be undone.
    // The result is used without a check: the type must be one that the main object can hold.
    ControlObject& Place(TypeCode type, std::string const& name, Point at)
    {
        auto& record = painter->record;
        return *AddControl(record, { systemClass(type), *record.mainObject, at, name });
    }

    // All that a save could leave behind.
    std::string Traces()
    {
        auto const& record = painter->record;
        std::ostringstream traces;
        // The three flags stand side by side as digits: an untitled object with changes and
        // something to undo gives "111".
        traces << vmCountOpenObjects(bench.runtime) << " open; " << record.isUntitled << record.HasUnsaved()
               << painter->undo.CanUndo() << '\n';
        // The class of each control is named too, so a control left with the class of a broken
        // save would show.
        for (auto const& control : record.controlList)
            traces << control.GetName() << ' ' << vmGetClassName(bench.runtime, control.GetClassRef()) << ' '
                   << control.IsDeclaredHere() << '\n';
        // The full text of each window entry is taken, so an entry too many shows as well as a
        // changed one.
        for (auto const& name : vmListLibraryEntries(bench.runtime, SystemType::Window, library.path))
            traces << name << ": " << library.Read(name + ".srw") << '\n';
        return traces.str();
    }
};

TEST_F(SavingTest, OpenAndSaveGiveTheSameBytes)
{
    for (auto const& folder : { "/samples", storedEntries }) {
        ASSERT_TRUE(ImportLibrary(sourceFolder + folder, library.path)) << LibraryFailure();
        for (auto const& file : vmLibEnumEntries(*vmOpenLibrary(library.path, LibraryAccess::Read), ".*")) {
            auto const source = library.Read(file), name = file.substr(0, file.find('.'));
            if (file.ends_with(".srq")) // nobody paints queries
                continue;
            // The last letter of the file name chooses the painter, and the prefix "n_" tells the
            // class from the user object.
            Open(Action::edit, name,
                file.ends_with("d")          ? gridsheetKind
                    : file.ends_with("w")    ? windowKind
                    : file.ends_with("m")    ? menuKind
                    : file.starts_with("n_") ? classKind
                                             : userObjectKind);
            // Nothing was changed, so the save has to reproduce order, spelling and line ends of
            // the source.
            EXPECT_TRUE(Save(name));
            EXPECT_EQ(library.Read(file), source);
        }
    }
}

TEST_F(SavingTest, WritesWholeTexts)
{
    // The order counts: "w_child" inherits from "w_plain" and "w_graph_child" from "w_graph",
    // which earlier cases have just saved into the same library.
    struct {
        std::string name, ancestor;
        std::function<void(PainterRecord&)> draw;
    } const cases[] = {
        { "w_plain", "",
            [&](PainterRecord& record) {
                record.mainObject->SetPropertyText(Property::MenuName, "m_a");
                Place(SystemType::SingleLineEdit, "sle_1", { 10, 10 });
                Place(SystemType::CommandButton, "cb_1", { 10, 40 });
            } },
        { "w_child", "w_plain",
            [&](PainterRecord& record) {
                record.mainObject->SetPropertyText(Property::MenuName, "m_b");
                // Find reaches the inherited controls here. Only what differs from the ancestor
                // may get into the text of the descendant.
                Find("sle_1").SetPropertyLong(Property::X, 80);
                Find("cb_1").GetSymbol().FindVariable(Property::Default)->SetInt(1);
                Place(SystemType::CheckBox, "cbx_1", { 10, 70 });
            } },
        { "w_frame", "",
            [&](PainterRecord& record) {
                record.mainObject->SetPropertyText(Property::MenuName, "m_a");
                record.mainObject->SetPropertyText(Property::WindowType, "mdiframe!");
                // The cast to a reference throws if the main object is no window, so the case
                // cannot pass unnoticed without its color.
                dynamic_cast<WindowObject&>(*record.mainObject).SetMdiClientColor(255);
            } },
        { "w_graph", "",
            [&](PainterRecord&) {
                auto& graph = Place(SystemType::Graph, "gr_1", { 10, 10 });
                // Takes the dotted names as they stand in the source, such as
                // "Values.DispAttr.Format", and looks up the property for each.
                auto const set = [&](std::string_view property, std::string_view value) {
                    graph.SetPropertyText(FindPropertyWord(property), value);
                };
                set("Title", "Sales");
                set("Values.MajorDivisions", "5");
                set("Values.DispAttr.Format", "\"~\" 0");
                set("Values.RoundToUnit", "rndNumber!");
                set("Series.LabelDispAttr.UnderLine", "true");
                set("Category.DataType", "adtDate!");
                set("Category.MinValDateTime", "2026-01-31 00:00:00.000000");
                set("TitleDispAttr.TextSize", "-20");
                set("PieDispAttr.TextColor", "255");
            } },
        { "w_graph_child", "w_graph",
            [&](PainterRecord&) { Find("gr_1").SetPropertyText(FindPropertyWord("Values.Label"), "it's"); } },
        { "w_data", "",
            [&](PainterRecord& record) {
                // An object without a surface is no control: it goes into a list of its own and
                // not through Place.
                record.nonVisualObjects.push_back(CreateNonVisualInstance(
                    record, "n_1", systemClass(SystemType::DataStore), record.mainObject->GetClassRef()));
                record.nonVisualObjects.back()->SetPropertyText(Property::DataObject, "d_orders");
            } },
    };
    // The expected texts lie in a second library, so that the saves cannot overwrite them and no
    // case can inherit from them by mistake.
    auto const path = library.path + "s";
    ASSERT_TRUE(ImportLibrary(sourceFolder + storedEntries, path));
    auto const stored = vmOpenLibrary(path, LibraryAccess::Read);
    for (auto const& c : cases) {
        auto& record = Open(c.ancestor.empty() ? Action::create : Action::inherit, c.ancestor);
        c.draw(record);
        EXPECT_TRUE(Save(c.name));
        auto const file = c.name + ".srw";
        EXPECT_EQ(library.Read(file), vmLibReadEntry(*stored, file));
    }
}

TEST_F(SavingTest, ChangesFollowTheObjectToItsNewName)
{
    Open(Action::create);
    Place(SystemType::CommandButton, "cb_1", { 10, 10 });
    ASSERT_TRUE(Save("w_a"));
    auto const first = library.Read("w_a.srw");
    EXPECT_EQ(GetWindowText(painter->record.frameWindow), "w_a (" + library.path + ") - Window");
    EXPECT_FALSE(painter->record.HasUnsaved());

    // The reference is taken once and used across two saves. It must go on leading to the button
    // that is shown, although the object gets another name in between.
    auto& button = Find("cb_1");
    button.SetPropertyText(Property::Text, "Second");
    EXPECT_EQ(GetWindowText(button.GetAttributes().window), "Second");
    ASSERT_TRUE(Save("w_b"));
    button.SetPropertyText(Property::Text, "Third");
    EXPECT_EQ(GetWindowText(button.GetAttributes().window), "Third");
    // Names do not differ by case: this replaces "w_b", and the list below still has two entries.
    ASSERT_TRUE(Save("W_B"));
    EXPECT_EQ(library.Read("w_a.srw"), first);
    EXPECT_NE(library.Read("w_b.srw").find("string Text = \"Third\""), std::string::npos);
    // The classes compiled for the earlier saves must be gone; just the present one is still open.
    EXPECT_EQ(vmCountOpenObjects(bench.runtime), 1);
    EXPECT_EQ(vmListLibraryEntries(bench.runtime, SystemType::Window, library.path),
        (std::vector<std::string> { "w_a", "w_b" }));
}

TEST_F(SavingTest, AFormGoesOnWithoutADeletedGridsheet)
{
    ASSERT_TRUE(ImportLibrary(sourceFolder + "/samples/styles", library.path)) << LibraryFailure();
    auto& record = Open(Action::inheritForm, "w_kvstyle_mst_det_12many", formKind);
    ASSERT_TRUE(Save("f_a"));
    // Without its detail gridsheet the form lacks a part that its style brought along, and the
    // save must do without it.
    KVWS_ObjectControlDelete(record, *FindByRole(record, GridsheetRole::detail));
    EXPECT_TRUE(Save("f_a"));
    EXPECT_TRUE(painter->undo.Undo());
    EXPECT_TRUE(Save("f_a"));
    // Asked for anew, since the undo has put the control back, and its gridsheet has to be in it
    // again.
    EXPECT_TRUE(GridsheetIn(*FindByRole(record, GridsheetRole::detail)));
}

TEST_F(SavingTest, WhatOpensCanBeSaved)
{
    // Each piece follows the header line and closes the type itself. The numbers sit at the edge
    // of 32 bits: -2147483648 has no positive counterpart, and twice 1073741824 is 2147483648, one
    // more than fits.
    for (std::string const odd :
        { "string MenuName = \"it's\"\nend type\n", "end type\nevent;y()\nend event\n",
            "end type\nevent 5 x;y()\nend event\n", "end type\non clicked(;y()\nend on\n",
            "integer Height = -2147483648\nend type\ntype st_1 from statictext within w_a\n"
            "integer TextSize = 1073741824\ninteger Height = -2147483648\nend type\n" }) {
        library.Write("w_a.srw", "global type w_a from window\n" + odd);
        auto& record = Open(Action::edit, "w_a");
        // A real change, so that finding it in the library proves that the save wrote a new text
        // and did not leave the old one.
        record.mainObject->SetPropertyText(Property::Title, "Changed");
        EXPECT_TRUE(Save("w_a")) << odd;
        EXPECT_NE(library.Read("w_a.srw").find("Changed"), std::string::npos) << odd;
    }
}

// A save of the same object is no end: what was done before can be undone, and that can be saved, too.
TEST_F(SavingTest, WhatWasSavedCanBeUndone)
{
    auto& record = Open(Action::create);
    // Sends the command as the menu would and saves what comes of it. Undo and redo must both mark
    // the object as unsaved, even right after a save.
    auto const run = [&](int command) {
        SendMessage(record.painterWindow, WM_COMMAND, command);
        bench.Run();
        EXPECT_TRUE(record.HasUnsaved());
        EXPECT_TRUE(Save("w_a"));
        return library.Read("w_a.srw");
    };
    Place(SystemType::GroupBox, "gb_1", { 10, 10 });
    ASSERT_TRUE(Save("w_a"));
    auto const first = library.Read("w_a.srw");
    // Two steps lie between the first and the second text, the button and the new caption. The
    // deletion of both controls afterwards is a single step.
    Place(SystemType::CommandButton, "cb_1", { 10, 80 });
    Find("gb_1").SetPropertyText(Property::Text, "Second");
    ASSERT_TRUE(Save("w_a"));
    auto const second = library.Read("w_a.srw");
    DeleteControls(record, { &Find("gb_1"), &Find("cb_1") });
    ASSERT_TRUE(Save("w_a"));
    auto const third = library.Read("w_a.srw");

    // One undo brings both controls back and gives the second text. The next takes back the
    // caption, the third the button, and that is the first text. The fourth removes the box, and
    // then nothing is left to undo.
    EXPECT_EQ(run(CommandId::EditUndo), second);
    run(CommandId::EditUndo);
    EXPECT_EQ(run(CommandId::EditUndo), first);
    EXPECT_EQ(run(CommandId::EditUndo).find("gb_1"), std::string::npos);
    EXPECT_FALSE(painter->undo.CanUndo());
    run(CommandId::EditRedo);
    run(CommandId::EditRedo);
    // The third redo restores the caption and so the second text; the fourth deletes both controls
    // again.
    EXPECT_EQ(run(CommandId::EditRedo), second);
    EXPECT_EQ(run(CommandId::EditRedo), third);
    ASSERT_TRUE(Save("w_b")); // under another name, too
    SendMessage(record.painterWindow, WM_COMMAND, CommandId::EditUndo);
    EXPECT_TRUE(Save("w_b"));
    // The texts may differ in the name of the object only, so that is put back before they are
    // compared.
    EXPECT_EQ(std::regex_replace(library.Read("w_b.srw"), std::regex("w_b"), "w_a"), second);
    EXPECT_EQ(library.Read("w_a.srw"), third);
}

// Whatever was done between two saves, undo and redo lead to the texts that were saved then.
TEST_F(SavingTest, EverySavedTextCanBeReachedAgain)
{
    for (unsigned seed = 1; seed < 4; ++seed) {
        std::mt19937 random(seed);
        // The count must not be 0, since it divides; anyControl looks at the size of its list
        // before it picks.
        auto const pick = [&](std::size_t count) { return random() % count; };
        auto& record = Open(Action::create);
        auto const save = [&] {
            EXPECT_TRUE(Save("w_a"));
            return library.Read("w_a.srw");
        };
        auto const anyControl = [&]() -> ControlObject* {
            std::vector<ControlObject*> all;
            for (auto& control : record.controlList)
                all.push_back(&control);
            // The last entry is never picked: with three in the list the index is 0 or 1. A list
            // of one entry gives null, and the switch then places a control.
            return all.size() > 1 ? all[pick(all.size() - 1)] : nullptr;
        };
        std::vector texts { save() };
        // Goes on until 25 texts are there, each different from the one before. A step without
        // effect on the text adds none, but it still raises the count, which keeps the names of
        // new controls apart.
        for (int count = 0; texts.size() < 25; ++count) {
            constexpr TypeCode kinds[]
                = { SystemType::CommandButton, SystemType::GroupBox, SystemType::Line, SystemType::Tab };
            constexpr char const* types[] = { "main!", "mdiframe!", "popup!" };
            Point const at { static_cast<int>(pick(200)), static_cast<int>(pick(200)) };
            auto* const control = anyControl();
            // Of seven draws two place a control, so the window tends not to run empty; 6 goes to
            // the default.
            switch (control ? pick(7) : 0) {
            case 0:
            case 1:
                Place(kinds[pick(std::size(kinds))], "c_" + std::to_string(count), at);
                break;
            case 2:
                DeleteControls(record, { control });
                break;
            case 3:
                control->SetPropertyText(Property::Text, std::to_string(count));
                break;
            case 4:
                MoveTo(record, { control }, pick(2) ? Layer::front : Layer::back);
                break;
            case 5:
                SelectOnly(record, *control);
                DuplicateSelection(record);
                break;
            default:
                record.mainObject->SetPropertyText(Property::WindowType, types[pick(std::size(types))]);
            }
            // The save happens after every step, also when its text is not kept.
            if (auto text = save(); text != texts.back())
                texts.push_back(std::move(text));
        }
        auto const reach = [&](std::string const& text, int command) {
            auto const& undo = painter->undo;
            // Takes at least one step and saves after each. More may be needed, because some steps
            // did not change the text. It stops at the wanted text or when the list is used up,
            // and the check below tells which.
            do
                SendMessage(record.painterWindow, WM_COMMAND, command);
            while (save() != text && (command == CommandId::EditUndo ? undo.CanUndo() : undo.CanRedo()));
            EXPECT_EQ(library.Read("w_a.srw"), text) << seed;
        };
        // The last text is the present one, so the way back starts with the one before it. The way
        // forward starts with the second for the same reason.
        for (auto text = texts.rbegin() + 1; text != texts.rend(); ++text)
            reach(*text, CommandId::EditUndo);
        for (auto text = texts.begin() + 1; text != texts.end(); ++text)
            reach(*text, CommandId::EditRedo);
    }
}

TEST_F(SavingTest, TakesTheDataOfOleControlsAlong)
{
    library.Write("w_a.srw", R"(global type w_a from window
end type
type ole_1 from olecontrol within w_a
string BinaryKey = "w_a.win"
end type
)");
    // The length has to be given: the data holds zero bytes, and without it the string would end
    // after the first character.
    std::string const data("\4\0\0\0data", 8);
    library.Write("w_a.bin", data);
    Open(Action::edit, "w_a");
    ASSERT_TRUE(Save("w_a"));
    EXPECT_EQ(library.Read("w_a.bin"), data);
    ASSERT_TRUE(Save("w_b"));
    // Under the new name the data is written again, and the key in the source must name the new
    // object.
    EXPECT_EQ(library.Read("w_b.bin"), data);
    EXPECT_NE(library.Read("w_b.srw").find("BinaryKey = \"w_b.win\""), std::string::npos);
    DeleteControls(painter->record, { &Find("ole_1") });
    ASSERT_TRUE(Save("w_b"));
    // With the last such control the data entry goes, too; Read gives this word for an entry that
    // does not exist.
    EXPECT_EQ(library.Read("w_b.bin"), "(missing)");
    ASSERT_TRUE(painter->undo.Undo());
    ASSERT_TRUE(Save("w_b"));
    // The undo comes after the entry was deleted, so the data cannot come from "w_b.bin". The
    // entry of the first name was never touched.
    EXPECT_EQ(library.Read("w_b.bin"), data);
    EXPECT_EQ(library.Read("w_a.bin"), data);
}

TEST_F(SavingTest, CompilesWithoutTheLibraryForAPreview)
{
    auto& record = Open(Action::create);
    Place(SystemType::CommandButton, "cb_1", { 10, 10 });
    ASSERT_TRUE(CompileObject(record));
    // An instance can be made from the compiled class, and its control array has the one button in
    // it.
    auto const instance = vmCreateDefaultInstance(bench.runtime, record.mainObject->GetClassRef());
    EXPECT_EQ(
        vmGetArrayField(*instance, FindProperty(SystemType::Window, Property::Control)->field).size(), 1u);
    // The preview is no save: the object keeps its changes, its missing name and its undo steps,
    // and the library stays empty.
    EXPECT_TRUE(record.HasUnsaved() && record.isUntitled && painter->undo.CanUndo());
    EXPECT_TRUE(vmLibEnumEntries(*vmOpenLibrary(library.path, LibraryAccess::Read), ".*").empty());
}

TEST_F(SavingTest, CopiesThePiecesToTheFileOfTheSettings)
{
    auto const path = library.path + ".txt";
    // The setting names a file, to which a save also writes the pieces of the source.
    sysSetSetting(bench.environment, "Window", "debug", path);
    Open(Action::create);
    ASSERT_TRUE(Save("w_a"));
    std::ifstream file(path, std::ios::binary);
    std::string const copy(std::istreambuf_iterator<char>(file), {});
    auto stored = library.Read("w_a.srw");
    // The copy lacks these two lines. The first search finds the opening line, because it stands
    // before "end forward". If either were not there, erase would throw and the test would fail.
    for (std::string_view const frame : { "forward\r\n", "end forward\r\n" })
        stored.erase(stored.find(frame), frame.size());
    EXPECT_EQ(copy, stored);
}

TEST_F(SavingTest, RefusesWhatCouldNotBeOpenedAgain)
{
    // Builds a chain: "w_a" inherits from "w_base" and holds a "u_out", which in turn holds a
    // "u_in". Under the name of any of them the window would need itself to open.
    library.Write("u_in.sru", "global type u_in from userobject\nend type\n");
    library.Write("u_out.sru",
        "global type u_out from userobject\nend type\ntype u_1 from u_in within u_out\nend type\n");
    library.Write("w_base.srw", "global type w_base from window\nend type\n");
    library.Write("w_a.srw",
        "global type w_a from w_base\nstring MenuName = \"m_a\"\nend type\n"
        "type u_1 from u_out within w_a\nend type\n");
    library.Write("w_other.srw", "global type w_other from window\nend type\n");
    auto& record = Open(Action::edit, "w_a");
    // A second holder claims "w_other" for editing, as another painter would, so that it cannot be
    // replaced.
    ClaimHolder other(bench.runtime);
    auto const held = vmLoadClass(bench.runtime, {}, "w_other", SystemType::Window);
    ASSERT_TRUE(vmLockObject(bench.runtime, other, held, Claim::edit));
    struct {
        char const* name;
        TextId text;
    } const cases[] = {
        { "w_base", TextId::InvalidName },
        { "u_in", TextId::InvalidName },
        { "u_1", TextId::InvalidName },
        { "m_a", TextId::InvalidName },
        { "if", TextId::InvalidName },
        { "w a", TextId::InvalidName },
        { "w_other", TextId::WindowIsOpen },
    };
    auto const before = library.Read("w_a.srw");
    for (auto const& c : cases) {
        bench.AnswerMessage(c.text, IDOK);
        EXPECT_FALSE(Save(c.name)) << c.name;
        // After a refusal the painter still shows the old name and the old ancestor.
        EXPECT_EQ(
            GetWindowText(record.frameWindow), "w_a (" + library.path + ") inherited from w_base - Window");
    }
    EXPECT_EQ(bench.shown[0].text, "'w_base' is an invalid object name.");

    record.mainObject->SetPropertyText(Property::WindowType, "mdiframe!");
    record.mainObject->SetPropertyText(Property::MenuName, "");
    // A frame without a menu is refused even under its own name, and the entry stays as it was.
    bench.AnswerMessage(TextId::MdiFrameNeedsMenu, IDOK);
    EXPECT_FALSE(KVWS_GroupSave(record, SaveUnder::sameName, SaveFor::good));
    EXPECT_EQ(library.Read("w_a.srw"), before);
}

TEST_F(SavingTest, KeepsControlsWhoseClassIsMissing)
{
    ASSERT_TRUE(ImportLibrary(sourceFolder + storedEntries, library.path));
    auto const source = library.Read("w_holder.srw");
    {
        auto const file = vmOpenLibrary(library.path, LibraryAccess::Write);
        // Takes away the classes of controls in the window, which then has to open without them.
        EXPECT_TRUE(vmLibDeleteEntry(*file, "u_button.sru") && vmLibDeleteEntry(*file, "u_panel.sru"));
    }
    auto& record = Open(Action::edit, "w_holder");
    auto& box = Find("u_1");
    // A control without its class is carried along as it was read. The new position does not get
    // into the text, a new name is refused, and the deletion can be undone.
    box.SetPropertyLong(Property::X, 500);
    EXPECT_FALSE(box.Rename("u_2"));
    DeleteControls(record, { &box });
    painter->undo.Undo();
    ASSERT_TRUE(Save("w_holder"));
    EXPECT_EQ(library.Read("w_holder.srw"), source);
    // The copy is saved while the classes are gone. After the second import they are back, and the
    // copy saved as "w_holder" must give the first text again.
    ASSERT_TRUE(Save("w_copy"));
    ASSERT_TRUE(ImportLibrary(sourceFolder + storedEntries, library.path));
    Open(Action::edit, "w_copy");
    ASSERT_TRUE(Save("w_holder"));
    EXPECT_EQ(library.Read("w_holder.srw"), source) << "whole again";
}

TEST_F(SavingTest, AsksBeforeItReplacesWhatAnotherProgramHasSaved)
{
    auto const theirs = "global type w_a from window\nstring Title = \"theirs\"\nend type\n";
    library.Write("w_a.srw", "global type w_a from window\nend type\n");
    auto& record = Open(Action::edit, "w_a");
    Place(SystemType::CommandButton, "cb_1", { 10, 10 });
    // Written behind the back of the painter, after it has read the entry and before it saves.
    library.Write("w_a.srw", theirs);
    bench.AnswerMessage(LibraryDialog::replaceNewer, IDNO);
    EXPECT_FALSE(Save("w_a"));
    // After No the other text stands, and the painter keeps its changes.
    EXPECT_EQ(library.Read("w_a.srw"), TestLibrary::Stored(theirs));
    EXPECT_TRUE(record.HasUnsaved());
    bench.AnswerMessage(LibraryDialog::replaceNewer, IDYES);
    EXPECT_TRUE(Save("w_a"));
    EXPECT_NE(library.Read("w_a.srw").find("cb_1"), std::string::npos);
    // No answer is planned this time: what the painter itself has just saved is not newer than
    // what it knows.
    EXPECT_TRUE(Save("w_a"));
}

// Whichever call fails: the developer is told, and everything is as before. Then the object is saved after
// all.
TEST_F(SavingTest, PutsBackWhateverAFailureInterrupts)
{
    // The object is saved under its own name, under a new one and over another entry, and a new
    // object is saved for the first time.
    struct {
        int action;
        char const *opened, *savedAs;
    } const cases[] = {
        { Action::edit, "w_a", "w_a" },
        { Action::edit, "w_a", "w_new" },
        { Action::edit, "w_a", "w_other" },
        { Action::create, "", "w_new" },
    };
    for (auto const& c : cases) {
        std::string before;
        PixelBuffer screen;
        int call = 0;
        for (bool isOver = false; !isOver;) {
            // The painter is opened again only after a successful save has closed it. After a
            // failure the same one is used for the next attempt, so damage would carry on into it.
            if (!painter) {
                library.Write("w_a.srw", "global type w_a from window\nend type\n");
                library.Write("w_other.srw", "global type w_other from window\nend type\n");
                Open(c.action, c.opened);
                Place(SystemType::CommandButton, "cb_1", { 10, 10 });
                bench.Run();
                before = Traces();
                screen = bench.Screen();
            }
            // Set aside for the attempt, since the failure is wanted here; it is put back before
            // the checks.
            auto const fail = std::exchange(Bench::onFailure, {}); // what is told is closed unread
            auto const told = bench.shown.size();
            auto const choice = Agreed(c.savedAs);
            // Lets the first call fail, then the second, and so on. The choice is made before, so
            // that only calls within the save are counted.
            std::optional<PlannedFailure> failure(++call);
            bool const isSaved = SaveObject(painter->record, choice);
            // When the planned failure did not happen, the save has fewer calls than that, and the
            // case is done.
            isOver = !failure->HasHappened();
            failure.reset();
            Bench::onFailure = fail;
            bench.Run();
            // One message for a failed save and none for a successful one: !isSaved counts as 1 or
            // 0.
            EXPECT_EQ(bench.shown.size(), told + !isSaved) << call;
            if (isSaved) {
                EXPECT_NE(library.Read(std::string(c.savedAs) + ".srw").find("cb_1"), std::string::npos);
                EXPECT_EQ(vmCountOpenObjects(bench.runtime), 1);
                Close();
                // Removed so that "w_new" is new again next time. It must also succeed in the
                // cases that never wrote it.
                EXPECT_TRUE(
                    vmLibDeleteEntry(*vmOpenLibrary(library.path, LibraryAccess::Write), "w_new.srw"));
            } else {
                // The same flags, controls, classes and entries as before the attempt, and below
                // the same picture.
                EXPECT_EQ(Traces(), before) << call;
                EXPECT_EQ(bench.Screen(), screen) << call;
            }
        }
        // Without this the test would pass even if no call had ever failed.
        EXPECT_GT(call, 10);
    }
}

}
