#pragma once

#include <string>
#include <string_view>

// In a label "&" stands before the letter that chooses it, "&&" for the sign itself.
int LabelKey(std::string_view label); // upper case; 0 when no letter is marked
std::string PlainLabel(std::string_view label); // as it is read
