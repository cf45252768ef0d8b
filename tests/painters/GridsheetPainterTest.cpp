/*
 * Drives the Gridsheet painter with simulated mouse, keys, menus and dialogs and checks the
 * painted objects, the undo list and the saved text. The first tests draw in bands, inherit from
 * another gridsheet and take choices back. The next ones open sheets whose SELECT has no table to
 * run on or whose text has no bands, and the last ones create a sheet through its dialogs and open
 * one from a window. Saved text is the strictest measure: after everything is undone, or after
 * saving and opening again, it has to be the same as before.
 */
#include "painted/BandPlaces.h"
#include "platform/catalogue/PropertyWords.h"
#include "platform/development/CommandIds.h"
#include "platform/development/UndoManager.h"
#include "platform/gridsheet/Grid.h"
#include "platform/system/databases/DatabaseDialogs.h"
#include "platform/windows/Controls.h"
#include "platform/windows/Input.h"
#include "platform/windows/dialogs/Dialogs.h"
#include "resources/TextIds.h"
#include "surface/gridsheets/DataSource.h"
#include "tests/painters/PaintedGridsheet.h"

#include <functional>

namespace {

using GridsheetPainterTest = PaintedGridsheet;

// Places are counted from the top left of the band, so OriginOf the band is added wherever a point
// on the surface is needed.
TEST_F(GridsheetPainterTest, DrawsInBandsAsOnAWindow)
{
    Open("d_customer");
    // With the grid on, a drag would end on a grid point and the exact offsets below would not
    // hold.
    record.grid.on = false;
    // Read before anything is changed, for the comparison at the very end.
    auto const source = library.Read("d_customer.srd");
    auto const place = [&](std::string_view name) { return PlaceOf(*Find(name)); };
    Rect const city = place("city"), country = place("country");

    bench.Click(CentreOf("city"));
    ASSERT_EQ(record.selectionList.First(), Find("city"));
    bench.Drag(CentreOf("city"), CentreOf("city") + Point { 30, 12 });
    EXPECT_EQ(place("city"), city.Offset({ 30, 12 }));
    Point const corner
        = OnScreen(Point { place("city").right, place("city").bottom } + OriginOf(record, *Find("detail")));
    // Pulling the lower right corner of the selected field changes its size and not its place.
    bench.Drag(corner, corner + Point { 20, 10 });
    EXPECT_EQ(place("city").GetSize(), (Size { city.Width() + 20, city.Height() + 10 }));
    bench.Click(CentreOf("country"), Bench::control);
    EXPECT_EQ(record.selectionList.Count(), 2);
    // Both fields are selected now, and the key moves them by a single pixel.
    bench.Key(VK_LEFT);
    EXPECT_EQ(place("country"), country.Offset({ -1, 0 }));

    record.grid.on = true;
    // The drag aims above the upper edge of the band, so the field has to stop at 0.
    bench.Drag(CentreOf("name"), CentreOf("name") - Point { 0, 20 });
    EXPECT_EQ(place("name").top, 0) << "the grid pulls nothing out of its band";
    record.grid.on = false;

    bench.Choose(CommandId::ToolLine);
    bench.Click(OnScreen({ 300, 60 }));
    auto& line = *record.selectionList.First();
    // Both ends of the line go to 8 above the lower edge of the band, where a correction of its
    // place would show at once. A drag that only goes sideways must leave that height alone.
    int const end = Find("detail")->GetPropertyLong(Property::Height) - 8;
    for (auto const property : { Property::BeginY, Property::EndY })
        line.SetPropertyLong(property, end);
    bench.Run();
    bench.Drag(CentreOf(line.GetName()), CentreOf(line.GetName()) + Point { 30, 0 });
    EXPECT_EQ(line.GetPropertyLong(Property::BeginY), end) << "it is only moved sideways";

    // A bar gives its band another height, and what lies below follows.
    Point const first = OriginOf(record, *Find("detail"));
    // The bar of the header lies between the two bands. Pulling it down by 25 makes the header
    // higher, so the origin of detail moves down by 25 too.
    Point const bar = OnScreen(BarOfBand(*Find("header")).TopLeft() + Point { 40, 5 });
    bench.Drag(bar, bar + Point { 0, 25 });
    EXPECT_EQ(OriginOf(record, *Find("detail")), (first + Point { 0, 25 }));
    bench.Click(OnScreen({ 200, 40 }));
    EXPECT_TRUE(record.selectionList.IsEmpty()) << "bands mean the Gridsheet";

    // A frame round fields selects them in whatever band they lie.
    bench.Drag(OnScreen({ 2, 2 }), OnScreen({ 395, 120 }));
    EXPECT_TRUE(record.selectionList.Contains(*Find("c_place")));
    EXPECT_TRUE(record.selectionList.Contains(*Find("name")));
    bench.Choose(CommandId::EditDelete);
    EXPECT_FALSE(Find("name"));

    // All steps go back, from the deletion to the first drag, and the saved text must equal the
    // one read at the start.
    while (painter->undo.CanUndo())
        ASSERT_TRUE(painter->undo.Undo());
    bench.Run();
    EXPECT_EQ(SavedAs("d_customer"), source);
}

TEST_F(GridsheetPainterTest, InheritsBandsAndWhatLiesInThem)
{
    Open("d_countries", PainterOpenRequest::inherit);
    // A changed place is kept in the descendant, while the ancestor goes on declaring the column
    // itself.
    Find("code")->SetPropertyLong(Property::X, 400);
    bench.Choose(CommandId::ToolOval);
    bench.Click(OnScreen({ 300, 50 }));
    ASSERT_EQ(record.selectionList.First()->parent, Find("detail"));
    bench.Click(CentreOf("name"));
    bench.Choose(CommandId::EditDelete);
    EXPECT_TRUE(Find("name")) << "what the ancestor declares stays";
    // The descendant writes down its own part and no copy of the SELECT, which it has from
    // d_countries.
    auto const saved = SavedAs("d_child");
    EXPECT_NE(saved.find("global type d_child from d_countries"), std::string::npos);
    EXPECT_EQ(saved.find("Select"), std::string::npos);
    Open("d_child");
    EXPECT_EQ(Find("code")->GetPropertyLong(Property::X), 400);
    // Three are code, name and the new oval: the attempt to delete name left no trace.
    EXPECT_EQ(Find("detail")->GetChildren().size(), 3u);
    EXPECT_EQ(SavedAs("d_child"), saved);
}

// Each choice is made twice and taken back once. If two equal choices in a row were joined into
// one step, Undo would lead past the first of them.
TEST_F(GridsheetPainterTest, ChoicesAreTakenBackOneByOne)
{
    UseDatabase("CREATE TABLE country (code PRIMARY KEY, name)");
    Open("d_countries");
    auto& gridsheet = *record.mainObject;
    auto const select = [&] { return gridsheet.GetPropertyText(Property::Select); };
    struct {
        char const* what;
        // It has to change something every time it runs. The SELECT grows by another ", code", and
        // the bar is looked up anew because the first drag has moved it.
        std::function<void()> choose;
    } const cases[] = {
        { "other rows", [&] { EXPECT_TRUE(ChangeSelect(record, gridsheet, select() + ", code")); } },
        { "lines of the grid",
            [&] { SendMessage(record.painterWindow, WM_COMMAND, CommandId::FormGridLines); } },
        { "height of a band",
            [&] {
                Point const bar = OnScreen(BarOfBand(*Find("header")).TopLeft() + Point { 40, 5 });
                bench.Drag(bar, bar + Point { 0, 10 });
            } },
    };
    auto const state = [&] {
        return select() + ' ' + gridsheet.GetPropertyText(Property::Gridlines) + ' '
            + Find("header")->GetPropertyText(Property::Height);
    };
    for (auto const& c : cases) {
        c.choose();
        auto const first = state();
        c.choose();
        EXPECT_NE(state(), first) << c.what;
        EXPECT_TRUE(painter->undo.Undo());
        EXPECT_EQ(state(), first) << c.what;
        // The surface has to catch up with the Undo before the next case looks for a bar on it.
        bench.Run();
    }
}

// Neither the database nor its tables are needed to draw.
TEST_F(GridsheetPainterTest, KeepsASelectThatNobodyCanRun)
{
    // The only table is part, so the SELECT of d_customer finds nothing here. The field also gets
    // a drop-down list that shows d_customer, the very object it lies in, and still the SELECT
    // must be saved whole.
    UseDatabase("CREATE TABLE part (id integer PRIMARY KEY);");
    Open("d_customer");
    bench.Click(CentreOf("city"));
    Find("city")->SetPropertyText(Property::EditStyle, "DropDownGS!");
    Find("city")->SetPropertyText(Property::DataObject, "d_customer");
    bench.Run();
    EXPECT_NE(SavedAs("d_customer").find("ORDER BY name"), std::string::npos);
}

TEST_F(GridsheetPainterTest, HasRowsWhateverItsTextSays)
{
    UseDatabase("CREATE TABLE part (id integer PRIMARY KEY);");
    // The text has a SELECT but neither bands nor columns.
    library.Write("d_bare.srd",
        "global type d_bare from gridsheetobject\nstring Select = \"SELECT id FROM part\"\nend type\n");
    Open("d_bare");
    // Whatever opening does for such a text, it must not count as a change of the user.
    EXPECT_FALSE(record.HasUnsaved());
    bench.AnswerDialog(6171, [](Window dialog) { SendMessage(dialog, WM_COMMAND, IDOK); });
    SendMessage(record.painterWindow, WM_COMMAND, CommandId::FormPromptCriteria);
    bench.Choose(CommandId::ToolColumn);
    // id is the one column of the SELECT and so the first in the list; OK takes it.
    bench.AnswerDialog(6140, [](Window dialog) { SendMessage(dialog, WM_COMMAND, IDOK); });
    bench.Click(OnScreen({ 100, 100 }));
    EXPECT_TRUE(Find("id"));
}

TEST_F(GridsheetPainterTest, AsksWhatANewOneShows)
{
    UseDatabase("CREATE TABLE part (id integer PRIMARY KEY, name varchar(20));");
    PainterOpenRequest const request { {}, library.path, PainterOpenRequest::create };
    auto const painters = [&] { return bench.mainWindow.GetPainters().size(); };
    auto const before = painters();
    // Cancel in the first dialog means that no painter is opened at all.
    bench.AnswerDialog(6170, [](Window dialog) { SendMessage(dialog, WM_COMMAND, IDCANCEL); });
    KVWS_Create(0, PainterKind::Gridsheet, 0, &request, bench.environment);
    bench.Run();
    EXPECT_EQ(painters(), before);

    bench.AnswerDialog(6170, [](Window dialog) {
        CheckRadioButton(dialog, 4151, 4152, 4152);
        SendMessage(dialog, WM_COMMAND, IDOK);
    });
    // LB_SETSEL does not tell the dialog about the selection, so LBN_SELCHANGE is sent by hand,
    // with the code in the high word and the list in the low one. Only then are there columns to
    // choose from. Index 1 is name, as id stands at 0.
    bench.AnswerDialog(DatabaseDialog::quickSelect, [](Window dialog) {
        Window const tables = GetDlgItem(dialog, DatabaseDialog::tables);
        SendMessage(tables, LB_SETSEL, true, 0);
        SendMessage(dialog, WM_COMMAND, LBN_SELCHANGE << 16 | DatabaseDialog::tables, tables);
        SendMessage(GetDlgItem(dialog, DatabaseDialog::columns), LB_SETSEL, true, 1);
        SendMessage(dialog, WM_COMMAND, IDOK);
    });
    // The key id was left out, so the rows could not be told apart in an update. The message says
    // which column is missing.
    bench.AnswerMessage(TextId::NoUpdateTable, IDOK);
    KVWS_Create(0, PainterKind::Gridsheet, 0, &request, bench.environment);
    bench.Run();
    ASSERT_EQ(painters(), before + 1);
    EXPECT_TRUE(bench.shown.back().text.ends_with("The column \"id\" of the table \"part\" is missing."))
        << bench.shown.back().text;
    bench.Key('Z', Bench::control); // nobody takes back what it began with
    EXPECT_EQ(gsDescribe(SurfaceInFront(), "name_t.text\tname.x"), "Name\n8");
}

TEST_F(GridsheetPainterTest, OpensFromAWindowThatFollowsWhenItIsSaved)
{
    auto const window = std::make_shared<TestPainter>(bench.environment);
    PainterFrameBase::Open(window);
    ASSERT_TRUE(KVWS_CreatePaintSurface(window->record, { "w_customers", library.path }));
    bench.Run();
    // This is the control on the painted window, whose own gridsheet is asked further down whether
    // it has followed.
    auto& list = *window->record.controlList.Find(vmFindObject(*runtime, window->record.entry, "gs_list"));
    window->record.currentObject = &list;
    bench.AnswerMenu(CommandId::ModifyGridsheet);
    KVWS_RightMouse(window->record, &list, { 300, 300 });
    bench.Run();
    ASSERT_EQ(GetWindowText(bench.mainWindow.GetPainterInFront()->GetHandle()),
        "d_customers (" + library.path + ") - Gridsheet");
    ASSERT_FALSE(gsModify(SurfaceInFront(), "name.x='1000'"));
    // Reads the sheet that the window shows, not the one in the painter. Before the save it must
    // still have the old place.
    auto const place = [&] { return gsDescribe(list.GetAttributes().window, "name.x"); };
    EXPECT_NE(place(), "1000");
    // This library goes to the front of the list, and its d_customers is empty. Whoever looked the
    // name up by the order of the list would get the wrong object and no column name.
    auto const first = (library.folder / "first.kvl").string(); // has one of the same name
    ASSERT_TRUE(vmCreateLibrary(first));
    TestLibrary::WriteInto(
        first, "d_customers.srd", "global type d_customers from gridsheetobject\nend type\n");
    runtime->libraryList.insert(runtime->libraryList.begin(), first);
    bench.Choose(CommandId::FormSave);
    EXPECT_EQ(place(), "1000");
    // Emptying the name and giving it again makes the control load its sheet anew, and that too
    // must be the saved one.
    list.SetPropertyText(Property::DataObject, "");
    list.SetPropertyText(Property::DataObject, "d_customers");
    EXPECT_EQ(place(), "1000");
}

}
