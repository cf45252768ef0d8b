#pragma once

#include <cstddef>
#include <optional>
#include <string>
#include <string_view>

// Text in the ANSI code page, walked character by character: the second byte of a character is never taken
// for a letter, a "|" or a "\". Names are compared by sameName (platform/windows/CodePage.h).

bool IsMultiByteCodePage();

// Where the first or last such character begins; one of two bytes is given as lead byte * 256 + trail byte.
// Character 0 is found at the end of the text, except of an empty one.
std::optional<std::size_t> MbsFindChar(std::string_view text, unsigned character);
std::optional<std::size_t> MbsFindLastChar(std::string_view text, unsigned character);
std::optional<std::size_t> MbsFindString(std::string_view text, std::string_view pattern);

std::size_t MbsCharCount(std::string_view text); // half a character at the end does not count

enum class ByteClass { none = -1, single = 0, lead = 1, trail = 2 };
ByteClass MbsByteClass(std::string_view text, std::size_t index); // past the end: of the last byte

// Letters A to Z only. The functions with a count change the beginning of the text and give the bytes they
// stepped over.
enum : unsigned { toUpper = 1, toLower = 2, swapCase = toUpper | toLower };
std::size_t MbsChangeCase(std::string& text, std::size_t count, unsigned mode);
std::size_t MbsLowerN(std::string& text, std::size_t count);
std::size_t MbsUpperN(std::string& text, std::size_t count);
std::string& MbsLower(std::string& text);
std::string& MbsUpper(std::string& text);

bool IsAsciiDigit(unsigned char);
