#pragma once

#include <string>
#include <string_view>

// In a label "&" stands before the letter that chooses it, "&&" for the sign itself.
struct Label {
    explicit Label(std::string_view written);

    int Key() const; // upper case; 0 when no letter is marked

    std::string text; // as it is read
    std::size_t marked = std::string::npos; // where the letter stands in it
};
