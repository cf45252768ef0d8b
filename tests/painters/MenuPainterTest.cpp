/*
 * Works the menu painter mostly as a user does, with keys, mouse and commands, and checks the
 * items, their stored texts and their scripts. A test draws a menu or opens a stored one, and then
 * compares the tree with a string such as "m_file(m_open) m_help", in which brackets hold the
 * items inside another. Expected messages, dialogs and context menus are answered in advance, so
 * they must be prepared before the step that brings them up. The later tests share a fixed menu
 * and work in the view that draws it as a bar.
 */
#include "controls/ControlRenameUnit.h"
#include "painted/SelectionChange.h"
#include "platform/dialogs/PropertySheet.h"
#include "platform/running/RunningWindow.h"
#include "platform/runtime/Orphans.h"
#include "platform/runtime/PainterClaims.h"
#include "platform/runtime/controls/RunningMenu.h"
#include "platform/system/UserMessages.h"
#include "platform/system/frame/PainterFrame.h"
#include "platform/system/libraries/LibraryDialogResources.h"
#include "platform/windows/MessageLoop.h"
#include "platform/windows/Metrics.h"
#include "platform/windows/TreeView.h"
#include "platform/windows/dialogs/Dialogs.h"
#include "resources/TextIds.h"
#include "script/ScriptView.h"
#include "script/completion/PasteLists.h"
#include "surface/menus/MenuClip.h"
#include "tests/SourceFolder.h"
#include "tests/painters/ListedProperties.h"
#include "tests/painters/PaintedMenu.h"
#include "tests/windows/KeyScript.h"

