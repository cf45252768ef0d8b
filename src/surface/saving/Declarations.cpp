#include "surface/saving/Declarations.h"

#include "platform/catalogue/TypeCodes.h"
#include "platform/runtime/Classes.h"
#include "platform/values/Formats.h"
#include "platform/values/Literals.h"
#include "symbols/PrototypeChecks.h"

static std::string_view PassingWord(Passing passing)
{
    if (passing == Passing::reference)
        return " ref";
    return passing == Passing::readonly ? " readonly" : "";
}

std::string WriteDescriptors(AttributeSet const& own, AttributeSet const& ancestor)
{
    std::string clauses;
    for (auto const& [name, value] : own)
        if (ancestor.Get(name) != value)
            clauses += FormatText(
                " descriptor \"%s\" = \"%s\" ", EscapeSourceText(name), EscapeSourceText(value));
    return clauses;
}

std::string WriteEventDeclaration(ScriptPrototype const& event)
{
    if (!event.eventId.empty())
        return FormatText("event %s %s\r\n", event.name, event.eventId);
    auto line = event.returnType.empty() ? FormatText("event %s (", event.name)
                                         : FormatText("event type %s %s (", event.returnType, event.name);
    for (auto const& argument : event.arguments) {
        if (&argument != &event.arguments.front())
            line += ", ";
        line += FormatText(
            "%s %s %s%s", PassingWord(argument.passing), argument.type, argument.name, argument.bounds);
    }
    line += " )";
    if (!event.throws.empty())
        line += " throws " + JoinExceptions(event.throws);
    return line + (event.external ? " External\r\n" : "\r\n");
}

std::string ForwardStructures(Runtime& runtime, EntryId entry, std::string_view object)
{
    std::string text;
    for (auto const& [name, ref] : vmListClassesOfKind(runtime, entry, SystemType::Structure))
        if (!vmIsInheritedMember(runtime, ref))
            text += FormatText("type %s from structure within %s\r\nend type\r\n", name, object);
    return text;
}
