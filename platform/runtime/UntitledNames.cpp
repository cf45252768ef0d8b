/*
 * Tells by its form alone whether a name is a provisional one, and replaces such a name for
 * display.
 */
#include "platform/runtime/UntitledNames.h"

bool IsUntitledName(std::string_view name)
{
    constexpr std::string_view prefixes = "wmu", digits = "0123456789";
    if (name.empty())
        return true;
    // "w12@3" has its '@' at 3, which gives the two characters "12". Without '@' the length is
    // huge and substr cuts it to the rest.
    auto const number = name.substr(1, name.find('@') - 1);
    return prefixes.find(name.front()) != prefixes.npos && !number.empty()
        && number.find_first_not_of(digits) == number.npos;
}

std::string ShownName(std::string_view name)
{
    return std::string(IsUntitledName(name) ? "(Untitled)" : name);
}
