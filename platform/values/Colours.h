#pragma once

#include "platform/drawing/Handles.h"

#include <optional>
#include <span>
#include <string>
#include <string_view>

// Colours that a property names instead of giving red, green and blue.
enum SymbolicColour : Colour {
    WindowTextColour = 0x02000000,
    ButtonFaceColour = 0x04000000,
    HyperlinkColour = 0x08000080,
    MdiBackgroundColour = 0x10000000,
    TransparentColour = 0x20000000,
    WindowBackgroundColour = 0x40000000,
};

Colour vmColorToRGB(Colour); // plain colours and the transparent one stay as they are

// The colours that a person chooses by their names; the symbolic ones come first.
struct NamedColour {
    char const* name;
    Colour colour;

    bool IsSymbolic() const { return colour > 0xFFFFFF; }
};
std::span<NamedColour const> NamedColours();

std::string ColourText(Colour); // its name, else "255, 128, 0"
std::optional<Colour> ReadColour(std::string_view); // what ColourText gives, or its number
