/*
 * Tests how a gridsheet painter makes fields from the columns of a SELECT and keeps them in step
 * afterwards. A test sets up a small database, lays out fields through the fixture, changes
 * something by property, mouse, menu or a new SELECT, and compares what the fields then say. The
 * fixture writes the fields down as plain text, so one string comparison covers names, places,
 * sizes and tab numbers, and serves for undo and redo as well. Answers to message boxes are handed
 * in before the step that brings the message up. Property lists are often made before a change, so
 * they also show whether a list already open follows it.
 */
#include "controls/GridRules.h"
#include "painted/BandPlaces.h"
#include "painted/SelectionChange.h"
#include "platform/catalogue/PropertyWords.h"
#include "platform/development/CommandIds.h"
#include "platform/development/UndoManager.h"
#include "platform/gridsheet/Bands.h"
#include "platform/runtime/controls/ControlWindows.h"
#include "platform/system/ApplicationRecord.h"
#include "platform/windows/dialogs/Dialogs.h"
#include "resources/TextIds.h"
#include "surface/ContextMenu.h"
#include "surface/gridsheets/DataSource.h"
#include "surface/gridsheets/FieldLayout.h"
#include "surface/gridsheets/UpdateTable.h"
#include "tests/painters/ListedProperties.h"
#include "tests/painters/PaintedGridsheet.h"

#include <map>
#include <sstream>

namespace {

// Adds to the painted gridsheet a way to start from a SELECT and two ways to write down the
// outcome. Row() is for grids, where it also checks the spacing, and Fields() is for either
// layout.
class GridsheetFieldsTest : public PaintedGridsheet {
protected:
    // Opens a new gridsheet in the fixture's record and lays out its fields, so what the record
    // held from an earlier call is no longer what the test looks at. A layout that fails is
    // reported, but the test goes on.
    void New(std::string const& select, FieldLayout layout)
    {
        Open({}, PainterOpenRequest::create);
        EXPECT_TRUE(LayOutFields(record, *record.mainObject, select, layout));
        bench.Run();
    }

    // The columns of a grid as they stand. Between two of them there is neither a hole nor too little room.
    std::string Row()
    {
        // Keyed by X, so that the walk below goes from left to right whatever order the columns
        // have as children. Two columns at the same X share one entry, and one of the names is
        // then missing from the result.
        std::map<int, ControlObject const*> columns;
        for (auto const* const column : ColumnFieldsOf(*record.mainObject))
            columns[column->GetPropertyLong(Property::X)] = column;
        std::string names;
        // The first column starts at 8, and each further one 8 behind the end of the one before
        // it: after a column at 8 with a width of 288 the next has to be at 304.
        int left = 8;
        for (auto const& [x, column] : columns) {
            names += column->GetName() + ' ';
            EXPECT_EQ(x, left) << column->GetName();
            left = x + column->GetPropertyLong(Property::Width) + 8;
        }
        // A space follows the last name too, so the expected strings end in one.
        return names;
    }

