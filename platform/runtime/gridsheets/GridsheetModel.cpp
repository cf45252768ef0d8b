/*
 * Holds a gridsheet as one flat list: the gridsheet itself first, under an empty name, then each
 * band followed by the objects that lie in it. Items keep only values that were stated, and Get
 * fills in the defaults of the catalogue. Create inserts where this order stays intact, because
 * Block relies on it when it rebuilds the nested blocks. Source writes the same list as source
 * text.
 */
#include "platform/runtime/gridsheets/GridsheetModel.h"

#include "platform/CodePage.h"
#include "platform/catalogue/TypeCodes.h"
#include "platform/runtime/Instances.h"
#include "platform/runtime/controls/ControlKinds.h"
#include "platform/values/Formats.h"
#include "platform/values/Literals.h"

#include <algorithm>

namespace {

constexpr std::string_view endOfType = "end type\r\n";
constexpr std::string_view bandOrder[] = { "header", "detail", "summary", "footer" };

// As source text has it.
std::string SourceValue(PropertyRow const& property, Value const& value)
{
    if (property.isList) {
        std::vector<std::string> texts;
        for (auto const& item : value.Items())
            texts.push_back(item.Text());
        return FormatStringList(texts);
    }
    // Enumerated words go first, since the switch would write the bare number for them.
    if (auto const* const word = FindEnumeratedWord(property.type, static_cast<int>(value.Integer())))
        return std::string(word->word);
    switch (property.type) {
    case SimpleType::String:
        return '"' + EscapeSourceText(value.Text()) + '"';
    case SimpleType::Boolean:
        return value.Integer() ? "true" : "false";
    case SimpleType::Double:
        return vmFormatNumber(value.Double(), "[GENERAL]");
    default:
        return std::to_string(value.Integer());
    }
}

}

GridsheetModel::GridsheetModel(AttributeBlock const& gridsheet)
{
    // Add takes an empty list as the sign that it has the gridsheet itself, so the list must be
    // empty before it starts.
    items.clear();
    Add(gridsheet, {});
}

void GridsheetModel::Add(AttributeBlock const& block, std::string const& band)
{
    // The first item loses its name, which is how Find and Source know the gridsheet.
    Item item { { items.empty() ? std::string() : block.name, band, block.typeCode }, {} };
    if (block.classInfo)
        for (auto const& [field, value] : vmGetChangedFields(*block.classInfo))
            if (auto const* const property = FindPropertyByField(block.typeCode, field);
                property && property->IsSaved())
                item.values[property->word] = *value;
    items.push_back(std::move(item));
    // Goes down at once, so the objects of a band directly follow it. Bands carry no band name of
    // their own, and Source finds them by that.
    for (auto const& child : block.children)
        Add(child, child.typeCode == SystemType::GridsheetBand ? std::string() : block.name);
}

std::vector<GridsheetAccess::Object> GridsheetModel::Objects() const
{
    std::vector<Object> objects;
    for (auto const& item : items)
        if (!item.object.name.empty())
            objects.push_back(item.object);
    return objects;
}

GridsheetModel::Item const* GridsheetModel::Find(std::string_view name) const
{
    auto const found
        = std::ranges::find_if(items, [&](Item const& item) { return SameName(item.object.name, name); });
    return found == items.end() ? nullptr : &*found;
}

// An unknown name, or a property that the type lacks, gives an empty Value; a known but unstated
// one gives its default.
Value GridsheetModel::Get(std::string_view name, PropertyWord property) const
{
    auto const* const item = Find(name);
    auto const* const row = item ? FindProperty(item->object.type, property) : nullptr;
    if (!row)
        return {};
    auto const found = item->values.find(property);
    return found == item->values.end() ? DefaultValue(*row) : found->second;
}

void GridsheetModel::Set(std::string_view name, PropertyWord property, Value const& value)
{
    auto const* const item = Find(name);
    // Find only lends a const item, so its distance from the start gives the place to write to. An
    // unknown name is passed over.
    if (item)
        items[static_cast<std::size_t>(item - items.data())].values[property] = value;
}

