#pragma once

#include <string>
#include <string_view>

// Numbers while they are typed in a form such as "$###,##0.00" or "##0%". An empty form takes any number.

bool IsNumberBegun(std::string_view form, std::string_view typed, bool takesAllDigits); // and may become one
double NumberInForm(std::string_view form, std::string_view text);

// "12,5" is meant in another way than it would be read. Where digits are parted, one may have been taken out:
// "1,34.50" is not, and without decimals "12,50" is not either.
bool HasDecimalComma(std::string_view form, std::string_view text);

std::string WithDecimalsOf(double, std::string form); // has room for all of them