    // Each field with its band, its place in units, its tab number and what it shows.
    std::string Fields() const
    {
        // The lines come in the order of the children, not by place. A comparison with an earlier
        // text therefore also notices when undo puts a field back at another position among them.
        std::ostringstream text;
        for (auto const& band : record.mainObject->GetChildren())
            for (auto const& field : band->GetChildren()) {
                auto const number = [&](PropertyWord word) { return field->GetPropertyLong(word); };
                // A heading is expected to have only a text and a column field only a column, so
                // the two are written one after the other without a mark between them. For
                // example, "d id 218,20 288x72 10 id" is the column and "d id_t 35,20 148x72 0 Id"
                // its heading.
                text << band->GetName()[0] << ' ' << field->GetName() << ' ' << number(Property::X) << ','
                     << number(Property::Y) << ' ' << number(Property::Width) << 'x'
                     << number(Property::Height) << ' ' << number(Property::TabOrder) << ' '
                     << field->GetPropertyText(Property::Text) << field->GetPropertyText(Property::Column)
                     << '\n';
            }
        return text.str();
    }
};

TEST_F(GridsheetFieldsTest, HaveTheFontsOfTheApplication)
{
    UseDatabase("CREATE TABLE part (id integer PRIMARY KEY, name varchar(10))");
    auto const application = std::make_shared<ApplicationRecord>();
    // Gives each font a height of its own, -8, -9, -10, -11 and so on, so that a field's text size
    // tells which entry it was made with.
    for (int size = 8; auto& font : application->fonts)
        font.height = -size++;
    bench.environment.services.RegisterService<ApplicationRecord>(application);
    for (auto const layout : { FieldLayout::grid, FieldLayout::free }) {
        New("SELECT id, name FROM part", layout);
        auto const sizeOf = [&](std::string_view name) {
            return record.controlList.Find(vmFindObject(bench.runtime, record.entry, name))
                ->GetPropertyLong(Property::TextSize);
        };
        // The second font is for the columns in both layouts. Headings take the third in a grid
        // and the fourth in a free form.
        EXPECT_EQ(sizeOf("name"), -9);
        EXPECT_EQ(sizeOf("name_t"), layout == FieldLayout::grid ? -10 : -11);
    }
}

TEST_F(GridsheetFieldsTest, ComeFromTheColumnsOfASelect)
{
    UseDatabase(R"(
CREATE TABLE part (id integer PRIMARY KEY, "order" varchar(10), "it's" date, maker integer);
CREATE TABLE maker (id integer PRIMARY KEY, part_name_of_maker_that_is_far_too_long_for_a_name varchar(200));
CREATE TABLE log (line text);
CREATE TABLE offer (id integer PRIMARY KEY, "UnitPrice" decimal(8, 2), twice real AS ("UnitPrice" * 2));
CREATE TABLE film (id integer PRIMARY KEY, about blob sub_type text, poster blob);
)");
    // The expected texts follow a few sums. In a free form the headings start at 35 and share one
    // width, and the columns start 35 behind them: 35 + 148 + 35 = 218. The rows are 107 apart:
    // 20, 127, 234. In a grid the gap is 8: 8 + 288 + 8 = 304. Tab numbers count by position in
    // tens, and a column that cannot be typed into has 0 but still uses up its number, as "poster"
    // does before "id" with 30.
    struct {
        char const* select;
        FieldLayout layout;
        // With an empty update table no column gets a tab number, and the painter says so in a
        // message.
        char const *fields, *updateTable;
    } const cases[] = {
        { "SELECT id, \"order\", \"it's\" FROM part", FieldLayout::free,
            "d id 218,20 288x72 10 id\nd id_t 35,20 148x72 0 Id\n"
            "d order 218,127 272x72 20 order\nd order_t 35,127 148x72 0 Order\n"
            "d it_s 218,234 288x72 30 it's\nd it_s_t 35,234 148x72 0 It's\n",
            "part" },
        { "SELECT id, \"order\" FROM part", FieldLayout::grid,
            "h id_t 8,8 288x72 0 Id\nh order_t 304,8 272x72 0 Order\n"
            "d id 8,8 288x72 10 id\nd order 304,8 272x72 20 order\n",
            "part" },
        { "SELECT part.\"order\", maker.* FROM part JOIN maker ON maker.id = part.maker", FieldLayout::free,
            "d order 870,20 272x72 0 order\nd order_t 35,20 800x72 0 Order\n"
            "d id 870,127 288x72 20 id\nd id_t 35,127 800x72 0 Id\n"
            "d part_name_of_maker_that_is_far_too 870,234 1032x72 30 "
            "part_name_of_maker_that_is_far_too_long_for_a_name\n"
            "d part_name_of_maker_that_is_far_too_t 35,234 800x72 0 "
            "Part Name Of Maker That Is Far Too Long For A Name\n",
            "maker" },
        { "SELECT * FROM offer", FieldLayout::grid,
            "h id_t 8,8 288x72 0 Id\nh UnitPrice_t 304,8 248x72 0 Unit Price\nh twice_t 560,8 288x72 0 "
            "Twice\n"
            "d id 8,8 288x72 10 id\nd UnitPrice 304,8 248x72 20 UnitPrice\nd twice 560,8 288x72 0 twice\n",
            "offer" },
        { "SELECT about, poster, id FROM film", FieldLayout::grid,
            "h about_t 8,8 632x72 0 About\nh poster_t 648,8 288x72 0 Poster\nh id_t 944,8 288x72 0 Id\n"
            "d about 8,8 632x72 10 about\nd poster 648,8 288x72 0 poster\nd id 944,8 288x72 30 id\n",
            "film" },
        { "SELECT line AS \"\xF6l_\xFCmK\xF6ln\" FROM log", FieldLayout::free,
            "d \xF6l_\xFCmK\xF6ln 322,20 632x72 0 \xF6l_\xFCmK\xF6ln\n"
            "d \xF6l_\xFCmK\xF6ln_t 35,20 252x72 0 \xD6l \xDCm K\xF6ln\n",
            "" },
    };
    for (auto const& c : cases) {
        // The answer has to be there before New, because the message comes up while the fields are
        // being laid out.
        if (!*c.updateTable)
            bench.AnswerMessage(TextId::NoUpdateTable, IDOK);
        New(c.select, c.layout);
        EXPECT_EQ(Fields(), c.fields);
        EXPECT_EQ(record.mainObject->GetPropertyText(Property::UpdateTable), c.updateTable);
        // Only the SELECT from offer has this field. Its two decimal places come from decimal(8,
        // 2).
        if (auto* const price = Find("UnitPrice")) {
            EXPECT_EQ(price->GetPropertyText(Property::Format), "0.00");
            EXPECT_EQ(price->GetPropertyText(Property::Alignment), "Right!");
        }
        // Laying out all the fields is a single undo step: one Undo leaves none of them, and
        // nothing is left to undo.
        ASSERT_TRUE(painter->undo.Undo());
        EXPECT_EQ(Fields(), "");
        EXPECT_FALSE(painter->undo.CanUndo());
    }
}

// The rows of the others may stand there several times.
TEST_F(GridsheetFieldsTest, ChangesGoToTheTableThatRefersToTheOthers)
{
    // Both keys are in the SELECT below, so having its key there does not decide between the two
    // tables. A customer with three bills stands in three rows, while each bill stands in one.
    UseDatabase("CREATE TABLE customer (id INTEGER PRIMARY KEY, name);"
                "CREATE TABLE bill (id INTEGER PRIMARY KEY, customer REFERENCES customer);");
    New("SELECT c.id AS who, name, b.id FROM customer c JOIN bill b ON b.customer = c.id", FieldLayout::free);
    EXPECT_EQ(record.mainObject->GetPropertyText(Property::UpdateTable), "bill");
}

// One column each of whole numbers, texts, decimals and dates, so that tests can pick a field by
// the type of its data.
constexpr char parts[] = R"(
CREATE TABLE part (id integer PRIMARY KEY, name varchar(20), price decimal(8, 2), made date);
)";

