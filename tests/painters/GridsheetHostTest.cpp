/*
 * Checks the calls by which a host changes a gridsheet, and the dialogs and clipboard of its
 * painter, on a sheet that is laid out anew for each test. The fixture makes the tables part and
 * log, lays out id and name and empties the undo list, so that Undo in a test meets that test's
 * own steps. Changes go in through the PF_ functions, gsModify, window messages or simulated
 * input, and are read back through gsDescribe or from the painted objects. An answer to a dialog
 * or a message has to be set up before the step that opens it.
 */
#include "KVUDO90.h"
#include "controls/GridRules.h"
#include "painted/BandPlaces.h"
#include "painted/GridsheetRoles.h"
#include "platform/catalogue/PropertyWords.h"
#include "platform/development/CommandIds.h"
#include "platform/development/UndoManager.h"
#include "platform/gridsheet/Grid.h"
#include "platform/system/frame/PainterMessages.h"
#include "platform/windows/Clipboard.h"
#include "platform/windows/Controls.h"
#include "platform/windows/dialogs/Dialogs.h"
#include "resources/TextIds.h"
#include "surface/adding/CreateCommands.h"
#include "surface/gridsheets/FieldDialogs.h"
#include "surface/gridsheets/FieldLayout.h"
#include "tests/painters/PaintedGridsheet.h"

namespace {

class GridsheetHostTest : public PaintedGridsheet {
protected:
    GridsheetHostTest()
    {
        UseDatabase(R"(
CREATE TABLE part (id integer PRIMARY KEY, name varchar(20), price decimal(8, 2));
CREATE TABLE log (line varchar(20));
)");
        Open({}, PainterOpenRequest::create);
        EXPECT_TRUE(LayOutFields(record, *record.mainObject, "SELECT id, name FROM part", FieldLayout::free));
        bench.Run();
        // The layout is where each test starts from, not something it may take back.
        painter->undo.Clear();
    }

