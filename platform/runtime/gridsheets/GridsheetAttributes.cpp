/*
 * Translates between the attribute words of gridsheet texts and the properties of the catalogue,
 * in both directions. Two constant tables carry the knowledge: one pairs kinds of objects with
 * types, the other pairs attributes with properties and, for some, with the codes written for
 * their values. A caller first finds the property for an attribute, or the attribute for a
 * property, and then passes both to ReadAttribute or WriteAttribute, which look up the codes by
 * the attribute's name. The functions share no state but these tables.
 */
#include "platform/runtime/gridsheets/GridsheetAttributes.h"

#include "platform/CodePage.h"
#include "platform/catalogue/PropertyWords.h"
#include "platform/catalogue/TypeCodes.h"
#include "platform/values/Formats.h"
#include "platform/values/Literals.h"

#include <algorithm>
#include <charconv>

namespace {

struct Kind {
    std::string_view word;
    TypeCode type;
};
// GridsheetOther stands here twice: both words lead to that type, but back from the type KindWord
// finds the first, "tableblob". Syntax therefore takes the word of such an object from
// Property::Kind.
constexpr Kind kinds[] = {
    { "text", SystemType::GridsheetText },
    { "column", SystemType::GridsheetColumn },
    { "compute", SystemType::GridsheetCompute },
    { "bitmap", SystemType::GridsheetPicture },
    { "line", SystemType::Line },
    { "ellipse", SystemType::Oval },
    { "rectangle", SystemType::Rectangle },
    { "roundrectangle", SystemType::RoundRectangle },
    { "tableblob", SystemType::GridsheetOther },
    { "graph", SystemType::GridsheetOther },
};

struct Attribute {
    std::string_view name;
    PropertyWord property;
    std::string_view codes; // what is written for the values 0, 1, 2 …, or "word=value"
};
// Several attributes may share a property, as edit.codetable and editmask.codetable do.
// AttributeOfProperty takes the first that fits, so the order of the rows decides what is written.
constexpr Attribute attributes[] = {
    { "color", Property::TextColor, {} },
    { "background.color", Property::BackColor, {} },
    { "border", Property::Border, {} },
    { "alignment", Property::Alignment, "0 2 1" },
    { "font.face", Property::FaceName, {} },
    { "font.height", Property::TextSize, {} },
    { "font.weight", Property::Weight, {} },
    { "font.charset", Property::FontCharSet, {} },
    { "font.pitch", Property::FontPitch, {} },
    { "font.family", Property::FontFamily, "0 16 32 48 64 80" },
    { "font.italic", Property::Italic, "0 1" },
    { "font.underline", Property::UnderLine, "0 1" },
    { "font.strikethrough", Property::StrikeOut, "0 1" },
    { "height.autosize", Property::AutoHeight, {} },
    { "x1", Property::BeginX, {} },
    { "y1", Property::BeginY, {} },
    { "x2", Property::EndX, {} },
    { "y2", Property::EndY, {} },
    { "ellipsewidth", Property::CornerWidth, {} },
    { "ellipseheight", Property::CornerHeight, {} },
    { "pen.style", Property::LineStyle, {} },
    { "pen.width", Property::LineThickness, {} },
    { "pen.color", Property::LineColor, {} },
    { "brush.hatch", Property::FillPattern, "6 0 2 4 1 3 5" },
    { "brush.color", Property::FillColor, {} },
    { "filename", Property::PictureName, {} },
    { "invert", Property::Invert, "0 1" },
    { "tabsequence", Property::TabOrder, {} },
    { "values", Property::DisplayData, {} },
    { "edit.style", Property::EditStyle, "edit=1 ddlb=2 checkbox=4 radiobuttons=8 ddgs=16 editmask=32" },
    { "edit.codetable", Property::UseCodeTable, {} },
    { "edit.validatecode", Property::ValidateCode, {} },
    { "editmask.mask", Property::Mask, {} },
    { "editmask.codetable", Property::UseCodeTable, {} },
    { "editmask.readonly", Property::DisplayOnly, {} },
    { "editmask.spin", Property::Spin, {} },
    { "editmask.spinrange", Property::MinMax, {} },
    { "editmask.spinincr", Property::Increment, {} },
    { "ddlb.showlist", Property::ShowList, {} },
    { "ddgs.name", Property::DataObject, {} },
    { "ddgs.displaycolumn", Property::DisplayColumn, {} },
    { "ddgs.datacolumn", Property::DataColumn, {} },
    { "ddgs.allowedit", Property::AllowEdit, {} },
    { "ddgs.autohscroll", Property::AutoHScroll, {} },
    { "ddgs.limit", Property::Limit, {} },
    { "ddgs.case", Property::TextCase, {} },
    { "checkbox.text", Property::Text, {} },
    { "checkbox.3states", Property::ThreeState, {} },
    { "checkbox.lefttext", Property::LeftText, {} },
    { "radiobuttons.lefttext", Property::LeftText, {} },
    { "criteria.required", Property::CriteriaEqual, {} },
    { "criteria.override_edit", Property::CriteriaEdit, {} },
    { "grid.lines", Property::Gridlines, "0 1" },
    { "table.select", Property::Select, {} },
    { "table.updatetable", Property::UpdateTable, {} },
};

Attribute const* FindAttribute(std::string_view name)
{
    auto const found
        = std::ranges::find_if(attributes, [&](Attribute const& each) { return SameName(each.name, name); });
    return found == std::end(attributes) ? nullptr : &*found;
}

// Whose "color" is that of its ground.
bool HasGroundOnly(TypeCode type)
{
    return type == SystemType::GridsheetObject || type == SystemType::GridsheetBand;
}

// Cuts the first word and the space behind it off the view: "0 2 1" gives "0" and leaves "2 1".
// The last word leaves an empty view, which ends the loop of FindCode.
std::string_view TakeWord(std::string_view& words)
{
    auto const end = std::min(words.find(' '), words.size());
    auto const word = words.substr(0, end);
    words.remove_prefix(std::min(end + 1, words.size()));
    return word;
}

// Visits each code with the number of its value until one is chosen.
std::optional<std::string> FindCode(std::string_view codes, auto const& isWanted)
{
    for (std::int64_t place = 0; !codes.empty(); ++place) {
        auto const code = TakeWord(codes);
        auto const equals = code.find('=');
        // A code without "=" counts by its place, so "32" in "0 16 32 48 64 80" stands for 2,
        // while "ddlb=2" names its number itself.
        auto const number
            = equals == code.npos ? std::to_string(place) : std::string(code.substr(equals + 1));
        auto const word = std::string(code.substr(0, equals));
        if (auto chosen = isWanted(word, number); !chosen.empty())
            return chosen;
    }
    return {};
}

// The whole text has to be a number: "12px", an empty text and one too large for 64 bits all give
// nullopt.
std::optional<std::int64_t> ReadNumber(std::string_view text)
{
    std::int64_t number = 0;
    auto const [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    return error == std::errc() && end == text.data() + text.size() ? std::optional(number) : std::nullopt;
}

}

std::string_view KindWord(GridsheetAccess::Object const& object)
{
    auto const found = std::ranges::find(kinds, object.type, &Kind::type);
    return found == std::end(kinds) ? std::string_view("band") : found->word;
}

TypeCode TypeOfKind(std::string_view word)
{
    auto const found
        = std::ranges::find_if(kinds, [&](Kind const& kind) { return SameName(kind.word, word); });
    return found == std::end(kinds) ? TypeCode { 0 } : found->type;
}

// The two special cases come before the table, which would lead "color" to TextColor and
// "background.color" to BackColor. A name that the table lacks is looked up as the property's own
// name.
PropertyRow const* PropertyOfAttribute(TypeCode type, std::string_view name)
{
    if (SameName(name, "color") && HasGroundOnly(type))
        return FindProperty(type, Property::BackColor);
    if (SameName(name, "background.color") && DescendsFrom(type, SystemType::DrawnShape))
        return FindProperty(type, Property::FillColor);
    auto const* const known = FindAttribute(name);
    return known ? FindProperty(type, known->property) : FindProperty(type, name);
}

std::string AttributeOfProperty(TypeCode type, PropertyRow const& property)
{
    auto const word = property.word;
    if (word == Property::BackColor && HasGroundOnly(type))
        return "color";
    // Text and LeftText have checkbox rows in the table. Objects other than columns pass over
    // these, so that the text of a text object is not written as checkbox.text.
    auto const found = std::ranges::find_if(attributes, [&](Attribute const& each) {
        bool const isOfCheckBox = each.name.starts_with("checkbox.");
        return each.property == word && (type == SystemType::GridsheetColumn || !isOfCheckBox);
    });
    // The attribute must lead back to the same property. For a shape "background.color" leads to
    // FillColor, so a BackColor would be written under its own name in lower case.
    bool const isWritten
        = found != std::end(attributes) && PropertyOfAttribute(type, found->name) == &property;
    return isWritten ? std::string(found->name) : LowerName(property.name);
}

// Tries the forms in a fixed order: list, string, double, yes or no, code, plain number. A text
// that does not fit gives nullopt, so the caller can tell it from a value of zero.
std::optional<Value> ReadAttribute(
    PropertyRow const& property, std::string_view attribute, std::string_view text)
{
    if (property.isList) {
        std::vector<Value> items;
        for (auto& item : ParseStringList(text))
            items.emplace_back(std::move(item));
        return items;
    }
    if (property.type == SimpleType::String)
        return std::string(text);
    if (property.type == SimpleType::Double) {
        auto const number = ParseDouble(text);
        return number.whole ? std::optional<Value>(number.value) : std::nullopt;
    }
    if (property.type == SimpleType::Boolean)
        for (std::string_view const word : { "no", "0", "yes", "1" })
            if (SameName(word, text))
                return std::int64_t { word == "yes" || word == "1" };
    // Turns the written code into the stored value: alignment "2" is the second code in "0 2 1"
    // and becomes 1. A text that is no code is refused, not read as a number.
    if (auto const* const known = FindAttribute(attribute); known && !known->codes.empty()) {
        auto const number = FindCode(known->codes, [&](auto const& code, auto const& value) {
            return SameName(code, text) ? value : std::string();
        });
        // The number comes from a place or from behind "=" in the table, both digits only, so
        // ReadNumber has a result to dereference.
        return number ? std::optional<Value>(*ReadNumber(*number)) : std::nullopt;
    }
    auto const number = property.type == SimpleType::Boolean ? std::nullopt : ReadNumber(text);
    // For an enumerated type the number must belong to one of its words; other types take any
    // integer.
    bool const isKnown = number
        && (EnumeratedWords(property.type).empty()
            || FindEnumeratedWord(property.type, static_cast<int>(*number)));
    constexpr std::int64_t lastTab = 32000;
    // Out of range is not an error: 32001 and -1 both become 0, while 32000 stays.
    if (isKnown && property.word == Property::TabOrder && (*number < 0 || *number > lastTab))
        return std::int64_t { 0 };
    return isKnown ? std::optional<Value>(*number) : std::nullopt;
}

// Reverses ReadAttribute, and needs the same attribute name to find the same codes.
std::string WriteAttribute(PropertyRow const& property, std::string_view attribute, Value const& value)
{
    if (property.isList) {
        std::vector<std::string> items;
        for (auto const& item : value.Items())
            items.push_back(item.Text());
        return items.empty() ? std::string() : FormatStringList(items);
    }
    if (property.type == SimpleType::String)
        return value.Text();
    if (property.type == SimpleType::Double)
        return vmFormatNumber(value.Double(), "[GENERAL]");
    auto const number = std::to_string(value.Integer());
    // Alignment 1 is written as "2", the second code. A value without a code, such as 3 for
    // edit.style, is written as its number.
    if (auto const* const known = FindAttribute(attribute); known && !known->codes.empty())
        return FindCode(known->codes, [&](auto const& code, auto const& each) {
            return each == number ? code : std::string();
        }).value_or(number);
    return property.type != SimpleType::Boolean ? number : value.Integer() ? "yes" : "no";
}

// Puts a tilde before quotes and tildes, so it's becomes it~'s. Moving on by CharacterLength keeps
// a later byte of a multi-byte character from being taken for one of them.
std::string EscapeAttribute(std::string_view text)
{
    std::string escaped;
    for (std::size_t at = 0; at < text.size();) {
        auto const length = CharacterLength(text, at);
        if (text[at] == '\'' || text[at] == '"' || text[at] == '~')
            escaped += '~';
        escaped.append(text, at, length);
        at += length;
    }
    return escaped;
}

bool HasNoEffect(std::string_view attribute)
{
    constexpr std::string_view names[] = { "key", "update", "syntax.modified", "table.updatewhere",
        "table.updatekeyinplace", "showdefinition", "selected.mouse", "message.title" };
    // The "help." attributes are recognised by their beginning, the others by their whole name.
    return attribute.starts_with("help.")
        || std::ranges::any_of(names, [&](auto name) { return SameName(name, attribute); });
}
