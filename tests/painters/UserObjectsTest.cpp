/*
 * Takes user objects through their life in the painters: they are created in each form, saved,
 * inherited, placed on windows and tab pages, and changed afterwards. The tests drive commands,
 * dialogs and menus through the bench, with the answer to a dialog or message laid ready before
 * the command that brings it up. Results are read from the opened record and from the text in the
 * library, and several tests save an entry again to see that its text stays the same.
 */
#include "painted/SelectionChange.h"
#include "painters/ExternalStyle.h"
#include "painters/PaintedKinds.h"
#include "painters/StandardTypes.h"
#include "platform/catalogue/PropertyWords.h"
#include "platform/development/CommandIds.h"
#include "platform/development/UndoManager.h"
#include "platform/dialogs/FileDialog.h"
#include "platform/dialogs/PropertySheet.h"
#include "platform/runtime/controls/RunningAttributes.h"
#include "platform/system/libraries/LibraryDialogResources.h"
#include "platform/windows/Controls.h"
#include "platform/windows/Input.h"
#include "platform/windows/dialogs/Dialogs.h"
#include "resources/TextIds.h"
#include "surface/NonVisualObjects.h"
#include "surface/adding/AddControl.h"
#include "surface/adding/ControlAddDeleteUnit.h"
#include "surface/adding/UserObjectPlacing.h"
#include "tests/painters/ObjectInPainter.h"

#include <fstream>

namespace {

using Action = PainterOpenRequest::Action;

// The one child, st_street, is what the tests look at. It has to be in the Control[] list as well
// as declared, since the create event builds the children from there.
constexpr char address[] = "forward\n"
                           "global type u_address from userobject\n"
                           "end type\n"
                           "type st_street from statictext within u_address\n"
                           "end type\n"
                           "end forward\n"
                           "global type u_address from userobject\n"
                           "integer Width = 600\n"
                           "integer Height = 200\n"
                           "st_street st_street\n"
                           "end type\n"
                           "global u_address u_address\n"
                           "on u_address.create\n"
                           "this.st_street=create st_street\n"
                           "this.Control[]={this.st_street}\n"
                           "end on\n"
                           "on u_address.destroy\n"
                           "destroy(this.st_street)\n"
                           "end on\n"
                           "type st_street from statictext within u_address\n"
                           "integer X = 40\n"
                           "integer Width = 400\n"
                           "string Text = \"Street\"\n"
                           "end type\n";

class UserObjects : public ObjectInPainter {
protected:
    UserObjects() { library.Write("u_address.sru", address); }

