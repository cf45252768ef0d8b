#include "platform/CodePage.h"
#include "platform/catalogue/PropertyWords.h"
#include "platform/catalogue/TypeCodes.h"
#include "platform/runtime/gridsheets/GridsheetAttributes.h"
#include "platform/source/GridsheetTexts.h"
#include "platform/values/CodeTable.h"
#include "platform/values/Colours.h"
#include "platform/values/Formats.h"
#include "platform/values/Names.h"

#include <algorithm>

namespace {

using Object = GridsheetAccess::Object;

constexpr std::string_view blanks = " \t\r\n";
constexpr std::string_view bandNames[] = { "header", "detail", "summary", "footer" };

bool IsBandName(std::string_view name)
{
    return std::ranges::any_of(bandNames, [&](auto band) { return SameName(band, name); });
}

// What stands for a value: '…', "…" or bare. An expression may follow behind "~t".
struct WrittenValue {
    std::string text, expression;
};

class TextReader {
public:
    explicit TextReader(std::string_view source)
        : text(source)
    {
        SkipBlanks();
    }

    bool IsAtEnd() const { return at >= text.size(); }
    bool Take(char sign)
    {
        if (IsAtEnd() || text[at] != sign)
            return false;
        ++at;
        SkipBlanks();
        return true;
    }
    std::string_view TakeWord() // up to a blank, an equals sign or a bracket
    {
        auto const begin = at;
        at = std::min(text.find_first_of(" \t\r\n=()", at), text.size());
        auto const word = text.substr(begin, at - begin);
        SkipBlanks();
        return word;
    }
    std::optional<WrittenValue> TakeValue() // none: it never ends
    {
        WrittenValue value;
        bool const isQuoted = !IsAtEnd() && (text[at] == '\'' || text[at] == '"');
        char const quote = isQuoted ? text[at++] : '\0';
        auto* part = &value.text;
        for (int depth = 0; !IsAtEnd(); ++at) {
            char const each = text[at];
            if (isQuoted ? each == quote : depth == 0 && (blanks.find(each) != blanks.npos || each == ')'))
                break;
            depth += each == '(' ? 1 : each == ')' ? -1 : 0;
            if (each == '~' && at + 1 < text.size()) {
                if (text[++at] == 't' && part == &value.text) {
                    part = &value.expression;
                    continue;
                }
            }
            auto const length = CharacterLength(text, at);
            part->append(text, at, length);
            at += length - 1;
        }
        if (isQuoted && IsAtEnd())
            return {};
        at += isQuoted;
        SkipBlanks();
        return value;
    }

private:
    void SkipBlanks() { at = std::min(text.find_first_not_of(blanks, at), text.size()); }

    std::string_view text;
    std::size_t at = 0;
};

struct Change {
    enum class Kind : std::uint8_t { set, create, destroy } kind;
    Object object;
    PropertyWord property = noProperty;
    Value value;
};

// Reads a whole text before anything changes.
class ModifyReader {
public:
    ModifyReader(GridsheetAccess& gridsheet, std::string_view text)
        : access(gridsheet)
        , reader(text)
    {
        objects[""] = { {}, {}, SystemType::GridsheetObject };
        for (auto const& object : access.Objects())
            objects[object.name] = object;
    }

    std::optional<std::string> Run()
    {
        while (!reader.IsAtEnd() && !failure)
            ReadItem();
        if (!failure)
            SettleGrounds();
        if (failure)
            return failure;
        for (auto const& [kind, object, property, value] : changes)
            if (kind == Change::Kind::create)
                access.Create(object);
            else if (kind == Change::Kind::destroy)
                access.Destroy(object.name);
            else
                access.Set(object.name, property, value);
        return {};
    }

private:
    // "background.mode" makes the ground transparent whatever its colour, and of a shape the pattern says
    // which of two colours fills it. So these are settled when all has been read.
    struct Ground {
        std::optional<std::int64_t> colour, brush;
        std::optional<bool> isTransparent;
    };

    void ReadItem();
    void ReadCreation(std::string_view kind);
    void ReadClause(std::string_view word);
    void ReadList(std::string const& object, std::string_view prefix);
    void ReadAssignment(std::string const& object, std::string_view attribute);
    void Assign(Object const&, std::string_view attribute, WrittenValue const&);
    bool AssignSpecially(Object const&, std::string_view attribute, std::string const& text);
    void AssignExpression(Object const&, PropertyRow const&, std::string const& expression);
    void SettleGrounds();
    void Set(Object const&, PropertyWord, Value);
    Value Now(Object const&, PropertyWord) const; // with the changes so far
    void Fail(std::string reason)
    {
        if (!failure)
            failure = std::move(reason);
    }

