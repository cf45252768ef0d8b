/*
 * Tells how the attributes of a Gridsheet control, of the object it shows and of the fields in
 * that object are stored and used. Tables pair each property with the function that stores it in
 * the attribute block. Where a stored name stands for another Gridsheet, a settle function loads
 * that class and keeps what is needed of it until the name changes. TellControl then hands the
 * result to the window, and the last table joins system types to their kinds.
 */
#include "platform/CodePage.h"
#include "platform/gridsheet/Grid.h"
#include "platform/gridsheet/GridsheetFunctions.h"
#include "platform/runtime/Classes.h"
#include "platform/runtime/Instances.h"
#include "platform/runtime/controls/AttributeStores.h"
#include "platform/windows/OwnStyles.h"

// A Gridsheet, its bands, and what lies in them. Lines and shapes are those of windows.

namespace {

using Field = GridsheetFieldExtension;

// Retrieve looks in the SELECT for arguments that a script left out. If linkColumns is not empty
// it takes the grid for a detail, and asks for no criteria.
constexpr AttributeRow gridsheetRows[] = {
    { Property::Select, Store<&GridsheetExtension::select> },
    { Property::UpdateTable, Store<&GridsheetExtension::updateTable> },
    { Property::LinkColumns, Store<&GridsheetExtension::linkColumns> },
    { Property::Gridlines, Store<&GridsheetExtension::gridlines> },
    { Property::Grid, Store<&GridsheetExtension::isGrid> },
};

// The number is cast before it is checked, so it may be no style at all. Whatever is not listed
// becomes a plain edit field.
bool StoreEditStyle(AttributeBlock& block, Value const& value)
{
    auto const style = static_cast<EditStyle>(value.Integer());
    switch (style) {
    case EditStyle::dropDownList:
    case EditStyle::checkBox:
    case EditStyle::radioButtons:
    case EditStyle::dropDownGridsheet:
    case EditStyle::editMask:
        return Assign(block.As<Field>().editStyle, style);
    default:
        return Assign(block.As<Field>().editStyle, EditStyle::edit);
    }
}

bool StoreCodes(AttributeBlock& block, Value const& value)
{
    return Assign(block.As<Field>().codes, ReadCodeTable(value.Text()));
}

// The control of the current cell gets it.
template<PropertyWord word>
bool StoreForControl(AttributeBlock& block, Value const& value)
{
    // The value is kept unread under its property. The word is a template argument because the
    // function gets only block and value, and could not tell otherwise which property is meant.
    return Assign(block.As<Field>().control[word], value);
}

constexpr AttributeRow fieldRows[] = {
    { Property::StrikeOut, Store<&LogFont::strikeOut> },
    { Property::Alignment, Store<&Field::alignment> },
    { Property::Border, StoreBorder },
    { Property::AutoHeight, Store<&Field::autoHeight> },
    { Property::Expressions, Store<&Field::expressions> },
    { Property::Column, Store<&Field::column> },
    { Property::Expression, Store<&Field::expression> },
    { Property::Format, Store<&Field::format> },
    { Property::Validation, Store<&Field::validation> },
    { Property::ValidationMsg, Store<&Field::validationMessage> },
    { Property::EditStyle, StoreEditStyle },
    { Property::DisplayData, StoreCodes },
    { Property::ValidateCode, Store<&Field::onlyCodes> },
    { Property::DataObject, Store<&Field::dataObject> },
    { Property::DisplayColumn, Store<&Field::displayColumn> },
    { Property::DataColumn, Store<&Field::dataColumn> },
    { Property::Limit, StoreForControl<Property::Limit> },
    { Property::TextCase, StoreForControl<Property::TextCase> },
    { Property::Password, StoreForControl<Property::Password> },
    { Property::DisplayOnly, StoreForControl<Property::DisplayOnly> },
    { Property::AutoHScroll, StoreForControl<Property::AutoHScroll> },
    { Property::MaskDataType, StoreForControl<Property::MaskDataType> },
    { Property::Mask, StoreForControl<Property::Mask> },
    { Property::AutoSkip, StoreForControl<Property::AutoSkip> },
    { Property::UseCodeTable, StoreForControl<Property::UseCodeTable> },
    { Property::Spin, StoreForControl<Property::Spin> },
    { Property::Increment, StoreForControl<Property::Increment> },
    { Property::MinMax, StoreForControl<Property::MinMax> },
    { Property::ShowList, StoreForControl<Property::ShowList> },
    { Property::AllowEdit, StoreForControl<Property::AllowEdit> },
    { Property::ThreeState, StoreForControl<Property::ThreeState> },
    { Property::LeftText, StoreForControl<Property::LeftText> },
    { Property::Criteria, StoreForControl<Property::Criteria> },
    { Property::CriteriaEqual, StoreForControl<Property::CriteriaEqual> },
    { Property::CriteriaEdit, StoreForControl<Property::CriteriaEdit> },
};

// The name is looked up from the entry of the class that uses it, and as a GridsheetObject only.
// Null when the name is empty or not found.
Ref<Instance> FindGridsheet(AttributeBlock const& block, std::string const& name)
{
    auto const user = block.classInfo ? vmGetInstanceClass(*block.classInfo) : ClassRef();
    auto const found = name.empty()
        ? ClassRef()
        : vmLoadNamedClass(*block.runtime, user.entry, name, SystemType::GridsheetObject);
    return found ? vmCreateDefaultInstance(*block.runtime, found) : nullptr;
}

// Goes through the object and all that lies in it, parents before children. It only appends, so
// the list has to be emptied before the first call.
void FindComputed(Runtime& runtime, Instance const& object, ShownChoices& choices)
{
    auto const ref = vmGetInstanceClass(object);
    auto const type = vmGetSystemType(runtime, ref);
    if (type == SystemType::GridsheetCompute)
        choices.choicesComputed.emplace_back(vmGetClassName(runtime, ref),
            vmGetValue(object, FindProperty(type, Property::Expression)->field).Text());
    // 0 is a field like others; a negative number means that the type has no children.
    if (int const field = KindOf(type).childrenField; field >= 0)
        for (auto const& child : vmGetArrayField(object, field))
            if (child)
                FindComputed(runtime, *child, choices);
}

// Only a drop-down Gridsheet needs another object. choicesOf keeps the name that was read last, so
// a change of other attributes loads nothing again.
void SettleField(AttributeBlock& block)
{
    auto& own = block.As<Field>();
    if (!block.runtime || own.editStyle != EditStyle::dropDownGridsheet
        || SameName(own.choicesOf, own.dataObject))
        return;
    // Set before the class is looked for, so a name that is not found is not tried at each
    // settling. Its SELECT and computed fields are left empty.
    own.choicesOf = own.dataObject;
    auto const gridsheet = FindGridsheet(block, own.dataObject);
    auto const field = FindProperty(SystemType::GridsheetObject, Property::Select)->field;
    own.choicesSelect = gridsheet ? vmGetValue(*gridsheet, field).Text() : std::string();
    own.choicesComputed.clear();
    if (gridsheet)
        FindComputed(*block.runtime, *gridsheet, own);
}

// It has no windowClass, as the grid draws its values itself. SettleField needs both edit style
// and data object, so it cannot be part of storing either.
constexpr ControlKind field { .rows = fieldRows, .makeExtension = Make<Field>, .settleStyles = SettleField };

// The first of the StyleBits are window styles, the second extended ones; MinBox therefore leaves
// the first at 0.
constexpr AttributeRow controlRows[] = {
    { Property::ControlMenu, StoreFlag<StyleBits { WS_SYSMENU }> },
    { Property::MinBox, StoreFlag<StyleBits { 0, WS_EX_MINIMIZEBOX }> },
    { Property::MaxBox, StoreFlag<StyleBits { 0, WS_EX_MAXIMIZEBOX }> },
    { Property::TitleBar, StoreFlag<StyleBits { WS_CAPTION }> },
    { Property::HScrollBar, StoreFlag<StyleBits { WS_HSCROLL }> },
    { Property::VScrollBar, StoreFlag<StyleBits { WS_VSCROLL }> },
    { Property::HSplitScroll, StoreFlag<StyleBits { GS_HSPLITSCROLL }> },
    { Property::LiveScroll, StoreFlag<StyleBits { GS_LIVESCROLL }> },
    { Property::RightToLeft, StoreFlag<StyleBits { 0, WS_EX_RIGHT | WS_EX_LEFTSCROLLBAR }> },
    { Property::DataObject, Store<&GridsheetControlExtension::dataObject>, WindowNeed::content },
    { Property::Icon, Store<&GridsheetControlExtension::icon> },
};

void SettleControl(AttributeBlock& block)
{
    auto& own = block.As<GridsheetControlExtension>();
    if (!block.runtime || (own.shown && own.shown->name == own.dataObject))
        return;
    auto const instance = FindGridsheet(block, own.dataObject);
    auto shown = instance ? vmFillAttributes(*block.runtime, instance)
                          : KindOf(SystemType::GridsheetObject).defaults;
    // The check at the top compares this name, so it has to be the one asked for even where the
    // defaults stand in. Otherwise each settling would load again.
    shown.name = own.dataObject;
    own.shown = std::make_shared<AttributeBlock const>(std::move(shown));
}

void TellControl(AttributeBlock const& block)
{
    if (auto const& shown = block.As<GridsheetControlExtension>().shown) {
        // The columns have to be known before samples can fill them. While the program runs the
        // count is 0, and no samples are shown.
        gsDescribeRows(block.window, *shown);
        gsShowSamples(block.window, block.isRunning ? 0 : 2);
    }
}

// GridWindow reads its scrolling styles only when it is constructed, so a change of styles needs a
// new window.
ControlKind const control { .windowClass = gridClass,
    .style = childStyle | WS_CLIPCHILDREN,
    .frame = Frame::byBorder,
    .rows = controlRows,
    .makeExtension = Make<GridsheetControlExtension>,
    .settleStyles = SettleControl,
    .newStyles = WindowNeed::newWindow,
    .tellWindow = TellControl,
    .functions = GridsheetFunctions() };

// Objects of one file are initialised in the order in which they stand: `control` has to come
// before these rows, and they before the table.
KindRow const rows[] = {
    { SystemType::Gridsheet, control },
    { SystemType::GridsheetObject, { .rows = gridsheetRows, .makeExtension = Make<GridsheetExtension> } },
    { SystemType::GridsheetText, field },
    { SystemType::GridsheetColumn, field },
    { SystemType::GridsheetCompute, field },
};
KindTable const table(rows);

}
