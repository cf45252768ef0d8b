/*
 * Answers questions about system classes, their properties and events, type names and enumerated
 * words from constant tables. The first lookup that needs it builds one Index, which does not
 * change afterwards. In it names lead to type codes and word numbers, and each class has the
 * properties of its ancestors merged with its own. Most nested properties of a graph's axes and
 * texts are reached there as further fields of the graph, numbered from firstPartField on.
 */
#include "platform/catalogue/Catalogue.h"

#include "platform/catalogue/PropertyRows.h"
#include "platform/catalogue/SystemClasses.h"
#include "platform/values/Formats.h"
#include "platform/values/Names.h"
#include "platform/values/Value.h"

#include <algorithm>
#include <charconv>
#include <deque>

namespace {

// What the short forms of type names stand for.
constexpr TypeNameRow shortTypeNames[] = {
    { SimpleType::Integer, "int" },
    { SimpleType::Decimal, "dec" },
    { SimpleType::Character, "char" },
};

struct KnownClass {
    SystemClass const* row = nullptr;
    // Null where no property has that number.
    std::vector<PropertyRow const*> fields; // by field number
    std::vector<PropertyRow const*> parts; // from firstPartField on
    std::vector<std::uint16_t> fieldOfWord; // 0: the class has no such property
    std::span<EventRow const> events;
};

template<class Number>
Number ReadNumber(std::string_view text)
{
    // Stays 0 when the text does not begin with a number or the number is out of range.
    Number number {};
    std::from_chars(text.data(), text.data() + text.size(), number);
    return number;
}

Value ReadDefault(PropertyRow const& row)
{
    if (!row.IsSaved())
        return {};
    // Before the switch, because the type of a list is that of its items.
    if (row.isList)
        return std::vector<Value> {};
    switch (row.type) {
    case SimpleType::String:
        return std::string(row.defaultText);
    case SimpleType::Boolean:
        return std::int64_t { row.defaultText == "true" };
    case SimpleType::Double:
        return ReadNumber<double>(row.defaultText);
    case SimpleType::DateTime:
        return vmParseDateTime(row.defaultText, DateTimeKind::DateAndTime).value();
    }
    // What is left is an enumerated type, whose value is the number of its word, or a plain
    // number.
    if (auto const* word = FindEnumeratedWord(row.type, row.defaultText))
        return std::int64_t { word->number };
    return ReadNumber<std::int64_t>(row.defaultText);
}

template<class Row, class Key>
std::span<Row const> RowsOf(std::span<Row const> rows, Key Row::*key, Key wanted)
{
    // A binary search: the rows must be sorted by this key, or some would be missed.
    auto const found = std::ranges::equal_range(rows, wanted, {}, key);
    return { found.begin(), found.end() };
}

// Everything that is looked up while source text is read, made once.
class Index {
public:
    Index()
    {
        // The first to take a name keeps it, as emplace does not overwrite: classes, then simple
        // types, then short forms.
        for (auto const& row : classRows)
            typeNames.emplace(row.name, row.code);
        for (auto const& row : typeNameRows)
            typeNames.emplace(row.name, row.type);
        for (auto const& row : shortTypeNames)
            typeNames.emplace(row.name, row.type);
        // These come first, so that the number of a word is also its place in `properties`, on
        // which PropertyName relies. It holds as long as no name stands there twice.
        for (auto const& property : properties)
            AddWord(property.name);
        // Before the classes: AddClass gives each a table as long as the list of words, and takes
        // the finished parts for the graph.
        AddParts(SystemType::Graph, {});
        for (auto const& row : classRows)
            AddClass(row);
    }

    KnownClass const* Find(TypeCode code) const
    {
        // A code below the first wraps to a huge number and fails the same test as one beyond the
        // end. A code in a gap has no row.
        std::size_t const place = code - std::size_t { SystemType::BaseObject };
        return place < classes.size() && classes[place].row ? &classes[place] : nullptr;
    }

    NameMap<TypeCode> typeNames;
    NameMap<PropertyWord> words;

