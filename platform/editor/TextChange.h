#pragma once

#include <string>
#include <vector>

// Offsets in the whole text
struct TextRange {
    std::size_t from = 0, to = 0; // ends after its last character

    bool IsEmpty() const { return from == to; }
    friend bool operator==(TextRange, TextRange) = default;
};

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
    TextRange selected; // before the change

    bool MergeWith(TextChange const& next); // false: something lies between them
};
