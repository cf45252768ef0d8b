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

std::string libFormatPrototype(ScriptPrototype const& prototype)
{
    std::string arguments;
    for (auto const& argument : prototype.arguments)
        arguments += (arguments.empty() ? "" : ", ") + ArgumentText(argument);
    auto text = prototype.name + " (" + (arguments.empty() ? " " : arguments) + ')';
    if (!prototype.returnType.empty())
        text += " returns " + prototype.returnType;
    return text;
}
