#pragma once

#include <string>
#include <string_view>

// In a label "&" stands before the letter that chooses it, "&&" for the sign itself.
struct Label {
    explicit Label(std::string_view written);

    int Key() const; // the marked letter; 0 when there is none
    int LetterAt(std::size_t place) const; // upper case

    std::string text; // as it is read
    std::size_t marked = std::string::npos; // where the letter stands in it
};
