#pragma once

#include "platform/drawing/Fonts.h"
#include "platform/runtime/controls/ControlBorders.h"

#include <array>

struct ApplicationRecord;
struct Environment;

enum class Alignment { left, center, right };

struct ColourPair {
    Colour back = 0, text = 0; // of a shape: filling and line

    friend bool operator==(ColourPair, ColourPair) = default;
};

// Kinds of controls that share their colours.
enum class ColourGroup { entries, shapes, labels, links, tabs, windows };
// The same for borders. Other kinds keep the border of their class.
enum class BorderGroup { entries, labels, windows };

bool IsDefault3D(Environment&); // the developer wants new controls on the grey of buttons

// What new controls take: what the style bar has shown last for a control of their kind.
class StyleDefaults {
public:
    StyleDefaults(); // of an application that says nothing
    StyleDefaults(ApplicationRecord const&, bool default3D);

    LogFont font;
    bool underlinedLinks = true;
    Alignment alignment = Alignment::left;
    std::array<Border, 3> borders { Border::lowered, Border::none, Border::none };

    ColourPair const& Colours(ColourGroup group) const { return colours[static_cast<int>(group)]; }
    void SetColours(ColourGroup, ColourPair); // labels and links have one background
    void Follow(StyleDefaults const& former, StyleDefaults const& next); // takes what differs between them
    Border& BorderOf(BorderGroup group) { return borders[static_cast<int>(group)]; }
    Border BorderOf(BorderGroup group) const { return borders[static_cast<int>(group)]; }

private:
    std::array<ColourPair, 6> colours;
};
