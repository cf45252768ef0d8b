#pragma once

#include "platform/runtime/Scripts.h"
#include "platform/values/AttributeSet.h"

#include <string>

constexpr std::string_view endOfType = "end type\r\n", endOfEvent = "end on\r\n";

// The descriptor clauses behind the header of a type: what the ancestor lacks or holds with another value.
std::string WriteDescriptors(AttributeSet const& own, AttributeSet const& ancestor);

// The lines of the forward part that name the structures of an object.
std::string ForwardStructures(Runtime&, EntryId, std::string_view object);

// The line that declares an event of a type.
std::string WriteEventDeclaration(ScriptPrototype const&);
