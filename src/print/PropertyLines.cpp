/*
 * Writes the properties of one instance as report lines. PrintProperties cuts a list of words at
 * the blanks and hands them to PropertyLines, which resolves the conditions in a word, finds the
 * catalogue row and prints the value by its type. With an empty list it goes through all saved
 * properties of the type instead. Values that say nothing, such as empty texts and false flags,
 * leave no line.
 */
#include "print/PropertyLines.h"

#include "platform/CodePage.h"
#include "platform/values/Formats.h"
#include "platform/values/Value.h"

namespace {

class PropertyLines {
public:
    PropertyLines(ReportWriter& report, Instance const& object, TypeCode code)
        : writer(report)
        , instance(object)
        , type(code)
    {
    }

    void Print(std::string_view property) // as in ReportKind
    {
        if (property == "Font")
            return PrintFont();
        // In TitleBar?Title the title is printed if TitleBar is not 0; in Resizable!Border the
        // border is printed if Resizable is 0. A condition that the type does not know counts as
        // 0.
        if (auto const sign = property.find_first_of("?!"); sign != std::string_view::npos) {
            bool const isSet = NumberOf(FindProperty(type, property.substr(0, sign))) != 0;
            if (isSet != (property[sign] == '?'))
                return;
            property.remove_prefix(sign + 1);
        }
        // A closing ~ leaves the property out when it is 0. The flag is also the number of
        // characters to cut off, 1 or 0.
        bool const isOptional = property.ends_with('~');
        property.remove_suffix(isOptional);
        auto const* const row = FindProperty(type, property);
        // An unknown word is skipped without notice, so a misspelt one in a list just loses its
        // line.
        if (!row || (isOptional && NumberOf(row) == 0))
            return;
        if (property != "Accelerator")
            Print(*row);
        else if (auto const letter = static_cast<int>(NumberOf(row)))
            writer.Property(FormatText("%s = %s", PrintedName(*row), CharacterOf(letter)));
    }

    void Print(PropertyRow const& row)
    {
        Value const value = vmGetValue(instance, row.field);
        std::string_view const name = PrintedName(row);
        // Lists come first, because the type of their row is that of the items. Further down,
        // plain numbers are printed even when they are 0.
        if (row.isList)
            return PrintList(name, row.type, value.Items());
        if (row.type == SimpleType::String || row.type == SimpleType::Character) {
            if (!value.Text().empty())
                writer.Property(FormatText("%s = \"%s\"", name, value.Text()));
        } else if (row.type == SimpleType::Boolean) {
            if (value.Integer() != 0)
                writer.Property(FormatText("%s = true", name));
        } else if (!EnumeratedWords(row.type).empty()) {
            if (auto const* const word = FindEnumeratedWord(row.type, static_cast<int>(value.Integer())))
                writer.Property(FormatText("%s = %s", name, word->word));
        } else if (row.IsSaved()) {
            writer.Property(FormatText("%s = %ld", name, value.Integer()));
        }
    }

private:
    std::int64_t NumberOf(PropertyRow const* row) const
    {
        return row ? vmGetValue(instance, row->field).Integer() : 0;
    }

    void PrintFont()
    {
        constexpr int fields = 8;
        auto const* const size = FindProperty(type, "TextSize");
        // This also covers a type without TextSize, for which NumberOf gives 0, so size is not
        // null below. The font properties are expected in eight fields in a row: from field 20 on,
        // that would be 20 to 27.
        if (NumberOf(size) == 0)
            return;
        for (int field = size->field; field < size->field + fields; ++field)
            if (auto const* const row = FindPropertyByField(type, field))
                Print(*row);
    }

    void PrintList(std::string_view name, TypeCode itemType, std::vector<Value> const& items)
    {
        std::vector<std::string> lines;
        for (Value const& item : items) {
            if (itemType != SimpleType::String)
                lines.push_back(std::to_string(item.Integer()));
            else if (!item.Text().empty())
                lines.push_back('"' + item.Text() + '"');
        }
        if (lines.empty())
            return;
        writer.EndProperties();
        writer.KeepTogether(3);
        writer.Property(FormatText("%s = { ", name));
        for (std::size_t i = 0; i < lines.size(); ++i) {
            // Later items stand under the first one. The name Item has 4 characters and the sign,
            // brace and blanks after it 5, so 9 blanks are needed.
            if (i > 0)
                writer.Text(std::string(name.size() + 5, ' '));
            writer.Text(lines[i] + (i + 1 == lines.size() ? " }" : ", &\r\n"));
        }
        writer.EndProperties();
    }

    ReportWriter& writer;
    Instance const& instance;
    TypeCode const type;
};

}

void PrintProperties(
    ReportWriter& writer, Instance const& instance, TypeCode type, std::string_view properties)
{
    PropertyLines lines(writer, instance, type);
    if (properties.empty()) {
        for (auto const* const row : PropertiesOf(type))
            if (row && row->IsSaved())
                lines.Print(*row);
        return;
    }
    while (!properties.empty()) {
        // The last word has no blank after it, so both steps are limited to what is left. For "X
        // Y" the first round drops 2 characters and the second only 1.
        std::size_t const blank = std::min(properties.find(' '), properties.size());
        lines.Print(properties.substr(0, blank));
        properties.remove_prefix(std::min(blank + 1, properties.size()));
    }
}
