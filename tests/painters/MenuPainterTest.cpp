#include "controls/MenuItemObject.h"
#include "platform/development/CommandIds.h"
#include "platform/development/LayoutManager.h"
#include "platform/development/UndoManager.h"
#include "platform/runtime/PropertyWords.h"
#include "platform/windows/Input.h"
#include "platform/windows/TreeView.h"
#include "surface/MenuItems.h"
#include "surface/saving/Saving.h"
#include "symbols/ScriptChangeUnit.h"
#include "tests/SourceFolder.h"
#include "tests/painters/PainterBench.h"
#include "tests/painters/TestPainter.h"
#include "tests/runtime/TestLibrary.h"

namespace {

using Action = PainterOpenRequest::Action;

Window FindWindowOfClass(Window within, std::string_view name)
{
    if (GetClassName(within) == name)
        return within;
    Window found;
    for (Window child = GetWindow(within, GW_CHILD); child && !found; child = GetWindow(child, GW_HWNDNEXT))
        found = FindWindowOfClass(child, name);
    return found;
}

class MenuPainterTest : public testing::Test {
protected:
    MenuPainterTest() { runtime->libraryList = { library.path }; }
    ~MenuPainterTest() override { Close(); }

    PainterRecord& Open(int action, std::string const& entry = {})
    {
        Close();
        painter = std::make_shared<TestPainter>(bench.environment, menuKind);
        PainterFrameBase::Open(painter);
        PainterOpenRequest request { entry, library.path };
        request.action = action;
        EXPECT_TRUE(KVWS_CreatePaintSurface(painter->record, request));
        bench.Run();
        return painter->record;
    }
    void Close()
    {
        if (painter)
            SendMessage(painter->record.frameWindow, WM_CLOSE, true);
        bench.Run();
        painter.reset();
    }
    void Run(int command)
    {
        SendMessage(painter->record.painterWindow, WM_COMMAND, command);
        bench.Run();
    }
    ControlObject& Find(std::string_view name)
    {
        auto& record = painter->record;
        return *record.controlList.Find(vmFindObject(*runtime, record.entry, name));
    }
    // Where the text of an item begins in the tree.
    Point OnTree(std::string_view name)
    {
        Window const tree = FindWindowOfClass(painter->record.painterWindow, "KVTreeView32_90");
        auto const label = dynamic_cast<MenuItemObject&>(Find(name)).GetLabel();
        for (TreeItem item(SendMessage(tree, TVM_GETNEXTITEM, TVGN_FIRSTVISIBLE)); item;
             item = TreeItem(SendMessage(tree, TVM_GETNEXTITEM, TVGN_NEXTVISIBLE, item)))
            if (GetTreeItemText(tree, item) == label) {
                TreeItemPlace place { .item = item };
                SendMessage(tree, TVM_GETITEMRECT, 1, &place);
                return ClientToScreen(tree, place.rect.TopLeft());
            }
        return {};
    }
    bool Save(std::string const& name) { return SaveObject(painter->record, { name, library.path, "" }); }

    // "m_file(m_open m_exit) m_help"
    std::string Items() { return ItemsIn(*painter->record.mainObject); }
    static std::string ItemsIn(ControlObject const& menu)
    {
        std::string text;
        for (auto const& item : menu.GetChildren()) {
            text += (text.empty() ? "" : " ") + item->GetName();
            if (!item->GetChildren().empty())
                text += "(" + ItemsIn(*item) + ")";
        }
        return text;
    }