    // The painter in front, which closes then.
    void SaveAs(std::string const& name)
    {
        // Has to come before the command, which opens the dialog and waits for it.
        bench.AnswerDialog(LibraryDialog::save, [&](Window dialog) {
            SetDlgItemText(dialog, LibraryDialog::name, name);
            SendMessage(dialog, WM_COMMAND, IDOK);
        });
        bench.Choose(CommandId::UserObjectSaveAs);
        bench.Choose(CommandId::FileClose);
    }
    // A failed ASSERT leaves only this helper and not the test that called it, so later lines may
    // run without the placed object.
    void PlaceAddress(ControlObject& container, std::string const& name, Point at)
    {
        auto& record = painter->record;
        auto const found = FindPlaceableClass(record, "u_address");
        ASSERT_TRUE(found);
        AddControl(record, { found, container, at, name });
    }
    // Gives text and position of the first child, such as "Road 20". The position is in the
    // attributes' own unit: an X property of 80 is read here as 20. The placed object must have at
    // least one child.
    static std::string StreetOn(ControlObject const& placed)
    {
        auto const& street = placed.GetChildren().front()->GetAttributes();
        return street.text + " " + std::to_string(street.x);
    }
};

TEST_F(UserObjects, ChangeWhereverTheyArePlaced)
{
    // The same class is placed three times: twice on the window itself and once on a tab page. The
    // heir w_b then moves uo_work, so that it holds a value of its own beside those it inherits.
    auto& record = Open(Action::create);
    PlaceAddress(*record.mainObject, "uo_home", { 10, 10 });
    PlaceAddress(*record.mainObject, "uo_work", { 10, 80 });
    auto& tab = *AddControl(record, { systemClass(SystemType::Tab), *record.mainObject, Point { 200, 10 } });
    auto& page = *InsertTabPage(record, tab);
    PlaceAddress(page, "uo_page", { 5, 5 });
    ASSERT_TRUE(Save("w_a"));
    Open(Action::inherit, "w_a");
    Find("uo_work").SetPropertyLong(Property::X, 400);
    ASSERT_TRUE(Save("w_b"));
    // Kept for comparison: a change to u_address must reach both windows without altering a letter
    // of their entries.
    auto const windowText = library.Read("w_a.srw"), descendantText = library.Read("w_b.srw");

    Open(Action::edit, "u_address", userObjectKind);
    Find("st_street").SetPropertyText(Property::Text, "Road");
    Find("st_street").SetPropertyLong(Property::X, 80);
    ASSERT_TRUE(Save("u_address"));

    for (auto const& [name, text] : { std::pair("w_a", windowText), std::pair("w_b", descendantText) }) {
        Open(Action::edit, name);
        for (auto const* const placed : { "uo_home", "uo_work", "uo_page" })
            EXPECT_EQ(StreetOn(Find(placed)), "Road 20") << name << ' ' << placed;
        // From uo_page the way up leads over the page to the tab, so the nesting has survived as
        // well.
        EXPECT_EQ(Find("uo_page").parent->parent->GetTypeCode(), SystemType::Tab);
        EXPECT_FALSE(painter->record.HasUnsaved());
        EXPECT_TRUE(Save(name));
        EXPECT_EQ(library.Read(std::string(name) + ".srw"), text);
    }
    // The painter in front is that of w_b, opened last. Its own X is still there beside what came
    // anew from u_address.
    EXPECT_EQ(Find("uo_work").GetPropertyLong(Property::X), 400);
}

// Each form of the File menu, from the choice to the saved entry.
TEST_F(UserObjects, HaveFiveForms)
{
    struct {
        int place; // in the menu
        char const* type; // chosen from the list; empty: there is none
        char const* header;
        // Places count from ShellNewUserObject. Place 2 needs a library file and is tested in
        // CanBeDrawnByAnotherLibrary.
        bool hasLayout;
    } const forms[] = {
        { 0, "", "u_new from userobject\r\n", true },
        { 1, "commandbutton", "u_new from commandbutton\r\n", true },
        { 3, "", "u_new from nonvisualobject\r\n", false },
        { 4, "datastore", "u_new from datastore\r\n", false },
    };
    for (auto const& form : forms) {
        // Only the forms built on a standard type ask for one, so an answer is laid ready for
        // these alone.
        if (*form.type)
            bench.AnswerDialog(StandardTypesDialog::dialog, [&](Window dialog) {
                ListBox const types(GetDlgItem(dialog, StandardTypesDialog::types));
                EXPECT_EQ(types.Selected(), 0);
                types.Select(types.Find(form.type));
                SendMessage(dialog, WM_COMMAND, IDOK);
            });
        bench.Choose(CommandId::ShellNewUserObject + form.place);
        Window const frame(SendMessage(bench.environment.mdiClient, WM_MDIGETACTIVE));
        ASSERT_TRUE(frame);
        // A form that can be seen gets a layout window, the others do not.
        EXPECT_EQ(static_cast<bool>(FindWindowOfClass(frame, "CKVWS_WindowLayoutView")), form.hasLayout)
            << form.header;
        // The property sheet is confirmed unchanged, which must not disturb the form that was
        // chosen.
        bench.AnswerDialog(
            PropertySheetDialog::dialog, [](Window sheet) { SendMessage(sheet, WM_COMMAND, IDOK); });
        bench.Choose(CommandId::Options);
        SaveAs("u_new");
        EXPECT_NE(library.Read("u_new.sru").find(form.header), std::string::npos)
            << library.Read("u_new.sru");
        // Each round uses the name u_new. Entry and loaded class both go, so that the next round
        // does not meet the object of the one before.
        EXPECT_TRUE(vmLibDeleteEntry(*vmOpenLibrary(library.path, LibraryAccess::Write), "u_new.sru"));
        vmDropEntryClass(bench.runtime, vmLoadClass(bench.runtime, {}, "u_new", SystemType::UserObject));
    }
}

TEST_F(UserObjects, ClassesInstantiateThemselvesWhenTheyAreTold)
{
    auto const isOn
        = [&] { return vmIsAutoInstantiate(bench.runtime, painter->record.mainObject->GetClassRef()); };
    auto const toggle = [&] { // the first entry of the property list
        SendMessage(painter->record.painterWindow, WM_COMMAND, CommandId::ShowProperties);
        bench.Key(VK_SPACE);
    };
    auto const choose
        = [&] { SendMessage(painter->record.painterWindow, WM_COMMAND, CommandId::AutoInstantiate); };
    // The two ways of switching share one undo history. The list switches on and the menu off; the
    // first undo gives on, the second off, and redo gives on again, which is the state that is
    // saved.
    Open(Action::create, {}, classKind);
    toggle();
    EXPECT_TRUE(isOn());
    choose();
    EXPECT_FALSE(isOn());
    bench.Choose(CommandId::EditUndo);
    EXPECT_TRUE(isOn());
    bench.Choose(CommandId::EditUndo);
    EXPECT_FALSE(isOn());
    bench.Choose(CommandId::EditRedo);
    EXPECT_TRUE(isOn());
    ASSERT_TRUE(Save("n_a"));
    EXPECT_NE(
        library.Read("n_a.sru").find("n_a from nonvisualobject autoinstantiate\r\n"), std::string::npos);

    Open(Action::inherit, "n_a", classKind);
    toggle();
    choose();
    EXPECT_TRUE(isOn()) << "like its ancestor";
    ASSERT_TRUE(Save("n_b"));
    // The heir takes the setting from n_a, and its own text does not repeat the word.
    EXPECT_EQ(library.Read("n_b.sru").find("autoinstantiate"), std::string::npos);
}

TEST_F(UserObjects, ClassesHoldOthers)
{
    auto& record = Open(Action::create, {}, classKind);
    AddNonVisualObject(record, systemClass(SystemType::DataStore));
    record.nonVisualObjects.front()->SetPropertyText(Property::DataObject, "d_a");
    ASSERT_TRUE(Save("n_a"));
    // The heir changes the inherited data store and adds an object of its own, so its entry has to
    // hold both an override and a new member.
    auto& child = Open(Action::inherit, "n_a", classKind);
    child.nonVisualObjects.front()->SetPropertyText(Property::DataObject, "d_b");
    AddNonVisualObject(child, systemClass(SystemType::Timing));
    ASSERT_TRUE(Save("n_b"));
    // Opening and saving without a change must give the same text, for the ancestor as for the
    // heir.
    for (std::string const name : { "n_a", "n_b" }) {
        auto const text = library.Read(name + ".sru");
        Open(Action::edit, name, classKind);
        EXPECT_TRUE(Save(name));
        EXPECT_EQ(library.Read(name + ".sru"), text);
    }
    std::string held;
    for (auto const& object : painter->record.nonVisualObjects)
        held += object->GetName() + ' ' + object->GetPropertyText(Property::DataObject) + '\n';
    // Read from n_b, which was opened last. The inherited object comes first, with the heir's
    // value; timing_1 has no data object, hence the blank before its line end.
    EXPECT_EQ(held, "datastore_1 d_b\ntiming_1 \n") << library.Read("n_b.sru");
}

// A tab of one's own gets its pages from the menu of its ground, and pages and others are created with it.
TEST_F(UserObjects, ATabHoldsPagesAndOthers)
{
    library.Write(
        "u_tab.sru", "global type u_tab from tab\ninteger width = 1200\ninteger height = 800\nend type\n");
    auto& record = Open(Action::edit, "u_tab", userObjectKind);
    // Worked out anew at each call, since a scrolled or moved surface would shift the point on the
    // screen.
    auto const ground = [&] { return ClientToScreen(record.surfaceWindow, { 200, 5 }); };
    bench.AnswerMenu(CommandId::TabInsertPage);
    bench.RightClick(ground());
    AddControl(record, { systemClass(SystemType::CommandButton), Find("tabpage_1"), Point { 20, 20 } });
    SelectOnly(record, Find("tabpage_1"));
    bench.Choose(CommandId::EditCopy);
    // With the page no longer selected, the paste is meant for the tab itself, where the copy
    // becomes a second page.
    SelectionChange(record).Clear();
    bench.AnswerMenu(CommandId::EditPasteHere);
    bench.RightClick(ground());
    EXPECT_EQ(record.mainObject->GetChildren().size(), 2u);
    AddNonVisualObject(record, systemClass(SystemType::DataStore));
    ASSERT_TRUE(Save("u_tab"));
    auto const text = library.Read("u_tab.sru");
    EXPECT_NE(
        text.find("on datastore_1.create\r\ncall super::create\r\nTriggerEvent( this, \"constructor\" )\r\n"),
        text.npos)
        << text;
    Open(Action::edit, "u_tab", userObjectKind);
    // The copied page brought its button along, and this has survived saving and opening.
    EXPECT_EQ(Find("tabpage_2").GetChildren().size(), 1u);
    ASSERT_TRUE(Save("u_tab"));
    EXPECT_EQ(library.Read("u_tab.sru"), text);
}

TEST_F(UserObjects, CanBeDrawnByAnotherLibrary)
{
    auto const file = library.folder / "Gauge.dll";
    // The stream is a temporary, so the file is written and closed before the dialog asks for it.
    // Its content is no library at all: class name and entry must come about without loading it.
    std::ofstream(file) << "never loaded";
    // Two dialogs follow one command: first the choice of the file, then the style of the control.
    bench.AnswerDialog(openFileDialog, [&](Window) { bench.Type(file.string() + "\n"); });
    bench.AnswerDialog(ExternalStyleDialog::id, [&](Window dialog) {
        using namespace ExternalStyleDialog;
        // Written in full because the plain name would find the fixture's own library first. The
        // class name is proposed from the file name, Gauge.dll giving "Gauge".
        EXPECT_EQ(GetDlgItemText(dialog, ExternalStyleDialog::library), file.string());
        EXPECT_EQ(GetDlgItemText(dialog, className), "Gauge");
        EXPECT_EQ(GetDlgItemText(dialog, style), "0");
        for (int const tick : { border, hScrollBar, vScrollBar })
            CheckDlgButton(dialog, tick, true);
        SendMessage(dialog, WM_COMMAND, IDOK);
    });
    bench.Choose(CommandId::ShellNewUserObject + 2);
    SaveAs("u_gauge");
    // The style field was left at "0", so the Style of 1185939456 in the entry is not simply what
    // that field held.
    auto const text = library.Read("u_gauge.sru");
    for (auto const* const line : { "ObjectType ObjectType = ExternalVisual!", "string ClassName = \"Gauge\"",
             "long Style = 1185939456" })
        EXPECT_NE(text.find(line), std::string::npos) << line << '\n' << text;
}

// "New" among those that could be placed.
TEST_F(UserObjects, CanBeDrawnWhenOneIsNeeded)
{
    auto& record = Open(Action::create);
    // Chooses "New" in the dialog, which opens a painter for the new object. This is then either
    // saved and closed or closed at once.
    auto const placeNew = [&](int command, bool isSaved) {
        bench.AnswerDialog(LibraryDialog::open,
            [](Window dialog) { SendMessage(dialog, WM_COMMAND, LibraryDialog::create); });
        bench.Choose(command);
        if (isSaved)
            SaveAs(command == CommandId::ToolUserObject ? "u_new" : "n_new");
        else
            bench.Choose(CommandId::FileClose);
    };
    // A painter closed without saving leaves no class to place, so the tool must stay unarmed.
    placeNew(CommandId::ToolUserObject, false);
    EXPECT_FALSE(record.tool.IsArmed());
    placeNew(CommandId::ToolUserObject, true);
    // Saving has armed the tool with the new class, and the click puts it on the window.
    bench.Click(ClientToScreen(record.surfaceWindow, { 40, 40 }));
    ASSERT_EQ(record.mainObject->GetChildren().size(), 1U);
    EXPECT_EQ(record.mainObject->GetChildren().front()->GetTypeCode(), SystemType::UserObject);
    // A non-visual object has no place on the surface, so it joins the record on saving, without a
    // click.
    placeNew(CommandId::NewNonVisualObject, true);
    ASSERT_EQ(record.nonVisualObjects.size(), 1U);
    EXPECT_TRUE(record.nonVisualObjects.front()->HasUserAncestor());
}

// Texts name no library.
TEST_F(UserObjects, AreTheOnesThatWereChosen)
{
    // Both libraries hold a u_address, with the new one at the end of the list. As a saved text
    // names only the class, the first library would win when it is read again.
    auto const other = library.path + "2";
    ASSERT_TRUE(vmCreateLibrary(other)
        && vmLibWriteEntry(
            *vmOpenLibrary(other, LibraryAccess::Write), "u_address.sru", TestLibrary::Stored(address)));
    bench.runtime.libraryList.push_back(other);
    auto& record = Open(Action::create);
    auto const isPlaced = [&](int libraryIndex) {
        bench.AnswerDialog(LibraryDialog::open, [&](Window dialog) {
            ComboBox const libraries(GetDlgItem(dialog, LibraryDialog::library));
            libraries.Select(libraryIndex);
            // Win32 sends no CBN_SELCHANGE for a selection made by code, so the test sends it. The
            // control's id is in the low word and the notification in the high word.
            SendMessage(dialog, WM_COMMAND, LibraryDialog::library | CBN_SELCHANGE << 16);
            SendMessage(dialog, WM_COMMAND, IDOK);
        });
        bench.Choose(CommandId::ToolUserObject);
        return record.tool.IsArmed();
    };
    EXPECT_TRUE(isPlaced(0));
    // Choosing from the second library brings up the question, and No must leave the tool unarmed.
    bench.AnswerMessage(TextId::OtherClassComesFirst, IDNO);
    EXPECT_FALSE(isPlaced(1));
}

TEST_F(UserObjects, StayInTheTabThatTheAncestorHasLost)
{
    auto& base = Open(Action::create);
    auto& tab
        = *AddControl(base, { systemClass(SystemType::Tab), *base.mainObject, Point { 10, 10 }, "tab_1" });
    InsertTabPage(base, tab);
    ASSERT_TRUE(Save("w_base"));
    auto& child = Open(Action::inherit, "w_base");
    // The page belongs to w_child although the tab around it belongs to w_base. Once the tab is
    // deleted there, the page has lost the container it lies in.
    PlaceAddress(*InsertTabPage(child, Find("tab_1")), "uo_new", { 5, 5 });
    ASSERT_TRUE(Save("w_child"));
    auto& changed = Open(Action::edit, "w_base");
    DeleteControls(changed, { &Find("tab_1") });
    ASSERT_TRUE(Save("w_base"));

    bench.AnswerMessage(TextId::ReferencesRemoved, IDOK);
    Open(Action::edit, "w_child");
    auto const& lost = Find("tab_1").GetAttributes();
    EXPECT_EQ(lost.text, "tab_1: gone from the ancestor");
    // The tab that stands in has to be wide enough to show uo_new, or it could not be reached in
    // the painter.
    EXPECT_GT(lost.width, Find("uo_new").GetAttributes().Place().right);
    auto const running = vmFillRunningAttributes(
        bench.runtime, vmCreateDefaultInstance(bench.runtime, painter->record.mainObject->GetClassRef()));
    EXPECT_TRUE(running.children.empty());
    // The parent of uo_new is the page that w_child added. Without it nothing of the heir is left
    // in the lost tab, and after saving and opening the window is empty.
    DeleteControls(painter->record, { Find("uo_new").parent });
    ASSERT_TRUE(Save("w_child"));
    bench.AnswerMessage(TextId::ReferencesRemoved, IDOK);
    EXPECT_TRUE(Open(Action::edit, "w_child").mainObject->GetChildren().empty());
}

// Else nobody could go on drawing them.
TEST_F(UserObjects, AreSeenInTheirPainterWhenTheyBeginInvisible)
{
    for (std::string const type : { "commandbutton", "tab", "userobject" }) {
        library.Write(
            "u_later.sru", "global type u_later from " + type + "\nboolean Visible = false\nend type\n");
        auto const& record = Open(Action::edit, "u_later", userObjectKind);
        // The main object may have no window of its own; in that case the surface has to be
        // visible.
        Window const shown = record.mainObject->GetAttributes().window;
        EXPECT_TRUE(IsWindowVisible(shown ? shown : record.surfaceWindow)) << type;
    }
}

TEST_F(UserObjects, CannotLieOnThemselves)
{
    Open(Action::create, {}, userObjectKind);
    // Makes u_outer contain u_address, so that placing u_outer on u_address would close a circle.
    PlaceAddress(*painter->record.mainObject, "uo_1", { 0, 0 });
    ASSERT_TRUE(Save("u_outer"));
    auto& record = Open(Action::edit, "u_address", userObjectKind);
    // The class itself is refused, and so is one that holds it further inside.
    for (auto const* const name : { "u_address", "u_outer" }) {
        bench.AnswerMessage(TextId::UserObjectOnItself, IDOK);
        EXPECT_FALSE(FindPlaceableClass(record, name)) << name;
    }
    bench.AnswerMessage(TextId::UserObjectOnItself, IDOK);
    ArmUserObjectTool(record, "u_address");
    // Two messages from the loop and one from the tool: each of the three attempts has spoken up
    // once.
    EXPECT_EQ(bench.shown.size(), 3u);
}

}