TEST_F(GridsheetFieldsTest, ShowWhatBelongsToTheirEditStyle)
{
    UseDatabase(parts);
    New("SELECT id, name, price, made FROM part", FieldLayout::free);
    struct {
        // "before" names a property that is switched on ahead of the style. The same two columns
        // serve for all cases and nothing is switched off again, so the case without the property
        // has to stand before the one with it.
        char const *column, *style, *before, *entries; // greyed ones stand in brackets
    } const cases[] = {
        { "name", "Edit!", "", "Limit TextCase Password DisplayOnly AutoHScroll UseCodeTable " },
        { "name", "Edit!", "UseCodeTable",
            "Limit TextCase Password DisplayOnly AutoHScroll UseCodeTable ValidateCode DisplayData " },
        { "name", "CheckBox!", "", "Text ThreeState LeftText Checkbox.on Checkbox.off " },
        { "name", "CheckBox!", "ThreeState",
            "Text ThreeState LeftText Checkbox.on Checkbox.off Checkbox.other " },
        { "name", "DropDownListBox!", "", "Limit TextCase AutoHScroll DisplayData ShowList AllowEdit " },
        { "name", "RadioButtons!", "", "DisplayData LeftText " },
        { "name", "DropDownGS!", "", "ShowList AllowEdit DataObject " },
        { "name", "EditMask!", "", "(DisplayOnly) Mask AutoSkip (UseCodeTable) DisplayData Spin " },
        { "made", "EditMask!", "",
            "(DisplayOnly) Mask AutoSkip (UseCodeTable) Spin (Increment) (Min) (Max) " },
        { "made", "EditMask!", "Spin", "DisplayOnly Mask AutoSkip UseCodeTable Spin Increment Min Max " },
    };
    for (auto const& c : cases) {
        auto& column = *Find(c.column);
        // Made before the style is set and not filled again, so the entries checked below have to
        // follow the change by themselves.
        ListedProperties list(column);
        if (*c.before)
            column.SetPropertyLong(FindPropertyWord(c.before), true);
        column.SetPropertyText(Property::EditStyle, c.style);
        std::string shown;
        // The order here is the order in the expected texts. "DisplayColumn" and "DataColumn" are
        // in none of them: with no DataObject chosen, not even "DropDownGS!" may show them.
        for (auto const* const name : { "Limit", "TextCase", "Password", "DisplayOnly", "AutoHScroll", "Mask",
                 "AutoSkip", "UseCodeTable", "ValidateCode", "DisplayData", "Text", "ThreeState", "LeftText",
                 "Checkbox.on", "Checkbox.off", "Checkbox.other", "Spin", "Increment", "Min", "Max",
                 "ShowList", "AllowEdit", "DataObject", "DisplayColumn", "DataColumn" })
            if (auto const& entry = list.Entry(name); entry.isShown)
                shown += entry.isEnabled ? entry.name + " " : "(" + entry.name + ") ";
        EXPECT_EQ(shown, c.entries) << c.column << ' ' << c.style << ' ' << c.before;
    }
    // No mask was set above, so this is the one a date column gets along with the style.
    EXPECT_EQ(Find("made")->GetPropertyText(Property::Mask), "mm/dd/yy");

    auto& price = *Find("price");
    ListedProperties list(price);
    // One list for both styles: the entry has to be greyed by the mask and then come back. For a
    // number, as for a text or a date without "Spin", a mask has no code table.
    for (auto const* const style : { "EditMask!", "Edit!" }) {
        price.SetPropertyText(Property::EditStyle, style);
        EXPECT_EQ(list.Entry("UseCodeTable").isEnabled, style == std::string("Edit!")) << style;
    }
}

TEST_F(GridsheetFieldsTest, ShowTogetherWhatBelongsToAllTheirEditStyles)
{
    UseDatabase(parts);
    New("SELECT id, name, price, made FROM part", FieldLayout::free);
    auto &name = *Find("name"), &made = *Find("made");
    name.SetPropertyText(Property::EditStyle, "RadioButtons!");
    made.SetPropertyText(Property::EditStyle, "CheckBox!");
    {
        // The block ends the change of the selection before the list is filled from the two
        // fields.
        SelectionChange selection(record);
        selection.Add(name);
        selection.Add(made);
    }
    // The list is filled from the first field, and the second is then merged into it. An entry
    // stays in sight only if the styles of both have it.
    ListedProperties list(name, ControlObject::Shown::withOthers);
    made.GetProperties(list, ControlObject::Shown::withOthers);
    auto const shown = [&] {
        return list.ShownOf({ "EditStyle", "Limit", "Password", "Mask", "DisplayData", "Text", "ThreeState",
            "LeftText", "ShowList", "DataObject" });
    };
    // Radio buttons have DisplayData and LeftText, a check box has Text, ThreeState and LeftText,
    // so LeftText is all they share. With a drop-down list box instead of the radio buttons
    // nothing is shared but the style itself, and with two such boxes all their entries are back.
    EXPECT_EQ(shown(), "EditStyle LeftText ");
    name.SetPropertyText(Property::EditStyle, "DropDownListBox!");
    EXPECT_EQ(shown(), "EditStyle ");
    made.SetPropertyText(Property::EditStyle, "DropDownListBox!");
    EXPECT_EQ(shown(), "EditStyle Limit DisplayData ShowList ");
}

// Only check boxes show one.
TEST_F(GridsheetFieldsTest, TakeATypedTextWhereItIsSeen)
{
    Open("d_customers");
    // Both fields get the same click and the same keys. The text of "name" has to stay empty, as
    // nobody would see it there.
    for (auto const& [name, text] : { std::pair("name", ""), std::pair("active", "Yes") }) {
        bench.Click(CentreOf(name));
        bench.Type("Yes");
        EXPECT_EQ(Find(name)->GetPropertyText(Property::Text), text);
    }
}

