#pragma once

#include <string>
#include <string_view>

// The own text with the lines that others have added to the former one, and without those that they took
// away. What both have changed stands there twice, and the compiler tells.
std::string JoinDeclarations(std::string_view own, std::string_view former, std::string_view others);
