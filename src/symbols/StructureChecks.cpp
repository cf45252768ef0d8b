/*
 * Finds the first reason why a typed structure cannot be declared. FindMistake looks at the name
 * first, then at each named row from the top, and only then has the whole text compiled on trial.
 * The checks by hand can tell a wrong name from a wrong type; the compiler finds what they let
 * pass, and the line of its first error is led back to a row. Rows without a name take no part in
 * any of this.
 */
#include "symbols/StructureChecks.h"

#include "platform/CodePage.h"
#include "platform/catalogue/TypeCodes.h"
#include "platform/development/Environment.h"
#include "platform/runtime/Classes.h"
#include "platform/runtime/Scripts.h"
#include "platform/source/ReservedWords.h"
#include "platform/values/Formats.h"
#include "resources/TextIds.h"

#include <algorithm>

namespace {

constexpr std::string_view digits = "0123456789";

std::string_view SkipBlanks(std::string_view text)
{
    // A text of blanks alone gives npos, which substr would answer with an exception; the minimum
    // makes it an empty rest.
    return text.substr(std::min(text.find_first_not_of(' '), text.size()));
}

// In names of variables a few more signs may stand than in others.
bool IsVariableName(std::string_view text)
{
    std::string name(text.substr(0, FindAtCharacter(text, "[")));
    // The extra signs are replaced in the copy, so that HasNameCharacters judges only what is
    // left.
    for (auto at = FindAtCharacter(name, "@"); at != name.npos; at = FindAtCharacter(name, "@", at))
        name[at] = '-';
    if (!name.empty() && std::string_view("#$%").find(name.front()) != std::string_view::npos)
        name.front() = '_';
    // The replacements kept the length, so the size of the name is still where the bounds begin:
    // "totals[10]" has "[10]".
    auto const bounds = text.substr(name.size());
    // The test for negative characters must come before isalnum, which is undefined for them.
    auto const isOfBounds
        = [](char c) { return c == ' ' || c == ',' || c == '-' || c < 0 || std::isalnum(c); };
    // "[]" passes, as nothing stands between the brackets; a lone "[" does not.
    return HasNameCharacters(name)
        && (bounds.empty()
            || (bounds.size() > 1 && bounds.back() == ']'
                && std::ranges::all_of(bounds.substr(1, bounds.size() - 2), isOfBounds)));
}

// FindMistake compares this sentence with the compiler's message, so the wording must stay the
// same as there.
std::string TellUndefined(std::string_view type) { return FormatText("%s is not defined.", type); }

// NAME, or NAME{NUMBER} with blanks anywhere between them
std::optional<std::string> FindMistakeInType(std::string_view type)
{
    auto const name = WithoutSize(type);
    auto size = SkipBlanks(type.substr(name.size()));
    bool const isNumber = SameName(name, "decimal");
    bool isRight = size.empty();
    if (size.starts_with('{')) {
        // "decimal { 2 }" leaves "2 }" here, then the number "2" and the rest "}". "{0}" is right;
        // "{}" and "{02}" are not.
        size = SkipBlanks(size.substr(1));
        auto const number = size.substr(0, size.find_first_not_of(digits));
        isRight = SkipBlanks(size.substr(number.size())) == "}" && !number.empty()
            && (number.size() == 1 || number.front() != '0');
    }
    if (isRight && HasNameCharacters(name))
        return {};
    return isNumber ? LoadString(TextId::DecimalsInvalid) : TellUndefined(type);
}

std::optional<StructureMistake> FindMistakeInName(
    Runtime& runtime, ClassRef object, ClassRef former, std::string const& name)
{
    auto const fail = [](TextId text) { return StructureMistake { LoadString(text), {} }; };
    if (name.empty())
        return fail(TextId::StructureNameMissing);
    if (SameName(name, vmGetClassName(runtime, object)))
        return fail(TextId::StructureNamedAsObject);
    // A structure that keeps its name finds itself here, which is no clash. Without a former one,
    // whatever is found is a clash.
    auto const known = vmFindObject(runtime, object.entry, name);
    if (!libIsUsableName(name) || (known && known != former))
        return fail(TextId::StructureNameInvalid);
    return {};
}

}

std::optional<StructureMistake> FindMistake(
    Environment& environment, ClassRef object, ClassRef former, StructureDefinition const& structure)
{
    auto& runtime = environment.runtime;
    bool const isGlobal = vmGetSystemType(runtime, object) == SystemType::Structure;
    if (!isGlobal)
        if (auto mistake = FindMistakeInName(runtime, object, former, structure.name))
            return mistake;

    std::vector<std::size_t> lines; // the variable in each line of the text
    for (std::size_t place = 0; place < structure.variables.size(); ++place) {
        auto const& [type, name] = structure.variables[place];
        if (name.empty())
            continue;
        lines.push_back(place);
        if (!IsVariableName(name))
            return StructureMistake { LoadString(TextId::VariableNameInvalid), place };
        if (auto mistake = FindMistakeInType(type))
            return StructureMistake { std::move(*mistake), place, true };
    }
    if (lines.empty())
        return StructureMistake { LoadString(TextId::StructureIsEmpty), {} };

    auto& compiler = environment.compiler;
    auto const text = WriteStructure(structure, isGlobal ? StructureScope::global : StructureScope::object);
    bool const isRight = cmpCompileScript(compiler, object, text);
    // The messages are fetched before the compile is ended, which happens whether it went well or
    // not.
    auto const messages = compiler.Messages();
    cmpEndCompile(compiler);
    if (isRight)
        return {};
    // Relies on a failed compile having a message of kind error; other kinds before it are passed
    // over.
    auto const& first = *std::ranges::find(messages, MessageKind::error, &CompilerMessage::kind);
    auto const line = static_cast<std::size_t>(first.line);
    // An error outside the rows is told of the structure as a whole.
    if (line < 1 || line > lines.size())
        return StructureMistake { first.text, {} };
    auto const place = lines[line - 1];
    return StructureMistake { first.text, place,
        first.text == TellUndefined(structure.variables[place].type) };
}
