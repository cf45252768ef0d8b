#pragma once

#include "platform/catalogue/TypeCodes.h"
#include "platform/values/Value.h"

#include <optional>
#include <string_view>

// What variables of a running script can hold. Only values of one kind are assigned, compared and added.
enum class ValueKind : std::uint8_t { none, text, number, truth, date, time, dateTime };
ValueKind KindOfType(TypeCode); // none: no such variable runs
std::string_view NameOf(ValueKind); // "a text"
TypeCode TypeOfSum(TypeCode, TypeCode); // both of the same kind
TypeCode WidestType(TypeCode); // of the same kind: whatever is in between fits into it

Value FirstValue(TypeCode); // of a variable that nobody has set
// As a variable of the type holds it: a long without decimals, a character alone. None: it does not fit.
std::optional<Value> Convert(Value, TypeCode);

// Both are there, and of one kind.
std::strong_ordering Compare(Value const&, Value const&, ValueKind);
// Numbers, or texts with "+".
Value Add(Value const&, Value const&, char sign);
