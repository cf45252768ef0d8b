#include "controls/GridRules.h"
#include "painted/GridsheetRoles.h"
#include "painted/ObjectPlaces.h"
#include "painted/PainterRecord.h"
#include "painted/SelectionChange.h"
#include "platform/catalogue/PropertyWords.h"
#include "platform/development/CommandIds.h"
#include "platform/gridsheet/CriteriaDialog.h"
#include "platform/gridsheet/Grid.h"
#include "platform/running/RunningWindow.h"
#include "platform/system/ShellResources.h"
#include "platform/system/databases/DatabaseDialogs.h"
#include "platform/system/frame/FrameCommands.h"
#include "platform/system/frame/PainterMessages.h"
#include "platform/system/frame/PainterWindows.h"
#include "platform/system/libraries/KeptWork.h"
#include "platform/system/libraries/LibraryDialogResources.h"
#include "platform/system/libraries/LibraryList.h"
#include "platform/windows/Controls.h"
#include "platform/windows/Input.h"
#include "platform/windows/MessageLoop.h"
#include "platform/windows/dialogs/Dialogs.h"
#include "resources/TextIds.h"
#include "tests/SourceFolder.h"
#include "tests/database/TestDatabase.h"
#include "tests/painters/NewForm.h"
#include "tests/painters/PainterBench.h"
#include "tests/runtime/TestLibrary.h"
#include "tests/windows/KeyScript.h"

#include <fstream>
#include <random>

namespace {

constexpr int newForm = 6145, relation = 6143, action = 6139, parameters = 6146, criteria = 6171; // dialogs
// These are also the ids of the buttons in the dialog for a new form, counted on from 4151, so
// manyToOne is 4154. Styles from libraries follow: the first is manyToOne + 1, which is 4155.
enum Style { freeForm = 4151, grid, oneToMany, manyToOne };
// The values are lines in the list of tables, from 0 for articles to 4 for orders. They have to
// follow the order in which that list shows the sample tables.
enum SampleTable { articles, countries, customers, items, orders };

// Reads the whole script at once. A file that cannot be opened gives an empty string.
std::string SampleTables()
{
    std::ifstream text(sourceFolder + "/samples/database/samples.sql");
    return { std::istreambuf_iterator<char>(text), {} };
}

class FormPainterTest : public testing::Test {
protected:
    FormPainterTest()
    {
        std::string const styles = (library.folder / "styles.kvl").string();
        EXPECT_TRUE(ImportLibrary(sourceFolder + "/samples/styles", styles)) << LibraryFailure();
        // The order matters: tests save into the first library, and styles lie in the last one,
        // where WriteStyle adds its own through back().
        bench.runtime.libraryList = { library.path, styles };
        bench.environment.connection = database.connection;
        bench.environment.storingLibraries = { { library.path, database.file } };
    }
    // The form is closed while bench and database still exist. A test that leaves unsaved changes
    // therefore ends by queuing an answer to SaveChanges, which is used up here.
    ~FormPainterTest() override { Close(); }

    // The new form is found as the active MDI child. For oneToMany and manyToOne the caller has to
    // queue an answer to the dialog about the relation before, as it comes up while the form is
    // made.
    void Create(int style, std::vector<int> const& tables, std::vector<int> const& columns = { -1 })
    {
        Close();
        MakeNewForm(bench, style, tables, columns);
        frame = Window(SendMessage(bench.environment.mdiClient, WM_MDIGETACTIVE));
    }
    // Opens an entry, or an heir of it, as the request says. The painter may refuse; then frame is
    // no window afterwards, which callers test with IsWindow.
    void Show(PainterOpenRequest const& request)
    {
        Close();
        frame = KVWS_Create(0, PainterKind::Form, 0, &request, bench.environment);
        bench.Run();
    }
    void Close()
    {
        // The former form may have been closed already, or there was none yet; then only the
        // waiting messages are worked off.
        if (IsWindow(frame))
            SendMessage(frame, WM_CLOSE);
        bench.Run();
    }
    void Save(std::string const& name = {}) // empty: it has one
    {
        // A form without a name asks for one when it is saved, so the answer has to be queued
        // before the key. Without a name given here no such dialog is expected.
        if (!name.empty())
            bench.AnswerDialog(LibraryDialog::save, [&, name](Window) { bench.Type(name + "\n"); });
        bench.Key('S', Bench::control);
    }

    void MoveButton() // and back: there is something to save, and it is the same
    {
        bench.Click(OfFirstButton());
        for (int const key : { VK_RIGHT, VK_LEFT })
            bench.Key(key);
    }
    enum Part { ofMaster = 7355, ofDetail = 7354 };
    // Another SELECT for one of two. Gives the pair that the dialog about their relation shows then.
    std::string Join(Part part, std::string const& select)
    {
        constexpr int masterOrDetail = 6144, from = 4221, to = 4231;
        // Three dialogs follow one command: which of the two Gridsheets is meant, its SELECT, and
        // the relation. The last is left with Escape, so the pair is what the painter found by
        // itself, such as "id -> customer".
        bench.AnswerDialog(masterOrDetail, [&, part](Window dialog) {
            bench.Click(GetDlgItem(dialog, part));
            bench.Key(VK_RETURN);
        });
        bench.AnswerDialog(DatabaseDialog::text, [&](Window dialog) {
            SetDlgItemText(dialog, DatabaseDialog::edit, select);
            bench.Click(GetDlgItem(dialog, IDOK));
        });
        std::string pair;
        bench.AnswerDialog(relation, [&](Window dialog) {
            pair = GetWindowText(GetDlgItem(dialog, from)) + " -> " + GetWindowText(GetDlgItem(dialog, to));
            bench.Key(VK_ESCAPE);
        });
        bench.Choose(CommandId::FormEditSelect);
        return pair;
    }

    // Writes into the last library, where styles are looked for. The comment has to begin with
    // "Style: "; what follows is the name on the button in the dialog for a new form.
    void WriteStyle(std::string const& entry, std::string_view text, std::string const& comment)
    {
        auto const last = vmOpenLibrary(bench.runtime.libraryList.back(), LibraryAccess::Write);
        EXPECT_TRUE(vmLibWriteEntry(*last, entry, TestLibrary::Stored(text), comment));
    }

    // The record is kept with the surface window of the current frame, so the reference holds only
    // as long as that form is open. Take it again after Show or Create.
    PainterRecord& Record()
    {
        return *static_cast<PainterRecord*>(
            sysGetWindowValue(bench.environment, FindWindowOfClass(frame, "kvwssurface90")));
    }
    ControlObject& Painted(std::string const& name)
    {
        auto& controls = Record().controlList;
        auto const found = std::ranges::find(controls, name, &ControlObject::GetName);
        EXPECT_NE(found, controls.end()) << name;
        return *found;
    }

    int RowHeightIn(std::string const& control)
    {
        return FindBand(*GridsheetIn(Painted(control)), "detail")->GetPropertyLong(Property::Height);
    }

    // The place is fixed within the MDI client and turned into screen coordinates, which is what
    // the bench clicks on.
    Point OfFirstButton() const { return ClientToScreen(bench.environment.mdiClient, { 50, 38 }); }

    // Chooses an action of the button at a place; gives what is stored then.
    std::string Act(Point place, std::string const& name, std::string const& text = {})
    {
        bench.Advance(1000); // else it is a double click
        bench.Click(place);
        bench.AnswerDialog(action, [&](Window dialog) {
            ListBox const list(GetDlgItem(dialog, 7349));
            // With an empty name nothing is chosen: the dialog is only looked at, and Escape
            // leaves the button as it was.
            if (!name.empty()) {
                int const wanted = list.Find(name);
                EXPECT_GE(wanted, 0) << name;
                list.Select(wanted);
                // Windows sends no notification when a program selects a line, so it is sent by
                // hand. The id stands in the low word and the code in the high one: 7349 | 1 << 16
                // is 72885.
                SendMessage(dialog, WM_COMMAND, 7349 | LBN_SELCHANGE << 16, list);
            }
            if (!text.empty()) {
                // Queued here because the button clicked next opens this second dialog from within
                // the first.
                bench.AnswerDialog(parameters, [&](Window) { bench.Type(text); });
                bench.Click(GetDlgItem(dialog, 7368));
            }
            // Read before the key below closes the dialog and its list with it.
            chosen = list.TextOf(list.Selected());
            bench.Key(!name.empty() && IsWindowEnabled(GetDlgItem(dialog, IDOK)) ? VK_RETURN : VK_ESCAPE);
        });
        bench.Choose(CommandId::ScriptEdit);
        // The result is read from f_orders.srw, so the form must have been saved under that name
        // before Act is called.
        Save();
        return library.Read("f_orders.srw");
    }
    std::string chosen; // in the dialog of actions, when it was left

    // Goes through the children in their Z order, from the top down. Tests rely on this: in a
    // joined form the master is at 0 and its details at 1.
    static std::vector<Window> GridsIn(Window running)
    {
        std::vector<Window> grids;
        for (Window each = GetWindow(running, GW_CHILD); each; each = GetWindow(each, GW_HWNDNEXT))
            if (GetClassName(each) == gridClass)
                grids.push_back(each);
        return grids;
    }

    // Members are destroyed from the last to the first: the bench goes before the database whose
    // connection it holds, and both go before the library.
    TestLibrary library;
    TestDatabase database { SampleTables() };
    PainterBench bench;
    Window frame;
};

}

