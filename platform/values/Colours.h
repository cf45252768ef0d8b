#pragma once

#include "platform/drawing/Handles.h"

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
