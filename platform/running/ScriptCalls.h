#pragma once

#include "platform/running/RunnableScript.h"
#include "platform/runtime/Scripts.h"

// Which function a call in a running script means. Where none fits, a reason tells the developer why.

struct OwnFunction {
    ClassRef cls;
    ScriptId id = noScript;
    std::vector<Argument> arguments;
};
// From the class on through its ancestors. Each hides those behind it with the same types of arguments.
std::vector<OwnFunction> FindOwnFunctions(Runtime&, ClassRef, std::string_view name);
OwnFunction const* ChooseFunction(std::vector<OwnFunction> const&, ScriptExpression const& call,
    std::string_view name, std::string& reason);

// Those that every object of a type has, and those of the system.
bool HasSystemFunction(TypeCode, std::string_view name);
bool FindSystemFunction(ScriptExpression& call, std::string_view name, std::string& reason); // of its object
