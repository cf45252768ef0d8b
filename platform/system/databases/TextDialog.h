#pragma once

#include "platform/windows/Windows.h"

#include <functional>
#include <optional>
#include <string>
#include <vector>

// A text into which names can be put from two lists, and which is taken only when it is right.
struct TextQuestion {
    using Names = std::vector<std::string>;

    std::string caption, text;
    std::size_t caret = std::string::npos; // in the text, when the dialog opens; npos: at its end
    std::string firstLabel, secondLabel;
    Names first;
    std::string chosen; // of the first list, when the dialog opens
    std::function<Names(std::string const& chosen)> second; // what belongs to a name of the first list
    // A name as it is put into the text, behind what stands there.
    std::function<std::string(std::string const& name, std::string_view former)> written;
    std::function<std::string(std::string const& text)> refusal; // why it is not right; empty: it is
};
std::optional<std::string> AskForText(Window owner, TextQuestion const&); // none: the dialog was left
