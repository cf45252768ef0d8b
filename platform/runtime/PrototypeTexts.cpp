/*
 * Builds the one-line text of a prototype from the inside out: one argument, the list with its
 * commas, then name, brackets and return type.
 */
#include "platform/runtime/PrototypeTexts.h"

static std::string ArgumentText(Argument const& argument)
{
    switch (argument.passing) {
    case Passing::variableList:
        return "...";
    case Passing::reference:
        return "ref " + argument.type + ' ' + argument.name + argument.bounds;
    case Passing::readonly:
        return "readonly " + argument.type + ' ' + argument.name + argument.bounds;
    case Passing::value:
        break;
    }
    return argument.type + ' ' + argument.name + argument.bounds;
}

std::string FormatArguments(std::vector<Argument> const& arguments)
{
    std::string text;
    // Empty text marks the first argument. That holds because ArgumentText gives at least a blank.
    for (auto const& argument : arguments)
        text += (text.empty() ? "" : ", ") + ArgumentText(argument);
    return text;
}

std::string libFormatPrototype(ScriptPrototype const& prototype)
{
    auto const arguments = FormatArguments(prototype.arguments);
    // An empty list still gets a blank, so a function `f` without arguments reads "f ( )".
    auto text = prototype.name + " (" + (arguments.empty() ? " " : arguments) + ')';
    if (!prototype.returnType.empty())
        text += " returns " + prototype.returnType;
    return text;
}

std::string FormatWholePrototype(ScriptPrototype const& prototype)
{
    return libFormatPrototype(prototype).append(prototype.returnType.empty() ? returnsNothing : "");
}
