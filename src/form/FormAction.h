#pragma once

#include "platform/runtime/Scripts.h"

// What a button of a form can do: one call.
struct FormAction {
    std::string function;
    std::vector<Argument> arguments;
    std::string call; // empty until all arguments have a value
};
