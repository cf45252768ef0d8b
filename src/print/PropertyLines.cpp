#include "print/PropertyLines.h"

#include "platform/values/Formats.h"
#include "platform/values/Value.h"

#include <charconv>

namespace {

class PropertyLines {
public:
    PropertyLines(ReportWriter& report, Instance const& object, TypeCode code)
        : writer(report)
        , instance(object)
        , type(code)
    {
    }

    void Print(std::string_view word) // of ReportKind::fields
    {
        bool const isFont = word.front() == 'F';
        if (isFont)
            word.remove_prefix(1);
        int field = TakeNumber(word);
        if (isFont)
            return PrintFont(field);
        if (!word.empty() && (word.front() == '?' || word.front() == '!')) {
            bool const wanted = word.front() == '?';
            if ((vmGetValue(instance, field).Integer() != 0) != wanted)
                return;
            word.remove_prefix(1);
            field = TakeNumber(word);
        }
        auto const* const row = FindPropertyByField(type, field);
        if (!row)
            return;
        std::int64_t const number = row->isList ? 0 : vmGetValue(instance, field).Integer();
        if (word == "c" && number != 0)
            writer.Property(formatText("%s = %c", PrintedName(*row), number));
        else if (word.empty() || (word == "~" && number != 0))
            Print(*row);
    }

    void Print(PropertyRow const& row)
    {
        Value const value = vmGetValue(instance, row.field);
        std::string_view const name = PrintedName(row);
        if (row.isList)
            return PrintList(name, row.type, value.Items());
        if (row.type == SimpleType::String || row.type == SimpleType::Character) {
            if (!value.Text().empty())
                writer.Property(formatText("%s = \"%s\"", name, value.Text()));
        } else if (row.type == SimpleType::Boolean) {
            if (value.Integer() != 0)
                writer.Property(formatText("%s = true", name));
        } else if (!EnumeratedWords(row.type).empty()) {
            if (auto const* const word = FindEnumeratedWord(row.type, static_cast<int>(value.Integer())))
                writer.Property(formatText("%s = %s", name, word->word));
        } else if (row.IsSaved()) {
            writer.Property(formatText("%s = %ld", name, value.Integer()));
        }
    }

private:
    static int TakeNumber(std::string_view& word)
    {
        int number = 0;
        auto const end = std::from_chars(word.data(), word.data() + word.size(), number).ptr;
        word.remove_prefix(static_cast<std::size_t>(end - word.data()));
        return number;
    }

    void PrintFont(int first)
    {
        constexpr int fields = 8;
        if (vmGetValue(instance, first).Integer() == 0)
            return;
        for (int field = first; field < first + fields; ++field)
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
        writer.Property(formatText("%s = { ", name));
        for (std::size_t i = 0; i < lines.size(); ++i) {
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

void PrintProperties(ReportWriter& writer, Instance const& instance, TypeCode type, std::string_view fields)
{
    PropertyLines lines(writer, instance, type);
    if (fields.empty()) {
        for (auto const* const row : PropertiesOf(type))
            if (row && row->IsSaved())
                lines.Print(*row);
        return;
    }
    while (!fields.empty()) {
        std::size_t const blank = std::min(fields.find(' '), fields.size());
        lines.Print(fields.substr(0, blank));
        fields.remove_prefix(std::min(blank + 1, fields.size()));
    }
}
