#pragma once

#include "platform/runtime/Runtime.h"

#include <string>
#include <vector>

// The objects of the libraries that a text names, and those that their texts name. Each is taken apart where
// it is met first, so objects that name each other come to an end.
struct ReferenceNode {
    std::string entry; // with its extension
    std::vector<ReferenceNode> children;
};
std::vector<ReferenceNode> vmGetAppReferences(Runtime&, std::string_view source);