TEST_F(FormPainterTest, OpensWithItsDrawingAfterThatWasClosed)
{
    sysSetSetting(bench.environment, "Layout\\Default", "Form", "KVTV{0 KVPL{0 0}100 }");
    Create(grid, { articles });
    EXPECT_EQ(sysGetButtonState(bench.environment, frame, CommandId::ShowLayout), ButtonState::disabled);
    Save("f_articles");
}

TEST_F(FormPainterTest, TheTableChosenLastIsShown)
{
    bench.AnswerDialog(newForm, [&](Window) { bench.Key(VK_RETURN); });
    bench.AnswerDialog(DatabaseDialog::quickSelect, [&](Window dialog) {
        // Countries are chosen last but stand neither first nor last in the list, so "code" as the
        // first column shows that the order of choosing counts and not the order of lines.
        for (int const table : { customers, articles, items, countries })
            ChooseLine(dialog, DatabaseDialog::tables, table);
        EXPECT_EQ(ListBox(GetDlgItem(dialog, DatabaseDialog::columns)).TextOf(0), "code");
        ChooseLine(dialog, DatabaseDialog::columns, 0);
        // A column of countries is chosen by now. Customers then replace that table, and the note
        // has to say so.
        ChooseLine(dialog, DatabaseDialog::tables, customers);
        EXPECT_TRUE(GetDlgItemText(dialog, DatabaseDialog::note).starts_with("customer takes the place of "));
        bench.Key(VK_ESCAPE);
    });
    bench.Choose(CommandId::ShellNew + 5);
}

// Developers tell them by a comment. One in the first library is still being drawn.
TEST_F(FormPainterTest, OffersStylesOfOtherLibraries)
{
    auto const& libraries = bench.runtime.libraryList;
    // Both libraries get an entry of the same name, told apart by its comment. Just the one in the
    // last library is to be offered.
    for (auto const& [path, comment] :
        { std::pair(libraries.front(), "Style: Begun"), std::pair(libraries.back(), "Style: Two columns") })
        EXPECT_TRUE(vmLibWriteEntry(*vmOpenLibrary(path, LibraryAccess::Write), "w_own.srw", "", comment));
    RememberSaving(bench.environment, libraries.back()); // as whoever has just drawn that style
    bench.AnswerDialog(newForm, [&](Window dialog) {
        EXPECT_EQ(GetWindowText(GetDlgItem(dialog, manyToOne + 1)), "Two columns");
        // The styles of libraries count on from 4155. No button 4156 means that "Begun" was left
        // out.
        EXPECT_FALSE(GetDlgItem(dialog, manyToOne + 2));
        bench.Key(VK_ESCAPE);
    });
    bench.Choose(CommandId::ShellNew + 5);
}

TEST_F(FormPainterTest, AGridKeepsTheHeightThatSomebodyGaveIt)
{
    Create(grid, { countries });
    int const width = Painted("gs_grid").GetPropertyLong(Property::Width);
    Painted("gs_grid").SetPropertyLong(Property::Height, 800); // buttons are to lie below
    Painted("gs_grid").SetPropertyLong(Property::Width, width - 400);
    // Grid and window are both made 400 narrower before saving. After opening, the grid has its
    // first width again, while the height of 800 stays as it was set.
    Record().mainObject->SetPropertyLong(Property::Width, width - 400);
    Save("f_grid");
    Show({ .entry = "f_grid", .library = library.path });
    EXPECT_EQ(Painted("gs_grid").GetPropertyLong(Property::Height), 800);
    EXPECT_EQ(Painted("gs_grid").GetPropertyLong(Property::Width), width);
}

// Whatever a style has beside a grid shows the same rows. Its fields are drawn by hand.
TEST_F(FormPainterTest, AGridLeadsWhatLiesBesideIt)
{
    WriteStyle("w_both.srw", R"(global type w_both from window
end type
type gs_freeform from gridsheet within w_both
integer Y = 1000
integer Height = 600
end type
type gs_grid from gridsheet within w_both
integer Height = 900
end type
)",
        "Style: List and record");
    Create(manyToOne + 1, { countries });
    EXPECT_EQ(Painted("gs_freeform").GetPropertyLong(Property::Y), 1000);
    // In a freeform one row is as high as the control, here the 600 that the style gives it.
    EXPECT_EQ(RowHeightIn("gs_freeform"), 600);
    Save("f_both");
    auto const has = [&](char const* entry, char const* words) {
        return library.Read(entry).find(words) != std::string::npos;
    };
    // Numbers follow the order of controls in the style: the freeform is @1 and the grid @2. The
    // grid gets columns for the table; the freeform gets none, but it does get the SELECT, as it
    // has to show the same rows.
    EXPECT_TRUE(has("f_both@2.srd", "from gridsheetcolumn"));
    EXPECT_FALSE(has("f_both@1.srd", "from gridsheetcolumn"));
    EXPECT_TRUE(has("f_both@1.srd", "string Select = \"SELECT"));

    bench.AnswerDialog(DatabaseDialog::text, [&](Window dialog) {
        SetDlgItemText(dialog, DatabaseDialog::edit, "SELECT code, name FROM country ORDER BY name");
        bench.Click(GetDlgItem(dialog, IDOK));
    });
    bench.Choose(CommandId::FormEditSelect);
    Save();
    // The SELECT was changed once, and both entries must have it. Otherwise the two controls would
    // show different rows, or the same ones in another order.
    for (auto const* const entry : { "f_both@1.srd", "f_both@2.srd" })
        EXPECT_TRUE(has(entry, "ORDER BY name")) << library.Read(entry);
}

TEST_F(FormPainterTest, FieldsLieBetweenTheButtonsOfAStyle)
{
    WriteStyle("w_foot.srw", R"(global type w_foot from window
integer Width = 2000
integer Height = 2000
end type
type st_title from statictext within w_foot
integer Height = 100
end type
type p_logo from picture within w_foot
integer X = 1800
integer Height = 900
end type
type cb_save from commandbutton within w_foot
integer Y = 1700
integer Height = 100
end type
type gb_record from groupbox within w_foot
integer X = 300
integer Y = 150
integer Width = 1400
integer Height = 1500
end type
type gs_freeform from gridsheet within w_foot
integer Width = 2000
integer Height = 2000
end type
)",
        "Style: Buttons at the foot");
    Create(manyToOne + 1, { countries });
    Window const surface = Record().surfaceWindow;
    for (auto const* const field : { "code.y", "name.y" }) {
        int const y = std::stoi(gsDescribe(surface, field));
        // The group box begins at 150, so the fields start below its upper edge. The picture at
        // the right reaches down to 900 but lies beside them and must not push them down, hence
        // the limit of 500.
        EXPECT_TRUE(y > 200 && y < 500) << field << ' ' << y;
    }
    EXPECT_GT(std::stoi(gsDescribe(surface, "code_t.x")), 300) << "in the group box";
    EXPECT_GT(std::stoi(gsDescribe(surface, "gridsheet.detail.height")), 1800) << "one row fills the form";
    bench.AnswerMessage(TextId::SaveChanges, IDNO);
}

// Else the next master would stand below it, over the details of the first.
TEST_F(FormPainterTest, ALargerMasterStillShowsOneRow)
{
    bench.AnswerDialog(relation, [&](Window) { bench.Key(VK_RETURN); });
    Create(oneToMany, { customers, orders });
    // First larger and then smaller, so that the row has to follow both ways. The messages are
    // worked off in between, before its height is read.
    for (int const height : { 1600, 1200 }) {
        Painted("gs_master_12many").SetPropertyLong(Property::Height, height);
        bench.Run();
        EXPECT_EQ(RowHeightIn("gs_master_12many"), height);
    }
    bench.AnswerMessage(TextId::SaveChanges, IDNO);
}

TEST_F(FormPainterTest, ATableGoesWithTheOneThatJoinedIt)
{
    bench.AnswerDialog(newForm, [&](Window dialog) {
        bench.Click(GetDlgItem(dialog, oneToMany));
        bench.Key(VK_RETURN);
    });
    bench.AnswerDialog(DatabaseDialog::quickSelect, [&](Window dialog) {
        for (int const table : { customers, orders, items })
            ChooseLine(dialog, DatabaseDialog::tables, table);
        Window const tables = GetDlgItem(dialog, DatabaseDialog::tables);
        EXPECT_EQ(SendMessage(tables, LB_GETSELCOUNT), 3);
        // Items were joined by way of orders. Once orders are taken out, items go too and
        // customers alone are left: 3 lines chosen before, 1 after.
        SendMessage(tables, LB_SETSEL, false, orders);
        // LB_SETSEL tells the dialog nothing, so the notification that a click would bring is sent
        // by hand.
        SendMessage(dialog, WM_COMMAND, DatabaseDialog::tables | LBN_SELCHANGE << 16, tables);
        EXPECT_EQ(SendMessage(tables, LB_GETSELCOUNT), 1);
        bench.Key(VK_ESCAPE);
    });
    bench.Choose(CommandId::ShellNew + 5);
}

