#pragma once

#include <string_view>

bool IsReservedWord(std::string_view name); // a word of the language
bool IsReservedName(std::string_view name); // that, or a word that qualifies arguments and calls
int GetPronounIndex(std::string_view name); // this 1, parent 2, super 3, else 0

bool libIsUsableName(std::string_view name); // can name an object, a control, a variable or a function
