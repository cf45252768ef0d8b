#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

// Texts inside double quotes. The first leaves apostrophes and tabs alone; UnescapeText undoes both.
std::string EscapeSourceText(std::string_view);
std::string EscapeStringObject(std::string_view);
std::string UnescapeText(std::string_view);

// Reads the string that begins at text[at], a double quote, and moves `at` behind its end. None when it never
// ends.
std::optional<std::string> ReadStringLiteral(std::string_view text, std::size_t& at);

// Lists as a property shows them: {"a","b"}, {1,2}. Whatever stands before the first mistake counts.
std::vector<std::string> ParseStringList(std::string_view);
std::vector<std::int32_t> ParseIntegerList(std::string_view);
std::string FormatStringList(std::vector<std::string> const&);
std::string FormatIntegerList(std::vector<std::int32_t> const&);