namespace {

TEST_F(PaintedMenu, IsDrawnWithTheKeyboard)
{
    auto& record = Open(Action::create);
    // Opens a field for the first item. Tab takes the text over and begins a further item, Return
    // takes it over and ends the typing, and Escape drops an item that has just begun.
    Run(CommandId::MenuItemInsertSub);
    bench.Type("&File");
    bench.Key(VK_TAB);
    bench.Type("&Help");
    bench.Key(VK_RETURN);
    // Insert puts the new item before the chosen one, so "Edit" comes to stand before "Help".
    bench.Key(VK_INSERT);
    bench.Type("&Edit");
    bench.Key(VK_TAB);
    bench.Key(VK_ESCAPE);
    EXPECT_EQ(Items(), "m_file m_edit m_help");
    bench.Key(VK_UP);
    // With Control held, the new items go one level down, into m_file.
    bench.Key(VK_INSERT, Bench::control);
    bench.Type("&Open...");
    bench.Key(VK_TAB);
    bench.Type("-");
    bench.Key(VK_TAB);
    bench.Type("E&xit");
    bench.Key(VK_TAB);
    // A second line would have the name of the first one, so it becomes m_-0.
    bench.Type("-");
    bench.Key(VK_RETURN);
    EXPECT_EQ(Items(), "m_file(m_open m_- m_exit m_-0) m_edit m_help");
    // Escape ends the field without a change. The Delete after it is for the item itself, and the
    // one before it is chosen then.
    bench.Key(VK_F2);
    bench.Type("lost");
    bench.Key(VK_ESCAPE);
    bench.Key(VK_DELETE);
    EXPECT_EQ(Items(), "m_file(m_open m_- m_exit) m_edit m_help");
    EXPECT_EQ(CurrentMenuItem(record)->GetName(), "m_exit");

    bench.Key(VK_F2);
    // Were the command to reach the item instead of its text field, m_exit would be missing below.
    Run(CommandId::EditCut); // of the text that is typed
    bench.Key(VK_ESCAPE);
    EXPECT_EQ(Items(), "m_file(m_open m_- m_exit) m_edit m_help");

    auto const whole = Items();
    // Undoing goes back to the empty menu, and redoing has to lead to the same tree, names
    // included.
    while (painter->undo.CanUndo())
        Run(CommandId::EditUndo);
    EXPECT_EQ(Items(), "");
    while (painter->undo.CanRedo())
        Run(CommandId::EditRedo);
    EXPECT_EQ(Items(), whole);
}

TEST_F(PaintedMenu, UndoBringsTheLabelBackThatWasThereLast)
{
    library.Write("m_a.srm",
        "global type m_a from menu\nend type\ntype m_b from menu within m_a\nstring Text = \"B\"\nend "
        "type\n");
    // The item comes from a stored menu, so it keeps its name m_b whatever its label becomes, and
    // can be found by it below.
    SelectMenuItem(Open(Action::edit, "m_a"), Find("m_b"), Pick::only);
    for (auto const* const label : { "Letters", "x" }) {
        Run(CommandId::MenuItemEditText);
        bench.Type(label);
        bench.Key(VK_RETURN);
    }
    // Two labels were typed one after the other. One step back leads to "Letters", not on to the
    // stored "B".
    Run(CommandId::EditUndo);
    EXPECT_EQ(dynamic_cast<MenuItemObject&>(Find("m_b")).GetLabel(), "Letters");
}

TEST_F(PaintedMenu, WritesWholeTexts)
{
    // A second library holds the texts that are expected. The menus drawn here go into the first
    // one.
    auto const path = library.path + "s";
    ASSERT_TRUE(ImportLibrary(sourceFolder + "/tests/surface/stored", path)) << LibraryFailure();
    auto const stored = vmOpenLibrary(path, LibraryAccess::Read);
    // Saves the open menu and compares its whole text with the stored one of the same name, so a
    // difference in order or spacing fails, too.
    auto const expectStored = [&](std::string const& name) {
        ASSERT_TRUE(Save(name));
        EXPECT_EQ(library.Read(name + ".srm"), vmLibReadEntry(*stored, name + ".srm"));
    };

    auto const insert = [&](ControlObject& menu, std::string_view label) -> MenuItemObject& {
        auto& item = *InsertMenuItem(painter->record, menu);
        item.SetLabel(label);
        return item;
    };
    auto& frame = Open(Action::create);
    auto& file = insert(*frame.mainObject, "&File");
    file.SetShortcut('F' | MenuShortcut::ctrl); // goes with the first item in it
    // The same number is read as Ctrl+Shift+F5 in FollowsTheRulesOfItsItems.
    insert(file, "&Open").SetShortcut(0x574);
    auto& window = insert(*frame.mainObject, "&Window");
    window.SetPropertyLong(Property::ShiftToRight, true);
    insert(*frame.mainObject, "&Help").SetItemType(SystemType::MenuCascade);
    expectStored("m_frame");

    auto& sheet = Open(Action::inherit, "m_frame");
    // Finds an item by its name among those of the inheriting menu, whether it is inherited or its
    // own.
    auto const find = [&](std::string_view name) {
        return sheet.controlList.Find(vmFindObject(*runtime, sheet.entry, name));
    };
    insert(*find("m_file"), "&Close");
    // Without the shift, the new item goes before m_window, which m_frame has shifted to the
    // right. "Last", for which nothing is set, stays at the end.
    insert(*sheet.mainObject, "&Edit").SetPropertyLong(Property::ShiftToRight, false);
    insert(*sheet.mainObject, "&Last");
    find("m_file")->SetPropertyText(Property::MicroHelp, "Opens and closes");
    EXPECT_EQ(Items(), "m_file(m_open m_close) m_edit m_window m_help m_last");
    expectStored("m_sheet");
    // The order of inherited and own items has to come out of the stored text alone.
    Open(Action::edit, "m_sheet");
    EXPECT_EQ(Items(), "m_file(m_open m_close) m_edit m_window m_help m_last");
}

TEST_F(PaintedMenu, ItemsAreMovedAndCopiedWithAllThatTheyHold)
{
    auto& record = Open(Action::create);
    for (auto const* const label : { "A", "B", "C" })
        InsertMenuItem(record, *record.mainObject)->SetLabel(label);
    for (auto const* const label : { "A1", "A2" })
        InsertMenuItem(record, Find("m_a"))->SetLabel(label);
    // One script deep inside m_a shows whether a move or a copy takes along what belongs to the
    // items.
    ASSERT_NE(AddScript(painter->services, Find("m_a1").GetClassRef(),
                  { .prototype = { .name = "ue_go" }, .text = "event ue_go();Beep(1)\r\nend event" }),
        noScript);
    // Where the mouse lets go decides what happens: in the lower part of a text (y 12) the item
    // goes behind it, in the upper part (y 2) before it, and to the right of it (x 90) inside it.
    struct {
        char const* what;
        std::string item, target;
        Point at; // from the corner of the target's text
        unsigned keys;
        std::string items;
    } const cases[] = {
        { "behind", "m_a", "m_c", { 5, 12 }, 0, "m_b m_c m_a(m_a1 m_a2)" },
        { "before", "m_c", "m_b", { 5, 2 }, 0, "m_a(m_a1 m_a2) m_c m_b" },
        { "into", "m_a", "m_b", { 90, 5 }, 0, "m_b(m_a(m_a1 m_a2)) m_c" },
        { "into itself", "m_a", "m_a2", { 5, 2 }, 0, "m_a(m_a1 m_a2) m_b m_c" },
        { "copy", "m_a", "m_c", { 5, 12 }, Bench::control, "m_a(m_a1 m_a2) m_b m_c m_a0(m_a10 m_a20)" },
    };
    auto const before = Items();
    for (auto const& c : cases) {
        SelectMenuItem(record, Find(c.item), Pick::only);
        bench.Run();
        bench.Drag(OnTree(c.item) + Point { 5, 5 }, OnTree(c.target) + c.at, c.keys);
        EXPECT_EQ(Items(), c.items) << c.what;
        // After a copy the original and the copy must both have the script. After a move the one
        // item is looked at twice.
        for (std::string const name : { "m_a1", c.keys ? "m_a10" : "m_a1" })
            EXPECT_TRUE(vmClassHasScripts(*runtime, Find(name).GetClassRef())) << c.what;
        // The drop into itself made no step. An undo there would take back something from before
        // the drag.
        if (c.items != before)
            Run(CommandId::EditUndo);
        EXPECT_EQ(Items(), before) << c.what;
    }

    SelectMenuItem(record, Find("m_a"), Pick::only);
    Run(CommandId::EditCut);
    EXPECT_EQ(Items(), "m_b m_c");
    Run(CommandId::EditPaste);
    EXPECT_EQ(Items(), "m_b m_a(m_a1 m_a2) m_c");
    EXPECT_TRUE(vmClassHasScripts(*runtime, Find("m_a1").GetClassRef()));
    // Cut items can be pasted once. This second paste leaves the tree as it is, and the duplicate
    // below is made from the item that was pasted.
    Run(CommandId::EditPaste); // nothing is left to paste
    Run(CommandId::EditDuplicate);
    EXPECT_EQ(Items(), "m_b m_a(m_a1 m_a2) m_a0(m_a10 m_a20) m_c");
}

TEST_F(PaintedMenu, NamesFollowTextsAndStayUsable)
{
    auto& record = Open(Action::create);
    auto& menu = *record.mainObject;
    // Prepares the answer to one question about a name: it checks the refused name, the reason
    // that is seen and the suggestion, types another name if one is given, and accepts.
    auto const expectQuestion = [&](std::string const& invalid, int reason, std::string const& suggested,
                                    std::string const& typed) {
        // The arguments are captured by copy, since the dialog opens after this call has returned.
        bench.AnswerDialog(7510, [=, this](Window dialog) {
            EXPECT_EQ(GetDlgItemText(dialog, 7492), invalid);
            EXPECT_TRUE(IsWindowVisible(GetDlgItem(dialog, reason)));
            EXPECT_EQ(GetDlgItemText(dialog, 7498), suggested);
            if (!typed.empty())
                SetDlgItemText(dialog, 7498, typed);
            bench.Key(VK_RETURN);
        });
    };
    // The control ids of the texts that give the reason. Only the one that applies has to be
    // visible.
    constexpr int invalidCharacter = 7491, duplicate = 7494, reserved = 7501;
    auto& file = *InsertMenuItem(record, menu);
    EXPECT_EQ(file.GetName(), "m_1");
    // A name is made from the label in small letters, without the sign for the access key, spaces
    // or dots. So the capital \xD6 becomes \xF6, and "Save &As..." becomes m_saveas.
    file.SetLabel("&\xD6l");
    EXPECT_EQ(file.GetName(), "m_\xF6l");
    file.SetLabel("Save &As...");
    EXPECT_EQ(file.GetName(), "m_saveas");
    auto& other = *InsertMenuItem(record, menu);
    expectQuestion("m_saveas", duplicate, "m_saveas0", "");
    other.SetLabel("SaveAs");
    EXPECT_EQ(other.GetName(), "m_saveas0");
    // Label and name go back in one step. With the label empty again, the joined string is just
    // "m_1".
    Run(CommandId::EditUndo);
    EXPECT_EQ(other.GetName() + other.GetLabel(), "m_1");

    // Two questions for one name: "end" is typed in answer to the first, but is a reserved word,
    // so the second one suggests "end0". Both are prepared before the call, in the order in which
    // they come.
    expectQuestion("a b", invalidCharacter, "ab", "end");
    expectQuestion("end", reserved, "end0", "");
    EXPECT_EQ(other.MakeName("a b"), "end0");
    expectQuestion("1abc", invalidCharacter, "m_1abc", "");
    EXPECT_EQ(other.MakeName("1abc"), "m_1abc");
    EXPECT_EQ(other.MakeName("m_"), "m_0");
    // An empty text gives no name and raises no question.
    EXPECT_FALSE(other.MakeName(""));
    std::string const longName(40, 'x');
    ASSERT_TRUE(file.Rename(longName));
    // The suggestion does not grow beyond the 40 characters: it has 39 of them and a 0 in place of
    // the last.
    expectQuestion(longName, duplicate, longName.substr(0, 39) + "0", "m_other");
    EXPECT_EQ(other.MakeName(longName), "m_other");

    ASSERT_TRUE(Save("m_a"));
    Open(Action::edit, "m_a");
    dynamic_cast<MenuItemObject&>(Find(longName)).SetLabel("Other");
    EXPECT_EQ(Items(), longName + " m_1"); // what was saved keeps its name
}

// In the property list the name stands before the text.
TEST_F(PaintedMenu, ANameThatIsTypedStays)
{
    auto& record = Open(Action::create);
    auto& item = *InsertMenuItem(record, *record.mainObject);
    ListedProperties list(item);
    // Does what leaving an entry of the property list does: puts the text into the entry and hands
    // it to the item.
    auto const enter = [&](char const* entry, char const* value) {
        list.Entry(entry).SetValue(value);
        item.SetProperty(list.Entry(entry));
    };
    // Typing a name locks it as well, so the label that comes next no longer changes it.
    enter("Name", "m_save");
    enter("textlabel", "&Save as");
    EXPECT_EQ(item.GetName(), "m_save");
    enter("lockname", "false"); // who takes the lock away wants it to follow
    enter("textlabel", "&Store");
    EXPECT_EQ(item.GetName(), "m_store");
    InsertMenuItem(record, *record.mainObject);
    SelectMenuItem(record, item, Pick::only);
    Run(CommandId::EditCut);
    // Cutting and pasting must not lock the name again. The label set below therefore still gives
    // m_keep.
    Run(CommandId::EditPaste);
    dynamic_cast<MenuItemObject&>(Find("m_store")).SetLabel("&Keep");
    EXPECT_EQ(Items(), "m_1 m_keep");
}

// An ancestor loses an item in which a descendant has put one of its own.
TEST_F(PaintedMenu, KeepsItsOwnItemsInWhatAnAncestorHasLost)
{
    ASSERT_TRUE(ImportLibrary(sourceFolder + "/tests/surface/stored", library.path)) << LibraryFailure();
    // Three menus in a row: m_below inherits from m_sheet, and that one from m_frame.
    Open(Action::inherit, "m_sheet");
    ASSERT_TRUE(Save("m_below"));
    Open(Action::edit, "m_frame");
    // The inherited m_file goes, although m_sheet has its own m_close in it.
    DeleteMenuItems(painter->record, { &Find("m_file") });
    ASSERT_TRUE(Save("m_frame"));
    Close();

    PainterOpenRequest const below { "m_below", library.path };
    // It is m_sheet, in between, that has lost the place of its item, so m_below is not opened and
    // nothing stays loaded.
    bench.AnswerMessage(TextId::AncestorLacksMenuItems, IDOK);
    KVWS_Create(0, PainterKind::Menu, 0, &below, bench.environment);
    bench.Run();
    EXPECT_EQ(vmCountOpenObjects(*runtime), 0);

    auto const before = library.Read("m_sheet.srm");
    // Cancelling must leave the stored text as it was. Only the OK below repairs the menu.
    bench.AnswerMessage(TextId::MenuItemsLackAncestor, IDCANCEL);
    Open(Action::edit, "m_sheet");
    EXPECT_EQ(library.Read("m_sheet.srm"), before);
    bench.AnswerMessage(TextId::MenuItemsLackAncestor, IDOK);
    Open(Action::edit, "m_sheet");
    // m_file is now an item of m_sheet itself, made to hold m_close. Hence it stands behind the
    // inherited m_window, and m_open, which m_frame had in it, does not come back.
    EXPECT_EQ(Items(), "m_window m_file(m_close) m_edit m_help m_last");
    EXPECT_EQ(library.Read("m_sheet.srm").find("m_open"), std::string::npos);
}

TEST_F(PaintedMenu, IsNoWindowForTheHostWhileAnotherPainterHasIt)
{
    library.Write("m_a.srm", "global type m_a from menu\nend type\n");
    PainterOpenRequest const wanted { "m_a", library.path };
    EXPECT_TRUE(KVWS_Create(0, PainterKind::Menu, 0, &wanted, bench.environment));
    bench.AnswerMessage(TextId::MenuIsOpen, IDOK);
    // The second request gets no window and leaves no second object behind, so the count below
    // stays at 1.
    EXPECT_FALSE(KVWS_Create(0, PainterKind::Menu, 0, &wanted, bench.environment));
    bench.Run();
    EXPECT_EQ(vmCountOpenObjects(*runtime), 1);
}

TEST_F(PaintedMenu, AsksForAnotherNameThanThatOfAnItem)
{
    auto& record = Open(Action::create);
    InsertMenuItem(record, *record.mainObject)->SetLabel("&File");
    // Both names are typed into the same dialog: it refuses the first, which an item of this menu
    // has, and stays open for the second.
    bench.AnswerDialog(LibraryDialog::save, [&](Window) { bench.Type("m_file\nm_main\n"); });
    bench.AnswerMessage(TextId::NamedLikeMenuItem, IDOK);
    EXPECT_TRUE(KVWS_GroupSave(record, SaveUnder::sameName, SaveFor::good));
    EXPECT_FALSE(library.Read("m_main.srm").empty());
}

// An item lies in another one by its name.
TEST_F(PaintedMenu, IsNotSavedWhileAnOwnItemIsNamedLikeAnInheritedOne)
{
    // m_x stands in both menus, once inherited and once as an item of m_b's own.
    library.Write(
        "m_a.srm", "global type m_a from menu\nend type\ntype m_x from menu within m_a\nend type\n");
    library.Write("m_b.srm", "global type m_b from m_a\nend type\ntype m_x from menu within m_b\nend type\n");
    // No leaves the two names as they are, so that the save below has something to refuse.
    bench.AnswerMessage(TextId::ResetDuplicateNames, IDNO);
    auto& record = Open(Action::edit, "m_b");
    auto const save = [&] { return KVWS_GroupSave(record, SaveUnder::sameName, SaveFor::good); };
    bench.AnswerMessage(TextId::DuplicateName, IDOK);
    EXPECT_FALSE(save());
    // The refused save has chosen the item that can be renamed. It is the menu's own, since an
    // inherited name belongs to the ancestor.
    auto* const own = record.selectionList.First();
    ASSERT_TRUE(own && !own->IsInherited());
    EXPECT_TRUE(RenameAsStep(*own, "m_y"));
    EXPECT_TRUE(save());
}

// And its descendants can be opened.
TEST_F(PaintedMenu, KeepsTheScriptsOfLostItems)
{
    // The ancestor has neither m_file nor m_open, while m_b has a script for the latter.
    library.Write("m_a.srm", "global type m_a from menu\nend type\n");
    library.Write("m_b.srm", R"(global type m_b from m_a
end type
type m_file from m_a`m_file within m_b
end type
type m_open from m_a`m_open within m_file
end type
event m_open::clicked;call super::clicked;Beep(1)
end event
)");
    library.Write("m_c.srm", "global type m_c from m_b\nend type\n");
    // The second round opens what the first has saved, so the script has to live through a save
    // without its item.
    for (int time = 0; time < 2; ++time) {
        bench.AnswerMessage(TextId::WaitsForAncestor, IDOK);
        Open(Action::edit, "m_b");
        ASSERT_TRUE(Save("m_b"));
        auto& view = *FindCurrentScriptView(painter->services);
        // Scripts whose item is gone are listed as orphans of the menu and can still be opened
        // from there.
        auto const lost = vmGetOrphans(*runtime, painter->record.entry).back();
        ASSERT_TRUE(view.Open({ lost.object, lost.scripts.at(0), CodeKind::event }));
        EXPECT_EQ(view.GetEditor().GetText(), "Beep(1)");
        // The editor shows only the script's own line, but the call of the ancestor's script
        // before it has to stay in the stored text.
        EXPECT_NE(library.Read("m_b.srm").find(";call super::clicked;Beep(1)"), std::string::npos);
    }
    Close();
    PainterOpenRequest const heir { "m_c", library.path };
    // No answer is prepared here: the heir opens although its ancestor has a script without an
    // item.
    KVWS_Create(0, PainterKind::Menu, 0, &heir, bench.environment);
    bench.Run();
    EXPECT_EQ(vmCountOpenObjects(*runtime), 1);
}

// Label and shortcut are inherited each by itself.
TEST_F(PaintedMenu, AnItemStoresWhatDiffersFromItsAncestor)
{
    Open(Action::create);
    for (auto const* const label : { "&New", "&Open" }) {
        auto& item = *InsertMenuItem(painter->record, *painter->record.mainObject);
        item.SetLabel(label);
        // The letter behind the & serves for the shortcut, too: Ctrl+N and Ctrl+O.
        item.SetShortcut(label[1] | MenuShortcut::ctrl);
    }
    ASSERT_TRUE(Save("m_a"));
    auto const item
        = [&](std::string_view name) -> MenuItemObject& { return dynamic_cast<MenuItemObject&>(Find(name)); };
    Open(Action::inherit, "m_a");
    // The heir changes the label of one item and the shortcut of the other. After that the
    // ancestor changes the other half of each.
    item("m_new").SetLabel("&Neu");
    item("m_open").SetShortcut('P' | MenuShortcut::ctrl);
    ASSERT_TRUE(Save("m_b"));
    Open(Action::edit, "m_a");
    item("m_new").SetShortcut('M' | MenuShortcut::ctrl);
    item("m_open").SetLabel("&Other");
    ASSERT_TRUE(Save("m_a"));

    Open(Action::edit, "m_b");
    // Joins the text that the menu would show and the shortcut by itself with a bar between them,
    // so that the two can be seen to agree.
    auto const shown = [&](std::string_view name) {
        return vmMenuEntry(item(name).GetAttributes(), false).text + '|' + item(name).GetShortcutText();
    };
    // Each item keeps the half that the heir has set and follows the ancestor in the other half.
    EXPECT_EQ(shown("m_new"), "&Neu\tCtrl+M|Ctrl+M");
    EXPECT_EQ(shown("m_open"), "&Other\tCtrl+P|Ctrl+P");
    auto const text = item("m_open").GetPropertyText(Property::Text);
    // No shortcut is a setting as well: the ancestor's Ctrl+O must not come through in its place.
    item("m_open").SetShortcut(0);
    EXPECT_EQ(shown("m_open"), "&Other|");
    painter->undo.Undo();
    EXPECT_EQ(item("m_open").GetPropertyText(Property::Text), text);
    // The label is the ancestor's again, and the shortcut keeps coming from there.
    item("m_new").SetLabel("&New");
    EXPECT_EQ(item("m_new").GetPropertyText(Property::Text), "&New\tCtrl+M");
}

TEST_F(PaintedMenu, TellsWhichItemsShareAShortcut)
{
    auto& drawn = Open(Action::create);
    for (auto const* const label : { "Save", "Send", "Sort" }) {
        auto& item = *InsertMenuItem(drawn, *drawn.mainObject);
        item.SetLabel(label);
        // Save and Send get Ctrl+S, and Sort gets Alt+S, so just one pair is in conflict.
        item.SetShortcut('S' | (item.GetName() == "m_sort" ? MenuShortcut::alt : MenuShortcut::ctrl));
    }
    ASSERT_TRUE(Save("m_main"));
    auto const& messages = PainterFrame::Around(drawn.painterWindow)->messages;
    ASSERT_EQ(messages.size(), 1U);
    // The message belongs to the later of the two items and names the earlier one.
    EXPECT_EQ(messages[0].object + ": " + messages[0].text, "m_send: Ctrl+S is the shortcut of m_save, too");
    Close();

    PainterOpenRequest const request { "m_main", library.path };
    Window const frame = KVWS_Create(0, PainterKind::Menu, 0, &request, bench.environment);
    // The menu is opened without the fixture here, so its record is fetched from the child window
    // of the frame.
    auto const& record
        = *static_cast<PainterRecord*>(sysGetWindowValue(bench.environment, GetWindow(frame, GW_CHILD)));
    auto& save = dynamic_cast<MenuItemObject&>(*record.mainObject->GetChildren().front());
    // Shift+S is used by no other item and leaves the status line empty. Alt+S is that of m_sort.
    for (auto const& [held, text] : { std::pair(MenuShortcut::shift, ""),
             std::pair(MenuShortcut::alt, "Alt+S is the shortcut of m_sort, too.") }) {
        // Emptied before each change, so that a text from the step before cannot be taken for a
        // new one.
        sysSetStatusText(bench.environment, {}, 0, "");
        save.SetShortcut('S' | held);
        EXPECT_EQ(bench.mainWindow.GetStatusLine().GetMessage(), text);
    }
}

TEST_F(PaintedMenu, FollowsTheRulesOfItsItems)
{
    ASSERT_TRUE(ImportLibrary(sourceFolder + "/tests/surface/stored", library.path)) << LibraryFailure();
    auto& record = Open(Action::inherit, "m_frame");
    // An item in which others lie has no shortcut: it goes and comes with the first of them.
    auto& open = dynamic_cast<MenuItemObject&>(Find("m_open"));
    // A first item inside m_open takes away its shortcut, from the number and from the text behind
    // the tab. Undoing the insertion has to bring back both.
    InsertMenuItem(record, open);
    EXPECT_EQ(open.GetPropertyText(Property::Text), "&Open");
    EXPECT_EQ(open.GetPropertyLong(Property::Shortcut), 0);
    Run(CommandId::EditUndo);
    EXPECT_EQ(open.GetPropertyText(Property::Text), "&Open\tCtrl+Shift+F5");
    EXPECT_EQ(open.GetPropertyLong(Property::Shortcut), 0x574);
    open.SetItemType(SystemType::MenuCascade);
    Run(CommandId::EditUndo);
    EXPECT_EQ(open.GetTypeCode(), SystemType::Menu);

    // What an ancestor declares stays, but for its copies.
    auto& help = Find("m_help");
    // m_help is declared in m_frame, so it cannot be dropped here. A copy is an item of this
    // menu's own, with the same type and label.
    EXPECT_FALSE(CanDropMenuItems({ &help }, { *record.mainObject }, false));
    CopyMenuItems(record, { &help }, { *record.mainObject });
    auto const& copy = Find("m_help0");
    EXPECT_EQ(copy.GetTypeCode(), SystemType::MenuCascade);
    EXPECT_EQ(copy.GetPropertyText(Property::Text), "&Help");
    SelectMenuItem(record, help, Pick::only);
    SelectMenuItem(record, Find("m_help0"), Pick::range);
    // Both items are chosen, but only the copy can be deleted, and the inherited one stays.
    Run(CommandId::EditDelete);
    EXPECT_EQ(Items(), "m_file(m_open) m_window m_help");
}

// The keyboard stays in the menu.
TEST_F(PaintedMenu, ScriptsFollowTheItemThatIsChosen)
{
    Open(Action::create);
    Run(CommandId::MenuItemInsertSub);
    bench.Type("One\tTwo\n");
    auto const& view = *FindCurrentScriptView(painter->services);
    EXPECT_EQ(view.GetTitle(), "Script - clicked for m_two returns long");
    // The script view follows the chosen item without taking the keyboard. Otherwise the F2 below
    // would not reach the tree.
    bench.Key(VK_UP);
    EXPECT_EQ(view.GetTitle(), "Script - clicked for m_one returns long");
    Work(bench, "{f2}First{return}");
    EXPECT_EQ(Items(), "m_first m_two");

    // Asking for a script by this call does bring the keyboard into the editor, where the next
    // text is typed.
    KVWS_ScriptInvoke(painter->record, Find("m_two"));
    bench.Type("Beep(1)");
    ASSERT_TRUE(Save("m_main"));
    bench.Run();
    // Saving must not lead the view away from the script on which somebody works.
    EXPECT_EQ(view.GetTitle(), "Script - clicked for m_two returns long");
    KVWS_ScriptInvoke(painter->record, Find("m_first"));

    SetFocus(view.GetEditor().GetWindow());
    // A script that breaks off behind the equals sign cannot be compiled. It must not be left, so
    // the click on m_two does not change the view, and the status line tells why.
    bench.Type("a =");
    bench.Click(OnTree("m_two"));
    EXPECT_EQ(view.GetTitle(), "Script - clicked for m_first returns long");
    EXPECT_EQ(bench.mainWindow.GetStatusLine().GetText(),
        "The script of m_first stays open. clicked, line 1: Here stands no value.");
}

TEST_F(PaintedMenu, TakesBackOnlyTheLabelThatIsTyped)
{
    Open(Action::create);
    Run(CommandId::MenuItemInsertSub);
    Work(bench, "first{return}{f2}First{return}{f2}FIRST");
    // "FIRST" is still in its field. The command takes back only that, and the label "First",
    // which was finished before, stays.
    Run(CommandId::EditUndo);
    EXPECT_EQ(CurrentMenuItem(painter->record)->GetPropertyText(Property::Text), "First");
}

TEST_F(PaintedMenu, ContextMenusInsertAndDelete)
{
    Open(Action::create);
    Window const bar = FindWindowOfClass(painter->record.painterWindow, "CKVWS_BarMenuLayoutView");
    // Tells which command the next context menu is to return. This first one opens over the empty
    // bar.
    bench.AnswerMenu(CommandId::MenuItemInsertSub);
    bench.RightClick(ClientToScreen(bar, { 50, 100 }));
    bench.Type("First\n");
    bench.AnswerMenu(CommandId::MenuItemInsertAtEnd);
    bench.RightClick(OnTree("m_first") + Point { 5, 5 });
    bench.Type("Second\n");
    bench.RightClick(ClientToScreen(bar, { 50, 100 })); // on nothing
    EXPECT_EQ(Items(), "m_first m_second");
    // The command is for the item under the mouse, not for m_second, which was inserted last.
    bench.AnswerMenu(CommandId::MenuItemDelete);
    bench.RightClick(OnTree("m_first") + Point { 5, 5 });
    EXPECT_EQ(Items(), "m_second");
}

TEST_F(PaintedMenu, TakesOnlyPrefixesThatBeginAName)
{
    Open(Action::create);
    bench.AnswerMessage(TextId::InvalidName, IDOK);
    bench.AnswerDialog(PropertySheetDialog::dialog, [&](Window sheet) {
        // The first prefix is refused with the message and the sheet stays open, so that the
        // second can be typed over it and accepted.
        for (char const* const prefix : { "Mnu\n", "mnu_\n" }) {
            EXPECT_TRUE(IsWindow(sheet));
            bench.Key('P', Bench::alt);
            bench.Type(prefix);
        }
    });
    Run(CommandId::Options);
    EXPECT_EQ(InsertMenuItem(painter->record, *painter->record.mainObject)->GetName(), "mnu_1");
}

// The ancestor has got an item that is named like one of the descendant's own.
TEST_F(PaintedMenu, ShowsNamesThatStandTwice)
{
    ASSERT_TRUE(ImportLibrary(sourceFolder + "/tests/surface/stored", library.path)) << LibraryFailure();
    Open(Action::edit, "m_frame");
    // m_sheet already has an item of its own with this name, and inherits a second one from now
    // on.
    InsertMenuItem(painter->record, *painter->record.mainObject)->SetLabel("&Edit");
    ASSERT_TRUE(Save("m_frame"));
    Close();
    PainterOpenRequest const sheet { "m_sheet", library.path };
    bench.AnswerMessage(TextId::ResetDuplicateNames, IDYES);
    KVWS_Create(0, PainterKind::Menu, 0, &sheet, bench.environment);
    bench.Run();
    TreeView const tree(FindWindowOfClass(bench.environment.mdiClient, treeViewClass));
    // After Yes the painter opens with the item in question chosen in the tree, ready to be
    // renamed.
    EXPECT_EQ(tree.TextOf(tree.Selected()), "&Edit");
}

TEST_F(PaintedMenu, LooksAsInARunningWindow)
{
    ASSERT_TRUE(ImportLibrary(sourceFolder + "/samples", library.path)) << LibraryFailure();
    Open(Action::edit, "m_main");
    SelectMenuItem(
        painter->record, Find("m_new"), Pick::only); // the first one, as when a menu opens by a key
    bench.Run();
    // A copy, because the running window is drawn on the same screen later.
    auto const painted = bench.Screen();
    Window const bar = FindWindowOfClass(painter->record.painterWindow, "CKVWS_BarMenuLayoutView");
    // The opened menu begins below the bar, whose height is that of a menu line.
    Point const corner = ClientToScreen(bar, { 0, GetSystemMetrics(SM_CYMENU) });
    // Prepared before the window runs, since vmRunClass at the end returns only when this dialog
    // has been ended.
    bench.AnswerDialog(runningWindow, [&](Window running) {
        bench.Key('F', Bench::alt);
        Rect const popup = GetWindowRect(FindWindowOfClass(GetDesktopWindow(), "#32768"));
        auto const& screen = bench.Screen();
        constexpr int firstItem = 20; // has a dotted frame in the painter
        int different = 0;
        for (int y = firstItem; y < popup.Height(); ++y)
            for (int x = 0; x < popup.Width(); ++x)
                different
                    += screen.At(popup.TopLeft() + Point { x, y }) != painted.At(corner + Point { x, y });
        // Makes sure that enough was compared: an empty popup would have no differences, either.
        EXPECT_GT(popup.Height(), 2 * firstItem);
        EXPECT_EQ(different, 0);
        // The first Escape closes the popup and the second leaves the bar. Only then can the
        // window be ended.
        bench.Key(VK_ESCAPE);
        bench.Key(VK_ESCAPE);
        EndDialog(running, IDCANCEL);
    });
    vmRunClass(
        bench.environment, vmLoadEntryClass(*runtime, library.path, "w_customers", SystemType::Window));
}

// Each test begins with m_file(m_new m_recent(m_first m_second) m_exit) m_edit m_help(m_about).
// The points at which the tests click fit the places of these texts, so other labels would need
// other points.
class MenuBarTest : public PaintedMenu {
protected:
    MenuBarTest()
    {
        auto& record = Open(Action::create);
        auto const insert = [&](ControlObject& menu, std::initializer_list<char const*> labels) {
            for (auto const* const label : labels)
                InsertMenuItem(record, menu)->SetLabel(label);
        };
        insert(*record.mainObject, { "&File", "&Edit", "&Help" });
        // An item must exist before others go into it, as it is found by the name that its label
        // gave it. So the levels are filled from the top down.
        insert(Find("m_file"), { "&New", "&Recent", "E&xit" });
        insert(Find("m_recent"), { "First", "Second" });
        insert(Find("m_help"), { "About" });
        bench.Run();
        bar = FindWindowOfClass(record.painterWindow, "CKVWS_BarMenuLayoutView");
    }
    std::string Current() { return CurrentMenuItem(painter->record)->GetName(); }
    void Select(std::string const& name)
    {
        SelectMenuItem(painter->record, Find(name), Pick::only);
        bench.Run();
    }
    Point InBar(Point at) const { return ClientToScreen(bar, at); }

