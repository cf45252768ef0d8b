/*
 * Turns the declarations of the script language into records: variables, and prototypes of events
 * and functions with their arguments. The helpers share one TokenReader and take their tokens from
 * it in the order of the grammar, so the order of the calls is the order of the words. A function
 * that returns bool gives the reason of a failure to the reader and may leave its record half
 * filled. The readers of whole texts pass over what they cannot read and go on with the next
 * statement.
 */
#include "platform/runtime/DeclarationReader.h"

#include "platform/CodePage.h"

#include <algorithm>
#include <charconv>

namespace {

// The pointer to a member tells which of the three accesses a word sets: "private" sets the
// general one, "privatewrite" only that for writing.
struct Qualifier {
    std::string_view word;
    Access VariableDeclaration::*field;
    Access access;
};
constexpr Qualifier qualifiers[] = {
    { "public", &VariableDeclaration::access, Access::Public },
    { "private", &VariableDeclaration::access, Access::Private },
    { "protected", &VariableDeclaration::access, Access::Protected },
    { "privatewrite", &VariableDeclaration::writeAccess, Access::Private },
    { "protectedwrite", &VariableDeclaration::writeAccess, Access::Protected },
    { "systemwrite", &VariableDeclaration::writeAccess, Access::System },
    { "privateread", &VariableDeclaration::readAccess, Access::Private },
    { "protectedread", &VariableDeclaration::readAccess, Access::Protected },
    { "systemread", &VariableDeclaration::readAccess, Access::System },
};

// The token is copied before Next moves on. Its kind is not looked at, so a caller that needs a
// name must check that first, or a comma may become one.
std::string TakeName(TokenReader& reader)
{
    std::string name(reader.Token());
    reader.Next();
    return name;
}

// With its size, as in "decimal {2}"
std::string TakeType(TokenReader& reader)
{
    std::string type = TakeName(reader);
    if (!reader.Take('{'))
        return type;
    // Only the first token between the braces is kept, and the spelling becomes the same for all:
    // "decimal{2}" gives "decimal {2}". Without a closing brace the loop stops at the end of the
    // line.
    type.append(" {").append(reader.Token()).append("}");
    while (!reader.IsLineEnd() && !reader.Take('}'))
        reader.Next();
    return type;
}

bool IsStatementEnd(TokenReader const& reader) { return reader.IsLineEnd() || reader.IsSign(';'); }

// Takes one word at most, and true means that there may be another, so callers loop until it is
// false. The assignments in the returns are meant: they set the flag and give true.
bool ReadQualifier(TokenReader& reader, VariableDeclaration& variable)
{
    if (reader.TakeName("constant"))
        return variable.isConstant = true;
    if (reader.TakeName("indirect"))
        return variable.isIndirect = true;
    for (auto const& qualifier : qualifiers) {
        if (reader.TakeName(qualifier.word)) {
            variable.*qualifier.field = qualifier.access;
            return true;
        }
    }
    return false;
}

// decimal{2}, blob{100}
void ReadTypeSize(TokenReader& reader, VariableDeclaration& variable)
{
    // The number goes into `length` first and moves to `decimals` unless the type is a blob:
    // blob{100} keeps length 100, decimal{2} ends with 2 decimals and length 0, decimal{99} with
    // 30 decimals. What is no number leaves the 0 of a new variable.
    if (!reader.Take('{'))
        return;
    auto const digits = reader.Token();
    std::from_chars(digits.data(), digits.data() + digits.size(), variable.length);
    reader.Next();
    reader.Take('}');
    if (SameName(variable.type, "blob"))
        return;
    variable.decimals = static_cast<int>(std::min(variable.length, 30u));
    variable.length = 0;
}

// [], [10], [1 to 10]
std::string ReadBounds(TokenReader& reader)
{
    // No bracket gives an empty text and "[]" gives "[]", which tells a single value from an array
    // without fixed bounds. Blanks are set anew: "[1   to 10]" becomes "[1 to 10]", and "[2 ,3]"
    // becomes "[2, 3]".
    if (!reader.IsSign('['))
        return {};
    std::string bounds;
    for (reader.Next(); !reader.IsSign(']') && !IsStatementEnd(reader); reader.Next())
        bounds += (bounds.empty() || reader.IsSign(',') ? "" : " ") + std::string(reader.Token());
    reader.Take(']');
    return "[" + bounds + "]";
}

std::string ReadInitialValue(TokenReader& reader)
{
    if (!reader.Take('='))
        return {};
    std::string value;
    // A comma ends the value only outside of all brackets, where the next variable begins. For "=
    // {1, 2}, b" the depth is 1 at the first comma and 0 at the second, so the value is "{1,2}"
    // and the reader stays before the comma that ReadVariables takes.
    for (int depth = 0; !IsStatementEnd(reader) && (depth > 0 || !reader.IsSign(',')); reader.Next()) {
        depth += reader.IsSign('{') || reader.IsSign('(');
        depth -= reader.IsSign('}') || reader.IsSign(')');
        if (reader.Kind() == TokenKind::text)
            value.append(1, '"').append(reader.Token()).append(1, '"');
        else
            value += reader.Token();
    }
    return value;
}

bool ReadArgument(TokenReader& reader, Argument& argument)
{
    if (reader.TakeName("ref"))
        argument.passing = Passing::reference;
    else if (reader.TakeName("readonly"))
        argument.passing = Passing::readonly;
    else if (reader.IsSign('.')) {
        // The dots stand for any further arguments, which have neither type nor name, so nothing
        // more is read.
        argument.passing = Passing::variableList;
        while (reader.Take('.')) { }
        return true;
    }
    if (reader.Kind() != TokenKind::name)
        return reader.Fail("Here stands no type of an argument.");
    argument.type = TakeType(reader);
    if (reader.Kind() != TokenKind::name)
        return reader.Fail("Here stands no name of an argument.");
    argument.name = TakeName(reader);
    argument.bounds = ReadBounds(reader);
    return true;
}

// The list must come in empty: that it holds nothing yet is how the first argument is known, which
// needs no comma before it.
bool ReadArguments(TokenReader& reader, std::vector<Argument>& arguments)
{
    while (!reader.IsSign(')') && reader.Kind() != TokenKind::end) {
        if (!arguments.empty() && !reader.Take(','))
            return reader.Fail("Here stands no comma or closing bracket.");
        if (!ReadArgument(reader, arguments.emplace_back()))
            return false;
    }
    return reader.Take(')') || reader.Fail("The closing bracket is missing.");
}

// (ARGUMENTS) [throws NAMES] [external]
bool ReadSignature(TokenReader& reader, ScriptPrototype& prototype)
{
    // The brackets may be missing, as after "on w_main.create"; then no arguments are added.
    if (reader.Take('(') && !ReadArguments(reader, prototype.arguments))
        return false;
    if (reader.TakeName("throws")) {
        do
            prototype.throws.push_back(TakeName(reader));
        while (reader.Take(','));
    }
    prototype.external = reader.TakeName("external");
    return true;
}

bool ReadScriptName(TokenReader& reader, ScriptPrototype& prototype)
{
    if (reader.Kind() != TokenKind::name)
        return reader.Fail("Here stands no name.");
    prototype.name = TakeName(reader);
    return true;
}

bool ReadEventName(TokenReader& reader, ScriptPrototype& prototype)
{
    if (reader.TakeName("type"))
        prototype.returnType = TakeType(reader);
    // This may be the name of the object only. For "on w_main.create" it stores w_main, and the
    // second call below overwrites that with create; the same happens after "::".
    if (!ReadScriptName(reader, prototype))
        return false;
    if (reader.Take('.')) // on w_main.create
        return ReadScriptName(reader, prototype);
    // The object before "::" may be older than a rename: the place in the entry tells the class.
    if (!reader.Take(':'))
        return true;
    return reader.Take(':') ? ReadScriptName(reader, prototype) : reader.Fail("Here stands no name.");
}

}

