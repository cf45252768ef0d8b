#pragma once

#include "platform/Ref.h"
#include "platform/runtime/Runtime.h"
#include "platform/values/AttributeSet.h"

#include <optional>
#include <span>
#include <string_view>

struct Value;

// The object that a class describes, with all property values of the last compile, the developer's changes
// included. It keeps none of them itself: when the class changes, so does the object.
class Instance;

struct VariableDescriptor {
    std::string name, typeName;
    bool isArray = false;
    ClassRef type;
    std::string bounds; // of an array: "[]", "[10]", "[1 to 10]"
    Access access = Access::Public, writeAccess = Access::Public, readAccess = Access::Public;
    bool constant = false, indirect = false, inherited = false, instance = false;
};

// Null when the class, its ancestor or a class that it names is missing.
[[nodiscard]] Ref<Instance> vmCreateDefaultInstance(Runtime&, ClassRef);
ClassRef vmGetInstanceClass(Instance const&); // of a control: its own nested class
// The entry's own class for the instance's class: that class itself, or the one derived from it.
ClassRef vmFindCounterpart(Runtime&, EntryId, Instance const&);

Value vmGetValue(Instance const&, int field);
// Controls, pages or menu items in the order as saved, inherited ones included. Elements may be null.
std::vector<Ref<Instance>> vmGetArrayField(Instance const&, int field);
// The fields in which the class differs from its system class, by number. The values are those of the class,
// until it changes.
struct ChangedField {
    std::uint16_t field = 0;
    Value const* value = nullptr;
};
std::vector<ChangedField> vmGetChangedFields(Instance const&);

// Instance variables (inherited ones and properties too), shared or global ones; members of a structure.
std::vector<VariableDescriptor> vmGetVariableList(Runtime&, ClassRef, VariableScope);
// The lines of its type declaration in which the class itself gives values to inherited variables.
std::string vmGetVariableLines(Runtime&, ClassRef);
std::optional<VariableScope> vmFindVariable(Runtime&, ClassRef, std::string_view name);
std::optional<VariableScope> vmFindVariable(Runtime&, EntryId, std::string_view name);

// What the descriptor clauses of the class and of its ancestors hold.
void vmFillClassAttributes(Runtime&, ClassRef, AttributeSet&);
