#pragma once

#include <string>
#include <vector>

struct MarkedLine {
    std::size_t line = 0;
    bool isOn = true;

    friend bool operator==(MarkedLine, MarkedLine) = default;
};

// At `place` the text `inserted` has taken the place of `removed`.
struct TextChange {
    std::size_t place = 0;
    std::string removed, inserted;
    bool goesOn = false; // typed in one go with the change before
    std::vector<MarkedLine> marks; // as they were, of lines that came together or went

    bool MergeWith(TextChange const& next); // false: something lies between them
};