void ReadVariables(TokenReader& reader, Access& access, std::vector<VariableDeclaration>& variables)
{
    // The access in force is where a line starts, and its own words may change it. It goes back to
    // the caller only for a line such as "private:", so "private long a" leaves the following
    // lines alone.
    VariableDeclaration variable;
    variable.access = access;
    while (ReadQualifier(reader, variable)) { }
    if (reader.Take(':')) {
        access = variable.access;
        return;
    }
    variable.type = TakeName(reader);
    ReadTypeSize(reader, variable);
    // One record serves all names of the line: type, size and access stay, the rest is set anew
    // for each. "long a = 1, b[10]" gives a with the value "1", and b with the bounds "[10]" and
    // no value.
    while (reader.Kind() == TokenKind::name) {
        variable.name = TakeName(reader);
        variable.bounds = ReadBounds(reader);
        variable.initialValue = ReadInitialValue(reader);
        variables.push_back(variable);
        if (!reader.Take(','))
            break;
    }
}

std::vector<VariableDeclaration> ReadVariablesText(std::string_view text)
{
    std::vector<VariableDeclaration> variables;
    Access access = Access::Public;
    TokenReader reader(text);
    for (reader.SkipLine(); reader.Kind() != TokenKind::end && !reader.IsName("end");) {
        if (reader.Kind() == TokenKind::name)
            ReadVariables(reader, access, variables);
        // Whatever ReadVariables left of the statement is dropped here, so that a line without
        // sense cannot run into the next one. The step after it passes the end of the statement,
        // without which the loop would not move on.
        while (!IsStatementEnd(reader))
            reader.Next();
        if (reader.Kind() != TokenKind::end)
            reader.Next();
    }
    return variables;
}

