#pragma once

#include "platform/catalogue/TypeCodes.h"
#include "platform/source/TokenReader.h"
#include "platform/values/Value.h"

// What fits into a type of whole numbers.
struct WholeNumbers {
    std::int64_t lowest = 0, highest = 0;
};
WholeNumbers RangeOf(TypeCode);

// Reads a value of the type as source text writes it: 12, "text", true, left!, Date("1999-12-31"), {1,2}.
[[nodiscard]] bool ReadValue(TokenReader&, TypeCode, bool isList, Value&);