    Value const& DefaultOfPart(PropertyRow const& row) const
    {
        // For rows of parts only; the field number leads back to the place.
        return parts[row.field - std::size_t { firstPartField }].defaultValue;
    }

private:
    struct Part {
        std::string name;
        PropertyRow row;
        Value defaultValue;
    };

    // Those of an axis hold the texts of the axis in turn.
    void AddParts(TypeCode owner, std::string const& prefix)
    {
        for (auto const& row :
            RowsOf(std::span<PropertyRow const>(propertyRows), &PropertyRow::owner, owner)) {
            // Goes down into the axis or text, with its name put in front. A text within an axis
            // so gets a name of three parts. The graph's own plain properties have no prefix and
            // are skipped, as AddClass takes them.
            if (row.type == SystemType::GraphAxis || row.type == SystemType::GraphTextLook)
                AddParts(row.type, prefix + std::string(row.name) + '.');
            else if (!prefix.empty())
                AddPart(row, prefix);
        }
    }

    void AddPart(PropertyRow const& source, std::string const& prefix)
    {
        // Counted before the part is added, so the first one gets firstPartField itself.
        auto const field = static_cast<std::uint16_t>(firstPartField + parts.size());
        Part& part = parts.emplace_back(Part { prefix + std::string(source.name), source, {} });
        part.row.owner = SystemType::Graph;
        part.row.field = field;
        // Refers to the string in the same part, which is why the parts must not move.
        part.row.name = part.name;
        part.row.word = AddWord(part.name);
        if (part.name.ends_with(".LabelDispAttr.Alignment")) // along the axis
            part.row.defaultText = "Center!";
        // Last, so that it reads the default text as changed above.
        part.defaultValue = ReadDefault(part.row);
    }

    PropertyWord AddWord(std::string_view text)
    {
        // A known word keeps its number, and a new one gets the next.
        return words.emplace(text, static_cast<PropertyWord>(words.size())).first->second;
    }

    void AddClass(SystemClass const& row) // the ancestor stands before it
    {
        KnownClass entry;
        // A copy, to which the class adds its own. If the ancestor came later, it would not be
        // found and its properties would be missing here.
        if (auto const* ancestor = Find(row.ancestor))
            entry = *ancestor;
        entry.row = &row;
        // Not merged with the ancestor's: a class lists its own events alone.
        entry.events = RowsOf(std::span<EventRow const>(eventRows), &EventRow::owner, row.code);
        // Keeps what the ancestor filled in; added places are 0.
        entry.fieldOfWord.resize(words.size());
        for (auto const& property :
            RowsOf(std::span<PropertyRow const>(propertyRows), &PropertyRow::owner, row.code))
            AddProperty(entry, property);
        if (row.code == SystemType::Graph) {
            for (Part const& part : parts) {
                entry.parts.push_back(&part.row);
                entry.fieldOfWord[part.row.word] = part.row.field;
            }
        }
        classes.resize(std::max(classes.size(), row.code - std::size_t { SystemType::BaseObject } + 1));
        classes[row.code - std::size_t { SystemType::BaseObject }] = std::move(entry);
    }

    void AddProperty(KnownClass& entry, PropertyRow const& property)
    {
        // A row with the number of an inherited field takes its place.
        entry.fields.resize(std::max(entry.fields.size(), property.field + std::size_t { 1 }));
        entry.fields[property.field] = &property;
        entry.fieldOfWord[property.word] = property.field;
    }

    std::deque<Part> parts; // of a graph; they never move
    std::vector<KnownClass> classes; // by type code
};

Index const& GetIndex()
{
    static Index const index;
    return index;
}

}

std::span<SystemClass const> SystemClasses() { return classRows; }

SystemClass const* FindSystemClass(TypeCode code)
{
    auto const* found = GetIndex().Find(code);
    return found ? found->row : nullptr;
}

SystemClass const* FindSystemClass(std::string_view name) { return FindSystemClass(FindSystemType(name)); }

