#pragma once

#include "platform/catalogue/TypeCodes.h"
#include "platform/source/TokenReader.h"
#include "platform/values/Value.h"

// Reads a value of the type as source text writes it: 12, "text", true, left!, Date("1999-12-31"), {1,2}.
[[nodiscard]] bool ReadValue(TokenReader&, TypeCode, bool isList, Value&);
