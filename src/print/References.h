#pragma once

#include "platform/runtime/Runtime.h"

#include <string>
#include <vector>

// The objects of the libraries that an application names, and those that their texts name. Each is taken
// apart where it is met first, so objects that name each other come to an end.
struct ReferenceNode {
    std::string entry; // with its extension; without one: a name that nobody declares
    std::vector<ReferenceNode> children;
};
std::vector<ReferenceNode> vmGetAppReferences(
    Runtime&, std::string_view name, ClassRef application, std::string_view source);