bool ReadEventDeclaration(TokenReader& reader, ScriptPrototype& prototype)
{
    if (!reader.TakeName("event") || !ReadEventName(reader, prototype))
        return reader.Fail("Here stands no event.");
    // A second name is the event's id, unless it is one of the two words that may follow a
    // signature. A known id brings its arguments along; with an unknown one the event has none.
    if (reader.Kind() == TokenKind::name && !reader.IsName("throws") && !reader.IsName("external")) {
        prototype.eventId = TakeName(reader);
        prototype.returnType = "long";
        if (auto const* known = vmFindEventId(prototype.eventId))
            prototype.arguments.assign(known->arguments.begin(), known->arguments.end());
    }
    return ReadSignature(reader, prototype);
}

bool ReadScriptDeclaration(std::string_view text, ScriptPrototype& prototype)
{
    TokenReader reader(text);
    return ReadScriptDeclaration(reader, prototype);
}

bool ReadScriptDeclaration(TokenReader& reader, ScriptPrototype& prototype)
{
    if (reader.TakeName("event") || reader.TakeName("on"))
        return ReadEventName(reader, prototype) && ReadSignature(reader, prototype);
    // Only lends ReadQualifier its fields. The general access is kept; words such as
    // "privatewrite" are taken and have no effect on a function.
    VariableDeclaration access;
    while (reader.TakeName("global") || ReadQualifier(reader, access)) { }
    prototype.access = access.access;
    if (reader.TakeName("function"))
        prototype.returnType = TakeType(reader);
    else if (!reader.TakeName("subroutine"))
        return reader.Fail("Here stands no event or function.");
    return ReadScriptName(reader, prototype) && ReadSignature(reader, prototype);
}

std::vector<ScriptPrototype> ReadPrototypesText(std::string_view text)
{
    std::vector<ScriptPrototype> functions;
    TokenReader reader(text);
    reader.SkipLine();
    // A prototype is read in its place at the end of the list and taken off again when it fails.
    // SkipStatement runs in both cases, so one bad declaration costs only itself.
    for (; reader.Kind() != TokenKind::end && !reader.IsName("end"); reader.SkipStatement())
        if (reader.Kind() == TokenKind::name && !ReadScriptDeclaration(reader, functions.emplace_back()))
            functions.pop_back();
    return functions;
}

std::vector<Argument> ReadArgumentList(std::string_view text)
{
    std::vector<Argument> arguments;
    TokenReader reader(text);
    while (reader.Kind() != TokenKind::end && ReadArgument(reader, arguments.emplace_back()))
        reader.Take(',');
    return arguments;
}