    Window bar;
};

TEST_F(MenuBarTest, ArrowKeysLeadThroughIt)
{
    SetFocus(bar);
    struct {
        // The item to begin with, and the one to which each of the four arrow keys leads from
        // there.
        std::string from, left, right, up, down;
    } const cases[] = {
        { "m_file", "m_help", "m_edit", "m_help", "m_new" },
        { "m_edit", "m_file", "m_help", "m_help", "m_edit" },
        { "m_new", "m_about", "m_edit", "m_file", "m_recent" },
        { "m_recent", "m_about", "m_first", "m_new", "m_exit" },
        { "m_exit", "m_about", "m_edit", "m_recent", "m_file" },
        { "m_about", "m_edit", "m_new", "m_help", "m_help" },
        { "m_first", "m_recent", "m_first", "m_second", "m_second" },
        { "m_second", "m_recent", "m_second", "m_first", "m_first" },
    };
    for (auto const& c : cases)
        for (auto const& [key, to] :
            { std::pair(VK_LEFT, c.left), { VK_RIGHT, c.right }, { VK_UP, c.up }, { VK_DOWN, c.down } }) {
            // Chosen anew for each key, so that every step begins at the same item.
            Select(c.from);
            bench.Key(key);
            EXPECT_EQ(Current(), to) << c.from << " " << key;
        }
}

TEST_F(MenuBarTest, ClicksOpenItAndEditItsTexts)
{
    // The first point is on m_file, the second in the first line of its opened menu, and the third
    // to the right of m_help.
    Point const file = InBar({ 10, 10 }), firstInFile = InBar({ 30, 30 }), behindHelp = InBar({ 90, 10 });
    dynamic_cast<MenuItemObject&>(Find("m_new")).SetShortcut('N' | MenuShortcut::ctrl);
    Select("m_edit");
    bench.Click(file);
    EXPECT_EQ(Current(), "m_file");
    bench.Click(firstInFile);
    EXPECT_EQ(Current(), "m_new");
    // A click on the item that is already chosen opens its text field, but only after a while,
    // which the advanced clock lets pass.
    bench.Click(firstInFile);
    bench.Advance(1000);
    bench.Type("&Neu");
    bench.Key(VK_RETURN);
    // The new label changes the name as well, and the shortcut stays behind it.
    EXPECT_EQ(Find("m_neu").GetPropertyText(Property::Text), "&Neu\tCtrl+N");

    bench.Key(VK_INSERT);
    bench.Key(VK_ESCAPE);
    bench.Key(VK_INSERT);
    bench.Type("Before");
    bench.Key(VK_TAB);
    bench.Type("lost");
    // Drops only the item that Tab had begun. "Before" was taken over by the Tab.
    bench.Key(VK_ESCAPE);
    EXPECT_EQ(Items(), "m_file(m_before m_neu m_recent(m_first m_second) m_exit) m_edit m_help(m_about)");
    bench.Drag(file, behindHelp);
    EXPECT_EQ(Items(), "m_edit m_help(m_about) m_file(m_before m_neu m_recent(m_first m_second) m_exit)");
}

// The field that a second click opens is for somebody who waits for it.
TEST_F(MenuBarTest, WhoDoesSomethingElseGetsNoField)
{
    Point const file = InBar({ 10, 10 });
    Window const tree = FindWindowOfClass(painter->record.painterWindow, treeViewClass);
    // Things that somebody may do between the click and the opening of the field. Each of them has
    // to call it off.
    std::function<void()> const others[] = {
        [&] { bench.Key(VK_DOWN); }, [&] { Select("m_help"); },
        [&] {
            bench.Click(InBar({ 90, 10 }));
        },
        [&] { SetFocus(painter->record.painterWindow); }, [&] { bench.Key(VK_LEFT); },
        [&] { painter->hub.Notify(NotifyCode::CommitEdits); }, // by the key of a command
    };
    for (auto const& at : { file, OnTree("m_file") })
        for (auto const& other : others) {
            Select("m_file");
            // The click must go to the view that already has the keyboard and the chosen item.
            // Otherwise no field would be due, and the check would show nothing.
            SetFocus(at == file ? bar : tree);
            bench.Click(at);
            // Early enough that the field is not open yet. The thousand after the other action are
            // more than it waits.
            bench.Advance(100);
            other();
            bench.Advance(1000);
            EXPECT_NE(GetClassName(GetFocus()), "Edit") << &other - others;
        }
    Select("m_file");
    SetFocus(bar);
    bench.Click(file);
    if (GetClassName(GetFocus()) != "Edit")
        bench.Click(file);
    bench.Advance(1000);
    EXPECT_EQ(GetClassName(GetFocus()), "Edit");
    Run(CommandId::MenuItemEditText); // another field takes the place of the first one
    bench.Type("F");
    bench.Key(VK_RETURN);
    // The field that was opened first must not be left behind in the bar.
    EXPECT_FALSE(FindWindowOfClass(bar, "Edit"));
    EXPECT_EQ(dynamic_cast<MenuItemObject&>(Find("m_f")).GetLabel(), "F");
}

TEST_F(MenuBarTest, OpensWhatIsAskedFor)
{
    Select("m_about"); // which opens its own menu
    Select("m_file");
    SetFocus(painter->record.painterWindow);
    bench.Click(InBar({ 10, 10 })); // brings the keyboard
    bench.Click(InBar({ 30, 30 }));
    // The same point lies in the first line of m_help's menu after m_about was chosen, so this
    // tells which menu is open.
    EXPECT_EQ(Current(), "m_new");

    Select("m_about");
    // m_about becomes the first line of m_file's menu. That menu has to stay open with the new
    // order even when nothing is chosen, or the click would miss it.
    MoveMenuItems(painter->record, { &Find("m_about") }, { Find("m_file"), &Find("m_new") });
    bench.Run();
    SelectionChange(painter->record).Clear();
    bench.Click(InBar({ 30, 30 }));
    EXPECT_EQ(Current(), "m_about");
}

TEST_F(MenuBarTest, TextsAreTypedInSight)
{
    // Far more items than fit into the view, downwards in a menu as well as sideways in the bar.
    constexpr int count = 60;
    auto const fill = [&](ControlObject& menu) {
        for (int i = 0; i < count; ++i)
            InsertMenuItem(painter->record, menu)->SetLabel(menu.GetName() + std::to_string(i));
        bench.Run();
        SetFocus(bar);
    };
    // Opens a text field by the command and checks that it lies wholly in the view: what it shares
    // with the visible area must be the field itself.
    auto const expectInSight = [&](int command) {
        Run(command);
        Rect const field = GetWindowRect(GetFocus());
        EXPECT_EQ(GetClassName(GetFocus()), "Edit");
        EXPECT_EQ(field.Intersected(GetClientRect(bar).Offset(InBar({}))), field) << Current();
        bench.Key(VK_ESCAPE);
    };
    fill(Find("m_edit"));
    for (int const key : { VK_UP, VK_DOWN }) {
        // 59 steps lead through sixty items from one end to the other, first up and then down, so
        // that both ends are tried.
        for (int i = 1; i < count; ++i)
            bench.Key(key);
        expectInSight(CommandId::MenuItemEditText);
    }
    // Now the bar itself gets sixty more items, and the field at its end has to be brought into
    // sight sideways.
    fill(*painter->record.mainObject);
    expectInSight(CommandId::MenuItemInsertAtEnd);
}

// The name that a new menu begins with leads nowhere once it is saved under another one.
TEST_F(PaintedMenu, ItsItemsArePastedWithoutANameThatItLoses)
{
    auto& record = Open(Action::create);
    Run(CommandId::MenuItemInsertSub);
    bench.Type("&File\r");
    // Gives the first of the names that can be pasted into the script that is shown.
    auto const pasted = [&] {
        auto const& shown = FindCurrentScriptView(record.services)->Script().Shown();
        return ListNamesToPaste(bench.environment, shown, CommandId::PasteObject).front().text;
    };
    EXPECT_EQ(pasted(), "m_file");
    ASSERT_TRUE(Save("m_main"));
    // Once the menu has a lasting name, the item is reached through it.
    EXPECT_EQ(pasted(), "m_main.m_file");
}

}