// Bands keep their order, and what is new lies in front of the others in its band.
void GridsheetModel::Create(Object const& object)
{
    // Counts from 0 for header to 3 for footer; a name that is not in bandOrder gives 4 and so
    // counts as later than all of them.
    auto const placeOf = [](std::string_view band) {
        return std::ranges::find_if(bandOrder, [&](auto each) { return SameName(each, band); })
            - std::begin(bandOrder);
    };
    bool const isBand = object.type == SystemType::GridsheetBand;
    // The new item goes before the first later band: a text for "detail" lands in front of
    // "summary", behind all that "detail" already holds. With no later band it goes to the end.
    auto const behind = std::ranges::find_if(items, [&](Item const& item) {
        bool const isLater = placeOf(item.object.name) > placeOf(isBand ? object.name : object.band);
        return item.object.type == SystemType::GridsheetBand && isLater;
    });
    items.insert(behind, { object, {} });
}

void GridsheetModel::Destroy(std::string_view name)
{
    std::erase_if(items, [&](Item const& item) { return SameName(item.object.name, name); });
}

AttributeBlock GridsheetModel::Block(Runtime* runtime) const
{
    AttributeBlock gridsheet;
    for (auto const& [object, values] : items) {
        auto block = KindOf(object.type).defaults;
        block.runtime = runtime;
        block.name = object.name;
        for (auto const& [property, value] : values)
            ApplyProperty(block, property, value);
        // An object joins the last band made so far, so its band has to stand before it in the
        // list.
        if (object.name.empty())
            gridsheet = std::move(block);
        else if (object.type == SystemType::GridsheetBand)
            gridsheet.children.push_back(std::move(block));
        else
            gridsheet.children.back().children.push_back(std::move(block));
    }
    return gridsheet;
}

std::string GridsheetModel::Source(std::string_view name) const
{
    // Bands have an empty band name and so belong to the gridsheet; the others belong to the band
    // they name.
    auto const childrenOf = [&](Object const& container) {
        std::vector<std::string> names;
        for (auto const& [object, values] : items)
            if (!object.name.empty()
                && SameName(object.band,
                    container.type == SystemType::GridsheetObject ? std::string_view() : container.name))
                names.push_back(object.name);
        return names;
    };
    auto const header = [&](Object const& object) {
        return object.name.empty()
            ? FormatText("global type %s from %s\r\n", name, SystemTypeName(object.type))
            : FormatText("type %s from %s within %s\r\n", object.name, SystemTypeName(object.type),
                object.band.empty() ? name : object.band);
    };
    // Each type is declared in the forward part before its full definition, so both texts grow in
    // one loop and are joined at the end.
    std::string forward = "forward\r\n", types;
    for (auto const& [object, values] : items) {
        bool const isMain = object.name.empty();
        auto const children
            = object.type == SystemType::GridsheetObject || object.type == SystemType::GridsheetBand
            ? childrenOf(object)
            : std::vector<std::string>();
        forward.append(header(object)).append(endOfType);
        types += header(object);
        // Follows the order of PropertiesOf, not that of the stored values, and drops those equal
        // to the default.
        for (auto const* property : PropertiesOf(object.type))
            if (auto const found = property ? values.find(property->word) : values.end();
                found != values.end() && found->second != DefaultValue(*property))
                types += FormatText(property->isList ? "%s %s[] = %s\r\n" : "%s %s = %s\r\n",
                    SystemTypeName(property->type), property->name, SourceValue(*property, found->second));
        std::string created, order;
        for (auto const& child : children) {
            types += child + ' ' + child + "\r\n";
            created += FormatText("this.%s=create %s\r\n", child, child);
            // Children a and b give "this.Control[]={this.a,&", a new line and "this.b". The
            // closing bracket is added below, only when there are children.
            order += (order.empty() ? "this.Control[]={this." : ",&\r\nthis.") + child;
        }
        types += endOfType;
        std::string const own(isMain ? name : std::string_view(object.name));
        if (isMain)
            types += FormatText("global %s %s\r\n", name, name);
        if (!children.empty())
            types += FormatText("on %s.create\r\n", own) + created + order + "}\r\nend on\r\n";
    }
    return forward + "end forward\r\n" + types;
}