    TestLibrary library;
    PainterBench bench;
    Runtime* const runtime = &bench.runtime;
    std::shared_ptr<TestPainter> painter;
};

TEST_F(MenuPainterTest, IsDrawnWithTheKeyboard)
{
    auto& record = Open(Action::create);
    Run(CommandId::MenuItemInsertSub);
    bench.Type("&File");
    bench.Key(VK_TAB);
    bench.Type("&Help");
    bench.Key(VK_RETURN);
    bench.Key(VK_INSERT);
    bench.Type("&Edit");
    bench.Key(VK_TAB);
    bench.Key(VK_ESCAPE);
    EXPECT_EQ(Items(), "m_file m_edit m_help");
    bench.Key(VK_UP);
    bench.Key(VK_INSERT, Bench::control);
    bench.Type("&Open...");
    bench.Key(VK_TAB);
    bench.Type("-");
    bench.Key(VK_TAB);
    bench.Type("E&xit");
    bench.Key(VK_TAB);
    bench.Type("-");
    bench.Key(VK_RETURN);
    EXPECT_EQ(Items(), "m_file(m_open m_- m_exit m_-0) m_edit m_help");
    bench.Key(VK_F2);
    bench.Type("lost");
    bench.Key(VK_ESCAPE);
    bench.Key(VK_DELETE);
    EXPECT_EQ(Items(), "m_file(m_open m_- m_exit) m_edit m_help");
    EXPECT_EQ(CurrentMenuItem(record)->GetName(), "m_exit");

    auto const whole = Items();
    while (painter->undo.CanUndo())
        Run(CommandId::EditUndo);
    EXPECT_EQ(Items(), "");
    while (painter->undo.CanRedo())
        Run(CommandId::EditRedo);
    EXPECT_EQ(Items(), whole);
}

TEST_F(MenuPainterTest, WritesWholeTexts)
{
    auto const path = library.path + "s";
    ASSERT_TRUE(ImportLibrary(sourceFolder + "/tests/surface/stored", path)) << LibraryFailure();
    auto const stored = vmOpenLibrary(path, LibraryAccess::Read);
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
    insert(file, "&Open").SetShortcut(0x574);
    auto& window = insert(*frame.mainObject, "&Window");
    window.SetPropertyLong(Property::ShiftToRight, true);
    insert(*frame.mainObject, "&Help").SetItemType(SystemType::MenuCascade);
    expectStored("m_frame");

    auto& sheet = Open(Action::inherit, "m_frame");
    auto const find = [&](std::string_view name) {
        return sheet.controlList.Find(vmFindObject(*runtime, sheet.entry, name));
    };
    insert(*find("m_file"), "&Close");
    insert(*sheet.mainObject, "&Edit").SetPropertyLong(Property::ShiftToRight, false);
    insert(*sheet.mainObject, "&Last");
    find("m_file")->SetPropertyText(Property::MicroHelp, "Opens and closes");
    EXPECT_EQ(Items(), "m_file(m_open m_close) m_edit m_window m_help m_last");
    expectStored("m_sheet");
    Open(Action::open, "m_sheet");
    EXPECT_EQ(Items(), "m_file(m_open m_close) m_edit m_window m_help m_last");
}

TEST_F(MenuPainterTest, ItemsAreMovedAndCopiedWithAllThatTheyHold)
{
    auto& record = Open(Action::create);
    for (auto const* const label : { "A", "B", "C" })
        InsertMenuItem(record, *record.mainObject)->SetLabel(label);
    for (auto const* const label : { "A1", "A2" })
        InsertMenuItem(record, Find("m_a"))->SetLabel(label);
    ASSERT_NE(AddScript(painter->services, Find("m_a1").GetClassRef(),
                  { .prototype = { .name = "ue_go" }, .text = "event ue_go();Beep(1)\r\nend event" }),
        noScript);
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
        for (std::string const name : { "m_a1", c.keys ? "m_a10" : "m_a1" })
            EXPECT_TRUE(vmClassHasScripts(*runtime, Find(name).GetClassRef())) << c.what;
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
    Run(CommandId::EditPaste); // nothing is left to paste
    Run(CommandId::EditDuplicate);
    EXPECT_EQ(Items(), "m_b m_a(m_a1 m_a2) m_a0(m_a10 m_a20) m_c");
}

class MenuBarTest : public MenuPainterTest {
protected:
    MenuBarTest()
    {
        auto& record = Open(Action::create);
        auto const insert = [&](ControlObject& menu, std::initializer_list<char const*> labels) {
            for (auto const* const label : labels)
                InsertMenuItem(record, menu)->SetLabel(label);
        };
        insert(*record.mainObject, { "&File", "&Edit", "&Help" });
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
            Select(c.from);
            bench.Key(key);
            EXPECT_EQ(Current(), to) << c.from << " " << key;
        }
}

TEST_F(MenuBarTest, ClicksOpenItAndEditItsTexts)
{
    Point const file = InBar({ 10, 10 }), firstInFile = InBar({ 30, 30 }), behindHelp = InBar({ 90, 10 });
    dynamic_cast<MenuItemObject&>(Find("m_new")).SetShortcut('N' | MenuShortcut::ctrl);
    Select("m_edit");
    bench.Click(file);
    EXPECT_EQ(Current(), "m_file");
    bench.Click(firstInFile);
    EXPECT_EQ(Current(), "m_new");
    bench.Click(firstInFile);
    bench.Advance(1000);
    bench.Type("&Neu");
    bench.Key(VK_RETURN);
    EXPECT_EQ(Find("m_neu").GetPropertyText(Property::Text), "&Neu\tCtrl+N");

    bench.Key(VK_INSERT);
    bench.Key(VK_ESCAPE);
    bench.Key(VK_INSERT);
    bench.Type("Before");
    bench.Key(VK_TAB);
    bench.Type("lost");
    bench.Key(VK_ESCAPE);
    EXPECT_EQ(Items(), "m_file(m_before m_neu m_recent(m_first m_second) m_exit) m_edit m_help(m_about)");
    bench.Drag(file, behindHelp);
    EXPECT_EQ(Items(), "m_edit m_help(m_about) m_file(m_before m_neu m_recent(m_first m_second) m_exit)");
    bench.SavePng("/tmp/menus2.png");
}

}
