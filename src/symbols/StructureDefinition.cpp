/*
 * Turns a structure into the text of its declaration and back, and does the same for its rows
 * alone. Whole declarations are read by the platform's type reader, whose members are then put
 * together again as somebody would type them. Loose lines are only split into type and name,
 * without a check whether such a type exists. Both ways of writing go through WriteVariables,
 * which leaves out rows without a name.
 */
#include "symbols/StructureDefinition.h"

#include "platform/CodePage.h"
#include "platform/catalogue/TypeCodes.h"
#include "platform/runtime/TypeReader.h"
#include "platform/values/Formats.h"

#include <algorithm>

namespace {

constexpr std::string_view blanks = " \t\r\n";

// The reader keeps decimals and length apart from the type, so they are joined to it again. A blob
// of length 0 stays a plain one.
std::string TypeOf(VariableDeclaration const& variable)
{
    if (SameName(variable.type, "decimal") || SameName(variable.type, "dec"))
        return FormatText("%s { %d }", variable.type, variable.decimals);
    if (SameName(variable.type, "blob") && variable.length > 0)
        return FormatText("%s{%u}", variable.type, variable.length);
    return variable.type;
}

// decimal {2} total
StructureVariable ReadVariableLine(std::string_view line)
{
    // In "decimal {2} total" the type first ends at 7; the brace at 8 moves the end behind its
    // partner, to 11. Without a closing brace the type takes the whole line, and no name is left.
    auto end = std::min({ line.find_first_of(" \t"), FindAtCharacter(line, "{"), line.size() });
    auto const size = line.find_first_not_of(blanks, end);
    if (size != line.npos && line[size] == '{')
        end = std::min(line.find('}', size), line.size() - 1) + 1;
    return { std::string(line.substr(0, end)), std::string(Trimmed(line.substr(end), blanks)) };
}

}

std::string WriteStructure(StructureDefinition const& structure, StructureScope scope)
{
    auto text = scope == StructureScope::global ? std::string("global ") : std::string();
    text.append("type ").append(structure.name).append(" from structure\r\n");
    return text.append(WriteVariables(structure.variables)).append("end type\r\n");
}

StructureDefinition ReadStructure(std::string_view text)
{
    TokenReader reader(text);
    TypeHeader header;
    TypeContent content;
    StructureDefinition structure;
    // The header must be read before the body, as both advance the same reader. Text that cannot
    // be read leaves the name or the rows empty.
    if (ReadTypeHeader(reader, header) && !header.isGlobal)
        structure.name = header.name;
    if (ReadTypeBody(reader, SystemType::Structure, TypeOrigin::system, content))
        for (auto const& member : content.members)
            structure.variables.push_back({ TypeOf(member), member.name + member.bounds });
    return structure;
}

std::string WithStructureName(std::string text, std::string_view name)
{
    TokenReader reader(text);
    TypeHeader header;
    // The name in the header is a view into this very text, which is how its place is found.
    // Without a readable header the text comes back unchanged.
    if (ReadTypeHeader(reader, header))
        text.replace(static_cast<std::size_t>(header.name.data() - text.data()), header.name.size(), name);
    return text;
}

std::string WriteVariables(std::vector<StructureVariable> const& variables)
{
    std::string text;
    // A bare decimal is written as decimal{0}; one typed with a size keeps it.
    for (auto const& [type, name] : variables)
        if (!name.empty())
            text.append("\t")
                .append(type)
                .append(SameName(type, "decimal") ? "{0}" : "")
                .append("\t\t")
                .append(name)
                .append("\r\n");
    return text;
}

std::vector<StructureVariable> ReadVariableLines(std::string_view text)
{
    std::vector<StructureVariable> variables;
    while (!text.empty()) {
        // The last line may lack its line feed: npos then becomes the size of the text.
        auto const end = std::min(text.find('\n'), text.size() - 1) + 1;
        auto const line = Trimmed(text.substr(0, end), blanks);
        text.remove_prefix(end);
        // A comment would otherwise pass as a variable: "// note" has the type "//" and the name
        // "note".
        if (auto variable = ReadVariableLine(line); !variable.name.empty() && !line.starts_with("//"))
            variables.push_back(std::move(variable));
    }
    return variables;
}

void CompleteVariable(StructureVariable& variable)
{
    constexpr std::pair<std::string_view, std::string_view> shortTypes[]
        = { { "int", "integer" }, { "dec", "decimal" }, { "char", "character" } };
    variable.name = Trimmed(variable.name, blanks);
    variable.type = Trimmed(variable.type, blanks);
    // Only a type that consists of the short word alone is written out; "dec{2}" stays.
    for (auto const& [shortType, type] : shortTypes)
        if (SameName(variable.type, shortType))
            variable.type = type;
}