TEST_F(GridsheetFieldsTest, TakeANamedStyleAgain)
{
    UseDatabase(parts);
    New("SELECT id, name FROM part", FieldLayout::free);
    auto& column = *Find("name");
    ListedProperties list(column);
    // A reference into the list, so the last check below sees what the list itself does to the
    // entry when the column changes.
    auto& style = list.Entry("Edit.Name");
    style.SetValue("Yes or No");
    column.SetProperty(style);
    // The named style brings its edit style with it, here a check box. Both are joined into one
    // text to be checked at once.
    EXPECT_EQ(column.GetPropertyText(Property::EditStyle) + style.value, "CheckBox!Yes or No");
    column.SetPropertyText(Property::EditStyle, "Edit!");
    EXPECT_EQ(style.value, "") << "else it is no change to choose it";
}

TEST_F(GridsheetFieldsTest, KeepTheValuesOfACheckBoxWhateverIsInThem)
{
    UseDatabase(parts);
    New("SELECT id, name FROM part", FieldLayout::free);
    auto& column = *Find("name");
    column.SetPropertyText(Property::EditStyle, "CheckBox!");
    // The third value is only listed for a check box with three states.
    column.SetPropertyLong(Property::ThreeState, true);
    struct {
        // Slashes at the start, at the end and doubled, and empty values as well, so that no value
        // can run into its neighbour. Each case is written over the one before, so a value left
        // behind would be noticed.
        std::string on, off, other;
    } const cases[] = { { "Y", "N", "" }, { "a/b", "/", "c/" }, { "", "//", "a/b/" } };
    for (auto const& [on, off, other] : cases) {
        ListedProperties list(column);
        list.Entry("Checkbox.on").SetValue(on);
        list.Entry("Checkbox.off").SetValue(off);
        list.Entry("Checkbox.other").SetValue(other);
        // Only one of the three entries is handed to the column, and it has to bring the other two
        // along from the list.
        column.SetProperty(list.Entry("Checkbox.other"));
        // A new list reads the values back from the column instead of repeating what was typed
        // into the old one.
        ListedProperties again(column);
        EXPECT_EQ(again.Entry("Checkbox.on").value, on);
        EXPECT_EQ(again.Entry("Checkbox.off").value, off);
        EXPECT_EQ(again.Entry("Checkbox.other").value, other);
    }
}

TEST_F(GridsheetFieldsTest, ChooseByWhatAnotherGridsheetWorksOut)
{
    UseDatabase(
        "CREATE TABLE country (code PRIMARY KEY, name); INSERT INTO country VALUES ('IS', 'Iceland');");
    New("SELECT code, name FROM country", FieldLayout::free);
    bench.Choose(CommandId::ToolComputedField);
    bench.Click(OnScreen({ 300, 60 }));
    // The click places the computed field and leaves it selected, which is how the test gets hold
    // of it. Its name is given by the painter, so it is read and not assumed.
    auto& computed = *record.selectionList.First();
    auto const name = computed.GetName();
    computed.SetPropertyText(Property::Expression, "name + ', ' + code");
    SavedAs("d_computed");

    Open("d_customer");
    auto& country = *Find("country");
    country.SetPropertyText(Property::DataObject, "d_computed");
    ListedProperties list(country);
    // The computed field is offered behind the columns of the SELECT, under its own name.
    EXPECT_EQ(list.Entry("DisplayColumn").choices, (std::vector<std::string> { "code", "name", name }));
    country.SetPropertyText(Property::DisplayColumn, name);
    SavedAs("d_customer");
    // From here on it is the running side: an instance of the painted class is made, its
    // attributes are filled in, and the bands are built from them. The choices come in a step of
    // their own, because they need the connection.
    Bands bands(
        vmFillAttributes(*runtime, vmCreateDefaultInstance(*runtime, record.mainObject->GetClassRef())));
    bands.LoadChoices(*bench.environment.connection);
    for (auto const& object : bands.Find("detail")->objects)
        if (object.content && object.content->look.column == "country") {
            // One row in country makes one choice. Its text is the expression worked out for that
            // row: name 'Iceland', a comma, code 'IS'.
            ASSERT_EQ(object.content->choices.size(), 1u);
            EXPECT_EQ(object.content->choices[0].text, "Iceland, IS");
        }
}

TEST_F(GridsheetFieldsTest, OfferTheColumnsThatAnotherGridsheetHasNow)
{
    UseDatabase("CREATE TABLE country (code PRIMARY KEY, name)");
    Open("d_customer");
    auto& country = *Find("country");
    country.SetPropertyText(Property::DataObject, "d_countries");
    // This list stays open while the other gridsheet is changed in a second painter, and is looked
    // at again after that one has been saved.
    ListedProperties shown(country);
    EXPECT_EQ(shown.Entry("DisplayColumn").choices.size(), 2u);
    // A second painter in the same environment, so that saving there can reach the field in the
    // first.
    auto const other = std::make_shared<TestPainter>(bench.environment, gridsheetKind);
    PainterFrameBase::Open(other);
    EXPECT_TRUE(OpenPaintedObject(other->record, { "d_countries", library.path, PainterOpenRequest::edit }));
    other->record.mainObject->SetPropertyText(
        Property::Select, "SELECT code, name AS label, 1 AS one FROM country");
    EXPECT_TRUE(SaveObject(other->record, { "d_countries", library.path, "" }));
    // The columns go by the names the SELECT gives them: "name AS label" is offered as "label",
    // and the constant as "one".
    std::vector<std::string> const columns { "code", "label", "one" };
    bench.Run();
    // The list opened before the save and one made after it have to agree.
    EXPECT_EQ(shown.Entry("DisplayColumn").choices, columns);
    EXPECT_EQ(ListedProperties(country).Entry("DisplayColumn").choices, columns);
}

