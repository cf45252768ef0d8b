#pragma once

#include <string>
#include <string_view>

// The stored text with what has changed between `before` and `now`, which the painters have written. All else
// stays to the letter: what they write in another form, and what they know nothing of.
std::string MergeDeclarations(std::string_view stored, std::string_view before, std::string_view now);
