/*
 * Changes gridsheets by text commands and asks for their attributes by name, checking that both
 * directions agree. The sample definition is turned into a model by the same function that later
 * applies the changes, and the whole definition can be asked for as text again. That text serves
 * as the measure throughout: it must build an equal model, must stay the same after a refused
 * change, and must match what comes from a library entry.
 */
#include "platform/source/GridsheetTexts.h"

#include "platform/runtime/controls/ControlWindows.h"
#include "platform/runtime/gridsheets/GridsheetModel.h"
#include "tests/runtime/TestLibrary.h"

namespace {

// Inside a quoted value a tilde keeps the next quote from ending it, so the select text holds 'a'
// in plain quotes. The objects cover both bands and several kinds, which gives the cases below
// something to change, to destroy and to list in order.
constexpr auto people = R"(gridsheet(table.select='SELECT id, ~'a~' FROM "people"' table.updatetable='people')
header(height='80')
detail(height='76' color='15793151')
text(name=id_t band=header x='8' y='8' width='200' height='60' text='Number')
column(name=id band=detail column='id' x='8' y='8' width='200' height='60' tabsequence='10')
column(name=name band=detail column='name' x='220' y='8' width='700' height='60')
line(name=l_1 band=detail x1='8' x2='900' y1='72' y2='72')
ellipse(name=o_1 band=detail x='930' y='8' width='60' height='60')
graph(name=g_1 band=detail x='8' y='8' colour.of.bars='~'red~'' title='Sales')
)";

// The definition names the columns but gives no types, so these are set by hand. Questions about
// the type or the number of columns are answered from here, such as "char(40)" for a new object on
// column 2. EXPECT is used because ASSERT cannot stand in a function that returns a value.
GridsheetModel Painted()
{
    GridsheetModel gridsheet;
    EXPECT_EQ(ModifyGridsheet(gridsheet, people), std::nullopt);
    gridsheet.columns = { { "id", "long" }, { "name", "char(40)" } };
    return gridsheet;
}

