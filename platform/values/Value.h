#pragma once

#include "platform/values/DateTime.h"
#include "platform/values/Decimal.h"

#include <cstdint>
#include <variant>
#include <vector>

// What a property, a variable or an element of a list holds; booleans and enumerated values are integers.
struct Value
    : std::variant<std::monostate, std::int64_t, double, Decimal, std::string, DateTime, std::vector<Value>> {
    using variant::variant;

    bool IsMissing() const { return index() == 0; }
    // The value as a number, cut to the range; a list is 1 when it has items, anything without a number 0.
    std::int64_t Integer() const;
    double Double() const;
    std::string const& Text() const; // empty unless it is a text
    std::vector<Value> const& Items() const; // empty unless it is a list
};