    // Several questions go into one text, parted by tabs. The answers come back parted by line
    // feeds, with "?" for an object that is not there.
    std::string Describe(std::string const& text) const { return gsDescribe(record.surfaceWindow, text); }
    // The click places the object and leaves it selected, so the first of the selection is the new
    // one.
    ControlObject& Add(int tool)
    {
        bench.Choose(tool);
        bench.Click(OnScreen({ 300, 40 }));
        return *record.selectionList.First();
    }
};

// Hosts change an object and read what has become of it; one step takes each change back.
TEST_F(GridsheetHostTest, ChangesWhatLiesInIt)
{
    // Both land on the same point, so each has to be fetched from the selection before the next
    // click.
    auto& oval = Add(CommandId::ToolOval);
    auto& picture = Add(CommandId::ToolPicture);
    auto& name = *Find("name");
    auto const o = oval.GetName(), p = picture.GetName();
    // Places and sizes go in by a unit four times as large as the one they are described in. The
    // rectangle { 5, 6, 105, 36 } gives x = 5 * 4 = 20, width = (105 - 5) * 4 = 400 and height =
    // (36 - 6) * 4 = 120, and a pen of 3 becomes 12. Colours and font heights pass unchanged,
    // while alignment 1 is described as 2.
    struct {
        char const* operation;
        std::function<void()> run;
        std::string asked, answer;
    } const cases[] = {
        { "ObjMove", [&] { PF_FormGSObjMove(record, name, 10, 20); }, "name.x\tname.y", "40\n80" },
        { "ObjResize",
            [&] {
                PF_FormGSObjResize(record, name, { 5, 6, 105, 36 });
            },
            "name.x\tname.width\tname.height", "20\n400\n120" },
        { "ObjSetColor", [&] { PF_FormGSObjSetColor(record, name, 255, 65280); },
            "name.color\tname.background.color", "255\n65280" },
        { "ObjSetAlignment", [&] { PF_FormGSObjSetAlignment(record, name, 1); }, "name.alignment", "2" },
        { "ObjSetBorder", [&] { PF_FormGSObjSetBorder(record, name, 4); }, "name.border", "4" },
        { "ObjSetText", [&] { PF_FormGSObjSetText(record, *Find("name_t"), "it's ~"); }, "name_t.text",
            "it's ~" },
        { "ObjSetFont", [&] { PF_FormGSObjSetFont(record, name, { .height = -12, .weight = 700 }); },
            "name.font.height\tname.font.weight", "-12\n700" },
        { "ObjSetFill", [&] { PF_FormGSObjSetFill(record, oval, 0, 255); }, o + ".brush.color", "255" },
        { "ObjSetLineStyle", [&] { PF_FormGSObjSetLineStyle(record, oval, 0, 3); }, o + ".pen.width", "12" },
        { "ObjSetPicture", [&] { EXPECT_EQ(PF_FormGSObjSetPicture(record, picture, "a.png"), 1); },
            p + ".filename", "a.png" },
        { "ObjSetInvert", [&] { PF_FormGSObjSetInvert(record, picture, true); }, p + ".invert", "1" },
        { "SetColor", [&] { PF_FormGSSetColor(record, *record.mainObject, 255); }, "gridsheet.color", "255" },
        { "SetPointer", [&] { PF_FormGSSetPointer(record, *record.mainObject, "Cross!"); },
            "gridsheet.pointer", "Cross!" },
        { "ObjDelete", [&] { PF_FormGSObjDelete(record, name); }, "name.x", "?" },
        { "DDEPoke", [&] { PF_FormDDEPoke(record, "SELECT id, name, price FROM part"); },
            "gridsheet.column.count", "3" },
        { "modify", [&] { EXPECT_FALSE(gsModify(record.surfaceWindow, "name.x='8' name_t.text='a'")); },
            "name.x\tname_t.text", "8\na" },
    };
    // One Undo has to restore all that a row asks about, so a call that sets two values, as
    // ObjSetColor does, must make a single step of them. The rows share one sheet: those after
    // ObjDelete need name back in its place.
    for (auto const& c : cases) {
        auto const before = Describe(c.asked);
        c.run();
        EXPECT_EQ(Describe(c.asked), c.answer) << c.operation;
        ASSERT_TRUE(painter->undo.Undo());
        EXPECT_EQ(Describe(c.asked), before) << c.operation;
    }
    // gsModify gives back something only when it fails. One unknown name spoils the whole list: x
    // keeps its value although its own assignment is right.
    EXPECT_TRUE(gsModify(record.surfaceWindow, "name.x='8' nothing.x='1'"));
    EXPECT_NE(Describe("name.x"), "8");
    EXPECT_EQ(PF_FormGSObjSetInvert(record, name, true), 1) << "a column is no picture";
}

TEST_F(GridsheetHostTest, KnowsAGridsheetByTheControlOfItsForm)
{
    // The forms below inherit from these styles, so they must be in the library first.
    EXPECT_TRUE(ImportLibrary(sourceFolder + "/samples/styles", library.path)) << LibraryFailure();
    auto const form = std::make_shared<TestPainter>(bench.environment, formKind);
    PainterFrameBase::Open(form);
    EXPECT_TRUE(KVWS_CreatePaintSurface(
        form->record, { "w_kvstyle_freeform", library.path, PainterOpenRequest::inheritForm }));
    auto& control = *FindByRole(form->record, GridsheetRole::freeForm);
    // The calls are handed the control on the form but have to reach the gridsheet within it,
    // which is why the values are read through GridsheetIn.
    PF_FormGSSetColor(form->record, control, 255);
    PF_FormGSSetPointer(form->record, control, "Cross!");
    EXPECT_EQ(GridsheetIn(control)->GetPropertyLong(Property::BackColor), 255);
    EXPECT_EQ(GridsheetIn(control)->GetPropertyText(Property::Pointer), "Cross!");

    auto const grid = std::make_shared<TestPainter>(bench.environment, formKind);
    PainterFrameBase::Open(grid);
    EXPECT_TRUE(KVWS_CreatePaintSurface(
        grid->record, { "w_kvstyle_grid", library.path, PainterOpenRequest::inheritForm }));
    // No control is named here, so the call has to find the sheet from the record of the form. The
    // new SELECT must leave it a grid.
    PF_FormDDEPoke(grid->record, "SELECT id, name FROM part");
    EXPECT_TRUE(IsGrid(*GridsheetIn(*FindByRole(grid->record, GridsheetRole::grid))));
}

TEST_F(GridsheetHostTest, AsksForColumnsHeightsAndTheUpdateTable)
{
    constexpr auto select = "SELECT id, name, price, line FROM part, log";
    // This replaces the SELECT but adds no columns. id and name have theirs already, so the list
    // further down offers the other two, price and line.
    SendMessage(record.painterWindow, PainterMessage::AttachedData, {}, select);
    ASSERT_EQ(record.mainObject->GetPropertyText(Property::Select), select);
    bench.Choose(CommandId::ToolColumn);
    bench.AnswerDialog(6140, [](Window dialog) {
        ListBox const list(GetDlgItem(dialog, 7350));
        EXPECT_EQ(list.Count(), 2);
        EXPECT_EQ(list.TextOf(0), "price");
        // Nothing was chosen in the list, and OK takes its first entry, price.
        SendMessage(dialog, WM_COMMAND, IDOK);
    });
    bench.Click(OnScreen({ 300, 40 }));
    ASSERT_TRUE(Find("price"));
    EXPECT_NE(Find("price")->GetPropertyLong(Property::TabOrder), 0);

    // The current object decides which band is meant: price lies in the detail band, hence the
    // title of the dialog.
    record.currentObject = Find("price");
    // This answers the complaint about "0,8", after which the dialog is still open with the text
    // in it. "0.1" is accepted, but the band does not get lower than 48.
    bench.AnswerMessage(TextId::InvalidNumber, IDOK);
    bench.AnswerDialog(6141, [](Window dialog) {
        EXPECT_EQ(GetWindowText(dialog), "Set Detail Height");
        SetDlgItemText(dialog, 7359, "0,8");
        SendMessage(dialog, WM_COMMAND, IDOK);
        EXPECT_EQ(GetDlgItemText(dialog, 7359), "0,8") << "it can be mended";
        SetDlgItemText(dialog, 7359, "0.1");
        SendMessage(dialog, WM_COMMAND, IDOK);
    });
    AskForBandHeight(record);
    EXPECT_EQ(Find("detail")->GetPropertyLong(Property::Height), 48) << "the least";

    // Choosing the first entry leads to this message and not to a change. The dialog stays open
    // until Cancel, and part remains the update table.
    bench.AnswerMessage(TextId::TableNotUpdated, IDOK);
    bench.AnswerDialog(6147, [](Window dialog) {
        ListBox const list(GetDlgItem(dialog, 7372));
        EXPECT_EQ(list.TextOf(list.Selected()), "part");
        list.Select(0);
        SendMessage(dialog, WM_COMMAND, IDOK);
        SendMessage(dialog, WM_COMMAND, IDCANCEL);
    });
    SendMessage(record.painterWindow, WM_COMMAND, CommandId::FormUpdateProperties);
    EXPECT_EQ(record.mainObject->GetPropertyText(Property::UpdateTable), "part");
}

// A name that is taken is never replaced unasked.
TEST_F(GridsheetHostTest, PastesFieldsIntoBandsLikeTheirOwn)
{
    bench.Click(CentreOf("name"));
    bench.Choose(CommandId::EditCopy);
    // Pasting asks for a name first. Cancel must leave nothing behind, not even a selection.
    bench.AnswerDialog(6103, [](Window dialog) { SendMessage(dialog, WM_COMMAND, IDCANCEL); });
    bench.Choose(CommandId::EditPaste);
    EXPECT_TRUE(record.selectionList.IsEmpty());
    bench.AnswerDialog(6103, [&](Window dialog) {
        // The heading is already called name_t, so the first OK brings this message and the dialog
        // waits for another name.
        bench.AnswerMessage(TextId::DuplicateName, IDOK);
        SetDlgItemText(dialog, 7275, "name_t");
        SendMessage(dialog, WM_COMMAND, IDOK);
        SetDlgItemText(dialog, 7275, "second");
        SendMessage(dialog, WM_COMMAND, IDOK);
    });
    bench.Choose(CommandId::EditPaste);
    ASSERT_TRUE(Find("second"));
    // The copy lies in the band of its model and shows the same column; its own name is what
    // differs.
    EXPECT_EQ(Find("second")->parent, Find("detail"));
    EXPECT_EQ(Find("second")->GetPropertyText(Property::Column), "name");
}

}