// After each change the answers are compared first. Then the full definition is applied to an
// empty model, which must tell exactly the same definition, so an attribute that can be set but is
// written wrongly shows even where no question asks for it.
TEST(GridsheetTexts, AreTakenAndToldBack)
{
    // Changes may be separated by tabs or blanks. Questions are separated by tabs, and their
    // answers come in the same order, one to a line.
    struct Case {
        char const *modify, *question, *answer;
    };
    // Some answers differ from what was set. A tab sequence of 40000 is told as 0, and with
    // background mode 1 the colour is told as 536870912 instead of the 65280 that was given. The
    // values "yes\t1/no\t0/" also supply the check box data 1 and 0. An attribute may hold a value
    // and an expression joined by "~t", and setting a plain 5 removes the expression. An unknown
    // name is answered with "?", and the tab at the end of the last question asks for one more,
    // empty name, hence five answers to four names.
    Case const cases[] = {
        { "id_t.text='a ~'b~' ~~ ~\"c~\"'", "id_t.text", "a 'b' ~ \"c\"" },
        { "id_t.x='12'\tid_t.y='16'\tid_t.width='300'\tid_t.height='64'",
            "id_t.x\tID_T.Y\tid_t.width\tid_t.height", "12\n16\n300\n64" },
        { "id_t.alignment='1'", "id_t.alignment", "1" },
        { "id_t.border='4' id.border=2", "id_t.border\tid.border", "4\n2" },
        { "id_t.color='255'\tid_t.background.mode='1'\tid_t.background.color='65280'",
            "id_t.color\tid_t.background.mode\tid_t.background.color", "255\n1\n536870912" },
        { "id_t.color='255'\tid_t.background.mode='0'\tid_t.background.color='65280'",
            "id_t.background.mode\tid_t.background.color", "0\n65280" },
        { "id_t.font.face='Liberation "
          "Mono'\tid_t.font.charset='0'\tid_t.font.height='-10'\tid_t.font.italic='1'\t"
          "id_t.font.family='48'\tid_t.font.pitch='1'\tid_t.font.weight='700'\tid_t.font.underline='1'\t"
          "id_t.font.strikethrough='1'",
            "id_t.font.face\tid_t.font.height\tid_t.font.family\tid_t.font.weight\tid_t.font.italic\t"
            "id_t.font.strikethrough",
            "Liberation Mono\n-10\n48\n700\n1\n1" },
        { "l_1.x1='4'\tl_1.x2='8'\tl_1.y1='12'\tl_1.y2='16'", "l_1.x1\tl_1.x2\tl_1.y1\tl_1.y2",
            "4\n8\n12\n16" },
        { "l_1.pen.style='2'\tl_1.pen.width='8'\tl_1.pen.color='255'",
            "l_1.pen.style\tl_1.pen.width\tl_1.pen.color", "2\n8\n255" },
        { "o_1.brush.hatch='6'\to_1.brush.color='255'\to_1.background.color='65280'",
            "o_1.brush.hatch\to_1.brush.color", "6\n255" },
        { "o_1.brush.hatch='2'\to_1.brush.color='255'\to_1.background.color='65280'",
            "o_1.brush.hatch\to_1.background.color", "2\n65280" },
        { "id.tabsequence=40000", "id.tabsequence", "0" },
        { "name.values='yes\t1/no\t0/'", "name.values\tname.checkbox.on\tname.checkbox.off",
            "yes\t1/no\t0/\n1\n0" },
        { "name.checkbox.on='A~~/B' name.checkbox.off='N'", "name.checkbox.on\tname.checkbox.off",
            "A~/B\nN" },
        { "name.edit.style=editmask name.editmask.mask='##-##' name.editmask.spin=yes",
            "name.edit.style\tname.editmask.mask\tname.editmask.spin", "editmask\n##-##\nyes" },
        { "name.editmask.spin=no", "name.editmask.spin", "no" },
        { "name.criteria.required=yes\tname.criteria.override_edit=1",
            "name.edit.style\tname.criteria.override_edit\tname.criteria.required", "edit\nyes\nyes" },
        { "id.color='0~tif(id > 1, 255, 0)'", "id.color", "0~tif(id > 1, 255, 0)" },
        { "id.color='0~tif(id > 1, 255, 0)' id.color='5'", "id.color", "5" },
        { "gridsheet.detail.height=100 gridsheet.header.color='255'",
            "gridsheet.detail.height\tgridsheet.header.color", "100\n255" },
        { "gridsheet.color=12 gridsheet.pointer='Cross!' gridsheet.grid.lines=1",
            "gridsheet.color\tgridsheet.pointer\tgridsheet.grid.lines", "12\nCross!\n1" },
        { "gridsheet.table.updatewhere=1 gridsheet.table.updatekeyinplace=no "
          "gridsheet.table.updatetable=\"staff\"",
            "gridsheet.table.updatetable", "staff" },
        { "gridsheet.table.select='SELECT 1'", "gridsheet.table.select\tgridsheet.table.select.attribute",
            "SELECT 1\nSELECT 1" },
        { "id.key=yes id.update=yes gridsheet.syntax.modified=no gridsheet.help.command=7 "
          "gridsheet.help.file=\"x\"",
            "id.key", "?" },
        { "gridsheet.showdefinition=yes\tgridsheet.selected.mouse=no gridsheet.message.title='Graph "
          "Expression'",
            "gridsheet.queryMode", "no" },
        { "create text(band=header name=t_2 x='8' y='4' height='60' width='90' text='New')",
            "t_2.text\tt_2.band\tt_2.type\tgridsheet.objects",
            "New\nheader\ntext\nid_t\tt_2\tid\tname\tl_1\to_1\tg_1" },
        { "create column(band=detail id=2 name=c_2 x='8' y='4' height='60' width='90' format='[GENERAL]' "
          "border='1' "
          "tabsequence=999 )",
            "c_2.column\tc_2.id\tc_2.coltype\tc_2.tabsequence", "name\n2\nchar(40)\n999" },
        { "create compute(band=detail name=c_3 x='8' y='4' height='60' width='9' expression='id + 1' "
          "border='1')",
            "c_3.expression\tc_3.type", "id + 1\ncompute" },
        { "create bitmap(band=detail name=p_1 x='8' y='4' height='60' width='9' border='2' filename='')"
          "p_1.filename='a b.bmp' p_1.invert='1'",
            "p_1.filename\tp_1.invert\tp_1.type", "a b.bmp\n1\nbitmap" },
        { "create roundrectangle(band=detail name=r_1 x='8' y='4' height='60' ellipsewidth='60' width='80' "
          "ellipseheight='70' brush.hatch='6' brush.color='255' pen.style='0' pen.width='4' pen.color='0' "
          "background.mode='0' background.color='65280')",
            "r_1.ellipsewidth\tr_1.ellipseheight\tr_1.brush.color\tr_1.pen.width", "60\n70\n255\n4" },
        { "destroy id_t\tdestroy l_1", "id_t.x\tgridsheet.objects", "?\nid\tname\to_1\tg_1" },
        { "", "gridsheet.column.count\tgridsheet.nothing\tnobody.x\tid.nothing\t", "2\n?\n?\n?\n?" },
    };
    for (auto const& [modify, question, answer] : cases) {
        // A new model for each case, because some of them create or destroy objects that others
        // ask for.
        auto gridsheet = Painted();
        EXPECT_EQ(ModifyGridsheet(gridsheet, modify), std::nullopt) << modify;
        EXPECT_EQ(DescribeGridsheet(gridsheet, question), answer) << modify;

        auto const syntax = DescribeGridsheet(gridsheet, "gridsheet.syntax");
        GridsheetModel other;
        // The definition carries no column types, so they are copied over as Painted does it.
        other.columns = gridsheet.columns;
        EXPECT_EQ(ModifyGridsheet(other, syntax), std::nullopt) << syntax;
        // Comparing texts avoids comparing the models member by member, but it can only find
        // differences in what the definition tells.
        EXPECT_EQ(DescribeGridsheet(other, "gridsheet.syntax"), syntax) << modify;
    }
}

