#pragma once

#include "controls/StyleDefaults.h"
#include "platform/catalogue/Catalogue.h"

#include <optional>

class ControlObject;

// The style bar's settings as properties of an object.

struct ControlStyle { // empty: objects of this kind have none
    std::optional<LogFont> font; // its height in points
    std::optional<Colour> back, text; // of a shape: filling and line
    std::optional<Border> border;
    std::optional<bool> autoHeight; // as high as its text needs
    std::optional<Alignment> alignment; // of check boxes and radio buttons: the side on which their text is
};
ControlStyle StyleOf(ControlObject const&);

// Objects stay as they are when their kind has no such thing.
bool AcceptsBorder(TypeCode, Border);
bool SetBorder(ControlObject&, Border); // false: nothing has changed
void SetFont(ControlObject&, LogFont);
void SetColour(ControlObject&, Colour ColourPair::*part, Colour);
bool SetAlignment(ControlObject&, Alignment); // false: the same

bool HasEditableText(ControlObject const&);

// What a new control takes.
void ApplyDefaultBorder(StyleDefaults const&, ControlObject&);
void ApplyDefaultValues(StyleDefaults const&, ControlObject&); // colours, alignment, text

// The next control of the kind takes it, too. What is empty stays as it was.
void RememberStyle(StyleDefaults&, TypeCode, ControlStyle const&);
