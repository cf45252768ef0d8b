#pragma once

#include <string>
#include <string_view>
#include <vector>

// What is shown for a value: "text TAB value/text TAB value". A slash within is doubled.
struct CodeEntry {
    std::string text, value;

    friend bool operator==(CodeEntry const&, CodeEntry const&) = default;
};

std::vector<CodeEntry> ReadCodeTable(std::string_view); // a text alone is its own value
std::string WriteCodeTable(std::vector<CodeEntry> const&);