bool DescendsFrom(TypeCode code, TypeCode ancestor)
{
    // A type counts as its own descendant. The walk up ends with false at the first code that is
    // no class.
    while (code != ancestor) {
        auto const* row = FindSystemClass(code);
        if (!row)
            return false;
        code = row->ancestor;
    }
    return true;
}

PropertyWord FindPropertyWord(std::string_view name)
{
    auto const& words = GetIndex().words;
    auto const found = words.find(name);
    return found == words.end() ? noProperty : found->second;
}

// For words of `properties` only, not for those added for parts of a graph. The number is not
// checked.
std::string_view PropertyName(Property::Word word) { return properties[word].name; }

// Can hold nulls for unused field numbers. The parts of a graph are not among them.
std::span<PropertyRow const* const> PropertiesOf(TypeCode code)
{
    auto const* found = GetIndex().Find(code);
    return found ? std::span<PropertyRow const* const>(found->fields) : std::span<PropertyRow const* const>();
}

PropertyRow const* FindProperty(TypeCode code, PropertyWord word)
{
    auto const* found = GetIndex().Find(code);
    if (!found || word >= found->fieldOfWord.size() || found->fieldOfWord[word] == 0)
        return nullptr;
    return FindPropertyByField(code, found->fieldOfWord[word]);
}

PropertyRow const* FindPropertyByField(TypeCode code, int field)
{
    auto const* found = GetIndex().Find(code);
    if (!found || field < 0)
        return nullptr;
    // Two tables share one range of numbers: firstPartField + 2 is the third part.
    bool const isPart = field >= firstPartField;
    auto const& rows = isPart ? found->parts : found->fields;
    auto const place = static_cast<std::size_t>(isPart ? field - firstPartField : field);
    return place < rows.size() ? rows[place] : nullptr;
}

PropertyRow const* FindProperty(TypeCode code, std::string_view name)
{
    return FindProperty(code, FindPropertyWord(name));
}

Value const& DefaultValue(PropertyRow const& row)
{
    // Rows of parts lie in the index, not in `propertyRows`, so the subtraction below would not
    // work for them.
    if (row.field >= firstPartField)
        return GetIndex().DefaultOfPart(row);
    // In the order of `propertyRows`. The row must be the one in that table, not a copy, as its
    // address gives the place.
    static std::vector<Value> const values = [] {
        std::vector<Value> result;
        for (auto const& each : propertyRows)
            result.push_back(ReadDefault(each));
        return result;
    }();
    return values.at(static_cast<std::size_t>(&row - propertyRows.data()));
}

std::span<EventRow const> EventsOf(TypeCode code)
{
    auto const* found = GetIndex().Find(code);
    return found ? found->events : std::span<EventRow const>();
}

std::string_view SystemTypeName(TypeCode code)
{
    if (auto const* row = FindSystemClass(code))
        return row->name;
    // The short forms are not searched, so Integer is never answered with "int".
    auto const found = std::ranges::find(typeNameRows, code, &TypeNameRow::type);
    return found == std::end(typeNameRows) ? std::string_view() : found->name;
}

TypeCode FindSystemType(std::string_view name)
{
    auto const& names = GetIndex().typeNames;
    auto const found = names.find(name);
    return found == names.end() ? ClassRef::unknown : found->second;
}

std::span<EnumeratedWord const> EnumeratedWords(TypeCode type)
{
    return RowsOf(std::span<EnumeratedWord const>(wordRows), &EnumeratedWord::type, type);
}

EnumeratedWord const* FindEnumeratedWord(TypeCode type, std::string_view word)
{
    // The word may come with or without its mark: "Center!" and "Center" find the same row.
    if (word.ends_with('!'))
        word.remove_suffix(1);
    for (auto const& row : EnumeratedWords(type))
        if (SameName(row.Name(), word))
            return &row;
    return nullptr;
}

EnumeratedWord const* FindEnumeratedWord(TypeCode type, int number)
{
    auto const words = EnumeratedWords(type);
    // If several words share a number, the first in the table is found.
    auto const found = std::ranges::find(words, number, &EnumeratedWord::number);
    return found == words.end() ? nullptr : &*found;
}
