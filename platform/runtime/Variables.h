#pragma once

#include "platform/runtime/ClassStore.h"

// A variable that the developer declared, and the class that holds it.
struct KnownVariable {
    ClassRef owner;
    VariableDeclaration const* variable = nullptr;
};

// Instance variables and members of a structure; those of the first ancestor come first.
std::vector<KnownVariable> FindInstanceVariables(ClassStore&, ClassRef);
// The objects within a class: each is a variable of it. Those of a placed user object are declared in its own
// entry.
std::vector<ClassRef> FindNestedObjects(ClassStore&, ClassRef);
std::vector<VariableDeclaration> ReadScopedVariables(
    ClassStore&, EntryId, VariableScope); // shared or global ones
