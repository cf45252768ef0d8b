#pragma once

#include "platform/catalogue/TypeCodes.h"

#include <span>
#include <string_view>

// A function that scripts can call without declaring it. Those of "globalfunctions" belong to no object.
struct FunctionRow {
    TypeCode owner = 0;
    std::string_view name, returnType, arguments;
};
std::span<FunctionRow const> FunctionsOf(TypeCode); // declared by this class itself