// A change is taken as a whole or not at all. The refusal names the first thing that is wrong, and
// the model must be as it was before the call.
TEST(GridsheetTexts, ChangeNothingWhenTheirLastWordIsWrong)
{
    struct Case {
        char const *modify, *refusal;
    };
    // The rows cover wrong values, unknown names, a name already taken, kinds that cannot be
    // created and text that breaks off early. An attribute must also suit its object: a text has
    // no "checkbox.on", and an ellipse takes no expression. A band is not an object, so "destroy
    // header" finds nothing.
    Case const cases[] = {
        { "id.x='a'", "\"a\" is no value of \"x\"." },
        { "id.size='1'", "\"id\" has no attribute \"size\"." },
        { "nobody.x='1'", "There is no object \"nobody\"." },
        { "id.text='never ends", "The value of \"text\" is missing or never ends." },
        { "id.x", "The value of \"x\" is missing or never ends." },
        { "create text(band=middle name=t)", "There is no band \"middle\"." },
        { "create text(band=header name=id)", "There is already an object \"id\"." },
        { "create button(band=header name=b)", "\"button\" cannot be created." },
        { "destroy header", "There is no object \"header\"." },
        { "header(height='8'", "A closing bracket is missing." },
        { "create text(band=header name=t", "A closing bracket is missing." },
        { "create text(band=header name=t checkbox.on='1')", "\"t\" has no attribute \"checkbox.on\"." },
        { "o_1.pen.color='0~tid'", "\"o_1\" can have no expressions." },
        { "=", "A name is missing." },
    };
    for (auto const& [modify, refusal] : cases) {
        auto gridsheet = Painted();
        // Taken from this very model before the change, so it includes the column objects and the
        // positions that the prefix below tries to alter.
        auto const before = DescribeGridsheet(gridsheet, "gridsheet.syntax");
        // Two valid changes stand in front of the wrong one. If they were applied as they are
        // read, id would have moved to 77 and name would be gone, and the comparison below would
        // show it.
        EXPECT_EQ(ModifyGridsheet(gridsheet, std::string("id.x='77' destroy name ") + modify), refusal)
            << modify;
        EXPECT_EQ(DescribeGridsheet(gridsheet, "gridsheet.syntax"), before) << modify;
    }
}

// An entry with syntax opens like any other, and its classes tell the same.
TEST(GridsheetTexts, BecomeClasses)
{
    // The same definition now takes the long way: written as a library entry, loaded as a
    // gridsheet object, made into an instance, and read back into a model from its attributes.
    TestLibrary library;
    library.Write("d_people.srd", people);
    auto const entry = library.Load("d_people", SystemType::GridsheetObject);
    auto const ref = vmFindObject(*library.runtime, entry, "d_people");
    auto const instance = vmCreateDefaultInstance(*library.runtime, ref);
    // Without an instance there is nothing to read, so the test stops here and tells the reason
    // the runtime gives.
    ASSERT_TRUE(instance) << vmGetSourceFailure(*library.runtime).reason;
    GridsheetModel const read(vmFillAttributes(*library.runtime, instance));
    auto const syntax = DescribeGridsheet(read, "gridsheet.syntax");
    // Painted never touches the library, so equal texts mean that nothing was lost or added on the
    // way through the classes.
    EXPECT_EQ(syntax, DescribeGridsheet(Painted(), "gridsheet.syntax"));
    EXPECT_EQ(syntax.find("checkbox.text"), std::string::npos) << "only columns are check boxes";
}

}
