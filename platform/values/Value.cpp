/*
 * Reads a value as a number, a text or a list whatever it holds, with a fallback where the kind
 * does not fit. Integer relies on Double for all but stored integers, and Double on Items.
 */
#include "platform/values/Value.h"

#include <cmath>
#include <limits>

std::int64_t Value::Integer() const
{
    // A detour through double would lose digits beyond 53 bits.
    if (auto const* integer = std::get_if<std::int64_t>(this))
        return *integer;
    auto const number = Double();
    // NaN would pass both comparisons below and reach a cast that is undefined for it.
    if (std::isnan(number))
        return 0;
    // 2^63 is exact as a double, the largest integer is not.
    constexpr auto limit = 0x1p63;
    if (number >= limit)
        return std::numeric_limits<std::int64_t>::max();
    return number < -limit ? std::numeric_limits<std::int64_t>::min() : static_cast<std::int64_t>(number);
}

double Value::Double() const
{
    if (auto const* integer = std::get_if<std::int64_t>(this))
        return static_cast<double>(*integer);
    if (auto const* number = std::get_if<double>(this))
        return *number;
    if (auto const* decimal = std::get_if<Decimal>(this))
        return decimal->Double();
    return Items().empty() ? 0 : 1;
}

std::string const& Value::Text() const
{
    // Static, since the caller gets a reference.
    static std::string const none;
    auto const* text = std::get_if<std::string>(this);
    return text ? *text : none;
}

std::vector<Value> const& Value::Items() const
{
    static std::vector<Value> const none;
    auto const* items = std::get_if<std::vector<Value>>(this);
    return items ? *items : none;
}
