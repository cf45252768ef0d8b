#pragma once

#include "platform/drawing/Drawing.h"

#include <span>
#include <vector>

struct ColouredPart { // begins where the one before it ends
    std::size_t end = 0;
    Colour colour = 0;
};

// One line of text with tabs: measured, hit and drawn by the same stops.
class TabbedText {
public:
    TabbedText() = default;
    bool operator==(TabbedText const&) const = default;
    // Stops count in quarters of the font's average width. None: one every eight characters; a single one is
    // repeated.
    TabbedText(Font, std::vector<int> const& stops);

    int Offset(std::string_view line, std::size_t bytes) const;
    int Width(std::string_view line) const { return Offset(line, line.size()); }
    std::size_t Index(std::string_view line, int x) const; // the character border nearest to x
    std::size_t Fit(std::string_view line, int width) const; // bytes of the characters that fit
    void Draw(DeviceContext&, Point, std::string_view line, std::span<ColouredPart const> = {}) const;

private:
    struct Run {
        std::size_t begin, end; // without the tab that ends it
        int left;
    };
    template<class Visitor>
    void EachRun(std::string_view line, Visitor) const; // until the visitor answers false
    int NextStop(int x) const;

    Font font = GetStockFont(SYSTEM_FONT);
    std::vector<int> pixels;
    int every = 1;
};