TEST_F(GridsheetFieldsTest, OfferFormatsForWhatTheyShow)
{
    UseDatabase(parts);
    New("SELECT id, name, price, made FROM part", FieldLayout::free);
    bench.Choose(CommandId::ToolComputedField);
    bench.Click(OnScreen({ 300, 60 }));
    auto& computed = *record.selectionList.First();
    ASSERT_EQ(computed.GetTypeCode(), SystemType::GridsheetCompute);
    struct {
        // "offered" need only be among the choices. It tells which type the expression was taken
        // for: numbers, texts and dates each have their own formats. The if() counts as a number
        // because of its results, although it compares a text. The unfinished "name +" is treated
        // like a text.
        char const *expression, *format, *sample, *offered;
    } const cases[] = {
        { "price * 2", "#,##0.00", "1,234.57", "$#,##0.00;($#,##0.00)" },
        { "name + ' x'", "[General]", "ABCDEFG", "@@@-@@-@@@@" },
        { "made", "dd/mm/yyyy", "02/01/2034", "mmmm dd, yyyy" },
        { "if(name = 'x', 1, 2)", "0", "1235", "0.00%" },
        { "name +", "[General]", "ABCDEFG", "@@@-@@-@@@@" },
    };
    for (auto const& c : cases) {
        ListedProperties list(computed);
        computed.SetPropertyText(Property::Expression, c.expression);
        computed.SetPropertyText(Property::Format, c.format);
        EXPECT_EQ(list.Entry("SampleFormat").value, c.sample) << c.expression;
        auto const& offered = list.Entry("Format").choices;
        EXPECT_NE(std::ranges::find(offered, c.offered), offered.end()) << c.expression;
        // An expression that cannot be worked out yet is still kept as it was typed.
        EXPECT_EQ(computed.GetPropertyText(Property::Expression), c.expression);
    }
}

TEST_F(GridsheetFieldsTest, TakeWhatAnotherColumnHas)
{
    UseDatabase(parts);
    New("SELECT id, name FROM part", FieldLayout::free);
    auto& field = *Find("id");
    ListedProperties const shown(field);
    auto const takes = [&] { return static_cast<MaskType>(field.GetPropertyLong(Property::MaskDataType)); };
    // "nam" is no column, as happens halfway through typing a name, so the type of the last real
    // column, "id", stays. "name" then makes it a string, and "id" a number again.
    for (auto const& [column, type] :
        { std::pair("nam", MaskType::numeric), { "name", MaskType::string }, { "id", MaskType::numeric } }) {
        field.SetPropertyText(Property::Column, column);
        EXPECT_EQ(takes(), type) << column;
        // Closes the undo step, so that each choice of a column can be undone alone.
        painter->undo.EndStep();
    }
    // Takes back only the last choice, from "id" to "name", and the mask type has to come back in
    // the same step.
    ASSERT_TRUE(painter->undo.Undo());
    EXPECT_EQ(field.GetPropertyText(Property::Column), "name");
    EXPECT_EQ(takes(), MaskType::string);
    // The two names change places. The field stays with the database column name, which is now
    // called "id", so its type must not turn numeric.
    EXPECT_TRUE(ChangeSelect(record, *record.mainObject, "SELECT id AS name, name AS id FROM part"));
    EXPECT_EQ(field.GetPropertyText(Property::Column), "id");
    EXPECT_EQ(takes(), MaskType::string) << "it has the same column as before";
    // A type chosen by hand. It has to outlast the next SELECT, in which the same database column
    // is merely called "day".
    field.SetPropertyLong(Property::MaskDataType, static_cast<int>(MaskType::date));
    EXPECT_TRUE(ChangeSelect(record, *record.mainObject, "SELECT id, name AS day FROM part"));
    EXPECT_EQ(takes(), MaskType::date) << "somebody has chosen it for the texts of this column";
}

TEST_F(GridsheetFieldsTest, StayWhenAnotherSelectHasTheirColumns)
{
    UseDatabase(parts);
    New("SELECT id, name, price FROM part", FieldLayout::free);
    auto const before = Fields();
    // A SELECT that the database refuses and one that is cancelled at the question both have to
    // leave the fields exactly as they were.
    bench.AnswerMessage(TextId::SelectRefused, IDOK);
    EXPECT_FALSE(ChangeSelect(record, *record.mainObject, "SELECT nothing FROM part"));
    bench.AnswerMessage(TextId::FieldsWillGo, IDCANCEL);
    EXPECT_FALSE(ChangeSelect(record, *record.mainObject, "SELECT id, price FROM part"));
    EXPECT_EQ(Fields(), before);
    bench.AnswerMessage(TextId::FieldsWillGo, IDOK);
    // Agreed to this time: "name" goes together with its heading. The fields that went are back
    // after one Undo, as the whole change is one step.
    EXPECT_TRUE(ChangeSelect(record, *record.mainObject, "SELECT price, id, made FROM part"));
    EXPECT_FALSE(Find("name") || Find("name_t"));
    EXPECT_TRUE(Find("price") && Find("price_t"));
    ASSERT_TRUE(painter->undo.Undo());
    EXPECT_EQ(Fields(), before);
}

// Else "in debt" stands in every row afterwards, and nobody knows why.
TEST_F(GridsheetFieldsTest, FollowThoseThatAStyleHas)
{
    UseDatabase(parts);
    New("SELECT id, name FROM part", FieldLayout::free);
    SavedAs("d_style");
    Open("d_style", PainterOpenRequest::inherit);
    // The heir already has "id" and "name" from its ancestor, so only "price" is new, although the
    // SELECT names it first.
    EXPECT_TRUE(
        LayOutFields(record, *record.mainObject, "SELECT price, name, id FROM part", FieldLayout::free));
    auto const columns = ColumnFieldsOf(*record.mainObject);
    ASSERT_EQ(columns.size(), 3u);
    // Each column has to be lower than the one before it and later in the tab order, so the new
    // one shares neither a place nor a tab number with an inherited one.
    for (std::size_t i = 0; i < 2; ++i)
        for (auto const property : { Property::Y, Property::TabOrder })
            EXPECT_LT(columns[i]->GetPropertyLong(property), columns[i + 1]->GetPropertyLong(property));
}

