#include "platform/runtime/AttributeStores.h"

// A Gridsheet, its bands, and what lies in them. Lines and shapes are those of windows.

namespace {

using Field = GridsheetFieldExtension;

constexpr AttributeRow gridsheetRows[] = {
    { Property::Select, Store<&GridsheetExtension::select> },
    { Property::UpdateTable, Store<&GridsheetExtension::updateTable> },
    { Property::LinkColumns, Store<&GridsheetExtension::linkColumns> },
    { Property::Gridlines, Store<&GridsheetExtension::gridlines> },
};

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
};

constexpr ControlKind field { .rows = fieldRows, .makeExtension = Make<Field> };

constexpr KindRow rows[] = {
    { SystemType::GridsheetObject, { .rows = gridsheetRows, .makeExtension = Make<GridsheetExtension> } },
    { SystemType::GridsheetText, field },
    { SystemType::GridsheetColumn, field },
    { SystemType::GridsheetCompute, field },
};
KindTable const table(rows);

}