    GridsheetAccess& access;
    TextReader reader;
    NameMap<Object> objects;
    NameMap<Ground> grounds;
    std::vector<Change> changes;
    std::optional<std::string> failure;
};

void ModifyReader::ReadItem()
{
    auto const word = reader.TakeWord();
    if (word.empty())
        return Fail("A name is missing.");
    if (SameName(word, "create")) {
        auto const kind = reader.TakeWord();
        return reader.Take('(') ? ReadCreation(kind) : Fail(FormatText("\"%s\" cannot be created.", kind));
    }
    if (SameName(word, "destroy")) {
        std::string const name(reader.TakeWord());
        auto const found = objects.find(name);
        if (name.empty() || found == objects.end() || found->second.type == SystemType::GridsheetBand)
            return Fail(FormatText("There is no object \"%s\".", name));
        changes.push_back({ Change::Kind::destroy, found->second, noProperty, {} });
        objects.erase(found);
        return;
    }
    if (reader.Take('(')) // an object as the syntax tells it, or a clause
        return TypeOfKind(word) ? ReadCreation(word) : ReadClause(word);
    auto const point = std::min(word.find('.'), word.size());
    std::string object(word.substr(0, point));
    auto attribute = word.substr(std::min(point + 1, word.size()));
    if (SameName(object, "gridsheet")) {
        object.clear();
        auto const next = attribute.substr(0, attribute.find('.'));
        if (IsBandName(next) && next.size() < attribute.size()) {
            object = next;
            attribute.remove_prefix(next.size() + 1);
        }
    }
    ReadAssignment(object, attribute);
}

void ModifyReader::ReadCreation(std::string_view kind)
{
    Object created { .type = TypeOfKind(kind) };
    if (!created.type)
        return Fail(FormatText("\"%s\" cannot be created.", kind));
    std::vector<std::pair<std::string, WrittenValue>> values;
    while (!reader.Take(')')) {
        if (reader.IsAtEnd())
            return Fail("A closing bracket is missing.");
        std::string const attribute(reader.TakeWord());
        auto value = reader.Take('=') ? reader.TakeValue() : std::nullopt;
        if (!value)
            return Fail(FormatText("The value of \"%s\" is missing or never ends.", attribute));
        if (SameName(attribute, "name"))
            created.name = value->text;
        else if (SameName(attribute, "band"))
            created.band = value->text;
        else
            values.emplace_back(attribute, std::move(*value));
    }
    auto const band = objects.find(created.band);
    if (band == objects.end() || band->second.type != SystemType::GridsheetBand)
        return Fail(FormatText("There is no band \"%s\".", created.band));
    if (created.name.empty() || objects.contains(created.name))
        return Fail(created.name.empty() ? "The name of a new object is missing."
                                         : FormatText("There is already an object \"%s\".", created.name));
    created.band = band->second.name;
    changes.push_back({ Change::Kind::create, created, noProperty, {} });
    objects[created.name] = created;
    if (created.type == SystemType::GridsheetOther)
        Set(created, Property::Kind, LowerName(kind));
    for (auto const& [attribute, value] : values)
        Assign(created, attribute, value);
}

// Several attributes of the whole, its SELECT or a band. A band that is new here comes into being.
void ModifyReader::ReadClause(std::string_view word)
{
    if (SameName(word, "gridsheet"))
        return ReadList({}, {});
    if (SameName(word, "table"))
        return ReadList({}, "table.");
    if (!IsBandName(word))
        return Fail(FormatText("\"%s\" does not belong here.", word));
    if (!objects.contains(word)) {
        Object const band { LowerName(word), {}, SystemType::GridsheetBand };
        changes.push_back({ Change::Kind::create, band, noProperty, {} });
        objects[band.name] = band;
    }
    ReadList(std::string(word), {});
}

void ModifyReader::ReadList(std::string const& object, std::string_view prefix)
{
    while (!failure && !reader.Take(')')) {
        if (reader.IsAtEnd())
            return Fail("A closing bracket is missing.");
        ReadAssignment(object, std::string(prefix).append(reader.TakeWord()));
    }
}

void ModifyReader::ReadAssignment(std::string const& name, std::string_view attribute)
{
    auto const object = objects.find(name);
    if (object == objects.end())
        return Fail(FormatText("There is no object \"%s\".", name));
    auto const value = reader.Take('=') ? reader.TakeValue() : std::nullopt;
    if (!value)
        return Fail(FormatText("The value of \"%s\" is missing or never ends.", attribute));
    Assign(object->second, attribute, *value);
}

void ModifyReader::Assign(Object const& object, std::string_view attribute, WrittenValue const& value)
{
    if (HasNoEffect(attribute) || AssignSpecially(object, attribute, value.text))
        return;
    auto const* const property = PropertyOfAttribute(object.type, attribute);
    if (!property || !property->IsSaved()) {
        if (object.type != SystemType::GridsheetOther)
            return Fail(FormatText("\"%s\" has no attribute \"%s\".",
                object.name.empty() ? "gridsheet" : object.name, attribute));
        auto others = Now(object, Property::Attributes).Text();
        others += (others.empty() ? "" : " ") + std::string(attribute) + "='" + EscapeAttribute(value.text)
            + '\'';
        return Set(object, Property::Attributes, others);
    }
    auto read = ReadAttribute(*property, attribute, value.text);
    if (!read)
        return Fail(FormatText("\"%s\" is no value of \"%s\".", value.text, attribute));
    Set(object, property->word, std::move(*read));
    if (!value.expression.empty() || FindProperty(object.type, Property::Expressions))
        AssignExpression(object, *property, value.expression);
}

bool ModifyReader::AssignSpecially(Object const& object, std::string_view attribute, std::string const& text)
{
    bool const isShape = DescendsFrom(object.type, SystemType::DrawnShape);
    auto const number = ParseInteger(text);
    if (SameName(attribute, "background.mode")) {
        grounds[object.name].isTransparent = number.value == 1;
    } else if (isShape && SameName(attribute, "background.color") && number.whole) {
        grounds[object.name].colour = number.value;
    } else if (isShape && SameName(attribute, "brush.color") && number.whole) {
        grounds[object.name].brush = number.value;
    } else if (object.type == SystemType::GridsheetColumn && SameName(attribute, "id")) {
        auto const columns = access.Columns();
        auto const place = static_cast<std::size_t>(number.value - 1);
        Set(object, Property::Column, place < columns.size() ? columns[place].name : object.name);
    } else if (auto const found = std::ranges::find(checkBoxValues, LowerName(attribute));
               object.type == SystemType::GridsheetColumn && found != std::end(checkBoxValues)) {
        auto codes = ReadCodeTable(Now(object, Property::DisplayData).Text());
        auto const index = static_cast<std::size_t>(found - checkBoxValues);
        codes.resize(std::max(codes.size(), index + 1));
        codes[index].value = text;
        Set(object, Property::DisplayData, WriteCodeTable(codes));
    } else
        return false;
    return true;
}

void ModifyReader::AssignExpression(
    Object const& object, PropertyRow const& property, std::string const& expression)
{
    if (!FindProperty(object.type, Property::Expressions))
        return Fail(FormatText("\"%s\" can have no expressions.", object.name));
    auto items = Now(object, Property::Expressions).Items();
    auto const former = items.size();
    std::erase_if(items, [&](Value const& item) {
        return SameName(item.Text().substr(0, item.Text().find('=')), property.name);
    });
    if (!expression.empty())
        items.emplace_back(std::string(property.name) + '=' + expression);
    if (!expression.empty() || items.size() != former)
        Set(object, Property::Expressions, items);
}

void ModifyReader::SettleGrounds()
{
    for (auto const& [name, ground] : grounds) {
        auto const found = objects.find(name);
        if (found == objects.end())
            continue;
        auto const& object = found->second;
        bool const isShape = DescendsFrom(object.type, SystemType::DrawnShape);
        PropertyWord const property = isShape ? Property::FillColor : Property::BackColor;
        if (!FindProperty(object.type, property))
            continue;
        bool const isSolid = isShape && Now(object, Property::FillPattern).Integer() == 0;
        if (auto const& colour = isSolid ? ground.brush : ground.colour)
            Set(object, property, *colour);
        bool const wasTransparent = Now(object, property).Integer() == TransparentColour;
        if (ground.isTransparent == true)
            Set(object, property, std::int64_t { TransparentColour });
        else if (ground.isTransparent == false && wasTransparent)
            Set(object, property, std::int64_t { WindowBackgroundColour });
    }
}

void ModifyReader::Set(Object const& object, PropertyWord property, Value value)
{
    changes.push_back({ Change::Kind::set, object, property, std::move(value) });
}

Value ModifyReader::Now(Object const& object, PropertyWord property) const
{
    for (auto change = changes.rbegin(); change != changes.rend(); ++change) {
        if (!SameName(change->object.name, object.name))
            continue;
        if (change->kind == Change::Kind::create)
            return DefaultValue(*FindProperty(object.type, property));
        if (change->kind == Change::Kind::set && change->property == property)
            return change->value;
    }
    return access.Get(object.name, property);
}

}

std::optional<std::string> ModifyGridsheet(GridsheetAccess& gridsheet, std::string_view text)
{
    return ModifyReader(gridsheet, text).Run();
}
