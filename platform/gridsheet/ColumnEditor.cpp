/*
 * Turns the edit style of a column into the control for its current cell: a combo box or a plain
 * edit field, with its length limit and the code table as choices. TextOf and ValueOf then
 * translate between stored value and shown text, and what the table does not hold passes through
 * unchanged.
 */
#include "platform/gridsheet/ColumnEditor.h"

#include "platform/runtime/Catalogue.h"
#include "platform/runtime/PropertyWords.h"
#include "platform/windows/Controls.h"

#include <algorithm>

ColumnEditor::ColumnEditor(AttributeBlock const& column)
{
    auto const& look = column.As<GridsheetFieldExtension>();
    // A property that the column does not set counts as 0.
    auto const number = [&](PropertyWord word) {
        auto const found = look.control.find(word);
        return found == look.control.end() ? 0 : static_cast<int>(found->second.Integer());
    };
    for (auto const& [text, value] : look.codes)
        choices.push_back({ text, value });
    field.limit = number(Property::Limit);
    if (look.editStyle == EditStyle::dropDownList) {
        field.className = "ComboBox";
        field.style = number(Property::AllowEdit) ? CBS_DROPDOWN : CBS_DROPDOWNLIST;
    } else {
        field.className = "Edit";
        field.style = ES_AUTOHSCROLL;
    }
}

std::string ColumnEditor::TextOf(std::string const& value) const
{
    auto const found = std::ranges::find(choices, value, &Choice::value);
    return found == choices.end() ? value : found->text;
}

std::string ColumnEditor::ValueOf(std::string const& text) const
{
    auto const found = std::ranges::find(choices, text, &Choice::text);
    return found == choices.end() ? text : found->value;
}
