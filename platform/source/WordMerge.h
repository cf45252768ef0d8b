#pragma once

#include "platform/values/Names.h"

#include <optional>

// The stored text with the words that differ between `before` and `now`, which the painters have written. The
// others stay to the letter, and so do blanks and comments; those in a list go with its items. `formerNames`
// are what `now` calls otherwise.
std::string MergeWords(std::string_view stored, std::string_view before, std::string_view now,
    NameMap<std::string> const& formerNames = {});

// The same where `before` says it word by word as the stored text does, and only numbers and texts have
// changed since. Nothing: more is different.
std::optional<std::string> MergeValues(
    std::string_view stored, std::string_view before, std::string_view now);

// The same for a script or other declarations: the first and the last line are merged, and what lies between
// is as it is now.
std::string MergeFrame(std::string_view stored, std::string_view before, std::string_view now);
