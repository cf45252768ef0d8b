#pragma once

#include "platform/editor/Editor.h"

#include <optional>
#include <string>

// What is looked for in a script, and how.
struct SearchText {
    std::string text, replacement;
    bool matchCase = false, wholeWord = false;

    // The next place from `from` on, and after the end of the text from its beginning.
    std::optional<TextRange> FindIn(std::string_view script, std::size_t from) const;
    // All of them replaced, and how many there were.
    std::pair<std::string, int> ReplaceAll(std::string_view script) const;

private:
    std::optional<TextRange> FindAhead(std::string_view script, std::size_t from) const;
};
