#pragma once

#include "platform/drawing/Handles.h"

#include <span>
#include <string_view>

// The mouse pointers that applications can use by name.
struct NamedPointer {
    std::string_view name;
    int cursor; // IDC_…
};
std::span<NamedPointer const> NamedPointers();
Cursor vmFindPointer(std::string_view name); // null: there is none of this name