// They would be there again as soon as it is opened or run.
TEST_F(GridsheetFieldsTest, AreHiddenWhenTheyCannotGo)
{
    UseDatabase(parts);
    New("SELECT id, name, price FROM part", FieldLayout::grid);
    SavedAs("d_parts");
    Open("d_parts", PainterOpenRequest::inherit);
    // An inherited field cannot be deleted in the heir, so agreeing to the question hides "name"
    // and its heading instead.
    bench.AnswerMessage(TextId::FieldsWillGo, IDOK);
    EXPECT_TRUE(ChangeSelect(record, *record.mainObject, "SELECT id, price FROM part"));
    SavedAs("d_heir");
    Open("d_heir");
    // The sheet is saved and opened again, and the SELECT has the same columns as before. No
    // answer is handed in: the hidden field must neither be asked about again nor come back into
    // sight.
    EXPECT_TRUE(ChangeSelect(record, *record.mainObject, "SELECT id, price FROM part WHERE price > 0"));
    auto const seen = [&] {
        std::string names;
        for (auto const* const band : { "header", "detail" })
            for (auto const& field : FindBand(*record.mainObject, band)->GetChildren())
                if (field->GetPropertyLong(Property::Visible))
                    names += field->GetName() + ' ';
        return names;
    };
    EXPECT_EQ(seen(), "id_t price_t id price ");
    // The hidden column is still there, between the other two, but takes no room: "price" starts
    // at 8 + the width of "id" + 8.
    auto const columns = ColumnFieldsOf(*record.mainObject);
    ASSERT_EQ(columns.size(), 3u);
    auto const widthOf = [&](int column) { return columns[column]->GetPropertyLong(Property::Width); };
    EXPECT_EQ(columns[2]->GetPropertyLong(Property::X), 16 + widthOf(0));

    // Once the SELECT has "name" again, the hidden field is shown again. It returns to its old
    // place before "price", whatever the order in the SELECT, and "price" moves over by its width
    // and another 8.
    EXPECT_TRUE(ChangeSelect(record, *record.mainObject, "SELECT id, price, name FROM part"));
    EXPECT_EQ(seen(), "id_t name_t price_t id name price ");
    EXPECT_EQ(columns[1]->GetPropertyText(Property::Column), "name");
    EXPECT_EQ(columns[2]->GetPropertyLong(Property::X), 24 + widthOf(0) + widthOf(1));
}

TEST_F(GridsheetFieldsTest, AreNamedWhenASelectLeavesOutWhatTheyNeed)
{
    UseDatabase(parts);
    New("SELECT id, name, price, made FROM part", FieldLayout::free);
    // Two fields need "price" outside their own column, one in an expression for a property and
    // one in a validation message. "made" only needs "id", which every SELECT here keeps, so it
    // must not be named.
    Find("id_t")->SetPropertyText(Property::Expressions, "{\"Visible=price > 0\"}");
    Find("name")->SetPropertyText(Property::ValidationMsg, "'Not for ' + price");
    Find("made")->SetPropertyText(Property::Expressions, "{\"TextColor=if(id = 1, 0, 255)\"}");
    for (std::string const select :
        { "SELECT id, name, made FROM part", "SELECT id, name, cost, made FROM part" }) {
        bench.AnswerMessage(TextId::FieldsWillGo, IDCANCEL);
        EXPECT_FALSE(ChangeSelect(record, *record.mainObject, select));
        auto const asked = bench.shown.back().text;
        // The message keeps two lists apart: fields that go because their column does, and fields
        // that stay but still refer to it. The full stop in the texts searched for makes sure that
        // nothing more is in the list.
        EXPECT_NE(asked.find("so they go: price."), asked.npos) << asked;
        EXPECT_NE(asked.find("another name: id_t, name."), asked.npos) << asked;
        // Prepares the second round, in which the table itself has "cost" instead of "price". The
        // old SELECT can then no longer be run, and the message has to be the same.
        bench.environment.connection->Run("ALTER TABLE part RENAME price TO cost");
    }
}

