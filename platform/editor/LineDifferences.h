#pragma once

#include "platform/editor/Editor.h"

#include <string>
#include <string_view>
#include <vector>

// Where lines of one text stand in the place of others. Counted in lines, and for the text in bytes.
struct LineDifference {
    std::size_t line = 0, removed = 0, inserted = 0;
    TextRange place;
    std::string text;
};

// From the last to the first, so that each still fits after those before it. Texts of as many lines differ in
// one place at most.
std::vector<LineDifference> FindDifferences(std::string_view now, std::string_view wanted);
