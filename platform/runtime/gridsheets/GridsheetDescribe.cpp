/*
 * Answers questions about a gridsheet in text form, up to its full syntax. DescribeGridsheet
 * splits the questions, and Ask settles for each which object is meant: the gridsheet, one of its
 * bands or a named object. Answers that are no plain property come from AskWhole and AskObject; if
 * they have none, the attribute is mapped to a property and its value is written by the functions
 * of GridsheetAttributes. The gridsheet is only read. An empty text means no answer all the way
 * up, and becomes "?" only at the end.
 */
#include "platform/CodePage.h"
#include "platform/catalogue/PropertyWords.h"
#include "platform/catalogue/TypeCodes.h"
#include "platform/runtime/gridsheets/GridsheetAttributes.h"
#include "platform/source/GridsheetTexts.h"
#include "platform/values/CodeTable.h"
#include "platform/values/Colours.h"

#include <algorithm>

namespace {

using Object = GridsheetAccess::Object;

constexpr std::string_view lineEnd = "\r\n";

// The value has to be escaped already, since a bare quote would end it early.
std::string Assignment(std::string const& attribute, std::string const& value)
{
    return attribute + "='" + value + '\'';
}

// The expression that gives the property another value for each row.
std::string ExpressionOf(GridsheetAccess const& gridsheet, Object const& object, std::string_view property)
{
    if (!FindProperty(object.type, Property::Expressions))
        return {};
    auto const expressions = gridsheet.Get(object.name, Property::Expressions);
    // Each item reads "property=expression". Only the first "=" divides it, so the expression may
    // hold others, as in "Color=if(a=1,2,3)".
    for (auto const& item : expressions.Items())
        if (auto const equals = item.Text().find('=');
            equals != std::string::npos && SameName(item.Text().substr(0, equals), property))
            return item.Text().substr(equals + 1);
    return {};
}

std::string ValueOf(GridsheetAccess const& gridsheet, Object const& object, PropertyRow const& property,
    std::string_view attribute)
{
    auto const value = gridsheet.Get(object.name, property.word);
    return WriteAttribute(property, attribute, value);
}

// All that differs from the class, as a list of a clause or of an object.
std::string Attributes(GridsheetAccess const& gridsheet, Object const& object)
{
    std::string text;
    auto const add = [&](std::string const& assignment) { text += (text.empty() ? "" : " ") + assignment; };
    bool const isSolid = DescendsFrom(object.type, SystemType::DrawnShape) && object.type != SystemType::Line
        && gridsheet.Get(object.name, Property::FillPattern).Integer() == 0;
    for (auto const* property : PropertiesOf(object.type)) {
        auto const word = property ? property->word : noProperty;
        // These three are written elsewhere: expressions behind their values, Kind as the word
        // before the bracket, Attributes at the end of the list.
        if (!property || !property->IsSaved() || word == Property::Expressions || word == Property::Kind
            || word == Property::Attributes)
            continue;
        auto const expression = ExpressionOf(gridsheet, object, property->name);
        auto const value = gridsheet.Get(object.name, word);
        // A default value is left out, unless an expression hangs on it, which would be lost.
        if (value == DefaultValue(*property) && expression.empty())
            continue;
        // For a shape both words lead back to FillColor: a solid one writes brush.color, one with
        // a pattern, or a line, background.color.
        auto const attribute = word == Property::FillColor && !isSolid
            ? std::string("background.color")
            : AttributeOfProperty(object.type, *property);
        auto written = EscapeAttribute(WriteAttribute(*property, attribute, value));
        // The mark "~t" parts the value from the expression. It is added after escaping, or its
        // own tilde would be doubled.
        if (!expression.empty())
            written += "~t" + EscapeAttribute(expression);
        add(Assignment(attribute, written));
    }
    // Added as they stand, without being escaped or put between quotes like the single properties
    // above.
    if (object.type == SystemType::GridsheetOther)
        if (auto const others = gridsheet.Get(object.name, Property::Attributes).Text(); !others.empty())
            add(others);
    return text;
}

std::string Syntax(GridsheetAccess const& gridsheet)
{
    // Kept apart so that all bands come before the other objects, in whatever order Objects()
    // gives them.
    std::string bands, objects;
    for (auto const& object : gridsheet.Objects()) {
        auto const attributes = Attributes(gridsheet, object);
        if (object.type == SystemType::GridsheetBand) {
            bands.append(object.name).append("(").append(attributes).append(")").append(lineEnd);
            continue;
        }
        auto const kind = object.type == SystemType::GridsheetOther
            ? gridsheet.Get(object.name, Property::Kind).Text()
            : std::string(KindWord(object));
        objects += kind + "(name=" + object.name + " band=" + object.band
            + (attributes.empty() ? "" : " " + attributes) + ')';
        objects += lineEnd;
    }
    // The empty name stands for the gridsheet itself, which has no entry of its own in the loop
    // above.
    auto const whole = Attributes(gridsheet, { {}, {}, SystemType::GridsheetObject });
    return "gridsheet(" + whole + ')' + std::string(lineEnd) + bands + objects;
}

// nullopt means that the question is none of these and Ask has to look further. An empty text is
// an answer, as for "objects" when there are none.
std::optional<std::string> AskWhole(GridsheetAccess const& gridsheet, std::string_view attribute)
{
    if (SameName(attribute, "syntax"))
        return Syntax(gridsheet);
    if (SameName(attribute, "column.count"))
        return std::to_string(gridsheet.Columns().size());
    if (SameName(attribute, "table.select.attribute"))
        return gridsheet.Get({}, Property::Select).Text();
    if (SameName(attribute, "querymode"))
        return "no";
    if (!SameName(attribute, "objects"))
        return {};
    std::string names;
    for (auto const& object : gridsheet.Objects())
        if (object.type != SystemType::GridsheetBand)
            names += (names.empty() ? "" : "\t") + object.name;
    return names;
}

std::optional<std::string> AskObject(
    GridsheetAccess const& gridsheet, Object const& object, std::string_view attribute)
{
    bool const isShape = DescendsFrom(object.type, SystemType::DrawnShape);
    bool const isColumn = object.type == SystemType::GridsheetColumn;
    if (SameName(attribute, "band"))
        return object.band;
    if (SameName(attribute, "name"))
        return object.name;
    if (SameName(attribute, "type"))
        return std::string(KindWord(object));
    if (SameName(attribute, "background.mode")) {
        auto const ground = gridsheet.Get(object.name, isShape ? Property::FillColor : Property::BackColor);
        return ground.Integer() == TransparentColour ? "1" : "0";
    }
    if (isColumn && (SameName(attribute, "id") || SameName(attribute, "coltype"))) {
        auto const columns = gridsheet.Columns();
        auto const name = gridsheet.Get(object.name, Property::Column).Text();
        auto const found
            = std::ranges::find_if(columns, [&](auto const& each) { return SameName(each.name, name); });
        // A column object whose data column is not among Columns() has neither id nor type, and
        // the question ends as "?".
        if (found == columns.end())
            return std::string();
        return SameName(attribute, "id") ? std::to_string(found - columns.begin() + 1) : found->type;
    }
    if (auto const found = std::ranges::find(checkBoxValues, LowerName(attribute));
        isColumn && found != std::end(checkBoxValues)) {
        auto const codes = ReadCodeTable(gridsheet.Get(object.name, Property::DisplayData).Text());
        // The place in checkBoxValues is the row: with two rows in the code table, checkbox.off
        // takes row 1, and checkbox.other, which would be row 2, gives an empty text.
        auto const index = static_cast<std::size_t>(found - checkBoxValues);
        return index < codes.size() ? codes[index].value : std::string();
    }
    return {};
}

std::string Ask(
    GridsheetAccess const& gridsheet, std::vector<Object> const& objects, std::string_view question)
{
    // Only the first point divides: "gridsheet.header.height" gives the name "gridsheet" and the
    // attribute "header.height". Without a point the attribute is empty.
    auto const point = std::min(question.find('.'), question.size());
    auto name = question.substr(0, point), attribute = question.substr(std::min(point + 1, question.size()));
    auto const find = [&](std::string_view wanted) {
        return std::ranges::find_if(objects, [&](Object const& each) { return SameName(each.name, wanted); });
    };
    Object object { {}, {}, SystemType::GridsheetObject };
    if (!SameName(name, "gridsheet")) {
        auto const found = find(name);
        if (found == objects.end())
            return {};
        object = *found;
    } else if (auto const answer = AskWhole(gridsheet, attribute)) {
        return *answer;
    } else if (auto const band = find(attribute.substr(0, attribute.find('.')));
               band != objects.end() && band->type == SystemType::GridsheetBand) {
        object = *band;
        // Drops the band's name and its point, so "header.height" becomes "height"; the minimum
        // covers a band named without an attribute.
        attribute.remove_prefix(std::min(object.name.size() + 1, attribute.size()));
    }
    if (auto const answer = object.name.empty() ? std::nullopt : AskObject(gridsheet, object, attribute))
        return *answer;
    auto const* const property = PropertyOfAttribute(object.type, attribute);
    if (!property || !property->IsSaved())
        return {};
    auto const expression = ExpressionOf(gridsheet, object, property->name);
    return ValueOf(gridsheet, object, *property, attribute) + (expression.empty() ? "" : "~t" + expression);
}

}

std::string DescribeGridsheet(GridsheetAccess const& gridsheet, std::string_view text)
{
    auto const objects = gridsheet.Objects();
    std::string answers;
    // Questions are parted by tabs and answers by line feeds, one for one. As begin may equal the
    // size, an empty text or a final tab still asks one empty question.
    for (std::size_t begin = 0; begin <= text.size();) {
        auto const end = std::min(text.find('\t', begin), text.size());
        auto const answer = Ask(gridsheet, objects, text.substr(begin, end - begin));
        answers += (begin ? "\n" : "") + (answer.empty() ? std::string("?") : answer);
        begin = end + 1;
    }
    return answers;
}
