/*
 * Drives the layout of a window painter as a user would, through menu bar, context menus, keys and
 * dialogs, and checks what the frame shows and what the record holds afterwards. The fixture turns
 * menus into texts and lists of commands, so that a whole menu can be compared at once. Answers to
 * menus, dialogs and message boxes have to be left with the bench before the command that opens
 * them, because the command runs until they are closed. Where work may still be pending,
 * bench.Run() comes before the check.
 */
#include "options/PainterOptions.h"
#include "painted/SelectionChange.h"
#include "platform/catalogue/PropertyWords.h"
#include "platform/development/CommandIds.h"
#include "platform/development/ViewCodes.h"
#include "platform/development/panes/LayoutManager.h"
#include "platform/runtime/controls/AttributeBlock.h"
#include "platform/system/frame/FrameCommands.h"
#include "platform/system/frame/PainterFrame.h"
#include "platform/windows/Controls.h"
#include "platform/windows/Input.h"
#include "platform/windows/dialogs/Dialogs.h"
#include "resources/PlacedControls.h"
#include "resources/TextIds.h"
#include "surface/ContextMenu.h"
#include "surface/adding/AddControl.h"
#include "tests/SheetPages.h"
#include "tests/painters/PaintedWindow.h"

namespace {

// Adds to the painted window two ways to read a menu: as text for the context menus, and as
// command numbers for the menu bar.
class LayoutCommands : public PaintedWindow {
protected:
    // The items of a popup; those in brackets are grey.
    static std::string Items(Menu menu)
    {
        std::string items;
        for (int i = 0; i < GetMenuItemCount(menu); ++i) {
            // The ampersand only marks the access key and would otherwise stand in the middle of
            // the expected words.
            auto text = GetMenuString(menu, i, MF_BYPOSITION);
            std::erase(text, '&');
            bool const isGrey = *GetMenuState(menu, i, MF_BYPOSITION) & MF_GRAYED;
            items += isGrey ? '(' + text + ") " : text + ' ';
        }
        return items;
    }