// The heading of a column goes along with it, and nothing else does.
TEST_F(GridsheetFieldsTest, FollowTheRulesOfAGrid)
{
    UseDatabase(parts);
    New("SELECT id, name, price FROM part", FieldLayout::grid);
    Menu const menu = LoadContextMenu(record, Find("name"));
    EXPECT_TRUE(*GetMenuState(menu, CommandId::FormGridLines, MF_BYCOMMAND) & MF_CHECKED);
    DestroyMenu(menu);
    // The state before the first step and then the one after each step. The loops at the end rely
    // on every step being exactly one undo step.
    std::vector texts { Fields() };
    auto const step = [&](auto const& change) {
        change();
        bench.Run();
        texts.push_back(Fields());
        return texts.back();
    };
    // Goes 6 down as well as to the right. The check of Y further on shows that a column in a grid
    // does not leave its row.
    auto const move = [&] { bench.Drag(CentreOf("name"), CentreOf("name") + Point { 200, 6 }); };
    auto const alike = [&](std::string_view a, std::string_view b) {
        return Find(a)->GetPropertyLong(Property::X) == Find(b)->GetPropertyLong(Property::X)
            && Find(a)->GetPropertyLong(Property::Width) == Find(b)->GetPropertyLong(Property::Width);
    };
    record.grid.on = false;
    // Selects "name", and it stays selected throughout: the left arrow and the delete command
    // below both act on it.
    bench.Click(CentreOf("name"));
    step(move);
    EXPECT_TRUE(alike("name", "name_t") && alike("id", "id_t") && alike("price", "price_t"));
    EXPECT_EQ(Row(), "id price name ") << "it was moved behind the next one";
    EXPECT_LT(Find("price")->GetPropertyLong(Property::TabOrder),
        Find("name")->GetPropertyLong(Property::TabOrder));
    EXPECT_EQ(Find("name")->GetPropertyLong(Property::Y), Find("id")->GetPropertyLong(Property::Y));
    step([&] { Find("name")->SetPropertyLong(Property::Width, 777); });
    EXPECT_TRUE(alike("name", "name_t"));
    // One key press moves the column a whole place, past "price", and not by a few units.
    step([&] { bench.Key(VK_LEFT); });
    EXPECT_EQ(Row(), "id name price ");
    step([&] { Find("price_t")->SetPropertyLong(Property::X, 0); });
    EXPECT_EQ(Row(), "price id name ") << "a heading takes its column along";
    // All columns of the row take the new height, and the band grows to 8 + 100 + 8 = 116. The
    // headings in the other band keep their 72.
    step([&] { Find("price")->SetPropertyLong(Property::Height, 100); });
    EXPECT_EQ(Find("id")->GetPropertyLong(Property::Height), 100);
    EXPECT_EQ(Find("detail")->GetPropertyLong(Property::Height), 116);
    EXPECT_EQ(Find("id_t")->GetPropertyLong(Property::Height), 72);
    step([&] { Find("id_t")->SetPropertyLong(Property::Y, 80); });
    step([&] { Find("price_t")->SetPropertyLong(Property::Height, 100); });
    // 80 for the lower place, 100 for the height and 8 for the margin make 188.
    EXPECT_EQ(Find("header")->GetPropertyLong(Property::Height), 188) << "the lower one is still seen";
    step([&] { bench.Choose(CommandId::EditDelete); });
    EXPECT_FALSE(Find("name") || Find("name_t"));
    EXPECT_TRUE(Find("id_t") && Find("price_t"));
    EXPECT_EQ(Row(), "price id ");
    step([&] { Find("price")->SetPropertyLong(Property::Visible, false); });
    EXPECT_FALSE(Find("price_t")->GetPropertyLong(Property::Visible));
    EXPECT_EQ(Find("id")->GetPropertyLong(Property::X), 8) << "it takes no room";

    // Starts at the state before the last step, since the last text is what stands there now, and
    // goes back to the first. The loop after it goes forward through the same texts.
    for (auto text = texts.rbegin() + 1; text != texts.rend(); ++text) {
        ASSERT_TRUE(painter->undo.Undo());
        EXPECT_EQ(Fields(), *text);
    }
    for (auto text = texts.begin() + 1; text != texts.end(); ++text) {
        ASSERT_TRUE(painter->undo.Redo());
        EXPECT_EQ(Fields(), *text);
    }
}

TEST_F(GridsheetFieldsTest, BecomeColumnsUnderTheirHeadingsInAGrid)
{
    UseDatabase(parts);
    New("SELECT id, price FROM part", FieldLayout::free);
    {
        SelectionChange selection(record);
        selection.Clear();
        selection.Add(*Find("price"));
        selection.Add(*Find("price_t"));
    }
    bench.Choose(CommandId::EditCopy);
    New("SELECT id, name FROM part", FieldLayout::grid);
    // In the free form the heading stood in the detail band next to its column. Pasting into a
    // grid has to part the two, with the heading in the header above its column.
    bench.Choose(CommandId::EditPaste);
    ASSERT_TRUE(Find("price") && Find("price_t"));
    EXPECT_EQ(Find("price_t")->parent, Find("header"));
    EXPECT_EQ(Find("price_t")->GetPropertyLong(Property::X), Find("price")->GetPropertyLong(Property::X));
    // The size of the literal counts its closing zero, just as Row() ends in a space, so both are
    // 14. The order of the columns is left open, while Row() itself checks that they leave no gap.
    EXPECT_EQ(Row().size(), std::size("id name price"));
}

// The ancestor has got a column that its descendant had already.
TEST_F(GridsheetFieldsTest, AreRenamedTogetherWithTheirHeadings)
{
    // The same declarations go into the ancestor and the heir. In the heir they name the plain
    // types and not the ancestor's objects, so they are fields of its own with names already
    // taken.
    std::string const phone = R"(type phone from gridsheetcolumn within detail
end type
type phone_t from gridsheettext within header
end type
)";
    library.Write("d_base.srd", R"(global type d_base from gridsheetobject
end type
type header from gridsheetband within d_base
end type
type detail from gridsheetband within d_base
end type
)" + phone);
    library.Write("d_heir.srd", R"(global type d_heir from d_base
end type
type header from d_base`header within d_heir
end type
type detail from d_base`detail within d_heir
end type
)" + phone);
    bench.AnswerMessage(TextId::ResetDuplicateNames, IDYES);
    Open("d_heir");
    EXPECT_TRUE(Find("phone")->IsInherited() && Find("phone_t")->IsInherited());
    // The heading becomes "phone1_t" and not "phone_t1": it is found by the name of its column
    // with "_t" behind it, so the pair has to be renamed as one.
    EXPECT_TRUE(Find("phone1") && Find("phone1_t"));
}