TEST_F(FormPainterTest, KeysChooseDataSourceAndStyle)
{
    bench.AnswerDialog(newForm, [&](Window dialog) {
        std::string chosen;
        for (int const key :
            { VK_RIGHT, VK_DOWN, VK_RIGHT, VK_LEFT, VK_UP, VK_UP, VK_TAB, VK_RIGHT, VK_RIGHT, VK_TAB }) {
            bench.Key(key);
            chosen += GetWindowText(GetFocus())[0];
        }
        // One letter for each of the ten keys: the first of the caption that has the focus then.
        // Six keys stay among the data sources, Tab goes to the styles at F, two arrows go on to G
        // and M, and the last Tab leaves them for O.
        EXPECT_EQ(chosen, "SQQSQQFGMO");
        bench.Click(GetDlgItem(dialog, IDCANCEL));
    });
    bench.Choose(CommandId::ShellNew + 5);
}

// From an empty library to a running form, and on to one that descends from it.
TEST_F(FormPainterTest, JoinsMasterAndDetail)
{
    bench.AnswerDialog(relation, [&](Window) { bench.Key(VK_RETURN); });
    Create(oneToMany, { customers, orders });
    bench.Key('Z', Bench::control); // nobody takes back what it began with
    Save("f_orders");
    auto const form = library.Read("f_orders.srw"), ofMaster = library.Read("f_orders@1.srd"),
               ofDetail = library.Read("f_orders@2.srd");
    EXPECT_NE(form.find(TestLibrary::Stored(R"(
type gs_master_12many from w_kvstyle_mst_det_12many`gs_master_12many within f_orders
string Tag = "number,id,customer;"
string DataObject = "f_orders@1"
end type
on rowfocuschanged;long lRow
if gs_master_12many.Describe("gridsheet.queryMode")<>"yes" then
   lRow = gs_master_12many.GetRow()
   if lRow <> 0 then
      gs_detail_12many.Retrieve(&
                gs_master_12many.GetItemNumber( lRow, "id" ) )
   end if
end if

end on
)")),
        std::string::npos)
        << form;
    // What joins the two is stored with the details: their column customer is set against the id
    // of the master, which the script above hands to Retrieve.
    EXPECT_NE(ofDetail.find("string LinkColumns[] = {\"customer\"}"), std::string::npos) << ofDetail;

    Show({ .entry = "f_orders", .library = library.path });
    MoveButton();
    Save();
    // Opening, moving a button there and back, and saving must give the very same text in all
    // three entries.
    EXPECT_EQ(library.Read("f_orders.srw"), form);
    EXPECT_EQ(library.Read("f_orders@1.srd"), ofMaster);
    EXPECT_EQ(library.Read("f_orders@2.srd"), ofDetail);

    bench.AnswerDialog(LibraryDialog::save, [&](Window) { bench.Type("f_copy\n"); });
    bench.Choose(CommandId::FormSaveAs);
    EXPECT_NE(library.Read("f_copy.srw").find("string Title = \"f_copy\""), std::string::npos);
    bench.Click({ 150, 173 }); // a field
    bench.Key(VK_DELETE);
    Save();
    // The copy has Gridsheets of its own. A field deleted there makes its entry shorter, and
    // nothing that belongs to f_orders may change.
    EXPECT_LT(library.Read("f_copy@1.srd").size(), ofMaster.size());
    EXPECT_EQ(library.Read("f_orders.srw"), form);
    EXPECT_EQ(library.Read("f_orders@1.srd"), ofMaster);
    EXPECT_EQ(library.Read("f_orders@2.srd"), ofDetail);

    // An heir runs at once. What it changes is its own.
    int rowsSeen = 0;
    bench.AnswerDialog(runningWindow, [&](Window running) {
        auto const grids = GridsIn(running);
        ASSERT_EQ(grids.size(), 2u);
        auto const select = "SELECT group_concat(id, ' ') FROM orders WHERE customer = ";
        for (int row = 1; row <= 4; ++row, ++rowsSeen) {
            std::string details;
            for (int i = 1; i <= gsRowCount(grids[1]); ++i)
                details += (i > 1 ? " " : "") + gsGetItemText(grids[1], i, 1).value_or("-");
            // The ids of the details are joined with spaces, as group_concat does it, and compared
            // with what the database has for the customer in that row. Alt+N then goes to the next
            // one.
            EXPECT_EQ(details, database.Ask(select + gsGetItemText(grids[0], row, 1).value_or("")));
            bench.Key('N', Bench::alt);
        }
        while (gsRowCount(grids[0]) > 0)
            bench.Key('D', Bench::alt);
        // With the last master gone there must be no details left. The answer No below throws the
        // deletions away, so the database stays as it was.
        EXPECT_EQ(gsRowCount(grids[1]), 0);
        bench.AnswerMessage(unsavedRows, IDNO);
        bench.Key(VK_ESCAPE);
    });
    // A form that inherits is run as part of opening it, so the answer for the running window had
    // to be queued before this call.
    Show({ .entry = "f_orders", .library = library.path, .action = PainterOpenRequest::inheritForm });
    EXPECT_EQ(rowsSeen, 4);
    Save("f_heir");
    EXPECT_NE(library.Read("f_heir.srw").find("string Title = \"f_heir\""), std::string::npos);
    EXPECT_EQ(library.Read("f_orders.srw"), form);
}

// Whoever chooses what to see leaves out numbers that only join.
TEST_F(FormPainterTest, IsJoinedByAColumnThatNobodyChose)
{
    std::vector const some { 0, 2 }; // the number, and a town or a day
    bench.AnswerDialog(relation, [&](Window) { bench.Key(VK_RETURN); });
    Create(oneToMany, { customers, orders }, some);
    Save("f_customers");
    bench.AnswerDialog(runningWindow, [&](Window running) {
        bench.Key('N', Bench::alt);
        // The second customer is the current one, and its two orders are found although their
        // column customer was not chosen.
        EXPECT_EQ(gsRowCount(GridsIn(running)[1]), 2);
        Work(bench, "{alt T}77{tab}3/1/2002{alt S}{escape}");
    });
    bench.Choose(CommandId::FormRun);
    // The new order was typed without a customer, as the form does not show that column. The 2 has
    // to come from the current master. The date 3/1/2002 is read with the month first.
    EXPECT_EQ(database.Ask("SELECT customer, day FROM orders WHERE id = 77"), "2|2002-03-01");

    bench.AnswerDialog(relation, [&](Window) { bench.Key(VK_RETURN); });
    Create(manyToOne, { orders, customers }, some);
    Save("f_orders");
    bench.AnswerDialog(runningWindow, [&](Window running) {
        bench.Key('N', Bench::alt);
        // The other way round: each order now leads to its one customer. The second order belongs
        // to customer 4, though its own column customer is not shown.
        EXPECT_EQ(gsGetItemText(GridsIn(running)[1], 1, 1), "4");
        bench.Key(VK_ESCAPE);
    });
    bench.Choose(CommandId::FormRun);
}

// The master's SELECT cannot be read any more, but the columns that join both are still there.
TEST_F(FormPainterTest, StaysJoinedWhenAColumnIsRenamed)
{
    bench.AnswerDialog(relation, [&](Window) { bench.Key(VK_RETURN); });
    Create(oneToMany, { customers, orders });
    Save("f_orders");
    auto const form = library.Read("f_orders.srw");
    // Changed behind the painter's back. The master still asks for city, which the database no
    // longer knows.
    EXPECT_TRUE(database.Open()->Run("ALTER TABLE customer RENAME city TO town"));
    EXPECT_EQ(Join(ofDetail, "SELECT *, 1 AS one FROM orders"), "id -> customer");
    Save();
    EXPECT_NE(library.Read("f_orders@2.srd").find("1 AS one"), std::string::npos);
    EXPECT_NE(
        library.Read("f_orders@2.srd").find("string LinkColumns[] = {\"customer\"}"), std::string::npos);
    // The details have one more column but are joined as before, so the text of the form must not
    // change at all.
    EXPECT_EQ(library.Read("f_orders.srw"), form);
}

TEST_F(FormPainterTest, StaysJoinedByTheSameColumnsWhateverTheirNames)
{
    bench.AnswerDialog(relation, [&](Window) { bench.Key(VK_RETURN); });
    Create(oneToMany, { customers, orders });
    Save("f_orders");
    auto const form = library.Read("f_orders.srw");
    bench.AnswerMessage(TextId::FieldsWillGo, IDOK);
    EXPECT_EQ(Join(ofMaster, "SELECT id, name FROM customer"), "id -> customer");
    // Taken back, the new SELECT leaves nothing behind: the stored form is the same as before,
    // with its relation.
    for (int step = 0; step < 2; ++step)
        bench.Key('Z', Bench::control);
    Save();
    EXPECT_EQ(library.Read("f_orders.srw"), form);

    bench.AnswerMessage(TextId::FieldsWillGo, IDOK);
    // The names are swapped on purpose: id is now the code of a country, and the number of the
    // customer is called number. The relation has to follow the column p.id and not the word id.
    EXPECT_EQ(Join(ofMaster,
                  "SELECT c.code AS id, p.id AS number FROM customer p JOIN country c ON c.code = country"),
        "number -> customer");
    Save();
}

// Taken for an argument, what joins them to their master would hide some of them.
TEST_F(FormPainterTest, DetailsGetNoArgumentsFromTheirMaster)
{
    bench.AnswerDialog(relation, [&](Window) { bench.Key(VK_RETURN); });
    Create(oneToMany, { customers, orders });
    // In all four cases the relation stays "id -> customer", whatever the condition calls its
    // argument. With :first no row is expected, with the conditions on customer one.
    for (auto const& [condition, rows] : { std::pair("id > :first", 0), { "customer = :customer", 1 },
             { "customer = ?", 1 }, { "customer IN (SELECT id FROM customer WHERE id = :customer)", 1 } }) {
        EXPECT_EQ(Join(ofDetail, std::string("SELECT * FROM orders WHERE ") + condition), "id -> customer");
        bench.AnswerDialog(runningWindow, [&](Window running) {
            // With at(), a missing second grid ends the test with an exception instead of reading
            // past the end.
            EXPECT_EQ(gsRowCount(GridsIn(running).at(1)), rows) << condition;
            bench.Key(VK_ESCAPE);
        });
        bench.Choose(CommandId::FormRun);
    }
    bench.AnswerMessage(TextId::SaveChanges, IDNO);
}

TEST_F(FormPainterTest, CommandsMeanWhatIsSelected)
{
    bench.AnswerDialog(relation, [&](Window) { bench.Key(VK_RETURN); });
    Create(oneToMany, { customers, orders });
    Point const ofMasterField { 150, 173 }, ofDetailField { 150, 440 };
    // Opens the SELECT of whatever is selected and gives it from FROM on, which shows whether
    // master or details were meant. Escape leaves it unchanged.
    auto const edited = [&] {
        std::string select;
        bench.AnswerDialog(DatabaseDialog::text, [&](Window dialog) {
            select = GetDlgItemText(dialog, DatabaseDialog::edit);
            bench.Key(VK_ESCAPE);
        });
        bench.Choose(CommandId::FormEditDataSource);
        return select.substr(select.find("FROM"));
    };
    // A right click selects the field and opens a menu, which is closed here without choosing
    // anything.
    bench.AnswerMenu(0);
    bench.RightClick(ofDetailField);
    EXPECT_EQ(edited(), "FROM \"orders\"");
    bench.Click(ofMasterField);
    EXPECT_EQ(edited(), "FROM \"customer\"");

    std::string joined; // once a host has given it another SELECT
    bench.AnswerDialog(relation, [&](Window dialog) {
        joined = GetWindowText(GetDlgItem(dialog, 4221));
        bench.Key(VK_ESCAPE);
    });
    bench.AnswerMessage(TextId::FieldsWillGo, IDOK);
    // The last click was on a field of the master, so the SELECT that the host sends takes the
    // place of the master's.
    SendMessage(bench.mainWindow.GetPainterInFront()->GetPainterWindow(), PainterMessage::AttachedData, {},
        "SELECT id AS number FROM customer");
    bench.Run();
    EXPECT_EQ(joined, "(None)");
    Save("f_orders");
}

TEST_F(FormPainterTest, TheTabKeyFollowsTheNumbersOfFields)
{
    Create(freeForm, { customers });
    bench.Choose(CommandId::TabOrder);
    bench.Click(OfFirstButton() + Point { 100, 51 });
    bench.Type("5");
    bench.Choose(CommandId::TabOrder);
    Save("f_one");
    auto const text = library.Read("f_one@1.srd");
    // The typed 5 puts name in front of the other fields. On leaving the tab numbers it is stored
    // as 10, so the numbers are given out anew and not kept as typed. The 13 characters are the
    // length of "TabOrder = 10".
    EXPECT_EQ(text.substr(text.find("TabOrder", text.rfind("type name from")), 13), "TabOrder = 10");
}

TEST_F(FormPainterTest, ButtonsCallFunctions)
{
    library.Write("w_style.srw",
        "global type w_style from w_kvstyle_freeform\nend type\n"
        "public subroutine say_it (string text, long number);MessageBox(text, number)\nend subroutine\n");
    Show({ .entry = "w_style", .library = library.path, .action = PainterOpenRequest::inheritForm });
    Save("f_orders");
    Point const button = OfFirstButton();
    EXPECT_EQ(Act(button, "").find("on clicked"), std::string::npos);
    EXPECT_EQ(chosen, "Search") << "as the style has it";
    auto const expect = [&](std::string const& source, std::string const& call) {
        // The call has to be all that stands in the event, so nothing of the action chosen before
        // may remain.
        EXPECT_NE(source.find("on clicked;" + call + "\r\nend on"), std::string::npos) << source;
    };
    expect(Act(button, "Close"), "Close( parent )");
    // The typed text holds both parameters, parted by a tab, and ends with Enter. Quotation marks
    // within a string are written as ~" in the script.
    expect(Act(button, "Say_It", "He said \"no\"\t12\n"), "say_it( \"He said ~\"no~\"\", 12 )");
    // The first parameter is passed over with Tab. It must still be there from the last time, so
    // only 12 becomes 13.
    expect(Act(button, "Say_It", "\t13\n"), "say_it( \"He said ~\"no~\"\", 13 )");
    EXPECT_EQ(chosen, "Say_It");
    // Choosing an action can be undone as a whole: back to 12 with Ctrl+Z, and on to 13 again with
    // Ctrl+Y.
    for (auto const& [key, number] : { std::pair('Z', "12"), std::pair('Y', "13") }) {
        bench.Key(key, Bench::control);
        Save();
        expect(library.Read("f_orders.srw"), std::string("say_it( \"He said ~\"no~\"\", ") + number + " )");
    }
}

// Fields go into a Gridsheet. A Gridsheet gives a control that shows it, and takes no part in the form.
TEST_F(FormPainterTest, PartsAreCopied)
{
    Create(freeForm, { articles });
    Save("f_goods");
    // The same fields can be reached by two windows: the surface on which the form is drawn, and
    // the Gridsheet control in it. A change made through one has to show in the other.
    Window const surface = FindWindowOfClass(frame, "kvwssurface90"),
                 control = FindWindowOfClass(surface, gridClass);
    EXPECT_FALSE(gsModify(surface, "name.width='400'"));
    EXPECT_EQ(gsDescribe(control, "name.width"), "400");
    EXPECT_FALSE(gsModify(control, "name.x='400' name.y='300'"));
    EXPECT_EQ(gsDescribe(surface, "name.x"), "400");
    bench.Click(ClientToScreen(surface, { 110, 80 }));
    bench.Key('C', Bench::control);
    bench.AnswerDialog(6103, [](Window dialog) {
        // The name price is in use, so the dialog has to stay open after OK. The message about it
        // is answered by the line below that expects DuplicateName.
        bool const isTaken = [&] {
            SetDlgItemText(dialog, 7275, "price");
            SendMessage(dialog, WM_COMMAND, IDOK);
            return IsWindow(dialog);
        }();
        EXPECT_TRUE(isTaken);
        SetDlgItemText(dialog, 7275, "second");
        SendMessage(dialog, WM_COMMAND, IDOK);
    });
    bench.AnswerMessage(TextId::DuplicateName, IDOK);
    bench.Key('V', Bench::control);
    EXPECT_EQ(gsDescribe(surface, "second.x"), "400");

    bench.Click({ 400, 450 }); // the Gridsheet
    bench.Key('C', Bench::control);
    bench.Key('V', Bench::control);
    Save("");
    // Counts the controls that show f_goods@1, up to two: 0 for none, 1 for one, 2 for two or
    // more.
    auto const shown = [&](std::string const& form) {
        auto const text = library.Read(form);
        std::string const name = "string DataObject = \"f_goods@1\"";
        auto const first = text.find(name);
        return first == text.npos ? 0 : text.find(name, first + 1) == text.npos ? 1 : 2;
    };
    // Pasted into its own form, the copied control shows the same Gridsheet; no second entry is
    // needed.
    EXPECT_EQ(shown("f_goods.srw"), 2);
    EXPECT_NE(library.Read("f_goods@1.srd").find("second"), std::string::npos);
    Create(freeForm, { countries });
    bench.Key('V', Bench::control);
    Save("f_other");
    EXPECT_EQ(shown("f_other.srw"), 0) << "it has its own";
    // Pasted into another form, the Gridsheet becomes an entry of that form, with the field that
    // was added to it before.
    EXPECT_NE(library.Read("f_other@2.srd").find("second"), std::string::npos);
    Window const other = frame;
    // Emptied so that Show does not close the other form. It has to be closed by hand at the end,
    // as the fixture looks after one frame alone.
    frame = {};
    Show({ .entry = "f_goods", .library = library.path });
    EXPECT_TRUE(IsWindow(frame) && IsWindow(other)) << "both are open";
    SendMessage(other, WM_CLOSE);
}

// The painter of windows only shows the Gridsheets of a form. They go with it all the same.
TEST_F(FormPainterTest, GridsheetsFollowTheirFormToAnotherName)
{
    bench.AnswerDialog(relation, [&](Window) { bench.Key(VK_RETURN); });
    Create(oneToMany, { customers, orders });
    Save("f_orders");
    auto const form = library.Read("f_orders.srw"), ofMaster = library.Read("f_orders@1.srd");
    auto const renamed = [](std::string text, std::string const& name) {
        // Replaces until the former name is found no more. The new name must not contain it, or
        // this would not end.
        for (std::string const former = "f_orders"; text.find(former) != text.npos;)
            text.replace(text.find(former), former.size(), name);
        return text;
    };
    Close();
    PainterOpenRequest const request { .entry = "f_orders", .library = library.path };
    frame = KVWS_Create(0, PainterKind::Window, 0, &request, bench.environment);
    bench.Run();
    auto const saveAs = [&](std::string const& name) {
        bench.AnswerDialog(LibraryDialog::save, [&](Window) { bench.Type(name + "\n"); });
        bench.Choose(CommandId::FileSaveAs);
    };
    saveAs("w_copy");
    EXPECT_NE(library.Read("w_copy.srw").find("\"w_copy@2\""), std::string::npos);
    EXPECT_EQ(library.Read("w_copy.srw").find("f_orders@"), std::string::npos);
    // Apart from the name, the copy is the same text to the last character.
    EXPECT_EQ(library.Read("w_copy@1.srd"), renamed(ofMaster, "w_copy"));
    EXPECT_NE(library.Read("w_copy@2.srd"), "(missing)");
    EXPECT_EQ(library.Read("f_orders@1.srd"), ofMaster);
    bench.AnswerMessage(LibraryDialog::replace, IDYES);
    // Saved back over the form it came from, everything must be as at the beginning. So the way
    // there and back loses nothing.
    saveAs("f_orders");
    EXPECT_EQ(library.Read("f_orders.srw"), form);
    EXPECT_EQ(library.Read("f_orders@1.srd"), ofMaster);
    Show(request);
    EXPECT_TRUE(IsWindow(frame));
}

// What happens to the form later has nothing to do with them.
TEST_F(FormPainterTest, WindowsGetCopiesOfItsGridsheets)
{
    Create(freeForm, { articles });
    Save("f_goods");
    bench.Click({ 400, 450 }); // the Gridsheet
    bench.Key('C', Bench::control);
    // The form stays open beside the new window, as frame no longer names it.
    Window const form = std::exchange(frame, {});
    bench.Choose(CommandId::ShellNew);
    frame = Window(SendMessage(bench.environment.mdiClient, WM_MDIGETACTIVE));
    bench.Key('V', Bench::control);
    bench.Key('V', Bench::control);
    Save("w_goods");
    auto const window = library.Read("w_goods.srw"), gridsheet = library.Read("w_goods@1.srd");
    EXPECT_EQ(window.find("f_goods"), std::string::npos) << window;
    EXPECT_EQ(gridsheet.find("f_goods"), std::string::npos) << gridsheet;
    // Sizes can be compared because f_goods and w_goods are equally long; the copy differs in the
    // name and not in its length.
    EXPECT_EQ(gridsheet.size(), library.Read("f_goods@1.srd").size());

    auto const width = gsDescribe(FindWindowOfClass(frame, gridClass), "name.width");
    EXPECT_EQ(width, gsDescribe(FindWindowOfClass(form, "kvwssurface90"), "name.width"));
    SendMessage(bench.environment.mdiClient, WM_MDIACTIVATE, form);
    EXPECT_FALSE(gsModify(FindWindowOfClass(form, "kvwssurface90"), "name.width='400'"));
    Save();
    EXPECT_NE(library.Read("f_goods@1.srd").find("Width = 400"), std::string::npos);
    SendMessage(bench.environment.mdiClient, WM_MDIACTIVATE, frame);
    // The form has been changed to 400 and saved by now. The copy in the window keeps the width it
    // had.
    EXPECT_EQ(gsDescribe(FindWindowOfClass(frame, gridClass), "name.width"), width);
    // Gives the window something to save. Its Gridsheet was not touched, so that entry must come
    // out the same.
    MoveButton();
    Save();
    EXPECT_EQ(library.Read("w_goods@1.srd"), gridsheet);
    SendMessage(form, WM_CLOSE);
}

// Its style knows them by their names.
TEST_F(FormPainterTest, NothingElseTakesThePlaceOfItsGridsheets)
{
    library.Write("w_a.srw",
        "global type w_a from window\nend type\ntype gs_freeform from gridsheet within w_a\n"
        "integer Width = 1000\ninteger Height = 1000\nend type\n"
        "type ov_lake from oval within w_a\nend type\n");
    PainterOpenRequest const request { .entry = "w_a", .library = library.path };
    frame = KVWS_Create(0, PainterKind::Window, 0, &request, bench.environment);
    bench.Run();
    bench.Choose(CommandId::EditSelectAll);
    bench.Key('C', Bench::control);
    Create(grid, { countries });
    bench.Key('V', Bench::control);
    Save("f_grid");
    auto const form = library.Read("f_grid.srw");
    // The control pasted from the window is renamed to gs_1 and does not become the grid that the
    // style looks for under its own name.
    EXPECT_NE(form.find("type gs_1 from gridsheet within f_grid"), std::string::npos) << form;
    EXPECT_NE(library.Read("f_grid@1.srd").find("ov_lake"), std::string::npos)
        << "behind them, nobody sees it";
}

TEST_F(FormPainterTest, WhatIsCutFromTheDetailsComesBackToThem)
{
    bench.AnswerDialog(relation, [&](Window) { bench.Key(VK_RETURN); });
    Create(oneToMany, { customers, orders });
    SelectOnly(Record(), Painted("delivery"));
    bench.Key('X', Bench::control);
    bench.Key('V', Bench::control);
    Save("f_orders");
    // The column was cut from the details and nothing else was clicked in between, so it must
    // return to @2 and must not land in the master, @1.
    EXPECT_EQ(library.Read("f_orders@1.srd").find("delivery"), std::string::npos);
    EXPECT_NE(library.Read("f_orders@2.srd").find("type delivery from"), std::string::npos);
}

TEST_F(FormPainterTest, APreviewForgetsWhatIsMended)
{
    Create(freeForm, { countries });
    auto& name = Painted("name");
    // First the field wants a list that does not exist, then it is an ordinary one. The second run
    // must not repeat the warning of the first.
    for (std::string const style : { "DropDownGS!", "Edit!" }) { // its list is missing
        name.SetPropertyText(Property::EditStyle, style);
        name.SetPropertyText(Property::DataObject, "d_gone");
        bench.AnswerDialog(runningWindow, [&](Window) { bench.Key(VK_ESCAPE); });
        bench.Choose(CommandId::FormRun);
        auto const& told = bench.mainWindow.GetStatusLine().GetPanes().front().text;
        // Checks both ways at once: the warning has to be there with the first style and must be
        // gone with the second.
        EXPECT_EQ(told == "1 warning", style == "DropDownGS!") << told;
    }
    bench.AnswerMessage(TextId::SaveChanges, IDNO);
}

TEST_F(FormPainterTest, LostRowsAreToldOfWithoutAnInnerName)
{
    Create(freeForm, { countries });
    bench.AnswerDialog(runningWindow, [&](Window) {
        bench.Type("xy\t");
        // The program is told to end while a changed row has not been saved. Such rows are kept,
        // and they are reported further below.
        PostQuitMessage(0);
    });
    bench.Choose(CommandId::FormRun);
    Message quit;
    // The request to quit must still be waiting after the running form has ended, so that the loop
    // outside hears of it too.
    ASSERT_TRUE(PeekMessage(quit, {}, WM_QUIT, WM_QUIT));
    bench.AnswerMessage(lostRowsText, IDOK);
    TellOfKeptWork(bench.environment);
    ASSERT_FALSE(bench.shown.empty());
    // The form was not saved and has no name. The user is shown "(Untitled)" instead of whatever
    // it is called internally.
    EXPECT_TRUE(bench.shown.back().text.ends_with("\n\n(Untitled)\n")) << bench.shown.back().text;
    bench.AnswerMessage(TextId::SaveChanges, IDNO);
}

TEST_F(FormPainterTest, AGroupBoxStaysAroundItsFieldsOnAnotherForm)
{
    auto const gap = [&] {
        auto const cornerOf = [&](ControlObject const& object) {
            // Places are relative to the parent, and box and field may have different ones. The
            // origin of the parent is added to bring both to the same measure.
            return OriginOf(Record(), *object.parent) + PlaceOf(object).TopLeft();
        };
        return cornerOf(Painted("code")) - cornerOf(Painted("gb_1"));
    };
    Create(freeForm, { countries });
    bench.Choose(CommandId::ToolGroupBox);
    bench.Click(ClientToScreen(Record().surfaceWindow, { 40, 30 }));
    Point const before = gap();
    // The box is still selected after it was placed, so this adds the field to it and both are
    // copied together.
    SelectionChange(Record()).Add(Painted("code"));
    bench.Key('C', Bench::control);
    bench.AnswerMessage(TextId::SaveChanges, IDNO);
    bench.AnswerDialog(relation, [&](Window) { bench.Key(VK_RETURN); });
    Create(oneToMany, { customers, orders });
    bench.Key('V', Bench::control);
    EXPECT_EQ(gap(), before);
    bench.AnswerMessage(TextId::SaveChanges, IDNO);
}

// In the painter of windows a form's control may get another Gridsheet, or none.
TEST_F(FormPainterTest, WhatAControlShowedBeforeStays)
{
    Create(freeForm, { articles });
    Save("f_goods");
    Close();
    auto const first = library.Read("f_goods@1.srd"), form = library.Read("f_goods.srw");
    library.Write("d_other.srd", "global type d_other from gridsheetobject\nend type\n");
    // The control gets another Gridsheet the first time and none the second. Either way the form
    // needs one of its own again when it is saved.
    for (std::string const shown : { "d_other", "" }) {
        auto text = form;
        std::string const name = "f_goods@1";
        text.replace(text.find(name), name.size(), shown);
        EXPECT_TRUE(vmLibWriteEntry(*vmOpenLibrary(library.path, LibraryAccess::Write), "f_goods.srw", text));
        Show({ .entry = "f_goods", .library = library.path });
        MoveButton();
        Save();
        EXPECT_EQ(library.Read("f_goods@1.srd"), first);
        EXPECT_EQ(library.Read("f_goods.srw").find(name), std::string::npos);
        // The new Gridsheet gets a number that is free. Under @1 the old one still lies,
        // unchanged, in case somebody wants it.
        EXPECT_NE(library.Read("f_goods.srw").find("f_goods@"), std::string::npos);
    }
}

TEST_F(FormPainterTest, AGridEndsAtTheEdgeOfItsWindow)
{
    Create(grid, { articles });
    Save("f_goods");
    auto const form = library.Read("f_goods.srw");
    auto text = form;
    auto const width = text.find("integer Width = ");
    ASSERT_NE(width, text.npos) << text;
    // Replaces the rest of that line and keeps its end. Opening has to set the width right again,
    // so that the saved text is the original once more.
    text.replace(width, text.find("\r\n", width) - width, "integer Width = 1800");
    EXPECT_TRUE(vmLibWriteEntry(*vmOpenLibrary(library.path, LibraryAccess::Write), "f_goods.srw", text));
    Show({ .entry = "f_goods", .library = library.path });
    MoveButton();
    Save();
    EXPECT_EQ(library.Read("f_goods.srw"), form);
}

TEST_F(FormPainterTest, OffersComputedFieldsWhereTheyCanLie)
{
    struct {
        decltype(grid) style;
        std::vector<int> tables;
        // Whether the tool for computed fields can be chosen. In a grid it is disabled; the tools
        // for columns and buttons work in all three forms.
        bool isOffered;
    } const cases[] = { { freeForm, { articles }, true }, { grid, { articles }, false },
        { oneToMany, { customers, orders }, true } };
    for (auto const& [style, tables, isOffered] : cases) {
        if (tables.size() > 1)
            bench.AnswerDialog(relation, [&](Window) { bench.Key(VK_RETURN); });
        Create(style, tables);
        for (auto const& [tool, isFree] : { std::pair(CommandId::ToolComputedField, isOffered),
                 { CommandId::ToolColumn, true }, { CommandId::ToolCommandButton, true } })
            EXPECT_EQ(sysGetButtonState(bench.environment, frame, tool),
                isFree ? ButtonState::normal : ButtonState::disabled)
                << style << " " << tool;
        // Answered and closed within the loop, so that each answer is used up by the form it was
        // meant for.
        bench.AnswerMessage(TextId::SaveChanges, IDNO);
        Close();
    }
}

TEST_F(FormPainterTest, AColumnIsAddedToTheSelect)
{
    Create(freeForm, { articles });
    bench.AnswerDialog(DatabaseDialog::text, [&](Window dialog) {
        auto const before = GetDlgItemText(dialog, DatabaseDialog::edit);
        Window const columns = GetDlgItem(dialog, DatabaseDialog::secondList);
        bench.DoubleClick(GetWindowRect(columns).TopLeft() + Point { 10, 5 });
        auto const added = ", " + ListBox(columns).TextOf(0);
        auto expected = before;
        // The column goes behind the last one, before the blanks and line ends that precede FROM.
        // In "SELECT a\r\nFROM t" FROM stands at 10 and the last other character at 7, so the text
        // goes in at 8.
        expected.insert(before.find_last_not_of(" \r\n", before.find("FROM") - 1) + 1, added);
        EXPECT_EQ(GetDlgItemText(dialog, DatabaseDialog::edit), expected);
        bench.Key(VK_ESCAPE);
    });
    bench.Choose(CommandId::FormEditSelect);
    bench.AnswerMessage(TextId::SaveChanges, IDNO);
    Close();
}

TEST_F(FormPainterTest, ASelectThatWouldCostFieldsCanBeTypedOn)
{
    Create(freeForm, { articles });
    std::string const typed = "SELECT name FROM article";
    bench.AnswerDialog(DatabaseDialog::text, [&](Window dialog) {
        SetDlgItemText(dialog, DatabaseDialog::edit, typed);
        bench.Click(GetDlgItem(dialog, IDOK));
    });
    // Cancel means that the fields shall stay, and it leads back to the text instead of ending the
    // command. The next answer finds what was typed.
    bench.AnswerMessage(TextId::FieldsWillGo, IDCANCEL);
    std::string offered;
    bench.AnswerDialog(DatabaseDialog::text, [&](Window dialog) {
        offered = GetDlgItemText(dialog, DatabaseDialog::edit);
        bench.Key(VK_ESCAPE);
    });
    bench.Choose(CommandId::FormEditSelect);
    EXPECT_EQ(offered, typed);
    bench.AnswerMessage(TextId::SaveChanges, IDNO);
    Close();
}

TEST_F(FormPainterTest, WhatIsWrongWithTheSelectShowsUntilItIsChanged)
{
    Create(freeForm, { articles });
    bench.AnswerDialog(DatabaseDialog::text, [&](Window dialog) {
        SetDlgItemText(dialog, DatabaseDialog::edit, "SELECT nam FROM country");
        bench.Click(GetDlgItem(dialog, IDOK));
        // The database refuses the SELECT, so the dialog stays open and says why. Typing one more
        // letter must clear that line, as it no longer speaks of the text that is there.
        EXPECT_EQ(GetDlgItemText(dialog, DatabaseDialog::refusal), "no such column: nam");
        bench.Type("e");
        EXPECT_EQ(GetDlgItemText(dialog, DatabaseDialog::refusal), "");
        bench.Key(VK_ESCAPE);
    });
    bench.Choose(CommandId::FormEditSelect);
    bench.AnswerMessage(TextId::SaveChanges, IDNO);
    Close();
}

TEST_F(FormPainterTest, AGridsheetThatWasNeverSavedStaysInItsForm)
{
    Create(freeForm, { articles });
    bench.Click({ 400, 450 }); // the Gridsheet
    bench.Key('C', Bench::control);
    bench.Key('V', Bench::control);
    // The first form stays open and unsaved. Its control is on the clipboard, but the Gridsheet it
    // shows is in no library yet.
    Window const form = std::exchange(frame, {});
    Create(freeForm, { countries });
    bench.AnswerMessage(TextId::PastedFormIsNotSaved, IDOK);
    bench.Key('V', Bench::control);
    EXPECT_TRUE(bench.shown.back().text.starts_with("gridsheet belongs to a form that has never been saved"));
    Save("f_other");
    auto const text = library.Read("f_other.srw");
    // The first place of the word is also the last, so nothing was pasted beside the form's own
    // Gridsheet.
    EXPECT_EQ(text.find("DataObject"), text.rfind("DataObject")) << "it shows its own alone";
    bench.AnswerMessage(TextId::SaveChanges, IDNO);
    SendMessage(form, WM_CLOSE);
}

// The colour that the create event gives would hide the new one.
TEST_F(FormPainterTest, AHostAsksBeforeLinesOfAGridsheetGo)
{
    Create(freeForm, { articles });
    Save("f_goods");
    auto text = library.Read("f_goods@1.srd");
    std::string const event = "on f_goods@1.create\r\n";
    // A line typed by hand into the event, which the painter would not write by itself. Saving a
    // changed Gridsheet would lose it.
    text.insert(text.find(event) + event.size(), "this.BackColor=255 // by hand\r\n");
    EXPECT_TRUE(vmLibWriteEntry(*vmOpenLibrary(library.path, LibraryAccess::Write), "f_goods@1.srd", text));
    Show({ .entry = "f_goods", .library = library.path });
    auto& record = Record();
    PF_FormGSSetColor(record, *FindByRole(record, GridsheetRole::freeForm), 65280);
    bench.AnswerMessage(TextId::LinesWillGo, IDNO);
    // Answered with No, saving reports failure and leaves the entry as it is. Only after Yes is it
    // written anew, without that line.
    EXPECT_FALSE(PF_FormGSSave(record));
    EXPECT_EQ(library.Read("f_goods@1.srd"), text);
    bench.AnswerMessage(TextId::LinesWillGo, IDYES);
    EXPECT_TRUE(PF_FormGSSave(record));
    EXPECT_EQ(library.Read("f_goods@1.srd").find("by hand"), std::string::npos);
    Save(); // nobody asks about them again
}

// Whoever changes the form only has nothing to do with it.
TEST_F(FormPainterTest, WhatSomebodyElseHasDoneToAGridsheetStays)
{
    Create(freeForm, { articles });
    Save("f_goods");
    auto text = library.Read("f_goods@1.srd");
    std::string const event = "on f_goods@1.create\r\n";
    text.insert(text.find(event) + event.size(), "// by somebody else\r\n");
    // Written while the form is open in the painter, as if from another place.
    EXPECT_TRUE(vmLibWriteEntry(*vmOpenLibrary(library.path, LibraryAccess::Write), "f_goods@1.srd", text));
    auto& record = Record();
    record.mainObject->SetPropertyText(Property::Title, "Goods");
    Save();
    EXPECT_NE(library.Read("f_goods.srw").find("\"Goods\""), std::string::npos);
    // Only the title was changed in the painter, so only the form is written. Writing the
    // Gridsheet along with it would wipe out the line of the other person.
    EXPECT_EQ(library.Read("f_goods@1.srd"), text);

    PF_FormGSSetColor(record, *FindByRole(record, GridsheetRole::freeForm), 65280);
    // Now the Gridsheet was changed here as well, and the stored one is newer than the one that
    // was read. The user is asked, and No keeps the stored one.
    bench.AnswerMessage(LibraryDialog::replaceNewer, IDNO);
    Save();
    EXPECT_EQ(library.Read("f_goods@1.srd"), text);
    bench.AnswerMessage(TextId::SaveChanges, IDNO); // when it is closed
}

TEST_F(FormPainterTest, DeletesNothingThatIsOpen)
{
    bench.AnswerDialog(relation, [&](Window) { bench.Key(VK_RETURN); });
    Create(oneToMany, { customers, orders });
    Save("f_orders");
    auto const remove = [&](TextId message, int answer) {
        bench.AnswerDialog(LibraryDialog::open, [&](Window) { bench.Type("f_orders\n"); });
        bench.AnswerMessage(message, answer);
        bench.Choose(CommandId::FormDelete);
        // Read gives "(missing)" for an entry that is not there, so this is true if both the form
        // and its second Gridsheet have gone.
        return library.Read("f_orders.srw") + library.Read("f_orders@2.srd") == "(missing)(missing)";
    };
    EXPECT_FALSE(remove(LibraryDialog::isInUse, IDOK)) << "it is open here";
    EXPECT_EQ(
        bench.shown.back().text, "\"f_orders\" cannot be deleted. Close these painters first: f_orders.");
    bench.AnswerDialog(runningWindow, [&](Window) { bench.Key(VK_ESCAPE); });
    Show({ .entry = "f_orders", .library = library.path, .action = PainterOpenRequest::inheritForm });
    EXPECT_FALSE(remove(LibraryDialog::isInUse, IDOK)) << "the form here descends from it";
    EXPECT_EQ(
        bench.shown.back().text, "\"f_orders\" cannot be deleted. Close these painters first: (Untitled).");
    // For the heir, which has no name yet and is closed by Create.
    bench.AnswerMessage(TextId::SaveChanges, IDNO);
    Create(freeForm, { articles });
    PainterOpenRequest const gridsheet { .entry = "f_orders@2", .library = library.path };
    Window const alone = KVWS_Create(0, PainterKind::Gridsheet, 0, &gridsheet, bench.environment);
    bench.Run();
    // The Gridsheet has just been opened in front. The command to delete a form has to go to the
    // form painter again.
    sysBringToFront(bench.environment, frame);
    EXPECT_FALSE(remove(LibraryDialog::isInUse, IDOK)) << "its Gridsheet is open by itself";
    SendMessage(alone, WM_CLOSE);
    EXPECT_FALSE(remove(LibraryDialog::deleteObject, IDNO));

    // What belongs to a form goes with it, also when another one takes its place.
    bench.AnswerMessage(LibraryDialog::replace, IDYES);
    Save("f_orders");
    // The new form of this name has one Gridsheet. The second one of the former form belongs to
    // nobody now and must go too.
    EXPECT_EQ(library.Read("f_orders@2.srd"), "(missing)");
    Create(freeForm, { articles });
    EXPECT_TRUE(remove(LibraryDialog::deleteObject, IDYES));
    EXPECT_EQ(library.Read("f_orders@1.srd"), "(missing)");
    bench.AnswerMessage(TextId::SaveChanges, IDNO);
    Close();
}

TEST_F(FormPainterTest, NothingGoesBehindItsGridsheets)
{
    for (auto const style : { freeForm, grid }) {
        Create(style, { articles });
        auto const place = [&](int tool, Point at) {
            bench.Choose(tool);
            bench.Click(at);
            // Looks a little inside the place that was clicked, and so gives the window of the
            // control just put there.
            return WindowFromPoint({ at.x + 20, at.y + 15 });
        };
        Window const below = place(CommandId::ToolCommandButton, { 400, 450 }),
                     above = place(CommandId::ToolCommandButton, { 420, 460 });
        bench.Choose(CommandId::SendToBack);
        // The two buttons overlap. Sent to the back, the second one lies behind the first but
        // still in front of the Gridsheet, as the next line shows at a point that it has to
        // itself.
        EXPECT_EQ(WindowFromPoint({ 425, 465 }), below);
        EXPECT_EQ(WindowFromPoint({ 485, 475 }), above) << style; // where the other one does not lie

        // Twenty pixels in a row, from 375 to 394. The left edge of the group box placed at 390
        // runs through them, so they change if it is drawn and stay the same if the Gridsheet
        // hides it.
        auto const leftOfThem = [&] {
            std::vector<Colour> pixels;
            for (int x = 375; x < 395; ++x)
                pixels.push_back(bench.Pixel({ x, 500 }));
            return pixels;
        };
        auto const before = leftOfThem();
        place(CommandId::ToolGroupBox, { 390, 440 });
        EXPECT_NE(leftOfThem(), before) << style;
        bench.AnswerMessage(TextId::SaveChanges, IDNO);
    }
}

TEST_F(FormPainterTest, ABandTakesTheFieldsThatItTouches)
{
    Create(freeForm, { countries });
    Window const surface = Record().surfaceWindow;
    auto const at = [&](int x, int y) { return ClientToScreen(surface, { x, y }); };
    bench.Drag(at(400, 200), at(60, 40)); // over the fields, beside their headings
    bench.Key(VK_DELETE);
    // Drawn from the lower right to the upper left, the band touches the two fields but not their
    // headings, which are left over.
    EXPECT_EQ(gsDescribe(surface, "gridsheet.objects"), "code_t\tname_t");
    bench.AnswerMessage(TextId::SaveChanges, IDNO);
}

TEST_F(FormPainterTest, AGroupBoxLeavesTheFieldsInItToTheMouse)
{
    Create(freeForm, { countries });
    auto const& code = Painted("code");
    // Within its parent first, then moved by the parent's origin, as the clicks below are measured
    // on the surface.
    Rect const field = PlaceOf(code).Offset(OriginOf(Record(), *code.parent));
    auto const hit = [&](Point surface) {
        bench.Click(ClientToScreen(Record().surfaceWindow, surface));
        return Record().selectionList.First()->GetName();
    };
    bench.Choose(CommandId::ToolGroupBox);
    // The box is placed 16 pixels above and to the left of the field and so lies around it. A
    // click into the field selects the field, and one 8 pixels outside it selects the box.
    EXPECT_EQ(hit(field.TopLeft() - Point { 16, 16 }), "gb_1");
    EXPECT_EQ(hit(field.TopLeft() + Point { 8, 8 }), "code");
    EXPECT_EQ(hit(field.TopLeft() - Point { 8, 8 }), "gb_1");
    bench.AnswerMessage(TextId::SaveChanges, IDNO);
}

TEST_F(FormPainterTest, PropertiesGoToTheObjectThatHasThem)
{
    Create(freeForm, { articles });
    bench.Click({ 400, 450 }); // the Gridsheet
    bench.Click({ 925, 121 }); // the first line of the property list, and the second
    bench.Type("Wares\n");
    bench.Click({ 925, 139 });
    bench.Type("1, 2, 3\n");
    Save("f_goods");
    EXPECT_NE(library.Read("f_goods.srw").find("string Title = \"Wares\""), std::string::npos);
    EXPECT_EQ(library.Read("f_goods.srw").find("197121"), std::string::npos);
    // The colour 1, 2, 3 is stored as one number: 1 + 2 * 256 + 3 * 65536 = 197121. It belongs to
    // the Gridsheet, whereas the title belongs to the form.
    EXPECT_NE(library.Read("f_goods@1.srd").find("long BackColor = 197121"), std::string::npos);
}

// What is typed into a running form is a value and nothing else, and it is lost only when the user says so.
TEST_F(FormPainterTest, ChangesAreStoredAsTheyAreTyped)
{
    std::string const name = "O'Neil\"; DROP TABLE article; --";
    auto const names = [&] { return database.Ask("SELECT name FROM article WHERE number <= 110"); };
    Create(freeForm, { articles });
    Save("f_goods");
    bool isOpen = false, sessionGoesOn = false;
    bench.AnswerDialog(runningWindow, [&](Window running) {
        bench.Key(VK_TAB);
        bench.Type(name);
        bench.Key('S', Bench::alt);
        // Quotation marks and the SQL in the name arrive in the database as they were typed, and
        // the table is still there to be asked.
        EXPECT_EQ(names(), name + "\nTouring bicycle");
        bench.Key('N', Bench::alt);
        bench.Click(ClientToScreen(running, { 150, 70 }));
        bench.Type("No bicycle\t");
        bench.AnswerMessage(unsavedRows, IDCANCEL);
        // Cancel keeps both the window and the row. The second name is typed but not yet saved at
        // this point.
        bench.Key(VK_ESCAPE);
        isOpen = IsWindow(running);
        bench.AnswerMessage(unsavedRows, IDCANCEL);
        // The end of the Windows session puts the same question. After Cancel the callback is told
        // that it may not end.
        InputEnd([&](bool mayEnd) { sessionGoesOn = !mayEnd; });
        bench.Advance(200);
        EXPECT_TRUE(sessionGoesOn);
        bench.AnswerMessage(unsavedRows, IDNO);
        bench.Key(VK_ESCAPE);
    });
    bench.Choose(CommandId::FormRun);
    EXPECT_TRUE(isOpen);
    // The second row was given up with No, so its old name is still stored.
    EXPECT_EQ(names(), name + "\nTouring bicycle");
}

TEST_F(FormPainterTest, AsksForTheValuesOfChosenColumns)
{
    Create(grid, { articles });
    Save("f_goods");
    bench.AnswerDialog(criteria, [&](Window dialog) {
        // Chooses the first column of the table, its number. The form then asks for a condition on
        // it each time it runs.
        SendMessage(GetDlgItem(dialog, 7350), LB_SETSEL, true, 0);
        bench.Key(VK_RETURN);
    });
    bench.Choose(CommandId::FormPromptCriteria);
    Save();
    int rows = 0;
    bench.AnswerDialog(runningWindow, [&](Window running) {
        rows = gsRowCount(GridsIn(running).at(0));
        bench.Key(VK_ESCAPE);
    });
    bench.AnswerDialog(criteriaDialog, [&](Window dialog) {
        SendMessage(GetDlgItem(dialog, 1000), CB_SELECTSTRING, -1, ">");
        bench.Type("110\n");
    });
    bench.Choose(CommandId::FormRun);
    // The condition "> 110" is chosen and typed by a user here, and the same one is put to the
    // database directly.
    EXPECT_EQ(std::to_string(rows), database.Ask("SELECT count(*) FROM article WHERE number > 110"));
}

TEST_F(FormPainterTest, OpensWhatIsThereAndFree)
{
    bench.AnswerDialog(relation, [&](Window) { bench.Key(VK_RETURN); });
    Create(oneToMany, { customers, orders });
    Save("f_orders");
    Close();

    PainterOpenRequest const gridsheet { .entry = "f_orders@1", .library = library.path };
    Window const other = KVWS_Create(0, PainterKind::Gridsheet, 0, &gridsheet, bench.environment);
    bench.Run();
    bench.AnswerMessage(TextId::FormIsOpen, IDOK);
    Show({ .entry = "f_orders", .library = library.path });
    // The form is not opened at all while another painter has its first Gridsheet.
    EXPECT_FALSE(IsWindow(frame)) << "another painter changes one of its Gridsheets";
    SendMessage(other, WM_CLOSE);
    bench.Run();

    EXPECT_TRUE(vmLibDeleteEntry(*vmOpenLibrary(library.path, LibraryAccess::Write), "f_orders@2.srd"));
    bench.AnswerMessage(TextId::GridsheetMissing, IDOK);
    Show({ .entry = "f_orders", .library = library.path });
    // A missing Gridsheet is no such hindrance: the user is told, and the form opens without it.
    EXPECT_TRUE(IsWindow(frame));
}

// Whatever somebody does to a form and its fields: undo leads back to the beginning, redo to the end, and
// what is saved opens again as it was.
class RandomForms
    : public FormPainterTest
    , public testing::WithParamInterface<unsigned> { };

TEST_P(RandomForms, AreUndoneRedoneAndSaved)
{
    // Odd numbers take a master with details, even ones a single freeform.
    if (GetParam() % 2) {
        bench.AnswerDialog(relation, [&](Window) { bench.Key(VK_RETURN); });
        Create(oneToMany, { customers, orders });
    } else {
        Create(freeForm, { customers });
    }
    Save("f_orders");
    Show({ .entry = "f_orders", .library = library.path });
    // Saves first and then reads all that belongs to the form. A freeform has no second Gridsheet;
    // Read gives the same word for it each time, so the comparison still holds.
    auto const stored = [&] {
        Save();
        return library.Read("f_orders.srw") + library.Read("f_orders@1.srd") + library.Read("f_orders@2.srd");
    };
    std::mt19937 random(GetParam());
    auto const pick = [&](int count) { return std::uniform_int_distribution(0, count - 1)(random); };
    auto const anyPoint = [&] { return Point { 10 + pick(680), 105 + pick(560) }; };
    constexpr int tools[] = { CommandId::ToolStaticText, CommandId::ToolCommandButton, CommandId::ToolLine };
    auto const beginning = stored();
    for (int step = 0; step < 40; ++step) {
        bench.Advance(1000);
        // One of twelve: 0 takes a tool, 1 to 4 click, 5 and 6 drag, 7 deletes, 8 and 9 duplicate,
        // 10 moves or resizes with an arrow key, 11 undoes or, one time in three, redoes.
        int const what = pick(12);
        if (what == 0)
            bench.Choose(tools[pick(std::size(tools))]);
        else if (what < 5)
            bench.Click(anyPoint(), pick(3) ? Bench::none : Bench::control);
        else if (what < 7)
            bench.Drag(anyPoint(), anyPoint());
        else if (what == 7)
            bench.Key(VK_DELETE);
        else if (what < 10)
            SendMessage(frame, WM_COMMAND, CommandId::EditDuplicate);
        else if (what == 10)
            bench.Key(pick(2) ? VK_RIGHT : VK_DOWN, pick(2) ? Bench::none : Bench::shift);
        else
            bench.Key(pick(3) ? 'Z' : 'Y', Bench::control);
    }
    // The last steps may have been undone, so everything is redone before the end is stored. Sixty
    // is more than the forty steps can leave to redo.
    for (int i = 0; i < 60; ++i)
        bench.Key('Y', Bench::control);
    auto const end = stored();
    EXPECT_NE(end, beginning);
    // More often than there can be anything to take back; what is too much must do no harm. Undo
    // also has to lead back past the saving that stored() has just done.
    for (int i = 0; i < 120; ++i)
        bench.Key('Z', Bench::control);
    EXPECT_EQ(stored(), beginning);
    for (int i = 0; i < 120; ++i)
        bench.Key('Y', Bench::control);
    EXPECT_EQ(stored(), end);
    Show({ .entry = "f_orders", .library = library.path });
    // A form that was just opened has nothing to save, so a button is moved there and back first.
    MoveButton();
    EXPECT_EQ(stored(), end);
}

// The upper end does not count, so it runs with 1 and 2: once with details and once as a freeform.
INSTANTIATE_TEST_SUITE_P(Days, RandomForms, testing::Range(1u, 3u));

// By keyboard alone: thirty customers with their orders are typed, corrected and deleted, and the database
// does not take all of it at once.
TEST_F(FormPainterTest, ADayAtADesk)
{
    bench.AnswerDialog(relation, [&](Window) { bench.Key(VK_RETURN); });
    Create(oneToMany, { customers, orders });
    Save("f_orders");
    std::string expected;
    int refusals = 0;
    auto const isRefused = [&](std::string const& reason) {
        // Takes whatever message comes next. Its text is checked afterwards, so the reason has to
        // be found in what was shown last.
        bench.AnswerMessage({}, IDOK);
        Work(bench, "{alt S}");
        EXPECT_NE(bench.shown.back().text.find(reason), std::string::npos) << bench.shown.back().text;
        ++refusals;
    };
    bench.AnswerDialog(runningWindow, [&](Window) {
        for (int i = 1; i <= 30; ++i) {
            // Of thirty customers, six have a wrong country (5, 10, 15 and so on) and four are
            // deleted (7, 14, 21, 28). Each of these is refused once, which makes the 10 refusals
            // at the end.
            bool const isMistaken = i % 5 == 0, isCorrected = i % 3 == 0, isDeleted = i % 7 == 0;
            auto const number = std::to_string(i);
            std::string name = "Customer " + number, days;
            Work(bench, "{alt A}{tab}" + name + "{tab}Leeds{return}" + (isMistaken ? "XX" : "GB"));
            // One to three orders each: customer 3 has one, customer 4 two, customer 5 three. A
            // single digit is enough for the day.
            for (int day = 1; day <= 1 + i % 3; ++day) {
                auto const digit = std::to_string(day);
                Work(bench, "{alt T}{tab}{tab}2/" + digit + "/2002{tab}F");
                days += (day > 1 ? " 2002-02-0" : "2002-02-0") + digit;
            }
            if (isMistaken) {
                isRefused("XX");
                // After the refusal the focus must be in the wrong field again, as the right
                // country is typed without going there.
                Work(bench, "GB");
            }
            Work(bench, "{alt S}");
            if (isCorrected) { // back to its name, and from the last field to the orders
                Work(bench,
                    "{alt P}{alt N}{shift tab}{shift tab}{end} & Co{tab}{tab}{tab}{tab}{tab}1.22.1999");
                Work(bench, "{tab}{tab}{tab}{tab}{tab}{tab}12.24.2001{alt S}");
                name += " & Co";
                // Customers that are corrected have numbers divisible by three and so exactly one
                // order; these ten characters are its whole date.
                days.replace(0, 10, "2001-12-24");
            }
            if (isDeleted) {
                Work(bench, "{alt D}");
                // The database does not let a customer go while orders refer to it. The orders are
                // deleted and saved first, then the customer.
                isRefused("orders");
                for (int day = 1; day <= 1 + i % 3; ++day)
                    Work(bench, "{alt I}");
                Work(bench, "{alt S}{alt D}{alt S}");
            } else {
                // Written as the query below gives it, with kind and active as they come without
                // typing. Customer 1 is "Customer 1|Leeds|GB|P|1||2002-02-01 2002-02-02"; customer
                // 15 has 1999-01-22 between the bars and 2001-12-24 at the end.
                expected += (expected.empty() ? "" : "\n") + name + "|Leeds|GB|P|1|"
                    + (isCorrected ? "1999-01-22|" : "|") + days;
            }
        }
        bench.Key(VK_ESCAPE);
    });
    bench.Choose(CommandId::FormRun);
    EXPECT_EQ(
        database.Ask("SELECT name, city, country, kind, active, since, (SELECT group_concat(day, ' ') FROM "
                     "orders WHERE customer = customer.id) FROM customer WHERE id > 15 ORDER BY id"),
        expected);
    // The sample has fifteen customers of its own, and none of them may have been lost during the
    // day.
    EXPECT_EQ(database.Ask("SELECT count(*) FROM customer WHERE id <= 15"), "15");
    EXPECT_EQ(refusals, 10);
}