    // What can be chosen in the menu bar of the painter.
    std::vector<int> Usable() { return Usable(sysGetFrameMenu(bench.environment, record.painterWindow)); }
    static std::vector<int> Usable(Menu menu)
    {
        std::vector<int> commands;
        for (int i = 0; i < GetMenuItemCount(menu); ++i) {
            auto const state = *GetMenuState(menu, i, MF_BYPOSITION);
            Menu const popup = GetSubMenu(menu, i);
            if (state & (MF_GRAYED | MF_SEPARATOR | MF_SYSMENU))
                continue;
            // A popup has no command of its own and gives those inside it, at whatever depth. The
            // result follows the order of the menu, so two lists are equal only if the order is,
            // too.
            auto const usable = popup ? Usable(popup) : std::vector { GetMenuItemID(menu, i) };
            commands.insert(commands.end(), usable.begin(), usable.end());
        }
        return commands;
    }
};

// What is told about the selection: status panes, property list, and whether Script is for a new one.
TEST_F(LayoutCommands, TheFrameFollowsTheSelection)
{
    // Listens on the hub for what the property list is told to show. It answers none, so that the
    // notice still reaches the property list behind it.
    struct ShownObjects : NotificationReceiver {
        Answer OnNotify(NotifyCode code, Notice notice) override
        {
            // The names are cleared in the head of the loop, so they are those of the latest
            // notice only, in the order in which it lists the objects.
            if (code == NotifyCode::ShowPropertiesOf)
                for (names.clear(); auto const& symbol : notice.As<std::vector<Ref<ITypeSymbol>>>())
                    names += symbol->GetName() + ' ';
            return Answer::none;
        }
        std::string names;
    } shown;
    library.Write("w_order.srw", R"(global type w_order from window
integer width = 2000
integer height = 1200
end type
type cb_ok from commandbutton within w_order
integer x = 80
integer y = 80
integer width = 400
integer height = 100
end type
event clicked;Close(parent)
end event
type ln_1 from line within w_order
integer beginx = 80
integer beginy = 400
integer endx = 480
integer endy = 480
end type
)");
    painter->hub.Advise(shown); // before the property list, which answers
    ASSERT_TRUE(KVWS_CreatePaintSurface(record, { .entry = "w_order", .library = library.path }));
    Point const button { 30, 30 }, line { 70, 110 }, ground { 300, 200 };
    // The steps build on each other: the third click holds Control and adds the button to the line
    // chosen by the second, hence "ln_1 cb_ok ". A line is told by its two ends, other controls by
    // corner and size, a group by no place at all. With nothing selected the properties are those
    // of the window. ScriptEditItem is there only for the single button, which has a script.
    struct {
        Point at;
        unsigned keys;
        char const *name, *place, *properties;
        int scriptCommand;
    } const cases[] = {
        { button, Bench::none, "Name: cb_ok", "80,80 400x100", "cb_ok ", CommandId::ScriptEditItem },
        { line, Bench::none, "Name: ln_1", "80,400 - 480,480", "ln_1 ", CommandId::ScriptEdit },
        { button, Bench::control, "Group Selected", "", "ln_1 cb_ok ", CommandId::ScriptEdit },
        { ground, Bench::none, "Nothing Selected", "", "w_order ", CommandId::ScriptEdit },
    };
    for (auto const& c : cases) {
        bench.Click(ClientToScreen(record.surfaceWindow, c.at), c.keys);
        auto const& panes = PainterFrame::Around(record.painterWindow)->panes;
        EXPECT_EQ(panes.at(0).text, c.name);
        EXPECT_EQ(panes.at(1).text, c.place) << c.name;
        EXPECT_EQ(shown.names, c.properties) << c.name;
        // Asks only whether the menu has the command at all, not whether it is grey: the Script
        // item carries one number or the other, depending on the selection.
        EXPECT_TRUE(GetMenuState(
            sysGetFrameMenu(bench.environment, record.painterWindow), c.scriptCommand, MF_BYCOMMAND))
            << c.name;
    }
    // The receiver is a local of this test, while the hub belongs to the painter of the fixture
    // and lives longer.
    painter->hub.Unadvise(shown);
}

TEST_F(LayoutCommands, ContextMenusShowWhatCanBeDone)
{
    // Words in brackets are grey. Paste is grey wherever it appears, as nothing has been copied
    // here; a rectangle has neither Script nor Paste.
    struct {
        TypeCode type;
        char const* items;
    } const cases[] = {
        { SystemType::Window, "Script (Paste) Properties " },
        { SystemType::CommandButton,
            "Script Cut Copy (Paste) Delete Duplicate Bring to Front Send to Back Properties " },
        { SystemType::Rectangle, "Cut Copy Delete Duplicate Bring to Front Send to Back Properties " },
        { SystemType::Gridsheet,
            "Script (Modify) Cut Copy (Paste) Delete (Duplicate) Bring to Front Send to Back "
            "Properties " },
        { SystemType::Tab,
            "Script Insert TabPage Insert User Object... Tab Order Cut Copy (Paste) Delete "
            "Duplicate Bring to Front Send to Back Properties " },
    };
    for (auto const& c : cases) {
        // No control stands for the window itself, which has a menu of its own without Cut, Copy
        // or Delete.
        auto* const control = c.type == SystemType::Window ? nullptr : &Place(c.type, { 20, 20 });
        Menu const menu = LoadContextMenu(record, control);
        EXPECT_EQ(Items(GetSubMenu(menu, 0)), c.items) << c.type;
        // Also destroys the popup that GetSubMenu gave, as that is part of the loaded menu; so the
        // texts must be read before.
        DestroyMenu(menu);
    }
}

TEST_F(LayoutCommands, ContextMenusWorkOnWhatWasClicked)
{
    Place(SystemType::CommandButton, { 20, 20 });
    Place(SystemType::CommandButton, { 20, 80 });
    // Must be set before the right click, which opens the menu and waits for a choice.
    bench.AnswerMenu(CommandId::EditDelete);
    // Hits cb_1 although cb_2 was placed last, so a Delete that went to an older selection would
    // take the wrong button. Undo then has to bring cb_1 back and select it.
    bench.RightClick(ClientToScreen(record.surfaceWindow, { 30, 30 }));
    EXPECT_EQ(record.mainObject->GetChildren().size(), 1u);
    EXPECT_EQ(record.mainObject->GetChildren().front()->GetName(), "cb_2");
    bench.Choose(CommandId::EditUndo);
    ASSERT_EQ(record.selectionList.Count(), 1u);
    EXPECT_EQ(record.selectionList.First()->GetName(), "cb_1");
}

// In tab-order mode there is only the way out of it.
TEST_F(LayoutCommands, TabOrderModeGreysTheRest)
{
    Place(SystemType::CommandButton, { 20, 20 });
    // The commands that can be chosen are noted with nothing selected, and the same list has to
    // come back when the mode is left.
    SelectionChange(record).Clear();
    bench.Run();
    auto const before = Usable();
    bench.Choose(CommandId::TabOrder);
    EXPECT_EQ(Usable(), std::vector<int> { CommandId::TabOrder });
    // In this mode click and keys go to the number on the button. Delete must not remove the
    // button, and the 7 joins the 1 that still stands there, which makes 17. The attribute has the
    // new number at once, before the mode is left.
    bench.Click(ClientToScreen(record.surfaceWindow, { 30, 30 }));
    bench.Key(VK_DELETE);
    bench.Type("7");
    EXPECT_EQ(record.mainObject->GetChildren().front()->GetAttributes().tabOrder, 17);
    bench.Choose(CommandId::TabOrder);
    EXPECT_EQ(Usable(), before);

    // Three ways out besides the command: Escape, a request to commit what is being edited, and a
    // change to another view. The lambdas are wrapped in std::function because the elements of a
    // braced list need one common type.
    for (auto const& leave : { std::function<void()>([&] { bench.Key(VK_ESCAPE); }),
             std::function<void()>([&] { painter->hub.Notify(NotifyCode::CommitEdits); }),
             std::function<void()>([&] {
                 painter->hub.Notify(NotifyCode::ActivateView, std::string(ViewCode::properties));
             }) }) {
        bench.Choose(CommandId::TabOrder);
        ASSERT_TRUE(record.tabOrderMode);
        leave();
        bench.Run();
        EXPECT_FALSE(record.tabOrderMode);
        EXPECT_NE(Usable(), std::vector<int> { CommandId::TabOrder });
    }
}

TEST_F(LayoutCommands, TheLayoutComesToTheFrontForTabOrderAndTools)
{
    Place(SystemType::CommandButton, { 20, 20 });
    for (int const command : { CommandId::TabOrder, CommandId::ToolCommandButton }) {
        // The script view hides the layout first; otherwise the command would have nothing to
        // bring forward.
        painter->hub.Notify(NotifyCode::ActivateView, std::string(ViewCode::script));
        bench.Run();
        ASSERT_FALSE(IsWindowVisible(record.surfaceWindow));
        bench.Choose(command);
        EXPECT_TRUE(IsWindowVisible(record.surfaceWindow)) << command;
        // Both commands show the layout, but only TabOrder may enter the mode.
        EXPECT_EQ(record.tabOrderMode != nullptr, command == CommandId::TabOrder);
        // The mark is cleared while the mode may still be on, so that ending it is the only thing
        // that could set it again. The reset also lets the next round start outside the mode.
        record.SetModified(false);
        record.tabOrderMode.reset();
        EXPECT_FALSE(record.HasUnsaved()) << "no number is new";
    }
}

TEST_F(LayoutCommands, UndoShowsTheLayoutAndLeavesTheKeyboardInTheProperties)
{
    // The script view comes first to hide the layout, the properties last so that they have the
    // keyboard.
    auto& button = Place(SystemType::CommandButton, { 20, 20 });
    for (auto const* const view : { ViewCode::script, ViewCode::properties })
        painter->hub.Notify(NotifyCode::ActivateView, std::string(view));
    bench.Type("cb_slip");
    bench.Choose(CommandId::EditUndo);
    EXPECT_TRUE(IsWindowVisible(record.surfaceWindow));
    // Reaches the name only if the keyboard is still in the property list. The result is exactly
    // cb_right, so nothing of cb_slip may be left in the field either.
    bench.Type("cb_right");
    bench.Key(VK_RETURN);
    EXPECT_EQ(button.GetName(), "cb_right");
}

TEST_F(LayoutCommands, TheStatusLineFollowsThePropertyList)
{
    auto& button = Place(SystemType::CommandButton, { 20, 20 });
    // Changes the control through its properties, without mouse or selection. The pane must show
    // 402 exactly as set, not brought to the grid, beside the top and width that the button
    // already had.
    for (auto const property : { Property::X, Property::Height })
        button.SetPropertyLong(property, 402);
    bench.Run();
    EXPECT_EQ(bench.mainWindow.GetStatusLine().GetPanes()[1].text, "402,64 300x402");
}

TEST_F(LayoutCommands, GoWithTheLayout)
{
    Place(SystemType::CommandButton, { 20, 20 });
    Place(SystemType::CommandButton, { 20, 80 });
    // Two controls are selected, so AlignLeft cannot be grey merely for want of a second one. All
    // commands listed below must be grey because the layout is gone.
    SelectAll(record);
    bench.Run();
    DestroyWindow(record.surfaceContainer);
    painter->services.GetService<LayoutManager>()->CloseViews(); // the control list serves most of them, too
    bench.Run();
    for (int const command :
        { CommandId::ControlTools, CommandId::ArrangeTools, CommandId::TabOrder, CommandId::ToolCommandButton,
            CommandId::EditDelete, CommandId::BringToFront, CommandId::AlignLeft })
        EXPECT_EQ(sysGetButtonState(bench.environment, record.painterWindow, command), ButtonState::disabled)
            << command;
}

TEST_F(LayoutCommands, ShowInvisibleControls)
{
    // A placed control is selected, and hiding it must end that, or Delete and the arrows would
    // work on it unseen. The command first shows the window again with the control selected, and
    // the second time hides it and drops it from the selection.
    auto& button = Place(SystemType::CommandButton, { 50, 50 });
    button.SetPropertyLong(Property::Visible, false);
    EXPECT_FALSE(IsWindowVisible(button.GetAttributes().window));
    bench.Choose(CommandId::ShowInvisibles);
    EXPECT_TRUE(IsWindowVisible(button.GetAttributes().window));
    EXPECT_TRUE(record.selectionList.Contains(button));
    bench.Choose(CommandId::ShowInvisibles);
    EXPECT_FALSE(IsWindowVisible(button.GetAttributes().window));
    EXPECT_FALSE(record.selectionList.Contains(button)) << "keys would go to what nobody sees";
}

TEST_F(LayoutCommands, WhoHidesAControlGoesOnWithItsProperties)
{
    auto& text = Place(SystemType::StaticText, { 50, 50 });
    ASSERT_EQ(record.ObjectsInPropertyList(), std::vector<ControlObject*> { &text });
    // With nothing selected the property list turns to the window, so it has to stay with the
    // control that has just been hidden.
    text.SetPropertyLong(Property::Visible, false);
    EXPECT_EQ(record.ObjectsInPropertyList(), std::vector<ControlObject*> { &text })
        << "a second click on Visible would hide the whole window";
}

TEST_F(LayoutCommands, OptionsSetTheGrid)
{
    // Leaves the answer for the next options dialog and then opens it: the sheet is turned to the
    // page, filled in and closed with the given button. The handler runs later, inside Choose, and
    // so holds copies of button and fill.
    auto const answer = [&](int button, std::function<void(Window)> fill) {
        bench.AnswerDialog(PropertySheetDialog::dialog, [=](Window sheet) {
            fill(TurnTo(sheet, "General"));
            SendMessage(sheet, WM_COMMAND, button);
        });
        bench.Choose(CommandId::Options);
    };
    // Makes a function that fills the page. It keeps only the pointer to the text, which is enough
    // for string literals as they live as long as the program.
    auto const width = [](char const* text) {
        return [=](Window page) {
            CheckDlgButton(page, OptionsDialog::showGrid, true);
            SetDlgItemText(page, OptionsDialog::gridX, text);
        };
    };
    // Cancel must leave the grid at 8 although the page was filled; the same entry with OK gives
    // 20, in the record and in the settings.
    answer(IDCANCEL, width("20"));
    EXPECT_EQ(record.grid.x, 8);
    answer(IDOK, width("20"));
    EXPECT_EQ(record.grid.x, 20);
    EXPECT_TRUE(record.grid.show);
    EXPECT_EQ(sysGetSettingInt(bench.environment, "Window", "GridX", 8), 20);
    // Set directly, not through the dialog. Turning off the 3D look changes the colours in the
    // same defaults, and must not reset the font along with them.
    record.defaults.font.weight = 700;
    answer(IDOK, [](Window page) { CheckDlgButton(page, OptionsDialog::default3D, false); });
    EXPECT_EQ(record.defaults.Colours(ColourGroup::labels).back, WindowBackgroundColour);
    EXPECT_EQ(record.defaults.font.weight, 700) << "it was chosen for new controls";
    // A negative width is not taken. The grid returns to 8, and does not stay at the 20 set above.
    answer(IDOK, width("-5"));
    EXPECT_EQ(record.grid.x, 8) << "everything would lie on one dot";
}

TEST_F(LayoutCommands, OptionsSetHowNamesBegin)
{
    // Sets the prefix for one kind of control on the given page and closes the dialog with OK.
    // PlacedControls knows the field for each kind.
    auto const choose = [&](char const* page, TypeCode kind, char const* text) {
        bench.AnswerDialog(PropertySheetDialog::dialog, [=](Window sheet) {
            SetDlgItemText(TurnTo(sheet, page), PlacedControls::Find(kind)->field, text);
            SendMessage(sheet, WM_COMMAND, IDOK);
        });
        bench.Choose(CommandId::Options);
    };
    choose("Prefixes 1", SystemType::CommandButton, "go_");
    // The message box appears while the sheet handles OK, so its answer has to be ready before the
    // dialog is.
    bench.AnswerMessage(TextId::InvalidName, IDOK);
    bench.AnswerDialog(PropertySheetDialog::dialog, [&](Window sheet) {
        SetDlgItemText(
            TurnTo(sheet, "Prefixes 1"), PlacedControls::Find(SystemType::CheckBox)->field, "lost_");
        SetDlgItemText(
            TurnTo(sheet, "Prefixes 2"), PlacedControls::Find(SystemType::TreeView)->field, "not a name");
        // One bad prefix refuses the whole sheet: it stays open, and after Cancel the good "lost_"
        // on the other page is not taken either. Hence cbx_1 and tv_1 below, while go_ from the
        // first dialog holds.
        SendMessage(sheet, WM_COMMAND, IDOK);
        EXPECT_TRUE(IsWindow(sheet));
        SendMessage(sheet, WM_COMMAND, IDCANCEL);
    });
    bench.Choose(CommandId::Options);
    EXPECT_EQ(Place(SystemType::CommandButton, { 50, 50 }).GetName(), "go_1");
    EXPECT_EQ(Place(SystemType::CheckBox, { 50, 100 }).GetName(), "cbx_1");
    EXPECT_EQ(Place(SystemType::StaticText, { 150, 100 }).GetName(), "st_1");
    EXPECT_EQ(Place(SystemType::TreeView, { 50, 150 }).GetName(), "tv_1");
    // An empty prefix brings back the usual one. The new button is cb_1 and not cb_2, because the
    // earlier one is called go_1.
    choose("Prefixes 1", SystemType::CommandButton, "");
    EXPECT_EQ(Place(SystemType::CommandButton, { 150, 50 }).GetName(), "cb_1");
}

TEST_F(LayoutCommands, AWindowHasAPageForItsToolBar)
{
    // The six tool bar properties in one string, in the order visible, alignment, x, y, width,
    // height, so that a single comparison shows whether anything changed.
    auto const values = [&] {
        std::string all;
        for (auto const property : { Property::ToolbarVisible, Property::ToolbarAlignment, Property::ToolbarX,
                 Property::ToolbarY, Property::ToolbarWidth, Property::ToolbarHeight })
            all += std::to_string(record.mainObject->GetPropertyLong(property)) + ' ';
        return all;
    };
    auto const before = values();
    // Cleared so that HasUnsaved at the end can only come from the dialog.
    record.SetModified(false);
    bench.AnswerDialog(PropertySheetDialog::dialog, [&](Window sheet) {
        Window const page = TurnTo(sheet, "ToolBar");
        SetDlgItemText(page, ToolBarPage::x, "30");
        CheckDlgButton(page, ToolBarPage::visible, false);
        // A real click and not CheckDlgButton, which would set the mark without telling the page
        // that the button was pressed.
        SendMessage(GetDlgItem(page, ToolBarPage::floating), BM_CLICK);
        // A negative number, one more than the largest signed 32-bit integer (2147483647), and one
        // that is too long even for 64 bits.
        for (auto const* const impossible : { "-5", "2147483648", "99999999999999999999999" }) {
            SetDlgItemText(page, ToolBarPage::y, impossible);
            bench.AnswerMessage(TextId::InvalidNumber, IDOK);
            bench.Click(GetDlgItem(sheet, IDOK));
            ASSERT_TRUE(IsWindow(sheet)) << impossible;
            EXPECT_EQ(GetFocus(), GetDlgItem(page, ToolBarPage::y));
            // The x of 30 and the other entries are valid but must not be applied yet: nothing is
            // written until the whole page can be. The focus lies in the wrong field, so that
            // typing can go on there.
            EXPECT_EQ(values(), before);
        }
        bench.Type("40"); // in place of what was wrong
        bench.Key(VK_RETURN);
    });
    bench.Choose(CommandId::Options);
    // Not visible, alignment 4 from the choice of floating, then x 30 and y 40; width and height
    // are 0.
    EXPECT_EQ(values(), "0 4 30 40 0 0 ");
    EXPECT_TRUE(record.HasUnsaved());
    // The dialog changed several properties at once, and a single undo has to take all of them
    // back.
    bench.Choose(CommandId::EditUndo);
    EXPECT_EQ(values(), before) << "one step";
}

}