// Whatever another SELECT calls them. "name" is protected, and stays so.
TEST_F(GridsheetFieldsTest, GoAlongWithTheirColumns)
{
    UseDatabase("CREATE TABLE firm (id integer PRIMARY KEY, name varchar(20));"
                "CREATE TABLE deal (id integer PRIMARY KEY, name varchar(20), firm integer, boss integer);");
    struct {
        char const *before, *after;
        std::vector<TextId> messages;
        // A column that is new in a SELECT gets no field, as "firm" in the first case. Of two
        // columns with the same name the second is called after its table too, so a field whose
        // column moves to second place shows "deal.name". If only the other table's "name" is
        // left, the field goes rather than show foreign data. Where nothing comes straight from
        // the old column, as with upper(name) or another table, the name decides.
        char const *fields, *updateTable; // which column each one shows, with its tab number
    } const cases[] = {
        { "SELECT id, name FROM deal", "SELECT firm, id, name FROM deal", {}, "id=id 10, name=name 0",
            "deal" },
        { "SELECT id, name FROM deal",
            "SELECT deal.id, firm.name, deal.name FROM deal JOIN firm ON firm.id = firm", {},
            "id=id 10, name=deal.name 0", "deal" },
        { "SELECT id, name FROM deal", "SELECT deal.id, firm.name FROM deal JOIN firm ON firm.id = firm",
            { TextId::FieldsWillGo }, "id=id 10", "deal" },
        { "SELECT a.id, a.name, b.name FROM deal a JOIN deal b ON b.id = a.boss",
            "SELECT a.id, b.name, a.name FROM deal a JOIN deal b ON b.id = a.boss", {},
            "id=id 10, name=deal.name 0, deal_name=name 0", "deal" },
        { "SELECT a.id, a.name AS name, b.name AS chief FROM deal a JOIN deal b ON b.id = a.boss",
            "SELECT a.id, a.name AS chief, b.name AS name FROM deal a JOIN deal b ON b.id = a.boss", {},
            "id=id 10, name=chief 0, chief=name 0", "deal" },
        { "SELECT id, name, firm FROM deal", "SELECT name, firm FROM deal",
            { TextId::FieldsWillGo, TextId::NoUpdateTable }, "name=name 0, firm=firm 30", "deal" },
        { "SELECT id, name FROM deal", "SELECT upper(name) AS name, id FROM deal", {},
            "id=id 10, name=name 0", "deal" },
        { "SELECT id, name, boss FROM deal", "SELECT * FROM firm", { TextId::FieldsWillGo },
            "id=id 10, name=name 0", "firm" },
    };
    for (auto const& c : cases) {
        New(c.before, FieldLayout::free);
        // A tab number set by hand, which has to survive every change below.
        Find("name")->SetPropertyLong(Property::TabOrder, 0);
        // In the order in which the messages will come up.
        for (auto const message : c.messages)
            bench.AnswerMessage(message, IDOK);
        EXPECT_TRUE(ChangeSelect(record, *record.mainObject, c.after));
        std::string fields;
        for (auto const* const field : ColumnFieldsOf(*record.mainObject))
            fields += (fields.empty() ? "" : ", ") + field->GetName() + '='
                + field->GetPropertyText(Property::Column) + ' ' + field->GetPropertyText(Property::TabOrder);
        EXPECT_EQ(fields, c.fields) << c.after;
        EXPECT_EQ(record.mainObject->GetPropertyText(Property::UpdateTable), c.updateTable) << c.after;
    }
}

// What cannot be read is not gone.
TEST_F(GridsheetFieldsTest, KeepTheirSettingsWhileTheDatabaseIsAway)
{
    UseDatabase(parts);
    New("SELECT id, name FROM part", FieldLayout::free);
    auto const before = Fields();
    std::string reason;
    auto const other = Connection::Open(bench.environment.connection->File(), reason);
    // Another connection to the same file locks it, so the painter cannot read which columns the
    // SELECT has. The change is refused with the reason, and nothing may be taken for missing.
    ASSERT_TRUE(other->Run("BEGIN EXCLUSIVE"));
    bench.AnswerMessage(TextId::SelectRefused, IDOK);
    EXPECT_FALSE(ChangeSelect(record, *record.mainObject, "SELECT id, name, price FROM part"));
    EXPECT_NE(bench.shown.back().text.find("in use by another program"), std::string::npos);
    // Releases the lock and puts a copy in place of the table. CREATE TABLE AS SELECT takes over
    // columns and rows but no primary key.
    ASSERT_TRUE(
        other->Run("ROLLBACK; ALTER TABLE part RENAME TO old; CREATE TABLE part AS SELECT * FROM old"));
    bench.AnswerMessage(TextId::NoUpdateTable, IDOK);
    EXPECT_TRUE(ChangeSelect(record, *record.mainObject, "SELECT id, name, price FROM part"));
    EXPECT_NE(bench.shown.back().text.find("The table \"part\" has no key."), std::string::npos);
    // Without a key no update table can be found, but the one that was set stays, and so do the
    // tab numbers.
    EXPECT_EQ(Fields(), before);
    EXPECT_EQ(record.mainObject->GetPropertyText(Property::UpdateTable), "part");
}

TEST_F(GridsheetFieldsTest, AreNamedWhenTheirExpressionLosesAColumn)
{
    UseDatabase(parts);
    New("SELECT id, name FROM part", FieldLayout::free);
    // Adds "price" to the SELECT without a field for it, so the computed field below is the only
    // one that needs it.
    EXPECT_TRUE(ChangeSelect(record, *record.mainObject, "SELECT id, name, price FROM part"));
    bench.Choose(CommandId::ToolComputedField);
    bench.Click(OnScreen({ 300, 60 }));
    auto& total = *record.selectionList.First();
    total.SetPropertyText(Property::Expression, "sum(price for all)");
    bench.AnswerMessage(TextId::FieldsWillGo, IDCANCEL);
    EXPECT_FALSE(ChangeSelect(record, *record.mainObject, "SELECT id, name FROM part"));
    // The full stop ends the list of names, so the name of the computed field has to be the last
    // in it.
    EXPECT_NE(bench.shown.back().text.find(total.GetName() + '.'), std::string::npos)
        << bench.shown.back().text;
}

}
