#pragma once

#include <span>
#include <string_view>

std::span<std::string_view const> ReservedWords(); // of the language
bool IsReservedWord(std::string_view name);
bool IsReservedName(std::string_view name); // that, or a word that qualifies arguments and calls
int GetPronounIndex(std::string_view name); // this 1, parent 2, super 3, else 0

constexpr std::size_t longestName = 40; // characters
bool IsTooLongForName(std::string_view);
bool HasNameCharacters(std::string_view); // letters of the code page, digits and a few signs
bool libIsUsableName(std::string_view name); // can name an object, a control, a variable or a function
